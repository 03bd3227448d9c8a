// Shows a cost line, and leads to where the rest can be had.
#include "game/ui/costs/requirement_item.h"

#include "data/config/items.h"
#include "data/config/resources.h"
#include "data/config/shop.h"
#include "data/db/package.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/equipment/forge/parameters.h"
#include "game/features/shop/goods/parameters.h"
#include "game/features/shop/iap/parameters.h"
#include "game/ui/costs/resource_need.h"
#include "game/ui/goods_name.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/kit.h"

// Turns a cost into lines of owned against needed and leads the player to a source for what is
// short. Of makes one Data per entry, OnFeedData keeps it, and SetItemData redraws from it after a
// feed and after changes of the balance while the line is shown. The balance itself isn't stored
// but read anew each time. SetButton decides which button is seen and OnOperiationPressed where it
// leads; both are virtual, so the redraw and the click of the base class reach the versions of
// RequirementItemComponent.
REGISTER_PART(RequirementItem);
REGISTER_PART(RequirementItemComponent);

namespace {

constexpr float GetMoreWidth = 132;
constexpr float GetMoreHeight = 48;

}  // namespace

std::vector<RequirementItem::Data> RequirementItem::Of(const Amounts& cost, bool noneGetMore) {
  std::vector<Data> lines;
  for (const auto& [id, amount] : cost) {
    lines.push_back({id, amount, ConfigRefer::IsResource(id), noneGetMore});
  }
  return lines;
}

void RequirementItem::Describe(WindowDescription<Self>& row) {
  row.Size(0, 58);
  // RequirementItemComponent looks this row up by the name "line" to add its own button, so the
  // two names must stay equal.
  Pane line = row.Row().Name("line").Spacing(8).Small();
  line.Part(BIND(baseIcon, "p_item_avatar")).Size(56, 56);
  Pane texts = line.Column().Spacing(0);
  texts.Text(BIND(_name));
  texts.Text(BIND(content, "p_value_item")).Bold();
  // The order of the two images is the state that SetButton passes to Show: 0 is the check, 1 the
  // lacking sign.
  Pane mark = line.States(BIND(wrong, "p_res_green_tick")).Size(28, 28);
  mark.Image("sp_sign_check").Size(28, 28);
  mark.Image("sp_icon_lacking").Size(28, 28);
  line.Button(BIND(operationButton, "p_btn_get_more"), "id_uppercase_get_more", &Self::OnOperiationPressed)
      .Size(GetMoreWidth, GetMoreHeight);
}

void RequirementItem::OnFeedData(const DataObject& data) {
  operationData = data.Shared<Data>();
  SetItemData();
}

void RequirementItem::OnShow() {
  // A line can be fed with a resource or an item, and their balances come from different stores,
  // so it listens to both.
  Listen().Event(EventConstant::RESOURCE_CHANGED, &Self::SetItemData);
  Listen().On(DBRefer::PackageDatabase().OnChanged, &Self::SetItemData);
}

void RequirementItem::SetItemData() {
  // A change may be reported before the first feed, and the helpers below read operationData
  // without a check of their own.
  if (operationData) {
    SetIcon();
    SetButton();
  }
}

int64_t RequirementItem::Owned() const {
  return operationData->IsResource ? ModuleRefer::ResourceModule().GetResourceAmount(operationData->ItemID)
                                   : DBRefer::PackageDatabase().GetUserItemCount(operationData->ItemID);
}

void RequirementItem::SetIcon() {
  const int32_t id = operationData->ItemID;
  baseIcon->FeedData(operationData->IsResource ? IconOf::Resource(id) : IconOf::Item(id));
  _name->SetText(operationData->IsResource ? GoodsName::OfResource(id) : GoodsName::OfItem(id));
}

void RequirementItem::SetButton() {
  const Data& need = *operationData;
  const int64_t owned = Owned();
  // Compares the exact numbers, while the text below shows shortened ones; two amounts may
  // therefore look alike and still count as short.
  const bool isShort = owned < need.Value;
  wrong->Show(isShort ? 1 : 0);
  SetVisible(wrong, !need.NoneGetMore);
  const std::string amounts =
      AmountFormat::Short(owned) + "/" + AmountFormat::Short(need.Value, RoundOffType::ROUND_UP);
  content->SetText(need.NoneGetMore
                       ? amounts
                       : BrimGUIUtils::GetColoredText(isShort ? not_enough_color : enough_color, amounts));
  // The flag stays true in the base class, where being short is enough to show the button;
  // RequirementItemComponent sets it with each feed.
  SetVisible(operationButton, isShort && isCanQuickBuyOrIapPakcage && !need.NoneGetMore);
}

void RequirementItem::OnOperiationPressed() {
  if (!operationData) {
    return;
  }
  if (operationData->IsResource) {
    return OpenResourceOffers();
  }
  const auto* item = ConfigRefer::ItemlistConfig().Find(operationData->ItemID);
  if (item != nullptr && item->BeComposed != 0) {
    // maxNeed is only the missing part: 10 needed and 4 owned give 6.
    Open<EquipmentSynthesizeUIMediator>(
        {.itemId = item->InternalId, .maxNeed = operationData->Value - Owned()});
  } else {
    OpenItemOffer();
  }
}

void RequirementItem::OpenResourceOffers() const {
  if (const auto* resource = ConfigRefer::ResourceMainConfig().Find(operationData->ItemID)) {
    ResourceNeed::OpenGetMore(*resource);
  }
}

void RequirementItem::OpenItemOffer() const {
  if (const auto* offer = ConfigRefer::ShopLinkConfig().GetNormalByItemId(operationData->ItemID)) {
    Open<StoreBuyMediator>(
        {.baseConfig = offer, .price = offer->Price, .currencyType = offer->CurrencyType()});
  }
}

void RequirementItemComponent::Describe(WindowDescription<Self>& row) {
  // The base row has to be laid out first, because the next call adds to its "line".
  row.Base<RequirementItem>();
  row.In("line")
      .Button(BIND(operationOrangeButton, "p_btn_get_more_orange"), "id_uppercase_get_more",
              &Self::OnOperiationPressed)
      .Yellow()
      .Size(GetMoreWidth, GetMoreHeight);
}

bool RequirementItemComponent::CanQuickBuyOrIapPackage(int32_t id) {
  const auto& resources = ModuleRefer::ResourceModule();
  return resources.IsCanQuickBuy(id) || resources.IsIapCanBuyItem(id) || resources.IsShopCanBuyItem(id);
}

void RequirementItemComponent::OnFeedData(const DataObject& data) {
  if (const auto* need = data.As<Data>()) {
    // Must come before the base call, which redraws at once and reads this flag in SetButton.
    isCanQuickBuyOrIapPakcage = CanQuickBuyOrIapPackage(need->ItemID);
  }
  RequirementItem::OnFeedData(data);
}

void RequirementItemComponent::SetButton() {
  RequirementItem::SetButton();
  // The base call has just set this state, so an active button already means that the line is
  // short, can be bought and isn't only for information. The orange button then takes its place,
  // and at most one of the two is seen.
  const bool isInPackage = operationButton->Object().ActiveSelf() &&
                           ModuleRefer::ResourceModule().IsIapCanBuyItem(operationData->ItemID);
  SetVisible(operationOrangeButton, isInPackage);
  if (isInPackage) {
    SetVisible(operationButton, false);
  }
}

// For an item the first source that fits wins: the normal offer, then a package, then a special
// shop. Only if none of them fits does the base class decide, which tries forging first.
void RequirementItemComponent::OnOperiationPressed() {
  if (!operationData) {
    return;
  }
  const int32_t id = operationData->ItemID;
  const auto& offers = ConfigRefer::ShopLinkConfig();
  const auto& resources = ModuleRefer::ResourceModule();
  if (operationData->IsResource) {
    if (offers.IsResCanBuyAndUse(ConfigRefer::ResourceMainConfig().i2s(id))) {
      OpenResourceOffers();
    }
  } else if (offers.IsItemCanBuyAndUse(id)) {
    OpenItemOffer();
  } else if (resources.IsIapCanBuyItem(id)) {
    Open<IAPRecommendUIMediator>({.packageGroupInternalId = ConfigRefer::ItemlistConfig().Find(id)->IapSell});
  } else if (resources.IsShopCanBuyItem(id)) {
    Open<CommonStoreMediator>({.shopGroup = ConfigRefer::ItemlistConfig().GetShopForBuyItem(id)});
  } else {
    RequirementItem::OnOperiationPressed();  // it may be composed of other items
  }
}
