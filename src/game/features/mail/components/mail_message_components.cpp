// Messages and invitations in mails.
#include "game/features/mail/components/mail_message_components.h"

#include "data/config/config_refer.h"
#include "data/config/game_configs.h"
#include "data/config/lord.h"
#include "data/db/user_info.h"
#include "engine/ui/widgets.h"
#include "framework/assets/custom_icon_loader.h"
#include "framework/service/service_manager.h"
#include "framework/service/ui_locker.h"
#include "framework/ui/rich_text.h"
#include "framework/ui/ui_manager.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/alliance/alliance_module.h"
#include "game/features/alliance/symbol/alliance_symbol.h"
#include "game/features/chat/chat_module.h"
#include "game/features/chat/contacts/contacts_chat_module.h"
#include "game/features/chat/emoji/emoji_module.h"
#include "game/features/chat/parameters.h"
#include "game/features/mail/mail_compose_parameter.h"
#include "game/features/player/player_module.h"
#include "game/features/player/translation/nlp_module.h"
#include "game/startup/settings/game_settings.h"
#include "game/ui/message_boxes.h"
#include "game/ui/toast_module.h"
#include "game/ui/widgets/language_renderer.h"
#include "net/requests/player.h"
#include "util/localization/i18n.h"
#include "util/localization/time_texts.h"

REGISTER_PART(MailChatComponent);
REGISTER_PART(MailAllianceInviteComponent);
REGISTER_MAIL_COMPONENT(MailChatComponent, "chat");
REGISTER_MAIL_COMPONENT(MailAllianceInviteComponent, "alliance_invitation");

namespace {

void Say(const char* key) {
  ModuleRefer::ToastModule().AddSimpleToast(Utils::I18N(key));
}

}  // namespace

void MailChatComponent::Describe(WindowDescription<Self>& part) {
  part.Bind(FIELD(_portrait), "p_icon_avater");
  part.Child<engine::Button>("p_icon_avater").Click(&Self::OnIconPressedCallBack);
  part.Bind(FIELD(_textMessage), "p_text_message");
  part.Bind(FIELD(_translateButton), "p_btn_translate").Click(&Self::OnTranslate);
  part.Bind(FIELD(_textTranslate), "p_text_translate").In("p_btn_translate");
  part.Child<engine::Button>("p_btn_report").Click(&Self::OnReportClick);
  part.Child<engine::Text>("p_text_report").Label("id_uppercase_report_chat");
  part.Child<engine::Button>("p_btn_reply").Click(&Self::OnReplyClick);
  part.Child<engine::Text>("p_text_reply").Label("id_uppercase_chat");
}

void MailChatComponent::Show(const Json& data) {
  const auto* profile = ConfigRefer::LordProfileConfig().Find(data["portrait"].AsText());
  CustomIconLoader::Instance().RequestCustomIcon(_portrait.Get(), profile ? profile->Image : "",
                                                 data["icon"].AsText());
  _text = data["text"].AsText();
  _targetText.clear();
  ShowText(false);
  if (!std::exchange(_isListening, true)) {
    ServiceManager::Instance().AddResponseCallback(PlayerReportChatParameter::SERVICE_EVENT_NAME,
                                                   To<&Self::OnReportCallback>(this));
  }
}

void MailChatComponent::Release() {
  BaseMailComponent::Release();
  if (std::exchange(_isListening, false)) {
    ServiceManager::Instance().RemoveResponseCallback(PlayerReportChatParameter::SERVICE_EVENT_NAME,
                                                      To<&Self::OnReportCallback>(this));
  }
}

void MailChatComponent::ShowText(bool isTranslated) {
  _translated = isTranslated;
  _textMessage->SetText(ModuleRefer::EmojiModule().ConvertEmoji(
      isTranslated ? _targetText : _text, static_cast<float>(_textMessage->FontSize())));
  _textTranslate->SetText(isTranslated ? Utils::I18N("chat_translated_lang", "0",
                                                     LanguageUtils::GetTranslatedLanguageName(_language))
                                       : Utils::I18N("chat_original_lang"));
}

void MailChatComponent::OnTranslate() {
  if (_translated || !_targetText.empty()) {
    ShowText(!_translated);
    return;
  }
  const Ref<MailChatComponent> self(this);
  const Ref<engine::RectTransform> button(engine::RectOf(_translateButton->Object()));
  UILocker::DoLock(std::vector{button});
  ModuleRefer::NLPModule().TranslateAsyc(
      ModuleRefer::PlayerModule().Uid(), _text, GameSettings::TranslatorLocale(), "en",
      [self, button](bool success, const std::string& text, const std::string& language) {
        if (self && success) {
          self->_targetText = text;
          self->_language = language;
          self->ShowText(true);
        }
        if (button) {
          UILocker::DoUnlock(std::vector{button});
        }
      });
}

void MailChatComponent::OnReportClick() {
  const int blockTime = ConfigRefer::GameConfigsConfig().GetIntValue("inform_block_time", 0);
  auto box = std::make_shared<MessageBoxTwoMediator::Parameter>();
  box->title = Utils::I18N("id_uppercase_report_chat");
  box->content = Utils::I18N("chat_report_content_description", "0", blockTime);
  box->confirmCallback = [uid = _mailData->GetFromUid(), text = _text] {
    ModuleRefer::ChatModule().SendChatReport(uid, text, {});
  };
  UIManager::Instance().Open(UINameConstant::MessageBoxTwoMediator, box);
}

void MailChatComponent::OnReportCallback(bool success, const BaseServiceResponse&) {
  if (success) {
    Say("toast_chat_report_success");
  }
}

void MailChatComponent::OnReplyClick() {
  ModuleRefer::PlayerModule().GetPlayerInfo(
      _mailData->GetFromUid(), [](const std::shared_ptr<UserInfoDatabaseCell>& sender) {
        if (!sender) {
          return;
        }
        Open<ContactsChatUIMediator>({.targetChannel = sender->chat_channel, .targetUid = sender->uid});
      });
}

void MailChatComponent::OnIconPressedCallBack() {
  using Card = ChatAvatarParameter;
  const ContactsChatModule& contacts = ModuleRefer::ContactsChatModule();
  const int64_t uid = _mailData->GetFromUid();
  const int buttons = Card::View | (contacts.CanChat(uid) || contacts.IsBlocked(uid) ? Card::Chat : 0) |
                      (contacts.CanAddContacts(uid) ? Card::AddContact : 0) |
                      (contacts.CanBlock(uid) ? Card::Block : 0) |
                      (contacts.CanCancelBlock(uid) ? Card::CancelBlock : 0);
  Open<ChatAvatarUIMediator>({.u_id = uid, .name = _mailData->GetFromName(), .butttonType = buttons});
}

void MailAllianceInviteComponent::Describe(WindowDescription<Self>& part) {
  Pane card = part.Card();
  card.Paragraph(BIND(_textDescription, "p_text_discription"));
  Pane alliance = card.Row();
  alliance.Part(BIND(_symbol)).Size(120, 160);
  Pane figures = alliance.Column();
  figures.Heading(BIND(_textName, "p_text_alliance_name"));
  figures.Figure("id_leader", BIND(_textLeader, "p_text_leader_value"));
  figures.Figure("id_power", BIND(_textPower, "p_text_power_value"));
  figures.Figure("id_members", BIND(_textMembers, "p_text_members_value"));
  figures.Figure("id_language", BIND(_textLanguage, "p_text_language_value"));
  Pane foot = card.Foot();
  foot.Button("id_uppercase_turn_down", &Self::OnReject).Name("p_btn_reject").Red();
  foot.Button("id_uppercase_mail", &Self::OnMail).Name("p_btn_mail");
  foot.Button("id_uppercase_join", &Self::OnJoin).Name("p_btn_join");
}

void MailAllianceInviteComponent::Show(const Json& data) {
  _overview = data;
  const std::string name = "[" + data["alliance_acronym"].AsText() + "]" + data["alliance_name"].AsText();
  _textName->SetText(name);
  _textLeader->SetText(data["name"].AsText());
  _textPower->SetText(Utils::FormatThousands(data["battle_power"].AsLong()));
  _textMembers->SetText(Utils::FormatThousands(data["member_count"].AsLong()));
  _textLanguage->SetText(LanguageUtils::GetLanguageName(data["language"].AsText()));
  _textDescription->SetText(Utils::I18N("alliance_invite_received_description", "0", name));
  _symbol->SetSymbol(data["symbol"].AsInt());
}

// The module awaits the answers, since the mail may be closed by then.

void MailAllianceInviteComponent::OnReject() {
  AllianceModule& alliances = ModuleRefer::AllianceModule();
  alliances.SendRefuseInviteRequest(_overview["alliance_id"].AsLong(), {}).Then(&alliances, [] {
    EventManager::Instance().TriggerEvent(GenericEvent(EventConstant::MAIL_CLOSE));
  });
}

void MailAllianceInviteComponent::OnJoin() {
  AllianceModule& alliances = ModuleRefer::AllianceModule();
  alliances.SendAcceptInviteRequest(_overview["alliance_id"].AsLong(), {}).Then(&alliances, [] {
    Say("toast_alliance_join_success");
  });
}

void MailAllianceInviteComponent::OnMail() {
  auto mail = std::make_shared<MailComposeParameter>();
  mail->defaultContactDict[_overview["uid"].AsLong()] = _overview["name"].AsText();
  UIManager::Instance().Open(UINameConstant::MailComposeUIMediator, mail);
}
