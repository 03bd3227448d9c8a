// What holds for every pane: inherited styles, sizes, overlays and fields; and the roots of windows and
// parts.
#include "framework/ui/look/nested_piece.h"

#include <algorithm>
#include <span>

#include "engine/ui/widgets.h"
#include "framework/ui/look/template_tree.h"
#include "framework/ui/window_description.h"

namespace Brimwork::Nested {

using namespace WindowLook;
using namespace TemplateTree;

namespace {

constexpr float Squeezed = 0.85f;  // a content that is a little too high is pressed together

// Takes a copy and leaves parent as it was, so that WishWidth and WishHeight still see the shape
// the pane lies in. A paper sprite ends an inherited light style, but not the pane's own isLight.
Surroundings Inherit(Surroundings around, const LayoutNode& pane) {
  const bool isOnPaper = pane.IsContainer() && (pane.sprite.starts_with("sp_card") ||
                                                pane.sprite == Inset.sprite || pane.sprite == "sp_bubble");
  around.width = pane.size.x > 0 ? pane.size.x : around.width;
  around.alignment = pane.alignment.value_or(around.alignment);
  around.textSize = pane.textSize > 0 ? pane.textSize : around.textSize;
  around.isLight = pane.isLight || pane.sprite == Tip.sprite || (around.isLight && !isOnPaper);
  around.isBold |= pane.isBold;
  around.isInFoot |= pane.shape == PaneShape::Foot;
  return around;
}

Json& WishesOf(Json& node) {
  Json* wishes = FieldsOf(node, "LayoutElement");
  return wishes ? *wishes : *AddComponent(node, "LayoutElement").Find("fields");
}

// The first wish of a kind starts as -1, -1, which leaves an axis unset, so width and height can
// be wished for separately.
void Wish(Json& wishes, const char* what, size_t axis, float value) {
  if (!wishes[what].IsArray()) {
    wishes.Set(what, Json::Array({-1, -1}));
  }
  wishes.Find(what)->Items()[axis] = value;
}

void WishWidth(Piece& piece, const LayoutNode& pane, const Surroundings& around) {
  if (pane.size.x > 0) {
    piece.size.x = pane.size.x;
  }
  // A width of its own or a tight fit overrules whatever the widget asked for; otherwise a share
  // or growth also makes it stretch.
  piece.stretches = pane.size.x <= 0 && !pane.fits && (piece.stretches || pane.share > 0 || pane.grows);
  Json& wishes = WishesOf(piece.node);
  // A widget that neither stretches nor measures itself keeps its width. Zero means that it has
  // none to wish for, as with a fitting label.
  const bool isFixed = pane.size.x > 0 || (!piece.stretches && !piece.measuresItself && piece.size.x > 0);
  const bool fillsColumn = pane.IsContainer() && around.parent != PaneShape::Row && !pane.fits && !isFixed;
  if (isFixed) {
    // In a row a width of 100 may shrink to 85; elsewhere it doesn't hold its parent open.
    Wish(wishes, "minSize", 0, around.parent == PaneShape::Row ? piece.size.x * Squeezed : 0);
    Wish(wishes, "preferredSize", 0, piece.size.x);
  } else if (piece.stretches && !pane.edge) {
    Wish(wishes, "preferredSize", 0, 0);  // its content doesn't push its neighbours aside
  }
  // Without a minimum the shares alone divide the width: with 300 left, shares of 2 and 1 get 200
  // and 100.
  if (pane.share > 0) {
    Wish(wishes, "minSize", 0, 0);
  }
  Wish(wishes, "flexibleSize", 0, pane.share > 0 ? pane.share : piece.stretches || fillsColumn ? 1 : 0);
}

void WishHeight(Piece& piece, const LayoutNode& pane, const Surroundings& around) {
  Json& wishes = WishesOf(piece.node);
  // A given height beats grows, and grows beats the growth that the widget brought along.
  piece.growth = pane.size.y > 0 ? 0 : pane.grows ? 1 : piece.growth;
  // What measures itself gets no minimum or preferred height here, as that would override its own
  // measure.
  if (pane.size.y > 0 || !piece.measuresItself) {
    piece.size.y = pane.size.y > 0 ? pane.size.y : piece.size.y;
    // At a height of 200 a growing pane may shrink to 100, any other to 170.
    Wish(wishes, "minSize", 1, piece.size.y * (piece.growth >= 1 ? 0.5f : Squeezed));
    Wish(wishes, "preferredSize", 1, piece.size.y);
  }
  // Cards and columns beside each other are equally high, without making their row any higher.
  const bool isLevelled = around.parent == PaneShape::Stack ||
                          (around.parent == PaneShape::Row && (pane.share > 0 || !pane.sprite.empty()));
  // Levelling changes the wish but not piece.growth, so the caller doesn't take it for a claim to
  // spare height.
  Wish(wishes, "flexibleSize", 1, pane.IsContainer() && pane.size.y <= 0 && isLevelled ? 1 : piece.growth);
}

void PutAtEdge(Piece& piece, const LayoutNode& pane) {
  const int edge = static_cast<int>(*pane.edge);
  // Edges count in rows of three from the top left. Edge 5 gives x = 1 and y = 0.5, the middle of
  // the right side, and the factor -1, 0 turns the inset inwards.
  const engine::Vector2 at(static_cast<float>(edge % 3) / 2, 1 - static_cast<float>(edge / 3) / 2);
  Anchor(piece.node, at, piece.size, (1.f - 2.f * at) * pane.inset);
  // The parent's layout ignores an overlay, so it has to size itself.
  const auto fit = static_cast<int>(engine::ContentSizeFitter::FitMode::PreferredSize);
  AddComponent(piece.node, "ContentSizeFitter", Json::Object({{"horizontalFit", fit}, {"verticalFit", fit}}));
}

/// The components that the pane's fields ask for and its shape doesn't bring.
void AddBoundComponents(Json& node, const LayoutNode& pane) {
  bool needsButton =
      pane.isClickable || pane.shape == PaneShape::Button || pane.shape == PaneShape::IconButton;
  std::string button = "UIButton";
  // The first field is skipped, so there must be at least one: subspan(1) of an empty span is
  // undefined.
  for (const FieldDescription* field : std::span(pane.fields).subspan(1)) {
    const engine::ComponentType* type = field->kind->component();
    // A throwaway instance lets dynamic_cast recognise derived components too. It stays null for
    // abstract types and for fields without a component, which then add nothing.
    const auto sample = type && !type->IsAbstract() ? type->Create() : nullptr;
    if (dynamic_cast<engine::Button*>(sample.get()) != nullptr) {
      needsButton = true;
      // A plain Button field keeps the name chosen so far; a derived type replaces it.
      button = type->Name() == "Button" ? button : type->Name();
    } else if (dynamic_cast<engine::Toggle*>(sample.get()) && FieldsOf(node, "Toggle") != nullptr) {
      // The existing Toggle changes its type in place and keeps its fields, instead of getting a
      // second toggle beside it.
      std::ranges::find(node.Find("components")->Items(), "Toggle", [](const Json& component) {
        return component["type"].Text();
      })->Set("type", type->Name());
    } else if (dynamic_cast<engine::Image*>(sample.get()) && FieldsOf(node, "CroppedImage") != nullptr) {
      continue;
    } else if (sample && FieldsOf(node, type->Name()) == nullptr &&
               !dynamic_cast<engine::Transform*>(sample.get()) &&
               !dynamic_cast<engine::Text*>(sample.get())) {
      AddComponent(node, type->Name());
    }
  }
  if (!needsButton || FieldsOf(node, button) != nullptr) {
    return;
  }
  // A button needs a graphic that catches touches: the image if there is one, else the text, else
  // an area added for it.
  if (Json* image = FieldsOf(node, "Image")) {
    image->Set("raycastTarget", true);
  } else if (TextOf(node) != nullptr) {
    TextOf(node)->Set("raycastTarget", true);
  } else {
    AddTouchArea(node);
  }
  AddComponent(node, button);
}

/// `path` leads from the toggles below an object to their group.
void JoinToggles(Json& node, const std::string& path) {
  // A child of the group gets "..", a grandchild "../..", and so on downwards.
  for (Json& child : node.Find("children")->Items()) {
    if (Json* toggle = FieldsOf(child, "Toggle")) {
      toggle->Set("group", path);
    }
    JoinToggles(child, path + "/..");
  }
}

/// The root of a description, without the children that the frame of a window places itself.
LayoutNode BodyOf(const ClassDescription& window) {
  // Works on a copy, as the catalogue's description must keep its children.
  LayoutNode body = *window.layout;
  body.children.remove_if([](const LayoutNode& child) { return child.IsInFrame(); });
  return body;
}

Piece MakeRoot(LayoutNode root, const ClassDescription& description, const Surroundings& around) {
  // A part with a single container becomes a Stack whatever shape its root names; windows and
  // other parts become a Column.
  const bool isOnlyChildAsLarge =
      !description.isWindow && root.children.size() == 1 && root.children.front().IsContainer();
  root.shape = isOnlyChildAsLarge ? PaneShape::Stack : PaneShape::Column;
  return MakeContainer(root, Inherit(around, root));
}

}  // namespace

// Relies on Alignment having the order of TextAnchor's columns. Three anchors make a row, so
// adding 3 moves from the top row to the middle one.
engine::TextAnchor AnchorOf(Alignment alignment, bool isAtTop) {
  return static_cast<engine::TextAnchor>(static_cast<int>(alignment) + (isAtTop ? 0 : 3));
}

// Inherits the style, builds the object, then adds components and wishes. WishWidth must come
// before SetSize, since it settles whether the piece stretches, and children are complete before
// their toggles are joined.
Piece Make(const LayoutNode& pane, Surroundings around) {
  around = Inherit(around, pane);
  Piece piece = pane.IsContainer() ? MakeContainer(pane, around) : MakeWidget(pane, around);
  // Replaces the working name that the widget gave itself, such as "tile".
  piece.node.Set("name", pane.Name());
  AddBoundComponents(piece.node, pane);
  WishWidth(piece, pane, around);
  WishHeight(piece, pane, around);
  SetSize(piece.node, piece.stretches ? around.width : piece.size.x, piece.size.y);
  if (pane.IsOverlay()) {
    pane.edge ? PutAtEdge(piece, pane) : Stretch(piece.node);
    WishesOf(piece.node).Set("ignoreLayout", true);
  }
  if (pane.color) {
    Json* text = TextOf(piece.node);
    if (Json* graphic = text ? text : FieldsOf(piece.node, "Image")) {
      graphic->Set("color", Colored(*pane.color));
    }
  }
  if (pane.isHidden) {
    piece.node.Set("active", false);
  }
  if (pane.hasOneChoice) {
    AddComponent(piece.node, "ToggleGroup");
    JoinToggles(piece.node, "..");
  }
  return piece;
}

Piece MakeBody(const ClassDescription& window, float width) {
  Piece body = MakeRoot(BodyOf(window), window, {.width = width});
  // Weak growth counts as none here: a spacer's 0.002 doesn't make the body claim height.
  Wish(WishesOf(body.node), "flexibleSize", 1, body.growth >= 1 ? 1 : 0);
  return body;
}

Json MakeFrameless(const ClassDescription& window) {
  const Surroundings onScene{.width = ScreenWidth, .alignment = Alignment::Center, .isLight = true};
  Json content = MakeRoot(*window.layout, window, onScene).node;
  content.Set("name", "content");
  // Both measures are needed; with just one the content fills the screen.
  if (window.size.x > 0 && window.size.y > 0) {
    Anchor(content, {0.5f, 0.5f}, window.size);
  } else {
    Stretch(content);
  }
  return content;
}

Json MakePart(const ClassDescription& part, float width) {
  LayoutNode root = *part.layout;
  root.size = part.size;
  // As a Row parent it makes WishWidth keep 0.85 of a fixed width as the minimum.
  const Surroundings around{.width = part.size.x > 0 ? part.size.x : width,
                            .parent = PaneShape::Row,
                            .hasFixedHeight = part.size.y > 0};
  Piece piece = MakeRoot(root, part, around);
  // Must follow MakeRoot, which still reads the sprite; WishHeight would take it as a reason to
  // level.
  root.sprite.clear();  // whether it is levelled with its neighbours is up to the place that it gets
  WishWidth(piece, root, around);
  WishHeight(piece, root, around);
  piece.node.Set("name", part.name);
  SetSize(piece.node, root.fits ? piece.size.x : around.width, piece.size.y);
  AddComponent(piece.node, part.component->Name());
  // A returned member isn't moved by itself, so without std::move the whole tree would be copied.
  return std::move(piece.node);
}

}  // namespace Brimwork::Nested
