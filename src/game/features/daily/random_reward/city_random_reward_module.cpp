// Compares the row's time with the server's clock, and lets what was claimed fly to the resource bar.
#include "game/features/daily/random_reward/city_random_reward_module.h"

#include "data/db/city.h"
#include "framework/core/data_utils.h"
#include "framework/core/server_time.h"
#include "framework/service/send_request.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/hud/bars/hud_resource_bar_mediator.h"
#include "game/features/player/player_module.h"
#include "game/features/shop/fly_in.h"
#include "game/ui/sound_when_done.h"
#include "net/requests/city_random_reward.h"

// Keeps one flag that says whether the player's row has reached its active time, and turns changes
// of it into enable or disable events. The flag is worked out anew at each question, whether that
// comes from a changed row, from the check in every frame or from a claim. A claim goes to the
// server only while the flag is true, and its answer is played at the resource bar.
REGISTER_MODULE(CityRandomRewardModule);

void CityRandomRewardModule::OnRegister() {
  Listen().Success<CityRandomRewardClaimRewardParameter>(&CityRandomRewardModule::OnGetClaimReward);
  Listen().On(DBRefer::CityRandomRewardDatabase().OnChanged, &CityRandomRewardModule::OnRowChanged);
  Listen().EveryFrame(&CityRandomRewardModule::Tick);
}

bool CityRandomRewardModule::IsRandomRewardReady() {
  const auto row = DBRefer::CityRandomRewardDatabase().FindCell(ModuleRefer::PlayerModule().Uid());
  // A player without a row has no reward. The moment itself counts: with an active_time of 100 the
  // answer is false at 99 and true at 100.
  _cacheRewardState = row && row->active_time <= ServerTime::Now();
  return _cacheRewardState;
}

void CityRandomRewardModule::SendCliamRandomReward(const Ref<engine::Transform>& effect) {
  if (IsRandomRewardReady()) {
    _cachePterosaur = effect;
    PlayWhenDone(PrefabPathConstant::SFX_CLAIM_SMALL, SendRequest(CityRandomRewardClaimRewardParameter()));
  }
}

void CityRandomRewardModule::SendRandomRewardTrigger() {
  RaiseEvent(IsRandomRewardReady() ? EventConstant::CITY_RANDOM_REWARD_ENABLE
                                   : EventConstant::CITY_RANDOM_REWARD_DISABLE);
}

void CityRandomRewardModule::OnRowChanged(const std::shared_ptr<CityRandomRewardDatabaseCell>& row) {
  if (row->uid == ModuleRefer::PlayerModule().Uid()) {
    SendRandomRewardTrigger();
  }
}

void CityRandomRewardModule::Tick() {
  // The old value has to be read first, since IsRandomRewardReady overwrites the flag. No row
  // changes when the time merely passes, so this comparison is what notices it.
  const bool wasReady = _cacheRewardState;
  if (IsRandomRewardReady() != wasReady) {
    SendRandomRewardTrigger();
  }
}

void CityRandomRewardModule::OnGetClaimReward(const BaseServiceResponse& response) {
  auto* bar =
      UIManager::Instance().FindUIMediator<HudResourceBarMediator>(UINameConstant::HudResourceBarMediator);
  // Without the bar the method ends here, so FlyIn is left out as well as the text effects.
  if (bar == nullptr) {
    return;
  }
  const auto reward = DataUtils::ToObject<Amounts>(response.payload["reward"]);
  for (const auto& [resource, amount] : reward) {
    bar->PlayCollectTextEffect(amount, resource);
  }
  FlyIn({reward});
}
