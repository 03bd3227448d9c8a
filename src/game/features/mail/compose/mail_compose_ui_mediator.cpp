// Recipients, suggestions, and the mail's way out.
#include "game/features/mail/compose/mail_compose_ui_mediator.h"

#include <algorithm>

#include "data/db/db_refer.h"
#include "data/db/user_info.h"
#include "engine/input/input.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/widgets.h"
#include "framework/core/n_logger.h"
#include "framework/core/server_time.h"
#include "framework/core/time_utils.h"
#include "framework/service/service_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/mail/compose/mail_compose_contact_ui_mediator.h"
#include "game/features/mail/mail_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/message_boxes.h"
#include "game/ui/toast_module.h"
#include "net/requests/mail.h"
#include "util/localization/i18n.h"
#include "util/ui/brim_gui_utils.h"

// The two cells are parts that the window makes at run time, one for each recipient and one for
// each suggestion, while the window itself is opened by name through UIManager.
REGISTER_PART(MailComposeRecipientCell);
REGISTER_PART(MailComposeSuggestionCell);
REGISTER_WINDOW(MailComposeUIMediator);

namespace {

// Shared by recipients and suggestions. The object is switched off before it is given to Destroy,
// so it is already out of sight and does not depend on the moment when the engine frees it. The
// caller takes the part out of its own list.
template <class T>
void Remove(const Ref<T>& part) {
  part->Object().SetActive(false);
  engine::Destroy(Ref<engine::SceneObject>(&part->Object()));
}

}  // namespace

void MailComposeRecipientCell::Describe(WindowDescription<Self>& part) {
  part.Size(220, 48).Bind(FIELD(_inputField), "p_comp_text_input_field_recipient");
}

void MailComposeRecipientCell::Bind() {
  // Must be read before the base Bind runs, because it tells a first binding from a later one. The
  // listener below is then added once, and an emptied name is not reported twice.
  const bool isFirst = !initialized;
  AttributeHelper::Bind();
  if (isFirst) {
    _inputField->onEndEdit.Add(To<&Self::OnInputEnd>(this));
  }
}

// Reads the text as it stands in the field, not the name once fed. A recipient that the player has
// edited is therefore compared, validated and sent under its new text.
std::string MailComposeRecipientCell::RecipientName() const {
  return _inputField->GetText();
}
void MailComposeRecipientCell::FeedData(const std::string& recipient) {
  _inputField->SetText(recipient);
}

// Only an emptied field is reported. The listener destroys this cell, so nothing here may use the
// cell after the signal has been raised.
void MailComposeRecipientCell::OnInputEnd(const std::string& text) {
  if (text.empty()) {
    OnRecipientEmptyInputEnd(*this);
  }
}

void MailComposeSuggestionCell::Describe(WindowDescription<Self>& part) {
  part.Size(0, 48);
  part.Child<engine::Button>("p_recipient_optional").Click(&Self::OnSuggestionNameClick);
  part.Bind(FIELD(_textSuggestName), "p_text_recipient_optional").In("p_recipient_optional");
}

// The name is kept beside the label, so that a click hands on the plain string rather than what
// the label shows.
void MailComposeSuggestionCell::FeedData(const std::string& name) {
  _name = name;
  _textSuggestName->SetText(name);
}

void MailComposeSuggestionCell::OnSuggestionNameClick() {
  const std::string name = _name;  // the click ends this line
  OnSuggestionClick(name);
}

void MailComposeUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Dialog).Size(900, 620);
  window.Child<engine::Text>("p_full_screen_title_text").Label("id_uppercase_new_mail");
  window.Child<engine::Button>("p_btn_contact_input").Click(&Self::OnContactInput);
  window.Bind(FIELD(_objRecipientParent), "p_recipient_content").In("p_btn_contact_input");
  window.Bind(FIELD(_recipientRoot), "p_input_field_recipient").In("p_recipient_content");
  window.Bind(FIELD(_inputFieldRecipient), "p_comp_text_input_field_recipient")
      .Text("mail_recipient_hint")
      .In("p_input_field_recipient");
  window.Bind(FIELD(_buttonSelectContact), "p_btn_select_recipient").Click(&Self::OnSelectContact);
  window.Bind(FIELD(_objSuggestionParent), "p_main_content_center");
  window.Bind(FIELD(_inputFieldContent), "p_comp_text_input_field_content").Text("mail_content_hint");
  // Both slots serve only as patterns for AttachChild. They stay bound so that copies can be made,
  // and hidden so that no empty recipient or suggestion shows.
  window.Bind(FIELD(_recipientTemplate), "p_input_field_recipient_slot").Hidden();
  window.Bind(FIELD(_suggestionTemplate), "p_recipient_optional_slot").Hidden();
  window.Bind(FIELD(_buttonSend), "p_btn_send").Click(&Self::OnMailSend);
  window.Child<engine::Text>("p_text_send").Label("id_uppercase_send");
}

void MailComposeUIMediator::OnCreate() {
  UIMediator::OnCreate();
  _recipientTemplate->Object().SetActive(false);
  _suggestionTemplate->Object().SetActive(false);
}

// Listening starts before the first recipients are made. The default contacts pass through
// GenerateRecipient like typed names, so empty names, repeated ones and the player's own are left
// out. The send button comes last, when both the recipients and the emptied content are settled.
void MailComposeUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  param = std::dynamic_pointer_cast<Parameter>(parameter);
  Listen(true);
  // A mail to the whole alliance has its recipient fixed, so there is no contact to pick. Without
  // a parameter the button is shown.
  _buttonSelectContact->Object().SetActive(!param || !param->isAllianceAllMail);
  _inputFieldContent->SetText("");
  if (param) {
    for (const auto& [uid, name] : param->defaultContactDict) {
      GenerateRecipient(name);
    }
  }
  UpdateSendButton();
}

void MailComposeUIMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  Listen(false);
  // ClearOneRecipient takes the recipient out of the list, which is what ends this loop. Going
  // from the back avoids moving the remaining entries.
  while (!_recipientList.empty()) {
    ClearOneRecipient(*_recipientList.back());
  }
  ClearSuggestion();
  // Comes after the clearing, so that the next opening starts with neither recipients nor default
  // contacts from this one.
  param.reset();
}

// Adds or removes the same set of listeners, so OnOpen and OnClose cannot drift apart. Removal
// passes a newly built callback, which means it relies on To giving equal ones for the same method
// and object. Anything listened to here needs no second place.
void MailComposeUIMediator::Listen(bool isOn) {
  const auto listen = [isOn](const char* name, const ServiceResponseCallback& callback) {
    ServiceManager& service = ServiceManager::Instance();
    isOn ? service.AddResponseCallback(name, callback) : service.RemoveResponseCallback(name, callback);
  };
  listen(MailValidateRecipientParameter::SERVICE_EVENT_NAME, To<&Self::OnMailValidateResponse>(this));
  listen(MailSendUserMailParameter::SERVICE_EVENT_NAME, To<&Self::OnMailSendResponse>(this));
  // Mails to players and mails to the alliance end alike, so both answers go to one handler.
  listen(MailSendAllianceMailParameter::SERVICE_EVENT_NAME, To<&Self::OnMailSendResponse>(this));
  const auto hear = [isOn](auto& signal, const auto& listener) {
    isOn ? signal.Add(listener) : signal.Remove(listener);
  };
  hear(_inputFieldRecipient->onValueChanged, To<&Self::OnInputRecipientValueChanged>(this));
  hear(_inputFieldRecipient->onEndEdit, To<&Self::OnInputRecipientEnd>(this));
  hear(_inputFieldContent->onValueChanged, To<&Self::OnInputContentChanged>(this));
}

// Sending needs at least one recipient and some content. Content is tested for emptiness only, so
// a single space counts. Nothing calls this by itself: whatever changes the recipients or the
// content has to call it afterwards.
void MailComposeUIMediator::UpdateSendButton() {
  BrimGUIUtils::ButtonEnable(*_buttonSend, !_recipientList.empty() && !_inputFieldContent->GetText().empty());
}

// Recipients.

void MailComposeUIMediator::GenerateRecipient(const std::string& name) {
  const auto& self = ModuleRefer::PlayerModule().UserInfo();
  const bool isThere = std::any_of(_recipientList.begin(), _recipientList.end(),
                                   [&name](const auto& chip) { return chip->RecipientName() == name; });
  // Refused names leave the list and the typed text as they were. The player's own name is refused
  // only once the user info is there to compare with.
  if (name.empty() || isThere || (self && self->name == name)) {
    return;
  }
  auto* chip = BrimGUIUtils::AttachChild<MailComposeRecipientCell>(_objRecipientParent.Get(),
                                                                   &_recipientTemplate->Object());
  // Binding has to come before feeding, since it sets the input field that FeedData writes to.
  chip->Bind();
  chip->FeedData(name);
  chip->OnRecipientEmptyInputEnd.Add(To<&Self::OnRecipientEmptyInputEnd>(this));
  // The new recipient was attached behind the name field. Moving the field to the end again keeps
  // the place for typing after all names.
  _recipientRoot->Place().SetAsLastSibling();
  _inputFieldRecipient->SetText("");
  // The list has to hold the new recipient before OnRecipientsChanged counts it. The 20th name
  // then closes the field at once.
  _recipientList.emplace_back(chip);
  OnRecipientsChanged();
}

/// Many recipients are wider than their box, whose end with the name field is shown.
void MailComposeUIMediator::OnRecipientsChanged() {
  _inputFieldRecipient->SetInteractable(_recipientList.size() < MAX_RECIPIENT_COUNT);
  engine::RectTransform& recipients = *engine::RectOf(*_objRecipientParent);
  // The scroll position is relative to the width of the content, so the layout must be rebuilt
  // first. Otherwise the end would be reckoned from the width before the change.
  engine::Layout::RebuildNow(recipients);
  if (auto* box = recipients.Parent()->Get<engine::ScrollView>()) {
    box->SetNormalizedPosition(0, 1);
  }
}

void MailComposeUIMediator::ClearOneRecipient(MailComposeRecipientCell& chip) {
  // One handle serves both steps: it finds the entry in the list and then names the object to
  // destroy. The list lets go first, so it never holds a destroyed recipient.
  const Ref<MailComposeRecipientCell> removed(&chip);
  std::erase(_recipientList, removed);
  chip.OnRecipientEmptyInputEnd.Remove(To<&Self::OnRecipientEmptyInputEnd>(this));
  Remove(removed);
}

// Follows a single removal with the updates that OnClose does without. With 20 names, removing one
// leaves 19, and OnRecipientsChanged opens the name field again.
void MailComposeUIMediator::OnRecipientEmptyInputEnd(MailComposeRecipientCell& chip) {
  ClearOneRecipient(chip);
  OnRecipientsChanged();
  UpdateSendButton();
}

// A click on the box around the names puts the cursor into the name field, unless the list is full
// and the field is closed.
void MailComposeUIMediator::OnContactInput() {
  NLogger::Trace("OnContactInput ### button clicked!!!");
  if (_recipientList.size() < MAX_RECIPIENT_COUNT) {
    _inputFieldRecipient->ActivateInputField();
  }
}

void MailComposeUIMediator::OnInputRecipientEnd(const std::string& text) {
  // Editing can end without Enter. The text then stays in the field and no recipient is made from
  // it.
  if (engine::Input::IsPressed(engine::Key::Enter)) {
    GenerateRecipient(text);
    UpdateSendButton();
  }
}

void MailComposeUIMediator::OnSelectContact() {
  auto picker = std::make_shared<MailComposeContactUIMediator::Parameter>();
  // The picker calls back later, when this window may be gone. The handle is therefore captured
  // instead of the bare pointer, and it is tested before each use.
  const Ref<MailComposeUIMediator> self(this);
  picker->OnContactConfirm = [self](const std::vector<int64_t>& uids) {
    for (const int64_t uid : uids) {
      // The picker gives uids, but a recipient holds a name. Players without a record in the
      // database are passed over. Since the uid is not kept, these names are validated like typed
      // ones when the mail is sent.
      const auto player = DBRefer::UserInfoDatabase().FindCell(uid);
      if (self && player) {
        self->GenerateRecipient(player->name);
      }
    }
    if (self) {
      self->UpdateSendButton();
    }
  };
  UIManager::Instance().Open(UINameConstant::MailComposeContactUIMediator, picker);
}

// Suggestions.

void MailComposeUIMediator::OnInputRecipientValueChanged(const std::string& text) {
  ClearSuggestion();
  GenerateSuggestion(text);
  for (const std::string& name : ModuleRefer::MailModule().GetSuggestionName(text)) {
    if (name != text) {
      GenerateSuggestion(name);
    }
  }
}

void MailComposeUIMediator::GenerateSuggestion(const std::string& name) {
  if (name.empty()) {
    return;
  }
  auto* line = BrimGUIUtils::AttachChild<MailComposeSuggestionCell>(_objSuggestionParent.Get(),
                                                                    &_suggestionTemplate->Object());
  line->Bind();
  line->FeedData(name);
  // Set after binding and feeding, on the copy only. A line has a single receiver, so this is an
  // assignment and needs no removal later.
  line->OnSuggestionClick = To<&Self::OnSuggestionClick>(this);
  _suggestionList.emplace_back(line);
}

void MailComposeUIMediator::ClearSuggestion() {
  for (const auto& line : _suggestionList) {
    Remove(line);
  }
  _suggestionList.clear();
}

void MailComposeUIMediator::OnSuggestionClick(const std::string& name) {
  _inputFieldRecipient->DeactivateInputField();
  // This destroys the line that was clicked. The name stays valid because OnSuggestionNameClick
  // passes a copy of its own.
  ClearSuggestion();
  GenerateRecipient(name);
  UpdateSendButton();
}

// Sending.

std::vector<std::string> MailComposeUIMediator::GetCurrentRecipientList() const {
  std::vector<std::string> names;
  for (const auto& chip : _recipientList) {
    const std::string name = chip->RecipientName();
    const bool isDefault =
        param && std::any_of(param->defaultContactDict.begin(), param->defaultContactDict.end(),
                             [&name](const auto& contact) { return contact.second == name; });
    if (!isDefault) {
      names.push_back(name);
    }
  }
  return names;
}

// A muted player gets a toast with the end of the ban, and nothing is sent. An alliance mail goes
// out directly, with a translated note in brackets before the content. For other mails the names
// are validated first, and the mail follows in OnMailValidateResponse.
void MailComposeUIMediator::OnMailSend() {
  const auto& self = ModuleRefer::PlayerModule().UserInfo();
  if (self && self->mute_time > ServerTime::Instance().ServerTimestampInSeconds()) {
    ModuleRefer::ToastModule().AddSimpleToast(
        Utils::I18N("toast_chat_ban_num", "0", TimeUtils::UnixTimeStmapToLocalDateTime(self->mute_time)));
    return;
  }
  const Ref<engine::RectTransform> lock(engine::RectOf(_buttonSend->Object()));
  if (param && param->isAllianceAllMail) {
    ModuleRefer::MailModule().SendAllianceMail(
        "(" + Utils::I18N("id_mail_sent_to_all") + ")" + _inputFieldContent->GetText(), lock);
  } else if (!ModuleRefer::MailModule().ValidateMailContact(GetCurrentRecipientList(), lock)) {
    // When ValidateMailContact returns false, the mail is sent at once with an empty set of
    // validated names, so its uids come from the default contacts alone.
    SendUserMail(Json());
  }
}

void MailComposeUIMediator::OnMailValidateResponse(bool success, const BaseServiceResponse& response) {
  if (success && ValidateRecipients(response.payload)) {
    SendUserMail(response.payload);
  }
}

// The answer maps each name to a uid, and a value of zero or less marks a name that was not
// accepted. {"Anna": 7, "Bors": 0} opens a box naming Bors and returns false. One bad name holds
// back the whole mail, while an empty answer passes.
bool MailComposeUIMediator::ValidateRecipients(const Json& uids) const {
  std::string bad;
  for (const Json::Member& entry : uids.Members()) {
    if (entry.value.AsLong() <= 0) {
      bad += entry.Key();
      bad += ", ";
    }
  }
  if (bad.empty()) {
    return true;
  }
  auto box = std::make_shared<MessageBoxOneMediator::Parameter>();
  box->Title = Utils::I18N("mail_failure_pop_up_title");
  box->Content = bad + " " + Utils::I18N("mail_failure_name_error_description");
  box->ButtonText = Utils::I18N("id_uppercase_confirm");
  UIManager::Instance().Open(UINameConstant::MessageBoxOneMediator, box);
  return false;
}

// Joins the validated uids with those of the default contacts, each uid once and in order of
// arrival. Validated 7 and 9 with a remaining default 9 give 7, 9.
void MailComposeUIMediator::SendUserMail(const Json& validated) {
  std::vector<int64_t> uids;
  const auto add = [&uids](int64_t uid) {
    if (std::find(uids.begin(), uids.end(), uid) == uids.end()) {
      uids.push_back(uid);
    }
  };
  for (const Json::Member& entry : validated.Members()) {
    add(entry.value.AsLong());
  }
  if (param) {
    for (const auto& [uid, name] : param->defaultContactDict) {
      // A default contact counts only while a recipient still bears its name. One that the player
      // has emptied or renamed is not written to.
      const bool isStillThere =
          std::any_of(_recipientList.begin(), _recipientList.end(),
                      [&name = name](const auto& chip) { return chip->RecipientName() == name; });
      if (isStillThere) {
        add(uid);
      }
    }
  }
  ModuleRefer::MailModule().SendUserMail(uids, _inputFieldContent->GetText(),
                                         engine::RectOf(_buttonSend->Object()));
}

void MailComposeUIMediator::OnMailSendResponse(bool success, const BaseServiceResponse&) {
  // After a failure the window stays open with its recipients and content, so the player can try
  // again.
  if (success) {
    UIManager::Instance().BackToPrevious();
  }
}
