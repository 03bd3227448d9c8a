// CroppedImage: a picture that fills its rectangle and keeps its proportions. What is too much at two sides
// isn't drawn.
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"

namespace engine {

class CroppedImage : public Image {
 public:
  static void Describe(ComponentDescription<CroppedImage>& type) { type.Base<Image>(); }

 protected:
  void FillMesh(MeshBuilder& mesh) override {
    const Rect rect = Rectangle().GetRect();
    if (!GetSprite() || rect.width <= 0 || rect.height <= 0) {
      return;
    }
    const Vector2 scale = rect.Size() / GetSprite()->Size();
    const Rect uv = GetSprite()->OuterUv();
    const Vector2 seen = uv.Size() * scale / std::max(scale.x, scale.y);
    mesh.AddQuad(rect.Min(), rect.Max(), GetColor(), uv.Center() - seen / 2.f, uv.Center() + seen / 2.f);
  }
};
REGISTER_COMPONENT(CroppedImage);

}  // namespace engine
