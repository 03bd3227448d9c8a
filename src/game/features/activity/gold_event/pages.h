// The pages of the gold event's window: the player's points, and what the first places win.
#pragma once

#include "game/features/activity/gold_event/gold_event_module.h"
#include "game/features/activity/gold_event/reward_items.h"

/// A number of points and the reward that it brings.
struct GoldEventStepRewardComponentData {
  int64_t score = 0;
  OrderedMap<int32_t, int32_t> rewards;
  bool isReached = false;
};

class GoldEventStepRewardComponent : public Part<GoldEventStepRewardComponentData> {
 public:
  using Self = GoldEventStepRewardComponent;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const GoldEventStepRewardComponentData& step) override;

  Ref<BaseIcon> _baseIcon;
  Ref<engine::Image> _tick;
  Ref<engine::Text> _stepPoints;
};

/// How far the player is to the three steps of the running stage, and how he gets on.
class GoldEventMyPointsPage : public Part<GoldEventData> {
 public:
  using Self = GoldEventMyPointsPage;
  static void Describe(WindowDescription<Self>& part);

  void UpdateStageTime();
  /// The share of the bar for a score: each step takes a third of it.
  static float GetProgress(int64_t score, int64_t step1, int64_t step2, int64_t step3);

 private:
  void OnFeed(const GoldEventData& state) override;

  Ref<engine::Text> _stageTime;
  Ref<GoldEventStepRewardComponent> _step1;
  Ref<GoldEventStepRewardComponent> _step2;
  Ref<GoldEventStepRewardComponent> _step3;
  Ref<engine::Slider> _progress;
  Ref<engine::Text> _prizeTip;
  Ref<PartList> _requirements;
};

/// What the first place of the running stage wins.
class GoldEventStageRankPage : public Part<GoldEventData> {
 public:
  using Self = GoldEventStageRankPage;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const GoldEventData& state) override;
  void OnViewRewardsClick();

  Ref<engine::Text> _rank1Text;
  Ref<PartList> _rewards;
  int32_t i_activity = 0;
};

/// What the first place of the whole event wins, and the ways to the rankings.
class GoldEventOverallRankPage : public Part<GoldEventData> {
 public:
  using Self = GoldEventOverallRankPage;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const GoldEventData& state) override;
  void OnRankingsClick();
  void OnChampionsClick();
  void OnViewRewardsClick();

  Ref<engine::Text> _rank1Text;
  Ref<PartList> _rewards;
};
