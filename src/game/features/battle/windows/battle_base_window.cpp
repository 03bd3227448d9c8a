// Shows who fights, and leaves the replay.
#include "game/features/battle/windows/battle_base_window.h"

#include "data/config/battle.h"
#include "data/config/lord.h"
#include "data/config/npc.h"
#include "framework/assets/custom_icon_loader.h"
#include "game/base/module_refer.h"
#include "game/features/battle/battle_module.h"
#include "game/features/battle/scene/battle_ex_scene.h"
#include "game/shell/cloud_utils.h"

namespace {

// Lays out the two portraits, fills them with the viewer and the opponent, and leaves the replay
// behind clouds. The Describe methods name the widgets that SetBattleJoiner fills from the battle
// module's player info. The viewer's side goes straight to ShowLord, the other through
// ShowOpponent, which falls back to ShowLord when neither a monster nor a script leads it.
constexpr float RoleMarkSize = 36;
constexpr engine::Vector2 RoleMarkInset{-6};

void ShowPicture(engine::Image& image, const std::string& sprite, const std::string& customIcon = {}) {
  CustomIconLoader::Instance().RequestCustomIcon(&image, sprite, customIcon);
}

// Both marks sit in the same corner, so only one of them may be visible at a time; SetBattleJoiner
// sees to that.
void AddRoleMarks(Pane portrait, Edge edge, Binding attacker, Binding defender) {
  portrait.Image(std::move(attacker), "sp_battle_attacker")
      .Size(RoleMarkSize, RoleMarkSize)
      .At(edge, RoleMarkInset);
  portrait.Image(std::move(defender), "sp_battle_defender")
      .Size(RoleMarkSize, RoleMarkSize)
      .At(edge, RoleMarkInset);
}

}  // namespace

void BattleBaseMediator::DescribePlayerPortrait(Pane pane, float size) {
  Pane frame = pane.Stack().Size(size, size);
  frame.Image(BIND(_myPortrait, "p_icon_avater_player"), "sp_battle_unknown").Size(size, size);
  frame.Cover({}, "sp_battle_frame_blue");
  AddRoleMarks(frame, Edge::BottomRight, BIND(_playerAttacker, "p_war_type_attacker_player"),
               BIND(_playerDefender, "p_war_type_defender_player"));
}

void BattleBaseMediator::DescribeEnemyPortrait(Pane pane, float size) {
  Pane frame = pane.Stack().Size(size, size);
  frame.Image(BIND(_otherPortrait, "p_icon_avater_enemy"), "sp_battle_unknown").Size(size, size);
  frame.Cover({}, "sp_battle_frame_red");
  AddRoleMarks(frame, Edge::BottomLeft, BIND(_enemyAttacker, "p_war_type_attacker_enemy"),
               BIND(_enemyDefender, "p_war_type_defender_enemy"));
}

void BattleBaseMediator::SetBattleJoiner() {
  const BattlePlayerInfo& sides = ModuleRefer::BattleModule().PlayerInfo;
  const bool attacks = sides._meIsAttacker;
  ShowLord(attacks ? sides.attacker : sides.defender, *_myName, *_myPortrait);
  ShowOpponent(attacks ? sides.defender : sides.attacker, *_otherName, *_otherPortrait);
  SetVisible(_playerAttacker, attacks);
  SetVisible(_enemyDefender, attacks);
  SetVisible(_playerDefender, !attacks);
  SetVisible(_enemyAttacker, !attacks);
}

void BattleBaseMediator::ShowLord(const OverViewData& side, engine::Text& name, engine::Image& portrait) {
  name.SetText(side.name);
  // The table is searched by text, so portrait 12 looks up "12". Without a row the picture stays
  // as it was.
  if (const auto* profile = ConfigRefer::LordProfileConfig().Find(std::to_string(side.portrait))) {
    ShowPicture(portrait, profile->Image, side.icon);
  }
}

void BattleBaseMediator::ShowOpponent(const OverViewData& side, engine::Text& name, engine::Image& portrait) {
  // A uid has 64 bits, a row's id 32. One that doesn't fit, such as 5000000000, becomes 0, where a
  // plain cast would give 705032704 and could hit an unrelated row.
  const int32_t rowId = std::in_range<int32_t>(side.uid) ? static_cast<int32_t>(side.uid) : 0;
  name.SetText(side.name);
  if (const auto* monster = BattleModule::MonsterLeading(side)) {
    // A name from the log wins over the monster's own.
    if (side.name.empty()) name.SetText(monster->LocalizedName());
    ShowPicture(portrait, monster->Image);
  } else if (side.type == "battle_animation") {
    // The script's name replaces the log's. Without a row, the log's name and the old picture
    // remain.
    if (const auto* script = ConfigRefer::BattleAnimationConfig().Find(rowId)) {
      name.SetText(Utils::I18N(script->EnemyName, "0", 1));
      ShowPicture(portrait, script->EnemyPortrait);
    }
  } else {
    ShowLord(side, name, portrait);
  }
}

engine::Routine BattleBaseMediator::Leave() {
  // Lets an earlier cloud go before a new one is played.
  co_await CloudUtils::WaitUntilGone();
  CloudUtils::Instance()
      .OnCoverDone([window = Ref(this)] {
        // The window may be gone by the time the cover is done, so it is tested first; the scene
        // is left either way.
        if (window) {
          window->CloseSelf();
        }
        BattleExScene::Leave();
      })
      .Play();
}
