// Works the present stamina out from the moment at which it will be full.
#include "game/features/economy/stamina/stamina_module.h"

#include "data/config/game_configs.h"
#include "data/db/row_time.h"
#include "data/db/user_info_ext.h"
#include "game/base/event_constant.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/features/economy/benefits/benefit_module.h"
#include "game/features/player/player_module.h"

// Keeps a cached stamina value and announces its changes. The value is derived from the stored
// amount, the time left until full and the seconds per point. Registration seeds the cache, after
// which a tick each second and changes of the player's row recompute it through SetCurrentValue.
REGISTER_MODULE(StaminaModule);

void StaminaModule::OnRegister() {
  constexpr int64_t UsualMaximum = 100;
  const GameConfigsConfigCell* row =
      ConfigRefer::GameConfigsConfig().Find(GameConfigNameConstant::LORD_STAMINA_MAX);
  _maxValue = row ? row->IntValue() : UsualMaximum;
  const auto& user = ModuleRefer::PlayerModule().UserInfoExt();
  // The seed is the stored amount without regrowth and raises no event. The first recompute adds
  // what has grown since.
  _currentValue = user ? static_cast<int64_t>(user->stamina) : 0;
  Listen().EverySecond(&StaminaModule::Tick);
  Listen().On(DBRefer::UserInfoExtDatabase().OnModify, &StaminaModule::OnUserInfoExtChanged);
}

float StaminaModule::NormalizedValue() const {
  return _maxValue > 0 ? CalculateCurrentValue() / static_cast<float>(_maxValue) : 0;
}

int64_t StaminaModule::FullInSeconds() const {
  const auto& user = ModuleRefer::PlayerModule().UserInfoExt();
  return user ? RowTime::Until(user->stamina_recover_time) : 0;
}

float StaminaModule::RecoverSpeed() const {
  return static_cast<float>(ModuleRefer::BenefitModule().GetValue("calc_lord_stamina_recovery_time", 0));
}

float StaminaModule::CalculateCurrentValue() const {
  const auto& user = ModuleRefer::PlayerModule().UserInfoExt();
  const int64_t stored = user ? static_cast<int64_t>(user->stamina) : 0;
  const int64_t left = FullInSeconds();
  const float speed = RecoverSpeed();
  // Without a positive speed the division below would have no meaning, so the stored amount
  // stands.
  if (left > 0 && speed <= 0) {
    return static_cast<float>(stored);  // nothing grows back
  }
  // Counts back from full: with a maximum of 100, 450 seconds left and 300 seconds per point, 98.5
  // is cut to 98. The stored amount is the lower bound, so a refill to 120 stays 120.
  const float grown = static_cast<float>(_maxValue) - (left > 0 ? static_cast<float>(left) / speed : 0);
  return static_cast<float>(std::max(std::min(static_cast<int64_t>(grown), _maxValue), stored));
}

void StaminaModule::SetCurrentValue(int64_t value) {
  _lastValue = _currentValue;
  _currentValue = value;
  // Raised after both fields are set, so listeners can read the old and the new value.
  if (value != _lastValue) {
    RaiseEvent(EventConstant::STAMINA_CHANGED);
  }
}

void StaminaModule::Tick() {
  // Nothing regrows at or above the maximum. A change of the row still recomputes, which is how
  // spending starts the ticking again.
  if (_currentValue < _maxValue) {
    Recompute();
  }
}

void StaminaModule::OnUserInfoExtChanged(const std::shared_ptr<UserInfoExtDatabaseCell>& row) {
  if (row->uid == ModuleRefer::PlayerModule().Uid()) {
    Recompute();
  }
}
