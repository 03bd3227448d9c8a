// The slide of a panel.
#include "game/ui/widgets/ui_move_assistant.h"

#include "engine/ui/layout_group.h"

// Moves a panel along one axis in two legs. Exit slides it to _exitEndPoint, Finish then calls
// Enter, which puts it at _enterStartPoint and slides it back to _position. With 0 as its place,
// -800 and 800 given here, it goes to -800, jumps to 800 and returns to 0. Mode serves as the
// index of the axis, so horizontal is x and vertical y.
void UIMoveAssistant::SetData(float from, float to, Mode mode) {
  _exitEndPoint = from;
  _enterStartPoint = to;
  _mode = mode;
}

void UIMoveAssistant::Slide(float target, float delay) {
  // The layout lets go and the old tween stops first; otherwise they would compete with the new
  // one for the position.
  LeaveToLayout(false);
  _currentTweener.Stop();
  _currentTweener = engine::TweenLocalAxis(*_transform, static_cast<int>(_mode), target, Seconds);
  _currentTweener.SetDelay(delay).OnComplete([this] { Finish(); });
}

void UIMoveAssistant::Exit(float delay) {
  if (!_transform) {
    return;
  }
  _isExit = true;
  _position = _transform->LocalPosition();
  Slide(_exitEndPoint, delay);
  _currentTweener.OnStart([this] {
    _isMoving = true;
    if (OnStartAction) {
      OnStartAction();
    }
  });
}

void UIMoveAssistant::Enter() {
  if (!_transform) {
    return;
  }
  if (OnEnterStartAction) {
    OnEnterStartAction();
  }
  // Only an Enter on its own takes the present position as its goal. After Exit or during a slide
  // the panel is away from its place, and the stored one must stay.
  if (!_isExit && !_isMoving) {
    _position = _transform->LocalPosition();
  }
  _isExit = false;
  _isMoving = true;
  const int axis = static_cast<int>(_mode);
  engine::Vector3 start = _transform->LocalPosition();
  start[axis] = _enterStartPoint;
  _transform->SetLocalPosition(start);
  Slide(_position[axis], 0);
}

void UIMoveAssistant::Finish() {
  if (_isRelease) {
    return;
  }
  if (_isExit) {
    Enter();
    return;
  }
  _isMoving = false;
  LeaveToLayout(true);
  if (OnFinishAction) {
    OnFinishAction();
  }
}

void UIMoveAssistant::LeaveToLayout(bool isLaidOut) {
  if (!_transform || (isLaidOut && _transform->Get<engine::LayoutElement>() == nullptr)) {
    return;
  }
  auto& wishes = _transform->Object().GetOrAdd<engine::LayoutElement>();
  // The old value equals isLaidOut just when the flag has flipped, so Apply runs on changes only.
  if (std::exchange(wishes.ignoreLayout, !isLaidOut) == isLaidOut) {
    wishes.Apply();
  }
}

void UIMoveAssistant::Release() {
  _isRelease = true;
  _currentTweener.Stop();
  // Needs _transform, so it comes before the reset. When the destructor calls Release again, the
  // empty reference makes this do nothing.
  LeaveToLayout(true);
  _transform = nullptr;
  OnStartAction = {};
  OnEnterStartAction = {};
  OnFinishAction = {};
}
