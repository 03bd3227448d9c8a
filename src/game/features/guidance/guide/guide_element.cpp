// Running a guide.
#include "game/features/guidance/guide/guide_element.h"

#include "data/config/city_pve.h"
#include "data/config/dialog.h"
#include "engine/time.h"
#include "framework/core/game_facade.h"
#include "framework/ui/ui_manager.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/features/city/city_scene.h"
#include "game/features/expedition/city_pve_module.h"
#include "game/features/expedition/map/city_pve_scene.h"
#include "game/features/guidance/guide/guide_city_steps.h"
#include "game/features/guidance/guide/guide_element_factory.h"
#include "game/features/kingdom/kingdom_scene.h"
#include "game/shell/goto_utils.h"
#include "game/shell/scene_states.h"
#include "game/ui/notices/game_popup_module.h"

// Runs a guide as a coroutine: it brings the player to the right scene, lets waiting popups pass,
// has the derived class add its steps and then works through them, one turn a frame. A step
// changes its own status, and each turn reads it to stay, go on, build the steps anew or end. A
// completed step also triggers a turn through an event, so OnExecute can be entered between frames
// and from within a step. Starting a guide ends the one before it by GUIDE_FORCE_FINISH, and both
// share RunningGoToID and the hint in GuideModule, so the old one has to clean up before the new
// one writes there.
std::shared_ptr<GuideElement> GuideElement::Create(int32_t gotoId) {
  return GuideElementFactory::Create(ConfigRefer::GotoConfig().Find(gotoId), gotoId);
}

// The empty row is static, so the reference stays valid and callers can read fields without a null
// test. An id that has no row gets the same one.
const GotoConfigCell& GuideElement::Cell() const {
  static const GotoConfigCell none;
  const GotoConfigCell* row = i_goto == 0 ? nullptr : ConfigRefer::GotoConfig().Find(i_goto);
  return row == nullptr ? none : *row;
}

// Steps.

GuideStep_HintMediatorUI& GuideElement::AddWindow(std::string window, std::string control,
                                                  std::string targetType, int64_t count) {
  // The reference outlives further calls of Add, since the list holds pointers to the steps. It
  // ends when outdated steps are cleared.
  auto& step = Add<GuideStep_HintMediatorUI>();
  step.uiMediatorName = std::move(window);
  step.uiButtonName = std::move(control);
  step.s_target_type = std::move(targetType);
  step.target_count = count;
  return step;
}

GuideStep_HintSceneUI& GuideElement::AddHud(std::string window, std::string control, GuideMode mode) {
  auto& step = Add<GuideStep_HintSceneUI>();
  step.uiMediatorName = std::move(window);
  step.uiButtonName = std::move(control);
  step.mode = mode;
  return step;
}

GuideStep_HintTile& GuideElement::AddTile(int32_t slot, std::string button) {
  auto& step = Add<GuideStep_HintTile>();
  step.i_slot = slot;
  step.uiButtonName = std::move(button);
  return step;
}

// The run.

engine::Routine GuideElement::Execute() {
  const auto self = Shared(this);  // another guide may take this one's place meanwhile
  _executing = true;
  if (NeedCloseWindow()) {
    UIManager::Instance().CloseAll(UIMediatorType::Dialog | UIMediatorType::Popup);
  }
  if (!IsInScene()) {
    if (!GoToScene()) {
      // Nothing has begun yet, so this only sets flags. The hint and RunningGoToID may still
      // belong to another guide and are left alone.
      GuideComplete();
      co_return;
    }
    while (!IsInScene()) {
      co_await engine::NextFrame();
    }
  }
  // What waits for a free screen, such as a new level, comes first: it would cover what the guide points at.
  if (NeedCloseWindow() && ModuleRefer::GamePopupModule().IsWaiting()) {
    // Both tests are needed: a notice that has opened may no longer be waiting, yet it still
    // covers the screen.
    while (ModuleRefer::GamePopupModule().IsWaiting() ||
           UIManager::Instance().HasOpenUIMediator(UIMediatorType::Dialog | UIMediatorType::Popup)) {
      co_await engine::NextFrame();
    }
  }
  // Set before PreExecute, so that a guide ended in the middle of it still drops its listeners and
  // its hint.
  _hasBegun = true;
  PreExecute();
  // The flag is read first: a guide that was ended between two frames must not run its steps
  // again.
  while (!forceFinish && !OnExecute()) {
    co_await engine::NextFrame();
  }
  GuideComplete();
}

bool GuideElement::IsInScene() const {
  const auto& states = GameFacade::Instance().GameStateMachine();
  // The city is asked first and is the default, so an element for another scene has to switch it
  // off. An element that needs none of the three is in place at once.
  if (NeedEnterCity()) {
    return states.IsIn<CityState>() && SceneRefer::CityScene()->IsCityUpdateState();
  }
  if (NeedEnterKingdom()) {
    return states.IsIn<KingdomState>() && SceneRefer::KingdomScene()->IsReady();
  }
  return !NeedEnterCityPve() || (states.IsIn<CityPVEState>() && SceneRefer::CityPVEScene()->IsReady());
}

bool GuideElement::GoToScene() const {
  if (NeedEnterCity()) {
    GotoUtils::GotoCity();
  } else if (NeedEnterKingdom()) {
    GotoUtils::GotoKingdom();
    // Execute waits for the scene without a limit, so it must learn here that none is coming.
    return GotoUtils::IsGotoKingdomActive();
  } else {
    // The chapter is chosen before the map is entered. A level that isn't known, or that has no
    // chapter, leaves the choice as it was.
    const auto* level = ConfigRefer::CityPveMainConfig().Find(Cell().Param);
    if (const auto* chapter = level ? level->Chapter2Cell() : nullptr) {
      ModuleRefer::CityPVEModule().CurrentInfo().selectedChapter = chapter->ChapterNumber;
    }
    GotoUtils::GotoExpedition();
  }
  return true;
}

void GuideElement::PreExecute() {
  // This has to come before listening to the same event, or the guide would end itself.
  RaiseEvent(EventConstant::GUIDE_FORCE_FINISH);  // ends the guide before this one
  _listeners.Event(EventConstant::GUIDE_FORCE_FINISH, &GuideElement::OnForceFinish);
  _listeners.Event(EventConstant::GUIDE_STEP_COMPLETE, &GuideElement::OnStepComplete);
  // Only now, because the guide that just ended has set this to 0.
  ModuleRefer::GuideModule().RunningGoToID = i_goto;
  SetupSteps();
}

void GuideElement::PostExecute() {
  _listeners.End();
  // A step that OnExecute has already left is Invalid, and it must not be left twice. The index is
  // tested first, since there may be no current step.
  if (_currentStepIndex != INVALID_STEP && CurrentStep().Status() != GuideStatus::Invalid) {
    CurrentStep().OnExit();
  }
  ModuleRefer::GuideModule().RunningGoToID = 0;
  ModuleRefer::GuideModule().DeattachHint();
}

/// At once, also when another guide takes over: what is left for later would be undone for that one.
void GuideElement::GuideComplete() {
  forceFinish = true;
  _executing = false;
  // Execute calls this again after the last turn. The exchange lets the clean-up run only once.
  if (std::exchange(_hasBegun, false)) {
    PostExecute();
  }
}

bool GuideElement::OnExecute() {
  if (_currentStepIndex != INVALID_STEP && CurrentStep().Status() == GuideStatus::Outdated) {
    CurrentStep().OnExit();
    // The index goes back together with the steps: kept, it would point into a list that has been
    // emptied. The new steps start from the first one.
    _currentStepIndex = INVALID_STEP;
    _steps.clear();
    SetupSteps();
  }
  if (forceFinish || _steps.empty()) {
    return true;
  }
  if (_currentStepIndex == INVALID_STEP) {
    EnterStep(0);
  }
  GuideStep& step = CurrentStep();
  if (step.Status() == GuideStatus::Invalid) {
    return false;  // this very turn leaves it
  }
  if (!step.IsComplete() && !step.IsFailure()) {
    step.OnExecute();
    return IsForsaken();
  }
  // Read before OnExit, which changes the status. With three steps, index 2 is the last, as 2 + 1
  // equals 3; a failure ends the guide at any index.
  const bool isOver = step.IsFailure() || _currentStepIndex + 1 == std::ssize(_steps);
  step.OnExit();
  if (isOver) {
    GuideComplete();
    return true;
  }
  EnterStep(_currentStepIndex + 1);
  // The next step starts in the same turn, so no frame passes without one.
  CurrentStep().OnExecute();
  return false;
}

void GuideElement::EnterStep(int index) {
  _currentStepIndex = index;
  _hasPointed = false;
  // The clock starts anew for each step, so time spent on an earlier one doesn't count.
  _lastSign = engine::Time::Now();
  CurrentStep().OnEnter();
}

bool GuideElement::IsForsaken() {
  constexpr float LongestWait = 20, LongestBreak = 1;  // seconds
  // Only a running step counts, so that a finger seen before it has started isn't taken for its
  // own.
  if (CurrentStep().Status() == GuideStatus::Running && ModuleRefer::GuideModule().IsPointing()) {
    _hasPointed = true;
    _lastSign = engine::Time::Now();
  }
  // A step that hasn't pointed yet is given up more than 20 seconds after it began. If its finger
  // was last seen at second 30, the guide ends once the clock has passed 31.
  return engine::Time::Now() - _lastSign > (_hasPointed ? LongestBreak : LongestWait);
}
