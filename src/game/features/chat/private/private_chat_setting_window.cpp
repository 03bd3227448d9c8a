// PrivateChatSettingUIMediator: a conversation's notices, its place in the list, its history, and the
// contact.
#include "data/db/contact.h"
#include "data/db/user_info.h"
#include "framework/service/if_not_done.h"
#include "game/base/module_refer.h"
#include "game/features/chat/chat_portraits.h"
#include "game/features/chat/contacts/contacts_chat_module.h"
#include "game/features/chat/parameters.h"
#include "game/features/player/player_samples.h"
#include "game/ui/kit.h"
#include "game/ui/widgets/switch_component.h"

// Lets the player mute or pin a private conversation, clear its history, and add or delete the
// partner as a contact. OnOpen finds the partner by the channel in Given() and closes the window
// if there is none, so the other methods use _userInfo without a test. The switches write to the
// settings for this kind of conversation, and the contact buttons follow the contact database
// while the window is open. Deleting and clearing ask first and end in LeaveConversation.
class PrivateChatSettingUIMediator : public Window<PrivateChatSettingParameter> {
 public:
  using Self = PrivateChatSettingUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  using ModType = ChatMessageResponse::ModType;

  static ContactsChatModule& Contacts() { return ModuleRefer::ContactsChatModule(); }
  /// Closes the settings, and the conversation behind them.
  static void LeaveConversation();
  // Looked up at each call by the kind of conversation, so muting a talk with a moderator leaves
  // the normal one with the same channel as it was.
  const ContactsChatModule::ChatSettings& Settings() const {
    return Contacts().GetChatSettings(Given().modType);
  }
  void ShowContactButtons();
  bool IsFriend() const;

  void OnOpen(const PrivateChatSettingParameter& given) override;
  void ShowMute();
  void OnMuteSwitched(bool isOn);
  void OnStickyTopSwitched(bool isOn) { Settings().SetStickyTop(Given().targetChannelId, isOn); }
  void OnAddContactClick() { Contacts().SendAddContact(_userInfo->uid, _addContact); }
  void OnDeleteClick();
  void OnClearHistoryClick();
  void OnAvatarClick();

  Ref<engine::Image> _avatar;
  Ref<engine::Text> _textName;
  Ref<SwitchComponent> _mute;
  Ref<SwitchComponent> _stickyTop;
  Ref<engine::Button> _addContact;
  Ref<engine::Button> _delete;
  std::shared_ptr<UserInfoDatabaseCell> _userInfo;  // the partner
};

REGISTER_WINDOW(PrivateChatSettingUIMediator);

void PrivateChatSettingUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog("id_uppercase_chat_info").Size(760, 0).Sample([] {
    return PrivateChatSettingParameter{.targetChannelId = PlayerSamples::Neighbour};
  });
  Pane row = window.Row();
  row.Stage()
      .On("sp_card")
      .Name("p_btn_avatar")
      .OnClick(&Self::OnAvatarClick)
      .Size(210, 210)
      .Image(BIND(_avatar));
  Pane card = row.Card();
  card.Heading(BIND(_textName));
  Pane mute = card.Row();
  mute.Text("chat_mute_notifications");
  mute.Part(BIND(_mute, "p_switch_mute_notifications"));
  Pane pin = card.Row();
  pin.Text("chat_pin_to_top");
  pin.Part(BIND(_stickyTop, "p_switch_top_sticky"));
  Pane foot = window.Foot();
  foot.Button("id_uppercase_clear_history", &Self::OnClearHistoryClick).Name("p_btn_clear_history");
  // Both contact buttons have a place here, and ShowContactButtons leaves at most one of them
  // visible.
  foot.Button(BIND(_delete, "p_btn_delete"), "id_uppercase_delete_contact", &Self::OnDeleteClick).Red();
  foot.Button(BIND(_addContact, "p_btn_add_contact"), "id_uppercase_add_contact", &Self::OnAddContactClick);
}

void PrivateChatSettingUIMediator::OnOpen(const PrivateChatSettingParameter& given) {
  const int64_t channel = given.targetChannelId;
  _userInfo = DBRefer::UserInfoDatabase().GetUserInfoByChannel(channel);
  // Everything below needs the partner's record, so the method ends here without filling a widget
  // or listening for changes.
  if (!_userInfo) {
    CloseSelf();
    return;
  }
  const bool isModerator = given.modType == ModType::ToMod;
  _textName->SetText(isModerator ? _userInfo->mod_name : _userInfo->FullNameWithAllianceAcronym());
  ChatPortraits::Show(*_avatar, *_userInfo, isModerator);
  // The buttons are set once for the present state and again at each change of the contacts. Both
  // need _userInfo, so this comes after the lookup.
  ShowContactButtons();
  Listen().On(DBRefer::ContactDatabase().OnBatchChanged, &Self::ShowContactButtons);
  // Kept in a method of its own because OnMuteSwitched calls it again when a request fails.
  ShowMute();
  _stickyTop->FeedData(std::make_shared<SwitchComponentData>(Settings().IsStickyTop(channel),
                                                             To<&Self::OnStickyTopSwitched>(this)));
}

/// The partner's card, which opens from here, can delete or block him, too.
void PrivateChatSettingUIMediator::ShowContactButtons() {
  const bool isPlayer = Given().modType != ModType::ToMod;
  // A friend gets only the delete button, a stranger only the add button, and a blocked stranger
  // neither, as the block has to be lifted first. In a conversation with a moderator both are
  // hidden.
  SetVisible(_addContact, isPlayer && !IsFriend() && !Contacts().CanCancelBlock(_userInfo->uid));
  SetVisible(_delete, isPlayer && IsFriend());
}

bool PrivateChatSettingUIMediator::IsFriend() const {
  // The contact is fetched anew each time instead of being kept, so that a change in the database
  // shows at the next call.
  const auto contact = DBRefer::ContactDatabase().GetContact(_userInfo->uid);
  return contact && contact->IsFriend();
}

void PrivateChatSettingUIMediator::LeaveConversation() {
  // The steps go by the order of the windows and not by name: the settings have to be on top, with
  // the conversation directly below.
  UIManager::Instance().BackToPrevious();
  UIManager::Instance().BackToPrevious();
}

void PrivateChatSettingUIMediator::ShowMute() {
  _mute->FeedData(std::make_shared<SwitchComponentData>(Settings().IsMute(Given().targetChannelId),
                                                        To<&Self::OnMuteSwitched>(this)));
}

void PrivateChatSettingUIMediator::OnMuteSwitched(bool isOn) {
  // The choice is stored at once, before the request is answered. If the player mutes and the
  // request is not done, the setting goes back from true to false, and ShowMute feeds the switch
  // again, which would otherwise still show the player's choice. Conversations of other kinds send
  // no request, so there is nothing to take back.
  Settings().SetMute(Given().targetChannelId, isOn);
  if (Given().modType == ModType::Normal) {
    IfNotDone(Contacts().RequestSetIgnoreNotification(_userInfo->uid, isOn, _mute), this, [this, isOn] {
      Settings().SetMute(Given().targetChannelId, !isOn);
      ShowMute();
    });
  }
}

// The windows close only in Then, after the request for the deletion, and not directly after the
// player's yes as when the history is cleared.
void PrivateChatSettingUIMediator::OnDeleteClick() {
  Ask("id_uppercase_delete_contact", "chat_delete_contact_warning")
      .Buttons("id_uppercase_delete", "id_uppercase_no")
      .Risky()
      .OnYes(this, [this] {
        // Nothing else may open meanwhile: it would be left in the conversation's place.
        Contacts().SendDeleteContact(_userInfo->uid, this).Then(this, [] { LeaveConversation(); });
      });
}

void PrivateChatSettingUIMediator::OnClearHistoryClick() {
  Ask("id_uppercase_clear_history", "chat_clear_history_warning")
      .Buttons("id_uppercase_clear", "id_uppercase_no")
      .Risky()
      .OnYes(this, [this] {
        // Comes before LeaveConversation, because Given() belongs to the window that is about to
        // close.
        Contacts().DeletePrivateChats(Given().targetChannelId, Given().modType);
        LeaveConversation();
      });
}

void PrivateChatSettingUIMediator::OnAvatarClick() {
  using enum ChatAvatarParameter::BtnType;
  if (Given().modType == ModType::Normal) {
    const int relation = IsFriend() ? RemoveContact : AddContact;
    // The block is looked up at the click, as it may have changed since the window was opened.
    const bool isBlocked = Contacts().CanCancelBlock(_userInfo->uid);
    // View, Mail and ReportChat are offered in both cases. A blocked player adds only CancelBlock
    // to them; a friend who is not blocked adds Block and RemoveContact, and a stranger Block and
    // AddContact.
    const int buttons =
        View | Mail | ReportChat | (isBlocked ? static_cast<int>(CancelBlock) : Block | relation);
    Open<ChatAvatarUIMediator>({.u_id = _userInfo->uid, .name = _userInfo->name, .butttonType = buttons});
  }
}
