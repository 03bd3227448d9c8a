// AllianceFortressTroop: a row for each march in an alliance's building, and one for the next that may join.
#pragma once

#include "game/features/map_actions/garrison/troop_row.h"

class KingdomMapDatabaseCell;

struct AllianceTroop {
  int32_t index = 0;
  int64_t i_alliance = 0;                           // who owns the building
  std::shared_ptr<KingdomMapDatabaseCell> mapTile;  // the row of its tile
  std::shared_ptr<MarchDatabaseCell> marchData;     // null for the free place
  bool alwaysExpandTroops = false;                  // everybody may look at the troops
};

class AllianceFortressTroop : public Part<AllianceTroop, TroopRow> {
 public:
  using Self = AllianceFortressTroop;
  static void Describe(WindowDescription<Self>& part) { DescribeWith(part); }

 private:
  void OnFeed(const AllianceTroop& troop) override;
  int OptionsFor(const AllianceTroop& troop) const;
  std::vector<MarchUnitInfo> TroopsOfMarch() override;
  void OnClick_btn_call_back() override;
  void OnClick_btn_repatriate() override;
  void OnClick_btn_tap_to_join() override;
};
