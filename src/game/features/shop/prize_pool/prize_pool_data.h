// The prize pool as the server tells of it. Times are server seconds, amounts are diamonds.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "base/json.h"
#include "game/base/generic_event.h"

struct IapPrizePoolGetInfoData {
  using Pointer = std::shared_ptr<const IapPrizePoolGetInfoData>;
  static constexpr const char* STATUS_OPEN = "open";
  static constexpr const char* STATUS_END = "ending";
  static constexpr const char* STATUS_STOP = "stop";

  struct Config {
    int32_t group = 0;  // a row of ActivityCycleDiamondConfig
    int32_t isPause = 0;
  } config;
  std::string status;
  int64_t endAt = 0;  // of this phase
  struct ContributeInfo {
    int64_t contribution = 0;  // everybody's
    int64_t jackpot = 0;
  } contributeInfo;
  int64_t myContribution = 0;
  int64_t myReward = 0;  // waits to be claimed

  void ReadJson(const Json& token);
  int64_t RemainTime() const;
  bool IsEnding() const { return status == STATUS_END; }
  bool IsOpening() const { return (status == STATUS_OPEN || IsEnding()) && config.isPause == 0; }
  /// The part of a contribution that this phase adds to the pool.
  std::string ExtraRewardPercent() const;
};

struct IapPrizePoolRewardData {
  int64_t Diamond = 0;

  void ReadJson(const Json& token);
};

/// One past cycle.
struct IapPrizePoolLogItemData {
  int64_t time = 0;
  int64_t jackpot = 0;
  int64_t contribution = 0;
  int64_t myContribution = 0;
  int64_t reward = 0;

  void ReadJson(const Json& token);
};

struct IapPrizePoolLogData {
  std::vector<IapPrizePoolLogItemData> items;
};

/// The module has asked for the state by itself.
struct IapPrizePoolInfoChangedEvent : NamedEvent<IapPrizePoolInfoChangedEvent> {
  static constexpr const char* NAME = "IapPrizePoolInfoChangedEvent";
  explicit IapPrizePoolInfoChangedEvent(IapPrizePoolGetInfoData::Pointer state) : data(std::move(state)) {}

  IapPrizePoolGetInfoData::Pointer data;  // null when the answer had none
};

/// The server has pushed a new state.
struct IapPrizePoolStatusChangedEvent : NamedEvent<IapPrizePoolStatusChangedEvent> {
  static constexpr const char* NAME = "IapPrizePoolStatusChangedEvent";
  explicit IapPrizePoolStatusChangedEvent(IapPrizePoolGetInfoData::Pointer state) : data(std::move(state)) {}

  IapPrizePoolGetInfoData::Pointer data;
};
