// Toggle: a switch with two states. ToggleGroup: lets only one of several be on.
#pragma once

#include "base/delegate.h"
#include "engine/ui/selectable.h"

namespace engine {

class ToggleGroup;

class Toggle : public Selectable, public IPointerClickHandler {
 public:
  bool IsOn() const { return _isOn; }
  /// Tells the listeners only when the state changes.
  void SetIsOn(bool isOn);
  void SetIsOnWithoutNotify(bool isOn);

  Signal<bool> onValueChanged;

  /// What is shown while the toggle is on.
  Ref<Graphic> graphic;

  const Ref<ToggleGroup>& Group() const { return _group; }
  void SetGroup(Ref<ToggleGroup> group);

  void OnPointerClick(PointerEvent& event) override;
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(ComponentDescription<Toggle>& type);

 private:
  friend class ToggleGroup;

  void Set(bool isOn, bool notifies);
  void ShowState();

  bool _isOn = false;
  Ref<ToggleGroup> _group;
};

class ToggleGroup : public Component {
 public:
  /// Whether a click may switch the last one off.
  bool allowSwitchOff = false;

  bool AnyTogglesOn() const;
  std::vector<Toggle*> ActiveToggles() const;
  void SetAllTogglesOff(bool notifies = true);

  static void Describe(ComponentDescription<ToggleGroup>& type);

 private:
  friend class Toggle;

  void Add(Toggle& toggle);
  void Remove(const Toggle& toggle);
  void SwitchOthersOff(const Toggle& toggle, bool notifies);

  std::vector<Ref<Toggle>> _toggles;
};

}  // namespace engine
