// Begins and ends the wounded compensation, and tells the main screen.
#include "game/features/activity/compensation/wounded_compensation_module.h"

#include <algorithm>

#include "data/config/battle.h"
#include "data/db/bookmark.h"
#include "data/db/row_time.h"
#include "data/db/user_info.h"
#include "framework/core/game_facade.h"
#include "framework/core/server_time.h"
#include "framework/ui/ui_manager.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/features/activity/compensation/parameters.h"
#include "game/features/hud/hud_item_collection_mediator.h"
#include "game/features/player/player_module.h"
#include "game/shell/scene_states.h"
#include "net/requests/pvp.h"

// Keeps one state for the event and lets the rest of the game ask about it. OnRegister derives the
// state from the user row, and after that a push (OnOffered), the answer to the start request
// (OnStarted) and the clock (Tick) move it on. Points, claimed steps and time left aren't stored
// here but read from the database at each call. Screens learn of changes through raised events and
// then come back with their questions.
REGISTER_MODULE(WoundedCompensationModule, Wake::BeforeFirstData);

namespace {

using CompensationState = WoundedCompensationModule::WoundedCompensationState;

// False also when there is no current state, since casting a null pointer gives null.
bool IsInCity() {
  return std::dynamic_pointer_cast<CityState>(GameFacade::Instance().GameStateMachine().CurrentState()) !=
         nullptr;
}

// Null while there is no user row, so callers need just one check for both cases.
std::shared_ptr<const WoundedTask> Task() {
  const auto& user = ModuleRefer::PlayerModule().UserInfo();
  return user ? user->WoundedTaskContent() : nullptr;
}

// The order of the tests matters: a task that still waits for its start counts as offered whatever
// its end_time holds. With end_time 1000 the event is going at 999 and done at 1000.
CompensationState StateAtLogin() {
  const auto task = Task();
  if (!task) return CompensationState::State_None;
  if (task->need_init == 1) return CompensationState::State_Can_Start_Login;
  if (task->end_time == 0) return CompensationState::State_None;
  return ServerTime::Now() < task->end_time ? CompensationState::State_Going : CompensationState::State_Done;
}

}  // namespace

void WoundedCompensationModule::OnRegister() {
  using Self = WoundedCompensationModule;
  Listen().EverySecond(&Self::Tick);
  Listen().On(GameFacade::Instance().GameStateMachine().OnStateChanged, [this] { OnStateChanged(); });
  Listen().Push(CanStartWoundedCompensation, &Self::OnOffered);
  Listen().Success<PvpStartWoundedTaskParameter>(&Self::OnStarted);
  Listen().Answer<PvpGainWoundedTaskRewardParameter>(&Self::OnRewardGained);
  Listen().On(DBRefer::UserInfoDatabase().OnModify, &Self::OnUserChanged);
  // Read from the row once. Later changes of the row raise a hint in OnUserChanged but don't
  // derive the state again.
  _compensationState = StateAtLogin();
}

bool WoundedCompensationModule::IsWoundedCompensationCanStart() const {
  return _compensationState == CompensationState::State_Can_Start_Login ||
         _compensationState == CompensationState::State_Can_Start;
}

// Gives 0 without a task too, and Tick takes 0 as the end of a going event.
int64_t WoundedCompensationModule::GetWoundedLeftTime() const {
  const auto task = Task();
  return task ? RowTime::Until(task->end_time) : 0;
}

int32_t WoundedCompensationModule::GetAllTaskScore() const {
  const auto& user = ModuleRefer::PlayerModule().UserInfo();
  return user ? static_cast<int32_t>(user->wounded_task_point) : 0;
}

int32_t WoundedCompensationModule::GetTaskProgress(int64_t uid, int64_t i_type) const {
  const auto task = DBRefer::WoundedTaskDatabase().FindCell(uid, i_type);
  return task ? static_cast<int32_t>(task->progress) : 0;
}

bool WoundedCompensationModule::IsActivityClaimed(int32_t step) const {
  const auto task = Task();
  return task && std::ranges::count(task->step, step) > 0;
}

// The level picks the rows and each row decides for itself. A level without rows gives false.
bool WoundedCompensationModule::HasActivityCanClaim() const {
  const int32_t level = ModuleRefer::PlayerModule().StrongholdLevel();
  return std::ranges::any_of(ConfigRefer::WoundedStepRewardConfig().GetStepByLevel(level),
                             [](const auto* step) { return step->IsActivityCanClaim(); });
}

void WoundedCompensationModule::OpenWoundedCompensationUI() {
  Open<WoundedCompensationUIMediator>();
}

void WoundedCompensationModule::Tick() {
  // Leaving State_Going makes this condition false from the next second on, so the close event is
  // raised once for each end.
  if (_compensationState == CompensationState::State_Going && GetWoundedLeftTime() == 0) {
    _compensationState = CompensationState::State_Done;
    RaiseEvent(EventConstant::ACTIVITIES_WOUNDED_COMPENSATION_CLOSE);
  }
}

/// The window waits until the player comes to the city; one who is there sees its button.
void WoundedCompensationModule::OnOffered() {
  // Set before the event is raised, so that a listener asking IsWoundedCompensationCanStart gets
  // true. Outside the city the state is all that remains of the offer, and OnStateChanged acts on
  // it later.
  _compensationState = CompensationState::State_Can_Start;
  if (IsInCity()) {
    RaiseEvent(EventConstant::ACTIVITIES_WOUNDED_COMPENSATION_OPEN);
  }
}

void WoundedCompensationModule::OnStarted() {
  _compensationState = CompensationState::State_Going;
  RaiseEvent(EventConstant::WOUNDED_COMPENSATION_HINT);
}

void WoundedCompensationModule::OnStateChanged() {
  // Runs at each change of the game state, so an arrival in the city announces an event that is
  // offered or going, and stays silent for one that is absent or over.
  if (!IsInCity() || _compensationState == CompensationState::State_None ||
      _compensationState == CompensationState::State_Done) {
    return;
  }
  RaiseEvent(EventConstant::ACTIVITIES_WOUNDED_COMPENSATION_OPEN);
  // An offer found at login gets the open event but no window. One made during play opens the
  // window at each arrival until the event starts.
  if (_compensationState == CompensationState::State_Can_Start) {
    OpenWoundedCompensationUI();
  }
}

// Registered for every answer, not just successes: the reward window closes and the hint is raised
// after a refusal too.
void WoundedCompensationModule::OnRewardGained(bool success, const BaseServiceResponse& response) {
  CloseWindow<WoundedCompensationRewardUIMediator>();
  RaiseEvent(EventConstant::WOUNDED_COMPENSATION_HINT);
  const auto* internalId = response.UserDataAs<int32_t>();
  // A refusal, a missing id or an unknown step all end in null, and then no gains are shown. The
  // test of internalId must come before it is dereferenced.
  const auto* step =
      success && internalId ? ConfigRefer::WoundedStepRewardConfig().Find(*internalId) : nullptr;
  if (step) {
    HudItemCollectionParameter gains;
    gains.AddRewards(step->ItemReward);
    gains.AddRewards(step->ResourceReward);
    Open<HudItemCollectionMediator>(std::move(gains));
  }
}

void WoundedCompensationModule::OnUserChanged(const std::shared_ptr<UserInfoDatabaseCell>& user) {
  if (user->uid == ModuleRefer::PlayerModule().Uid()) {
    RaiseEvent(EventConstant::WOUNDED_COMPENSATION_HINT);
  }
}
