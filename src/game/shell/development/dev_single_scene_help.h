// DevSingleSecneHelp: stands in a test scene in place of the game's root, so that one window can be tried
// with a test account's data and without the start-up. Development builds only.
//
//   ./play --scene Scene/DevSingleScene
#pragma once

#include "engine/scene/component.h"
#include "framework/ui/ui_mediator.h"

class DevSingleSecneHelp : public engine::Component {
 public:
  Ref<UIMediator> testUIMeaditor;

  void OnAwake() override;
  void OnBegin() override;
  /// No request would leave without it.
  void OnFrame() override;
  void OnDestroy() override;
  static void Describe(engine::ComponentDescription<DevSingleSecneHelp>& type);

 private:
  static void StartManagers();
  void ShowWindow();
};
