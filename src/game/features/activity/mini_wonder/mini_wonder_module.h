// MiniWonderModule: the war for the mini wonders, and who has held them.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "base/ordered_map.h"
#include "framework/core/module_manager.h"
#include "framework/service/service_response.h"

struct ActivityData;
class KingdomMapDatabaseCell;

struct MiniWonderEventData {
  int32_t fighting_num = 0;  // of mini wonders that are being fought over

  void ReadJson(const Json& token) { fighting_num = token["fighting_num"].AsInt(); }
};

/// A time for which somebody held a mini wonder.
struct MiniWonderHistory {
  int32_t time = 0;  // server seconds
  std::string user_name;
  int32_t symbol_code = 0;  // of the alliance's banner
  int32_t index = 0;

  void ReadJson(const Json& token);
};

struct MiniWonderFeatureData {
  std::vector<MiniWonderHistory> history;

  void ReadJson(const Json& token);
};

class MiniWonderModule : public BaseModule {
 public:
  void OnRegister() override;

  /// What the list of events has last said; null before.
  const std::shared_ptr<::ActivityData>& ActivityData() const { return _activity; }
  const std::shared_ptr<MiniWonderEventData>& EventData() const { return _event; }
  void SetActivity(std::shared_ptr<::ActivityData> activity);
  /// The end of what goes on now: the event's start while it is announced, then its end.
  static int64_t TargetTime(const ::ActivityData& activity);

  void LoadMiniWonderInfo(int64_t kid, int32_t i_mini_wonder);
  /// Asks how many troops find room there, and lets the player choose as many.
  void Reinforce(const KingdomMapDatabaseCell& tile);
  void LoadMiniWonderOwnerList(int64_t kid, int32_t i_mini_wonder);
  /// Null until the owners of that mini wonder have been asked for.
  const MiniWonderFeatureData* GetFeatureData(int32_t i_mini_wonder) const;

 private:
  struct MiniWonderOwnerListSender {
    int32_t i_mini_wonder = 0;
  };
  void OnLoadMiniWonderOwnerListCallback(const BaseServiceResponse& response);

  std::shared_ptr<::ActivityData> _activity;
  std::shared_ptr<MiniWonderEventData> _event;
  OrderedMap<int32_t, MiniWonderFeatureData> _featureCache;
};
