// BattleModule: the way into a replay. It takes a battle's log and keeps the replay's options.
//
//   if (ModuleRefer::BattleModule().InitializeBattle(log)) {
//     GotoUtils::GotoBattleState();
//   }
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "framework/core/module_manager.h"
#include "game/features/battle/timeline/battle_data.h"

class IMailData;
class NpcMonsterConfigCell;

struct BattlePlayerInfo {
  OverViewData attacker;
  OverViewData defender;
  bool _meIsAttacker = false;
};

struct CityPVEInfo {
  int32_t cellId = 0;  // the expedition's level; of a special level, its priority
};

class BattleModule : public BaseModule {
 public:
  static constexpr const char* roleAttacker = "attacker";
  static constexpr const char* roleDefender = "defender";

  BattlePlayerInfo PlayerInfo;

  // Callers set these after InitializeBattle.
  bool StartFromMail = false;
  std::shared_ptr<IMailData> MailData;
  bool IsShareMail = false;  // another player has shared that mail
  bool AutoEnd = false;      // the end window leaves by itself
  std::optional<CityPVEInfo> CityPVE;

  /// Prepares the replay of a battle's log. False for a log that can't be replayed.
  bool InitializeBattle(const Json& token);
  /// Forgets where the replay came from.
  void Reset();

  const BattleData& CurrentBattleData() const { return _battleData; }
  /// Null for a side that players lead, or the army of a script.
  static const NpcMonsterConfigCell* MonsterLeading(const OverViewData& side);
  bool MeIsAttacker() const { return PlayerInfo._meIsAttacker; }
  /// The name of the game's state in which the replay was prepared.
  const std::string& BattleEndReturnType() const { return _returnState; }

  float PlaySpeed() const { return _playSpeed; }
  /// A new speed raises BattleSpeedEvent.
  void SetPlaySpeed(float speed);

 private:
  BattleData _battleData;
  std::string _returnState;
  float _playSpeed = 1;
};
