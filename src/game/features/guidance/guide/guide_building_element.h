// GuideBuildingElement: leads to a building of a type, or to a new one. Elements that lead to what a building
// does derive from it.
#pragma once

#include "game/features/guidance/guide/guide_element.h"

class CityTile;
class CityTileDatabaseCell;

class GuideBuildingElement : public GuideElement {
 public:
  /// For elements without a row. A slot tells which building of the type is meant.
  void SetData(std::string buildingType, int32_t targetLevel, int32_t slot = 0);

 protected:
  using Building = std::shared_ptr<CityTileDatabaseCell>;

  virtual std::string BuildType() const;
  /// 0: one more building, or the highest one.
  virtual int32_t TargetLevel() const;
  /// The highest building, or the highest one below the target level. May be none.
  virtual Building TargetTile() const;
  /// The player's buildings of the type, in areas that are open.
  std::vector<Building> TargetBuildings() const;
  /// A free slot for the type, if possible one that can be seen; none when the area is full.
  std::shared_ptr<CityTile> BlankTile() const;
  /// An idle building to switch into this type: the lowest of the kind that the player has most of.
  Building SwitchTarget() const;
  /// How many the player is to make; -1 when the row doesn't say.
  int64_t HintAmount() const;

  void SetupSteps() override;
  /// The way to a new building of the type, or to switching another one into it if the area is full.
  void AddNewBuilding();
  /// The last step of each building and upgrade.
  void AddConstruction();
  /// A button of the target's menu, or the speed-up while it is being built; whoever lacks the building is led
  /// to building it. False when that button can't be pressed.
  bool AddTargetTile(std::string button);
  /// Leads to the building's work: to a new building when there is none, and to the speed-up of one that is
  /// busy. True when its button can be pressed, and what the window behind it shows comes next.
  bool AddWork(std::string button);

 private:
  std::vector<Building> FilterBuildingsBelowLevel(std::vector<Building> buildings) const;

  std::string s_building_type;
  int32_t _targetLevel = 0;
  int32_t _slot = 0;
};
