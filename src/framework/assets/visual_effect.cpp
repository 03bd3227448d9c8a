// Playing, pooling and ending effects.
#include "framework/assets/visual_effect.h"

#include "engine/assets/asset_path.h"
#include "engine/scene/transform.h"
#include "engine/time.h"
#include "framework/core/n_logger.h"

namespace Brimwork {

// Effects are requested from a named pool, and the answer prepares the object that arrives: it
// learns its pool, is placed below its parent and reset, and only then goes to the caller. OnFrame
// then counts the delay in game time and the duration in real time, until End gives the object
// back or destroys it. EffectCreater keeps a request or an effect for an owner, who may go away
// while the request still waits.
REGISTER_COMPONENT(VisualEffect);

void VisualEffect::Describe(engine::ComponentDescription<VisualEffect>& type) {
  type.Field("duration", &VisualEffect::duration);
  type.Field("delay", &VisualEffect::delay);
  type.Field("simulateStartTime", &VisualEffect::simulateStartTime);
  type.Field("offset", &VisualEffect::offset);
  type.Field("rotation", &VisualEffect::rotation);
  type.Field("scale", &VisualEffect::scale);
  type.Field("autoPlay", &VisualEffect::autoPlay);
  type.Field("autoDelete", &VisualEffect::autoDelete);
}

void VisualEffect::SetPool(GameObjectPool* pool) {
  // Held weakly, so an effect does not keep its pool alive. Once the pool is gone, Pool gives null
  // and the object is destroyed instead of given back.
  _pool = pool ? std::weak_ptr<Managed>(pool->weak_from_this()) : std::weak_ptr<Managed>();
}

GameObjectPool* VisualEffect::Pool() const {
  return dynamic_cast<GameObjectPool*>(_pool.lock().get());
}

void VisualEffect::OnBegin() {
  _start = true;
  for (engine::ParticleSystem* system : Object().GetAllInChildren<engine::ParticleSystem>(true)) {
    _particleSystems.push_back(system);
  }
  for (engine::TrailRenderer* trail : Object().GetAllInChildren<engine::TrailRenderer>(true)) {
    _allTrials.push_back(trail);
  }
  const float speed = currentSpeed;  // a new effect may have been given it before
  Reset();
  currentSpeed = speed;
}

void VisualEffect::Reset() {
  Stop();
  if (autoPlay) {
    Play();
  }
}

void VisualEffect::Play() {
  // Nothing has been gathered before OnBegin, so an earlier call is dropped. OnBegin makes up for
  // it when autoPlay is set.
  if (!_start) {
    return;
  }
  _playing = true;
  _startPlayTime = engine::Time::RealSinceStartup();
  _delayTime = 0;
  if (delay <= 0) {
    StartParticles();
  }
}

void VisualEffect::Stop() {
  if (!_start) {
    return;
  }
  _playing = false;
  currentSpeed = 1;
  for (const auto& system : _particleSystems) {
    if (system) {
      system->Stop(false);
      system->Clear(false);
    }
  }
  for (const auto& trail : _allTrials) {
    if (trail) {
      trail->Clear();
    }
  }
}

void VisualEffect::StartParticles() {
  for (const auto& system : _particleSystems) {
    if (system) {
      system->Simulate(simulateStartTime, true, true);
      system->Play(false);
    }
  }
}

void VisualEffect::OnFrame() {
  if (!_playing) {
    return;
  }
  if (delay > 0 && _delayTime < delay) {
    _delayTime += engine::Time::Delta();
    if (_delayTime >= delay) {
      StartParticles();
    }
  }
  // Real time runs from Play, so the delay counts too: at normal game speed, duration 2 and delay
  // 0.5 leave the particles about 1.5 seconds.
  if (duration >= 0 && engine::Time::RealSinceStartup() - _startPlayTime > static_cast<double>(duration)) {
    End();
    // End may have destroyed this object, so no member may be read after it.
    return;
  }
  if (currentSpeed != 1) {
    // Each on its own: with its children, a system below another would be hurried twice.
    for (const auto& system : _particleSystems) {
      if (system) {
        // Only the part beyond normal speed is added: at speed 3 and a frame of 0.02 seconds, 0.04
        // more.
        system->Simulate(engine::Time::Delta() * (currentSpeed - 1), false, false);
      }
    }
  }
}

void VisualEffect::End() {
  Stop();
  if (!autoDelete) {
    return;
  }
  if (GameObjectPool* pool = Pool()) {
    pool->Destroy(&Object());
  } else {
    engine::DestroyNow(&Object());
  }
}

void VisualEffect::Attach(engine::Transform* parent) {
  ++_use;
  engine::Transform& place = Object().Place();
  // The parent comes first, since the local values are relative to it. All three are written each
  // time, so what a former user did to a pooled object does not last.
  place.SetParent(parent);
  place.SetLocalPosition(offset);
  place.SetLocalEulerAngles(rotation);
  place.SetLocalScale(scale);
}

std::shared_ptr<GameObjectRequest> VisualEffectManager::Create(const std::string& uri,
                                                               const std::string& poolName,
                                                               engine::Transform* parent, Callback callback,
                                                               bool syncCreate) {
  _poolNames.insert(poolName);
  const std::string name(engine::WithoutExtension(engine::FileNameOf(uri)));
  GameObjectPool& pool = GameObjectPoolManager::Instance().GetPool(poolName);
  pool.AddRouteMapping(name, uri);
  const auto answer = [&pool, uri, place = Ref<engine::Transform>(parent), callback](engine::SceneObject* go,
                                                                                     const std::any&) {
    if (go == nullptr) {
      return;
    }
    auto* effect = go->Get<IVisualEffect>();
    if (effect == nullptr) {
      effect = &go->Add<VisualEffect>();
      // The duration of an effect added here stays at -1, so autoDelete takes hold only once
      // someone calls SetDuration.
      effect->SetAutoPlay(true);
      effect->SetAutoDelete(true);
      NLogger::Warn("IVisualEffect can not be found in '{0}', it will be create default", uri);
    }
    effect->SetPool(&pool);
    effect->Attach(place.Get());
    // A pooled effect starts over here. If OnBegin has not run yet, this does nothing and OnBegin
    // plays it later. Attach is done before the callback, so a position set there is not
    // overwritten.
    effect->Reset();
    callback(true, effect);
  };
  return pool.Create(name, parent, answer, {}, 0, syncCreate);
}

void VisualEffectManager::Destroy(IVisualEffect* vfx) {
  if (vfx == nullptr || !vfx->IsAlive()) {
    return;
  }
  vfx->Stop();
  if (GameObjectPool* pool = vfx->Pool()) {
    pool->Destroy(vfx->AttachedObject());
  } else {
    engine::Destroy(vfx->AttachedObject());
  }
}

void VisualEffectManager::Release() {
  // The set is emptied before the first pool is cleared, so a name that Create adds meanwhile is
  // kept for the next Release.
  for (const std::string& name : std::exchange(_poolNames, {})) {
    GameObjectPoolManager::Instance().GetPool(name).ClearCache();
  }
}

void EffectCreater::Create(const std::string& effectName, const std::string& pool, engine::Transform* parent,
                           bool syncCreate) {
  Create(effectName, pool, parent, Delegate<void()>(), syncCreate);
}

void EffectCreater::Create(const std::string& effectName, const std::string& pool, engine::Transform* parent,
                           engine::Vector3 localPos, bool syncCreate) {
  const Ref<engine::Transform> place = parent;
  Create(
      effectName, pool, parent,
      [this, place, localPos] {
        // Without a living parent the position is not applied, and the effect keeps its own
        // offset.
        if (_effect && place) {
          _effect->AttachedObject()->Place().SetLocalPosition(localPos);
        }
      },
      syncCreate);
}

void EffectCreater::Create(const std::string& effectName, const std::string& pool, engine::Transform* parent,
                           Delegate<void()> onCompleted, bool syncCreate) {
  const auto answer = [holder = std::weak_ptr(_self), onCompleted](bool success, IVisualEffect* effect) {
    // The lock fails once the holder is destroyed, because _self goes with it. This test also
    // covers the bare this that the overload with a position captures, since onCompleted is called
    // only after it.
    const auto self = holder.lock();
    if (!self) {  // an earlier request of a holder that is gone
      VisualEffectManager::Instance().Destroy(effect);
      return;
    }
    (*self)->_req = nullptr;
    if (success) {
      (*self)->_effect = effect;
    }
    onCompleted();
  };
  // After an answer at once there is no request, and perhaps no holder any more.
  if (auto request = VisualEffectManager::Instance().Create(effectName, pool, parent, answer, syncCreate)) {
    _req = std::move(request);
  }
}

void EffectCreater::CancelRequest() {
  if (_req) {
    _req->cancel = true;
    _req = nullptr;
  }
}

void EffectCreater::Destroy() {
  VisualEffectManager::Instance().Destroy(_effect.Get());
  _effect = nullptr;
  CancelRequest();
}

EffectCreater::CreateState EffectCreater::GetCreateState() const {
  // A waiting request outranks an effect that is already there, so a second Create reads as
  // creating until it is answered.
  if (_req) {
    return CreateState::creating;
  }
  return _effect ? CreateState::done : CreateState::none;
}

}  // namespace Brimwork
