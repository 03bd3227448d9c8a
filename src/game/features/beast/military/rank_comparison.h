// BeastMilitaryRightComponent: two neighbouring military ranks side by side, and arrows through all of them.
#pragma once

#include <vector>

#include "data/db/beast_altar.h"
#include "game/features/player/vip/vip_benefit_item_data.h"
#include "game/ui/kit.h"

/// Pairs of the lower and the higher rank's entry: what the higher one adds, then what it raises, then the
/// rest.
std::vector<VipBenefitItemData> ComparePerks(const std::vector<VipBenefitItemData>& lower,
                                             const std::vector<VipBenefitItemData>& higher);

class BeastMilitaryRightComponent : public Part<BeastAltarDatabaseCell> {
 public:
  using Self = BeastMilitaryRightComponent;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const BeastAltarDatabaseCell& altar) override { ShowMilitaryRank(altar.military); }
  void ShowMilitaryRank(int32_t rank);
  void OnLastMilitaryClick() { ShowMilitaryRank(_curRank - 1); }
  void OnNextMilitaryClick() { ShowMilitaryRank(_curRank + 1); }

  Ref<engine::Button> _lastMilitaryBtn;
  Ref<engine::Image> _military1Badge;
  Ref<engine::Text> _military1Name;
  Ref<engine::Image> _military2Badge;
  Ref<engine::Text> _military2Name;
  Ref<engine::Button> _nextMilitaryBtn;
  Ref<TableView> _tableView;
  int32_t _curRank = 1;  // the lower one of the pair
};
