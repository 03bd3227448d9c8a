// ResourceUseOrBuyUIMediator: ways to get more of a resource. What the player has comes first, then what the
// shop has.
#include "data/config/building_type.h"
#include "data/config/common.h"
#include "data/config/items.h"
#include "data/config/resources.h"
#include "data/config/shop.h"
#include "data/db/package.h"
#include "framework/core/n_logger.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/base/resource_constant.h"
#include "game/base/shop_constant.h"
#include "game/features/economy/resources/parameters.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/economy/resources/resource_use_or_buy_cell.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/guidance/quests/timer_quest_module.h"
#include "game/features/hero/parameters.h"
#include "game/features/inventory/items/parameters.h"
#include "game/features/shop/currencies.h"
#include "game/features/shop/goods/parameters.h"
#include "game/ui/costs/currency.h"
#include "game/ui/costs/currency_bar.h"
#include "game/ui/icons/icon_of.h"

// Lists the items that give one resource type, owned ones first, and offers a fitting action for
// each. Opening fills the currency bar, then the title and offers, then the parts that depend on
// the resource type alone. A GoodsChangedEvent repeats just the title and offers, so owned counts,
// filtering and order follow the inventory. Each row shows one button, chosen from the owned count
// and the offer's Visible value. Using, buying and taking heroes apart happen in the windows that
// the buttons open, not here.
class ResourceUseOrBuyUIMediator : public Window<ResourceUseOrBuyParameter> {
 public:
  using Self = ResourceUseOrBuyUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const ResourceUseOrBuyParameter& given) override;
  void UpdateUI();
  void UpdateSpecialUI();
  void UpdateResItemTitle();
  void UpdateTableView();
  void OnBottomGoto();

  Ref<CurrencyBar> _currencyBar;
  Ref<engine::Image> resIcon;
  Ref<engine::Text> resOwned;
  Ref<TableView> viewBox;
  Ref<engine::Text> _textNoOffers;
  Ref<engine::SceneObject> _bottomGO;
  Ref<engine::Text> _textBottomDesc;
  Ref<engine::Button> _btnBottomGoto;
};

REGISTER_WINDOW(ResourceUseOrBuyUIMediator);
REGISTER_PART(ResourceUseOrBuyCell);

namespace {

constexpr const char* HeroExperience = ResourceConstant::HERO_EXP;

int64_t OwnedOf(const ShopLinkConfigCell& offer) {
  return DBRefer::PackageDatabase().GetUserItemCount(offer.Itemid);
}

// Keeps an offer when its item's Para1 equals resType and the player either owns the item or the
// offer doesn't demand ownership. An offer with Visible 2 is dropped at count 0 and kept at count
// 3.
std::vector<ResourceUseOrBuyCellData> OffersOf(const std::string& resType) {
  constexpr int32_t OnlyWhenOwned = 2;
  std::vector<ResourceUseOrBuyCellData> resDatas;
  for (const ShopLinkConfigCell* offer :
       ConfigRefer::ShopLinkConfig().GetByShopLocation(ShopLocation::QUICK_RESOURCE)) {
    const auto* item = offer->Itemid2Cell();
    // The test for an empty Para1 keeps items without that value from matching when resType is
    // empty too.
    const bool givesIt = item != nullptr && !item->Para1.empty() && item->Para1 == resType;
    if (givesIt && (OwnedOf(*offer) > 0 || offer->Visible != OnlyWhenOwned)) {
      resDatas.push_back({offer});
    }
  }
  // The key is a pair in which false sorts before true, so owned items lead and Priority rises
  // within each group. An owned item with Priority 9 gives (false, 9) and comes before an unowned
  // one with Priority 1, which gives (true, 1). Equal keys keep the order of the config.
  std::ranges::stable_sort(resDatas, {}, [](const ResourceUseOrBuyCellData& data) {
    return std::pair(OwnedOf(*data.shopConfigCell) <= 0, data.shopConfigCell->Priority);
  });
  return resDatas;
}

/// The building that makes a resource of others; null for those that aren't made.
const BuildingTypeConfigCell* WorkshopOf(const std::string& resType) {
  // Each step of the lookup can miss: an unknown resource, one without a sub type, or a kind
  // without a building all end in null.
  const auto* resource = ConfigRefer::ResourceMainConfig().Find(resType);
  const auto* kind = resource ? resource->SubType2Cell() : nullptr;
  return kind ? ConfigRefer::BuildingTypeConfig().Find(kind->CombineBuildingReq) : nullptr;
}

/// What the shop doesn't have is made or found.
std::string OtherWaysTo(const ResourceMainConfigCell& resource) {
  std::string ways;
  for (const std::string& way : resource.GetWay) {
    // The first way brings the line break and heading, later ones a comma, so two ways A and B
    // become one line "heading: A, B". With no ways the result stays empty and adds nothing to the
    // text it is appended to.
    ways += (ways.empty() ? "\n" + Utils::I18N("item_obtain_tip_title") + ": " : ", ") + Utils::I18N(way);
  }
  return ways;
}

}  // namespace

void ResourceUseOrBuyUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_get_more").Size(900, 640).Sample([] {
    return ResourceUseOrBuyParameter{ResourceConstant::GOLD};
  });
  window.Header().Part(BIND(_currencyBar, "p_currency_bar"));
  Pane owned = window.Row();
  owned.Image(BIND(resIcon, "p_icon_resource")).Size(56, 56);
  owned.Text(BIND(resOwned, "p_text_owned")).Bold();
  window.List<ResourceUseOrBuyCell>(BIND(viewBox, "p_table_offers")).Empty(BIND(_textNoOffers));
  // Starts hidden with the text for hero experience. UpdateSpecialUI shows the row when it applies
  // and replaces the text only for a resource with a workshop.
  Pane bottom = window.CardRow(BIND(_bottomGO, "p_bottom")).Hidden();
  bottom.Paragraph(BIND(_textBottomDesc, "p_text_bottom"), "hero_exp_get_more_tip").Small();
  bottom.Button(BIND(_btnBottomGoto, "p_btn_bottom_goto"), "id_uppercase_go_to", &Self::OnBottomGoto)
      .Size(180, 56);
}

void ResourceUseOrBuyUIMediator::OnOpen(const ResourceUseOrBuyParameter&) {
  _currencyBar->FeedData(CurrencyUtils::Diamond());
  UpdateUI();
  // Not repeated by the event below, since it reads nothing but the resource type and the config.
  UpdateSpecialUI();
  Listen().Event<GoodsChangedEvent>(&Self::UpdateUI);
}

void ResourceUseOrBuyUIMediator::UpdateUI() {
  UpdateResItemTitle();
  UpdateTableView();
}

/// Experience of heroes also comes from heroes that are taken apart, and weapons come from their workshops.
void ResourceUseOrBuyUIMediator::UpdateSpecialUI() {
  const bool isHeroExperience = Given().resType == HeroExperience;
  const auto* workshop = WorkshopOf(Given().resType);
  SetVisible(_currencyBar, !isHeroExperience);
  SetVisible(_bottomGO, isHeroExperience || workshop);
  if (workshop != nullptr) {
    _textBottomDesc->SetText(Utils::I18N("resource_made_in", "0", workshop->LocName()));
  }
  // UpdateUI doesn't scroll, so a change of goods while the window is open makes no jump to the
  // top from here.
  viewBox->MoveToTop();
}

void ResourceUseOrBuyUIMediator::UpdateResItemTitle() {
  const std::string& resType = Given().resType;
  // For a type without a config row, the icon, the amount and the text for no offers stay as they
  // were.
  if (const auto* resource = ConfigRefer::ResourceMainConfig().Find(resType)) {
    ShowSprite(resIcon, resource->Icon);
    resOwned->SetText(resource->LocName() + ": " +
                      AmountFormat::Whole(ModuleRefer::ResourceModule().GetResourceAmount(resType)));
    _textNoOffers->SetText(Utils::I18N("resource_no_offers") + OtherWaysTo(*resource));
  }
}

void ResourceUseOrBuyUIMediator::UpdateTableView() {
  viewBox->SetItems(OffersOf(Given().resType));
}

void ResourceUseOrBuyUIMediator::OnBottomGoto() {
  // The bottom row is visible only for hero experience or a resource with a workshop, so the other
  // branch serves the workshop resources.
  if (Given().resType == HeroExperience) {
    Open<HeroDecomposeUIMediator>();
  } else {
    ModuleRefer::GuideModule().Execute(TimerQuestUtils::FindResourceGoto(Given().resType));
  }
}

// ---- One offer ----

void ResourceUseOrBuyCell::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 116).CardRow();
  card.Part(BIND(baseIcon, "p_item_avatar")).Size(84, 84);
  Pane texts = card.Column().Spacing(2);
  texts.Text(BIND(item_name, "p_text_name")).Bold();
  texts.Paragraph(BIND(item_des, "p_text_description")).Small().Lines(2);
  Pane ways = card.Stack().Size(200, 80);
  ways.Button(BIND(useBtn, "p_btn_use"), "id_uppercase_use", &Self::OnUseBtnClicked).Green().Size(200, 60);
  ways.Button(BIND(buyAndUseBtn, "p_btn_buy_and_use"), "id_uppercase_buy_&_use", &Self::OnBuyAndUseBtnClicked)
      .Yellow()
      .Price(BIND(price))
      .Size(200, 76);
  ways.Button(BIND(_btnGoto, "p_btn_goto"), "id_uppercase_go_to", &Self::OnGotoBtnClicked).Size(200, 60);
}

// Chooses the button by ownership first. With 3 owned, the row offers use even if Visible is 4.
// With none owned, Visible 4 leads elsewhere, and other values offer buying.
void ResourceUseOrBuyCell::OnFeed(const ResourceUseOrBuyCellData& data) {
  constexpr int32_t GoesElsewhere = 4;
  const ShopLinkConfigCell& offer = *data.shopConfigCell;
  const auto* item = offer.Itemid2Cell();
  // OffersOf already drops offers without an item. For such an offer fed in another way, the row
  // keeps its former content.
  if (item == nullptr) {
    return;
  }
  // Kept in the cell because OnUseBtnClicked passes it on as the largest usable count. It is as
  // fresh as the last feed.
  itemCount = OwnedOf(offer);
  const bool isOwned = itemCount > 0;
  const bool goesElsewhere = !isOwned && offer.Visible == GoesElsewhere;
  baseIcon->FeedData(isOwned ? IconOf::Item(offer.Itemid, itemCount) : IconOf::Item(offer.Itemid));
  item_name->SetText(item->LocColorName());
  item_des->SetText(item->LocDescription());
  price->ShowDiamonds(offer.Price);
  // The three conditions exclude one another and cover all cases, so exactly one of the stacked
  // buttons shows.
  SetVisible(useBtn, isOwned);
  SetVisible(buyAndUseBtn, !isOwned && !goesElsewhere);
  SetVisible(_btnGoto, goesElsewhere);
}

void ResourceUseOrBuyCell::OnUseBtnClicked() {
  Open<InventoryUseMediator>({.itemId = Offer().Itemid, .maxCount = itemCount});
}

void ResourceUseOrBuyCell::OnBuyAndUseBtnClicked() {
  Open<StoreBuyMediator>(
      {.baseConfig = &Offer(), .price = Offer().Price, .buyType = StoreBuyType::BuyAndUse});
}

// Hero experience is the one type with a destination here. Others are logged with the offer's Id,
// and the click opens nothing.
void ResourceUseOrBuyCell::OnGotoBtnClicked() {
  const auto* item = Offer().Itemid2Cell();
  if (item->Para1 == HeroExperience) {
    Open<HeroicSummonMainUIMediator>();
  } else {
    NLogger::Error("unknown res type: {0}, shopCell.Id: {1}", item->Para1, Offer().Id);
  }
}
