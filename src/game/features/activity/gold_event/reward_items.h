// GoldEventRankRewardItem: a reward with its icon, name and count, as a row of a list.
// GoldEventRewardsPanel: the rewards of one range of ranks.
#pragma once

#include <vector>

#include "data/config/records.h"
#include "game/ui/base_icon.h"
#include "game/ui/kit.h"

struct GoldEventRankRewardItemData {
  int32_t index = 0;  // its place in the list; every other row of a single column is striped
  RewardEx reward;    // without a count only its name is shown
};

/// Items, then resources, numbered in one go.
std::vector<GoldEventRankRewardItemData> ListRewards(const std::vector<Reward>& items,
                                                     const std::vector<Reward>& resources = {});
/// Then what may come.
std::vector<GoldEventRankRewardItemData> ListPossibleRewards(const std::vector<Reward>& items,
                                                             const std::vector<Reward>& resources,
                                                             const std::vector<RandomReward>& possible = {});

class GoldEventRankRewardItem : public Part<GoldEventRankRewardItemData> {
 public:
  using Self = GoldEventRankRewardItem;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const GoldEventRankRewardItemData& data) override;

  Ref<engine::Image> _zebraBg;
  Ref<BaseIcon> _baseIcon;
  Ref<engine::Text> _itemName;
  Ref<engine::Text> _itemCount;
};

struct GoldEventRewardsPanelData {
  int32_t minRank = 0;
  int32_t maxRank = 0;
  std::vector<GoldEventRankRewardItemData> rewards;
};

class GoldEventRewardsPanel : public Part<GoldEventRewardsPanelData> {
 public:
  using Self = GoldEventRewardsPanel;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const GoldEventRewardsPanelData& data) override;

  Ref<engine::Text> _rankNumber;
  Ref<PartList> _rewards;
};
