// AllianceVaultUIMediator: the points of the alliance's vault, and the chests that they open.
#include "game/features/alliance_territory/vault/vault_window.h"
#include "data/config/alliance_level.h"
#include "data/db/alliance.h"
#include "data/db/row_time.h"
#include "data/db/super_mine.h"
#include "framework/core/n_logger.h"
#include "game/base/module_refer.h"
#include "game/base/push_constant.h"
#include "game/features/alliance_territory/vault/alliance_vault_module.h"
#include "game/features/alliance_territory/vault/super_mine_page.h"
#include "game/ui/whereabouts.h"
#include "game/ui/windows/help_box.h"
#include "net/requests/alliance_vault.h"
#include "util/format/num_utils.h"

// What a stage's cell is fed with. Refresh builds it from the level's config and the window's
// parameter, and a tapped chest hands its values to the reward window, which therefore starts from
// the state of the last Refresh.
struct AllianceVaultSlotData {
  int32_t index = 0;  // the stage
  bool isLastOne = false;
  int64_t valutSlotReq = 0;
  AllianceVaultSlotState chestRewardState = AllianceVaultSlotState::Slot_close;
  AllianceVaultSlotState chestPackageState = AllianceVaultSlotState::Slot_close;
  std::vector<int64_t> packReceiver;
};

/// A chest that is shut, ready to open, or open.
class AllianceVaultChest : public Part<AllianceVaultSlotState> {
 public:
  using Self = AllianceVaultChest;
  static void Describe(WindowDescription<Self>& part) {
    Pane chest = part.Stack().Size(64, 64);
    chest.Image(BIND(_waiting, "p_chest_waiting"), "sp_card_on").Size(64, 64);
    chest.Image(BIND(_closed, "p_chest_closed"), "sp_icon_vault_chest_closed")
        .Size(52, 52)
        .At(Edge::Middle, {0, 0});
    chest.Image(BIND(_open, "p_chest_open"), "sp_icon_vault_chest_open")
        .Size(52, 52)
        .At(Edge::Middle, {0, 0});
  }

 private:
  // The shut picture serves two states, and the card behind it tells them apart: Slot_close shows
  // the shut chest alone, Slot_WatiOpen the shut chest on the card, Slot_Opened only the open
  // chest.
  void OnFeed(const AllianceVaultSlotState& state) override {
    SetVisible(_closed, state != AllianceVaultSlotState::Slot_Opened);
    SetVisible(_open, state == AllianceVaultSlotState::Slot_Opened);
    SetVisible(_waiting, state == AllianceVaultSlotState::Slot_WatiOpen);
  }

  Ref<engine::SceneObject> _closed;
  Ref<engine::SceneObject> _open;
  Ref<engine::SceneObject> _waiting;
};
REGISTER_PART(AllianceVaultChest);

/// A stage on the bar: its points, the reward for everybody, and the package that the leader grants.
class AllianceVaultSlotCell : public Part<AllianceVaultSlotData> {
 public:
  using Self = AllianceVaultSlotCell;
  // The window computes with this width too: the bar begins half a cell in, so that the middle of
  // a cell stands on its point of the bar.
  static constexpr float Width = 96;
  static constexpr float Height = 216;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const AllianceVaultSlotData& stage) override;
  void OnChestRewardClick();
  void OnChestPackageClick();

  Ref<AllianceVaultChest> _reward;
  Ref<AllianceVaultChest> _package;
  Ref<engine::SceneObject> _divider;
  Ref<engine::Text> _value;
};
REGISTER_PART(AllianceVaultSlotCell);

void AllianceVaultSlotCell::Describe(WindowDescription<Self>& part) {
  Pane slot = part.Size(Width, Height).Stack().Grow();
  slot.Stack()
      .Name("p_btn_chest_reward")
      .OnClick(&Self::OnChestRewardClick)
      .Size(64, 64)
      .At(Edge::Top, {0, 0})
      .Part(BIND(_reward));
  // Lies exactly over the bar: 76 and 30 are the values of BarTop and BarHeight below, so they
  // have to change together.
  slot.Image(BIND(_divider, "p_divider"), "sp_white").Size(4, 30).At(Edge::Top, {0, 76});
  slot.Text(BIND(_value, "p_text_value")).Bold().Centered().Size(Width, 26).At(Edge::Top, {0, 110});
  slot.Stack()
      .Name("p_btn_chest_package")
      .OnClick(&Self::OnChestPackageClick)
      .Size(64, 64)
      .At(Edge::Top, {0, 142})
      .Part(BIND(_package));
}

void AllianceVaultSlotCell::OnFeed(const AllianceVaultSlotData& stage) {
  // The last stage stands at the right end of the bar, where there is nothing left to divide.
  SetVisible(_divider, !stage.isLastOne);
  // Rounded up, while ShowPoints cuts the held points off, so that points just short of a stage do
  // not read as enough for it.
  _value->SetText(
      NumUtils::Format(stage.valutSlotReq, NumRuleType::SHOW_ADVANCED_ABBR, RoundOffType::ROUND_UP));
  _reward->Feed(std::make_shared<AllianceVaultSlotState>(stage.chestRewardState));
  _package->Feed(std::make_shared<AllianceVaultSlotState>(stage.chestPackageState));
}

void AllianceVaultSlotCell::OnChestRewardClick() {
  NLogger::LogChannel(AllianceVaultModule::ChannelName, "OnChestRewardClick");
  // The same window serves both chests. Here isPackageInfo stays false and packReceiver empty,
  // since this reward is for everybody and not for a chosen member.
  Open<AllianceVaultRewardUIMediator>(
      {.index = Item().index, .slotState = Item().chestRewardState, .valutSlotReq = Item().valutSlotReq});
}

void AllianceVaultSlotCell::OnChestPackageClick() {
  NLogger::LogChannel(AllianceVaultModule::ChannelName, "OnChestPackageClick");
  Open<AllianceVaultRewardUIMediator>({.index = Item().index,
                                       .isPackageInfo = true,
                                       .slotState = Item().chestPackageState,
                                       .packReceiver = Item().packReceiver,
                                       .valutSlotReq = Item().valutSlotReq});
}

namespace {

constexpr float MaxWidth = 906;  // of the bar
constexpr float BarHeight = 30;
constexpr float BarTop = 76;
constexpr float LabelWidth = 120;

// Callers change only x and write the present y back, so the height given in Describe stays in
// force.
engine::RectTransform& PlaceOf(const engine::Component& part) {
  return *engine::RectOf(part.Object());
}

}  // namespace

REGISTER_WINDOW(AllianceVaultUIMediator);

void AllianceVaultUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog("id_uppercase_alliance_vault").Size(1080, 0).Sample([] {
    return AllianceVaultParameter{
        .point = 420000, .stageReward = {0}, .expire_time = ServerTime::Now() + 90000};
  });
  window.Header().IconButton({}, "sp_icon_help").Also(BIND(_help));
  Pane top = window.Row();
  top.Text(BIND(_textRefreshTime, "p_text_refresh_time"));
  top.Button(BIND(_btnRecord, "p_btn_record"), "id_uppercase_record", &Self::OnRecordClick).Size(190, 0);

  Pane track = window.Stack().Size(MaxWidth + AllianceVaultSlotCell::Width, AllianceVaultSlotCell::Height);
  // Cells are placed by their left edge. A cell at x = 0 has its middle at 48, where the bar
  // begins, and one at x = 906 has it at 954, where the bar ends; the track is 906 + 96 = 1002
  // wide to hold both.
  track.Bar(BIND(_pointSlider, "p_progress_bar_points"))
      .Size(MaxWidth, BarHeight)
      .At(Edge::TopLeft, {AllianceVaultSlotCell::Width / 2, BarTop});
  track.Stack(BIND(_slots, "p_slots"))
      .Size(0, AllianceVaultSlotCell::Height)
      .At(Edge::TopLeft, {0, 0})
      .Part({})
      .With<AllianceVaultSlotCell>()
      .Name("p_vault_slot")
      .Size(AllianceVaultSlotCell::Width, AllianceVaultSlotCell::Height)
      .At(Edge::TopLeft, {0, 0})
      .Hidden();
  track.Text(BIND(_textPoint, "p_text_current_points"))
      .Light()
      .Bold()
      .Centered()
      .Size(LabelWidth, BarHeight)
      .At(Edge::TopLeft, {0, BarTop});
  Pane legend = window.Row().Small();
  legend.Text("alliance_vault_dividends_legend").Name("p_text_reward");
  legend.Text("alliance_vault_packages_legend").Name("p_text_package").AlignRight();
  window.Part(BIND(_superMinePage, "p_super_mine_page"));
}

void AllianceVaultUIMediator::OnOpen(const AllianceVaultParameter&) {
  _help->SetHelpId("help_super_mine");
  Refresh();
  // Called once by hand, or the time would stay unset until the first second has passed.
  Tick();
  Listen().EverySecond(&Self::Tick);
  // Only the page depends on the mines, so the cells are left as they are.
  Listen().On(DBRefer::SuperMineDatabase().OnBatchChanged, [this] { _superMinePage->Refresh(); });
  Listen().On(DBRefer::AllianceDatabase().OnBatchChanged, &Self::Refresh);  // its level sets the stages
  // Nothing is read from the push itself; it only makes the window ask, so a new state comes in
  // through OnVaultInfo as it does after the timer.
  Listen().Push(PushConstant::ALLIANCE_VAULT, &Self::AskAnew);
}

void AllianceVaultUIMediator::OnClose() {
  _superMinePage->Release();
}

// Builds all cells anew from Given() and the level's config, so it has to run after a change of
// either. The cells are cleared first, so a level without stages leaves no old ones behind, and
// the mine's page is refreshed before the early return because it does not depend on stages.
void AllianceVaultUIMediator::Refresh() {
  _slots->Clear();
  _superMinePage->Refresh();
  const auto* stages = ModuleRefer::AllianceVaultModule().GetUserAllianceLevelRobConfig();
  SetVisible(_textPoint, stages && !stages->ScoreReq.empty());
  if (!stages || stages->ScoreReq.empty()) return;
  // The last stage sets the scale of the bar, which takes the list to be ascending. At least 1,
  // because it is a divisor: a sole stage that needs 0 points then stands at the left end.
  const int64_t last = std::max<int64_t>(1, stages->ScoreReq.back());
  for (size_t i = 0; i < stages->ScoreReq.size(); ++i) {
    const auto index = static_cast<int32_t>(i);
    const int64_t needed = stages->ScoreReq[i];
    auto& slot = _slots->Add<AllianceVaultSlotCell>();
    auto& place = PlaceOf(slot);
    // Placed by its share of the last stage: with 250 of 1000 points needed, x is 906 * 0.25 =
    // 226.5.
    place.SetAnchoredPosition(
        {MaxWidth * static_cast<float>(needed) / static_cast<float>(last), place.AnchoredPosition().y});
    slot.Feed(AllianceVaultSlotData{.index = index,
                                    .isLastOne = i + 1 == stages->ScoreReq.size(),
                                    .valutSlotReq = needed,
                                    .chestRewardState = Given().GetStageState(index, needed),
                                    .chestPackageState = Given().GetPackageState(index, needed),
                                    .packReceiver = Given().GetPackageReceiver(index)});
  }
  ShowPoints(last);
}

/// The label moves with the points, as far as the bar goes; in a full vault it stands in the middle.
void AllianceVaultUIMediator::ShowPoints(int64_t last) {
  // Capped at 1, since the alliance can hold more points than the last stage needs.
  const float share = std::min(1.f, static_cast<float>(Given().point) / static_cast<float>(last));
  // Compared as whole numbers, not through share: a float rounds 19999999 to 20000000, so a vault
  // one point short would already count as full.
  const bool isFull = Given().point >= last;
  _pointSlider->SetValue(share);
  _textPoint->SetText(isFull ? Utils::I18N("id_uppercase_maxed")
                             : NumUtils::Format(Given().point, NumRuleType::SHOW_ADVANCED_ABBR,
                                                RoundOffType::TRUNC_MANTISSA));
  auto& place = PlaceOf(*_textPoint);
  // Keeps the middle of the label between 60 and 846, so that it does not stick out at either end
  // of the bar. With 420000 of 600000 points the share is 0.7 and the middle 634.2; with 0 points
  // it is 60, and the label begins where the bar does.
  const float middle =
      std::clamp(MaxWidth * (isFull ? 0.5f : share), LabelWidth / 2, MaxWidth - LabelWidth / 2);
  // Turns the middle on the bar into the label's left edge on the track: half a cell is added for
  // the start of the bar and half a label taken off. A middle of 634.2 gives 634.2 + (96 - 120) /
  // 2 = 622.2.
  place.SetAnchoredPosition(
      {middle + (AllianceVaultSlotCell::Width - LabelWidth) / 2, place.AnchoredPosition().y});
}

/// The vault is emptied at its time, also while the window is open.
void AllianceVaultUIMediator::Tick() {
  const int64_t end = Given().expire_time;
  const int64_t left = RowTime::Until(end);
  _textRefreshTime->SetText(Utils::I18N("id_refreshes_in") + " " + Utils::FormatSimpleTime(left));
  // Runs every second, so the choice whether this end time calls for a request is left to
  // _successor; Tick keeps no note of having asked.
  if (_successor.IsDue(end)) {
    AskAnew();
  }
}

/// Also when members have gathered, or the leader has granted a package.
void AllianceVaultUIMediator::AskAnew() {
  SendQuietly(AllianceVaultGetInfoParameter()).Then(this, &Self::OnVaultInfo);
}

void AllianceVaultUIMediator::OnVaultInfo(const BaseServiceResponse& response) {
  // The answer replaces the whole parameter, including what SetRewardOpened and SetPackageOpened
  // had added to it. Cells and time are both drawn from it, hence both calls; Tick shows the new
  // end without waiting for the next second.
  Given() = AllianceVaultParameter::Of(response.payload);
  Refresh();
  Tick();
}

void AllianceVaultUIMediator::OnRecordClick() {
  AllianceVaultModule& vault = ModuleRefer::AllianceVaultModule();
  // Whereabouts is taken when the request is sent and compared when the answer comes, so the log
  // does not pop up after the player has gone elsewhere. The handler is bound to the module and
  // does not touch this window.
  vault.SendGetPackageLog(_btnRecord)
      .Then(&vault, [here = Whereabouts()](const BaseServiceResponse& response) {
        if (here.IsSame()) ModuleRefer::AllianceVaultModule().OpenPackageLog(response.payload);
      });
}

void AllianceVaultUIMediator::SetRewardOpened(int32_t index) {
  // The parameter has to change before Refresh, which works out the state of each chest from it.
  Given().SetRewardOpened(index);
  Refresh();
}

void AllianceVaultUIMediator::SetPackageOpened(int32_t index, int64_t receiver) {
  // Called after a grant has succeeded, so the chest shows the new state at once instead of
  // waiting for the next answer.
  Given().SetPackageOpened(index, receiver);
  Refresh();
}
