// Small behaviours that turn touches into what windows need.
#pragma once

#include "base/delegate.h"
#include "engine/animation/tween.h"
#include "engine/scene/routine.h"
#include "engine/ui/button.h"
#include "framework/ui/data_object.h"

namespace engine {
class Toggle;
}

namespace Brimwork {

/// Shrinks a little while it is pressed.
class UIButton : public engine::Button {
 public:
  float scaleFactor = 0.95f;
  float scaleDuration = 0.018f;

  /// To be called after the button has been given another scale.
  void OnScaleChanged();

  void OnAwake() override;
  void OnPointerDown(engine::PointerEvent& event) override;
  void OnPointerUp(engine::PointerEvent& event) override;
  static void Describe(engine::ComponentDescription<UIButton>& type);

 private:
  void ScaleTo(float factor);

  engine::Vector3 _originScale{1};
  engine::Tween _tween;
};

/// Calls back with an object of its user when its toggle is switched on.
class UIToggle : public engine::Component {
 public:
  using Callback = Delegate<void(const DataObject&)>;

  void SetUserData(const DataObject& data) { _userData = data; }
  const DataObject& GetUserData() const { return _userData; }
  void SetCallback(Callback callback) { _callback = std::move(callback); }

  void OnAwake() override;

 private:
  void OnValueChanged(bool isOn);

  Ref<engine::Toggle> _toggle;
  DataObject _userData;
  Callback _callback;
};

/// Opens a tip by a click, by a long press, or by both.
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
  void OnDestroy() override;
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

/// Turns its object for ever.
class Spin : public engine::Component {
 public:
  engine::Vector3 rotationsPerSecond{0, 0.1f, 0};
  bool ignoreTimeScale = false;

  /// Stops without any turn left.
  void Stop();
  void Restart() { _stop = false; }

  void OnFrame() override;
  static void Describe(engine::ComponentDescription<Spin>& type);

 private:
  bool _stop = false;
};

}  // namespace Brimwork
