// U2DSpriteMesh: shows a sprite in the scene, stretched, with borders that keep their size, or in its own
// outline.
#pragma once

#include "engine/render/sprite.h"
#include "util/mesh/u2d_widget_mesh.h"

class U2DSpriteMesh : public U2DWidgetMesh {
 public:
  enum class FillType { Simple, Sliced, Original };
  enum class AspectRatioSource { Free, BasedOnWidth, BasedOnHeight };

  static constexpr int SIMPLE_VERTEX_COUNT = 4;
  static constexpr int SIMPLE_INDEX_COUNT = 6;
  static constexpr int SLICED_VERTEX_COUNT = 16;
  static constexpr int SLICED_INDEX_COUNT = 54;

  const std::shared_ptr<engine::Sprite>& sprite() const { return m_Sprite; }
  void SetSprite(std::shared_ptr<engine::Sprite> sprite) { Change(m_Sprite, std::move(sprite)); }
  FillType fillType() const { return m_FillType; }
  void SetFillType(FillType fillType) { Change(m_FillType, fillType); }
  AspectRatioSource aspectRatio() const { return m_AspectRatioSource; }
  void SetAspectRatio(AspectRatioSource source) { Change(m_AspectRatioSource, source); }

  std::shared_ptr<engine::Texture> GetTexture() const { return m_Sprite ? m_Sprite->GetTexture() : nullptr; }
  engine::Border GetBorder() const { return m_Sprite ? m_Sprite->GetBorder() : engine::Border(); }
  engine::Rect GetTextureRect() const { return m_Sprite ? m_Sprite->TextureRect() : engine::Rect(); }
  /// True when the sprite's own outline is drawn.
  bool IsOriginal() const;
  /// The pivot's distance from the lower left corner, in widget units.
  engine::Vector2 OffsetForPivot() const { return engine::Vector2(width(), height()) * pivot(); }

  void OnGenerateMesh() override;
  static void Describe(engine::ComponentDescription<U2DSpriteMesh>& type);

 private:
  void AdjustSize();
  void RectFill();
  void SimpleFill();
  void SlicedFill();
  void OriginalFill();
  void GenerateMesh();

  std::shared_ptr<engine::Sprite> m_Sprite;
  FillType m_FillType = FillType::Simple;
  AspectRatioSource m_AspectRatioSource = AspectRatioSource::Free;
  engine::Rect m_InnerUV;
  engine::Rect m_OuterUV;
};
