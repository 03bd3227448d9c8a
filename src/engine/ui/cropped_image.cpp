// CroppedImage: a picture that fills its rectangle and keeps its proportions. What is too much at two sides
// isn't drawn. Its corners can be round.
#include <array>
#include <cmath>
#include <numbers>

#include "engine/scene/component_type.h"
#include "engine/ui/image.h"

namespace engine {

class CroppedImage : public Image {
 public:
  static void Describe(ComponentDescription<CroppedImage>& type) {
    type.Base<Image>();
    type.Field("outset", &CroppedImage::_outset);
    type.Field("radius", &CroppedImage::_radius);
  }

 protected:
  void FillMesh(MeshBuilder& mesh) override {
    const Rect inner = Rectangle().GetRect();
    const Rect rect{inner.x - _outset, inner.y - _outset, inner.width + 2 * _outset,
                    inner.height + 2 * _outset};
    if (!GetSprite() || rect.width <= 0 || rect.height <= 0) {
      return;
    }
    const Vector2 scale = rect.Size() / GetSprite()->Size();
    const Rect uv = GetSprite()->OuterUv();
    const Vector2 seen = uv.Size() * scale / std::max(scale.x, scale.y);
    const Vector2 uvMin = uv.Center() - seen / 2.f;
    if (_radius <= 0) {
      mesh.AddQuad(rect.Min(), rect.Max(), GetColor(), uvMin, uvMin + seen);
      return;
    }
    const auto add = [&](Vector2 place, float alpha) {
      const Vector2 at = (place - rect.Min()) / rect.Size();
      mesh.AddVertex(Vector3(place, 0), GetColor().WithAlpha(GetColor().a * alpha), uvMin + seen * at);
    };
    add(rect.Center(), 1);
    AddRim(mesh, rect, add);
  }

 private:
  /// A fan from the middle to the edge, which fades over the last unit.
  template <class Add>
  void AddRim(MeshBuilder& mesh, const Rect& rect, const Add& add) const {
    constexpr int Steps = 6;  // of a corner
    constexpr int Count = 4 * (Steps + 1);
    const float radius = std::min({_radius, rect.width / 2, rect.height / 2});
    for (int i = 0; i < Count; ++i) {
      const int corner = i / (Steps + 1);
      const float angle = static_cast<float>(i - corner) * std::numbers::pi_v<float> / (2 * Steps);
      const Vector2 direction(std::cos(angle), std::sin(angle));
      const Vector2 side(corner == 0 || corner == 3 ? 1 : -1, corner < 2 ? 1 : -1);
      const Vector2 center = rect.Center() + side * (rect.Size() / 2.f - radius);
      add(center + direction * (radius - 1), 1);
      add(center + direction * radius, 0);
      const int inner = 1 + 2 * i;
      const int next = 1 + 2 * ((i + 1) % Count);
      mesh.AddTriangle(0, inner, next);
      mesh.AddTriangle(inner, inner + 1, next + 1);
      mesh.AddTriangle(inner, next + 1, next);
    }
  }

  float _outset = 0;  // how far it covers what lies around its rectangle
  float _radius = 0;
};
REGISTER_COMPONENT(CroppedImage);

}  // namespace engine
