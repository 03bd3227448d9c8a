// SuitBenefitUIMediator: what a suit gives, by the number of its pieces.
#include "data/config/equipment_suit.h"
#include "game/features/equipment/suits/parameters.h"
#include "game/features/equipment/suits/striped_benefit.h"
#include "game/ui/kit.h"

// Flattens the suit's map from piece count to benefits into one list, with a row for each benefit
// and its count in front. What the player wears plays no part here.
class SuitBenefitUIMediator : public Window<SuitBenefitParameter> {
 public:
  using Self = SuitBenefitUIMediator;
  static void Describe(WindowDescription<Self>& window) {
    window.Popup("id_uppercase_set_boosts").Sample([] {
      return SuitBenefitParameter{.Suit = ConfigRefer::EquipmentSuitGroupConfig().Find("guard")};
    });
    window.Heading(BIND(suit_tile, "p_panel_title_text")).Centered();
    Pane card = window.Card();
    card.Repeat<EquipmentStoneBenefitComponent>(BIND(benefit_root)).Spacing(0);
  }

 private:
  // The suit is dereferenced unchecked, so whoever opens the window must supply one.
  void OnOpen(const SuitBenefitParameter& given) override {
    suit_tile->SetText(given.Suit->LocName());
    std::vector<EquipmentStoneBenefitData> rows;
    for (const auto& [count, benefits] : given.Suit->BenefitMap()) {
      for (const Benefit& benefit : *benefits) {
        // The index is the number of rows so far and runs on across the counts: two benefits for 2
        // pieces and one for 4 get 0, 1 and 2.
        rows.push_back({.index = static_cast<int32_t>(rows.size()),
                        .namehead = Utils::I18N("id_num_pieces", "0", count) + " ",
                        .color_nul = {},
                        .UseBenefitStringColor = false,
                        .benefit = benefit});
      }
    }
    benefit_root->SetItems(rows);
  }

  Ref<engine::Text> suit_tile;
  Ref<PartList> benefit_root;
};

REGISTER_WINDOW(SuitBenefitUIMediator);
