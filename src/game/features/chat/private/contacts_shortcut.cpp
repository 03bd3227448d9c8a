// The list of conversations beside a private chat: pinned ones first, then the newest.
#include "game/features/chat/private/contacts_shortcut.h"

#include <algorithm>

#include "framework/core/n_logger.h"
#include "game/features/chat/contacts/contact_row.h"
#include "game/features/chat/contacts/contacts_chat_module.h"
#include "game/ui/hud_red_point_id.h"
#include "game/ui/red_point_badges.h"

// Fills a list with one row for each private conversation and lets the player switch between them.
// Show stores the conversation it is given, and UpdateUI rebuilds the rows from the latest
// messages of the same kind, each with a delegate back to Choose. A click goes from the row to
// Choose, which moves the chosen channel, raises OnContactChanged and rebuilds the list. Within a
// row, OnFeed sets what depends on the conversation, and ShowPlayer what depends on the player's
// record.
struct ContactsShortcutItemData {
  ContactsChatParameter conversation;
  bool isChosen = false;
  Delegate<void(ContactsChatParameter)> onChannelChanged;
};

class ContactsShortcutItem : public ListCell<ContactsShortcutItemData, ContactRow> {
 public:
  using Self = ContactsShortcutItem;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const ContactsShortcutItemData& item) override;
  void ShowPlayer(const UserInfoDatabaseCell& player) override;
  void OnClick() { Item().onChannelChanged(Item().conversation); }

  Ref<engine::SceneObject> _chosen;
  Ref<HudRedPoint> _badge;
  Ref<engine::Image> _online;
  Ref<engine::SceneObject> _mute;
};

REGISTER_PART(ContactsShortcutItem);
REGISTER_PART(ContactsShortcut);

void ContactsShortcutItem::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 100).CardRow().Name("p_btn_slot").OnClick(&Self::OnClick).Small();
  card.Cover(BIND(_chosen), "sp_card_on");
  DescribePlayer(card);
  cell.In("avatar").Part(BIND(_badge)).At(Edge::TopRight, {-8, -8});
  cell.In("avatar").Image(BIND(_online)).Size(24, 24).At(Edge::BottomRight, {-4, -4});
  card.Image(BIND(_mute), "sp_icon_sound_off").Size(24, 24).At(Edge::BottomRight);
}

void ContactsShortcutItem::OnFeed(const ContactsShortcutItemData& item) {
  const ContactsChatModule& contacts = ModuleRefer::ContactsChatModule();
  // The names are bound by position, as in the braces that UpdateUI fills, so both depend on the
  // order of the fields in ContactsChatParameter.
  const auto& [channel, uid, kind] = item.conversation;
  const bool isMute = contacts.GetChatSettings(kind).IsMute(channel);
  SetVisible(_chosen, item.isChosen);
  SetVisible(_mute, isMute);
  // The chosen conversation is the one being read, so its row gets 0 even while the module still
  // counts unread messages.
  _badge->FeedData(HudRedPointId::ID_CONTACTS_PRIVATE_INNER,
                   item.isChosen ? 0 : contacts.GetUnreadCount(channel, kind), isMute);
  ChatPortraits::ShowOnline(*_online, channel, uid);
  LoadPlayer(uid);
}

void ContactsShortcutItem::ShowPlayer(const UserInfoDatabaseCell& player) {
  const bool isModerator = Item().conversation.modType == ChatMessageResponse::ModType::ToMod;
  _textName->SetText(isModerator ? player.mod_name : player.FullNameWithZone());
  ChatPortraits::Show(*_avatar, player, isModerator);
}

void ContactsShortcut::Describe(WindowDescription<Self>& part) {
  part.Heading("id_recent_chats");
  part.List<ContactsShortcutItem>(BIND(_table));
}

// Has to run before UpdateUI, which takes the kind from _first and would otherwise list a
// conversation with channel 0.
void ContactsShortcut::Show(const ContactsChatParameter& first) {
  _first = first;
  _chosenChannel = first.targetChannel;
  UpdateUI();
}

void ContactsShortcut::UpdateUI() {
  std::vector<ContactsShortcutItemData> items;
  // Putting each row in front reverses the source: messages of A, B, C give the rows C, B, A. The
  // row for the top therefore has to come last from GetAllLatestChatMessages.
  const auto prepend = [&](int64_t channel, int64_t uid) {
    items.insert(items.begin(), {{channel, uid, _first.modType},
                                 channel == _chosenChannel,
                                 Weakly<ContactsChatParameter>(this, &Self::Choose)});
  };
  bool hasFirst = false;
  for (const auto& message : ModuleRefer::ContactsChatModule().GetAllLatestChatMessages(_first.modType)) {
    const int64_t channel = ContactsChatHelper::TryGetOthersChannel(message);
    const int64_t uid = ContactsChatHelper::TryGetOthersUid(message);
    if (uid == 0) {
      // Only a warning: the conversation is still listed, with uid 0.
      NLogger::Warn("[ContactsShortcut]Cannot find others uid");
    }
    prepend(channel, uid);
    hasFirst = hasFirst || channel == _first.targetChannel;
  }
  // Compared with _first and not with the chosen channel, so a conversation without messages keeps
  // its row after the player has moved to another. Being added last, it stands above the pinned
  // ones.
  if (!hasFirst) {
    prepend(_first.targetChannel, _first.targetUid);
  }
  _table->SetItems(items);
}

void ContactsShortcut::Choose(ContactsChatParameter conversation) {
  // The exchange stores the new channel and returns the old one: with 7 chosen, a click on 9
  // compares 7 with 9 and goes on, while a second click on 9 does nothing. Listeners of
  // OnContactChanged run before the rows are rebuilt, so the rebuild sees what they changed.
  if (std::exchange(_chosenChannel, conversation.targetChannel) != conversation.targetChannel) {
    OnContactChanged(conversation);
    UpdateUI();
  }
}
