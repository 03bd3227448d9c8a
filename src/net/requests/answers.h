// Answers that have a shape of their own: response.Decode<StartMarchResponse>().
#pragma once

#include <cstdint>
#include <string>

#include "base/json.h"

struct StartMarchResponse {
  int32_t confirm = 0;  // 1: not started, the player has to confirm first

  void ReadJson(const Json& payload);
};

struct DailyIapSubmitOrderPayload {
  static constexpr const char* SERVICE = "DailyIap";
  static constexpr const char* METHOD = "SubmitOrder";
  static constexpr const char* SERVICE_EVENT_NAME = "DailyIap:SubmitOrder";

  std::string product_id;
  std::string order_id;  // goes to the store as the purchase's developer payload

  void ReadJson(const Json& payload);
};

struct ActivityGetKnightHistoryPayload {
  static constexpr const char* SERVICE = "Activity";
  static constexpr const char* METHOD = "GetKnightHistory";
  static constexpr const char* SERVICE_EVENT_NAME = "Activity:GetKnightHistory";

  Json user_history;
  Json alliance_history;

  void ReadJson(const Json& payload);
};

struct ActivityGetKnightInfoPayload {
  static constexpr const char* SERVICE = "Activity";
  static constexpr const char* METHOD = "GetKnightInfo";
  static constexpr const char* SERVICE_EVENT_NAME = "Activity:GetKnightInfo";

  int64_t is_end = 0;  // 1: over for this player
  int64_t x = 0;       // where the event's coordinates lead, in the player's kingdom
  int64_t y = 0;

  void ReadJson(const Json& payload);
};

struct BeastNotifyLastLevelPayload {
  static constexpr const char* SERVICE = "Beast";
  static constexpr const char* METHOD = "NotifyLastLevel";
  static constexpr const char* SERVICE_EVENT_NAME = "Beast:NotifyLastLevel";

  int64_t beast_last_notify_level = 0;  // the player knows of level-ups up to here

  void ReadJson(const Json& payload);
};
