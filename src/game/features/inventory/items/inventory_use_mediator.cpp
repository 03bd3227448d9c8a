// One thing, a slider and a button.
#include "game/features/inventory/items/inventory_use_mediator.h"

#include <algorithm>

#include "data/config/items.h"
#include "engine/ui/widgets.h"
#include "framework/service/service_manager.h"
#include "game/base/module_refer.h"
#include "game/features/inventory/inventory_module.h"
#include "game/ui/base_icon.h"
#include "game/ui/base_slider_component.h"
#include "game/ui/ui_component_helper.h"
#include "net/requests/item.h"

REGISTER_WINDOW(InventoryUseMediator);

void InventoryUseMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Popup).Size(660, 0);
  window.Bind(FIELD(title), "p_text_title");
  window.Child("p_group_item").Row();
  window.Bind(FIELD(itemAvatar), "p_item_avatar").In("p_group_item").Size(110, 110);
  window.Bind(FIELD(itemName), "p_text_description").In("p_group_item").Size(440, 110);
  window.Child<engine::Text>("p_text_inquiry").Label("id_item_use_confirm");
  window.Bind(FIELD(slider), "p_group_slider");
  window.Bind(FIELD(useItemBtn), "p_btn_use").Click(&Self::OnUseItemBtn);
  window.Child<engine::Text>("p_text_use").Label("id_uppercase_use");
  window.Sample([] {
    const auto parameter = std::make_shared<Parameter>();
    parameter->itemId = ConfigRefer::ItemlistConfig().s2i("item_energy_10k");
    parameter->maxCount = 12;
    return parameter;
  });
}

void InventoryUseMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  // Null if the window was opened without a parameter or with one of another type.
  _param = std::dynamic_pointer_cast<Parameter>(parameter);
  // Registered before the early return below, so that the removal in OnClose has its counterpart
  // even when no item was found.
  ServiceManager::Instance().AddResponseCallback(ItemUseItemParameter::SERVICE_EVENT_NAME,
                                                 To<&Self::OnItemUseCallback>(this));
  auto* icon =
      UIComponentHelper::CreateInstanceReplaceChildren<BaseIcon>("child_item_standard_s", *itemAvatar);
  const auto* item = _param ? ConfigRefer::ItemlistConfig().Find(_param->itemId) : nullptr;
  // Without a known item the slider and the texts are left as they are.
  if (item == nullptr) {
    return;
  }
  // The smaller of the two limits counts: with 12 to use and a MaxUseNumber of 5 the slider is
  // given 5, with 3 to use it is given 3.
  slider->Setup(1, 1, std::min<int64_t>(_param->maxCount, item->MaxUseNumber), 1);
  title->SetText(item->LocColorName());
  itemName->SetText(item->LocDescription());
  if (icon != nullptr) {
    const auto data = std::make_shared<BaseIcon::ItemIconData>();
    data->ItemId = _param->itemId;
    data->ItemCount = _param->maxCount;
    // A single thing is shown without a number.
    data->IsShowCount = _param->maxCount > 1;
    icon->FeedData(data);
  }
}

void InventoryUseMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  CallBaseComponentsRelease();
  // Names the same service, method and object as in OnOpen, as that is what tells which callback
  // to take away.
  ServiceManager::Instance().RemoveResponseCallback(ItemUseItemParameter::SERVICE_EVENT_NAME,
                                                    To<&Self::OnItemUseCallback>(this));
}

void InventoryUseMediator::OnUseItemBtn() {
  const Ref<engine::RectTransform> lockable = useItemBtn->Get<engine::RectTransform>();
  // With a callback the caller decides what happens to the chosen count, and no item is used from
  // here.
  if (_param->callback) {
    _param->callback(_param->itemId, slider->CurCount(), lockable);
  } else {
    // The returned request is not needed: the answer arrives through OnItemUseCallback, which was
    // registered for the service in OnOpen.
    ModuleRefer::InventoryModule().UseItemInBagView(_param->itemId, slider->CurCount(), lockable);
  }
}

void InventoryUseMediator::OnItemUseCallback(bool result, const BaseServiceResponse&) {
  // After a failed answer the window stays open with the count that was chosen.
  if (result) {
    CloseSelf();
  }
}
