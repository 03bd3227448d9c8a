// ChatAvatarUIMediator: the card of what can be done with another player.
#include "data/db/user_info.h"
#include "framework/assets/custom_icon_loader.h"
#include "game/base/module_refer.h"
#include "game/features/chat/chat_module.h"
#include "game/features/chat/contacts/contacts_chat_module.h"
#include "game/features/chat/parameters.h"
#include "game/features/mail/parameters.h"
#include "game/features/player/moderation/mod_module.h"
#include "game/features/player/moderation/parameters.h"
#include "game/features/player/player_module.h"
#include "game/features/player/player_samples.h"
#include "game/ui/kit.h"
#include "net/requests/player.h"

// Shows a card about one player and carries out the action tapped on it. The table from Choices()
// drives both ends: Describe builds a button from each row, and OnOpen switches each on or off by
// its flag in butttonType. Changes to the contacts run through CloseAfter, which waits for the
// answer, tells the opener and closes the card. The chat buttons run through WithPlayer, because
// the chat window needs the channel from the player's database row and the opener gives only an
// id. The handlers read Given() when they run, so it is the state they share.
class ChatAvatarUIMediator : public Window<ChatAvatarParameter> {
 public:
  using Self = ChatAvatarUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  using BtnType = ChatAvatarParameter::BtnType;
  using ModType = ChatMessageResponse::ModType;
  using Player = const UserInfoDatabaseCell&;
  using Row = const std::shared_ptr<UserInfoDatabaseCell>&;  // null until it has come

  // One row ties a flag to its button and handler, so a new action needs a flag, a row here and a
  // method; Describe and OnOpen pick it up by looping.
  struct Choice {
    BtnType type;
    const char* button;
    const char* sprite;
    const char* caption;
    void (Self::*onClick)();
  };
  static std::vector<Choice> Choices();
  static ContactsChatModule& Contacts() { return ModuleRefer::ContactsChatModule(); }
  // Static, like Contacts(), so that the lambdas given to WithPlayer can call it without a
  // capture; a lambda with captures would not convert to the plain function pointer taken there.
  static void OpenChat(Player player, ModType modType);

  void OnOpen(const ChatAvatarParameter& given) override;
  void ShowPortrait(Row player);
  void CloseAfter(const std::optional<SentRequest>& request, BtnType type);
  void DispatchCallback(BtnType type);
  /// Once the player's row is there, if the card is still open by then.
  void WithPlayer(void (*action)(Player));

  void OnViewClick();
  void OnChatClick();
  void OnSendMailClick();
  void OnAddContact() { CloseAfter(Contacts().SendAddContact(Given().u_id, &Object()), BtnType::AddContact); }
  void OnReportPortraitClick();
  void OnReportChatClick();
  void OnDeleteContactClick();
  void OnBlockClick();
  void OnCancelBlockClick() {
    CloseAfter(Contacts().SendCancelBlockContact(Given().u_id, &Object()), BtnType::CancelBlock);
  }
  // Neither this nor the moderator report below passes through DispatchCallback, so the opener's
  // callBack hears nothing of them.
  void OnClick_btn_mute() { Open<ModMuteUIMediator>({.uid = Given().u_id}); }
  void OnClick_btn_report_mod() { Open<ModReportUIMediator>({.uid = Given().u_id}); }
  void OnChatAsModClick();
  void OnChatToModClick();

  Ref<engine::Image> _portrait;
  Ref<engine::Text> _textName;
  Ref<engine::Text> _textTitle;
};

REGISTER_WINDOW(ChatAvatarUIMediator);

// Row order is the order in which Describe adds the buttons. The button names must differ from one
// another, since OnOpen finds each button by its name alone.
std::vector<ChatAvatarUIMediator::Choice> ChatAvatarUIMediator::Choices() {
  using enum ChatAvatarParameter::BtnType;
  return {
      {View, "p_btn_view", "sp_icon_account", "id_uppercase_view", &Self::OnViewClick},
      {Chat, "p_btn_chat", "sp_icon_chat", "id_uppercase_chat", &Self::OnChatClick},
      {Mail, "p_btn_send_mail", "sp_icon_mail", "id_uppercase_send_mail", &Self::OnSendMailClick},
      {AddContact, "p_btn_add_contact", "sp_icon_friends", "id_uppercase_add_contact", &Self::OnAddContact},
      {ReportPortrait, "p_btn_report_portrait", "sp_icon_report", "id_uppercase_report_avatar",
       &Self::OnReportPortraitClick},
      {ReportChat, "p_btn_report_chat", "sp_icon_report", "ReportChat", &Self::OnReportChatClick},
      {RemoveContact, "p_btn_delete_contact", "sp_icon_delete", "id_uppercase_delete_contact",
       &Self::OnDeleteContactClick},
      {Block, "p_btn_block", "sp_icon_block", "id_uppercase_block", &Self::OnBlockClick},
      {CancelBlock, "p_btn_cancel_block", "sp_icon_unblock", "contacts_remove_block",
       &Self::OnCancelBlockClick},
      {Mute, "p_btn_mute", "sp_icon_mute", "id_uppercase_mute", &Self::OnClick_btn_mute},
      {ReportMod, "p_btn_report_mod", "sp_icon_report", "id_uppercase_report_mod",
       &Self::OnClick_btn_report_mod},
      {ChatAsMod, "p_btn_chat_as_mod", "sp_icon_avatar_mod", "mod_chat_as_mod_button",
       &Self::OnChatAsModClick},
      {ChatToMod, "p_btn_chat_to_mod", "sp_icon_avatar_mod", "mod_chat_to_mod_button",
       &Self::OnChatToModClick},
  };
}

void ChatAvatarUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Title(BIND(_textName)).Size(880, 0).Sample([] {
    using enum ChatAvatarParameter::BtnType;
    // The mask is 1 + 2 + 8 + 128 + 2048 + 4096 = 6283, which OnOpen turns into six active buttons
    // out of thirteen.
    return ChatAvatarParameter{.u_id = PlayerSamples::Neighbour,
                               .name = "Merlin",
                               .butttonType = View | Chat | AddContact | Block | ChatAsMod | ChatToMod};
  });
  window.Text(BIND(_textTitle, "p_text_join_group_inviter")).Centered();
  auto [player, choices] = window.Columns(1, 2);
  player.Stage().On("sp_card").Size(0, 230).Image(BIND(_portrait));
  Pane grid = choices.Grid(3);
  // Every button is built, whatever the mask, because the parameter is not known here; OnOpen does
  // the choosing.
  for (const Choice& choice : Choices()) {
    grid.IconButton({}, choice.sprite, choice.onClick).Name(choice.button).Caption(choice.caption);
  }
}

void ChatAvatarUIMediator::OnOpen(const ChatAvatarParameter& given) {
  _textName->SetText(given.name);
  _textTitle->SetText(given.title);
  SetVisible(_textTitle, !given.title.empty());
  // Null when the database has no row for this player. The card still opens then, with the name
  // and title that the opener gave.
  const auto known = DBRefer::UserInfoDatabase().FindCell(given.u_id);
  if (given.isModerator) {
    // A moderator gets the common icon, and the row is not requested below either, so the card
    // does not show the player's own portrait.
    ShowSprite(_portrait, ModModule::ICON_MOD);
  } else {
    ShowPortrait(known);
  }
  if (!known && !given.isModerator) {  // such as the writer of a letter
    // The portrait is thus set twice for an unknown player: at once with the placeholder, and
    // again when the answer brings the row.
    ModuleRefer::PlayerModule().GetPlayerInfo(
        given.u_id, Weakly<Row>(this, [this](Row player) { ShowPortrait(player); }));
  }
  for (const Choice& choice : Choices()) {
    // Sets both states, not just the hidden one. With butttonType 1152 (ReportMod | Block), 1152 &
    // 128 is 128 and keeps Block, while 1152 & 1 is 0 and hides View.
    GetTransformWithUniqueName(choice.button)->Object().SetActive((given.butttonType & choice.type) != 0);
  }
}

// A null row is allowed and gives the placeholder sprite with no custom icon.
void ChatAvatarUIMediator::ShowPortrait(Row player) {
  CustomIconLoader::Instance().RequestCustomIcon(
      _portrait.Get(), player ? player->PortraitPath() : "sp_portrait_unknown", player ? player->icon : "");
}

/// Tells the opener once the server has agreed, and closes the card.
void ChatAvatarUIMediator::CloseAfter(const std::optional<SentRequest>& request, BtnType type) {
  // An empty request means there is no answer to wait for: the card stays open and the opener is
  // not told.
  if (request) {
    request->Then(this, [this, type] { DispatchCallback(type); });
  }
}

void ChatAvatarUIMediator::DispatchCallback(BtnType type) {
  // The delegate is optional. It runs before CloseSelf, so the opener's code finds the card still
  // open.
  if (Given().callBack) {
    Given().callBack(type);
  }
  CloseSelf();
}

// Runs the action at once if the row is in the database, otherwise after fetching it. The answer
// itself is not used: act looks the row up again, and if it is still missing the tap ends without
// effect.
void ChatAvatarUIMediator::WithPlayer(void (*action)(Player)) {
  const auto act = [this, action] {
    if (const auto player = DBRefer::UserInfoDatabase().FindCell(Given().u_id)) {
      action(*player);
    }
  };
  if (DBRefer::UserInfoDatabase().FindCell(Given().u_id)) {
    act();
  } else {  // the card takes no second tap meanwhile
    ModuleRefer::PlayerModule().GetPlayerInfo(Given().u_id, engine::RectOf(Object()),
                                              Weakly<const BaseServiceResponse&>(this, act));
  }
}

void ChatAvatarUIMediator::OpenChat(Player player, ModType modType) {
  Open<ContactsChatUIMediator>(
      {.targetChannel = player.chat_channel, .targetUid = player.uid, .modType = modType});
}

void ChatAvatarUIMediator::OnViewClick() {
  ModuleRefer::PlayerModule().ViewPlayerInfo(
      Given().u_id, engine::RectOf(GetTransformWithUniqueName("p_btn_view")->Object()));
}

// The opener may offer Chat for a blocked player too, as ChatItemBase::OpenNormal does; the tap
// then gives this message instead of a chat.
void ChatAvatarUIMediator::OnChatClick() {
  WithPlayer([](Player player) {
    if (Contacts().IsBlocked(player.uid)) {
      Toast("contacts_blocked_by_others");
    } else {
      OpenChat(player, ModType::Normal);
    }
  });
}

void ChatAvatarUIMediator::OnChatAsModClick() {
  WithPlayer([](Player player) { OpenChat(player, ModType::AsMod); });
}

void ChatAvatarUIMediator::OnChatToModClick() {
  WithPlayer([](Player player) {
    // Both conditions must hold to open the chat with this player: the row still says moderator,
    // and CanRequireMore agrees. Otherwise ConcatMod takes over.
    if (player.IsMod() && ModuleRefer::ModModule().CanRequireMore()) {
      OpenChat(player, ModType::ToMod);
    } else {
      ModuleRefer::ModModule().ConcatMod();
    }
  });
}

void ChatAvatarUIMediator::OnSendMailClick() {
  // Needs only the id and name from the opener, so it does not go through WithPlayer.
  Open<MailComposeUIMediator>({.defaultContactDict = {{Given().u_id, Given().name}}});
}

void ChatAvatarUIMediator::OnReportPortraitClick() {
  // Closes as soon as the result is Sent, without waiting for an answer and without calling
  // callBack. Any other result leaves the card open.
  if (SendRequest(PlayerReportIconParameter(Given().u_id)).Result() == ServiceResult::Sent) {
    CloseSelf();
  }
}

/// It is about the player's latest line in the private chat.
void ChatAvatarUIMediator::OnReportChatClick() {
  std::string line;
  const auto player = DBRefer::UserInfoDatabase().FindCell(Given().u_id);
  const auto chat =
      player ? Contacts().GetPrivateHistoryMessages(player->chat_channel, ModType::Normal) : std::nullopt;
  // Each match overwrites line, so the last one in list order wins: with senders 7, 9, 7 and u_id
  // 7 the third text is taken. Without a row or a history the loop runs over Messages() instead,
  // and without a match line stays empty.
  for (const ChatMessageResponse& message : chat.value_or(PrivateChatHisotryCache::Messages())) {
    line = message.Uid() == Given().u_id ? message.text : line;
  }
  ModuleRefer::ChatModule().AskForChatReport(Given().u_id, line);
  CloseSelf();
}

void ChatAvatarUIMediator::OnDeleteContactClick() {
  // Nothing is sent until the question is answered with yes; the card closes later still, in
  // CloseAfter.
  Ask("id_uppercase_delete_contact", "chat_delete_contact_warning")
      .Buttons("id_uppercase_delete")
      .Risky()
      .OnYes(this, [this] {
        CloseAfter(Contacts().SendDeleteContact(Given().u_id, &Object()), BtnType::RemoveContact);
      });
}

void ChatAvatarUIMediator::OnBlockClick() {
  Ask("id_uppercase_block_contact", "chat_contact_block_confirm")
      .Buttons("id_uppercase_block")
      .Risky()
      .OnYes(this,
             [this] { CloseAfter(Contacts().SendBlockContact(Given().u_id, &Object()), BtnType::Block); });
}
