// IAPRelevantPackageUIMediator: the other packages of a group, the dearest first.
#include "data/config/purchase.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/features/shop/iap/iap_helper.h"
#include "game/features/shop/iap/package_parts.h"
#include "game/features/shop/iap/parameters.h"
#include "game/ui/icons/icon_of.h"

// Lists the given packages as rows, each with its rewards side by side and a button that buys for
// money. OnOpen turns the packages into offers, drops those without a price, sorts the rest and
// hands them to the table, whose rows feed one cell for each reward. The sorted offers are kept
// for the life of the window: a catalogue update feeds the same ones again, and a payment for
// their group closes it.
class IAPRelevantPackageCell : public ListCell<Reward> {
 public:
  using Self = IAPRelevantPackageCell;
  static void Describe(WindowDescription<Self>& cell) {
    cell.Size(128, 138).Part(BIND(_icon)).Size(92, 92).At(Edge::Top, {0, 0});
  }

 private:
  void OnFeed(const Reward& reward) override {
    _icon->FeedData(IconOf::Named(IconOf::Goods(reward.i_id, reward.num)));
  }

  Ref<BaseIcon> _icon;
};

REGISTER_PART(IAPRelevantPackageCell);

class IAPRelevantPackageRow : public ListCell<PackageOffer> {
 public:
  using Self = IAPRelevantPackageRow;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const PackageOffer& offer) override;
  void OnBuyClick() { Item().BuyWithMoney(); }

  Ref<engine::Image> _background;
  Ref<engine::Text> _title;
  Ref<engine::Text> _slogan;
  Ref<TableView> _rewardTable;
  Ref<engine::Text> _limit;
  Ref<engine::Text> _price;
};

REGISTER_PART(IAPRelevantPackageRow);

void IAPRelevantPackageRow::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 224).CardRow().Grow();
  card.Cover(BIND(_background), "sp_shop_backdrop_gold");
  Pane about = card.Column().Share(3);
  Pane head = about.Row().Light();
  head.Heading(BIND(_title)).Fit();
  head.Text(BIND(_slogan)).Small();  // a group's packages share its name
  about.List<IAPRelevantPackageCell>(BIND(_rewardTable)).Sideways().Size(0, 154);
  Pane buying = card.Column().Share(1).Centered();
  buying.Text(BIND(_limit, "p_text_limit")).Light().Bold();
  // The button gets no label of its own; _price serves as its caption, and OnFeed fills it.
  buying.Button({}, "", &Self::OnBuyClick).Name("p_btn_buy").Green().Caption(BIND(_price));
}

void IAPRelevantPackageRow::OnFeed(const PackageOffer& offer) {
  ShowSprite(_background, offer.group->GraphBackground);
  _title->SetText(offer.group->LocName());
  _slogan->SetText(offer.row->LocDesc());
  _rewardTable->SetItems(offer.Rewards());
  _limit->SetText(offer.LimitText());
  // Relies on OnOpen, which lets only offers with a payment into the table; PackageOffer::Of
  // leaves payment null for a PayId of 0.
  _price->SetText(IAPHelper::GetFormattedPrice(offer.payment->Id));
}

class IAPRelevantPackageUIMediator : public Window<IAPRelevantPackageParameter> {
 public:
  using Self = IAPRelevantPackageUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const IAPRelevantPackageParameter& given) override;

  Ref<TableView> _table;
};

REGISTER_WINDOW(IAPRelevantPackageUIMediator);

void IAPRelevantPackageUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("iap_related_packs").Sample([] {
    // The sample group has to name further packages, since MorePackages gives null without them
    // and the result is dereferenced.
    return IAPRelevantPackageParameter{*PackageOffer::Sample("group_war").MorePackages()};
  });
  window.List<IAPRelevantPackageRow>(BIND(_table)).Empty("iap_no_packages_available_description");
}

void IAPRelevantPackageUIMediator::OnOpen(const IAPRelevantPackageParameter& given) {
  std::vector<PackageOffer> offers;
  for (const auto& package : given.iapPackags) {
    // Both the sort below and the price in the row read payment, so an offer without one can't be
    // listed.
    if (const auto offer = PackageOffer::Of(*package); offer && offer->payment) {
      offers.push_back(*offer);
    }
  }
  // Prices of 5, 20 and 5 come out as 20, 5, 5, and the two equal ones keep the order in which
  // they were given.
  std::ranges::stable_sort(offers, std::greater(),
                           [](const auto& offer) { return offer.payment->DefaultPrice; });
  // The offers are captured by copy, because the listener runs long after this local vector is
  // gone.
  const auto showOffers = [this, offers] { _table->SetItems(offers); };
  showOffers();
  Listen().Event(EventConstant::IAP_LIST_UPDATE, showOffers);  // the lottery's currency comes and goes
  Listen().Event<GenericEvent>(EventConstant::PAYMENT_SUCCESS, [this](const GenericEvent& payment) {
    const auto& packages = Given().iapPackags;
    // MorePackages gives each package in its list the same group, so the first can speak for the
    // rest; the test for an empty list has to come before front().
    if (!packages.empty() && BoughtGroup(payment) == packages.front()->s_iap_package_group) {
      CloseSelf();
    }
  });
}
