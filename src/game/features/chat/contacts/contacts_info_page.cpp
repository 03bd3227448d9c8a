// Lists of friends, members and invitations.
#include "game/features/chat/contacts/contacts_info_page.h"

#include "data/db/alliance_roster.h"
#include "data/db/contact.h"
#include "data/db/db_refer.h"
#include "data/db/user_info.h"
#include "engine/ui/widgets.h"
#include "framework/service/service_manager.h"
#include "framework/ui/table_view.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "game/base/red_point_events.h"
#include "game/base/ui_name_constant.h"
#include "game/features/chat/contacts/contact_add_ui_mediator.h"
#include "game/features/chat/contacts/contacts_chat_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/hud_red_point_id.h"
#include "game/ui/red_point_badges.h"
#include "game/ui/widgets/base_toggle_button.h"
#include "net/requests/contact.h"
#include "util/localization/i18n.h"
#include "util/ui/brim_gui_utils.h"

REGISTER_PART(ContactOperationItem);
REGISTER_PART(ContactBeInviteItem);
REGISTER_PART(ContactsInfoPage);

void ContactOperationItem::Describe(WindowDescription<Self>& part) {
  part.Horizontal().Base<ContactRow>();
  part.Bind(FIELD(_online), "p_icon_online").Size(28, 28).Sprite("sp_icon_online");
  part.Child<engine::Button>("p_btn_manage").Click(&Self::OnManagerButtonPressed);
  part.Child<engine::Text>("p_text_manage").Label("id_uppercase_manage");
}

void ContactOperationItem::OnFeedData(const DataObject& data) {
  itemdata = data.Shared<Data>();
  _username.clear();
  if (itemdata) {
    LoadPlayer(itemdata->uid);
  }
}

void ContactOperationItem::ShowPlayer(const UserInfoDatabaseCell& player) {
  ContactRow::ShowPlayer(player);
  _username = player.name;
  itemdata->online ? BrimGUIUtils::ResetGray(_online->Object()) : BrimGUIUtils::SetGray(_online->Object());
}

void ContactOperationItem::OnManagerButtonPressed() {
  using Card = ChatAvatarUIMediator;
  const auto contact = DBRefer::ContactDatabase().GetContact(_uid);
  auto card = std::make_shared<Card::Parameter>();
  card->u_id = _uid;
  card->name = _username;
  card->butttonType = Card::View | Card::Chat | Card::Block |
                      (contact && contact->IsFriend() ? Card::RemoveContact : Card::AddContact);
  card->itemData = itemdata;
  card->callBack = itemdata->callBack;
  UIManager::Instance().Open(UINameConstant::ChatAvatarUIMediator, card);
}

void ContactBeInviteItem::Describe(WindowDescription<Self>& part) {
  part.Horizontal().Base<ContactRow>();
  part.Child<engine::Button>("p_btn_view").Click(&Self::OnViewButtonPressed);
  part.Child<engine::Text>("p_text_view").Label("id_uppercase_view");
  part.Child<engine::Button>("p_btn_ignore").Click(&Self::OnIgnoreButtonPressed);
  part.Child<engine::Text>("p_text_ignore").Label("id_uppercase_ignore");
  part.Child<engine::Button>("p_btn_accept").Click(&Self::OnAcceptButtonPressed);
  part.Child<engine::Text>("p_text_accept").Label("id_uppercase_accept");
}

void ContactBeInviteItem::OnFeedData(const DataObject& data) {
  LoadPlayer(data.Value<int64_t>());
}

void ContactBeInviteItem::OnIgnoreButtonPressed() {
  ServiceManager::Instance().Send(std::make_shared<ContactDenyParameter>(_uid), RectOf("p_btn_ignore"));
}

void ContactBeInviteItem::OnAcceptButtonPressed() {
  ModuleRefer::ContactsChatModule().RequestContactAccept(_uid, RectOf("p_btn_accept"));
}

void ContactsInfoPage::Describe(WindowDescription<Self>& part) {
  part.Plain();
  part.Bind(FIELD(_toggles), "p_toggle_group_contacts").Cells<BaseToggleButton>(3);
  part.Bind(FIELD(_pendingBadge), "p_pendings_notification");
  part.Bind(FIELD(_searchBar), "p_search_friends_and_members");
  part.Bind(FIELD(_search), "p_comp_text_input_field").In("p_search_friends_and_members");
  part.Bind(FIELD(_textPlaceholder), "p_text_placeholder")
      .Label("chat_search_contacts_placeholder")
      .In("p_comp_text_input_field");
  part.Child<engine::Button>("p_btn_search").Click(&Self::OnSearchClick).In("p_search_friends_and_members");
  part.Child<engine::Text>("p_text_search").Label("id_search");
  part.Bind(FIELD(_players), "p_item_table_friends_and_members").Cells<ContactOperationItem>();
  part.Bind(FIELD(_pendings), "p_item_table_penddings").Cells<ContactBeInviteItem>();
  part.Bind(FIELD(_empty), "p_no_contacts");
  part.Bind(FIELD(_textEmpty), "p_text_no_contacts").In("p_no_contacts");
  part.Child<engine::Button>("p_btn_add_contact").Click(&Self::OnAddFriendButtonPressed);
  part.Child<engine::Text>("p_text_add_contact").Label("id_uppercase_add_contact");
}

void ContactsInfoPage::FeedData(const DataObject& page) {
  Bind();
  if (!std::exchange(init, true)) {
    _toggles->AddDataToggleListener(To<&Self::ToggleStateChange>(this));
    DBRefer::ContactDatabase().OnChanged.Add(To<&Self::OnContactChanged>(this));
    _search->placeholder = _textPlaceholder.Get();
    _search->SetText("");
  }
  _toggles->SetDataList(std::vector<DataObject>{Page::Friend, Page::Alliance, Page::Pending});
  _toggles->SetDefaultData(page);
  _pendingBadge->FeedData(HudRedPointId::ID_CONTACTS_PENDINGS,
                          ModuleRefer::ContactsChatModule().GetPendingsTipsCount());
  UpdateTitleChange();
}

void ContactsInfoPage::Release() {
  BaseComponent::Release();
  if (std::exchange(init, false)) {
    _toggles->RemoveDataToggleListener(To<&Self::ToggleStateChange>(this));
    DBRefer::ContactDatabase().OnChanged.Remove(To<&Self::OnContactChanged>(this));
    _pendingBadge->Release();
  }
}

void ContactsInfoPage::ToggleStateChange(const DataObject& page) {
  currentPage = page.Value<Page>();
  ShowSearch(currentPage != Page::Pending);
  if (currentPage == Page::Pending) {
    GeneratePendings();
  } else {
    _search->SetText("");
    Filter("");
  }
}

void ContactsInfoPage::ShowSearch(bool isShown) {
  _searchBar->SetActive(isShown);
  _players->Object().SetActive(isShown);
  _pendings->Object().SetActive(!isShown);
}

void ContactsInfoPage::ShowEmpty(bool isEmpty, const char* text) {
  _empty->SetActive(isEmpty);
  _textEmpty->SetText(Utils::I18N(text));
}

std::vector<int64_t> ContactsInfoPage::Players() const {
  std::vector<int64_t> players;
  const PlayerModule& self = ModuleRefer::PlayerModule();
  if (currentPage == Page::Friend) {
    for (const auto& contact : DBRefer::ContactDatabase().GetContactList({ContactStatus::FRIEND})) {
      players.push_back(contact->contact_uid);
    }
  } else {
    for (const auto& member : DBRefer::AllianceRosterDatabase().GetAllAllianceMembers(self.AllianceID())) {
      if (member->uid != self.Uid()) {
        players.push_back(member->uid);
      }
    }
  }
  return players;
}

void ContactsInfoPage::Filter(const std::string& name) {
  std::vector<DataObject> online;
  std::vector<DataObject> offline;
  for (const int64_t uid : Players()) {
    const auto player = DBRefer::UserInfoDatabase().FindCell(uid);
    if (!player || player->name.find(name) == std::string::npos) {
      continue;
    }
    auto data = std::make_shared<ContactOperationItem::Data>();
    data->uid = uid;
    data->online = ModuleRefer::ContactsChatModule().IsUserOnline(player->chat_channel);
    data->callBack = To<&Self::OnFriendItemCallBack>(this);
    (data->online ? online : offline).emplace_back(data);
  }
  online.insert(online.end(), offline.begin(), offline.end());
  _players->clear();
  _players->SetDataList(online);
  ShowEmpty(online.empty(), name.empty() ? "chat_contacts_add_tip" : "chat_search_contacts_not_found");
}

void ContactsInfoPage::GeneratePendings() {
  std::vector<DataObject> invitations;
  for (const auto& contact : DBRefer::ContactDatabase().GetContactList({ContactStatus::BE_INVITE})) {
    invitations.emplace_back(contact->contact_uid);
  }
  _pendings->clear();
  _pendings->SetDataList(invitations);
  ShowEmpty(invitations.empty(), "chat_contacts_add_tip");
  ModuleRefer::ContactsChatModule().SetPendingRead();
  UpdatePendingRedPoint();
}

void ContactsInfoPage::OnSearchClick() {
  if (currentPage != Page::Pending) {
    Filter(_search->GetText());
  }
}

void ContactsInfoPage::OnContactChanged(const std::shared_ptr<ContactDatabaseCell>&) {
  ToggleStateChange(currentPage);
  UpdateTitleChange();
}

void ContactsInfoPage::UpdateTitleChange() {
  const auto friends = ModuleRefer::ContactsChatModule().GetFriendCount();
  const auto members = ModuleRefer::ContactsChatModule().GetAllianceCount();
  const int pendings = ModuleRefer::ContactsChatModule().GetPendingsRealCount();
  const std::string pending = Utils::I18N("id_pending");
  _toggles->SetButtonLabel(
      {Utils::I18N("id_uppercase_contacts_num_num", "0", friends.online, "1", friends.total),
       Utils::I18N("id_allies", "0", members.online, "1", members.total),
       pendings < 1 ? pending : pending + '(' + std::to_string(pendings) + ')'});
  UpdatePendingRedPoint();
}

void ContactsInfoPage::UpdatePendingRedPoint() {
  EventManager& events = EventManager::Instance();
  events.TriggerEvent(RedPointEvent(HudRedPointId::ID_CONTACTS_PENDINGS,
                                    ModuleRefer::ContactsChatModule().GetPendingsTipsCount()));
  events.TriggerEvent(RedPointEvent(HudRedPointId::ID_CONTACTS_ENTRANCE,
                                    ModuleRefer::ContactsChatModule().GetTotalContactsRedPoints()));
}

void ContactsInfoPage::OnFriendItemCallBack(const DataObject& data, ChatAvatarUIMediator::BtnType button) {
  if (button == ChatAvatarUIMediator::Block || button == ChatAvatarUIMediator::RemoveContact) {
    _players->remChild(data);
  }
}

void ContactsInfoPage::OnAddFriendButtonPressed() {
  ContactAddUIMediator::OpenForContacts();
}
