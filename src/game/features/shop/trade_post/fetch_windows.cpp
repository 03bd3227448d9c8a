// The two windows that send a march for what waits at the trade post: in the warehouse, or in one stall.
#include "data/db/trade.h"
#include "data/db/vault.h"
#include "game/base/module_refer.h"
#include "game/features/march/march_module.h"
#include "game/features/shop/currencies.h"
#include "game/features/shop/trade_post/parameters.h"
#include "game/features/shop/trade_post/trade_post_module.h"
#include "game/ui/goods_name.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/kit.h"
#include "net/requests/trade.h"

// Shows goods waiting at the trade post and sends a march for them, either from the warehouse or
// from one of the player's stalls. Both windows share TradeLoadComponent, which shows a load,
// checks for a free march and finds the trade post before it signals onRetrieve. Each window
// supplies its own load, feeds it again when its database changes, and answers the signal with its
// own request. It closes when that request has been answered.
class WarehouseItemComponent : public ListCell<WarehouseData> {
 public:
  using Self = WarehouseItemComponent;

  static void Describe(WindowDescription<Self>& cell) {
    Pane row = cell.Size(0, 92).CardRow().Grow();
    row.Part(BIND(_icon)).Size(70, 70);
    row.Text(BIND(_name)).Share(3).Bold();
    row.Text(BIND(_amount, "p_value_amount")).Share(2).AlignRight();
  }

 private:
  void OnFeed(const WarehouseData& goods) override {
    _icon->FeedData(IconOf::Goods(goods.item_id));
    _name->SetText(GoodsName::ColoredOf(goods.item_id));
    const int64_t fee = FeeOfEarnings(goods.quantity, goods.tax_ratio);
    // Diamonds are shown after the fee, with the fee in brackets: 100 with a fee of 5 reads as 95
    // and 5. Other goods show their full quantity and no fee.
    _amount->SetText(goods.item_id == CurrencyType::Diamond()
                         ? Format("{0} ({1} {2})", AmountFormat::Whole(goods.quantity - fee),
                                  Utils::I18N("id_trade_fee"), AmountFormat::Whole(fee))
                         : AmountFormat::Shortest(goods.quantity));
  }

  Ref<BaseIcon> _icon;
  Ref<engine::Text> _name;
  Ref<engine::Text> _amount;
};

REGISTER_PART(WarehouseItemComponent);

/// A list of goods, and the button that sends for them.
class TradeLoadComponent : public Part<std::vector<WarehouseData>> {
 public:
  using Self = TradeLoadComponent;
  static void Describe(WindowDescription<Self>& part);

  /// The player has tapped the button, and a march is free.
  Signal<Lockable> onRetrieve;

 private:
  void OnBound() override;
  void OnFeed(const std::vector<WarehouseData>& load) override;
  void ShowTime();
  void OnRetrieveClick();

  Ref<TableView> _table;
  Ref<engine::Button> _retrieveButton;
  Ref<engine::Text> _time;
};

REGISTER_PART(TradeLoadComponent);

void TradeLoadComponent::Describe(WindowDescription<Self>& part) {
  Pane heads = part.CardRow().On("sp_panel_dark").Light().Bold();
  heads.Text("id_goods").Share(1);
  heads.Text("id_quantity").Share(1).AlignRight();
  part.List<WarehouseItemComponent>(BIND(_table)).Empty("trade_warehouse_empty");
  part.Foot()
      .Button(BIND(_retrieveButton, "p_btn_send"), "id_uppercase_retrieve", &Self::OnRetrieveClick)
      .Detail("sp_icon_time", BIND(_time));
}

void TradeLoadComponent::OnBound() {
  // The march time depends on which trade post is nearest, so it is written again when that
  // changes, without a new load.
  Listen().On(ModuleRefer::TradePostModule().nearestTradePostChanged, &Self::ShowTime);
}

void TradeLoadComponent::OnFeed(const std::vector<WarehouseData>& load) {
  _table->SetItems(load);
  // There is nothing to march for when the load is empty.
  BrimGUIUtils::ButtonEnable(*_retrieveButton, !load.empty());
  ShowTime();
}

void TradeLoadComponent::ShowTime() {
  _time->SetText(ModuleRefer::TradePostModule().GetTradeMarchTimeText());
}

void TradeLoadComponent::OnRetrieveClick() {
  // Checked before a trade post is looked for; without a free march the tap ends here.
  if (ModuleRefer::MarchModule().CheckMarchSlots()) {
    // The signal waits until there is a trade post to go to. The callback is weak, since the
    // window may be closed by then.
    ModuleRefer::TradePostModule().WithTradePost(_retrieveButton,
                                                 Weakly(this, [this] { onRetrieve(_retrieveButton); }));
  }
}

class TradePostWarehouseUIMediator : public Window<> {
 public:
  using Self = TradePostWarehouseUIMediator;

  static void Describe(WindowDescription<Self>& window) {
    window.Popup("id_uppercase_trade_warehouse").Size(720, 600);
    window.Part(BIND(_load)).Grow();
  }

 private:
  void ShowGoods() { _load->Feed(ModuleRefer::TradePostModule().GetUserWarehouseDataList()); }
  void OnOpen() override {
    ShowGoods();
    Listen().On(DBRefer::UserTradeWarehouseDatabase().OnBatchChanged, [this] { ShowGoods(); });
    Listen().On(_load->onRetrieve, [this](Lockable button) {
      // A request that was not sent gives nothing to wait for, and the window stays open for
      // another try.
      if (const auto sent = ModuleRefer::TradePostModule().RequestRetrieveBoughtGoods(button)) {
        sent->Then(this, &Self::CloseSelf);
      }
    });
  }

  Ref<TradeLoadComponent> _load;
};

REGISTER_WINDOW(TradePostWarehouseUIMediator);

class TradePostRetrieveUIMediator : public Window<TradePostRetrieveParameter> {
 public:
  using Self = TradePostRetrieveUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const TradePostRetrieveParameter& given) override;
  void ShowGoods();

  Ref<TradeLoadComponent> _load;
};

REGISTER_WINDOW(TradePostRetrieveUIMediator);

void TradePostRetrieveUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("trade_goods_retrieving_load").Size(720, 540).Sample([] {
    const auto sold = DBRefer::TradeSellSlotDatabase().GetMyInSellList();
    // With nothing on sale the sample has a null cell, which OnOpen accepts.
    return TradePostRetrieveParameter{sold.empty() ? nullptr : sold.front()};
  });
  window.Part(BIND(_load)).Grow();
}

void TradePostRetrieveUIMediator::OnOpen(const TradePostRetrieveParameter& given) {
  // Must come before ShowGoods, which reads the cell without a test. The window then stays empty
  // and has no listeners.
  if (!given.cell) {
    return;
  }
  ShowGoods();
  Listen().On(DBRefer::TradeSellSlotDatabase().OnBatchChanged, [this] { ShowGoods(); });
  // The slot's id is copied into the handler, so the request does not need the cell any more.
  Listen().On(_load->onRetrieve, [this, slotId = given.cell->slot_id](Lockable button) {
    if (const auto sent = ModuleRefer::TradePostModule().RequestRetrieveOnSaleGoods(slotId, button)) {
      sent->Then(this, &Self::CloseSelf);
    }
  });
}

/// Others buy while the player looks.
void TradePostRetrieveUIMediator::ShowGoods() {
  const TradeSellSlotDatabaseCell& slot = *Given().cell;
  // Unsold batches come back as goods and sold ones as diamonds. With 10 batches of 12 at 30 each
  // and 4 sold, that is 6 * 12 = 72 goods and 4 * 30 = 120 diamonds, before the tax that the row
  // takes off. The products are widened to 64 bits before multiplying, not after.
  std::vector<WarehouseData> load{{slot.item_id, int64_t{slot.total - slot.sold} * slot.batch_size},
                                  {CurrencyType::Diamond(), int64_t{slot.sold} * slot.price, slot.tax}};
  // Leaves out the diamonds before the first sale and the goods once all are sold. An entry of 0
  // would also keep the load from counting as empty, and the button with it enabled.
  std::erase_if(load, [](const WarehouseData& goods) { return goods.quantity <= 0; });
  _load->Feed(load);
}
