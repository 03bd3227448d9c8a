// Views, click sounds and bubble places by building type.
#include "game/features/city/views/tile_view_factory.h"

#include <map>

#include "data/config/building_type.h"
#include "data/config/buildings.h"
#include "framework/core/sound_manager.h"
#include "game/base/resource_constant.h"
#include "game/features/city/views/blank_tile_view.h"
#include "game/features/city/views/building_tile_view.h"

namespace {

// Keeps tables keyed by the name of a building type and answers three questions from them: which
// view to make, which click sound to play and how high a bubble stands. The factory table is
// filled from outside, by static Entry objects while the program starts; the sound and height
// tables are fixed and built at their first use. Callers hold numbers, so each lookup first turns
// its number into a type name through the config, which must be loaded by then. A type missing
// from a table is a normal case and gets the plain building view, no sound or a height of 0.
template <class T>
using ByType = std::map<std::string, T, std::less<>>;

// The map is a local static, built by the first call, because Entry objects in other source files
// add to it during static initialisation, and the order of that between files is not defined. A
// plain global map might not be constructed yet when the first of them runs.
ByType<std::shared_ptr<CityTileView> (*)()>& Factories() {
  static ByType<std::shared_ptr<CityTileView> (*)()> factories;
  return factories;
}

}  // namespace

void TileViewFactory::Add(std::initializer_list<const char*> buildingTypes,
                          std::shared_ptr<CityTileView> (*make)()) {
  for (const char* type : buildingTypes) {
    // Assignment replaces what was there: if two entries name the same type, the one that runs
    // later wins, and between files that order is not fixed.
    Factories()[type] = make;
  }
}

std::shared_ptr<CityTileView> TileViewFactory::CreateCityTileView(int32_t buildingId) {
  if (buildingId == 0) {
    return std::make_shared<BlankTileView>();
  }
  const BuildingsConfigCell* building = ConfigRefer::BuildingsConfig().Find(buildingId);
  const std::string type = building ? ConfigRefer::BuildingTypeConfig().i2s(building->Type) : "";
  // The caller has to test for this null. A type that has a name but no entry does not end here;
  // it goes on to the lookup below.
  if (type.empty()) {
    return nullptr;
  }
  const auto found = Factories().find(type);
  // The stored function is called here, not at registration, so each call makes a new view and two
  // buildings of one type do not share one.
  return found == Factories().end() ? std::make_shared<BuildingTileView>() : found->second();
}

void TileViewHelper::PlayClickSound(int32_t i_building_type) {
  // The key is the type name from the config, the value the last part of the sound's name, and the
  // two often differ: "dinosaur_center" leads to "sfx_city_click_beast_compound". Changing a value
  // to match its key would ask for another sound.
  static const ByType<const char*> sounds = {{"barracks", "barracks"},
                                             {"dinosaur_center", "beast_compound"},
                                             {"dinosaur_hospital", "beast_hospital"},
                                             {"embassy", "embassy"},
                                             {"war_rally", "hall_of_war"},
                                             {"hospital", "hospital"},
                                             {"stables", "stables"},
                                             {"range", "range"},
                                             {"storehouse", "storehouse"},
                                             {"stronghold", "stronghold"},
                                             {"auction_house", "merchant_guild"},
                                             {"marketplace", "trading_post"},
                                             {"university", "university"},
                                             {"walls", "wall"},
                                             {"watchtower", "watchtower"},
                                             {"ammo_plant", ResourceConstant::AMMO},
                                             {"energy_plant", ResourceConstant::ENERGY},
                                             {"house", ResourceConstant::GOLD},
                                             {"material_plant", ResourceConstant::MATERIAL},
                                             {"light_weapon_factory", "construction_plant"},
                                             {"boat", "signin_rewards"},
                                             {"military_tent", "enlistment_camp"},
                                             {"delivery_hall", "event_center"},
                                             {"forge", "forge"},
                                             {"treasury", "treasury"}};
  const auto found = sounds.find(ConfigRefer::BuildingTypeConfig().i2s(i_building_type));
  if (found != sounds.end()) {
    SoundManager::Instance().PlayUI(std::string("sfx_city_click_") + found->second);
  }
}

engine::Vector3 TileViewHelper::GetBubbleOffsetPosition(int32_t i_building_type) {
  // Heights go into y alone: a barracks gives {0, -50, 0} and a house {0, 20, 0}. The entries with
  // 0 give the same result as a type that is not listed.
  static const ByType<float> heights = {{"ammo_plant", -16},
                                        {"material_plant", -16},
                                        {"energy_plant", 0},
                                        {"treasury", 0},
                                        {"house", 20},
                                        {"armor_factory", -50},
                                        {"barracks", -50},
                                        {"range", -50},
                                        {"light_weapon_factory", -50},
                                        {"heavy_weapon_factory", -50},
                                        {"stables", -50},
                                        {"embassy", -50},
                                        {"marketplace", -50}};
  const auto found = heights.find(ConfigRefer::BuildingTypeConfig().i2s(i_building_type));
  return {0, found == heights.end() ? 0 : found->second, 0};
}
