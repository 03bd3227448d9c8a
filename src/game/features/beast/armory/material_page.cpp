// Lays out the table of materials, and composes one.
#include "game/features/beast/armory/material_page.h"

#include "data/config/beast_equipment.h"
#include "data/config/items.h"
#include "game/base/module_refer.h"
#include "game/features/beast/armory/armory_item_cell.h"
#include "game/features/beast/armory/beast_materials.h"
#include "game/features/beast/beast_looks.h"
#include "game/features/inventory/inventory_module.h"
#include "game/features/inventory/items/recipe_component.h"
#include "game/ui/base_slider_component.h"
#include "game/ui/icons/icon_of.h"
#include "util/ui/ui_extension.h"

namespace {

// Draws the table of materials and the panel that composes one. InitStaticUI builds a row for each
// level with a cell for each type, after which GotoScrollRect can centre a row. Feeding the panel
// keeps the material's recipe, sets the slider to what can be made and shows the result; the
// slider then updates the number on the icon, and the button sends recipe and count to the
// inventory module.
constexpr int32_t MaterialTypes = 4;
// Shared by the table's head and its rows, so that the columns line up.
constexpr float LevelColumn = 56;

}  // namespace

/// The materials of one level, below an arrow from the level before.
class BeastMaterialInfoCell : public BaseComponent {
 public:
  using Self = BeastMaterialInfoCell;
  static void Describe(WindowDescription<Self>& part) {
    Pane lines = part.Column().Spacing(0).Centered();
    lines.Image(BIND(_arrow), "sp_icon_arrow_down").Size(22, 22);
    Pane row = lines.Row().Spacing(0);
    row.Heading(BIND(_tierValue)).Size(LevelColumn, 0);
    row.Repeat<BeastArmoryItemCell>(BIND(_materials), MaterialTypes).Share(1);
  }

  void Show(int32_t level, const Delegate<void(int32_t)>& onChosen, int32_t activeMaterialId) {
    SetVisible(_arrow, level > 1);
    _tierValue->SetText(std::to_string(level));
    _materials->Clear();
    for (int32_t type = 1; type <= MaterialTypes; ++type) {
      // Types run from 1 to 4 in the order of the heads in BeastMaterialInfoUIComponent::Describe,
      // so a new type needs a head there too.
      const int32_t item = ConfigRefer::BeastMaterialTypeLevelConfig().GetBeastMaterialId(level, type);
      _materials->Add<BeastArmoryItemCell>().Feed({item, item == activeMaterialId, onChosen});
    }
  }

 private:
  Ref<engine::SceneObject> _arrow;
  Ref<engine::Text> _tierValue;
  Ref<PartList> _materials;
};

REGISTER_PART(BeastMaterialInfoCell);
REGISTER_PART(BeastMaterialInfoUIComponent);
REGISTER_PART(BeastMaterialInfoComponent);

void BeastMaterialInfoUIComponent::Describe(WindowDescription<Self>& part) {
  Pane card = part.Card().Grow();
  Pane heads = card.Row().Centered().Bold().Small();
  heads.Text("beast_armory_level").Size(LevelColumn, 0);
  for (const char* type :
       {"beast_armory_weapon", "beast_armory_armor", "beast_armory_smart", "beast_armory_basic_material"}) {
    heads.Text(type).Share(1);
  }
  card.Scroll(BIND(_scrollRect, "p_scroll_view")).Repeat<BeastMaterialInfoCell>(BIND(_materialLevelGrid));
}

void BeastMaterialInfoUIComponent::InitStaticUI(const Delegate<void(int32_t)>& onChosen,
                                                int32_t activeMaterialId) {
  _materialLevelGrid->Clear();
  // Rows go in from level 1 upwards without gaps; GotoScrollRect counts on level n being at index
  // n - 1.
  for (int32_t level = 1; level <= ConfigRefer::BeastMaterialTypeLevelConfig().MaxBeastMaterialLevel();
       ++level) {
    _materialLevelGrid->Add<BeastMaterialInfoCell>().Show(level, onChosen, activeMaterialId);
  }
}

void BeastMaterialInfoUIComponent::GotoScrollRect(int32_t materialId) {
  // Level 3 is at index 2. For an item that is no material, 0 - 1 turns into a huge size_t, fails
  // the bound and nothing scrolls.
  if (const auto row = static_cast<size_t>(BeastMaterials::LevelOf(materialId) - 1);
      row < _materialLevelGrid->Count()) {
    UIExtension::CenterOn(
        *_scrollRect, *_materialLevelGrid->At<BeastMaterialInfoCell>(row).Get<engine::RectTransform>(), 1);
  }
}

void BeastMaterialInfoComponent::Describe(WindowDescription<Self>& part) {
  Pane top = BeastLooks::DarkCard(part).Row();
  top.Part(BIND(_baseIcon)).Size(110, 110);
  Pane texts = top.Column();
  texts.Heading(BIND(_itemName, "p_text_item_name"));
  texts.Paragraph(BIND(_description)).Small();
  Pane making = part.Card(BIND(_reqGrid)).Grow().Centered();
  making.Heading("id_requirements");
  making.Part(BIND(_requireItem, "p_lower_material"));
  making.Text(BIND(_insufficientHint), "id_not_enough_items_tip").Tinted({0.85f, 0.08f, 0.04f});
  making.Space();
  making.Part(BIND(_slider, "p_group_slider"));
  making.Button(BIND(_synthesizeButton, "p_btn_compose"), "id_uppercase_synthesize", &Self::OnSynthesizeClick)
      .Green()
      .Size(240, 64);
}

void BeastMaterialInfoComponent::OnBound() {
  Listen().On(_slider->valueChanged, &Self::UpdateResultItem);
}

void BeastMaterialInfoComponent::OnFeed(const int32_t& materialId) {
  const auto* item = ConfigRefer::ItemlistConfig().Find(materialId);
  // An unknown item hides the whole panel, and a later known one brings it back.
  Object().SetActive(item != nullptr);
  if (!item) {
    return;
  }
  _itemName->SetText(item->LocColorName());
  _description->SetText(item->LocDescription());
  // Kept for UpdateResultItem and OnSynthesizeClick. Without a recipe the whole requirements card
  // is hidden, and with it the slider and the button.
  _recipe = BeastMaterials::RecipeOf(materialId);
  SetVisible(_reqGrid, _recipe.has_value());
  if (_recipe) {
    ShowRequirements(*_recipe);
  }
  UpdateResultItem();
}

void BeastMaterialInfoComponent::ShowRequirements(const Recipe& recipe) {
  InventoryItemSynthesizeCellData lower = recipe.Materials().front();
  // A cost of 0 or less is taken as nothing to make, without asking for a possible count.
  const int64_t maxCompose = lower.costPerItem > 0 ? recipe.PossibleCount() : 0;
  // With enough for 7 the slider is set up with 1, 1 and 7; with too little, all three are 0.
  const int64_t least = std::min<int64_t>(maxCompose, 1);
  // Read while feeding, so the owner has to set onPreMaterialClick before that.
  lower.onClick = onPreMaterialClick;
  _requireItem->Feed(std::move(lower));
  _slider->SetupFor(Item(), least, least, maxCompose);
  BrimGUIUtils::ButtonEnable(*_synthesizeButton, maxCompose > 0);
  SetVisible(_insufficientHint, maxCompose <= 0);
}

void BeastMaterialInfoComponent::UpdateResultItem() {
  const IconOf::Data icon = IconOf::Item(Item());
  // A recipe that yields 2 at a slider count of 3 shows 6; without a recipe the count is 0.
  icon->ItemCount = _recipe ? _recipe->resultItemCount * _slider->CurCount() : 0;
  _baseIcon->FeedData(icon);
}

void BeastMaterialInfoComponent::OnSynthesizeClick() {
  // Needs a recipe; the button sits in the card that is hidden without one.
  const ItemSynthesizeSender order{_recipe->i_item_compose, _slider->CurCount()};
  ModuleRefer::InventoryModule().RequestItemCompose(order.i_item_compose, order.amount, _synthesizeButton,
                                                    order);
}
