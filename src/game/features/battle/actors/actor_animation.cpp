// Plays animations on flip-books and models, and sends their triggers to the actor's components.
#include "game/features/battle/actors/actor_animation.h"

#include "engine/animation/animator.h"
#include "framework/core/animation/scene_cameras.h"
#include "framework/core/animation/sprite_actor.h"
#include "game/features/battle/actors/actor_renderer.h"

namespace {

// Starts an actor's clips and runs their trigger lists beside the picture. PlayAnimation has the
// subclass show the clip and then restarts the shared emulator with that clip's triggers. OnUpdate
// advances the emulator, and what it fires goes to the actor's object as AnimationEvent. The
// figure or animator arrives only with RendererComplete: a flip-book remembers the clip asked for
// before that, a model does not.
AnimationInfoCache::Clip ReadTriggerClip(const Json& file) {
  if (!file.IsObject()) {
    return nullptr;
  }
  const auto clip = std::make_shared<AnimationTriggerClip>();
  ReadMember(file, "fps", clip->fps);
  ReadMember(file, "loop", clip->loop);
  ReadMember(file, "startTime", clip->startTime);
  ReadMember(file, "endTime", clip->endTime);
  for (const Json& trigger : file["triggers"].Items()) {
    clip->triggers.push_back(
        {trigger["frame"].AsInt(), trigger["functionName"].AsText(), trigger["flag"].AsInt()});
  }
  return clip;
}

}  // namespace

void Animation2DState::Start() {
  _emulator.SetTriggerClip(_clip, true);
  _emulator.Play();
}

AnimationInfoCache::Clip AnimationInfoCache::GetAnimationInfo(const std::string& prefabName,
                                                              const std::string& animationName) {
  // try_emplace leaves a null clip in the map first, so an animation without a readable file is
  // remembered as null and not loaded again.
  const auto [entry, isNew] = allAnimationInfos.try_emplace({prefabName, animationName});
  if (isNew) {
    const std::string path = ActorResourceUtils::GetAnimationEventPath(prefabName, animationName);
    entry->second = ReadTriggerClip(Json::Parse(AssetManager::Instance().LoadText(path)));
  }
  return entry->second;
}

void ActorAnimation::Describe(engine::ComponentDescription<ActorAnimation>& type) {
  type.Message(ActorEvent::RendererComplete, &ActorAnimation::RendererComplete);
}

void ActorAnimation::OnInit() {
  eventEmulator.onTrigger = To<&ActorAnimation::OnAnimationEventTrigger>(this);
}

void ActorAnimation::OnAnimationEventTrigger(const AnimationTrigger& trigger) {
  Object().Send(ActorEvent::AnimationEvent, trigger);
}

// The clip is looked up only when a name is first played; later calls restart the stored state. An
// unordered_map keeps its elements in place when it grows, so references returned earlier stay
// valid.
AnimState& ActorAnimation::PlayAnimation(const std::string& animName) {
  Show(animName);
  auto found = animStates.find(animName);
  if (found == animStates.end()) {
    found = animStates.try_emplace(animName, ClipOf(animName), eventEmulator).first;
  }
  Animation2DState& state = found->second;
  state.Start();
  return state;
}

// Without an event file the clip has no triggers and only an end: 0.5 seconds for flip-books, 2
// for models. The state can so still run out, but no blow is ever reported from it.
AnimationInfoCache::Clip ActorAnimation::ClipOf(const std::string& animName) const {
  const auto clip = AnimationInfoCache::Instance().GetAnimationInfo(actor().Data->prefab, animName);
  return clip ? clip
              : std::make_shared<AnimationTriggerClip>(
                    AnimationTriggerClip{.fps = 12, .endTime = _defaultSeconds});
}

void Actor2DAnimation::Show(const std::string& animName) {
  if (_spriteActor) {
    _spriteActor->SetAction(animName);
    _spriteActor->Play();
  } else {
    // Only the last name asked for is kept; RendererComplete plays it.
    curAnim = animName;
  }
}

void Actor2DAnimation::RendererComplete() {
  _spriteActor = Get<Actor2DRenderer>()->SpriteRender();
  if (!curAnim.empty()) {
    _spriteActor->SetAction(curAnim);
    _spriteActor->Play();
  }
  // Turns made before the figure came were skipped for want of a figure, so the direction is set
  // now.
  OnRotationChanged();
  // OnUpdate moves the figure on by the scene's delta, the same that the emulator gets, which
  // keeps picture and triggers in step.
  _spriteActor->SetAutoUpdate(false);
}

void Actor2DAnimation::OnUpdate() {
  const float delta = Scene().DeltaTime();
  if (SpriteActor* figure = _spriteActor.Get()) {
    figure->Update(delta);
  }
  eventEmulator.Update(delta);
}

void Actor2DAnimation::OnRotationChanged() {
  const BattleCamera* camera = BattleCamera::Instance();
  if (!_spriteActor || camera == nullptr) {
    return;
  }
  // Undoes the camera's yaw: an actor turned to 90 degrees under a camera at 90 gets the direction
  // of yaw 0.
  const float yaw = engine::EulerAngles(camera->Place().Rotation()).y;
  _spriteActor->SetDirection(
      engine::Normalized(engine::Flat(engine::Euler({0, -yaw, 0}) * actor().Forward())));
}

void Actor2DAnimation::Release() {
  _actor = nullptr;
  _spriteActor = nullptr;
}

void Actor3DAnimation::Show(const std::string& animName) {
  if (_animator) {
    _animator->CrossFade(animName, Scene().DeltaTime() * 0.2f);
  }
}

void Actor3DAnimation::RendererComplete() {
  _animator = Get<Actor3DRenderer>()->Animation();
}

// Until the model's animator is there, triggers are dropped and not kept for later.
void Actor3DAnimation::OnAnimationEventTrigger(const AnimationTrigger& trigger) {
  if (_animator) {
    ActorAnimation::OnAnimationEventTrigger(trigger);
  }
}

void Actor3DAnimation::OnUpdate() {
  eventEmulator.Update(Scene().DeltaTime());
  if (_animator) {
    // AnimSpeed, which walking sets, changes only the picture; the triggers above run on the plain
    // delta.
    _animator->speed = Scene().TimeScale() * actor().AnimSpeed;
  }
}
