// Follows the server's pushes, and chooses the window that fits the state.
#include "game/features/daily/lottery/diy_lottery_module.h"

#include "data/config/items.h"
#include "data/config/lottery.h"
#include "data/db/package.h"
#include "data/db/user_info_ext.h"
#include "framework/core/data_utils.h"
#include "framework/service/quiet_request.h"
#include "game/base/economy_events.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/base/push_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/daily/lottery/parameters.h"
#include "game/features/player/player_module.h"
#include "game/features/shop/fly_in.h"
#include "game/ui/message_boxes.h"
#include "net/requests/diy_lottery.h"
#include "util/localization/i18n.h"

// Keeps the last state that the server has told of the lottery, and hands it to the windows and
// the main screen. Pushes switch the activity state and either ask for the info or drop it;
// answers replace the info and raise LOTTERY_INFO_READY, upon which listeners read it again. A
// count of answered changes keeps a late answer to a plain query from undoing a draw, a new pool
// or a claimed reward. The window openers and the currency getters work from this one info, and
// open nothing or give an empty value without it.
REGISTER_MODULE(DiyLotteryModule, Wake::BeforeFirstData);

void DiyLotteryModule::OnRegister() {
  Listen().Success<DiyLotteryGetInfoParameter>(&DiyLotteryModule::OnInfo);
  Listen().Success<DiyLotteryConfirmParameter>(&DiyLotteryModule::OnPoolConfirmed);
  Listen().Success<DiyLotteryOpenParameter>(&DiyLotteryModule::OnDrawn);
  Listen().Answer<DiyLotteryFreeRewardParameter>(&DiyLotteryModule::OnFreeReward);
  Listen().Push(PushConstant::DIY_LOTTERY_ENBALE, &DiyLotteryModule::OnPushed);
  Listen().Event<DayChangedEvent>(&DiyLotteryModule::OnNewDay);
  Listen().Event(EventConstant::DAILY_ACTIVIEY_CHANGED, &DiyLotteryModule::OnDailyPoints);
}

void DiyLotteryModule::OnPushed(const Json& payload) {
  // A push without a status leaves state and info as they are, but the event below is still
  // raised.
  if (payload.Has("status")) {
    _diyActivityState = static_cast<DiyLotteryActivityState>(payload["status"].AsInt());
    if (_diyActivityState == DiyLotteryActivityState::DIY_GOING) {
      SendDiyLotteryGetInfo();
    } else if (_diyActivityState == DiyLotteryActivityState::DIY_CLOSE ||
               _diyActivityState == DiyLotteryActivityState::DIY_PAUSE) {
      // Without the info IsRunning is false and the window openers do nothing, whatever the dates
      // said. Whoever still holds the shared pointer keeps his payload alive.
      _diyLotteryInfo = nullptr;
    }
  }
  // Raised last, so that listeners already see the new state. Fresh info is announced separately
  // by LOTTERY_INFO_READY.
  RaiseEvent(EventConstant::LOTTERY_ENABLE_STATE_CHANGE);
}

void DiyLotteryModule::SendDiyLotteryGetInfo() {
  // The present count travels with the request; OnInfo compares it with the count at the time of
  // the answer.
  SendQuietly(DiyLotteryGetInfoParameter(), _changes);
}

/// Yesterday's points no longer earn its free currency.
void DiyLotteryModule::OnNewDay() {
  if (_diyLotteryInfo) {
    SendDiyLotteryGetInfo();
  }
}

/// Enough of today's points earn its free currency at once.
void DiyLotteryModule::OnDailyPoints() {
  const auto* group = GetDiyLotteryGroupConfigCell();
  const auto& player = ModuleRefer::PlayerModule().UserInfoExt();
  const FreeReward offers = GetFreeReward();
  const bool isEarned = group && player && player->UserDailyPoint() >= group->GetItemDailyScore;
  // With a threshold of 100, the event at 80 points asks nothing and the one at 100 asks. Once the
  // info holds a daily reward, waiting or claimed, further points ask nothing more.
  if (isEarned && !offers.IsDailyRewardAvailable() && !offers.IsDailyRewardDone()) {
    SendDiyLotteryGetInfo();
  }
}

void DiyLotteryModule::TakeInfo(std::shared_ptr<DiyLotteryInfoPayload> info) {
  // An answer without info keeps the last known state and raises nothing.
  if (info) {
    _diyLotteryInfo = std::move(info);
    RaiseEvent(EventConstant::LOTTERY_INFO_READY);
  }
}

void DiyLotteryModule::TakeChange(std::shared_ptr<DiyLotteryInfoPayload> info) {
  // Counted even if the answer brings no info, and before TakeInfo raises its event, so that a
  // query sent by a listener already carries the new count.
  ++_changes;
  TakeInfo(std::move(info));
}

/// What was asked before the last change was answered may be older than that, and would undo it.
void DiyLotteryModule::OnInfo(const BaseServiceResponse& response) {
  const auto* changesThen = response.UserDataAs<int64_t>();
  // A query leaves with count 3, a draw is answered and makes it 4, then the query's answer comes
  // back with 3: it is dropped and the state is asked for again, now with 4. An answer that
  // carries no count is taken as it is.
  if (changesThen && *changesThen != _changes) {
    SendDiyLotteryGetInfo();
    return;
  }
  TakeInfo(DataUtils::ToObject<std::shared_ptr<DiyLotteryInfoPayload>>(response.payload));
}

void DiyLotteryModule::OnPoolConfirmed(const BaseServiceResponse& response) {
  TakeChange(DataUtils::ToObject<std::shared_ptr<DiyLotteryInfoPayload>>(response.payload));
}

void DiyLotteryModule::OnDrawn(const BaseServiceResponse& response) {
  // Takes only the state; the reward in the answer is not shown from here.
  TakeChange(DataUtils::ToObject<OpenPayload>(response.payload).info);
}

void DiyLotteryModule::OnFreeReward(bool result, const BaseServiceResponse& response) {
  // Failures arrive here too. They change nothing, but the event below is raised either way, so
  // that listeners learn that the claim is over.
  if (result) {
    const auto answer = DataUtils::ToObject<OpenPayload>(response.payload);
    TakeChange(answer.info);
    FlyIn({answer.reward});
  }
  RaiseEvent(EventConstant::LOTTERY_GET_FREE_REWARD_DONE);
}

bool DiyLotteryModule::IsRunning() const {
  // The activity state starts as DIY_GOING, so before the first push it is the info and its dates
  // that decide.
  return _diyActivityState == DiyLotteryActivityState::DIY_GOING && _diyLotteryInfo &&
         _diyLotteryInfo->IsValidTime();
}

bool DiyLotteryModule::IsCreateDone() const {
  return _diyLotteryInfo && _diyLotteryInfo->main_list.size() == DiyLotteryInfoPayload::PoolSize;
}

bool DiyLotteryModule::IsRafffleDone() const {
  return _diyLotteryInfo && _diyLotteryInfo->open_list.size() == DiyLotteryInfoPayload::PoolSize;
}

std::vector<int32_t>& DiyLotteryModule::PreSelectedLotteryItemList() {
  static std::vector<int32_t> selection;
  static int64_t kvid = -1;
  const int64_t present = ModuleRefer::PlayerModule().Kvid();
  // The exchange stores the present Kvid and yields the former one, so the list is emptied at the
  // first call after a change. Callers get the list itself, and what they change in it stays for
  // the next caller.
  if (std::exchange(kvid, present) != present) {
    selection.clear();
  }
  return selection;
}

void DiyLotteryModule::EnterLotteryUI() const {
  // Nine prizes with three draws lead to the draws; after the ninth draw the way leads to a new
  // pool again. Without info the second branch is taken, which then opens nothing.
  IsCreateDone() && !IsRafffleDone() ? OpenRaffleLotteryUI() : OpenCreateLotteryUI();
}

void DiyLotteryModule::OpenCreateLotteryUI() const {
  if (_diyLotteryInfo) {
    Open<DiyLotteryCreateUIMediator>({.i_group = _diyLotteryInfo->i_group});
  }
}

void DiyLotteryModule::OpenRaffleLotteryUI() const {
  if (_diyLotteryInfo) {
    Open<DiyLotteryRaffleUIMediator>({.i_group = _diyLotteryInfo->i_group,
                                      .main_list = _diyLotteryInfo->main_list,
                                      .open_list = _diyLotteryInfo->open_list});
  }
}

void DiyLotteryModule::OpenRaffleHistoryUI() const {
  if (_diyLotteryInfo) {
    Open<DiyLotteryRecordHistoryUIMediator>(
        {.main_list = _diyLotteryInfo->main_list, .open_list = _diyLotteryInfo->open_list});
  }
}

void DiyLotteryModule::OpenDiyLotteryGetMoreUI() const {
  if (_diyLotteryInfo) {
    Open<DiyLotteryGetMoreUIMediator>(
        {.i_group = _diyLotteryInfo->i_group, .free_reward = _diyLotteryInfo->free_reward});
  }
}

void DiyLotteryModule::TellStop(int openMessageBox) const {
  // Any state but DIY_PAUSE is told as finished.
  const bool isPaused = _diyActivityState == DiyLotteryActivityState::DIY_PAUSE;
  Open<MessageBoxOneMediator>(
      {.Title = Utils::I18N("id_uppercase_notice"),
       .Content = Utils::I18N(isPaused ? "lucky_draw_paused_description" : "lucky_draw_finished_description"),
       .ButtonText = Utils::I18N("id_uppercase_confirm"),
       .CloseCallback = [openMessageBox] {
         // Runs when the message is closed, long after this method has returned, so the number of
         // the other message box is captured by value.
         UIManager& windows = UIManager::Instance();
         windows.Close(openMessageBox);
         for (const char* name :
              {UINameConstant::HelpBoxMediator, UINameConstant::DiyLotteryGetMoreUIMediator,
               UINameConstant::DiyLotteryRecordHistoryUIMediator, UINameConstant::DiyLotteryCreateUIMediator,
               UINameConstant::DiyLotteryRaffleUIMediator}) {
           windows.Close(name);
         }
       }});
}

DiyLotteryGroupConfigCell* DiyLotteryModule::GetDiyLotteryGroupConfigCell() const {
  return _diyLotteryInfo ? ConfigRefer::DiyLotteryGroupConfig().Find(_diyLotteryInfo->i_group) : nullptr;
}

int32_t DiyLotteryModule::GetCurrencyValue() const {
  const auto* group = GetDiyLotteryGroupConfigCell();
  return group ? static_cast<int32_t>(DBRefer::PackageDatabase().GetUserItemCount(group->ActivityItem)) : 0;
}

std::string DiyLotteryModule::GetCurrencyImage() const {
  const auto* group = GetDiyLotteryGroupConfigCell();
  // Either the event's row or its item's row may be missing; both cases end in an empty name.
  const ItemlistConfigCell* currency = group ? group->ActivityItem2Cell() : nullptr;
  return currency ? currency->ImageCentral : "";
}

bool DiyLotteryModule::HasGetMoreNotification() const {
  const FreeReward offers = GetFreeReward();
  // Without info the default FreeReward has 0 - 0 to claim and no daily reward, so the answer is
  // false.
  return offers.HasRemainingDiamond() || offers.IsDailyRewardAvailable();
}

FreeReward DiyLotteryModule::GetFreeReward() const {
  // Returns a copy, but its daily_reward still points to the same object as the module's info.
  return _diyLotteryInfo ? _diyLotteryInfo->free_reward : FreeReward();
}
