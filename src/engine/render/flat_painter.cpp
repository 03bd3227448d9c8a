// Batches of triangles, and their way to the graphics device.
#include "engine/render/flat_painter.h"

#include <GLES2/gl2.h>

#include <bit>

namespace engine {

namespace {

// Collects triangles in world space and merges neighbours of equal state into one draw call. For
// each item, Begin flushes if the buffers are full or hold another kind of vertex, and opens a
// batch if the state differs from the last one; then AddVertices appends the converted vertices.
// Flush uploads the shared buffers, draws batch after batch and empties them. The camera's matrix
// is read only then, so what was added must be flushed before the camera changes.
constexpr size_t MostVertices = 65535;  // indices have 16 bits

/// Brings an item's vertices into the world, and multiplies their colours by their alpha. It holds copies,
/// which can stay in registers while vertices are written.
class VertexConverter {
 public:
  VertexConverter(const DrawItem& item, const Look& look)
      : _matrix(item.matrix),
        _tint(glm::vec3(look.tint), look.tint.a * item.alpha),
        _uvScale(look.uvScale),
        _uvOffset(look.uvOffset),
        _isAdditive(look.isAdditive),
        _drawnColor(Multiplied(_givenColor)) {}

  Vertex operator()(const Vertex& vertex) {
    if (std::bit_cast<uint32_t>(vertex.color) != std::bit_cast<uint32_t>(_givenColor)) {  // rarely
      _givenColor = vertex.color;
      _drawnColor = Multiplied(_givenColor);
    }
    return {glm::vec3(_matrix * glm::vec4(vertex.position, 1)), _drawnColor,
            vertex.uv0 * _uvScale + _uvOffset};
  }

 private:
  // Rounds by adding 0.5 before the cut: red 200 with alpha 128 and a white tint gives 200 * 128 /
  // 255 + 0.5 = 100.9, so 100.
  Color32 Multiplied(Color32 color) const {
    const float alpha = static_cast<float>(color.a) * _tint.a / 255.f;
    const auto channel = [alpha](uint8_t value, float tint) {
      return static_cast<uint8_t>(std::clamp(static_cast<float>(value) * tint * alpha + 0.5f, 0.f, 255.f));
    };
    // Under blending for premultiplied colours, alpha 0 adds the colour and keeps what is behind.
    // So additive and ordinary items can share a batch, and DrawState has no field for it.
    return {channel(color.r, _tint.r), channel(color.g, _tint.g), channel(color.b, _tint.b),
            _isAdditive ? uint8_t{0} : channel(255, 1)};
  }

  const glm::mat4 _matrix;
  const glm::vec4 _tint;
  const glm::vec2 _uvScale;
  const glm::vec2 _uvOffset;
  const bool _isAdditive;
  Color32 _givenColor;
  // Has to be declared last: members are initialised in the order of declaration, and this one is
  // computed from _tint, _isAdditive and _givenColor.
  Color32 _drawnColor;
};

}  // namespace

FlatPainter::FlatPainter(DeviceTextures& textures, Renderer::Statistics& statistics)
    : _textures(textures), _statistics(statistics) {
  glGenBuffers(1, &_vertexBuffer);
  glGenBuffers(1, &_extraBuffer);
  glGenBuffers(1, &_indexBuffer);
}

FlatPainter::~FlatPainter() {
  glDeleteBuffers(1, &_vertexBuffer);
  glDeleteBuffers(1, &_extraBuffer);
  glDeleteBuffers(1, &_indexBuffer);
}

void FlatPainter::Use(const Batch& batch, const Batch* last) {
  const DrawState& state = batch.state;
  // Uniforms belong to a program in GL, so the matrix is set with each change of program. The
  // first batch of a Flush has no last and sets everything.
  if (last == nullptr || last->program != batch.program) {
    glUseProgram(batch.program->program);
    glUniformMatrix4fv(batch.program->viewProjection, 1, GL_FALSE, &_viewProjection[0][0]);
  }
  glUniform1f(batch.program->factor, state.factor);
  glUniform1f(batch.program->dissolve, state.dissolve);
  glUniform2f(batch.program->texelSize, 1.f / static_cast<float>(state.texture->Width()),
              1.f / static_cast<float>(state.texture->Height()));
  if (state.second != nullptr && (last == nullptr || last->state.second != state.second)) {
    _textures.Bind(*state.second, ShaderPrograms::SecondTexture);
  }
  if (last == nullptr || last->state.texture != state.texture) {
    _textures.Bind(*state.texture, ShaderPrograms::MainTexture);
  }
  if (last == nullptr || last->state.scissor != state.scissor) {
    glScissor(state.scissor.x, state.scissor.y, state.scissor.width, state.scissor.height);
  }
}

void FlatPainter::Flush() {
  if (_batches.empty()) {
    return;
  }
  // GL takes the buffer that is bound at this moment, so each upload has to come before the
  // attributes that read from it. Bytes are normalised: 255 reads as 1.
  const auto attribute = [](GLuint place, int count, GLenum type, GLsizei stride, size_t offset) {
    glEnableVertexAttribArray(place);
    glVertexAttribPointer(place, count, type, type == GL_UNSIGNED_BYTE, stride,
                          reinterpret_cast<const void*>(offset));
  };
  const auto upload = [](GLenum target, uint32_t buffer, const auto& data) {
    glBindBuffer(target, buffer);
    glBufferData(target, static_cast<GLsizeiptr>(data.size() * sizeof(data[0])), data.data(), GL_STREAM_DRAW);
  };
  upload(GL_ARRAY_BUFFER, _vertexBuffer, _vertices);
  constexpr GLsizei Stride = sizeof(Vertex);
  attribute(ShaderPrograms::Position, 3, GL_FLOAT, Stride, offsetof(Vertex, position));
  attribute(ShaderPrograms::VertexColor, 4, GL_UNSIGNED_BYTE, Stride, offsetof(Vertex, color));
  attribute(ShaderPrograms::Uv, 2, GL_FLOAT, Stride, offsetof(Vertex, uv0));
  if (!_extras.empty()) {
    upload(GL_ARRAY_BUFFER, _extraBuffer, _extras);
    constexpr GLsizei ExtraStride = sizeof(VertexExtra);
    attribute(ShaderPrograms::Normal, 3, GL_FLOAT, ExtraStride, offsetof(VertexExtra, normal));
    attribute(ShaderPrograms::GlowSize, 2, GL_FLOAT, ExtraStride, offsetof(VertexExtra, uv1));
    attribute(ShaderPrograms::Tangent, 4, GL_FLOAT, ExtraStride, offsetof(VertexExtra, tangent));
  } else if (!_sides.empty()) {
    upload(GL_ARRAY_BUFFER, _extraBuffer, _sides);
    attribute(ShaderPrograms::Tangent, 4, GL_UNSIGNED_BYTE, sizeof(Color32), 0);
  }
  upload(GL_ELEMENT_ARRAY_BUFFER, _indexBuffer, _indices);
  for (size_t i = 0; i < _batches.size(); ++i) {
    const size_t first = _batches[i].firstIndex;
    // With batches that start at 0 and 6, and 18 indices in all, the calls draw 6 and 12 indices,
    // the second from byte 12.
    const size_t end = i + 1 < _batches.size() ? _batches[i + 1].firstIndex : _indices.size();
    Use(_batches[i], i > 0 ? &_batches[i - 1] : nullptr);
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(end - first), GL_UNSIGNED_SHORT,
                   reinterpret_cast<const void*>(first * sizeof(_indices[0])));
  }
  // Left enabled, these would make a later Flush of plain vertices read from an outdated extra
  // buffer.
  for (const auto place : {ShaderPrograms::Normal, ShaderPrograms::GlowSize, ShaderPrograms::Tangent}) {
    glDisableVertexAttribArray(place);
  }

  _statistics.drawCalls += static_cast<int>(_batches.size());
  _statistics.triangles += static_cast<int>(_indices.size() / 3);
  _batches.clear();
  _vertices.clear();
  _extras.clear();
  _sides.clear();
  _indices.clear();
}

void FlatPainter::Begin(const DrawState& state, size_t vertexCount) {
  // Extras and sides must match the vertices one to one, so vertices with and without them can't
  // share a Flush. With empty buffers this may be true as well, but Flush then does nothing.
  const bool hasOthers =
      (state.shader == Shader::Glow) == _extras.empty() || (state.shader == Shader::Side) == _sides.empty();
  if (_vertices.size() + vertexCount > MostVertices || hasOthers) {
    Flush();
  }
  // Only the last batch can take more, or things would be drawn out of order.
  if (_batches.empty() || _batches.back().state != state) {
    const bool hasAlphaTexture = state.second != nullptr && state.shader != Shader::Fog;
    const ShaderProgram& program = _programs.Get(state.shader, hasAlphaTexture, state.dissolve > 0);
    _batches.push_back({state, &program, _indices.size()});
  }
}

void FlatPainter::AddVertices(const DrawItem& item, const Look& look, std::span<const uint32_t> corners) {
  VertexConverter convert(item, look);
  const size_t first = _vertices.size();
  const size_t count = corners.empty() ? item.vertices.size() : corners.size();
  const auto place = [corners](size_t i) { return corners.empty() ? i : corners[i]; };
  _vertices.resize(first + count);
  const auto added = _vertices.begin() + static_cast<std::ptrdiff_t>(first);
  if (corners.empty()) {
    std::ranges::transform(item.vertices, added, std::ref(convert));
  } else {
    std::ranges::transform(corners, added, [&](uint32_t corner) { return convert(item.vertices[corner]); });
  }
  if (look.state.shader == Shader::Side) {
    _sides.resize(first + count, look.side);
  } else if (look.state.shader == Shader::Glow) {
    for (size_t i = 0; i < count; ++i) {
      // An item has to bring no extras or one for each vertex. Defaults keep both lists equally
      // long.
      _extras.push_back(item.extras.empty() ? VertexExtra() : item.extras[place(i)]);
    }
  }
}

void FlatPainter::Add(const DrawItem& item, const Look& look) {
  if (item.vertices.size() > MostVertices) {
    AddSplit(item, look);
    return;
  }
  Begin(look.state, item.vertices.size());
  // Begin may have emptied the buffers, so these places can't be read before it.
  const auto firstVertex = static_cast<uint32_t>(_vertices.size());
  const size_t firstIndex = _indices.size();
  AddVertices(item, look, {});
  _indices.resize(firstIndex + item.indices.size());
  // Begin has made room, so the sum fits into 16 bits: index 3 of an item that starts at vertex
  // 100 becomes 103.
  std::ranges::transform(item.indices, _indices.begin() + static_cast<std::ptrdiff_t>(firstIndex),
                         [=](uint32_t index) { return static_cast<uint16_t>(firstVertex + index); });
}

void FlatPainter::AddSplit(const DrawItem& item, const Look& look) {
  // Corners are no longer shared: each triangle takes three vertices, and 21845 triangles fill the
  // 65535 places. An incomplete one at the end is left out.
  for (size_t i = 0; i + 2 < item.indices.size(); i += 3) {
    Begin(look.state, 3);
    for (size_t corner = 0; corner < 3; ++corner) {
      // Has to run before AddVertices, while the size is still the place of the first corner.
      _indices.push_back(static_cast<uint16_t>(_vertices.size() + corner));
    }
    AddVertices(item, look, item.indices.subspan(i, 3));
  }
}

}  // namespace engine
