// GameObjectPool: keeps idle copies of templates for reuse, and makes new ones on request, the most urgent
// first. GameObjectPoolManager: the pools by what they are used for.
//
//   GameObjectPool& pool = GameObjectPoolManager::Instance().GetPool("city");
//   pool.AddRouteMapping("citybuilding_house1", "Prefab/City/Buildings/citybuilding_house1");
//   _request = pool.Create("citybuilding_house1", parent, To<&CityTileView::OnAssetLoaded>(this));
//   pool.Destroy(instance);
//
// The pool finds an instance's place by its name: whoever renames one gives it up.
#pragma once

#include <any>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "base/delegate.h"
#include "engine/scene/transform.h"
#include "framework/core/manager.h"
#include "framework/core/object_pool.h"
#include "framework/core/singleton.h"
#include "framework/core/ticker.h"

namespace engine {
class ObjectTemplate;
}

namespace Brimwork {

class IAssetHandle;

/// Gets null when the template can't be had.
using GameObjectRequestCallback = Delegate<void(engine::SceneObject* go, const std::any& userData)>;

enum class GameObjectCacheInfoState { NotReady = 0, Loading = 1, Ready = 2 };

/// One template with its idle copies.
class GameObjectCacheInfo : public Managed {
 public:
  void Initialize(std::shared_ptr<engine::ObjectTemplate> prefab, engine::Transform* root);
  bool HasCachedGameObject() const { return !_stack.empty(); }
  /// An idle copy, or a new one.
  engine::SceneObject* Allocate();
  /// A copy that is idle already stays so, once.
  void Recycle(engine::SceneObject* go);

  std::string prefabName;
  std::string assetPath;
  std::shared_ptr<IAssetHandle> handle;
  GameObjectCacheInfoState state = GameObjectCacheInfoState::NotReady;

 private:
  std::shared_ptr<engine::ObjectTemplate> _prefab;
  Ref<engine::Transform> _root;
  std::vector<Ref<engine::SceneObject>> _stack;
};

/// A creation that waits for its turn.
struct GameObjectRequest {
  std::shared_ptr<GameObjectCacheInfo> cacheInfo;
  GameObjectRequestCallback callback;
  bool cancel = false;  // whoever holds the request may set it
  std::any userData;
  Ref<engine::Transform> parent;
  int priority = 0;  // higher ones come first
  bool syncCreate = false;

  void Reset() { *this = {}; }
};

class GameObjectPool : public Managed, public ITicker {
 public:
  void Initialize(engine::Transform* rootNode) { _rootNode = rootNode; }

  /// Says where a template lies. The first mapping of a name stays.
  void AddRouteMapping(const std::string& prefabName, const std::string& assetPath);

  /// Answers at once from an idle copy or, with `syncCreate`, from a loaded template, and then returns null.
  /// Otherwise the returned request waits for its turn.
  std::shared_ptr<GameObjectRequest> Create(const std::string& prefabName, engine::Transform* parent,
                                            GameObjectRequestCallback callback, std::any userData = {},
                                            int priority = 0, bool syncCreate = false);
  /// Loads the template now if need be; null when that fails.
  engine::SceneObject* Create(const std::string& prefabName, engine::Transform* parent);
  /// Takes an object back, or destroys one that isn't the pool's.
  void Destroy(engine::SceneObject* go);

  void CancelAll();
  /// Drops templates, mappings and idle copies - also those of the other pools below the same root.
  void ClearCache();
  void Tick(float delta) override;

 private:
  std::shared_ptr<GameObjectCacheInfo> Find(const std::string& prefabName) const;
  static engine::SceneObject* InternalSpawnGameObject(GameObjectCacheInfo& cacheInfo,
                                                      engine::Transform* parent);
  /// Takes the requests that fit out of the waiting ones.
  template <class Fits>
  std::vector<std::shared_ptr<GameObjectRequest>> TakeRequests(Fits fits);
  void Free(std::shared_ptr<GameObjectRequest> request);
  void StartLoads();
  void ServeRequests();
  void StartLoading(const std::shared_ptr<GameObjectCacheInfo>& info);
  void OnAssetLoaded(const std::shared_ptr<GameObjectCacheInfo>& info,
                     const std::shared_ptr<IAssetHandle>& handle);

  std::unordered_map<std::string, std::shared_ptr<GameObjectCacheInfo>> _cacheDict;
  std::vector<std::shared_ptr<GameObjectRequest>> _usedRequests;
  ObjectPool<GameObjectRequest> _freeRequests;
  Ref<engine::Transform> _rootNode;
};

class GameObjectPoolManager : public Singleton<GameObjectPoolManager>, public IManager {
 public:
  void Initialize(const std::shared_ptr<BrimObject>& configParam) override;
  /// The pool of that usage, made on first use.
  GameObjectPool& GetPool(const std::string& usage);
  void Reset() override;
  void Release() override;

 private:
  engine::Transform& Root();

  Ref<engine::SceneObject> _rootNode;
  std::unordered_map<std::string, std::shared_ptr<GameObjectPool>> _pools;
};

}  // namespace Brimwork
