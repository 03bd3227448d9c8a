// The meshes and materials of a glTF file.
#pragma once

#include <memory>
#include <vector>

#include "engine/model/gltf_file.h"
#include "engine/render/material.h"
#include "engine/render/mesh.h"

namespace engine {

/// With a skin, the mesh's joints name their bones by their places in that skin, and those of `near` come
/// first. None for points and lines.
std::shared_ptr<Mesh> ReadGltfMesh(GltfFile& file, const tinygltf::Primitive& primitive,
                                   const tinygltf::Skin* skin, const Mesh* near = nullptr);

std::vector<std::shared_ptr<Material>> ReadGltfMaterials(GltfFile& file);

}  // namespace engine
