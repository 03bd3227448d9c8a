// BeastPotentialStoreComponent: the armory's page of the potentials in the bag.
#pragma once

#include "game/ui/kit.h"

class BeastPotentialStoreLeftPageInfo;

/// It is fed the item to choose. One that has gone is followed by its next level, or by what stands in its
/// place.
class BeastPotentialStoreComponent : public Part<int32_t> {
 public:
  using Self = BeastPotentialStoreComponent;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnBound() override;
  void OnFeed(const int32_t& activeItemInternalId) override;
  /// Gives the place of the chosen one in the list; -1 when that is empty.
  int Choose(int32_t itemId);
  void OnBeastPotentialtemClicked(int32_t itemId) { Choose(itemId); }

  Ref<BeastPotentialStoreLeftPageInfo> _leftPage;
  Ref<TableView> _tableView;
  int32_t _chosen = 0;
  int _place = 0;  // of that in the list
};
