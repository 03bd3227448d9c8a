// UIMoveAssistant: slides a panel out of the screen and back in from the other side, to change what it shows
// meanwhile. No layout places the panel while it moves, so what it lies in needs a size of its own.
#pragma once

#include "base/delegate.h"
#include "engine/animation/tween.h"
#include "engine/scene/transform.h"

class UIMoveAssistant {
 public:
  enum class Mode { horizontal = 0, vertical = 1 };

  explicit UIMoveAssistant(engine::Transform* transform) : _transform(transform) {}
  ~UIMoveAssistant() { Release(); }
  UIMoveAssistant(const UIMoveAssistant&) = delete;
  UIMoveAssistant& operator=(const UIMoveAssistant&) = delete;

  /// Where it goes to, and where it comes back from.
  void SetData(float from, float to, Mode mode);
  /// Slides out after `delay` seconds, then comes back by itself.
  void Exit(float delay);
  /// Slides in from the other side, to where it stands or has stood.
  void Enter();
  /// Belongs to the end of the window; no action is called any more.
  void Release();
  bool IsMoving() const { return _isMoving; }

  Delegate<void()> OnStartAction;
  Delegate<void()> OnEnterStartAction;  // out of sight: the time to change the content
  Delegate<void()> OnFinishAction;

 private:
  void Slide(float target, float delay);
  void Finish();
  void LeaveToLayout(bool isLaidOut);

  static constexpr float Seconds = 0.5f;

  Ref<engine::Transform> _transform;
  Mode _mode = Mode::horizontal;
  float _exitEndPoint = 0;
  float _enterStartPoint = 0;
  engine::Vector3 _position{0};  // before it left
  bool _isExit = false;
  bool _isRelease = false;
  bool _isMoving = false;
  engine::Tween _currentTweener;
};
