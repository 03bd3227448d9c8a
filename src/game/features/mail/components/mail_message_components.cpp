// Parts of mails that come from players: a message, and an invitation to an alliance.
#include "data/db/user_info.h"
#include "framework/ui/rich_text.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/features/alliance/alliance_module.h"
#include "game/features/alliance/symbol/alliance_symbol.h"
#include "game/features/chat/chat_module.h"
#include "game/features/chat/contacts/contacts_chat_module.h"
#include "game/features/chat/parameters.h"
#include "game/features/chat/translate_link.h"
#include "game/features/mail/components/mail_builder.h"
#include "game/features/mail/components/mail_parts.h"
#include "game/features/mail/parameters.h"
#include "game/features/player/player_module.h"
#include "game/ui/whereabouts.h"
#include "game/ui/widgets/language_renderer.h"
#include "net/requests/player.h"

// A player's letter with its sender's portrait, a link for translating it, and buttons to report
// or answer it. Describe ties the widgets to the Refs, Show fills them from the mail's data, and
// the click handlers later take the sender from _mailData and the words from _text.
class MailChatComponent : public BaseMailComponent {
 public:
  using Self = MailChatComponent;
  static void Describe(WindowDescription<Self>& part);

 protected:
  void Show(const Json& data) override;

 private:
  // Reports the text as the mail brought it, whatever the translate link may have put into the
  // paragraph since.
  void OnReportClick() { ModuleRefer::ChatModule().AskForChatReport(_mailData->GetFromUid(), _text); }
  void OnReplyClick();
  void OnIconPressedCallBack();

  Ref<engine::Image> _portrait;
  Ref<RichText> _textMessage;
  Ref<TranslateLink> _translate;
  Ref<engine::SceneObject> _answers;
  // Kept by Show for OnReportClick, which runs long after the mail's data has been handed in.
  std::string _text;
};
REGISTER_PART(MailChatComponent);
REGISTER_MAIL_COMPONENT(MailChatComponent, "chat");

void MailChatComponent::Describe(WindowDescription<Self>& part) {
  Pane card = part.CardRow();
  Pane side = card.Column().Size(84, 0);
  side.Image(BIND(_portrait, "p_icon_avater")).Size(84, 84).OnClick(&Self::OnIconPressedCallBack);
  side.Space();
  Pane lines = card.Column().Grow();
  lines.Paragraph(BIND(_textMessage, "p_text_message")).Lines(2);
  lines.Part(BIND(_translate));
  // Both buttons sit in one bound row, so Show can hide them together and OnReplyClick can pass
  // their common rectangle.
  Pane foot = lines.Row(BIND(_answers)).AlignRight();
  foot.Button("id_uppercase_report_chat", &Self::OnReportClick).Name("p_btn_report").Red();
  foot.Button("id_uppercase_chat", &Self::OnReplyClick).Name("p_btn_reply");
}

void MailChatComponent::Show(const Json& data) {
  ShowPortrait(*_portrait, data["portrait"], data["icon"]);
  _text = data["text"].AsText();
  // The paragraph gets its words through the link; nothing else here writes to it, so without this
  // call it would stay without the message.
  _translate->SetText(*_textMessage, _text, "en");
  // On the player's own letter the sender is himself, so there is nobody to report or to answer.
  SetVisible(_answers, !IsOwnLetter());
}

// Opens the chat with the sender. His channel is read from the user database: if his row is there
// the chat opens at once, otherwise the row is requested and the same lambda runs again after the
// answer.
void MailChatComponent::OnReplyClick() {
  const int64_t uid = _mailData->GetFromUid();
  // Holds copies of the uid and of the place where the player was at the click, and no pointer to
  // this component, so it can run after the mail is gone. It looks the sender up anew, as the
  // first look may have found nothing. With still no row, or the player elsewhere by then, nothing
  // opens.
  const auto open = [uid, here = Whereabouts()] {
    if (const auto sender = DBRefer::UserInfoDatabase().FindCell(uid); sender && here.IsSame()) {
      Open<ContactsChatUIMediator>({.targetChannel = sender->chat_channel, .targetUid = sender->uid});
    }
  };
  if (DBRefer::UserInfoDatabase().FindCell(uid)) {
    open();
  } else {  // the buttons take no second tap meanwhile
    // The response itself is ignored: whether the request helped shows in whether the database now
    // has the row.
    ModuleRefer::PlayerModule().GetPlayerInfo(uid, engine::RectOf(*_answers),
                                              [open](const BaseServiceResponse&) { open(); });
  }
}

// Opens the sender's card with the buttons that the player's relation to him allows at this
// moment.
void MailChatComponent::OnIconPressedCallBack() {
  using Card = ChatAvatarParameter;
  const ContactsChatModule& contacts = ModuleRefer::ContactsChatModule();
  const int64_t uid = _mailData->GetFromUid();
  // A set of flags joined by OR. View is in it unconditionally. Chat is offered to a blocked
  // sender too, even where CanChat says no. For a sender who can be chatted with and blocked, but
  // not added, the result is View | Chat | Block.
  const int buttons = Card::View | (contacts.CanChat(uid) || contacts.IsBlocked(uid) ? Card::Chat : 0) |
                      (contacts.CanAddContacts(uid) ? Card::AddContact : 0) |
                      (contacts.CanBlock(uid) ? Card::Block : 0) |
                      (contacts.CanCancelBlock(uid) ? Card::CancelBlock : 0);
  Open<ChatAvatarUIMediator>({.u_id = uid, .name = _mailData->GetFromName(), .butttonType = buttons});
}

// An invitation to an alliance. Show fills the figures and keeps the whole data in _overview, from
// which the three buttons later take the alliance's id or the inviter's uid and name.
class MailAllianceInviteComponent : public BaseMailComponent {
 public:
  using Self = MailAllianceInviteComponent;
  static void Describe(WindowDescription<Self>& part);

 protected:
  void Show(const Json& data) override;

 private:
  void OnReject();
  void OnMail();
  void OnJoin();

  Ref<engine::Text> _textName;
  Ref<AllianceSymbol> _symbol;
  Ref<engine::Text> _textLeader;
  Ref<engine::Text> _textPower;
  Ref<engine::Text> _textMembers;
  Ref<engine::Text> _textLanguage;
  Ref<engine::Text> _textDescription;
  // The invitation as Show received it; the buttons are pressed after Show has returned and need
  // its ids.
  Json _overview;
};
REGISTER_PART(MailAllianceInviteComponent);
REGISTER_MAIL_COMPONENT(MailAllianceInviteComponent, "alliance_invitation");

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
  // Acronym "ABC" and name "Wolves" give "[ABC]Wolves", used both as the heading and as argument
  // {0} of the description.
  const std::string name = "[" + data["alliance_acronym"].AsText() + "]" + data["alliance_name"].AsText();
  _textName->SetText(name);
  _textLeader->SetText(data["name"].AsText());
  _textPower->SetText(AmountFormat::Whole(data["battle_power"].AsLong()));
  _textMembers->SetText(AmountFormat::Whole(data["member_count"].AsLong()));
  _textLanguage->SetText(LanguageUtils::GetLanguageName(data["language"].AsText()));
  _textDescription->SetText(Utils::I18N("alliance_invite_received_description", "0", name));
  _symbol->SetSymbol(data["symbol"].AsInt());
}

// The module awaits the answers, since the mail may be closed by then.

/// By then the player may read another mail.
void MailAllianceInviteComponent::OnReject() {
  AllianceModule& alliances = ModuleRefer::AllianceModule();
  // Looked up before the request goes out, while this component still sits in its window.
  const auto* mail = Object().GetInParents<UIMediator>(true);
  // The lambda takes the window's id by value instead of the pointer, which would dangle if the
  // window were destroyed before the answer.
  alliances.SendRefuseInviteRequest(_overview["alliance_id"].AsLong(), this)
      .Then(&alliances, [window = mail->RuntimeId] { UIManager::Instance().Close(window, nullptr, false); });
}

void MailAllianceInviteComponent::OnJoin() {
  AllianceModule& alliances = ModuleRefer::AllianceModule();
  // The callback captures nothing and shows a toast, so it needs neither this component nor its
  // window. Unlike a refusal, joining leaves the mail open.
  alliances.SendAcceptInviteRequest(_overview["alliance_id"].AsLong(), this).Then(&alliances, [] {
    Toast("toast_alliance_join_success");
  });
}

void MailAllianceInviteComponent::OnMail() {
  // Starts a new letter with one recipient already filled in, as uid and name: the same person
  // whom Show presents as the leader.
  Open<MailComposeUIMediator>(
      {.defaultContactDict = {{_overview["uid"].AsLong(), _overview["name"].AsText()}}});
}
