// Marches: they walk to a tile, kill its monster, sit in its mine or camp on it, and walk home.
#include "server/db/march.h"

#include <algorithm>
#include <cmath>

#include "server/db/city.h"
#include "server/db/city_ext.h"
#include "server/features/kingdom/map.h"
#include "server/features/login/players.h"
#include "server/op/city.h"
#include "server/op/march.h"

namespace server {
namespace {

using State = db::March::EnumState;
using Type = db::March::EnumType;
using SubType = db::March::EnumSubType;

// Moves each march on by its state and end_time. StartMarch takes the troops out of the city and
// lets them walk; when end_time comes, MoveOn makes them arrive, ends their stay, or puts them
// back into the city and removes the row. A camp or mine that is held carries the march's id, by
// which GoHome knows what to give up. Recalling a march takes the same way home, just earlier.
constexpr int64_t GatherSeconds = Minute;
constexpr int64_t GatheredPerHour = 36000;

Tile StartOf(const db::March& march) {
  return {march.kid, march.start_x, march.start_y};
}

Tile EndOf(const db::March& march) {
  return {march.kid, march.end_x, march.end_y};
}

Tile HomeOf(Call& call) {
  const auto& city = call.Get<db::City>(call.uid);
  return {city.kid, city.map_x, city.map_y};
}

void Walk(Call& call, db::March& march, State state, Tile from, Tile to) {
  march.state = state;
  march.start_x = from.x;
  march.start_y = from.y;
  march.end_x = to.x;
  march.end_y = to.y;
  march.start_time = call.Now();
  // One second for each tile of the straight line, but at least 5 and at most Minute: 6 tiles
  // across and 8 down make 10 seconds, and a neighbouring tile still takes 5.
  march.end_time =
      call.Now() + std::clamp<int64_t>(std::llround(std::hypot(to.x - from.x, to.y - from.y)), 5, Minute);
}

// While a march is on its way out, its place is worked out from the share of the time that has
// passed: from x 10 to x 20 in 10 seconds, it is at 10 + 10 * 3 / 10 = 13 after 3. In other states
// its end counts as its place.
Tile PlaceOf(Call& call, const db::March& march) {
  if (march.state != State::marching) {
    return EndOf(march);
  }
  const int64_t walked = call.Now() - march.start_time;
  const int64_t whole = std::max<int64_t>(1, march.end_time - march.start_time);
  return {march.kid, march.start_x + (march.end_x - march.start_x) * walked / whole,
          march.start_y + (march.end_y - march.start_y) * walked / whole};
}

void Occupy(db::KingdomMap& thing, const db::March& march) {
  thing.owner_id = march.uid;
  thing.march_id = march.march_id;
}

void GoHome(Call& call, db::March& march) {
  // A march recalled on its way may have somebody else's mine at its end. The ids must match, or
  // it would free what another march holds.
  if (const auto* held = ThingAt(call, EndOf(march)); held && held->march_id == march.march_id) {
    // A camp is there for its march alone and goes with it, while a mine stays for the next one.
    if (held->resource_type == tile_type::Camp) {
      call.Remove(*held);
    } else {
      Occupy(call.Edit(*held), {});
    }
  }
  // PlaceOf reads the state and the old ends, which Walk overwrites; as an argument it is worked
  // out in time.
  Walk(call, march, State::goHome, PlaceOf(call, march), HomeOf(call));
}

/// Somebody else may have been there first.
void Arrive(Call& call, db::March& march) {
  const db::KingdomMap* target = ThingAt(call, EndOf(march));
  if (march.type == Type::encamp && !target) {
    Occupy(PutOnMap(call, EndOf(march), tile_type::Camp), march);
    march.state = State::encamping;
    return;
  }
  if (march.type == Type::gather && target && target->resource_type == tile_type::Mine &&
      target->march_id == 0) {
    Occupy(call.Edit(*target), march);
    march.state = State::gathering;
    // The new end_time makes MoveOn come again, which then finds the march gathering and sends it
    // home.
    march.start_time = call.Now();
    march.end_time = call.Now() + GatherSeconds;
    march.battle_log = Json::Object({{"gather_per_hour", GatheredPerHour}});
    return;
  }
  if (march.type == Type::attack && target && target->resource_type == tile_type::Monster) {
    // Has to precede the removal, since target points at the row that goes.
    Report(call, deed::Killed, target->resource_id);
    call.Remove(*target);
  }
  GoHome(call, march);
}

void MoveOn(Call& call, db::March& march) {
  if (march.state == State::marching) {
    Arrive(call, march);
  } else if (march.state == State::goHome) {
    call.Own<db::CityExt>().city_troop += march.troops;
    call.Remove(march);
  } else {
    GoHome(call, march);
  }
}

// Arrive leaves end_time in the past when it makes camp. Without Never, the camp would be due at
// once instead of staying until it is recalled.
const OnDue<db::March> moveOn(
    [](const db::March& march) { return march.state == State::encamping ? Never : march.end_time; }, &MoveOn);

const Shared<db::March> marchViewers([](const db::March& march, Sharing& sharing) {
  sharing.With(Audience::Player(march.opp_uid));
  sharing.With(ViewersOf(StartOf(march)));
  sharing.With(ViewersOf(EndOf(march)));
  BringPlayer(sharing, march.uid);
});

/// The march's type and sub-type, which must suit what stands at its target.
std::pair<Type, SubType> KindOfMarch(const std::string& type, const db::KingdomMap* target) {
  const int64_t tileType = target ? target->resource_type : 0;
  if (type == "encamp" && !target) return {Type::encamp, SubType::encamp};
  if (type == "gather" && tileType == tile_type::Mine) return {Type::gather, SubType::gather};
  if (type == "attack" && tileType == tile_type::Monster) return {Type::attack, SubType::monster_attack};
  Refuse("Your troops can't do that there.");
}

}  // namespace

OPERATION(March, StartMarch) {
  const Tile home = HomeOf(call);
  const Tile goal{home.kid, in.x, in.y};
  Require(IsOnMap(goal), refusal::BadArgument);
  const db::KingdomMap* target = ThingAt(call, goal);
  // Refuses what doesn't suit the tile before any troops leave the city.
  const auto [type, subType] = KindOfMarch(in.type, target);
  RequireCount(Sum(in.troops));
  Amounts& garrison = call.Own<db::CityExt>().city_troop;
  Require(Covers(garrison, in.troops), refusal::LackOfTroops);
  garrison -= in.troops;

  db::March& march = call.Make<db::March>(home.kid, call.uid, call.NextId("march"));
  march.type = type;
  march.sub_type = subType;
  march.opp_id = target ? target->resource_id : 0;
  march.opp_resource_type = target ? target->resource_type : 0;
  march.troops = march.start_troops = in.troops;
  march.speed = 1;
  Walk(call, march, State::marching, home, goal);
  call.payload = Json::Object({{"confirm", 0}});
}

OPERATION(March, RecallMarch) {
  db::March& march = call.Edit<db::March>(in.k, call.uid, in.march_id);
  // PlaceOf takes a march on its way home to be there already, so a second recall would bring it
  // home within 5 seconds from wherever it is.
  Require(march.state != State::goHome, refusal::AlreadyDone);
  GoHome(call, march);
}

OPERATION(March, MyRelatedMarches) {
  for (const db::March* march : call.All<db::March>()) {
    if (march->uid == call.uid || march->opp_uid == call.uid) {
      call.Show(*march);
    }
  }
}

/// The client asks when a march seems overdue. None ever is, so it has missed a push.
OPERATION(City, MarchRecover) {
  call.Run(op::MarchMyRelatedMarches{});
}

}  // namespace server
