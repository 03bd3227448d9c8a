// DungeonBattleUtils: what the parts of the squad's fight share.
#pragma once

#include "framework/core/n_logger.h"
#include "game/features/dungeon_run/squad/base_dungeon_actor.h"

namespace DungeonBattleConstant {
inline constexpr float CDInterval = 1.5f;  // seconds in a step of cool-downs and durations
inline constexpr float ActDuratoin = 1.5f;
inline constexpr float ScaleAnimateDuration = 0.3f;
inline constexpr int32_t CAMP_ATTACKER = 0;
inline constexpr int32_t CAMP_DEFENDER = 1;
inline constexpr int32_t TAG_LEADER = 10010;
inline constexpr const char* AIEnterPosition = "aiEnterPos";
inline constexpr const char* AIDeathImmediately = "aiDeathImmediately";
// Preferences of the player.
inline constexpr const char* AutoFightKey = "dungeon_auto_fight";
inline constexpr const char* IsFollowCamera = "dungeon_follow_camera";
}  // namespace DungeonBattleConstant

enum class CampType : int32_t { CampSelf = 0, Camp_1 = 1 };

class DungeonBattleUtils {
 public:
  // For testers.
  static inline bool DamageOne = false;   // every hit takes 1
  static inline bool UseGodKill = false;  // monsters die when the fight begins

  /// There, alive and initialized.
  static bool ActorAvaliable(const BaseDungeonActor* actor) {
    return actor != nullptr && actor->IsAlive() && actor->Inited;
  }
  static bool ActorAvaliable(const DungeonActorPtr& actor) { return ActorAvaliable(actor.get()); }
  /// The summoned units of a row that live on one side.
  static int32_t GetSummonUnitsAmount(int32_t unitId, int32_t camp);
  static void ShakeCamera();
  static int32_t GenerateID() { return ID++; }
  /// The difficulty that opens auto fight; -1 without the constant.
  static int32_t AutoFightLevel();
  static bool CanAutoFight();

  template <class... A>
  static void Log(std::string_view message, const A&... arguments) {
    NLogger::WarnChannel("DungeonBattle", message, arguments...);
  }

 private:
  static inline int32_t ID = 0;
  static inline int32_t _autoFightLevel = -1;
};
