// Loads a bubble and keeps what its owner has asked for meanwhile.
#include "game/features/city/overlays/city_bubble_view.h"

#include "framework/core/animation/scene_cameras.h"
#include "framework/core/n_logger.h"
#include "game/features/city/interactive_trigger.h"
#include "game/features/city/overlays/city_bubble_component.h"

void BaseCityBubbleView::Create(const std::string& path, engine::Transform* parent) {
  _helper.CreateGameObject(path, parent, To<&BaseCityBubbleView::OnLoaded>(this));
}

// A null object ends the load here: `_object` and `_bubble` stay empty and OnCreate isn't called.
// An object without a CityBubbleComponent is still kept, so Hide and Release work on it, and
// OnCreate then has to cope with an empty `_bubble`.
void BaseCityBubbleView::OnLoaded(engine::SceneObject* object) {
  if (object == nullptr) {
    return;
  }
  _object = object;
  _originPos = object->Place().LocalPosition();
  _bubble = object->Get<CityBubbleComponent>();
  if (_bubble) {
    ApplyWishes();
  } else {
    NLogger::Error("game object {0} has no component named CityBubble", object->Name());
  }
  OnCreate();
}

// Replays on the new component what was stored while it loaded. It needs both `_object` and
// `_bubble`, so OnLoaded calls it only when the component was found.
void BaseCityBubbleView::ApplyWishes() {
  _bubble->Bind();  // below a hidden city it hasn't woken yet
  _bubble->HideLocker();
  // SetTimerText also shows the timer, even for an empty text, so a subclass that wants it hidden
  // must do that in OnCreate, which runs later.
  SetText(_text, _textColor);
  _bubble->SetIcon(_icon);
  _bubble->EnableAnimation(_isAnimated);
  _object->SetActive(_show);
  // Clicks on the object's trigger come to this view. Without a trigger the bubble is still shown.
  if (!InteractiveTrigger::SetReceiver(_object.Get(), *this)) {
    NLogger::Error("bubble {0} has no interactive trigger", _object->Name());
  }
}

void BaseCityBubbleView::Show() {
  _show = true;
  if (_object) {
    _object->SetActive(true);
  }
  OnShown();
}

// The wish is stored even before the object exists, and OnLoaded applies it. The spinner is taken
// off as well, so a bubble that is shown again doesn't still seem to wait for a request.
void BaseCityBubbleView::Hide() {
  _show = false;
  HideLocker();
  if (_object) {
    _object->SetActive(false);
  }
  OnHidden();
}

// OnRelease comes first, while the object and its component still exist for the subclass. Pending
// loads are cancelled next, so that OnLoaded doesn't fill a released view.
void BaseCityBubbleView::Release() {
  OnRelease();
  _helper.CancelAllCreate();
  GameObjectCreateHelper::DestoryGameObject(std::exchange(_object, nullptr).Get());
  _bubble = nullptr;
}

engine::Transform* BaseCityBubbleView::Transform() const {
  return _bubble ? _bubble->GetIconTransfrom() : nullptr;
}

void BaseCityBubbleView::SetIcon(std::string icon) {
  if (icon == _icon) {
    return;
  }
  _icon = std::move(icon);
  if (_bubble) {
    _bubble->SetIcon(_icon);
  }
}

void BaseCityBubbleView::SetText(const std::string& text, engine::Color color) {
  _text = text;
  _textColor = color;
  if (_bubble) {
    _bubble->SetTimerColor(color);
    _bubble->SetTimerText(text);
  }
}

void BaseCityBubbleView::ShowTimer() {
  if (_bubble) {
    _bubble->ShowTimer();
  }
}

void BaseCityBubbleView::HideTimer() {
  if (_bubble) {
    _bubble->HideTimer();
  }
}

void BaseCityBubbleView::ShowIcon() {
  if (_bubble) {
    _bubble->ShowIcon();
  }
}

void BaseCityBubbleView::HideIcon() {
  if (_bubble) {
    _bubble->HideIcon();
  }
}

void BaseCityBubbleView::ShowLocker() {
  if (_bubble) {
    _bubble->ShowLocker();
  }
}

void BaseCityBubbleView::HideLocker() {
  if (_bubble) {
    _bubble->HideLocker();
  }
}

void BaseCityBubbleView::Animate(bool isOn) {
  _isAnimated = isOn;
  if (_bubble) {
    _bubble->EnableAnimation(isOn);
  }
}

void CityBubbleView::Create(Parameter parameter) {
  // Stored before the load starts, since OnCreate reads the scales, the offset and the camera from
  // it.
  _parameter = std::move(parameter);
  SetIcon(_parameter.icon);  // not on arrival: by then the owner may want another one
  BaseCityBubbleView::Create(_parameter.path, _parameter.attach.Get());
}

void CityBubbleView::OnCreate() {
  if (!_bubble) {
    return;
  }
  _bubble->HideTimer();
  _bubble->SetIconScale(engine::Vector3(_parameter.iconScale));
  _bubble->SetScale(engine::Vector3(_parameter.bubbleScale));
  if (_parameter.lookAtCamera) {
    _bubble->Object().GetOrAdd<LookAtCamera>().SetCamera(_parameter.lookAtCamera.Get());
  }
  // The offset adds to the template's own place: a template at (0, 2, 0) with an offset of (0, 1,
  // 0) ends at (0, 3, 0).
  _bubble->Place().SetLocalPosition(_originPos + _parameter.offset);
}

void CityBubbleView::OnClick(engine::SceneObject& go) {
  if (_parameter.Delegate != nullptr) {
    _parameter.Delegate->OnClickBubble(go);
  }
}
