// Puts models into the scene, and flashes and fades soldiers.
#include "game/features/battle/actors/actor_renderer.h"

#include "engine/animation/animator.h"
#include "engine/render/sprite_renderer.h"
#include "framework/core/animation/scene_cameras.h"
#include "framework/core/animation/sprite_actor.h"
#include "framework/core/event_manager.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/features/battle/ai/base_ai.h"

namespace {

// Brings an actor's look into the scene and changes it during the fight. OnInit asks for the
// prefab; when the object comes, the subclass's TakeModel adopts it, and RendererComplete tells
// the other components that the sprite or animator can be fetched. A soldier's blinks, flashes and
// material changes share colorTweener, whose end puts the troop material and first colour back.
// Effects start and end by AnimationEvent triggers and are released on ActorDead.
constexpr int SoldierSortingOrder = 20;
// In the actor's local space. Both the attach point and the attach position use it, so they agree.
constexpr engine::Vector3 SoldierEffectPoint{0, 1, 0.5f};

}  // namespace

void ActorRenderer::Describe(engine::ComponentDescription<ActorRenderer>& type) {
  type.Message(ActorEvent::AnimationEvent, &ActorRenderer::OnAnimatonEvent);
  type.Message(ActorEvent::ActorDead, &ActorRenderer::ActorDead);
}

AttachPointType ActorRenderer::GetAttachType(std::string_view attach) {
  using enum AttachPointType;
  constexpr std::pair<std::string_view, AttachPointType> Types[] = {{"foot", foot},
                                                                    {"head", head},
                                                                    {"weapon1", weapon1},
                                                                    {"weapon_left", weaponLeft},
                                                                    {"weapon_right", weaponRight}};
  for (const auto& [name, type] : Types) {
    if (name == attach) {
      return type;
    }
  }
  // "weapon" needs no row in the table, because it is the fallback.
  return weapon;
}

void ActorRenderer::OnInit() {
  Scene().GetCreateHelper().CreateGameObject(ActorResourceUtils::GetActorPath(actor().Data->prefab),
                                             [self = Ref(this)](engine::SceneObject* go) {
                                               // The load may end when this component is gone or no
                                               // longer bound. Nobody would own the object then, so
                                               // it is destroyed.
                                               if (self && self->IsBound()) {
                                                 self->OnRendererGameobjectCreated(go);
                                               } else {
                                                 GameObjectCreateHelper::DestoryGameObject(go);
                                               }
                                             });
}

void ActorRenderer::OnRendererGameobjectCreated(engine::SceneObject* go) {
  if (go == nullptr) {
    // No RendererComplete follows, so components that wait for the look stay without it.
    RaiseEvent(EventConstant::BATTLE_SCENE_SOLDIER_FAIL);
  } else if (TakeModel(*go)) {
    // Sent only after TakeModel has stored its references: Actor2DAnimation uses the figure in its
    // handler without checking it.
    Object().Send(ActorEvent::RendererComplete);
  } else {
    GameObjectCreateHelper::DestoryGameObject(go);
  }
}

// The trigger's flag names the effect, so the start and end triggers of one effect must carry the
// same flag.
void ActorRenderer::OnAnimatonEvent(const AnimationTrigger& trigger) {
  if (trigger.functionName == ActorEvent::animationName_Effect) {
    _effectMgr.HandleTriggeredEffect(trigger.flag);
  } else if (trigger.functionName == ActorEvent::animationName_Effect_End) {
    _effectMgr.DeleteInstance(trigger.flag);
  }
}

bool Actor2DRenderer::TakeModel(engine::SceneObject& model) {
  auto* figure = model.Get<SpriteActor>();
  auto* picture = model.Get<engine::SpriteRenderer>();
  // Checked before anything is changed, since the caller destroys an object that is refused.
  if (figure == nullptr || picture == nullptr) {
    return false;
  }
  model.Place().SetParent(&Place(), false);
  model.Place().SetLocalRotation(engine::noRotation);
  model.Add<LookAtCamera>();
  actor2DRender = figure;
  // A display value of 3 gives the order 23.
  figure->SetSortingOrder(actor().Data->display + SoldierSortingOrder);
  sprite = picture;
  _troopMaterial = GetTroopMaterial();
  // Read before any blink or flash can tint the sprite; RestoreLook goes back to this colour.
  _originalColor = picture->GetColor();
  picture->SetMaterial(_troopMaterial);
  return true;
}

SpriteActor* Actor2DRenderer::SpriteRender() const {
  return actor2DRender.Get();
}

std::shared_ptr<engine::Material> Actor2DRenderer::GetTroopMaterial() const {
  // Camp 0 is blue and every other camp red; the prefab's name completes the material's name.
  const char* side = actor().baseAI().Camp() == 0 ? "TroopSoldierBlue_" : "TroopSoldierRed_";
  return AssetManager::Instance().LoadMaterial(side + actor().Data->prefab);
}

// Tints the sprite but keeps its material. The time is not multiplied by TimeMultiple, unlike in
// the other changes.
void Actor2DRenderer::BlinkColor(engine::Color color, float time) {
  if (CanChangeLook()) {
    sprite->SetColor(color);
    RestoreLookAfter(time);
  }
}

void Actor2DRenderer::FlashColor(engine::Color color, float time) {
  // Without the flash material nothing changes, and no tween is started that would hold off other
  // changes.
  if (const auto flash =
          CanChangeLook() ? AssetManager::Instance().LoadMaterial("TroopSoldierFlash") : nullptr) {
    sprite->SetMaterial(flash);
    sprite->SetColor(color);
    RestoreLookAfter(time * Scene().TimeMultiple());
  }
}

void Actor2DRenderer::SwitchMaterial(const std::string& mat, float time) {
  if (!mat.empty() && CanChangeLook()) {
    sprite->SetMaterial(AssetManager::Instance().LoadMaterial(mat));
    RestoreLookAfter(time * Scene().TimeMultiple());
  }
}

void Actor2DRenderer::RestoreLookAfter(float seconds) {
  // While this call is pending, CanChangeLook is false. A second change can therefore not cut the
  // first short or move its end.
  colorTweener = engine::DelayedCall(sprite.Get(), seconds, To<&Actor2DRenderer::RestoreLook>(this));
}

void Actor2DRenderer::RestoreLook() {
  sprite->SetMaterial(_troopMaterial);
  sprite->SetColor(_originalColor);
}

void Actor2DRenderer::FadeOut(float time) {
  // A call during a running fade is ignored, so the first one keeps its pace.
  if (sprite && !alphaTweener.IsPlaying()) {
    alphaTweener = engine::TweenAlpha(*sprite, 0, time * Scene().TimeMultiple());
  }
}

// Makes one child named "effect" on the first call and finds it again on later ones. All point
// types share it.
engine::Transform* Actor2DRenderer::GetAttachPoint(AttachPointType) {
  if (engine::Transform* known = Place().Find("effect")) {
    return known;
  }
  engine::Transform& point = engine::SceneObject::Create("effect").Place();
  point.SetParent(&Place(), false);
  point.SetLocalPosition(SoldierEffectPoint);
  return &point;
}

engine::Vector3 Actor2DRenderer::GetAttachPosition(AttachPointType) const {
  // Computed from the offset alone, so asking for the position creates no child.
  return Place().ToWorld(SoldierEffectPoint);
}

void Actor2DRenderer::Release() {
  _actor = nullptr;
  // Stopped before the sprite is let go, because RestoreLook uses it unchecked.
  colorTweener.Stop();
  alphaTweener.Stop();
  sprite = nullptr;
  actor2DRender = nullptr;
}

// Takes any object, even one without an animator. The table's scale is set here and not in Adopt,
// so an object given to SetModel keeps its own.
bool Actor3DRenderer::TakeModel(engine::SceneObject& model) {
  Adopt(model);
  model.Place().SetLocalScale(engine::Vector3(actor().Data->scale));
  return true;
}

void Actor3DRenderer::SetModel(engine::SceneObject* prefabInst) {
  if (prefabInst != nullptr) {
    Adopt(*prefabInst);
    // The same message as after a load, so the animation component fetches its animator either
    // way.
    Object().Send(ActorEvent::RendererComplete);
  }
}

void Actor3DRenderer::Adopt(engine::SceneObject& model) {
  if (&model != &Object()) {  // a march's beast is its own model
    model.Place().SetParent(&Place(), false);
    model.Place().SetLocalPosition(engine::Vector3(0));
    model.Place().SetLocalRotation(engine::noRotation);
  }
  _animator = model.GetInChildren<engine::Animator>();
}

engine::Animator* Actor3DRenderer::Animation() const {
  return _animator.Get();
}

engine::Transform* Actor3DRenderer::GetAttachPoint(AttachPointType pointType) {
  // The attach points are looked up on the animator's object; without an animator or a manager
  // there the result is null.
  const auto* points = _animator ? _animator->Get<AttachPointManager>() : nullptr;
  return points ? &points->FindAttachPoint(pointType) : nullptr;
}

void Actor3DRenderer::Release() {
  _actor = nullptr;
  EffectManager().Release();
}
