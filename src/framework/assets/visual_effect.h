// Visual effects: objects with particles and trails, made from templates, played, and given back to their
// pools.
//
//   _fire.Create("Prefab/Vfx/vfx_fire", PoolUsage::CITY, parent, false);  // EffectCreater _fire;
//   _fire.Destroy();                                                      // also while it is being made
#pragma once

#include <memory>
#include <set>
#include <string>
#include <vector>

#include "engine/effects/particle_system.h"
#include "framework/assets/game_object_pool.h"
#include "framework/core/brim_behaviour.h"
#include "framework/core/scene_contracts.h"

namespace Brimwork {

class IVisualEffect : public virtual IObject, public IAttachable {
 public:
  virtual void SetPool(GameObjectPool* pool) = 0;
  virtual GameObjectPool* Pool() const = 0;
  /// Stops, and plays again if the effect plays by itself.
  virtual void Reset() = 0;
  virtual bool IsAlive() const = 0;
  virtual void Play() = 0;
  virtual void Stop() = 0;
  /// Seconds of real time until the effect stops by itself; below 0 it never does.
  virtual void SetDuration(float duration) = 0;
  virtual void SetAutoPlay(bool play) = 0;
  virtual void SetAutoDelete(bool remove) = 0;
  virtual void SetPlaySpeed(float speed) = 0;
};

class VisualEffect : public BrimBehaviour, public IVisualEffect {
 public:
  void Release() override { Stop(); }
  void SetPool(GameObjectPool* pool) override;
  GameObjectPool* Pool() const override;
  void Reset() override;
  bool IsAlive() const override { return BrimBehaviour::IsAlive(); }
  void Play() override;
  void Stop() override;
  void SetDuration(float value) override { duration = value; }
  void SetAutoPlay(bool play) override { autoPlay = play; }
  void SetAutoDelete(bool remove) override { autoDelete = remove; }
  void SetPlaySpeed(float speed) override { currentSpeed = speed; }
  void Attach(engine::Transform* parent) override;
  engine::SceneObject* AttachedObject() const override { return IsAlive() ? &Object() : nullptr; }

  const std::string& Name() const { return Object().Name(); }
  bool IsPlaying() const { return _playing; }
  /// Grows each time it is handed out, so that an earlier holder can tell that it is no longer his.
  uint32_t Use() const { return _use; }

  void OnBegin() override;
  void OnFrame() override;
  static void Describe(engine::ComponentDescription<VisualEffect>& type);

 private:
  void StartParticles();
  void End();

  float duration = -1;
  float delay = 0;              // seconds of game time before the particles start
  float simulateStartTime = 0;  // seconds that the particles are ahead when they start
  engine::Vector3 offset{0};
  engine::Vector3 rotation{0};
  engine::Vector3 scale{1};
  bool autoPlay = false;
  bool autoDelete = false;

  float currentSpeed = 1;
  uint32_t _use = 0;
  bool _start = false;
  bool _playing = false;
  double _startPlayTime = 0;
  float _delayTime = 0;
  std::vector<Ref<engine::ParticleSystem>> _particleSystems;
  std::vector<Ref<engine::TrailRenderer>> _allTrials;
  std::weak_ptr<Managed> _pool;
};

class VisualEffectManager : public Singleton<VisualEffectManager>, public IManager {
 public:
  using Callback = Delegate<void(bool success, IVisualEffect* effect)>;

  /// Makes an effect through the pool of that name. Returns the request while it waits, null once it was
  /// answered.
  std::shared_ptr<GameObjectRequest> Create(const std::string& uri, const std::string& poolName,
                                            engine::Transform* parent, Callback callback, bool syncCreate);
  void Destroy(IVisualEffect* vfx);

  void Initialize(const std::shared_ptr<BrimObject>&) override {}
  void Reset() override { Release(); }
  /// Clears every pool that has served effects.
  void Release() override;

 private:
  std::set<std::string> _poolNames;
};

/// Holds one effect for its owner.
class EffectCreater {
 public:
  enum class CreateState { none = 0, creating = 1, done = 2 };

  EffectCreater() = default;
  EffectCreater(const EffectCreater&) = delete;
  EffectCreater& operator=(const EffectCreater&) = delete;
  ~EffectCreater() { CancelRequest(); }

  void Create(const std::string& effectName, const std::string& pool, engine::Transform* parent,
              bool syncCreate);
  void Create(const std::string& effectName, const std::string& pool, engine::Transform* parent,
              engine::Vector3 localPos, bool syncCreate);
  void Create(const std::string& effectName, const std::string& pool, engine::Transform* parent,
              Delegate<void()> onCompleted, bool syncCreate);
  void Destroy();
  CreateState GetCreateState() const;
  IVisualEffect* Effect() const { return _effect.Get(); }

 private:
  void CancelRequest();

  std::shared_ptr<GameObjectRequest> _req;
  Ref<IVisualEffect> _effect;
  std::shared_ptr<EffectCreater*> _self = std::make_shared<EffectCreater*>(this);  // answers hold it weakly
};

}  // namespace Brimwork
