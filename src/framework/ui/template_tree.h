// Small steps for building object templates as JSON trees.
#pragma once

#include <string>

#include "base/json.h"
#include "engine/math/vector.h"
#include "framework/ui/window_look.h"

namespace Brimwork::TemplateTree {

/// A rectangle without components or children.
Json Node(std::string_view name);

Json Colored(const engine::Color& color);
Json& AddComponent(Json& node, std::string_view type, Json fields = Json::Object());
/// The fields of the component of that type; null when the object has none.
Json* FieldsOf(Json& node, std::string_view type);

Json& AddChild(Json& node, Json child);
/// The child of that name; null when there is none.
Json* FindChild(Json& node, std::string_view name);

void SetSize(Json& node, float width, float height);
void Stretch(Json& node, float left = 0, float bottom = 0, float right = 0, float top = 0);
/// Places a rectangle of that size at an edge, a corner or the middle of its parent: `at` is a fraction of
/// it.
void Anchor(Json& node, engine::Vector2 at, engine::Vector2 size,
            engine::Vector2 position = engine::Vector2(0));

/// A background with the sprite and colour of a surface.
void AddSurface(Json& node, const WindowLook::Surface& surface, bool takesTouches);
/// Icons of bundles can't be had while a template is made; such an image fetches its own when it awakes.
bool IsLater(std::string_view sprite);
void AddLaterSprite(Json& node, std::string_view sprite);
void AddText(Json& node, std::string_view text, int size, const engine::Color& color, int alignment,
             bool isFitted = true);
/// Changes the colour in a text's fields. Light texts lie on buttons and pictures: they are bold and have an
/// outline.
void SetTextColor(Json& fields, const engine::Color& color);
/// What a layout group gives the object: 0 or less is no wish.
void AddWishes(Json& node, engine::Vector2 preferred, engine::Vector2 flexible = engine::Vector2(-1),
               engine::Vector2 min = engine::Vector2(-1));
/// A row or a column.
void AddLayout(Json& node, bool isHorizontal, float padding, float spacing, int alignment, bool fillsWidth);

}  // namespace Brimwork::TemplateTree
