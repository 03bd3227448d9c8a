/*
 * Fills a panel about one chip from its config row: the benefits it gives now, those of the row
 * after it, and the experience still to be paid. Show drives this and refills each part on every
 * call. The lookup of the next row is kept in _next, which the tap handler reads later to open
 * that chip in a window of its own.
 */
#include "game/features/equipment/gems/gem_details.h"

#include "data/config/items.h"
#include "data/config/lord_gem.h"
#include "data/config/resources.h"
#include "game/base/module_refer.h"
#include "game/base/resource_constant.h"
#include "game/features/equipment/gems/equipment_stone_module.h"
#include "game/features/equipment/gems/parameters.h"
#include "game/features/inventory/items/item_header.h"
#include "game/ui/benefits/benefit_rows.h"
#include "game/ui/costs/requirement_item.h"
#include "game/ui/kit.h"

REGISTER_PART(GemDetailPanel);

void GemDetailPanel::Describe(WindowDescription<Self>& part) {
  Pane body = part.Column().Spacing(6);
  body.Part(BIND(_item));
  Pane now = body.Card().Spacing(2).Small();
  now.Heading("id_current_level");
  now.Repeat<EquipmentBenefitItem>(BIND(benefit_root_current)).Spacing(0);
  Pane then = body.Card().Spacing(2).Small().Name("p_next_level").OnClick(&Self::OnNextLevelClicked);
  then.Heading("id_next_level");
  then.Text(BIND(benefit_content_value_next, "p_text_max_level"), "id_uppercase_maxed").Centered();
  then.Repeat<EquipmentBenefitItem>(BIND(benefit_root_next)).Spacing(0);
  body.Repeat<RequirementItem>(BIND(upgrade_root));
}

void GemDetailPanel::Show(const LordGemMainConfigCell& gem, const IconOf::Data& icon) {
  _item->Show(icon);
  UpdateFocusItemBenefit(gem);
  UpdateUpGradeItem(gem);
}

void GemDetailPanel::UpdateFocusItemBenefit(const LordGemMainConfigCell& gem) {
  benefit_root_current->SetItems(gem.Benefits);
  // Null when the lookup finds no chip for gem.Next. The maxed text, the list of next benefits and
  // the tap all depend on this one result, so it has to be set before them.
  _next = ModuleRefer::EquipmentStoneModule().GetGemConfigCellByItem(gem.Next);
  SetVisible(benefit_content_value_next, _next == nullptr);
  benefit_root_next->SetItems(_next ? _next->Benefits : std::vector<Benefit>());
}

void GemDetailPanel::OnNextLevelClicked() {
  // The card stays tappable at the highest level, where there is no row to open.
  if (_next != nullptr) {
    Open<EquipmentStoneUpGradeUIMediator>({.config_cell = _next});
  }
}

void GemDetailPanel::UpdateUpGradeItem(const LordGemMainConfigCell& gem) {
  Amounts experience;
  // Zero or less leaves the map empty, so no requirement is listed. With 300 needed, it holds one
  // entry of 300 under the chip experience resource.
  if (gem.GetNextNeedEXP() > 0) {
    experience[ConfigRefer::ResourceMainConfig().s2i(ResourceConstant::LORD_EQUIPMENT_STONE)] =
        gem.GetNextNeedEXP();
  }
  upgrade_root->SetItems(RequirementItem::Of(experience));
}
