// The alliance's banner, which its leader changes flag by flag and pattern by pattern.
#include "data/db/alliance.h"
#include "game/base/module_refer.h"
#include "game/features/alliance/symbol/alliance_symbol.h"
#include "game/features/player/player_module.h"
#include "support/story.h"

using BannerStory = Story;

// Changes flag and pattern in two visits, the second while the first is still being saved, and
// expects both in the stored code. Without Calm the check could come before the saves are done.
TEST_F(BannerStory, AFlagThatIsStillBeingSavedOutlastsAnotherPattern) {
  const auto turn = [this](const char* wheel) {
    player.Tap("p_btn_setting").Tap("p_btn_customize").Drag(wheel, {-108, 0}).Tap("p_btn_ok");
  };
  player.Tap("p_btn_alliance").Tap("p_tab_3_nml").Hurry("Alliance:EditAllianceSymbol");
  turn("p_banner_background_table");
  player.Tap("p_comp_btn_back_full_screen");
  turn("p_banner_foreground_table");
  player.Calm();
  EXPECT_EQ(ModuleRefer::PlayerModule().Alliance()->symbol_code, AllianceSymbol::GetSymbol(2, 0, 1));
}
