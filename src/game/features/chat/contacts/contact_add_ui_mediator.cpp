// Finds players by their names.
#include "game/features/chat/contacts/contact_add_ui_mediator.h"

#include "base/unicode.h"
#include "data/db/contact.h"
#include "data/db/db_refer.h"
#include "data/db/user_info.h"
#include "engine/ui/widgets.h"
#include "framework/service/service_manager.h"
#include "framework/ui/table_view.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/chat/contacts/contacts_chat_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/message_boxes.h"
#include "game/ui/toast_module.h"
#include "net/requests/contact.h"
#include "net/requests/kingdom_war.h"
#include "util/localization/i18n.h"
#include "util/ui/brim_gui_utils.h"

// Searches for players by text and lists them with buttons to view or add them. The opener's
// Parameter sets the window's texts, whether rows offer the add button, and msg_key, which selects
// both the request to send and the answers to listen for. A search clears and refills the table
// when its answer comes. Each row then reads the player's contact status from the local database,
// and reads it again after every successful add. Callbacks are registered by hand, so each
// registration has a matching removal in OnClose or Release.
REGISTER_PART(ContactAddInfoItem);
REGISTER_WINDOW(ContactAddUIMediator);

namespace {

constexpr int LimitMarker = -1;     // the last row's data when there may be more players
constexpr size_t MostPlayers = 50;  // in an answer
// Counted in UTF-16 units, as Utf16Length does: "ab" is too short, "abc" goes out.
constexpr size_t ShortestText = 3;

}  // namespace

void ContactAddInfoItem::Describe(WindowDescription<Self>& part) {
  part.Horizontal();
  part.Bind(FIELD(_content), "p_base_slot");
  part.Base<ContactRow>();
  part.Child<engine::Button>("p_btn_view").Click(&Self::OnViewButtonPressed);
  part.Child<engine::Text>("p_text_view").Label("id_uppercase_view");
  part.Bind(FIELD(_applyButton), "p_btn_apply").Click(&Self::OnApplyButtonPressed);
  part.Bind(FIELD(_textApply), "p_text_apply");
  part.Bind(FIELD(_limitNotice), "p_contact_max_content").Label("chat_search_limit_reached_description");
}

void ContactAddInfoItem::OnFeedData(const DataObject& data) {
  // Data that holds no Contact, such as LimitMarker, gives null here. That turns the row into the
  // notice and hides its player content.
  const auto* contact = data.As<ContactAddUIMediator::Contact>();
  _uid = contact ? contact->uid : LimitMarker;
  name = contact ? contact->name : "";
  use_apply = contact && contact->use_apply;
  _content->SetActive(contact != nullptr);
  _limitNotice->Object().SetActive(contact == nullptr);
  // The notice has the uid -1 and stops here: there is no player to load and no button to set.
  if (_uid <= 0) {
    return;
  }
  LoadPlayer(_uid);
  SetButtonState();
  // A row may be fed more than once. `init` is false only the first time, so the callback is
  // registered once until Release resets it.
  if (!std::exchange(init, true)) {
    ServiceManager::Instance().AddResponseCallback(ContactAddParameter::SERVICE_EVENT_NAME,
                                                   To<&Self::OnApplyCallback>(this));
  }
}

void ContactAddInfoItem::Release() {
  ContactRow::Release();
  // The exchange makes a second Release harmless, and skips rows that never registered, such as
  // one that was only ever the notice.
  if (std::exchange(init, false)) {
    ServiceManager::Instance().RemoveResponseCallback(ContactAddParameter::SERVICE_EVENT_NAME,
                                                      To<&Self::OnApplyCallback>(this));
  }
  // Undoes the disabling by SetButtonState, so that no state of the last player is left on the
  // button. The reference may be null here.
  if (_applyButton) {
    BrimGUIUtils::ButtonEnable(*_applyButton, true);
  }
}

void ContactAddInfoItem::SetButtonState() {
  const auto contact = DBRefer::ContactDatabase().GetContact(_uid);
  const auto status = contact ? static_cast<ContactStatus>(contact->status) : ContactStatus::BE_INVITE;
  const bool isDone =
      status == ContactStatus::BLOCK || status == ContactStatus::INVITE || status == ContactStatus::FRIEND;
  _applyButton->Object().SetActive(use_apply);
  _textApply->SetText(Utils::I18N(contact ? "id_uppercase_apply" : "id_uppercase_add"));
  BrimGUIUtils::ButtonEnable(*_applyButton, !isDone);
}

void ContactAddInfoItem::OnApplyCallback(bool ok, const BaseServiceResponse&) {
  // The answer isn't matched to a row. Every listening row looks up its own _uid again, and those
  // whose status is unchanged come out the same. After a failure the button stays as it was.
  if (ok) {
    SetButtonState();
  }
}

void ContactAddInfoItem::OnApplyButtonPressed() {
  // Read anew at the press, since the status may have changed after the row was fed.
  const auto contact = DBRefer::ContactDatabase().GetContact(_uid);
  if (!contact) {
    ModuleRefer::ContactsChatModule().SendAddContact(_uid);
    return;
  }
  if (!contact->IsBlocked() && !contact->IsFriend()) {
    return;
  }
  auto box = std::make_shared<MessageBoxOneMediator::Parameter>();
  box->Title = Utils::I18N("chat_send_invite_fail");
  box->ButtonText = Utils::I18N("id_uppercase_confirm");
  // A friend gets the message that the contact exists; a blocked player gets a reason with the
  // name put in for "0".
  box->Content = contact->IsFriend() ? Utils::I18N("chat_group_contact_exists")
                                     : Utils::I18N("chat_send_invite_fail_reason", "0", name);
  UIManager::Instance().Open(UINameConstant::MessageBoxOneMediator, box);
}

void ContactAddUIMediator::OpenForContacts() {
  // Only the title is set. The request to send and the other texts come from the defaults of
  // Parameter.
  auto parameter = std::make_shared<Parameter>();
  parameter->ui_title = Utils::I18N("chat_group_new_choose_member");
  UIManager::Instance().Open(UINameConstant::ContactAddUIMediator, parameter);
}

void ContactAddUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Popup).Size(860, 640);
  window.Bind(FIELD(_textTitle), "p_dlg_title_text");
  window.Child("p_search");
  window.Bind(FIELD(_input), "p_comp_text_input_field").In("p_search");
  window.Bind(FIELD(_textPlaceholder), "p_text_placeholder")
      .Label("placeholder_search")
      .In("p_comp_text_input_field");
  window.Child<engine::Button>("p_btn_search").Click(&Self::OnSearchPressed).In("p_search");
  window.Child<engine::Text>("p_text_search").Label("id_search");
  window.Bind(FIELD(_table), "p_item_table").Cells<ContactAddInfoItem>();
  window.Bind(FIELD(_noResults), "p_no_results");
  window.Bind(FIELD(_textNoResults), "p_text_no_results").In("p_no_results");
  window.Sample([] { return std::make_shared<Parameter>(); });
}

void ContactAddUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  // A parameter of another type, or none, gives null. The window then registers nothing, and
  // OnClose makes the same test before it removes anything.
  ui_data = std::dynamic_pointer_cast<Parameter>(parameter);
  if (!ui_data) {
    return;
  }
  _textTitle->SetText(ui_data->ui_title);
  _input->placeholder = _textPlaceholder.Get();
  _input->SetText("");
  // The first hint, before any search, uses ui_haveno_data. After a search without results it is
  // no_results instead.
  ShowHint(true, ui_data->ui_haveno_data);
  ServiceManager::Instance().AddResponseCallback(ui_data->msg_key, To<&Self::OnSearchCallback>(this));
}

void ContactAddUIMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  if (ui_data) {
    _table->clear();
    // Event name and callback have to be the same as in OnOpen, which is why ui_data is kept while
    // the window is open.
    ServiceManager::Instance().RemoveResponseCallback(ui_data->msg_key, To<&Self::OnSearchCallback>(this));
  }
}

void ContactAddUIMediator::ShowHint(bool isShown, const std::string& key) {
  _noResults->SetActive(isShown);
  _textNoResults->SetText(Utils::I18N(key));
}

void ContactAddUIMediator::OnSearchPressed() {
  const std::string text = _input->GetText();
  // Blanks count too, as the text is not trimmed. A text that is too short brings a toast and
  // leaves the last results in place.
  if (Utf16Length(text) < ShortestText) {
    ModuleRefer::ToastModule().AddSimpleToast(Utils::I18N(ui_data->ui_toast_nofound));
  } else {
    SendMsg(text);
  }
}

void ContactAddUIMediator::SendMsg(const std::string& text) {
  // The key that OnOpen listens for also decides which request goes out, so the answer comes back
  // to OnSearchCallback. Any other key sends nothing.
  if (ui_data->msg_key == ContactSearchUserParameter::SERVICE_EVENT_NAME) {
    ServiceManager::Instance().Send(std::make_shared<ContactSearchUserParameter>(text));
  } else if (ui_data->msg_key == KingdomWarSearchUserParameter::SERVICE_EVENT_NAME) {
    ServiceManager::Instance().Send(std::make_shared<KingdomWarSearchUserParameter>(text));
  }
}

void ContactAddUIMediator::OnSearchCallback(bool ok, const BaseServiceResponse& response) {
  // Old rows go first, even if the answer is a failure, so results of an earlier search never
  // stand under the hint.
  _table->clear();
  // A failed request, a payload that is no array and an empty array are all treated alike: no
  // rows, and the hint is shown.
  const bool hasResults = ok && response.payload.IsArray() && response.payload.Size() > 0;
  if (hasResults) {
    GenerateContacts(response.payload.Items());
  }
  ShowHint(!hasResults, ui_data->no_results);
}

void ContactAddUIMediator::GenerateContacts(std::span<const Json> list) {
  std::vector<DataObject> rows;
  for (const Json& found : list) {
    auto contact = std::make_shared<Contact>();
    contact->uid = found["uid"].AsLong();
    contact->kid = found["kid"].AsInt();
    contact->name = found["name"].AsText();
    contact->portrait = found["portrait"].AsText();
    contact->icon = found["icon"].AsText();
    contact->use_apply = ui_data->use_apply;
    // The player's own entry is left out, so nobody can add himself.
    if (contact->uid != ModuleRefer::PlayerModule().Uid()) {
      rows.emplace_back(contact);
    }
  }
  // The size is that of the answer, before the player himself is left out: 50 entries including
  // him give 49 rows and the notice. Counting the rows instead would miss that case.
  if (list.size() >= MostPlayers) {
    rows.emplace_back(LimitMarker);
  }
  _table->SetDataList(rows);
}
