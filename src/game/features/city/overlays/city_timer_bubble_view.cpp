/*
 * Keeps a bubble's countdown current: once its object has loaded, each second after that and
 * whenever it is shown, it asks the owner for the time left, its text and its colour. At zero the
 * style decides whether the icon stays or the bubble hides. Release ends the ticking and forgets
 * the owner.
 */
#include "game/features/city/overlays/city_timer_bubble_view.h"

#include "game/features/city/overlays/city_bubble_component.h"

void CityTimerBubbleView::Create(Parameter parameter, Style style, ICityTimerBubbleView& owner) {
  _style = style;
  _handler = &owner;
  parameter.Delegate = &owner;
  CityBubbleView::Create(std::move(parameter));
}

void CityTimerBubbleView::OnCreate() {
  CityBubbleView::OnCreate();
  _listeners.EverySecond([this] { Tick(); });
  Tick();
}

void CityTimerBubbleView::OnRelease() {
  CityBubbleView::OnRelease();
  _listeners.End();
  _handler = nullptr;
}

void CityTimerBubbleView::Tick() {
  if (!_bubble || _handler == nullptr || !IsShown()) {
    return;
  }
  if (const int64_t remain = _handler->GetRemainTime(); remain > 0) {
    SetText(_handler->GetTimerText(remain), _handler->GetTimerColor(remain));
    const bool hasIcon = _style == Style::Default || _style == Style::OnlyHideTimer;
    hasIcon ? ShowIcon() : HideIcon();
  } else if (_style == Style::OnlyHideTimer || _style == Style::Alternate) {
    HideTimer();
    ShowIcon();
  } else {
    // Later ticks return early until the owner calls Show again.
    Hide();
  }
}
