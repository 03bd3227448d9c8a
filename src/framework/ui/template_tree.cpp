// Builds template trees.
#include "framework/ui/template_tree.h"

#include "engine/render/sprite.h"
#include "engine/scene/field.h"
#include "engine/text/font.h"
#include "framework/ui/shrink_text.h"

namespace Brimwork::TemplateTree {
namespace {

// Puts together the Json nodes that describe a template's objects. Node makes the frame with name,
// rect, components and children, and the other functions fill it in. They reach for these keys
// without a check, so a node has to come from Node or have the same shape. Looks and texts become
// entries among the components, which later calls find again by type to change their fields.
Json Pair(engine::Vector2 value) {
  return Json::Array({value.x, value.y});
}

Json& Rect(Json& node) {
  return *node.Find("rect");
}

}  // namespace

Json Node(std::string_view name) {
  return Json::Object(
      {{"name", name}, {"rect", Json::Object()}, {"components", Json::Array()}, {"children", Json::Array()}});
}

Json Colored(const engine::Color& color) {
  return "#" + ShrinkText::ColorToHex(color, true);
}

// Adds without looking for a component of the same type. The returned reference is to the whole
// component, with its settings under "fields".
Json& AddComponent(Json& node, std::string_view type, Json fields) {
  return node.Find("components")->Add(Json::Object({{"type", type}, {"fields", std::move(fields)}}));
}

// Gives the fields of the first component of that type, or null if there is none.
Json* FieldsOf(Json& node, std::string_view type) {
  for (Json& component : node.Find("components")->Items()) {
    if (component["type"].Text() == type) {
      return component.Find("fields");
    }
  }
  return nullptr;
}

Json& AddChild(Json& node, Json child) {
  return node.Find("children")->Add(std::move(child));
}

// Searches direct children only and returns the first of that name, or null.
Json* FindChild(Json& node, std::string_view name) {
  for (Json& child : node.Find("children")->Items()) {
    if (child["name"].Text() == name) {
      return &child;
    }
  }
  return nullptr;
}

void SetSize(Json& node, float width, float height) {
  Rect(node).Set("size", Pair({width, height}));
}

void Stretch(Json& node, float left, float bottom, float right, float top) {
  Rect(node).Set("anchorMin", Pair({0, 0}));
  Rect(node).Set("anchorMax", Pair({1, 1}));
  // Margins count inwards, so right and top are stored negated: 10, 20, 30, 40 become 10, 20, -30,
  // -40.
  Rect(node).Set("offsets", Json::Array({left, bottom, -right, -top}));
}

// One point serves as both anchors and as pivot, so position is the offset between that point of
// the parent and the same point of the node: at 1, 1 a position of -10, -10 leaves a margin of 10
// in the top right corner.
void Anchor(Json& node, engine::Vector2 at, engine::Vector2 size, engine::Vector2 position) {
  Rect(node).Set("anchorMin", Pair(at));
  Rect(node).Set("anchorMax", Pair(at));
  Rect(node).Set("pivot", Pair(at));
  Rect(node).Set("size", Pair(size));
  Rect(node).Set("position", Pair(position));
}

void AddSurface(Json& node, const WindowLook::Surface& surface, bool takesTouches) {
  Json fields = Json::Object({{"raycastTarget", takesTouches}});
  if (engine::FindAsset<engine::Sprite>(surface.sprite)) {
    fields.Set("sprite", surface.sprite);
    // A sprite that is only expected later gets neither picture nor colour here; AddLaterSprite
    // names it instead.
    fields.Set("type", 1);  // sliced
  } else if (!IsLater(surface.sprite)) {
    fields.Set("color", Colored(surface.color));
  }
  AddComponent(node, "Image", std::move(fields));
  // Has to follow AddComponent, because it changes the fields of the Image added there.
  AddLaterSprite(node, surface.sprite);
}

bool IsLater(std::string_view sprite) {
  // No longer true once the sprite can be found, even if the name has one of these prefixes.
  return (sprite.starts_with("sp_icon_") || sprite.starts_with("sp_portrait_")) &&
         !engine::FindAsset<engine::Sprite>(sprite);
}

void AddLaterSprite(Json& node, std::string_view sprite) {
  if (IsLater(sprite)) {
    // The node needs its Image by now; FieldsOf would give null without one.
    FieldsOf(node, "Image")->Set("preserveAspect", true);
    AddComponent(node, "NamedSprite", Json::Object({{"sprite", sprite}}));
  }
}

void AddText(Json& node, std::string_view text, int size, const engine::Color& color, int alignment,
             bool isFitted) {
  Json fields = Json::Object({{"fontSize", size},
                              {"bestFit", isFitted},
                              {"bestFitMinSize", std::max(size / 2, 10)},
                              {"bestFitMaxSize", size},
                              {"alignment", alignment},
                              {"raycastTarget", false},
                              {"text", text}});
  SetTextColor(fields, color);
  AddComponent(node, "ShrinkText", std::move(fields));
}

void SetTextColor(Json& fields, const engine::Color& color) {
  // Light text is set bold with an outline, dark text normal and without one.
  const bool isLight = color.Grayscale() > 0.6f;
  fields.Set("color", Colored(color));
  fields.Set("outlineSize", isLight ? 1 : 0);
  fields.Set("paleOutlineSize", 1);
  fields.Set("fontStyle", static_cast<int>(isLight ? engine::FontStyle::Bold : engine::FontStyle::Normal));
  fields.Set("outlineColor", Colored(WindowLook::OutlineColor));
}

void AddWishes(Json& node, engine::Vector2 preferred, engine::Vector2 flexible, engine::Vector2 min) {
  Json* fields = FieldsOf(node, "LayoutElement");
  // An existing LayoutElement is used again, so a second call replaces the earlier wishes instead
  // of adding a rival component.
  if (fields == nullptr) {
    fields = AddComponent(node, "LayoutElement").Find("fields");
  }
  fields->Set("preferredSize", Pair(preferred));
  fields->Set("flexibleSize", Pair(flexible));
  fields->Set("minSize", Pair(min));
}

void AddLayout(Json& node, bool isHorizontal, float padding, float spacing, int alignment, bool fillsWidth) {
  AddComponent(node, isHorizontal ? "HorizontalLayoutGroup" : "VerticalLayoutGroup",
               Json::Object({{"padding", padding},
                             {"spacing", spacing},
                             {"childAlignment", alignment},
                             {"childForceExpandWidth", fillsWidth}}));
}

}  // namespace Brimwork::TemplateTree
