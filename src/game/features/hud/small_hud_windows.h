// The small windows of the main screen: other resources, reservists, and the host of the builders' buttons.
#pragma once

#include "framework/core/event_manager.h"
#include "framework/core/ticker.h"
#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"

// Declares three windows of the main screen as mediators that are opened and closed with a
// UIParameter. The reservists' window and the builders' host are second tickers as well, so they
// have a Tick besides their reactions to events. The two builder buttons appear here only inside
// Ref members, so naming their classes is enough and their headers stay out of this one.
class BuildingQueueExtraButton;
class BuildingQueueOriginButton;

/// The player's other resources, opened from the resource bar.
class HudMiniResourceMediator : public UIMediator {
 public:
  using Self = HudMiniResourceMediator;
  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  static void Describe(WindowDescription<Self>& window);

 private:
  void UpdateOtherResources();
  // The event's content isn't read: whichever resource changed, the whole list is made anew.
  void OnResourceChanged(const IEvent&) { UpdateOtherResources(); }
  void OnBagAreaClick();

  Ref<engine::SceneObject> _itemGrid;
  Ref<engine::Button> panelButton;
};

// Two triggers, the tick and the change of resources, end in the same UpdateUI, so it has to give
// the right picture however often it is called.
class HudReservistMediator : public UIMediator, public ISecondTicker {
 public:
  using Self = HudReservistMediator;
  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  // The passed time is dropped, as UpdateUI takes no account of it.
  void Tick(float) override { UpdateUI(); }
  static void Describe(WindowDescription<Self>& window);

 private:
  void UpdateUI();
  void OnResourceChanged(const IEvent&) { UpdateUI(); }
  void OnButtonClick();

  Ref<engine::Text> _reservistAmount;
  Ref<engine::Slider> _slider;
  Ref<engine::Image> _icon;
  Ref<engine::Button> _button;
};

/// Both builders.
class HudUpperLeftCityMediator : public UIMediator, public ISecondTicker {
 public:
  using Self = HudUpperLeftCityMediator;
  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  void OnShow() override;
  void OnHide() override;
  void Tick(float delta) override;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnSecondBuildingQueueFunctionOpen(const IEvent& event);
  void OnOriginClick();
  void OnExtraClick();

  Ref<BuildingQueueOriginButton> _builderOrigin;
  Ref<BuildingQueueExtraButton> _builderExtra;
};
