// Focus nodes point the player at one thing. The tutorial's window takes the tap and tells of it; the node
// then taps the thing itself.
#pragma once

#include "base/ref.h"
#include "engine/animation/tween.h"
#include "game/base/guide_events.h"
#include "game/features/guidance/tutorial/base_node.h"
#include "game/features/guidance/tutorial/tutorial_data.h"

namespace engine {
class Camera;
class SceneObject;
}  // namespace engine

class FocusNode : public BaseNode {
 public:
  void OnStart() override;

 protected:
  /// The player has tapped where the hand points.
  virtual void OnTutorialClick() = 0;

  /// The node's layout; all 0 without one.
  const OperationData& Layout() const;
  /// Shows the hand at a place of the scene that a camera sees.
  void Highlight(const engine::Camera& camera, engine::Vector3 place, NewbieEvent look) const;
  /// A highlight with the layout's sizes.
  NewbieEvent LayoutLook() const;
  /// Gives the step up when the target has been absent for too long.
  void GiveUpAfterTimeout(float delta);
  /// While a lesson looks for its target, other taps are free: the target may never come.
  void BlockOtherTaps(bool isFound);

 private:
  float _passTime = 0;
};

/// Something that stands in the city: the view is turned to it first.
class CityFocusNode : public FocusNode {
 public:
  void Update(float delta) override;

 protected:
  /// Null as long as it is not there.
  virtual engine::SceneObject* FindTarget() = 0;
  virtual NewbieEvent Look() const { return LayoutLook(); }
  /// In relation to the target.
  virtual engine::Vector3 PlaceOfHand() const;
  virtual engine::Vector3 PlaceOfView() const { return Layout().cameraPos; }
  virtual float Zoom() const { return Layout().cameraSize; }
  /// Taps it as a finger would. False when it takes no taps.
  virtual bool TapTarget(engine::SceneObject& target);

 private:
  void OnTutorialClick() override;
  void MoveCamera();
  void OnCameraEnd();

  Ref<engine::SceneObject> _target;
  bool _isFound = false;
  engine::Tween _move;
  engine::Tween _zoom;
};
