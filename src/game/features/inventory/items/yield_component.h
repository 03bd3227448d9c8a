// YieldComponent: a slider for how many to sell or take apart, and the list of what that gives.
#pragma once

#include <cstdint>
#include <string>

#include "framework/ui/kit/window.h"
#include "game/base/amounts.h"

class BaseIcon;
class BaseSliderComponent;

struct ItemDecomposeCellData {
  int32_t ItemId = 0;  // an item or a resource
  int64_t Num = 0;
};

class ItemDecomposeCell : public ListCell<ItemDecomposeCellData> {
 public:
  using Self = ItemDecomposeCell;
  using Data = ItemDecomposeCellData;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const Data& yield) override;

  Ref<BaseIcon> _icon;
  Ref<engine::Text> _itemName;
  Ref<engine::Text> _itemValue;
};

class YieldComponent : public BaseComponent {
 public:
  using Self = YieldComponent;
  static void Describe(WindowDescription<Self>& part);

  /// The slider runs from `minCount` to `maxCount`, and keeps what the player has chosen when it is shown
  /// again. `heading` is the finished text above the list.
  void Show(const std::string& heading, Amounts yieldOfOne, int64_t count, int64_t maxCount,
            int64_t minCount = 0);
  int64_t Count() const;
  /// What that many give.
  Amounts Yield() const;

  Signal<> onCountChanged;

 private:
  void OnBound() override;
  void ShowYield();

  Ref<BaseSliderComponent> _slider;
  Ref<engine::Text> _rewardsText;
  Ref<TableView> _itemTable;
  Amounts _yieldOfOne;
};
