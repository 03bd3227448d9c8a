// BeastDungeonSummaryUIMediator: the end of a run. First its score, then the choice of what to take home.
#include "data/config/resources.h"
#include "framework/core/n_logger.h"
#include "framework/ui/ui_mediator_processor.h"
#include "game/base/module_refer.h"
#include "game/base/resource_constant.h"
#include "game/features/beast/beast_lookups.h"
#include "game/features/beast/detail/beast_preview.h"
#include "game/features/dungeon/beast_dungeon_module.h"
#include "game/features/dungeon_run/backpack/backpack.h"
#include "game/features/dungeon_run/hud/block_progress_bar.h"
#include "game/features/dungeon_run/hud/score_row.h"
#include "game/features/dungeon_run/parameters.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/hud/hud_item_collection_mediator.h"
#include "game/ui/message_boxes.h"
#include "util/ui/ui_utils.h"

/// What the run was worth.
class BeastDungeonSummaryScoreComponent : public Part<BeastDungeonSummaryParameter> {
 public:
  using Self = BeastDungeonSummaryScoreComponent;
  static void Describe(WindowDescription<Self>& part);

  // Fired by the continue button. The part knows nothing of the pages; the window listens and
  // switches to the rewards.
  Signal<> OnGotoNext;

 private:
  void OnFeed(const BeastDungeonSummaryParameter& run) override;
  void ShowEnergy(int32_t oldEnergy, int32_t newEnergy);
  void OnClick_btn_next() { OnGotoNext(); }

  Ref<engine::Image> _titleImage;
  Ref<engine::Text> _dlgTitleText;
  Ref<PartList> _pointList;
  Ref<engine::Text> _textCurrentRatio;
  Ref<engine::Text> _valueCurrentRank;
  Ref<engine::Text> _valueCurrentPoints;
  Ref<BlockProgressBar> _oldProgress;
  Ref<BlockProgressBar> _newProgress;
  Ref<engine::Text> _textEnergy;
  Ref<engine::Button> _btnNext;
};

/// A find that can be chosen.
struct BeastDungeonSummaryRewardCellData {
  BackpackEntry data;
  // Gets the cell's own data by mutable reference, so that the handler can flip isSelected in
  // place.
  Delegate<void(BeastDungeonSummaryRewardCellData&)> onClick;
  bool isSelected = false;
  bool isGray = false;  // no more can be taken
};

// Draws one find and passes its taps on. The cell keeps no selection itself: the flags live in the
// shared data, so a cell that is fed another find shows that find's state.
class BeastDungeonSummaryRewardCell : public ListCell<BeastDungeonSummaryRewardCellData> {
 public:
  using Self = BeastDungeonSummaryRewardCell;
  using Data = BeastDungeonSummaryRewardCellData;
  // HasItem() comes first because a cell object may exist without data, and Item() must not be
  // read then. Such a cell counts as not chosen.
  bool IsChosen() const { return HasItem() && Item().isSelected; }
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const Data& reward) override;
  void OnClick();

  Ref<BaseIcon> _baseIcon;
  Ref<engine::SceneObject> _selectGO;
};

// Passed from the window to the reward page when that page is shown. The page reads it again
// through Item() for the limit, the coins and the request.
struct BeastDungeonSummaryRewardData {
  int32_t maxSelected = 0;  // how many finds can be taken home
  int64_t coin = 0;
  int32_t secret = 0;
};

/// The choice of what to take home, which ends the run.
class BeastDungeonSummaryRewardComponent : public Part<BeastDungeonSummaryRewardData> {
 public:
  using Self = BeastDungeonSummaryRewardComponent;
  static void Describe(WindowDescription<Self>& part);

  // Fired when the rewards have been taken; the window answers by closing itself.
  Signal<> OnCloseMediator;
  void Release() override;

 private:
  using CellData = BeastDungeonSummaryRewardCellData;

  void OnFeed(const BeastDungeonSummaryRewardData& run) override;
  void OnCellClicked(CellData& reward);
  bool SelectCellCallback(const CellData& reward, bool isWanted);
  void OnSelectCellEnd();
  void OnClick_btn_confirm();
  void OnTakeRewards();
  void OnChooseMore();
  int32_t SelectedCount() const { return static_cast<int32_t>(_selectedItems.size()); }

  Ref<TableView> _tableView;
  Ref<engine::Text> _textSelected;
  Ref<engine::Text> _valuePoints;
  Ref<engine::Button> _btnConfirm;

  // Created anew by each OnFeed and let go in Release, which the window calls when it closes.
  std::shared_ptr<BeastDungeonBackpack> _backpack;
  // The table receives these same shared objects. OnCellClicked changes a flag in one of them, and
  // the next SetItems shows it.
  std::vector<std::shared_ptr<CellData>> _rewards;
  std::vector<BackpackEntry> _selectedItems;  // in the order of the taps
};

// Leads through the end of a run. A normal run opens on the score page, whose continue button
// leads to the rewards; a secret run shows the banner alone for a moment and then goes to the
// rewards by itself. The reward page sends the choice, asks this window to close, ends the run and
// shows the gains. The window only connects the two pages through their signals; the selection
// itself is kept in the reward page.
class BeastDungeonSummaryUIMediator : public Window<BeastDungeonSummaryParameter> {
 public:
  using Self = BeastDungeonSummaryUIMediator;
  static void Describe(WindowDescription<Self>& window);

  // The run ends with the choice, not with a tap beside the window.
  bool IsRespondZBlock() override { return false; }
  bool IsPreventESC() override { return true; }

 private:
  // None has no part behind it: it stands for the time in which a secret run shows nothing but its
  // banner.
  enum class Page { Score, Rewards, None };
  static constexpr float BannerTime = 1.5f;

  void OnOpen(const BeastDungeonSummaryParameter& given) override;
  void OnClose() override;
  void HideWaysOut();
  void UpdatePreview(int32_t beastId);
  void OnGotoRewardView();

  Ref<engine::Image> _baseTroopImage;
  Ref<engine::Text> _textResult;
  Ref<CustomizationPreview> _beastPreview;
  Ref<engine::Image> _imageGate;  // instead of a beast: a sweep needs no squad
  Ref<StateSwitch> _pages;
  Ref<BeastDungeonSummaryScoreComponent> _scoreComponent;
  Ref<BeastDungeonSummaryRewardComponent> _rewardComponent;
};

REGISTER_PART(BeastDungeonSummaryScoreComponent);
REGISTER_PART(BeastDungeonSummaryRewardCell);
REGISTER_PART(BeastDungeonSummaryRewardComponent);
REGISTER_WINDOW(BeastDungeonSummaryUIMediator);

void BeastDungeonSummaryScoreComponent::Describe(WindowDescription<Self>& part) {
  Pane score = part.Column().Grow();
  Pane title = score.Column().On("sp_base_dungeon6").Light().Also(BIND(_titleImage, "p_title_image"));
  title.Text(BIND(_dlgTitleText, "p_dlg_title_text")).Bold().Centered();
  Pane details = score.Card().Grow();
  details.Heading("id_uppercase_score_details").Centered();
  details.Scroll().Repeat<BeastDungeonInGameScoreRenderer>(BIND(_pointList, "p_point_list"));
  Pane result = score.Card();
  result.Figure("dungeon_score_factor", BIND(_textCurrentRatio, "p_text_current_ratio"));
  Pane place = result.Row().Spacing(40);
  place.Column().Share(1).Figure("id_score", BIND(_valueCurrentPoints, "p_value_current_points"));
  place.Column().Share(1).Figure("id_current_ranking", BIND(_valueCurrentRank, "p_value_current_rank"));
  result.Text(BIND(_textEnergy));
  Pane bars = result.Row().Small();
  bars.Text("id_former_level").Fit();
  bars.Part(BIND(_oldProgress, "p_old_progress"));
  bars.Space();
  bars.Text("id_current_level").Fit();
  bars.Part(BIND(_newProgress, "p_new_progress"));
  score.Foot().Button(BIND(_btnNext, "p_btn_next"), "id_uppercase_continue", &Self::OnClick_btn_next);
}

void BeastDungeonSummaryScoreComponent::OnFeed(const BeastDungeonSummaryParameter& run) {
  ShowSprite(_titleImage, run.isWin ? "sp_base_dungeon6" : "sp_base_dungeon8");
  _dlgTitleText->SetText(
      UIUtils::Colorful(Utils::I18N(run.isWin ? "dungeon_finish_success_title" : "dungeon_finish_fail_title"),
                        run.isWin ? "#94FF53FF" : "#E8A23FFF"));
  // The rows are added one by one below, so a second feed would otherwise append to those of the
  // first.
  _pointList->Clear();
  for (const BeastDungeonSummaryScore& detail : run.details) {
    _pointList->Add<BeastDungeonInGameScoreRenderer>().SetData(detail.key, detail.score, detail.number);
  }
  char ratio[32];
  // Always two decimals: 1.2 appears as 1.20. The size argument keeps snprintf within the buffer,
  // including the closing zero.
  std::snprintf(ratio, sizeof ratio, "%.2f", run.ratio);
  _textCurrentRatio->SetText(ratio);
  // Ranks count from 1, so 0 or less means no place in the ranking and shows a dash.
  _valueCurrentRank->SetText(run.rank > 0 ? AmountFormat::Whole(run.rank) : "-");
  _valueCurrentPoints->SetText(AmountFormat::Whole(run.score));
  ShowEnergy(run.oldEnergy, run.newEnergy);
}

void BeastDungeonSummaryScoreComponent::ShowEnergy(int32_t oldEnergy, int32_t newEnergy) {
  // Both bars use the same number of blocks so that they can be compared side by side: going from
  // 4 to 6 fills four blocks in the first and six in the second.
  constexpr int32_t divisions = 10;
  _textEnergy->SetText(Utils::I18N("dungeon_energy_gained", "0", oldEnergy, "1", newEnergy));
  _oldProgress->SetValue(oldEnergy, divisions);
  _newProgress->SetValue(newEnergy, divisions);
}

void BeastDungeonSummaryRewardCell::Describe(WindowDescription<Self>& cell) {
  Pane stack = cell.Size(130, 130).Stack().Centered();
  stack.Part(BIND(_baseIcon, "p_item_avatar"));
  stack.Image(BIND(_selectGO, "p_selected"), "sp_sign_check").Size(44, 44).At(Edge::TopRight, {0, 0});
}

void BeastDungeonSummaryRewardCell::OnFeed(const Data& reward) {
  SetVisible(_selectGO, reward.isSelected);
  // The icon takes the tap and hands it to OnClick, which decides whether it counts.
  reward.data->ItemIconData()->SetIcon(*_baseIcon, Weakly(this, &Self::OnClick));
  SetGray(Object(), reward.isGray);
}

void BeastDungeonSummaryRewardCell::OnClick() {
  // A grey find ignores taps while the selection is full. When nothing may be taken at all, the
  // cells are not greyed, so the tap goes through and the page can explain the limit.
  if (!Item().isGray) {
    Item().onClick(Item());
  }
}

void BeastDungeonSummaryRewardComponent::Describe(WindowDescription<Self>& part) {
  Pane rewards = part.Column().Grow();
  Pane chosen = rewards.Row();
  chosen.Heading(BIND(_textSelected, "p_text_selected"));
  chosen.Amount("sp_icon_resource_dungeon_coin", BIND(_valuePoints, "p_value_points")).Fit();
  rewards.List<BeastDungeonSummaryRewardCell>(BIND(_tableView, "p_item_table"), 4)
      .Empty("dungeon_rewards_no_loot_tip");
  rewards.Foot().Button(BIND(_btnConfirm, "p_btn_confirm"), "dungeon_rewards_exit_button",
                        &Self::OnClick_btn_confirm);
}

void BeastDungeonSummaryRewardComponent::OnFeed(const BeastDungeonSummaryRewardData& run) {
  // The backpack belongs to the run named by secret and has to be initialized before its reward
  // items are read below.
  _backpack = std::make_shared<BeastDungeonBackpack>(run.secret);
  _backpack->Initialize();
  _rewards.clear();
  // Choices from an earlier feed refer to entries of the earlier backpack, so they go together
  // with the old cells.
  _selectedItems.clear();
  for (const BackpackEntry& entry : _backpack->RewardItems()) {
    _rewards.push_back(
        std::make_shared<CellData>(CellData{entry, Weakly<CellData&>(this, &Self::OnCellClicked)}));
  }
  _valuePoints->SetText(AmountFormat::Whole(run.coin));
  // Besides the heading this also fills the table, so it has to run after _rewards is complete,
  // and also when there are no finds: the table then gets an empty list and can show its tip.
  OnSelectCellEnd();
}

void BeastDungeonSummaryRewardComponent::Release() {
  // There is no backpack when the window closes before the reward page was ever fed, for example
  // while the score is still shown.
  if (_backpack) {
    _backpack->Release();
  }
  Part::Release();
}

void BeastDungeonSummaryRewardComponent::OnCellClicked(CellData& reward) {
  // The wish is the opposite of the present state, but the answer decides: a find refused at the
  // limit stays unselected.
  reward.isSelected = SelectCellCallback(reward, !reward.isSelected);
  // One tap can change the other cells as well: taking the last free place greys the rest, and
  // giving a find back makes them available again.
  OnSelectCellEnd();
  ModuleRefer::GuideModule().DeattachHint();
}

/// Gives the cell's new state.
bool BeastDungeonSummaryRewardComponent::SelectCellCallback(const CellData& reward, bool isWanted) {
  if (!isWanted) {
    // Removes the entry wherever it stands; the others keep the order in which they were tapped.
    std::erase(_selectedItems, reward.data);
    return false;
  }
  // At a limit of 3 the fourth find is refused with a message. Greyed cells normally stop such a
  // tap earlier, but with a limit of 0 none is grey and this check is what answers.
  if (SelectedCount() >= Item().maxSelected) {
    Toast("dungeon_rewards_exit_tip", "0", Item().maxSelected);
    return false;
  }
  _selectedItems.push_back(reward.data);
  return true;
}

void BeastDungeonSummaryRewardComponent::OnSelectCellEnd() {
  const int32_t maxSelected = Item().maxSelected;
  const bool isFull = maxSelected > 0 && SelectedCount() >= maxSelected;  // at 0 a tap says why
  for (const auto& reward : _rewards) {
    // A chosen find is never greyed, otherwise a full selection could not be changed any more.
    // With 3 of 3 taken, the three still accept taps and the others don't.
    reward->isGray = !reward->isSelected && isFull;
  }
  _textSelected->SetText(Utils::I18N("dungeon_rewards_exit_tip", "0", maxSelected) + " " +
                         UIUtils::GetSimpleDisplayText(SelectedCount(), maxSelected));
  // The flags were changed inside shared data, which redraws nothing by itself; handing the list
  // over again makes the cells show them.
  _tableView->SetItems(_rewards);
}

void BeastDungeonSummaryRewardComponent::OnClick_btn_confirm() {
  ModuleRefer::GuideModule().DeattachHint();
  const int32_t maxSelected = Item().maxSelected;
  // How many finds could still be taken. With 5 finds, a limit of 3 and 1 chosen, 2 are left and
  // the player is asked; with 2 finds, both chosen, it is 0 and no question is needed. A limit of
  // 0 or an empty backpack also gives 0.
  const int32_t left = std::min(static_cast<int32_t>(_rewards.size()), maxSelected) - SelectedCount();
  if (left <= 0) {
    OnTakeRewards();
    return;
  }
  Open<MessageBoxTwoMediator>(
      {.title = Utils::I18N("id_uppercase_tip"),
       .content = Utils::I18N("dungeon_leave_rewards_confirm", "0", maxSelected, "1", left),
       .confirmText = Utils::I18N("dungeon_leave_confirm_button"),
       .cancelText = Utils::I18N("dungeon_leave_choose_again_button"),
       .confirmCallback = Weakly(this, &Self::OnTakeRewards),
       .cancelCallback = Weakly(this, &Self::OnChooseMore),
       .buttonState = MessageBoxButtonState::cancelGreen});
}

// Runs when the player prefers to go on choosing. It walks the table's cell objects, not _rewards,
// because the hint has to be attached to something on the screen, and stops at the first one not
// chosen. The next tap on a find or on the confirm button takes the hint away.
void BeastDungeonSummaryRewardComponent::OnChooseMore() {
  for (auto* cell : _tableView->Object().GetAllInChildren<BeastDungeonSummaryRewardCell>(false)) {
    if (!cell->IsChosen()) {
      ModuleRefer::GuideModule().AttachUIHint(cell->Object(), GuideMode::Right, true);
      return;
    }
  }
}

void BeastDungeonSummaryRewardComponent::OnTakeRewards() {
  std::vector<int32_t> ids;
  HudItemCollectionParameter gains;
  for (const BackpackEntry& entry : _selectedItems) {
    // The request carries just the ids; the counts are needed only for the window that shows the
    // gains.
    ids.push_back(entry->Id());
    gains.AddItem(entry->Id(), entry->Count());
  }
  // The coins are shown among the gains whatever was selected, so even an empty choice brings them
  // up.
  gains.AddResource(ResourceConstant::DUNGEON_COIN, Item().coin);
  // gains is captured by value, since this function has returned by the time the continuation
  // runs.
  ModuleRefer::BeastDungeonModule().TakeBattleRewards(Item().secret, ids).Then(this, [this, gains] {
    OnCloseMediator();
    // Ends the run in the continuation of the reward request, not beside it, so the choice is
    // dealt with before the run is over.
    ModuleRefer::BeastDungeonModule().EndDungeon();
    Open<HudItemCollectionMediator>(gains);
  });
}

void BeastDungeonSummaryUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("dungeon_uppercase_title").Sample([] {
    return BeastDungeonSummaryParameter{.isWin = true,
                                        .ratio = 1.2,
                                        .rank = 4,
                                        .score = 278,
                                        .coin = 180,
                                        .details = {{"dungeon_score_type_1_name", 25, 2},
                                                    {"dungeon_score_type_2_name", 12, 9},
                                                    {"dungeon_score_type_3_name", 120, 1},
                                                    {"dungeon_score_type_4_name", 7, 0},
                                                    {"dungeon_score_type_5_name", 61, 0},
                                                    {"dungeon_score_type_6_name", 61, 0}},
                                        .oldEnergy = 4,
                                        .newEnergy = 6};
  });
  auto [left, right] = window.Columns(4, 5);
  Pane stage = left.Preview(BIND(_beastPreview, "p_Beast3DPreview"));
  stage.Image(BIND(_imageGate), "sp_building_dungeon_gate");
  Pane banner = stage.Stack().Size(340, 96).At(Edge::Top, {0, 14});
  banner.Image(BIND(_baseTroopImage, "p_base_troop"), "sp_banner_dungeon_victory").Size(340, 96);
  banner.Text(BIND(_textResult)).Light().Bold().Large().Centered().Size(230, 60).At(Edge::Left, {30, 0});
  Pane pages = right.States(BIND(_pages)).Grow();
  pages.Part(BIND(_scoreComponent, "p_content_ponits"));
  pages.Part(BIND(_rewardComponent, "p_content_rewards"));
}

void BeastDungeonSummaryUIMediator::OnOpen(const BeastDungeonSummaryParameter& given) {
  // Done before anything else is set up, so the standard close and back buttons are gone from the
  // start.
  HideWaysOut();
  ShowSprite(_baseTroopImage, given.isWin ? "sp_banner_dungeon_victory" : "sp_banner_dungeon_failure");
  _textResult->SetText(Utils::I18N(given.isWin ? "id_uppercase_victory" : "id_uppercase_defeat"));
  UpdatePreview(static_cast<int32_t>(ModuleRefer::BeastDungeonModule().GetFirstBeast(given.secret)));
  // Fed for a secret run too, although its score page stays hidden; the page needs its contents
  // before Show for a normal run.
  _scoreComponent->Feed(given);
  Listen().On(_scoreComponent->OnGotoNext, &Self::OnGotoRewardView);
  Listen().On(_rewardComponent->OnCloseMediator, [this] { CloseSelf(); });
  _pages->Show(given.secret == 1 ? Page::None : Page::Score);
  if (given.secret == 1) {  // such a run has no score: the banner is enough
    // Takes the place of the continue button, which a secret run never shows: after 1.5 seconds
    // the rewards follow by themselves.
    Listen().After(BannerTime, &Self::OnGotoRewardView);
  }
}

void BeastDungeonSummaryUIMediator::OnClose() {
  // The page holds the backpack, which must be released with the window, also when the player
  // never reached the rewards.
  _rewardComponent->Release();
  _beastPreview->Clear();
}

/// Only the choice of finds leads the squad home, so nothing else may close the window.
void BeastDungeonSummaryUIMediator::HideWaysOut() {
  using Processor = DefaultUIMediatorProcessor;
  for (const char* name : {Processor::CLOSE_BUTTON_FULL_SCREEN_NAME, Processor::BACK_BUTTON_NAME}) {
    // A window may lack one of these buttons; the lookup then gives null and the name is passed
    // over.
    if (auto* button = GetTransformWithUniqueName(name)) {
      button->Object().SetActive(false);
    }
  }
}

void BeastDungeonSummaryUIMediator::UpdatePreview(int32_t beastId) {
  const BeastPointer beast = Beasts::Own(beastId);
  // Without an own beast of that id the gate stands in for it. If the beast exists but its rank
  // has no row, neither the gate nor a new preview is shown.
  SetVisible(_imageGate, beast == nullptr);
  if (const auto* rank = beast ? Beasts::RankRow(beastId, beast->rank) : nullptr) {
    ShowBeastOfRank(*_beastPreview, *rank);
  }
}

void BeastDungeonSummaryUIMediator::OnGotoRewardView() {
  _pages->Show(Page::Rewards);
  // The first time the reward page gets data, so its backpack is built only when the player
  // arrives here. Coins and dungeon come from Given(), the parameter the window was opened with,
  // because this method is reached from a signal or a timer that carries neither.
  _rewardComponent->Feed(
      {.maxSelected = BeastDungeonBackpack::TakeawayMax(), .coin = Given().coin, .secret = Given().secret});
}
