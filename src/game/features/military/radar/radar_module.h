// RadarModule: asks what is on its way to the player, and what of it he wants to ignore.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/db/march.h"
#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"
#include "game/ui/recent_change.h"

/// A march or a rally aimed at the player.
struct RadarInfoItemData {
  int64_t uid = 0;  // of the sender
  int64_t alliance_id = 0;
  std::string name;
  int32_t portrait = 0;
  std::string icon;
  std::string acronym;
  int64_t entity_id = 0;  // of the march; for a rally, of the rally
  MarchDatabaseCell::EnumType type{};
  MarchDatabaseCell::EnumSubType sub_type{};
  int32_t from_x = 0;
  int32_t from_y = 0;
  int32_t to_x = 0;  // negative when the target isn't shown
  int32_t to_y = 0;
  int64_t start_time = 0;  // server seconds
  int64_t end_time = 0;
  int32_t end_time_show = 0;
  bool mark_ignore = false;
  RecentChange moved;  // to another one's place in the list

  bool IsShowTime() const { return end_time_show == 1; }
  int64_t PastTime() const;
  int64_t LeftTime() const;
  int64_t Duration() const { return end_time - start_time; }
  /// 0 to 1; 0 for a way without length.
  float PastPercent() const { return ShareOfDuration(PastTime()); }
  float LeftPercent() const { return ShareOfDuration(LeftTime()); }
  /// The most dangerous kinds come first.
  int32_t GetPriority() const;
  /// By rank, then by arrival.
  bool operator<(const RadarInfoItemData& other) const;

  /// As requests name it.
  std::string TypeName() const;
  void ReadJson(const Json& token);

 private:
  float ShareOfDuration(int64_t seconds) const;
};

class RadarModule : public BaseModule {
 public:
  using Self = RadarModule;

  SentRequest SendGetIncomingMarchListRequest() const;
  SentRequest SendGetIncommingMarchDetail(const RadarInfoItemData& entry) const;
  void SendIgnoreIncommingMarch(int64_t opp_uid, int64_t march_id, Lockable lockable) const;
  void SendIgnoreIncommingRally(int64_t opp_alliance_id, int64_t rally_id, Lockable lockable) const;
  void SendIgnoreAllIncommingMarch(Lockable lockable) const;
  SentRequest SendRepatriateRequest(int64_t opp_uid, int64_t march_id, Lockable lockable) const;

  void OnRegister() override;

 private:
  void OnIgnoreCallback(const BaseServiceResponse& response);
  void OnIgnoreAllCallback(const BaseServiceResponse& response);
};
