// How the fighters, buffs, effects and skills of the dungeon look and sound. The client ships these rows as
// text assets; the server knows nothing of them.
#pragma once

#include <string>
#include <vector>

#include "base/ordered_map.h"
#include "framework/core/singleton.h"

class Json;

/// A fighter's model.
struct LocalDungeonBeastData {
  std::string beast_id;  // the Id of the beast or monster
  float scale = 0;       // half of it is the radius of the body
  std::string death_sfx;

  void ReadJson(const Json& token);
};

struct LocalDungeonBuffData {
  std::string buff_id;
  std::string point;     // where the effect hangs on the owner
  float scale = 0;       // above 0: the size of the owner, and of the effect, while the buff lasts
  int32_t material = 0;  // above 0: the owner's skin shines
  std::string prefab;

  void ReadJson(const Json& token);
};

struct LocalDungeonEffectData {
  std::string effect_id;
  std::string monster_id;  // whose effects look like this, or ALL
  int32_t root = 0;        // below 1 the effect goes with the attach point, otherwise it stays in the scene
  int32_t attach_position =
      0;                       // below 1 it starts at the origin of its parent, otherwise at the attach point
  int32_t attch_rotation = 0;  // likewise
  int32_t is_hit = 0;
  int32_t is_shock = 0;  // above 0 the view shakes
  /// Not 0: the summoned come somewhere around the target, otherwise to the source.
  int32_t summon_position = 0;
  std::string point;
  std::string prefab;
  std::string sfx;

  void ReadJson(const Json& token);
};

/// What an attacker does for a row of the squad's targets.
struct LocalDungeonTargetData {
  std::string target_id;
  std::string monster_id;   // whose skills look like this, or ALL
  std::string action_json;  // the animation's record
  int32_t direction = 0;
  std::string start_point;
  std::string target_point;
  int32_t move_target = 0;
  std::string prefab;      // the projectile; empty for none
  int32_t type = 0;        // of the projectile: 0 and 1 a line, 2 a laser, 3 a parabola
  float velocity = 0;      // also of a rush
  float acceleration = 0;  // likewise
  float height = 0;        // to which a parabola rises
  float duration = 0;      // seconds that a laser lasts
  std::string sfx;

  void ReadJson(const Json& token);
};

/// A beast's exploration skill.
struct LocalDungeonSKillData {
  std::string monster_id;  // the Id of the beast
  int32_t root = 0;  // below 1 the effect hangs on the beast, otherwise it stands in the middle of the room
  std::string prefab;
  int32_t is_attack = 0;  // from 1 on the monsters of the room play `hit_action` after `hit_delay` seconds
  float hit_delay = 0;
  std::string hit_action;

  void ReadJson(const Json& token);
};

namespace LocalDungeonData {
inline constexpr const char* ALL = "all";  // a row that holds for every fighter
}

// A file that can't be read, or is empty, leaves the rows of the first two and of the skills as they were. Of
// two rows with one key the later one holds.

class LocalDungeonBeastDataManager : public Singleton<LocalDungeonBeastDataManager> {
 public:
  static constexpr const char* PATH = "dungeon_beast";

  void LoadConfigs();
  const LocalDungeonBeastData* GetData(const std::string& id) const { return _cache.Find(id); }

 private:
  OrderedMap<std::string, LocalDungeonBeastData> _cache;
};

class LocalDungeonBuffDataManager : public Singleton<LocalDungeonBuffDataManager> {
 public:
  static constexpr const char* PATH = "dungeon_buff";

  void LoadConfigs();
  const LocalDungeonBuffData* GetData(const std::string& id) const { return _cache.Find(id); }

 private:
  OrderedMap<std::string, LocalDungeonBuffData> _cache;
};

class LocalDungeonEffectDataManager : public Singleton<LocalDungeonEffectDataManager> {
 public:
  static constexpr const char* PATH = "dungeon_effect";

  void LoadConfigs();
  /// The rows that hold for a fighter, by effect.
  OrderedMap<std::string, LocalDungeonEffectData> GetData(const std::string& monster_id) const;

 private:
  std::vector<LocalDungeonEffectData> _cache;
};

class LocalDungeonTargetDataManager : public Singleton<LocalDungeonTargetDataManager> {
 public:
  static constexpr const char* PATH = "dungeon_target";

  void LoadConfigs();
  /// The rows that hold for a fighter, by target.
  OrderedMap<std::string, LocalDungeonTargetData> GetData(const std::string& monster_id) const;

 private:
  std::vector<LocalDungeonTargetData> _cache;
};

class LocalDungeonSkillDataManager : public Singleton<LocalDungeonSkillDataManager> {
 public:
  static constexpr const char* PATH = "dungeon_skill";

  void LoadConfigs();
  const LocalDungeonSKillData* GetDungeonSKillData(int32_t i_beast) const { return _cache.Find(i_beast); }

 private:
  OrderedMap<int32_t, LocalDungeonSKillData> _cache;  // by the beast's internal id
};

/// Reads all five files again.
void LoadLocalDungeonData();
