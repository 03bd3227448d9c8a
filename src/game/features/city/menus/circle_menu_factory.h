// CircleMenuFactory: which creator makes a building's menu. Creators of certain building types register
// themselves:
//
//   const CircleMenuFactory::Entry<WallCMCreator> wallMenu({CityConstant::WALLS});
#pragma once

#include <initializer_list>
#include <map>
#include <memory>
#include <string>

#include "framework/core/singleton.h"
#include "game/features/city/menus/circle_menu_creator.h"

class CircleMenuFactory : public Singleton<CircleMenuFactory> {
 public:
  /// The creator for what stands in a slot; null for an empty one.
  std::shared_ptr<ICircleMenuCreator> GetCircleMenuCreator(CityTile* cityTile);

  template <class T>
  struct Entry {
    Entry(std::initializer_list<const char*> buildingTypes) {
      for (const char* type : buildingTypes) {
        Creators()[type] = [](CityTile* tile) -> std::shared_ptr<ICircleMenuCreator> {
          return std::make_shared<T>(tile);
        };
      }
    }
  };

 private:
  static std::map<std::string, std::shared_ptr<ICircleMenuCreator> (*)(CityTile*)>& Creators();
};
