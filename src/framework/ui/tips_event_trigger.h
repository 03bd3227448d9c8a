// TipsEventTrigger: a touch area that opens a tip by a click, by a long press, or by both.
#pragma once

#include "base/delegate.h"
#include "engine/scene/routine.h"
#include "engine/ui/selectable.h"

namespace Brimwork {

class TipsEventTrigger : public engine::Selectable, public engine::IPointerClickHandler {
 public:
  enum class PointerType : int { Click = 0, Press = 1, All = 2 };
  using TipsFilterDelegate = Delegate<bool()>;

  PointerType type = PointerType::Click;

  /// Makes clicks do this, so that only a long press opens the tip.
  void AddListener(const Delegate<void()>& callback);
  void RegisterData(Delegate<void()> tipsCallback, const Delegate<void()>& clickCallback,
                    TipsFilterDelegate filter, PointerType pointerType);

  void OnPointerClick(engine::PointerEvent& event) override;
  void OnPointerDown(engine::PointerEvent& event) override;
  void OnPointerUp(engine::PointerEvent& event) override;
  void OnDisable() override;
  static void Describe(engine::ComponentDescription<TipsEventTrigger>& type);

 private:
  void OpenTips();
  void StopWaiting();
  static engine::Routine WaitForPress(Ref<TipsEventTrigger> self);

  Signal<> m_OnClick;
  engine::RoutineId _pressing = 0;  // kept until the finger leaves, also after the tip has opened
  Delegate<void()> callback;
  TipsFilterDelegate tipsFilter;
};

}  // namespace Brimwork
