// EquipmentSynthesizeUIMediator: composes a material that the forge lacks.
#include "data/config/items.h"
#include "data/config/shop.h"
#include "data/db/package.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/features/economy/resources/formula_helper.h"
#include "game/features/equipment/forge/parameters.h"
#include "game/features/inventory/inventory_module.h"
#include "game/features/inventory/items/recipe_component.h"
#include "game/ui/costs/ask_for_diamonds.h"
#include "game/ui/goods_name.h"
#include "game/ui/kit.h"
#include "net/requests/item.h"

// Offers two ways to compose the same recipe: from materials in the bag, or at once by paying
// diamonds for what is lacking. The count chosen in _body drives both buttons, and UpdateUI
// recomputes them when the count or the player's goods change.
class EquipmentSynthesizeUIMediator : public Window<EquipmentSynthesizeParameter> {
 public:
  using Self = EquipmentSynthesizeUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const EquipmentSynthesizeParameter& given) override;
  void ShowRecipe();
  void UpdateUI();
  /// What is lacking for so many composes, by its offer of the shop.
  Amounts LackingOffers(int64_t composes) const;
  void OnSynthesizeClick();
  void OnQuickSynthesizeClick();
  void OnSynthesizeCallback(const BaseServiceResponse& response);

  Ref<RecipeComponent> _body;
  Ref<engine::Button> _synthesizeButton;
  Ref<engine::Button> _synthesizeQKButton;
  Ref<PriceTag> _quickPrice;
  Recipe _recipe;
};

REGISTER_WINDOW(EquipmentSynthesizeUIMediator);

void EquipmentSynthesizeUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_synthesize_items").Size(720, 0).Sample([] {
    return EquipmentSynthesizeParameter{.itemId = ConfigRefer::ItemlistConfig().s2i("item_forge_ingot"),
                                        .maxNeed = 3};
  });
  window.Part(BIND(_body));
  Pane foot = window.Foot();
  foot.Button(BIND(_synthesizeQKButton, "p_btn_qk_synthesize"), "id_uppercase_instant",
              &Self::OnQuickSynthesizeClick)
      .Yellow()
      .Price(BIND(_quickPrice));
  foot.Button(BIND(_synthesizeButton, "p_btn_s_synthesize"), "id_uppercase_synthesize",
              &Self::OnSynthesizeClick)
      .Green();
}

void EquipmentSynthesizeUIMediator::OnOpen(const EquipmentSynthesizeParameter& given) {
  const auto* item = ConfigRefer::ItemlistConfig().Find(given.itemId);
  // An unknown item and one that can't be composed both end up without a recipe. The body and both
  // buttons are then hidden.
  const auto recipe = Recipe::Of(item ? item->BeComposed2Cell() : nullptr);
  SetVisible(_body, recipe.has_value());
  SetVisible(_synthesizeButton, recipe.has_value());
  SetVisible(_synthesizeQKButton, recipe.has_value());
  if (recipe) {
    // The recipe is stored before the listeners are added, because their handlers read _recipe.
    // Without a recipe nothing is subscribed.
    _recipe = *recipe;
    ShowRecipe();
    Listen().On(_body->onCountChanged, &Self::UpdateUI);
    Listen().Event<GoodsChangedEvent>(&Self::ShowRecipe);
  }
}

void EquipmentSynthesizeUIMediator::ShowRecipe() {
  // A maxNeed of 0 is raised to 1, so the range handed over is never empty. UpdateUI has to follow
  // Show, as it reads the count from the body.
  _body->Show(_recipe, 1, std::max<int64_t>(1, Given().maxNeed));
  UpdateUI();
}

void EquipmentSynthesizeUIMediator::UpdateUI() {
  // The price covers just the shortfall and not the whole cost, so materials in the bag lower it.
  const int64_t price = FormulaHelper::ShopItems2Diamond(LackingOffers(_body->Count()));
  _quickPrice->ShowDiamonds(price);
  // The price is 0 when nothing with a shop offer is lacking. There is then nothing to buy, and
  // the instant button disappears.
  SetVisible(_synthesizeQKButton, price > 0);
  BrimGUIUtils::ButtonEnable(*_synthesizeButton, _recipe.PossibleCount() >= _body->Count());
}

Amounts EquipmentSynthesizeUIMediator::LackingOffers(int64_t composes) const {
  Amounts offers;
  for (const auto& [material, need] : _recipe.cost) {
    // With a need of 4 for each compose, 3 composes and 10 in the bag, 4 * 3 - 10 = 2 are lacking.
    // A result of 0 or less means that the bag has enough, and the material is left out.
    const int64_t lacking = need * composes - DBRefer::PackageDatabase().GetUserItemCount(material);
    const auto* offer = ConfigRefer::ShopLinkConfig().GetNormalByItemId(material);
    if (offer != nullptr && lacking > 0) {
      // The key is the id of the shop offer and not of the material. The price calculation and the
      // quick request both take the amounts in this form.
      offers[offer->InternalId] = lacking;
    }
  }
  return offers;
}

void EquipmentSynthesizeUIMediator::OnSynthesizeClick() {
  // The count is read at the press, so the request asks for the number that the player sees.
  const ItemSynthesizeSender sender{_recipe.i_item_compose, _body->Count()};
  ModuleRefer::InventoryModule()
      .RequestItemCompose(sender.i_item_compose, sender.amount, _synthesizeButton, sender)
      .Then(this, &Self::OnSynthesizeCallback);
}

/// Other orders may use up materials, or bring some, before the player's answer is carried out.
void EquipmentSynthesizeUIMediator::OnQuickSynthesizeClick() {
  // The price comes from the tag on the button, so the question names the same amount that was
  // shown there.
  const int64_t price = _quickPrice->Price();
  const ItemSynthesizeSender sender{_recipe.i_item_compose, _body->Count()};
  // The count and the shortfall are captured by value, so the answer applies to what the player
  // was asked about, even if the window's count changes in the meantime.
  const auto compose = [this, sender, seen = LackingOffers(sender.amount)] {
    // The shortfall is worked out again when the player agrees. If 2 were lacking at the question
    // and one has since arrived, 1 differs from 2: the price no longer fits, so a toast is shown
    // and nothing is sent.
    if (LackingOffers(sender.amount) != seen) {
      return Toast("toast_offer_changed");
    }
    ModuleRefer::InventoryModule()
        .RequestItemQuickCompose(sender.i_item_compose, sender.amount, seen, _synthesizeQKButton, sender)
        .Then(this, &Self::OnSynthesizeCallback);
  };
  // The callback holds a plain pointer to this window, which may close before the question is
  // answered, hence the weak wrapping.
  AskForDiamonds(
      "id_uppercase_confirm",
      Utils::I18NEX("equipment_materials_buy_confirm", AmountFormat::Short(price, RoundOffType::ROUND_UP),
                    GoodsName::OfItem(_recipe.resultItemId)),
      price, Weakly(this, compose));
}

void EquipmentSynthesizeUIMediator::OnSynthesizeCallback(const BaseServiceResponse& response) {
  ToastComposed(response);
  CloseSelf();
}
