// Finds the creator by the type of the building.
#include "game/features/city/menus/circle_menu_factory.h"

#include "data/config/building_type.h"
#include "data/db/city_tile.h"
#include "framework/core/n_logger.h"
#include "game/features/city/city_tile.h"

// Chooses the object that builds a building's tap menu, using a map from building type names to
// creating functions. Entry objects in other source files fill the map while their statics are
// initialized, and GetCircleMenuCreator reads it. Keeping the map as a function-local static
// guarantees it exists before the first Entry writes to it, whatever order the files initialize
// in.
std::map<std::string, std::shared_ptr<ICircleMenuCreator> (*)(CityTile*)>& CircleMenuFactory::Creators() {
  static std::map<std::string, std::shared_ptr<ICircleMenuCreator> (*)(CityTile*)> creators;
  return creators;
}

std::shared_ptr<ICircleMenuCreator> CircleMenuFactory::GetCircleMenuCreator(CityTile* cityTile) {
  if (cityTile == nullptr) {
    NLogger::Error("[CircleMenuFactory] cityTile is null");
    return nullptr;
  }
  const auto row = DBRefer::CityTileDatabase().GetBySlotId(cityTile->GetSlotId());
  if (!row) {
    NLogger::Error("[CircleMenuFactory] cannot find CityTileDatabaseCell");
    return nullptr;
  }
  const auto found = Creators().find(ConfigRefer::BuildingTypeConfig().i2s(row->i_building_type));
  // A type nobody registered is normal, not an error: it gets the plain base menu.
  return found == Creators().end() ? std::make_shared<BaseCircleMenuCreator>(cityTile)
                                   : found->second(cityTile);
}
