// Steps that point into windows.
#include "game/features/guidance/guide/guide_steps.h"

#include <cstdlib>
#include <limits>

#include "data/config/beast.h"
#include "data/config/research.h"
#include "data/db/beast.h"
#include "engine/ui/widgets.h"
#include "framework/ui/ui_events.h"
#include "framework/ui/ui_manager.h"
#include "game/base/city_events.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"
#include "util/scene/delayed_actions.h"

namespace {

// Runs the steps through a shared life: entering clears the module's target fields and listens for
// clicks, executing waits for the control and points at it, and a click or a failed check ends the
// step with an event. Derived OnEnter methods call the base first, since it wipes what they then
// fill in. Steps and windows meet in the module's TargetType and CacheTarget. Moving _guideStatus
// from Initialize to Running keeps a step from pointing again each frame.
GuideModule& Guide() {
  return ModuleRefer::GuideModule();
}

// Leftovers of an earlier step must go, or FindTarget could fall back on its CacheTarget and point
// at the wrong object.
void ClearTarget() {
  Guide().CacheTarget = nullptr;
  Guide().TargetType.clear();
  Guide().TargetCount = -1;
}

/// The control of that name, else what its window hands over.
Ref<engine::SceneObject> FindTarget(const std::string& window, const std::string& control) {
  const auto found = UIManager::Instance().FindGameObject(window, control);
  return found ? found : Guide().CacheTarget;
}

}  // namespace

void GuideStep::OnEnter() {
  _guideStatus = GuideStatus::Initialize;
  ClearTarget();
}

void GuideStep::OnExit() {
  _guideStatus = GuideStatus::Invalid;
  ClearTarget();
  _listeners.End();
}

void GuideStep::End(GuideStatus status) {
  // The status is set before the event is raised, so a listener already reads the outcome.
  _guideStatus = status;
  RaiseEvent(EventConstant::GUIDE_STEP_COMPLETE);
}

void GuideStep::PointLater(Ref<engine::SceneObject> target, float seconds) {
  // The lambda holds its own Ref and tests it when the delay is over, because the target may be
  // gone by then.
  Utils::ExecuteInSecs(seconds, Delegate<void()>([target] {
                         if (target) {
                           Guide().AttachUIHint(*target, GuideMode::Right, true);
                         }
                       }));
}

// A control of a window.

void GuideStep_HintMediatorUI::OnEnter() {
  GuideStep::OnEnter();
  // An unset conditionCallBack doesn't stop the step; one that returns false does. Returning here
  // adds no listeners and leaves TargetType empty.
  if (uiMediatorName.empty() || (conditionCallBack && !conditionCallBack())) {
    MarkFailure();
    return;
  }
  Guide().TargetType = s_target_type;
  Guide().TargetCount = target_count;
  _listeners.Event<SpecialButtonClickEvent>(&GuideStep_HintMediatorUI::OnSpecialButtonClick);
  _listeners.Event<UIButtonClickEvent>(&GuideStep_HintMediatorUI::OnUIButtonClick);
  _listeners.Event<ResearchTreeClickEvent>(&GuideStep_HintMediatorUI::OnResearchTreeClick);
}

void GuideStep_HintMediatorUI::OnSpecialButtonClick(const SpecialButtonClickEvent& click) {
  // A handed-over object counts by its name, so a step with an empty uiButtonName can still be
  // completed.
  const auto& handedOver = Guide().CacheTarget;
  if (click.uiMediatorName == uiMediatorName &&
      (click.uiButtonName == uiButtonName || (handedOver && handedOver->Name() == click.uiButtonName))) {
    MarkComplete();
  }
}

void GuideStep_HintMediatorUI::OnUIButtonClick() {
  // Presses before the step is Running don't count. Failure is only suggested, so a matching
  // SpecialButtonClickEvent that arrives before the next turn can still complete the step,
  // whichever event comes first.
  if (_guideStatus == GuideStatus::Running) {
    SuggestFailure();
  }
}

void GuideStep_HintMediatorUI::OnResearchTreeClick(const ResearchTreeClickEvent& click) {
  if (click.treePos == ConfigRefer::ResearchMainConfig().GetResearchTreePosition(s_target_type)) {
    MarkComplete();
  }
}

void GuideStep_HintMediatorUI::OnExecute() {
  constexpr float SettlingTime = 0.1f;
  if (_guideStatus == GuideStatus::Initialize) {
    const auto target = FindTarget(uiMediatorName, uiButtonName);
    // Without a target the status stays Initialize, and the next frame looks again.
    if (!target) {
      return;
    }
    // A hidden target gets no finger, yet the step goes on to Running and waits for the press. A
    // visible one with a disabled button fails the step.
    if (target->ActiveInHierarchy()) {
      const auto* button = target->GetInChildren<engine::Button>(true);
      if (button != nullptr && !button->IsEnabled()) {
        MarkFailure();
        return;
      }
      PointLater(target, SettlingTime);
    }
    _guideStatus = GuideStatus::Running;
  }
  if (suggestFailure) {
    MarkFailure();
  }
}

// A button of the main screen.

void GuideStep_HintSceneUI::OnEnter() {
  GuideStep::OnEnter();
  _listeners.Event<SpecialButtonClickEvent>([this](const SpecialButtonClickEvent& click) {
    if (click.uiMediatorName == uiMediatorName && click.uiButtonName == uiButtonName) {
      MarkComplete();
    }
  });
  _listeners.Event<UIButtonClickEvent>([this] {
    // Without autoClose, other buttons neither complete nor fail this step.
    if (autoClose && _guideStatus == GuideStatus::Running) {
      MarkComplete();
    }
  });
}

void GuideStep_HintSceneUI::OnExecute() {
  if (_guideStatus != GuideStatus::Initialize) {
    return;
  }
  if (const auto target = UIManager::Instance().FindGameObject(uiMediatorName, uiButtonName)) {
    Guide().AttachHudHint(*target, mode);
    _guideStatus = GuideStatus::Running;
  }
}

// The beasts' windows. They slide in, which takes them longer.

namespace {
constexpr float BeastWindowSettlingTime = 0.5f;
}

void GuideStep_HintBeastMainLevelUI::OnEnter() {
  GuideStep::OnEnter();
  if (uiMediatorName.empty()) {
    MarkFailure();
    return;
  }
  _listeners.Event<UIButtonClickEvent>([this] { MarkComplete(); });
}

void GuideStep_HintBeastMainLevelUI::OnExecute() {
  const auto target = _guideStatus == GuideStatus::Initialize ? FindTarget(uiMediatorName, uiButtonName)
                                                              : Ref<engine::SceneObject>();
  if (!target) {
    return;
  }
  // Unlike in GuideStep_HintMediatorUI, a target that is found but hidden fails the step at once.
  if (!target->ActiveInHierarchy()) {
    MarkFailure();
    return;
  }
  PointLater(target, BeastWindowSettlingTime);
  _guideStatus = GuideStatus::Running;
}

void GuideStep_HintBeastMainRankUI::OnEnter() {
  GuideStep::OnEnter();
  const std::string beast = uiMediatorName.empty() ? "" : NearestBeast();
  if (beast.empty()) {
    MarkFailure();
    return;
  }
  Guide().TargetType = beast;  // the window turns to its card and hands that over
  _listeners.Event<SpecialButtonClickEvent>([this](const SpecialButtonClickEvent& click) {
    // No button name is compared, so each special button of this window completes the step.
    if (click.uiMediatorName == uiMediatorName) {
      MarkComplete();
    }
  });
}

void GuideStep_HintBeastMainRankUI::OnExecute() {
  if (_guideStatus == GuideStatus::Initialize && Guide().CacheTarget) {
    PointLater(Guide().CacheTarget, BeastWindowSettlingTime);
    _guideStatus = GuideStatus::Running;
  }
}

std::string GuideStep_HintBeastMainRankUI::NearestBeast() const {
  const BeastConfigCell* nearest = nullptr;
  int32_t least = std::numeric_limits<int32_t>::max();
  const int64_t player = ModuleRefer::PlayerModule().Uid();
  for (const auto& beast : DBRefer::BeastDatabase().All([player](const BeastDatabaseCell& row) {
         return row.uid == player && row.is_unlock != 0;  // the others can only be summoned
       })) {
    const std::optional<int32_t> stage = StageOf(*beast);
    // A missing stage becomes distance 0, which the test below leaves out together with beasts
    // exactly at the level. For level 5 and stages 3, 5 and 6 the distances are 2, 0 and 1, so the
    // last wins. On a tie the row met first stays.
    const int32_t distance = stage ? std::abs(*stage - level) : 0;
    if (distance > 0 && distance < least) {
      least = distance;
      nearest = ConfigRefer::BeastConfig().Find(static_cast<int32_t>(beast->i_beast));
    }
  }
  return nearest == nullptr ? "" : nearest->Id;
}

std::optional<int32_t> GuideStep_HintBeastMainRankUI::StageOf(const BeastDatabaseCell& beast) const {
  return beast.rank;
}

std::optional<int32_t> GuideStep_HintBeastMainStarUI::StageOf(const BeastDatabaseCell& beast) const {
  const auto* star =
      ConfigRefer::BeastStarConfig().GetByInternalIdAndStar(static_cast<int32_t>(beast.i_beast), beast.star);
  // Without a star row there is no stage, so NearestBeast passes the beast over.
  return star == nullptr ? std::nullopt : std::optional(star->EvolveTime);
}
