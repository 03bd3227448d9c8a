// DungeonMediator: the hub of a dungeon floor. It turns taps and drags into moves of the squad, answers what
// happens in the rooms, and lets others reach the floor's parts.
#pragma once

#include <array>
#include <deque>

#include "engine/physics/raycast.h"
#include "framework/core/gestures/gesture_manager.h"
#include "framework/core/listeners.h"
#include "framework/core/mediator_manager.h"
#include "framework/core/ticker.h"
#include "game/features/dungeon/exploration/beast_dungeon_camera.h"
#include "game/features/dungeon/fog/fog_of_war.h"

class BeastDungeonEnterTriggerEvent;
class BeastDungeonGoNextFloorEvent;
class BeastDungeonOpenChestEvent;
class BeastDungeonScene;
class BeastDungeonTriggerGearEvent;
class CutSceneManager;
class DungeonAvatar;
class DungeonCruiseController;
class DungeonElementTreasure;
class DungeonGrid;
class DungeonSkillManager;

/// Marks the ground: a tap on it shows an effect.
class BeastDungeonMarker : public engine::Component {};

class DungeonMediator : public BrimObject, public GestureListener, public IMediator, public ITicker {
 public:
  static constexpr const char* NAME = "DungeonMediator";

  explicit DungeonMediator(BeastDungeonScene& scene);

  void Initialize(std::shared_ptr<::DungeonGrid> grid, std::shared_ptr<FogOfWar> fogOfWar,
                  engine::Transform& root);
  void AddDragon(DungeonAvatar& avatar, int32_t i_beast);

  ::BeastDungeonCamera& BeastDungeonCamera() const { return *_dungeonCamera; }
  ::DungeonCruiseController& DungeonCruiseController() const { return *_cruiseController; }
  ::DungeonSkillManager& DungeonSkillManager() const { return *_dungeonSkillManager; }
  CutSceneManager& cutSceneManager() const { return *_cutSceneManager; }
  ::DungeonGrid& DungeonGrid() const { return *_grid; }
  engine::Transform& Root() const { return *_root; }

  /// Also while a fight gets ready.
  static bool IsInBattle();

  std::string Name() const override { return NAME; }
  void OnRegister() override;
  void OnRemove() override;
  void Release() override;
  void Tick(float delta) override;

  void OnClick(const TapGesture& gesture) override;
  void OnDrag(const DragGesture& gesture) override;
  engine::Vector3 GetWorldHitPoint(engine::Vector3 screenPosition) const;
  /// A tap on the map: the squad is at once in a room where it has been, and walks to any other.
  void SimulateScreenClick(engine::Vector3 worldPos);
  /// Lifts the fog of a whole room.
  void ClearFog(int32_t roomIndex);
  void DrawPaths() const;

  /// Opens what belongs to a walk's end or to an answer: at once, or when the fight that has begun meanwhile
  /// is over and what the player has opened is closed.
  void WhenFree(Delegate<void()> deed);
  bool IsAnythingWaiting() const { return !_waiting.empty(); }

 private:
  static bool IsViewFree();
  void HandleSeccsessionMove(engine::Vector3 screenPosition);
  void ShowTapEffect(engine::Vector3 place) const;
  void OnEnterRoom(const BeastDungeonEnterTriggerEvent& event);
  void OnOpenChest(const BeastDungeonOpenChestEvent& event);
  void SetChestActive(const std::shared_ptr<DungeonElementTreasure>& chest, bool isActive);
  void OnTriggerGear(const BeastDungeonTriggerGearEvent& event);
  void OpenTreasureRoom(int32_t sourceRoom, int32_t targetRoom);
  void OnGoNextFloor(const BeastDungeonGoNextFloorEvent& event);
  void AskForNextFloor(int32_t room);
  void GoNextFloor();
  void OnSkillStart();
  void OnRoomChanged(const Json& payload);

  std::shared_ptr<::DungeonGrid> _grid;
  std::shared_ptr<FogOfWar> _fogOfWar;
  Ref<engine::Transform> _root;
  BeastDungeonScene* _scene;  // owns this
  Ref<::BeastDungeonCamera> _dungeonCamera;
  std::shared_ptr<::DungeonCruiseController> _cruiseController;
  std::shared_ptr<::DungeonSkillManager> _dungeonSkillManager;
  std::shared_ptr<CutSceneManager> _cutSceneManager;
  std::array<engine::RaycastHit, 10> _raycastHits;
  float _lastDragTime = 0;
  std::deque<Delegate<void()>> _waiting;
  Listeners _listeners{this};
};
