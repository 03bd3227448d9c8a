// The nodes of the red-point tree.
#include "game/ui/red_point_module.h"

#include "data/db/trade.h"
#include "framework/core/server_time.h"
#include "game/base/module_catalogue.h"
#include "game/features/gold_event/gold_event_module.h"
#include "game/features/trade_post/trade_post_module.h"
#include "game/ui/hud_red_point_id.h"
#include "util/format/player_prefs_ex.h"
#include "util/localization/day_marks.h"

REGISTER_MODULE(RedPointModule);

namespace {

/// The activity centre: new on every day until the player has opened it.
class ActivityRedPointData : public RedPointData {
 public:
  std::string GetId() const override { return HudRedPointId::ID_ACTIVITY; }
  int32_t GetPointNum() const override { return Utils::GetCacheSameDay(GetId()) ? 0 : 1; }
};

/// The running stage of the gold event, until the player has looked at it.
class GoldEventRedPointData : public RedPointData {
 public:
  std::string GetId() const override { return HudRedPointId::ID_GOLD_EVENT_STAGE; }
  int32_t GetPointNum() const override {
    const auto& event = ModuleRefer::GoldEventModule().GoldEventData();
    const auto* stage = event ? event->GetStageData(event->CurStageIndex()) : nullptr;
    return stage && PlayerPrefsEx::GetLongByUid(LastClearTimeKey()) <= 0 ? 1 : 0;
  }
};

class TradePostRedPointData : public RedPointData {
 public:
  TradePostRedPointData(const char* id, int32_t (*count)()) : _id(id), _count(count) {
    PlayerPrefsEx::SetLongByUid(LastClearTimeKey(), 0);
    PlayerPrefsEx::SetLongByUid(LastUpdateTimeKey(), 0);
  }
  std::string GetId() const override { return _id; }
  int32_t GetPointNum() const override { return _count(); }

 private:
  std::string _id;
  int32_t (*_count)();
};

/// Slots whose goods were sold, came back, or wait for the player.
int32_t CountSales() {
  int32_t count = 0;
  for (const auto& slot : DBRefer::TradeSellSlotDatabase().GetMyInSellList()) {
    const auto status = static_cast<int32_t>(slot->status);
    count += status >= 2 && status <= 4 ? 1 : 0;
  }
  return count;
}

int32_t CountWarehouse() {
  return static_cast<int32_t>(ModuleRefer::TradePostModule().GetUserWarehouseDataList().size());
}

}  // namespace

void RedPointModule::OnRegister() {
  BaseModule::OnRegister();
  RedPointData& activity = Add(std::make_unique<ActivityRedPointData>());
  RedPointData& goldEvent = Add(std::make_unique<GoldEventRedPointData>());
  goldEvent.SetParent(&activity);
  activity.AddChild(&goldEvent);
  Add(std::make_unique<TradePostRedPointData>(HudRedPointId::ID_TRADEPOST_SELL, &CountSales));
  Add(std::make_unique<TradePostRedPointData>(HudRedPointId::ID_TRADEPOST_WAREHOUSE, &CountWarehouse));
}

void RedPointModule::OnRemove() {
  BaseModule::OnRemove();
  _nodes.clear();
}

RedPointData& RedPointModule::Add(std::unique_ptr<RedPointData> node) {
  const std::string id = node->GetId();
  return *_nodes.insert_or_assign(id, std::move(node)).first->second;
}

RedPointData* RedPointModule::Find(const std::string& id) const {
  const auto node = _nodes.find(id);
  return node == _nodes.end() ? nullptr : node->second.get();
}

int32_t RedPointModule::GetRedPointCount(const std::string& id) const {
  const RedPointData* node = Find(id);
  return node ? node->GetPointNum() : 0;
}

void RedPointModule::ClearRedPoint(const std::string& id) const {
  if (RedPointData* node = Find(id)) {
    node->ClearPoint();
  }
}

void RedPointModule::UpdateRedPoint(const std::string& id, uint64_t changeHappenTime) const {
  if (RedPointData* node = Find(id)) {
    node->UpdatePoint(changeHappenTime);
  }
}
