// ActivityModule: the timed events that are going on, those of the server and those that the client derives.
// It asks anew at each start or end, and raises ACTIVITY_LIST_UPDATE whenever the list has changed.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "framework/core/module_manager.h"
#include "framework/service/service_response.h"
#include "framework/service/successor_request.h"

struct ActivityData {
  int32_t start_time = 0;  // server seconds; 0 has no bound
  int32_t end_time = 0;
  std::string event_name;  // one of ActivityConstant
  int32_t i_activity_group = 0;
  Json data;  // what the event's own module reads
  int32_t priority = 0;
  bool isLocal = false;  // added by the client

  void ReadJson(const Json& token);
};

class ActivityModule : public BaseModule {
 public:
  using List = std::vector<std::shared_ptr<ActivityData>>;

  void OnRegister() override;

  /// Asks for the list; without `send` it only notes that one is on its way.
  void LoadActivityList(bool send);
  /// The events have changed: an answer that is on its way may not know of it, and doesn't count.
  void ReloadActivityList();
  /// Asks for the list because an event's time has passed, now and then until it tells of the next one.
  void ReloadAfter(int64_t endTime);
  /// By priority, the smallest first. Each answer makes a new list, so keep the entries, not their places.
  const List& ActivityList() const { return activityList; }
  /// The first event of that name; null when there is none.
  std::shared_ptr<ActivityData> GetActivity(std::string_view event_name) const;

  /// Whether the event centre shows events of that name when they come from the server.
  static bool IsSuppportedActivity(std::string_view eventName);
  /// Events without a row come last.
  static int32_t GetActivityPriority(const std::string& event_name);

 private:
  /// False while another question for the list is under way.
  bool BeginLoading();
  void OnActivityGetListCallback(bool ret, const BaseServiceResponse& response);
  /// Gives the server's events to the modules that run them.
  static void HandOver(const std::shared_ptr<ActivityData>& activity);
  /// Adds those that the client derives.
  void SetList(List fromServer, std::vector<std::string> local);
  static std::vector<std::string> LocalActivities();
  void Tick();
  void CheckActivityRedPoint() const;

  List activityList;
  std::vector<std::string> _local;  // the names of those in the list that the client has derived
  int64_t _listedAt = 0;
  bool isLoadingActivityList = false;
  bool _isOutdated = false;  // what is loading was asked for before the last change
  SuccessorRequest _successors;
};
