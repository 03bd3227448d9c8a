// PoseMemory: where the clips of a model have put the joints of its meshes. The next figure of its kind, or
// the next run of a clip, needn't work it out again.
#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/render/mesh.h"

namespace engine {

class PoseMemory {
 public:
  using Joints = std::vector<Matrix>;  // from the mesh's space to that of the animated figure

  static PoseMemory& Shared();

  /// Empty for a moment that is not known; then the caller fills it.
  Joints& At(const Mesh& mesh, const Animator::Moment& moment);

 private:
  static constexpr size_t MostJoints = 1 << 15;  // two megabytes

  using Id = std::pair<uint32_t, uint32_t>;  // of an asset; never used again
  std::map<std::pair<Id, Id>, std::vector<Joints>> _clips;  // by mesh and clip, then by moment
  size_t _jointCount = 0;  // once all moments so far are filled
};

}  // namespace engine
