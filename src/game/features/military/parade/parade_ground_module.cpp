// Counts the troops that are marching through the city.
#include "game/features/military/parade/parade_ground_module.h"

#include <algorithm>

#include "data/config/troops.h"
#include "data/db/city_ext.h"
#include "framework/core/n_logger.h"
#include "game/base/module_catalogue.h"
#include "game/base/scene_refer.h"
#include "game/features/city/city_scene.h"
#include "game/features/city/residents/city_parade.h"
#include "game/features/player/player_module.h"

REGISTER_MODULE(ParadeGroundModule, Wake::AtFirstScene);

namespace {

void RedrawParadeGround() {
  if (CityScene* city = SceneRefer::CityScene()) {
    city->UpdateParadeGround();
  }
}

}  // namespace

void ParadeGroundModule::OnRegister() {
  DBRefer::CityExtDatabase().OnChanged.Add(To<&ParadeGroundModule::OnCityExtDatabaseChanged>(this));
}

void ParadeGroundModule::OnRemove() {
  // Has to name the same method and object as OnRegister, or the database would go on calling a
  // removed module.
  DBRefer::CityExtDatabase().OnChanged.Remove(To<&ParadeGroundModule::OnCityExtDatabaseChanged>(this));
}

void ParadeGroundModule::PlayGotoParadeGroudAnimation(int32_t slotId, const Troops& troops) {
  const CityScene* city = SceneRefer::CityScene();
  // Without a parade nobody would report an arrival, so the troops must not be counted as on their
  // way: they would be missing from the ground from then on.
  if (city == nullptr || !city->CityParade) {
    return;
  }
  // Counted before the walk starts, since the arrival takes the same numbers off again.
  for (const auto& [unit, count] : troops) {
    _allOnTheWayToParadeGround[unit] += count;
  }
  city->CityParade->PlayGotoParadeGroundAnimation(slotId, troops,
                                                  To<&ParadeGroundModule::OnArrivedParadeGround>(this));
}

void ParadeGroundModule::OnArrivedParadeGround(const Troops& troops) {
  for (const auto& [unit, count] : troops) {
    int64_t& onTheWay = _allOnTheWayToParadeGround[unit];
    onTheWay -= count;
    if (onTheWay < 0) {
      NLogger::Warn("should not less than zero.");
      // A negative rest would be added to the standing troops at the next count.
      onTheWay = 0;
    }
  }
  RedrawParadeGround();
}

int64_t ParadeGroundModule::GetTroopsInParadeGround(const std::string& troopType) const {
  const auto& city = ModuleRefer::PlayerModule().CityExt();
  if (!city) {
    return 0;
  }
  int64_t standing = 0;
  for (const auto& [unit, count] : city->GetCityTroop()) {
    const UnitStatsConfigCell* stats = ConfigRefer::UnitStatsConfig().Find(unit);
    if (stats != nullptr && ConfigRefer::UnitTypeConfig().i2s(stats->UnitParentType()) == troopType) {
      // Troops on their way already belong to the city's number: of 100 with 30 still walking, 70
      // stand here.
      standing += count - _allOnTheWayToParadeGround.Get(unit);
    }
  }
  // The city may hold fewer than are still walking, for example 20 against 30, which gives 0
  // rather than -10.
  return std::max<int64_t>(standing, 0);
}

void ParadeGroundModule::OnCityExtDatabaseChanged(const std::shared_ptr<CityExtDatabaseCell>& row) {
  // Rows of other players may change too, and don't touch this parade ground.
  if (row->uid == ModuleRefer::PlayerModule().Uid()) {
    RedrawParadeGround();
  }
}
