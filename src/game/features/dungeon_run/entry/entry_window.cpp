// BeastDungeonEntryUIMediator: behind the gate in the city. It begins runs, goes on with them and ends them.
#include "data/config/dungeon.h"
#include "data/db/beast_dungeon.h"
#include "data/db/dungeon.h"
#include "game/base/common_constant.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/dungeon/beast_dungeon_module.h"
#include "game/features/dungeon_run/entry/difficulty_chooser.h"
#include "game/features/dungeon_run/parameters.h"
#include "game/features/dungeon_run/squad/squad_panel.h"
#include "game/features/player/player_module.h"
#include "game/shell/goto_utils.h"
#include "game/ui/whereabouts.h"
#include "game/ui/windows/common_lock_window.h"
#include "net/requests/beast_dungeon.h"

// Shows the run of the normal dungeon and offers what its state allows: choosing a depth and
// entering, going on, resetting, leaving or sweeping. Refresh reads the module anew and redraws
// the window; it runs on opening, when the player's own database row changes and after a
// successful info request. The clicks call the module or open another window and leave the
// redrawing to those listeners. Countdowns are redrawn each frame on their own, and a newly chosen
// difficulty redraws just the controls that depend on it.
class BeastDungeonEntryUIMediator : public Window<> {
 public:
  using Self = BeastDungeonEntryUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void Refresh();
  void UpdateDifficulty(DungeonState state);
  void UpdateDifficultyControls(int32_t difficulty);
  void UpdateTimers();
  void UpdateState(DungeonState state);

  void OnRankList(const GenericEvent& event);
  void OnClickViewRank();
  void OnMoreClick();
  void OnResetClick();
  void OnLeaveClick();
  void OnSweepClick();
  void OnEnterClick();

  Ref<engine::Text> _valueCurrentRank;
  Ref<engine::Text> _valueCurrentPoints;
  Ref<engine::Text> _leaderboardRefreshTime;
  Ref<engine::Button> _btnRank;
  Ref<BeastDungeonSquadPanel> _squad;
  Ref<engine::SceneObject> _ongoingRoot;
  Ref<engine::SceneObject> _chooseLevelRoot;
  Ref<engine::Text> _ongoingText;
  Ref<engine::Text> _currentLevelText;
  Ref<DifficultyChooser> _chooser;
  Ref<engine::Text> _difficultyRatioText;
  Ref<engine::Text> _resetTimesText;
  Ref<engine::SceneObject> _cdRoot;
  Ref<engine::Text> _cdTime;
  Ref<engine::Button> _moreResetButton;
  Ref<engine::Button> _resetButton;
  Ref<engine::Button> _leaveButton;
  Ref<engine::Button> _sweepButton;
  Ref<engine::Text> _sweepText;
  Ref<engine::SceneObject> _sweepTimeRoot;
  Ref<engine::Text> _sweepRemainTimeText;
  Ref<engine::Text> _sweepTipText;
  Ref<engine::Button> _enterButton;
  Ref<engine::Text> _enterText;
  Ref<engine::SceneObject> _bottomButton;
  Ref<engine::SceneObject> _bottomHint;
  Ref<engine::Text> _hintText;

  bool _isChoosing = false;  // the player has been shown the choice of a difficulty
  // Renewed at each request for the leaderboard and compared when the answer arrives, so that a
  // late answer doesn't open a window over something else.
  Whereabouts _askedForRanks;
};

REGISTER_WINDOW(BeastDungeonEntryUIMediator);

namespace {

/// What the window offers in each state of the normal dungeon.
struct Offer {
  DungeonState state;
  bool canReset;
  bool canEnter;
  bool canSweep;
  const char* doing;  // empty: nothing
};

// UpdateState looks the state up here. While Playing, for example, leaving and entering are on and
// sweeping is off. For Settled, canReset is not the last word: UpdateState also wants a reset to
// be left.
constexpr Offer Offers[] = {
    {DungeonState::NotStart, false, true, true, ""},
    {DungeonState::Playing, true, true, false, "id_exploring"},
    {DungeonState::Victory, true, false, false, ""},
    {DungeonState::Defeat, true, false, false, ""},
    {DungeonState::Settled, true, false, false, ""},
    {DungeonState::PlunderDone, false, false, true, "id_dungeon_sweep_complete"},
    {DungeonState::Plunder, false, false, true, "id_dungeon_sweeping"},
};

// Index 0 is the normal dungeon; the secret one uses 1. The click handlers ask again instead of
// keeping the state from the last Refresh, so they act on what holds at the moment of the tap.
DungeonState StateOfRun() {
  return ModuleRefer::BeastDungeonModule().GetDungeonState(0);
}

std::string DepthText(int32_t difficulty) {
  return Utils::I18N("dungeon_region_name") + " " + std::to_string(difficulty);
}

}  // namespace

void BeastDungeonEntryUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("dungeon_uppercase_title");
  auto [left, right] = window.Columns(1, 1);
  Pane stage = left.Stage();
  stage.Image("sp_building_dungeon_gate");
  Pane state = stage.Column().Light().Bold().Centered().Size(480, 0).At(Edge::Top, {0, 14});
  state.Heading(BIND(_currentLevelText, "p_value_current_level"));
  state.Text(BIND(_ongoingText, "p_text_beast_ongoing")).Also(BIND(_ongoingRoot));
  state.Amount("sp_icon_time", BIND(_sweepRemainTimeText, "p_sweep_remain_time"))
      .Also(BIND(_sweepTimeRoot))
      .Fit();
  Pane ranking = left.Card();
  ranking.Figure("id_my_ranking", BIND(_valueCurrentRank, "p_value_current_rank"));
  ranking.Figure("id_score", BIND(_valueCurrentPoints, "p_value_current_points"));
  Pane list = ranking.Row();
  list.Text(BIND(_leaderboardRefreshTime, "p_text_refresh_time")).Small();
  list.Button(BIND(_btnRank, "p_btn_rank"), "id_uppercase_leaderboard", &Self::OnClickViewRank).Size(190, 52);

  Pane choice = right.Card(BIND(_chooseLevelRoot, "p_level_and_ratio_info")).Centered();
  choice.Part(BIND(_chooser));
  choice.Text(BIND(_difficultyRatioText, "p_text_current_ratio"));
  right.Part(BIND(_squad));
  Pane resets = right.CardRow();
  resets.Text(BIND(_resetTimesText, "p_text_reset_times")).Bold();
  resets.Amount("sp_icon_time", BIND(_cdTime, "p_text_cd_time")).Also(BIND(_cdRoot)).Fit();
  resets.IconButton(BIND(_moreResetButton, "p_btn_more"), "sp_btn_plus", &Self::OnMoreClick).Size(44, 44);
  right.Space();

  Pane hint = right.Column(BIND(_bottomHint, "p_bottom_hint"));
  hint.Paragraph(BIND(_hintText, "p_text_hint")).Bold().Centered();
  right.Text(BIND(_sweepTipText, "p_text_tips"), "dungeon_sweep_status_reset_tip").Small().Centered();
  Pane foot = right.Column(BIND(_bottomButton, "p_bottom_btns")).Foot();
  // Reset and leave share one place in the foot: UpdateState shows leave while Playing and reset
  // otherwise, so one of the two is visible at a time.
  foot.Button(BIND(_resetButton, "p_btn_reset"), "id_uppercase_reset", &Self::OnResetClick).Size(180, 60);
  foot.Button(BIND(_leaveButton, "p_btn_reset_ongoing"), "dungeon_leave_button", &Self::OnLeaveClick)
      .Red()
      .Size(180, 60);
  foot.Button(BIND(_sweepButton, "p_btn_sweep"), "dungeon_sweep_button", &Self::OnSweepClick)
      .Caption(BIND(_sweepText, "p_text_sweep"))
      .Size(180, 60);
  foot.Button(BIND(_enterButton, "p_btn_enter"), "id_uppercase_explore", &Self::OnEnterClick)
      .Caption(BIND(_enterText, "p_text_enter"))
      .Size(180, 60);
}

void BeastDungeonEntryUIMediator::OnOpen() {
  Listen().On(DBRefer::BeastDungeonDatabase().OnChanged,
              [this](const std::shared_ptr<BeastDungeonDatabaseCell>& row) {
                // The signal hands over the row that changed; a row with another uid doesn't
                // concern this window.
                if (row->uid == ModuleRefer::PlayerModule().Uid()) Refresh();
              });
  Listen().Event<GenericEvent>(EventConstant::BEAST_DUNGEON_RANK_LIST_RESULT, &Self::OnRankList);
  Listen().Success<BeastDungeonGetInfoParameter>(
      &Self::Refresh);  // the gate asks for the next week's ranking
  Listen().On(_chooser->OnChosen, &Self::UpdateDifficultyControls);
  Listen().EveryFrame(&Self::UpdateTimers);
  // Must be cleared before the first Refresh. Otherwise UpdateDifficulty could take the number
  // from the chooser's field, which this opening has not filled yet, instead of from the module.
  _isChoosing = false;
  Refresh();
}

void BeastDungeonEntryUIMediator::Refresh() {
  const DungeonState state = StateOfRun();
  const DungeonEntryInfo& ranking = ModuleRefer::BeastDungeonModule().entryInfo;
  UpdateDifficulty(state);
  _valueCurrentRank->SetText(ranking.rank > 0 ? AmountFormat::Whole(ranking.rank) : "-");
  _valueCurrentPoints->SetText(AmountFormat::Whole(ranking.score));
  UpdateTimers();
  // Comes after UpdateDifficulty, which sets _isChoosing and the heading, and before the greying
  // below, because this call enables or disables the enter button by the state alone.
  UpdateState(state);
  _squad->Show(0);
  if (state == DungeonState::NotStart) {
    SetGray(_enterButton, _squad->IsEmpty());  // a tap says what is missing
  }
}

void BeastDungeonEntryUIMediator::UpdateDifficulty(DungeonState state) {
  const auto& dungeon = ModuleRefer::BeastDungeonModule();
  const bool isRun = state == DungeonState::Playing || state == DungeonState::NotStart;
  const bool isSweep = state == DungeonState::PlunderDone || state == DungeonState::Plunder;
  // A run and a sweep each have their own difficulty in the module. Victory, Defeat and Settled
  // belong to neither and use 1, so the row of depth 1 then decides about the ratio, the
  // recommended power and the stronghold level.
  const int32_t difficulty = isRun ? dungeon.Difficulty() : isSweep ? dungeon.PlunderDifficulty() : 1;
  _currentLevelText->SetText(state == DungeonState::Settled
                                 ? Utils::I18N("toast_dungeon_explore_complete_reset_tip")
                                 : DepthText(difficulty));
  // What the player has chosen stays while he puts his squad together.
  const bool hasChosen = std::exchange(_isChoosing, state == DungeonState::NotStart) && _isChoosing;
  // hasChosen is true only if both the previous pass and this one found NotStart; the first pass
  // in that state takes the module's number. The typed number is clamped because the field may
  // hold an unfinished entry when a database change arrives: with a highest of 9, an empty field
  // gives 1 and 40 gives 9.
  UpdateDifficultyControls(hasChosen ? std::min(std::max(_chooser->Typed(), 1), dungeon.MaxDifficulty())
                                     : difficulty);
}

// Serves both Refresh and the chooser's OnChosen. In the second case Show writes the clamped
// number back into the field and sets the arrows anew.
void BeastDungeonEntryUIMediator::UpdateDifficultyControls(int32_t difficulty) {
  _chooser->Show(difficulty, ModuleRefer::BeastDungeonModule().MaxDifficulty());
  const auto* row = ConfigRefer::DungeonDifficultConfig().GetByDifficulty(difficulty);
  // Without a row for this difficulty the chooser is already up to date, but the ratio, the power,
  // the hint and the visibility of the foot keep what they showed before.
  if (row == nullptr) {
    return;
  }
  // Outside the choice the heading belongs to UpdateDifficulty. Without this condition the text
  // for a Settled run would be overwritten with a depth.
  if (_isChoosing) {
    _currentLevelText->SetText(DepthText(difficulty));
  }
  _difficultyRatioText->SetText(Utils::I18N("dungeon_reward_factor") + " " +
                                AmountFormat::Shortest(row->ScoreFactor, RoundOffType::ROUND_UP));
  _squad->ShowRecommendedPower(row->RecommendPower);
  // The foot and the hint take turns. At stronghold level 8 and a CityLevel of 10 the whole foot
  // with its buttons disappears and the hint names both numbers; at level 10 the foot is back.
  const bool isOpen = ModuleRefer::PlayerModule().StrongholdLevel() >= row->CityLevel;
  SetVisible(_bottomButton, isOpen);
  SetVisible(_bottomHint, !isOpen);
  // The key says: depth {1} needs stronghold level {0}.
  _hintText->SetText(
      Utils::I18N("主城等级达到{0}级时才可以探险难度{1}", "0", row->CityLevel, "1", row->Difficult));
}

// Works out each remaining time anew from the module and the server clock instead of counting
// down, so a skipped frame causes no drift. Refresh calls it too, so that new data shows at once.
void BeastDungeonEntryUIMediator::UpdateTimers() {
  const auto& dungeon = ModuleRefer::BeastDungeonModule();
  const int64_t left = dungeon.entryInfo.expire_time - ServerTime::Now();
  // After the expiry time the difference is negative until newer info arrives; the text then stays
  // at zero.
  _leaderboardRefreshTime->SetText(
      Utils::I18N("id_ranking_decided_num_tip", "0", Utils::FormatSimpleTime(std::max<int64_t>(0, left))));
  const int64_t resets = dungeon.ResetTimes();
  const int64_t most = dungeon.MaxResetTimes();
  _resetTimesText->SetText(Utils::I18N("dungeon_reset_times_num", "0", resets, "1", most));
  _resetTimesText->SetColor(resets < 1 ? engine::Color(1, 0, 0) : engine::Color(0, 1, 0));
  // The countdown to the next reset is shown only while one is missing: at 2 of 3 it is visible,
  // at 3 of 3 there is nothing to recover.
  SetVisible(_cdRoot, resets < most);
  _cdTime->SetText(Utils::FormatSimpleTime(dungeon.ResetTimeRecoverRemaining()));
  _sweepRemainTimeText->SetText(Utils::FormatSimpleTime(dungeon.RemainingPlunderTime()));
}

void BeastDungeonEntryUIMediator::UpdateState(DungeonState state) {
  const auto* offer = std::ranges::find(Offers, state, &Offer::state);
  // A state that has no row in Offers leaves buttons and texts as the last known state set them.
  if (offer == std::end(Offers)) {
    return;
  }
  const bool isPlaying = state == DungeonState::Playing;
  // A Settled run with 0 resets left gets a disabled button. In Victory and Defeat the table alone
  // decides here, whatever the number of resets.
  const bool canReset = offer->canReset && (state != DungeonState::Settled ||
                                            ModuleRefer::BeastDungeonModule().ResetTimes() > 0);
  SetVisible(_ongoingRoot, state != DungeonState::NotStart);
  SetVisible(_chooseLevelRoot, state == DungeonState::NotStart);
  SetVisible(_resetButton, !isPlaying);
  SetVisible(_leaveButton, isPlaying);
  BrimGUIUtils::ButtonEnable(*_resetButton, canReset);
  BrimGUIUtils::ButtonEnable(*_leaveButton, canReset);
  BrimGUIUtils::ButtonEnable(*_enterButton, offer->canEnter);
  _enterText->SetText(Utils::I18N(isPlaying ? "id_uppercase_continue_explore" : "id_uppercase_explore"));
  BrimGUIUtils::ButtonEnable(*_sweepButton, offer->canSweep);
  _sweepText->SetText(
      Utils::I18N(state == DungeonState::PlunderDone ? "id_dungeon_sweep_complete" : "dungeon_sweep_button"));
  SetVisible(_sweepTipText, state == DungeonState::PlunderDone || state == DungeonState::Plunder);
  SetVisible(_sweepTimeRoot, state == DungeonState::Plunder);
  // Tests the first character, so an entry in the table must be an empty string and not null when
  // nothing is going on. The empty text also keeps I18N from being asked for an empty key.
  _ongoingText->SetText(*offer->doing ? Utils::I18N(offer->doing) : "");
}

void BeastDungeonEntryUIMediator::OnClickViewRank() {
  _askedForRanks = {};
  ModuleRefer::BeastDungeonModule().GetRankList(_btnRank);
}

void BeastDungeonEntryUIMediator::OnRankList(const GenericEvent& event) {
  if (!_askedForRanks.IsSame()) {
    return;  // he puts his squad together by now
  }
  using Ranks = std::shared_ptr<const BeastDungeonRankData>;
  // The pointer form of any_cast gives null instead of throwing when the event carries another
  // type. The ranking window is then opened with null rankData.
  const auto* ranks = std::any_cast<Ranks>(&event.userData);
  Open<BeastDungeonRankUIMediator>({.rankData = ranks ? *ranks : nullptr});
}

void BeastDungeonEntryUIMediator::OnMoreClick() {
  Open<CommonLockUIMediator>({.FunctionGroup = CommonLockConstant::BEAST_DUNGEON});
  CloseSelf();
}

void BeastDungeonEntryUIMediator::OnResetClick() {
  // A run that has not started has nothing to reset. The check is made at the tap, in case the
  // state has changed since the button was drawn.
  if (StateOfRun() != DungeonState::NotStart) {
    ModuleRefer::BeastDungeonModule().ResetDungeon();
  }
}

void BeastDungeonEntryUIMediator::OnLeaveClick() {
  if (StateOfRun() != DungeonState::NotStart) {
    // Ends in the same ResetDungeon as the reset button, but this button stands for a run in
    // progress, so the player has to confirm first.
    Ask("dungeon_reset_title", "dungeon_reset_confirm").Risky().OnYes(this, [this] {
      // Looks at the immediate result: the window closes once the request has been sent, and stays
      // open when it has not.
      if (ModuleRefer::BeastDungeonModule().ResetDungeon().Result() == ServiceResult::Sent) {
        CloseSelf();
      }
    });
  }
}

void BeastDungeonEntryUIMediator::OnSweepClick() {
  // Below 1 there is no depth that could be swept, so a window that says so opens in place of the
  // sweep.
  if (ModuleRefer::BeastDungeonModule().PlunderableMaxDifficulty() < 1) {
    Open<BeastDungeonCannotSweepUIMediator>();
  } else {
    Open<BeastDungeonSweepUIMediator>();
  }
}

void BeastDungeonEntryUIMediator::OnEnterClick() {
  const DungeonState state = StateOfRun();
  if (state != DungeonState::NotStart && state != DungeonState::Playing) {
    Toast("toast_dungeon_explore_complete_reset_tip");
    return;
  }
  // Begins a run and continues one alike. While Playing the chooser is hidden, but
  // UpdateDifficulty has put the run's own difficulty into its field, so Typed() gives the right
  // number then too.
  ModuleRefer::BeastDungeonModule().EnterDungeon(_chooser->Typed()).Then(this, [this] {
    // The scene changes only when the player's dungeon row is in the local database. Without it
    // the window stays, and the player can try again.
    if (DBRefer::DungeonDatabase().GetMyDungeon(0)) {
      CloseSelf();
      GotoUtils::GotoBeastDungeonState();
    }
  });
}
