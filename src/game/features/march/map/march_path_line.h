// The two looks of a march's path: a ribbon with a repeated texture, and one whose texture runs along it.
#pragma once

#include "engine/render/mesh_renderer.h"
#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"

class MarchPathLine : public engine::Component {
 public:
  void SetPath(engine::Vector3 startPosition, engine::Vector3 endPosition, engine::Color color,
               engine::Transform* parent);
  /// Builds the ribbon anew if anything has changed since the last time.
  void GenerateMesh();

  void SetMaterial(const std::shared_ptr<engine::Material>& material) { Change(_material, material); }
  void SetColor(engine::Color color) { Change(_color, color); }
  void SetWidth(float width) { Change(_width, width); }
  void SetLength(float length) { Change(_length, length); }
  engine::Color GetColor() const { return _color; }
  float Width() const { return _width; }
  float Length() const { return _length; }

  void OnBegin() override { GenerateMesh(); }
  static void Describe(engine::ComponentDescription<MarchPathLine>& type);

 private:
  template <class T>
  void Change(T& setting, const T& value) {
    _isDirty |= !(std::exchange(setting, value) == value);
  }

  std::shared_ptr<engine::Material> _material;
  engine::Color _color = engine::Color::White();
  float _width = 1;
  float _length = 1;
  std::shared_ptr<engine::Mesh> _mesh;
  bool _isDirty = true;
};

class MarchPathScroll : public engine::Component {
 public:
  void SetPath(engine::Vector3 startPosition, engine::Vector3 endPosition, engine::Transform* parent);
  void SetColor(engine::Color color);

  void OnFrame() override;
  static void Describe(engine::ComponentDescription<MarchPathScroll>& type);

 private:
  float _speed = 1;  // repeats of the texture in a second of real time
  Ref<engine::MeshRenderer> _renderer;
  float _currentOffset = 0;
  float _uvScale = 0;  // repeats on the whole path
  double _currentRealTime = 0;
};
