// Takes the server's list of timed events and adds those that show in other data.
#include "game/features/activity/center/activity_module.h"

#include <algorithm>
#include <limits>

#include "data/config/activity.h"
#include "data/db/trade.h"
#include "framework/core/data_utils.h"
#include "framework/service/send_request.h"
#include "game/base/activity_constant.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/base/push_constant.h"
#include "game/features/activity/gold_event/gold_event_module.h"
#include "game/features/activity/mini_wonder/mini_wonder_module.h"
#include "game/features/activity/rebels/rebel_module.h"
#include "game/features/alliance_territory/portal/alliance_portal_module.h"
#include "game/features/economy/donation/resistance_donation_module.h"
#include "game/features/player/player_module.h"
#include "game/features/throne/wonders/wonder_module.h"
#include "net/requests/activity.h"

// SetList ends by raising ACTIVITY_LIST_UPDATE, so the calendar redraws both after an answer and
// when Tick finds that the derived events have changed.
REGISTER_MODULE(ActivityModule);

void ActivityData::ReadJson(const Json& token) {
  start_time = token["start_time"].AsInt();
  end_time = token["end_time"].AsInt();
  event_name = token["event_name"].AsText();
  i_activity_group = token["i_activity_group"].AsInt();
  data = token["data"];
  priority = token["priority"].AsInt();
}

void ActivityModule::OnRegister() {
  Listen().Answer<ActivityGetListParameter>(&ActivityModule::OnActivityGetListCallback);
  Listen().EverySecond(&ActivityModule::Tick);
  // The rebels' event is each alliance's own.
  Listen().Event(EventConstant::JOIN_ALLIANCE, &ActivityModule::ReloadActivityList);
  Listen().Event(EventConstant::LEAVE_ALLIANCE, &ActivityModule::ReloadActivityList);
  // While nothing is loading, the flag stays false and this handler sends no request of its own.
  // During a request it makes the callback ask once more.
  Listen().Push(PushConstant::ACTIVITY_REBEL_START, [this] { _isOutdated = isLoadingActivityList; });
}

void ActivityModule::LoadActivityList(bool send) {
  // The loading flag goes up even without `send`. Later calls then send nothing until an answer
  // passes through OnActivityGetListCallback and clears it.
  if (BeginLoading() && send) {
    SendRequest(ActivityGetListParameter());
  }
}

void ActivityModule::ReloadActivityList() {
  // This must come before the load, which raises isLoadingActivityList itself. Read afterwards,
  // the flag would mark the fresh request as outdated too and cause a needless second one.
  _isOutdated = isLoadingActivityList;
  LoadActivityList(true);
}

bool ActivityModule::BeginLoading() {
  // The Uid test comes first so that a call without a player leaves the flag down; raised with
  // nothing sent, it would block later requests. The exchange returns the old value, so only the
  // first caller gets true.
  return ModuleRefer::PlayerModule().Uid() != 0 && !std::exchange(isLoadingActivityList, true);
}

void ActivityModule::ReloadAfter(int64_t endTime) {
  // BeginLoading comes second because it raises the loading flag, which must not happen for a time
  // that isn't due.
  if (_successors.IsDue(endTime) && BeginLoading()) {
    SendQuietly(ActivityGetListParameter());
  }
}

std::shared_ptr<ActivityData> ActivityModule::GetActivity(std::string_view event_name) const {
  const auto found = std::ranges::find(activityList, event_name, &ActivityData::event_name);
  return found == activityList.end() ? nullptr : *found;
}

bool ActivityModule::IsSuppportedActivity(std::string_view eventName) {
  using namespace ActivityConstant;
  return std::ranges::count(std::array<std::string_view, 6>{ACTIVITY_GOLD_EVENT, ACTIVITY_MINI_WONDER,
                                                            ACTIVITY_REBEL_EVENT, ACTIVITY_WONDER_MONSTER,
                                                            ACTIVITY_WONDER_PVE, ACTIVITY_WONDER_PVP},
                            eventName) > 0;
}

int32_t ActivityModule::GetActivityPriority(const std::string& event_name) {
  const auto* row = ConfigRefer::ActivityPriorityConfig().Find(event_name);
  return row ? row->Priority : std::numeric_limits<int32_t>::max();
}

void ActivityModule::OnActivityGetListCallback(bool ret, const BaseServiceResponse& response) {
  // Cleared before the reload below, which would otherwise find a request still under way and send
  // none.
  isLoadingActivityList = false;
  // An outdated answer leads to one more request, and the exchange lets that one's answer count.
  // Once a list has been taken, the old answer is dropped. Before the first list (_listedAt is 0)
  // it is used all the same, so that there is something to show meanwhile.
  if (std::exchange(_isOutdated, false)) {
    LoadActivityList(true);
    if (_listedAt > 0) {
      return;
    }
  }
  // A failed answer leaves the previous list and _listedAt as they were.
  if (!ret) {
    return;
  }
  // A null payload counts as an empty list, which still replaces the server's earlier events.
  List list = response.payload.IsNull() ? List() : DataUtils::ToObject<List>(response.payload);
  // HandOver and the sort in SetList dereference every entry, so null ones have to go first.
  std::erase(list, nullptr);
  // The modules get their data before SetList raises the update event, so its listeners find them
  // already up to date.
  std::ranges::for_each(list, &HandOver);
  _listedAt = ServerTime::Now();
  SetList(std::move(list), LocalActivities());
  CheckActivityRedPoint();
}

void ActivityModule::SetList(List fromServer, std::vector<std::string> local) {
  for (const std::string& name : local) {
    // The reference holds only until the next emplace_back, which may move the vector's storage.
    // Start and end stay 0, so a derived event has no time bounds.
    const auto& added = fromServer.emplace_back(std::make_shared<ActivityData>());
    added->event_name = name;
    added->priority = GetActivityPriority(name);
    added->isLocal = true;
  }
  // The sort is stable: at equal priority the server's order stays, with newly derived events
  // after the server's.
  std::ranges::stable_sort(fromServer, {}, [](const auto& activity) { return activity->priority; });
  // Both members are set before the event is raised, since listeners read the list at once and
  // Tick compares against _local.
  activityList = std::move(fromServer);
  _local = std::move(local);
  RaiseEvent(EventConstant::ACTIVITY_LIST_UPDATE);
}

/// The list is as old as the last start or end in it.
void ActivityModule::Tick() {
  CheckActivityRedPoint();
  // A copy of the pointers keeps the loop valid even if activityList is replaced while it runs.
  const List listed = activityList;
  for (const auto& activity : listed) {
    for (const int64_t time : {activity->start_time, activity->end_time}) {
      // Only times that had not passed when the list came can make it stale. For a list taken at
      // 1000 with an event from 900 to 1500, the 900 is skipped and the 1500 goes to ReloadAfter.
      // The zero times of derived events are skipped too.
      if (_listedAt <= time) ReloadAfter(time);
    }
  }
  // Nothing is derived before the first answer. LocalActivities adds names in a fixed order, so
  // comparing the vectors shows a real change.
  if (std::vector<std::string> local = LocalActivities(); _listedAt > 0 && local != _local) {
    List fromServer = activityList;
    // SetList adds all the derived events anew, so the old ones must go or they would stand in the
    // list twice.
    std::erase_if(fromServer, [](const auto& activity) { return activity->isLocal; });
    SetList(std::move(fromServer), std::move(local));
  }
}

void ActivityModule::HandOver(const std::shared_ptr<ActivityData>& activity) {
  if (activity->event_name == ActivityConstant::ACTIVITY_GOLD_EVENT) {
    if (ServerTime::Now() < activity->start_time) {
      return;  // the next one is announced while this one runs
    }
    ModuleRefer::GoldEventModule().SetGoldEventData(
        DataUtils::ToObject<std::shared_ptr<GoldEventData>>(activity->data));
  } else if (activity->event_name == ActivityConstant::ACTIVITY_MINI_WONDER) {
    ModuleRefer::MiniWonderModule().SetActivity(activity);
  } else if (activity->event_name == ActivityConstant::ACTIVITY_REBEL_EVENT) {
    ModuleRefer::RebelModule().LoadRebelActivityData(activity);
  }
}

std::vector<std::string> ActivityModule::LocalActivities() {
  std::vector<std::string> names;
  const auto addIf = [&names](bool isRunning, const char* name) {
    if (isRunning) names.emplace_back(name);
  };
  const WonderModule& throne = ModuleRefer::WonderModule();
  addIf(DBRefer::TradeDatabase().LockedTradePostAmount() > 0, ActivityConstant::ACTIVITY_TRADE_POST);
  addIf(ModuleRefer::AlliancePortalModule().IsAlliancePortalBuildComplete(),
        ActivityConstant::ACTIVITY_ALLIANCE_BOSS);
  addIf(throne.IsKingdomEvent(), ActivityConstant::ACTIVITY_WONDER_MONSTER);
  addIf(throne.IsKingdomPVEEvent(), ActivityConstant::ACTIVITY_WONDER_PVE);
  addIf(throne.IsKingdomPVPEvent(), ActivityConstant::ACTIVITY_WONDER_PVP);
  addIf(ModuleRefer::ResistanceDonationModule().IsActivityEnable(),
        ActivityConstant::ACTIVITY_RESISTANCE_DONATION);
  return names;
}

void ActivityModule::CheckActivityRedPoint() const {
  if (GetActivity(ActivityConstant::ACTIVITY_GOLD_EVENT)) {
    ModuleRefer::GoldEventModule().CheckGoldEventRedPoint();
  }
}
