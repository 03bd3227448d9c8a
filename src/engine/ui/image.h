// Image: shows a sprite, stretched, with fixed borders or repeated. RawImage: shows a texture.
#pragma once

#include "engine/render/sprite.h"
#include "engine/ui/graphic.h"
#include "engine/ui/layout.h"

namespace engine {

class Image : public Graphic, public ILayoutElement {
 public:
  enum class ImageType {
    Simple,  // the whole sprite stretched over the rectangle
    Sliced,  // its borders keep their width
    Tiled,   // repeated at its own size
    Filled,  // only a part of it, see fillAmount
  };
  enum class FillMethod { Horizontal, Vertical, Radial360 };

  const std::shared_ptr<Sprite>& GetSprite() const { return _sprite; }
  /// None shows a plain rectangle in the widget's colour.
  void SetSprite(std::shared_ptr<Sprite> sprite);
  ImageType GetImageType() const { return _type; }
  void SetImageType(ImageType type);
  /// A simple image keeps its sprite's proportions inside the rectangle.
  bool PreserveAspect() const { return _preserveAspect; }
  void SetPreserveAspect(bool isKept);
  /// Shown part of a filled image, 0..1, from the left, the bottom, or clockwise from the top.
  float FillAmount() const { return _fillAmount; }
  void SetFillAmount(float amount);
  FillMethod GetFillMethod() const { return _fillMethod; }
  void SetFillMethod(FillMethod method);

  /// Makes the rectangle as large as the sprite is.
  void SetNativeSize();

  std::shared_ptr<Texture> MainTexture() const override;
  float PreferredSize(int axis) const override;
  static void Describe(ComponentDescription<Image>& type);

 protected:
  void FillMesh(MeshBuilder& mesh) override;

 private:
  /// Units of the canvas for one pixel of the sprite.
  float UnitsPerPixel() const;
  Rect DrawRect() const;
  void FillSliced(MeshBuilder& mesh) const;
  void FillTiled(MeshBuilder& mesh) const;
  void FillPart(MeshBuilder& mesh) const;

  std::shared_ptr<Sprite> _sprite;
  ImageType _type = ImageType::Simple;
  FillMethod _fillMethod = FillMethod::Horizontal;
  bool _preserveAspect = false;
  float _fillAmount = 1;
};

class RawImage : public Graphic {
 public:
  const std::shared_ptr<Texture>& GetTexture() const { return _texture; }
  void SetTexture(std::shared_ptr<Texture> texture) { _texture = std::move(texture); }
  void SetNativeSize();

  std::shared_ptr<Texture> MainTexture() const override { return _texture; }
  static void Describe(ComponentDescription<RawImage>& type);

 protected:
  void FillMesh(MeshBuilder& mesh) override;

 private:
  std::shared_ptr<Texture> _texture;
};

}  // namespace engine
