// Moving and drawing particles and trails.
#include "engine/effects/particle_system.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "engine/camera/camera.h"
#include "engine/render/texture.h"
#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"
#include "engine/time.h"

namespace engine {

// Moves particles and trail points on the CPU and rebuilds their meshes whenever they are drawn.
// For particles, OnFrame and Simulate both lead to Advance, which cuts the time into steps; Pass
// moves and removes what lives and lets Give add what is due. A trail instead records where its
// object has been, in OnLateFrame, and drops points by their age. Both keep positions in the
// scene's space, so what was left behind doesn't follow the object, and Draw passes an identity
// matrix.
REGISTER_COMPONENT(ParticleSystem);
REGISTER_COMPONENT(TrailRenderer);

namespace {

constexpr size_t MostParticles = 2000;

/// The rotation that particles turn to: of the first camera that draws them on the screen. On a stage it is
/// that of the last camera, since those before it draw shadows.
Quaternion FacingOf(const SceneObject& object) {
  Quaternion facing = noRotation;
  for (const Camera* camera : Camera::All()) {
    if (camera->Draws(object)) {
      facing = camera->Place().Rotation();
      // A camera with a target texture is only a makeshift: the search goes on, and a later one
      // replaces it, until a camera for the screen ends it.
      if (!camera->target) {
        break;
      }
    }
  }
  return facing;
}

/// What a particle without a material looks like: round, with a soft edge.
const Texture& Dot() {
  static const auto dot = [] {
    constexpr int side = 32;
    auto texture = std::make_shared<Texture>(side, side);
    texture->SetName("dot");
    for (int y = 0; y < side; ++y) {
      for (int x = 0; x < side; ++x) {
        // Puts pixel centres on a scale from -1 to 1: x = 0 gives 0.5 * 2 / 32 - 1 = -0.97. Up to
        // 0.4 from the middle the dot is opaque, from 1 on, as in the corners, it is clear.
        const float distance = glm::length((Vector2(x, y) + 0.5f) * (2.0f / side) - 1.0f);
        texture->SetPixel(x, y, Color().WithAlpha(1 - glm::smoothstep(0.4f, 1.0f, distance)));
      }
    }
    return texture;
  }();
  return *dot;
}

}  // namespace

void ParticleSystem::Describe(ComponentDescription<ParticleSystem>& type) {
  type.Base<SceneRenderer>();
  type.Field("duration", &ParticleSystem::duration);
  type.Field("loop", &ParticleSystem::loop);
  type.Field("playOnEnable", &ParticleSystem::playOnEnable);
  type.Field("rate", &ParticleSystem::rate);
  type.Field("burst", &ParticleSystem::burst);
  type.Field("lifetime", &ParticleSystem::lifetime);
  type.Field("speed", &ParticleSystem::speed);
  type.Field("spread", &ParticleSystem::spread);
  type.Field("radius", &ParticleSystem::radius);
  type.Field("startSize", &ParticleSystem::startSize);
  type.Field("endSize", &ParticleSystem::endSize);
  type.Field("startColor", &ParticleSystem::startColor);
  type.Field("endColor", &ParticleSystem::endColor);
  type.Field("gravity", &ParticleSystem::gravity);
  type.Field("scalingMode", &ParticleSystem::scalingMode);
}

template <class Action>
void ParticleSystem::ForChildren(bool withChildren, Action action) {
  if (withChildren) {
    for (ParticleSystem* system : Object().GetAllInChildren<ParticleSystem>(true)) {
      // The caller has already acted on itself. The actions pass false for withChildren, so that
      // only the system that was asked walks through the children.
      if (system != this) {
        action(*system);
      }
    }
  }
}

void ParticleSystem::Play(bool withChildren) {
  // A system that is playing isn't disturbed: neither its time nor its burst begins again. The
  // burst only goes into _births here; the next Pass makes the particles.
  if (!_isPlaying) {
    _isPlaying = true;
    _time = 0;
    _births = static_cast<float>(burst);
  }
  ForChildren(withChildren, [](ParticleSystem& system) { system.Play(false); });
}

void ParticleSystem::Stop(bool withChildren) {
  _isPlaying = false;
  ForChildren(withChildren, [](ParticleSystem& system) { system.Stop(false); });
}

void ParticleSystem::Clear(bool withChildren) {
  _particles.clear();
  ForChildren(withChildren, [](ParticleSystem& system) { system.Clear(false); });
}

void ParticleSystem::Simulate(float seconds, bool withChildren, bool restart) {
  if (restart) {
    _particles.clear();
    // Without this, Play would take a running system for one that needs no start and leave its
    // time and burst as they are.
    _isPlaying = false;
    _ahead = 0;
    Play(false);
  }
  Advance(seconds);
  ForChildren(withChildren, [=](ParticleSystem& system) { system.Simulate(seconds, false, restart); });
}

void ParticleSystem::OnEnable() {
  SceneRenderer::OnEnable();
  if (playOnEnable) {
    Play(false);
  }
}

void ParticleSystem::OnFrame() {
  Advance(Time::Delta());
}

/// Long spans pass in short steps, so that they look the same as if they had been watched.
void ParticleSystem::Advance(float seconds) {
  constexpr float Step = 0.05f;
  // Simulate(-0.5) makes _ahead 0.5. A frame of 0.1 then leaves -0.4, so nothing moves and _ahead
  // sinks to 0.4. Once a frame is longer than the rest, only the surplus passes.
  seconds -= _ahead;
  _ahead = std::max(-seconds, 0.0f);
  // 0.12 seconds pass as 0.05, 0.05 and 0.02. The limit of 60 seconds bounds the work of one call,
  // and the loop ends early when nothing is born or flying any more.
  for (seconds = std::min(seconds, 60.0f); seconds > 0 && IsShowing(); seconds -= Step) {
    Pass(std::min(seconds, Step));
  }
}

void ParticleSystem::Pass(float seconds) {
  for (Particle& particle : _particles) {
    particle.age += seconds;
    particle.velocity += gravity * seconds;
    particle.position += particle.velocity * seconds;
  }
  // Keeps every age below the lifetime, so that the share in Draw stays below 1 and sizes and
  // colors don't run past their end values.
  std::erase_if(_particles, [this](const Particle& particle) { return particle.age >= lifetime; });
  if (!_isPlaying) {
    return;
  }
  _births += rate * seconds;
  // The fraction stays for later steps: a rate of 10 adds 0.5 in a step of 0.05, which gives a
  // particle in every second step.
  for (; _births >= 1; --_births) {
    Give();
  }
  _time += seconds;
  if (_time >= duration) {
    // Without loop, births end here, while the particles that fly go on through later passes. With
    // it, the new burst waits in _births for the next Pass.
    _isPlaying = loop;
    _time = 0;
    _births += static_cast<float>(loop ? burst : 0);
  }
}

void ParticleSystem::Give() {
  // At the limit a birth is dropped, not postponed: Pass counts it off all the same.
  if (_particles.size() >= MostParticles) {
    return;
  }
  // A direction within the spread around "up", turned with the object.
  const float tilt = _random.Range(0.0f, spread) * DegreesToRadians;
  // A tilt of 0 points straight up, 180 degrees straight down, so a spread of 180 reaches every
  // direction. The turn chooses the side.
  const float turn = _random.Range(0.0f, 360.0f) * DegreesToRadians;
  const Vector3 direction(std::sin(tilt) * std::cos(turn), std::cos(tilt), std::sin(tilt) * std::sin(turn));
  const float size = SizeFactor();
  Particle particle;
  // The object's place, rotation and scale count only at birth; moving or turning it later doesn't
  // bend the path of a flying particle.
  particle.position = Place().Position() + _random.InsideUnitSphere() * (radius * size);
  particle.velocity = Place().Rotation() * direction * (speed * size);
  _particles.push_back(particle);
}

float ParticleSystem::SizeFactor() const {
  // Only x counts, so uneven scales don't stretch particles. Shape is treated like Hierarchy.
  return scalingMode == ScalingMode::Local ? Place().LocalScale().x : Place().LossyScale().x;
}

void ParticleSystem::Draw(DrawList& list) {
  if (_particles.empty()) {
    return;
  }
  _mesh.Clear();
  const Quaternion facing = FacingOf(Object());
  const Vector3 side = facing * right;
  const Vector3 top = facing * up;
  const float factor = SizeFactor();
  for (const Particle& particle : _particles) {
    const float share = particle.age / lifetime;
    // Unlike the speed, the size follows the object's present scale in each drawing, also for
    // particles born before it changed.
    const float half = Lerp(startSize, endSize, share) * factor / 2;
    const Color32 color = Lerp(startColor, endColor, share);
    _mesh.AddQuads(std::array<Vertex, 4>{{{particle.position - side * half - top * half, color, {0, 0}},
                                          {particle.position - side * half + top * half, color, {0, 1}},
                                          {particle.position + side * half + top * half, color, {1, 1}},
                                          {particle.position + side * half - top * half, color, {1, 0}}}});
  }
  DrawItem item = MakeItem();
  item.matrix = Matrix(1);
  // The dot is used without a material, and also with one that has no "_MainTex".
  const bool hasPicture = item.material != nullptr && item.material->Has("_MainTex");
  item.texture = hasPicture ? nullptr : &Dot();
  item.vertices = _mesh.Vertices();
  item.indices = _mesh.Indices();
  list.Add(item);
}

Bounds ParticleSystem::WorldBounds() const {
  // Starts as a point at the object, so the bounds are valid without particles, too.
  Bounds bounds{Place().Position(), Vector3(0)};
  for (const Particle& particle : _particles) {
    bounds.Encapsulate(particle.position);
  }
  return bounds;
}

void TrailRenderer::Describe(ComponentDescription<TrailRenderer>& type) {
  type.Base<SceneRenderer>();
  type.Field("lifetime", &TrailRenderer::lifetime);
  type.Field("startWidth", &TrailRenderer::startWidth);
  type.Field("endWidth", &TrailRenderer::endWidth);
  type.Field("startColor", &TrailRenderer::startColor);
  type.Field("endColor", &TrailRenderer::endColor);
  type.Field("normal", &TrailRenderer::normal);
}

void TrailRenderer::OnLateFrame() {
  const float now = Time::Now();
  std::erase_if(_points, [&](const Point& point) { return now - point.time > lifetime; });
  const Vector3 position = Place().Position();
  // An object at rest adds no points, so its band dies away. When the last point has expired, a
  // new one is set at the present place, ready for the next movement.
  if (_points.empty() || !IsNearlyEqual(_points.back().position, position)) {
    _points.push_back({position, now});
  }
}

void TrailRenderer::OnDisable() {
  // Otherwise, after being enabled elsewhere, the band could stretch from the old place to the new
  // one.
  Clear();
  SceneRenderer::OnDisable();
}

void TrailRenderer::Draw(DrawList& list) {
  _mesh.Clear();
  const float now = Time::Now();
  for (size_t i = 0; i < _points.size() && _points.size() > 1; ++i) {
    // The direction at a point runs from its predecessor to its successor, which smooths the
    // bends. The ends use themselves in place of the missing neighbour: of three points, the first
    // takes 1 - 0, the middle one 2 - 0, the last 2 - 1.
    const Vector3 along =
        _points[std::min(i + 1, _points.size() - 1)].position - _points[i > 0 ? i - 1 : 0].position;
    const Vector3 across = glm::cross(along, normal);
    const float length = glm::length(across);
    const float share = (now - _points[i].time) / lifetime;
    // Dividing by the length leaves just half the width: from 0.2 to 0 at share 0.5 it is 0.05 to
    // each side. Where the movement is nil or along the normal there is no side, and the band
    // narrows to a line instead of dividing by zero.
    const Vector3 side =
        length > 1e-6f ? across * (Lerp(startWidth, endWidth, share) / 2 / length) : Vector3(0);
    const Color32 color = Lerp(startColor, endColor, share);
    _mesh.AddVertex(_points[i].position - side, color, {share, 0});
    _mesh.AddVertex(_points[i].position + side, color, {share, 1});
    if (i > 0) {
      // Each point has two vertices, and from the second point on two triangles join them to the
      // previous pair: for i = 1 these are 0, 1, 3 and 0, 3, 2.
      const int last = static_cast<int>(i) * 2;
      _mesh.AddTriangle(last - 2, last - 1, last + 1);
      _mesh.AddTriangle(last - 2, last + 1, last);
    }
  }
  DrawItem item = MakeItem();
  item.matrix = Matrix(1);
  item.vertices = _mesh.Vertices();
  item.indices = _mesh.Indices();
  list.Add(item);
}

Bounds TrailRenderer::WorldBounds() const {
  Bounds bounds{Place().Position(), Vector3(0)};
  for (const Point& point : _points) {
    bounds.Encapsulate(point.position);
  }
  return bounds;
}

}  // namespace engine
