// GoldEventRankingLayout: a ranking under its title and date.
#pragma once

#include <vector>

#include "game/features/activity/gold_event/gold_event_module.h"
#include "game/features/activity/gold_event/parameters.h"
#include "game/ui/kit.h"

struct GoldEventRankingLayoutData {
  GoldEventRankType rankType = GoldEventRankType::None;
  int32_t stage = 0;  // from 1, for the history
  int32_t totalStage = 0;
  int64_t timestamp = 0;  // for all others
  std::vector<GoldEventRankData> rankings;
};

class GoldEventRankingLayout : public Part<GoldEventRankingLayoutData> {
 public:
  using Self = GoldEventRankingLayout;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const GoldEventRankingLayoutData& data) override;

  Ref<engine::Text> _rankTitle;
  Ref<engine::Text> _rankTime;
  Ref<PartList> _ranks;
};
