// ResourceUseOrBuyUIMediator: ways to get more of a resource: items that the player has, and offers of the
// shop.
//
//   auto parameter = std::make_shared<ResourceUseOrBuyUIMediator::Parameter>();
//   parameter->resType = "resource_gold";
//   UIManager::Instance().Open(UINameConstant::ResourceUseOrBuyUIMediator, parameter);
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "framework/core/event_manager.h"
#include "framework/ui/table_view.h"
#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"

// Declares a window that lists ways to get more of one resource, and the cell that draws each way.
// The window is opened with a Parameter naming the resource and hands its table pointers to shop
// offers; the cell turns one offer into a use, purchase or go-to button. Both keep what they were
// given, because events and clicks arrive after the opening or feeding call has returned.
class BaseIcon;
class CurrencyBar;
class ShopLinkConfigCell;

class ResourceUseOrBuyUIMediator : public UIMediator {
 public:
  using Self = ResourceUseOrBuyUIMediator;

  class Parameter : public UIParameter {
   public:
    std::string resType;  // text id of the resource
  };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  static void Describe(WindowDescription<Self>& window);

 private:
  void UpdateUI();
  std::vector<const ShopLinkConfigCell*> Offers() const;
  // The event's content is ignored: whatever changed, the amount and the whole list are read anew.
  void OnItemBoughtOrUsedHandler(const IEvent&) { UpdateUI(); }
  void OnBottomGoto();

  Ref<CurrencyBar> _currencyBar;
  Ref<engine::Image> resIcon;
  Ref<engine::Text> resOwned;
  Ref<TableView> viewBox;
  Ref<engine::SceneObject> _bottomGO;
  std::string resType;
};

class ResourceUseOrBuyCell : public TableViewCellBase {
 public:
  using Self = ResourceUseOrBuyCell;
  void OnFeedData(const DataObject& data) override;  // a ShopLinkConfigCell
  void Release() override;
  static void Describe(WindowDescription<Self>& part);

 protected:
  // Use and purchase can be overridden by a derived cell; the go-to handler is fixed.
  virtual void OnUseBtnClicked();
  virtual void OnBuyAndUseBtnClicked();
  void OnGotoBtnClicked();

  Ref<engine::RectTransform> itemObj;
  Ref<engine::Text> item_name;
  Ref<engine::Text> item_des;
  Ref<engine::Button> useBtn;
  Ref<engine::Button> buyAndUseBtn;
  Ref<engine::Text> price;
  Ref<engine::Button> _btnGoto;
  Ref<BaseIcon> baseIcon;
  // Not owned. OnFeedData sets it, and it is null when the data is no offer.
  const ShopLinkConfigCell* _offer = nullptr;
  int64_t itemCount = 0;  // that the player has
};
