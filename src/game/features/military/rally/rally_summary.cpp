/*
 * Shows the target of a rally, its leader, its strength and its progress, and offers the buttons
 * that fit its state. OnFeed sets what stays the same for a rally; RefreshTime then runs every
 * second for the progress and the buttons and ends in Refresh, which writes the member and troop
 * counts. A fortress being torn down goes through the same part, but shows a text in place of the
 * bar, has no buttons and takes its capacity from fakeFortressCapacity. The buttons call the rally
 * itself, except that OnReinforce first chooses a way by the type of the target.
 */
#include "game/features/military/rally/rally_summary.h"

#include "data/db/kingdom_map.h"
#include "game/base/module_refer.h"
#include "game/features/alliance_territory/super_mine/super_mine_module.h"
#include "game/features/map_actions/search/coordinate_jumper.h"
#include "game/features/march/march_module.h"
#include "game/features/march/march_utils.h"
#include "game/features/march/selection/march_ui_params.h"
#include "game/features/military/wars/rally_data.h"
#include "game/features/military/wars/war_member_picture.h"
#include "game/features/military/wars/war_targets.h"

REGISTER_PART(RallyTargetSlot);
REGISTER_PART(RallySummary);

namespace {

// The order matches the panes that Describe adds to _phase: the bar, then the demolition text.
enum class Phase { Rally, Demolition };

// The class of the data tells a demolition, not a field of it; for any other rally the cast gives
// null.
bool IsDemolition(const IRallyData& rally) {
  return dynamic_cast<const FakeRallyDataMarchFortress*>(&rally) != nullptr;
}

/// Sends a march into a building that players hold together.
void ReinforceBuilding(const WarMember& target, TileType type) {
  // The resource_id has to come from the map tile, as WarMember is not asked for it. If no tile is
  // found at the place, no panel opens.
  if (const auto tile = WarTargets::TileAt(target.Location())) {
    ModuleRefer::MarchModule().OpenGarrisonPanel(MarchUtils::GenerateStartMarchParameter(
        target.Location(), MarchDatabaseCell::EnumType::reinforce, type, tile->resource_id));
  }
}

}  // namespace

void RallyTargetSlot::Describe(WindowDescription<Self>& part) {
  part.Stage().On("sp_card").Part(BIND(_targetContainer, "p_target")).Size(0, 150);
  part.Text(BIND(_targetName, "p_text_target_name")).Bold();
  part.Part(BIND(_coord, "p_base_coord"));
}

void RallyTargetSlot::OnFeed(const WarMember& target) {
  _targetContainer->Feed(target);
  _targetName->SetText(target.GetTargetName());
  _coord->FeedData(DataObject::Of(target.Location()));
}

void RallySummary::Describe(WindowDescription<Self>& part) {
  part.Part(BIND(_targetSlot, "p_target_info"));
  Pane card = part.Card();
  card.Figure("id_rally_leader", BIND(_leaderName, "p_value_leader"));
  card.Figure("id_rally_members", BIND(_memberCount, "p_value_members"));
  card.Figure("id_troops", BIND(_troopCount, "p_value_troops"));
  Pane phase = part.States(BIND(_phase)).Size(0, 44);
  phase.Bar(BIND(_rallyProgress, "p_progress_bar_rallying_time"))
      .Caption(BIND(_remainTime, "p_progress_bar_rallying_time_value"));
  phase.Text(BIND(_demolishText, "p_text_demolish")).Bold().Centered();
  Pane foot = part.Foot();
  foot.Button(BIND(_disbandButton, "p_btn_disband"), "id_uppercase_disband", &Self::OnDisband).Red();
  foot.Button(BIND(_callbackButton, "p_btn_call_back"), "id_uppercase_recall", &Self::OnCallback).Yellow();
  foot.Button(BIND(_reinforceButton, "p_btn_reinforce"), "id_uppercase_reinforce", &Self::OnReinforce);
}

void RallySummary::OnFeed(const IRallyData& rally) {
  _targetSlot->Feed(rally.GetDefendLeader());
  // A defence names the defending leader, an attack the attacking one, so the name belongs to the
  // same side as the counts in Refresh.
  _leaderName->SetText(rally.IsDefense() ? rally.GetDefendLeader().Name : rally.GetAttackLeader().Name);
  _phase->Show(IsDemolition(rally) ? Phase::Demolition : Phase::Rally);
  _demolishText->SetText(
      Utils::I18N(rally.IsDefense() ? "id_uppercase_being_sabotaged" : "id_uppercase_sabotaging"));
  RefreshTime();
  Listen().EverySecond(&Self::RefreshTime);
}

void RallySummary::RefreshTime() {
  const IRallyData& rally = Item();
  // In a demolition the buttons stay hidden whatever the rally answers. For other rallies the
  // answers are asked for anew every second, as they can change while the summary is open.
  const bool hasButtons = !IsDemolition(rally);
  _rallyProgress->SetValue(rally.Progress());
  _remainTime->SetText(rally.StatusDescription());
  SetVisible(_disbandButton, hasButtons && rally.CanDisband());
  SetVisible(_callbackButton, hasButtons && rally.CanRecall());
  SetVisible(_reinforceButton, hasButtons && rally.CanReinforce());
  Refresh();
}

void RallySummary::Refresh() {
  const IRallyData& rally = Item();
  const WarTroopStats stats = rally.IsDefense() ? rally.GetDefendTroopStats() : rally.GetAttackTroopStats();
  // For a demolition maxTroops is ignored: with 300 troops and a fakeFortressCapacity of 500, the
  // text is made from 300 and 500. Until that field is set, the room is 0.
  const int64_t room = IsDemolition(rally) ? fakeFortressCapacity : stats.maxTroops;
  _memberCount->SetText(std::to_string(stats.memberCount));
  _troopCount->SetText(AmountFormat::Short(stats.troopCount) + "/" + AmountFormat::Short(room));
}

void RallySummary::OnReinforce() {
  const WarMember target = Item().GetDefendLeader();
  switch (target.Type) {
    case TileType::SuperMine:
      return ModuleRefer::SuperMineModule().TryReinforce(target.K, target.X, target.Y);
    case TileType::Wonder:
    case TileType::WonderTower:
    case TileType::MiniWonder:
      return ReinforceBuilding(target, target.Type);
    case TileType::AllianceFortress:
    case TileType::AllianceTower:
      // A tower is sent under the type AllianceFortress as well, so both kinds take one path; the
      // resource_id is still that of the tile itself.
      return ReinforceBuilding(target, TileType::AllianceFortress);
    case TileType::City:
      return Item().Reinforce();
    default:
      // Other targets, such as a GveCamp, have no way to be reinforced from here.
      return;
  }
}
