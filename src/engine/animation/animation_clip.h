// AnimationClip: what happens on a piece of time - properties that change, and operations that are called.
//
//   {"length": 0.6, "loop": false,
//    "curves": [{"target": "clouds/left", "property": "position", "ease": "OutQuad",
//                "keys": [[0, [-900, 0, 0]], [0.4, [0, 0, 0]]]},
//               {"property": "SpriteActorAnimator.animationIndex", "keys": [[0, 1]]}],
//    "events": [{"time": 0.3, "call": "OnAnimation", "with": 2}]}
//
// Targets are paths below the animated object. "position", "rotation" and "scale" belong to its transform,
// "active" switches the object; other properties name the component and its setting. Events call the
// operation of that name on all components of the animated object.
#pragma once

#include <any>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/json.h"
#include "engine/animation/bone_motion.h"
#include "engine/animation/easing.h"
#include "engine/assets/asset.h"

namespace engine {

class SceneObject;

struct AnimationEvent {
  float time = 0;  // seconds
  std::string call;
  std::any argument;  // int, float, std::string or nothing
};

struct AnimationCurve {
  struct Key {
    float time;
    std::vector<float> value;
  };

  std::string target;
  std::string property;
  Ease ease = Ease::Linear;  // between two keys
  std::vector<Key> keys;     // by time; the first and the last one hold outside

  std::vector<float> At(float time) const;
};

class AnimationClip : public Asset {
 public:
  explicit AnimationClip(std::string name, float length = 1) : length(length) { SetName(std::move(name)); }

  /// What can't be read is reported and left out.
  static std::shared_ptr<AnimationClip> Read(const std::string& name, const Json& description);
  /// Stands in where there is no clip of that name: game logic waits for the events of its animations, with
  /// art or without. The hit comes half-way, the end at the end.
  static std::shared_ptr<AnimationClip> Default(const std::string& name);

  /// Adds events, written as in a clip's file.
  void AddEvents(const Json& descriptions);
  /// A clip of its own that plays the same.
  std::shared_ptr<AnimationClip> Clone() const;

  float length;
  bool loop = false;
  std::vector<AnimationCurve> curves;
  std::vector<AnimationEvent> events;  // by time
  /// Of a model's clip: one for each bone of the model's animator.
  std::shared_ptr<const std::vector<BoneMotion>> motions;
};

/// The running of a clip on an object. Time may run backwards too.
class AnimationPlayback {
 public:
  std::shared_ptr<const AnimationClip> clip;
  double time = 0;  // seconds from the clip's start; goes on beyond the end of one that loops
  float speed = 1;

  /// Moves on, sets the curves' values and returns the events that lie on the way, in their order.
  std::vector<AnimationEvent> Advance(SceneObject& object, float delta);
  /// Sets the values at the present time only.
  void Apply(SceneObject& object) const;
  /// Seconds from the start of the present run.
  float TimeInRun() const;
  /// 1 is the end of the first run.
  float NormalizedTime() const;
  bool IsAtEnd() const;

 private:
  bool _hasStarted = false;
};

}  // namespace engine
