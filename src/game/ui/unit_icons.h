// Icons of troops, beasts and resources.
#pragma once

#include <memory>
#include <string>

#include "framework/ui/table_view_cell_base.h"
#include "game/ui/unit_info.h"

// A name is enough here because the cell just keeps a Ref to it. Code that calls the slider must
// include its full header.
class BaseSliderComponent;

class SoldierIcon : public BaseComponent {
 public:
  using Self = SoldierIcon;
  void OnFeedData(const DataObject& data) override;  // a SoldierInfo
  void SetLevel(int level);
  void SetSoldierIcon(const std::string& icon);
  /// None at all hides the count.
  void SetCount(int64_t count);
  // The text is passed on unchanged, so the caller formats it. A literal 0 still picks the number
  // overload, as an integer conversion beats the one to std::string.
  void SetCount(const std::string& text) { SetTroopCountText(text); }
  void SetTroopCountText(const std::string& text);
  void Release() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<engine::Image> soldierAvatar;
  Ref<engine::Text> soldierLevel;
  Ref<engine::SceneObject> troopCount;
  Ref<engine::Text> troopCountText;
  Ref<engine::Text> soldierName;
};

/// A kind of troops in a list, with a slider that chooses how many.
class UnitCell : public TableViewCellBase {
 public:
  using Self = UnitCell;
  void Bind() override;
  void OnFeedData(const DataObject& data) override;  // a UnitInfo
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnCountChanged(int64_t count);
  void OnDismiss();

  Ref<engine::SceneObject> _iconRoot;
  Ref<engine::Text> troopName;
  Ref<BaseSliderComponent> soldierSlider;
  Ref<engine::Button> _dismissBtn;
  Ref<SoldierIcon> _icon;
};

// Declares no OnFeedData of its own, unlike the other parts here, so its owner sets the picture,
// level, frame and stars through the setters.
class DinosaurIcon : public BaseComponent {
 public:
  using Self = DinosaurIcon;
  void SetLevel(int level);
  void SetUseGreenFrame(bool isGreen);
  void SetDinosaurIcon(const std::string& icon);
  /// `open` of `max` stars are lit.
  void SetStarInfo(int max, int open);
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<engine::Image> dinoAvatar;
  Ref<engine::Image> dinoGreenFrame;
  Ref<engine::SceneObject> startContainer;
  Ref<engine::Text> lvText;
};

// Names its picture by path, for ResourceIcon. It is unrelated to the struct of the same name
// inside ResourceImageCount.
struct ResourceInfo {
  std::string imagePath;
  int64_t count = 0;
};

class ResourceIcon : public BaseComponent {
 public:
  using Self = ResourceIcon;
  void OnFeedData(const DataObject& data) override;  // a ResourceInfo
  void Release() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<engine::Image> _image;
  Ref<engine::Text> _amountText;
};

class ResourceImageCount : public BaseComponent {
 public:
  using Self = ResourceImageCount;
  // Hides the outer ResourceInfo within this class. Callers elsewhere must write
  // ResourceImageCount::ResourceInfo, or they get the struct with a path in place of an id.
  struct ResourceInfo {
    int32_t id = 0;
    // Needs 64 bits: an amount such as 3,000,000,000 would overflow the 32 bits that are enough
    // for the id.
    int64_t count = 0;
  };
  void OnFeedData(const DataObject& data) override;
  void Release() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<engine::Image> _image;
  Ref<engine::Text> _amountText;
};
