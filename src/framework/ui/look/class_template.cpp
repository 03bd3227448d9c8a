// The roots of windows and parts, and the objects that descriptions only name.
#include "framework/ui/look/class_template.h"

#include <algorithm>
#include <array>

#include "engine/ui/widgets.h"
#include "framework/ui/look/common_widgets.h"
#include "framework/ui/look/nested_piece.h"
#include "framework/ui/look/template_tree.h"
#include "framework/ui/look/window_frame.h"
#include "framework/ui/rich_text.h"
#include "framework/ui/window_description.h"
#include "framework/ui/window_template.h"

namespace Brimwork {

using namespace WindowLook;
using namespace TemplateTree;

namespace {

/// Has no size until it must fill what a full-screen window leaves free beside a notch.
Json MakeSceneBackground() {
  Json background = Node("scene_bg");
  Anchor(background, {0.5f, 0.5f}, {0, 0});
  AddComponent(background, "Image",
               Json::Object({{"color", Colored(OutlineColor)}, {"raycastTarget", false}}));
  return background;
}

/// The UI manager's own block never comes to the topmost layer, so its windows bring one.
Json MakeTopmostBlock() {
  Json block = Node("block");
  Stretch(block, -WidestMargin, -WidestMargin, -WidestMargin, -WidestMargin);
  AddComponent(block, "Image", Json::Object({{"color", Colored(DimmingColor)}}));
  return block;
}

template <class Widget>
bool Is(const engine::Component* sample) {
  return dynamic_cast<const Widget*>(sample) != nullptr;
}

/// The common widget of the field's kind, or an empty object.
Json MakeNamed(const FieldDescription& field) {
  if (const ClassDescription* part = WindowCatalogue::Find(*field.kind->type)) {
    return WindowTemplates::Tree(*part);
  }
  const engine::ComponentType* type = field.kind->component();
  const auto sample = type && !type->IsAbstract() ? type->Create() : nullptr;
  if (Is<RichText>(sample.get())) {
    return CommonWidgets::MakeRichText();
  }
  if (Is<engine::Text>(sample.get())) {
    return CommonWidgets::MakeText();
  }
  if (Is<engine::Slider>(sample.get())) {
    return field.callbacks.empty() ? CommonWidgets::MakeBar() : CommonWidgets::MakeSlider();
  }
  if (Is<engine::InputField>(sample.get())) {
    return CommonWidgets::MakeInput();
  }
  if (Is<engine::Toggle>(sample.get())) {
    return CommonWidgets::MakeCheckBox();
  }
  Json object = Node(field.value.UniqueName);
  if (Is<engine::Image>(sample.get())) {
    AddPicture(object, {});
  } else if (Is<engine::Button>(sample.get())) {
    AddComponent(object, "Image");  // takes the touches
  }
  return object;
}

/// What the field asks for and the object lacks. Each has a place, and a text its own kind of Text.
void AddComponentOf(const FieldDescription& field, Json& object) {
  constexpr std::array<std::string_view, 3> AlwaysThere{"Text", "Transform", "RectTransform"};
  const engine::ComponentType* type = field.kind->component();
  if (type != nullptr && !type->IsAbstract() && FieldsOf(object, type->Name()) == nullptr &&
      std::ranges::count(AlwaysThere, type->Name()) == 0) {
    AddComponent(object, type->Name());
  }
}

void AddNamedObjects(Json& root, const ClassDescription& description) {
  for (const FieldDescription& field : description.fields) {
    const std::string& name = field.value.UniqueName;
    if (description.Find(name)->isPlaced) {
      continue;
    }
    Json* object = FindChild(root, name);
    if (object == nullptr) {
      object = &AddChild(root, MakeNamed(field));
      object->Set("name", name);
    }
    AddComponentOf(field, *object);
  }
}

}  // namespace

Json WindowTree(const ClassDescription& description) {
  using enum UIMediatorType;
  Json window = Node(description.name);
  Stretch(window);
  AddComponent(window, description.component->Name());
  if (description.fullScreen) {
    AddChild(window, MakeSceneBackground());
  }
  if (!description.isPlain && !IsInMask(description.layer, Hud | SceneUI)) {
    if (description.layer == TopMostHud && !description.fullScreen) {
      AddChild(window, MakeTopmostBlock());
    }
    AddChild(window, MakeFramedWindow(description));
  } else if (description.IsNested()) {
    AddChild(window, Nested::MakeFrameless(description));
  }
  AddNamedObjects(window, description);
  return window;
}

Json PartTree(const ClassDescription& description, float width) {
  if (description.IsNested()) {
    return Nested::MakePart(description, width);
  }
  Json part = Node(description.name);
  SetSize(part, description.size.x > 0 ? description.size.x : width, description.size.y);
  AddNamedObjects(part, description);
  AddComponent(part, description.component->Name());
  return part;
}

}  // namespace Brimwork
