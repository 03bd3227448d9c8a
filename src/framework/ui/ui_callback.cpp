// Attaches listeners to controls.
#include "framework/ui/ui_callback.h"

#include "engine/ui/button.h"
#include "engine/ui/input_field.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/slider.h"
#include "engine/ui/toggle.h"
#include "framework/core/n_logger.h"
#include "framework/ui/state_button.h"
#include "framework/ui/ui_events.h"

namespace Brimwork {
namespace {

/// The control as the kind that a declaration is for. Anything else is a mistake of the window's template.
template <class Control>
Control* Take(engine::Component* control, const AttributeHelper& owner, std::string_view declaration,
              std::string_view kind, bool isRequired = true) {
  // An empty field and a control of another kind both give null here, so callers need a single
  // check before they attach anything.
  auto* found = control ? engine::As<Control>(*control) : nullptr;
  // The log entry depends on `isRequired`, the result does not: without a fitting control the
  // caller gets null either way and leaves the field without a listener.
  if (found == nullptr && isRequired) {
    NLogger::Error("{0}-{1}, {2} Property Only", TypeNameOf(owner), declaration, kind);
  }
  return found;
}

/// Calls a method of the owner as long as the owner lives.
template <class... Given, class... Taken, class Pass>
Delegate<void(Given...)> Listener(AttributeHelper& owner, const OwnerMethod<Taken...>& method, Pass pass) {
  // The owner is captured by reference, which is why the delegate is tied to its life through
  // While. `method` and `pass` are copied, so the listener does not depend on the declaration it
  // was made from. `Given` is what the control reports and `Taken` what the owner's method
  // accepts; `pass` bridges the two, and may drop values or do something before the call.
  return Delegate<void(Given...)>::While(
      &owner, [&owner, method, pass](Given... given) { pass(owner, method, given...); });
}

// For controls whose value the owner does not receive. The trailing pack accepts whatever the
// control reports, such as the slider's float or the input field's string, and drops it; the
// owner's method has to read the control if it needs the value.
constexpr auto PassNothing = [](AttributeHelper& owner, const OwnerMethod<>& method, const auto&...) {
  method(owner);
};

}  // namespace

// `Required` is handed to Take, so a button declared as optional may be missing without a log
// entry.
void UICallback::ButtonClickedCallbackAttribute::AttachEvent(engine::Component* control,
                                                             AttributeHelper& owner) const {
  if (auto* button =
          Take<engine::Button>(control, owner, "ButtonClickedCallbackAttribute", "Button", Required)) {
    // `playSFX` is copied into the listener when it is attached. On a click the event is raised
    // first and the owner's method runs after it.
    button->onClick.Add(Listener<>(
        owner, _method, [playSFX = _playSFX](AttributeHelper& target, const OwnerMethod<>& method) {
          UIButtonClickEvent event;
          event.playSFX = playSFX;
          RaiseEvent(event);
          method(target);
        }));
  }
}

void UICallback::ToggleValueChangedCallbackAttribute::AttachEvent(engine::Component* control,
                                                                  AttributeHelper& owner) const {
  if (auto* toggle = Take<engine::Toggle>(control, owner, "ToggleValueChangedCallbackAttribute", "Toggle")) {
    toggle->onValueChanged.Add(
        Listener<bool>(owner, _method,
                       [playSFX = _playSFX](AttributeHelper& target, const OwnerMethod<>& method, bool isOn) {
                         // The event belongs to switching on alone. Switching off raises none, yet
                         // the method below runs for both changes, and without being told which
                         // one it was.
                         if (isOn) {
                           UIToggleOnEvent event;
                           event.playSFX = playSFX;
                           RaiseEvent(event);
                         }
                         method(target);
                       }));
  }
}

void UICallback::SliderValueChangedCallbackAttribute::AttachEvent(engine::Component* control,
                                                                  AttributeHelper& owner) const {
  if (auto* slider = Take<engine::Slider>(control, owner, "SliderValueChangedCallbackAttribute", "Slider")) {
    // The float is dropped by PassNothing: a move from 0.2 to 0.7 calls the method once per
    // report, with no argument.
    slider->onValueChanged.Add(Listener<float>(owner, _method, PassNothing));
  }
}

void UICallback::ScrollRectValueChangedCallbackAttribute::AttachEvent(engine::Component* control,
                                                                      AttributeHelper& owner) const {
  if (auto* view =
          Take<engine::ScrollView>(control, owner, "ScrollRectValueChangedCallbackAttribute", "ScrollRect")) {
    // Here the value is kept: the method is an OwnerMethod with a Vector2, so the position goes
    // through to it.
    view->onValueChanged.Add(
        Listener<engine::Vector2>(owner, _method,
                                  [](AttributeHelper& target, const OwnerMethod<engine::Vector2>& method,
                                     engine::Vector2 position) { method(target, position); }));
  }
}

void UICallback::InputFieldValueChangedCallbackAttribute::AttachEvent(engine::Component* control,
                                                                      AttributeHelper& owner) const {
  if (auto* field =
          Take<engine::InputField>(control, owner, "InputFieldValueChangedCallbackAttribute", "InputField")) {
    field->onValueChanged.Add(Listener<const std::string&>(owner, _method, PassNothing));
  }
}

void UICallback::InputFieldEndEditCallbackAttribute::AttachEvent(engine::Component* control,
                                                                 AttributeHelper& owner) const {
  if (auto* field =
          Take<engine::InputField>(control, owner, "InputFieldEndEditCallbackAttribute", "InputField")) {
    field->onEndEdit.Add(Listener<const std::string&>(owner, _method, PassNothing));
  }
}

void UICallback::StateChangedCallbackAttribute::AttachEvent(engine::Component* control,
                                                            AttributeHelper& owner) const {
  if (auto* button = Take<StateButton>(control, owner, "StateValueChangedCallbackAttribute", "State")) {
    // This is an assignment, where the other controls use Add. Two such declarations on one
    // StateButton leave the later one in force. The new state reaches the method as an int.
    button->StateChangeCallBack = Listener<int>(
        owner, _method,
        [](AttributeHelper& target, const OwnerMethod<int>& method, int state) { method(target, state); });
  }
}

}  // namespace Brimwork
