// Keeping poses, up to a limit.
#include "engine/animation/pose_memory.h"

namespace engine {

// Keeps one slot of joint matrices for each mesh, clip and moment.
PoseMemory& PoseMemory::Shared() {
  static PoseMemory memory;
  return memory;
}

PoseMemory::Joints& PoseMemory::At(const Mesh& mesh, const Animator::Moment& moment) {
  const auto idOf = [](const Asset& asset) { return Id(asset.HandleSlot(), asset.HandleGeneration()); };
  // Clearing comes before the lookup, or it would destroy the slot about to be returned.
  // References from earlier calls don't survive it.
  if (_jointCount > MostJoints) {
    _clips.clear();
    _jointCount = 0;
  }
  std::vector<Joints>& clip = _clips[{idOf(mesh), idOf(*moment.clip)}];
  if (moment.number >= clip.size()) {
    _jointCount += (moment.number + 1 - clip.size()) * mesh.GetSkin().joints.size();
    clip.resize(moment.number + 1);
  }
  return clip[moment.number];
}

}  // namespace engine
