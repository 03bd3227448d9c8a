// Places things on top of a widget.
#include "framework/ui/look/widget_face.h"

#include <algorithm>

#include "framework/ui/look/default_content.h"
#include "framework/ui/look/object_name.h"
#include "framework/ui/look/template_tree.h"

namespace Brimwork {

using namespace WindowLook;
using namespace TemplateTree;
using engine::TextAnchor;

namespace {

using Item = TemplateItem;

constexpr float SignSize = 40;        // in the corner of a card
constexpr float CardLineHeight = 28;  // of the texts on one

bool IsPaper(std::string_view sprite) {
  return HasWord(sprite, {"card"}) || sprite == TabOn.sprite;
}

/// The look of one state of its button.
bool IsLook(const Item& item) {
  return item.role == WidgetRole::Group && !item.hints.sprite.empty();
}

bool IsSign(const Item& item) {
  return IsLook(item) && item.hints.sprite.starts_with("sp_icon_");
}

bool IsCaption(const Item& item) {
  return item.role == WidgetRole::Text;
}

/// Texts and signs on a button or bar are light, unless something like paper lies between.
void LightenFace(Json& node) {
  ForEachNode(node, [](Json& inner) {
    Json* image = FieldsOf(inner, "Image");
    if (image != nullptr && IsPaper((*image)["sprite"].Text())) {
      return false;
    }
    if (image != nullptr && (*image)["sprite"].Text().starts_with("sp_sign_")) {
      image->Remove("color");
    }
    if (FieldsOf(inner, "ShrinkText") != nullptr) {  // no other kind has an outline
      SetTextColor(inner, ButtonTextColor);
      SetTextAlignment(inner, TextAnchor::MiddleCenter);
    }
    return true;
  });
}

/// Keeps clear of a button's rim, and of the thicker edge below it.
void FillButton(Json& node) {
  Stretch(node, 12, 10, 12, 6);
}

/// A picture and a number on a button stand together in its middle.
void CenterRow(Json& node) {
  if (Json* row = FieldsOf(node, "HorizontalLayoutGroup")) {
    row->Set("childAlignment", static_cast<int>(TextAnchor::MiddleCenter));
    row->Set("spacing", Gap / 2);
    for (Json& child : node.Find("children")->Items()) {
      if (TextOf(child) != nullptr) {
        AddWishes(child, {-1, LineHeight});
      }
    }
  }
}

void AddCaption(Json& node, const Item& button) {
  const std::string text = CaptionFor(button);
  std::string sign = button.hints.sprite.starts_with("sp_btn_") ? "" : button.hints.sprite;
  if (text == "+" || text == "-") {
    sign = text == "+" ? "sp_sign_plus" : "sp_sign_minus";
  }
  Json& caption = AddChild(node, Node("caption"));
  FillButton(caption);
  if (sign.empty()) {
    AddText(caption, text, TextSize, ButtonTextColor, TextAnchor::MiddleCenter);
  } else {
    AddPicture(caption, sign);
  }
}

/// On a card the texts stand below the pictures, and small signs in the corner.
void ArrangeCard(Json& node, const Item& card, float width) {
  const bool hasPicture = std::ranges::count(card.children, WidgetRole::Picture, &Item::role) > 0;
  const float texts = hasPicture ? static_cast<float>(std::ranges::count_if(card.children, IsCaption)) : 0;
  float top = 6 + texts * CardLineHeight;  // of the next line
  for (const Item& child : card.children) {
    Json& inside = AddChild(node, Arrange(child, width).node);
    SetTextAlignment(inside, TextAnchor::MiddleCenter);
    if (IsSign(child)) {
      Anchor(inside, {1, 1}, engine::Vector2(SignSize), {-4, -4});
    } else if (IsLook(child)) {
      Stretch(inside);
    } else if (hasPicture && IsCaption(child)) {
      Span(inside, {0, 0}, {1, 0}, {8, top - CardLineHeight, -8, top});
      top -= CardLineHeight;
    } else {
      Stretch(inside, 10, 4 + texts * CardLineHeight, 10, hasPicture ? 10 : 4);
    }
  }
}

void ArrangeButton(Json& node, const Item& button, float width) {
  for (const Item& child : button.children) {
    Json& inside = AddChild(node, Arrange(child, width).node);
    if (IsSign(child)) {
      Anchor(inside, {1, 1}, engine::Vector2(SignSize), {-4, -4});
    } else if (IsLook(child)) {
      Stretch(inside);
    } else {
      FillButton(inside);
      CenterRow(inside);
    }
    LightenFace(inside);
  }
}

void AddButtonFace(Json& node, const Item& button, float width) {
  const bool isPicture = (*FieldsOf(node, "Image"))["preserveAspect"].AsBool();
  // A chosen tab's look and a small sign only cover the button; other looks take its place.
  const bool hasOwnLooks = std::ranges::any_of(button.children, [](const Item& child) {
    return IsLook(child) && child.hints.sprite != TabOn.sprite && !IsSign(child);
  });
  if (hasOwnLooks) {
    *FieldsOf(node, "Image") =
        Json::Object({{"color", Colored(engine::Color::Clear())}});  // only takes touches
  }
  if (std::ranges::any_of(button.children,
                          [](const Item& child) { return HasWord(child.hints.sprite, {"card"}); })) {
    ArrangeCard(node, button, width);
  } else if (!button.children.empty()) {
    ArrangeButton(node, button, width);
  } else if (!isPicture) {
    AddCaption(node, button);
  }
}

}  // namespace

void AddFace(Json& node, const TemplateItem& item, float width) {
  if (item.role == WidgetRole::Button) {
    AddButtonFace(node, item, width);
    return;
  }
  for (const Item& child : item.children) {
    Json inside = Arrange(child, width).node;
    Json* caption =
        item.role == WidgetRole::Toggle && IsCaption(child) ? FindChild(node, "caption") : nullptr;
    if (caption != nullptr) {
      inside.Set("rect", (*caption)["rect"]);  // beside the box, instead of the toggle's own caption
      *caption = std::move(inside);
      continue;
    }
    if (item.role == WidgetRole::Bar) {
      Stretch(inside);
      SetTextSize(inside, TextSize - 4);
      LightenFace(inside);
    } else {
      IsLook(child) ? Stretch(inside) : Stretch(inside, 10, 4, 10, 4);
      SetTextAlignment(inside, TextAnchor::MiddleCenter);
    }
    AddChild(node, std::move(inside));
  }
}

}  // namespace Brimwork
