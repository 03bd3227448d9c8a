// Pools of scene objects.
#include "framework/assets/game_object_pool.h"

#include "engine/assets/object_template.h"
#include "engine/assets/resources.h"
#include "engine/scene/transform.h"
#include "framework/assets/asset_manager.h"
#include "framework/core/game_facade.h"
#include "framework/core/n_logger.h"
#include "framework/core/time_utils.h"

namespace Brimwork {

namespace {

using CacheState = GameObjectCacheInfo::State;

/// What is served first: live requests of loaded templates, those to be made at once, the urgent ones.
bool ComesBefore(const std::shared_ptr<GameObjectRequest>& a, const std::shared_ptr<GameObjectRequest>& b) {
  const auto key = [](const GameObjectRequest& request) {
    return std::tuple(!request.cancel, request.cacheInfo->state, request.syncCreate, request.priority);
  };
  return key(*a) > key(*b);
}

}  // namespace

void GameObjectCacheInfo::Initialize(std::shared_ptr<engine::ObjectTemplate> prefab, engine::Transform* root) {
  _prefab = std::move(prefab);
  _root = root;
}

engine::SceneObject* GameObjectCacheInfo::Allocate() {
  if (!_prefab) {
    NLogger::Warn("[CacheInfo]corrupted prefab: {0}", prefabName);
    return nullptr;
  }
  while (!_stack.empty()) {
    const Ref<engine::SceneObject> idle = _stack.back();
    _stack.pop_back();
    if (idle) {
      return idle.Get();
    }
    NLogger::Warn("[CacheInfo]game object was externally deleted: {0}", prefabName);
  }
  engine::SceneObject& made = engine::Instantiate(*_prefab);
  made.SetName(prefabName);
  return &made;
}

void GameObjectCacheInfo::Recycle(engine::SceneObject* go) {
  if (go == nullptr) {
    return;
  }
  if (!_root) {
    engine::Destroy(go);
    return;
  }
  go->Place().SetParent(_root.Get(), true);
  _stack.push_back(go);
}

void GameObjectPool::AddRouteMapping(const std::string& prefabName, const std::string& assetPath) {
  if (!_cacheDict.contains(prefabName)) {
    const auto info = std::make_shared<GameObjectCacheInfo>();
    info->prefabName = prefabName;
    info->assetPath = assetPath;
    _cacheDict.emplace(prefabName, info);
  }
}

std::shared_ptr<GameObjectCacheInfo> GameObjectPool::Find(const std::string& prefabName) const {
  const auto found = _cacheDict.find(prefabName);
  if (found == _cacheDict.end()) {
    NLogger::Log("[GameObjectPool]Create: Cache for {0} doesn't exist.", prefabName);
    return nullptr;
  }
  return found->second;
}

std::shared_ptr<GameObjectRequest> GameObjectPool::Create(const std::string& prefabName, engine::Transform* parent,
                                                          GameObjectRequestCallback callback, std::any userData,
                                                          int priority, bool syncCreate) {
  const std::shared_ptr<GameObjectCacheInfo> info = Find(prefabName);
  if (!info) {
    return nullptr;
  }
  if (info->HasCachedGameObject() || (syncCreate && info->state == CacheState::Ready)) {
    callback(InternalSpawnGameObject(*info, parent), userData);
    return nullptr;
  }
  // Requests are not used again once they are served: their owners may still hold them and set `cancel`.
  const auto request = std::make_shared<GameObjectRequest>();
  request->cacheInfo = info;
  request->callback = std::move(callback);
  request->userData = std::move(userData);
  request->parent = parent;
  request->priority = priority;
  request->syncCreate = syncCreate;
  _usedRequests.push_back(request);
  return request;
}

engine::SceneObject* GameObjectPool::Create(const std::string& prefabName, engine::Transform* parent) {
  const std::shared_ptr<GameObjectCacheInfo> info = Find(prefabName);
  if (!info) {
    return nullptr;
  }
  if (info->state == CacheState::NotReady) {
    OnAssetLoaded(info, AssetUtils::LoadAsset(info->assetPath));
  }
  return InternalSpawnGameObject(*info, parent);
}

engine::SceneObject* GameObjectPool::InternalSpawnGameObject(GameObjectCacheInfo& cacheInfo,
                                                             engine::Transform* parent) {
  engine::SceneObject* go = cacheInfo.Allocate();
  if (go != nullptr) {
    go->SetActive(true);
    go->Place().SetParent(parent, true);
    go->Place().SetLocalPosition({0, 0, 0});
    go->Place().SetLocalRotation(engine::noRotation);
    go->Place().SetLocalScale({1, 1, 1});
  }
  return go;
}

void GameObjectPool::Destroy(engine::SceneObject* go) {
  if (go == nullptr) {
    return;
  }
  const auto found = _cacheDict.find(go->Name());
  if (found == _cacheDict.end()) {
    engine::Destroy(go);
    return;
  }
  go->SetActive(false);
  found->second->Recycle(go);
}

void GameObjectPool::CancelAll() {
  for (const auto& request : _usedRequests) {
    request->cancel = true;
  }
  _usedRequests.clear();
}

void GameObjectPool::ClearCache() {
  CancelAll();
  for (const auto& [name, info] : std::exchange(_cacheDict, {})) {
    AssetUtils::UnloadAsset(info->handle);
  }
  if (_rootNode) {
    for (size_t i = _rootNode->ChildCount(); i-- > 0;) {
      engine::Destroy(&_rootNode->Child(i).Object());
    }
  }
  engine::Resources::UnloadUnusedAssets();
}

void GameObjectPool::StartLoading(const std::shared_ptr<GameObjectCacheInfo>& info) {
  info->state = CacheState::Loading;
  const std::weak_ptr<GameObjectCacheInfo> waiting = info;  // it holds the handle that holds this callback
  const auto handle = AssetUtils::LoadAssetAsync(
      info->assetPath, Delegate<void(bool, std::shared_ptr<IAssetHandle>)>::While(
                           this, [this, waiting](bool, std::shared_ptr<IAssetHandle> loaded) {
                             if (const auto cached = waiting.lock()) {
                               OnAssetLoaded(cached, loaded);
                             }
                           }));
  if (info->state == CacheState::Loading) {
    info->handle = handle;
  }
}

void GameObjectPool::OnAssetLoaded(const std::shared_ptr<GameObjectCacheInfo>& info,
                                   const std::shared_ptr<IAssetHandle>& handle) {
  info->handle = handle;
  if (const auto prefab = std::dynamic_pointer_cast<engine::ObjectTemplate>(handle->asset())) {
    info->Initialize(prefab, _rootNode.Get());
    info->state = CacheState::Ready;
    return;
  }
  // Whoever waits is told, and the next request tries again.
  AssetUtils::UnloadAsset(std::exchange(info->handle, nullptr));
  info->state = CacheState::NotReady;
  std::vector<std::shared_ptr<GameObjectRequest>> failed;
  std::erase_if(_usedRequests, [&](const auto& request) {
    if (request->cacheInfo == info) {
      failed.push_back(request);
      return true;
    }
    return false;
  });
  for (const auto& request : failed) {
    if (!request->cancel) {
      request->callback(nullptr, request->userData);
    }
  }
}

void GameObjectPool::Tick(float) {
  std::erase_if(_usedRequests, [](const auto& request) { return request->cancel; });
  std::stable_sort(_usedRequests.begin(), _usedRequests.end(), ComesBefore);

  const std::vector<std::shared_ptr<GameObjectRequest>> requests = _usedRequests;  // callbacks may ask for more
  for (auto request = requests.rbegin(); request != requests.rend(); ++request) {
    if ((*request)->cacheInfo->state == CacheState::NotReady) {
      StartLoading((*request)->cacheInfo);
    }
  }
  // All that are to be made at once, and one of the others: making copies takes time.
  for (const auto& request : requests) {
    if (request->cancel || request->cacheInfo->state != CacheState::Ready) {
      continue;
    }
    std::erase(_usedRequests, request);
    request->callback(InternalSpawnGameObject(*request->cacheInfo, request->parent.Get()), request->userData);
    if (!request->syncCreate) {
      break;
    }
  }
}

void GameObjectPoolManager::Initialize(const std::shared_ptr<BrimObject>&) {
  TimeUtils::UpdateRecord("GameObjectPoolManager Initialize");
  Root();
}

/// Idle objects wait here. A scene change may have taken the old root with it.
engine::Transform& GameObjectPoolManager::Root() {
  if (!_rootNode) {
    _rootNode = &engine::SceneObject::Create("GameObjectPoolManager");
    for (const auto& [usage, pool] : _pools) {
      pool->Initialize(&_rootNode->Place());
    }
  }
  return _rootNode->Place();
}

GameObjectPool& GameObjectPoolManager::GetPool(const std::string& usage) {
  engine::Transform& root = Root();
  std::shared_ptr<GameObjectPool>& pool = _pools[usage];
  if (!pool) {
    pool = std::make_shared<GameObjectPool>();
    pool->Initialize(&root);
  }
  GameFacade::Instance().AddTicker(pool.get());  // again after a release; twice changes nothing
  return *pool;
}

void GameObjectPoolManager::Reset() {
  TimeUtils::UpdateRecord("GameObjectPoolManager Reset");
  for (const auto& [usage, pool] : _pools) {
    pool->ClearCache();
  }
}

void GameObjectPoolManager::Release() {
  TimeUtils::UpdateRecord("GameObjectPoolManager Release");
  Reset();
  for (const auto& [usage, pool] : _pools) {
    GameFacade::Instance().RemoveTicker(pool.get());
  }
  engine::Destroy(_rootNode);
}

}  // namespace Brimwork
