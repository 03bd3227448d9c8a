// What the player has comes first, then what the shop has.
#include "game/features/economy/resources/resource_use_or_buy_ui_mediator.h"

#include <algorithm>

#include "data/config/items.h"
#include "data/config/resources.h"
#include "data/config/shop.h"
#include "data/db/package.h"
#include "engine/ui/widgets.h"
#include "framework/core/n_logger.h"
#include "framework/ui/ui_manager.h"
#include "game/base/economy_events.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/inventory/items/parameters.h"
#include "game/features/shop/currencies.h"
#include "game/features/shop/goods/parameters.h"
#include "game/ui/base_icon.h"
#include "game/ui/costs/currency.h"
#include "game/ui/costs/currency_bar.h"
#include "game/ui/shop_links.h"
#include "game/ui/ui_component_helper.h"
#include "util/format/num_utils.h"
#include "util/localization/i18n.h"
#include "util/localization/time_texts.h"
#include "util/sprites/sprite_manager.h"
#include "util/ui/brim_gui_utils.h"

// Shows how much of one resource the player has and lists the items that give it, to use or to
// buy. OnOpen stores the resource's text id and subscribes to use, purchase and resource events;
// each of them runs UpdateUI, which rewrites the amount and rebuilds the list from Offers. The
// cells change no amounts themselves: their buttons open other windows, and the results come back
// as those events. OnClose has to undo the subscriptions.
REGISTER_WINDOW(ResourceUseOrBuyUIMediator);
REGISTER_PART(ResourceUseOrBuyCell);

namespace {

// Hero experience is treated apart in two places: OnOpen swaps the diamond bar for the bottom row,
// and a cell's go-to button leads to the summoning window.
constexpr const char* kHeroExperience = "resource_hero_exp";

// Counts the item behind the offer, not purchases of the offer, so two offers of the same item
// give the same number.
int64_t OwnedOf(const ShopLinkConfigCell& offer) {
  return DBRefer::PackageDatabase().GetUserItemCount(offer.Itemid);
}

}  // namespace

void ResourceUseOrBuyUIMediator::Describe(WindowDescription<Self>& window) {
  // Popups lead here, too: a dialog would close them.
  window.Layer(UIMediatorType::Popup).Size(900, 640).Title("id_uppercase_get_more");
  window.Child("p_group_owned").Row();
  window.Bind(FIELD(resIcon), "p_icon_resource").In("p_group_owned").Size(56, 56);
  window.Bind(FIELD(resOwned), "p_text_owned").In("p_group_owned");
  window.Bind(FIELD(_currencyBar), "p_currency_bar").In("p_group_owned");
  window.Bind(FIELD(viewBox), "p_table_offers").Cells<ResourceUseOrBuyCell>();
  window.Bind(FIELD(_bottomGO), "p_bottom").Row().Hidden();
  window.Child<engine::Text>("p_text_bottom").In("p_bottom").Label("hero_exp_get_more_tip");
  window.Child<engine::Button>("p_btn_bottom_goto").In("p_bottom").Click(&Self::OnBottomGoto);
  window.Child<engine::Text>("p_text_bottom_goto").In("p_btn_bottom_goto").Label("id_uppercase_go_to");
  window.Sample([] {
    const auto parameter = std::make_shared<Parameter>();
    parameter->resType = "resource_gold";
    return parameter;
  });
}

void ResourceUseOrBuyUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  const auto given = std::dynamic_pointer_cast<Parameter>(parameter);
  if (!given) {
    NLogger::Error("param can not be null !");
    return;
  }
  // Must be set before UpdateUI, which looks up both the resource and its offers by this id.
  resType = given->resType;
  for (const char* event : {ItemUseEvent::NAME, ShopBuyEvent::NAME, EventConstant::RESOURCE_CHANGED}) {
    EventManager::Instance().AddListener(event, To<&Self::OnItemBoughtOrUsedHandler>(this));
  }
  const bool isHeroExperience = resType == kHeroExperience;
  _currencyBar->FeedData(CurrencyUtils::Diamond());
  BrimUtils::SetVisible(_currencyBar, !isHeroExperience);
  _bottomGO->SetActive(isHeroExperience);
  UpdateUI();
  // Done at opening only; the refreshes after a use or a purchase don't ask for the top again.
  viewBox->MoveToTop();
}

void ResourceUseOrBuyUIMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  // Has to name the same events and handler as OnOpen. An event added there but not here would
  // leave a listener bound to this window after it has closed.
  for (const char* event : {ItemUseEvent::NAME, ShopBuyEvent::NAME, EventConstant::RESOURCE_CHANGED}) {
    EventManager::Instance().RemoveListener(event, To<&Self::OnItemBoughtOrUsedHandler>(this));
  }
}

void ResourceUseOrBuyUIMediator::UpdateUI() {
  if (const auto* resource = ConfigRefer::ResourceMainConfig().Find(resType)) {
    SpriteManager::Instance().LoadSprite(resource->Icon, resIcon, "sp_icon_missing");
    resOwned->SetText(resource->LocName() + ": " +
                      Utils::FormatThousands(ModuleRefer::ResourceModule().GetResourceAmount(resType)));
  }
  viewBox->clear(false);
  viewBox->SetDataList(Offers());
}

std::vector<const ShopLinkConfigCell*> ResourceUseOrBuyUIMediator::Offers() const {
  constexpr int32_t kOnlyWhenOwned = 2;
  std::vector<const ShopLinkConfigCell*> offers;
  for (const ShopLinkConfigCell* offer : ConfigRefer::ShopLinkConfig().GetByShopLocation("quickresource")) {
    const auto* item = offer->Itemid2Cell();
    // The item's Para1 holds the text id of the resource it gives. The check for empty keeps items
    // without one from matching an empty `resType`.
    const bool givesIt = item != nullptr && !item->Para1.empty() && item->Para1 == resType;
    // An owned item is listed whatever its Visible says. With none owned, an offer with Visible 2
    // drops out and the others stay.
    if (givesIt && (OwnedOf(*offer) > 0 || offer->Visible != kOnlyWhenOwned)) {
      offers.push_back(offer);
    }
  }
  // False sorts before true, so owned items lead, and a lower Priority comes first within each
  // group. An owned item with priority 9 gives (false, 9) and precedes an unowned one with (true,
  // 1). Equal pairs keep the order of the shop table.
  std::ranges::stable_sort(offers, {}, [](const ShopLinkConfigCell* offer) {
    return std::pair(OwnedOf(*offer) <= 0, offer->Priority);
  });
  return offers;
}

void ResourceUseOrBuyUIMediator::OnBottomGoto() {
  UIManager::Instance().Open(UINameConstant::HeroDecomposeUIMediator);
}

void ResourceUseOrBuyCell::Describe(WindowDescription<Self>& part) {
  part.Bind(FIELD(itemObj), "p_item_icon").Size(96, 96);
  part.Bind(FIELD(item_name), "p_text_name");
  part.Bind(FIELD(item_des), "p_text_description");
  part.Bind(FIELD(useBtn), "p_btn_use").Click(&Self::OnUseBtnClicked);
  part.Child<engine::Text>("p_text_use").Label("id_uppercase_use");
  part.Bind(FIELD(buyAndUseBtn), "p_btn_buy_and_use").Click(&Self::OnBuyAndUseBtnClicked);
  part.Child("p_group_price").In("p_btn_buy_and_use").Row();
  part.Child<engine::Image>("p_icon_diamond").In("p_group_price").Sprite("sp_icon_diamond").Size(36, 36);
  part.Bind(FIELD(price), "p_value_price").In("p_group_price");
  part.Bind(FIELD(_btnGoto), "p_btn_goto").Click(&Self::OnGotoBtnClicked);
  part.Child<engine::Text>("p_text_goto").Label("id_uppercase_go_to");
}

void ResourceUseOrBuyCell::OnFeedData(const DataObject& data) {
  constexpr int32_t kGoesElsewhere = 4;
  // Kept for the button handlers, which run later and read the offer again.
  _offer = data.As<const ShopLinkConfigCell>();
  const auto* item = _offer ? _offer->Itemid2Cell() : nullptr;
  if (item == nullptr) {
    return;
  }
  itemCount = OwnedOf(*_offer);
  const bool isOwned = itemCount > 0;
  // Exactly one of the three buttons shows. With 3 owned it is Use, even if Visible is 4; with
  // none owned, Visible 4 gives the go-to button and any other value the purchase.
  const bool goesElsewhere = !isOwned && _offer->Visible == kGoesElsewhere;
  item_name->SetText(item->LocColorName());
  item_des->SetText(item->LocDescription());
  BrimUtils::SetVisible(useBtn, isOwned);
  BrimUtils::SetVisible(buyAndUseBtn, !isOwned && !goesElsewhere);
  BrimUtils::SetVisible(_btnGoto, goesElsewhere);
  const std::string cost =
      NumUtils::Format(_offer->Price, NumRuleType::SHOW_ADVANCED_ABBR, RoundOffType::TRUNC_MANTISSA);
  // Red when one unit costs more than the player's diamonds. The button stays clickable all the
  // same.
  price->SetText(_offer->Price > ModuleRefer::ResourceModule().Diamond()
                     ? BrimGUIUtils::GetColoredText("#FF0000FF", cost)
                     : cost);
  if (!baseIcon) {
    baseIcon = UIComponentHelper::CreateInstanceReplaceChildren<BaseIcon>("child_item_standard_s", *itemObj);
  }
  if (baseIcon) {
    const auto icon = std::make_shared<BaseIcon::ItemIconData>();
    icon->ItemId = _offer->Itemid;
    icon->ItemCount = itemCount;
    // The count is hidden for an unowned item, which would otherwise show 0.
    icon->IsShowCount = isOwned;
    baseIcon->FeedData(icon);
  }
}

// The icon is created by this cell in OnFeedData, so it is released along with it; a cell that was
// never fed has none.
void ResourceUseOrBuyCell::Release() {
  TableViewCellBase::Release();
  if (baseIcon) {
    baseIcon->Release();
  }
}

void ResourceUseOrBuyCell::OnUseBtnClicked() {
  // The limit is the count from the last feed, which the window renews after each use or purchase
  // event.
  Open<InventoryUseMediator>({.itemId = _offer->Itemid, .maxCount = itemCount});
}

void ResourceUseOrBuyCell::OnBuyAndUseBtnClicked() {
  Open<StoreBuyMediator>({.baseConfig = _offer, .price = _offer->Price, .buyType = StoreBuyType::BuyAndUse});
}

// Only hero experience has a destination. An offer with Visible 4 for another resource needs its
// own branch here, or the click merely logs an error.
void ResourceUseOrBuyCell::OnGotoBtnClicked() {
  const auto* item = _offer->Itemid2Cell();
  if (item->Para1 == kHeroExperience) {
    UIManager::Instance().Open(UINameConstant::HeroicSummonMainUIMediator);
  } else {
    NLogger::Error("unknown res type: {0}, shopCell.Id: {1}", item->Para1, _offer->Id);
  }
}
