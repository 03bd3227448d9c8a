// CityPterosaure: flies in while the player has a timer quest to take or running, and carries the bubble that
// opens it.
#pragma once

#include <memory>

#include "framework/core/brim_behaviour.h"
#include "framework/core/listeners.h"
#include "game/features/city/city_resident.h"
#include "game/features/city/overlays/city_timer_bubble_view.h"

namespace engine {
class Animator;
}

class CityPterosaure : public BrimBehaviour, public ICityResident, public ICityTimerBubbleView {
 public:
  void Show() override;
  void Hide() override;
  void Release() override;
  /// None before the first fly-in.
  const std::shared_ptr<CityTimerBubbleView>& GetBubbleView() const { return _bubbleView; }

  int64_t GetRemainTime() const override;
  std::string GetTimerText(int64_t leftTime) const override;
  engine::Color GetTimerColor(int64_t leftTime) const override;
  void OnClickBubble(engine::SceneObject& go) override;

  static void Describe(engine::ComponentDescription<CityPterosaure>& type);

 private:
  enum class State { None, Hide, MoveIn, MoveOut };

  void Tick();
  void ChangeStateTo(State state);
  void ShowBubble();
  void HideBubble();

  Ref<engine::Animator> _animator;  // of what flies
  State _state = State::None;
  std::shared_ptr<CityTimerBubbleView> _bubbleView;
  Listeners _listeners{this};
};
