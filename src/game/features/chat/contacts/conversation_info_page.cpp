// The list of private chats: pinned ones first, then the newest.
#include "game/features/chat/contacts/conversation_info_page.h"

#include <algorithm>

#include "framework/ui/rich_text.h"
#include "game/base/event_constant.h"
#include "game/features/chat/contacts/contact_row.h"
#include "game/features/chat/contacts/contacts_chat_module.h"
#include "game/features/chat/contacts/latest_message.h"
#include "game/features/chat/parameters.h"
#include "game/ui/hud_red_point_id.h"
#include "game/ui/red_point_badges.h"

// Lists private chats with their latest message, and opens the chat when a row is pressed.
// ConversationInfoPage asks the module for one message per conversation and hands them to the
// table; ConversationItem works out from the message who the other player is. UpdateUI replaces
// the whole list, and its owner calls it when something has changed. Between such calls a row
// keeps its age and online dot current by itself.
class ConversationItem : public ListCell<ChatMessageResponse, ContactRow> {
 public:
  using Self = ConversationItem;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const ChatMessageResponse& message) override;
  void ShowAge() { LatestMessage::ShowAge(*_textTime, Item().Timestamp()); }
  void ShowOnline() { ChatPortraits::ShowOnline(*_online, _othersChannel, _uid); }
  // Both the channel and the uid come from the last OnFeed, so a press opens the chat of the
  // message now shown.
  void OnClick() { Open<ContactsChatUIMediator>({.targetChannel = _othersChannel, .targetUid = _uid}); }

  Ref<engine::SceneObject> _sticky;
  Ref<HudRedPoint> _badge;
  Ref<engine::Image> _online;
  Ref<RichText> _textContent;
  Ref<engine::Text> _temporary;
  Ref<engine::SceneObject> _mute;
  Ref<engine::Text> _textTime;
  int64_t _othersChannel = 0;
};

REGISTER_PART(ConversationItem);
REGISTER_PART(ConversationInfoPage);

void ConversationItem::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 100).CardRow().Name("p_btn_slot").OnClick(&Self::OnClick);
  // The cover marks a pinned conversation; OnFeed shows or hides it.
  card.Cover(BIND(_sticky, "p_base_slot_top_sticky"), "sp_card_on");
  DescribePlayer(card, 1).Text(BIND(_textContent, "p_text_content")).Small();
  cell.In("avatar").Part(BIND(_badge, "p_notification")).At(Edge::TopRight, {-8, -8});
  cell.In("avatar").Image(BIND(_online, "p_icon_online_status")).Size(24, 24).At(Edge::BottomRight, {-4, -4});
  card.Image(BIND(_mute, "p_icon_mute"), "sp_icon_sound_off").Size(32, 32);
  Pane notes = card.Column().Size(170, 0).Spacing(2).Small().AlignRight();
  notes.Text(BIND(_textTime, "p_text_time"));
  notes.Text(BIND(_temporary, "p_temp_contact"), "contacts_temporary");
}

// Fills the row from the newest message. That message may have been sent by either side, so the
// other player's channel and uid are derived first; settings, unread count and online state are
// all looked up by them.
void ConversationItem::OnFeed(const ChatMessageResponse& message) {
  constexpr auto Normal = ChatMessageResponse::ModType::Normal;
  const ContactsChatModule& contacts = ModuleRefer::ContactsChatModule();
  const auto& settings = contacts.GetChatSettings(Normal);
  _othersChannel = ContactsChatHelper::TryGetOthersChannel(message);
  // Has to precede the lines that use _uid, such as the test for a temporary contact.
  LoadPlayer(ContactsChatHelper::TryGetOthersUid(message));
  LatestMessage::ShowText(*_textContent, Item().GetText());
  SetVisible(_mute, settings.IsMute(_othersChannel));
  SetVisible(_sticky, settings.IsStickyTop(_othersChannel));
  SetVisible(_temporary, contacts.IsTempContact(_uid));
  // A muted conversation still passes its unread count; the last argument tells the badge about
  // the muting.
  _badge->FeedData(HudRedPointId::ID_CONTACTS_PRIVATE_OUTTER, contacts.GetUnreadCount(_othersChannel, Normal),
                   settings.IsMute(_othersChannel));
  ShowAge();
  ShowOnline();
  // The age grows without any new message, and players come and go, so these two parts are
  // refreshed without feeding the row again.
  Listen().EverySecond(&Self::ShowAge);
  Listen().Event(EventConstant::CONTACTS_ONLINE_CHANGED, &Self::ShowOnline);
}

void ConversationInfoPage::Describe(WindowDescription<Self>& part) {
  part.List<ConversationItem>(BIND(_table, "p_item_table")).Empty("chat_contacts_add_tip");
  part.Foot().Button(BIND(_addContact, "p_btn_add_contact"), "id_uppercase_add_contact",
                     &Self::OnAddContactClick);
}

// Moderator conversations are left out, as only those of type Normal are requested.
void ConversationInfoPage::UpdateUI() {
  auto messages =
      ModuleRefer::ContactsChatModule().GetAllLatestChatMessages(ChatMessageResponse::ModType::Normal);
  // The module returns the messages with the one for the top row last: A (10:00), B (10:05),
  // pinned C becomes C, B, A.
  std::ranges::reverse(messages);
  _table->SetItems(messages);
}

void ConversationInfoPage::OnAddContactClick() {
  Open<ContactAddUIMediator>();
}
