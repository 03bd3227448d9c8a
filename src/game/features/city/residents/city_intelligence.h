// CityIntelligence: the intelligence station. It counts down to the next courier, who then rides in with a
// parcel, and it shows a bubble while the player has a treasure map to dig.
#pragma once

#include <memory>

#include "framework/core/brim_behaviour.h"
#include "framework/core/event_manager.h"
#include "framework/core/scene_contracts.h"
#include "framework/core/ticker.h"
#include "game/features/city/overlays/city_bubble_view.h"

class CityFormation;
class InteractiveTrigger;
class ListenerSwitch;
class U2DTextMesh;
class WayPointGraph;

class CityIntelligence : public BrimBehaviour,
                         public IDisplayable,
                         public ISecondTicker,
                         public IInteractiveableReceiver,
                         public ICityBubbleView {
 public:
  void Show() override;
  void Hide() override;
  void Release() override;
  void Tick(float delta) override;
  /// Where the courier is; null before the station was first shown.
  engine::Transform* Spy() const;

  /// The building, or the bubble of the treasure maps.
  void OnClick(engine::SceneObject& go) override;
  /// The courier's parcel.
  void OnClickBubble(engine::SceneObject& go) override;
  void OnDrag(engine::SceneObject&, engine::Vector3) override {}
  void OnHover(engine::SceneObject&) override {}
  void OnMouseDown(engine::SceneObject&) override {}
  void RegisterObject(engine::SceneObject&) override {}

  static void Describe(engine::ComponentDescription<CityIntelligence>& type);

 private:
  static constexpr float UNIT_SCALE = 28;

  void InitOnce();
  void Listen(const ListenerSwitch& turn);
  void OnTriggered(const IEvent&) { PlayEnterMovie(); }
  void OnCollected(const IEvent&) { PlayExitMovie(); }
  void PlayEnterMovie();
  void PlayExitMovie();
  /// The leader and his two riders; one of the two rows rides ahead.
  void Ride(engine::Vector3 from, engine::Vector3 to, bool isArriving);
  void OnParcelKnown(int32_t itemId, int32_t count);
  void HideBubble();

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

  Ref<CityFormation> _spy;
  std::shared_ptr<CityBubbleView> _bubbleView;  // the parcel
};
