// The kingdoms of the world, and what the world map and the mini map are told of them.
#include "server/features/kingdom/kingdoms.h"

#include "server/db/alliance.h"
#include "server/db/alliance_fortress.h"
#include "server/db/alliance_roster.h"
#include "server/db/kingdom_lookup.h"
#include "server/db/mini_wonder.h"
#include "server/db/super_mine.h"
#include "server/db/trade.h"
#include "server/db/user_info.h"
#include "server/db/wonder.h"
#include "server/features/kingdom/map.h"
#include "server/features/login/players.h"
#include "server/op/map.h"
#include "server/table/first_kingdom.h"

namespace server {
namespace {

// Founds the kingdoms of a new world, settles players in them and answers the world map and the
// mini map. The table of first kingdoms decides which ones exist, and FoundingOf refuses any other
// id. A kingdom's name, flag and portrait are copied from there into its throne's row, and the
// descriptions read them from that row. The mini map's answer consists of the rows that are shown,
// while the world map also sets a payload.
constexpr int64_t FirstChannel = 900001;  // each kingdom has two

const table::FirstKingdom& FoundingOf(int64_t kid) {
  const auto* kingdom = FindRow<table::FirstKingdom>([kid](const auto& row) { return row.Kid == kid; });
  Require(kingdom != nullptr, "There is no such kingdom.");
  return *kingdom;
}

std::string NameOfGroup(int64_t group) {
  return "world_zone_group_" + std::to_string(group);
}

void FoundKingdoms(Call& call) {
  for (const auto& first : Rows<table::FirstKingdom>()) {
    db::KingdomLookup& kingdom = call.Make<db::KingdomLookup>(first.Kid);
    kingdom.is_open = 1;
    // Kingdom 1 has been open for 30 days, kingdom 30 for one.
    kingdom.open_time = call.Today() - (31 - first.Kid) * Day;
    // Kingdom 1 gets 900001 and 900002, kingdom 2 gets 900003 and 900004.
    kingdom.push_channel = FirstChannel + 2 * (first.Kid - 1);
    kingdom.chat_channel = kingdom.push_channel + 1;
    db::Wonder& throne = call.Make<db::Wonder>(first.Kid);
    throne.name = first.Name;
    throne.flag = first.Flag;
    throne.portrait = first.Portrait;
  }
  // Home has to be first, since RaiseMiniWonders copies the state of home's wonders into the other
  // kingdoms.
  RaiseLandmarks(call, HomeKingdom);  // those of the others rise when somebody looks
}

const OnNewWorld foundKingdoms(&FoundKingdoms, OnNewWorld::Stage::Land);
const OnLoader knowKingdoms(Loader::Main, "Map:GetWorldMap");

/// What a label with a player's name needs. Either id may be 0.
void ShowHolder(Call& call, int64_t uid, int64_t allianceId) {
  const auto* user = call.Find<db::UserInfo>(uid);
  if (user) {
    call.Show(*user);
  }
  // The alliance on record for a throne or wonder may differ from the one its holder is in, so
  // both are shown.
  for (const int64_t id : {allianceId, user ? user->alliance_id : 0}) {
    if (const auto* alliance = call.Find<db::Alliance>(id)) {
      call.Show(*alliance);
    }
  }
}

Json DescribeKingdom(Call& call, int64_t kid) {
  const table::FirstKingdom& first = FoundingOf(kid);
  const auto& throne = call.Get<db::Wonder>(kid);
  call.Show(throne);  // the mini map reads a kingdom's name there before it has asked for that kingdom
  ShowHolder(call, throne.king_uid, throne.king_alliance_id);
  return Json::Object({{"k", kid},
                       {"hot", first.Hot},
                       {"name", throne.name},
                       {"king_uid", throne.king_uid},
                       {"king_alliance_id", throne.king_alliance_id},
                       {"flag", throne.flag},
                       {"portrait", throne.portrait},
                       {"pl_tag", first.Group},
                       {"pl_tag_local_key", NameOfGroup(first.Group)}});
}

template <class T>
void ShowAll(Call& call, int64_t firstKey) {
  for (const T* row : call.All<T>(firstKey)) {
    call.Show(*row);
  }
}

void ShowAllianceOnMap(Call& call) {
  const int64_t allianceId = call.Get<db::UserInfo>(call.uid).alliance_id;
  ShowAll<db::AllianceFortress>(call, allianceId);
  for (const db::AllianceRoster* member : call.All<db::AllianceRoster>(allianceId)) {
    call.Show(*member);
    ShowPlayer(call, member->uid);
  }
}

}  // namespace

int64_t KingdomOf(Call& call) {
  return call.Get<db::UserInfo>(call.uid).kid;
}

void JoinKingdom(Call& call, int64_t kid) {
  db::UserInfo& user = call.Own<db::UserInfo>();
  user.kid = kid;
  user.pl_tag = FoundingOf(kid).Group;
  // Built from the group set just above: group 3 gives world_zone_group_3.
  user.pl_tag_local_key = NameOfGroup(user.pl_tag);
  // Reported on every move of a city, even when the kingdom stays the same.
  Report(call, deed::SettledInKingdom, kid);
}

OPERATION(Map, GetWorldMap) {
  Json kingdoms = Json::Array();
  const auto open = call.All<db::KingdomLookup>();
  for (const db::KingdomLookup* kingdom : open) {
    // An empty list asks for all open kingdoms. An id that is not open is left out of the answer,
    // not refused.
    if (in.kids.empty() || std::ranges::count(in.kids, kingdom->kid) > 0) {
      kingdoms.Add(DescribeKingdom(call, kingdom->kid));
    }
  }
  // max_kid is taken from all open kingdoms, not only those asked for. It relies on the rows
  // coming in order of kid, and on there being at least one.
  call.payload = Json::Object({{"max_kid", open.back()->kid}, {"map", std::move(kingdoms)}});
}

OPERATION(Map, GetMiniMapData) {
  // Looked up first, so that an unknown kingdom is refused before any landmarks are raised for it.
  const int64_t kid = FoundingOf(in.kingdom_id).Kid;
  // Has to precede the lists below, which would find nothing in a kingdom that nobody has looked
  // at yet.
  RaiseLandmarks(call, kid);
  ShowAll<db::Trade>(call, kid);
  ShowAll<db::SuperMine>(call, kid);
  for (const db::MiniWonder* wonder : call.All<db::MiniWonder>(kid)) {
    call.Show(*wonder);
    ShowHolder(call, wonder->owner_uid, wonder->owner_alliance_id);
    ShowHolder(call, wonder->win_uid, wonder->win_alliance_id);
  }
  ShowAllianceOnMap(call);
}

}  // namespace server
