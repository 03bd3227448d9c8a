// KingdomScene: the map of kingdoms as a scene, with the cities, monsters, resources and buildings on it.
//
// It loads the map's root once and keeps it while the player is elsewhere, unless it is told to let go.
#pragma once

#include <memory>

#include "base/ref.h"
#include "framework/assets/game_object_create_helper.h"
#include "framework/core/scene_contracts.h"
#include "framework/core/scene_manager.h"
#include "framework/core/state_machine.h"
#include "game/base/map_scene.h"
#include "util/coordinate.h"

class GridMapSystem;
class KingdomCamera;
class KingdomMediator;
class MarchSystem;
class StaticTerrainCollection;

class KingdomScene : public BrimObject, public IScene, public ICamera, public IMapScene {
 public:
  // Its states.
  class KingdomAwakeState;    // loads the root
  class KingdomEnableState;   // runs the map
  class KingdomDisableState;  // hides it
  class KingdomDestroyState;  // and throws it away
  class KingdomIdleState;

  KingdomScene();
  ~KingdomScene() override;

  /// `para` false leaves the view where it was; otherwise it goes to the player's city.
  void EnterScene(const std::any& para) override;
  /// `para` true keeps the map in memory.
  void ExitScene(const std::any& para) override;
  void SetVisible(bool visible) override;
  bool Visible() const override;
  void Reset() override;
  void Tick(float delta) override;
  void Release() override {}
  bool IsReady() const { return _ready; }

  engine::Camera* EngineCamera() const override;
  void LookAt(engine::Vector3 position) override;
  ::KingdomCamera* KingdomCamera() const { return _camera.Get(); }
  GridMapSystem* GridMap() const { return _gridMap.get(); }
  ::MarchSystem* MarchSystem() const { return _marchSystem.get(); }
  KingdomMediator& Mediator() const { return *_mediator; }
  const StaticTerrainCollection& StaticTerrains() const;

  /// The tile in the middle of the screen.
  Coordinate LookAtLocation() const;
  engine::Vector3 ViewPointOf(const Coordinate& location) const override;
  bool IsVisibleBlocksLoaded() const override;

 private:
  void StartKingdom(engine::SceneObject& root);
  void Unload();

  bool _gotoMyCity = true;
  bool _isSoft = false;  // left, but still in memory
  Ref<engine::SceneObject> _root;
  Ref<::KingdomCamera> _camera;
  std::shared_ptr<StateMachine> _stateMachine = std::make_shared<StateMachine>();
  std::shared_ptr<GridMapSystem> _gridMap;
  std::shared_ptr<::MarchSystem> _marchSystem;
  std::shared_ptr<KingdomMediator> _mediator;
  bool _ready = false;
  bool _baseTerrainLoaded = false;  // the map has run for a frame
};
