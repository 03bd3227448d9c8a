// A stage of its own, which goes once it has been drawn.
#include "engine/model/model_rehearsal.h"

#include "engine/model/preview_stage.h"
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

bool RehearseModels() {
  static bool isDone = false;
  if (Renderer::Current() == nullptr || std::exchange(isDone, true)) {
    return false;
  }
  SceneObject& stage = SceneObject::Create("rehearsal");
  for (const Vector4& weights : {Vector4(0.5f, 0.5f, 0, 0), Vector4(0.25f)}) {
    SceneObject& figure = SceneObject::Create("figure");
    figure.Place().SetParent(&stage.Place(), false);
    figure.Add<SkinnedMeshRenderer>().mesh = MakeSmallFigure(weights);
  }
  PreviewStage& view = stage.Add<PreviewStage>();
  view.SetTarget(std::make_shared<TargetTexture>(16, 16));
  view.GetCamera().onRendered.Add([stage = Ref(&stage)] { Destroy(stage); });
  return true;
}

}  // namespace engine
