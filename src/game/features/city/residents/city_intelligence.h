// CityIntelligence: the intelligence station. It counts down to the next courier, who then rides in with a
// parcel, and it shows a bubble while the player has a treasure map to dig.
#pragma once

#include <memory>

#include "framework/core/brim_behaviour.h"
#include "framework/core/listeners.h"
#include "framework/core/scene_contracts.h"
#include "game/features/city/overlays/city_bubble_view.h"
#include "game/ui/scene/scene_ui_mediator.h"

class CityFormation;
class InteractiveTrigger;
class U2DTextMesh;
class WayPointGraph;

class CityIntelligence : public BrimBehaviour,
                         public IDisplayable,
                         public IInteractiveableReceiver,
                         public ICityBubbleView {
 public:
  void Show() override;
  void Hide() override;
  void Release() override;
  /// Where the courier is; null before the station was first shown.
  engine::Transform* Spy() const;
  /// For an icon over the courier: its place is wherever he is.
  const std::shared_ptr<CityHeadUIMediator::CityHeadUIParameter>& CollectHeadParam() const {
    return _collectHeadParam;
  }

  /// The building, or the bubble of the treasure maps.
  void OnClick(engine::SceneObject& go) override;
  /// The courier's parcel.
  void OnClickBubble(engine::SceneObject& go) override;

  static void Describe(engine::ComponentDescription<CityIntelligence>& type);

 private:
  static constexpr float UNIT_SCALE = 28;

  void InitOnce();
  void Tick();
  void PlayEnterMovie();
  void PlayExitMovie();
  /// The leader and his two riders; one of the two rows rides ahead.
  void Ride(engine::Vector3 from, engine::Vector3 to, bool isArriving);
  void OnPositionChanged(engine::Vector3 position) { _collectHeadParam->mountPoint = position; }
  void OnParcelAnswered();
  void HideBubble();

  Listeners _listeners{this};

  // From the template.
  Ref<engine::Transform> _origionTag;
  Ref<engine::Transform> _rowDirectionTag;
  Ref<engine::Transform> _columnDirectionTag;
  Ref<engine::Transform> _enterPoint;  // where the courier comes from,
  Ref<engine::Transform> _endPoint;    // waits,
  Ref<engine::Transform> _startPoint;  // and leaves to
  Ref<WayPointGraph> _graph;
  Ref<engine::SceneObject> _timerRoot;
  Ref<U2DTextMesh> _timerText;
  Ref<engine::SceneObject> _bubble;
  Ref<InteractiveTrigger> _buildingTrigger;

  std::shared_ptr<CityHeadUIMediator::CityHeadUIParameter> _collectHeadParam =
      std::make_shared<CityHeadUIMediator::CityHeadUIParameter>();
  Ref<CityFormation> _spy;
  std::shared_ptr<CityBubbleView> _bubbleView;  // the parcel
};
