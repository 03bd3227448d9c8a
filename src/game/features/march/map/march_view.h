// MarchView: what a march shows on the map: its path, and the formation that walks along it by the server's
// clock.
#pragma once

#include "game/features/march/march_utils.h"
#include "game/features/march/units/march_formation.h"
#include "game/features/march/units/march_pool.h"

class March;
class MonsterAnimEvent;

class MarchView {
 public:
  /// Troops stop so far before their target.
  static constexpr float AttackDistance = 12;

  explicit MarchView(March& march) : _march(march) {}

  // These remember the row's present way as the way out, or as the way home.
  void SaveMarching();
  void SaveReturning();
  const MarchLocalCache& Marching() const { return _marching; }
  const MarchLocalCache& Returning() const { return _returning; }
  const MarchLocalCache& GetCurrentLocalCache() const;

  void CreateMarchPath();
  void DeleteMarchPath() { _path.Release(); }
  /// Its colour tells friends from foes.
  void RenewMarchPath();
  void CreateFormation();
  void DeleteFormation();
  void Release();
  MarchFormation* Formation() const { return _formation.get(); }
  bool IsAttackMoving() const { return _isAttackMoving; }

  /// Moves the formation to where the march is now.
  void Update();
  /// Most paths are far from the view, and leaving them out of the picture takes time too.
  void ShowPathInSight() const;
  void SetPosition(engine::Vector3 position);
  engine::Vector3 GetAttackPos() const;
  bool IsFightInSight() const;

  // The monster that a digging march stirs up exists on this client alone.
  void CreateBunker() const;
  void DeleteBunker() const;
  /// Of the tile at the end of the way out.
  std::vector<MonsterAnimEvent*> GetMonsterAnimEvents() const;

 private:
  std::shared_ptr<MarchFormation> MakeFormation();
  std::shared_ptr<MarchFormation> MakeTroops();
  /// None where the map has no row.
  std::shared_ptr<KingdomMapDatabaseCell> Target() const;

  March& _march;
  MarchLocalCache _marching;
  MarchLocalCache _returning;
  MarchPool _path;
  std::shared_ptr<MarchFormation> _formation;
  bool _isAttackMoving = false;
};
