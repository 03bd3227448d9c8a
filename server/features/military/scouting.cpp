// Scouts: a march without troops that costs gold, and brings a report by mail.
#include "server/db/city.h"
#include "server/db/city_ext.h"
#include "server/db/super_mine.h"
#include "server/features/beast/beasts.h"
#include "server/features/economy/benefits.h"
#include "server/features/economy/goods.h"
#include "server/features/mail/mail.h"
#include "server/features/march/marches.h"
#include "server/features/march/peace_shield.h"
#include "server/features/march/reinforcement.h"
#include "server/features/march/reports.h"
#include "server/features/military/findings.h"
#include "server/table/resource_main.h"

namespace server {
namespace {

// Sends a scout to a place on the map and mails back what is found there. The MarchKind at the end
// ties the steps together: IsWorthScouting judges the target, TakeOff checks whether a city is
// hidden, takes the gold and starts the walk, and LookAround writes the report on arrival or turns
// back. WriteReport picks the mail's sections by the kind of place, its owner and the troops that
// TroopsAt lists. The tile keeps one note per scouting player, and ownReport cuts these down to
// the viewer's own.
bool IsKingdomBuilding(int64_t type) {
  return type >= tile_type::Wonder;
}

/// Whatever others hold, or may hold.
bool IsWorthScouting(Call& call, const db::KingdomMap* target) {
  // Monsters are refused before ownership is looked at, whatever their tile type's number is.
  if (target == nullptr || target->resource_type == tile_type::Monster) {
    return false;
  }
  // Without an owner, only types numbered from Wonder upwards qualify. With one, the type no
  // longer matters, and only the player's own places and his allies' are refused.
  return target->owner_id == 0 ? IsKingdomBuilding(target->resource_type)
                               : target->owner_id != call.uid && !IsAlly(call, target->owner_id);
}

/// Whoever camps or gathers costs as much as his city.
int64_t PriceOfScout(Call& call, const db::KingdomMap& target) {
  // The flat price is tried first because a kingdom building may have no owner, and so no city to
  // read a level from. Otherwise the price grows with the owner's city: at level 12 it is twelve
  // times the constant.
  return IsKingdomBuilding(target.resource_type)
             ? WholeConstant("scout_kingdom_building_cost_gold")
             : call.Get<db::City>(target.owner_id).level * WholeConstant("scout_cost_food_c1");
}

void TakeOff(Call& call, db::March& march) {
  const db::KingdomMap& target = *ThingAt(call, EndOf(march));
  if (target.resource_type == tile_type::City) {
    // Only cities can be hidden. Both refusals stand before Pay, so a scout who is refused here
    // has cost nothing.
    Require(!HasPeaceShield(call, march.opp_uid), "This city lies under a peace shield.");
    Require(!IsUnderSmoke(call, march.opp_uid), "Smoke hides this city.");
  }
  Pay(call, {{IdOf<table::ResourceMain>("resource_gold"), PriceOfScout(call, target)}});
  march.speed = static_cast<double>(BoostedDown(call, "calc_army_speed", Constant("scout_march_speed")));
  Walk(call, march, MarchState::marching, StartOf(march), EndOf(march));
}

// For a city the owner's own garrison comes first, even if it is empty, so a city's list has at
// least one group. Elsewhere an empty list means that nobody keeps the place, which WriteReport
// uses to recognise an unguarded super mine.
std::vector<SeenTroops> TroopsAt(Call& call, const db::KingdomMap& place) {
  std::vector<SeenTroops> groups;
  const bool isCity = place.resource_type == tile_type::City;
  if (isCity) {
    Call lord = call.As(place.owner_id);
    groups.push_back({lord.uid, call.Get<db::CityExt>(lord.uid).city_troop, BeastOnTheWall(lord)});
  }
  // EndOf reads the end of a march, so a throwaway march with only its end filled in turns the
  // place into a tile.
  for (const db::March* march :
       MarchesAt(call, EndOf({.kid = place.kid, .end_x = place.map_x, .end_y = place.map_y}))) {
    // Marches that are only passing or on their way don't count, nor do parts of rallies or
    // gatherers in a super mine. In a city only reinforcements are added, since the owner's troops
    // at home are already in the first group.
    const bool isGuard = IsStaying(*march) && march->type != MarchType::rally &&
                         march->sub_type != MarchSubType::super_mine_gather &&
                         (!isCity || march->sub_type == MarchSubType::reinforce);
    if (isGuard) {
      groups.push_back({march->uid, march->troops, march->i_beast});
    }
  }
  return groups;
}

Json UnguardedMineSection(Call& call, const db::KingdomMap& place) {
  const auto& mine = call.Get<db::SuperMine>(place.kid, place.map_x, place.map_y);
  return MailComponent("radar_super_mine_no_guard", "",
                       Json::Object({{"resource_id", mine.building_id},
                                     {"kid", mine.kid},
                                     {"map_x", mine.map_x},
                                     {"map_y", mine.map_y}}));
}

// The order of the tests matters: OwnerSection and the lord's Call need a real owner, so places
// with owner 0 are dealt with first. The mail is returned so that LookAround can stamp the place
// on it and note its id.
db::Mail& WriteReport(Call& call, const db::March& march, const db::KingdomMap& place) {
  const std::vector<SeenTroops> seen = TroopsAt(call, place);
  const Json banner = MailComponent("banner");
  if (place.resource_type == tile_type::SuperMine && seen.empty()) {
    return DeliverMail(call, "super_mine_scouted", {banner, UnguardedMineSection(call, place)});
  }
  const Json troops = TroopsSection(call, seen);
  if (place.owner_id == 0) {
    return DeliverMail(call, "scout_report", {banner, troops});
  }
  const Json owner = OwnerSection(call, place.owner_id, march);
  if (place.resource_type != tile_type::City) {
    return DeliverMail(call, "scout_report", {banner, owner, troops});
  }
  Call lord = call.As(place.owner_id);
  return DeliverMail(call, "scout_report",
                     {banner, owner, ResourcesSection(lord), troops, DugoutSection(call, lord),
                      BenefitsSection(lord, "research"), BenefitsSection(lord, "talent")});
}

void LookAround(Call& call, db::March& march) {
  db::KingdomMap& place = call.Edit(*ThingAt(call, EndOf(march)));
  const bool isCity = place.resource_type == tile_type::City;
  // The owner is taken from the tile as it is now, not from the march. On this path the tile keeps
  // no note, the owner gets no mail, and the gold isn't given back.
  if (isCity && (HasPeaceShield(call, place.owner_id) || IsUnderSmoke(call, place.owner_id))) {
    ReportVain(call, "scouted_nothing", EndOf(march));  // its owner has hidden it since the scout left
    return TurnBack(call, march);
  }
  db::Mail& mail = WriteReport(call, march, place);
  SetPlace(mail, place.kid, place.map_x, place.map_y);
  // Keyed by the scouting player: a second visit replaces his earlier note and leaves those of
  // others alone. The holder below is a single value for the tile, so the latest scout overwrites
  // it.
  place.scout_reports[call.uid] = {.mail_id = mail.mail_id, .time = call.Now()};
  place.scouted_holder = IdOfHolder(call, place);
  // Only the owner of a city learns of the visit; whoever holds a mine or another place gets no
  // mail.
  if (isCity) {
    Call owner = call.As(place.owner_id);
    DeliverMail(owner, "scouted", {MailComponent("banner")});
  }
  Report(call, deed::Scouted, march.march_id);
}

const MarchKind scouting({.type = MarchType::scout,
                          .subType = MarchSubType::scout,
                          .suits = &IsWorthScouting,
                          .start = &TakeOff,
                          .arrive = &LookAround,
                          .isHostile = true,
                          .hasTroops = false});

// The notes are stored under uids written as text, hence to_string. They are taken into a local
// first, because the viewer's entry is read after the key has been removed from the tile.
const Personal<db::KingdomMap> ownReport([](Json& tile, int64_t viewer) {
  if (const Json reports = tile["scout_reports"]; !reports.IsNull()) {
    tile.Remove("scout_reports");
    tile.Set("scout_info", reports[std::to_string(viewer)]);
  }
});

}  // namespace
}  // namespace server
