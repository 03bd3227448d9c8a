// Graphic: root of everything that a canvas draws. It keeps the triangles of its widget and makes them anew
// only when something that they depend on was marked as changed.
#pragma once

#include <memory>

#include "engine/render/color.h"
#include "engine/render/material.h"
#include "engine/render/vertex.h"
#include "engine/ui/canvas.h"

namespace engine {

class Graphic : public CanvasPart {
 public:
  Color GetColor() const { return _color; }
  void SetColor(Color color);
  void SetAlpha(float alpha) { SetColor(_color.WithAlpha(alpha)); }
  /// A factor on top of the colour, for short-lived looks such as a pressed button.
  void SetTint(Color tint);

  /// The material that was set; none means the default one.
  const std::shared_ptr<Material>& GetMaterial() const { return _material; }
  void SetMaterial(std::shared_ptr<Material> material);
  virtual std::shared_ptr<Texture> MainTexture() const;

  /// Whether touches hit the widget.
  bool raycastTarget = true;
  /// Whether masks around the widget cut it off.
  bool maskable = true;

  void SetAllDirty();
  virtual void SetVerticesDirty();
  virtual void SetMaterialDirty() {}
  virtual void SetLayoutDirty();

  RectTransform& Rectangle() const;
  /// The nearest canvas around the widget; null outside of one.
  Canvas* GetCanvas() const;
  /// Screen pixels for one unit of the canvas.
  float PixelsPerUnit() const;

  /// Whether a point of the widget's own space lies on it.
  virtual bool Contains(const Vector2& point) const;

  /// The triangles in the widget's own space, up to date.
  const MeshBuilder& Mesh();

  Role GetRole() const final { return Role::Graphic; }
  void OnEnable() override;
  void OnDisable() override;
  void OnRectChanged() override;
  void OnParentChanged() override;
  static void Describe(ComponentDescription<Graphic>& type);

 protected:
  /// Fills an empty mesh: a plain rectangle unless a widget draws something else.
  virtual void FillMesh(MeshBuilder& mesh);

 private:
  void Enqueue();

  Color _color;
  Color _tint;
  std::shared_ptr<Material> _material;
  MeshBuilder _mesh;
  Vector2 _filledSize{-1};
  bool _isMeshDirty = true;
  bool _isQueued = false;
  mutable Canvas* _canvas = nullptr;
  mutable uint32_t _canvasRevision = 0;

  friend struct GraphicQueue;
};

/// Changes a widget's triangles after the widget has made them; several run in the order of the components.
class MeshEffect : public Component {
 public:
  virtual void ModifyMesh(MeshBuilder& mesh) = 0;
  void OnEnable() override;
  void OnDisable() override;
};

}  // namespace engine
