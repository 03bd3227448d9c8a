// ItemInsufficientUIMediator: the items that the player lacks, with their prices in diamonds.
#include <algorithm>
#include <limits>

#include "data/config/items.h"
#include "data/config/shop.h"
#include "game/base/item_constant.h"
#include "game/features/inventory/items/parameters.h"
#include "game/ui/goods_name.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/kit.h"

struct ItemInsufficientCellData {
  int32_t itemId = 0;
  // Multiplied by the price in 64 bits, for the row as well as for the total.
  int64_t itemValue = 0;  // how many are lacking
  int64_t price = 0;      // of one
};

class ItemInsufficientCell : public ListCell<ItemInsufficientCellData> {
 public:
  using Self = ItemInsufficientCell;
  static void Describe(WindowDescription<Self>& cell) {
    Pane card = cell.CardRow();
    card.Part(BIND(_icon)).Size(80, 80);
    card.Text(BIND(_itemName)).Bold();
    card.Amount("sp_icon_diamond", BIND(_totalValue));
  }

 private:
  void OnFeed(const ItemInsufficientCellData& lack) override {
    // The number on the icon is what is lacking, not what is owned.
    _icon->FeedData(IconOf::Item(lack.itemId, lack.itemValue));
    _itemName->SetText(GoodsName::Colored(lack.itemId));
    // The price of the whole row: 4 lacking at 250 each come to 1000.
    _totalValue->SetText(AmountFormat::Whole(lack.itemValue * lack.price));
  }

  Ref<BaseIcon> _icon;
  Ref<engine::Text> _itemName;
  Ref<engine::Text> _totalValue;
};

class ItemInsufficientUIMediator : public Window<ItemInsufficientParameter> {
 public:
  using Self = ItemInsufficientUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const ItemInsufficientParameter& given) override;
  // The price tag keeps the total that OnOpen has put there, so the amount asked for is the one
  // the player sees on the button.
  void OnConfirmClick() { AffordDiamonds(_confirmValue->Price()); }

  Ref<TableView> _tableView;
  Ref<PriceTag> _confirmValue;
};

REGISTER_PART(ItemInsufficientCell);
REGISTER_WINDOW(ItemInsufficientUIMediator);

void ItemInsufficientUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_items_lacking").Size(700, 600).Sample([] {
    const auto& items = ConfigRefer::ItemlistConfig();
    return ItemInsufficientParameter{
        .lackItems = {{items.s2i(ItemName::ITEM_TARGETTELE), 1}, {items.s2i("item_energy_10k"), 4}}};
  });
  window.Text("items_lacking_description").Name("p_panel_title_text").Centered();
  window.List<ItemInsufficientCell>(BIND(_tableView));
  window.Foot()
      .Button("id_uppercase_confirm", &Self::OnConfirmClick)
      .Name("p_btn_action")
      .Price(BIND(_confirmValue));
}

void ItemInsufficientUIMediator::OnOpen(const ItemInsufficientParameter& given) {
  std::vector<ItemInsufficientCellData> rows;
  int64_t total = 0;
  for (const auto& [itemId, count] : given.lackItems) {
    // The shop link gives the price of one piece; the cell multiplies it by the count when it is
    // fed.
    rows.push_back({itemId, count, ConfigRefer::ShopLinkConfig().GetNormalItemPrice(itemId)});
    // Reads the price back from the row just added, so the total and the rows cannot differ. One
    // piece at 300 and four at 50 give 300 + 200 = 500.
    total += count * rows.back().price;
  }
  // The lowest Priority comes first, and equal ones keep the order in which they were given. An
  // item missing from the config gets the highest possible number and so goes to the end instead
  // of breaking the sort.
  std::ranges::stable_sort(rows, {}, [](const ItemInsufficientCellData& row) {
    const auto* item = ConfigRefer::ItemlistConfig().Find(row.itemId);
    return item ? item->Priority : std::numeric_limits<int32_t>::max();
  });
  _tableView->SetItems(rows);
  // The total was summed up before the sort and does not depend on the order. With nothing lacking
  // it is 0.
  _confirmValue->ShowDiamonds(total);
}
