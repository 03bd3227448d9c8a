// Parts of mails that one can press: the picture at the top, and the row of buttons.
#include "data/config/common.h"
#include "engine/system/application.h"
#include "framework/core/app_info_manager.h"
#include "framework/core/app_version.h"
#include "game/base/module_refer.h"
#include "game/features/battle/battle_module.h"
#include "game/features/mail/components/mail_builder.h"
#include "game/features/mail/mail_module.h"
#include "game/features/mail/parameters.h"
#include "game/features/player/player_module.h"
#include "game/features/player/profile/parameters.h"
#include "game/features/player/vip/parameters.h"
#include "game/features/throne/parameters.h"
#include "game/shell/goto_utils.h"
#include "game/ui/kit.h"
#include "net/requests/mail.h"
#include "sdk/pl_bi.h"
#include "util/localization/localization.h"

namespace {

// Implements two mail parts, registered as "banner" and "button"; each receives its JSON entry in
// Show and keeps it for later clicks. The button part chooses labels by TemplateType and its click
// handlers branch on the same type, so a new kind needs a branch in both places. Its status is
// worked out afresh on Show, at the end time, after a link was followed and after a gift was
// collected. Both parts open the power-up window through one helper, which first reports the
// mail's id, or 0 without a mail.
void OpenPowerUp(const std::shared_ptr<IMailData>& mail) {
  PLBI::GetInstance().traceEvent(
      "powerup", {},
      Json::Object(
          {{"type", "mail_" + std::to_string(mail ? mail->GetMailId() : 0)}, {"statistic_type", "enter"}}));
  Open<PowerUpUIMediator>();
}

}  // namespace

class MailBannerComponent : public BaseMailComponent {
 public:
  using Self = MailBannerComponent;
  static void Describe(WindowDescription<Self>& part);

 protected:
  void Show(const Json& data) override;

 private:
  /// Null when the mail module no longer has it.
  std::shared_ptr<IMailData> StoredMail() const;
  void OnReplayClick();
  void OnPowerUpClicked() { OpenPowerUp(_mailData); }

  // The whole entry is kept, since OnReplayClick hands it to the battle module as it came.
  Json _battleLog;
  Ref<engine::Image> _imageBanner;
  Ref<engine::Button> _buttonReplay;
  Ref<engine::Button> _buttonPowerUp;
};
REGISTER_PART(MailBannerComponent);
REGISTER_MAIL_COMPONENT(MailBannerComponent, "banner");

void MailBannerComponent::Describe(WindowDescription<Self>& part) {
  Pane stage = part.Stage().Size(0, 88);
  stage.Image(BIND(_imageBanner, "p_image_banner"));
  stage.Button(BIND(_buttonPowerUp, "p_btn_power_up"), "id_uppercase_power_up", &Self::OnPowerUpClicked)
      .At(Edge::Left, {20, 0});
  stage.Button(BIND(_buttonReplay, "p_btn_replay"), "id_uppercase_battle_replay", &Self::OnReplayClick)
      .At(Edge::Right, {20, 0});
}

// Looks the mail up again by user and mail id on each call, so a mail removed in the meantime is
// noticed.
std::shared_ptr<IMailData> MailBannerComponent::StoredMail() const {
  return _mailData ? ModuleRefer::MailModule().GetMail(_mailData->GetUserId(), _mailData->GetMailId())
                   : nullptr;
}

void MailBannerComponent::Show(const Json& data) {
  _battleLog = data;
  // A replay is offered only for the battle_replay type and only while the mail module still has
  // the mail.
  SetVisible(_buttonReplay, TemplateType() == "battle_replay" && StoredMail());
  const auto* config = _mailData ? ConfigRefer::MailConfig().Find(_mailData->GetMailConfigId()) : nullptr;
  SetVisible(_buttonPowerUp, config != nullptr && config->IsBeStronger);
  // Without a config the picture stays as it was, and the power-up button has been hidden above.
  if (config != nullptr) {
    ShowSprite(_imageBanner, config->Banner);
  }
}

void MailBannerComponent::OnReplayClick() {
  // If the log cannot be turned into a battle, nothing else happens and the player stays in the
  // mail.
  if (BattleModule& battle = ModuleRefer::BattleModule(); battle.InitializeBattle(_battleLog)) {
    // These fields are set after the battle is initialised and before the state changes, so that
    // the battle state finds them filled on entry.
    battle.StartFromMail = true;
    battle.MailData = StoredMail();
    battle.IsShareMail = _isShare;
    GotoUtils::GotoBattleState();
  }
}

/// What its buttons do depends on the entry's type.
class MailOneButtonComponent : public BaseMailComponent {
 public:
  using Self = MailOneButtonComponent;
  static void Describe(WindowDescription<Self>& part);

 protected:
  void Show(const Json& data) override;

 private:
  void UpdateButtonStatus();
  void ShowGain();
  void ShowUpdate();
  /// A button without a label is hidden.
  void ShowButtons(const char* labelA, const char* labelB);
  const char* CollectLabel() const {
    return HasUntakenGift() ? "id_uppercase_collect" : "id_reward_collected";
  }
  // At end_time itself the answer is already false, so the timer set in Show finds the gift
  // expired when it fires.
  bool IsBeforeEnd() const { return ServerTime::Now() < _buttonData["end_time"].AsLong(); }
  /// Once its link was followed, a mail with a gift offers that in place of the link.
  bool IsLinkFollowed() const;

  void OnButtonAClick();
  void OnButtonBClick();
  void Collect();
  void FollowLink();
  void Reply();
  void OnGainAttachmentResponse(const BaseServiceResponse& response);

  Ref<engine::Button> _buttonA;
  Ref<engine::Text> _textA;
  Ref<engine::Button> _buttonB;
  Ref<engine::Text> _textB;
  Json _buttonData;
};
REGISTER_PART(MailOneButtonComponent);
REGISTER_MAIL_COMPONENT(MailOneButtonComponent, "button");

void MailOneButtonComponent::Describe(WindowDescription<Self>& part) {
  Pane row = part.Foot();
  row.Button(BIND(_buttonA, "p_btn_case_a"), "", &Self::OnButtonAClick)
      .Caption(BIND(_textA, "p_text_case_a"))
      .Hidden();
  row.Button(BIND(_buttonB, "p_btn_case_b"), "", &Self::OnButtonBClick)
      .Caption(BIND(_textB, "p_text_case_b"))
      .Hidden();
}

void MailOneButtonComponent::Show(const Json& data) {
  // Must be stored first, because UpdateButtonStatus and IsBeforeEnd read the entry from this
  // field.
  _buttonData = data;
  // Listens to successful answers only; after a failure the button stays as it is and can be
  // pressed again.
  Listen().Success<MailGainAttachmentParameter>(&Self::OnGainAttachmentResponse);
  UpdateButtonStatus();
  if (IsBeforeEnd()) {  // the gift may expire under the player's eyes
    const int64_t rest = data["end_time"].AsLong() - ServerTime::Now();
    // With the time at 100 and the end at 160 the refresh comes after 60, when 160 < 160 fails and
    // the button is disabled.
    Listen().After(static_cast<float>(rest), &Self::UpdateButtonStatus);
  }
}

// Sets both buttons each time, so a mail that turns from link to gift loses button A in the same
// call that brings up button B.
void MailOneButtonComponent::ShowButtons(const char* labelA, const char* labelB) {
  SetVisible(_buttonA, labelA != nullptr);
  SetVisible(_buttonB, labelB != nullptr);
  _textA->SetText(labelA ? Utils::I18N(labelA) : "");
  _textB->SetText(labelB ? Utils::I18N(labelB) : "");
}

// A type without a branch here changes nothing, so its buttons stay hidden as Describe made them.
void MailOneButtonComponent::UpdateButtonStatus() {
  const std::string kind = TemplateType();
  if (kind == "battle_detail") {
    ShowButtons("id_uppercase_battle_details", nullptr);
  } else if (kind == "gain_attachment" || (kind == "goto_link" && IsLinkFollowed())) {
    ShowGain();
  } else if (kind == "goto_link") {
    ShowButtons("id_uppercase_mail_go_to", nullptr);
  } else if (kind == "reply_msg") {
    ShowButtons(IsOwnLetter() ? nullptr : "id_uppercase_reply", nullptr);
  } else if (kind == "vip") {
    ShowButtons("id_uppercase_activate_vip", nullptr);
  } else if (kind == "throne_hq") {
    ShowButtons("id_uppercase_throne_hq", nullptr);
  } else if (kind == "app_update") {
    ShowUpdate();
  } else if (kind == "power_up") {
    ShowButtons(nullptr, "id_uppercase_power_up");
  }
}

void MailOneButtonComponent::ShowGain() {
  ShowButtons(nullptr, CollectLabel());
  // An entry without end_time has no limit; with one, the gift must be available and the end still
  // ahead.
  BrimGUIUtils::ButtonEnable(*_buttonB,
                             _mailData->IsGiftAvailable() && (!_buttonData.Has("end_time") || IsBeforeEnd()));
}

void MailOneButtonComponent::ShowUpdate() {
  // The versions are parsed because plain text would put "1.10" before "1.9".
  const bool isOld = AppVersion::Parse(AppInfoManager::Instance().AppVersion) <
                     AppVersion::Parse(_buttonData["version"].AsText());
  // One button at a time: an older app is offered the update, an up-to-date one the gift. The
  // states set below matter only for the visible button.
  ShowButtons(isOld ? "id_uppercase_update" : nullptr, isOld ? nullptr : CollectLabel());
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
    // Closing has to come before opening, or the new window could be swept away as well. It may
    // also take this mail with it, so the code after it uses no member of this part.
    UIManager::Instance().CloseAll(UIMediatorType::Dialog | UIMediatorType::Popup);
    Open<VipUIMediator>();
  } else if (kind == "throne_hq") {
    UIManager::Instance().CloseAll(UIMediatorType::Dialog | UIMediatorType::Popup);
    Open<HeadquarterLobbyUIMediator>({.kid = ModuleRefer::PlayerModule().Kid()});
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
  } else if (kind == "goto_link") {
    FollowLink();
  } else if (kind == "gain_attachment" || kind == "app_update") {
    Collect();
  }
}

void MailOneButtonComponent::Collect() {
  // Gifts are collected through button B alone, which is why its rectangle is passed along.
  ModuleRefer::MailModule().GainGiftAttachment(_mailData->GetMailCategory(), _mailData->GetMailId(),
                                               engine::RectOf(_buttonB->Object()));
}

bool MailOneButtonComponent::IsLinkFollowed() const {
  // Both conditions are needed: with attachment status 0 the button remains a link, however often
  // it is followed.
  return _mailData->GetAttachmentStatus() != 0 &&
         ModuleRefer::MailModule().IsGainAttachmentEnabled(_mailData->GetMailId());
}

void MailOneButtonComponent::FollowLink() {
  if (IsLinkFollowed()) {
    return Collect();
  }
  const Json& links = _buttonData["links"];
  const Json* link = links.Find(Localization::Instance().CurrentLanguage());
  // A language without its own link uses the "default" one.
  const std::string url = (link ? *link : links["default"]).AsText();
  // A mail may only lead to web pages, not to files or other programs.
  if (url.starts_with("https://") || url.starts_with("http://")) {
    // An address with another beginning opens nothing and does not mark the link as followed, so
    // the gift stays out of reach.
    engine::Application::OpenUrl(url);
    // The mark must be set before the refresh, since UpdateButtonStatus asks IsLinkFollowed, which
    // reads it.
    ModuleRefer::MailModule().SetGainAttachmentEnabled(_mailData->GetMailId());
    UpdateButtonStatus();
  }
}

void MailOneButtonComponent::Reply() {
  Open<MailComposeUIMediator>({.defaultContactDict = {{_mailData->GetFromUid(), _mailData->GetFromName()}}});
}

void MailOneButtonComponent::OnGainAttachmentResponse(const BaseServiceResponse& response) {
  const auto request = response.ParamAs<MailGainAttachmentParameter>();
  // Answers for other mails arrive here too, so the id decides whether this part is concerned.
  if (request && request->mail_id == _mailData->GetMailId()) {
    UpdateButtonStatus();
  }
}
