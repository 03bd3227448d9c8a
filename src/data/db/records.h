// What the JSON columns of databases hold. A record fills itself from the object that the server sends.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "base/ordered_map.h"

class Json;

/// Soldiers or resources of one kind in a hospital, and how many of them are being healed or repaired.
struct HealUnits {
  int64_t total = 0;
  int64_t healing = 0;
  void ReadJson(const Json& token);
};

/// A running city buff and the job that ends it.
struct BuffData {
  int32_t i_city_buff = 0;
  int64_t job_id = 0;
  void ReadJson(const Json& token);
};

/// What the player asked of and gave to the alliance on one day, by kind of goods.
struct AllianceUserTrade {
  std::string date;
  OrderedMap<std::string, int64_t> list;
  OrderedMap<std::string, int64_t> userRequestMap;
  OrderedMap<std::string, int64_t> userReponseMap;
  void ReadJson(const Json& token);

 private:
  void Prase();
};

struct HeroMineFloorData {
  int32_t level = 0;
  int32_t status = 0;  // 1 being unlocked, 2 unlocked
  int64_t supervisor_hero_id = 0;
  int32_t i_hero_mine_skill = 0;
  int64_t skill_cd = 0;
  int64_t skill_end_time = 0;
  double excavate_speed = 0;
  double transport_speed = 0;
  double gather_speed = 0;
  int64_t unlock_end_time = 0;
  OrderedMap<std::string, int32_t> benefits;
  void ReadJson(const Json& token);
};

struct HeroMineData {
  int64_t gather_finish_time = 0;
  int64_t resource_amt = 0;
  int32_t gather_speed = 0;  // an hour
  int64_t manager_hero_id = 0;
  OrderedMap<std::string, double> benefits;
  OrderedMap<int32_t, HeroMineFloorData> floor_list;  // from 1
  void ReadJson(const Json& token);
};

struct HeroMineDBData {
  int64_t last_collect_time = 0;
  OrderedMap<int32_t, HeroMineData> mine_list;  // from 1
  void ReadJson(const Json& token);
};

/// A fighter of the beast dungeon: one of the player's beasts or a monster.
struct DungeonActorData {
  int32_t i_beast = 0;
  int32_t i_monster = 0;
  int64_t hp = 0;
  int64_t max_hp = 0;
  double attack = 0;
  std::vector<int32_t> skill;
  int32_t actorId = 0;
  void ReadJson(const Json& token);
};

/// An exploration skill of a beast in the dungeon.
struct ExploreSkillInfo {
  int32_t skill_id = 0;
  int32_t charge = 0;
  int32_t duration = 0;
  int32_t timestamp = 0;
  void ReadJson(const Json& token);
};

/// The compensation for lost troops that a player is working on.
struct WoundedTask {
  int64_t end_time = 0;
  std::vector<int32_t> step;
  int64_t need_init = 0;
  void ReadJson(const Json& token);
};

struct TimerQuestProperty {
  int64_t start = 0;
  int64_t end = 0;
  int32_t i_reward_id = 0;
  float reward_ratio = 0;
  std::string param;
  void ReadJson(const Json& token);
};

struct SavingPot {
  std::string date;
  int64_t refresh_time = 0;
  int64_t score = 0;
  int64_t claim_num = 0;
  int32_t is_full = 0;
  int32_t cd_time = 0;
  void ReadJson(const Json& token);
};

/// The points of daily activity of one day, and the chests taken for them.
struct DailyPoint {
  int64_t date = 0;  // seconds since 1970
  int32_t point = 0;
  std::vector<int32_t> chest;
  void ReadJson(const Json& token);
};

/// How often the player dug on one day.
struct DigMonster {
  int64_t date = 0;  // seconds since 1970
  int32_t count = 0;

  int64_t digTime() const { return date; }
  /// Whether the day is over, by the server's clock: the count is then 0 again.
  bool IsYesterday() const;
  void ReadJson(const Json& token);
};

/// The speed-ups that the player earned with alliance tasks.
struct AllianceSpeedUP {
  std::string date;
  int64_t score = 0;
  int32_t charge_id = 0;
  int32_t settlement_num = 0;
  int32_t receive_building = 0;
  int32_t receive_research = 0;
  void ReadJson(const Json& token);
};
