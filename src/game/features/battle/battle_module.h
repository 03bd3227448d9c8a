// BattleModule: who fought the battle that is replayed, and where the replay was started from.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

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
};
