// What the small windows of the main screen show.
#include "game/features/hud/small_hud_windows.h"

#include "engine/ui/widgets.h"
#include "framework/core/game_facade.h"
#include "framework/core/n_logger.h"
#include "framework/ui/ui_manager.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/hud/jobs/building_queue_button.h"
#include "game/features/inventory/items/parameters.h"
#include "game/shell/feature_open_module.h"
#include "game/ui/icons/resource_icons.h"

REGISTER_WINDOW(HudMiniResourceMediator);
REGISTER_WINDOW(HudReservistMediator);
REGISTER_WINDOW(HudUpperLeftCityMediator);

void HudMiniResourceMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Popup).Title("id_resources").Size(560, 420);
  window.Bind(FIELD(panelButton), "p_panel_res_bag").Click(&Self::OnBagAreaClick);
  window.Bind(FIELD(_itemGrid), "p_item_grid");
  for (int i = 0; i < 12; ++i) {
    window.Child<ResourceImageCount>("slot_" + std::to_string(i)).In("p_item_grid");
  }
}

void HudMiniResourceMediator::OnOpen(const std::shared_ptr<UIParameter>&) {
  EventManager::Instance().AddListener(EventConstant::RESOURCE_CHANGED, To<&Self::OnResourceChanged>(this));
  _itemGrid->SetActive(true);
  UpdateOtherResources();
}

void HudMiniResourceMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  EventManager::Instance().RemoveListener(EventConstant::RESOURCE_CHANGED,
                                          To<&Self::OnResourceChanged>(this));
}

void HudMiniResourceMediator::UpdateOtherResources() {
  const std::vector<ResourceImageCount*> slots = _itemGrid->GetAllInChildren<ResourceImageCount>(true);
  for (const ResourceImageCount* slot : slots) {
    slot->Object().SetActive(false);
  }
  const ResourceModule& resources = ModuleRefer::ResourceModule();
  Amounts amounts;
  for (const Amounts* source : {&resources.CompositeResource(), &resources.SpecialResource()}) {
    for (const auto& [id, amount] : *source) {
      amounts[id] += amount;
    }
  }
  size_t next = 0;
  for (const auto& [id, amount] : amounts) {
    if (amount > 0 && next < slots.size()) {
      slots[next]->Object().SetActive(true);
      slots[next++]->FeedData(std::make_shared<ResourceImageCount::ResourceInfo>(id, amount));
    }
  }
}

void HudMiniResourceMediator::OnBagAreaClick() {
  Open<InventoryMediator>({.openPanel = InventoryParameter::OpenPanel::resource});
  UIManager::Instance().Close(RuntimeId, nullptr, true);
}

void HudReservistMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Hud).Plain();
  window.Bind(FIELD(_button), "p_btn_reservist").Click(&Self::OnButtonClick);
  window.Bind(FIELD(_icon), "p_icon_reservist").In("p_btn_reservist");
  window.Bind(FIELD(_slider), "p_progress_bar_reservist").In("p_btn_reservist");
  window.Bind(FIELD(_reservistAmount), "p_value_reservist").In("p_btn_reservist");
}

void HudReservistMediator::OnOpen(const std::shared_ptr<UIParameter>&) {
  UpdateUI();
  EventManager::Instance().AddListener(EventConstant::RESOURCE_CHANGED, To<&Self::OnResourceChanged>(this));
  GameFacade::Instance().AddTicker(this);
}

void HudReservistMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  EventManager::Instance().RemoveListener(EventConstant::RESOURCE_CHANGED,
                                          To<&Self::OnResourceChanged>(this));
  GameFacade::Instance().RemoveTicker(this);
}

void HudReservistMediator::UpdateUI() {
  const ResourceModule& resources = ModuleRefer::ResourceModule();
  const int64_t present = resources.Reservist();
  const int64_t most = resources.ReservistMax();
  _reservistAmount->SetText(Format("{0}/{1}", present, most));
  if (most <= 0) {
    NLogger::Error("ReservistMax {0}", most);
    return;
  }
  _slider->SetValue(std::clamp(static_cast<float>(present) / static_cast<float>(most), 0.f, 1.f));
}

void HudReservistMediator::OnButtonClick() {
  UIManager::Instance().Open(UINameConstant::ReservistDetialUIMediator);
}

void HudUpperLeftCityMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Hud);
  window.Part(BIND(_builderOrigin)).Size(88, 104).At(Edge::TopLeft, {12, 110});
  window.Part(BIND(_builderExtra)).Size(88, 104).At(Edge::TopLeft, {12, 214});
}

void HudUpperLeftCityMediator::OnOpen(const std::shared_ptr<UIParameter>&) {
  _builderOrigin->OnRegister();
  const bool hasSecond = ModuleRefer::FeatureOpenModule().IsSecondBuildingQueueOpen();
  _builderExtra->Object().SetActive(hasSecond);
  if (hasSecond) {
    _builderExtra->OnRegister();
  } else {
    EventManager::Instance().AddListener(EventConstant::CITY_TILE_BATCH_MODIFY,
                                         To<&Self::OnSecondBuildingQueueFunctionOpen>(this));
  }
}

void HudUpperLeftCityMediator::OnSecondBuildingQueueFunctionOpen(const IEvent&) {
  if (ModuleRefer::FeatureOpenModule().IsSecondBuildingQueueOpen()) {
    _builderExtra->Object().SetActive(true);
    _builderExtra->OnRegister();
    EventManager::Instance().RemoveListener(EventConstant::CITY_TILE_BATCH_MODIFY,
                                            To<&Self::OnSecondBuildingQueueFunctionOpen>(this));
  }
}

void HudUpperLeftCityMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  _builderOrigin->OnRemove();
  _builderExtra->OnRemove();
  EventManager::Instance().RemoveListener(EventConstant::CITY_TILE_BATCH_MODIFY,
                                          To<&Self::OnSecondBuildingQueueFunctionOpen>(this));
}

void HudUpperLeftCityMediator::OnShow() {
  UIMediator::OnShow();
  GameFacade::Instance().AddTicker(this);
  Tick(0);
}

void HudUpperLeftCityMediator::OnHide() {
  UIMediator::OnHide();
  GameFacade::Instance().RemoveTicker(this);
}

void HudUpperLeftCityMediator::Tick(float delta) {
  _builderOrigin->OnTick(delta);
  _builderExtra->OnTick(delta);
}
