// Builds the tree of objects that a glTF file describes, or the stand-in for a broken one.
#include "engine/model/model_file.h"

#include <future>
#include <glm/gtc/type_ptr.hpp>

#include "engine/assets/asset_kind.h"
#include "engine/log.h"
#include "engine/model/gltf_clips.h"
#include "engine/model/gltf_meshes.h"
#include "engine/render/mesh_renderer.h"
#include "engine/scene/world.h"

namespace engine {

namespace {

constexpr int DeepestNode = 100;  // trees are copied and searched by recursion

// The reference outlives the local pointer, so it relies on the tree holding the child once
// PutBelow has run.
SceneObject& AddPart(SceneObject& parent, std::string name) {
  const std::shared_ptr<SceneObject> child = World::Make(std::move(name), false);
  World::PutBelow(child, parent);
  return *child;
}

// AddNode places the object with this pose and AddAnimator uses it again as the rest pose, so the
// two agree.
Pose RestPoseOf(const tinygltf::Node& node) {
  Pose pose;
  if (node.matrix.size() == 16) {
    const Matrix matrix = Mirrored(Matrix(glm::make_mat4(node.matrix.data())));
    const glm::mat3 axes(matrix);
    pose.position = matrix[3];
    pose.scale = {glm::length(axes[0]), glm::length(axes[1]), glm::length(axes[2])};
    // Lengths are never negative, so a reflection must be put into one axis, or the rest would be
    // no rotation. Axes of (-2, 0, 0), (0, 3, 0), (0, 0, 4) have the determinant -24: the scale
    // becomes (-2, 3, 4) and the rotation none.
    pose.scale.x *= glm::determinant(axes) < 0 ? -1 : 1;
    pose.rotation =
        glm::quat_cast(glm::mat3(axes[0] / pose.scale.x, axes[1] / pose.scale.y, axes[2] / pose.scale.z));
  }
  if (node.translation.size() == 3) {
    pose.position = Mirrored(Vector3(glm::make_vec3(node.translation.data())));
  }
  if (node.rotation.size() == 4) {
    pose.rotation = MirroredRotation(glm::make_vec4(node.rotation.data()));
  }
  if (node.scale.size() == 3) {
    pose.scale = glm::make_vec3(node.scale.data());
  }
  // Also catches a matrix with an axis of length 0, whose division above gives NaN. Lengths can't
  // cancel each other, so one bad part spoils the sum.
  if (!std::isfinite(glm::length(pose.position) + glm::length(pose.rotation) + glm::length(pose.scale))) {
    throw BrokenModel("the node \"" + node.name + "\" has no sound place");
  }
  return pose;
}

class ModelBuilder {
 public:
  // The materials are read once, up front, so that primitives with the same index share one. The
  // places start as null and are filled by AddNode.
  explicit ModelBuilder(GltfFile& file)
      : _file(file), _materials(ReadGltfMaterials(file)), _places(file->nodes.size()) {}

  // Nodes come first, then meshes, then the animator, because skins and clips both look up their
  // bones in _places.
  void Build(const tinygltf::Scene& scene, SceneObject& root) {
    for (const int node : scene.nodes) {
      AddNode(node, root, 0);
    }
    for (size_t i = 0; i < _places.size(); ++i) {  // a skin may name any node, so all must be there first
      if (_places[i] != nullptr && _file->nodes[i].mesh >= 0) {
        AddMeshes(_file->nodes[i], _places[i]->Object());
      }
    }
    AddAnimator(root);
  }

 private:
  void AddNode(int index, SceneObject& parent, int depth) {
    const tinygltf::Node& node = GltfFile::At(_file->nodes, index, "node");
    // A place that is already set means that the node was reached before, through a second parent
    // or a circle. Nodes of the scene have depth 0.
    if (_places[index] != nullptr || depth > DeepestNode) {
      throw BrokenModel("its nodes are no tree of a sound depth");
    }
    SceneObject& object = AddPart(parent, node.name);
    Transform& place = object.Place();
    // Set before the children are visited, so that a node among its own descendants is noticed.
    _places[index] = &place;
    const Pose pose = RestPoseOf(node);
    place.SetLocalPosition(pose.position);
    place.SetLocalRotation(pose.rotation);
    place.SetLocalScale(pose.scale);
    if (node.camera >= 0) {
      _file.LeaveOut("cameras");
    }
    for (const int child : node.children) {
      AddNode(child, object, depth + 1);
    }
  }

  std::vector<Ref<Transform>> PlacesOf(const std::vector<int>& nodes) const {
    std::vector<Ref<Transform>> places;
    for (const int node : nodes) {
      // Two failures are told apart: At() throws for an index that no node has, and a null place
      // means a node outside the scene.
      if (!places.emplace_back(GltfFile::At(_places, node, "node"))) {
        throw BrokenModel("node " + std::to_string(node) + " is a bone, but not in the scene");
      }
    }
    return places;
  }

  /// A renderer has one material, so further primitives become children with the node's name.
  void AddMeshes(const tinygltf::Node& node, SceneObject& object) {
    const tinygltf::Mesh& from = GltfFile::At(_file->meshes, node.mesh, "mesh");
    const tinygltf::Skin* skin = node.skin < 0 ? nullptr : &GltfFile::At(_file->skins, node.skin, "skin");
    const Json extras = Json::Parse(from.extras_json_string);
    for (size_t part = 0; part < from.primitives.size(); ++part) {
      const tinygltf::Primitive& primitive = from.primitives[part];
      std::shared_ptr<Mesh> mesh = ReadGltfMesh(_file, primitive, skin);
      if (!mesh) {
        continue;
      }
      mesh->SetName(from.name);
      // Links the meshes into a chain: mesh, far, farther. If "far" is absent, "farther" hangs
      // directly on the mesh; if a far mesh comes back null, the chain ends there.
      Mesh* nearer = mesh.get();
      for (const char* distance : {"far", "farther"}) {
        if (const Json& other = extras[distance]; nearer != nullptr && !other.IsNull()) {
          const auto& shape = GltfFile::At(_file->meshes, other.AsInt(-1), "mesh");
          // Compared with the nearest mesh rather than the previous link, as the renderer's bones
          // serve the whole chain. This must happen before mesh is moved away below.
          const std::shared_ptr<Mesh> far = ReadFarMesh(shape, part, skin, *mesh);
          nearer->far = far;
          nearer = far.get();
        }
      }
      SceneObject& holder = object.Get<MeshRenderer>() ? AddPart(object, node.name) : object;
      if (skin != nullptr) {
        auto& renderer = holder.Add<SkinnedMeshRenderer>();
        renderer.mesh = std::move(mesh);
        // All joints of the file's skin, in its order, because each joint of the mesh names its
        // bone by the place in that list.
        renderer.bones = PlacesOf(skin->joints);
      } else {
        holder.Add<MeshFilter>().mesh = std::move(mesh);
        holder.Add<MeshRenderer>();
      }
      if (primitive.material >= 0) {
        // This serves both branches above, so Get<MeshRenderer>() has to find a
        // SkinnedMeshRenderer too. Without a material index, the renderer keeps what it started
        // with.
        holder.Get<MeshRenderer>()->SetMaterial(GltfFile::At(_materials, primitive.material, "material"));
      }
    }
  }

  // Takes the primitive with the same number as the near one, so the other mesh needs at least as
  // many primitives.
  std::shared_ptr<Mesh> ReadFarMesh(const tinygltf::Mesh& from, size_t part, const tinygltf::Skin* skin,
                                    const Mesh& near) {
    const auto& primitive = GltfFile::At(from.primitives, static_cast<int64_t>(part), "primitive");
    std::shared_ptr<Mesh> mesh = ReadGltfMesh(_file, primitive, skin, &near);
    // The joints of the near mesh come first in the far one, so a different count means a bone
    // that the near one lacks. If the near one has 12 and the far one uses 5 of them, both have
    // 12; a thirteenth throws.
    if (mesh && mesh->GetSkin().joints.size() != near.GetSkin().joints.size()) {
      throw BrokenModel("from afar it hangs on more bones");
    }
    return mesh;
  }

  void AddAnimator(SceneObject& root) {
    const auto [controller, nodes] = ReadGltfClips(_file);
    // Without clips this adds no animator, and the controller is dropped.
    if (controller->states.empty()) {
      return;
    }
    auto& animator = root.Add<Animator>();
    // Bones, rest poses and the motions of the clips all follow the order of nodes. PlacesOf()
    // also checks every index, which the loop below then uses unchecked.
    animator.SetBones(PlacesOf(nodes));
    for (const int node : nodes) {
      controller->restPoses.push_back(RestPoseOf(_file->nodes[node]));
    }
    controller->SetName(root.Name());
    animator.SetController(controller);
  }

  GltfFile& _file;
  std::vector<std::shared_ptr<Material>> _materials;
  std::vector<Transform*> _places;  // by node; null for those outside the scene
};

/// A file on any thread, or why it can't be used.
using ParsedFile = std::shared_future<std::shared_ptr<GltfFile>>;

// The task runs at once, on the calling thread. What the constructor throws is stored and comes
// out at get(). The bytes are needed only during this call, since the file holds its own copy.
ParsedFile Parse(std::string_view bytes) {
  std::packaged_task<std::shared_ptr<GltfFile>()> parse(
      [bytes] { return std::make_shared<GltfFile>(bytes); });
  parse();
  return parse.get_future().share();
}

std::shared_ptr<SceneObject> BuildModel(const std::string& name, GltfFile& file, ModelExtras extras) {
  // A file that names no default scene has -1 here and gets its first one; a file without scenes
  // throws.
  const tinygltf::Scene& scene = GltfFile::At(file->scenes, std::max(file->defaultScene, 0), "scene");
  const std::shared_ptr<SceneObject> root = World::Make(name, false);
  ModelBuilder(file).Build(scene, *root);
  if (extras == ModelExtras::Read) {
    RefineTemplate(*root, Json::Parse(scene.extras_json_string));
  }
  // Collected only after building, which adds to the notes. The set holds each note once, in
  // alphabetical order, such as "cameras; morph targets".
  std::string leftOut;
  for (const std::string& what : file.LeftOut()) {
    leftOut += (leftOut.empty() ? "" : "; ") + what;
  }
  if (!leftOut.empty()) {
    Log(LogKind::Warning, "the model \"" + name + "\" is shown without: " + leftOut);
  }
  return root;
}

/// A box of side 1 that stands on the ground.
std::shared_ptr<Mesh> MakeBox() {
  std::vector<Vector3> corners;
  std::vector<Vector2> uvs;
  std::vector<int> triangles;
  // Each of the 6 faces has 4 corners of its own, 24 in all, so that each can have its own uvs.
  // The 36 indices make 12 triangles.
  for (const Vector3 normal : {right, -right, up, -up, forward, -forward}) {
    // Moving the components round by one place turns an axis into another axis, which is at right
    // angles to the normal.
    const Vector3 along(normal.y, normal.z, normal.x);
    const Vector3 across = glm::cross(normal, along);
    // Runs before the face's corners are added, so the size is the index of its first one: the
    // second face gets 4, 5, 6, 4, 6, 7.
    for (const int corner : {0, 1, 2, 0, 2, 3}) {
      triangles.push_back(static_cast<int>(corners.size()) + corner);
    }
    for (const Vector2 uv : {Vector2(0, 0), Vector2(1, 0), Vector2(1, 1), Vector2(0, 1)}) {
      // Half of up plus normal is the middle of the face: the origin for the bottom, up itself for
      // the top. The uvs then reach half a unit to each side.
      corners.push_back((up + normal) / 2.f + along * (uv.x - 0.5f) + across * (uv.y - 0.5f));
      uvs.push_back(uv);
    }
  }
  auto box = std::make_shared<Mesh>("box");
  box->SetVertices(corners);
  box->SetUvs(uvs);
  box->SetTriangles(triangles);
  box->ComputeNormals();
  return box;
}

/// Its animator has no clips, but sends the events that the game waits for.
std::shared_ptr<SceneObject> MakeStandIn(const std::string& name) {
  const std::shared_ptr<SceneObject> root = World::Make(name, false);
  root->Add<MeshFilter>().mesh = MakeBox();
  auto material = std::make_shared<Material>();
  material->SetTexture("_MainTex", Texture::Missing());
  root->Add<MeshRenderer>().SetMaterial(std::move(material));
  root->Add<Animator>();
  return root;
}

std::shared_ptr<ObjectTemplate> MakeModel(const std::string& name, const ParsedFile& file,
                                          ModelExtras extras) {
  try {
    return std::make_shared<ObjectTemplate>(BuildModel(name, *file.get(), extras));
  } catch (const std::exception& problem) {  // also the library's own
    Log(LogKind::Error, "the model \"" + name + "\" cannot be read: " + problem.what());
    return std::make_shared<ObjectTemplate>(MakeStandIn(name));
  }
}

// Parsing happens when the file is handed over, building only when the maker is called. The maker
// holds the name and the parsed file, not the bytes.
const AssetKind models({".glb"}, [](const AssetFile& file) -> AssetMaker {
  return
      [name = file.name, parsed = Parse(file.bytes)] { return MakeModel(name, parsed, ModelExtras::Read); };
});

}  // namespace

std::shared_ptr<ObjectTemplate> ReadModel(const std::string& name, std::string_view bytes,
                                          ModelExtras extras) {
  return MakeModel(name, Parse(bytes), extras);
}

}  // namespace engine
