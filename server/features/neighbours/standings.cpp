// Neighbours have had different luck before the first player comes: no two of them are alike on a
// leaderboard.
#include "server/db/neighbour.h"
#include "server/db/user_info_ext.h"
#include "server/db/user_profile.h"
#include "server/features/buildings/buildings.h"
#include "server/features/military/troops.h"
#include "server/features/neighbours/neighbours.h"
#include "server/features/player/lord.h"
#include "server/table/unit_stats.h"

namespace server {
namespace {

constexpr int64_t LastOfCast = 105;  // the five whom every world has: their cities stay as they are

void RaiseBestBuilding(Call& lord, std::string_view type, int64_t levels) {
  const db::CityTile* building = BestBuilding(lord, type);
  const auto* level = building ? BuildingLevel(building->i_building_type, building->level + levels) : nullptr;
  if (level != nullptr) {
    SetBuilding(lord, building->i_slot, *level);
  }
}

const OnNewWorld liveDifferentLives([](Call& call) {
  for (const db::Neighbour* neighbour : call.All<db::Neighbour>()) {
    LiveALife(call, neighbour->uid);
  }
});

}  // namespace

void LiveALife(Call& call, int64_t uid) {
  Call lord = call.As(uid);
  auto& profile = lord.Own<db::UserProfile>();
  profile.troops_killed = profile.troops_killed * (50 + call.Random(100)) / 100;
  GainExperience(lord, lord.Own<db::UserInfoExt>().xp * call.Random(30) / 100);
  const int64_t stronghold = StrongholdLevel(lord);
  if (uid > LastOfCast && stronghold > 1) {
    RaiseBestBuilding(lord, "stronghold", call.Random(4));
    RaiseBestBuilding(lord, "university", call.Random(3));
    AddTroops(lord, {{IdOf<table::UnitStats>("infantry_t2"), 10 * (1 + call.Random(200))}});
  }
}

}  // namespace server
