// Putting sprites together.
#include "engine/render/still_sprites.h"

#include "engine/render/sprite_renderer.h"
#include "engine/scene/component_type.h"

namespace engine {

// Merges the sprites below an object into a few meshes once, in OnBegin, and afterwards draws only
// those. Each renderer draws a last time into a local list and is then disabled, so that it isn't
// shown twice. Corners are stored with their matrices applied, so later moves have no effect.
REGISTER_COMPONENT(StillSprites);

namespace {

bool LookAlike(const DrawItem& a, const DrawItem& b) {
  return a.texture == b.texture && a.alphaTexture == b.alphaTexture && a.material == b.material &&
         a.sortingLayer == b.sortingLayer && a.sortingOrder == b.sortingOrder && a.properties == b.properties;
}

}  // namespace

void StillSprites::OnBegin() {
  DrawList sprites;
  for (SpriteRenderer* sprite : Object().GetAllInChildren<SpriteRenderer>()) {
    sprite->Draw(sprites);
    sprite->SetEnabled(false);
  }
  for (const DrawItem& sprite : sprites.Items()) {
    // Only the latest part is compared, which keeps the drawing order: looks A, B, A make three
    // parts.
    if (_parts.empty() || !LookAlike(_parts.back().look, sprite)) {
      _parts.push_back({.look = sprite});
      _parts.back().look.matrix = Matrix(1);
    }
    MeshBuilder& mesh = _parts.back().mesh;
    const int first = mesh.VertexCount();
    for (const Vertex& vertex : sprite.vertices) {
      mesh.AddVertex(Vector3(sprite.matrix * Vector4(vertex.position, 1)), vertex.color, vertex.uv0);
    }
    for (size_t i = 0; i + 2 < sprite.indices.size(); i += 3) {
      // Indices count from the sprite's own first corner; after four vertices, 0, 1, 2 become 4,
      // 5, 6.
      const auto corner = [&](size_t at) { return first + static_cast<int>(sprite.indices[i + at]); };
      mesh.AddTriangle(corner(0), corner(1), corner(2));
    }
  }
}

void StillSprites::Draw(DrawList& list) {
  for (const Part& part : _parts) {
    // The copied look still describes the first sprite's triangles, so both lists must be
    // replaced.
    DrawItem item = part.look;
    item.vertices = part.mesh.Vertices();
    item.indices = part.mesh.Indices();
    list.Add(item);
  }
}

}  // namespace engine
