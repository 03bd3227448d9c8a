// GuideElement: one run of the guide towards one target. Each type of GotoConfig has a class of its own,
// which adds the steps; GuideElementFactory makes them.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/routine.h"
#include "framework/core/listeners.h"
#include "game/features/guidance/guide/guide_steps.h"

class GotoConfigCell;
class GuideStep_HintTile;

class GuideElement : public BrimObject {
 public:
  /// For a row of GotoConfig; null when nothing leads there.
  static std::shared_ptr<GuideElement> Create(int32_t gotoId);

  /// Goes to the scene, then from step to step.
  engine::Routine Execute();
  bool Executing() const { return _executing; }
  /// False when the player has done all that the row names. Also asked of elements that never run.
  virtual bool HasGoto() const { return true; }

  int32_t i_goto = 0;

 protected:
  /// The row; an empty one when the element was made without.
  const GotoConfigCell& Cell() const;

  virtual bool NeedEnterKingdom() const { return false; }
  virtual bool NeedEnterCity() const { return true; }
  virtual bool NeedCloseWindow() const { return true; }
  virtual bool NeedEnterCityPve() const { return false; }

  /// Adds the steps, once the scene is there, and again when they are outdated. Without any, the guide is
  /// over.
  virtual void SetupSteps() = 0;
  virtual void PreExecute();
  virtual void PostExecute();
  /// One turn of the steps; true when the guide is over.
  virtual bool OnExecute();
  virtual void OnForceFinish() { GuideComplete(); }
  virtual void OnStepComplete() { OnExecute(); }
  void GuideComplete();

  template <class Step>
  Step& Add() {
    return static_cast<Step&>(*_steps.emplace_back(std::make_shared<Step>()));
  }
  /// A control of a window that the guide has led to.
  GuideStep_HintMediatorUI& AddWindow(std::string window, std::string control, std::string targetType = {},
                                      int64_t count = 0);
  /// A button of the main screen.
  GuideStep_HintSceneUI& AddHud(std::string window, std::string control, GuideMode mode = GuideMode::Right);
  /// A button in the menu of the building on a slot; without a button, the free slot itself.
  GuideStep_HintTile& AddTile(int32_t slot, std::string button);

  Listeners _listeners{this};

 private:
  static constexpr int INVALID_STEP = -1;

  bool IsInScene() const;
  /// False when the way there is still closed; the player has been told why.
  bool GoToScene() const;
  GuideStep& CurrentStep() const { return *_steps[static_cast<size_t>(_currentStepIndex)]; }
  void EnterStep(int index);
  /// Whether the player has gone another way: what the step waits for doesn't come, or the finger is gone and
  /// nothing says that its target was pressed.
  bool IsForsaken();

  bool forceFinish = false;
  int _currentStepIndex = INVALID_STEP;
  bool _executing = false;
  bool _hasBegun = false;    // the scene was there
  bool _hasPointed = false;  // the current step
  float _lastSign = 0;       // when its finger was last seen, or when it began
  std::vector<std::shared_ptr<GuideStep>> _steps;
};
