// The shader of solids, and their buffers.
#include "engine/render/solid_painter.h"

#include <GLES2/gl2.h>

#include <bit>
#include <optional>

#include "engine/render/shader.h"

namespace engine {

namespace {

// Light is worked out for each vertex, in the camera's space. It is linear and colours are not; raising the
// light to 1/2.2 gives the same product as lowering each colour.
constexpr const char* SolidVertexSource = R"(
attribute vec3 aPosition;
attribute vec4 aColor;
attribute vec2 aUv;
attribute vec3 aNormal;
attribute vec4 aJoints;
attribute vec4 aWeights;
uniform vec4 uJoints[3 * JOINTS];  // three rows for each
uniform mat4 uProjection;
uniform vec3 uLight[5];  // towards the sun, upwards; the colours of sun, sky and ground
uniform vec4 uTint;
uniform vec4 uUv;
varying vec4 vColor;
varying vec2 vUv;
varying vec3 vGrain;
#if BONES > 0
vec4 Row(int row) {
  ivec4 at = ivec4(aJoints) * 3 + row;
  vec4 sum = uJoints[at.x] * aWeights.x + uJoints[at.y] * aWeights.y;
#if BONES > 2
  sum += uJoints[at.z] * aWeights.z + uJoints[at.w] * aWeights.w;
#endif
  return sum;
}
#else
#define Row(row) uJoints[int(aJoints.x) * 3 + row]
#endif
void main() {
  mat4 rows = mat4(Row(0), Row(1), Row(2), vec4(0.0, 0.0, 0.0, 1.0));
  gl_Position = uProjection * (vec4(aPosition, 1.0) * rows);
  vec3 normal = normalize((vec4(aNormal, 0.0) * rows).xyz);
  vec3 light = mix(uLight[4], uLight[3], dot(normal, uLight[1]) * 0.5 + 0.5) +
               uLight[2] * max(dot(normal, uLight[0]), 0.0);
  vColor = vec4(pow(light, vec3(1.0 / 2.2)) * aColor.rgb, 1.0) * uTint;
  vUv = aUv * uUv.xy + uUv.zw;
  vGrain = aPosition * 11.0;
}
)";

// The three waves add up to between -3 and 3, so before uDissolve is taken off, left lies between
// 0 and 1. Where they add up to 0, uDissolve = 0.4 leaves 0.1 and the plain colour, 0.5 leaves 0
// and the glowing edge, and anything higher discards the pixel. vGrain comes from the position
// before the joints move it, so the pattern sticks to the solid.
constexpr const char* SolidFragmentSource = R"(
precision mediump float;
uniform sampler2D uTexture;
uniform float uDissolve;
uniform float uGray;
varying vec4 vColor;
varying vec2 vUv;
varying vec3 vGrain;
void main() {
  vec4 color = vColor;
#ifdef TEXTURE
  color.rgb *= texture2D(uTexture, vUv).rgb;
#endif
  color.rgb = mix(color.rgb, vec3(dot(color.rgb, vec3(0.299, 0.587, 0.114))), uGray);
#ifdef DISSOLVE
  vec3 waves = sin(vGrain + 2.0 * sin(vGrain.yzx * 0.7));
  float left = 0.5 + (waves.x + waves.y + waves.z) / 6.0 - uDissolve;
  if (left < 0.0) {
    discard;
  }
  color.rgb = mix(vec3(1.0, 0.85, 0.35), color.rgb, smoothstep(0.03, 0.09, left));  // the edge glows
#endif
  gl_FragColor = color;
}
)";

// Rigid meshes carry an influence too: its first joint tells which copy the vertex belongs to.
struct SolidVertex {
  Vector3 position;
  Color32 color;
  Vector2 uv;
  Vector3 normal;
  Skin::Influence influence;
};

// The order must be that of the attribute names in ProgramFor, since LinkProgram hands out places
// by position in that list.
enum SolidAttribute : GLuint { AtPosition, AtColor, AtUv, AtNormal, AtJoints, AtWeights };

void PointAt(SolidAttribute place, int count, GLenum type, size_t offset) {
  glEnableVertexAttribArray(place);
  // Only colours are normalized, so that 255 arrives as 1.0. Joints are bytes as well, but the
  // shader needs them as whole numbers to index uJoints. The offset counts from the start of the
  // buffer that is bound now.
  glVertexAttribPointer(place, count, type, place == AtColor, sizeof(SolidVertex),
                        reinterpret_cast<const void*>(offset));
}

template <class T>
void Store(GLenum target, std::span<const T> data) {
  glBufferData(target, static_cast<GLsizeiptr>(data.size_bytes()), data.data(), GL_STATIC_DRAW);
}

bool HasShortIndices(const Mesh& mesh) {
  // Looking at one copy is enough: MostCopies allows several only while all of them together stay
  // within 8192 vertices.
  return mesh.Vertices().size() <= std::numeric_limits<uint16_t>::max();
}

/// How many copies one call may draw. Large meshes gain nothing from it, and indices have to stay short.
size_t MostCopies(const Mesh& mesh) {
  constexpr size_t MostVertices = 8192;
  // A mesh of 100 vertices gets 8192 / 100 = 81 copies, or MostJoints if that is less, as each
  // copy takes up a joint. One of 10000 gets 0, raised to 1. The inner maximum keeps an empty mesh
  // from dividing by zero.
  return mesh.IsSkinned() ? 1
                          : std::clamp<size_t>(MostVertices / std::max<size_t>(mesh.Vertices().size(), 1), 1,
                                               Skin::MostJoints);
}

/// Of the vertex that has most of them. A third one costs each vertex half as much again.
size_t BonesOf(const Mesh& mesh) {
  // Looks at the last two weights only, because the shader for two bones reads just x and y.
  const auto hangsOnTwo = [](const Skin::Influence& on) { return on.weights.z + on.weights.w == 0; };
  return !mesh.IsSkinned() ? 0 : std::ranges::all_of(mesh.GetSkin().influences, hangsOnTwo) ? 2 : 4;
}

void StoreMesh(const Mesh& mesh, size_t copies) {
  std::vector<SolidVertex> vertices;
  std::vector<uint32_t> indices;
  vertices.reserve(copies * mesh.Vertices().size());
  indices.reserve(copies * mesh.DrawIndices().size());
  for (size_t copy = 0; copy < copies; ++copy) {
    for (const uint32_t index : mesh.DrawIndices()) {
      // Copies lie one after the other, so each shifts its indices by the vertices before it: with
      // 100 vertices, index 7 of copy 2 becomes 207.
      indices.push_back(static_cast<uint32_t>(copy * mesh.Vertices().size()) + index);
    }
    // Without bones the shader reads only the first joint, and no weights. The copy's number there
    // picks its own three rows in uJoints.
    const Skin::Influence ownJoint{{static_cast<uint8_t>(copy)}};
    for (size_t i = 0; i < mesh.DrawVertices().size(); ++i) {
      const Vertex& vertex = mesh.DrawVertices()[i];
      vertices.push_back({vertex.position, vertex.color, vertex.uv0, mesh.NormalAt(i),
                          mesh.IsSkinned() ? mesh.GetSkin().influences[i] : ownJoint});
    }
  }
  Store<SolidVertex>(GL_ARRAY_BUFFER, vertices);
  if (HasShortIndices(mesh)) {
    Store<uint16_t>(GL_ELEMENT_ARRAY_BUFFER, std::vector<uint16_t>(indices.begin(), indices.end()));
  } else {
    Store<uint32_t>(GL_ELEMENT_ARRAY_BUFFER, indices);
  }
}

}  // namespace

SolidPainter::~SolidPainter() {
  for (const Program& program : _programs) {
    glDeleteProgram(program.id);
  }
  // Emptying the references makes Sweep take every entry for one whose mesh is gone, and free all
  // buffers.
  for (auto& [mesh, buffers] : _buffers) {
    buffers.mesh = nullptr;
  }
  Sweep();
}

void SolidPainter::Sweep() {
  std::erase_if(_buffers, [](const auto& entry) {
    const Buffers& buffers = entry.second;
    if (!buffers.mesh) {
      glDeleteBuffers(1, &buffers.vertices);
      glDeleteBuffers(1, &buffers.indices);
    }
    return !buffers.mesh;
  });
}

void SolidPainter::SetCamera(const Matrix& view, const Matrix& projection, const Lighting& lighting) {
  // A new number makes the one stored in each program out of date, so Use sends projection and
  // light again. Programs start at 0, which no camera has after this.
  ++_camera;
  _view = view;
  _projection = projection;
  // The view's turn without its scale.
  const glm::mat3 turn(glm::normalize(view[0]), glm::normalize(view[1]), glm::normalize(view[2]));
  // The order is that of uLight in the shader. Normals are lit in the camera's space, so both
  // directions are turned into it.
  _light = {turn * glm::normalize(lighting.towardsSun), turn * up, lighting.sun, lighting.sky,
            lighting.ground};
}

SolidPainter::Program& SolidPainter::ProgramFor(size_t bones, const SolidLook& look) {
  const bool dissolves = look.dissolve > 0;
  // Bones are 0, 2 or 4 and so give 0, 4 or 8, which leaves room for the two flags: two bones,
  // textured and dissolving make 4 + 2 + 1 = 7. The highest is 11, the last of the twelve places.
  Program& program = _programs[bones * 2 + look.hasTexture * 2 + dissolves];
  if (program.id == 0) {
    std::string defines = "#define JOINTS " + std::to_string(Skin::MostJoints) + "\n";
    defines += "#define BONES " + std::to_string(bones) + "\n";
    defines += look.hasTexture ? "#define TEXTURE\n" : "";
    defines += dissolves ? "#define DISSOLVE\n" : "";
    const uint32_t id = LinkProgram(defines + SolidVertexSource, defines + SolidFragmentSource,
                                    {"aPosition", "aColor", "aUv", "aNormal", "aJoints", "aWeights"});
    const auto uniform = [id](const char* name) { return glGetUniformLocation(id, name); };
    // The camera is left at 0, so the first Use sends projection and light. uTexture needs no
    // value, as samplers start at unit 0.
    program = {id,
               uniform("uJoints"),
               uniform("uProjection"),
               uniform("uLight"),
               uniform("uTint"),
               uniform("uUv"),
               uniform("uDissolve"),
               uniform("uGray")};
  }
  return program;
}

void SolidPainter::Use(Program& program, const SolidLook& look) const {
  glUseProgram(program.id);
  // Uniforms stay with their program, so these are sent once for each camera and program, the rest
  // on every use.
  if (std::exchange(program.camera, _camera) != _camera) {
    glUniformMatrix4fv(program.projection, 1, GL_FALSE, &_projection[0][0]);
    glUniform3fv(program.light, static_cast<GLsizei>(_light.size()), &_light[0][0]);
  }
  // The colour is multiplied by its alpha. A tint of (1, 0.5, 0) with alpha 0.5 becomes (0.5,
  // 0.25, 0) with alpha 0.5, or with alpha 0 when additive.
  const Vector4 tint(Vector3(look.tint) * look.tint.a, look.isAdditive ? 0 : look.tint.a);
  glUniform4fv(program.tint, 1, &tint[0]);
  glUniform4fv(program.uv, 1, &look.uvScaleAndOffset[0]);
  glUniform1f(program.dissolve, look.dissolve);
  glUniform1f(program.gray, look.isGray ? 1 : 0);
}

SolidPainter::Buffers& SolidPainter::BuffersOf(const Mesh& mesh) {
  Buffers& buffers = _buffers[&mesh];
  // New buffers have names but no content; copies is still 0, which makes BindBuffers fill them.
  if (buffers.vertices == 0) {
    glGenBuffers(1, &buffers.vertices);
    glGenBuffers(1, &buffers.indices);
    buffers.mesh = &mesh;
  }
  return buffers;
}

uint32_t SolidPainter::NumberOf(const Mesh& mesh) {
  Buffers& buffers = BuffersOf(mesh);
  // The first request in a picture takes the next number, later ones get the same. BeginPicture
  // has to come before: a new entry holds picture 0, as the painter does at the start, and would
  // keep number 0.
  if (std::exchange(buffers.picture, _picture) != _picture) {
    buffers.number = ++_meshCount;
  }
  return buffers.number;
}

const SolidPainter::Buffers& SolidPainter::BindBuffers(const Mesh& mesh, size_t copies) {
  Buffers& buffers = BuffersOf(mesh);
  // StoreMesh and PointAt both work on whatever is bound, so binding comes first.
  glBindBuffer(GL_ARRAY_BUFFER, buffers.vertices);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers.indices);
  const bool isOther = !buffers.mesh || buffers.revision != mesh.Revision();  // a new one at an old address
  if (isOther || buffers.copies < copies) {
    buffers.mesh = &mesh;
    buffers.revision = mesh.Revision();
    // Rounding up to a power of two spares a growing group from being stored anew each time: 5
    // copies are stored as 8, and 6 to 8 then find them ready.
    buffers.copies = std::min(std::bit_ceil(copies), MostCopies(mesh));
    buffers.bones = BonesOf(mesh);
    StoreMesh(mesh, buffers.copies);
  }
  constexpr size_t influence = offsetof(SolidVertex, influence);
  // Set on each call, even if nothing was stored, because a pointer keeps to the buffer that was
  // bound when it was set.
  PointAt(AtPosition, 3, GL_FLOAT, offsetof(SolidVertex, position));
  PointAt(AtColor, 4, GL_UNSIGNED_BYTE, offsetof(SolidVertex, color));
  PointAt(AtUv, 2, GL_FLOAT, offsetof(SolidVertex, uv));
  PointAt(AtNormal, 3, GL_FLOAT, offsetof(SolidVertex, normal));
  PointAt(AtJoints, 4, GL_UNSIGNED_BYTE, influence + offsetof(Skin::Influence, joints));
  PointAt(AtWeights, 4, GL_FLOAT, influence + offsetof(Skin::Influence, weights));
  return buffers;
}

const Mesh& SolidPainter::SeenMesh(const MeshRenderer& solid) const {
  constexpr std::array SmallUnits{1 / 20.f, 1 / 28.f};  // of the picture's height
  const Mesh* mesh = solid.ShownMesh();
  if (!mesh->far) {
    return *mesh;
  }
  const Matrix place = solid.JointToWorld(0);
  // The share of the picture's height that one unit of the solid takes at distance 1; clip space
  // is 2 high, hence the half. With a projection scale of 2 and no scaling this is 1. At distance
  // 25 the limits are 1.25 and 0.89, so one step to a farther mesh is taken; at 30 they are 1.5
  // and 1.07, and both are.
  const float unit = glm::length(Vector3(place[1])) * std::abs(_projection[1][1]) / 2;
  const float distance = (_projection * _view * place[3]).w;
  for (const float small : SmallUnits) {
    // Tested again on each round, since the mesh just chosen may have none farther.
    if (mesh->far && unit < small * distance) {
      mesh = mesh->far.get();
    }
  }
  return *mesh;
}

void SolidPainter::Draw(std::span<const MeshRenderer* const> solids, const SolidLook& look) {
  // There must be at least one solid; the mesh seen of the first is drawn for all of them.
  const Mesh& mesh = SeenMesh(*solids.front());
  const size_t mostCopies = std::min(solids.size(), MostCopies(mesh));
  // Skinned meshes have many joints but one copy, rigid ones many copies of one joint, so copies *
  // joints never exceeds MostJoints and the arrays below suffice.
  const size_t joints = mesh.IsSkinned() ? std::min(mesh.GetSkin().joints.size(), Skin::MostJoints) : 1;
  // Buffers come first, because they know how many bones the program has to handle.
  Program& program = ProgramFor(BindBuffers(mesh, mostCopies).bones, look);
  Use(program, look);
  if (!look.isTwoSided) {
    glEnable(GL_CULL_FACE);
  }
  // Additive solids leave no depth, so they hide nothing that is drawn after them.
  glDepthMask(!look.isAdditive);

  std::array<Matrix, Skin::MostJoints> places;     // of one solid's joints, seen from the camera
  std::array<glm::mat3x4, Skin::MostJoints> rows;  // three for each joint
  while (!solids.empty()) {
    // A mirrored solid has its triangles inside out, so it can't share a call with others.
    std::optional<bool> isMirrored;
    size_t copies = 0;
    for (; copies < std::min(solids.size(), mostCopies); ++copies) {
      const auto own = rows.begin() + copies * joints;
      solids[copies]->PlaceJoints(_view, std::span(places).first(joints));
      std::transform(places.begin(), places.begin() + joints, own,
                     [](const Matrix& place) { return glm::mat3x4(glm::transpose(place)); });
      const bool isThisMirrored = glm::determinant(glm::mat3(*own)) <= 0;  // the view alone mirrors once
      // The first solid of a call always passes, so at least one is drawn and isMirrored is set.
      // One that differs ends the call and is placed again for the next: plain, plain, mirrored,
      // plain makes calls of 2, 1 and 1.
      if (isThisMirrored != isMirrored.value_or(isThisMirrored)) {
        break;
      }
      isMirrored = isThisMirrored;
    }
    const size_t indices = copies * mesh.DrawIndices().size();
    glUniform4fv(program.joints, static_cast<GLsizei>(3 * copies * joints), &rows[0][0][0]);
    glFrontFace(*isMirrored ? GL_CW : GL_CCW);
    // The buffer may hold more copies than this call needs; the count stops after those whose
    // joints were just sent.
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(indices),
                   HasShortIndices(mesh) ? GL_UNSIGNED_SHORT : GL_UNSIGNED_INT, nullptr);
    solids = solids.subspan(copies);
    ++_statistics.drawCalls;
    _statistics.triangles += static_cast<int>(indices / 3);
  }

  glDepthMask(GL_FALSE);
  glDisable(GL_CULL_FACE);
  // The first three places stay enabled and still point into this mesh's buffer, so whatever draws
  // next has to set its own pointers.
  for (const SolidAttribute place : {AtNormal, AtJoints, AtWeights}) {
    glDisableVertexAttribArray(place);
  }
}

}  // namespace engine
