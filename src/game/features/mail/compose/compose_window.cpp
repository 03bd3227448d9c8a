// MailComposeUIMediator: the window in which mails are written.
#include "base/trim.h"
#include "base/unicode.h"
#include "data/db/user_info.h"
#include "engine/input/input.h"
#include "engine/system/preferences.h"
#include "engine/ui/typed_letters.h"
#include "framework/core/time_utils.h"
#include "framework/service/if_not_done.h"
#include "game/base/module_refer.h"
#include "game/features/mail/mail_module.h"
#include "game/features/mail/parameters.h"
#include "game/features/player/player_module.h"
#include "game/startup/missed_results.h"
#include "game/ui/kit.h"
#include "game/ui/widgets/input_room.h"
#include "net/requests/mail.h"

namespace {

// ShowRecipients() makes these anew from the names each time. A name that is edited in its cell
// afterwards isn't written back here: Recipients() reads it from the cell's field.
struct MailRecipient {
  std::string name;
  bool isFixed = false;  // the whole alliance
  // The cell calls it when its field is left empty; the window answers by building the list again
  // without the empty names.
  Delegate<void()> OnRecipientEmptyInputEnd;
};

struct MailSuggestion {
  std::string name;
  Delegate<void(std::string)> OnSuggestionClick;
};

/// Nobody has these names: the letter waits for its other recipients, or for anybody if it has none.
void LeaveOut(const std::vector<std::string>& unknown, std::vector<std::string>& names) {
  // Names are compared exactly, letter case included, and each occurrence goes: without "Ann", the
  // names "Ann", "ann", "Bob" become "ann", "Bob".
  std::erase_if(names, [&](const std::string& name) { return std::ranges::count(unknown, name) > 0; });
}

}  // namespace

/// A name among the recipients. It goes when the player empties it.
class MailComposeRecipientCell : public Part<MailRecipient> {
 public:
  using Self = MailComposeRecipientCell;
  static void Describe(WindowDescription<Self>& part) {
    part.Input(BIND(_inputField, "p_comp_text_input_field_recipient")).Field().TextEntered(&Self::OnInputEnd);
  }
  // Read from the field and not from the item, so that an edit in place counts.
  std::string RecipientName() const { return _inputField->GetText(); }

 private:
  void OnBound() override { _inputField->isPassedByTabs = true; }  // from the next name on to the text
  void OnFeed(const MailRecipient& recipient) override {
    _inputField->SetText(recipient.name);
    // A fixed recipient can't be edited, and so it can't be emptied and removed either.
    _inputField->SetInteractable(!recipient.isFixed);
  }
  void OnInputEnd() {
    if (RecipientName().empty()) {
      // This ends in ShowRecipients(), which sets the list's items anew, so nothing of the cell
      // should be used after it.
      Item().OnRecipientEmptyInputEnd();
    }
  }

  Ref<engine::InputField> _inputField;
};
REGISTER_PART(MailComposeRecipientCell);

/// A name that the player may mean.
class MailComposeSuggestionCell : public Part<MailSuggestion> {
 public:
  using Self = MailComposeSuggestionCell;
  static void Describe(WindowDescription<Self>& part) {
    Pane card = part.CardRow().Name("p_recipient_optional").OnClick(&Self::OnSuggestionNameClick);
    card.Text(BIND(_textSuggestName, "p_text_recipient_optional"));
  }

 private:
  void OnFeed(const MailSuggestion& suggestion) override { _textSuggestName->SetText(suggestion.name); }
  void OnSuggestionNameClick() { Item().OnSuggestionClick(Item().name); }

  Ref<engine::Text> _textSuggestName;
};
REGISTER_PART(MailComposeSuggestionCell);

// The fields hold the letter: recipients are read from their cells, the text from its input, and
// AsDraft() puts both together. SEND goes from OnMailSend() to SendLetter(), then through a
// look-up of the names whose uids aren't known, and ends in Await(), which drops the draft when
// the letter has arrived. What is unsent goes to Mails().Drafts() when the window closes, and
// TakeDraft() fetches it from there for a later window.
class MailComposeUIMediator : public Window<std::optional<MailComposeParameter>> {
 public:
  using Self = MailComposeUIMediator;
  // ShowRecipients() locks the name field at this count, and OnSelectContact() offers the picker
  // just the room that is left.
  static constexpr size_t MAX_RECIPIENT_COUNT = 20;
  static void Describe(WindowDescription<Self>& window);

 private:
  static MailModule& Mails() { return ModuleRefer::MailModule(); }

  using Draft = MailModule::Draft;

  void OnOpen(const MailComposeParameter& given) override;
  void OnClose() override;
  void OnLetterChanged();
  /// What the player has begun for exactly these recipients, or else for anybody.
  std::shared_ptr<Draft> TakeDraft() const;
  void BringBackDraft();
  std::shared_ptr<Draft> AsDraft() const;
  /// What would be lost with this window.
  std::vector<std::shared_ptr<Draft>> Unsent() const;

  std::vector<std::string> Recipients() const;
  void ShowRecipients(const std::vector<std::string>& names);
  void GenerateRecipient(const std::string& typed);
  /// Takes a name that the player has typed and not confirmed. False for his own one, of which he is told.
  bool TakeTypedRecipient();
  void OnRecipientEmptyInputEnd();
  void OnSelectContact();
  void OnContactConfirm(const std::vector<int64_t>& uids);

  void OnInputRecipientValueChanged();
  void OnInputRecipientEnd();
  void OnSuggestionClick(std::string name);

  /// As it was when the player tapped SEND. It also goes out if he closes the window, or writes the next one,
  /// before the server has looked up the names.
  struct Letter {
    // At first the uids known from the window's parameter; OnMailValidateResponse() joins them
    // with those it has found.
    std::vector<int64_t> uids;
    // What goes to the server. For an alliance mail it has a translated prefix, while draft->text
    // stays as the player typed it.
    std::string text;
    std::shared_ptr<Draft> draft;  // the letter as it comes back if it can't be delivered
    Ref<Self> window;              // null once it is closed
  };
  void OnMailSend();
  void SendLetter();
  // Static like the steps after it, because the answer can come when the window is gone: they
  // reach it by letter.window and must test that for null.
  static void OnMailValidateResponse(Letter letter, const Json& found);
  /// Gives the names that nobody has, and says so.
  static std::vector<std::string> ValidateRecipients(const Json& uids);
  static void SendUserMail(const Letter& letter);
  static void Await(const SentRequest& request, const Letter& letter);
  Ref<engine::RectTransform> SendLock() const { return engine::RectOf(_buttonSend->Object()); }
  void GoBack() { UIManager::Instance().Close(RuntimeId, nullptr, false); }

  Ref<engine::SceneObject> _recipientRow;
  Ref<engine::InputField> _inputFieldRecipient;
  Ref<PartList> _suggestionList;
  Ref<PartList> _recipientList;
  Ref<engine::InputField> _inputFieldContent;
  Ref<engine::Button> _buttonSend;
  int64_t _allianceId = 0;  // to which he writes, although he may leave it meanwhile
  // From the last look-up that failed. AsDraft() leaves them out, so that a letter kept later
  // isn't bound to them.
  std::vector<std::string> _unknownNames;
  std::string _textForAnybody;   // came back from a letter without recipients
  std::shared_ptr<Draft> _sent;  // none before the first SEND
  bool _hasArrived = false;
};
REGISTER_WINDOW(MailComposeUIMediator);

void MailComposeUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog("id_uppercase_new_mail").Size(900, 0);
  Pane to = window.Row(BIND(_recipientRow));
  to.Input(BIND(_inputFieldRecipient, "p_comp_text_input_field_recipient"), "mail_recipient_hint",
           &Self::OnInputRecipientValueChanged)
      .Field()
      .TextEntered(&Self::OnInputRecipientEnd);
  to.IconButton({}, "sp_btn_plus", &Self::OnSelectContact).Name("p_btn_select_recipient");
  window.Repeat<MailComposeSuggestionCell>(BIND(_suggestionList), 4);
  window.Repeat<MailComposeRecipientCell>(BIND(_recipientList), 4);
  window
      .Input(BIND(_inputFieldContent, "p_comp_text_input_field_content"), "mail_content_hint",
             &Self::OnLetterChanged)
      .Lines(7)
      .Grow();
  window.Foot().Button(BIND(_buttonSend, "p_btn_send"), "id_uppercase_send", &Self::OnMailSend);
}

void MailComposeUIMediator::OnOpen(const MailComposeParameter& given) {
  SetVisible(_recipientRow, !given.isAllianceAllMail);
  const auto& self = ModuleRefer::PlayerModule().UserInfo();
  // 0 stands for a letter to players. TakeDraft() then compares the names; with an alliance it
  // compares the id alone.
  _allianceId = given.isAllianceAllMail && self ? self->alliance_id : 0;
  InputRoom::LimitCharacters(*_inputFieldContent, InputRoom::LongestText);
  // While the window is open its letter is in no list, so it adds what is unsent to the drafts
  // being collected.
  Listen().On(Mails().OnKeepDrafts,
              [this](auto& drafts) { std::ranges::copy(Unsent(), std::back_inserter(drafts)); });
  for (const auto& [uid, name] : given.defaultContactDict) {
    GenerateRecipient(name);
  }
  // Only after the recipients are shown, since TakeDraft() looks for a draft by their names.
  BringBackDraft();
  // BringBackDraft() does this only when it has found something; the send button needs its first
  // state in the other case too.
  OnLetterChanged();
  const bool hasRecipient = given.isAllianceAllMail || _recipientList->Count() > 0;
  engine::OfferTyping(hasRecipient ? *_inputFieldContent : *_inputFieldRecipient);
}

void MailComposeUIMediator::OnClose() {
  // The letters go into the module's list first, so that KeepDrafts() finds them there.
  std::ranges::copy(Unsent(), std::back_inserter(Mails().Drafts()));
  Mails().KeepDrafts();
}

// Gives up to two letters: the one under way and the one in the fields, if their texts differ. If
// "Hi" has been sent without an answer yet and the player has gone on to "Hi all", both are given;
// if the field still says "Hi", only the first.
std::vector<std::shared_ptr<MailModule::Draft>> MailComposeUIMediator::Unsent() const {
  std::vector<std::shared_ptr<Draft>> unsent;
  // The carrier is a weak pointer to the mail module, set in SendLetter() and reset when the
  // letter fails. Once it is expired, only the letter in the fields counts.
  const bool isUnderWay = _sent && !_hasArrived && !_sent->carrier.expired();
  if (isUnderWay) {
    unsent.push_back(_sent);
  }
  const auto draft = AsDraft();
  // Without names the draft can be offered again for other recipients, instead of being tied to
  // those of this window.
  if (!_sent && draft->text == _textForAnybody) {  // he has left it as it came
    draft->names.clear();
  }
  // Either flag implies a SEND, so _sent isn't null where its text is read. Only the texts are
  // compared, not the recipients.
  const bool isSent = (isUnderWay || _hasArrived) && _sent->text == draft->text;
  // Trimmed only for the test: the draft keeps its blanks.
  if (!isSent && !TrimBlanks(draft->text).empty()) {
    unsent.push_back(draft);
  }
  return unsent;
}

// Drops the drafts that turn out to have arrived, then searches for these recipients and after
// that for drafts without names. The one it finds leaves the list and lives on in the window's
// fields, until OnClose() puts it back if it is still unsent.
std::shared_ptr<MailModule::Draft> MailComposeUIMediator::TakeDraft() const {
  // Order and letter case don't matter: "Bob", "ann" and "Ann", "bob" both become "ann", "bob".
  const auto sorted = [](std::vector<std::string> names) {
    std::ranges::transform(names, names.begin(), ToLower);
    std::ranges::sort(names);
    return names;
  };
  const std::vector<std::string> recipients = sorted(Recipients());
  auto& drafts = Mails().Drafts();
  // A letter can have arrived although its answer never came. It is recognised by sentText, not by
  // text, because the two differ for an alliance mail.
  drafts.remove_if([](const auto& draft) {
    const Json arrived = MissedResults::Missed(MissedResults::Letter, draft->sentTime);
    return draft->carrier.expired() && !arrived.IsNull() && draft->sentText == arrived["text"].Text();
  });
  const auto find = [&](const std::vector<std::string>& names) {
    // From the back, so the draft that was added last wins. One with a living carrier is still
    // under way and must not be offered for a second sending.
    return std::find_if(drafts.rbegin(), drafts.rend(), [&](const auto& draft) {
      return draft->carrier.expired() && draft->allianceId == _allianceId &&
             (_allianceId != 0 || sorted(draft->names) == names);
    });
  };
  auto found = find(recipients);
  // Only if nothing fits these recipients does the search go on to letters kept for anybody.
  found = found == drafts.rend() ? find({}) : found;
  if (found == drafts.rend()) {
    return nullptr;
  }
  // A copy of the shared pointer, because the removal makes found invalid. remove() compares
  // pointers, so another draft with the same text stays.
  const auto draft = *found;
  drafts.remove(draft);
  return draft;
}

void MailComposeUIMediator::BringBackDraft() {
  // A text in the field is never replaced, so this can be called whenever the recipients change.
  if (!_inputFieldContent->GetText().empty()) {
    return;
  }
  if (const auto draft = TakeDraft()) {
    // Set before the text, because a change of the text may lead to Unsent(), which compares the
    // two.
    _textForAnybody = draft->names.empty() ? draft->text : "";
    _inputFieldContent->SetText(draft->text);
    OnLetterChanged();
  }
}

// Takes the names from the cells and adds one that is typed but not confirmed. If there are none,
// it takes those for whom the window was opened. The result can still be without names, and then
// the draft is for anybody.
std::shared_ptr<MailModule::Draft> MailComposeUIMediator::AsDraft() const {
  auto draft =
      std::make_shared<Draft>(Draft{.allianceId = _allianceId, .text = _inputFieldContent->GetText()});
  // An unchanged text keeps the marks of its sending, by which TakeDraft() can later tell that it
  // has arrived after all.
  if (_sent && _sent->text == draft->text) {  // otherwise he has gone on writing
    draft->sentText = _sent->sentText;
    draft->sentTime = _sent->sentTime;
  }
  // allianceId already says for whom this one is, so it needs no names.
  if (Given().isAllianceAllMail) {
    return draft;
  }
  draft->names = Recipients();
  if (const std::string typed = TrimBlanks(_inputFieldRecipient->GetText()); !typed.empty()) {
    draft->names.push_back(typed);
  }
  if (draft->names.empty()) {  // he has removed those for whom he had opened it
    for (const auto& [uid, name] : Given().defaultContactDict) {
      draft->names.push_back(name);
    }
  }
  // Comes last, so that a list which it empties stays empty and isn't filled again from
  // defaultContactDict.
  LeaveOut(_unknownNames, draft->names);
  return draft;
}

void MailComposeUIMediator::OnLetterChanged() {
  // A name that is typed and not confirmed counts too, since OnMailSend() takes it over.
  const bool hasRecipient = _recipientList->Count() > 0 || !_inputFieldRecipient->GetText().empty();
  BrimGUIUtils::ButtonEnable(*_buttonSend,
                             hasRecipient && !TrimBlanks(_inputFieldContent->GetText()).empty());
  Mails().KeepDrafts();
}

// Recipients.

std::vector<std::string> MailComposeUIMediator::Recipients() const {
  std::vector<std::string> names;
  // A cell that has just been emptied gives "" here; OnRecipientEmptyInputEnd() erases it.
  for (size_t i = 0; i < _recipientList->Count(); ++i) {
    names.push_back(_recipientList->At<MailComposeRecipientCell>(i).RecipientName());
  }
  return names;
}

void MailComposeUIMediator::ShowRecipients(const std::vector<std::string>& names) {
  std::vector<MailRecipient> recipients;
  for (const std::string& name : names) {
    recipients.push_back({name, Given().isAllianceAllMail, Weakly(this, &Self::OnRecipientEmptyInputEnd)});
  }
  _recipientList->SetItems(recipients);
  // Removals come through here as well: the field is locked at 20 names and opens again at 19.
  _inputFieldRecipient->SetInteractable(names.size() < MAX_RECIPIENT_COUNT);
  OnLetterChanged();
}

// For the player's own name it returns with the field untouched; for a name that is added or
// listed already it empties the field. TakeTypedRecipient() tells by this whether the name was
// taken.
void MailComposeUIMediator::GenerateRecipient(const std::string& typed) {
  const std::string name = TrimBlanks(typed);
  std::vector<std::string> names = Recipients();
  const auto& self = ModuleRefer::PlayerModule().UserInfo();
  if (name.empty() || (self && ToLower(self->name) == ToLower(name))) {
    return;
  }
  // This test is exact, so "Ann" and "ann" can both be listed. If both lead to the same uid,
  // OnMailValidateResponse() keeps it once.
  if (std::ranges::find(names, name) == names.end()) {
    names.push_back(name);
    ShowRecipients(names);
  }
  _inputFieldRecipient->SetText("");
}

bool MailComposeUIMediator::TakeTypedRecipient() {
  GenerateRecipient(_inputFieldRecipient->GetText());
  // With nothing typed the field is empty as well, so a letter to listed recipients goes on.
  const bool isTaken = _inputFieldRecipient->GetText().empty();
  if (!isTaken) {
    ShowMessage("mail_failure_pop_up_title", "mail_failure_own_name_description");
  }
  return isTaken;
}

void MailComposeUIMediator::OnRecipientEmptyInputEnd() {
  std::vector<std::string> names = Recipients();
  // The callback doesn't say which cell it comes from, so all empty names go.
  std::erase(names, "");
  ShowRecipients(names);
  // Another draft may fit the recipients that are left.
  BringBackDraft();
}

void MailComposeUIMediator::OnSelectContact() {
  // Sizes are unsigned, so a count above the limit would wrap around in the subtraction below.
  // With 18 names the picker may add 2, with 20 or more none.
  const size_t taken = std::min(_recipientList->Count(), MAX_RECIPIENT_COUNT);
  Open<MailComposeContactUIMediator>(
      {.most = MAX_RECIPIENT_COUNT - taken,
       .OnContactConfirm = Weakly<const std::vector<int64_t>&>(this, &Self::OnContactConfirm)});
}

void MailComposeUIMediator::OnContactConfirm(const std::vector<int64_t>& uids) {
  for (const int64_t uid : uids) {
    // A player without an entry is passed over. Only the name is taken on; its uid is looked up at
    // SEND unless the window's parameter has it.
    if (const auto player = DBRefer::UserInfoDatabase().FindCell(uid)) {
      GenerateRecipient(player->name);
    }
  }
  BringBackDraft();
}

/// Behind a name, the field is ready for the next one.
void MailComposeUIMediator::OnInputRecipientEnd() {
  const std::string typed = _inputFieldRecipient->GetText();
  // Without Enter the name stays in the field, where AsDraft() and TakeTypedRecipient() still find
  // it.
  if (engine::Input::IsPressed(engine::Key::Enter) && !typed.empty()) {
    GenerateRecipient(typed);
    BringBackDraft();
    _inputFieldRecipient->ActivateInputField();
  }
}

void MailComposeUIMediator::OnInputRecipientValueChanged() {
  const std::string typed = _inputFieldRecipient->GetText();
  std::vector<std::string> names = Mails().GetSuggestionName(typed);
  // What is typed stands first and only once: for "Ann" with the suggestions "Anna", "Ann" the
  // list is "Ann", "Anna".
  std::erase(names, typed);
  names.insert(names.begin(), typed);
  std::vector<MailSuggestion> suggestions;
  for (const std::string& name : names) {
    // With an empty field the first entry is "", which must not become a suggestion.
    if (!name.empty()) {
      suggestions.push_back({name, Weakly<std::string>(this, &Self::OnSuggestionClick)});
    }
  }
  _suggestionList->SetItems(suggestions);
  OnLetterChanged();
}

void MailComposeUIMediator::OnSuggestionClick(std::string name) {
  _inputFieldRecipient->DeactivateInputField();
  // The name is the method's own copy, so it doesn't depend on the clicked item once the list is
  // cleared.
  _suggestionList->Clear();
  GenerateRecipient(name);
  BringBackDraft();
}

// Sending.

void MailComposeUIMediator::OnMailSend() {
  const auto& self = ModuleRefer::PlayerModule().UserInfo();
  // While the mute lasts the letter stays in the window, and the player is told the local time at
  // which it ends.
  if (self && self->mute_time > ServerTime::Now()) {
    return Toast("toast_chat_ban_num", "0", TimeUtils::UnixTimeStmapToLocalDateTime(self->mute_time));
  }
  // For the alliance the row with the name field is hidden, so nothing typed there is asked for.
  if (Given().isAllianceAllMail || TakeTypedRecipient()) {
    SendLetter();
  }
}

void MailComposeUIMediator::SendLetter() {
  _sent = AsDraft();
  // From here on the letter counts as under way for Unsent() and TakeDraft(), until the carrier is
  // reset.
  _sent->carrier = Mails().weak_from_this();
  Letter letter{.text = _sent->text, .draft = _sent, .window = this};
  if (Given().isAllianceAllMail) {
    // Await() stores this longer text as sentText, with which an arrived letter is compared.
    letter.text = Format("({0}){1}", Utils::I18N("id_mail_sent_to_all"), letter.text);
    return Await(Mails().SendAllianceMail(letter.text, SendLock()), letter);
  }
  // Only names without a known uid need the look-up. If the window was opened for Ann (7) and Bob
  // (9) and now lists Ann and Cid, then 7 goes into the uids and just Cid is looked up.
  std::vector<std::string> names = Recipients();
  for (const auto& [uid, name] : Given().defaultContactDict) {
    if (std::erase(names, name) > 0) {  // the player may have removed it
      letter.uids.push_back(uid);
    }
  }
  if (const auto check = Mails().ValidateMailContact(names, SendLock())) {
    check->Then(&Mails(), [letter](const BaseServiceResponse& response) {
      OnMailValidateResponse(letter, response.payload);
    });
    // Without a carrier the letter is unsent again, and TakeDraft() may offer it.
    IfNotDone(*check, &Mails(), [letter] { letter.draft->carrier.reset(); });
  } else {
    // Without a look-up the letter goes on at once with the uids known so far.
    SendUserMail(letter);
  }
}

void MailComposeUIMediator::OnMailValidateResponse(Letter letter, const Json& found) {
  // A single unknown name holds back the whole letter, also from the recipients who were found.
  if (const auto unknown = ValidateRecipients(found); !unknown.empty()) {
    // Done on the draft itself, which may already be in the module's list if the window has been
    // closed.
    LeaveOut(unknown, letter.draft->names);
    if (letter.window) {
      letter.window->_unknownNames = unknown;
    }
    letter.draft->carrier.reset();
    return;
  }
  // Found uids come first, then the known ones, each of them once: 7, 12 and 7, 9 give 7, 12, 9.
  std::vector<int64_t> uids;
  const auto add = [&uids](int64_t uid) {
    if (std::ranges::find(uids, uid) == uids.end()) {
      uids.push_back(uid);
    }
  };
  for (const Json::Member& entry : found.Members()) {
    add(entry.value.AsLong());
  }
  std::ranges::for_each(letter.uids, add);
  letter.uids = std::move(uids);
  SendUserMail(letter);
}

std::vector<std::string> MailComposeUIMediator::ValidateRecipients(const Json& uids) {
  std::vector<std::string> unknown;
  std::string listed;
  for (const Json::Member& entry : uids.Members()) {
    // The answer maps each name to a uid; 0 or less marks a name that nobody has.
    if (entry.value.AsLong() <= 0) {
      // The separator depends on the names before this one, so it must be added before unknown
      // grows: "Ann" and "Bob" give "Ann, Bob".
      listed += (unknown.empty() ? "" : ", ") + std::string(entry.Key());
      unknown.emplace_back(entry.Key());
    }
  }
  if (!unknown.empty()) {
    ShowMessage("mail_failure_pop_up_title", Utils::I18NEX("mail_failure_name_error_description", listed));
  }
  return unknown;
}

void MailComposeUIMediator::SendUserMail(const Letter& letter) {
  const auto sent =
      Mails().SendUserMail(letter.uids, letter.text, letter.window ? letter.window->SendLock() : nullptr);
  if (sent) {
    Await(*sent, letter);
  } else {
    // No request was made, so no answer will ever free the draft; it has to be done here.
    letter.draft->carrier.reset();
  }
}

void MailComposeUIMediator::Await(const SentRequest& request, const Letter& letter) {
  // Text and time are set before KeepDrafts(), so that the kept draft carries them and can be
  // recognised if its answer is missed.
  letter.draft->sentText = letter.text;
  letter.draft->sentTime = ServerTime::Now();
  Mails().KeepDrafts();
  engine::Preferences::SaveInBackground();  // it would come back in a game that is killed now
  IfNotDone(request, &Mails(), [letter] { letter.draft->carrier.reset(); });
  request.Then(&Mails(), [letter] {
    // Matters if the window was closed meanwhile and OnClose() has put the letter into the list;
    // otherwise there is nothing to remove.
    Mails().Drafts().remove(letter.draft);
    if (letter.window) {
      // Must be set before the window closes: OnClose() asks Unsent(), which would otherwise keep
      // the delivered letter as one still under way.
      letter.window->_hasArrived = true;
      letter.window->GoBack();
    }
    // Only now, when the letter is out of the list and out of the window, do the kept drafts lose
    // it too.
    Mails().KeepDrafts();
  });
}
