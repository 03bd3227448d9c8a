// BattleModule: who fought the battle that is replayed, and where the replay was started from.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "base/json.h"
#include "framework/core/module_manager.h"

class IMailData;

/// One side of a battle.
struct OverViewData {
  int64_t uid = 0;
  int64_t alliance_id = 0;
  std::string name;
  int32_t portrait = 0;
  std::string icon;
  std::string type;

  void ReadJson(const Json& token);
};

struct BattlePlayerInfo {
  OverViewData attacker;
  OverViewData defender;
};

class BattleModule : public BaseModule {
 public:
  BattlePlayerInfo PlayerInfo;

  bool StartFromMail = false;
  std::shared_ptr<IMailData> MailData;
  bool IsShareMail = false;  // another player has shared that mail

  /// Prepares the replay of a battle's log. False for a log that can't be replayed.
  bool InitializeBattle(const Json& token);

  /// Troops, beasts, rounds and winner.
  const Json& BattleLog() const { return _battleLog; }
  bool MeIsAttacker() const { return _meIsAttacker; }

 private:
  Json _battleLog;
  bool _meIsAttacker = false;
};
