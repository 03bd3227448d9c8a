// JobModule: the player's timed jobs and the two build queues. AllianceJobModule: those of the alliance.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/ref.h"
#include "data/job.h"
#include "framework/core/module_manager.h"
#include "framework/core/ticker.h"
#include "framework/service/send_request.h"

namespace engine {
class RectTransform;
}
class AllianceJobDatabaseCell;
class UserJobDatabaseCell;

class JobModule : public BaseModule {
 public:
  // The free builder and the one that is hired for a time.
  bool HasIdleBuildQueue() const;
  bool IsFreeBuildQueueIdle() const;
  int64_t GetFreeBuildQueueJobId() const;
  int64_t GetPaidBuildQueueJobId() const;
  bool IsPaidBuildQueueUnlock() const;
  bool IsPaidBuildQueueIdle() const;
  /// Seconds for which the hired builder still stays.
  int64_t GetPaidBuildQueueValidTime() const;

  std::shared_ptr<IJob> GetUserJob(int64_t jobId) const;
  int64_t GetJobLeftTime(int64_t jobId) const;
  int64_t GetJobDuration(int64_t jobId) const;
  /// The first job of a kind; 0 without one.
  int64_t GetJobId(int32_t kind) const;
  bool HasJob(int32_t eventType) const { return GetJobId(eventType) != 0; }
  bool HasBuildJob() const;
  bool HasTrainJob() const;
  bool HasResearchJob() const;
  /// Whether the alliance was asked to help.
  bool IsHelped(int64_t jobId) const;

  /// Seconds before its end from which a building job can be finished without cost.
  float BuildingFreeSppedupTime() const;
  bool CanUseFreeBuildingSpeedup(int64_t jobId) const;
  bool CanFreeSpeedup(int64_t jobId) const;
  int64_t GetJobSpeedupDiamond(int64_t jobId) const;
  /// The type of items that speed the job up.
  std::string GetSpeedupItemType(int64_t jobId) const;
  /// Sends nothing for an amount of 0.
  std::optional<SentRequest> SendSpeedup(int64_t jobId, int64_t itemId, int64_t amount,
                                         const Lockable& lockable);

  /// Asks the server, once a job, to close what has ended and is still there.
  void Tick();
  void SendJobRecover(const std::vector<std::shared_ptr<UserJobDatabaseCell>>& jobs);

  void OnRegister() override;

 private:
  using Row = std::shared_ptr<UserJobDatabaseCell>;

  static constexpr int64_t DELAY = 3;  // seconds after a job's end
  static constexpr int32_t MAX_RETRY_TIMES = 1;
  std::map<int64_t, int32_t> _jobRecoveredMap;  // requests by job
};

class AllianceJobModule : public BaseModule {
 public:
  std::shared_ptr<IJob> GetAllianceJob(int64_t jobId) const;

  void OnRegister() override;

 private:
  using Row = std::shared_ptr<AllianceJobDatabaseCell>;
};
