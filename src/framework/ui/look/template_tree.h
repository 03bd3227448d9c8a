// Small steps for building object templates as JSON trees.
#pragma once

#include <string_view>

#include "base/json.h"
#include "engine/math/vector.h"
#include "engine/text/text_generator.h"
#include "framework/ui/look/window_look.h"

namespace Brimwork::TemplateTree {

/// The sprites that trees name stay loaded until templates are made of them: each file is read only once.
void ReleaseSprites();

/// A rectangle without components or children.
Json Node(std::string_view name);

Json Colored(const engine::Color& color);
Json& AddComponent(Json& node, std::string_view type, Json fields = Json::Object());
/// The fields of the component of that type; null when the object has none.
Json* FieldsOf(Json& node, std::string_view type);

Json& AddChild(Json& node, Json child);
/// The child of that name; null when there is none.
Json* FindChild(Json& node, std::string_view name);

float NumberOf(const Json& value);
/// The size that the object's rectangle was given; 0 for one that follows its parent.
engine::Vector2 SizeOf(const Json& node);
void SetSize(Json& node, float width, float height);
/// Ties the rectangle's corners to fractions of its parent; `offsets` are left, bottom, right and top.
void Span(Json& node, engine::Vector2 min, engine::Vector2 max, engine::Vector4 offsets);
/// Makes it the content of a scroll view: as wide as the parent, and hanging from its upper edge.
void HangFromTop(Json& node, float sideMargin = 0);
void Stretch(Json& node, float left = 0, float bottom = 0, float right = 0, float top = 0);
/// Places a rectangle of that size at an edge, a corner or the middle of its parent: `at` is a fraction of
/// it.
void Anchor(Json& node, engine::Vector2 at, engine::Vector2 size,
            engine::Vector2 position = engine::Vector2(0));

/// A background with the sprite and colour of a surface.
void AddSurface(Json& node, const WindowLook::Surface& surface, bool takesTouches);
/// Takes touches without being seen.
void AddTouchArea(Json& node);
/// A sprite in its own proportions, or an empty frame until code gives it one.
void AddPicture(Json& node, std::string_view sprite);

void AddText(Json& node, std::string_view text, int size, const engine::Color& color,
             engine::TextAnchor alignment);
/// The fields of the object's text of whichever kind; null when it has none.
Json* TextOf(Json& node);
/// Makes the object's text a TitleText or a HeadingText.
void WriteAs(Json& node, const char* kind);
// These change the object's text, if it has one.
void SetTextSize(Json& node, int size);
void SetTextAlignment(Json& node, engine::TextAnchor alignment);
void SetTextBold(Json& node);
/// Light texts lie on buttons and pictures: they are bold and have an outline.
void SetTextColor(Json& node, const engine::Color& color);

/// What a layout group gives the object; a negative value is no wish.
void AddWishes(Json& node, engine::Vector2 preferred, engine::Vector2 flexible = engine::Vector2(-1));
/// Makes the object's wishes a lower limit: it grows when its text or its children need more.
void LetGrow(Json& node);
void IgnoreLayout(Json& node);
void AddRowLayout(Json& node, engine::TextAnchor alignment, float padding = 0,
                  float spacing = WindowLook::Gap);
/// The children are as wide as the column.
void AddColumnLayout(Json& node, engine::TextAnchor alignment, float padding = 0,
                     float spacing = WindowLook::Gap);

}  // namespace Brimwork::TemplateTree
