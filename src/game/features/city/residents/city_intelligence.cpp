// The courier's coming and going.
#include "game/features/city/residents/city_intelligence.h"

#include <utility>

#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"
#include "game/base/battle_constant.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/features/city/interactive_trigger.h"
#include "game/features/city/residents/city_formation.h"
#include "game/features/map_actions/intelligence/intelligence_module.h"
#include "game/features/map_actions/intelligence/parameters.h"
#include "game/ui/whereabouts.h"
#include "net/requests/intelligence.h"
#include "util/localization/time_texts.h"
#include "util/mesh/u2d_text_mesh.h"
#include "util/pathfinding/graph_manager.h"
#include "util/pathfinding/way_point_graph.h"

REGISTER_COMPONENT(CityIntelligence);

void CityIntelligence::Describe(engine::ComponentDescription<CityIntelligence>& type) {
  using Self = CityIntelligence;
  type.Field("origionTag", &Self::_origionTag);
  type.Field("rowDirectionTag", &Self::_rowDirectionTag);
  type.Field("columnDirectionTag", &Self::_columnDirectionTag);
  type.Field("enterPoint", &Self::_enterPoint);
  type.Field("endPoint", &Self::_endPoint);
  type.Field("startPoint", &Self::_startPoint);
  type.Field("graph", &Self::_graph);
  type.Field("timerRoot", &Self::_timerRoot);
  type.Field("timerText", &Self::_timerText);
  type.Field("bubble", &Self::_bubble);
  type.Field("buildingTrigger", &Self::_buildingTrigger);
}

void CityIntelligence::Show() {
  // Comes first, because the ride below needs the formation that it makes.
  InitOnce();
  Tick();
  // The event for a courier who was triggered earlier has passed before anyone listened here, so
  // the state is asked for once.
  if (ModuleRefer::IntelligenceModule().Triggered()) {
    PlayEnterMovie();
  } else {
    _timerRoot->SetActive(true);
  }
  _listeners.Event(EventConstant::TRIGGER_INTELLIGENCE, &CityIntelligence::PlayEnterMovie);
  _listeners.Event(EventConstant::COLLECT_INTELLIGENCE, &CityIntelligence::PlayExitMovie);
  _listeners.Answer<IntelligenceGetInfoParameter>(&CityIntelligence::OnParcelAnswered);
  _listeners.EverySecond(&CityIntelligence::Tick);
}

// The formation and the bubble's view are kept for the next Show.
void CityIntelligence::Hide() {
  HideBubble();
  _listeners.End();
}

void CityIntelligence::Release() {
  // Taking the pointer out lets a second Release do nothing, and a later PlayEnterMovie makes a
  // new view.
  if (const auto bubble = std::exchange(_bubbleView, nullptr)) {
    bubble->Release();
  }
}

void CityIntelligence::InitOnce() {
  // The formation marks that the setup is done. If its template gave none, every Show tries again,
  // and until then the courier does not ride.
  if (_spy) {
    return;
  }
  if (engine::SceneObject* spy =
          GameObjectCreateHelper::CreateTemplateGameObject(CityFormation::TEMPLATE, &Place())) {
    _spy = spy->Get<CityFormation>();
    // Hidden until the first Ride switches it on.
    spy->SetActive(false);
  }
  InteractiveTrigger::SetReceiver(_bubble.Get(), *this);
  _buildingTrigger->SetReceiver(*this);
}

engine::Transform* CityIntelligence::Spy() const {
  return _spy ? &_spy->Place() : nullptr;
}

void CityIntelligence::Tick() {
  // Timer and bubble are read afresh every second. This _bubble is an object of the scene, apart
  // from _bubbleView, which hangs on the courier and is shown by his arrival.
  const IntelligenceModule& intelligence = ModuleRefer::IntelligenceModule();
  _timerText->SetText(Utils::FormatSimpleTime(intelligence.LeftTime()));
  _bubble->SetActive(intelligence.NeedShowBubble());
}

void CityIntelligence::PlayEnterMovie() {
  if (!_spy) {
    return;
  }
  _timerRoot->SetActive(false);
  Ride(_enterPoint->Position(), _endPoint->Position(), true);
  // Made at the first arrival and used again for later ones, since it is attached to the
  // formation, which stays the same.
  if (!_bubbleView) {
    _bubbleView = std::make_shared<CityBubbleView>();
    _bubbleView->Create({.attach = Spy(),
                         .icon = "sp_icon_express_package",
                         .bubbleScale = 1.2f,
                         .offset = {0, -86, 0},
                         .Delegate = this});
  }
  _bubbleView->Show();
}

void CityIntelligence::PlayExitMovie() {
  _timerRoot->SetActive(true);
  if (_spy) {
    // Sets out from wherever he is now, so he can also be sent away in the middle of his arrival.
    Ride(Spy()->Position(), _startPoint->Position(), false);
  }
  HideBubble();
}

// Builds the block anew for every ride, because leader and riders change places along the row
// direction. Coming, the leader stands at row 0 and the two riders at -50, half the lead; leaving,
// it is the other way round. Across, the riders stand at -25 and 25 moved by the pivot of -15, so
// at -40 and 10.
void CityIntelligence::Ride(engine::Vector3 from, engine::Vector3 to, bool isArriving) {
  constexpr float lead = 100;
  const FormationGrid leader{.formationHeight = isArriving ? 0 : lead};
  const FormationGrid riders{
      .maxColumn = 2, .formationWidth = 50, .formationHeight = isArriving ? lead : 0, .columnPivot = -15};
  const engine::Vector3 columnDirection = GroundDirection(*_origionTag, *_columnDirectionTag);
  const engine::Vector3 rowDirection = GroundDirection(*_origionTag, *_rowDirectionTag);
  _spy->Object().SetActive(true);
  // Set before StartMoving, which already reports the first position.
  _spy->OnPositionChanged = To<&CityIntelligence::OnPositionChanged>(this);
  // Without this the soldiers of the last ride would walk along with the new ones.
  _spy->DeleteFormation();
  for (const FormationGrid& grid : {leader, riders}) {
    _spy->GenerateFormation("Soldierraptor", UNIT_SCALE, grid.Places(columnDirection, rowDirection),
                            SoldierActionConstant::Run);
  }
  // The end is set here because the formation stops short of the last point. As disabling the
  // formation also runs this, a ride that is cut off still ends at its goal. The reference is
  // checked, for the formation may be gone by then.
  _spy->StartMoving(GraphManager::Search(_graph.Get(), from, to), [spy = _spy, to] {
    if (spy) {
      spy->StopMovie();
      spy->SetPosition(to);
    }
  });
}

void CityIntelligence::HideBubble() {
  if (_bubbleView) {
    _bubbleView->Hide();
  }
}

void CityIntelligence::OnClick(engine::SceneObject&) {
  // A tap on the building or the scene's bubble arrives here, and does nothing while no
  // intelligence is active.
  if (IntelligenceModule::IsIntelligenceActive()) {
    Open<IntelligenceMapListUIMediator>();
  }
}

void CityIntelligence::OnClickBubble(engine::SceneObject&) {
  // Remembers where the player is at the tap, as the answer comes later and should not open a
  // window over another place.
  const auto showParcel = [here = Whereabouts()](int32_t itemId, int32_t count) {
    if (here.IsSame()) {  // nor has a second tap opened it
      Open<IntelligenceCollectUIMediator>({.itemId = itemId, .count = count});
    }
  };
  // Locked only if a request went out, since it is the answer that unlocks the bubble again, in
  // OnParcelAnswered.
  if (ModuleRefer::IntelligenceModule().GetInfo({}, showParcel) == ServiceResult::Sent) {
    _bubbleView->ShowLocker();
  }
}

void CityIntelligence::OnParcelAnswered() {
  // The listener hears these answers whether or not the courier has ever arrived, so there may be
  // no view yet.
  if (_bubbleView) {
    _bubbleView->HideLocker();
  }
}
