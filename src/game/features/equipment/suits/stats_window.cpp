// PlayerBenefitDetailsMeditor: the sums of what the lord's worn pieces, their chips and their suits give.
#include "data/config/benefits.h"
#include "data/config/equipment_suit.h"
#include "data/db/user_info.h"
#include "game/base/module_refer.h"
#include "game/features/equipment/equipment_module.h"
#include "game/features/equipment/parameters.h"
#include "game/features/equipment/suits/striped_benefit.h"
#include "game/features/player/player_module.h"
#include "game/ui/kit.h"

/// What one suit gives, tier by tier; those that the lord has reached are green.
class SuitTiersComponent : public BaseComponent {
 public:
  using Self = SuitTiersComponent;
  // The rows are EquipmentStoneBenefitComponent, the same part that shows the plain sums, so both
  // kinds of card look alike.
  static void Describe(WindowDescription<Self>& part) {
    Pane column = part.Column().Spacing(0);
    column.Text(BIND(_suitName, "p_suit_name")).Bold();
    column.Repeat<EquipmentStoneBenefitComponent>(BIND(_rows)).Spacing(0);
  }

  // wornPieces is compared with the piece count of each tier. With 4 worn, the rows for 2 and 4
  // pieces are green and those for 6 keep the usual colour.
  void Show(const EquipmentSuitGroupConfigCell& suit, int32_t wornPieces) {
    _suitName->SetText(suit.LocName());
    std::vector<EquipmentStoneBenefitData> rows;
    for (const auto& [count, benefits] : suit.BenefitMap()) {
      for (size_t i = 0; i < benefits->size(); ++i) {
        // The index starts again at 0 for each piece count, so a tier begins with a striped row
        // whatever the length of the one before. UseBenefitStringColor is off so that the value
        // takes the colour of its tier along with the name.
        rows.push_back({.index = static_cast<int32_t>(i),
                        .namehead = Utils::I18N("id_num_pieces", "0", count) + " ",
                        .color_nul = wornPieces >= count ? std::optional(Reached) : std::nullopt,
                        .UseBenefitStringColor = false,
                        .benefit = (*benefits)[i]});
      }
    }
    _rows->SetItems(rows);
  }

 private:
  static constexpr engine::Color Reached{0.16f, 0.48f, 0.08f};

  Ref<engine::Text> _suitName;
  Ref<PartList> _rows;
};

/// One kind of sums, by the kind's number.
class BenefitDetailsComponent : public BaseComponent {
 public:
  using Self = BenefitDetailsComponent;
  enum class Kind { equipment_benefit = 1, gem_benefit = 2, suit_benefit = 3 };
  static void Describe(WindowDescription<Self>& part) {
    Pane card = part.Card().Spacing(4);
    card.Heading(BIND(component_title, "p_panel_title_text")).Small();
    card.Repeat<EquipmentStoneBenefitComponent>(BIND(_rows)).Spacing(0);
    // A card holds both lists, though a kind fills just one of them. UpdateBenefits and UpdateSuit
    // empty the other, so a card can change its kind without keeping old rows.
    card.Repeat<SuitTiersComponent>(BIND(_suits));
    card.Paragraph(BIND(no_data_text, "p_text_no_data"));
  }

  void SwithchTypeView(Kind kind);

 private:
  using Sums = std::optional<EquipmentModule::BenefitSums>;

  // Sets the hint's words without deciding whether it is seen; that is left to UpdateBenefits or
  // UpdateSuit, which know if any row came out.
  void SetTexts(const char* title, const char* hint) {
    component_title->SetText(Utils::I18N(title));
    no_data_text->SetText(Utils::I18N(hint));
  }
  void UpdateBenefits(const Sums& valueMap);
  void UpdateSuit();

  Ref<engine::Text> component_title;
  Ref<engine::Text> no_data_text;
  Ref<PartList> _rows;
  Ref<PartList> _suits;
};

class PlayerBenefitDetailsMeditor : public Window<> {
 public:
  using Self = PlayerBenefitDetailsMeditor;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;

  Ref<engine::SceneObject> no_data;
  Ref<engine::SceneObject> layout_root;
  Ref<BenefitDetailsComponent> normal_benefit;
  Ref<BenefitDetailsComponent> gem_benefit;
  Ref<BenefitDetailsComponent> suit_benefit;
};

REGISTER_PART(SuitTiersComponent);
REGISTER_PART(BenefitDetailsComponent);
REGISTER_WINDOW(PlayerBenefitDetailsMeditor);

// The texts are set first, then the matching update fills the list and shows or hides the hint.
// Worn pieces and chips share UpdateBenefits because both come as sums by benefit id; suits need
// their tiers and go through UpdateSuit.
void BenefitDetailsComponent::SwithchTypeView(Kind kind) {
  const EquipmentModule& module = ModuleRefer::EquipmentModule();
  switch (kind) {
    case Kind::equipment_benefit:
      SetTexts("id_benefits", "no data");
      return UpdateBenefits(module.GetUserGainByEquipment());
    case Kind::gem_benefit:
      SetTexts("id_microchip_benefits", "equipment_microchip_none_description");
      return UpdateBenefits(module.GetUserGemBenefitByEquipment());
    case Kind::suit_benefit:
      SetTexts("id_uppercase_set_boosts", "equipment_set_no_boost_description");
      return UpdateSuit();
  }
}

// Missing sums are treated like empty ones: no rows, and the hint appears.
void BenefitDetailsComponent::UpdateBenefits(const Sums& valueMap) {
  std::vector<EquipmentStoneBenefitData> rows;
  for (const auto& [id, value] : valueMap.value_or(EquipmentModule::BenefitSums())) {
    // An id that the configuration doesn't know has no name to show and is left out.
    if (ConfigRefer::BenefitsConfig().Find(id)) {
      // The index is the number of rows so far, not the place in the map, so a skipped id doesn't
      // put two rows of the same shade together. Of three ids with the second unknown, the others
      // get 0 and 1.
      rows.push_back({.index = static_cast<int32_t>(rows.size()),
                      .namehead = {},
                      .color_nul = {},
                      .benefit = {id, value}});
    }
  }
  _suits->Clear();
  _rows->SetItems(rows);
  SetVisible(no_data_text, rows.empty());
}

// Works from the lord's own record, which maps a suit's id to the number of its pieces worn, and
// adds a block for each suit that gives something.
void BenefitDetailsComponent::UpdateSuit() {
  _rows->Clear();
  _suits->Clear();
  for (const auto& [id, worn] : ModuleRefer::PlayerModule().UserInfo()->SuitMap()) {
    const auto* suit = ConfigRefer::EquipmentSuitGroupConfig().Find(id);
    // An id without a configured suit, or a suit without boosts, adds no block.
    if (suit != nullptr && suit->IsHaveSuitBenefit()) {
      _suits->Add<SuitTiersComponent>().Show(*suit, worn);
    }
  }
  // The blocks are counted rather than the worn suits, since a lord may wear suits of which none
  // gives a boost.
  SetVisible(no_data_text, _suits->Count() == 0);
}

void PlayerBenefitDetailsMeditor::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_equipment_stats").Size(760, 620);
  // Shares the window with the scrolling body below; OnOpen shows one of the two and hides the
  // other.
  window.Column(BIND(no_data))
      .Centered()
      .Grow()
      .Paragraph("equipment_none_equipped_tip")
      .Name("p_text_no_content_hint");
  Pane body = window.Scroll(BIND(layout_root, "p_layout_group"));
  body.Part(BIND(normal_benefit, "p_comp_panel_equipment"));
  body.Part(BIND(gem_benefit, "p_comp_panel_gem"));
  body.Part(BIND(suit_benefit, "p_comp_panel_suit"));
}

void PlayerBenefitDetailsMeditor::OnOpen() {
  // What counts is whether sums exist, not whether they hold entries. Sums that exist but are
  // empty still open the cards, and the first card then shows its own hint.
  const bool isAnyWorn = ModuleRefer::EquipmentModule().GetUserGainByEquipment().has_value();
  SetVisible(no_data, !isAnyWorn);
  SetVisible(layout_root, isAnyWorn);
  // The cards are filled just when they will be seen; otherwise the hint for the whole window
  // replaces them.
  if (isAnyWorn) {
    using Kind = BenefitDetailsComponent::Kind;
    normal_benefit->SwithchTypeView(Kind::equipment_benefit);
    gem_benefit->SwithchTypeView(Kind::gem_benefit);
    suit_benefit->SwithchTypeView(Kind::suit_benefit);
  }
}
