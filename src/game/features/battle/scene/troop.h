// Troop: the soldiers of one class on one side, standing in rows and columns.
#pragma once

#include <string>
#include <vector>

#include "engine/math/shapes.h"
#include "game/features/battle/ai/group_ai.h"

class BaseTroopAI;

class Troop : public BrimBehaviour {
 public:
  Ref<BaseScene> InScene;
  int32_t Column = 1;           // soldiers in a row; it narrows when fewer are left
  int32_t SoldierDistance = 1;  // in cells
  bool HasKilledBySoldier = false;

  /// The object must have its place and rotation.
  void Init(const ActorData& soldierData, int32_t count, int32_t side);
  /// Also gives the troop its AI.
  void SpawnSoldiers();
  void Release() override;

  const ActorData& SoldierData() const { return *_soldierData; }
  /// The internal id of their class.
  int32_t SoldierID() const { return _soldierID; }
  /// 0 is the viewing player's side.
  int32_t Camp() const { return camp; }
  bool IsAttacker() const;
  bool Alive() const { return isAlive; }
  BaseTroopAI& AI() const;

  engine::Vector3 Position() const { return Place().Position(); }
  /// 1 when it faces along z, else -1.
  int32_t TroopDirection() const { return troopDirection; }
  const engine::Bounds& AABB() const { return aabb; }
  void UpdateAABB();
  /// The rows that it had at first.
  int32_t Row() const { return _row; }
  int32_t GetRowOffset() const { return RowsFor(GetMemberCount()) / 2; }
  int32_t GetColumnOffset() const { return Column / 2; }
  /// Where the member with that GroupID belongs.
  AICoordinate CellOfPlace(int32_t groupId) const { return CellOfPlace(groupId, GetRowOffset()); }
  engine::Vector3 GetPostionByCoord(AICoordinate coord) const;
  /// A random step on the ground, of up to `reach` along each axis.
  static engine::Vector3 RandomScatter(float reach);

  int32_t SoldierCount() const { return soldierCount; }
  int32_t GetMemberCount() const { return static_cast<int32_t>(allMembers.size()); }
  float GetMemberRatio() const {
    return static_cast<float>(GetMemberCount()) / static_cast<float>(soldierCount);
  }
  // Null when nobody is left.
  GroupAI* GetNearestMember(AICoordinate coord) const;
  GroupAI* GetRandomMember() const;

  void Move(engine::Vector3 pos) { Command(GroupCommandType::move, pos); }
  void MeleeAttack() { Command(GroupCommandType::meleeAttack, Position()); }
  void RangedAttack() { Command(GroupCommandType::rangedAttack, engine::Vector3(0)); }
  void AddRange() { Command(GroupCommandType::addRange, Position()); }
  void NormalRange() { Command(GroupCommandType::normalRange, Position()); }
  void OpenAimMode() { Command(GroupCommandType::aimMode, Position()); }
  void CloseAimMode() { Command(GroupCommandType::normalMode, Position()); }
  void Idle() { Command(GroupCommandType::idle, Position()); }
  void Escape() { Command(GroupCommandType::escape, Position()); }
  void Victory() { Command(GroupCommandType::victory, Position()); }

  void AttackAllMember(engine::Vector3 pos, const SkillData& skill, const ActorData& attacker);
  void AddBuff(int32_t buffId, engine::Vector3 center);
  /// False when nobody is left; true whether or not the chosen member dies.
  bool GodKillRandomMember(bool isSoldierKill);
  void OnMemberDead(const GroupAI& deadActor);

 private:
  int32_t RowsFor(int32_t soldiers) const { return (soldiers + Column - 1) / Column; }
  AICoordinate CellOfPlace(int32_t groupId, int32_t rowOffset) const;
  void SpawnSoldier(int32_t groupId, float scatter);
  void Command(GroupCommandType type, engine::Vector3 position);

  const ActorData* _soldierData = nullptr;
  std::vector<Ref<GroupAI>> allMembers;  // the living, in the order in which they were made
  Ref<BaseTroopAI> baseAI;
  engine::Bounds aabb;
  int32_t _soldierID = 0;
  int32_t soldierCount = 0;
  int32_t camp = 0;
  int32_t troopDirection = 1;
  int32_t _row = 0;
  bool isAlive = false;
};

/// Troops that go together, for lists that are sorted by TroopComparer.
struct TroopInfo {
  std::vector<Ref<Troop>> troops;
  int32_t priority = -1;
};

struct TroopComparer {
  bool operator()(const TroopInfo& a, const TroopInfo& b) const { return a.priority < b.priority; }
};
