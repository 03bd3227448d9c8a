// Pools of scene objects.
#include "framework/assets/game_object_pool.h"

#include "engine/assets/object_template.h"
#include "engine/assets/resources.h"
#include "engine/scene/transform.h"
#include "framework/assets/asset_handle.h"
#include "framework/assets/asset_utils.h"
#include "framework/assets/pool_rush.h"
#include "framework/core/game_facade.h"
#include "framework/core/n_logger.h"
#include "framework/core/time_utils.h"

namespace Brimwork {

namespace {

using CacheState = GameObjectCacheInfoState;

/// What is served first: live requests of loaded templates, those to be made at once, the urgent ones.
bool ComesBefore(const std::shared_ptr<GameObjectRequest>& a, const std::shared_ptr<GameObjectRequest>& b) {
  // Compared field by field from the left, so a request whose template is ready goes ahead of one
  // still loading, even with priority 1 against 9. This relies on the order of the state's values,
  // with Ready as the highest.
  const auto key = [](const GameObjectRequest& request) {
    return std::tuple(!request.cancel, request.cacheInfo->state, request.syncCreate, request.priority);
  };
  // Equal keys give false, as sorting demands, and the stable sort then leaves such requests in
  // the order of their arrival.
  return key(*a) > key(*b);
}

}  // namespace

void GameObjectCacheInfo::Initialize(std::shared_ptr<engine::ObjectTemplate> prefab,
                                     engine::Transform* root) {
  _prefab = std::move(prefab);
  _root = root;
}

engine::SceneObject* GameObjectCacheInfo::Allocate() {
  if (!_prefab) {
    NLogger::Warn("[CacheInfo]corrupted prefab: {0}", prefabName);
    return nullptr;
  }
  // Takes the object given back last. References to objects destroyed elsewhere are dropped on the
  // way; when none is left, a new copy is made.
  while (!_stack.empty()) {
    const Ref<engine::SceneObject> idle = _stack.back();
    _stack.pop_back();
    if (idle) {
      return idle.Get();
    }
    NLogger::Warn("[CacheInfo]game object was externally deleted: {0}", prefabName);
  }
  engine::SceneObject& made = engine::Instantiate(*_prefab);
  // The name is the way back into the pool: GameObjectPool::Destroy looks up the cache by it, and
  // an object renamed to something unknown is destroyed instead of kept.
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
  // An effect that has ended by itself is given back once more by its owner; listed twice, it would get two
  // users.
  if (go->Place().Parent() == _root.Get() && std::ranges::count(_stack, Ref<engine::SceneObject>(go)) > 0) {
    return;
  }
  // Being below the root marks an object as idle. The test above relies on it to search the stack
  // only for objects that are already there, and ClearCache finds the idle ones by it.
  go->Place().SetParent(_root.Get(), true);
  _stack.push_back(go);
}

void GameObjectPool::AddRouteMapping(const std::string& prefabName, const std::string& assetPath) {
  // The first path for a name wins; another one is ignored until ClearCache has emptied the
  // routes, after which all of them have to be added again.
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

// Null has two meanings: the name is unknown and the callback is never called, or the callback has
// already run. Only a request that has to wait is returned, and its owner can cancel it.
std::shared_ptr<GameObjectRequest> GameObjectPool::Create(const std::string& prefabName,
                                                          engine::Transform* parent,
                                                          GameObjectRequestCallback callback,
                                                          std::any userData, int priority, bool syncCreate) {
  const std::shared_ptr<GameObjectCacheInfo> info = Find(prefabName);
  if (!info) {
    return nullptr;
  }
  // An ordinary request with a ready template but no idle object still goes into the queue, so
  // that new copies are spread over several frames.
  if (info->HasCachedGameObject() || (syncCreate && info->state == CacheState::Ready)) {
    callback(InternalSpawnGameObject(*info, parent), userData);
    return nullptr;
  }
  const std::shared_ptr<GameObjectRequest> request = _freeRequests.Allocate();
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
    // Goes the same way as an asynchronous load, so waiting requests are told of a failure too.
    // Allocate then finds no template and returns null.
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
    // A recycled object still has the placement from its last use, so everything is set anew.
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
  // Also the case for objects still in use when ClearCache dropped their route: they are destroyed
  // when their users return them.
  if (found == _cacheDict.end()) {
    engine::Destroy(go);
    return;
  }
  go->SetActive(false);
  found->second->Recycle(go);
}

// Takes the matching requests out of the list before the caller does anything with them. Callbacks
// may then add requests or clear the pool without disturbing a loop over _usedRequests.
template <class Fits>
std::vector<std::shared_ptr<GameObjectRequest>> GameObjectPool::TakeRequests(Fits fits) {
  std::vector<std::shared_ptr<GameObjectRequest>> taken;
  for (std::shared_ptr<GameObjectRequest>& request : _usedRequests) {
    if (fits(*request)) {
      taken.push_back(std::move(request));
    }
  }
  std::erase(_usedRequests, nullptr);
  return taken;
}

// Callers have to move their pointer in. A copy left behind raises the count to 2, and the request
// is then dropped instead of reused.
void GameObjectPool::Free(std::shared_ptr<GameObjectRequest> request) {
  if (request.use_count() == 1) {  // an owner who still holds it could cancel its next user's creation
    request->Reset();
    _freeRequests.Release(std::move(request));
  }
}

void GameObjectPool::CancelAll() {
  for (std::shared_ptr<GameObjectRequest>& request : std::exchange(_usedRequests, {})) {
    // Tells an owner who still holds the request that it is over; the callback is not called.
    request->cancel = true;
    Free(std::move(request));
  }
}

void GameObjectPool::ClearCache() {
  CancelAll();
  // With the names gone, a load that answers later finds no entry in the callback of StartLoading
  // and is passed over.
  for (const auto& [name, info] : std::exchange(_cacheDict, {})) {
    AssetUtils::UnloadAsset(info->handle);
  }
  _freeRequests.Clear();
  // At once: until the end of the frame another pool would hand out what is about to go.
  for (size_t i = _rootNode ? _rootNode->ChildCount() : 0; i-- > 0;) {
    // Backwards, because each destroyed child leaves the list: of three, 2, 1 and 0 are taken. The
    // pools share this root, so idle objects of the others go as well, and their Allocate skips
    // the empty references.
    engine::DestroyNow(&_rootNode->Child(i).Object());
  }
  engine::Resources::UnloadUnusedAssets();
}

void GameObjectPool::StartLoading(const std::shared_ptr<GameObjectCacheInfo>& info) {
  // Set before the call, since the answer may come before LoadAssetAsync returns.
  info->state = CacheState::Loading;
  const auto onLoaded = [this, name = info->prefabName](bool, const AssetUtils::Handle& loaded) {
    if (const auto found = _cacheDict.find(name); found != _cacheDict.end()) {
      // Passes a pointer of its own, because a waiting callback may clear the pool and erase the
      // entry while OnAssetLoaded is still using it.
      OnAssetLoaded(std::shared_ptr(found->second), loaded);
    } else {
      NLogger::Warn("[GameObjectPool]OnAssetLoaded: Cache for {0} doesn't exist.", name);
    }
  };
  const auto handle =
      AssetUtils::LoadAssetAsync(info->assetPath, AssetUtils::Callback::While(this, onLoaded));
  // Any other state means the answer is already in. OnAssetLoaded has then set the handle or given
  // it back, and this assignment would undo that.
  if (info->state == CacheState::Loading) {
    info->handle = handle;
  }
}

void GameObjectPool::OnAssetLoaded(const std::shared_ptr<GameObjectCacheInfo>& info,
                                   const std::shared_ptr<IAssetHandle>& handle) {
  info->handle = handle;
  // Fails for a load without a result and for an asset of another kind alike.
  if (const auto prefab = std::dynamic_pointer_cast<engine::ObjectTemplate>(handle->asset())) {
    info->Initialize(prefab, _rootNode.Get());
    info->state = CacheState::Ready;
    return;
  }
  // Whoever waits is told, and the next request tries again.
  AssetUtils::UnloadAsset(std::exchange(info->handle, nullptr));
  info->state = CacheState::NotReady;
  // Cancelled requests are taken out with the others but hear nothing.
  for (const auto& request :
       TakeRequests([&info](const auto& waiting) { return waiting.cacheInfo == info; })) {
    if (!request->cancel) {
      request->callback(nullptr, request->userData);
    }
  }
}

void GameObjectPool::Tick(float) {
  if (_usedRequests.empty()) {
    return;
  }
  for (auto& request : TakeRequests([](const GameObjectRequest& waiting) { return waiting.cancel; })) {
    Free(std::move(request));
  }
  std::ranges::stable_sort(_usedRequests, ComesBefore);
  StartLoads();
  // Normally one round a frame. During a rush there are as many as requests waiting now, so 5
  // ordinary ones with ready templates can all be served in this frame.
  for (size_t rounds = PoolRush::IsOn() ? _usedRequests.size() : 1; rounds > 0; --rounds) {
    ServeRequests();
  }
  // Only live requests count as a backlog; an empty list leaves the frame number alone.
  if (!std::ranges::all_of(_usedRequests, &GameObjectRequest::cancel)) {
    PoolRush::behindFrame = engine::Time::FrameCount();
  }
}

void GameObjectPool::StartLoads() {
  // The first request for a template moves it to Loading, so the others don't load it again. Each
  // index is visited once, so a callback that asks again after a failure can't keep the loop
  // going.
  for (size_t i = _usedRequests.size(); i-- > 0;) {
    // A load that fails at once takes its requests out of the list.
    if (i < _usedRequests.size() && _usedRequests[i]->cacheInfo->state == CacheState::NotReady) {
      StartLoading(std::shared_ptr(_usedRequests[i]->cacheInfo));
    }
  }
}

/// All that are to be made at once, and one of the others: making copies takes time.
void GameObjectPool::ServeRequests() {
  const auto isDue = [](const auto& request) {
    return !request->cancel && request->cacheInfo->state == CacheState::Ready;
  };
  // Limited to the number at the start, so callbacks that keep asking for more can't hold up the
  // frame. With two immediate and three ordinary requests ready, one call serves three and leaves
  // two.
  for (size_t left = _usedRequests.size(); left > 0; --left) {
    // Searched anew each time, because the callback may have changed the list.
    const auto next = std::ranges::find_if(_usedRequests, isDue);
    if (next == _usedRequests.end()) {
      return;
    }
    std::shared_ptr<GameObjectRequest> request = std::move(*next);
    _usedRequests.erase(next);
    request->callback(InternalSpawnGameObject(*request->cacheInfo, request->parent.Get()), request->userData);
    // Read before Free, which takes the request away and may reset it.
    const bool isLast = !request->syncCreate;
    Free(std::move(request));
    if (isLast) {
      return;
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
    // The pools still refer to the destroyed root and need the new one to keep idle objects under.
    for (const auto& [usage, pool] : _pools) {
      pool->Initialize(&_rootNode->Place());
    }
  }
  return _rootNode->Place();
}

GameObjectPool& GameObjectPoolManager::GetPool(const std::string& usage) {
  // Must come before the lookup below: that adds an empty entry for a new usage, and Root calls
  // Initialize on every pool in the map.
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
  // The pools themselves stay in the map, so references handed out by GetPool remain valid.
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
