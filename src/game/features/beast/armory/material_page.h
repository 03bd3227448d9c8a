// The armory's page of materials: their table by level and type, and the panel that makes one from the level
// below.
#pragma once

#include "game/features/inventory/items/recipe.h"
#include "game/ui/kit.h"

class BaseIcon;
class BaseSliderComponent;
class InventoryItemSynthesizeCell;

class BeastMaterialInfoUIComponent : public BaseComponent {
 public:
  using Self = BeastMaterialInfoUIComponent;

  /// Shows every material with the count that the player has.
  void InitStaticUI(const Delegate<void(int32_t itemId)>& onChosen, int32_t activeMaterialId);
  /// Scrolls the material's row into the middle.
  void GotoScrollRect(int32_t materialId);
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<engine::ScrollView> _scrollRect;
  Ref<PartList> _materialLevelGrid;
};

/// It is fed the material's item.
class BeastMaterialInfoComponent : public Part<int32_t> {
 public:
  using Self = BeastMaterialInfoComponent;
  static void Describe(WindowDescription<Self>& part);

  Delegate<void()> onPreMaterialClick;

 private:
  void OnBound() override;
  void OnFeed(const int32_t& materialId) override;
  void ShowRequirements(const Recipe& recipe);
  void UpdateResultItem();
  void OnSynthesizeClick();

  Ref<BaseIcon> _baseIcon;
  Ref<engine::Text> _itemName;
  Ref<engine::Text> _description;
  Ref<engine::SceneObject> _reqGrid;
  Ref<engine::SceneObject> _insufficientHint;
  Ref<InventoryItemSynthesizeCell> _requireItem;
  Ref<BaseSliderComponent> _slider;
  Ref<engine::Button> _synthesizeButton;
  std::optional<Recipe> _recipe;  // none at the lowest level
};
