// ContactsChatUIMediator: a private conversation, with the way to the others beside it.
#include "data/db/contact.h"
#include "data/db/user_info.h"
#include "engine/animation/tween.h"
#include "engine/ui/layout.h"
#include "framework/service/quiet_request.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/red_point_events.h"
#include "game/features/chat/chat_window_base.h"
#include "game/features/chat/contacts/contacts_chat_module.h"
#include "game/features/chat/private/contacts_shortcut.h"
#include "game/features/player/player_module.h"
#include "game/features/player/player_samples.h"
#include "game/ui/hud_red_point_id.h"
#include "net/requests/contact.h"
#include "net/requests/player.h"

// Lets the player read and write in one private conversation and move to others through a bar that
// can slide away. TalkTo is the way into a conversation, both on opening and on a choice in the
// bar: it marks the old one as read, sets the target, clears the view and asks for the partner.
// His answer leads to UpdateUI, which draws the heading and then the history. Later events renew
// only the part they concern, so that reading isn't disturbed. Sending passes through MayWrite,
// which needs the partner's data.
class ContactsChatUIMediator : public Window<ContactsChatParameter, ChatWindowBase> {
 public:
  using Self = ContactsChatUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  using ModType = ChatMessageResponse::ModType;

  // The way of the bar with the other conversations.
  static constexpr float ExpandDistance = 360;
  static constexpr float SecondsOfSlide = 0.1f;

  static ContactsChatModule& Contacts() { return ModuleRefer::ContactsChatModule(); }
  static bool IsShown(const ChatMessageResponse& message) {
    return !Contacts().CanCancelBlock(message.Uid());
  }
  /// Tells the player why his lines can't reach the partner.
  bool MayWrite() const;

  void OnOpen(const ContactsChatParameter& given) override;
  void OnClose() override { MarkRead(); }
  void TalkTo(const ContactsChatParameter& conversation);
  void UpdateUI();
  /// What of the partner can change during a conversation.
  void ShowPartner();
  void ShowHistory();
  void MarkRead();
  void ShowShortcut(bool isShown);
  engine::RectTransform& ShortcutRect() const { return *engine::RectOf(_shortcut->Object()); }

  bool Send(const std::string& text) override;
  void OnPrivateSettingClick();
  void OnAddContactsClicked() { Contacts().SendAddContact(_target.targetUid, _addContactButton); }
  void OnCollapseClick();
  void OnExpandClick();
  void OnReceiveChatMessage(const ChatMessageResponse& message);
  void OnTempContactsUpdate();

  Ref<engine::Text> _textTitle;
  Ref<engine::Button> _settingsButton;
  Ref<ContactsShortcut> _shortcut;
  Ref<engine::Button> _collapse;
  Ref<engine::Button> _expand;
  Ref<engine::SceneObject> _temporaryHint;
  Ref<engine::Button> _addContactButton;
  // While it plays, clicks on both arrows are ignored.
  engine::Tween _slide;
  ContactsChatParameter _target;
  std::shared_ptr<UserInfoDatabaseCell> _targetUserInfo;  // null until it has come
  bool _isBlocked = false;                                // when the history was last shown
  bool _hasNewLines = false;                              // in any private chat
};

REGISTER_WINDOW(ContactsChatUIMediator);

void ContactsChatUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen().Title(BIND(_textTitle)).Sample([] {
    return ContactsChatParameter{.targetChannel = PlayerSamples::Neighbour,
                                 .targetUid = PlayerSamples::Neighbour};
  });
  window.Header()
      .IconButton(BIND(_settingsButton, "p_btn_private_chat_settings"), "sp_icon_settings",
                  &Self::OnPrivateSettingClick)
      .Size(52, 52);
  Pane sides = window.Row().Grow();
  // The bar and the talk share the width as 1 to 3.
  sides.Part(BIND(_shortcut)).Grow().Share(1);
  sides.IconButton(BIND(_collapse, "p_btn_collapse"), "sp_icon_arrow_left", &Self::OnCollapseClick)
      .Size(40, 40);
  sides.IconButton(BIND(_expand, "p_btn_expand"), "sp_icon_arrow_right", &Self::OnExpandClick)
      .Size(40, 40)
      .Hidden();
  Pane talk = sides.Column().Grow().Share(3);
  Pane hint = talk.CardRow(BIND(_temporaryHint));
  hint.Text("contacts_temporary_add_tip").Small();
  hint.Button(BIND(_addContactButton, "p_btn_add_contact"), "id_uppercase_add_contact",
              &Self::OnAddContactsClicked)
      .Size(0, 52);
  DescribeChat(talk);
}

void ContactsChatUIMediator::OnOpen(const ContactsChatParameter& given) {
  // The partner's card and profile lead here, too: the way back would pass the same conversation twice.
  if (const auto* earlier = FindWindow<Self>(); earlier != nullptr && earlier != this) {
    UIManager::Instance().Close(earlier->RuntimeId, nullptr, false);
  }
  Listen().On(Contacts().OnReceive, &Self::OnReceiveChatMessage);
  // Listening starts before the bar is filled, so a choice made from then on reaches TalkTo.
  Listen().On(_shortcut->OnContactChanged, &Self::TalkTo);
  Listen().Event(EventConstant::CONTACTS_ONLINE_CHANGED, [this] { _shortcut->UpdateUI(); });
  Listen().Event(EventConstant::TEMP_CONTACTS_UPDATE, &Self::OnTempContactsUpdate);
  // A sent invitation changes only the heading, where the add button is now disabled; the history
  // stays untouched.
  Listen().Success<ContactAddParameter>(&Self::ShowPartner);
  Listen().On(DBRefer::UserInfoDatabase().OnBatchChanged, &Self::ShowPartner);
  // Once for all that come together, such as a history.
  Listen().EveryFrame([this] {
    // The flag is taken and cleared in one step. Fifty messages that arrive between two frames so
    // cost one update of the bar, not fifty.
    if (std::exchange(_hasNewLines, false)) {
      _shortcut->UpdateUI();
    }
  });
  _shortcut->Show(given);
  TalkTo(given);
  Contacts().CheckContactsOnlineStatus();
}

void ContactsChatUIMediator::TalkTo(const ContactsChatParameter& conversation) {
  using Row = const std::shared_ptr<UserInfoDatabaseCell>&;
  // Has to come before the target is replaced, as MarkRead works on the target. On opening, and
  // when the last partner's data never came, there is no partner and nothing was shown that could
  // count as read.
  if (_targetUserInfo) {
    MarkRead();
  }
  _target = conversation;
  _targetUserInfo.reset();
  const bool isNormal = conversation.modType == ModType::Normal;
  // The same partner can be talked to in the normal way and through moderation. The sign keeps the
  // two apart: channel 42 gives 42 for the one and -42 for the other.
  WriteTo(isNormal ? conversation.targetChannel : -conversation.targetChannel);
  // Otherwise the last partner's lines would stand under the new conversation until the answer
  // comes.
  _chatView->Clear();
  const auto show = [this, uid = conversation.targetUid](Row player) {
    // Drops an answer that is late: if the player has gone from 7 to 9, the one for 7 changes
    // nothing. A change of kind with the same partner passes, since the player is the same and
    // UpdateUI reads the kind from the current target.
    if (_target.targetUid == uid) {
      _targetUserInfo = player;
      UpdateUI();
    }
  };
  // Goes out only for a player who is already in the database; for one who isn't, the call after
  // it is the only one.
  if (DBRefer::UserInfoDatabase().FindCell(conversation.targetUid)) {
    // Who was asked for stays known, though he leaves the alliance or the view.
    SendQuietly(PlayerGetInfoParameter(conversation.targetUid));
  }
  ModuleRefer::PlayerModule().GetPlayerInfo(conversation.targetUid, Weakly<Row>(this, show));
}

void ContactsChatUIMediator::UpdateUI() {
  ShowPartner();
  if (_targetUserInfo) {
    ShowHistory();
  }
}

void ContactsChatUIMediator::ShowPartner() {
  // The listeners can call this before the partner's data have come.
  if (!_targetUserInfo) {
    return;
  }
  _textTitle->SetText(_target.modType == ModType::ToMod ? _targetUserInfo->mod_name
                                                        : _targetUserInfo->FullNameWithAllianceAcronym());
  const bool isTemporary = Contacts().IsTempContact(_target.targetUid);
  // Moderators are rarely friends, and a conversation with one can be muted and pinned, too.
  SetVisible(_settingsButton, !isTemporary || _target.modType != ModType::Normal);
  // The add button lies inside this hint and comes and goes with it.
  SetVisible(_temporaryHint, isTemporary);
  BrimGUIUtils::ButtonEnable(*_addContactButton, !Contacts().IsInInviting(_target.targetUid));
}

void ContactsChatUIMediator::ShowHistory() {
  // Remembered so that OnTempContactsUpdate can tell whether a block was set or lifted since.
  _isBlocked = Contacts().CanCancelBlock(_target.targetUid);
  // A history that isn't there is treated as an empty one, which leaves the view without lines.
  // The list is a copy, so taking lines out of it below doesn't touch the stored messages.
  auto history = Contacts()
                     .GetPrivateHistoryMessages(_target.targetChannel, _target.modType)
                     .value_or(PrivateChatHisotryCache::Messages());
  std::erase_if(history, [](const ChatMessageResponse& message) { return !IsShown(message); });
  _chatView->SetMessages(history);
  // When no line is shown, none is marked as read.
  if (!history.empty()) {
    MarkRead();
  }
}

void ContactsChatUIMediator::MarkRead() {
  // The read time goes first, because the total in the event is counted from what is still unread.
  Contacts().UpdateLastReadTime(_target.targetChannel, _target.modType);
  RaiseEvent(RedPointEvent(HudRedPointId::ID_CONTACTS_ENTRANCE, Contacts().GetTotalContactsRedPoints()));
}

void ContactsChatUIMediator::ShowShortcut(bool isShown) {
  SetVisible(_shortcut, isShown);
  SetVisible(_collapse, isShown);
  SetVisible(_expand, !isShown);
}

void ContactsChatUIMediator::OnCollapseClick() {
  // A click during a slide would measure from a place halfway and move the bar too far.
  if (!_slide.IsPlaying()) {
    const float away = ShortcutRect().LocalPosition().x - ExpandDistance;
    // From 180 the bar slides to -180 and is hidden only at the end, as it couldn't be seen moving
    // otherwise.
    _slide = engine::TweenLocalAxis(ShortcutRect(), 0, away, SecondsOfSlide).OnComplete(Weakly(this, [this] {
      ShowShortcut(false);
    }));
  }
}

void ContactsChatUIMediator::OnExpandClick() {
  if (!_slide.IsPlaying()) {
    ShowShortcut(true);
    // After a collapse the bar still stands where it slid to, say at -180. The layout puts it back
    // to 180, and only then is that place read as the goal; without this step the slide would end
    // outside.
    engine::Layout::RebuildNow(*engine::RectOf(Object()));
    const engine::Vector3 place = ShortcutRect().LocalPosition();
    // Starts the bar one full distance to the left, so that it comes in the way it went out.
    ShortcutRect().SetLocalPosition(place - engine::Vector3(ExpandDistance, 0, 0));
    _slide = engine::TweenLocalAxis(ShortcutRect(), 0, place.x, SecondsOfSlide);
  }
}

/// A player may also talk with the same one as a moderator.
void ContactsChatUIMediator::OnReceiveChatMessage(const ChatMessageResponse& message) {
  // Only normal or not normal counts here: two different kinds that both involve moderation belong
  // to the same conversation.
  const bool isOfKind = (message.mod_type == ModType::Normal) == (_target.modType == ModType::Normal);
  if (isOfKind && ContactsChatHelper::TryGetOthersChannel(message) == _target.targetChannel) {
    // A line from a blocked sender is passed on as well, marked as not to be shown.
    ShowNew(message, IsShown(message));
  }
  // Lines of other private chats count, too, since the bar lists those. Once set, the flag stays
  // until the next frame takes it.
  _hasNewLines = _hasNewLines || Contacts().IsPrivateChat(message.TargetChannel());
}

/// Only strangers have to belong to the same group of kingdoms: friends may move, and moderators help anybody.
bool ContactsChatUIMediator::MayWrite() const {
  // Null for a player without an entry, who then counts as a stranger and as not blocked.
  const auto contact = DBRefer::ContactDatabase().GetContact(_target.targetUid);
  const bool isStranger = _target.modType == ModType::Normal && !(contact && contact->IsFriend());
  // Reads the partner's data without a test, so a caller has to make sure that they have come, as
  // Send does.
  if (isStranger && !Contacts().IsSameChatGroup(_targetUserInfo->pl_tag)) {
    ShowMessage("id_uppercase_notice", "chat_different_server_group_inline_tip");
    return false;
  }
  if (_target.modType == ModType::Normal && contact && contact->IsBlocked()) {
    Toast("chat_message_fail_blocked_notification");
    return false;
  }
  return true;
}

bool ContactsChatUIMediator::Send(const std::string& text) {
  // The order matters: first the partner's data, then the permission that depends on them, and
  // only then the sending. False means that one of the three failed.
  return _targetUserInfo && MayWrite() &&
         Contacts().SendPrivateMessage(_target.targetChannel, text, _target.modType);
}

void ContactsChatUIMediator::OnPrivateSettingClick() {
  Open<PrivateChatSettingUIMediator>({.targetChannelId = _target.targetChannel, .modType = _target.modType});
}

/// The history may just be loading anew: the player goes on reading what stands here. Only a block takes the
/// partner's lines away.
void ContactsChatUIMediator::OnTempContactsUpdate() {
  ShowPartner();
  // ShowHistory stores the new state, so a further event without a change in the block leaves the
  // lines alone.
  if (_targetUserInfo && _isBlocked != Contacts().CanCancelBlock(_target.targetUid)) {
    ShowHistory();
  }
  _shortcut->UpdateUI();
}
