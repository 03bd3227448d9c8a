// A widget with a model, which goes once it has been drawn.
#include "engine/model/model_rehearsal.h"

#include "engine/model/model_view.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/renderer.h"
#include "engine/scene/transform.h"

namespace engine {

namespace {

/// A triangle whose corners hang on two bones or on four: there is a program for each.
std::shared_ptr<Mesh> MakeSmallFigure(const Vector4& weights) {
  auto figure = std::make_shared<Mesh>("small figure");
  figure->SetVertices(std::array<Vector3, 3>{{{-1, 0, 0}, {0, 2, 0}, {1, 0, 0}}});
  figure->SetNormals(std::array<Vector3, 3>{forward, forward, forward});
  figure->SetTriangles(std::array{0, 1, 2});
  figure->SetSkin({.joints = {Skin::Joint()}, .influences = std::vector(3, Skin::Influence{{}, weights})});
  return figure;
}

}  // namespace

bool RehearseModels(Transform& canvas) {
  constexpr int Pictures = 2;  // only from the second one on, the target has its depth from the start
  static bool isDone = false;
  if (Renderer::Current() == nullptr || std::exchange(isDone, true)) {
    return false;
  }
  SceneObject& widget = SceneObject::CreateRect("rehearsal", &canvas);
  RectOf(widget)->SetSize({3, 5});  // whose picture has no side of 2, 4, 8 or 16 pixels, as in windows
  widget.SetLayer(canvas.Object().Layer());
  auto& view = widget.Add<ModelView>();
  view.SetColor(Color::Clear());
  view.raycastTarget = false;
  Transform& stage = widget.Place().Child(0);
  for (const Vector4& weights : {Vector4(0.5f, 0.5f, 0, 0), Vector4(0.25f)}) {
    SceneObject& figure = SceneObject::Create("figure");
    figure.Place().SetParent(&stage, false);
    figure.Add<SkinnedMeshRenderer>().mesh = MakeSmallFigure(weights);
  }
  stage.Get<PreviewStage>()->GetCamera().onRendered.Add([widget = Ref(&widget), left = Pictures]() mutable {
    if (--left == 0) Destroy(widget);
  });
  return true;
}

}  // namespace engine
