// Toggles and their groups.
#include "engine/ui/toggle.h"

#include <algorithm>

#include "engine/scene/component_type.h"
#include "engine/ui/graphic.h"

namespace engine {

// Switches a toggle and keeps its group in step. Each change goes through Toggle::Set, which the
// group also calls to switch the others off. Toggles belong to the group's list only while they
// are enabled, so a disabled one neither counts as on nor is switched by it.
REGISTER_COMPONENT(Toggle);
REGISTER_COMPONENT(ToggleGroup);

void Toggle::SetIsOn(bool isOn) {
  Set(isOn, true);
}
void Toggle::SetIsOnWithoutNotify(bool isOn) {
  Set(isOn, false);
}

void Toggle::Set(bool isOn, bool notifies) {
  if (_isOn == isOn) {
    return;
  }
  // Stored before the group is asked: the others, when switched off, look for one that is still on
  // and would refuse if this one didn't count yet.
  _isOn = isOn;
  if (_group && IsActiveAndEnabled()) {
    if (isOn) {
      _group->SwitchOthersOff(*this, notifies);
    } else if (!_group->allowSwitchOff && !_group->AnyTogglesOn()) {
      _isOn = true;  // one of the group stays on
    }
  }
  ShowState();
  // When the group has put the state back, it differs from what was asked for, and nobody is told.
  if (notifies && _isOn == isOn) {
    onValueChanged(_isOn);
  }
}

void Toggle::SetGroup(Ref<ToggleGroup> group) {
  if (_group) {
    _group->Remove(*this);
  }
  _group = group;
  if (_group && IsActiveAndEnabled()) {
    _group->Add(*this);
  }
}

void Toggle::ShowState() {
  if (graphic) {
    // The graphic is hidden by its alpha alone; its object stays active.
    graphic->SetTint(Color::White().WithAlpha(_isOn ? 1.f : 0.f));
  }
}

void Toggle::OnPointerClick(PointerEvent&) {
  if (IsActiveAndEnabled() && IsInteractable()) {
    SetIsOn(!_isOn);
  }
}

void Toggle::OnEnable() {
  Selectable::OnEnable();
  if (_group) {
    _group->Add(*this);
  }
  ShowState();
}

void Toggle::OnDisable() {
  if (_group) {
    _group->Remove(*this);
  }
  Selectable::OnDisable();
}

void Toggle::Describe(ComponentDescription<Toggle>& type) {
  type.Base<Selectable>();
  type.Field("isOn", &Toggle::_isOn);
  type.Field("graphic", &Toggle::graphic);
  type.Field("group", &Toggle::_group);
}

bool ToggleGroup::AnyTogglesOn() const {
  return !ActiveToggles().empty();
}

std::vector<Toggle*> ToggleGroup::ActiveToggles() const {
  std::vector<Toggle*> active;
  for (const Ref<Toggle>& toggle : _toggles) {
    if (toggle && toggle->IsOn()) {
      active.push_back(toggle.Get());
    }
  }
  return active;
}

void ToggleGroup::SetAllTogglesOff(bool notifies) {
  // Lifted for the loop, or the last toggle would switch itself on again.
  const bool allowed = std::exchange(allowSwitchOff, true);
  for (const Ref<Toggle>& toggle : std::vector(_toggles)) {
    if (toggle) {
      toggle->Set(false, notifies);
    }
  }
  allowSwitchOff = allowed;
}

void ToggleGroup::Add(Toggle& toggle) {
  // Keeps a toggle from standing in the list twice. One that is on when it joins wins over those
  // already there.
  Remove(toggle);
  _toggles.emplace_back(&toggle);
  if (toggle.IsOn()) {
    SwitchOthersOff(toggle, true);
  }
}

void ToggleGroup::Remove(const Toggle& toggle) {
  std::erase_if(_toggles, [&toggle](const Ref<Toggle>& other) { return !other || other == &toggle; });
}

void ToggleGroup::SwitchOthersOff(const Toggle& toggle, bool notifies) {
  // Goes through a copy, because a listener may enable or disable toggles and so change the list
  // during the loop.
  for (const Ref<Toggle>& other : std::vector(_toggles)) {
    if (other && other != &toggle) {
      other->Set(false, notifies);
    }
  }
}

void ToggleGroup::Describe(ComponentDescription<ToggleGroup>& type) {
  type.Field("allowSwitchOff", &ToggleGroup::allowSwitchOff);
}

}  // namespace engine
