// TimerQuestModule: the resistance's tasks, one at a time and each for a while; and the buffs that last for a
// while.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/ordered_map.h"
#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"

class LimitTimeMissionMainConfigCell;
class TimerQuestDatabaseCell;
class UserQuestDatabaseCell;
class UserTimerBuffDatabaseCell;

namespace TimerQuestConstant {
// Kinds of tasks: ids of LimitTimeMissionTypeConfig.
inline constexpr std::string_view TYPE_ITEM = "request_item";
inline constexpr std::string_view TYPE_RESOURCE = "request_resource";
inline constexpr std::string_view TYPE_TRAIN = "train";
}  // namespace TimerQuestConstant

class TimerQuestModule : public BaseModule {
 public:
  using BuffRow = std::shared_ptr<UserTimerBuffDatabaseCell>;
  using Buffs = std::vector<BuffRow>;

  void OnRegister() override;

  /// The stronghold level from which timer quests are open.
  int32_t UnlockLevel() const;
  bool IsTimerQuestUnlock() const;
  /// The player's row; null when the server has none.
  std::shared_ptr<TimerQuestDatabaseCell> MyTimerQuestInfo() const;

  /// Takes a new task, or asks for the one that runs. The answer opens its window.
  ServiceResult TryOpenTimerQuestUIMediator(Lockable lockable);
  ServiceResult LoadTaskInfo(Lockable lockable);
  ServiceResult RequestStartTask(Lockable lockable);
  SentRequest RequestCompleteTask(Lockable lockable);

  /// Those that still last, in the order of their priority.
  Buffs GenerateBuffList() const;
  /// The same by where they come from.
  OrderedMap<std::string, Buffs> GenerateBuffsMap() const;

 private:
  void OpenRunningTask();
  void OnTimerQuestComplete(const Json& payload);

  mutable int32_t _unlockLevel = -1;
};

/// What a task asks for, and how far the player is.
struct TimerQuestState {
  int64_t complete = 0;
  int64_t total = 0;
  int32_t submitId = 0;  // the item or resource to hand in; 0 for none
  std::string submitName;
  std::string desc;
  int32_t i_goto = 0;
};

namespace TimerQuestUtils {

TimerQuestState QueryTimerQuest(const UserQuestDatabaseCell& quest);
/// The way to a resource; 0 when no row of GotoConfig leads there.
int32_t FindResourceGoto(const std::string& sid);

}  // namespace TimerQuestUtils
