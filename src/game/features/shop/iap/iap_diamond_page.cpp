// The diamond page and its two kinds of offers, which only money buys.
#include "game/features/shop/iap/iap_diamond_page.h"

#include "data/config/purchase.h"
#include "game/base/module_refer.h"
#include "game/features/shop/iap/iap_helper.h"
#include "game/features/shop/iap/iap_module.h"
#include "game/features/shop/iap/package_parts.h"
#include "game/ui/icons/icon_of.h"

// Fills the diamond page from the catalogue in IAPModule. Refresh rebuilds two lists: package
// cards on top, and below them a grid of diamond packs, three to a row. Each card is given its
// data through Feed, fills its widgets in OnFeed and reads the same data later through Item(). A
// buy click on a pack only starts an order; the page shows its outcome when Refresh runs again.
// Tick goes from the page to the package cards alone, because the packs show no validity.
class IAPStoreDiamondPackage : public Part<PackageOffer> {
 public:
  using Self = IAPStoreDiamondPackage;
  static void Describe(WindowDescription<Self>& part);
  void Tick() { _validity->ShowOrReload(Item().package); }

 private:
  void OnFeed(const PackageOffer& offer) override;

  Ref<PackagePicture> _picture;
  Ref<engine::Text> _name;
  Ref<engine::Text> _slogan;
  Ref<PartList> _rewards;
  Ref<PackageValidity> _validity;
  Ref<engine::Text> _limit;
  Ref<PackageBuyButtons> _buyButtons;
};

REGISTER_PART(IAPStoreDiamondPackage);

void IAPStoreDiamondPackage::Describe(WindowDescription<Self>& part) {
  Pane card = part.Size(0, 290).CardRow().Grow();
  card.Part(BIND(_picture)).Size(300, 260);
  Pane about = card.Column().Share(2).Spacing(4);
  about.Heading(BIND(_name)).Large();
  about.Text(BIND(_slogan)).Bold();
  about.Repeat<IAPPackageItem>(BIND(_rewards), 2);
  Pane buying = card.Column().Share(1);
  buying.Part(BIND(_validity));
  buying.Text(BIND(_limit, "p_text_limit")).Bold();
  buying.Part(BIND(_buyButtons));
}

void IAPStoreDiamondPackage::OnFeed(const PackageOffer& offer) {
  _picture->Feed(offer);
  _name->SetText(offer.group->LocName());
  _slogan->SetText(offer.Slogan());
  _rewards->SetItems(offer.Rewards(false));
  _limit->SetText(offer.LimitText());
  _buyButtons->Feed(offer);
  // These offers are sold for money alone. This follows Feed so that the hiding has the last word
  // on the buttons.
  _buyButtons->HideDiamondButton();
  // Fills the validity at once instead of waiting for the page's next Tick. Tick reads Item() and
  // not the argument, so Item() must already hold this offer when OnFeed runs.
  Tick();
}

struct DiamondPack {
  // Not null in a cell that is fed: Refresh leaves out packs without a row or without a payment,
  // and OnFeed dereferences both unchecked.
  const IapGoldPackageConfigCell* row = nullptr;
  // Comes from the server's catalogue, not from the table row. Above 0 it switches the cell to the
  // premium button.
  int32_t ex_diamond = 0;
};

class IAPDiamondItemCell : public Part<DiamondPack> {
 public:
  using Self = IAPDiamondItemCell;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const DiamondPack& pack) override;
  void OnBuyClick() { ModuleRefer::IAPModule().RequestGoldSubmitOrder(Item().row->Id); }

  Ref<engine::Image> _icon;
  Ref<engine::SceneObject> _tag;
  Ref<engine::Text> _tagText;
  Ref<engine::SceneObject> _discountTag;
  Ref<BaseIcon> _lotteryCurrency;
  Ref<engine::Text> _diamonds;
  Ref<engine::Text> _extra;
  Ref<engine::Text> _limit;
  // Both buttons lead to OnBuyClick and carry the same price; OnFeed shows exactly one of them.
  Ref<engine::Button> _normalButton;
  Ref<engine::Text> _normalPrice;
  Ref<engine::Button> _premiumButton;
  Ref<engine::Text> _premiumPrice;
};

REGISTER_PART(IAPDiamondItemCell);

void IAPDiamondItemCell::Describe(WindowDescription<Self>& part) {
  Pane card = part.Size(0, 300).Card().Grow().Centered().Spacing(2);
  Pane stage = card.Stage().Size(0, 130);
  stage.Image(BIND(_icon));
  stage.Part(BIND(_lotteryCurrency)).Size(64, 64).At(Edge::BottomRight, {2, 2});
  Pane lottery =
      stage.Row(BIND(_discountTag)).On("sp_shop_ribbon").Size(130, 26).At(Edge::BottomLeft, {0, 0});
  lottery.Text("iap_lottery_bonus").Small().Light();
  Pane tag = stage.Row(BIND(_tag)).On("sp_shop_ribbon").Size(130, 26).At(Edge::TopLeft, {0, 0});
  tag.Text(BIND(_tagText)).Small().Light();
  Pane amounts = card.Row();
  amounts.Heading(BIND(_diamonds, "p_value_diamonds"));
  amounts.Text(BIND(_extra, "p_value_extra")).Bold().Tinted({0.16f, 0.5f, 0.12f, 1});
  card.Text(BIND(_limit)).Small();
  Pane foot = card.Foot();
  foot.Button(BIND(_normalButton, "p_btn_buy"), "", &Self::OnBuyClick).Green().Caption(BIND(_normalPrice));
  foot.Button(BIND(_premiumButton, "p_btn_buy_premium"), "", &Self::OnBuyClick)
      .Yellow()
      .Caption(BIND(_premiumPrice));
}

void IAPDiamondItemCell::OnFeed(const DiamondPack& pack) {
  const IapGoldPackageConfigCell& row = *pack.row;
  ShowSprite(_icon, row.Icon);
  SetVisible(_tag, !row.Tag.empty());
  _tagText->SetText(Utils::I18N(row.Tag));
  _diamonds->SetText(AmountFormat::Whole(row.Diamond));

  const bool hasExtra = pack.ex_diamond > 0;
  SetVisible(_extra, hasExtra);
  // Without an extra this writes "+0", which stays unseen because the text has just been hidden.
  _extra->SetText("+" + AmountFormat::Whole(pack.ex_diamond));
  // The limit is shown only along with an extra. A pack of 500 with 200 extra shows 500, +200, the
  // limit and the premium button; with 0 extra it shows 500 and the normal button.
  _limit->SetText(hasExtra ? row.LocLimit() : "");
  SetVisible(_premiumButton, hasExtra);
  SetVisible(_normalButton, !hasExtra);
  const std::string price = IAPHelper::GetFormattedPrice(row.PayId2Cell()->Id);
  _normalPrice->SetText(price);
  _premiumPrice->SetText(price);

  SetVisible(_discountTag, IsLotteryRunning());
  // Outside the lottery this is none whatever the row promises. The ribbon depends on the lottery
  // alone, the icon also on the row having a currency reward.
  const auto currency = IsLotteryRunning() ? row.GetCurrencyReward() : std::nullopt;
  SetVisible(_lotteryCurrency, currency.has_value());
  if (currency) {
    _lotteryCurrency->FeedData(IconOf::Item(currency->i_id, currency->num));
  }
}

REGISTER_PART(IAPStoreDiamondPage);

void IAPStoreDiamondPage::Describe(WindowDescription<Self>& part) {
  Pane page = part.Scroll();
  page.Repeat<IAPStoreDiamondPackage>(BIND(_packages));
  page.Repeat<IAPDiamondItemCell>(BIND(_packs), 3);
}

void IAPStoreDiamondPage::Refresh() {
  const IAPModule& catalogue = ModuleRefer::IAPModule();
  // Refresh may run many times, so each list is emptied first, or the cards would pile up.
  _packages->Clear();
  for (const auto& package : catalogue.DiamondPackage()) {
    // A package that yields no offer, or one without a payment, gets no card.
    if (const auto offer = PackageOffer::Of(*package); offer && offer->payment) {
      _packages->Add<IAPStoreDiamondPackage>().Feed(*offer);
    }
  }
  _packs->Clear();
  // Until an answer has brought the packs the list is none, which counts here as empty.
  for (const IAPDiamondData& pack : catalogue.DiamondList.value_or(std::vector<IAPDiamondData>())) {
    const IapGoldPackageConfigCell* row = ConfigRefer::IapGoldPackageConfig().Find(pack.s_iap_gold_package);
    if (row != nullptr && row->PayId2Cell() != nullptr) {
      _packs->Add<IAPDiamondItemCell>().Feed(DiamondPack{row, pack.ex_diamond});
    }
  }
  SetVisible(_packages, _packages->Count() > 0);
  SetVisible(_packs, _packs->Count() > 0);
}

void IAPStoreDiamondPage::Tick() {
  for (size_t index = 0; index < _packages->Count(); ++index) {
    _packages->At<IAPStoreDiamondPackage>(index).Tick();
  }
}
