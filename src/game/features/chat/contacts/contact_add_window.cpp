// ContactAddUIMediator: finds players by their names, to invite them or only to look at them.
#include "base/trim.h"
#include "data/db/contact.h"
#include "engine/ui/enter_button.h"
#include "engine/ui/typed_letters.h"
#include "game/features/chat/contacts/contact_row.h"
#include "game/features/chat/contacts/contacts_chat_module.h"
#include "game/features/chat/parameters.h"
#include "net/requests/contact.h"
#include "net/requests/kingdom_war.h"

// Runs a search window: the typed name goes out as one of two requests, the answer becomes a list
// of FoundPlayer, and a table cell is fed from each. The parameter given at opening picks the
// request, the texts and whether rows offer an invitation. A cell loads portrait and name by uid
// through ContactRow and reads the state of its button from the contact database. A press goes on
// to ContactsChatModule, and successful add and accept requests make the cells read that state
// again. A running number keeps late answers to earlier searches out of the table.
struct FoundPlayer {
  int64_t uid = 0;  // 0 in the last row, which says that there may be more
  std::string name;
  bool use_apply = false;
};

class ContactAddInfoItem : public ListCell<FoundPlayer, ContactRow> {
 public:
  using Self = ContactAddInfoItem;
  static void Describe(WindowDescription<Self>& cell);

 private:
  // In the order in which Describe adds the two panes to the switch: the card first, the notice
  // second. Keep both in step.
  enum class Case { Player, LimitNotice };

  void OnFeed(const FoundPlayer& player) override;
  void SetButtonState();
  void OnApplyButtonPressed();

  Ref<StateSwitch> _cases;
  Ref<engine::Button> _applyButton;
  Ref<engine::Text> _textApply;
};

REGISTER_PART(ContactAddInfoItem);

void ContactAddInfoItem::Describe(WindowDescription<Self>& cell) {
  Pane cases = cell.Size(0, 100).States(BIND(_cases));
  Pane card = cases.CardRow();
  DescribePlayer(card);
  card.Button("id_uppercase_view", &Self::OnViewButtonPressed).Name("p_btn_view");
  // The caption is left empty here because SetButtonState writes it for the relation at hand.
  card.Button(BIND(_applyButton, "p_btn_apply"), "", &Self::OnApplyButtonPressed)
      .Green()
      .Caption(BIND(_textApply, "p_text_apply"));
  cases.Paragraph("chat_search_limit_reached_description").Lines(2).Centered();
}

void ContactAddInfoItem::OnFeed(const FoundPlayer& player) {
  _cases->Show(player.uid > 0 ? Case::Player : Case::LimitNotice);
  if (player.uid > 0) {
    LoadPlayer(player.uid);
    // Must follow LoadPlayer, which sets _uid at once even if the player's data comes later;
    // before it, the button would show the relation to the cell's former player.
    SetButtonState();
    Listen().Success<ContactAddParameter>(&Self::SetButtonState);
    Listen().Success<ContactAcceptParameter>(&Self::SetButtonState);
  }
}

void ContactAddInfoItem::SetButtonState() {
  const auto contact = DBRefer::ContactDatabase().GetContact(_uid);
  // An invitation from the other side (BE_INVITE) is not in the list, so the button stays enabled
  // to accept it. No contact gives "add" and enabled; INVITE gives "apply" and disabled.
  const bool isDone =
      contact && DBRefer::ContactDatabase().HaveStatus(
                     contact->status, {ContactStatus::BLOCK, ContactStatus::INVITE, ContactStatus::FRIEND});
  SetVisible(_applyButton, Item().use_apply);
  _textApply->SetText(Utils::I18N(contact ? "id_uppercase_apply" : "id_uppercase_add"));
  BrimGUIUtils::ButtonEnable(*_applyButton, !isDone);
}

// Reads the relation anew, since it may have changed after the button was drawn: the cell listens
// only for add and accept requests, not for the database. That is why friends are answered here
// although their button is disabled.
void ContactAddInfoItem::OnApplyButtonPressed() {
  const auto contact = DBRefer::ContactDatabase().GetContact(_uid);
  if (!contact) {
    ModuleRefer::ContactsChatModule().SendAddContact(_uid, _applyButton);
  } else if (contact->status == static_cast<int32_t>(ContactStatus::BE_INVITE)) {
    ModuleRefer::ContactsChatModule().RequestContactAccept(_uid, _applyButton);
  } else if (contact->IsFriend()) {
    ShowMessage("chat_send_invite_fail", "chat_group_contact_exists");
  } else if (contact->IsBlocked()) {
    ShowMessage("chat_send_invite_fail", Utils::I18N("chat_send_invite_fail_reason", "0", Item().name));
  }
}

class ContactAddUIMediator : public Window<std::optional<ContactSearchParameter>> {
 public:
  using Self = ContactAddUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  static constexpr size_t MostPlayers = 50;  // in an answer
  static constexpr size_t ShortestText = 3;  // in bytes, like names: a Chinese letter has three

  void OnOpen(const ContactSearchParameter& given) override;
  void OnSearchPressed();
  void GenerateContacts(const Json& found);
  /// Takes no answer about an earlier name.
  void Await(const SentRequest& search);

  Ref<engine::Text> _textTitle;
  Ref<engine::InputField> _input;
  Ref<engine::Button> _buttonSearch;
  Ref<TableView> _table;
  Ref<engine::Text> _textNoResults;
  int _searches = 0;
};

REGISTER_WINDOW(ContactAddUIMediator);

void ContactAddUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog().Title(BIND(_textTitle, "p_dlg_title_text")).Size(860, 620);
  Pane search = window.Row();
  search.Input(BIND(_input, "p_comp_text_input_field"), "placeholder_search");
  search.Button(BIND(_buttonSearch, "p_btn_search"), "id_search", &Self::OnSearchPressed);
  window.List<ContactAddInfoItem>(BIND(_table, "p_item_table"))
      .Empty(BIND(_textNoResults, "p_text_no_results"));
}

void ContactAddUIMediator::OnOpen(const ContactSearchParameter& given) {
  _textTitle->SetText(Utils::I18N(given.ui_title));
  _textNoResults->SetText(Utils::I18N(given.ui_haveno_data));
  _input->Object().GetOrAdd<engine::EnterButton>().button = _buttonSearch;
  engine::OfferTyping(*_input);
}

void ContactAddUIMediator::OnSearchPressed() {
  const std::string text = TrimBlanks(_input->GetText());
  // Measured after trimming, so blanks do not help: "Jo" between blanks counts 2 and brings the
  // toast, "Ann" counts 3 and is sent.
  if (text.size() < ShortestText) {
    Toast(Given().ui_toast_nofound);
  } else {
    if (Given().msg_key == ContactSearchUserParameter::SERVICE_EVENT_NAME) {
      Await(SendRequest(ContactSearchUserParameter(text), _table));
    } else if (Given().msg_key == KingdomWarSearchUserParameter::SERVICE_EVENT_NAME) {
      Await(SendRequest(KingdomWarSearchUserParameter(text), _table));
    }
  }
}

// Empties the text first, so that neither the opening tip nor an earlier "not found" stands there
// while the search runs.
void ContactAddUIMediator::Await(const SentRequest& search) {
  _textNoResults->SetText("");
  // The number is fixed when the lambda is made. If search 2 starts before answer 1 arrives, that
  // answer carries 1 while _searches is 2, and it is dropped.
  const auto show = [this, number = ++_searches](const Json& found) {
    if (number == _searches) {
      GenerateContacts(found.IsArray() ? found : Json::Array());
      _textNoResults->SetText(Utils::I18N(Given().no_results));
    }
  };
  // A failure goes the same way with an empty array, so the rows of the last search disappear and
  // the no-results text is set.
  search.Then(this, [show](const BaseServiceResponse& response) { show(response.payload); })
      .Else(this, [show] { show(Json::Array()); });
}

void ContactAddUIMediator::GenerateContacts(const Json& found) {
  std::vector<FoundPlayer> players;
  for (const Json& player : found.Items()) {
    // The player does not find himself.
    if (player["uid"].AsLong() != ModuleRefer::PlayerModule().Uid()) {
      players.push_back({player["uid"].AsLong(), player["name"].AsText(), Given().use_apply});
    }
  }
  // Counts the answer, not the rows kept: 50 found with the player among them give 49 players and
  // still the notice. The empty element has uid 0, which OnFeed takes for the notice.
  if (found.Size() >= MostPlayers) {
    players.emplace_back();
  }
  _table->SetItems(players);
  _table->MoveToTop();
}
