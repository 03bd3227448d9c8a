// The triangles of a sprite inside a rectangle: with borders that keep their size, or repeated.
#pragma once

#include "engine/render/sprite.h"
#include "engine/render/vertex.h"

namespace engine {

/// `pixelSize` is the length of one of the sprite's pixels in the rectangle's units. Borders shrink together
/// when the rectangle is too small for them.
void AddSliced(MeshBuilder& mesh, const Sprite& sprite, const Rect& rect, Color32 color, float pixelSize,
               bool fillsCenter = true);
/// Repeats the part inside the borders, from the lower left.
void AddTiled(MeshBuilder& mesh, const Sprite& sprite, const Rect& rect, Color32 color, float pixelSize);

}  // namespace engine
