// Graphics and effects at the level of triangles.
#pragma once

#include <memory>

#include "engine/render/mesh.h"
#include "engine/ui/graphic.h"

namespace Brimwork {

/// Tells the glow material about every triangle of a text: the colour in the normal, the size in the second
/// texture coordinate and the glyph's part of the texture in the tangent.
class TextGlow : public engine::MeshEffect {
 public:
  float m_size = 1;
  engine::Color m_glowColor;

  void ModifyMesh(engine::MeshBuilder& mesh) override;
  static void Describe(engine::ComponentDescription<TextGlow>& type);
};

/// Draws a mesh inside the UI.
class UiMesh : public engine::Graphic {
 public:
  const std::shared_ptr<engine::Mesh>& Shape() const { return _mesh; }
  void SetShape(std::shared_ptr<engine::Mesh> mesh);
  void SetPlacement(const engine::Vector3& position, const engine::Vector3& rotation,
                    const engine::Vector3& scale);

  std::shared_ptr<engine::Texture> MainTexture() const override;
  static void Describe(engine::ComponentDescription<UiMesh>& type);

 protected:
  void FillMesh(engine::MeshBuilder& mesh) override;

 private:
  std::shared_ptr<engine::Mesh> _mesh;
  engine::Vector3 _position{0};
  engine::Vector3 _rotation{0};  // degrees
  engine::Vector3 _scale{1};
};

/// Takes touches over its rectangle and draws nothing.
class EmptyMaskableGraphic : public engine::Graphic {
 protected:
  void FillMesh(engine::MeshBuilder&) override {}
};

/// The same, and never made anew.
class RaycastProbe : public engine::Graphic {
 public:
  void SetVerticesDirty() override {}
  void SetMaterialDirty() override {}

 protected:
  void FillMesh(engine::MeshBuilder&) override {}
};

}  // namespace Brimwork
