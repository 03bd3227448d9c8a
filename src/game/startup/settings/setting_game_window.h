// SettingGameUIMediator: sound, what others may see, the frame rate, and hidden options for developers.
#pragma once

#include <cstdint>

#include "engine/scene/routine.h"
#include "framework/ui/window_description.h"

class SwitchComponent;

class SettingGameUIMediator : public UIMediator {
 public:
  using Self = SettingGameUIMediator;
  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnFrame30CallBack();
  void OnFrame60CallBack();
  /// Ten taps within three seconds show the debug options, or hide them.
  void OnDebugEntryClick();
  engine::Routine ResetDebugCounter();
  void StopDebugReset();

  Ref<SwitchComponent> _music;
  Ref<SwitchComponent> _sfx;
  Ref<SwitchComponent> _equipment;
  Ref<engine::SceneObject> _debugSlot;
  Ref<SwitchComponent> _useWWW;
  Ref<SwitchComponent> _useLog;
  Ref<engine::Toggle> _frame30;
  Ref<engine::Toggle> _frame60;
  int64_t _debugCounter = 0;
  engine::RoutineId _debugReset = 0;
  bool _debugTrigger = false;
};
