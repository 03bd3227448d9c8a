// Animator: shows one of several named states of an object at a time, each with its clip.
//
// A controller file (.controller) says which states there are:
//   {"start": "cover",
//    "states": {"cover":   {"length": 0.5, "next": "covered", "curves": [...], "events": [...]},
//               "covered": {"length": 0, "behaviours": ["CloudCoverDoneState"], "on": {"Exit": "uncover"}},
//               "uncover": {"clip": "clouds_open", "speed": 2}},
//    "on": {"Reset": "cover"}}
// "next" is entered at a state's end, "on" names triggers: those of the state first, then those of the
// controller. States that no controller knows are played too, with AnimationClip::Default.
//
// A model brings its own controller, with a state and a trigger for each clip, and the bones that they move.
// A state on a higher layer moves the bones of its clip, over the lower layers, for as long as it runs; it
// has no "next".
#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/delegate.h"
#include "engine/animation/animation_clip.h"
#include "engine/scene/component.h"

namespace engine {

class Animator;

/// Code that belongs to a state of a controller, found by the name of its class.
class AnimationStateBehaviour {
 public:
  virtual ~AnimationStateBehaviour() = default;
  virtual void OnStateEntered(Animator& animator) = 0;

  using Factory = std::shared_ptr<AnimationStateBehaviour> (*)();
  static void Register(std::string_view name, Factory factory);
  static std::shared_ptr<AnimationStateBehaviour> Create(std::string_view name);
};

/// Stands in the class's own .cpp.
#define REGISTER_STATE_BEHAVIOUR(Class)                                 \
  [[maybe_unused]] static const bool registered##Class =                \
      (::engine::AnimationStateBehaviour::Register(                     \
           #Class,                                                      \
           []() -> std::shared_ptr<::engine::AnimationStateBehaviour> { \
             return std::make_shared<Class>();                          \
           }),                                                          \
       true)

class AnimationController : public Asset {
 public:
  struct State {
    std::string name;
    std::shared_ptr<AnimationClip> clip;
    float speed = 1;
    std::string next;
    std::map<std::string, std::string, std::less<>> triggers;  // trigger -> state
    std::vector<std::shared_ptr<AnimationStateBehaviour>> behaviours;
  };

  static std::shared_ptr<AnimationController> Read(const std::string& name, const Json& description);

  std::string start;
  std::vector<State> states;
  std::map<std::string, std::string, std::less<>> triggers;
  std::vector<Pose> restPoses;  // of a model: one for each bone of its animator

  const State* Find(std::string_view state) const;
};

class Animator final : public Component, private Poser {
 public:
  float speed = 1;
  /// How long bones take from one state's pose to the next one's, unless CrossFade says otherwise.
  float fadeSeconds = 0.12f;
  /// Called with the name of every state that is entered.
  Signal<const std::string&> onStateEntered;
  /// Called with the name of a state whenever its clip has run to its end, also one that loops.
  Signal<const std::string&> onStateEnded;

  const std::shared_ptr<AnimationController>& GetController() const { return _controller; }
  /// Starts with the controller's first state.
  void SetController(std::shared_ptr<AnimationController> controller);
  /// The objects that the controller's clips move, in the order of their motions.
  void SetBones(std::vector<Ref<Transform>> bones);
  /// Adds events to the clips of some states, for this animator and its copies: {"attack": [event, ...]}.
  void AddEvents(const Json& eventsByState);

  /// Enters a state at a share of its length. Playing the present state again without a time changes nothing.
  void Play(std::string_view state, int layer = 0, float normalizedTime = -1);
  /// Like Play, but a state that is already there is started again. Bones blend over that share of
  /// the new state's length.
  void CrossFade(std::string_view state, float normalizedDuration, int layer = 0);
  /// Follows the transition of that name, now or as soon as a state has one.
  void SetTrigger(std::string_view trigger);
  void ResetTrigger(std::string_view trigger);

  /// The present state; empty when there is none.
  const std::string& StateName(int layer = 0) const;
  /// How far it is; 1 is the end of its first run, and it counts on, looping or not. 0 without a state.
  float NormalizedTime(int layer = 0) const;
  bool IsPlaying(int layer = 0) const;
  /// Holds the time still until Play, or goes on.
  void StopPlayback() { _isStopped = true; }

  /// What the bones show: a moment of a clip, the same for every figure of that model. None while something
  /// else has a share in the pose.
  struct Moment {
    const AnimationClip* clip = nullptr;
    size_t number = 0;
  };
  Moment PresentMoment() const;
  bool Moves(const Transform& bone) const;

  /// Runs some time ahead, as every frame does.
  void Advance(float seconds);
  /// The clips of the controller, with names and lengths.
  std::vector<std::shared_ptr<const AnimationClip>> Clips() const;

  void OnEnable() override;
  void OnDisable() override;
  void OnFrame() override;
  static void Describe(ComponentDescription<Animator>& type);

 private:
  struct Layer {
    std::string state;
    int entry = 0;  // grows with every state that is entered
    AnimationPlayback playback;
    AnimationPlayback fading;  // the state before, held where it was left
    float fadeLength = 0;
    float fadeLeft = 0;
    float beyondEnd = 0;  // seconds for which a clip that doesn't loop has held its last pose
  };

  Layer& LayerAt(int index);
  void Enter(int layer, std::string_view state, float normalizedTime, float fade);
  void AdvanceLayer(size_t index, float seconds);
  void FollowTriggers();
  void SetPoserOfBones(const Poser* poser);
  void MarkPoseChanged();
  Pose PoseOf(size_t bone) const override;

  std::shared_ptr<AnimationController> _controller;
  std::vector<Ref<Transform>> _bones;
  std::vector<Layer> _layers;
  std::vector<std::string> _waitingTriggers;
  bool _isStopped = false;
};

}  // namespace engine
