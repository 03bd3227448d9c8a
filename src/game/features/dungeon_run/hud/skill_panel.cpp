// Lists the skills of the moment.
#include "game/features/dungeon_run/hud/skill_panel.h"

#include "data/config/dungeon_monster.h"
#include "data/db/beast_dungeon.h"
#include "framework/core/n_logger.h"
#include "game/base/module_refer.h"
#include "game/features/beast/beast_lookups.h"
#include "game/features/daily/month_card/parameters.h"
#include "game/features/dungeon/beast_dungeon_module.h"
#include "game/features/dungeon_run/hud/battle_skill_slot.h"
#include "game/features/dungeon_run/hud/explore_skill_slot.h"
#include "game/features/dungeon_run/skills/squad_skill_system.h"
#include "game/features/dungeon_run/squad/dungeon_battle_controller.h"
#include "game/features/dungeon_run/squad/dungeon_battle_utils.h"
#include "game/features/player/player_module.h"

// Fills two lists of skill slots, of which ChangeMode shows at most one. The slots for exploring
// come from the squad in the database, those for a fight from the fighters of
// DungeonBattleController. Each update rebuilds its list from nothing and returns at once in the
// wrong mode, so callers need not check the mode first. The switch of the automatic fight keeps no
// state here; its spin follows the controller.
REGISTER_PART(DungeonSkillPanel);

namespace {

// Looked up anew on each call, for the secret or the ordinary dungeon. The result can be null,
// which both callers check.
std::shared_ptr<BeastDungeonDatabaseCell> Squad() {
  return DBRefer::BeastDungeonDatabase().GetMyBeastDungeon(ModuleRefer::BeastDungeonModule().IsSecret());
}

}  // namespace

void DungeonSkillPanel::Describe(WindowDescription<Self>& part) {
  Pane row = part.Row();
  Pane automatic =
      row.IconButton(BIND(_autoFightBtn, "p_btn_auto"), "sp_btn_round_blue", &Self::OnAutoFightClick);
  automatic.Size(76, 76);
  automatic.Image(BIND(_autoFightSpin, "p_auto_spin"), "sp_icon_refresh")
      .Size(50, 50)
      .At(Edge::Middle, {0, 0});
  row.Repeat<DungeonExploreSkillSlot>(BIND(_exploreSkills)).Sideways();
  row.Repeat<DungeonBattleSkillSlot>(BIND(_battleSkills)).Sideways();
}

void DungeonSkillPanel::ChangeMode(Mode mode) {
  Bind();
  // Stores the new mode and compares the old one in a single step. A repeated mode ends here, so
  // the slots are not rebuilt.
  if (std::exchange(_mode, mode) == mode) {
    return;
  }
  SetVisible(_exploreSkills, mode == Mode::Explore);
  SetVisible(_battleSkills, mode == Mode::Battle);
  SetVisible(_autoFightBtn, mode == Mode::Battle);
  UpdateExploreSkillState();
  UpdateBattleSkillState();
}

/// A skill that two beasts know is listed once.
void DungeonSkillPanel::UpdateExploreSkillState() {
  if (_mode != Mode::Explore) {
    return;
  }
  const auto squad = Squad();
  if (!squad) {
    NLogger::Error("beast_dungeon is null");
    return;
  }
  OrderedMap<int32_t, ExploreSkillData> skills;
  for (const auto& [slot, beast] : squad->GetSlot2BeastMap()) {
    const auto id = static_cast<int32_t>(beast);
    // A slot without a valid id, a beast without a row or one that is not owned is passed over,
    // and the rest are still listed.
    if (id <= 0 || !Beasts::RowOf(id) || !Beasts::Own(id)) {
      continue;
    }
    for (const auto& [skill, info] : squad->GetBeastDungeonSkills(id)) {
      if (const auto* row = ConfigRefer::DungeonSkillConfig().Find(skill)) {
        // Keyed by skill, so a later beast overwrites an earlier one: charges of 2 and then 5 for
        // the same skill give one slot with 5.
        skills[skill] = {row, info.charge};
      }
    }
  }
  // Cleared only once the squad has been read, so a missing squad leaves the old slots standing.
  _exploreSkills->Clear();
  for (const auto& [skill, data] : skills) {
    _exploreSkills->Add<DungeonExploreSkillSlot>().Feed(data);
  }
}

void DungeonSkillPanel::OnDungeonCellChanged(const BeastDatabaseCell& beast) {
  if (beast.uid == ModuleRefer::PlayerModule().Uid() && IsExploreBeast(beast)) {
    UpdateExploreSkillState();
  }
}

bool DungeonSkillPanel::IsExploreBeast(const BeastDatabaseCell& beast) {
  const auto squad = Squad();
  return squad && squad->IsAssigned(Beasts::IdOf(beast));
}

void DungeonSkillPanel::UpdateBattleSkillState() {
  if (_mode != Mode::Battle) {
    return;
  }
  _battleSkills->Clear();
  // Nothing is merged here: two fighters with the same skill get a slot each.
  for (const auto& fighter : DungeonBattleController::Instance().Dragons()) {
    for (const auto& skill : fighter->SkillSystem()->GetActiveSkills()) {
      _battleSkills->Add<DungeonBattleSkillSlot>().Feed(skill);
    }
  }
  UpdateAutoFight();
}

void DungeonSkillPanel::UpdateAutoFight() {
  DungeonBattleController::Instance().AutoFight() ? _autoFightSpin->Restart() : _autoFightSpin->Stop();
}

void DungeonSkillPanel::OnTick(float delta) {
  // Mode and count are tested again before each slot, so the loop stays in range even if a tick
  // changes the list.
  for (size_t i = 0; _mode == Mode::Battle && i < _battleSkills->Count(); ++i) {
    _battleSkills->At<DungeonBattleSkillSlot>(i).OnTick(delta);
  }
}

void DungeonSkillPanel::OnAutoFightClick() {
  auto& fight = DungeonBattleController::Instance();
  const bool wasOn = fight.AutoFight();
  // Switching off needs no permission; only switching on depends on CanAutoFight.
  if (wasOn || DungeonBattleUtils::CanAutoFight()) {
    fight.SetAutoFight(!wasOn);
    UpdateAutoFight();
    Toast(wasOn ? "toast_dungeon_skill_mode_manual" : "toast_dungeon_skill_mode_auto");
    return;
  }
  Ask("dungeon_auto_combat_title", "dungeon_auto_combat_requirements_tip", "0",
      DungeonBattleUtils::AutoFightLevel())
      .Buttons("id_uppercase_daily_delivery")
      .OnYes([] { Open<DailyMonthUIMediator>(); });
}
