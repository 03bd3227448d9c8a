// A part of a texture, with what is needed to show it: borders that don't stretch, pivot, size in the world.
#pragma once

#include <cstdint>
#include <glm/vec2.hpp>
#include <glm/vec4.hpp>
#include <memory>
#include <vector>

#include "engine/rect.h"
#include "engine/render/texture.h"

namespace engine {

/// Widths of the four edges in pixels.
struct Border {
  float left = 0;
  float bottom = 0;
  float right = 0;
  float top = 0;

  bool IsEmpty() const { return left == 0 && bottom == 0 && right == 0 && top == 0; }
  bool operator==(const Border&) const = default;
};

class Sprite : public Asset {
 public:
  enum class Packing { Tight, Rectangle };

  /// Shows `rect` (pixels of the texture); the pivot is a fraction of the rectangle.
  explicit Sprite(std::shared_ptr<Texture> texture);
  Sprite(std::shared_ptr<Texture> texture, Rect rect, glm::vec2 pivot = {0.5f, 0.5f},
         float pixelsPerUnit = 100, Border border = {});

  const std::shared_ptr<Texture>& GetTexture() const { return _texture; }
  /// The sprite's place in its texture.
  Rect TextureRect() const { return _rect; }
  /// The sprite's own size: the same rectangle at its original place.
  Rect GetRect() const { return _rect; }
  glm::vec2 Size() const { return _rect.Size(); }
  glm::vec2 Pivot() const { return _pivot; }
  float PixelsPerUnit() const { return _pixelsPerUnit; }
  Border GetBorder() const { return _border; }

  /// Texture coordinates of the whole sprite and of the part inside the borders.
  Rect OuterUv() const;
  Rect InnerUv() const;

  /// Set for sprites of an atlas.
  bool isPacked = false;
  Packing packing = Packing::Rectangle;
  /// Holds the sprite's alpha when its texture's format has none.
  std::shared_ptr<Texture> alphaTexture;

  /// The sprite's rectangle in local units around the pivot.
  const std::vector<glm::vec2>& Vertices() const { return _vertices; }
  const std::vector<glm::vec2>& Uvs() const { return _uvs; }
  const std::vector<uint16_t>& Triangles() const { return _triangles; }

 private:
  std::shared_ptr<Texture> _texture;
  Rect _rect;
  glm::vec2 _pivot;
  float _pixelsPerUnit;
  Border _border;
  std::vector<glm::vec2> _vertices;
  std::vector<glm::vec2> _uvs;
  std::vector<uint16_t> _triangles;
};

}  // namespace engine
