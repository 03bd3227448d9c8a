/*
 * Builds the mail sections that tell a player about somebody else's march, troops, goods and
 * benefits. How much he learns depends on his own watchtower: InsightOf turns its level into four
 * flags, and the sections about marches, troops and dugouts hide or round their numbers by them.
 * The other sections show what they are given without asking for insight. Functions that take a
 * viewer or scout judge by that player's tower, while those that take an owner read the records of
 * the player who is looked at, so the two Calls must not be mixed up.
 */
#include "server/features/military/findings.h"

#include "server/db/alliance.h"
#include "server/db/beast.h"
#include "server/db/beast_altar.h"
#include "server/db/city_ext.h"
#include "server/db/user_benefit.h"
#include "server/db/user_info.h"
#include "server/features/buildings/buildings.h"
#include "server/features/economy/benefits.h"
#include "server/features/economy/goods.h"
#include "server/features/economy/production.h"
#include "server/features/hud/jobs.h"
#include "server/features/mail/mail.h"
#include "server/features/march/marches.h"
#include "server/record/reported_beast.h"
#include "server/table/resource_main.h"
#include "server/table/unit_stats.h"

namespace server {
namespace {

std::string TagOf(Call& call, const db::UserInfo& user) {
  const auto* alliance = call.Find<db::Alliance>(user.alliance_id);
  return alliance ? alliance->acronym : "";
}

// A uid without a user record belongs to rebels, and their profile is the bare uid.
Json ProfileOf(Call& call, int64_t uid) {
  const auto* player = call.Find<db::UserInfo>(uid);
  if (player == nullptr) {  // rebels
    return Json::Object({{"uid", uid}});
  }
  const db::UserInfo& user = *player;
  return Json::Object({{"uid", uid},
                       {"user_name", user.name},
                       {"portrait", Json(user.portrait).AsInt()},
                       {"icon", user.icon},
                       {"acronym", TagOf(call, user)},
                       {"lord_level", user.level}});
}

/// "15,500": clients show these counts as they are.
std::string Grouped(int64_t count) {
  std::string text = std::to_string(count);
  // Works from the right, so that commas already set don't shift the places still to come: 1234567
  // becomes 1234,567 and then 1,234,567. Stopping at 0 keeps a comma from the front of 500.
  for (auto place = std::ssize(text) - 3; place > 0; place -= 3) {
    text.insert(static_cast<size_t>(place), 1, ',');
  }
  return text;
}

/// An army that isn't known well is told to the next hundred.
std::string CountText(int64_t count, bool isExact) {
  constexpr int64_t Step = 100;
  // Rounds up: 15,432 becomes ~15,500, and 15,500 stays ~15,500.
  return isExact ? Grouped(count) : "~" + Grouped((count + Step - 1) / Step * Step);
}

Json TroopsByTier(const Amounts& troops) {
  Json tiers = Json::Object();
  for (const auto& [unit, count] : troops) {
    const std::string tier = std::to_string(Row<table::UnitStats>(unit).Tier);
    // The first unit of a tier creates its object and later ones join it, which gives {"2": {unit:
    // "1,200"}}.
    Json* units = tiers.Find(tier);
    (units ? *units : tiers.Set(tier, Json::Object())).Set(std::to_string(unit), Grouped(count));
  }
  return tiers;
}

// Null if the player has no such beast, which TroopsSection checks for. The level comes from the
// altar, not from the beast, and is 1 without an altar.
Json BeastSeen(Call& call, int64_t uid, int64_t beastId) {
  const auto* beast = call.Find<db::Beast>(uid, beastId);
  if (beast == nullptr) {
    return {};
  }
  const auto* altar = call.Find<db::BeastAltar>(uid);
  return ToJson(ReportedBeast{.i_beast = beastId,
                              .level = altar ? altar->beast_level : 1,
                              .star = beast->star,
                              .rank = beast->rank,
                              .skill = beast->skill,
                              .equipment = beast->equipment});
}

}  // namespace

// Writes the way as the march has it now. OwnerSection overwrites some of these keys afterwards,
// so it must call this first.
void AddWay(Json& section, const db::March& march) {
  // The watchtower knows all carts as trade.
  const bool isCart = march.type == MarchType::alliance_trade;
  section.Set("type", static_cast<int64_t>(isCart ? MarchType::trade : march.type));
  section.Set("sub_type", static_cast<int64_t>(march.sub_type));
  section.Set("k", march.kid);
  section.Set("from_x", march.start_x);
  section.Set("from_y", march.start_y);
  section.Set("to_x", march.end_x);
  section.Set("to_y", march.end_y);
  section.Set("start_time", march.start_time);
  section.Set("end_time", march.end_time);
}

// Each level keeps what lower ones gave: at 5 he knows the arrival and a rounded count, at 8 exact
// counts and kinds, at 10 beasts too. Without a watchtower the level is 0 and all flags are false.
Insight InsightOf(Call& viewer) {
  const db::CityTile* tower = BestBuilding(viewer, "watchtower");
  const int64_t level = tower ? tower->level : 0;
  return {
      .arrivalTime = level >= 3, .troopCount = level >= 5, .troopKinds = level >= 8, .beasts = level >= 10};
}

Json SenderSection(Call& viewer, const db::March& march) {
  Json data = ProfileOf(viewer, march.uid);
  AddWay(data, march);
  data.Set("end_time_show", InsightOf(viewer).arrivalTime ? 1 : 0);
  return MailComponent("radar_player", "radar", std::move(data));
}

Json OwnerSection(Call& scout, int64_t owner, const db::March& march) {
  Json data = ProfileOf(scout, owner);
  AddWay(data, march);
  // Here the section is about the one who was visited, so his place is the end of the march, and
  // -1 stands for no destination.
  data.Set("from_x", march.end_x);
  data.Set("from_y", march.end_y);
  data.Set("to_x", -1);
  data.Set("to_y", -1);
  if (march.opp_resource_type == tile_type::City) {  // his wall protects nobody elsewhere
    // The wall's maximum depends on the owner's benefits, so it is reckoned with his Call and not
    // with the scout's.
    Call lord = scout.As(owner);
    data.Set("city_defense", scout.Get<db::CityExt>(owner).city_defense_value);
    data.Set("max_city_defense", BoostedDown(lord, "calc_wall_solid"));
  }
  return MailComponent("radar_player", "mail", std::move(data));
}

Json TroopsSection(Call& viewer, const std::vector<SeenTroops>& groups) {
  const Insight insight = InsightOf(viewer);
  int64_t total = 0;
  Json players = Json::Array();
  for (const SeenTroops& group : groups) {
    const int64_t count = Sum(group.troops);
    total += count;
    // Without the count no player is listed, and the total below is sent as an empty text.
    if (!insight.troopCount) {
      continue;
    }
    Json player = ProfileOf(viewer, group.uid);
    player.Set("troops_amount", CountText(count, insight.troopKinds));
    player.Set("troops_tier", insight.troopKinds ? TroopsByTier(group.troops) : Json::Object());
    // A beast needs both the insight and a record; the key is left out otherwise.
    if (Json beast = BeastSeen(viewer, group.uid, group.beast); insight.beasts && !beast.IsNull()) {
      player.Set("beast", std::move(beast));
    }
    players.Add(std::move(player));
  }
  // The total is rounded from the exact sum, not added up from rounded counts: 1,250 and 2,310 are
  // shown as ~1,300 and ~2,400, but together as ~3,600.
  return MailComponent(
      "radar_troops", "",
      Json::Object({{"troops_amount", insight.troopCount ? CountText(total, insight.troopKinds) : ""},
                    {"troops", std::move(players)},
                    {"show_hint", insight.troopKinds ? 0 : 1},
                    {"show_monster", insight.beasts ? 1 : 0}}));
}

Json LoadSection(const db::March& march) {
  return MailComponent("radar_res", "", Json::Object({{"collect", ToJson(march.resources)}}));
}

// Sets what the owner has in store apart from what still waits in his plants. Resources of other
// types than basic_resource are left out of the store.
Json ResourcesSection(Call& owner) {
  Json collected = Json::Object();
  for (const auto& resource : Rows<table::ResourceMain>()) {
    if (resource.Type == "basic_resource") {
      collected.Set(std::to_string(resource.InternalId), Owned(owner, resource.InternalId));
    }
  }
  return MailComponent(
      "radar_res", "",
      Json::Object({{"collect", std::move(collected)}, {"un_collect", ToJson(WaitingInPlants(owner))}}));
}

// Shows the share of a single source in each benefit. Benefits to which that source adds nothing
// are left out instead of being sent as 0.
Json BenefitsSection(Call& owner, const std::string& source) {
  Json sums = Json::Object();
  for (const auto& [benefit, bySource] : owner.Get<db::UserBenefit>(owner.uid).benefits) {
    if (const auto* value = bySource.Find(source)) {
      sums.Set(std::to_string(benefit), *value);
    }
  }
  return MailComponent("radar_stats", source, std::move(sums));
}

Json DugoutSection(Call& viewer, Call& owner) {
  const Insight insight = InsightOf(viewer);
  const Amounts& hidden = owner.Get<db::CityExt>(owner.uid).hided_troops;
  const db::UserJob* hiding = FindJob(owner, JobKind::Hiding);
  // An empty dugout is written as "0" outright, since CountText would make it ~0 for a viewer
  // without exact counts. The duration is what is left of the hiding job, and 0 if there is none.
  return MailComponent(
      "hide_troops", "",
      Json::Object(
          {{"hided_troops_duration", hiding ? hiding->time_end - viewer.Now() : 0},
           {"hided_troops_amount", hidden.empty() ? "0" : CountText(Sum(hidden), insight.troopKinds)},
           {"hided_troops_tier", insight.troopKinds ? TroopsByTier(hidden) : Json::Object()}}));
}

}  // namespace server
