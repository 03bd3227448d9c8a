// What the pages and windows of badges share: a badge's benefits, a building's slot, and the filter by kind.
#pragma once

#include <memory>
#include <vector>

#include "game/features/buildings/badges/building_badge_module.h"
#include "game/features/inventory/item_view/drawing_item.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/kit.h"

/// A badge that the player owns. The entry of a drawing is the table's row itself.
struct BadgeItem : IDrawingItem {
  BadgeItem(int32_t itemId, int64_t quantity, BuildingBadgeModule::Tile building)
      : ItemId(itemId), Quantity(quantity), InCityTitle(std::move(building)) {}
  explicit BadgeItem(const PackageDatabaseCell& row);

  int32_t GetItemId() const override { return ItemId; }
  bool IsInUsed() const override { return InCityTitle != nullptr; }
  int64_t GetQuantity() const override { return Quantity; }
  const IDrawingItemConfig* GetDrawingCreateConfig() const override;
  /// Null when the table has no such badge.
  const BuildingBadgeMainConfigCell* Row() const;

  int32_t ItemId;
  int64_t Quantity;
  BuildingBadgeModule::Tile InCityTitle;  // the building that wears it; null in the bag
};

/// One benefit of a badge, in a building of some level.
struct BadgeBenefitData {
  const BuildingBadgeMainConfigCell* badge = nullptr;
  size_t benefitIndex = 0;
  const BuildingBadgeMainConfigCell* nextLevel = nullptr;  // to compare with; may be null
  int32_t buildingLevel = 0;

  /// One for each benefit that has a value and a level from which it works.
  static std::vector<BadgeBenefitData> Of(const BuildingBadgeMainConfigCell* badge, int32_t buildingLevel,
                                          bool withNextLevel = false);
  bool IsActive() const;
};

/// Faint until the building is high enough.
class BuildingBadgeBenefitComponent : public ListCell<BadgeBenefitData> {
 public:
  using Self = BuildingBadgeBenefitComponent;
  static void Describe(WindowDescription<Self>& line);

 private:
  void OnFeed(const BadgeBenefitData& data) override;

  Ref<engine::Text> _unlockText;
  Ref<engine::Text> _benefitText;
  Ref<engine::Text> _benefit0Text;
  Ref<engine::Image> _arrowObj;
  Ref<engine::Text> _benefit1Text;
};

/// One of several badges that can be chosen.
class BadgeCard : public TableViewCellBase {
 public:
  using Self = BadgeCard;
  static void Describe(WindowDescription<Self>& cell);

 protected:
  void Show(int32_t itemId, const IconOf::Data& icon, int32_t buildingLevel, bool isSelected);
  virtual void OnClick() = 0;

 private:
  Ref<engine::Image> _selected;
  Ref<BaseIcon> _icon;
  Ref<engine::Text> _name;
  Ref<PartList> _benefits;
};

/// The place for a badge in a building of some type.
struct BadgeSlotData {
  int32_t buildingType = 0;
  int32_t badgeType = 0;
  /// Without it, a tap chooses a badge for the empty slot, or shows the one that is there.
  Delegate<void()> iconClick;
};

class BuildingBadgeSlotState : public Part<BadgeSlotData> {
 public:
  using Self = BuildingBadgeSlotState;
  static void Describe(WindowDescription<Self>& slot);

 private:
  enum class Case { Empty, Filled };

  void OnFeed(const BadgeSlotData& data) override;
  void OnSlotClick();

  Ref<StateSwitch> _case;
  Ref<engine::Image> _typeIcon;
  Ref<engine::Image> _plus;
  Ref<BaseIcon> _icon;
  Ref<engine::SceneObject> _redDot;
};

/// Tabs for all badges and for each kind.
class BadgeTypeFilter : public BaseComponent {
 public:
  using Self = BadgeTypeFilter;
  static void Describe(WindowDescription<Self>& filter);

  Signal<> onChosen;
  void Select(BuildingBadgeType type) { _badgeGroupToggles->Select(type); }
  BuildingBadgeType Selected() const { return _badgeGroupToggles->Selected<BuildingBadgeType>(); }

 private:
  void OnBound() override;
  void OnTabChosen(int type);

  Ref<TabPages> _badgeGroupToggles;
};
