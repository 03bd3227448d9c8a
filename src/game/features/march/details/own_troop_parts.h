// The parts that show the player's own troops of one type, such as infantry.
#pragma once

#include "game/features/march/details/troop_parts.h"

/// A line for each kind of the type.
class TroopDetailComponent : public BaseComponent {
 public:
  using Self = TroopDetailComponent;
  enum class TroopFrom { Troop_In_City = 0, Troop_In_Dugout = 1 };
  static void Describe(WindowDescription<Self>& part);

  void SetData(const std::string& unitType, TroopFrom troopIn);

 private:
  Ref<MarchDetailHeader> _header;
  Ref<PartList> _lines;
};

/// A button with the type's troops in the city and in all.
class UnitTypeComponent : public BaseComponent {
 public:
  using Self = UnitTypeComponent;
  using Callback = Delegate<void(const std::string& troopType)>;
  static void Describe(WindowDescription<Self>& part);

  void SetData(std::string troopType, Callback clickCallback);
  void UpdateUI();

 private:
  void OnClicked() { _clickCallback(_troopType); }

  Ref<engine::Image> _imageIcon;
  Ref<engine::Text> _textCount;
  std::string _troopType;
  Callback _clickCallback;
};
