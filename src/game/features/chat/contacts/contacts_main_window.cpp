// ContactsMainUIMediator: conversations, friends and the blacklist, with badges that stay true.
#include <algorithm>

#include "data/db/contact.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/red_point_events.h"
#include "game/features/chat/contacts/blacklist_info_page.h"
#include "game/features/chat/contacts/contacts_chat_module.h"
#include "game/features/chat/contacts/contacts_info_page.h"
#include "game/features/chat/contacts/conversation_info_page.h"
#include "game/features/chat/parameters.h"
#include "game/features/player/moderation/mod_module.h"
#include "game/ui/hud_red_point_id.h"
#include "game/ui/red_point_badges.h"

// Shows conversations, contacts and the blacklist as tabs of one window, with a header button for
// moderator chats. Describe lays out the parts, and OnOpen picks the button and the tab and then
// subscribes. Choosing a tab refreshes its page. Messages, contact changes and conversation events
// all end in OnConversationsChanged, which redraws the conversations and reads each badge afresh
// from ContactsChatModule. The window keeps no counts of its own.
class ContactsMainUIMediator : public Window<std::optional<ContactsMainParameter>> {
 public:
  using Self = ContactsMainUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  // Serves as the index of a tab, so its order has to match that of the pages added in Describe.
  enum class Tab { Private, Contacts, Blacklist };

  void OnOpen(const ContactsMainParameter& given) override;
  // Catches up with whatever changed while the window wasn't shown.
  void OnShow() override { OnConversationsChanged(); }
  void UpdatePrivateRedPoint();
  void UpdateContactsRedPoint();
  void UpdateModRedPoint();
  void OnToggled(int tab);
  void OnConversationsChanged();
  void OnClick_btn_contact_mod() { ModuleRefer::ModModule().ConcatMod(); }
  void OnClick_btn_contact_player() { ModuleRefer::ModModule().Reply(); }

  Ref<TabPages> _toggles;
  Ref<ConversationInfoPage> _pagePrivate;
  Ref<ContactsInfoPage> _pageContacts;
  Ref<BlacklistInfoPage> _pageBlacklist;
  Ref<engine::Button> _contactMod;
  Ref<HudRedPoint> _contactModRedPoint;
  Ref<engine::Button> _contactPlayer;
  Ref<HudRedPoint> _contactPlayerRedPoint;
};

REGISTER_WINDOW(ContactsMainUIMediator);

void ContactsMainUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_contacts");
  Pane header = window.Header();
  // Both header buttons are described, each with its own badge; OnOpen leaves one of them visible.
  header
      .Button(BIND(_contactMod, "p_btn_contact_mod"), "id_uppercase_contact_mod",
              &Self::OnClick_btn_contact_mod)
      .Size(0, 52)
      .Part(BIND(_contactModRedPoint, "p_notification_mod"))
      .At(Edge::TopRight, {-8, -8});
  header
      .Button(BIND(_contactPlayer, "p_btn_contact_player"), "mod_reply_button",
              &Self::OnClick_btn_contact_player)
      .Size(0, 52)
      .Part(BIND(_contactPlayerRedPoint, "p_notification_player"))
      .At(Edge::TopRight, {-8, -8});
  Pane tabs = window.Tabs(BIND(_toggles, "p_toggle_group"), &Self::OnToggled);
  tabs.Page("id_conversations", "p_tab_1").Part(BIND(_pagePrivate, "p_page_private_and_group")).Grow();
  tabs.Page("id_uppercase_contacts", "p_tab_3").Part(BIND(_pageContacts, "p_page_contacts")).Grow();
  tabs.Page("id_blacklist", "p_tab_4").Part(BIND(_pageBlacklist, "p_page_blacklist")).Grow();
}

void ContactsMainUIMediator::OnOpen(const ContactsMainParameter& given) {
  // Moderators get the button that replies to players, everybody else the one that contacts a
  // moderator.
  SetVisible(_contactPlayer, ModuleRefer::ModModule().IsMod());
  SetVisible(_contactMod, !ModuleRefer::ModModule().IsMod());
  // A default page of 3 gives tab 2, the blacklist. A value of 0 would give -1, which max turns
  // into 0, the conversations.
  _toggles->Select(std::max(0, static_cast<int>(given.defaultPage) - 1));  // pages count from 1
  Listen().On(ModuleRefer::ContactsChatModule().OnReceive, &Self::OnConversationsChanged);
  Listen().On(DBRefer::ContactDatabase().OnChanged, &Self::OnConversationsChanged);
  Listen().Event(EventConstant::PRIVATE_CHAT_UNREAD_UPDATE, &Self::OnConversationsChanged);
  Listen().Event(EventConstant::PRIVATE_CHAT_DELETE, &Self::OnConversationsChanged);
  Listen().Event(EventConstant::TEMP_CONTACTS_UPDATE, &Self::OnConversationsChanged);
  // Sets the badges and leaves the conversation list alone, since such an event concerns counts.
  // ContactsInfoPage raises it after marking invitations as read, which is how the badge of the
  // contacts tab goes down while the player looks at them.
  Listen().Event<RedPointEvent>([this] {
    UpdatePrivateRedPoint();
    UpdateContactsRedPoint();
    UpdateModRedPoint();
  });
}

// Pages are refreshed as they are chosen. Contacts open with the friends each time, whichever of
// their inner tabs was used before.
void ContactsMainUIMediator::OnToggled(int tab) {
  switch (static_cast<Tab>(tab)) {
    case Tab::Private:
      return _pagePrivate->UpdateUI();
    case Tab::Contacts:
      return _pageContacts->Show(ContactsInfoPage::Page::Friend);
    case Tab::Blacklist:
      return _pageBlacklist->Show();
  }
}

// One handler for several sources, so it takes no argument and reads everything again rather than
// working out what has changed.
void ContactsMainUIMediator::OnConversationsChanged() {
  _pagePrivate->UpdateUI();
  UpdatePrivateRedPoint();
  UpdateContactsRedPoint();
  UpdateModRedPoint();
}

void ContactsMainUIMediator::UpdatePrivateRedPoint() {
  _toggles->SetBadgeCount(Tab::Private, ModuleRefer::ContactsChatModule().GetTotalUnreadCount());
}

void ContactsMainUIMediator::UpdateContactsRedPoint() {
  // Counts the invitations since the player last looked, not all that still wait for an answer.
  _toggles->SetBadgeCount(Tab::Contacts, ModuleRefer::ContactsChatModule().GetPendingsTipsCount());
}

// Picks the badge by the same test that OnOpen uses for the buttons, so the count lands on the
// visible one.
void ContactsMainUIMediator::UpdateModRedPoint() {
  (ModuleRefer::ModModule().IsMod() ? _contactPlayerRedPoint : _contactModRedPoint)
      ->FeedData(HudRedPointId::ID_MOD_CHAT_TOTAL, ModuleRefer::ContactsChatModule().GetModUnreadCount());
}
