// InventoryItemSynthesizeUIMediator: composes an item from its materials.
#include "data/config/items.h"
#include "data/config/shop.h"
#include "data/db/package.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/features/economy/resources/formula_helper.h"
#include "game/features/inventory/inventory_module.h"
#include "game/features/inventory/items/parameters.h"
#include "game/features/inventory/items/recipe_component.h"
#include "game/ui/kit.h"
#include "net/requests/item.h"

// Composes an item from owned materials, or with a second button that also buys what is short.
// OnOpen finds the recipe, chooses the buttons and starts listening; without a recipe the body and
// the buttons are hidden. A change of goods runs ShowRecipe, which redraws everything, while a
// slider move runs just UpdateUI. The chosen count lives in the RecipeComponent, and both click
// handlers read it there.
class InventoryItemSynthesizeUIMediator : public Window<ItemSynthesizeParameter> {
 public:
  using Self = InventoryItemSynthesizeUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const ItemSynthesizeParameter& given) override;
  void ShowRecipe();
  void UpdateUI();
  void OnSynthesizeClick();
  void OnQuickSynthesizeClick();

  Ref<RecipeComponent> _body;
  Ref<engine::Button> _synthesizeButton;
  Ref<engine::Button> _synthesizeSButton;
  Ref<engine::Button> _synthesizeQKButton;
  Ref<PriceTag> _quickPrice;
  Recipe _recipe;
};

REGISTER_WINDOW(InventoryItemSynthesizeUIMediator);

namespace {

std::optional<Recipe> RecipeFor(const ItemSynthesizeParameter& given) {
  const auto* item = ConfigRefer::ItemlistConfig().Find(given.itemId);
  if (item == nullptr) {
    return std::nullopt;
  }
  // Recipe::Of accepts a null row, so a lookup that finds nothing ends as no recipe without a
  // check here.
  return Recipe::Of(given.useComposedID ? item->BeComposed2Cell()
                                        : ConfigRefer::ItemComposeConfig().Find(item->Para1));
}

/// Of each material that is short, the whole cost of one compose, by its offer of the shop.
Amounts OffersToBuy(const Recipe& recipe) {
  Amounts offers;
  for (const auto& [material, need] : recipe.cost) {
    const auto* offer = ConfigRefer::ShopLinkConfig().GetNormalByItemId(material);
    // The test is against one compose, not the slider's count. A material that is short but has no
    // offer is left out.
    if (offer != nullptr && DBRefer::PackageDatabase().GetUserItemCount(material) < need) {
      // The key is the offer's id, not the item's. With 3 owned of 5 needed the entry is 5, not
      // the missing 2.
      offers[offer->InternalId] = need;
    }
  }
  return offers;
}

}  // namespace

void InventoryItemSynthesizeUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_synthesize_items").Size(720, 0).Sample([] {
    return ItemSynthesizeParameter{.itemId = ConfigRefer::ItemlistConfig().s2i("item_teleport_shard")};
  });
  window.Part(BIND(_body));
  Pane foot = window.Foot();
  foot.Button(BIND(_synthesizeButton, "p_btn_synthesize"), "id_uppercase_synthesize",
              &Self::OnSynthesizeClick)
      .Green();
  foot.Button(BIND(_synthesizeSButton, "p_btn_s_synthesize"), "id_uppercase_synthesize",
              &Self::OnSynthesizeClick)
      .Green();
  foot.Button(BIND(_synthesizeQKButton, "p_btn_qk_synthesize"), "id_uppercase_synthesize",
              &Self::OnQuickSynthesizeClick)
      .Yellow()
      .Price(BIND(_quickPrice));
}

void InventoryItemSynthesizeUIMediator::OnOpen(const ItemSynthesizeParameter& given) {
  const auto recipe = RecipeFor(given);
  SetVisible(_body, recipe.has_value());
  SetVisible(_synthesizeButton, recipe && !given.useQuick);
  SetVisible(_synthesizeSButton, recipe && given.useQuick);
  SetVisible(_synthesizeQKButton, recipe && given.useQuick);
  if (recipe) {
    // ShowRecipe and the click handlers read this member, so it must be set before the first
    // drawing.
    _recipe = *recipe;
    ShowRecipe();
    Listen().On(_body->onCountChanged, &Self::UpdateUI);
    // Listening starts just when there is a recipe; otherwise a change of goods would draw the
    // empty default one.
    Listen().Event<GoodsChangedEvent>(&Self::ShowRecipe);
  }
}

void InventoryItemSynthesizeUIMediator::ShowRecipe() {
  _body->Show(_recipe);
  // The price depends on the bag and the recipe, not on the slider, so it is renewed here and not
  // in UpdateUI.
  _quickPrice->ShowDiamonds(FormulaHelper::ShopItems2Diamond(OffersToBuy(_recipe)));
  // The button is judged last because Show has just set the slider whose count it is compared
  // with.
  UpdateUI();
}

void InventoryItemSynthesizeUIMediator::UpdateUI() {
  // The slider starts at 1, so with no materials 0 >= 1 fails and the button is disabled.
  BrimGUIUtils::ButtonEnable(*_synthesizeButton, _recipe.PossibleCount() >= _body->Count());
}

void InventoryItemSynthesizeUIMediator::OnSynthesizeClick() {
  // The id and the count are copied before sending, so the toast tells what was ordered even if
  // the slider has moved by the time the answer comes.
  const ItemSynthesizeSender sender{_recipe.i_item_compose, _body->Count()};
  ModuleRefer::InventoryModule()
      .RequestItemCompose(sender.i_item_compose, sender.amount, _synthesizeButton, sender)
      .Then(&ModuleRefer::InventoryModule(), &ToastComposed)  // also for whoever has gone on
      .Then(this, &Self::CloseSelf);
}

void InventoryItemSynthesizeUIMediator::OnQuickSynthesizeClick() {
  // The offers are worked out afresh from the bag at the click, not kept from when the price was
  // drawn.
  ModuleRefer::InventoryModule()
      .RequestItemQuickCompose(_recipe.i_item_compose, _body->Count(), OffersToBuy(_recipe),
                               _synthesizeQKButton)
      .Then(this, &Self::CloseSelf);
}
