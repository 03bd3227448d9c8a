// The rows that every player has, his levels, and what he is told at login.
#include "server/features/player/lord.h"

#include "server/db/city.h"
#include "server/db/city_ext.h"
#include "server/db/user_info.h"
#include "server/db/user_profile.h"
#include "server/db/user_status.h"
#include "server/features/chat/chat.h"
#include "server/features/economy/goods.h"
#include "server/features/inventory/items.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/player.h"
#include "server/rules/operation.h"
#include "server/table/lord_level.h"

namespace server {
namespace {

// Makes the rows of a new lord and keeps his level, login days and power up to date. MakeLord
// writes the starting state for each kind of account, and later changes go through GainExperience,
// CountLoginDay and SetPower, which keep dependent fields in step. Login, midnight and a returning
// client all lead to CountLoginDay, which counts a day once however often it is called.
constexpr int64_t FirstKingdom = 1;

// Null if the table has no such level. GainExperience uses that as its end; MakeLord relies on its
// three starting levels being there.
const table::LordLevel* LordLevelOf(int64_t level) {
  return FindRow<table::LordLevel>([=](const table::LordLevel& row) { return row.LordLevel == level; });
}

void MakeLord(Call& call, Account account) {
  const int64_t level = ByAccount(account, 1, 9, 20);
  auto& user = call.Own<db::UserInfo>();
  user.kid = std::max(user.kid, FirstKingdom);  // whoever makes him may have chosen another one
  user.level = level;
  user.name = "Lord" + std::to_string(call.uid);
  user.chat_channel = call.uid;
  user.current_equipment_group = 1;
  user.portrait = "1";
  user.signature = ByAccount(account, "", "", "Old walls, young beasts.");
  for (const auto& row : Rows<table::LordLevel>()) {
    // Gives the points of all levels up to his own, as if he had climbed them, but not the rewards
    // that GainExperience would grant.
    user.talent_points += row.LordLevel <= level ? row.SkillPoints : 0;
  }
  call.Own<db::UserInfoExt>().xp = LordLevelOf(level)->TotalExperience + ByAccount(account, 0, 600, 600);
  call.Add(db::City{.uid = call.uid, .kid = user.kid, .current_kid = user.kid});
  call.Own<db::CityExt>();
  call.Own<db::UserProfile>();
  // Starting at his own level marks the levels he was given as already notified.
  call.Add(db::UserStatus{
      .uid = call.uid, .last_notify_level = level, .early_free_build_queue = account != Account::New});
}

void GreetLord(Call& call) {
  auto& user = call.Own<db::UserInfo>();
  // Keeps the previous login before the present one replaces it.
  user.last_last_login = std::exchange(user.last_login, call.Now());
  // Before the payload is filled, so that the number of days sent includes today.
  CountLoginDay(call);
  call.payload.Set("consecutive_login_days", call.Get<db::UserProfile>(call.uid).consecutive_login_days);
  call.payload.Set("user_status", ToJson(call.Get<db::UserStatus>(call.uid)));
  call.payload.Set("feature",
                   Json::Object({{"profanity_filter", IsChatFilterOn(call)}, {"alliance_ceremony", true}}));
  call.payload.Set("kingdom_war_flag_group", 0);
}

const table::LordLevel& HighestLevel() {
  return *std::ranges::max_element(Rows<table::LordLevel>(), {}, &table::LordLevel::LordLevel);
}

// Falls to zero at the total of the highest level, and below it if he has gained more since.
int64_t ExperienceLeft(Call& call, const table::Itemlist&) {
  return HighestLevel().TotalExperience - call.Get<db::UserInfoExt>(call.uid).xp;
}

const OnItemUse useExperience(
    "lord_exp", [](Call& call, const ItemUse& use) { GainExperience(call, use.Value()); }, &ExperienceLeft);
const OnNewPlayer makeLord(&MakeLord, OnNewPlayer::Stage::Lord);
const OnLogin greetLord(&GreetLord);
/// Whoever plays on past midnight needn't log in again.
const OnDayChange countDayOfPlaying([](Call& call) {
  // Neighbours who count as online would pass the second test, so they are ruled out by the first.
  if (!IsNeighbour(call, call.uid) && IsOnline(call, call.uid)) {
    CountLoginDay(call);
  }
});
/// His connection may have been lost at midnight.
const OnLoader countDayOfReturn(Loader::Branch, &CountLoginDay);

}  // namespace

// Shared by login, day change and loader, so it must do nothing the second time on a day.
void CountLoginDay(Call& call) {
  auto& status = call.Own<db::UserStatus>();
  if (status.last_login_day == call.Today()) {
    return;
  }
  auto& profile = call.Own<db::UserProfile>();
  // A last day of yesterday turns a streak of 4 into 5; any older one starts again at 1. The total
  // below grows in either case.
  profile.consecutive_login_days =
      status.last_login_day == call.Today() - Day ? profile.consecutive_login_days + 1 : 1;
  ++profile.total_login_days;
  status.last_login_day = call.Today();
  Report(call, deed::LoggedIn, profile.consecutive_login_days);
}

void GainExperience(Call& call, int64_t amount) {
  const int64_t experience = call.Own<db::UserInfoExt>().xp += amount;
  auto& user = call.Own<db::UserInfo>();
  // Climbs one level per round so that each pays its own points and reward. If levels 4 and 5 need
  // 100 and 250 in total, going from 80 to 280 at level 3 passes both. The loop ends at the last
  // level of the table, while experience goes on growing.
  for (auto* next = LordLevelOf(user.level + 1); next && next->TotalExperience <= experience;
       next = LordLevelOf(user.level + 1)) {
    user.level = next->LordLevel;
    user.talent_points += next->SkillPoints;
    Report(call, deed::LevelledUp, user.level);
    Grant(call, next->RewardId);
  }
}

// Takes the field to change as a pointer to member and adds up both totals anew, so they can't
// drift from their parts. A new kind of power must be added to the sums too. Troops and heroes
// count for battle only.
void SetPower(Call& call, int64_t db::UserInfoExt::*part, int64_t power) {
  auto& user = call.Own<db::UserInfoExt>();
  user.*part = power;
  user.battle_power = user.troops_power + user.lord_battle_power + user.beast_battle_power +
                      user.beast_squad_battle_power + user.building_battle_power +
                      user.research_battle_power + user.equip_battle_power + user.hero_battle_power;
  user.economic_power = user.lord_economic_power + user.beast_economic_power +
                        user.beast_squad_economic_power + user.building_economic_power +
                        user.research_economic_power + user.equip_economic_power;
}

OPERATION(Player, NotifyLastLevel) {
  // A client can't report a level above the one he has.
  RequireCount(in.level, call.Get<db::UserInfo>(call.uid).level);
  int64_t& notified = call.Own<db::UserStatus>().last_notify_level;
  // A late message can't take it back: after 7, a report of 5 leaves 7.
  notified = std::max(notified, in.level);
  call.payload.Set("last_notify_level", notified);
}

}  // namespace server
