// Banners and buttons of mails.
#include "game/features/mail/components/mail_action_components.h"
#include "game/features/battle/battle_module.h"
#include "game/shell/goto_utils.h"

#include "data/config/common.h"
#include "engine/system/application.h"
#include "engine/ui/widgets.h"
#include "framework/core/app_info_manager.h"
#include "framework/core/app_version.h"
#include "framework/core/n_logger.h"
#include "framework/core/server_time.h"
#include "framework/service/service_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/mail/mail_compose_parameter.h"
#include "game/features/mail/mail_module.h"
#include "game/features/mail/parameters.h"
#include "net/requests/mail.h"
#include "sdk/pl_bi.h"
#include "util/localization/i18n.h"
#include "util/localization/localization.h"
#include "util/sprites/sprite_manager.h"
#include "util/ui/brim_gui_utils.h"

REGISTER_PART(MailBannerComponent);
REGISTER_PART(MailOneButtonComponent);
REGISTER_MAIL_COMPONENT(MailBannerComponent, "banner");
REGISTER_MAIL_COMPONENT(MailOneButtonComponent, "button");

namespace {

void OpenPowerUp(const std::shared_ptr<IMailData>& mail) {
  PLBI::GetInstance().traceEvent(
      "powerup", {},
      Json::Object(
          {{"type", "mail_" + std::to_string(mail ? mail->GetMailId() : 0)}, {"statistic_type", "enter"}}));
  UIManager::Instance().Open(UINameConstant::PowerUpUIMediator);
}

}  // namespace

void MailBannerComponent::Describe(WindowDescription<Self>& part) {
  part.Plain();
  part.Bind(FIELD(_imageBanner), "p_image_banner");
  part.Bind(FIELD(_buttonReplay), "p_btn_replay").Click(&Self::OnReplayClick);
  part.Child<engine::Text>("p_text_replay").Label("id_uppercase_battle_replay");
  part.Bind(FIELD(_buttonPowerUp), "p_btn_power_up").Click(&Self::OnPowerUpClicked);
  part.Child<engine::Text>("p_text_power_up").Label("id_uppercase_power_up");
}

std::shared_ptr<IMailData> MailBannerComponent::StoredMail() const {
  return _mailData ? ModuleRefer::MailModule().GetMail(_mailData->GetUserId(), _mailData->GetMailId())
                   : nullptr;
}

void MailBannerComponent::Show(const Json& data) {
  _battleLog = data;
  _buttonReplay->Object().SetActive(TemplateType() == "battle_replay" && StoredMail());
  const auto* config = _mailData ? ConfigRefer::MailConfig().Find(_mailData->GetMailConfigId()) : nullptr;
  _buttonPowerUp->Object().SetActive(config != nullptr && config->IsBeStronger);
  if (config != nullptr) {
    SpriteManager::Instance().LoadSprite(config->Banner, *_imageBanner, "sp_icon_missing");
  }
}

void MailBannerComponent::Release() {
  BaseMailComponent::Release();
  if (_imageBanner) {
    SpriteManager::Instance().UnLoadSprite(*_imageBanner);
  }
}

void MailBannerComponent::OnReplayClick() {
  if (BattleModule& battle = ModuleRefer::BattleModule(); battle.InitializeBattle(_battleLog)) {
    battle.StartFromMail = true;
    battle.MailData = StoredMail();
    battle.IsShareMail = _isShare;
    GotoUtils::GotoBattleState();
  }
}

void MailBannerComponent::OnPowerUpClicked() {
  OpenPowerUp(_mailData);
}

void MailOneButtonComponent::Describe(WindowDescription<Self>& part) {
  Pane row = part.Foot();
  row.Button(BIND(_buttonA, "p_btn_case_a"), "", &Self::OnButtonAClick)
      .Caption(BIND(_textA, "p_text_case_a"));
  row.Button(BIND(_buttonB, "p_btn_case_b"), "", &Self::OnButtonBClick)
      .Caption(BIND(_textB, "p_text_case_b"));
}

void MailOneButtonComponent::Show(const Json& data) {
  _buttonData = data;
  if (!std::exchange(inited, true)) {
    ServiceManager::Instance().AddResponseCallback(MailGainAttachmentParameter::SERVICE_EVENT_NAME,
                                                   To<&Self::OnGainAttachmentResponse>(this));
  }
  UpdateButtonStatus();
}

void MailOneButtonComponent::Release() {
  BaseMailComponent::Release();
  if (std::exchange(inited, false)) {
    ServiceManager::Instance().RemoveResponseCallback(MailGainAttachmentParameter::SERVICE_EVENT_NAME,
                                                      To<&Self::OnGainAttachmentResponse>(this));
  }
}

void MailOneButtonComponent::ShowButtons(const char* labelA, const char* labelB) {
  _buttonA->Object().SetActive(labelA != nullptr);
  _textA->SetText(labelA ? Utils::I18N(labelA) : "");
  _buttonB->Object().SetActive(labelB != nullptr);
  _textB->SetText(labelB ? Utils::I18N(labelB) : "");
}

void MailOneButtonComponent::UpdateButtonStatus() {
  const std::string kind = TemplateType();
  if (kind == "battle_detail") {
    ShowButtons("id_uppercase_battle_details", nullptr);
  } else if (kind == "gain_attachment") {
    ShowGain();
  } else if (kind == "goto_link") {
    if (ModuleRefer::MailModule().IsGainAttachmentEnabled(_mailData->GetMailId()) &&
        _mailData->GetAttachmentStatus() != 0) {
      ShowGain();
    } else {
      ShowButtons("id_uppercase_mail_go_to", nullptr);
    }
  } else if (kind == "reply_msg") {
    ShowButtons("id_uppercase_reply", nullptr);
  } else if (kind == "vip") {
    ShowButtons("id_uppercase_activate_vip", nullptr);
  } else if (kind == "app_update") {
    ShowUpdate();
  } else if (kind == "power_up") {
    ShowButtons(nullptr, "id_uppercase_power_up");
  }
}

std::string MailOneButtonComponent::CollectLabel() const {
  return _mailData->IsGiftAvailable() ? "id_uppercase_collect" : "id_reward_collected";
}

bool MailOneButtonComponent::IsBeforeEnd() const {
  return ServerTime::Instance().ServerTimestampInSeconds() < _buttonData["end_time"].AsLong();
}

void MailOneButtonComponent::ShowGain() {
  ShowButtons(nullptr, CollectLabel().c_str());
  _buttonB->SetInteractable(_mailData->IsGiftAvailable() && (!_buttonData.Has("end_time") || IsBeforeEnd()));
}

void MailOneButtonComponent::ShowUpdate() {
  const bool isOld = AppVersion::Parse(AppInfoManager::Instance().AppVersion) <
                     AppVersion::Parse(_buttonData["version"].AsText());
  if (isOld) {
    ShowButtons("id_uppercase_update", nullptr);
  } else {
    ShowButtons(nullptr, CollectLabel().c_str());
  }
  BrimGUIUtils::ButtonEnable(*_buttonA, IsBeforeEnd());
  BrimGUIUtils::ButtonEnable(*_buttonB, IsBeforeEnd() && _mailData->IsGiftAvailable());
}

void MailOneButtonComponent::OnButtonAClick() {
  const std::string kind = TemplateType();
  if (kind == "battle_detail") {
    Open<MailBattleDetailUIMediator>({.rawData = _buttonData});
  } else if (kind == "goto_link") {
    FollowLink();
  } else if (kind == "reply_msg") {
    Reply();
  } else if (kind == "vip") {
    OpenVip();
  } else if (kind == "app_update") {
    const std::string& url = AppInfoManager::Instance().UpdateUrl;
    NLogger::Log("[Update]Jump to {0}", url);
    engine::Application::OpenUrl(url);
  }
}

void MailOneButtonComponent::OnButtonBClick() {
  const std::string kind = TemplateType();
  if (kind == "power_up") {
    OpenPowerUp(_mailData);
  } else if (kind == "gain_attachment" || kind == "app_update") {
    Collect();
  } else if (kind == "goto_link") {
    FollowLink();
  }
}

void MailOneButtonComponent::Collect() {
  ModuleRefer::MailModule().GainGiftAttachment(_mailData->GetMailCategory(), _mailData->GetMailId(),
                                               engine::RectOf(_buttonB->Object()));
}

void MailOneButtonComponent::FollowLink() {
  MailModule& mails = ModuleRefer::MailModule();
  // A mail without a gift keeps its link.
  if (mails.IsGainAttachmentEnabled(_mailData->GetMailId()) && _mailData->GetAttachmentStatus() != 0) {
    Collect();
    return;
  }
  const Json& links = _buttonData["links"];
  const Json* link = links.Find(Localization::Instance().CurrentLanguage());
  const std::string url = (link ? *link : links["default"]).AsText();
  // A mail may only lead to web pages, not to files or other programs.
  if (url.starts_with("https://") || url.starts_with("http://")) {
    engine::Application::OpenUrl(url);
    mails.SetGainAttachmentEnabled(_mailData->GetMailId());
    UpdateButtonStatus();
  }
}

void MailOneButtonComponent::Reply() {
  auto mail = std::make_shared<MailComposeParameter>();
  mail->defaultContactDict[_mailData->GetFromUid()] = _mailData->GetFromName();
  UIManager::Instance().Open(UINameConstant::MailComposeUIMediator, mail);
}

void MailOneButtonComponent::OpenVip() {
  UIManager::Instance().CloseAll(UIMediatorType::Dialog | UIMediatorType::Popup);
  UIManager::Instance().Open(UINameConstant::VipUIMediator);
}

void MailOneButtonComponent::OnGainAttachmentResponse(bool success, const BaseServiceResponse& response) {
  const auto request = response.ParamAs<MailGainAttachmentParameter>();
  if (!success || !request || !_mailData || request->mail_id != _mailData->GetMailId()) {
    return;
  }
  UpdateButtonStatus();
  ModuleRefer::MailModule().CollectGainAttachment({_mailData});
}
