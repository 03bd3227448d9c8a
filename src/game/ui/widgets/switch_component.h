// SwitchComponent: an on/off switch.
//
//   _music->FeedData(std::make_shared<SwitchComponentData>(isOn, [](bool isOn) { ... }));
#pragma once

#include "engine/ui/widgets_fwd.h"
#include "framework/ui/base_component.h"

class SwitchComponentData : public BrimObject {
 public:
  SwitchComponentData(bool isOn, Delegate<void(bool)> onSwitch) : OnSwitch(std::move(onSwitch)), isOn(isOn) {}

  Delegate<void(bool)> OnSwitch;
  bool isOn;
};

class SwitchComponent : public BaseComponent {
 public:
  using Self = SwitchComponent;
  /// Shows a state without telling anybody.
  void OnFeedData(const DataObject& data) override;
  void TurnOn(bool flag);
  bool IsOn() const { return isOn; }
  /// What a request that the switch has started locks.
  Ref<engine::RectTransform> GetLockableUI() const;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnSwitchClick();
  void ShowState();

  Ref<engine::Button> _button;
  Ref<engine::SceneObject> _off;
  Ref<engine::SceneObject> _on;
  Ref<engine::Text> _offText;
  Ref<engine::Text> _onText;
  Delegate<void(bool)> OnSwitch;
  bool isOn = false;
};
