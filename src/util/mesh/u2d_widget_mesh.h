// U2DWidgetMesh: root of the labels, icons and bars that float in the scene. Each builds its own small mesh,
// at most once a frame and only after something changed.
//
// Sizes are in widget units, of which one is `pixelSize` long in the object's own space. The pivot is the
// fraction of the size at which the object's origin lies; y points up.
#pragma once

#include <memory>
#include <vector>

#include "engine/rect.h"
#include "engine/render/color.h"
#include "engine/render/material.h"
#include "framework/core/brim_behaviour.h"

namespace engine {
class Mesh;
class MeshFilter;
class MeshRenderer;
}  // namespace engine

class U2DWidgetMesh : public BrimBehaviour {
 public:
  virtual void OnGenerateMesh() = 0;
  virtual std::shared_ptr<engine::Material> material() const { return m_Material; }
  virtual void SetMaterial(std::shared_ptr<engine::Material> material) {
    Change(m_Material, std::move(material));
  }

  engine::Color color() const { return m_Color; }
  void SetColor(engine::Color color) { Change(m_Color, color); }
  float width() const { return m_Width; }
  void SetWidth(float width) { Change(m_Width, width); }
  float height() const { return m_Height; }
  void SetHeight(float height) { Change(m_Height, height); }
  engine::Vector2 pivot() const { return m_Pivot; }
  void SetPivot(engine::Vector2 pivot);
  float pixelSize() const { return m_PixelSize; }
  void SetPixelSize(float pixelSize) { Change(m_PixelSize, pixelSize); }

  void SetDirty() { m_Dirty = true; }
  bool IsDirty() const { return m_Dirty; }
  /// The widget's rectangle in the object's own space.
  engine::Rect rect() const;

  void Release() override {}
  void OnBegin() override;
  void OnFrame() override;
  static void Describe(engine::ComponentDescription<U2DWidgetMesh>& type);

 protected:
  /// Stores a setting and marks the widget when the value is another one.
  template <class T>
  void Change(T& setting, T value) {
    if (!(setting == value)) {
      setting = std::move(value);
      m_Dirty = true;
    }
  }
  /// Finds the components that show the mesh, on this object or below it, and makes the mesh.
  void EnsureMesh();
  /// Fills the mesh, and gives it and the material to the components that show them.
  void ShowMesh();

  std::shared_ptr<engine::Mesh> m_Mesh;
  std::vector<engine::Vector3> m_Vertices;
  std::vector<engine::Vector2> m_UVs;
  std::vector<engine::Color> m_Colors;
  std::vector<int> m_Indices;
  Ref<engine::MeshFilter> m_MeshFilter;
  Ref<engine::MeshRenderer> m_MeshRenderer;

 private:
  std::shared_ptr<engine::Material> m_Material;
  engine::Color m_Color;
  float m_Width = 100;
  float m_Height = 100;
  engine::Vector2 m_Pivot{0.5f, 0.5f};
  float m_PixelSize = 1;
  bool m_Dirty = false;
};
