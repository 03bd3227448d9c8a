// Each package shows what it holds, what that is worth, and how often it can still be bought.
#include "game/features/daily/packages/daily_package_page.h"

#include "data/config/month_card.h"
#include "data/config/purchase.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/features/daily/packages/daily_package_module.h"
#include "game/features/shop/iap/iap_helper.h"
#include "game/ui/goods_name.h"
#include "game/ui/icons/icon_of.h"

// Draws the day's four packages as cards. Refresh runs once when the page is bound and again on
// each DAILY_PACKAGE_UPDATE: it pairs the package ids known to the module with their purchase
// counts, sorts them by Type and hands four to the grid. Each slot then looks up its own config
// row for texts, rewards and price. Buying just starts an order in the module; when it is paid,
// the raised count comes back through the same event and redraws the slots.
struct DailyPackageSlotData {
  int32_t i_iap_daily_recharge = 0;
  int32_t purchasedCount = 0;
};

/// One thing in a package, by its name.
class DailyPackageGood : public Part<Reward> {
 public:
  using Self = DailyPackageGood;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const Reward& reward) override;

  Ref<BaseIcon> _icon;
  Ref<engine::Text> _name;
  Ref<engine::Text> _count;
};

class DailyPackageSlot : public Part<DailyPackageSlotData> {
 public:
  using Self = DailyPackageSlot;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const DailyPackageSlotData& data) override;
  void OnBuyClick();

  Ref<engine::Image> _titleBg1;
  Ref<engine::Text> _packageName;
  Ref<engine::Text> _discount;
  Ref<engine::Image> _contentBg1;
  Ref<PartList> _rewards;
  Ref<engine::Text> _maxBuyCount;
  // Shown in turn with _notPurchasedCase: this one when no purchase is left, the other while some
  // are.
  Ref<engine::SceneObject> _purchasedCase;
  Ref<engine::SceneObject> _notPurchasedCase;
  Ref<engine::Text> _rawPrice;
  Ref<engine::Button> _buyButton;
  Ref<engine::Text> _discountPrice;

  const IapDailyRechargeConfigCell* _iapDailyCell = nullptr;  // null if the store doesn't know the package
};

REGISTER_PART(DailyPackageComponent);
REGISTER_PART(DailyPackageGood);
REGISTER_PART(DailyPackageSlot);

namespace {

/// One for each Type; others take the nearest.
struct PackageLook {
  const char* banner;
  // Set on the content panel, whose sprite is the same for all types; the banner has a sprite of
  // its own for each.
  engine::Color content;
};
constexpr std::array PackageLooks{PackageLook{"sp_banner_daily_package_1", {0.80f, 0.91f, 1, 1}},
                                  PackageLook{"sp_banner_daily_package_2", {0.84f, 0.95f, 0.76f, 1}},
                                  PackageLook{"sp_banner_daily_package_3", {0.93f, 0.84f, 1, 1}},
                                  PackageLook{"sp_banner_daily_package_4", {1, 0.87f, 0.70f, 1}}};

// Types count from 1 and the array from 0: type 1 gives index 0 and type 4 index 3. Type 0 becomes
// -1 and is clamped to 0, while type 9 ends at 3. The clamp works on signed numbers before the
// cast, since -1 as size_t would be a huge index.
const PackageLook& LookOf(int32_t type) {
  return PackageLooks[static_cast<size_t>(
      std::clamp(type - 1, 0, static_cast<int>(PackageLooks.size()) - 1))];
}

// Serves as the sort key in Refresh. An id without a config row gets 0 and so sorts ahead of Type
// 1.
int32_t TypeOf(const DailyPackageSlotData& package) {
  const auto* row = ConfigRefer::IapDailyRechargeConfig().Find(package.i_iap_daily_recharge);
  return row ? row->Type : 0;
}

}  // namespace

void DailyPackageComponent::Describe(WindowDescription<Self>& part) {
  Pane middle = part.Column().Grow().Spacing(0);  // a tablet has room above and below
  middle.Space();
  middle.Repeat<DailyPackageSlot>(BIND(_packageGrid, "p_package_grid"), PACKAGE_COUNT)
      .Empty("daily_package_none");
  middle.Space();
}

void DailyPackageComponent::OnBound() {
  Listen().Event(EventConstant::DAILY_PACKAGE_UPDATE, &Self::Refresh);
  // The answer may have come before the page was bound, and then no event would follow to draw it.
  Refresh();
}

void DailyPackageComponent::Refresh() {
  std::vector<DailyPackageSlotData> packages;
  for (const auto& [id, bought] : ModuleRefer::DailyPackageModule().PurchasedInfo()) {
    packages.push_back({id, bought});
  }
  // Before the first answer the module's map is empty, and with fewer than four packages the grid
  // is left as it was. The test also means that resize can just cut the list, not pad it with
  // empty entries.
  if (packages.size() >= PACKAGE_COUNT) {
    // Packages of the same Type keep the order they have in PurchasedInfo, so a refresh after a
    // purchase doesn't shuffle them.
    std::ranges::stable_sort(packages, {}, &TypeOf);
    packages.resize(PACKAGE_COUNT);
    _packageGrid->SetItems(packages);
  }
}

void DailyPackageGood::Describe(WindowDescription<Self>& part) {
  Pane row = part.Size(0, 54).Row().Grow().Spacing(6);
  row.Space().Size(1, 1);  // the panel's edges
  row.Part(BIND(_icon)).Size(48, 48);
  row.Paragraph(BIND(_name)).Lines(2).Small();
  row.Text(BIND(_count)).Bold().Fit();
  row.Space().Size(1, 1);
}

void DailyPackageGood::OnFeed(const Reward& reward) {
  // The icon is made without an amount, as the row has a text of its own for it.
  _icon->FeedData(IconOf::Goods(reward.i_id));
  _name->SetText(GoodsName::Of(reward.i_id));
  _count->SetText("×" + AmountFormat::Whole(reward.num));
}

void DailyPackageSlot::Describe(WindowDescription<Self>& part) {
  Pane card = part.Size(0, 500).Card().Grow();
  Pane banner = card.Stack().Size(0, 84);
  banner.Cover(BIND(_titleBg1, "p_base_package_title_1"), "sp_banner_daily_package_1");
  banner.Text(BIND(_packageName, "p_text_package_name"))
      .Bold()
      .Light()
      .Size(150, 40)
      .At(Edge::BottomLeft, {14, 14});
  Pane ribbon = banner.Row().On("sp_shop_ribbon").Size(84, 28).At(Edge::TopLeft, {-6, -10});
  ribbon.Text(BIND(_discount, "p_value_discount")).Small().Light().Bold().Centered();
  Pane content = card.Stack().Grow();
  content.Cover(BIND(_contentBg1, "p_base_package_content_1"), "sp_daily_package_content");
  Pane goods = content.Column().Grow();
  goods.Space();
  goods.Repeat<DailyPackageGood>(BIND(_rewards, "p_item_table"));
  goods.Space();
  card.Text(BIND(_maxBuyCount, "p_text_value")).Small().Centered();
  card.Text(BIND(_purchasedCase, "p_text_purchased"), "id_uppercase_bought").Bold().Centered();
  Pane worth = card.Stack(BIND(_notPurchasedCase, "p_case_not_purchased")).Size(0, 26);
  worth.Text(BIND(_rawPrice, "p_value_price_discount_before")).Centered();
  worth.Image("sp_shop_strike").Size(118, 18).At(Edge::Middle);
  card.Button(BIND(_buyButton, "p_btn_purchase"), "", &Self::OnBuyClick)
      .Yellow()
      .Caption(BIND(_discountPrice, "p_value_price_discount_after"));
}

void DailyPackageSlot::OnBuyClick() {
  // Null until a feed has found both the package and its payment row; a press before that sends
  // nothing.
  if (_iapDailyCell != nullptr) {
    ModuleRefer::DailyPackageModule().RequestDailyIapSubmitOrder(*_iapDailyCell);
  }
}

void DailyPackageSlot::OnFeed(const DailyPackageSlotData& data) {
  const auto* package = ConfigRefer::IapDailyRechargeConfig().Find(data.i_iap_daily_recharge);
  const IapPlatformConfigCell* payment = package ? package->PayId2Cell() : nullptr;
  if (payment == nullptr) {
    return;
  }
  // Kept for OnBuyClick, which needs the whole row to place the order.
  _iapDailyCell = package;
  const PackageLook& look = LookOf(package->Type);
  ShowSprite(_titleBg1, look.banner);
  _contentBg1->SetColor(look.content);
  _packageName->SetText(package->LocName());
  _discount->SetText(Format("{0}%", package->Discount));
  _rewards->SetItems(package->Rewards);
  // With a BuyNum of 3 and 1 bought, 2 are left, so the price, the button and the remaining count
  // are active. At 3 bought it is 0 and the "bought" text takes over. A count above BuyNum gives a
  // negative number, which the tests treat like 0.
  const int32_t left = package->BuyNum - data.purchasedCount;
  SetVisible(_purchasedCase, left <= 0);
  SetVisible(_notPurchasedCase, left > 0);
  BrimGUIUtils::ButtonEnable(*_buyButton, left > 0);
  // Both prices start from the same payment id; the one to be struck through also takes the
  // discount shown on the ribbon.
  _rawPrice->SetText(IAPHelper::GetFormattedRawPrice(payment->Id, package->Discount));
  _discountPrice->SetText(IAPHelper::GetFormattedPrice(payment->Id));
  SetVisible(_maxBuyCount, left > 0);
  _maxBuyCount->SetText(Utils::I18N("id_only_num_remaining", "0", left));
}
