// EnhanceMaterialItem: a cost line whose button leads to the bag's way of composing, or to the shop whatever
// is owned.
#pragma once

#include "game/ui/costs/requirement_item.h"

class EnhanceMaterialItem : public RequirementItem {
 public:
  using Self = EnhanceMaterialItem;
  static void Describe(WindowDescription<Self>& row) { row.Base<RequirementItem>(); }

 private:
  void SetButton() override;
  void OnOperiationPressed() override;
  bool CanShowButton() const;
  /// Whether the item is made from others.
  bool IsCombined() const;
};
