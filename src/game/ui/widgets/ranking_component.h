// RankingComponent: the badge of a rank. The first three have medals, the others their number.
#pragma once

#include "framework/ui/base_component.h"

class RankingComponent : public BaseComponent {
 public:
  using Self = RankingComponent;
  void SetRank(int rank) { SetRank(rank, rank); }
  /// For lists in which the number may differ from the place: the first three places have medals.
  void SetRank(int place, int number);
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<engine::Image> _zebraStripe1;
  Ref<engine::Image> _zebraStripe2;
  Ref<engine::Image> _zebraStripe3;
  Ref<engine::Image> _valueRank0;
  Ref<engine::Text> _valueRank1;
};
