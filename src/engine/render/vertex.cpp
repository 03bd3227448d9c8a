// Filling a widget's triangles.
#include "engine/render/vertex.h"

#include <numeric>

namespace engine {

// Appends quads to a vertex and an index list, and can turn the mesh into loose triangles and
// back. AddQuads needs four corners for each quad, in order around its edge; on an empty mesh the
// second quad gets the indices 4, 5, 6, 6, 7, 4. The span it returns points into the vertex list
// and is valid only until that list grows.
std::span<Vertex> MeshBuilder::AddQuads(std::span<const Vertex> corners) {
  const size_t first = _vertices.size();
  _vertices.insert(_vertices.end(), corners.data(), corners.data() + corners.size());  // as one block
  size_t at = _indices.size();
  _indices.resize(at + corners.size() / 4 * 6);
  for (auto quad = static_cast<uint32_t>(first); at < _indices.size(); quad += 4) {
    for (const uint32_t corner : {0u, 1u, 2u, 2u, 3u, 0u}) {
      _indices[at++] = quad + corner;
    }
  }
  return std::span(_vertices).subspan(first);
}

void MeshBuilder::AddQuad(glm::vec2 min, glm::vec2 max, Color32 color, glm::vec2 uvMin, glm::vec2 uvMax) {
  AddQuads(std::array<Vertex, 4>{{{{min, 0}, color, uvMin},
                                  {{min.x, max.y, 0}, color, {uvMin.x, uvMax.y}},
                                  {{max, 0}, color, uvMax},
                                  {{max.x, min.y, 0}, color, {uvMax.x, uvMin.y}}}});
}

// Appends one vertex for each index, so shared corners are repeated: a quad's four vertices become
// six.
void MeshBuilder::ReadTriangles(std::vector<Vertex>& triangles) const {
  triangles.reserve(triangles.size() + _indices.size());
  for (const uint32_t index : _indices) {
    triangles.push_back(_vertices[index]);
  }
}

void MeshBuilder::ReplaceByTriangles(std::span<const Vertex> triangles, std::span<const VertexExtra> extras) {
  _vertices.assign(triangles.begin(), triangles.end());
  _extras.assign(extras.begin(), extras.end());
  // An incomplete last triangle gets no indices: 8 vertices give 6.
  _indices.resize(_vertices.size() - _vertices.size() % 3);
  std::iota(_indices.begin(), _indices.end(), 0u);
}

}  // namespace engine
