// Judges by the looks that all windows share: no window has to say it.
#include "game/ui/costs/costly_button.h"

#include <algorithm>

#include "game/ui/costs/cost_button_component.h"
#include "game/ui/costs/requirement_item.h"
#include "game/ui/costs/resource_requirement_item.h"
#include "game/ui/kit.h"

namespace {

bool HasPrice(const engine::SceneObject& button) {
  return button.GetInParents<CostButtonComponent>() != nullptr ||
         std::ranges::any_of(button.GetAllInChildren<PriceTag>(),
                             [](const PriceTag* price) { return price->Price() > 0; });
}

/// What a line of the list offers is more of what is needed.
bool IsPartWithNeeds(const engine::SceneObject& button) {
  const auto* part = button.GetInParents<AttributeHelper>();
  return part != nullptr && dynamic_cast<const RequirementItem*>(part) == nullptr &&
         (part->Object().GetInChildren<RequirementItem>() != nullptr ||
          part->Object().GetInChildren<ResourceRequirementSubItem>() != nullptr);
}

}  // namespace

bool IsCostlyButton(const engine::SceneObject& control) {
  const auto* image = control.Get<engine::Image>();
  const std::string face = image && image->GetSprite() ? image->GetSprite()->Name() : "";
  return face.starts_with("sp_btn_") &&
         (face == "sp_btn_red" || HasPrice(control) || (face == "sp_btn_green" && IsPartWithNeeds(control)));
}
