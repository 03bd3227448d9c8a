// The plate at a building: its level, and whether it can be upgraded now.
#pragma once

#include <memory>

#include "framework/ui/attribute_helper.h"

class CityTileDatabaseCell;
class U2DTextMesh;

class CityLevelBoard : public AttributeHelper {
 public:
  void SetData(std::shared_ptr<CityTileDatabaseCell> cell);
  void UpdateUI();

  static void Describe(engine::ComponentDescription<CityLevelBoard>& type);

 private:
  Ref<U2DTextMesh> _levelText;
  Ref<engine::SceneObject> _upgradeable;
  std::shared_ptr<CityTileDatabaseCell> _cityTileCell;
};
