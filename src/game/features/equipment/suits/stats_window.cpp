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
  static void Describe(WindowDescription<Self>& part) {
    Pane column = part.Column().Spacing(0);
    column.Text(BIND(_suitName, "p_suit_name")).Bold();
    column.Repeat<EquipmentStoneBenefitComponent>(BIND(_rows)).Spacing(0);
  }

  void Show(const EquipmentSuitGroupConfigCell& suit, int32_t wornPieces) {
    _suitName->SetText(suit.LocName());
    std::vector<EquipmentStoneBenefitData> rows;
    for (const auto& [count, benefits] : suit.BenefitMap()) {
      for (size_t i = 0; i < benefits->size(); ++i) {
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

class PlayerBenefitDetailsMeditor : public Window<> {
 public:
  using Self = PlayerBenefitDetailsMeditor;
  static void Describe(WindowDescription<Self>& window);

 private:
  using Sums = std::optional<EquipmentModule::BenefitSums>;

  void OnOpen() override;
  static void ShowSums(const Ref<PartList>& rows, const Sums& sums);
  void UpdateSuit();

  Ref<engine::SceneObject> no_data;
  Ref<engine::SceneObject> panels;
  Ref<PartList> normal_benefit;
  Ref<PartList> gem_benefit;
  Ref<PartList> suit_benefit;
};

REGISTER_PART(SuitTiersComponent);
REGISTER_WINDOW(PlayerBenefitDetailsMeditor);

void PlayerBenefitDetailsMeditor::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_equipment_stats").Size(760, 620);
  window.Column(BIND(no_data))
      .Centered()
      .Paragraph("equipment_none_equipped_tip")
      .Name("p_text_no_content_hint");
  Pane body = window.Scroll(BIND(panels, "p_layout_group"));
  const auto panel = [&](const char* title) {
    Pane card = body.Card().Spacing(4);
    card.Heading(title).Small();
    return card;
  };
  panel("id_benefits")
      .Repeat<EquipmentStoneBenefitComponent>(BIND(normal_benefit, "p_comp_panel_equipment"))
      .Spacing(0)
      .Empty("no data");
  panel("id_microchip_benefits")
      .Repeat<EquipmentStoneBenefitComponent>(BIND(gem_benefit, "p_comp_panel_gem"))
      .Spacing(0)
      .Empty("equipment_microchip_none_description");
  panel("id_uppercase_set_boosts")
      .Repeat<SuitTiersComponent>(BIND(suit_benefit, "p_comp_panel_suit"))
      .Empty("equipment_set_no_boost_description");
}

void PlayerBenefitDetailsMeditor::OnOpen() {
  const EquipmentModule& module = ModuleRefer::EquipmentModule();
  const Sums pieces = module.GetUserGainByEquipment();
  SetVisible(no_data, !pieces);
  SetVisible(panels, pieces.has_value());
  if (pieces) {
    ShowSums(normal_benefit, pieces);
    ShowSums(gem_benefit, module.GetUserGemBenefitByEquipment());
    UpdateSuit();
  }
}

void PlayerBenefitDetailsMeditor::ShowSums(const Ref<PartList>& rows, const Sums& sums) {
  std::vector<EquipmentStoneBenefitData> list;
  for (const auto& [id, value] : *sums) {
    if (ConfigRefer::BenefitsConfig().Find(id)) {
      list.push_back({.index = static_cast<int32_t>(list.size()),
                      .namehead = {},
                      .color_nul = {},
                      .benefit = {id, value}});
    }
  }
  rows->SetItems(list);
}

void PlayerBenefitDetailsMeditor::UpdateSuit() {
  suit_benefit->Clear();
  for (const auto& [id, worn] : ModuleRefer::PlayerModule().UserInfo()->SuitMap()) {
    const auto* suit = ConfigRefer::EquipmentSuitGroupConfig().Find(id);
    if (suit != nullptr && suit->IsHaveSuitBenefit()) {
      suit_benefit->Add<SuitTiersComponent>().Show(*suit, worn);
    }
  }
}
