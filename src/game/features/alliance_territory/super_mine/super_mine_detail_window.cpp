// SuperMineDetailUIMediator: the guards and the gatherers of a mine that the player's alliance holds.
#include "data/db/kingdom_map.h"
#include "data/db/super_mine.h"
#include "framework/core/scene_contracts.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/features/alliance_territory/parameters.h"
#include "game/features/alliance_territory/sample_tile.h"
#include "game/features/alliance_territory/super_mine/super_mine_module.h"
#include "game/features/alliance_territory/super_mine/super_mine_troop_row.h"
#include "game/features/march/march_utils.h"
#include "game/ui/windows/help_box.h"
#include "util/format/second_timer.h"
#include "util/ui/ui_utils.h"

// Puts the guards and the gatherers of one mine on two tabs and keeps the figures moving between
// the server's answers. OnOpen finds the mine by its tile, starts the timer and subscribes to
// rows, marches and events. A change of the mine's row or of a march to it goes through
// OnMineChanged, which asks the server again and, on the answer, restarts the timer and redraws
// the chosen tab. ShowTime runs every frame and touches only the countdown and the resource
// figures. The handlers share _mine, which is null until a mine is found and again after OnClose.
class SuperMineDetailUIMediator : public Window<SuperMineParameter>,
                                  public IFocusable,
                                  public ISuperMineListOwner {
 public:
  using Self = SuperMineDetailUIMediator;
  enum class TabStatus { None = 0, Guard = 1, Gather = 2 };
  static void Describe(WindowDescription<Self>& window);

  engine::Vector3 ObjInScenePosition() const override { return _objInScenePosition; }
  engine::SceneObject* ObjInUI() const override { return _objInUI.Get(); }

  std::shared_ptr<SuperMineData> GetListParam() const override { return _mine; }
  void RefreshList() override;
  void Close() override { CloseSelf(); }

 private:
  static void DescribeGuards(Pane page);
  static void DescribeGatherers(Pane page);
  void OnOpen(const SuperMineParameter& given) override;
  void OnClose() override;
  void OnTabChosen(int tab);
  bool IsThisMine(const SuperMineDatabaseCell& row) const;
  /// Guards and gatherers come and go, and the mine may be lost.
  void OnMineChanged();
  void ShowAbandonTime();
  void ShowTime();
  void ShowGuardReward();
  void ShowGuards();
  void ShowGatherResources();
  void ShowGatherHeader();
  void ShowGatherers();
  void Fill(PartList& list, const SuperMineData::Slots& slots);

  Ref<engine::SceneObject> _objInUI;
  Ref<HelpButton> _help;
  Ref<engine::Text> _title;
  Ref<engine::Slider> _timeSlider;
  Ref<engine::Text> _timeText;
  Ref<engine::Text> _abandonText;
  Ref<TabPages> _tabs;
  Ref<engine::Text> _guardReward;
  Ref<engine::Text> _guardRewardSpeed;
  Ref<engine::Text> _guardCount;
  Ref<engine::Text> _guardTroops;
  Ref<PartList> _guardList;
  Ref<engine::Text> _gathered;
  Ref<engine::Text> _gatherSpeed;
  Ref<engine::Text> _remainResources;
  Ref<engine::Text> _basicSpeed;
  Ref<engine::Text> _gatherCount;
  Ref<PartList> _gatherList;
  engine::Vector3 _objInScenePosition{0};
  std::shared_ptr<SuperMineData> _mine;
  // None lasts until a tab is chosen; RefreshList and ShowTime treat it like Guard.
  TabStatus _tabStatus = TabStatus::None;
  ServerTimer _timer;  // since the server's last figures
};
REGISTER_WINDOW(SuperMineDetailUIMediator);

namespace {

/// The mine's banner on the map makes room for the window.
void ShowBanner(bool isShown) {
  RaiseEvent(EventConstant::SUPER_MINE_DETAIL_SHOW_CHANGED, isShown);
}

}  // namespace

void SuperMineDetailUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog().Title(BIND(_title, "p_dlg_title_text")).Size(960, 660).Scene("KingdomScene").Sample([] {
    const auto held = DBRefer::SuperMineDatabase().First([](const auto& row) { return row.owner_uid != 0; });
    return SuperMineParameter{
        held ? DBRefer::KingdomMapDatabase().FindCell(held->kid, held->map_x, held->map_y)
             : SampleTileOnMap(TileType::SuperMine)};
  });
  window.Header().IconButton({}, "sp_icon_help").Also(BIND(_help));
  // A marker of 2 by 2 and not content: ObjInUI hands it out as the point on the window that
  // belongs to the place in ObjInScenePosition.
  window.Column(BIND(_objInUI, "p_focus")).Size(2, 2).At(Edge::Left, {-150, 0});
  window.Bar(BIND(_timeSlider, "p_progress_bar_time")).Caption(BIND(_timeText, "p_progress_bar_time_value"));
  window.Text(BIND(_abandonText, "p_text_abandon")).Small().Centered();
  Pane tabs = window.Tabs(BIND(_tabs, "p_toggle_list"), &Self::OnTabChosen);
  // The order of the two pages is a contract: OnTabChosen takes index 0 for the guards, and OnOpen
  // selects 1 for the gatherers.
  DescribeGuards(tabs.Page("alliance_vault_defense_troops"));
  DescribeGatherers(tabs.Page("alliance_vault_gathering_troops"));
}

void SuperMineDetailUIMediator::DescribeGuards(Pane page) {
  auto [reward, troops] = page.Columns(1, 1);
  Pane gained = reward.Card();
  gained.Figure("id_rewards", BIND(_guardReward, "p_value_guard_reward"));
  gained.Figure("id_speed", BIND(_guardRewardSpeed, "p_value_guard_speed"), "sp_icon_speed");
  Pane garrison = troops.Card();
  garrison.Figure("id_members", BIND(_guardCount, "p_value_guard_count"), "sp_icon_friends");
  garrison.Figure("id_troops", BIND(_guardTroops, "p_value_guard_troops"), "sp_icon_troops");
  page.Scroll()
      .Repeat<SuperMineTroopListItem>(BIND(_guardList, "p_guard_list"))
      .Empty("alliance_vault_no_guards");
}

void SuperMineDetailUIMediator::DescribeGatherers(Pane page) {
  auto [own, all] = page.Columns(1, 1);
  Pane gained = own.Card();
  gained.Figure("id_gathered", BIND(_gathered, "p_value_gathered"));
  gained.Figure("id_gathering_speed", BIND(_gatherSpeed, "p_value_gather_speed"), "sp_icon_speed");
  gained.Figure("id_basic_speed", BIND(_basicSpeed, "p_value_basic_speed"), "sp_icon_speed");
  Pane gatherers = all.Card();
  gatherers.Figure("id_members", BIND(_gatherCount, "p_text_gather_header"), "sp_icon_friends");
  gatherers.Figure("alliance_vault_all_gathered", BIND(_remainResources, "p_value_remain_resources"));
  page.Scroll()
      .Repeat<SuperMineTroopListItem>(BIND(_gatherList, "p_gather_list"))
      .Empty("alliance_vault_no_gatherers");
}

void SuperMineDetailUIMediator::OnOpen(const SuperMineParameter& given) {
  _mine = given.tile ? ModuleRefer::SuperMineModule().GetMineData(*given.tile) : nullptr;
  // Leaves before anything is subscribed or the banner is hidden, so OnClose finds _mine null and
  // has nothing to undo.
  if (!_mine) return CloseSelf();
  _objInScenePosition =
      MarchUtils::CenterOfThing(given.tile->Location(), TileType::SuperMine, given.tile->resource_id);
  _help->SetHelpId("help_super_mine");
  _title->SetText(_mine->GetDisplayFullName());
  // SuperMineModule::ShowInfo opens the window from the callback of GetInfo, so counting starts
  // close to the moment the figures came.
  _timer.Start();
  // Drawn once and not in ShowTime: this clock stands still while an alliance holds the mine, and
  // OnMineChanged closes the window when the player's alliance no longer does.
  ShowAbandonTime();
  ShowTime();
  // A player who gathers here lands on the gatherers' tab; with every other status he starts with
  // the guards.
  const bool gathers = _mine->myStatus() == SuperMineTroopSlotStatus::MineGather;
  _tabs->Select(gathers ? 1 : 0);
  Listen().Event(EventConstant::SUPER_MINE_MYSTATUS_CHANGED, &Self::RefreshList);
  // Redraws only the texts, whichever tab is chosen; the rows of the list stay as they are.
  Listen().Event(EventConstant::SUPER_MINE_GATHER_TROOPS_CHANGED, [this] {
    ShowGatherHeader();
    ShowGatherResources();
  });
  Listen().On(DBRefer::SuperMineDatabase().OnModify, [this](const auto& row) {
    // The event reports changes of other mines' rows too, hence the comparison by place.
    if (IsThisMine(*row)) OnMineChanged();
  });
  Listen().On(DBRefer::SuperMineDatabase().OnDelete, [this](const auto& row) {
    if (IsThisMine(*row)) CloseSelf();
  });
  // More of a player's troops join his march there, and a fight costs some of them.
  Listen().On(DBRefer::MarchDatabase().OnModify, [this](const auto& march) {
    const Coordinate place(static_cast<int32_t>(_mine->k()), _mine->x(), _mine->y());
    // Only the target counts, not the state of the march, so one that is still on its way here
    // leads to a new request as well.
    if (march->endLocation == place) OnMineChanged();
  });
  Listen().EveryFrame(&Self::ShowTime);
  ShowBanner(false);
}

void SuperMineDetailUIMediator::OnClose() {
  // Brings the banner back only if OnOpen got as far as hiding it.
  if (_mine) ShowBanner(true);
  // Tells an answer that arrives after closing that there is nothing left to draw; the callback in
  // OnMineChanged tests for it.
  _mine = nullptr;
}

// False for every row once the window is closed. The place identifies a mine, since the row object
// handed to the event need not be the one the mine was made from.
bool SuperMineDetailUIMediator::IsThisMine(const SuperMineDatabaseCell& row) const {
  return _mine && row.kid == _mine->k() && row.map_x == _mine->x() && row.map_y == _mine->y();
}

void SuperMineDetailUIMediator::OnMineChanged() {
  // Any other status ends the window, also when the mine has fallen to nobody or back to monsters.
  if (_mine->status() != SuperMineStatus::AllianceOccupy) return CloseSelf();
  _mine->GetInfoForWindow(Weakly(this, [this] {
    if (!_mine) return;  // the window was closed meanwhile
    // Must come before the redraw. The new figure already holds what was earned since the last
    // one: after 60 seconds at 2 a second that is 120, which ShowGuardReward would add a second
    // time if the timer ran on.
    _timer.Start();
    RefreshList();
  }));
}

void SuperMineDetailUIMediator::OnTabChosen(int tab) {
  _tabStatus = tab == 0 ? TabStatus::Guard : TabStatus::Gather;
  RefreshList();
}

void SuperMineDetailUIMediator::RefreshList() {
  _tabStatus == TabStatus::Gather ? ShowGatherers() : ShowGuards();
}

void SuperMineDetailUIMediator::ShowAbandonTime() {
  const SuperMineModule& mines = ModuleRefer::SuperMineModule();
  _abandonText->SetText(_mine->IsGathering() ? mines.GetAbandonPuaseTimeDisplayText(*_mine)
                                             : mines.GetAbandonRemainTimeDisplayText(*_mine));
}

// Runs every frame, so it leaves the lists alone; ShowGuards and ShowGatherers fill those when
// something has changed.
void SuperMineDetailUIMediator::ShowTime() {
  _timeSlider->SetValue(_mine->gatherRemainTimeProgress());
  _timeText->SetText(ModuleRefer::SuperMineModule().GetGatherRemainTimeDisplayText(*_mine));
  _tabStatus == TabStatus::Gather ? ShowGatherResources() : ShowGuardReward();
}

void SuperMineDetailUIMediator::ShowGuardReward() {
  const auto most = static_cast<int64_t>(_mine->guardRewardMax());
  // Estimates what the guards earned since the last answer. The product is cut to a whole number,
  // not the speed, so slow rates count too: 0.5 a second gives 30 after 61 seconds.
  const auto since = static_cast<int64_t>(static_cast<double>(_timer.duration()) * _mine->guardRewardSpeed());
  // The estimate stops at what the guards can carry. With 500 gained, 30 estimated and a maximum
  // of 520 it shows 520, however long the server isn't asked. Without any carrying capacity it
  // shows 0.
  _guardReward->SetText(
      UIUtils::GetStandardDisplayText(std::min(most, _mine->guardRewardGained() + since), most));
}

void SuperMineDetailUIMediator::ShowGuards() {
  ShowGuardReward();
  // The hourly speed is cut to a whole number, not the speed in a second: 0.5 reads as 1800 and
  // would otherwise become 0.
  _guardRewardSpeed->SetText(
      UIUtils::GetSpeedDisplayText(static_cast<int64_t>(_mine->guardRewardSpeedPerHour())));
  _guardCount->SetText(UIUtils::GetSimpleDisplayText(_mine->guardQueueCount(), _mine->guardQueueMax()));
  _guardTroops->SetText(UIUtils::GetStandardDisplayText(_mine->guardTroopsCount(), _mine->guardTroopsMax()));
  Fill(*_guardList, _mine->guardQueue());
}

// The first figure is the player's own and is 0 while he doesn't gather; the second is that of all
// gatherers together.
void SuperMineDetailUIMediator::ShowGatherResources() {
  _gathered->SetText(AmountFormat::Shortest(_mine->gatherRewardGained()));
  _remainResources->SetText(AmountFormat::Shortest(_mine->totalGatherResources()));
}

void SuperMineDetailUIMediator::ShowGatherHeader() {
  const std::string count = UIUtils::GetSimpleDisplayText(_mine->gatherQueueCount(), _mine->gatherQueueMax());
  // Full means that the count has reached or passed the maximum, so 5 of 5 turns red, and so does
  // 0 of 0.
  _gatherCount->SetText(_mine->IsGatherQueueFull()
                            ? UIUtils::Colorful(count + " " + Utils::I18N("id_full"), engine::Color(1, 0, 0))
                            : count);
}

void SuperMineDetailUIMediator::ShowGatherers() {
  ShowGatherHeader();
  ShowGatherResources();
  _gatherSpeed->SetText(
      UIUtils::GetSpeedDisplayText(static_cast<int64_t>(_mine->gatherRewardSpeedPerHour())));
  // Already a whole number for an hour, so it needs no conversion like the player's own speed
  // above.
  _basicSpeed->SetText(UIUtils::GetSpeedDisplayText(_mine->basicGatherSpeed()));
  Fill(*_gatherList, _mine->gatherQueue());
}

void SuperMineDetailUIMediator::Fill(PartList& list, const SuperMineData::Slots& slots) {
  SuperMineTroopListItem::Refill(list, [&] {
    // The list is built anew from the slots each time; without clearing, every refresh would
    // append the same players again.
    list.Clear();
    for (const auto& slot : slots) {
      auto& row = list.Add<SuperMineTroopListItem>();
      // The owner comes before the slot, so that the mine behind GetListParam is within reach when
      // Feed runs.
      row.SetOwner(this);
      row.Feed(slot);
    }
  });
}
