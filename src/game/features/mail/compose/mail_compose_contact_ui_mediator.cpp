// Players to write to.
#include "game/features/mail/compose/mail_compose_contact_ui_mediator.h"

#include <algorithm>

#include "data/db/alliance_roster.h"
#include "data/db/contact.h"
#include "data/db/db_refer.h"
#include "data/db/user_info.h"
#include "engine/ui/widgets.h"
#include "framework/ui/table_view.h"
#include "game/base/module_refer.h"
#include "game/features/alliance/alliance_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/widgets/base_toggle_button.h"
#include "util/localization/i18n.h"

REGISTER_PART(MailComposeContactCell);
REGISTER_WINDOW(MailComposeContactUIMediator);

void MailComposeContactCell::Describe(WindowDescription<Self>& part) {
  part.Horizontal();
  part.Bind(FIELD(_avatar), "p_icon_avatar").Size(64, 64);
  part.Bind(FIELD(_textName), "p_text_name");
  part.Child<engine::Button>("p_btn_select").Click(&Self::OnSelect).Size(48, 48);
  part.Bind(FIELD(_imageSelected), "p_icon_selected").In("p_btn_select");
}

// The row keeps the shared pointer, so that OnSelect() can change the mark in the data and pass
// the same object on with the event. With null data the row stays as it is and a click does
// nothing.
void MailComposeContactCell::OnFeedData(const DataObject& data) {
  _contactData = data.Shared<MailComposeContactData>();
  if (_contactData) {
    LoadPlayer(_contactData->Uid);
    _imageSelected->SetActive(_contactData->IsSelected);
  }
}

void MailComposeContactCell::ShowPlayer(const UserInfoDatabaseCell& player) {
  ContactRow::ShowPlayer(player);
  // Only alliance members get a rank before their name; for the others the text stays as the base
  // has left it.
  if (_contactData->IsAllianceMember) {
    const auto member = DBRefer::AllianceRosterDatabase().FindCell(player.alliance_id, player.uid);
    // The roster may have no entry for the player; the rank is then that of title 0. The text
    // reads rank, dash, name.
    _textName->SetText(AllianceModule::AllianceTitle::TitleToRank(member ? member->title : 0) + " - " +
                       player.name);
  }
}

void MailComposeContactCell::OnSelect() {
  if (_contactData) {
    // The data changes first, because the picture and the event below both take their state from
    // it.
    _contactData->IsSelected = !_contactData->IsSelected;
    _imageSelected->SetActive(_contactData->IsSelected);
    EventManager::Instance().TriggerEvent(
        MailComposeContactSelectedEvent(_contactData, _contactData->IsSelected));
  }
}

void MailComposeContactUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Popup).Title("id_uppercase_contacts").Size(760, 620);
  window.Bind(FIELD(_toggleButtonList), "p_toggle_group").Cells<BaseToggleButton>(2);
  window.Bind(FIELD(_tableView), "p_item_table").Cells<MailComposeContactCell>();
  // Each page has its own notice for an empty list, although both have the same label;
  // OnDataToggled() picks the one for the page shown.
  window.Bind(FIELD(_objNoContact), "p_no_results_contacts");
  window.Child<engine::Text>("p_text_no_results_contacts")
      .Label("chat_contacts_none_tip")
      .In("p_no_results_contacts");
  window.Bind(FIELD(_objNoAllianceMember), "p_no_results_alliance_members");
  window.Child<engine::Text>("p_text_no_results_alliance_members")
      .Label("chat_contacts_none_tip")
      .In("p_no_results_alliance_members");
  window.Child<engine::Button>("p_btn_confirm").Click(&Self::OnConfirmClick);
  window.Child<engine::Text>("p_text_confirm").Label("id_uppercase_confirm");
}

void MailComposeContactUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  ListenWhileShown().Event<MailComposeContactSelectedEvent>(&Self::OnContactSelect);
  // A missing parameter, or one of another kind, gives null here. The callback is then empty, and
  // OnConfirmClick() just closes the window.
  const auto given = std::dynamic_pointer_cast<Parameter>(parameter);
  // Assigned in both cases, so that a callback from an earlier opening can't remain.
  _onContactConfirm = given ? given->OnContactConfirm : Delegate<void(const std::vector<int64_t>&)>();
  _toggleButtonList->SetDataList(std::vector<DataObject>{Page::Alliance, Page::Contacts});
  // The labels must be in the same order as the pages given just above.
  _toggleButtonList->SetButtonLabel(
      {Utils::I18N("id_uppercase_allies"), Utils::I18N("id_uppercase_contacts")});
  // Added before the default page is set, so that a toggle raised by that already reaches
  // OnDataToggled(), which fills the table.
  _toggleButtonList->AddDataToggleListener(To<&Self::OnDataToggled>(this));
  _toggleButtonList->SetDefaultData(Page::Alliance);
}

void MailComposeContactUIMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  // The counterpart to the listener added in OnOpen(). Without it a window that is opened again
  // would have the listener twice.
  _toggleButtonList->RemoveDataToggleListener(To<&Self::OnDataToggled>(this));
  _tableView->clear();
  // OnOpen() doesn't clear the choice, so it must end here or it would carry over to the next
  // opening.
  _selectedContactList.clear();
}

// Gives the uids for a page in the order of its rows: friends as the contact database lists them,
// or the alliance's members by title, without the player himself and those he has blocked.
std::vector<int64_t> MailComposeContactUIMediator::Players(Page page) const {
  std::vector<int64_t> players;
  const auto& contacts = DBRefer::ContactDatabase();
  if (page == Page::Contacts) {
    for (const auto& contact : contacts.GetContactList({ContactStatus::FRIEND})) {
      players.push_back(contact->contact_uid);
    }
    return players;
  }
  const PlayerModule& self = ModuleRefer::PlayerModule();
  // Outside an alliance the page is empty, and its notice is shown.
  if (!self.IsInAllince()) {
    return players;
  }
  auto members = DBRefer::AllianceRosterDatabase().GetAllAllianceMembers(self.AllianceID());
  // Titles 2, 5, 5 become 5, 5, 2, and the two with 5 keep their order because the sort is stable.
  std::stable_sort(members.begin(), members.end(),
                   [](const auto& a, const auto& b) { return a->title > b->title; });
  for (const auto& member : members) {
    const auto contact = contacts.GetContact(member->uid);
    // Needs an entry among the contacts: a member who has none counts as not blocked.
    const bool isBlocked = contact && contact->status == static_cast<int32_t>(ContactStatus::BLOCK);
    if (member->uid != self.Uid() && !isBlocked) {
      players.push_back(member->uid);
    }
  }
  return players;
}

void MailComposeContactUIMediator::OnDataToggled(const DataObject& data) {
  const Page page = data.Value<Page>();
  std::vector<DataObject> rows;
  for (const int64_t uid : Players(page)) {
    // Each row gets an object of its own, because its cell changes the mark in it.
    auto contact = std::make_shared<MailComposeContactData>();
    contact->IsAllianceMember = page == Page::Alliance;
    // The rows of the page before are gone, with their marks. The choice is restored from the
    // window's list, also for somebody who was chosen on the other page.
    contact->IsSelected = std::find(_selectedContactList.begin(), _selectedContactList.end(), uid) !=
                          _selectedContactList.end();
    contact->Uid = uid;
    rows.emplace_back(contact);
  }
  _tableView->clear();
  _tableView->SetDataList(rows);
  // Both notices are set each time, so that the one of the page before is hidden; at most one of
  // them shows.
  _objNoContact->SetActive(rows.empty() && page == Page::Contacts);
  _objNoAllianceMember->SetActive(rows.empty() && page == Page::Alliance);
}

void MailComposeContactUIMediator::OnContactSelect(const MailComposeContactSelectedEvent& event) {
  const int64_t uid = event.MailComposeContactData->Uid;
  // Erased first whether chosen or not, so that a uid is never listed twice; one that is chosen
  // again goes to the end.
  std::erase(_selectedContactList, uid);
  if (event.Selected) {
    _selectedContactList.push_back(uid);
  }
}

void MailComposeContactUIMediator::OnConfirmClick() {
  if (_onContactConfirm) {
    // Gets the list by reference and must run before CloseSelf(), since OnClose() clears it. It is
    // called with an empty choice too.
    _onContactConfirm(_selectedContactList);
  }
  CloseSelf();
}
