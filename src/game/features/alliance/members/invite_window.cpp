// AllianceInviteUIMediator: an officer looks for players without an alliance, and invites them.
#include "data/config/lord.h"
#include "engine/ui/enter_button.h"
#include "game/features/alliance/alliance_kit.h"
#include "game/features/alliance/parts/list_pull.h"
#include "game/ui/widgets/language_renderer.h"

// Searches for players page by page and lets the user invite each hit. The window sends one search
// at a time, takes the offset for the next page from the answer, and turns each player of the
// answer into this struct, which feeds a cell. The cells follow the table of invitations and
// applications to grey out their buttons. A search tapped while a page is on its way is remembered
// and starts when that request ends, whether it succeeded or not.
struct InviteSearchMemberData {
  int64_t uid = 0;
  std::string name;
  std::string language;
  std::string portrait;  // the Id of a row of lord_profile
  int64_t battle_power = 0;

  static InviteSearchMemberData Of(const Json& player) {
    return {player["uid"].AsLong(), player["name"].AsText(), player["language"].AsText(),
            player["portrait"].AsText(), player["battle_power"].AsLong()};
  }
};

class AllianceInviteMemberItem : public ListCell<InviteSearchMemberData> {
 public:
  using Self = AllianceInviteMemberItem;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const InviteSearchMemberData& player) override;
  bool IsAsked() const;
  void ShowButton();
  void OnMemberClicked();

  Ref<engine::Button> _slot;
  Ref<engine::Image> _portrait;
  Ref<engine::Text> _textName;
  Ref<engine::Text> _textPower;
  Ref<engine::Text> _textLanguage;
  Ref<engine::Button> _buttonInvite;
};

REGISTER_PART(AllianceInviteMemberItem);

void AllianceInviteMemberItem::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 100).CardRow(BIND(_slot, "p_player_slot")).OnClick(&Self::OnMemberClicked);
  card.Image(BIND(_portrait, "p_player_portrait")).Size(76, 76);
  card.Heading(BIND(_textName, "p_text_name"));
  Pane figures = card.Column().Size(320, 0);
  figures.Figure("id_power", BIND(_textPower, "p_text_power_value"));
  figures.Figure("id_language", BIND(_textLanguage, "p_text_language"));
  card.Button(BIND(_buttonInvite, "p_btn_invite"), "id_uppercase_invite", &Self::OnMemberClicked).Green();
}

void AllianceInviteMemberItem::OnFeed(const InviteSearchMemberData& player) {
  // The portrait is a config id that may have no row here; the cell then shows the placeholder
  // sprite.
  const auto* profile = ConfigRefer::LordProfileConfig().Find(player.portrait);
  ShowSprite(_portrait, profile ? profile->Portrait : "sp_icon_missing");
  _textName->SetText(player.name);
  _textPower->SetText(AmountFormat::Short(player.battle_power));
  _textLanguage->SetText(LanguageUtils::GetLanguageName(player.language));
  // An invitation changes this table, and the button must follow without the list being loaded
  // again. The direct call after it sets the state for the player just fed.
  Listen().On(DBRefer::AllianceInviteApplyDatabase().OnBatchChanged, &Self::ShowButton);
  ShowButton();
}

/// Whether he has an invitation to the alliance already, or has applied.
bool AllianceInviteMemberItem::IsAsked() const {
  // Both must match: a request that concerns another alliance doesn't stop this one from inviting
  // him.
  return DBRefer::AllianceInviteApplyDatabase().Any([this](const AllianceInviteApplyDatabaseCell& request) {
    return request.uid == Item().uid && request.alliance_id == OwnAllianceId();
  });
}

void AllianceInviteMemberItem::ShowButton() {
  BrimGUIUtils::ButtonEnable(*_buttonInvite, !IsAsked());
}

// The card and the button both lead here. Disabling the button doesn't disable the card, so the
// check is repeated.
void AllianceInviteMemberItem::OnMemberClicked() {
  if (IsAsked()) {
    return;
  }
  // The question is answered later, so the player's uid and the slot are copied now instead of
  // being read from the cell then. The alliance's id is read only on Yes.
  Ask("id_uppercase_confirm", "alliance_invite_confirm_description", 0, Item().name)
      .Buttons("id_uppercase_yes", "id_uppercase_no")
      .OnYes([uid = Item().uid, slot = _slot] {
        ModuleRefer::AllianceModule().SendAllianceInvite(OwnAllianceId(), uid, slot);
      });
}

class AllianceInviteUIMediator : public Window<void, MembersOnly> {
 public:
  using Self = AllianceInviteUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void OnButtonSearchClicked();
  void OnPulled();
  void SearchMember(const Lockable& lockable);
  void OnSearchMemberResponse(const BaseServiceResponse& response);
  void SearchDone();

  Ref<engine::InputField> _input;
  Ref<engine::Button> _buttonSearch;
  Ref<TableView> _table;
  Ref<engine::Text> _textNobody;  // says nothing before the server has answered
  Ref<engine::Text> _textWaiting;
  ListPull _pull;
  // Where the next page starts, as the server told with the last one; 0 for a new search.
  int64_t _offset = 0;
  bool _byLanguage = true;
  bool _isSearching = false;
  bool _isSearchWaiting = false;  // it was tapped while a page was on its way
  bool _isMemberEmpty = false;    // the server has nobody else for this search
};

REGISTER_WINDOW(AllianceInviteUIMediator);

void AllianceInviteUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_invites");
  Pane search = window.Row();
  search.Input(BIND(_input, "p_comp_text_input_field"), "placeholder_search");
  search.Button(BIND(_buttonSearch, "p_btn_search"), "id_uppercase_search", &Self::OnButtonSearchClicked);
  window.List<AllianceInviteMemberItem>(BIND(_table, "p_item_table")).Empty(BIND(_textNobody));
  // Hidden at first: OnPulled shows it while a further page is loading, and SearchDone hides it
  // again.
  window.Text(BIND(_textWaiting, "p_search_waiting"), "id_release_to_load").Small().Centered().Hidden();
}

void AllianceInviteUIMediator::OnOpen() {
  _input->Object().GetOrAdd<engine::EnterButton>().button = _buttonSearch;
  _pull.Watch(Listen(), *_table, To<&Self::OnPulled>(this));
  // Searches once with the field as it is, so there are players to see before anything is typed.
  SearchMember(_table);
}

void AllianceInviteUIMediator::OnButtonSearchClicked() {
  // Both cases need this line: during a request it notes the tap, and otherwise it clears the
  // note, without which SearchDone would start the search over and over.
  _isSearchWaiting = _isSearching;
  if (_isSearching) {
    return;  // the page that is on its way would end up among the new hits
  }
  _table->clear();
  _offset = 0;
  _isMemberEmpty = false;
  SearchMember(_buttonSearch);
}

void AllianceInviteUIMediator::OnPulled() {
  // One request at a time, and none after an empty page, until a new search resets _isMemberEmpty.
  if (!_isSearching && !_isMemberEmpty) {
    SetVisible(_textWaiting, true);
    // Locks nothing, so the list can be used meanwhile; the waiting text tells that something is
    // loading.
    SearchMember({});
  }
}

// Callers must see to it that no request is running. Each outcome ends in SearchDone, which frees
// the way for the next one. After a failure _offset is unchanged, so a pull repeats the same page.
void AllianceInviteUIMediator::SearchMember(const Lockable& lockable) {
  _isSearching = true;
  _textNobody->SetText("");
  SendRequest(AllianceSearchUserByAllianceParameter(_input->GetText(), _offset, _byLanguage), lockable)
      .Then(this, &Self::OnSearchMemberResponse)
      .Else(this, &Self::SearchDone);
}

void AllianceInviteUIMediator::OnSearchMemberResponse(const BaseServiceResponse& response) {
  const Json& page = response.payload;
  _offset = page["offset"].AsLong();
  _byLanguage = page["lang"].AsBool();
  // Only an empty page ends the search. A page with a single player still allows another pull.
  _isMemberEmpty = page["res"].Size() == 0;
  _textNobody->SetText(Utils::I18N("alliance_invite_nobody"));
  for (const Json& player : page["res"].Items()) {
    _table->addChild(DataObject::Of(InviteSearchMemberData::Of(player)));
  }
  // Must come last: it may clear the table for a waiting search, and players added after that
  // would be hits of the old one.
  SearchDone();
}

void AllianceInviteUIMediator::SearchDone() {
  // Must be cleared before the waiting search is started, or OnButtonSearchClicked would only put
  // it off again.
  _isSearching = false;
  SetVisible(_textWaiting, false);
  if (_isSearchWaiting) {
    OnButtonSearchClicked();
  }
}
