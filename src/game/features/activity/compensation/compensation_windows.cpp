// The wounded compensation: what it is about and the buffs that it has brought, and its tasks with their
// rewards.
#include "data/config/battle.h"
#include "data/config/benefits.h"
#include "data/config/game_configs.h"
#include "data/db/bookmark.h"
#include "data/db/user_info.h"
#include "framework/service/quiet_request.h"
#include "game/base/event_constant.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_refer.h"
#include "game/features/activity/center/activity_progress_bar.h"
#include "game/features/activity/compensation/parameters.h"
#include "game/features/activity/compensation/wounded_compensation_module.h"
#include "game/features/daily/tasks/task_cell.h"
#include "game/features/guidance/quests/temporary_buff_constant.h"
#include "game/features/guidance/quests/timer_buff_slot.h"
#include "game/features/player/player_module.h"
#include "net/requests/pvp.h"

// The first of the two windows: it begins the compensation if that is still to be done, and lists
// the running buffs. Its badge says that the window with the tasks has something to claim.
class WoundedCompensationUIMediator : public Window<> {
 public:
  using Self = WoundedCompensationUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void OnShow() override;
  void OnUnCover() override { OnShow(); }  // the tasks may have brought buffs
  void Tick();
  void OnGoToClick() { Open<WoundedCompensationActivityUIMediator>(); }

  Ref<TableView> _tableView;
  Ref<engine::SceneObject> _notifyObj;
};

// Shows the score bar and the tasks. A claim takes a detour: a tap on a chest opens the reward
// window, whose button calls OnClaim here, and this window sends the request. The changed data
// then comes back through the listeners to Refresh.
class WoundedCompensationActivityUIMediator : public Window<> {
 public:
  using Self = WoundedCompensationActivityUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void Refresh();
  void ShowTime();
  void OnChestClick(const IActivityProgressItem& step);
  void OnClaim(const IActivityProgressItem& step);

  Ref<engine::Text> _refreshTimeValue;
  Ref<ActivityProgressBar> _progressBar;
  Ref<TableView> _tableView;
};

REGISTER_WINDOW(WoundedCompensationUIMediator);
REGISTER_WINDOW(WoundedCompensationActivityUIMediator);

namespace {

/// The buffs from this event that still run, in the order that the constant gives.
std::vector<std::shared_ptr<UserTimerBuffDatabaseCell>> RunningBuffs() {
  // The constant is a list with commas, in which only the part of an entry before '|' names a
  // buff: "a|1,b|2" gives a, then b. An entry without '|' is taken whole, and a missing constant
  // gives an empty list.
  const auto* order = ConfigRefer::GameConfigsConfig().Find(GameConfigNameConstant::WOUNDED_BUFF);
  std::vector<std::shared_ptr<UserTimerBuffDatabaseCell>> buffs;
  std::istringstream entries(order ? order->Value : "");
  for (std::string entry; std::getline(entries, entry, ',');) {
    // Null for a name that the table doesn't have; the filter below then lets no row through, and
    // the entry is passed over.
    const auto* buff = ConfigRefer::BuffConfig().Find(entry.substr(0, entry.find('|')));
    const int64_t uid = ModuleRefer::PlayerModule().Uid();
    // A row must belong to this player, carry this buff, stem from the wounded reward and have
    // time left. The last filter compares pointers and leaves out a row that is already in the
    // list, as when the constant names a buff twice.
    std::ranges::copy_if(
        DBRefer::UserTimerBuffDatabase().All([buff, uid](const UserTimerBuffDatabaseCell& row) {
          return buff && row.uid == uid && row.i_buff == buff->InternalId &&
                 row.buff_trace == TemporaryBuffConstant::WOUNDED_REWARD && row.LeftTime() > 0;
        }),
        std::back_inserter(buffs), [&buffs](const auto& row) { return std::ranges::count(buffs, row) == 0; });
  }
  return buffs;
}

}  // namespace

void WoundedCompensationUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog("resistance_task_damage_recovery_title").Size(860, 620);
  Pane card = window.CardRow();
  card.Image("sp_icon_compensation").Size(120, 120);
  card.Paragraph("resistance_task_damage_recovery_description").Name("p_text_task");
  window.Text("resistance_task_damage_recovery_buff_tip").Name("p_text_discription").Bold();
  window.List<TimerQuestBuffSlot>(BIND(_tableView, "p_buff_table"))
      .Empty("resistance_task_damage_recovery_no_buffs");
  window.Foot()
      .Button("resistance_task_damage_recovery_tasks_button", &Self::OnGoToClick)
      .Name("p_btn_goto")
      .Badge(BIND(_notifyObj, "p_notification"));
}

void WoundedCompensationUIMediator::OnOpen() {
  // Opening this window is what asks the server to begin. Once the compensation has begun, opening
  // it again sends nothing.
  if (ModuleRefer::WoundedCompensationModule().IsWoundedCompensationCanStart()) {
    SendQuietly(PvpStartWoundedTaskParameter());
  }
  Listen().EverySecond(&Self::Tick);
  // The window must not outlive the compensation, so it closes itself when that ends.
  Listen().Event(EventConstant::ACTIVITIES_WOUNDED_COMPENSATION_CLOSE, &Self::CloseSelf);
}

// Runs again when a window above this one is closed, so buffs and rewards claimed there show up in
// the list and the badge.
void WoundedCompensationUIMediator::OnShow() {
  _tableView->SetItems(RunningBuffs());
  SetVisible(_notifyObj, ModuleRefer::WoundedCompensationModule().HasActivityCanClaim());
}

void WoundedCompensationUIMediator::Tick() {
  for (int index = 0; index < _tableView->GetDataCount(); ++index) {
    // A row may have no cell at the moment, so null is skipped.
    if (auto* slot = _tableView->GetCell<TimerQuestBuffSlot>(index)) {
      slot->OnTick();
    }
  }
}

void WoundedCompensationActivityUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog("resistance_task_damage_recovery_title").Size(1100, 680);
  Pane time = window.Row();
  time.Space();
  time.Text("id_time_remaining").Name("p_text_refresh_time").Fit();
  time.Text(BIND(_refreshTimeValue, "p_value_refresh_time")).Bold().Fit();
  time.Space();
  window.Part(BIND(_progressBar, "p_progress_bar_daily_activity"));
  window.List<DailyActivityItemCell>(BIND(_tableView, "p_item_table"), 2);
}

// The listeners come before the request, so its answer can't be missed. Until then the window
// shows what the local tables hold.
void WoundedCompensationActivityUIMediator::OnOpen() {
  Listen().Answer<PvpGetWoundedTaskParameter>(&Self::Refresh);
  // The score, the level and the task states may each change while the window is open; a change in
  // either table rebuilds the bar and the list.
  Listen().On(DBRefer::UserInfoDatabase().OnChanged, &Self::Refresh);
  Listen().On(DBRefer::WoundedTaskDatabase().OnChanged, &Self::Refresh);
  Listen().EverySecond(&Self::ShowTime);
  Listen().Event(EventConstant::ACTIVITIES_WOUNDED_COMPENSATION_CLOSE, &Self::CloseSelf);
  Refresh();
  // Without this call the time would stay blank until the first tick.
  ShowTime();
  SendRequest(PvpGetWoundedTaskParameter(), Lockable::Screen());
}

/// Tasks under way come first, then those that are done, then locked ones.
void WoundedCompensationActivityUIMediator::Refresh() {
  // The steps of the bar depend on the level of the stronghold, so they are looked up again on
  // each refresh.
  const int32_t level = ModuleRefer::PlayerModule().StrongholdLevel();
  const auto steps = ConfigRefer::WoundedStepRewardConfig().GetStepByLevel(level);
  _progressBar->Feed(ActivityProgressBarData{.OnCellClick = To<&Self::OnChestClick>(this),
                                             .ScoreStep = {steps.begin(), steps.end()}});
  // Set after Feed, which gives the bar the steps that the points are measured against.
  _progressBar->SetCurPoint(ModuleRefer::WoundedCompensationModule().GetAllTaskScore());
  std::vector<const WoundedTaskConfigCell*> tasks;
  std::ranges::copy(ConfigRefer::WoundedTaskConfig().Rows(), std::back_inserter(tasks));
  // Sorts by the state value, highest first through the minus sign, and then by Priority, lowest
  // first. A task with state 2 and priority 5 gives (-2, 5) and so stands before one with state 1
  // and priority 1, which gives (-1, 1). Equal pairs keep the order of the table.
  std::ranges::stable_sort(
      tasks, {}, [](const auto* task) { return std::pair(-task->GetTaskStateValue(), task->Priority); });
  // The list takes the general item type, so the pointers are copied into a vector of the base
  // class; the rows themselves stay in the config.
  _tableView->SetItems(std::vector<const IActivityItemCell*>(tasks.begin(), tasks.end()));
}

void WoundedCompensationActivityUIMediator::ShowTime() {
  _refreshTimeValue->SetText(
      Utils::FormatSimpleTime(ModuleRefer::WoundedCompensationModule().GetWoundedLeftTime()));
}

// The reward window gets a pointer to the step, not a copy, so the step must live as long as that
// window does. The callback brings the claim back to this window.
void WoundedCompensationActivityUIMediator::OnChestClick(const IActivityProgressItem& step) {
  Open<WoundedCompensationRewardUIMediator>(
      {.activityCell = &step, .onCliamClick = To<&Self::OnClaim>(this)});
}

void WoundedCompensationActivityUIMediator::OnClaim(const IActivityProgressItem& step) {
  // The bar and the reward window know only the general step; the cast gets back the row with its
  // Step number, which the request needs. A step of another kind sends nothing.
  if (const auto* row = dynamic_cast<const WoundedStepRewardConfigCell*>(&step)) {
    SendRequest(PvpGainWoundedTaskRewardParameter(row->Step), Lockable::Screen(), row->InternalId);
  }
}
