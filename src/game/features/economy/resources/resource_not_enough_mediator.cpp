// Lists what is missing and lets the player pay for it.
#include "game/features/economy/resources/resource_not_enough_mediator.h"

#include <cmath>

#include "data/config/config_refer.h"
#include "data/config/items.h"
#include "data/config/resources.h"
#include "data/config/shop.h"
#include "engine/ui/widgets.h"
#include "framework/ui/table_view.h"
#include "framework/ui/ui_manager.h"
#include "framework/ui/window_description.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/base/resource_constant.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/ui/base_icon.h"
#include "game/ui/shop_links.h"
#include "game/ui/ui_component_helper.h"
#include "game/ui/widget_state.h"
#include "util/format/num_utils.h"
#include "util/ui/brim_gui_utils.h"

// Prices a shortfall in diamonds and asks the player to agree to it. OnOpen keeps the parameter,
// lays the caller's texts over the default labels and fills the table, where each row becomes one
// ResourceNotEnoughItemData that a cell draws. No diamonds are taken here: the answer leaves
// through the parameter's Invoke. The total covers lacking resources and shop offers, while IAP
// items appear in the list without counting towards it.
REGISTER_WINDOW(ResourceNotEnoughMediator);
REGISTER_PART(ResourceNotEnoughItemCell);

// Both callbacks are told when both are set, the plain one first. An unset one is skipped, so a
// caller may leave out either.
void ResourceNotEnoughParameter::Invoke(bool result, int64_t diamond) const {
  if (callback) {
    callback(result);
  }
  if (callback2) {
    callback2(result, diamond);
  }
}

void ResourceNotEnoughMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Popup).Size(760, 640);
  window.Bind(FIELD(_title), "p_text_title").Label("id_uppercase_insufficient_resources");
  window.Bind(FIELD(_closeBtn), "p_btn_close").Click(&Self::OnCloseBtn);
  window.Bind(FIELD(_description), "p_text_description").Label("id_insufficient_resources_description");
  window.Bind(FIELD(_panelTitle), "p_text_panel_heading").Label("id_missing_resources");
  window.Bind(FIELD(_tableView), "p_table_items").Cells<ResourceNotEnoughItemCell>();
  window.Child("p_group_price").Row();
  window.Child<engine::Image>("p_icon_diamond").In("p_group_price").Sprite("sp_icon_diamond").Size(40, 40);
  window.Bind(FIELD(diamondCost), "p_text_diamond_cost").In("p_group_price");
  window.Bind(FIELD(_confirmButton), "p_btn_confirm").Click(&Self::OnConfirmBtn);
  window.Bind(FIELD(_confirmText), "p_text_confirm").Label("id_uppercase_confirm");
  window.Sample([] {
    const auto parameter = std::make_shared<Parameter>();
    for (const char* name : {ResourceConstant::GOLD, ResourceConstant::MATERIAL}) {
      if (const auto* resource = ConfigRefer::ResourceMainConfig().Find(name)) {
        parameter->AddLackResource(resource->InternalId, 12'000);
      }
    }
    return parameter;
  });
}

// A missing parameter or one of another type leaves `_param` null. The window then keeps its
// default labels and an empty list, and the button handlers check for that.
void ResourceNotEnoughMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  _param = std::dynamic_pointer_cast<Parameter>(parameter);
  if (_param) {
    InitText();
    InitItems();
  }
}

void ResourceNotEnoughMediator::InitText() {
  // An empty text is skipped, so the label set in Describe stays.
  const auto show = [](const Ref<engine::Text>& text, const std::string& value) {
    if (!value.empty()) {
      text->SetText(value);
    }
  };
  show(_title, _param->LocTitle);
  show(_description, _param->LocDescription);
  show(_panelTitle, _param->LocSecondryTitle);
  show(_confirmText, _param->LocBtnText);
}

// The one sum behind both the displayed cost and the check on confirming, so the two can't
// disagree about what is counted.
int64_t ResourceNotEnoughMediator::TotalPrice() const {
  return FormulaHelper::Resources2Diamond(_param->AllLackResources()) +
         FormulaHelper::ShopItems2Diamond(_param->AllNeedShopItems());
}

void ResourceNotEnoughMediator::InitItems() {
  _tableView->clear();
  const auto add = [this](int32_t resource, int32_t item, int64_t amount) {
    _tableView->addChild(
        std::make_shared<ResourceNotEnoughItemData>(ResourceNotEnoughItemData{resource, item, amount}));
  };
  // Offers are keyed by shop id, but a cell draws items, so the id is translated through the shop
  // table. An offer that the table doesn't know gets no row.
  for (const auto& [offer, amount] : _param->AllNeedShopItems()) {
    if (const auto* row = ConfigRefer::ShopLinkConfig().Find(offer)) {
      add(0, row->Itemid, amount);
    }
  }
  for (const auto& [item, amount] : _param->AllNeedIapItems()) {
    add(0, item, amount);
  }
  for (const auto& [resource, amount] : _param->AllLackResources()) {
    add(resource, 0, amount);
  }
  const int64_t total = TotalPrice();
  const std::string text =
      NumUtils::Format(total, NumRuleType::SHOW_ORIGINAL_NUMBERS, RoundOffType::TRUNC_MANTISSA);
  // Red means that the total exceeds the balance; a total equal to it can still be paid. The
  // colour is set once, at opening, and OnConfirmBtn compares again with the balance of that
  // moment.
  diamondCost->SetText(total > ModuleRefer::ResourceModule().Diamond()
                           ? BrimGUIUtils::GetColoredText("#FF0000FF", text)
                           : text);
  // Sent last, when the rows and the price are already in place.
  EventManager::Instance().TriggerEvent(GenericEvent(EventConstant::CONSTRUCTION_NOT_ENOUGH_OPEN));
}

void ResourceNotEnoughMediator::OnConfirmBtn() {
  if (!_param) {
    return;
  }
  // The whole price must be covered, although the callback hears only the resource part. With
  // resources at 30 diamonds and offers at 20, a balance of 40 leads to the shop; a balance of 50
  // passes, and 30 is reported.
  if (TotalPrice() > ModuleRefer::ResourceModule().Diamond()) {
    Utils::OpenIAPDefaultShop();
    _param->Invoke(false, 0);
  } else {
    // Whoever asks adds the price of the offers.
    _param->Invoke(true, FormulaHelper::Resources2Diamond(_param->AllLackResources()));
    CloseSelf();
  }
}

// Closing counts as a refusal: the callbacks get false and a cost of 0 before the window goes.
void ResourceNotEnoughMediator::OnCloseBtn() {
  if (_param) {
    _param->Invoke(false, 0);
  }
  CloseSelf();
}

void ResourceNotEnoughMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  CallBaseComponentsRelease();
  _tableView->clear();
}

void ResourceNotEnoughItemCell::Describe(WindowDescription<Self>& cell) {
  Pane row = cell.CardRow();
  row.Slot(BIND(_root, "p_icon_root")).Size(68, 68);
  Pane texts = row.Column();
  texts.Text(BIND(_name, "p_text_name")).Bold();
  texts.Text(BIND(_amount, "p_text_amount"));
  row.Image(BIND(_diamondIcon, "p_icon_diamond"), "sp_icon_diamond").Size(32, 32);
  row.Text(BIND(_diamondValue, "p_text_diamond")).Size(120, 0);
}

void ResourceNotEnoughItemCell::OnFeedData(const DataObject& data) {
  const auto* row = data.As<ResourceNotEnoughItemData>();
  if (!row) {
    return;
  }
  // The icon is created at the first feed and reused by later ones.
  if (!_baseIcon) {
    _baseIcon = UIComponentHelper::CreateInstanceReplaceChildren<BaseIcon>("child_item_standard_s", *_root);
  }
  // Emptied first because the text decides below whether the diamond icon shows: a row without a
  // price must not keep one from an earlier feed.
  _diamondValue->SetText("");
  std::shared_ptr<BaseIcon::BaseIconData> thing;
  // The item id wins if both ids are set; InitItems fills exactly one and leaves the other 0.
  if (row->i_item > 0) {
    thing = std::make_shared<BaseIcon::ItemIconData>();
    thing->ItemId = row->i_item;
    if (const int64_t price = ConfigRefer::ShopLinkConfig().GetNormalItemPrice(row->i_item); price > 0) {
      _diamondValue->SetText(std::to_string(price * row->amount));
    }
  } else if (row->i_resource > 0) {
    thing = std::make_shared<BaseIcon::ResourceIconData>();
    thing->ItemId = row->i_resource;
    const auto* resource = ConfigRefer::ResourceMainConfig().Find(row->i_resource);
    if (resource && resource->QuickBuyPerDiamond > 0) {
      // Rounded up to whole diamonds: 250 missing at 100 per diamond gives 2.5, so the row shows
      // 3. The cast to double keeps the fraction that an integer division would drop before ceil
      // sees it.
      const double price = std::ceil(static_cast<double>(row->amount) / resource->QuickBuyPerDiamond);
      _diamondValue->SetText("× " + std::to_string(static_cast<int64_t>(price)));
    }
  } else {
    return;
  }
  SetVisible(_diamondIcon, !_diamondValue->GetText().empty());
  thing->ItemCount = row->amount;
  if (_baseIcon) {
    _baseIcon->FeedData(thing);
  }
  _name->SetText(thing->GetName());
  _amount->SetText("× " + std::to_string(row->amount));
}
