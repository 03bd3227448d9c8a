// CommonRewardsInfoUIMediator: what a reward may bring, as a table of icons under a title.
#pragma once

#include <string>
#include <vector>

#include "data/config/records.h"
#include "framework/ui/ui_mediator.h"

class CommonRewardsInfoUIMediator : public UIMediator {
 public:
  using Self = CommonRewardsInfoUIMediator;
  class Parameter : public UIParameter {
   public:
    std::string title;
    std::string tips;
    std::vector<RewardEx> rewards;

    /// Adds to the rewards: once for items and once for resources, to show both.
    void SetReward(const std::vector<Reward>& more, bool isResource);
    void SetReward(const std::vector<RandomReward>& more);
  };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>&) override {}
  static void Describe(WindowDescription<Self>& window);

 private:
  Ref<engine::Text> ui_title;
  Ref<TableView> table_value;
  Ref<engine::Text> funciont_tips;
};
