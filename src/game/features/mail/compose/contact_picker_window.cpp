// MailComposeContactUIMediator: the choice of recipients among the alliance's members and the contacts.
#include "data/db/alliance_roster.h"
#include "data/db/contact.h"
#include "game/base/mail_events.h"
#include "game/features/alliance/alliance_module.h"
#include "game/features/chat/contacts/contact_row.h"
#include "game/features/mail/parameters.h"

// The row's item holds only its own mark, while the window holds the chosen uids of both pages.
// OnSelect() changes the mark and raises the event by which the window follows.
class MailComposeContactCell : public ListCell<MailComposeContactData, ContactRow> {
 public:
  using Self = MailComposeContactCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const MailComposeContactData& contact) override;
  void ShowPlayer(const UserInfoDatabaseCell& player) override;
  void OnSelect();

  Ref<engine::SceneObject> _imageSelected;
};
REGISTER_PART(MailComposeContactCell);

void MailComposeContactCell::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 100).CardRow();
  DescribePlayer(card);
  card.IconButton({}, "sp_toggle_off", &Self::OnSelect)
      .Name("p_btn_select")
      .Size(48, 48)
      .Cover(BIND(_imageSelected, "p_icon_selected"), "sp_toggle_mark");
}

void MailComposeContactCell::OnFeed(const MailComposeContactData& contact) {
  SetVisible(_imageSelected, contact.IsSelected);
  LoadPlayer(contact.Uid);
}

void MailComposeContactCell::ShowPlayer(const UserInfoDatabaseCell& player) {
  // The base goes first, so that the name set below stands, whatever the base has written there.
  ContactRow::ShowPlayer(player);
  if (!Item().IsAllianceMember) {
    // With a kid of 12 the text begins with "K12", followed by the full name.
    _textName->SetText(Format("K{0} {1}", player.kid, player.FullNameWithAllianceAcronym()));
    return;
  }
  const auto member = DBRefer::AllianceRosterDatabase().FindCell(player.alliance_id, player.uid);
  // A player without a roster entry gets the rank of title 0.
  const std::string rank = AllianceModule::AllianceTitle::TitleToRank(member ? member->title : 0);
  _textName->SetText(Format("{0} - {1}", rank, player.name));
}

// Each change of page builds the rows anew from Players(), while _selectedContactList stays. So a
// choice can be gathered over both pages, and OnConfirmClick() hands it over as a whole.
class MailComposeContactUIMediator : public Window<MailComposeContactParameter> {
 public:
  using Self = MailComposeContactUIMediator;
  static void Describe(WindowDescription<Self>& window);

  /// Tells the player when he has chosen as many as a message can have.
  bool MayAdd() const;

 private:
  // OnDataToggled() casts the number of the tab to this, so the order must be that of the tabs in
  // Describe().
  enum class Page { Alliance, Contacts };

  void OnOpen() override;
  void OnDataToggled(int page);
  void OnContactSelect(const MailComposeContactSelectedEvent& event);
  void OnConfirmClick();
  static std::vector<int64_t> Players(Page page);

  Ref<TabPages> _toggleButtonList;
  Ref<TableView> _tableView;
  // In the order of choice, each uid once.
  std::vector<int64_t> _selectedContactList;
};
REGISTER_WINDOW(MailComposeContactUIMediator);

// Defined below the window's class because it calls MayAdd(), for which the class must be
// complete.
void MailComposeContactCell::OnSelect() {
  // Only adding is limited; a mark can be taken back at the limit too. MayAdd() shows a toast when
  // it refuses, so it is asked last.
  if (const auto* choice = FindWindow<MailComposeContactUIMediator>();
      !Item().IsSelected && choice && !choice->MayAdd()) {
    return;
  }
  // Changed before the event is raised, since the event is made from the item and must carry the
  // new state.
  Item().IsSelected = !Item().IsSelected;
  SetVisible(_imageSelected, Item().IsSelected);
  RaiseEvent(MailComposeContactSelectedEvent(Item()));
}

void MailComposeContactUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_contacts").Size(760, 0).Sample([] { return MailComposeContactParameter(); });
  window.Tabs(BIND(_toggleButtonList, "p_toggle_group"), &Self::OnDataToggled)
      .Tab("id_uppercase_allies")
      .Tab("id_uppercase_contacts");
  window.List<MailComposeContactCell>(BIND(_tableView, "p_item_table")).Empty("chat_contacts_none_tip");
  window.Foot().Button("id_uppercase_confirm", &Self::OnConfirmClick).Name("p_btn_confirm");
}

void MailComposeContactUIMediator::OnOpen() {
  Listen().Event<MailComposeContactSelectedEvent>(&Self::OnContactSelect);
  _toggleButtonList->Select(Page::Alliance);
}

bool MailComposeContactUIMediator::MayAdd() const {
  constexpr int MostRecipients = 20;  // with those that the message has already
  // The parameter gives the room that is left, not the whole limit. With 18 recipients in the
  // letter it is 2: the third choice is refused, and the toast names the full 20.
  const bool hasRoom = _selectedContactList.size() < Given().most;
  if (!hasRoom) {
    Toast("mail_recipients_limit", "0", MostRecipients);
  }
  return hasRoom;
}

std::vector<int64_t> MailComposeContactUIMediator::Players(Page page) {
  std::vector<int64_t> players;
  const auto& contacts = DBRefer::ContactDatabase();
  if (page == Page::Contacts) {
    for (const auto& contact : contacts.GetContactList({ContactStatus::FRIEND})) {
      players.push_back(contact->contact_uid);
    }
    return players;
  }
  const PlayerModule& self = ModuleRefer::PlayerModule();
  if (!self.IsInAllince()) {
    return players;
  }
  auto members = DBRefer::AllianceRosterDatabase().GetAllAllianceMembers(self.AllianceID());
  // Highest title first; among equal titles the stable sort keeps the order of the roster.
  std::ranges::stable_sort(members, std::greater(), [](const auto& member) { return member->title; });
  for (const auto& member : members) {
    const auto contact = contacts.GetContact(member->uid);
    // A member who isn't among the contacts has no status and so isn't blocked; he stays in the
    // list.
    const bool isBlocked = contact && contact->status == static_cast<int32_t>(ContactStatus::BLOCK);
    if (member->uid != self.Uid() && !isBlocked) {
      players.push_back(member->uid);
    }
  }
  return players;
}

void MailComposeContactUIMediator::OnDataToggled(int page) {
  const bool isAlliance = static_cast<Page>(page) == Page::Alliance;
  std::vector<MailComposeContactData> contacts;
  for (const int64_t uid : Players(static_cast<Page>(page))) {
    // The mark comes from the window's list, so it is there again after a change of page, and a
    // friend who is also an ally is marked on both.
    const bool isSelected = std::ranges::find(_selectedContactList, uid) != _selectedContactList.end();
    contacts.push_back({.IsAllianceMember = isAlliance, .IsSelected = isSelected, .Uid = uid});
  }
  _tableView->SetItems(contacts);
  _tableView->MoveToTop();
}

void MailComposeContactUIMediator::OnContactSelect(const MailComposeContactSelectedEvent& event) {
  // Erased in either case, so that a uid which is chosen again moves to the end and isn't listed
  // twice.
  std::erase(_selectedContactList, event.Uid);
  if (event.Selected) {
    _selectedContactList.push_back(event.Uid);
  }
}

void MailComposeContactUIMediator::OnConfirmClick() {
  if (Given().OnContactConfirm) {
    // The callback gets the window's own list, so it must run before the window closes. The list
    // may be empty.
    Given().OnContactConfirm(_selectedContactList);
  }
  CloseSelf();
}
