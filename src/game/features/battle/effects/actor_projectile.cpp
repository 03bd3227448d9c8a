// What a projectile shows from its launch to its explosion.
#include "game/features/battle/effects/actor_projectile.h"

#include <limits>

#include "game/base/common_constant.h"
#include "game/features/battle/ai/base_ai.h"
#include "game/features/battle/scene/battle_scene_camera.h"
#include "game/features/battle/scene/troop.h"
#include "util/scene/object_helpers.h"

namespace {

// Models are taken from this pool and given back to it, so creation and arrival must both go
// through here.
GameObjectPool& ProjectilePool() {
  return GameObjectPoolManager::Instance().GetPool(PoolUsage::BATTLE);
}

}  // namespace

void ActorProjectile::Launch(BaseActor& owner, engine::Vector3 from, engine::Vector3 to) {
  engine::SceneObject& object = engine::SceneObject::Create("flying");
  object.Place().SetParent(&owner.InScene->Place());
  auto& projectile = object.Add<ActorProjectile>();
  projectile.StartPosition = from;
  projectile.TargetPosition = to;
  // Comes last, because it reads the start and target positions that were set above.
  projectile.StartFly(owner);
}

void ActorProjectile::StartFly(BaseActor& owner) {
  InScene = owner.InScene;
  scale = owner.Place().LocalScale().x;
  layer = owner.Object().Layer();
  Place().SetPosition(StartPosition);
  const SkillData* skill = owner.CurrentSkill();
  projData = skill ? ProjectileTypeData::Instance().GetProjectileData(skill->projectileId) : nullptr;
  flyController = projData ? BaseProjectileController::For(projData->flyMode) : nullptr;
  if (!flyController) {
    NLogger::WarnChannel(BaseScene::LogChannel, "{0} has no projectile that can fly", owner.Object().Name());
    engine::Destroy(&Object());
    // flyController is null here, so OnFrame does nothing if the object still gets a frame before
    // it is gone.
    return;
  }
  if (projData->AutoTarget == 1) {
    // Has to run before InitController, which is given TargetPosition.
    ChooseAutoTarget(owner);
  }
  flyController->InitController(owner, *projData, Place(), TargetPosition);
  CreateLooks();
  FocusCamera(owner);
}

// Type 0 stands for troops of the owner's camp and 1 for the others. The nearest one of the wanted
// type replaces the target that Launch was given; if there is none, that target stays. Squared
// distances are enough, as they are only compared.
void ActorProjectile::ChooseAutoTarget(BaseActor& owner) {
  float nearest = std::numeric_limits<float>::max();
  for (const Ref<Troop>& troop : InScene->GetAllTroops()) {
    const int32_t type = troop->Camp() == owner.baseAI().Camp() ? 0 : 1;
    const float distance = engine::SqrLength(troop->Position() - owner.Position());
    if (type == projData->AutoTargetType && distance < nearest) {
      nearest = distance;
      TargetPosition = troop->Position();
    }
  }
}

void ActorProjectile::CreateLooks() {
  if (!projData->prefab.empty()) {
    // Marches fight on the map, where no battle scene has told the pool of the templates.
    ProjectilePool().AddRouteMapping(projData->prefab,
                                     ActorResourceUtils::GetProjectilePath(projData->prefab));
    modelReq =
        ProjectilePool().Create(projData->prefab, &Place(), To<&ActorProjectile::OnModelCreated>(this));
  }
  if (!projData->effect.empty()) {
    effectReq = VisualEffectManager::Instance().Create(projData->effect, PoolUsage::BATTLE, &Place(),
                                                       To<&ActorProjectile::OnEffectCreated>(this), true);
  }
}

void ActorProjectile::OnModelCreated(engine::SceneObject* model, const std::any&) {
  // The request is over, whether it brought a model or not, so CancelRequests must find nothing to
  // cancel.
  modelReq = nullptr;
  flyInstance = model;
  if (model != nullptr) {
    model->Place().SetLocalPosition(engine::Vector3(0));
    model->Place().SetLocalRotation(engine::noRotation);
    Utils::SetParticleScaleAndLayer(*model, scale, layer);
  }
}

void ActorProjectile::OnEffectCreated(bool isMade, IVisualEffect* effect) {
  effectReq = nullptr;
  if (isMade) {
    effectInstance = effect;
    // The scene's time may already run faster or slower than usual when the effect is ready.
    effect->SetPlaySpeed(InScene->TimeScale());
    Utils::SetParticleScaleAndLayer(*effect->AttachedObject(), scale, layer);
  }
}

void ActorProjectile::FocusCamera(BaseActor& owner) const {
  const CameraData* view =
      projData->CameraFocus != 0 ? ActorCameraData::Instance().GetData(projData->CameraFocus) : nullptr;
  BattleSceneCamera* camera = view ? BattleSceneCamera::Main() : nullptr;
  if (camera == nullptr) {
    return;
  }
  const engine::Vector3 goal = TargetPosition + view->Offset;
  // A goal 12 units away at a speed of 4 takes 3 seconds. A speed of zero or less falls back on
  // the usual time, which also avoids dividing by zero.
  const float seconds = projData->CameraSpeed > 0
                            ? glm::distance(Place().Position(), goal) / projData->CameraSpeed
                            : BattleSceneCamera::UsualFocusSeconds;
  // The projectile's priority is added to its owner's, so the same projectile can weigh more or
  // less depending on who launched it.
  camera->FocusMove(goal, view->Angle, seconds, owner.FocusPriority() + projData->CameraPriority);
}

void ActorProjectile::OnFrame() {
  // The tests before Update guard it: there is no controller after arrival or a failed launch, and
  // a released scene must not move anything.
  if (flyController && InScene && !InScene->Released() && flyController->Update(InScene->DeltaTime())) {
    Arrive();
  }
}

void ActorProjectile::CancelRequests() {
  // Arrive destroys the object on which a late model or effect would be placed, so requests still
  // under way are marked as cancelled. The exchange empties both members at the same time.
  for (const auto& request : {std::exchange(modelReq, nullptr), std::exchange(effectReq, nullptr)}) {
    if (request) {
      request->cancel = true;
    }
  }
}

void ActorProjectile::Arrive() {
  // Cleared first, so that a further frame before the object is gone can't make it arrive twice.
  flyController = nullptr;
  CancelRequests();
  ProjectilePool().Destroy(std::exchange(flyInstance, nullptr).Get());
  VisualEffectManager::Instance().Destroy(std::exchange(effectInstance, nullptr).Get());
  if (!projData->explodeEffect.empty()) {
    Explode();
  }
  if (projData->explodeSound != 0) {
    InScene->PlaySound(projData->explodeSound);
  }
  if (BattleSceneCamera* camera = projData->cameraShakeMode != 0 ? BattleSceneCamera::Main() : nullptr) {
    camera->Shake(0.3f, 1, 1);
  }
  engine::Destroy(&Object());
}

void ActorProjectile::Explode() const {
  // The effect may be ready only after Arrive has destroyed this object, so the callback holds
  // copies of the position, scale and layer, and doesn't capture the projectile itself.
  const auto place = [scene = InScene, position = Place().Position(), scale = scale, layer = layer](
                         bool isMade, IVisualEffect* effect) {
    // The scene may have gone in the meantime; the effect then goes back to its manager, as nobody
    // else would remove it.
    if (!isMade || !scene) {
      VisualEffectManager::Instance().Destroy(effect);
      return;
    }
    effect->SetPlaySpeed(scene->TimeScale());
    effect->AttachedObject()->Place().SetPosition(position);
    Utils::SetParticleScaleAndLayer(*effect->AttachedObject(), scale, layer);
  };
  // It has no parent, unlike the flight effect, because the explosion must outlast the
  // projectile's object.
  VisualEffectManager::Instance().Create(projData->explodeEffect, PoolUsage::BATTLE, nullptr, place, true);
}
