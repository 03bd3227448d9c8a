// InventoryManifestMediator: lists what the player has received from using an item.
#include "data/config/items.h"
#include "game/base/item_constant.h"
#include "game/features/inventory/items/item_slots.h"
#include "game/features/inventory/items/parameters.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/kit.h"

// Fills a popup with one row per received item, showing an icon, a name and a shortened count.
// Describe lays the window out and binds the title and the list, and OnOpen then sets the title
// and builds the rows from the parameter. ItemsList decides which rows appear and in what order,
// while Items supplies the counts.
class InventoryManifestItem : public GoodsSlot {
 public:
  using Self = InventoryManifestItem;
  static void Describe(WindowDescription<Self>& slot) {
    slot.Base<ItemSlotComponent>().In("line").On("sp_card");
  }

  void Show(int32_t itemId, int64_t count) {
    const auto icon = IconOf::Goods(itemId);
    _icon->FeedData(icon);
    _name->SetText(icon->GetName());
    _quantity->SetText("×" + AmountFormat::Shortest(count));
  }
};

class InventoryManifestMediator : public Window<InventoryManifestParameter> {
 public:
  using Self = InventoryManifestMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const InventoryManifestParameter& given) override;

  Ref<engine::Text> _title;
  Ref<PartList> _lines;
};

REGISTER_PART(InventoryManifestItem);
REGISTER_WINDOW(InventoryManifestMediator);

void InventoryManifestMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_congratulations")
      .Title(BIND(_title, "p_dlg_title_text"))
      .Size(660, 620)
      .Sample([] {
        // The rows follow ItemsList and not the map, so this sample shows the gold with 2500 first
        // and the teleport with 1 below it.
        const int32_t gold = ConfigRefer::ItemlistConfig().s2i("item_gold_50k");
        const int32_t teleport = ConfigRefer::ItemlistConfig().s2i(ItemName::ITEM_TARGETTELE);
        return InventoryManifestParameter{.ItemsList = {gold, teleport},
                                          .Items = {{teleport, 1}, {gold, 2500}}};
      });
  window.Scroll().Repeat<InventoryManifestItem>(BIND(_lines));
  window.Foot().Button("id_uppercase_collect", &Self::CloseSelf).Name("p_btn_claim");
}

void InventoryManifestMediator::OnOpen(const InventoryManifestParameter& given) {
  _title->SetText(given.Title.empty() ? Utils::I18N("id_uppercase_congratulations") : given.Title);
  // Without this, opening the same window again would add its rows below the earlier ones.
  _lines->Clear();
  for (const int32_t itemId : given.ItemsList) {
    // An id that has no entry in Items gets no row, and an entry of Items that ItemsList leaves
    // out is not shown either.
    if (const int64_t* count = given.Items.Find(itemId)) {
      _lines->Add<InventoryManifestItem>().Show(itemId, *count);
    }
  }
}
