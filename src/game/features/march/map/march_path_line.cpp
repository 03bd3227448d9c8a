/*
 * Shows a path in either of two ways. MarchPathLine stands at the start, faces the end and builds
 * a flat four-cornered mesh, again only after a setting has changed. MarchPathScroll puts itself
 * midway, stretches its renderer to the path's length and shifts the texture on each frame; its
 * SetPath works out the repeats that OnFrame needs.
 */
#include "game/features/march/map/march_path_line.h"

#include <array>
#include <cmath>

#include "engine/time.h"

REGISTER_COMPONENT(MarchPathLine);
REGISTER_COMPONENT(MarchPathScroll);

using engine::Vector2;
using engine::Vector3;

void MarchPathLine::Describe(engine::ComponentDescription<MarchPathLine>& type) {
  type.Field("material", &MarchPathLine::_material);
  type.Field("color", &MarchPathLine::_color);
  type.Field("width", &MarchPathLine::_width);
  type.Field("length", &MarchPathLine::_length);
}

void MarchPathLine::SetPath(Vector3 startPosition, Vector3 endPosition, engine::Color color,
                            engine::Transform* parent) {
  Place().SetParent(parent);
  Place().SetLocalScale(Vector3(1));
  Place().SetPosition(startPosition);
  Place().SetRotation(engine::LookRotation(endPosition - startPosition));
  // The setters only mark the ribbon as changed, so GenerateMesh comes last. A new path of equal
  // length and colour moves the ribbon but keeps its mesh.
  SetLength(glm::distance(startPosition, endPosition));
  SetColor(color);
  GenerateMesh();
}

void MarchPathLine::GenerateMesh() {
  if (!std::exchange(_isDirty, false)) {
    return;
  }
  if (!_mesh) {
    _mesh = std::make_shared<engine::Mesh>("Mesh");
  }
  const float half = _width / 2;
  // One repeat is as long as the ribbon is wide: width 2 and length 10 give 5 repeats. A width of
  // zero gives none instead of a division by zero.
  const float repeats = _width > 0 ? _length / _width : 0;
  _mesh->Clear();
  _mesh->SetVertices(std::array{Vector3(half, 0, 0), Vector3(-half, 0, 0), Vector3(-half, 0, _length),
                                Vector3(half, 0, _length)});
  _mesh->SetUvs(std::array{Vector2(0, 0), Vector2(0, 1), Vector2(repeats, 1), Vector2(repeats, 0)});
  _mesh->SetColors(std::array{_color, _color, _color, _color});
  _mesh->SetTriangles(std::array{0, 1, 2, 0, 2, 3});
  Object().GetInChildren<engine::MeshFilter>(true)->mesh = _mesh;
  Object().GetInChildren<engine::MeshRenderer>(true)->SetMaterial(_material);
}

void MarchPathScroll::Describe(engine::ComponentDescription<MarchPathScroll>& type) {
  type.Field("speed", &MarchPathScroll::_speed);
  type.Field("renderer", &MarchPathScroll::_renderer);
}

void MarchPathScroll::SetPath(Vector3 startPosition, Vector3 endPosition, engine::Transform* parent) {
  const Vector3 way = endPosition - startPosition;
  Place().SetParent(parent);
  Place().SetLocalScale(Vector3(1));
  Place().SetPosition((startPosition + endPosition) / 2.0F);
  // The angle is measured from the z axis towards x, so a way of (5, 0, 0) gives 90 degrees and
  // (0, 0, 5) gives 0. Height plays no part in it.
  Place().SetLocalEulerAngles({0, glm::degrees(std::atan2(way.x, way.z)), 0});
  const float width = _renderer->Place().LocalScale().x;
  // The parent's scale will stretch the renderer again, so it is divided out: 30 units under a
  // parent of scale 2 need a local length of 15.
  const float length = glm::length(way) / (parent ? parent->LossyScale().x : 1);
  _renderer->Place().SetLocalScale({width, length, 1});
  _uvScale = width > 0 ? length / width : 0;
  _renderer->OwnMaterial().mainTextureScale = {1, _uvScale};
  // Starts the clock for OnFrame; otherwise its first step would span all the time since startup.
  _currentRealTime = engine::Time::RealSinceStartup();
}

void MarchPathScroll::SetColor(engine::Color color) {
  _renderer->OwnMaterial().SetColor("_TintColor", color);
}

void MarchPathScroll::OnFrame() {
  const double now = engine::Time::RealSinceStartup();
  const auto elapsed = static_cast<float>(now - std::exchange(_currentRealTime, now));
  // The remainder keeps the offset from growing without end. With 5 repeats, an offset of -4.5 and
  // a step of 1, -5.5 becomes -0.5. Without repeats the offset rests at 0, as fmod has no result
  // for a zero divisor.
  _currentOffset = _uvScale > 0 ? std::fmod(_currentOffset - elapsed * _speed, _uvScale) : 0;
  if (_renderer) {
    _renderer->OwnMaterial().mainTextureOffset = {0, _currentOffset};
  }
}
