// The small windows of the main screen: other resources, reservists, and the host of the builders' buttons.
#include "data/config/resources.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/hud/jobs/building_queue_button.h"
#include "game/features/inventory/items/parameters.h"
#include "game/shell/feature_open_module.h"
#include "game/ui/particles_above_window.h"

/// The player's other resources, opened from the resource bar.
/// A resource with its name.
class HudMiniResourceLine : public Part<std::pair<int32_t, int64_t>> {
 public:
  using Self = HudMiniResourceLine;
  static void Describe(WindowDescription<Self>& part) {
    Pane row = part.Row();
    row.Image(BIND(_icon, "p_icon_resource")).Size(48, 48);
    Pane texts = row.Column().Spacing(0);
    texts.Text(BIND(_name)).Small();
    texts.Text(BIND(_amount, "p_text_amount")).Bold();
  }

 private:
  // An id without a config row still gets its line: the amount is shown, while the name and the
  // sprite's name are empty.
  void OnFeed(const std::pair<int32_t, int64_t>& resource) override {
    const auto* row = ConfigRefer::ResourceMainConfig().Find(resource.first);
    ShowSprite(_icon, row ? row->Icon : "");
    _name->SetText(row ? row->LocName() : "");
    _amount->SetText(AmountFormat::Short(resource.second));
  }

  Ref<engine::Image> _icon;
  Ref<engine::Text> _name;
  Ref<engine::Text> _amount;
};
REGISTER_PART(HudMiniResourceLine);

// Lists what the player owns from two stores of the resource module, and leads on to the bag. The
// list is built anew from the module on each change, so nothing but the widget is kept here.
class HudMiniResourceMediator : public Window<> {
 public:
  using Self = HudMiniResourceMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void UpdateOtherResources();
  void OnBagAreaClick();

  Ref<PartList> _resources;
};

// A gauge of the reservists present against their maximum. A click on it opens the window with the
// details.
class HudReservistMediator : public Window<> {
 public:
  using Self = HudReservistMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void UpdateUI();
  void OnButtonClick() { UIManager::Instance().Open(UINameConstant::ReservistDetialUIMediator); }

  Ref<engine::Text> _reservistAmount;
  Ref<engine::Slider> _slider;
};

/// Both builders.
class HudUpperLeftCityMediator : public Window<> {
 public:
  using Self = HudUpperLeftCityMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void OnClose() override;
  void OnShow() override;
  void Tick(float delta);
  void ShowExtraBuilder();

  Ref<BuildingQueueOriginButton> _builderOrigin;
  Ref<BuildingQueueExtraButton> _builderExtra;
};

REGISTER_WINDOW(HudMiniResourceMediator);
REGISTER_WINDOW(HudReservistMediator);
REGISTER_WINDOW(HudUpperLeftCityMediator);

void HudMiniResourceMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_resources");
  window.Card().Repeat<HudMiniResourceLine>(BIND(_resources, "p_item_grid"), 2).Empty("resource_panel_empty");
  window.Foot().Button({}, "resource_panel_open_bag", &Self::OnBagAreaClick).Name("p_panel_res_bag");
}

// The event brings later changes only, so the first list has to be drawn by hand.
void HudMiniResourceMediator::OnOpen() {
  Listen().Event(EventConstant::RESOURCE_CHANGED, &Self::UpdateOtherResources);
  UpdateOtherResources();
}

// Both stores are added up by id before anything is filtered, so a resource found in both gets one
// line: 30 in the one and 20 in the other show as 50.
void HudMiniResourceMediator::UpdateOtherResources() {
  const ResourceModule& resources = ModuleRefer::ResourceModule();
  Amounts amounts;
  for (const Amounts* source : {&resources.CompositeResource(), &resources.SpecialResource()}) {
    for (const auto& [id, amount] : *source) {
      amounts[id] += amount;
    }
  }
  std::vector<std::pair<int32_t, int64_t>> owned;
  for (const auto& [id, amount] : amounts) {
    // Sums of zero or less are left out. If nothing remains, the list is set to no items, the case
    // for which Describe names a text.
    if (amount > 0) {
      owned.emplace_back(id, amount);
    }
  }
  _resources->SetItems(owned);
}

// Opens the inventory at its resource panel first and then closes this window, which it names by
// its own RuntimeId.
void HudMiniResourceMediator::OnBagAreaClick() {
  Open<InventoryMediator>({.openPanel = InventoryParameter::OpenPanel::resource});
  UIManager::Instance().Close(RuntimeId, nullptr, true);
}

void HudReservistMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Hud);
  Pane gauge = window.Stack().Name("p_btn_reservist").Size(220, 44).At(Edge::Top, {0, 160}).Light();
  gauge.OnClick(&Self::OnButtonClick).Cover({}, "sp_hud_bar");
  gauge.Bar(BIND(_slider, "p_progress_bar_reservist"))
      .Size(160, 26)
      .At(Edge::Right, {14, 0})
      .Caption(BIND(_reservistAmount, "p_value_reservist"));
  gauge.Image("sp_icon_reservist_recover_speed_2")
      .Name("p_icon_reservist")
      .Size(38, 38)
      .At(Edge::Left, {4, 0});
}

void HudReservistMediator::OnOpen() {
  Listen().Event(EventConstant::RESOURCE_CHANGED, &Self::UpdateUI);
  // Redraws once a second besides the event, so a change of the count that comes without
  // RESOURCE_CHANGED still shows up.
  Listen().EverySecond(&Self::UpdateUI);
  UpdateUI();
}

void HudReservistMediator::UpdateUI() {
  const ResourceModule& resources = ModuleRefer::ResourceModule();
  const int64_t present = resources.Reservist();
  const int64_t most = resources.ReservistMax();
  _reservistAmount->SetText(AmountFormat::Whole(present) + "/" + AmountFormat::Whole(most));
  // The text above is already set, so it shows even a maximum of zero. The slider then keeps its
  // last value, because the division below would have no usable result.
  if (most <= 0) {
    NLogger::Error("ReservistMax {0}", most);
    return;
  }
  // Both numbers become floats before the division, as 30 / 120 in whole numbers would be 0 and
  // not 0.25. The clamp keeps the bar full when there are more reservists than the maximum, such
  // as 150 of 120.
  _slider->SetValue(std::clamp(static_cast<float>(present) / static_cast<float>(most), 0.f, 1.f));
}

void HudUpperLeftCityMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Hud);
  window.Part(BIND(_builderOrigin)).Size(88, 104).At(Edge::TopLeft, {12, 112});
  window.Part(BIND(_builderExtra)).Size(88, 104).At(Edge::TopLeft, {12, 214});
}

// The second button must be hidden before ShowExtraBuilder runs, since that method takes a visible
// button for one that is already registered. The call by hand covers a queue that was open before
// this window; the event covers one that opens later.
void HudUpperLeftCityMediator::OnOpen() {
  _builderOrigin->OnRegister();
  SetVisible(_builderExtra, false);
  Listen().Event(EventConstant::CITY_TILE_BATCH_MODIFY, &Self::ShowExtraBuilder);
  ShowExtraBuilder();
  ParticlesAboveWindow::Follow(*this);
}

/// As soon as the stronghold's level allows a second queue.
void HudUpperLeftCityMediator::ShowExtraBuilder() {
  // The button's own visibility serves as the mark that it was registered, so OnRegister runs once
  // however often the city's tiles change. Nothing in this class hides the button again after
  // that.
  if (!_builderExtra->Object().ActiveSelf() && ModuleRefer::FeatureOpenModule().IsSecondBuildingQueueOpen()) {
    SetVisible(_builderExtra, true);
    _builderExtra->OnRegister();
  }
}

// Both buttons are told, whether or not the second one was ever shown.
void HudUpperLeftCityMediator::OnClose() {
  _builderOrigin->OnRemove();
  _builderExtra->OnRemove();
}

// The timer runs just while the window is shown. Tick(0) brings the buttons up to date at once,
// with no time passed, instead of leaving them as they were until the first second is over.
void HudUpperLeftCityMediator::OnShow() {
  ListenWhileShown().EverySecond(&Self::Tick);
  Tick(0);
}

// Passes the time on to both buttons, which do their own counting; the second gets it even while
// hidden.
void HudUpperLeftCityMediator::Tick(float delta) {
  _builderOrigin->OnTick(delta);
  _builderExtra->OnTick(delta);
}
