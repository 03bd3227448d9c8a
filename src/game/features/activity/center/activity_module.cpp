// Takes the server's list of timed events.
#include "game/features/activity/center/activity_module.h"

#include <algorithm>

#include "framework/core/data_utils.h"
#include "framework/service/service_manager.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/features/player/player_module.h"
#include "net/requests/activity.h"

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
  ServiceManager::Instance().AddResponseCallback(ActivityGetListParameter::SERVICE_EVENT_NAME,
                                                 To<&ActivityModule::OnActivityGetListCallback>(this));
}

void ActivityModule::OnRemove() {
  ServiceManager::Instance().RemoveResponseCallback(ActivityGetListParameter::SERVICE_EVENT_NAME,
                                                    To<&ActivityModule::OnActivityGetListCallback>(this));
}

void ActivityModule::LoadActivityList(bool send) {
  if (ModuleRefer::PlayerModule().Uid() == 0 || std::exchange(isLoadingActivityList, true)) {
    return;
  }
  if (send) {
    ServiceManager::Instance().Send(std::make_shared<ActivityGetListParameter>());
  }
}

std::shared_ptr<ActivityData> ActivityModule::GetActivity(std::string_view name) const {
  const auto found =
      std::ranges::find_if(activityList, [name](const auto& event) { return event->event_name == name; });
  return found == activityList.end() ? nullptr : *found;
}

void ActivityModule::OnActivityGetListCallback(bool ret, const BaseServiceResponse& response) {
  isLoadingActivityList = false;
  if (!ret) {
    return;
  }
  activityList = response.payload.IsNull() ? List() : DataUtils::ToObject<List>(response.payload);
  std::erase(activityList, nullptr);
  if (activityList.empty()) {
    return;
  }
  std::ranges::stable_sort(activityList, {}, [](const auto& activity) { return activity->priority; });
  EventManager::Instance().TriggerEvent(GenericEvent(EventConstant::ACTIVITY_LIST_UPDATE));
}
