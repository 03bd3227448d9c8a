// Builds template trees.
#include "framework/ui/look/template_tree.h"

#include "engine/render/sprite.h"
#include "engine/scene/field.h"
#include "engine/text/font.h"
#include "engine/ui/image.h"
#include "engine/ui/layout_group.h"
#include "framework/ui/shrink_text.h"

namespace Brimwork::TemplateTree {
namespace {

// Builds and changes object templates as JSON: each object has a name, a rect, a list of
// components and a list of children. Node makes all four, and the other functions look them up
// without checking, so they work only on objects of that shape. Components are found again by
// their type name, which lets later steps adjust what earlier ones added. The setters for texts do
// nothing on an object without a text. Sprites found on the way are kept in one list shared by all
// trees until ReleaseSprites empties it.
Json Pair(engine::Vector2 value) {
  return Json::Array({value.x, value.y});
}

Json& Rect(Json& node) {
  return *node.Find("rect");
}

/// Icons of bundles can't be had while a template is made; such an image fetches its own when it awakes.
bool ComesLater(std::string_view sprite) {
  return sprite.starts_with("sp_icon_") || sprite.starts_with("sp_portrait_");
}

// Holding the pointers is what keeps the sprites loaded. A sprite that is used twice stands in the
// list twice, which does no harm.
std::vector<std::shared_ptr<engine::Sprite>>& FoundSprites() {
  static std::vector<std::shared_ptr<engine::Sprite>> sprites;
  return sprites;
}

/// False when there is no such sprite.
bool ShowSprite(Json& node, Json& image, std::string_view sprite) {
  // There are three outcomes: a sprite that is found is written into the image; one that comes
  // later gets a NamedSprite component and leaves the image without "sprite", but still counts as
  // shown; any other gives false and changes nothing. Callers tell the first two apart by whether
  // the image has "sprite".
  if (std::shared_ptr<engine::Sprite> found = engine::FindAsset<engine::Sprite>(sprite)) {
    FoundSprites().push_back(std::move(found));
    image.Set("sprite", sprite);
    return true;
  }
  if (ComesLater(sprite)) {
    image.Set("preserveAspect", true);
    AddComponent(node, "NamedSprite", Json::Object({{"sprite", sprite}}));
  }
  return ComesLater(sprite);
}

Json LayoutFields(engine::TextAnchor alignment, float padding, float spacing, bool fillsWidth) {
  return Json::Object({{"padding", padding},
                       {"spacing", spacing},
                       {"childAlignment", static_cast<int>(alignment)},
                       {"childForceExpandWidth", fillsWidth}});
}

void SetTextField(Json& node, std::string_view name, Json value) {
  if (Json* text = TextOf(node)) {
    text->Set(name, std::move(value));
  }
}

}  // namespace

// Drops only this list's hold; a sprite that something else holds stays loaded.
void ReleaseSprites() {
  FoundSprites().clear();
}

Json Node(std::string_view name) {
  return Json::Object(
      {{"name", name}, {"rect", Json::Object()}, {"components", Json::Array()}, {"children", Json::Array()}});
}

Json Colored(const engine::Color& color) {
  return "#" + ShrinkText::ColorToHex(color, true);
}

// Doesn't look for a component of the same type; of two, FieldsOf finds the first. The result is
// the whole component in the tree, so its fields are one step further down.
Json& AddComponent(Json& node, std::string_view type, Json fields) {
  Json component = Json::Object({{"type", type}});
  component.Set("fields", std::move(fields));  // a list in braces would copy them
  return node.Find("components")->Add(std::move(component));
}

// Points into the tree, so whatever is set there changes the object.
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

// Looks only at direct children, and takes the first of that name.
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

float NumberOf(const Json& value) {
  return static_cast<float>(value.AsDouble());
}

engine::Vector2 SizeOf(const Json& node) {
  const Json& size = node["rect"]["size"];
  return {NumberOf(size[0]), NumberOf(size[1])};
}

// Offsets count to the right and upwards from the anchors, so a margin at the right or top is
// negative here.
void Span(Json& node, engine::Vector2 min, engine::Vector2 max, engine::Vector4 offsets) {
  Rect(node).Set("anchorMin", Pair(min));
  Rect(node).Set("anchorMax", Pair(max));
  Rect(node).Set("offsets", Json::Array({offsets.x, offsets.y, offsets.z, offsets.w}));
}

void HangFromTop(Json& node, float sideMargin) {
  // With the pivot at the upper edge, a change of height moves only the lower one. Both anchors
  // lie on that edge, so the offsets give it the height of one line to begin with.
  Rect(node).Set("pivot", Pair({0.5f, 1}));
  Span(node, {0, 1}, {1, 1}, {sideMargin, -WindowLook::LineHeight, -sideMargin, 0});
}

// Takes all four margins as positive inward distances and turns the signs of two: margins of 12,
// 10, 12 and 6 become the offsets 12, 10, -12 and -6.
void Stretch(Json& node, float left, float bottom, float right, float top) {
  Span(node, {0, 0}, {1, 1}, {left, bottom, -right, -top});
}

// Anchors and pivot share one point, so the rectangle touches the parent with its own matching
// corner or edge: at {1, 1} its upper right corner lies on the parent's, and a position of {-4,
// -4} moves it 4 inwards both ways.
void Anchor(Json& node, engine::Vector2 at, engine::Vector2 size, engine::Vector2 position) {
  Rect(node).Set("anchorMin", Pair(at));
  Rect(node).Set("anchorMax", Pair(at));
  Rect(node).Set("pivot", Pair(at));
  Rect(node).Set("size", Pair(size));
  Rect(node).Set("position", Pair(position));
}

void AddSurface(Json& node, const WindowLook::Surface& surface, bool takesTouches) {
  Json image = Json::Object({{"raycastTarget", takesTouches}});
  // True only for a sprite that comes later. Such an icon keeps its proportions and isn't sliced.
  const bool isIcon = ShowSprite(node, image, surface.sprite) && !image.Has("sprite");
  if (!isIcon) {  // also for a sprite that code sets once its bundle is there
    image.Set("type", static_cast<int>(engine::Image::ImageType::Sliced));
  }
  // The surface's colour only stands in for a missing sprite; one that was found isn't tinted.
  if (!isIcon && !image.Has("sprite")) {
    image.Set("color", Colored(surface.color));
  }
  AddComponent(node, "Image", std::move(image));
}

void AddTouchArea(Json& node) {
  AddComponent(node, "Image", Json::Object({{"color", Colored(engine::Color::Clear())}}));
}

void AddPicture(Json& node, std::string_view sprite) {
  Json image = Json::Object({{"raycastTarget", false}, {"preserveAspect", true}});
  // The second call is made only if the first one fails, so the common icon never replaces a
  // sprite that was found or comes later.
  if (!ShowSprite(node, image, sprite) && !ShowSprite(node, image, WindowLook::Icon.sprite)) {
    image.Set("color", Colored(WindowLook::Icon.color));
  }
  AddComponent(node, "Image", std::move(image));
}

void AddText(Json& node, std::string_view text, int size, const engine::Color& color,
             engine::TextAnchor alignment) {
  AddComponent(node, "ShrinkText",
               Json::Object({{"bestFit", true}, {"raycastTarget", false}, {"text", text}}));
  // The component has to be there before these calls, which otherwise find no text to change.
  SetTextSize(node, size);
  SetTextAlignment(node, alignment);
  SetTextColor(node, color);
}

Json* TextOf(Json& node) {
  for (const char* kind : {"ShrinkText", "RichText", "TitleText", "HeadingText"}) {
    if (Json* text = FieldsOf(node, kind)) {
      return text;
    }
  }
  return nullptr;
}

// Keeps the fields as they are. Later calls of the setters still work, as TextOf knows the other
// kinds, but SetTextColor no longer touches the outline.
void WriteAs(Json& node, const char* kind) {
  for (Json& component : node.Find("components")->Items()) {
    if (component["type"].Text() == "ShrinkText") {
      component.Set("type", kind);
    }
  }
}

void SetTextSize(Json& node, int size) {
  SetTextField(node, "fontSize", size);
  // Text may shrink to half its size but not below 10: 28 gives 14, and 16 gives 10.
  SetTextField(node, "bestFitMinSize", std::max(size / 2, 10));
  SetTextField(node, "bestFitMaxSize", size);
}

void SetTextAlignment(Json& node, engine::TextAnchor alignment) {
  SetTextField(node, "alignment", static_cast<int>(alignment));
}

// Has to come after SetTextColor, which sets the font style anew.
void SetTextBold(Json& node) {
  SetTextField(node, "fontStyle", static_cast<int>(engine::FontStyle::Bold));
}

void SetTextColor(Json& node, const engine::Color& color) {
  // A grey value of exactly 0.6 still counts as dark.
  const bool isLight = color.Grayscale() > 0.6f;
  SetTextField(node, "color", Colored(color));
  SetTextField(node, "fontStyle",
               static_cast<int>(isLight ? engine::FontStyle::Bold : engine::FontStyle::Normal));
  if (Json* text = FieldsOf(node, "ShrinkText")) {  // the only kind that has an outline
    text->Set("outlineSize", isLight ? 1 : 0);
    text->Set("onPaper", !isLight);
    text->Set("outlineColor", Colored(WindowLook::OutlineColor));
  }
}

// Replaces earlier wishes instead of adding a second LayoutElement. An omitted `flexible` also
// overwrites the one set before.
void AddWishes(Json& node, engine::Vector2 preferred, engine::Vector2 flexible) {
  Json* fields = FieldsOf(node, "LayoutElement");
  if (fields == nullptr) {
    fields = AddComponent(node, "LayoutElement").Find("fields");
  }
  fields->Set("preferredSize", Pair(preferred));
  fields->Set("flexibleSize", Pair(flexible));
  // Takes back an earlier LetGrow, so that has to be called after the wishes are set.
  fields->Remove("layoutPriority");
}

// Without wishes there is nothing to loosen, and the object stays as it is.
void LetGrow(Json& node) {
  if (Json* wishes = FieldsOf(node, "LayoutElement")) {
    wishes->Set("layoutPriority", 0);  // of equal priorities the larger wish counts
  }
}

void IgnoreLayout(Json& node) {
  // Makes sure that there is a LayoutElement for the next line, and clears any wishes it had.
  AddWishes(node, engine::Vector2(-1));
  FieldsOf(node, "LayoutElement")->Set("ignoreLayout", true);
}

void AddRowLayout(Json& node, engine::TextAnchor alignment, float padding, float spacing) {
  // Children in a row aren't stretched to fill its width; those in a column are.
  AddComponent(node, "HorizontalLayoutGroup", LayoutFields(alignment, padding, spacing, false));
}

void AddColumnLayout(Json& node, engine::TextAnchor alignment, float padding, float spacing) {
  AddComponent(node, "VerticalLayoutGroup", LayoutFields(alignment, padding, spacing, true));
}

}  // namespace Brimwork::TemplateTree
