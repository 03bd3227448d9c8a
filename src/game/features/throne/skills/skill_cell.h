// KingdomKingSkillItemCell: a skill of the king in the headquarters.
#pragma once

#include "game/ui/kit.h"

// Carries a kingdom and a skill's InternalId to a list cell, which shows that skill and opens its
// details for the same pair when the button is clicked.
struct KingdomKingSkillItemData {
  int64_t kid = 0;
  int32_t skillInternalId = 0;
};

class KingdomKingSkillItemCell : public ListCell<KingdomKingSkillItemData> {
 public:
  using Self = KingdomKingSkillItemCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const KingdomKingSkillItemData& data) override;
  void OnDeployClick();

  Ref<engine::Image> _icon;
  Ref<engine::Text> _name;
  Ref<engine::Text> _description;
  Ref<engine::Button> _deploy;
};
