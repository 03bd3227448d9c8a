// Fills the player's corner of the main screen.
#include "game/features/hud/bars/hud_player_info_mediator.h"

#include "data/db/user_info.h"
#include "data/db/user_info_ext.h"
#include "engine/ui/widgets.h"
#include "framework/assets/custom_icon_loader.h"
#include "framework/ui/ui_manager.h"
#include "game/base/city_events.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/economy/stamina/stamina_module.h"
#include "game/features/player/player_module.h"
#include "game/features/player/profile/lord_experience.h"
#include "game/features/player/vip/vip_module.h"
#include "util/localization/i18n.h"
#include "util/localization/time_texts.h"
#include "util/ui/brim_gui_utils.h"

REGISTER_WINDOW(HudPlayerInfoMediator);

void HudPlayerInfoMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Hud).Plain();
  window.Bind(FIELD(_playerPortraitBtn), "p_btn_avatar").Click(&Self::OnPlayerPortrait);
  window.Bind(FIELD(_imageIcon), "p_image_avatar").In("p_btn_avatar");
  window.Bind(FIELD(_textLevel), "p_text_exp_value");
  window.Bind(FIELD(_sliderExp), "p_progress_bar_player_exp");
  window.Bind(FIELD(_stamina), "p_progress_bar_player_vit");
  window.Bind(FIELD(_battlePowerTxt), "p_text_battle_power").Label("id_battle_power");
  window.Bind(FIELD(_combatPower), "p_text_player_power_combat_value");
  window.Bind(FIELD(_economicPowerTxt), "p_text_economic_power").Label("id_economic_power");
  window.Bind(FIELD(_economicPower), "p_text_player_power_economy_value");
  window.Bind(FIELD(_vipButton), "p_btn_vip").Click(&Self::OnVipButtonClick);
  window.Bind(FIELD(_vipValue), "p_text_vip_value").In("p_btn_vip");
}

void HudPlayerInfoMediator::OnOpen(const std::shared_ptr<UIParameter>&) {
  cacheBattlePower = cacheEconomicPower = kNothingShown;
  DBRefer::UserInfoDatabase().OnModify.Add(To<&Self::OnUserInfoChanged>(this));
  DBRefer::UserInfoExtDatabase().OnModify.Add(To<&Self::OnUserInfoExtChanged>(this));
  UpdateUI();
  EventManager::Instance().AddListener(EventConstant::STAMINA_CHANGED, To<&Self::OnStaminaChanged>(this));
  _stamina->SetValue(ModuleRefer::StaminaModule().NormalizedValue());
}

void HudPlayerInfoMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  DBRefer::UserInfoDatabase().OnModify.Remove(To<&Self::OnUserInfoChanged>(this));
  DBRefer::UserInfoExtDatabase().OnModify.Remove(To<&Self::OnUserInfoExtChanged>(this));
  EventManager::Instance().RemoveListener(EventConstant::STAMINA_CHANGED, To<&Self::OnStaminaChanged>(this));
}

void HudPlayerInfoMediator::UpdateUI() {
  const auto& user = ModuleRefer::PlayerModule().UserInfo();
  const auto& more = ModuleRefer::PlayerModule().UserInfoExt();
  if (user) {
    CustomIconLoader::Instance().RequestCustomIcon(_imageIcon.Get(), user->ImagePath(), user->icon);
    _textLevel->SetText(std::to_string(user->level));
  }
  if (user && more) {
    _sliderExp->SetValue(LordExperience::OfPlayer().Share());
    UpdatePowerValue(PowerAdditionModule::PowerType::Battle, _combatPower, cacheBattlePower,
                     more->battle_power);
    UpdatePowerValue(PowerAdditionModule::PowerType::Economic, _economicPower, cacheEconomicPower,
                     more->economic_power);
  }
  const VipModule& vip = ModuleRefer::VipModule();
  _vipValue->SetText(Utils::I18N("id_vip_num", "0", vip.UserVipLevel()));
  vip.IsVipActive() ? BrimGUIUtils::ResetGray(_vipButton->Object())
                    : BrimGUIUtils::SetGray(_vipButton->Object());
}

void HudPlayerInfoMediator::UpdatePowerValue(PowerAdditionModule::PowerType type,
                                             const Ref<engine::Text>& text, int64_t& shown, int64_t value) {
  const auto show = [text, value] {
    if (text) {
      text->SetText(Utils::FormatThousands(value));
    }
  };
  if (shown == kNothingShown) {
    show();
  } else if (value != shown) {
    ModuleRefer::PowerAdditionModule().ShowEffect(
        std::make_shared<PowerAdditionModule::Data>(type, value - shown, show));
  }
  shown = value;
}

void HudPlayerInfoMediator::OnStaminaChanged(const IEvent&) {
  const StaminaModule& stamina = ModuleRefer::StaminaModule();
  const int64_t from = curTweenr.IsPlaying() ? tweeningValue : stamina.GetLastStamina();
  const auto maximum = static_cast<float>(std::max<int64_t>(stamina.GetMaxStamina(), 1));
  curTweenr.Stop();
  curTweenr =
      engine::TweenValue(this, static_cast<float>(from), static_cast<float>(stamina.GetCurrentStamina()), 2,
                         [this, maximum](float value) {
                           tweeningValue = static_cast<int64_t>(value);
                           _stamina->SetValue(static_cast<float>(tweeningValue) / maximum);
                         });
}

void HudPlayerInfoMediator::OnUserInfoChanged(const std::shared_ptr<UserInfoDatabaseCell>& row) {
  if (row->uid == ModuleRefer::PlayerModule().Uid()) {
    UpdateUI();
  }
}

void HudPlayerInfoMediator::OnUserInfoExtChanged(const std::shared_ptr<UserInfoExtDatabaseCell>& row) {
  if (row->uid == ModuleRefer::PlayerModule().Uid()) {
    UpdateUI();
  }
}

void HudPlayerInfoMediator::OnPlayerPortrait() {
  EventManager::Instance().TriggerEvent(
      SpecialButtonClickEvent(UINameConstant::HudPlayerInfoMediator, "p_btn_avatar"));
  UIManager::Instance().Open(UINameConstant::PlayerProfileUIMediator);
}

void HudPlayerInfoMediator::OnVipButtonClick() {
  UIManager::Instance().Open(UINameConstant::VipUIMediator);
}
