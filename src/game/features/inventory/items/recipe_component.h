// RecipeComponent: the body of the compose windows. It shows a recipe's result and materials, and asks how
// often.
#pragma once

#include "framework/ui/kit/window.h"
#include "game/features/inventory/items/recipe.h"

class BaseIcon;
class BaseSliderComponent;
class ItemHeader;

/// A material with its name, and owned against needed for one compose.
class InventoryItemSynthesizeCell : public ListCell<InventoryItemSynthesizeCellData> {
 public:
  using Self = InventoryItemSynthesizeCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const InventoryItemSynthesizeCellData& material) override;

  Ref<BaseIcon> _icon;
};

class RecipeComponent : public BaseComponent {
 public:
  using Self = RecipeComponent;
  static void Describe(WindowDescription<Self>& part);

  /// The slider starts at 1 and reaches as far as the materials do.
  void Show(const Recipe& recipe);
  /// For a window that composes more than is owned.
  void Show(const Recipe& recipe, int64_t count, int64_t maxCount);
  /// How often the player wants to compose.
  int64_t Count() const;

  Signal<> onCountChanged;

 private:
  void OnBound() override;
  void UpdateResultItem();

  Ref<ItemHeader> _result;
  Ref<TableView> _tableView;
  Ref<BaseSliderComponent> _slider;
  Ref<engine::Text> _insufficientHint;
  Recipe _recipe;
};
