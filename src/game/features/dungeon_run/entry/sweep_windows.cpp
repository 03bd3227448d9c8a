// The squad goes through a difficulty by itself: choosing, waiting, and what the player needs before he can.
#include "data/config/dungeon.h"
#include "data/config/game_configs.h"
#include "data/db/beast_dungeon.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_refer.h"
#include "game/features/dungeon/beast_dungeon_module.h"
#include "game/features/dungeon_run/entry/difficulty_chooser.h"
#include "game/features/dungeon_run/entry/reward_icons.h"
#include "game/features/dungeon_run/entry/sweep_texts.h"
#include "game/features/dungeon_run/parameters.h"

// Two popups for letting the squad go through a difficulty alone. The first serves three stages:
// choosing a difficulty, waiting, and collecting. It reads the stage from the dungeon module, so
// its buttons only send requests, and the database's change signal brings UpdateUi round to redraw
// everything. Between those signals, the chooser refreshes the rewards and a frame listener moves
// the countdown. The second popup is filled once on opening and shows what the first difficulty
// asks for. Both take their texts from the same helpers, so they word the limits alike.
class BeastDungeonSweepUIMediator : public Window<> {
 public:
  using Self = BeastDungeonSweepUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void UpdateUi();
  void UpdateDifficultyControls(int32_t difficulty);
  void UpdateState(DungeonState state);
  void UpdateRemaining();
  void OnSweepClick();
  void OnSweepCompleteClick();

  Ref<engine::Text> _selectedLevelText;
  Ref<DifficultyChooser> _chooseLevel;
  Ref<engine::Text> _maxLevelText;
  Ref<engine::Text> _unlockNextLevelText;
  Ref<PartList> _items;
  Ref<engine::Text> _coinText;
  // Hidden while a sweep is under way; shown while choosing and when it is done.
  Ref<engine::SceneObject> _coins;
  // The bottom parts for choosing, waiting and collecting. UpdateState shows at most one of them.
  Ref<engine::SceneObject> _state1;
  Ref<engine::SceneObject> _state2;
  Ref<engine::SceneObject> _state3;
  Ref<engine::Button> _sweepButton;
  Ref<engine::Text> _sweepTimeText;
  Ref<engine::Button> _sweepCompleteButton;
  Ref<engine::Slider> _progressSlider;
  Ref<engine::Text> _remainingText;
};

/// The same panel for a player who can't sweep yet.
class BeastDungeonCannotSweepUIMediator : public Window<> {
 public:
  using Self = BeastDungeonCannotSweepUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;

  Ref<engine::Text> _maxLevelText;
  Ref<engine::Text> _unlockNextLevelText;
  Ref<engine::Button> _sweepButton;
  Ref<engine::Text> _sweepTimeText;
};

REGISTER_WINDOW(BeastDungeonSweepUIMediator);
REGISTER_WINDOW(BeastDungeonCannotSweepUIMediator);

namespace {

std::string TimeOfSweep() {
  return Utils::FormatSimpleTime(
      ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::DUNGEON_PLUNDER_COST_TIME, 0));
}

// A difficulty of 0 means that nothing can be swept yet and is shown as "-"; 7 is shown as "7".
std::string HighestSweepText(int32_t difficulty) {
  return Utils::I18N("dungeon_sweep_difficulty_max", "0", difficulty ? std::to_string(difficulty) : "-");
}

}  // namespace

std::string NextSweepText(int32_t sweepable) {
  // The row after the highest sweepable one sets the next goal: 4 looks up difficulty 5, and 0
  // looks up difficulty 1. After the last difficulty there is no row, and the text stays empty.
  const auto* next = ConfigRefer::DungeonDifficultConfig().GetByDifficulty(sweepable + 1);
  return next ? Utils::I18N("dungeon_sweep_difficulty_tip", "0", AmountFormat::Whole(next->PlunderMinScore),
                            "1", next->Difficult)
              : "";
}

void BeastDungeonSweepUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("dungeon_sweep_title").Size(860, 0);
  Pane choice = window.Card().Centered();
  choice.Heading(BIND(_selectedLevelText, "p_value_current_level"));
  choice.Part(BIND(_chooseLevel, "p_choose_level"));
  choice.Text(BIND(_maxLevelText, "p_text_anchor_text"));
  choice.Paragraph(BIND(_unlockNextLevelText, "p_text_unlock_next_level")).Small();
  Pane rewards = window.Card();
  Pane title = rewards.Row();
  title.Heading("dungeon_possible_rewards");
  title.Amount("sp_icon_resource_dungeon_coin", BIND(_coinText, "p_value_coin")).Also(BIND(_coins)).Fit();
  rewards.Repeat<BeastDungeonRewardItemRenderer>(BIND(_items, "p_item_root")).Sideways();

  // The order in which the three bottom parts are built doesn't matter to the player, as they take
  // turns being visible.
  Pane waiting = window.Column(BIND(_state2, "p_content_bottom_2"));
  waiting.Bar(BIND(_progressSlider, "p_plunder_progress"))
      .Caption(BIND(_remainingText, "p_plunder_progress_value"));
  Pane choosing = window.Column(BIND(_state1, "p_content_bottom_1"));
  choosing.Paragraph("dungeon_sweep_status_reset_tip").Centered();
  choosing.Foot()
      .Button(BIND(_sweepButton, "p_btn_sweep"), "dungeon_sweep_button", &Self::OnSweepClick)
      .Detail("sp_icon_time", BIND(_sweepTimeText, "p_value_sweep"));
  window.Column(BIND(_state3, "p_content_bottom_3"))
      .Foot()
      .Button(BIND(_sweepCompleteButton, "p_btn_sweep_complete"), "id_dungeon_sweep_complete",
              &Self::OnSweepCompleteClick);
}

void BeastDungeonSweepUIMediator::OnOpen() {
  // A request changes nothing in the window itself. The switch from choosing to waiting, or from
  // waiting to collecting, comes through this signal.
  Listen().On(DBRefer::BeastDungeonDatabase().OnChanged, &Self::UpdateUi);
  // A new choice touches only the chooser and the rewards; the stage and the limits stay as
  // UpdateUi left them.
  Listen().On(_chooseLevel->OnChosen, &Self::UpdateDifficultyControls);
  Listen().EveryFrame(&Self::UpdateRemaining);
  UpdateUi();
}

void BeastDungeonSweepUIMediator::UpdateUi() {
  const auto& dungeon = ModuleRefer::BeastDungeonModule();
  const DungeonState state = dungeon.GetDungeonState(0);
  const int32_t sweepable = dungeon.PlunderableMaxDifficulty();
  _sweepTimeText->SetText(TimeOfSweep());
  _selectedLevelText->SetText(Utils::I18N("dungeon_region_name") + " " +
                              std::to_string(dungeon.PlunderDifficulty()));
  // Before a sweep the highest possible difficulty is offered. Once one has begun, the rewards
  // must be those of the difficulty being swept, even if a higher one could be swept by now.
  UpdateDifficultyControls(state == DungeonState::NotStart ? sweepable : dungeon.PlunderDifficulty());
  UpdateState(state);
  // A sweep that has begun within a run brings a part of them only, and the run has brought its own.
  SetVisible(_coins, state != DungeonState::Plunder);
  // This has to follow UpdateDifficultyControls, which writes the configured coins into the same
  // text. A finished sweep shows the dungeon's own count of coins instead.
  if (state == DungeonState::PlunderDone) {
    _coinText->SetText(AmountFormat::Whole(dungeon.GetCoins(0)));
  }
  _maxLevelText->SetText(HighestSweepText(sweepable));
  _unlockNextLevelText->SetText(NextSweepText(sweepable));
  // Fills the bar at once, so that it doesn't show old values until the next frame.
  UpdateRemaining();
}

// Runs both from UpdateUi and when the player chooses. A difficulty without a row clears the
// rewards and shows "-" for the coins, so nothing remains from the difficulty shown before.
void BeastDungeonSweepUIMediator::UpdateDifficultyControls(int32_t difficulty) {
  _chooseLevel->Show(difficulty, ModuleRefer::BeastDungeonModule().PlunderableMaxDifficulty());
  const auto* row = ConfigRefer::DungeonDifficultConfig().GetByDifficulty(difficulty);
  _items->SetItems(row ? row->PlunderRewardDisplay : std::vector<int32_t>());
  _coinText->SetText(row ? AmountFormat::Whole(row->PlunderCoinNum) : "-");
}

// The chooser and the heading with the swept difficulty replace each other: the first shows before
// a sweep, the second during and after it. In a state other than these three, all the parts
// handled here are hidden.
void BeastDungeonSweepUIMediator::UpdateState(DungeonState state) {
  SetVisible(_state1, state == DungeonState::NotStart);
  SetVisible(_state2, state == DungeonState::Plunder);
  SetVisible(_state3, state == DungeonState::PlunderDone);
  SetVisible(_chooseLevel, state == DungeonState::NotStart);
  SetVisible(_selectedLevelText, state == DungeonState::Plunder || state == DungeonState::PlunderDone);
}

void BeastDungeonSweepUIMediator::UpdateRemaining() {
  const auto& dungeon = ModuleRefer::BeastDungeonModule();
  const int64_t left = dungeon.RemainingPlunderTime();
  // With no time left, the bar and its text keep their last values. They are out of sight anyway
  // as soon as the state is no longer Plunder.
  if (left > 0) {
    // The bar grows as time runs out: with 900 of 3600 left, the share is 1 - 0.25 = 0.75. Should
    // more be left than the whole duration, the share would be negative, and the clamp keeps the
    // bar at 0.
    const double share = 1 - static_cast<double>(left) / static_cast<double>(dungeon.PlunderDuration());
    _progressSlider->SetValue(static_cast<float>(std::clamp(share, 0., 1.)));
    _remainingText->SetText(Utils::FormatSimpleTime(left));
  }
}

void BeastDungeonSweepUIMediator::OnSweepClick() {
  const int32_t highest = ModuleRefer::BeastDungeonModule().PlunderableMaxDifficulty();
  // The typed number is raised to 1 first and then cut to the highest: with a highest of 5, 0
  // becomes 1 and 9 becomes 5. The upper limit wins, so a highest of 0 gives 0; std::clamp would
  // not allow limits in that order.
  ModuleRefer::BeastDungeonModule().RequestPlunder(std::min(std::max(_chooseLevel->Typed(), 1), highest),
                                                   _sweepButton);
}

void BeastDungeonSweepUIMediator::OnSweepCompleteClick() {
  // The popups close only when the request has gone out. Otherwise this window stays, and the
  // player can tap again.
  if (ModuleRefer::BeastDungeonModule().ResetDungeon().Result() == ServiceResult::Sent) {
    UIManager::Instance().CloseAll(UIMediatorType::Popup);
  }
}

void BeastDungeonCannotSweepUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("dungeon_sweep_title");
  Pane card = window.Card().Centered();
  card.Image("sp_icon_lock").Size(80, 80);
  card.Heading(BIND(_maxLevelText, "p_text_anchor_text"));
  card.Paragraph(BIND(_unlockNextLevelText, "p_text_unlock_next_level"));
  // The button is there to show the time a sweep takes. It has no handler, and OnOpen disables it.
  window.Foot()
      .Button(BIND(_sweepButton, "p_btn_sweep"), "dungeon_sweep_button")
      .Detail("sp_icon_time", BIND(_sweepTimeText, "p_value_sweep"));
}

// Nothing is listened to here, so the texts stay as they are until the window is opened again. The
// 0 gives "-" as the highest difficulty and the demands of difficulty 1 as the next goal.
void BeastDungeonCannotSweepUIMediator::OnOpen() {
  _sweepTimeText->SetText(TimeOfSweep());
  BrimGUIUtils::ButtonEnable(*_sweepButton, false);
  _maxLevelText->SetText(HighestSweepText(0));
  _unlockNextLevelText->SetText(NextSweepText(0));
}
