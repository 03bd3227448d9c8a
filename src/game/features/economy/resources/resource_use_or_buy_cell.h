// ResourceUseOrBuyCell: an item that the player has and may use, or an offer that he may buy and use at once.
#pragma once

#include <cstdint>

#include "game/ui/kit.h"

class BaseIcon;
class ShopLinkConfigCell;

struct ResourceUseOrBuyCellData {
  const ShopLinkConfigCell* shopConfigCell = nullptr;
};

class ResourceUseOrBuyCell : public ListCell<ResourceUseOrBuyCellData> {
 public:
  using Self = ResourceUseOrBuyCell;
  static void Describe(WindowDescription<Self>& cell);

 protected:
  void OnFeed(const ResourceUseOrBuyCellData& data) override;
  virtual void OnUseBtnClicked();
  virtual void OnBuyAndUseBtnClicked();
  void OnGotoBtnClicked();
  const ShopLinkConfigCell& Offer() const { return *Item().shopConfigCell; }

  Ref<BaseIcon> baseIcon;
  Ref<engine::Text> item_name;
  Ref<engine::Text> item_des;
  Ref<engine::Button> useBtn;
  Ref<engine::Button> buyAndUseBtn;
  Ref<PriceTag> price;
  Ref<engine::Button> _btnGoto;
  int64_t itemCount = 0;  // that the player has
};
