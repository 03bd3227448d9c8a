// The pointing finger in its three places, and what opens the character that explains why a way is closed.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/animation/tween.h"
#include "framework/core/event_manager.h"
#include "framework/ui/kit/window_parameter.h"
#include "framework/ui/notice.h"
#include "framework/ui/window_description.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/ui/scene/scene_ui_mediator.h"

/// At a control of a window. It goes when the control is pressed or disappears.
class GuideUIMediator : public SceneUIMediator, public INotice {
 public:
  using Self = GuideUIMediator;

  class Parameter : public SceneUIParameter {
   public:
    GuideMode Mode = GuideMode::Bottom;
    Ref<engine::Transform> Target;
    bool UseUICamera = true;
    bool AlwaysShow = false;  // otherwise for five seconds
    Delegate<void()> closeCallBack;
  };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  void OnFrame() override;
  engine::Camera* GetActiveSceneCamera() override;
  engine::Vector3 RootPosition() const override;
  static void Describe(WindowDescription<Self>& window);

 protected:
  /// Whether it points at the middle of the control instead of its pivot.
  virtual bool NeedFix() const { return true; }
  /// Whether dialogs and popups lie above what it points at.
  virtual bool IsBelowWindows() const { return false; }

 private:
  void Bob();
  void HideFinger() { CloseSelf(); }

  Ref<engine::Transform> _finger;
  std::shared_ptr<Parameter> _parameter;
  Ref<engine::Button> _targetButton;
  CityCameraFinder _cityCamera;
  engine::Tween _bob;
};

/// At something in the city, or in its circle menu.
class GuideSceneUIMediator : public GuideUIMediator {
 public:
  using Self = GuideSceneUIMediator;
  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  static void Describe(WindowDescription<Self>& window);

 protected:
  bool NeedFix() const override { return false; }
  bool IsBelowWindows() const override { return true; }
};

/// At a button of the HUD.
class GuideHudUIMediator : public GuideUIMediator {
 public:
  using Self = GuideHudUIMediator;
  static void Describe(WindowDescription<Self>& window);

 protected:
  bool IsBelowWindows() const override { return true; }
};

struct GuideNpcParameter {
  std::vector<std::string> words;  // in the player's language
};
DECLARE_WINDOW(GuideNpcUIMediator, GuideNpcParameter);
