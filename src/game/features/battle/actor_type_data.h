// The tables of the figures that fight: their kinds, skills, buffs and camera moves, and where their assets
// lie.
#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "game/features/battle/row_table.h"

enum class ActorType : int32_t { commonSoldier = 0, flyHero = 1, groundHero = 2 };

struct ActorData {
  std::string dataId;  // the Id of a unit class or a beast, or the Model of a monster
  ActorType actorType = ActorType::commonSoldier;
  std::string name;
  std::string prefab;
  float radius = 0;
  int32_t attackPriority = 0;
  float moveSpeed = 5;
  float baseSpeed = 5;        // the speed at which the run's clip looks right
  int32_t positionIndex = 0;  // the class's rank in the formation, 1 to 6
  float attackDelta = 0;      // seconds between two attacks
  float attackDelta2 = 0;     // the longest wait before a first shot
  float attackRangef = 0;
  int32_t attackRange = 0;  // the same in cells of the grid
  float scale = 0;          // of a model; flip-books have their own
  int32_t collide = 0;      // not 0: its troops stand in the way of others
  int32_t display = 0;      // a flip-book's drawing order
  std::vector<int32_t> skills;

  void CalculateRange();
  bool IsMelee() const;
  void ReadJson(const Json& token);
};

enum class SkillType : int32_t { common = 0, special = 1, beforehand = 2 };

/// Ids of 0 mean none.
struct SkillData {
  int32_t dataId = 0;
  std::string animation;
  int32_t projectileId = 0;
  int32_t attackRange = 0;  // cells around the target that are hit, too
  int32_t buffID = 0;
  int32_t buffTarget = 0;  // 0 the caster's side, 1 the other
  int32_t useChance = 0;   // percent
  int32_t attackPriorityConfigIndex = 0;
  std::string TagPoint;  // what a skill before the fight is aimed at
  float hitFly = 0;      // how far its victims are thrown
  SkillType skillType = SkillType::common;
  int32_t lineEffect = 0;
  int32_t targetEffect = 0;
  int32_t sound = 0;
  int32_t CameraFocus = 0;
  int32_t CameraPriority = 0;

  void ReadJson(const Json& token);
};

struct CameraData {
  int32_t id = 0;
  engine::Vector3 Offset{0};  // from what is looked at to the camera
  engine::Vector3 Angle{0};

  void ReadJson(const Json& token);
};

struct BattleBuffData {
  int32_t id = 0;
  std::string prefab;
  std::string material;
  float speed = 0;  // at which it spreads from its centre
  float delta = 0;  // seconds that it stays

  void ReadJson(const Json& token);
};

class ActorTypeData : public RowTable<ActorTypeData, ActorData, &ActorData::dataId> {
 public:
  ActorTypeData() : RowTable("TextAsset/_Static/Battle/ActorData") {}

  /// Null for an unknown id.
  const ActorData* GetActorData(const std::string& id) { return GetData(id); }
  /// The internal ids of unit classes in the order in which they are attacked: all of them (0), the marksmen
  /// (1) or the riders (2). Other indexes give the nearest of these lists.
  const std::vector<int32_t>& GetAttackPriority(int32_t configIndex);

 private:
  std::vector<std::vector<int32_t>> _attackPriorities;
};

class ActorSkillData : public RowTable<ActorSkillData, SkillData, &SkillData::dataId> {
 public:
  ActorSkillData() : RowTable("TextAsset/_Static/Battle/SkillData") {}

  /// The actor's skills of one type, in the order of its list. Ids without a row are left out.
  std::vector<const SkillData*> SkillsOf(const ActorData& actor, SkillType type);
};

class ActorCameraData : public RowTable<ActorCameraData, CameraData, &CameraData::id> {
 public:
  ActorCameraData() : RowTable("TextAsset/_Static/Battle/CameraParam") {}
};

class ActorBuffData : public RowTable<ActorBuffData, BattleBuffData, &BattleBuffData::id> {
 public:
  ActorBuffData() : RowTable("BattleBuff", TableLoading::UntilItHasRows) {}
};

namespace ActorResourceUtils {

inline std::string GetActorPath(const std::string& prefabName) {
  return "Prefab/Battle/_Static/Soldier/" + prefabName + "/" + prefabName;
}
inline std::string GetAnimationEventPath(const std::string& prefabName, const std::string& animationName) {
  return GetActorPath(prefabName) + "_" + animationName;
}
inline std::string GetProjectilePath(const std::string& prefabName) {
  return "Prefab/Battle/Projectile/" + prefabName;
}
inline std::string GetEffectPath(const std::string& prefabName) {
  return prefabName;
}
inline std::string GetBattleEffectPath(const std::string& prefabName) {
  return prefabName;
}
inline std::string GetBattleSoundPath(const std::string& prefabName, bool /*isStatic*/) {
  return prefabName;
}

}  // namespace ActorResourceUtils
