// ParticleSystem: many small pictures that are born, fly and fade. TrailRenderer: a band behind something
// that moves.
#pragma once

#include <vector>

#include "engine/math/random.h"
#include "engine/render/scene_renderer.h"
#include "engine/render/vertex.h"

namespace engine {

class ParticleSystem final : public SceneRenderer {
 public:
  /// Which scale counts for the particles' size and speed.
  enum class ScalingMode { Hierarchy, Local, Shape };
  enum class MaskMode { None, VisibleInside, VisibleOutside };

  float duration = 1;  // seconds of giving birth; a looping system begins again
  bool loop = false;
  bool playOnEnable = true;
  float rate = 10;  // births in a second
  int burst = 0;    // births at the very beginning
  float lifetime = 1;
  float speed = 1;
  float spread = 180;  // degrees around the object's upward direction
  float radius = 0;    // of the ball in which particles are born
  float startSize = 0.2f;
  float endSize = 0;
  Color startColor;
  Color endColor{1, 1, 1, 0};
  Vector3 gravity{0};
  ScalingMode scalingMode = ScalingMode::Hierarchy;
  MaskMode maskMode = MaskMode::None;

  /// Gives birth again, from the beginning or from where it was stopped.
  void Play(bool withChildren = true);
  /// No more births; what flies lives on.
  void Stop(bool withChildren = true);
  /// Removes all particles.
  void Clear(bool withChildren = true);
  /// Lets so many seconds pass at once, from the beginning if `restart` is set. Less than none holds the
  /// next frames back by that much.
  void Simulate(float seconds, bool withChildren = true, bool restart = true);

  bool IsPlaying() const { return _isPlaying; }
  bool IsShowing() const { return _isPlaying || !_particles.empty(); }
  int ParticleCount() const { return static_cast<int>(_particles.size()); }

  void OnEnable() override;
  void OnFrame() override;
  void Draw(DrawList& list) override;
  Bounds WorldBounds() const override;
  static void Describe(ComponentDescription<ParticleSystem>& type);

 private:
  struct Particle {
    Vector3 position;
    Vector3 velocity;
    float age = 0;
  };

  template <class Action>
  void ForChildren(bool withChildren, Action action);
  void Advance(float seconds);
  void Pass(float seconds);
  void Give();
  float SizeFactor() const;

  std::vector<Particle> _particles;  // in the scene's space
  Random _random{1};
  MeshBuilder _mesh;
  float _time = 0;
  float _ahead = 0;   // seconds that must pass before the particles move on
  float _births = 0;  // parts of a particle that is still to come
  bool _isPlaying = false;
};

class TrailRenderer final : public SceneRenderer {
 public:
  float lifetime = 0.5f;  // seconds that a point of the band stays
  float startWidth = 0.2f;
  float endWidth = 0;
  Color startColor;
  Color endColor{1, 1, 1, 0};
  Vector3 normal{0, 0, -1};

  void Clear() { _points.clear(); }

  void OnLateFrame() override;
  void OnDisable() override;
  void Draw(DrawList& list) override;
  Bounds WorldBounds() const override;
  static void Describe(ComponentDescription<TrailRenderer>& type);

 private:
  struct Point {
    Vector3 position;
    float time;
  };

  std::vector<Point> _points;  // the newest is the last
  MeshBuilder _mesh;
};

}  // namespace engine
