// DailyActivityUIMediator: today's points with the chests that they open, and the tasks that earn them.
#include "data/config/daily_reward.h"
#include "data/db/user_info_ext.h"
#include "framework/service/successor_request.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/features/activity/center/activity_progress_bar.h"
#include "game/features/daily/go_back.h"
#include "game/features/daily/tasks/chest_slot.h"
#include "game/features/daily/tasks/daily_activity_module.h"
#include "game/features/daily/tasks/parameters.h"
#include "game/features/daily/tasks/task_cell.h"
#include "game/features/player/player_module.h"
#include "net/requests/daily_reward.h"

// Lays the daily chests out along the shared activity bar, with DailyActivityChestSlot as the slot
// for a step.
class DailyProgressBar : public ActivityProgressBar {
 public:
  using Self = DailyProgressBar;
  // The window passes the same value to Feed, so the laid-out bar and the fed data agree on the
  // width.
  static constexpr int32_t Width = 1070;
  static void Describe(WindowDescription<Self>& part) { DescribeWith<DailyActivityChestSlot>(part, Width); }
};

REGISTER_PART(DailyProgressBar);

// The task list comes from the config tables and is there at once, while the time and the points
// stay hidden until the server has named the next refresh. The answer to the list request and the
// change event both end in Refresh.
class DailyActivityUIMediator : public Window<> {
 public:
  using Self = DailyActivityUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void FillTasks();
  void OnListLoaded(const BaseServiceResponse& response);
  void Refresh();
  void ShowTimeLeft();
  void TryGoBack() { GoBack(*this); }

  Ref<engine::Button> _closeButton;
  Ref<engine::SceneObject> _timeRow;
  Ref<engine::Text> _refreshTimeValue;
  Ref<DailyProgressBar> _progress;
  Ref<TableView> _tableView;

  int64_t _refreshTime = 0;  // 0 before the server's first answer
  SuccessorRequest _nextDay;
};

REGISTER_WINDOW(DailyActivityUIMediator);

void DailyActivityUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_daily_rewards");
  window.CloseButton(BIND(_closeButton, "p_comp_btn_close_full_screen"), &Self::TryGoBack);
  Pane time = window.Header().Row(BIND(_timeRow, "p_time")).Size(250, 40).Hidden();
  time.Text("id_refreshes_in");
  time.Text(BIND(_refreshTimeValue, "p_value_refresh_time")).Bold();
  window.Card().Centered().Part(BIND(_progress, "p_progress_bar")).Hidden();
  window.List<DailyActivityItemCell>(BIND(_tableView, "p_item_table"), 3);
}

void DailyActivityUIMediator::OnOpen() {
  const auto chests = ConfigRefer::DailyRewardConfig().All([](const auto&) { return true; });
  _progress->Feed(
      ActivityProgressBarData{.ScoreStep = {chests.begin(), chests.end()}, .Width = DailyProgressBar::Width});
  FillTasks();
  Listen().EverySecond(&Self::ShowTimeLeft);
  // The handler is in place before the request below goes out. It also takes the answers to the
  // requests that ShowTimeLeft sends later.
  Listen().Success<DailyRewardGetListParameter>(&Self::OnListLoaded);
  Listen().Event(EventConstant::DAILY_ACTIVIEY_CHANGED, &Self::Refresh);
  ModuleRefer::DailyActivityModule().LoadDailyRewardGetList();
}

/// Those that are under way come first, then the finished ones.
void DailyActivityUIMediator::FillTasks() {
  auto tasks = ConfigRefer::DailyRewardTypeConfig().All([](const auto&) { return true; });
  // The state is negated so that higher values come first, while priority rises as usual: state 2
  // with priority 5 gives (-2, 5) and precedes state 1 with priority 1, which gives (-1, 1). Equal
  // pairs keep their table order.
  std::ranges::stable_sort(tasks, {}, [](const DailyRewardTypeConfigCell* task) {
    return std::pair(-task->GetTaskStateValue(), task->Priority);
  });
  _tableView->SetItems(std::vector<const IActivityItemCell*>(tasks.begin(), tasks.end()));
}

void DailyActivityUIMediator::OnListLoaded(const BaseServiceResponse& response) {
  _refreshTime = response.payload["refresh_time"].AsLong();
  Refresh();
}

void DailyActivityUIMediator::Refresh() {
  // The change event can arrive before the first answer; without a refresh time the rows stay
  // hidden.
  if (_refreshTime == 0) {
    return;
  }
  const auto& player = ModuleRefer::PlayerModule().UserInfoExt();
  SetVisible(_timeRow, true);
  SetVisible(_progress, true);
  ShowTimeLeft();
  _progress->SetCurPoint(player ? player->UserDailyPoint() : 0);
  FillTasks();
}

void DailyActivityUIMediator::ShowTimeLeft() {
  // This runs every second, even past the refresh time while the new list is awaited. With a
  // refresh at 1000 and the clock at 1003, left is -3 and the text is made from 0.
  const int64_t left = _refreshTime - ServerTime::Now();
  _refreshTimeValue->SetText(Utils::FormatSimpleTime(std::max<int64_t>(0, left)));
  // The answer comes back through OnListLoaded, which sets the next refresh time and redraws the
  // window.
  if (_nextDay.IsDue(_refreshTime)) {
    SendQuietly(DailyRewardGetListParameter());
  }
}
