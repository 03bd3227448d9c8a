// Judges by the looks that all windows share: no window has to say it.
#include "game/ui/costs/costly_button.h"

#include <algorithm>
#include <optional>

#include "data/config/purchase.h"
#include "engine/ui/quick_taps.h"
#include "framework/ui/ui_manager.h"
#include "framework/ui/ui_mediator.h"
#include "game/base/ui_name_constant.h"
#include "game/features/shop/iap/iap_helper.h"
#include "game/ui/base_slider_component.h"
#include "game/ui/costs/cost_button_component.h"
#include "game/ui/costs/shows_needs.h"
#include "game/ui/kit.h"

namespace {

bool HasPrice(const engine::SceneObject& button) {
  return button.GetInParents<CostButtonComponent>() != nullptr ||
         std::ranges::any_of(button.GetAllInChildren<PriceTag>(),
                             [](const PriceTag* price) { return price->Price() > 0; });
}

/// The green button is the deed; others lead to more of what is needed, or tell of it. What finishes the deed
/// at once has a price, which may be free.
bool TakesWhatIsNeeded(const engine::SceneObject& button, const std::string& face) {
  const auto* part = button.GetInParents<AttributeHelper>();
  return (face == "sp_btn_green" || button.GetInChildren<PriceTag>() != nullptr) && part != nullptr &&
         part->Object().GetInChildren<ShowsNeeds>() != nullptr;
}

/// A question's answers have any colour: what it confirms may cost something, to decline never does.
std::optional<bool> IsConfirmation(const engine::SceneObject& button) {
  const auto* window = button.GetInParents<UIMediator>();
  const std::string name = window ? window->Property.UIName() : "";
  if (name != UINameConstant::MessageBoxTwoMediator && name != UINameConstant::MessageBoxTwoTopmostMediator) {
    return std::nullopt;
  }
  return button.Name().starts_with("p_btn_confirm");
}

/// Nobody can call back a letter or what he gives to others.
bool Sends(const engine::SceneObject& button) {
  return button.Name().starts_with("p_btn_send");
}

/// A click beside the news of a purchase closes them before he has read what he has got.
bool HidesPurchase(const engine::SceneObject& control) {
  return engine::QuickTaps::IsByMouse() && control.Name() == "ZBlock" &&
         UIManager::Instance().IsOpened(UINameConstant::IAPPackageBuySuccessUIMediator);
}

}  // namespace

bool IsPaidWithMoney(const engine::SceneObject& control) {
  const auto* caption = control.GetInChildren<engine::Text>();
  return caption != nullptr &&
         std::ranges::any_of(ConfigRefer::IapPlatformConfig().Rows(), [caption](const auto* payment) {
           return caption->GetText().ends_with(IAPHelper::GetFormattedPrice(payment->Id));
         });
}

bool IsCostlyButton(const engine::SceneObject& control) {
  const auto* image = control.Get<engine::Image>();
  const std::string face = image && image->GetSprite() ? image->GetSprite()->Name() : "";
  if (!face.starts_with("sp_btn_")) {
    return HidesPurchase(control);
  }
  const bool stopsMouse =
      engine::QuickTaps::IsByMouse() && (control.GetInParents<BaseSliderComponent>() || Sends(control));
  return IsConfirmation(control).value_or(stopsMouse || face == "sp_btn_red" || HasPrice(control) ||
                                          IsPaidWithMoney(control) || TakesWhatIsNeeded(control, face));
}
