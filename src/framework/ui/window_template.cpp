// Templates of windows: made from descriptions, with authored files laid over them.
#include "framework/ui/window_template.h"

#include <map>

#include "engine/assets/asset_path.h"
#include "engine/assets/object_template.h"
#include "engine/scene/transform.h"
#include "engine/ui/layout_group.h"
#include "framework/assets/asset_loader.h"
#include "framework/assets/game_object_create_helper.h"
#include "framework/ui/default_template.h"
#include "framework/ui/table_view.h"
#include "framework/ui/table_view_ex.h"
#include "framework/ui/ui_list.h"
#include "framework/ui/window_description.h"
#include "framework/ui/window_look.h"
#include "framework/ui/window_overlay.h"

namespace Brimwork {
namespace {

/// By class and width.
using Templates = std::map<std::pair<const ClassDescription*, float>, std::shared_ptr<engine::SceneObject>>;

Templates& Made() {
  static Templates templates;
  return templates;
}

/// Room for one item in a list of the default look.
float ListWidth(const engine::Component& list) {
  const auto* wishes = list.Object().Get<engine::LayoutElement>();
  const float width = wishes ? wishes->preferredSize.x : engine::RectOf(list.Object())->Size().x;
  return width - WindowLook::ScrollbarWidth;
}

float CellWidth(const TableView& table) {
  const auto cells = static_cast<float>(table.inGroupNum);
  return (ListWidth(table) - (cells - 1) * table.spacing.x) / cells;
}

/// Cells stand outside of their windows' trees, where their names would get in the way.
void ConnectCells(engine::SceneObject& object, const ClassDescription& description) {
  for (const FieldDescription& field : description.fields) {
    const ClassDescription* cell = field.hints.cell ? WindowCatalogue::Find(*field.hints.cell) : nullptr;
    if (cell == nullptr) {
      continue;
    }
    for (TableView* table : object.GetAllInChildren<TableView>(true)) {
      if (table->Object().Name() == field.value.UniqueName && !table->cellSource) {
        table->cellSource = engine::RectOf(*WindowTemplates::Of(*cell, CellWidth(*table)));
      }
    }
    for (TableViewEx* table : object.GetAllInChildren<TableViewEx>(true)) {
      if (table->Object().Name() != field.value.UniqueName || !table->cellSources.empty()) {
        continue;
      }
      const float width = ListWidth(*table);
      table->cellSources.emplace_back(engine::RectOf(*WindowTemplates::Of(*cell, width)));
      for (const std::type_info* other : field.hints.otherCells) {
        table->cellSources.emplace_back(
            engine::RectOf(*WindowTemplates::Of(*WindowCatalogue::Find(*other), width)));
      }
    }
    for (UIList* list : object.GetAllInChildren<UIList>(true)) {
      if (list->Object().Name() == field.value.UniqueName && !list->_itemPrefab) {
        list->_itemPrefab = WindowTemplates::Of(*cell, ListWidth(*list)).get();
      }
    }
  }
  // Parts inside the window have tables of their own.
  for (AttributeHelper* part : object.GetAllInChildren<AttributeHelper>(true)) {
    const ClassDescription* own = WindowCatalogue::Find(typeid(*part));
    if (own != nullptr && own != &description && &part->Object() != &object) {
      ConnectCells(part->Object(), *own);
    }
  }
}

/// Parts are also created by the names of their templates.
std::shared_ptr<engine::Asset> MakeTemplate(const std::string& assetName) {
  const ClassDescription* description = WindowCatalogue::FindByPrefab(assetName);
  return description ? std::make_shared<engine::ObjectTemplate>(WindowTemplates::Of(*description)) : nullptr;
}

const MadeAssets madeTemplates(&MakeTemplate);

}  // namespace

Json WindowTemplates::Tree(const ClassDescription& description, float width) {
  return Refined(DefaultTemplate(description, width), description);
}

std::shared_ptr<engine::SceneObject> WindowTemplates::Of(const ClassDescription& description, float width) {
  std::shared_ptr<engine::SceneObject>& made = Made()[{&description, width}];
  if (!made) {
    made = engine::ReadTemplate(Tree(description, width), description.name);
    if (!description.prefabPath.empty()) {
      made->SetName(std::string(engine::FileNameOf(description.prefabPath)));  // pools know objects by it
    }
    ConnectCells(*made, description);
  }
  return made;
}

Ref<engine::SceneObject> WindowTemplates::Create(const UIMediatorProperty& property) {
  const ClassDescription* description = WindowCatalogue::FindWindow(property.UIName());
  if (description == nullptr) {
    description = WindowCatalogue::FindByPrefab(property.PrefabPath());
  }
  if (description == nullptr) {
    return GameObjectCreateHelper::CreateUIGameObject(property.PrefabPath());
  }
  return &engine::Instantiate(*Of(*description));
}

void WindowTemplates::Clear() {
  Made().clear();
}

}  // namespace Brimwork
