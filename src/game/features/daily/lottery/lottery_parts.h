// The parts that the lottery's windows share.
#pragma once

#include "game/ui/kit.h"

class BaseIcon;
class DiyLotteryMainConfigCell;

/// The player's currency, and the way to more of it.
class DiyLotteryCurrency : public BaseComponent {
 public:
  using Self = DiyLotteryCurrency;
  static void Describe(WindowDescription<Self>& part);

  void Refresh();

 private:
  void OnBound() override;
  void OnFreeGetClick();

  Ref<engine::Image> _itemCurrencyImage;
  Ref<engine::Text> _currencyValueText;
  Ref<engine::SceneObject> _notifyObj;
};

struct DiyLotteryItemData {
  const DiyLotteryMainConfigCell* configCell = nullptr;
  bool isSelected = false;
};

/// A reward that can be put into the pool, or taken out of it again. A tap raises "lottery_bank_item_click".
class DiyLotteryItemCell : public ListCell<DiyLotteryItemData> {
 public:
  using Self = DiyLotteryItemCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const DiyLotteryItemData& data) override;
  void OnBankItemClick();

  Ref<engine::SceneObject> _selected;
  Ref<BaseIcon> _icon;
};
