// Shows a sprite in the scene.
#pragma once

#include "engine/render/scene_renderer.h"
#include "engine/render/sprite.h"

namespace engine {

class SpriteRenderer : public SceneRenderer {
 public:
  enum class DrawMode { Simple, Sliced, Tiled };

  const std::shared_ptr<Sprite>& GetSprite() const { return _sprite; }
  void SetSprite(std::shared_ptr<Sprite> sprite);
  Color GetColor() const { return _color; }
  void SetColor(Color color);
  bool FlipX() const { return _flipX; }
  void SetFlipX(bool flips);
  bool FlipY() const { return _flipY; }
  void SetFlipY(bool flips);
  DrawMode GetDrawMode() const { return _drawMode; }
  void SetDrawMode(DrawMode mode);
  /// The size in the scene for the modes that stretch or repeat.
  Vector2 Size() const { return _size; }
  void SetSize(Vector2 size);

  /// Whether it shows something else than when it was last drawn. Its place doesn't count.
  bool HasChanged() const { return _isDirty; }

  void Draw(DrawList& list) override;
  Bounds WorldBounds() const override;
  static void Describe(ComponentDescription<SpriteRenderer>& type);

 private:
  /// The rectangle that is drawn, around the pivot.
  Rect LocalRect() const;
  void FillMesh();

  std::shared_ptr<Sprite> _sprite;
  Color _color;
  bool _flipX = false;
  bool _flipY = false;
  DrawMode _drawMode = DrawMode::Simple;
  Vector2 _size{1};
  MeshBuilder _mesh;
  bool _isDirty = true;
};

}  // namespace engine
