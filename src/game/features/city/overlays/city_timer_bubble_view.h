// CityTimerBubbleView: a bubble with the time that something still lasts.
#pragma once

#include <cstdint>

#include "framework/core/listeners.h"
#include "game/features/city/overlays/city_bubble_view.h"

/// The owner of such a bubble. It is asked once a second.
class ICityTimerBubbleView : public ICityBubbleView {
 public:
  virtual int64_t GetRemainTime() const = 0;  // seconds
  virtual std::string GetTimerText(int64_t remainTime) const = 0;
  virtual engine::Color GetTimerColor(int64_t remainTime) const = 0;
};

class CityTimerBubbleView : public CityBubbleView {
 public:
  enum class Style {
    Default,        // goes when the time is over
    OnlyHideTimer,  // only the icon stays then
    OnlyShowTimer,  // has no icon, and goes
    Alternate       // the icon takes the timer's place
  };

  void Create(Parameter parameter, Style style, ICityTimerBubbleView& owner);

 protected:
  void OnCreate() override;
  void OnRelease() override;
  void OnShown() override { Tick(); }

 private:
  void Tick();

  Style _style = Style::Default;
  ICityTimerBubbleView* _handler = nullptr;
  Listeners _listeners{this};
};
