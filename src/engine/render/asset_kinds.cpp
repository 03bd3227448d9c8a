// The files that textures, materials, meshes and fonts are read from. A broken one gives its stand-in.
#include "base/json.h"
#include "engine/assets/asset_kind.h"
#include "engine/assets/find_asset.h"
#include "engine/render/material.h"
#include "engine/render/mesh.h"
#include "engine/render/picture_file.h"
#include "engine/render/shader_variants.h"
#include "engine/render/texture.h"
#include "engine/text/font.h"

namespace engine {

namespace {

// Pairs file endings with functions that turn a file into an asset. Pictures and fonts go straight
// to their own loaders, while shader lists, materials and meshes are read from JSON here. The JSON
// readers are lenient: an unknown shader name, blend or property type falls back or is skipped,
// and the rest of the file still counts. Reading a material also looks up the textures it names.
std::span<const uint8_t> BytesOf(const AssetFile& file) {
  return {reinterpret_cast<const uint8_t*>(file.bytes.data()), file.bytes.size()};
}

// Takes the source's read function instead of bytes, unlike the other kinds, and leaves the
// reading to PictureFile.
const AssetKind pictures({".png", ".jpg", ".jpeg"}, [](const AssetSource& source) -> std::shared_ptr<Asset> {
  const std::shared_ptr<Texture> texture = PictureFile::Open(source.read, source.name);
  return texture ? texture : Texture::Missing();
});

// The span points into file.bytes and copies nothing, so it is valid only as long as those bytes
// stay.
const AssetKind fonts({".ttf", ".otf"}, [](const AssetFile& file) -> std::shared_ptr<Asset> {
  return Font::Load(BytesOf(file), file.name);
});

// Names must match exactly: "Gray" gives Shader::Gray, but "gray" gives Default. Materials and
// variant lists share it, so a new name here works in both.
Shader ShaderOf(const Json& description) {
  constexpr std::pair<std::string_view, Shader> Shaders[] = {{"Gray", Shader::Gray},
                                                             {"Glow", Shader::Glow},
                                                             {"Fog", Shader::Fog},
                                                             {"Blur", Shader::Blur},
                                                             {"Side", Shader::Side}};
  for (const auto& [name, shader] : Shaders) {
    if (name == description["shader"].Text()) {
      return shader;
    }
  }
  return Shader::Default;
}

const AssetKind shaderLists({".variants"}, [](const AssetFile& file) -> std::shared_ptr<Asset> {
  const Json list = ReadJson(file);
  std::vector<ShaderVariants::Variant> variants;
  std::vector<ShaderVariants::SolidVariant> solids;
  for (const Json& entry : list.Items()) {
    const bool dissolves = entry["dissolves"].AsBool();
    // The two sorts read different keys: a solid's "shader" and "alphaTexture" are ignored, as are
    // "skinned" and "texture" of the others.
    if (entry["solid"].AsBool()) {
      solids.push_back({entry["skinned"].AsBool(), entry["texture"].AsBool(), dissolves});
    } else {
      variants.push_back({ShaderOf(entry), entry["alphaTexture"].AsBool(), dissolves});
    }
  }
  return std::make_shared<ShaderVariants>(std::move(variants), std::move(solids));
});

// The JSON type picks the setter: 0.5 becomes a float, [1, 0, 0] a colour, "name" a texture. Other
// types, such as true, are skipped.
void ReadProperty(Material& material, std::string_view name, const Json& value) {
  // Channels that are left out count as 1, so [1, 0, 0] is an opaque red.
  const auto number = [&value](int index) { return static_cast<float>(value[index].AsDouble(1)); };
  if (value.IsNumber()) {
    material.SetFloat(name, static_cast<float>(value.AsDouble()));
  } else if (value.IsArray()) {
    material.SetColor(name, {number(0), number(1), number(2), number(3)});
  } else if (value.IsText()) {
    material.SetTexture(name, FindAsset<Texture>(value.Text()));
  }
}

// {"shader": "Gray", "blend": "Additive", "repeat": true, "properties": {"_Color": [1, 1, 1, 1], "_MainTex":
// "name"}}
const AssetKind materials({".mat"}, [](const AssetFile& file) -> std::shared_ptr<Asset> {
  const Json description = ReadJson(file);
  auto material = std::make_shared<Material>(ShaderOf(description));
  material->blend = description["blend"].Text() == "Additive" ? Blend::Additive : Blend::Alpha;
  for (const Json::Member& member : description["properties"].Members()) {
    ReadProperty(*material, member.Key(), member.value);
  }
  // Must come after the properties, which set "_MainTex". The wrap belongs to the texture and not
  // to the material, so whatever else draws the same texture object repeats it, too.
  if (const auto texture = material->GetTexture("_MainTex"); texture && description["repeat"].AsBool()) {
    texture->wrap = TextureWrap::Repeat;
  }
  return material;
});

// {"vertices": [[x, y, z, u, v, alpha], ...], "triangles": [0, 1, 2, ...]}; alpha is 1 where it is left out.
// "colors" has red, green and blue for each vertex. With "normals" the mesh is a solid.
const AssetKind meshes({".mesh"}, [](const AssetFile& file) -> std::shared_ptr<Asset> {
  const Json description = ReadJson(file);
  std::vector<Vector3> places;
  std::vector<Vector2> uvs;
  std::vector<Color> colors;
  // Each vertex adds one entry to all three lists, which keeps their indices in step.
  for (const Json& vertex : description["vertices"].Items()) {
    places.emplace_back(vertex[0].AsDouble(), vertex[1].AsDouble(), vertex[2].AsDouble());
    uvs.emplace_back(vertex[3].AsDouble(), vertex[4].AsDouble());
    colors.push_back(Color::White().WithAlpha(static_cast<float>(vertex[5].AsDouble(1))));
  }
  const std::span<const Json> paints = description["colors"].Items();
  // The shorter list sets the end: with 4 vertices and 3 colours the last vertex stays white. The
  // alpha from "vertices" is kept.
  for (size_t i = 0; i < std::min(paints.size(), colors.size()); ++i) {
    const auto channel = [&](int n) { return static_cast<float>(paints[i][n].AsDouble()); };
    colors[i] = Color(channel(0), channel(1), channel(2), colors[i].a);
  }
  std::vector<Vector3> normals;
  for (const Json& normal : description["normals"].Items()) {
    normals.emplace_back(normal[0].AsDouble(), normal[1].AsDouble(), normal[2].AsDouble());
  }
  std::vector<int> triangles;
  for (const Json& index : description["triangles"].Items()) {
    triangles.push_back(index.AsInt());
  }
  auto mesh = std::make_shared<Mesh>(file.name);
  mesh->SetVertices(places);
  mesh->SetUvs(uvs);
  mesh->SetColors(colors);
  // Normals count only if there is one for each vertex; otherwise the whole list is dropped and
  // the mesh is no solid.
  if (normals.size() == places.size()) {
    mesh->SetNormals(normals);
  }
  mesh->SetTriangles(triangles);
  return mesh;
});

}  // namespace

// "default" is a reserved name for the built-in font. An asset of another type under the name
// gives null because of the cast.
template <>
std::shared_ptr<Font> FindAsset<Font>(std::string_view name) {
  return name == "default" ? Font::Default() : std::dynamic_pointer_cast<Font>(FindAsset(name));
}

}  // namespace engine
