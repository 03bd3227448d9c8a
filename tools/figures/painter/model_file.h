// Reads a model that the kit has written, and bends it into a pose.
#pragma once

#include <glm/glm.hpp>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace tinygltf {
class Model;
}

enum class Finish { Matt, Metal, Cloth };

struct Corner {
  glm::vec3 position;
  glm::vec3 normal;
  glm::vec3 color;  // linear, without its material's
};

struct Triangle {
  glm::ivec3 corners;
  glm::vec3 color;  // of its material
  Finish finish;
};

struct PosedMesh {
  std::vector<Corner> corners;
  std::vector<Triangle> triangles;
};

/// Where each node is in the figure's space, by its name.
using Pose = std::map<std::string, glm::mat4>;

class ModelFile {
 public:
  /// Throws std::runtime_error for a file that can't be read.
  explicit ModelFile(const std::string& path);
  ~ModelFile();

  /// `share` runs from 0 to 1 over the clip. Throws std::runtime_error for an unknown clip.
  Pose PoseAt(const std::string& clip, float share) const;
  /// The pose may be that of another file with the same bones: so a part follows its beast.
  void AddTo(PosedMesh& mesh, const Pose& pose) const;

 private:
  std::unique_ptr<tinygltf::Model> _model;
};
