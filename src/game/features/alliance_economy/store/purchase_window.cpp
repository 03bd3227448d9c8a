// AllianceStorePurchaseUIMediator: how many of an alliance store's goods to buy.
#include "data/config/gifts.h"
#include "data/config/items.h"
#include "data/db/alliance_economy.h"
#include "game/base/economy_events.h"
#include "game/features/alliance_economy/economy_kit.h"
#include "game/ui/base_slider_component.h"
#include "game/ui/do_when_free.h"
#include "game/ui/icons/icon_of.h"

// Lets a member choose how many units of one kind of goods to buy, and sends the order. A stock
// row in the parameter decides the direction: with it the player's honour pays for goods from the
// stock, without it the alliance's fund pays for goods added to it. Opening shows the item and
// starts listening. When the goods, the stock or the fund change, the limit is worked out again,
// and then the cost and the button's state follow from the chosen count.
class AllianceStorePurchaseUIMediator : public Window<AllianceStorePurchaseParameter, MembersOnly> {
 public:
  using Self = AllianceStorePurchaseUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const AllianceStorePurchaseParameter& given) override;
  bool IsForPlayer() const { return Given().databaseCell != nullptr; }
  int64_t GetCurrency() const { return IsForPlayer() ? OwnHonor() : OwnFund(); }
  int64_t GetCost() const {
    return IsForPlayer() ? Given().configCell->HonorPrice : Given().configCell->FundPrice;
  }
  std::shared_ptr<AllianceStoreDatabaseCell> Stock() const;
  int64_t MostUnits() const;
  void FollowStock();
  void ShowLimit();
  void UpdateBuyCost();
  /// The command before may be under way still: then the chosen goods are bought right after it.
  void OnPurchase() {
    // The count is copied at the click, so moving the slider while the order waits doesn't change
    // what is bought.
    if (const int64_t count = _buyCount->CurCount(); count > 0) {
      DoWhenFree(*this, _buyButton, Weakly(this, [this, count] { Purchase(count); }));
    }
  }
  void Purchase(int64_t count);

  Ref<BaseIcon> _baseIcon;
  Ref<engine::Text> _itemName;
  Ref<engine::Text> _itemDesc;
  Ref<BaseSliderComponent> _buyCount;
  Ref<engine::Button> _buyButton;
  Ref<PriceTag> _cost;
};

REGISTER_WINDOW(AllianceStorePurchaseUIMediator);

void AllianceStorePurchaseUIMediator::Describe(WindowDescription<Self>& window) {
  // The sample has no stock row, so it shows the purchase with the fund.
  window.Popup("id_uppercase_confirm").Sample([] {
    return AllianceStorePurchaseParameter{ConfigRefer::AllianceShopConfig().Find("goods_stamina"), nullptr};
  });
  Pane item = window.CardRow();
  item.Part(BIND(_baseIcon, "p_avatar_item")).Size(110, 110);
  Pane about = item.Column();
  about.Heading(BIND(_itemName, "p_text_item_name"));
  about.Paragraph(BIND(_itemDesc, "p_text_item_discription"));
  window.Text("id_item_purchase_confirm").Name("p_text_inquiry").Centered();
  window.Part(BIND(_buyCount, "p_slider_widget"));
  window.Foot()
      .Button(BIND(_buyButton, "p_purchase"), "id_uppercase_buy", &Self::OnPurchase)
      .Price(BIND(_cost, "p_value_alliance_store"));
}

void AllianceStorePurchaseUIMediator::OnOpen(const AllianceStorePurchaseParameter& given) {
  const auto* item = given.configCell ? given.configCell->Item2Cell() : nullptr;
  // Without an item there is nothing to show, and GetCost needs the config row, so this leaves
  // before the limit is computed or a listener is set.
  if (!item) {
    CloseSelf();
    return;
  }
  _baseIcon->FeedData(IconOf::Item(item->InternalId));
  _itemName->SetText(item->LocColorName());
  _itemDesc->SetText(item->LocDescription());
  ShowLimit();
  Listen().On(_buyCount->valueChanged, &Self::UpdateBuyCost);
  Listen().Event<GoodsChangedEvent>(&Self::ShowLimit);
  Listen().On(DBRefer::AllianceStoreDatabase().OnBatchChanged, &Self::FollowStock);
  Listen().On(DBRefer::AllianceExtDatabase().OnBatchChanged, &Self::ShowLimit);  // the fund
}

/// Other members buy from the same stock, and may have taken the last ones.
void AllianceStorePurchaseUIMediator::FollowStock() {
  // IsForPlayer has to be asked first, as Stock dereferences the row that a purchase with the fund
  // lacks.
  if (IsForPlayer() && !Stock()) {
    Toast("toast_offer_changed");
    CloseSelf();
  } else {
    ShowLimit();
  }
}

void AllianceStorePurchaseUIMediator::ShowLimit() {
  _buyCount->SetupFor(0, 1, 1, MostUnits());
  UpdateBuyCost();
}

/// The store forgets its rows while it asks for them anew.
std::shared_ptr<AllianceStoreDatabaseCell> AllianceStorePurchaseUIMediator::Stock() const {
  const AllianceStoreDatabaseCell& goods = *Given().databaseCell;
  return DBRefer::AllianceStoreDatabase().FindCell(goods.alliance_id, goods.i_goods);
}

int64_t AllianceStorePurchaseUIMediator::MostUnits() const {
  // Whole units only: 1000 honour at a price of 300 gives 3, and a stock of 2 then lowers that to
  // 2. A price of zero gives 0 instead of a division by zero.
  const int64_t affordable = GetCost() > 0 ? GetCurrency() / GetCost() : 0;
  if (!IsForPlayer()) {
    return affordable;
  }
  const auto stock = Stock();
  // While the store has no current row, the quantity of the row given at opening stands in for it.
  return std::min(affordable, (stock ? stock : Given().databaseCell)->quantity);
}

void AllianceStorePurchaseUIMediator::UpdateBuyCost() {
  _cost->ShowWhole(IsForPlayer() ? "sp_icon_alliance_honor" : "sp_icon_alliance_fund",
                   GetCost() * _buyCount->CurCount(), IsForPlayer() ? &OwnHonor : &OwnFund);
  // At a count of 0, as when nothing is affordable, the button is off, in line with the check in
  // OnPurchase.
  BrimGUIUtils::ButtonEnable(*_buyButton, _buyCount->CurCount() > 0);
}

void AllianceStorePurchaseUIMediator::Purchase(int64_t count) {
  AllianceModule& alliances = ModuleRefer::AllianceModule();
  const int32_t goods = Given().configCell->InternalId;
  const SentRequest request =
      IsForPlayer() ? alliances.BuyGood(goods, count) : alliances.AddGoodToStore(goods, count);
  // Any result but Sent leaves the window open, so the player can try again.
  if (request.Result() == ServiceResult::Sent) {
    CloseSelf();
  }
}
