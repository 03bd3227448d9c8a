// Lists of friends, members and invitations.
#include "game/features/chat/contacts/contacts_info_page.h"

#include <algorithm>

#include "data/db/alliance_roster.h"
#include "data/db/contact.h"
#include "engine/ui/enter_button.h"
#include "game/base/event_constant.h"
#include "game/base/red_point_events.h"
#include "game/features/chat/contacts/contact_row.h"
#include "game/features/chat/contacts/contacts_chat_module.h"
#include "game/features/chat/parameters.h"
#include "game/ui/hud_red_point_id.h"
#include "net/requests/contact.h"

// Lets the player browse friends, alliance members and incoming invitations under three tabs, and
// search the first two by name. Friends and members share one table: their uids are gathered from
// a database, ListPlayers turns them into ContactOperationData snapshots, and ContactOperationItem
// draws those. Invitations go to a second table, whose rows answer them directly. UpdateList is
// the common path for a tab change, a database change and an online change. It fills the visible
// table first and refreshes captions and badges afterwards, because filling the invitations can
// mark them as read.
struct ContactOperationData {
  int64_t uid = 0;
  std::string name;
  bool online = false;  // when the list was made
};

// A row for a friend or an ally. It shows the online state stored in its item, so the dot changes
// only when the list is made again.
class ContactOperationItem : public ListCell<ContactOperationData, ContactRow> {
 public:
  using Self = ContactOperationItem;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const ContactOperationData& player) override;
  void OnManagerButtonPressed();

  Ref<engine::Image> _online;
};

/// An answer to the invitation locks the whole row: there is only one.
class ContactBeInviteItem : public ListCell<ContactDatabaseCell, ContactRow> {
 public:
  using Self = ContactBeInviteItem;
  static void Describe(WindowDescription<Self>& cell);

 private:
  // Only the uid is taken from the invitation; LoadPlayer does the rest, as it does for the other
  // kind of row.
  void OnFeed(const ContactDatabaseCell& invitation) override { LoadPlayer(invitation.contact_uid); }
  void OnIgnoreButtonPressed() { SendRequest(ContactDenyParameter(_uid), this); }
  // The returned request is ignored: when a limit stops it, the module itself tells the player.
  void OnAcceptButtonPressed() { ModuleRefer::ContactsChatModule().RequestContactAccept(_uid, this); }
};

REGISTER_PART(ContactOperationItem);
REGISTER_PART(ContactBeInviteItem);
REGISTER_PART(ContactsInfoPage);

void ContactOperationItem::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 100).CardRow();
  DescribePlayer(card);
  cell.In("avatar")
      .Image(BIND(_online, "p_icon_online"), "sp_icon_online")
      .Size(24, 24)
      .At(Edge::BottomRight, {-4, -4});
  card.Button("id_uppercase_manage", &Self::OnManagerButtonPressed).Name("p_btn_manage");
}

void ContactOperationItem::OnFeed(const ContactOperationData& player) {
  LoadPlayer(player.uid);
  // Grey means offline.
  SetGray(_online, !player.online);
}

// Builds the menu for this player from the contact data at the time of the press, not from the
// time the list was made. Somebody without a contact row, such as an ally who was never added, is
// offered AddContact.
void ContactOperationItem::OnManagerButtonPressed() {
  using enum ChatAvatarParameter::BtnType;
  const auto contact = DBRefer::ContactDatabase().GetContact(_uid);
  const int relation = contact && contact->IsFriend() ? RemoveContact : AddContact;
  const bool isBlocked = ModuleRefer::ContactsChatModule().CanCancelBlock(_uid);
  Open<ChatAvatarUIMediator>(
      {.u_id = _uid,
       .name = Item().name,
       .butttonType = View | (isBlocked ? static_cast<int>(CancelBlock) : Chat | Block | relation)});
}

void ContactBeInviteItem::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 100).CardRow();
  DescribePlayer(card);
  card.Button("id_uppercase_view", &Self::OnViewButtonPressed).Name("p_btn_view");
  card.Button("id_uppercase_ignore", &Self::OnIgnoreButtonPressed).Red().Name("p_btn_ignore");
  card.Button("id_uppercase_accept", &Self::OnAcceptButtonPressed).Green().Name("p_btn_accept");
}

void ContactsInfoPage::Describe(WindowDescription<Self>& part) {
  auto [choices, content] = part.Columns(1, 3);
  // The tabs stand in the order of Page, since the selection is read back as a Page: Friend is 0,
  // Alliance 1, Pending 2.
  choices.Tabs(BIND(_toggles, "p_toggle_group_contacts"), &Self::OnTabChosen)
      .Upright()
      .Tab("id_contacts", "p_tab_1_nml")
      .Tab("id_alliance", "p_tab_2_nml")
      .Tab("id_pending", "p_tab_3_nml");
  choices.Foot()
      .Button("id_uppercase_add_contact", &Self::OnAddFriendButtonPressed)
      .Name("p_btn_add_contact");
  // The states are added in the order of List, players before invitations. The search row belongs
  // to the players' state, so it is hidden along with that table.
  Pane lists = content.States(BIND(_lists)).Grow();
  Pane players = lists.Column();
  Pane search = players.Row();
  search.Input(BIND(_search, "p_comp_text_input_field"), "chat_search_contacts_placeholder");
  search.Button(BIND(_buttonSearch, "p_btn_search"), "id_search", &Self::OnSearchClick);
  players.List<ContactOperationItem>(BIND(_players, "p_item_table_friends_and_members"))
      .Empty(BIND(_textEmpty, "p_text_no_contacts"));
  lists.List<ContactBeInviteItem>(BIND(_pendings, "p_item_table_penddings")).Empty("chat_contacts_add_tip");
}

// Fills no list itself: that happens in OnTabChosen, once the tab strip reports the selection.
void ContactsInfoPage::Show(Page page) {
  // GetOrAdd keeps a second call of Show from adding another component to the same field.
  _search->Object().GetOrAdd<engine::EnterButton>().button = _buttonSearch;
  Listen().On(DBRefer::ContactDatabase().OnChanged, &Self::UpdateList);
  Listen().On(DBRefer::AllianceRosterDatabase().OnBatchChanged, &Self::UpdateList);
  Listen().Event(EventConstant::CONTACTS_ONLINE_CHANGED, &Self::UpdateList);
  _toggles->Select(page);
}

// Clears the search before the update, as FindPlayers reads the field and would otherwise filter
// the new tab by the old text. Scrolling to the top is left to this method and OnSearchClick, so
// an update from the database doesn't ask for it.
void ContactsInfoPage::ToggleStateChange() {
  _search->SetText("");
  UpdateList();
  _players->MoveToTop();
}

/// Keeps what is searched for.
void ContactsInfoPage::UpdateList() {
  const bool isPending = _toggles->Selected<Page>() == Page::Pending;
  _lists->Show(isPending ? List::Pendings : List::Players);
  isPending ? GeneratePendings() : FindPlayers();
  UpdateTitleChange();
}

void ContactsInfoPage::OnSearchClick() {
  FindPlayers();
  _players->MoveToTop();
}

// Every tab but Friend counts as Alliance here, so UpdateList must not call it for Pending.
void ContactsInfoPage::FindPlayers() {
  const std::string name = _search->GetText();
  _toggles->Selected<Page>() == Page::Friend ? FilterFriends(name) : FilterAlliance(name);
}

void ContactsInfoPage::FilterFriends(const std::string& name) {
  std::vector<int64_t> friends;
  for (const auto& contact : DBRefer::ContactDatabase().GetContactList({ContactStatus::FRIEND})) {
    friends.push_back(contact->contact_uid);
  }
  ListPlayers(friends, name);
}

void ContactsInfoPage::FilterAlliance(const std::string& name) {
  const PlayerModule& self = ModuleRefer::PlayerModule();
  std::vector<int64_t> members;
  for (const auto& member : DBRefer::AllianceRosterDatabase().GetAllAllianceMembers(self.AllianceID())) {
    // The roster includes the local player, who can't be his own contact.
    if (member->uid != self.Uid()) {
      members.push_back(member->uid);
    }
  }
  ListPlayers(members, name);
}

// Keeps the players whose name contains the text, with case respected: "an" finds "Dana" but not
// "Ann". An empty text is found at position 0 of each name and so keeps everybody. Players without
// a row in the user database are left out.
void ContactsInfoPage::ListPlayers(const std::vector<int64_t>& players, const std::string& name) {
  std::vector<ContactOperationData> found;
  for (const int64_t uid : players) {
    const auto player = DBRefer::UserInfoDatabase().FindCell(uid);
    if (player && player->name.find(name) != std::string::npos) {
      found.push_back(
          {uid, player->name, ModuleRefer::ContactsChatModule().IsUserOnline(player->chat_channel)});
    }
  }
  // Online players go first, and the order within both groups is kept: A (off), B (on), C (off), D
  // (on) becomes B, D, A, C.
  std::ranges::stable_partition(found, &ContactOperationData::online);
  _players->SetItems(found);
  // An empty table has two meanings: without a search text there is nobody to list, with one
  // nobody matched.
  _textEmpty->SetText(Utils::I18N(name.empty() ? "chat_contacts_add_tip" : "chat_search_contacts_not_found"));
}

void ContactsInfoPage::GeneratePendings() {
  _pendings->SetItems(DBRefer::ContactDatabase().GetContactList({ContactStatus::BE_INVITE}));
  // UpdateList also runs on database changes while the page is hidden. Invitations that arrive
  // then must stay unread, or their badge would vanish before the player has seen them.
  if (Object().ActiveInHierarchy()) {
    ModuleRefer::ContactsChatModule().SetPendingRead();
  }
}

// The counts come from the module and not from the tables, so a search doesn't change them. With 3
// of 12 friends online, placeholder 0 receives 3 and placeholder 1 receives 12.
void ContactsInfoPage::UpdateTitleChange() {
  const ContactsChatModule& contacts = ModuleRefer::ContactsChatModule();
  const auto showCount = [this](Page page, const char* key, ContactsChatModule::Count count) {
    _toggles->SetCaption(page, Utils::I18N(key, "0", count.online, "1", count.total));
  };
  showCount(Page::Friend, "id_uppercase_contacts_num_num", contacts.GetFriendCount());
  showCount(Page::Alliance, "id_allies", contacts.GetAllianceCount());
  const int pendings = contacts.GetPendingsRealCount();
  _toggles->SetCaption(Page::Pending,
                       Utils::I18N("id_pending") + (pendings < 1 ? "" : Format(" ({0})", pendings)));
  UpdatePendingRedPoint();
}

// The tab's badge counts unread invitations, while the caption counts those that are pending. The
// events carry the new numbers to badges outside this page.
void ContactsInfoPage::UpdatePendingRedPoint() {
  const ContactsChatModule& contacts = ModuleRefer::ContactsChatModule();
  _toggles->SetBadgeCount(Page::Pending, contacts.GetPendingsTipsCount());
  EventManager& events = EventManager::Instance();
  events.TriggerEvent(RedPointEvent(HudRedPointId::ID_CONTACTS_PENDINGS, contacts.GetPendingsTipsCount()));
  events.TriggerEvent(
      RedPointEvent(HudRedPointId::ID_CONTACTS_ENTRANCE, contacts.GetTotalContactsRedPoints()));
}

void ContactsInfoPage::OnAddFriendButtonPressed() {
  Open<ContactAddUIMediator>();
}
