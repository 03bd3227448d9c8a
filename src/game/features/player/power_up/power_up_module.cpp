// Keeps the last answer to "Player:GetStrongScore".
#include "game/features/player/power_up/power_up_module.h"

#include "framework/service/send_request.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "net/requests/player.h"

// Fetches the player's strength scores on demand, keeps the last successful answer and raises
// POWER_UP_DATA_UPDATE once it can be read.
REGISTER_MODULE(PowerUpModule);

void PowerUpModule::OnRegister() {
  Listen().Success<PlayerGetStrongScoreParameter>(&PowerUpModule::OnLoadBeStrongerCallback);
}

void PowerUpModule::LoadBeStrongerScores() {
  SendRequest(PlayerGetStrongScoreParameter(), Lockable::Screen());
}

int32_t PowerUpModule::GetScore(const std::string& id) const {
  return _powerUpData && _powerUpData->list.contains(id) ? _powerUpData->list.at(id) : 0;
}

void PowerUpModule::OnLoadBeStrongerCallback(const BaseServiceResponse& response) {
  const Json& payload = response.payload;
  // Such an answer drops the old scores but raises no event, so listeners keep what they show.
  if (!payload.IsObject()) {
    _powerUpData.reset();
    return;
  }
  // Replaces the old value whole, so advice missing from this answer counts as 0 in GetScore.
  _powerUpData = {.score = payload["score"].AsLong(), .percent = payload["percent"].AsInt()};
  for (const Json::Member& entry : payload["list"].Members()) {
    _powerUpData->list[std::string(entry.Key())] = entry.value.AsInt();
  }
  RaiseEvent(EventConstant::POWER_UP_DATA_UPDATE);
}
