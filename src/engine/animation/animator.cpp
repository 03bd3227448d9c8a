// Controllers and the running of their states.
#include "engine/animation/animator.h"

#include "engine/log.h"
#include "engine/scene/component_type.h"
#include "engine/time.h"

namespace engine {

// Runs an AnimationController's states on an object, in layers that each hold a playback and the
// one it fades from. Triggers, Play and CrossFade lead to Enter, which starts a state; OnFrame
// follows waiting triggers and then advances the layers, sends their events and moves on to a
// state's next one. Bones get their pose from PoseOf, which mixes the layers from the bottom up.
// Listeners may change layers or controller in the middle of this, so references into them must
// not be used after a call to a listener.
REGISTER_COMPONENT(Animator);

namespace {

using Factories = std::map<std::string, AnimationStateBehaviour::Factory, std::less<>>;

// Created at first use, so registrations made while static objects are being set up find the map
// ready, whatever their order.
Factories& BehaviourFactories() {
  static Factories factories;
  return factories;
}

std::map<std::string, std::string, std::less<>> ReadTriggers(const Json& description) {
  std::map<std::string, std::string, std::less<>> triggers;
  for (const Json::Member& member : description.Members()) {
    // If a trigger is listed twice, the first entry stays.
    triggers.emplace(member.Key(), member.value.AsText());
  }
  return triggers;
}

constexpr float MomentsPerSecond = 120;  // as many poses has a clip

// Rounds to the nearest moment: 0.5 s is moment 60. PoseIn and PresentMoment both use it, so the
// reported moment is the one that was posed.
size_t MomentOf(const AnimationPlayback& playback) {
  return static_cast<size_t>(std::lround(std::max(playback.TimeInRun(), 0.f) * MomentsPerSecond));
}

/// A bone's pose in a clip that is being played; `otherwise` where the clip doesn't move that bone.
Pose PoseIn(const AnimationPlayback& playback, size_t bone, const Pose& otherwise) {
  const std::vector<BoneMotion>* motions = playback.clip ? playback.clip->motions.get() : nullptr;
  return motions && bone < motions->size()
             ? (*motions)[bone].At(static_cast<float>(MomentOf(playback)) / MomentsPerSecond, otherwise)
             : otherwise;
}

/// Rises at the clip's start, and falls to 0 at the end of one that doesn't loop.
float WeightOverLowerLayers(const AnimationPlayback& playback, float fadeSeconds) {
  // Covers a layer without a clip too, since its playback counts as ended.
  if (playback.IsAtEnd()) {
    return 0;
  }
  const auto time = static_cast<float>(playback.time);
  const float fromEdge = playback.clip->loop ? time : std::min(time, playback.clip->length - time);
  // With a fade of 0.2 s on a clip of 1 s that doesn't loop, the weight is 0.5 at 0.1 s, 1 in the
  // middle and 0.25 at 0.95 s. A fade of 0 gives 1 within the clip, without a division.
  return fromEdge < fadeSeconds ? std::max(fromEdge, 0.f) / fadeSeconds : 1;
}

}  // namespace

void AnimationStateBehaviour::Register(std::string_view name, Factory factory) {
  BehaviourFactories().emplace(name, factory);
}

std::shared_ptr<AnimationStateBehaviour> AnimationStateBehaviour::Create(std::string_view name) {
  const auto found = BehaviourFactories().find(name);
  return found == BehaviourFactories().end() ? nullptr : found->second();
}

std::shared_ptr<AnimationController> AnimationController::Read(const std::string& name,
                                                               const Json& description) {
  auto controller = std::make_shared<AnimationController>();
  controller->SetName(name);
  controller->triggers = ReadTriggers(description["on"]);
  for (const Json::Member& member : description["states"].Members()) {
    const Json& from = member.value;
    State state;
    state.name = member.Key();
    if (from.Has("clip")) {
      // An asset of another kind gives null as well, and is then replaced like a missing one.
      state.clip = std::dynamic_pointer_cast<AnimationClip>(FindAsset(from["clip"].AsText()));
    } else {
      state.clip = AnimationClip::Read(state.name, from);
    }
    if (!state.clip) {
      Log(LogKind::Warning,
          "Animation controller \"" + name + "\": there is no clip \"" + from["clip"].AsText() + "\"");
      state.clip = AnimationClip::Default(state.name);
    }
    state.speed = static_cast<float>(from["speed"].AsDouble(1));
    state.next = from["next"].AsText();
    state.triggers = ReadTriggers(from["on"]);
    for (const Json& behaviour : from["behaviours"].Items()) {
      if (auto made = AnimationStateBehaviour::Create(behaviour.Text())) {
        // Made once per controller: animators that share it share these objects, so anything kept
        // per animator must be found through the animator passed to OnStateEntered.
        state.behaviours.push_back(std::move(made));
      } else {
        Log(LogKind::Warning, "Animation controller \"" + name + "\": there is no state behaviour \"" +
                                  behaviour.AsText() + "\"");
      }
    }
    controller->states.push_back(std::move(state));
  }
  controller->start =
      description["start"].AsText(controller->states.empty() ? "" : controller->states.front().name);
  return controller;
}

// Points into the states list, so the result is valid while the controller lives and its list
// stays unchanged.
const AnimationController::State* AnimationController::Find(std::string_view state) const {
  const auto found =
      std::find_if(states.begin(), states.end(), [state](const State& s) { return s.name == state; });
  return found == states.end() ? nullptr : &*found;
}

void Animator::Describe(ComponentDescription<Animator>& type) {
  type.Field("controller", &Animator::_controller);
  type.Field("speed", &Animator::speed);
  type.Field("fadeSeconds", &Animator::fadeSeconds);
  type.Field("bones", &Animator::_bones);
  // Copies share the controller.
  type.Property(
      "events", [](const Animator&) { return Json(); }, &Animator::AddEvents);
}

void Animator::SetController(std::shared_ptr<AnimationController> controller) {
  _controller = std::move(controller);
  // OnEnable enters the start state only when there are no layers, so the old ones have to go
  // first.
  _layers.clear();
  if (IsActiveAndEnabled()) {
    OnEnable();
  }
}

void Animator::SetBones(std::vector<Ref<Transform>> bones) {
  // Releases the old bones while _bones still lists them.
  SetPoserOfBones(nullptr);
  _bones = std::move(bones);
  SetPoserOfBones(IsActiveAndEnabled() ? this : nullptr);
}

// Needs the controller to be set already. A layer that is playing keeps its old clip, without the
// new events, until its state is entered again.
void Animator::AddEvents(const Json& eventsByState) {
  if (!_controller || eventsByState.IsEmpty()) {
    return;
  }
  // Other animators may use the same controller, so the events go into a copy that belongs to this
  // one.
  auto own = std::make_shared<AnimationController>();
  own->SetName(_controller->Name());
  own->start = _controller->start;
  own->states = _controller->states;
  own->triggers = _controller->triggers;
  own->restPoses = _controller->restPoses;
  for (AnimationController::State& state : own->states) {
    if (const Json* events = eventsByState.Find(state.name)) {
      // The copied states still point to the shared clips, so the clip is cloned before it gets
      // more events.
      state.clip = state.clip->Clone();
      state.clip->AddEvents(*events);
    }
  }
  _controller = std::move(own);
}

// The position in _bones goes along with the poser. PoseOf uses one index for rest poses and clip
// motions, so the order of the bones must match both.
void Animator::SetPoserOfBones(const Poser* poser) {
  for (size_t i = 0; i < _bones.size(); ++i) {
    if (_bones[i]) {
      _bones[i]->SetPoser(poser, i);
    }
  }
}

void Animator::MarkPoseChanged() {
  for (const Ref<Transform>& bone : _bones) {
    if (Transform* place = bone.Get()) {
      place->MarkPoseChanged();
    }
  }
}

Pose Animator::PoseOf(size_t bone) const {
  Pose pose = _controller && bone < _controller->restPoses.size() ? _controller->restPoses[bone] : Pose();
  for (const Layer& layer : _layers) {
    const Pose below = pose;
    // A bone that this clip doesn't move keeps the pose from below, which is the rest pose for the
    // first layer.
    pose = PoseIn(layer.playback, bone, below);
    if (layer.fadeLeft > 0) {
      // The share of the old clip shrinks: with 0.1 s left of a fade of 0.4 s it is 0.25.
      pose = Mix(pose, PoseIn(layer.fading, bone, below), layer.fadeLeft / layer.fadeLength);
    }
    if (&layer != &_layers.front()) {
      pose = Mix(below, pose, WeightOverLowerLayers(layer.playback, fadeSeconds));
    }
  }
  return pose;
}

Animator::Moment Animator::PresentMoment() const {
  // A clip and a moment describe the pose fully only when a single layer plays without a fade.
  // Otherwise the result is an empty Moment, as it is for clips with curves.
  if (!IsActiveAndEnabled() || _layers.size() != 1 || _layers.front().fadeLeft > 0) {
    return {};
  }
  const AnimationPlayback& playback = _layers.front().playback;
  const bool isPoseOnly = playback.clip && playback.clip->motions && playback.clip->curves.empty();
  return isPoseOnly ? Moment{playback.clip.get(), MomentOf(playback)} : Moment();
}

bool Animator::Moves(const Transform& bone) const {
  return std::ranges::find(_bones, &bone, &Ref<Transform>::Get) != _bones.end();
}

void Animator::OnDisable() {
  SetPoserOfBones(nullptr);
}

void Animator::OnEnable() {
  SetPoserOfBones(this);
  // An animator that is enabled again still has its layers and goes on where it was.
  if (_controller && _layers.empty() && !_controller->start.empty()) {
    Enter(0, _controller->start, 0, 0);
  }
}

void Animator::OnFrame() {
  Advance(Time::Delta());
}

Animator::Layer& Animator::LayerAt(int index) {
  const size_t at = static_cast<size_t>(std::max(index, 0));
  if (at >= _layers.size()) {
    // May move the layers in memory, so references taken earlier become invalid. Layers created in
    // between have no clip and weigh nothing.
    _layers.resize(at + 1);
  }
  return _layers[at];
}

void Animator::Enter(int index, std::string_view name, float normalizedTime, float fade) {
  const AnimationController::State* state = _controller ? _controller->Find(name) : nullptr;
  Layer& layer = LayerAt(index);
  layer.state = name;
  // Lets AdvanceLayer notice that a listener has entered a state, even one of the same name.
  ++layer.entry;
  layer.beyondEnd = 0;
  // The fresh playback has not started yet, so events at its very beginning are called on its
  // first step.
  layer.fading = std::exchange(layer.playback, {});
  layer.fadeLength = layer.fadeLeft = layer.fading.time != 0 ? fade : 0;  // nobody saw what never ran
  layer.playback.clip = state ? state->clip : AnimationClip::Default(layer.state);
  layer.playback.speed = state ? state->speed : 1;
  // Turns the share into seconds: 0.5 of a clip of 0.8 s starts at 0.4 s.
  layer.playback.time = double{normalizedTime} * layer.playback.clip->length;
  _isStopped = false;
  layer.playback.Apply(Object());
  MarkPoseChanged();
  // Holding the controller keeps `state` valid if a listener sets another one.
  const auto controller = _controller;  // what follows may change everything
  // A copy, because a listener may add or clear layers and leave `layer` dangling.
  const std::string entered = layer.state;
  onStateEntered(entered);
  if (state != nullptr) {
    for (const auto& behaviour : state->behaviours) {
      Guarded("animation state", [&] { behaviour->OnStateEntered(*this); });
    }
  }
}

void Animator::Play(std::string_view state, int layer, float normalizedTime) {
  // A negative time means "don't restart": a layer already in that state is left alone, while
  // another state starts from 0.
  if (normalizedTime >= 0 || StateName(layer) != state) {
    Enter(layer, std::string(state), std::max(normalizedTime, 0.0f), fadeSeconds);
  }
}

void Animator::CrossFade(std::string_view state, float normalizedDuration, int layer) {
  const AnimationController::State* known = _controller ? _controller->Find(state) : nullptr;
  // The duration is a share of the new clip: 0.25 of 0.8 s fades for 0.2 s. A state that the
  // controller doesn't know starts without a fade.
  Enter(layer, std::string(state), 0, known ? normalizedDuration * known->clip->length : 0);
}

void Animator::SetTrigger(std::string_view trigger) {
  // Keeps a trigger from waiting twice; one that is set again moves to the end of the queue.
  ResetTrigger(trigger);
  _waitingTriggers.emplace_back(trigger);
  if (IsActiveAndEnabled()) {
    FollowTriggers();
  }
}

void Animator::ResetTrigger(std::string_view trigger) {
  std::erase_if(_waitingTriggers, [trigger](const std::string& waiting) { return waiting == trigger; });
}

void Animator::FollowTriggers() {
  for (size_t i = 0; i < _waitingTriggers.size(); ++i) {
    // A copy, as ResetTrigger below erases the waiting entry.
    const std::string trigger = _waitingTriggers[i];
    std::string target;
    if (!_controller) {
      target = trigger;  // without a controller every trigger is a state of its own
    } else {
      const AnimationController::State* state = _controller->Find(StateName());
      // The present state's own triggers go before those of the controller. A trigger that neither
      // knows keeps waiting for a state that does.
      if (state != nullptr && state->triggers.contains(trigger)) {
        target = state->triggers.at(trigger);
      } else if (_controller->triggers.contains(trigger)) {
        target = _controller->triggers.at(trigger);
      }
    }
    if (!target.empty()) {
      ResetTrigger(trigger);
      Enter(0, target, 0, fadeSeconds);
      // One trigger is followed per call. Enter may also have changed the waiting list, so the
      // loop can't go on.
      return;
    }
  }
}

void Animator::Advance(float seconds) {
  FollowTriggers();
  const Ref<Animator> alive(this);
  // `alive` comes first because a listener may have destroyed this animator, and the number of
  // layers is read anew for the same reason.
  for (size_t i = 0; alive && i < _layers.size() && !_isStopped; ++i) {
    AdvanceLayer(i, seconds * speed);
  }
}

void Animator::AdvanceLayer(size_t index, float seconds) {
  Layer& layer = _layers[index];
  AnimationPlayback& playback = layer.playback;
  const float runsBefore = std::floor(playback.NormalizedTime());
  // Counts the time spent at the end, added before the step so that the step reaching the end
  // isn't included.
  layer.beyondEnd += playback.IsAtEnd() ? seconds * playback.speed : 0;
  const auto events = playback.Advance(Object(), seconds);
  layer.fadeLeft = std::max(layer.fadeLeft - std::abs(seconds), 0.f);
  MarkPoseChanged();
  if (!playback.clip || (events.empty() && playback.NormalizedTime() < 1)) {
    return;
  }

  // Whoever hears of an event or of the end may play another state, or destroy the object.
  const Ref<Animator> alive(this);
  const int entry = layer.entry;
  const std::string name = layer.state;
  // True in the step that completes a run, such as from 0.9 to 1.2. A clip resting at its end
  // stays at 1 and doesn't report again.
  const bool hasEnded = std::floor(playback.NormalizedTime()) > runsBefore;
  const AnimationController::State* state = _controller ? _controller->Find(name) : nullptr;
  // On upper layers a clip that moves bones doesn't lead on; its weight falls to 0 at its end
  // instead.
  const bool leadsOn = state && (index == 0 || !playback.clip->motions);
  // Copied before any listener runs, since `state` may not outlive them. It tests for 1 and not
  // for hasEnded, so a clip of length 0 leads on too.
  const std::string next = leadsOn && playback.NormalizedTime() >= 1 ? state->next : "";
  for (const AnimationEvent& event : events) {
    if (alive) {
      Object().Send(event.call, event.argument);
    }
  }
  if (alive && hasEnded) {
    onStateEnded(name);
  }
  // If a listener has entered another state on this layer, that choice stands.
  if (alive && !next.empty() && index < _layers.size() && _layers[index].entry == entry) {
    Enter(static_cast<int>(index), next, 0, fadeSeconds);
  }
}

const std::string& Animator::StateName(int layer) const {
  static const std::string none;
  // A negative layer turns into a huge index and so gets the empty name. The static text gives the
  // returned reference something lasting to point to.
  return static_cast<size_t>(layer) < _layers.size() ? _layers[static_cast<size_t>(layer)].state : none;
}

float Animator::NormalizedTime(int layer) const {
  if (static_cast<size_t>(layer) >= _layers.size()) {
    return 0;
  }
  const Layer& present = _layers[static_cast<size_t>(layer)];
  const float length = present.playback.clip ? present.playback.clip->length : 0;
  // Goes on past 1 while a clip rests at its end: 0.4 s after the end of a clip of 0.8 s it is
  // 1.5.
  return present.playback.NormalizedTime() + (length > 0 ? present.beyondEnd / length : 0);
}

bool Animator::IsPlaying(int layer) const {
  return !_isStopped && static_cast<size_t>(layer) < _layers.size() &&
         !_layers[static_cast<size_t>(layer)].playback.IsAtEnd();
}

std::vector<std::shared_ptr<const AnimationClip>> Animator::Clips() const {
  std::vector<std::shared_ptr<const AnimationClip>> clips;
  if (_controller) {
    for (const AnimationController::State& state : _controller->states) {
      // Follows the order of the states, so a clip that two states use is listed twice.
      clips.push_back(state.clip);
    }
  }
  return clips;
}

}  // namespace engine
