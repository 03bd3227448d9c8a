// GuideModule: leads the player to the place where something can be done, one pointed-at button after
// another.
//
//   ModuleRefer::GuideModule().Execute(quest.GotoIdNew);            // a row of GotoConfig
//   ModuleRefer::GuideModule().ExecuteByType("research_speed_up");
//
// Windows that a guide opens read TargetType to choose what they show first, and may hand back the object to
// point at as CacheTarget.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "base/delegate.h"
#include "base/ref.h"
#include "engine/scene/scene_object.h"
#include "framework/core/module_manager.h"

class GuideElement;

enum class GuideMode : int { Right = 0, Bottom = 1 };

class GuideModule : public BaseModule {
 public:
  void Execute(std::shared_ptr<GuideElement> element);
  void Execute(int32_t gotoId);
  void Execute(std::string_view gotoId);
  void ExecuteByType(std::string_view type);
  /// Leads to the construction of a building, or to its upgrade to `targetLevel`.
  void ExecuteNewBuilding(int32_t i_building_type, int32_t targetLevel);
  bool IsGuiding() const;

  // The pointing finger; there is one at a time.
  void AttachHudHint(engine::SceneObject& target, GuideMode mode);
  void AttachHint(engine::SceneObject& target, GuideMode mode, bool useUICamera);
  void AttachUIHint(engine::SceneObject& target, GuideMode mode, bool alwaysShow,
                    const Delegate<void()>& closeCallBack = {});
  void DeattachHint();
  /// Whether the finger that was attached last is still there.
  bool IsPointing() const;
  /// Off while a tutorial points at things itself.
  void EnableGuidHint(bool enable);

  Ref<engine::SceneObject> CacheTarget;
  std::string TargetType;
  int64_t TargetCount = 0;
  int32_t RunningGoToID = 0;

 private:
  void Attach(const char* window, engine::SceneObject& target, GuideMode mode, bool useUICamera,
              bool alwaysShow, const Delegate<void()>& closeCallBack);

  bool _enable = true;
  int _guidWindowId = 0;
  std::shared_ptr<GuideElement> _currentGuideElement;
};
