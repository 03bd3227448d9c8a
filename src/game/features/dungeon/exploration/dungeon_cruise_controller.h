// DungeonCruiseController: the squad on its way through the maze, in a wedge behind its leader.
#pragma once

#include <array>
#include <optional>
#include <vector>

#include "framework/assets/game_object_create_helper.h"
#include "game/features/dungeon/exploration/cut_scene.h"
#include "game/features/dungeon/exploration/dungeon_cruise_unit.h"
#include "game/features/dungeon/fog/field_of_view.h"
#include "game/features/dungeon/fog/fog_of_war.h"

class BeastDungeonCamera;
class DungeonMediator;

class DungeonCruiseController : public Managed, public virtual IObject {
 public:
  static constexpr int32_t SightRadius = 5;  // in cells

  void Initialize(std::shared_ptr<DungeonGrid> grid, std::shared_ptr<FogOfWar> fogOfWar,
                  BeastDungeonCamera* camera);
  /// The first one leads.
  void AddCruiseUnit(DungeonAvatar& avatar, int32_t i_beast);
  bool HasBeastCreate() const { return !_avatars.empty(); }
  DungeonCruiseUnit* GetUnit(int32_t i_beast) const;
  const std::vector<std::shared_ptr<DungeonCruiseUnit>>& Units() const { return _cruiseUnits; }
  int32_t LastRoomIndex() const;
  bool IsPlayerLeader(const engine::SceneObject& go) const;

  /// Sends the squad to a place. Ignored in a fight, and during a move that can't be cancelled.
  void Move2Pos(engine::Vector3 targetPosition);
  void MoveUnit2Pos(int32_t i_beast, engine::Vector3 targetPosition);
  /// Takes the squad there at once, with a flash for each beast.
  void TransferUnits(engine::Vector3 targetPosition);
  void LookAtPos(engine::Vector3 pos);
  void StopMove();
  /// The leader's; zero without one.
  engine::Vector3 CurrentPosition() const;
  bool ExecuteCutScene(const std::optional<CutSceneParameter>& parameter);

  void OnTick(float dt);
  void UpdateFogOfWar();
  void Release() override;

  void DrawFieldOfView() const;
  void DrawAStarTraverse() const;
  void DrawPaths() const;

 private:
  void OnUnitStopped(bool isLeader);
  void Flash(Ref<DungeonAvatar> avatar, engine::Vector3 target, engine::Vector3 offset);
  void Arrive(Ref<DungeonAvatar> avatar, engine::Vector3 destination);

  /// To the side, by a unit's place in the squad; it is twice as far behind the leader.
  static constexpr std::array<float, 5> OFFSETS{0, -5, 5, -8, 8};

  std::shared_ptr<DungeonGrid> _grid;
  std::shared_ptr<FogOfWar> _fogOfWar;
  std::optional<FieldOfView> _fieldOfView;
  GameObjectCreateHelper _helper;
  std::vector<std::shared_ptr<DungeonCruiseUnit>> _cruiseUnits;
  std::vector<Ref<DungeonAvatar>> _avatars;
  WorldCoordinate _lastLocation;  // of the leader, when the fog was last lifted
  Ref<BeastDungeonCamera> _camera;
  std::optional<CutSceneParameter> _cutSceneParam;
  size_t _transferred = 0;  // beasts that have arrived since the last transfer began
};
