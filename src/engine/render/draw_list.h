// What a frame shows, before any camera: the renderer sorts and draws it, tests read it.
//
// A component that shows something derives from Drawable, calls Show() when it is enabled and Hide() when it
// is disabled, and adds its triangles whenever it is asked to. A canvas is one Drawable for all its widgets:
// it adds them in hierarchy order, with the same sorting values and the same sort point.
#pragma once

#include <cstdint>
#include <glm/mat4x4.hpp>
#include <glm/vec3.hpp>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/rect.h"
#include "engine/render/material.h"
#include "engine/render/vertex.h"

namespace engine {

class MeshRenderer;
class Stage;

/// One piece of drawing. What it points to must stay unchanged until the frame has been drawn.
struct DrawItem {
  std::string_view name;         // of the scene object, for readable lists
  int layer = 0;                 // 0..31: cameras choose by it
  int sortingLayer = 0;          // lower ones first,
  int sortingOrder = 0;          // then lower orders,
  glm::vec3 sortPoint{0};        // then opaque solids, then what is farther from the camera, then as added
  const Stage* stage = nullptr;  // only the cameras of the same stage see it

  glm::mat4 matrix{1};  // from the vertices' space to the world
  std::span<const Vertex> vertices;
  std::span<const VertexExtra> extras;  // one for each vertex, or none
  std::span<const uint32_t> indices;
  /// Set for a solid: its mesh is lit, and hides what is drawn later in its sorting layer and lies behind it.
  const MeshRenderer* solid = nullptr;

  const Material* material = nullptr;         // none: the default one
  const Texture* texture = nullptr;           // none: "_MainTex" of the block or the material, else white
  const Texture* alphaTexture = nullptr;      // holds the texture's alpha, where the texture itself has none
  const PropertyBlock* properties = nullptr;  // these go before the material's
  float alpha = 1;                            // multiplies the alpha of all vertices
  std::optional<Rect> clip;                   // nothing is drawn outside; x and y of the world
};

class DrawList {
 public:
  void Clear() { _items.clear(); }
  void Add(const DrawItem& item) {
    if (!item.indices.empty()) {
      _items.push_back(item);
    }
  }
  std::span<const DrawItem> Items() const { return _items; }

  /// One line for each piece: name, layer, order, triangles, texture. For tests and for looking at a frame.
  std::string Describe() const;

 private:
  std::vector<DrawItem> _items;
};

class Drawable {
 public:
  virtual ~Drawable();
  /// Adds what is to be seen in this frame.
  virtual void Draw(DrawList& list) = 0;

  /// Asks everything that is shown, in the order in which it was first shown.
  static void DrawAll(DrawList& list);

 protected:
  void Show();
  void Hide();

 private:
  int _place = -1;  // in the list of what is shown
};

}  // namespace engine
