// Reads the files of animation clips (.anim) and controllers (.controller).
#include "engine/animation/animator.h"
#include "engine/assets/asset_kind.h"

namespace engine {

namespace {

template <class T>
std::shared_ptr<Asset> ReadFile(const AssetFile& file) {
  return T::Read(file.name, ReadJson(file));
}

const AssetKind clips({".anim"}, &ReadFile<AnimationClip>);
const AssetKind controllers({".controller"}, &ReadFile<AnimationController>);

}  // namespace

}  // namespace engine
