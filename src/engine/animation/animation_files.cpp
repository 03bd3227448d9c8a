// Reads the files of animation clips (.anim) and controllers (.controller).
#include "engine/animation/animator.h"
#include "engine/assets/asset_kind.h"

namespace engine {

namespace {

template <class T>
std::shared_ptr<Asset> ReadFile(const AssetFile& file) {
  std::string problem;
  const Json description = Json::Parse(file.bytes, &problem);
  if (!problem.empty()) {
    throw std::runtime_error(problem);  // reported with the file's path
  }
  return T::Read(file.name, description);
}

const AssetKind clips({".anim"}, &ReadFile<AnimationClip>);
const AssetKind controllers({".controller"}, &ReadFile<AnimationController>);

}  // namespace

}  // namespace engine
