// KingdomWarSliderComponent: a score on a bar with a reward at each of its thresholds, which stand farther
// and farther apart. Tapping a reward raises "kingdom_war_view_rewards" with its KingdomWarSlotData.
#pragma once

#include <string>
#include <vector>

#include "data/config/records.h"
#include "game/base/event_constant.h"
#include "game/ui/kit.h"

struct KingdomWarSlotData {
  int64_t value = 0;  // the threshold
  std::string icon;
  std::vector<Reward> rewards;
  std::vector<RandomReward> randomReward;
};

struct KingdomWarSliderData {
  std::vector<KingdomWarSlotData> slots;  // the lowest threshold first
  int64_t current = 0;
};

class KingdomWarSliderComponent : public Part<KingdomWarSliderData> {
 public:
  using Self = KingdomWarSliderComponent;
  static constexpr const char* ViewRewards = EventConstant::KINGDOM_WAR_VIEW_REWARD;
  static void Describe(WindowDescription<Self>& part);

  /// Where the marks of so many thresholds stand, from the bar's left end.
  static std::vector<float> MarksFor(size_t count);
  /// The share of the bar that a score fills: it reaches each mark with its threshold.
  static float FillFor(int64_t score, const std::vector<KingdomWarSlotData>& slots);

 private:
  void OnFeed(const KingdomWarSliderData& data) override;

  Ref<engine::ScrollView> _scroll;
  Ref<engine::RectTransform> scroll_content;
  Ref<engine::Slider> progress_value;
  Ref<engine::Text> progress_value_text;
  Ref<PartList> item_mount;
};
