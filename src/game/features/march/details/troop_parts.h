// The parts with which windows show troops: a kind of them, a grid of kinds, and the beast that leads them.
#pragma once

#include "data/db/march.h"
#include "game/features/march/troops.h"
#include "game/ui/kit.h"

class BeastEquipmentGroupComponent;
class BeastIconComponent;
class BeastSkillContainerComponent;
class SoldierIcon;
class UnitTypeConfigCell;

/// One kind of troops with its name and a count.
class UnitCountComponent : public BaseComponent {
 public:
  using Self = UnitCountComponent;
  static void Describe(WindowDescription<Self>& part);

  void SetData(int32_t unitInternalId, const std::string& troopCountStr);

 private:
  Ref<SoldierIcon> _icon;
  Ref<engine::Text> _name;
  Ref<engine::Text> _count;
};

/// Kinds of troops in a grid.
class MarchDetailLayout : public BaseComponent {
 public:
  using Self = MarchDetailLayout;
  static void Describe(WindowDescription<Self>& part);

  /// Those of the kinds that the tables know.
  static std::vector<MarchUnitInfo> UnitsOf(const Troops& troops);
  /// The same, those of the highest tier first.
  static std::vector<MarchUnitInfo> StrongestFirst(const Troops& troops);
  void SetData(const std::vector<MarchUnitInfo>& unitInfoList);

 private:
  Ref<PartList> _slots;
};

/// The icon and the name of a type of troops, such as infantry.
class MarchDetailHeader : public BaseComponent {
 public:
  using Self = MarchDetailHeader;
  static void Describe(WindowDescription<Self>& part);

  void SetData(const UnitTypeConfigCell& typeCell);

 private:
  Ref<engine::Image> _icon;
  Ref<engine::Text> _name;
};

/// Whose march it is, and how many troops it has.
class MarchDetailUserHeader : public BaseComponent {
 public:
  using Self = MarchDetailUserHeader;
  static void Describe(WindowDescription<Self>& part);

  void SetData(const std::string& name, const std::string& level, const std::string& troops);

 private:
  Ref<engine::Text> _name;
  Ref<engine::Text> _level;
  Ref<engine::Text> _troops;
};

/// A player's beast with its skills and equipment, or the hint that the march has none.
class MarchBeastDetailLayout : public BaseComponent {
 public:
  using Self = MarchBeastDetailLayout;
  static void Describe(WindowDescription<Self>& part);

  void SetData(int64_t uid, int32_t beastId);

 private:
  Ref<engine::SceneObject> _noBeast;
  Ref<engine::SceneObject> _beast;
  Ref<engine::Text> _name;
  Ref<BeastIconComponent> _icon;
  Ref<BeastSkillContainerComponent> _skills;
  Ref<BeastEquipmentGroupComponent> _equipment;
};
