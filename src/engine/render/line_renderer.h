// A line of thin quads through points of the scene.
#pragma once

#include <vector>

#include "engine/render/scene_renderer.h"

namespace engine {

class LineRenderer final : public SceneRenderer {
 public:
  std::vector<Vector3> points;
  float startWidth = 0.1f;
  float endWidth = 0.1f;
  Color startColor;
  Color endColor;
  bool isLoop = false;
  bool usesWorldSpace = true;
  /// The line lies flat on surfaces with this normal: (0, 0, -1) for upright scenes, (0, 1, 0) for the
  /// ground.
  Vector3 normal{0, 0, -1};
  /// Length of the line that shows the texture once; 0 stretches it over the whole line.
  float textureLength = 0;

  void Draw(DrawList& list) override;
  Bounds WorldBounds() const override;
  static void Describe(ComponentDescription<LineRenderer>& type);

 private:
  void FillMesh();

  MeshBuilder _mesh;
};

}  // namespace engine
