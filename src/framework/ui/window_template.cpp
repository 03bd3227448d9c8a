// Templates of windows: made from descriptions, with authored files laid over them.
#include "framework/ui/window_template.h"

#include <algorithm>
#include <deque>
#include <map>
#include <ranges>
#include <stdexcept>

#include "base/unicode.h"
#include "engine/assets/asset_path.h"
#include "engine/assets/find_asset.h"
#include "engine/assets/object_template.h"
#include "engine/render/picture_file.h"
#include "engine/scene/transform.h"
#include "engine/text/glyph_picture.h"
#include "engine/ui/layout_group.h"
#include "engine/ui/toggle.h"
#include "framework/assets/asset_loader.h"
#include "framework/assets/game_object_create_helper.h"
#include "framework/ui/kept_text.h"
#include "framework/ui/kit/late_pages.h"
#include "framework/ui/kit/part_source.h"
#include "framework/ui/look/class_template.h"
#include "framework/ui/look/template_tree.h"
#include "framework/ui/look/window_look.h"
#include "framework/ui/shrink_text.h"
#include "framework/ui/table_view.h"
#include "framework/ui/table_view_ex.h"
#include "framework/ui/toggle_table_view_cell_base.h"
#include "framework/ui/ui_manager.h"
#include "framework/ui/window_description.h"
#include "framework/ui/window_overlay.h"

namespace Brimwork {
namespace {

using ClassAndWidth = std::pair<const ClassDescription*, float>;

/// A part that has a width of its own is the same in any place.
ClassAndWidth KeyOf(const ClassDescription& description, float width) {
  return {&description, description.size.x > 0 ? 0 : width};
}

std::map<ClassAndWidth, std::shared_ptr<engine::SceneObject>>& Made() {
  static std::map<ClassAndWidth, std::shared_ptr<engine::SceneObject>> templates;
  return templates;
}

/// Of the parts that were described last: a window often embeds one many times, and the next window the same.
std::deque<std::pair<ClassAndWidth, Json>>& PartTrees() {
  static std::deque<std::pair<ClassAndWidth, Json>> trees;
  return trees;
}

/// Room for the cells of a table.
float ListWidth(const ScrollingTable& list) {
  const auto* wishes = list.Object().Get<engine::LayoutElement>();
  const bool hasWish = wishes != nullptr && wishes->preferredSize.x > 0;
  const float width = hasWish ? wishes->preferredSize.x : engine::RectOf(list.Object())->Size().x;
  return width - WindowLook::ListPadding - WindowLook::ScrollbarWidth;
}

/// The template of a table's cells. Those without a width of their own follow that of the table.
Ref<engine::RectTransform> CellSource(ScrollingTable& table, const std::type_info& cell, float inGroup) {
  const bool isVertical = table.type == ScrollingTable::TableType::Vertical;
  const float width =
      isVertical ? (ListWidth(table) + table.spacing.x) / inGroup - table.spacing.x : WindowLook::CardWidth;
  const ClassDescription* description = WindowCatalogue::Find(cell);
  if (description == nullptr) {
    throw std::logic_error(TypeName(cell) + " is the cell of a table, but lacks its REGISTER_PART");
  }
  engine::RectTransform* source = engine::RectOf(*WindowTemplates::Of(*description, width));
  if (table.cellFit == ScrollingTable::CellFit::Own) {
    table.cellFit =
        source->Size().x == width ? ScrollingTable::CellFit::Stretch : ScrollingTable::CellFit::Spread;
  }
  if (source->Get<ToggleTableViewCellBase>() != nullptr) {
    table.Object().GetOrAdd<engine::ToggleGroup>();
  }
  return source;
}

void ConnectList(engine::SceneObject& list, const std::vector<const std::type_info*>& cells) {
  if (auto* table = list.Get<TableView>(); table != nullptr && !table->cellSource) {
    table->cellSource =
        CellSource(*table, *cells.front(), static_cast<float>(std::max(table->inGroupNum, 1u)));
  }
  if (auto* table = list.Get<TableViewEx>(); table != nullptr && table->cellSources.empty()) {
    for (const std::type_info* cell : cells) {
      table->cellSources.push_back(CellSource(*table, *cell, 1));
    }
  }
}

/// Cells stand outside of their windows' trees, where their names would get in the way.
void ConnectCells(engine::SceneObject& object) {
  // Inner parts first: a list belongs to the nearest part that knows its name.
  std::vector<AttributeHelper*> owners = object.GetAllInChildren<AttributeHelper>(true);
  std::ranges::reverse(owners);
  for (AttributeHelper* owner : owners) {
    const ClassDescription* description = WindowCatalogue::Find(typeid(*owner));
    if (description == nullptr) {
      continue;
    }
    for (const FieldDescription& field : description->fields) {
      if (field.cells.empty()) {
        continue;
      }
      for (AttributeHelper* list : owner->Object().GetAllInChildren<AttributeHelper>(true)) {
        if (list->Object().Name() == field.value.UniqueName) {
          ConnectList(list->Object(), field.cells);
        }
      }
    }
  }
}

/// About how many objects a class's template has, with the cells of its lists.
size_t CountPieces(const ClassDescription& description) {
  size_t count = 0;
  for (const FieldDescription& field : description.fields) {
    const ClassDescription* part = field.kind != nullptr ? WindowCatalogue::Find(*field.kind->type) : nullptr;
    const ClassDescription* cell =
        field.cells.empty() ? nullptr : WindowCatalogue::Find(*field.cells.front());
    for (const ClassDescription* inner : {part, cell}) {
      count += inner != nullptr && inner != &description ? CountPieces(*inner) : 0;
    }
    count += part == nullptr ? 1 : 0;
  }
  return count;
}

std::vector<const std::type_info*>& PartsOfTheirOwn() {
  static std::vector<const std::type_info*> parts;
  return parts;
}

/// The smallest comes first. Parts that are created by their templates' names or classes are there, too.
std::vector<const ClassDescription*> AllWindowsBySize() {
  std::vector<std::pair<size_t, const ClassDescription*>> windows;
  for (const ClassDescription* window : WindowCatalogue::AllWindows()) {
    windows.emplace_back(CountPieces(*window), window);
  }
  for (const ClassDescription* part : WindowCatalogue::AllParts()) {
    if (!part->prefabPath.empty()) {
      windows.emplace_back(CountPieces(*part), part);
    }
  }
  for (const std::type_info* type : PartsOfTheirOwn()) {
    if (const ClassDescription* part = WindowCatalogue::Find(*type)) {
      windows.emplace_back(CountPieces(*part), part);
    }
  }
  std::ranges::stable_sort(windows, {}, &std::pair<size_t, const ClassDescription*>::first);
  const auto sorted = windows | std::views::values;
  return {sorted.begin(), sorted.end()};
}

/// Those that nobody has looked at yet.
std::optional<std::vector<const ClassDescription*>>& WindowsToPrepare() {
  static std::optional<std::vector<const ClassDescription*>> windows;
  return windows;
}

/// Draws a text's letters into the font's texture, and the figures that come in while its window opens.
void DrawLetters(const ShrinkText& text) {
  const engine::TextGenerationSettings settings = text.GetGenerationSettings({});
  const auto units = static_cast<float>(text.BestFit() ? text.BestFitMaxSize() : settings.fontSize);
  const int size = static_cast<int>(std::lround(units * settings.scaleFactor));
  const std::u16string letters = ToUtf16(text.GetText()) + u"0123456789.,:/%+-";
  settings.font->Request(letters, size, settings.fontStyle);
  if (const float outline = PixelsOnScreen(text.OutlineSize()); outline > 0) {
    settings.font->Request(letters, size, engine::OutlineOf(settings.fontStyle, outline));
  }
}

/// Copies a window once and drops it. The first time takes up to a millisecond longer than all others: code
/// runs and classes are looked for that nobody has needed yet.
void Rehearse(const engine::SceneObject& window) {
  engine::SceneObject& shelf = engine::SceneObject::CreateRect(
      "rehearsal", UIManager::Instance().GetRootForType(UIMediatorType::SceneUI));
  shelf.SetActive(false);
  if (auto* copy = engine::Instantiate(window, &shelf.Place()).Get<AttributeHelper>()) {
    copy->Bind();
    for (LatePages* pages : copy->Object().GetAllInChildren<LatePages>(true)) {
      pages->MakeAll();
    }
    for (const ShrinkText* text : copy->Object().GetAllInChildren<ShrinkText>(true)) {
      DrawLetters(*text);
    }
  }
  engine::DestroyNow(Ref<engine::SceneObject>(&shelf));
}

/// A part can't know where it will stand. What it asks of a layout only takes time where there is none.
void DropIdleWishes(const engine::Transform& place) {
  const bool isLaidOut = place.Object().Get<engine::ILayoutGroup>() != nullptr;
  for (const auto& child : place.Children()) {
    auto* wishes = child->Get<engine::LayoutElement>();
    if (wishes != nullptr && !isLaidOut && child->Get<engine::ILayoutController>() == nullptr) {
      engine::DestroyNow(Ref<engine::Component>(wishes));
    }
    DropIdleWishes(child->Place());
  }
}

Json MakeTree(const ClassDescription& description, float width) {
  return Refined(description.isWindow ? WindowTree(description) : PartTree(description, width), description);
}

/// Parts are also created by the names of their templates.
std::shared_ptr<engine::Asset> MakeTemplate(const std::string& assetName) {
  const ClassDescription* description = WindowCatalogue::FindByPrefab(assetName);
  return description ? std::make_shared<engine::ObjectTemplate>(WindowTemplates::Of(*description)) : nullptr;
}

const MadeAssets madeTemplates(&MakeTemplate);

}  // namespace

Json WindowTemplates::Tree(const ClassDescription& description, float width) {
  if (description.isWindow) {
    return MakeTree(description, width);
  }
  constexpr size_t MostTrees = 200;
  const ClassAndWidth key = KeyOf(description, width);
  const auto known = std::ranges::find(PartTrees(), key, &std::pair<ClassAndWidth, Json>::first);
  if (known != PartTrees().end()) {
    return known->second;
  }
  const Json made = MakeTree(description, width);
  if (PartTrees().size() >= MostTrees) {
    PartTrees().pop_front();
  }
  return PartTrees().emplace_back(key, made).second;
}

std::shared_ptr<engine::SceneObject> WindowTemplates::Of(const ClassDescription& description, float width) {
  std::shared_ptr<engine::SceneObject>& made = Made()[KeyOf(description, width)];
  if (!made) {
    const engine::PictureFile::Patience patience;  // most pictures of a template are never shown
    made = engine::ReadTemplate(MakeTree(description, width), description.name);
    TemplateTree::ReleaseSprites();
    if (!description.prefabPath.empty()) {
      made->SetName(std::string(engine::FileNameOf(description.prefabPath)));  // pools know objects by it
    }
    ConnectCells(*made);
    PartSource::Connect(*made);
    LatePages::Connect(*made);
    DropIdleWishes(made->Place());
  }
  return made;
}

Ref<engine::SceneObject> WindowTemplates::Create(const UIMediatorProperty& property,
                                                 engine::Transform* root) {
  // The registration's path decides. A window that doesn't know that path is still found by its name.
  const ClassDescription* named = WindowCatalogue::FindWindow(property.UIName());
  const bool isOwnPath = named != nullptr && named->PrefabPath() == property.PrefabPath();
  const ClassDescription* description =
      isOwnPath ? named : WindowCatalogue::FindByPrefab(property.PrefabPath());
  if (description == nullptr &&
      !engine::FindAsset<engine::ObjectTemplate>(engine::FileNameOf(property.PrefabPath()))) {
    description = named;
  }
  if (description == nullptr) {
    return GameObjectCreateHelper::CreateUIGameObject(property.PrefabPath());
  }
  return &engine::Instantiate(*Of(*description), root);
}

bool WindowTemplates::PrepareNext() {
  std::optional<std::vector<const ClassDescription*>>& windows = WindowsToPrepare();
  if (!windows) {
    windows = AllWindowsBySize();
  }
  while (!windows->empty()) {
    const ClassDescription& window = *windows->back();
    windows->pop_back();
    if (!Made().contains(KeyOf(window, 0))) {
      Rehearse(*Of(window));
      return true;
    }
  }
  return false;
}

void WindowTemplates::PrepareAlso(const std::type_info& part) {
  PartsOfTheirOwn().push_back(&part);
}

void WindowTemplates::Clear() {
  Made().clear();
  WindowsToPrepare().reset();
  PartTrees().clear();
  ForgetOverlays();
  KeptText::ForgetAll();
}

}  // namespace Brimwork
