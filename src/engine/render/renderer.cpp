// Sorting, merging and sending triangles to OpenGL ES 2.
#include "engine/render/renderer.h"

#include <GLES2/gl2.h>
#include <GLES2/gl2ext.h>

#include <glm/geometric.hpp>
#include <glm/gtc/matrix_access.hpp>

#include "engine/assets/background_work.h"
#include "engine/log.h"
#include "engine/render/glyph_texture.h"
#include "engine/render/picture_file.h"
#include "engine/render/shader.h"
#include "engine/render/solid_painter.h"
#include "engine/render/texture_copy.h"

namespace engine {

namespace {

constexpr size_t kMostVertices = 65535;  // indices have 16 bits

Renderer* current = nullptr;
int rendererCount = 0;

/// A rectangle of pixels of the target, for clipping.
struct Scissor {
  int x = 0, y = 0, width = 0, height = 0;
  bool operator==(const Scissor&) const = default;
};

/// Everything that must be the same for triangles to go into one draw call.
struct DrawState {
  const Texture* texture = nullptr;
  const Texture* second = nullptr;
  Shader shader = Shader::Default;
  float factor = 0;
  float dissolve = 0;
  Scissor scissor;
  bool operator==(const DrawState&) const = default;
};

/// How one item is to be drawn, from its property block, its material and its own fields.
struct Look {
  DrawState state;
  glm::vec4 tint{1};
  glm::vec4 side{1, 1, 1, 0};  // of Shader::Side: the colour, and the flash
  bool isAdditive = false;
  bool isTwoSided = false;
  glm::vec2 uvOffset{0};
  glm::vec2 uvScale{1};
  bool operator==(const Look&) const = default;
};

template <class T, class Get>
T Property(const DrawItem& item, const Material& material, std::string_view name, T otherwise, Get get) {
  if (item.properties != nullptr && item.properties->Has(name)) {
    return get(*item.properties, name, otherwise);
  }
  return get(material, name, otherwise);
}

Look LookOf(const DrawItem& item) {
  const Material& material = item.material ? *item.material : *Material::Default();
  const auto floatOf = [&](std::string_view name) {
    return Property(item, material, name, 0.f,
                    [](const PropertyBlock& block, auto key, float no) { return block.GetFloat(key, no); });
  };
  const auto colorOf = [&](std::string_view name) {
    return Property(item, material, name, Color::White(),
                    [](const PropertyBlock& block, auto key, Color no) { return block.GetColor(key, no); });
  };
  const auto textureOf = [&](std::string_view name) -> const Texture* {
    return Property(item, material, name, std::shared_ptr<Texture>(),
                    [](const PropertyBlock& block, auto key, auto) { return block.GetTexture(key); })
        .get();  // its block holds it as long as the frame lasts
  };

  Look look;
  look.state.shader = material.shader;
  look.isAdditive = material.blend == Blend::Additive;
  look.isTwoSided = material.isTwoSided;
  look.uvOffset = material.mainTextureOffset;
  look.uvScale = material.mainTextureScale;
  look.state.texture = item.texture;
  look.state.second = item.alphaTexture;
  const bool hasProperties = !material.IsEmpty() || (item.properties && !item.properties->IsEmpty());
  if (hasProperties) {
    const Color tint = colorOf("_Color") * colorOf("_TintColor");
    const float shine = 1 + floatOf("_Reflect");
    look.tint = {tint.r * shine, tint.g * shine, tint.b * shine, tint.a};
    look.state.dissolve = floatOf("_DissolveAmount");
    if (material.shader == Shader::Side) {
      const Color side = colorOf("_SideColor");
      look.side = {side.r, side.g, side.b, floatOf("_Flash")};
    }
    if (material.shader == Shader::Fog) {
      look.state.texture = textureOf("_Mask0");
      look.state.second = textureOf("_Mask1");
      look.state.factor = floatOf("_Factor");
    } else if (floatOf("_EnableExternalAlpha") > 0) {
      look.state.second = textureOf("_AlphaTex");
    }
    if (look.state.texture == nullptr) {
      look.state.texture = textureOf("_MainTex");
    }
  }
  if (look.state.texture == nullptr) {
    look.state.texture = Texture::White().get();
  }
  if (material.shader == Shader::Fog && look.state.second == nullptr) {
    look.state.second = look.state.texture;
  }
  return look;
}

/// The looks of this picture's materials. Many items share one, and reading its properties takes longer than
/// drawing a sprite.
class KnownLooks {
 public:
  void Forget() { ++_picture; }
  const Look& Of(const DrawItem& item) {
    if (item.properties != nullptr) {
      return _own = LookOf(item);
    }
    const Key key{_picture, item.material, item.texture, item.alphaTexture};
    Known& known = _known[HashOf(key) % _known.size()];
    if (known.key != key) {
      known = {key, LookOf(item)};
    }
    return known.look;
  }

 private:
  struct Key {
    uint64_t picture = 0;
    const Material* material = nullptr;
    const Texture* texture = nullptr;
    const Texture* alphaTexture = nullptr;
    bool operator==(const Key&) const = default;
  };
  struct Known {
    Key key;
    Look look;
  };

  static size_t HashOf(const Key& key) {
    const auto sum = reinterpret_cast<uintptr_t>(key.material) + 7 * reinterpret_cast<uintptr_t>(key.texture);
    return (sum >> 4) * 0x9E3779B97F4A7C15 >> 40;
  }

  std::array<Known, 64> _known;
  Look _own;  // of an item with properties of its own
  uint64_t _picture = 0;
};

/// The edges of the picture beyond which a point lies, one bit each.
unsigned EdgesPassed(const glm::vec4& point) {
  return (point.x < -point.w ? 1 : 0) | (point.x > point.w ? 2 : 0) | (point.y < -point.w ? 4 : 0) |
         (point.y > point.w ? 8 : 0);
}

/// Whether all of it lies beyond the same edge. Mostly the first point tells that it doesn't.
bool IsOutOfView(const DrawItem& item, const glm::mat4& viewProjection) {
  unsigned edges = EdgesPassed(viewProjection * glm::vec4(item.sortPoint, 1));
  for (auto vertex = item.vertices.begin(); edges != 0 && vertex != item.vertices.end(); ++vertex) {
    edges &= EdgesPassed(viewProjection * (item.matrix * glm::vec4(vertex->position, 1)));
  }
  return edges != 0;
}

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
    if (vertex.color != _givenColor) {  // neighbours mostly have the same
      _givenColor = vertex.color;
      _drawnColor = Multiplied(_givenColor);
    }
    return {glm::vec3(_matrix * glm::vec4(vertex.position, 1)), _drawnColor,
            vertex.uv0 * _uvScale + _uvOffset};
  }

 private:
  Color32 Multiplied(Color32 color) const {
    const float alpha = static_cast<float>(color.a) * _tint.a / 255.f;
    const auto channel = [alpha](uint8_t value, float tint) {
      return static_cast<uint8_t>(std::clamp(static_cast<float>(value) * tint * alpha + 0.5f, 0.f, 255.f));
    };
    return {channel(color.r, _tint.r), channel(color.g, _tint.g), channel(color.b, _tint.b),
            _isAdditive ? uint8_t{0} : channel(255, 1)};
  }

  const glm::mat4 _matrix;
  const glm::vec4 _tint;
  const glm::vec2 _uvScale;
  const glm::vec2 _uvOffset;
  const bool _isAdditive;
  Color32 _givenColor;
  Color32 _drawnColor;
};

/// The pixels of a part as the device takes them.
void ReadDevicePixels(const Texture& texture, const GlyphTexture::Area& part, std::vector<uint8_t>& result) {
  const bool isAlpha = texture.Format() == TextureFormat::Alpha8;
  const auto width = static_cast<size_t>(part.right - part.left);
  result.resize(static_cast<size_t>(part.high - part.low) * width * (isAlpha ? 2 : 4));
  auto to = result.begin();
  for (int y = part.low; y < part.high; ++y) {
    const size_t start =
        static_cast<size_t>(y) * static_cast<size_t>(texture.Width()) + static_cast<size_t>(part.left);
    if (isAlpha) {
      for (const uint8_t alpha : texture.Pixels().subspan(start, width)) to = std::fill_n(to, 2, alpha);
    } else {
      to = std::ranges::copy(texture.Pixels().subspan(start * 4, width * 4), to).out;
    }
  }
  if (!isAlpha) {
    Premultiply(result);
  }
}

bool IsSmoothWhenSmall(const Texture& texture) {
  return texture.Format() == TextureFormat::Rgba32 && !texture.IsTarget() &&
         HasSmallCopies(texture.Width(), texture.Height());
}

/// Those that other threads have put behind the pixels of files.
void StoreSmallCopies(const Texture& texture, std::span<const uint8_t> pixels) {
  int width = texture.Width();
  int height = texture.Height();
  const auto next = [&] {
    pixels = pixels.subspan(static_cast<size_t>(width) * static_cast<size_t>(height) * 4);
    return !pixels.empty();
  };
  for (int copy = 1; next(); ++copy) {
    width = std::max(width / 2, 1);
    height = std::max(height / 2, 1);
    glTexImage2D(GL_TEXTURE_2D, copy, GL_RGBA, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
  }
}

}  // namespace

Texture::DeviceCopy::~DeviceCopy() {
  if (current != nullptr && renderer == rendererCount) {
    glDeleteTextures(1, &texture);
    if (framebuffer != 0) {
      glDeleteFramebuffers(1, &framebuffer);
      glDeleteRenderbuffers(1, &depthBuffer);
    }
  }
}

struct Renderer::Device {
  ShaderPrograms programs;
  SolidPainter solids;
  uint32_t vertexBuffer = 0;
  uint32_t extraBuffer = 0;
  uint32_t indexBuffer = 0;
  int windowWidth = 1;
  int windowHeight = 1;
  Statistics running;
  Statistics last;

  /// Triangles for one draw call: from its first index to that of the next batch.
  struct Batch {
    DrawState state;
    const ShaderProgram* program;
    size_t firstIndex;
  };
  std::vector<Batch> batches;
  std::vector<Vertex> vertices;
  std::vector<VertexExtra> extras;  // one for each vertex, or none
  std::vector<uint16_t> indices;
  std::vector<uint8_t> pixels;  // on their way to the device
  std::future<void> clearance;  // of memory for a picture that has arrived there
  glm::mat4 viewProjection{1};

  /// Holds all that is compared, or sorting would have to fetch the items again and again.
  struct Entry {
    uint64_t order;  // of the layer, then within it
    float distance;  // endless for an opaque solid, which thereby comes first in its order
    uint32_t mesh;   // of such a solid, if it can share a call with its copies
    const DrawItem* item;
  };
  std::vector<Entry> sorted;
  std::vector<const MeshRenderer*> copies;
  KnownLooks looks;

  static Texture::DeviceCopy& CopyOf(const Texture& texture);
  void Bind(const Texture& texture, int unit);
  void CopyPixels(const Texture& texture, bool isNew);
  static void MakeFramebuffer(Texture::DeviceCopy& copy);
  void SetTarget(TargetTexture* target);
  void Sort(const CameraView& camera, const DrawList& list);
  void BeginDepth(TargetTexture* target, const Scissor& whole);
  /// The solid at that place with all that follow and show the same mesh in the same way.
  std::span<const Entry> CopiesAt(size_t first);
  void DrawSolids(std::span<const Entry> entries, const Look& look);
  void Use(const Batch& batch, const Batch* last);
  void Flush();
  void Begin(const DrawState& state, size_t vertexCount);
  void Add(const DrawItem& item, const Look& look);
  void AddSplit(const DrawItem& item, const Look& look);
  void AddVertices(const DrawItem& item, const Look& look, std::span<const uint32_t> corners);
  Scissor ScissorOf(const Rect& clip, float z, const Scissor& whole) const;
};

Texture::DeviceCopy& Renderer::Device::CopyOf(const Texture& texture) {
  if (!texture._copy || texture._copy->renderer != rendererCount) {
    texture._copy = std::make_unique<Texture::DeviceCopy>();
    texture._copy->renderer = rendererCount;
    glGenTextures(1, &texture._copy->texture);
  }
  return *texture._copy;
}

void Renderer::Device::Bind(const Texture& texture, int unit) {
  Texture::DeviceCopy& copy = CopyOf(texture);
  const bool isNew = copy.version == 0;
  if (isNew && !PictureFile::IsThere(texture)) {
    static const Texture transparent(1, 1);
    return Bind(transparent, unit);
  }
  glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(unit));
  glBindTexture(GL_TEXTURE_2D, copy.texture);
  // First, or a driver may make room for the picture alone, and again once its small copies come.
  if (isNew || copy.wrap != texture.wrap || copy.filter != texture.filter) {
    const GLint wrap = texture.wrap == TextureWrap::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    const bool isSharp = texture.filter == TextureFilter::Sharp;
    const GLint smoothWhenSmall = IsSmoothWhenSmall(texture) ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, isSharp ? GL_NEAREST : smoothWhenSmall);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, isSharp ? GL_NEAREST : GL_LINEAR);
    copy.wrap = texture.wrap;
    copy.filter = texture.filter;
  }
  if (isNew && texture.IsTarget()) {
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, texture.Width(), texture.Height(), 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 nullptr);
    MakeFramebuffer(copy);
    copy.version = texture._version;
  } else if (isNew || (copy.version != texture._version && !texture.IsTarget())) {
    CopyPixels(texture, isNew);
    copy.version = texture._version;
  }
}

/// To the bound texture, some rows at a time: memory for all pixels can cost more than copying them.
void Renderer::Device::CopyPixels(const Texture& texture, bool isNew) {
  constexpr int PixelsAtOnce = 1 << 16;
  const GLenum format = texture.Format() == TextureFormat::Alpha8 ? GL_LUMINANCE_ALPHA : GL_RGBA;
  std::vector<uint8_t> prepared = PictureFile::TakeDevicePixels(texture);
  GlyphTexture::Area part{0, 0, texture.Width(), texture.Height()};
  if (auto* glyphs = dynamic_cast<GlyphTexture*>(const_cast<Texture*>(&texture))) {
    const GlyphTexture::Area changes = glyphs->TakeChanges();
    part = isNew ? part : changes;
  }
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  if (isNew) {
    glTexImage2D(GL_TEXTURE_2D, 0, static_cast<GLint>(format), texture.Width(), texture.Height(), 0, format,
                 GL_UNSIGNED_BYTE, prepared.empty() ? nullptr : prepared.data());
    if (!prepared.empty()) {
      StoreSmallCopies(texture, prepared);
      // Giving memory back can take longer than copying what was in it.
      clearance = BackgroundWork::Start(
          [done = std::move(prepared)]() mutable { std::vector<uint8_t>().swap(done); });
      return;
    }
  }
  const int width = part.right - part.left;
  const int rowsAtOnce = std::max(1, PixelsAtOnce / std::max(width, 1));
  for (int low = part.low; low < part.high; low += rowsAtOnce) {
    const int high = std::min(low + rowsAtOnce, part.high);
    ReadDevicePixels(texture, {part.left, low, part.right, high}, pixels);
    glTexSubImage2D(GL_TEXTURE_2D, 0, part.left, low, width, high - low, format, GL_UNSIGNED_BYTE,
                    pixels.data());
  }
  if (IsSmoothWhenSmall(texture)) {
    glGenerateMipmap(GL_TEXTURE_2D);
  }
}

/// Fully transparent at first.
void Renderer::Device::MakeFramebuffer(Texture::DeviceCopy& copy) {
  GLint current = 0;
  glGetIntegerv(GL_FRAMEBUFFER_BINDING, &current);
  const bool hadScissor = glIsEnabled(GL_SCISSOR_TEST);
  glGenFramebuffers(1, &copy.framebuffer);
  glBindFramebuffer(GL_FRAMEBUFFER, copy.framebuffer);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, copy.texture, 0);
  glDisable(GL_SCISSOR_TEST);
  glClearColor(0, 0, 0, 0);
  glClear(GL_COLOR_BUFFER_BIT);
  if (hadScissor) glEnable(GL_SCISSOR_TEST);
  glBindFramebuffer(GL_FRAMEBUFFER, static_cast<GLuint>(current));
}

void Renderer::Device::SetTarget(TargetTexture* target) {
  if (target == nullptr) {
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    return;
  }
  Bind(*target, ShaderPrograms::MainTexture);
  glBindFramebuffer(GL_FRAMEBUFFER, CopyOf(*target).framebuffer);
  glBindTexture(GL_TEXTURE_2D, 0);
}

/// Lists what the camera sees, in the order of drawing.
void Renderer::Device::Sort(const CameraView& camera, const DrawList& list) {
  const auto unsignedOf = [](int value) { return static_cast<uint32_t>(value) ^ 0x80000000; };
  const Frustum frustum = FrustumOf(viewProjection);
  const glm::vec4 depth = -glm::row(camera.view, 2);
  sorted.clear();
  for (const DrawItem& item : list.Items()) {
    if ((camera.layers >> (item.layer & 31) & 1) == 0 || item.stage != camera.stage) {
      continue;
    }
    float distance = glm::dot(depth, glm::vec4(item.sortPoint, 1));
    uint32_t mesh = 0;
    if (item.solid != nullptr) {
      if (!IsInside(frustum, item.solid->WorldBounds())) {
        continue;
      }
      if (const Look& look = looks.Of(item); look.tint.a >= 1 && !look.isAdditive) {
        distance = std::numeric_limits<float>::infinity();
        mesh = solids.NumberOf(*item.solid->ShownMesh());
      }
    } else if (IsOutOfView(item, viewProjection)) {
      continue;
    }
    if (!std::isnan(distance)) {  // a stage may have shrunk to nothing
      const uint64_t order = uint64_t{unsignedOf(item.sortingLayer)} << 32 | unsignedOf(item.sortingOrder);
      sorted.push_back({order, distance, mesh, &item});
    }
  }
  std::ranges::sort(sorted, [](const Entry& a, const Entry& b) {
    if (a.order != b.order) return a.order < b.order;
    if (a.distance != b.distance) return a.distance > b.distance;
    return a.mesh != b.mesh ? a.mesh < b.mesh : a.item < b.item;
  });
}

/// Depth is cleared and tested only from the first solid on, so a picture without any pays nothing for it.
void Renderer::Device::BeginDepth(TargetTexture* target, const Scissor& whole) {
  if (target != nullptr && CopyOf(*target).depthBuffer == 0) {
    uint32_t& buffer = CopyOf(*target).depthBuffer;
    const bool isFine =
        std::strstr(reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS)), "GL_OES_depth24");
    glGenRenderbuffers(1, &buffer);
    glBindRenderbuffer(GL_RENDERBUFFER, buffer);
    glRenderbufferStorage(GL_RENDERBUFFER, isFine ? GL_DEPTH_COMPONENT24_OES : GL_DEPTH_COMPONENT16,
                          target->Width(), target->Height());
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, buffer);
  }
  glScissor(whole.x, whole.y, whole.width, whole.height);
  glDepthMask(GL_TRUE);
  glClear(GL_DEPTH_BUFFER_BIT);
  glDepthMask(GL_FALSE);
  glEnable(GL_DEPTH_TEST);
}

std::span<const Renderer::Device::Entry> Renderer::Device::CopiesAt(size_t first) {
  const Entry& original = sorted[first];
  const Look look = looks.Of(*original.item);
  size_t end = first + 1;
  while (original.mesh != 0 && end < sorted.size() && sorted[end].mesh == original.mesh &&
         sorted[end].order == original.order && looks.Of(*sorted[end].item) == look) {
    ++end;
  }
  return std::span(sorted).subspan(first, end - first);
}

void Renderer::Device::DrawSolids(std::span<const Entry> entries, const Look& look) {
  if (look.state.dissolve >= 1) {
    return;
  }
  const SolidLook solid{.tint = look.tint,
                        .uvScaleAndOffset = {look.uvScale, look.uvOffset},
                        .dissolve = look.state.dissolve,
                        .hasTexture = look.state.texture != Texture::White().get(),
                        .isGray = look.state.shader == Shader::Gray,
                        .isAdditive = look.isAdditive,
                        .isTwoSided = look.isTwoSided};
  if (solid.hasTexture) {
    Bind(*look.state.texture, ShaderPrograms::MainTexture);
  }
  const Scissor& scissor = look.state.scissor;
  glScissor(scissor.x, scissor.y, scissor.width, scissor.height);
  copies.clear();
  for (const Entry& entry : entries) {
    copies.push_back(entry.item->solid);
  }
  running.drawCalls += solids.Draw(copies, solid);
  running.triangles += static_cast<int>(entries.size() * entries.front().item->indices.size() / 3);
}

/// Sets what differs from the batch before.
void Renderer::Device::Use(const Batch& batch, const Batch* last) {
  const DrawState& state = batch.state;
  if (last == nullptr || last->program != batch.program) {
    glUseProgram(batch.program->program);
    glUniformMatrix4fv(batch.program->viewProjection, 1, GL_FALSE, &viewProjection[0][0]);
  }
  glUniform1f(batch.program->factor, state.factor);
  glUniform1f(batch.program->dissolve, state.dissolve);
  glUniform2f(batch.program->texelSize, 1.f / static_cast<float>(state.texture->Width()),
              1.f / static_cast<float>(state.texture->Height()));
  if (state.second != nullptr && (last == nullptr || last->state.second != state.second)) {
    Bind(*state.second, ShaderPrograms::SecondTexture);
  }
  if (last == nullptr || last->state.texture != state.texture) {
    Bind(*state.texture, ShaderPrograms::MainTexture);
  }
  if (last == nullptr || last->state.scissor != state.scissor) {
    glScissor(state.scissor.x, state.scissor.y, state.scissor.width, state.scissor.height);
  }
}

/// Draws all batches. Their vertices go to the device together: each copy takes longer than a call.
void Renderer::Device::Flush() {
  if (batches.empty()) {
    return;
  }
  const auto attribute = [](GLuint place, int count, GLenum type, GLsizei stride, size_t offset) {
    glEnableVertexAttribArray(place);
    glVertexAttribPointer(place, count, type, type == GL_UNSIGNED_BYTE, stride,
                          reinterpret_cast<const void*>(offset));
  };
  const auto upload = [](GLenum target, uint32_t buffer, const auto& data) {
    glBindBuffer(target, buffer);
    glBufferData(target, static_cast<GLsizeiptr>(data.size() * sizeof(data[0])), data.data(), GL_STREAM_DRAW);
  };
  upload(GL_ARRAY_BUFFER, vertexBuffer, vertices);
  constexpr GLsizei kStride = sizeof(Vertex);
  attribute(ShaderPrograms::Position, 3, GL_FLOAT, kStride, offsetof(Vertex, position));
  attribute(ShaderPrograms::VertexColor, 4, GL_UNSIGNED_BYTE, kStride, offsetof(Vertex, color));
  attribute(ShaderPrograms::Uv, 2, GL_FLOAT, kStride, offsetof(Vertex, uv0));
  if (!extras.empty()) {
    upload(GL_ARRAY_BUFFER, extraBuffer, extras);
    constexpr GLsizei kExtraStride = sizeof(VertexExtra);
    attribute(ShaderPrograms::Normal, 3, GL_FLOAT, kExtraStride, offsetof(VertexExtra, normal));
    attribute(ShaderPrograms::GlowSize, 2, GL_FLOAT, kExtraStride, offsetof(VertexExtra, uv1));
    attribute(ShaderPrograms::Tangent, 4, GL_FLOAT, kExtraStride, offsetof(VertexExtra, tangent));
  }
  upload(GL_ELEMENT_ARRAY_BUFFER, indexBuffer, indices);
  for (size_t i = 0; i < batches.size(); ++i) {
    const size_t first = batches[i].firstIndex;
    const size_t end = i + 1 < batches.size() ? batches[i + 1].firstIndex : indices.size();
    Use(batches[i], i > 0 ? &batches[i - 1] : nullptr);
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(end - first), GL_UNSIGNED_SHORT,
                   reinterpret_cast<const void*>(first * sizeof(indices[0])));
  }
  if (!extras.empty()) {
    for (const auto place : {ShaderPrograms::Normal, ShaderPrograms::GlowSize, ShaderPrograms::Tangent}) {
      glDisableVertexAttribArray(place);
    }
  }

  running.drawCalls += static_cast<int>(batches.size());
  running.triangles += static_cast<int>(indices.size() / 3);
  batches.clear();
  vertices.clear();
  extras.clear();
  indices.clear();
}

/// Makes room for some vertices that are drawn in that way.
void Renderer::Device::Begin(const DrawState& state, size_t vertexCount) {
  const bool hasExtras = state.shader == Shader::Side || state.shader == Shader::Glow;
  if (vertices.size() + vertexCount > kMostVertices || hasExtras == extras.empty()) {
    Flush();
  }
  if (batches.empty() || batches.back().state != state) {
    const bool hasAlphaTexture = state.second != nullptr && state.shader != Shader::Fog;
    const ShaderProgram& program = programs.Get(state.shader, hasAlphaTexture, state.dissolve > 0);
    batches.push_back({state, &program, indices.size()});
  }
}

/// Takes a mesh over, all of it or the corners of one triangle.
void Renderer::Device::AddVertices(const DrawItem& item, const Look& look,
                                   std::span<const uint32_t> corners) {
  VertexConverter convert(item, look);
  const size_t first = vertices.size();
  const size_t count = corners.empty() ? item.vertices.size() : corners.size();
  const auto place = [corners](size_t i) { return corners.empty() ? i : corners[i]; };
  vertices.resize(first + count);
  const auto added = vertices.begin() + static_cast<std::ptrdiff_t>(first);
  if (corners.empty()) {
    std::ranges::transform(item.vertices, added, std::ref(convert));
  } else {
    std::ranges::transform(corners, added, [&](uint32_t corner) { return convert(item.vertices[corner]); });
  }
  if (look.state.shader == Shader::Side) {
    extras.resize(first + count, {{}, {}, look.side});
  } else if (look.state.shader == Shader::Glow) {
    for (size_t i = 0; i < count; ++i) {
      extras.push_back(item.extras.empty() ? VertexExtra() : item.extras[place(i)]);
    }
  }
}

void Renderer::Device::Add(const DrawItem& item, const Look& look) {
  if (item.vertices.size() > kMostVertices) {
    AddSplit(item, look);
    return;
  }
  Begin(look.state, item.vertices.size());
  const auto firstVertex = static_cast<uint32_t>(vertices.size());
  const size_t firstIndex = indices.size();
  AddVertices(item, look, {});
  indices.resize(firstIndex + item.indices.size());
  std::ranges::transform(item.indices, indices.begin() + static_cast<std::ptrdiff_t>(firstIndex),
                         [=](uint32_t index) { return static_cast<uint16_t>(firstVertex + index); });
}

/// A mesh too large for 16-bit indices goes triangle by triangle.
void Renderer::Device::AddSplit(const DrawItem& item, const Look& look) {
  for (size_t i = 0; i + 2 < item.indices.size(); i += 3) {
    Begin(look.state, 3);
    for (size_t corner = 0; corner < 3; ++corner) {
      indices.push_back(static_cast<uint16_t>(vertices.size() + corner));
    }
    AddVertices(item, look, item.indices.subspan(i, 3));
  }
}

Scissor Renderer::Device::ScissorOf(const Rect& clip, float z, const Scissor& whole) const {
  glm::vec2 low(1e9f);
  glm::vec2 high(-1e9f);
  for (const glm::vec2 corner :
       {clip.Min(), clip.Max(), {clip.XMin(), clip.YMax()}, {clip.XMax(), clip.YMin()}}) {
    const glm::vec4 projected = viewProjection * glm::vec4(corner, z, 1);
    const glm::vec2 fraction = glm::vec2(projected) / std::max(projected.w, 1e-6f) * 0.5f + 0.5f;
    const glm::vec2 pixel = glm::vec2(whole.x, whole.y) + fraction * glm::vec2(whole.width, whole.height);
    low = glm::min(low, pixel);
    high = glm::max(high, pixel);
  }
  low = glm::clamp(glm::round(low), glm::vec2(whole.x, whole.y),
                   glm::vec2(whole.x + whole.width, whole.y + whole.height));
  high = glm::clamp(glm::round(high), low, glm::vec2(whole.x + whole.width, whole.y + whole.height));
  return {static_cast<int>(low.x), static_cast<int>(low.y), static_cast<int>(high.x - low.x),
          static_cast<int>(high.y - low.y)};
}

Renderer* Renderer::Current() {
  return current;
}

Renderer::Renderer() : _device(std::make_unique<Device>()) {
  current = this;
  ++rendererCount;
  glGenBuffers(1, &_device->vertexBuffer);
  glGenBuffers(1, &_device->extraBuffer);
  glGenBuffers(1, &_device->indexBuffer);
  glEnable(GL_BLEND);
  glEnable(GL_SCISSOR_TEST);
  glDisable(GL_CULL_FACE);
  glDisable(GL_DEPTH_TEST);
  glDepthFunc(GL_LEQUAL);  // of two meshes in one place, as an old part and a new one, the later shows
}

Renderer::~Renderer() {
  glDeleteBuffers(1, &_device->vertexBuffer);
  glDeleteBuffers(1, &_device->extraBuffer);
  glDeleteBuffers(1, &_device->indexBuffer);
  _device.reset();
  current = nullptr;
}

void Renderer::SetWindowSize(int width, int height) {
  _device->windowWidth = std::max(width, 1);
  _device->windowHeight = std::max(height, 1);
}

void Renderer::BeginFrame(Color background) {
  _device->last = std::exchange(_device->running, {});
  _device->solids.Sweep();
  _device->SetTarget(nullptr);
  glScissor(0, 0, _device->windowWidth, _device->windowHeight);
  glClearColor(background.r, background.g, background.b, 1);
  glClear(GL_COLOR_BUFFER_BIT);
}

void Renderer::Draw(const CameraView& camera, const DrawList& list) {
  Device& device = *_device;
  const auto width = static_cast<float>(camera.target ? camera.target->Width() : device.windowWidth);
  const auto height = static_cast<float>(camera.target ? camera.target->Height() : device.windowHeight);
  const Scissor whole{static_cast<int>(std::lround(camera.viewport.x * width)),
                      static_cast<int>(std::lround(camera.viewport.y * height)),
                      static_cast<int>(std::lround(camera.viewport.width * width)),
                      static_cast<int>(std::lround(camera.viewport.height * height))};
  device.SetTarget(camera.target);
  device.viewProjection = camera.projection * camera.view;
  glViewport(whole.x, whole.y, whole.width, whole.height);
  if (camera.clearColor) {
    const Color clear = *camera.clearColor;
    glScissor(whole.x, whole.y, whole.width, whole.height);
    glClearColor(clear.r * clear.a, clear.g * clear.a, clear.b * clear.a, clear.a);
    glClear(GL_COLOR_BUFFER_BIT);
  }

  device.looks.Forget();  // others may have changed since
  device.Sort(camera, list);
  device.solids.SetCamera(camera.view, camera.projection, camera.lighting);
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  std::optional<int> layerWithDepth;
  for (size_t at = 0; at < device.sorted.size(); ++at) {
    const DrawItem& item = *device.sorted[at].item;
    Look look = device.looks.Of(item);
    look.state.scissor = item.clip ? device.ScissorOf(*item.clip, item.sortPoint.z, whole) : whole;
    const bool showsTarget = look.state.texture == camera.target;  // as the plane below a shadow camera does
    if (look.state.scissor.width <= 0 || look.state.scissor.height <= 0 || showsTarget) {
      continue;
    }
    if (layerWithDepth && layerWithDepth != item.sortingLayer) {
      device.Flush();
      glDisable(GL_DEPTH_TEST);
      layerWithDepth.reset();
    }
    if (item.solid == nullptr) {
      device.Add(item, look);
      continue;
    }
    device.Flush();
    if (!std::exchange(layerWithDepth, item.sortingLayer)) {
      device.BeginDepth(camera.target, whole);
    }
    const std::span<const Device::Entry> copies = device.CopiesAt(at);
    device.DrawSolids(copies, look);
    at += copies.size() - 1;
  }
  device.Flush();
  glDisable(GL_DEPTH_TEST);
}

void Renderer::Prepare(Shader shader, bool hasAlphaTexture, bool dissolves) {
  _device->programs.Get(shader, hasAlphaTexture, dissolves);
}

void Renderer::PrepareSolid(bool isSkinned, bool hasTexture, bool dissolves) {
  _device->solids.Prepare(isSkinned, {.dissolve = dissolves ? 1.f : 0.f, .hasTexture = hasTexture});
}

void Renderer::Copy(const Texture& from, TargetTexture& to, const Material* material) {
  Cover({.clearColor = Color::Clear(), .target = &to}, from, material);
}

void Renderer::CopyToWindow(const Texture& from) {
  Cover({.clearColor = Color::Black()}, from, nullptr);
}

void Renderer::Cover(const CameraView& camera, const Texture& texture, const Material* material) {
  MeshBuilder quad;
  quad.AddQuad({-1, -1}, {1, 1}, {}, {0, 0}, {1, 1});
  DrawList list;
  DrawItem item;
  item.vertices = quad.Vertices();
  item.indices = quad.Indices();
  item.texture = &texture;
  item.material = material;
  list.Add(item);
  Draw(camera, list);
}

std::shared_ptr<Texture> Renderer::Screenshot() {
  auto picture = std::make_shared<Texture>(_device->windowWidth, _device->windowHeight);
  picture->SetName("screenshot");
  _device->SetTarget(nullptr);
  // Some drivers read a single sample of each pixel from the window itself; a copy has their mean.
  uint32_t copy = 0;
  uint32_t framebuffer = 0;
  glGenTextures(1, &copy);
  glActiveTexture(GL_TEXTURE0);
  glBindTexture(GL_TEXTURE_2D, copy);
  glCopyTexImage2D(GL_TEXTURE_2D, 0, GL_RGB, 0, 0, picture->Width(), picture->Height(), 0);
  glGenFramebuffers(1, &framebuffer);
  glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, copy, 0);
  if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) {
    _device->SetTarget(nullptr);
  }
  glPixelStorei(GL_PACK_ALIGNMENT, 1);
  glReadPixels(0, 0, picture->Width(), picture->Height(), GL_RGBA, GL_UNSIGNED_BYTE,
               picture->Pixels().data());
  _device->SetTarget(nullptr);
  glDeleteFramebuffers(1, &framebuffer);
  glDeleteTextures(1, &copy);
  for (size_t i = 3; i < picture->Pixels().size(); i += 4) {
    picture->Pixels()[i] = 255;
  }
  return picture;
}

void Renderer::ReadBack(TargetTexture& texture) {
  _device->SetTarget(&texture);
  glPixelStorei(GL_PACK_ALIGNMENT, 1);
  const std::span<uint8_t> pixels = texture.Pixels();
  glReadPixels(0, 0, texture.Width(), texture.Height(), GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
  for (size_t i = 0; i < pixels.size(); i += 4) {
    if (const int alpha = pixels[i + 3]; alpha != 0 && alpha != 255) {
      for (size_t channel = 0; channel < 3; ++channel) {
        pixels[i + channel] =
            static_cast<uint8_t>(std::min(255, (pixels[i + channel] * 255 + alpha / 2) / alpha));
      }
    }
  }
  _device->SetTarget(nullptr);
}

Renderer::Statistics Renderer::LastFrame() const {
  return _device->last;
}

}  // namespace engine
