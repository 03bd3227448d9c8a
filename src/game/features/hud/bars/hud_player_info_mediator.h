// HudPlayerInfoMediator: the player's portrait, level, experience, stamina, powers and VIP level on the main screen.
#pragma once

#include "engine/animation/tween.h"
#include "framework/core/event_manager.h"
#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"
#include "game/features/hud/power_addition_module.h"

class UserInfoDatabaseCell;
class UserInfoExtDatabaseCell;

class HudPlayerInfoMediator : public UIMediator {
 public:
  using Self = HudPlayerInfoMediator;

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  static void Describe(WindowDescription<Self>& window);

 private:
  void UpdateUI();
  /// The first value is shown at once, a change through the effect for gains.
  void UpdatePowerValue(PowerAdditionModule::PowerType type, const Ref<engine::Text>& text, int64_t& shown,
                        int64_t value);
  void OnPlayerPortrait();
  void OnVipButtonClick();
  void OnStaminaChanged(const IEvent& event);
  void OnUserInfoChanged(const std::shared_ptr<UserInfoDatabaseCell>& row);
  void OnUserInfoExtChanged(const std::shared_ptr<UserInfoExtDatabaseCell>& row);

  Ref<engine::Button> _playerPortraitBtn;
  Ref<engine::Text> _textLevel;
  Ref<engine::Slider> _sliderExp;
  Ref<engine::Image> _imageIcon;
  Ref<engine::Slider> _stamina;
  Ref<engine::Text> _economicPower;
  Ref<engine::Text> _combatPower;
  Ref<engine::Button> _vipButton;
  Ref<engine::Text> _vipValue;
  Ref<engine::Text> _battlePowerTxt;
  Ref<engine::Text> _economicPowerTxt;

  static constexpr int64_t kNothingShown = INT64_MAX;
  int64_t cacheBattlePower = kNothingShown;
  int64_t cacheEconomicPower = kNothingShown;
  engine::Tween curTweenr;    // of the stamina gauge
  int64_t tweeningValue = 0;  // what it shows meanwhile
};
