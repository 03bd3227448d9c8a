// Turns the primitives and materials of a glTF file into the engine's.
#include "engine/model/gltf_meshes.h"

#include <numeric>

#include "engine/render/picture_file.h"

namespace engine {

namespace {

/// glTF's colours are linear; the engine's are as the screen shows them.
Color FromLinear(const Vector4& color) {
  // Negative input is raised to 0 first, as a fractional power of it would be NaN. A linear 0.5
  // becomes about 0.73; alpha is no colour and passes unchanged.
  const auto shown = [](float linear) { return std::pow(std::max(linear, 0.f), 1 / 2.2f); };
  return {shown(color.r), shown(color.g), shown(color.b), color.a};
}

/// The attributes of one primitive, each with a value for every vertex.
class Attributes {
 public:
  // Only references are kept, so the file and the primitive must outlive this object.
  Attributes(const GltfFile& file, const tinygltf::Primitive& primitive)
      : _file(file), _primitive(primitive) {}

  bool Has(const std::string& name) const { return _primitive.attributes.contains(name); }

  template <class T>
  std::vector<T> Read(const std::string& name) const {
    std::vector<T> values = _file.Read<T>(IndexOf(name));
    // Every attribute is held to the count of POSITION, so callers may use one vertex index for
    // several of them, as ReadSkin does with joints and weights.
    if (values.size() != AccessorOf("POSITION").count) {
      throw BrokenModel("a mesh has more or less of " + name + " than it has vertices");
    }
    return values;
  }

  std::vector<Vector3> ReadMirrored(const std::string& name) const {
    std::vector<Vector3> vectors = Read<Vector3>(name);
    for (Vector3& vector : vectors) {
      vector = Mirrored(vector);
    }
    return vectors;
  }

  std::vector<Color> ReadColors() const {
    std::vector<Color> colors;
    // Colours come with or without alpha, and without it they are opaque. A type that is neither
    // three nor four numbers wide fails in Read().
    if (AccessorOf("COLOR_0").type == TINYGLTF_TYPE_VEC3) {
      for (const Vector3& color : Read<Vector3>("COLOR_0")) {
        colors.push_back(FromLinear({color, 1}));
      }
    } else {
      std::ranges::transform(Read<Vector4>("COLOR_0"), std::back_inserter(colors), FromLinear);
    }
    return colors;
  }

 private:
  int IndexOf(const std::string& name) const {
    if (!Has(name)) {
      throw BrokenModel("a mesh lacks " + name);
    }
    return _primitive.attributes.at(name);
  }
  // Gives the description alone, so that a count or type can be looked up without reading the
  // numbers.
  const tinygltf::Accessor& AccessorOf(const std::string& name) const {
    return GltfFile::At(_file->accessors, IndexOf(name), "accessor");
  }

  const GltfFile& _file;
  const tinygltf::Primitive& _primitive;
};

// Indices arrive as floats because Numbers() returns everything so. With a count of 3, the values
// 0, 1 and 2 pass, and 3 throws.
int CheckedIndex(float index, size_t count, const char* what) {
  if (index < 0 || index >= static_cast<float>(count)) {
    throw BrokenModel(std::string("a mesh names a ") + what + " that isn't there");
  }
  return static_cast<int>(index);
}

std::vector<int> ReadTriangles(const GltfFile& file, int accessor, size_t vertexCount) {
  std::vector<int> indices;
  // Without an accessor the vertices are used in their order: 0, 1, 2 is the first triangle, 3, 4,
  // 5 the second.
  if (accessor < 0) {
    indices.resize(vertexCount);
    std::iota(indices.begin(), indices.end(), 0);
  } else {
    for (const float index : file.Numbers(accessor, 1)) {
      indices.push_back(CheckedIndex(index, vertexCount, "vertex"));
    }
  }
  for (size_t i = 0; i + 2 < indices.size(); i += 3) {
    std::swap(indices[i + 1], indices[i + 2]);  // glTF's run against the clock
  }
  return indices;
}

/// The skin gets only the joints that the mesh hangs on, so that no others are posed for it.
Skin ReadSkin(const GltfFile& file, const Attributes& attributes, const tinygltf::Skin& from,
              std::vector<Skin::Joint> known) {
  // A skin without bind matrices gets an identity for each joint. Otherwise the list may be
  // shorter than the joints, which shows up only when At() is asked for a missing one.
  const std::vector<Matrix> inverseBinds = from.inverseBindMatrices < 0
                                               ? std::vector(from.joints.size(), Matrix(1))
                                               : file.Read<Matrix>(from.inverseBindMatrices);
  const std::vector<Vector4> bones = attributes.Read<Vector4>("JOINTS_0");
  const std::vector<Vector4> weights = attributes.Read<Vector4>("WEIGHTS_0");
  Skin skin{std::move(known), {}};
  // Maps a bone, meaning a place in the file's skin, to its place in skin.joints; empty while no
  // vertex has needed it. Places are uint8_t, so Skin::MostJoints must not exceed 256.
  std::vector<std::optional<uint8_t>> jointOfBone(from.joints.size());
  // The known joints keep their places at the front. Their bones index this table unchecked, so
  // they must come from a mesh read with the same skin.
  for (size_t joint = 0; joint < skin.joints.size(); ++joint) {
    jointOfBone[skin.joints[joint].bone] = static_cast<uint8_t>(joint);
  }
  // The first use of a bone appends it, later uses find it again: starting from no known joints,
  // the bones 7, 3, 7 give the joints 0, 1, 0.
  const auto jointOf = [&](int bone) {
    if (!jointOfBone[bone]) {
      if (skin.joints.size() == Skin::MostJoints) {
        throw BrokenModel("a mesh hangs on more than " + std::to_string(Skin::MostJoints) + " bones");
      }
      jointOfBone[bone] = static_cast<uint8_t>(skin.joints.size());
      skin.joints.push_back(
          {static_cast<size_t>(bone), Mirrored(GltfFile::At(inverseBinds, bone, "bind matrix"))});
    }
    return *jointOfBone[bone];
  };
  for (size_t i = 0; i < bones.size(); ++i) {
    Skin::Influence& influence = skin.influences.emplace_back();
    const Vector4 shares = glm::clamp(weights[i], 0.f, 1.f);
    const float sum = shares.x + shares.y + shares.z + shares.w;
    if (sum <= 0) {
      throw BrokenModel("a vertex hangs on no bone");
    }
    // Makes the weights add up to 1: shares of 0.5 and 0.25 have the sum 0.75 and become about
    // 0.67 and 0.33. The check above prevents a division by zero.
    influence.weights = shares / sum;
    for (int n = 0; n < 4; ++n) {
      const int bone = CheckedIndex(bones[i][n], from.joints.size(), "joint");
      // A bone without a share is still checked but not added to the skin. Joint 0 can stand in
      // for it, since its weight is 0.
      influence.joints[n] = shares[n] > 0 ? jointOf(bone) : 0;
    }
  }
  return skin;
}

std::shared_ptr<Texture> ReadTexture(const GltfFile& file, int index) {
  const tinygltf::Texture& from = GltfFile::At(file->textures, index, "texture");
  const tinygltf::Image& image = GltfFile::At(file->images, from.source, "image");
  const std::span<const uint8_t> bytes = file.Bytes(image.bufferView);
  const std::shared_ptr<Texture> texture = PictureFile::Open({bytes.begin(), bytes.end()}, image.name);
  // A picture that can't be opened costs only the texture, not the model. A wrong index or a view
  // beyond its buffer throws instead.
  if (!texture) {
    return Texture::Missing();
  }
  // No sampler means repeating. Only the horizontal wrap is looked at, and it decides for the
  // whole texture; anything but clamping counts as repeating.
  const bool isClamped = from.sampler >= 0 && GltfFile::At(file->samplers, from.sampler, "sampler").wrapS ==
                                                  TINYGLTF_TEXTURE_WRAP_CLAMP_TO_EDGE;
  texture->wrap = isClamped ? TextureWrap::Clamp : TextureWrap::Repeat;
  return texture;
}

}  // namespace

// Callers must expect null for anything but plain triangles. Data that is missing or doesn't fit
// throws BrokenModel.
std::shared_ptr<Mesh> ReadGltfMesh(GltfFile& file, const tinygltf::Primitive& primitive,
                                   const tinygltf::Skin* skin, const Mesh* near) {
  if (primitive.mode != TINYGLTF_MODE_TRIANGLES) {
    file.LeaveOut("points, lines and strips");
    return nullptr;
  }
  const Attributes attributes(file, primitive);
  if (!primitive.targets.empty()) {
    file.LeaveOut("morph targets");
  }
  // Only JOINTS_0 and WEIGHTS_0 are read. ReadSkin scales those four weights to a sum of 1, so the
  // dropped ones leave no gap.
  if (attributes.Has("JOINTS_1")) {
    file.LeaveOut("more than four bones for a vertex");
  }
  auto mesh = std::make_shared<Mesh>();
  // The order matters: the triangles are checked against the number of vertices, and computing
  // normals needs both.
  mesh->SetVertices(attributes.ReadMirrored("POSITION"));
  mesh->SetTriangles(ReadTriangles(file, primitive.indices, mesh->Vertices().size()));
  if (attributes.Has("NORMAL")) {
    mesh->SetNormals(attributes.ReadMirrored("NORMAL"));
  } else {
    mesh->ComputeNormals();
  }
  if (attributes.Has("COLOR_0")) {
    mesh->SetColors(attributes.ReadColors());
  }
  if (attributes.Has("TEXCOORD_0")) {
    std::vector<Vector2> uvs = attributes.Read<Vector2>("TEXCOORD_0");
    for (Vector2& uv : uvs) {
      uv.y = 1 - uv.y;  // glTF counts from the top
    }
    mesh->SetUvs(uvs);
  }
  if (skin != nullptr) {
    // Passing on the joints of the nearer mesh gives them the same places here, so both can be
    // posed with one list of bones.
    mesh->SetSkin(
        ReadSkin(file, attributes, *skin, near ? near->GetSkin().joints : std::vector<Skin::Joint>()));
  }
  return mesh;
}

// The result keeps the file's order, since primitives name their material by its index.
std::vector<std::shared_ptr<Material>> ReadGltfMaterials(GltfFile& file) {
  std::vector<std::shared_ptr<Material>> materials;
  for (const tinygltf::Material& from : file->materials) {
    Material& material = *materials.emplace_back(std::make_shared<Material>());
    material.SetName(from.name);
    material.isTwoSided = from.doubleSided;
    const auto channel = [&from](int index) {
      return static_cast<float>(
          GltfFile::At(from.pbrMetallicRoughness.baseColorFactor, index, "colour channel"));
    };
    // The factor's alpha counts only in the mode BLEND; in the others the material is opaque
    // whatever the file says.
    material.SetColor("_Color", FromLinear({channel(0), channel(1), channel(2),
                                            from.alphaMode == "BLEND" ? channel(3) : 1}));
    if (const int texture = from.pbrMetallicRoughness.baseColorTexture.index; texture >= 0) {
      material.SetTexture("_MainTex", ReadTexture(file, texture));
      if (from.alphaMode != "OPAQUE") {
        file.LeaveOut("the alpha of textures");
      }
    }
    // An absent texture has the index -1, so the maximum reaches 0 as soon as one of the four is
    // there.
    if (std::max({from.normalTexture.index, from.emissiveTexture.index, from.occlusionTexture.index,
                  from.pbrMetallicRoughness.metallicRoughnessTexture.index}) >= 0) {
      file.LeaveOut("textures other than the base colour");
    }
  }
  return materials;
}

}  // namespace engine
