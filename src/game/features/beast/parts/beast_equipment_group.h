// BeastEquipmentGroupComponent: the three pieces of a beast's rank, grey where it doesn't wear them. Only to
// look at.
#pragma once

#include "base/ordered_map.h"
#include "game/ui/kit.h"

struct BeastGroupData {
  int64_t Uid = 0;
  int64_t BeastId = 0;
};

class BeastEquipmentGroupComponent : public Part<BeastGroupData> {
 public:
  using Self = BeastEquipmentGroupComponent;

  /// `equipments`: the pieces by their slots.
  void SetData4Mail(int32_t i_beast, int32_t rank, const OrderedMap<int32_t, int32_t>& equipments);
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const BeastGroupData& group) override;

  Ref<PartList> _container;
};
