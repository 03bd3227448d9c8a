// Turns the animations of a glTF file into the states of a controller.
#include "engine/model/gltf_clips.h"

namespace engine {

namespace {

/// Returns the time of the last key.
template <class Written, class T>
float ReadKeys(GltfFile& file, const tinygltf::AnimationSampler& sampler, BoneKeys<T>& keys,
               T (*convert)(const Written&)) {
  keys = {
      .times = file.Numbers(sampler.input, 1), .values = {}, .isStepped = sampler.interpolation == "STEP"};
  const bool isSpline = sampler.interpolation == "CUBICSPLINE";  // each value stands between two tangents
  if (isSpline) {
    file.LeaveOut("the tangents of splines");
  }
  const std::vector<Written> written = file.Read<Written>(sampler.output);
  // A spline writes three values for each key: in-tangent, value, out-tangent. With 2 keys there
  // are 6 values, and i takes 1 and 4, which leaves the 2 that belong to the keys.
  for (size_t i = isSpline ? 1 : 0; i < written.size(); i += isSpline ? 3 : 1) {
    keys.values.push_back(convert(written[i]));
  }
  // Equal neighbouring times pass, falling ones don't. Numbers() refuses an accessor without
  // elements, so there is at least one time and back() below is valid.
  if (keys.values.size() != keys.times.size() || !std::ranges::is_sorted(keys.times)) {
    throw BrokenModel("the keys of a clip don't fit their times");
  }
  return keys.times.back();
}

// Entry i of the motions belongs to nodes[i]. The list of nodes is shared by the clips of a file
// and only grows, so a clip read early may have fewer motions than the final list has nodes.
std::shared_ptr<AnimationClip> ReadMotions(GltfFile& file, const tinygltf::Animation& animation,
                                           std::vector<int>& nodes) {
  std::vector<BoneMotion> motions;
  float length = 0;
  for (const tinygltf::AnimationChannel& channel : animation.channels) {
    const auto& sampler = GltfFile::At(animation.samplers, channel.sampler, "sampler");
    const size_t bone = std::ranges::find(nodes, channel.target_node) - nodes.begin();
    if (bone == nodes.size()) {
      nodes.push_back(channel.target_node);
    }
    // This must come before the reference below is taken, since growing can move the elements. A
    // new node was appended above at exactly the index in bone.
    motions.resize(nodes.size());
    BoneMotion& motion = motions[bone];
    if (channel.target_path == "translation") {
      length = std::max(length, ReadKeys<Vector3>(file, sampler, motion.position, &Mirrored));
    } else if (channel.target_path == "rotation") {
      length = std::max(length, ReadKeys<Vector4>(file, sampler, motion.rotation, &MirroredRotation));
    } else if (channel.target_path == "scale") {
      // A scale has no direction to mirror. The plus makes the lambda a plain function pointer,
      // from which T can be deduced.
      length =
          std::max(length, ReadKeys<Vector3>(
                               file, sampler, motion.scale, +[](const Vector3& scale) { return scale; }));
    } else {
      file.LeaveOut("morph targets");
    }
  }
  auto clip = std::make_shared<AnimationClip>(animation.name, length);
  clip->motions = std::make_shared<const std::vector<BoneMotion>>(std::move(motions));
  return clip;
}

}  // namespace

GltfClips ReadGltfClips(GltfFile& file) {
  GltfClips clips{std::make_shared<AnimationController>(), {}};
  AnimationController& controller = *clips.controller;
  for (const tinygltf::Animation& animation : file->animations) {
    const Json extras = Json::Parse(animation.extras_json_string);
    AnimationController::State state;
    state.clip = ReadMotions(file, animation, clips.nodes);
    state.clip->loop = extras["loop"].AsBool();
    state.clip->AddEvents(extras["events"]);
    state.next = extras["next"].AsText();
    // Call this only once the state is filled: each name gets its own copy, pointing to the same
    // clip, and a trigger spelled like the state. A clip "hit" with "also": ["action_attack"]
    // gives two states.
    const auto addAs = [&](const std::string& name) {
      controller.states.emplace_back(state).name = name;
      controller.triggers.emplace(name, name);
    };
    addAs(animation.name);
    for (const Json& name : extras["also"].Items()) {
      addAs(name.AsText());
    }
  }
  controller.start = controller.states.empty() ? "" : controller.states.front().name;
  return clips;
}

}  // namespace engine
