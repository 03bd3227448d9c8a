// PowerAdditionMediator: shows changes of power as badges that pop up, send a glow to the total and fade
// away.
#pragma once

#include "engine/scene/routine.h"
#include "framework/ui/kit/window.h"
#include "framework/ui/notice.h"
#include "framework/ui/window_description.h"
#include "game/features/hud/power_addition_module.h"

class PowerAdditionMediator : public Window<>, public INotice {
 public:
  using Self = PowerAdditionMediator;

  void OnLateFrame() override;
  static void Describe(WindowDescription<Self>& window);

 private:
  using PowerType = PowerAdditionModule::PowerType;
  /// What one kind of power is shown with.
  struct Lane {
    Ref<engine::SceneObject> root;
    Ref<engine::SceneObject> effect;
    Ref<engine::Text> value;
    engine::Vector2 offset;  // where the glow flies to
  };
  Lane LaneOf(PowerType type) const;

  void OnOpen() override;
  void OnClose() override;
  void Reset();
  void Play(const PowerAdditionModule::DataPointer& data);
  void DoWaitAnimaiton(PowerType type);
  /// Sends the glow off a second from now.
  engine::Routine BattleStartCounter(PowerType type);
  void DoRunAnimation(PowerType type);
  void DoBackAnimation(PowerType type);

  Ref<engine::SceneObject> battleRoot;
  Ref<engine::Text> battleName;
  Ref<engine::Text> battleValue;
  Ref<engine::SceneObject> battleEffect;
  Ref<engine::SceneObject> economicRoot;
  Ref<engine::Text> economicName;
  Ref<engine::Text> economicValue;
  Ref<engine::SceneObject> economicEffect;
  bool locked = true;
};
