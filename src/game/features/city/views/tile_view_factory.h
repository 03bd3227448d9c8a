// TileViewFactory: which view shows a building. Views of certain building types register themselves:
//
//   static const TileViewFactory::Entry<ForgeTileView> entry({CityConstant::FORGE});
#pragma once

#include <cstdint>
#include <initializer_list>
#include <memory>

#include "engine/math/vector.h"

class CityTileView;

class TileViewFactory {
 public:
  /// The view of an empty slot for 0, null for an unknown building.
  static std::shared_ptr<CityTileView> CreateCityTileView(int32_t buildingId);

  template <class T>
  struct Entry {
    Entry(std::initializer_list<const char*> buildingTypes) {
      Add(buildingTypes, []() -> std::shared_ptr<CityTileView> { return std::make_shared<T>(); });
    }
  };

 private:
  static void Add(std::initializer_list<const char*> buildingTypes, std::shared_ptr<CityTileView> (*make)());
};

/// What differs between building types in how their views sound and look.
namespace TileViewHelper {

void PlayClickSound(int32_t i_building_type);
/// Where a bubble stands over the building.
engine::Vector3 GetBubbleOffsetPosition(int32_t i_building_type);

}  // namespace TileViewHelper
