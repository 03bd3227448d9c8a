// The result's count follows the slider; the materials stay those of one compose.
#include "game/features/inventory/items/recipe_component.h"

#include <algorithm>

#include "game/base/common_constant.h"
#include "game/features/inventory/items/item_header.h"
#include "game/ui/base_slider_component.h"
#include "game/ui/kit.h"
#include "util/ui/ui_utils.h"

// Draws a recipe as its result, a row of material cells and a slider for the count. Show stores
// the recipe, sets the slider's range, fills the cells and then draws the result from the slider's
// count. A slider move passes through the handler set in OnBound, which redraws the result and
// then tells the owning window through onCountChanged.
REGISTER_PART(InventoryItemSynthesizeCell);
REGISTER_PART(RecipeComponent);

void InventoryItemSynthesizeCell::Describe(WindowDescription<Self>& cell) {
  cell.Size(140, 146);
  cell.Stack().Part(BIND(_icon)).Size(96, 96).At(Edge::Top, {0, 4});
}

void InventoryItemSynthesizeCell::OnFeed(const InventoryItemSynthesizeCellData& material) {
  const std::string counts =
      AmountFormat::Whole(material.amountHave) + "/" + AmountFormat::Whole(material.costPerItem);
  // Short means short for one compose, whatever the slider says: 4 owned of 3 needed stays plain
  // even at a count of 2, which takes 6.
  const bool isShort = material.amountHave < material.costPerItem;
  const auto icon = IconOf::Named(
      IconOf::Item(material.itemId, isShort ? UIUtils::Colorful(counts, ColorConstant::TEXT_RED) : counts));
  // Recipe::Materials leaves onClick empty, so its cells have the icon's tips turned off.
  if (!material.onClick) {
    icon->UiTipsType = BaseIcon::BaseIconData::UITipsType::None;
  }
  icon->SetIcon(*_icon, material.onClick);
}

void RecipeComponent::Describe(WindowDescription<Self>& part) {
  Pane body = part.Column().Spacing(8);
  body.Part(BIND(_result));
  Pane heading = body.Row();
  heading.Heading("id_requirements").Name("p_text_requirements");
  heading.Text(BIND(_insufficientHint, "p_text_insufficient_hint"), "id_not_enough_items_tip")
      .Tinted({0.85f, 0.08f, 0.04f})
      .AlignRight()
      .Hidden();
  body.List<InventoryItemSynthesizeCell>(BIND(_tableView)).Sideways().Centered().Size(0, 166);
  body.Part(BIND(_slider, "p_group_slider"));
}

void RecipeComponent::OnBound() {
  Listen().On(_slider->valueChanged, [this] {
    UpdateResultItem();
    onCountChanged();
  });
}

void RecipeComponent::Show(const Recipe& recipe) {
  Show(recipe, 1, recipe.PossibleCount());
}

void RecipeComponent::Show(const Recipe& recipe, int64_t count, int64_t maxCount) {
  _recipe = recipe;
  SetVisible(_insufficientHint, recipe.PossibleCount() <= 0);
  // The upper end never falls below the starting count. With no materials PossibleCount is 0, and
  // max(0, 1) gives a range from 1 to 1 instead of one that ends before it starts.
  _slider->SetupFor(recipe.i_item_compose, count, 1, std::max(maxCount, count));
  _tableView->SetItems(recipe.Materials());
  // This has to follow SetupFor, because the result is multiplied by the count read from the
  // slider.
  UpdateResultItem();
}

int64_t RecipeComponent::Count() const {
  return _slider->CurCount();
}

void RecipeComponent::UpdateResultItem() {
  _result->Show(IconOf::Item(_recipe.resultItemId, Count() * _recipe.resultItemCount));
}
