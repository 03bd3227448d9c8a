/*
 * Loads a binary glTF model and bends its mesh by its skeleton, in two steps. PoseAt evaluates a
 * clip at one moment and gives each node's matrix by name; AddTo joins those matrices with the
 * skin's rest matrices and appends the bent corners and triangles to the caller's mesh. The steps
 * meet only in the bones' names, so one pose can drive several models. Neither step changes the
 * loaded model.
 */
#include "model_file.h"

#include <tiny_gltf.h>

#include <algorithm>
#include <glm/gtc/quaternion.hpp>
#include <glm/gtc/type_precision.hpp>
#include <span>
#include <stdexcept>

namespace {

/// The kit packs every accessor tightly into the one buffer.
template <class Value>
std::span<const Value> Values(const tinygltf::Model& model, int index) {
  const tinygltf::Accessor& accessor = model.accessors[index];
  const size_t offset = model.bufferViews[accessor.bufferView].byteOffset;
  // This is a view into the model's own bytes, not a copy, so it lasts only as long as the model.
  // Nothing compares Value with the accessor's type.
  return {reinterpret_cast<const Value*>(model.buffers[0].data.data() + offset), accessor.count};
}

struct Placement {
  glm::vec3 translation{0};
  glm::quat rotation{1, 0, 0, 0};
  glm::vec3 scale{1};

  glm::mat4 Matrix() const {
    return glm::scale(glm::translate(glm::mat4(1), translation) * glm::mat4_cast(rotation), scale);
  }
};

void ApplyChannel(const tinygltf::Model& model, const tinygltf::AnimationSampler& sampler,
                  const std::string& property, float share, Placement& placement) {
  const auto times = Values<float>(model, sampler.input);
  // The share is of this channel's own last key, so channels keep in step only if they end at the
  // same time.
  const float time = share * times.back();
  // The search leaves out the first and last keys, so both neighbours exist even at the ends. With
  // keys at 0, 0.5 and 1, a share of 1 gives next = 2 and between = 1. A channel needs at least
  // two keys.
  const size_t next = std::upper_bound(times.begin() + 1, times.end() - 1, time) - times.begin();
  const float between = (time - times[next - 1]) / (times[next] - times[next - 1]);
  if (property == "rotation") {
    const auto keys = Values<glm::vec4>(model, sampler.output);
    // glTF stores x, y, z, w, but glm's constructor takes w first.
    const auto key = [&](size_t i) { return glm::quat(keys[i].w, glm::vec3(keys[i])); };
    placement.rotation = glm::slerp(key(next - 1), key(next), between);
  } else {
    const auto keys = Values<glm::vec3>(model, sampler.output);
    (property == "scale" ? placement.scale : placement.translation) =
        glm::mix(keys[next - 1], keys[next], between);
  }
}

void AddPrimitive(const tinygltf::Model& model, const tinygltf::Primitive& primitive,
                  const std::vector<glm::mat4>& joints, PosedMesh& mesh) {
  const auto positions = Values<glm::vec3>(model, primitive.attributes.at("POSITION"));
  const auto normals = Values<glm::vec3>(model, primitive.attributes.at("NORMAL"));
  const auto colors = Values<glm::vec3>(model, primitive.attributes.at("COLOR_0"));
  const auto bones = Values<glm::u8vec4>(model, primitive.attributes.at("JOINTS_0"));
  const auto weights = Values<glm::vec4>(model, primitive.attributes.at("WEIGHTS_0"));
  // The file's indices count from the primitive's own first corner: after 300 corners in the mesh,
  // index 5 has to become 305.
  const int first = static_cast<int>(mesh.corners.size());
  for (size_t i = 0; i < positions.size(); ++i) {
    // Only two bones bend a corner, so the first two weights have to add up to 1.
    const glm::mat4 bend = joints[bones[i].x] * weights[i].x + joints[bones[i].y] * weights[i].y;
    mesh.corners.push_back(
        {bend * glm::vec4(positions[i], 1), glm::normalize(glm::mat3(bend) * normals[i]), colors[i]});
  }

  const tinygltf::Material& material = model.materials[primitive.material];
  const std::vector<double>& color = material.pbrMetallicRoughness.baseColorFactor;
  // glTF takes a missing metallicFactor as 1, so matt and cloth materials must state 0.
  const Finish finish = material.pbrMetallicRoughness.metallicFactor > 0 ? Finish::Metal
                        : material.name == "cloth"                       ? Finish::Cloth
                                                                         : Finish::Matt;
  const auto indices = Values<uint16_t>(model, primitive.indices);
  for (size_t i = 0; i < indices.size(); i += 3) {
    mesh.triangles.push_back({first + glm::ivec3(indices[i], indices[i + 1], indices[i + 2]),
                              glm::vec3(color[0], color[1], color[2]), finish});
  }
}

}  // namespace

ModelFile::ModelFile(const std::string& path) : _model(std::make_unique<tinygltf::Model>()) {
  std::string problem;
  if (!tinygltf::TinyGLTF().LoadBinaryFromFile(_model.get(), &problem, nullptr, path)) {
    throw std::runtime_error(path + ": " + problem);
  }
}

// Defined here because the header only declares tinygltf::Model, and unique_ptr needs the whole
// type to delete it.
ModelFile::~ModelFile() = default;

Pose ModelFile::PoseAt(const std::string& clip, float share) const {
  const auto animation = std::ranges::find(_model->animations, clip, &tinygltf::Animation::name);
  if (animation == _model->animations.end()) {
    throw std::runtime_error("there is no clip \"" + clip + "\"");
  }
  const std::vector<tinygltf::Node>& nodes = _model->nodes;
  // Only translations come from the nodes at rest; rotation and scale stay neutral unless a
  // channel sets them.
  std::vector<Placement> placements(nodes.size());
  for (size_t i = 0; i < nodes.size(); ++i) {
    if (const std::vector<double>& place = nodes[i].translation; !place.empty()) {
      placements[i].translation = glm::vec3(place[0], place[1], place[2]);
    }
  }
  for (const tinygltf::AnimationChannel& channel : animation->channels) {
    ApplyChannel(*_model, animation->samplers[channel.sampler], channel.target_path, share,
                 placements[channel.target_node]);
  }

  Pose pose;
  std::vector<glm::mat4> parents(nodes.size(), glm::mat4(1));
  for (size_t i = 0; i < nodes.size(); ++i) {  // the kit writes a parent before its children
    const glm::mat4 matrix = pose[nodes[i].name] = parents[i] * placements[i].Matrix();
    for (const int child : nodes[i].children) {
      parents[child] = matrix;
    }
  }
  return pose;
}

void ModelFile::AddTo(PosedMesh& mesh, const Pose& pose) const {
  const tinygltf::Skin& skin = _model->skins.at(0);
  const auto atRest = Values<glm::mat4>(*_model, skin.inverseBindMatrices);
  std::vector<glm::mat4> joints;
  for (size_t i = 0; i < skin.joints.size(); ++i) {
    // The rest matrix takes a corner into the bone's own space, and the pose takes it from there
    // to its new place. A bone that the pose lacks makes at() throw.
    joints.push_back(pose.at(_model->nodes[skin.joints[i]].name) * atRest[i]);
  }
  for (const tinygltf::Node& node : _model->nodes) {
    if (node.mesh >= 0) {
      AddPrimitive(*_model, _model->meshes[node.mesh].primitives.at(0), joints, mesh);
    }
  }
}
