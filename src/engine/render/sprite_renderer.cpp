// The triangles of a sprite in the scene, made again only when something changed.
#include "engine/render/sprite_renderer.h"

#include "engine/render/sprite_mesh.h"
#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"

namespace engine {

// Keeps the triangles of one sprite in local units around the pivot and hands them to a draw list.
// The setters mark the mesh as outdated only when a value differs, and Draw then has FillMesh
// build it again before passing it on. LocalRect is the common measure: the sliced and tiled modes
// fill it, WorldBounds transforms it, and the ready-made corners of the simple mode span the same
// area.
REGISTER_COMPONENT(SpriteRenderer);

// The properties are bound to the setters and not to the fields, so that writing one marks the
// mesh too.
void SpriteRenderer::Describe(ComponentDescription<SpriteRenderer>& type) {
  type.Base<SceneRenderer>();
  type.Property("sprite", &SpriteRenderer::GetSprite, &SpriteRenderer::SetSprite);
  type.Property("color", &SpriteRenderer::GetColor, &SpriteRenderer::SetColor);
  type.Property("flipX", &SpriteRenderer::FlipX, &SpriteRenderer::SetFlipX);
  type.Property("flipY", &SpriteRenderer::FlipY, &SpriteRenderer::SetFlipY);
  type.Property("drawMode", &SpriteRenderer::GetDrawMode, &SpriteRenderer::SetDrawMode);
  type.Property("size", &SpriteRenderer::Size, &SpriteRenderer::SetSize);
}

void SpriteRenderer::SetSprite(std::shared_ptr<Sprite> sprite) {
  // Compared before the move, which overwrites the old pointer. Only another sprite object counts
  // as a change.
  _isDirty |= sprite != _sprite;
  _sprite = std::move(sprite);
}

void SpriteRenderer::SetColor(Color color) {
  _isDirty |= !(color == _color);
  _color = color;
}

void SpriteRenderer::SetFlipX(bool flips) {
  _isDirty |= flips != _flipX;
  _flipX = flips;
}

void SpriteRenderer::SetFlipY(bool flips) {
  _isDirty |= flips != _flipY;
  _flipY = flips;
}

void SpriteRenderer::SetDrawMode(DrawMode mode) {
  _isDirty |= mode != _drawMode;
  _drawMode = mode;
}

void SpriteRenderer::SetSize(Vector2 size) {
  _isDirty |= size != _size;
  _size = size;
}

Rect SpriteRenderer::LocalRect() const {
  if (!_sprite) {
    return {};
  }
  const Vector2 size = _drawMode == DrawMode::Simple ? _sprite->Size() / _sprite->PixelsPerUnit() : _size;
  // A size of (2, 1) with the pivot (0.5, 0) starts at (-1, 0), which puts the pivot at the
  // origin.
  const Vector2 low = -_sprite->Pivot() * size;
  return {low.x, low.y, size.x, size.y};
}

// Needs a sprite; Draw checks for one before it calls this.
void SpriteRenderer::FillMesh() {
  _isDirty = false;
  _mesh.Clear();
  const float pixelSize = 1 / _sprite->PixelsPerUnit();
  if (_drawMode == DrawMode::Sliced) {
    AddSliced(_mesh, *_sprite, LocalRect(), _color, pixelSize);
  } else if (_drawMode == DrawMode::Tiled) {
    AddTiled(_mesh, *_sprite, LocalRect(), _color, pixelSize);
  } else {
    for (size_t i = 0; i < _sprite->Vertices().size(); ++i) {
      _mesh.AddVertex({_sprite->Vertices()[i], 0}, _color, _sprite->Uvs()[i]);
    }
    const std::vector<uint16_t>& triangles = _sprite->Triangles();
    for (size_t i = 0; i + 2 < triangles.size(); i += 3) {
      _mesh.AddTriangle(triangles[i], triangles[i + 1], triangles[i + 2]);
    }
  }
  // Mirrors about the pivot, as that is the origin: a sprite from 0 to 2 then lies from -2 to 0. A
  // single flip also reverses the winding of the triangles.
  const Vector3 mirror(_flipX ? -1 : 1, _flipY ? -1 : 1, 1);
  for (Vertex& vertex : _mesh.Vertices()) {
    vertex.position *= mirror;
  }
}

void SpriteRenderer::Draw(DrawList& list) {
  // The mark stays set here, so HasChanged remains true until a sprite has been drawn.
  if (!_sprite) {
    return;
  }
  if (_isDirty) {
    FillMesh();
  }
  DrawItem item = MakeItem();
  item.vertices = _mesh.Vertices();
  item.indices = _mesh.Indices();
  // The item gets bare pointers to the textures, so the sprite must live until the item has been
  // used.
  item.texture = _sprite->GetTexture().get();
  item.alphaTexture = _sprite->alphaTexture.get();
  list.Add(item);
}

Bounds SpriteRenderer::WorldBounds() const {
  const Rect rect = LocalRect();
  const Vector2 mirror(_flipX ? -1 : 1, _flipY ? -1 : 1);
  const Vector2 a = rect.Min() * mirror;
  const Vector2 b = rect.Max() * mirror;
  // Mirroring swaps the corners: -1 and 3 become 1 and -3, and the minimum and maximum put them in
  // order again.
  return Transformed(Bounds::FromCorners({glm::min(a, b), 0}, {glm::max(a, b), 0}), Place().LocalToWorld());
}

}  // namespace engine
