// An area loses its clouds first, and is then reclaimed for a price or taken from its monsters.
#include "server/features/buildings/land.h"

#include "server/db/city_ext.h"
#include "server/db/user_profile.h"
#include "server/features/battle/battle_sections.h"
#include "server/features/beast/beasts.h"
#include "server/features/buildings/buildings.h"
#include "server/features/economy/goods.h"
#include "server/features/mail/mail.h"
#include "server/features/military/troops.h"
#include "server/op/city.h"
#include "server/rules/operation.h"
#include "server/table/presets.h"
#include "server/table/rural_slot_group.h"

namespace server {
namespace {

// Keeps a state for each area in the player's block_info and moves it from 0 through 100 to 200.
// BlockCanUnlock takes the first step; BlockUnlock takes the second, after a won battle where the
// area has a monster, and after payment. Both ask IsWithinReach, which weighs the stronghold's
// level and the area before in the chain. Areas that are open from the start get 200 when a player
// is created. UnlockBuild stands apart and releases single buildings by the level in the presets.
constexpr int64_t UnderClouds = 0, Reclaimable = 100, Reclaimed = 200;  // states of an area
constexpr int64_t OpenFromStart = 0;                                    // its UnlockType

int64_t StateOfArea(Call& call, int64_t areaId) {
  return call.Get<db::CityExt>(call.uid).block_info.Get(areaId);
}

/// The areas of one chain open one after the other.
bool IsWithinReach(Call& call, const table::RuralSlotGroup& area) {
  // An area with UnlockPriority 3 waits for the one with priority 2 in its UnlockGroup. Where no
  // such row exists, the area heads its chain and only the level counts, so a gap in the
  // priorities begins a new chain.
  const auto* before = FindRow<table::RuralSlotGroup>([&](const table::RuralSlotGroup& row) {
    return row.UnlockGroup == area.UnlockGroup && row.UnlockPriority == area.UnlockPriority - 1;
  });
  return StrongholdLevel(call) >= area.LevelReq && (!before || IsAreaOpen(call, before->InternalId));
}

db::Mail& ReportArea(Call& call, int64_t monster, const Battle& battle) {
  // The troop counts in the overview are the monster's. The player's own losses follow in a
  // section of their own, and only if somebody fell.
  const BattlePlayer& enemy = battle.defenders.front().told;
  const Json overview = Json::Object({{"i_npc_monster", monster},
                                      {"start_troops", Sum(enemy.start_troops)},
                                      {"end_troops", Sum(enemy.end_troops)},
                                      {"text", battle.isAttackerWin ? "mail_area_won" : "mail_area_lost"}});
  db::Mail& mail = DeliverMail(call, battle.isAttackerWin ? "area_victory" : "area_defeat",
                               {ReplayBanner(battle, Role::Attacker),
                                MailComponent("slot_rural_area_details", "", overview)});
  if (!battle.attackerFallen.empty()) {
    mail.data.Add(MailComponent(
        "details_slot_troops", "",
        Json::Object({{"title", "mail_fallen_troops"},
                      {"param", Json::Array({std::to_string(Sum(battle.attackerFallen))})},
                      {"troops", ToJson(battle.attackerFallen)}})));
  }
  mail.data.Add(DetailsButton(battle, Role::Attacker));
  return mail;
}

/// Win or lose, the answer names the report, whose battle the client then plays.
bool DriveOutMonsters(Call& call, const table::RuralSlotGroup& area, const Amounts& troops, int64_t beastId) {
  // The march leaves and returns within this one call. If 100 troops go and 30 fall, the last step
  // brings home 70.
  SendOutMarch(call, troops, beastId);
  SendBeastOut(call, beastId, 0);  // it must be able to march, but is back at once
  Battle battle = Fight(call, ArmyOfPlayer(call, troops, beastId), ArmyOfMonster(area.MonsterId));
  // The mail is built from this battle further down, so the losses have to be settled and the
  // wounded entered before it.
  battle.attackers.front().told.wounded_troops = SufferLosses(call, battle.attackerFallen).wounded;
  BringHomeTroops(call, troops - battle.attackerFallen);
  call.payload.Set("mail_id", ReportArea(call, area.MonsterId, battle).mail_id);
  return battle.isAttackerWin;
}

void OpenFirstAreas(Call& call, Account) {
  for (const auto& area : Rows<table::RuralSlotGroup>()) {
    if (area.UnlockType == OpenFromStart) {
      OpenArea(call, area.InternalId);
    }
  }
}

const OnNewPlayer openFirstAreas(&OpenFirstAreas, OnNewPlayer::Stage::Buildings);

}  // namespace

bool IsAreaOpen(Call& call, int64_t areaId) {
  return StateOfArea(call, areaId) == Reclaimed;
}

void OpenArea(Call& call, int64_t areaId) {
  call.Own<db::CityExt>().block_info[areaId] = Reclaimed;
}

int64_t ReclaimedAreas(Call& call) {
  // Goes through the table and not through block_info, so an entry without a row in the table does
  // not count.
  return std::ranges::count_if(Rows<table::RuralSlotGroup>(), [&](const table::RuralSlotGroup& area) {
    return area.UnlockType != OpenFromStart && IsAreaOpen(call, area.InternalId);
  });
}

int64_t UnlockLevelOf(int64_t slot) {
  const auto* preset = FindRow<table::Presets>(
      [=](const table::Presets& row) { return row.Type == "building_locked" && row.SlotId == slot; });
  return preset ? preset->UnlockLevel : 0;
}

OPERATION(City, BlockCanUnlock) {
  Require(IsWithinReach(call, Row<table::RuralSlotGroup>(in.i_slot_group)), refusal::Locked);
  Require(StateOfArea(call, in.i_slot_group) == UnderClouds, refusal::AlreadyDone);
  call.Own<db::CityExt>().block_info[in.i_slot_group] = Reclaimable;
}

OPERATION(City, BlockUnlock) {
  const auto& area = Row<table::RuralSlotGroup>(in.i_slot_group);
  const int64_t state = StateOfArea(call, in.i_slot_group);
  // Asked first, so that a repeated request hears that the area is done already and not that it is
  // locked.
  Require(state != Reclaimed, refusal::AlreadyDone);
  Require(state == Reclaimable && IsWithinReach(call, area), refusal::Locked);
  // A lost battle is an answer and not a refusal: nothing is paid and the area stays Reclaimable,
  // so the player can try again. Without a monster, the troops and the beast in the request are
  // ignored.
  if (area.MonsterId != 0 && !DriveOutMonsters(call, area, in.troops, in.i_beast)) {
    call.payload.Set("success", false);
    return;
  }
  Pay(call, area.ItemCost);
  Pay(call, area.ResourceCost, {.diamonds = in.diamond});
  OpenArea(call, in.i_slot_group);
  ++call.Own<db::UserProfile>().city_block_unlock;
  Report(call, deed::Cleared, in.i_slot_group);
  call.payload.Set("success", true);
  call.payload.Set("i_slot_group", in.i_slot_group);
}

OPERATION(City, UnlockBuild) {
  auto& building = call.Edit<db::CityTile>(call.uid, in.i_slot);
  Require(building.status == LockedBuilding, refusal::AlreadyDone);
  // A slot without a preset has level 0 here, so the stronghold does not hold it back.
  Require(StrongholdLevel(call) >= UnlockLevelOf(in.i_slot), refusal::Locked);
  building.status = 0;
  call.payload.Set("i_slot", in.i_slot);
}

}  // namespace server
