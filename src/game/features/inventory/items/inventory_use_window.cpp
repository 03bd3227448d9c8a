// InventoryUseMediator: lets the player choose how many of an item to use.
#include <algorithm>

#include "data/config/items.h"
#include "data/db/package.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/features/inventory/inventory_module.h"
#include "game/features/inventory/items/item_header.h"
#include "game/features/inventory/items/parameters.h"
#include "game/ui/base_slider_component.h"
#include "game/ui/do_when_free.h"
#include "game/ui/kit.h"
#include "net/requests/item.h"

// ShowItem and Use both read the maxCount in Given(), which the listener of OnOpen keeps up to
// date. It has to be written before ShowItem runs, or the slider gets the old limit.
class InventoryUseMediator : public Window<InventoryUseParameter> {
 public:
  using Self = InventoryUseMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const InventoryUseParameter& given) override;
  void ShowItem(const ItemlistConfigCell& item);
  /// What was used before may still be under way: then this is used right after it, as far as there is some
  /// left.
  void OnUseItemBtn() {
    // The count is taken at the tap and not when the use begins, since ShowItem may set up the
    // slider again in between. Use then lowers it if need be.
    DoWhenFree(*this, useItemBtn, [this, count = slider->CurCount()] { Use(count); });
  }
  void Use(int64_t count);

  Ref<ItemHeader> _item;
  Ref<BaseSliderComponent> slider;
  Ref<engine::Button> useItemBtn;
};

REGISTER_WINDOW(InventoryUseMediator);

void InventoryUseMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_use_item").Size(700, 0).Sample([] {
    const int32_t item = ConfigRefer::ItemlistConfig().s2i("item_energy_10k");
    return InventoryUseParameter{.itemId = item,
                                 .maxCount = DBRefer::PackageDatabase().GetUserItemCount(item)};
  });
  window.Part(BIND(_item));
  window.Text("id_item_use_confirm").Name("p_text_inquiry").Centered();
  window.Part(BIND(slider, "p_group_slider"));
  window.Foot().Button(BIND(useItemBtn, "p_btn_use"), "id_uppercase_use", &Self::OnUseItemBtn);
}

void InventoryUseMediator::OnOpen(const InventoryUseParameter& given) {
  const auto* item = ConfigRefer::ItemlistConfig().Find(given.itemId);
  // An unknown item leaves the window without content, and without a listener that would need the
  // item.
  if (item == nullptr) {
    return;
  }
  ShowItem(*item);
  // From the first change of goods on, the count in the package replaces the one the opener gave.
  // The pointer to the config cell is captured as it is, so the cell must outlive this listener.
  Listen().Event<GoodsChangedEvent>([this, item] {
    Given().maxCount = DBRefer::PackageDatabase().GetUserItemCount(item->InternalId);
    ShowItem(*item);
  });
}

void InventoryUseMediator::ShowItem(const ItemlistConfigCell& item) {
  const int64_t owned = Given().maxCount;
  // The limit is MaxUseNumber, held between 1 and what is owned: 5 with 3 owned gives 3, and 0
  // gives 1. The inner max keeps the upper bound at 1 or more when nothing is owned, because
  // std::clamp is undefined if its bounds are crossed.
  slider->SetupFor(item.InternalId, 1, 1,
                   std::clamp<int64_t>(item.MaxUseNumber, 1, std::max<int64_t>(owned, 1)));
  _item->Show(owned > 1 ? IconOf::Item(item.InternalId, owned) : IconOf::Item(item.InternalId));
}

void InventoryUseMediator::Use(int64_t count) {
  // Fewer may be left than at the tap: 5 chosen with 2 left becomes 2. The count never falls below
  // 1.
  count = std::min(count, std::max<int64_t>(Given().maxCount, 1));
  if (Given().callback) {
    Given().callback(Given().itemId, count, useItemBtn);
  } else if (const auto sent =
                 ModuleRefer::InventoryModule().UseItemInBagView(Given().itemId, count, useItemBtn)) {
    sent->Then(this, &Self::CloseSelf);
  }
}
