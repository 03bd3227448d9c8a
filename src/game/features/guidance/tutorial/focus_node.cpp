// The hand's place, and the way of the city's view.
#include "game/features/guidance/tutorial/focus_node.h"

#include <algorithm>

#include "engine/camera/camera.h"
#include "engine/scene/transform.h"
#include "framework/ui/ui_manager.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/features/city/city_camera.h"
#include "game/features/city/city_scene.h"
#include "game/features/city/city_utils.h"
#include "game/features/city/interactive_trigger.h"
#include "game/features/guidance/tutorial/newbie_module.h"

// Leads the player's eye and tap to one target. FocusNode listens for the tap, turns the layout
// into a highlight and counts how long the target has been missing. CityFocusNode builds on it:
// Update searches until the target stands in the city, MoveCamera turns the view to it, and
// OnCameraEnd shows the hand. The tap comes back as an event and goes to the target's
// InteractiveTrigger. If the target goes or the player leaves the city, the hand is withdrawn and
// the search starts over.
void FocusNode::OnStart() {
  _finish = false;
  _passTime = 0;
  BlockOtherTaps(false);
  Listen().Event(EventConstant::TUTORIAL_CLICK, [this] { OnTutorialClick(); });
}

const OperationData& FocusNode::Layout() const {
  // Static, because the function returns a reference that must outlive the call.
  static const OperationData none;
  return Data->operationData ? *Data->operationData : none;
}

NewbieEvent FocusNode::LayoutLook() const {
  NewbieEvent look(Data);
  look.enable = true;
  look.triggerSize = Layout().AdditiveSize;
  look.maskSzie = Layout().maskSize;
  look.handDir = Layout().handDir;
  return look;
}

void FocusNode::Highlight(const engine::Camera& camera, engine::Vector3 place, NewbieEvent look) const {
  const auto uiCamera = UIManager::Instance().UICamera();
  if (uiCamera) {
    // Scene and windows have different cameras, so the place goes through the viewport, which both
    // share: the middle of one view becomes the middle of the other.
    look.triggerWorldPos = uiCamera->ViewportToWorld(camera.WorldToViewport(place));
    look.triggerWorldPos.z = 0;
    RaiseEvent(look);
  }
}

void FocusNode::GiveUpAfterTimeout(float delta) {
  // Counts the missing time of the whole node and isn't set back when the target appears: with a
  // limit of 10, absences of 6 and 5 seconds together give the step up. A limit of 0 waits without
  // end.
  _passTime += delta;
  if (const double limit = Data->baseData.timeout; limit > 0 && _passTime > limit) {
    ModuleRefer::NewbieModule().SkipTutorialStep(Data->baseData.id);
  }
}

void FocusNode::BlockOtherTaps(bool isFound) {
  if (ModuleRefer::NewbieModule().CurrentSequence() != NewbieModule::SequenceDefault) {
    RaiseEvent(EnableMask(isFound));
  }
}

/// The city is kept while the player is elsewhere: nothing in it can be tapped then.
void CityFocusNode::Update(float delta) {
  const auto isThere = [this] {
    return _target && _target->ActiveInHierarchy() && CityUtils::IsPlayerInCity();
  };
  if (isThere() || _finish) {
    return;
  }
  // The flag is cleared as it is read, so the hand is taken away once per loss and not again in
  // each frame of the search.
  if (std::exchange(_isFound, false)) {
    RaiseEvent(NewbieEvent(Data));  // takes the hand away
    BlockOtherTaps(false);
  }
  _target = CityUtils::IsPlayerInCity() ? FindTarget() : nullptr;
  // Asked again because FindTarget may return an object that is there but inactive; that still
  // counts as missing.
  if (isThere()) {
    _isFound = true;
    UIManager::Instance().CloseAll(UIMediatorType::Dialog | UIMediatorType::Popup);  // they would cover it
    BlockOtherTaps(true);
    MoveCamera();
  } else {
    GiveUpAfterTimeout(delta);
  }
}

void CityFocusNode::MoveCamera() {
  CityCamera* camera = SceneRefer::CityScene()->CityCamera();
  if (camera == nullptr || camera->EngineCamera() == nullptr) {
    // Without a camera there is no way to travel, so the end is reached at once; OnCameraEnd
    // checks for itself what it needs.
    OnCameraEnd();
    return;
  }
  // The data give milliseconds, and the camera's own focusTime is the least: with focusTime 0.5, a
  // time of 2000 gives 2 seconds and a time of 0 gives 0.5.
  const float seconds = std::max(camera->focusTime, static_cast<float>(Data->baseData.time / 1000));
  if (Zoom() > 0) {
    _zoom = engine::TweenTo(
        camera, [camera] { return camera->Size(); }, [camera](float size) { camera->SetSize(size); }, Zoom(),
        seconds);
  }
  // The view leans, so the camera goes as far as the place in the middle of the screen does.
  const engine::Vector3 now = camera->GetLookAtPosition();
  const engine::Vector3 target = _target->Place().Position() + PlaceOfView();
  const engine::Vector3 way = camera->GetCorrectPos({target.x, target.y, now.z}) - now;
  engine::Transform& place = camera->EngineCamera()->Place();
  _move = engine::TweenPosition(place, place.Position() + way, seconds)
              .SetEase(engine::Ease::OutExpo)
              .OnComplete(Weakly(this, &CityFocusNode::OnCameraEnd));
}

engine::Vector3 CityFocusNode::PlaceOfHand() const {
  // param2 holds the offset as JSON, such as {"x":1,"y":0,"z":2}.
  const Json offset = Json::Parse(Data->baseData.param2);
  return {offset["x"].AsDouble(), offset["y"].AsDouble(), offset["z"].AsDouble()};
}

void CityFocusNode::OnCameraEnd() {
  const CityScene* city = SceneRefer::CityScene();
  // Time has passed since the move began: the target may be gone, the city left or the tap already
  // made, and then no hand may appear.
  if (_target && city && city->EngineCamera() && !_finish) {
    Highlight(*city->EngineCamera(), _target->Place().Position() + PlaceOfHand(), Look());
  }
}

void CityFocusNode::OnTutorialClick() {
  if (_target) {
    TapTarget(*_target);
  }
}

bool CityFocusNode::TapTarget(engine::SceneObject& target) {
  auto* trigger = target.GetInChildren<InteractiveTrigger>();
  if (trigger == nullptr) {
    return false;
  }
  // Set before the click, which may change or remove the target; Update then returns early and
  // doesn't search again.
  _finish = true;
  trigger->SimulateClick();
  return true;
}
