// The clips of a glTF file.
#pragma once

#include <memory>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/model/gltf_file.h"

namespace engine {

struct GltfClips {
  std::shared_ptr<AnimationController> controller;  // still without rest poses
  std::vector<int> nodes;                           // those that some clip moves, in the order of the motions
};

GltfClips ReadGltfClips(GltfFile& file);

}  // namespace engine
