// ActivityModule: the timed events that the server announces for the player.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "framework/core/module_manager.h"
#include "framework/service/service_response.h"

struct ActivityData {
  int32_t start_time = 0;  // server seconds
  int32_t end_time = 0;
  std::string event_name;  // one of ActivityConstant
  int32_t i_activity_group = 0;
  Json data;  // what the event's own module reads
  int32_t priority = 0;

  void ReadJson(const Json& token);
};

class ActivityModule : public BaseModule {
 public:
  using List = std::vector<std::shared_ptr<ActivityData>>;

  void OnRegister() override;
  void OnRemove() override;

  /// Asks for the list; without `send` it only notes that one is on its way.
  void LoadActivityList(bool send);
  /// By priority, the smallest first.
  const List& ActivityList() const { return activityList; }
  /// The first event of that name; null when there is none.
  std::shared_ptr<ActivityData> GetActivity(std::string_view name) const;

 private:
  void OnActivityGetListCallback(bool ret, const BaseServiceResponse& response);

  List activityList;
  bool isLoadingActivityList = false;
};
