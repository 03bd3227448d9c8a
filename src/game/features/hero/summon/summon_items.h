// The pools that heroes are summoned from, and what a summon brings.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "base/json.h"
#include "base/ordered_map.h"
#include "framework/core/brim_object.h"
#include "game/ui/base_icon.h"
#include "game/ui/costs/cost_button_component.h"

class HeroRecruitConfigCell;
class HeroicItemData;

enum class HeroicSummonTimesType { Once = 1, TenTimes = 10 };
enum class HeroicSummonResultItemType { Hero = 0, Chip = 1, Item = 2 };

/// When a pool is open that isn't always. Server seconds.
struct HeroicSummonItemInfo {
  int32_t id = 0;  // of the pool
  int64_t startAt = 0;
  int64_t endAt = 0;  // the last second
  int64_t nextStartAt = 0;
  int64_t nextEndAt = 0;

  static std::vector<HeroicSummonItemInfo> ListFrom(const Json& list);
};

class HeroicSummonItemData : public BrimObject {
 public:
  static constexpr int64_t NeverFree = INT64_MAX;

  explicit HeroicSummonItemData(const HeroRecruitConfigCell& row) : ConfigCell(row) {}

  const HeroRecruitConfigCell& ConfigCell;

  void UpdateInfo(const HeroicSummonItemInfo& info) { _info = info; }
  /// Whether the pool is open now.
  bool IsValid() const;
  /// Whether it is only open at times.
  bool IsPeriod() const;
  int64_t RemainTime() const;
  int64_t EndAt() const { return _info ? _info->endAt : 0; }

  bool CanFree() const;
  /// Seconds until a summon is free, or NeverFree: nothing may be added to it.
  int64_t FreeCd() const;
  bool IsFree() const { return FreeCd() <= 0; }

  /// The heroes that the pool is praised for.
  const std::vector<std::shared_ptr<BaseIcon::HeroIconData>>& RewardItems();
  /// Whether every tenth summon brings something more.
  bool HasExtraReward() const;
  /// Summons until then, 1 to 10.
  int32_t RewardNeedTimes() const;

 private:
  std::optional<HeroicSummonItemInfo> _info;
  std::vector<std::shared_ptr<BaseIcon::HeroIconData>> _rewardItems;
};

/// One thing that was summoned.
struct HeroicSummonResultItemData {
  HeroicSummonResultItemType type = HeroicSummonResultItemType::Item;
  std::shared_ptr<BaseIcon::BaseIconData> IconData;
  std::shared_ptr<HeroicItemData> heroData;  // of a hero
};

struct HeroicPayload_Summon {
  using Gains = OrderedMap<int32_t, int64_t>;  // amounts by item

  std::vector<Gains> gain_items;  // one map for each summon, of which the first entry counts
  Gains ten_times_reward;         // empty unless this summon has brought the bonus
  int32_t next_reward_times = 0;

  /// Null for an answer that can't be used.
  static std::shared_ptr<const HeroicPayload_Summon> From(const Json& payload);
};

namespace HeroicSummonDataUtils {

using Price = CostButtonComponent::Data;  // its user data is the pool
using SummonAction = Delegate<void(const Price& data, engine::RectTransform& rect)>;

/// What a button for summoning shows. Null for a pool that can't be paid for.
std::shared_ptr<Price> CreateSummonCostData(const std::shared_ptr<HeroicSummonItemData>& data,
                                            HeroicSummonTimesType timesType, bool isAgain,
                                            const SummonAction& onSummon);
std::shared_ptr<Price> CreateFreeSummonData(const std::shared_ptr<HeroicSummonItemData>& data,
                                            const SummonAction& onSummon);
std::shared_ptr<HeroicSummonItemData> PoolOf(const Price& data);

/// Null for something that the tables don't know.
std::shared_ptr<HeroicSummonResultItemData> CreateSummonItemData(const HeroicPayload_Summon::Gains& gain);
std::shared_ptr<HeroicSummonResultItemData> CreateSummonItemData(int32_t id, int64_t count);

/// Summons from the button's pool, or says what is lacking.
void Summon(const Price& data, engine::RectTransform& rect, bool isTenTimes);

}  // namespace HeroicSummonDataUtils
