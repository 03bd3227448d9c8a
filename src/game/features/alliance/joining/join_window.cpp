// JoinAllianceUIMediator: a player without an alliance browses and searches those of his kingdom.
#include "engine/ui/enter_button.h"
#include "framework/core/data_utils.h"
#include "framework/ui/spin.h"
#include "game/features/alliance/alliance_kit.h"
#include "game/features/alliance/joining/founding_button.h"
#include "game/features/alliance/parts/list_pull.h"
#include "game/ui/red_point_badges.h"

// Fills one list of alliances from two sources: recommendations, which come page by page, and a
// search, which comes as a whole. A new start runs through StartOver, which empties the list, then
// Await, which shows the spinner and numbers the request, and at last Append, which adds the rows
// of the answer. A pull at the list fetches a further page from the position that the last answer
// gave. Once the player has an alliance, by an accepted invitation or by a change to his own user
// row, the window closes.
class RecommendAllianceItem : public ListCell<RecommendAllianceData> {
 public:
  using Self = RecommendAllianceItem;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const RecommendAllianceData& alliance) override;
  void UpdateApplyStatus();
  void OnClicked() { Open<ViewAllianceUIMediator>({.AllianceId = Item().alliance_id}); }

  Ref<AllianceSymbol> _allianceSymbol;
  Ref<engine::Text> _textName;
  Ref<engine::Text> _textApplying;
  Ref<engine::Text> _textLeader;
  Ref<engine::Text> _textMembers;
  Ref<engine::Text> _textLanguage;
  Ref<engine::Text> _textPower;
};

REGISTER_PART(RecommendAllianceItem);

void RecommendAllianceItem::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 108).CardRow().Name("p_alliance_slot").Spacing(24).OnClick(&Self::OnClicked);
  card.Part(BIND(_allianceSymbol, "p_image_alliance_banner")).Size(63, 84);
  Pane name = card.Column();
  name.Heading(BIND(_textName, "p_text_alliance_name"));
  name.Text(BIND(_textApplying, "p_applying_status"), "id_pending").Small().Bold();
  Pane people = card.Column();
  people.Figure("id_leader", BIND(_textLeader, "p_text_leader_value"));
  people.Figure("id_members", BIND(_textMembers, "p_text_members_value"));
  Pane figures = card.Column();
  figures.Figure("id_power", BIND(_textPower, "p_text_power_value"));
  figures.Figure("id_language", BIND(_textLanguage, "p_text_language_value"));
}

void RecommendAllianceItem::OnFeed(const RecommendAllianceData& alliance) {
  _allianceSymbol->SetSymbol(alliance.symbol_code);
  _textName->SetText(alliance.name);
  _textLeader->SetText(alliance.creator_name);
  _textMembers->SetText(AllianceTexts::Share(alliance.member_count, alliance.member_max));
  _textPower->SetText(AmountFormat::Whole(alliance.Power()));
  _textLanguage->SetText(alliance.Language());
  // Applying happens in another window, opened from this row, so the row has to hear of the change
  // to update its mark without being fed again.
  Listen().On(DBRefer::AllianceInviteApplyDatabase().OnBatchChanged, &Self::UpdateApplyStatus);
  UpdateApplyStatus();
}

void RecommendAllianceItem::UpdateApplyStatus() {
  // The change does not say here which alliance it concerns, so the row asks again about its own.
  SetVisible(_textApplying, DBRefer::AllianceInviteApplyDatabase().IsApplied(Item().alliance_id));
}

class JoinAllianceUIMediator : public Window<> {
 public:
  using Self = JoinAllianceUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void OnClose() override { CallBaseComponentsRelease(); }
  void UpdateUI();
  void AllianceGuideLogic();
  void OnUserInfoModified(const std::shared_ptr<UserInfoDatabaseCell>& user);
  void GoToOwnAlliance();
  void OnButtonSearchClicked();
  void OnButtonCreateAllianceClicked() { Open<CreateAllianceUIMediator>(); }
  void OnButtonInviteAndApplyClicked() { Open<AllianceInviteAndApplyUIMediator>(); }
  void OnPulled();
  void LoadRecommendations(const Lockable& lockable);
  /// Shows the spinner until the answer, and hands that on unless another request has been sent since.
  void Await(const SentRequest& request, Delegate<void(const Json&)> onAnswer);
  void OnRecommendResponse(const Json& payload);
  void OnSearchResponse(const Json& payload);
  void Append(const std::vector<RecommendAllianceData>& alliances);
  void StartOver();

  Ref<engine::InputField> _input;
  Ref<engine::Button> _buttonSearch;
  Ref<TableView> _table;
  Ref<engine::Text> _textEmpty;
  Ref<Spin> _loading;
  Ref<HudRedPoint> _pending;
  Ref<FoundingButton> _found;
  ListPull _pull;
  // Where the server's recommendations go on, and whether there are more.
  int32_t _langType = 1;
  // Goes out with the next request for recommendations and is replaced by what the answer says,
  // together with _langType and _paging. StartOver puts them back to the first page.
  int32_t _offset = 0;
  bool _paging = false;
  // The number of the latest request. Await compares against it to tell a current answer from an
  // outdated one.
  uint32_t _requests = 0;
};

REGISTER_WINDOW(JoinAllianceUIMediator);

void JoinAllianceUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_alliance");
  Pane search = window.Row();
  search.Input(BIND(_input, "p_comp_text_input_field"), "placeholder_search");
  search.Button(BIND(_buttonSearch, "p_btn_search"), "id_uppercase_search", &Self::OnButtonSearchClicked);
  window.List<RecommendAllianceItem>(BIND(_table, "p_item_table")).Empty(BIND(_textEmpty, "p_no_results"));
  Pane foot = window.Row();
  AddCountBadge(foot.Button("id_uppercase_pending", &Self::OnButtonInviteAndApplyClicked)
                    .Name("p_btn_invites_and_applications")
                    .Size(260, 56),
                BIND(_pending, "p_comp_notification"));
  foot.Image(BIND(_loading, "p_root_loading"), "sp_spinner").Size(44, 44).Hidden();
  foot.Part(BIND(_found));
}

void JoinAllianceUIMediator::OnOpen() {
  _loading->rotationsPerSecond = {0, 0, -1};
  _input->Object().GetOrAdd<engine::EnterButton>().button = _buttonSearch;
  _pull.Watch(Listen(), *_table, To<&Self::OnPulled>(this));
  Listen().On(_found->onClicked, &Self::OnButtonCreateAllianceClicked);
  Listen().On(DBRefer::UserInfoDatabase().OnModify, &Self::OnUserInfoModified);
  Listen().On(DBRefer::AllianceInviteApplyDatabase().OnBatchChanged, &Self::UpdateUI);
  Listen().Event(EventConstant::ALLIANCE_INVITE_ACCEPTED, &Self::CloseSelf);
  // UpdateUI does not touch the list, while StartOver has to come before the loading, which sends
  // the position that it resets. The guide comes last, so that it opens over a window that is
  // already set up.
  UpdateUI();
  StartOver();
  LoadRecommendations(_table);
  AllianceGuideLogic();
}

void JoinAllianceUIMediator::UpdateUI() {
  // Invitations and applications count together here: two of the one and one of the other make a
  // badge of 3.
  const auto pending = ModuleRefer::AllianceModule().GetAllInviteAndApply(ModuleRefer::PlayerModule().Uid());
  _pending->FeedData("alliance_pending", static_cast<int32_t>(pending.size()));
  // The price is worked out on opening and whenever invitations or applications change, not when
  // the city grows in between.
  _found->ShowPrice();
}

void JoinAllianceUIMediator::AllianceGuideLogic() {
  AllianceModule& alliances = ModuleRefer::AllianceModule();
  // Reading the flag also clears it, so the guide does not come again at the next opening unless
  // something has set the flag anew. It is used up even if the player has joined by now. The event
  // at the end follows the clearing, so its listeners find the flag already down.
  if (!std::exchange(alliances.isShowNoneAllinceRedPoint, false)) {
    return;
  }
  if (!ModuleRefer::PlayerModule().AllianceJoined) {
    Open<AllianceGuideUIMediator>();
  }
  alliances.TriggerRedPointEvent();
}

/// Waits for the rest of the answer. If the player has joined by a window above this one, that window has
/// closed this one by then and opened the alliance's, so it opens only once.
void JoinAllianceUIMediator::OnUserInfoModified(const std::shared_ptr<UserInfoDatabaseCell>& user) {
  // The database reports changes to other users' rows too, and changes to the player's own that
  // have nothing to do with alliances. An alliance_id of 0 means that he has none.
  if (user->uid == ModuleRefer::PlayerModule().Uid() && user->alliance_id != 0) {
    Listen().After(0, &Self::GoToOwnAlliance);
  }
}

/// Closes all dialogs. So a letter that the player is writing, such as one to the leader, comes first.
void JoinAllianceUIMediator::GoToOwnAlliance() {
  constexpr float SecondsBetweenLooks = 0.2f;
  if (UIManager::Instance().IsOpened(UINameConstant::MailComposeUIMediator)) {
    // Looks again after a fifth of a second, for as long as the letter is open.
    Listen().After(SecondsBetweenLooks, &Self::GoToOwnAlliance);
    return;
  }
  CloseSelf();
  Open<AllianceUIMediator>();
}

// An empty field brings back the recommendations from their first page. After a search _paging
// stays false, as StartOver left it, so pulling at the results does not mix recommendations in
// among them.
void JoinAllianceUIMediator::OnButtonSearchClicked() {
  StartOver();
  if (_input->GetText().empty()) {
    LoadRecommendations(_buttonSearch);
  } else {
    Await(ModuleRefer::AllianceModule().SendSearchAllianceRequest(_input->GetText(), 0, _buttonSearch),
          To<&Self::OnSearchResponse>(this));
  }
}

void JoinAllianceUIMediator::OnPulled() {
  // A visible spinner means that a request is still out. Without this test a second pull would ask
  // for the same page again, as _offset moves on with the answer, and the page would be listed
  // twice.
  if (_paging && !_loading->Object().ActiveSelf()) {
    LoadRecommendations(_buttonSearch);
  }
}

void JoinAllianceUIMediator::LoadRecommendations(const Lockable& lockable) {
  const auto& user = ModuleRefer::PlayerModule().UserInfo();
  const SentRequest request = ModuleRefer::AllianceModule().SendRecommendAllianceRequest(
      user ? user->language : "", _langType, _offset, lockable, false);
  Await(request, To<&Self::OnRecommendResponse>(this));
}

// Each request takes the next number, and finish compares it with the latest. If request 1 is
// overtaken by request 2, the answer to 1 leaves the spinner as it is and its payload is dropped,
// while the answer to 2 hides the spinner and is handed on. A current request that fails hides the
// spinner too, but adds no rows and no text.
void JoinAllianceUIMediator::Await(const SentRequest& request, Delegate<void(const Json&)> onAnswer) {
  SetVisible(_loading, true);
  // While waiting, an empty list does not yet mean that nothing was found, so Append sets the text
  // once there is an answer.
  _textEmpty->SetText("");
  const auto finish = [this, number = ++_requests] {
    SetVisible(_loading, number != _requests && _loading->Object().ActiveSelf());
    return number == _requests;
  };
  request.Else(this, finish).Then(this, [finish, onAnswer](const BaseServiceResponse& response) {
    if (finish()) {
      onAnswer(response.payload);
    }
  });
}

// Does not call back a request that is still out. Both callers send a new one right after, and its
// higher number is what keeps the old answer from landing in the emptied list.
void JoinAllianceUIMediator::StartOver() {
  _langType = 1;
  _offset = 0;
  _paging = false;
  _table->clear();
}

// Stores where the next page begins before adding the rows of this one. The values are the
// server's, and the next request sends them back unchanged.
void JoinAllianceUIMediator::OnRecommendResponse(const Json& payload) {
  const auto page = DataUtils::ToObject<RecommendAllianceListResult>(payload);
  _langType = page.lang_type;
  _offset = page.offset;
  _paging = page.paging;
  Append(page.list);
}

/// A search tells of an alliance what a recommendation does.
void JoinAllianceUIMediator::OnSearchResponse(const Json& payload) {
  Append(DataUtils::ToObject<std::vector<RecommendAllianceData>>(payload));
}

// Adds at the end, so the pages already shown stay. The text is set even when rows have come, as
// it is bound as the list's notice for being empty.
void JoinAllianceUIMediator::Append(const std::vector<RecommendAllianceData>& alliances) {
  for (const RecommendAllianceData& alliance : alliances) {
    _table->addChild(DataObject::Of(alliance));
  }
  _textEmpty->SetText(Utils::I18N("alliance_search_no_results"));
}
