// The nodes of the red-point tree.
#include "game/ui/red_point_module.h"

#include "data/db/trade.h"
#include "game/base/module_catalogue.h"
#include "game/features/activity/gold_event/gold_event_module.h"
#include "game/features/shop/trade_post/trade_post_module.h"
#include "game/ui/hud_red_point_id.h"
#include "util/format/player_prefs_ex.h"
#include "util/localization/day_marks.h"

// Keeps the nodes behind the badges under their ids, and hands clearings and updates on to them.
// OnRegister builds them; none stores its count, which is worked out anew from preferences,
// modules or the database whenever it is asked for. An id without a node counts as 0, and clearing
// or updating it does nothing.
REGISTER_MODULE(RedPointModule, Wake::AtFirstScene);

namespace {

/// The activity centre: new on every day until the player has opened it.
class ActivityRedPointData : public RedPointData {
 public:
  std::string GetId() const override { return HudRedPointId::ID_ACTIVITY; }
  // The count of the child node isn't added: this is 0 or 1 by the day mark alone.
  int32_t GetPointNum() const override { return Utils::GetCacheSameDay(GetId()) ? 0 : 1; }
};

/// The running stage of the gold event, until the player has looked at it.
class GoldEventRedPointData : public RedPointData {
 public:
  std::string GetId() const override { return HudRedPointId::ID_GOLD_EVENT_STAGE; }
  int32_t GetPointNum() const override {
    const auto& event = ModuleRefer::GoldEventModule().GoldEventData();
    const auto* stage = event ? event->GetStageData(event->CurStageIndex()) : nullptr;
    // ClearPoint stores the server time here, which makes the count 0. A newer UpdatePoint puts 0
    // back, and the point returns. Without a current stage the count is 0 in any case.
    return stage && PlayerPrefsEx::GetLongByUid(LastClearTimeKey()) <= 0 ? 1 : 0;
  }
};

/// Counts goods, whether or not the player has looked at them.
class TradePostRedPointData : public RedPointData {
 public:
  explicit TradePostRedPointData(const char* id) : _id(id) {
    // The keys are made with the virtual GetId, which in this constructor is the one of this
    // class. It reads _id, so that has to be initialized before the body runs.
    PlayerPrefsEx::SetLongByUid(LastClearTimeKey(), 0);
    PlayerPrefsEx::SetLongByUid(LastUpdateTimeKey(), 0);
  }
  std::string GetId() const final { return _id; }

 private:
  std::string _id;
};

/// Slots whose goods were sold, came back, or wait for the player.
class TradePostSellRedPointData : public TradePostRedPointData {
 public:
  TradePostSellRedPointData() : TradePostRedPointData(HudRedPointId::ID_TRADEPOST_SELL) {}
  int32_t GetPointNum() const override {
    const auto isWaiting = [](const auto& slot) {
      const auto status = static_cast<int32_t>(slot->status);
      // Slots with the statuses 1, 2, 4 and 5 count as 2, since both ends of the range belong to
      // it.
      return status >= 2 && status <= 4;
    };
    return static_cast<int32_t>(
        std::ranges::count_if(DBRefer::TradeSellSlotDatabase().GetMyInSellList(), isWaiting));
  }
};

class TradePostWarehouseRedPointData : public TradePostRedPointData {
 public:
  TradePostWarehouseRedPointData() : TradePostRedPointData(HudRedPointId::ID_TRADEPOST_WAREHOUSE) {}
  int32_t GetPointNum() const override {
    return static_cast<int32_t>(ModuleRefer::TradePostModule().GetUserWarehouseDataList().size());
  }
};

}  // namespace

void RedPointModule::OnRegister() {
  BaseModule::OnRegister();
  RedPointData& activity = Add(std::make_unique<ActivityRedPointData>());
  RedPointData& goldEvent = Add(std::make_unique<GoldEventRedPointData>());
  // Events climb by the parent link, which AddChild doesn't set, so both calls are needed. The
  // links are plain pointers, and _nodes owns what they point to.
  goldEvent.SetParent(&activity);
  activity.AddChild(&goldEvent);
  Add(std::make_unique<TradePostSellRedPointData>());
  Add(std::make_unique<TradePostWarehouseRedPointData>());
}

void RedPointModule::OnRemove() {
  BaseModule::OnRemove();
  _nodes.clear();
}

RedPointData& RedPointModule::Add(std::unique_ptr<RedPointData> node) {
  // The id is read before the node is moved from. A second node with the same id would destroy the
  // first, and links to that one would dangle.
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
