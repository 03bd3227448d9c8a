// The view of the beast altar: its bubble points to the next useful thing to do for the beasts, each thing
// once.
#include <algorithm>
#include <array>

#include "data/city_constant.h"
#include "data/db/beast.h"
#include "data/db/beast_altar.h"
#include "data/db/package.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/beast/beast_module.h"
#include "game/features/beast/potential/beast_study_module.h"
#include "game/features/city/overlays/city_timerbar.h"
#include "game/features/city/views/bubble_tile_view.h"
#include "game/features/city/views/tile_view_factory.h"
#include "game/features/player/player_module.h"
#include "util/format/player_prefs_ex.h"

namespace {

struct BeastHint {
  bool (*applies)();
  const char* key;  // the preference that remembers that the player has followed it
  const char* icon;
  const char* window;
};

/// The most important first.
constexpr std::array<BeastHint, 4> beastHints{{
    {[] { return DBRefer::BeastDatabase().CanAnyUnlock(); }, BeastModule::SHOW_CAN_ANY_UNLOCK,
     "sp_icon_building_hint_beast_summon", UINameConstant::BeastMainPageUIMediator},
    {[] { return DBRefer::BeastDatabase().CanAnyUpgradeStar(); }, BeastModule::SHOW_CAN_ANY_UPGRADE_STAR,
     "sp_icon_building_hint_beast_enhance", UINameConstant::BeastMainPageUIMediator},
    {[] { return DBRefer::BeastDatabase().CanAnyEquip() || DBRefer::BeastDatabase().CanAnyUpgradeRank(); },
     BeastModule::SHOW_CAN_ANY_UPGRADE_RANK, "sp_icon_building_hint_beast_plugin",
     UINameConstant::BeastMainPageUIMediator},
    {[] { return ModuleRefer::BeastStudyModule().HasBeastStudyCanEquipOrUpgrade(); },
     BeastModule::SHOW_HAS_ANY_JOIN_SQUAD, "sp_icon_scene_city_building_beast_study",
     UINameConstant::BeastPotentialSquadUIMediator},
}};

const BeastHint* NextBeastHint() {
  const auto found = std::ranges::find_if(beastHints, [](const BeastHint& hint) {
    return PlayerPrefsEx::GetIntByUid(hint.key, 0) != 1 && hint.applies();
  });
  return found == beastHints.end() ? nullptr : &*found;
}

class BeastAltarTileView : public BubbleTileView {
 public:
  void OnClickBubble(engine::SceneObject&) override {
    if (const BeastHint* hint = NextBeastHint()) {
      PlayerPrefsEx::SetIntByUid(hint->key, 1);
      UIManager::Instance().Open(hint->window);
    }
    TryAddHeadIcon();
  }

 protected:
  void ListenWhileShown(const ListenerSwitch& turn) override {
    turn.Change(DBRefer::BeastDatabase().OnChanged,
                To<&BeastAltarTileView::OnRowChanged<BeastDatabaseCell>>(this));
    turn.Change(DBRefer::PackageDatabase().OnChanged,
                To<&BeastAltarTileView::OnRowChanged<PackageDatabaseCell>>(this));
    turn.Change(DBRefer::BeastAltarDatabase().OnChanged,
                To<&BeastAltarTileView::OnRowChanged<BeastAltarDatabaseCell>>(this));
  }

  void DoAddHeadIcon() override {
    if (const BeastHint* hint = IsBuildingUnlock() ? NextBeastHint() : nullptr) {
      ShowBubble(hint->icon);
    }
  }

  /// The bubble stays beside the bar's buttons.
  void ShareRoomWithTimebar(CityTimerbarParameter&) override {}

 private:
  template <class Row>
  void OnRowChanged(const std::shared_ptr<Row>& row) {
    if (row->uid == ModuleRefer::PlayerModule().Uid()) {
      TryAddHeadIcon();
    }
  }
};

const TileViewFactory::Entry<BeastAltarTileView> beastAltarView({CityConstant::DINOSAUR_CENTER});

}  // namespace
