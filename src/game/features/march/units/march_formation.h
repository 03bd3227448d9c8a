// MarchFormation: the object that stands for a march on the map. A tap on it opens the march's circle menu.
#pragma once

#include <vector>

#include "framework/core/brim_object.h"
#include "framework/core/listeners.h"
#include "game/features/kingdom/map_event_trigger.h"
#include "game/features/march/parameters.h"

class March;
class SceneUIButtonComponentData;

class MarchFormation : public BrimObject, public IMapEventReceiver {
 public:
  using Buttons = std::vector<std::shared_ptr<SceneUIButtonComponentData>>;

  /// The march outlives the formation's Release.
  void Initialize(March& march);
  void Release() override;
  /// In every frame of a walk. Most marches are far away, so a formation has figures only while it is near
  /// the view.
  virtual void Update();
  bool HasFigures() const { return _isFilled; }

  /// Opens the menu, or closes it.
  void OnTap() override;
  /// What the player may do with a march.
  static Buttons GetButtonList(const MarchRow& march);

  void Attach(engine::Transform* parent);
  void Show() { SetShown(true); }
  void Hide() { SetShown(false); }
  void SetPosition(engine::Vector3 position);
  engine::Vector3 GetPosition() const { return _position; }
  /// Of what the player sees of it: there its menu hangs, and the view follows.
  engine::Vector3 GetMiddle() const { return _position + _middle; }
  engine::Transform* RootTransform() const { return _rootNode ? &_rootNode->Place() : nullptr; }

 protected:
  /// Fills the root. It runs again whenever the frame rate drops.
  virtual void OnMarchFormationRootCreated() = 0;
  virtual void ReleaseFigures() = 0;
  /// It is seen from its position to this place, and takes taps there.
  void ReachTo(engine::Vector3 end);

  March* _march = nullptr;
  Listeners _listeners{this};

 private:
  class Menu;

  void SetShown(bool isShown);
  void SetFilled(bool isFilled);
  bool IsNearView() const;

  Ref<engine::SceneObject> _rootNode;
  engine::Vector3 _position{0};
  engine::Vector3 _rootPosition{0};
  Ref<engine::Transform> _touch;  // takes the taps
  engine::Vector3 _middle{0};     // from its position
  std::shared_ptr<Menu> _touchCircleParam;  // while the menu is open
  int _runtimeId = 0;
  bool _isFilled = false;
};
