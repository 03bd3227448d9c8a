// PowerUpModule: how strong the server finds the player, in all and by each piece of advice.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>

#include "framework/core/module_manager.h"
#include "framework/service/service_response.h"

struct PowerUpData {
  int64_t score = 0;
  int32_t percent = 0;                  // of the players with such a stronghold who are weaker
  std::map<std::string, int32_t> list;  // by the Id of a row of be_stronger
};

class PowerUpModule : public BaseModule {
 public:
  void LoadBeStrongerScores();
  /// None until the first answer.
  const std::optional<::PowerUpData>& PowerUpData() const { return _powerUpData; }
  int32_t GetScore(const std::string& id) const;

  void OnRegister() override;

 private:
  void OnLoadBeStrongerCallback(const BaseServiceResponse& response);

  std::optional<::PowerUpData> _powerUpData;
};
