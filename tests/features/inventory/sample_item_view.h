// SampleItemView: the three-page view over the sample badges, for the tests of what all its features share.
#pragma once

#include "game/features/inventory/item_view/item_view.h"

class SampleItemView : public Window<std::optional<ItemViewParameter>> {
 public:
  using Self = SampleItemView;
  static void Describe(WindowDescription<Self>& window);

  struct Owned {
    std::string item;
    bool isInserted = false;
    int64_t count = 1;
  };
  std::vector<Owned> owned{{"item_war_badge_1", true}, {"item_war_badge_2", false, 3}};  // by the tower
  Ref<ItemViewComponent> view;
  std::vector<std::string> clicks;  // what a real feature would have sent

 private:
  void OnOpen(const ItemViewParameter& given) override { view->OnOpen(WasGiven() ? &given : nullptr); }
};
