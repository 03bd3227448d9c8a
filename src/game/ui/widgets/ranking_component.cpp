// Medals and numbers of ranks.
#include "game/ui/widgets/ranking_component.h"

#include "engine/ui/widgets.h"
#include "framework/ui/window_description.h"
#include "game/ui/amount_format.h"
#include "game/ui/sprite_helper.h"
#include "util/ui/brim_gui_utils.h"

// Shows a rank as a medal or as a number. Describe ties the fields to named nodes, and SetRank
// sets the visibility of all five on each call, so a reused badge keeps no medal from its former
// rank.
REGISTER_PART(RankingComponent);

void RankingComponent::Describe(WindowDescription<Self>& part) {
  part.Size(80, 60);
  part.Bind(FIELD(_zebraStripe1), "p_zebra_stripe_1");
  part.Bind(FIELD(_zebraStripe2), "p_zebra_stripe_2");
  part.Bind(FIELD(_zebraStripe3), "p_zebra_stripe_3");
  part.Bind(FIELD(_valueRank0), "p_icon_rank");
  part.Bind(FIELD(_valueRank1), "p_text_rank");
}

void RankingComponent::SetRank(int place, int number) {
  Bind();
  const bool hasMedal = place >= 1 && place <= 3;
  BrimUtils::SetVisible(_zebraStripe1, place == 1);
  BrimUtils::SetVisible(_zebraStripe2, place == 2);
  BrimUtils::SetVisible(_zebraStripe3, place == 3);
  BrimUtils::SetVisible(_valueRank0, hasMedal);
  BrimUtils::SetVisible(_valueRank1, !hasMedal);
  // Place 2 with number 5 shows the second stripe and sp_icon_no2, and the 5 appears nowhere.
  // Place 4 hides the medal, and so does 0 or less, and the number is written instead.
  if (hasMedal) {
    ShowSprite(_valueRank0, "sp_icon_no" + std::to_string(place));
  } else {
    _valueRank1->SetText(AmountFormat::Whole(number));
  }
}
