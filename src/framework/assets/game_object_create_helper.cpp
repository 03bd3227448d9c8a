// Objects from templates.
#include "framework/assets/game_object_create_helper.h"

#include "engine/assets/object_template.h"
#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"
#include "framework/assets/asset_manager.h"
#include "framework/core/game_facade.h"
#include "framework/core/n_logger.h"

namespace Brimwork {

// Makes scene objects from templates and keeps each template's handle until the copy is gone.
// CreateGameObject waits for the asset, LoadAndCopy takes it at once; both test it with
// CanBeCopied and end in Copy, which passes the handle on to GlobalGameObjectManager. That manager
// is shared by all helpers and unloads a handle when DestoryGameObject is called or when its Tick
// finds the object destroyed. A helper itself holds only the loads that have not answered yet.
REGISTER_COMPONENT(PrefabLinker);

namespace {

enum class Keep { World, Local };

bool CanBeCopied(const AssetHandle& handle) {
  const bool isTemplate = handle.As<engine::ObjectTemplate>() != nullptr;
  // A missing asset just gives false; the assertion is for one that was loaded but is of another
  // kind, and only in the editor.
  if (handle.asset() && AssetManager::Instance().EnvironmentVariable().ENGINE_EDITOR()) {
    NLogger::Assert(isTemplate, "assetHandle.asset.Instantiate failed:{0}", handle.asset()->Name());
  }
  return isTemplate;
}

/// A copy below a parent. The template's position and scale count there in any case.
engine::SceneObject& Copy(const std::shared_ptr<AssetHandle>& handle, engine::Transform* parent, Keep keep) {
  const engine::SceneObject& original = handle->As<engine::ObjectTemplate>()->Object();
  engine::SceneObject& created = engine::Instantiate(original, keep == Keep::Local ? parent : nullptr);
  if (parent != nullptr) {
    created.SetLayer(parent->Object().Layer(), true);
    if (keep == Keep::World) {
      created.Place().SetParent(parent, true);
      // These replace whatever SetParent worked out for position and scale. A template at x = 2
      // below an unrotated, unscaled parent at x = 10 ends up at x = 12 in the world.
      created.Place().SetLocalPosition(original.Place().LocalPosition());
      created.Place().SetLocalScale(original.Place().LocalScale());
    }
  }
  if (AssetManager::Instance().EnvironmentVariable().ENGINE_EDITOR()) {
    GameObjectCreateHelper::AddPrefabLinker(created, handle->As<engine::ObjectTemplate>());
  }
  // From here the manager owns the handle, so callers of Copy must not unload it themselves.
  GameObjectCreateHelper::GlobalGameObjectManager::Instance().AddCreateGameobject(handle, created);
  return created;
}

engine::SceneObject* LoadAndCopy(const std::string& prefabPath, engine::Transform* parent, Keep keep) {
  const std::shared_ptr<AssetHandle> handle = AssetManager::Instance().LoadAsset(prefabPath);
  if (!CanBeCopied(*handle)) {
    // No copy will hold this handle, so it is given back here, or the template would stay loaded.
    AssetManager::Instance().UnloadAsset(handle);
    return nullptr;
  }
  return &Copy(handle, parent, keep);
}

}  // namespace

void GameObjectCreateHelper::CreateGameObject(const std::string& prefabPath, engine::Transform* parent,
                                              Callback callback) {
  // The answer may come before LoadAsset returns, and the callback may end this helper.
  const auto isAnswered = std::make_shared<bool>(false);
  // The parent may be destroyed during the load. The reference is then empty, and isPlaced tells
  // that apart from a call that named no parent, which still gets its copy.
  const Ref<engine::Transform> place = parent;
  const auto handle = AssetManager::Instance().LoadAsset(
      prefabPath, [this, isAnswered, place, isPlaced = parent != nullptr, callback](
                      bool success, std::shared_ptr<AssetHandle> loaded) {
        *isAnswered = true;
        // Has to come before the callback, which may destroy this helper and the set with it. If
        // the answer came at once, the handle is not in the set yet and nothing happens.
        _allLoadingHandler.erase(loaded);
        if (!success || !CanBeCopied(*loaded) || (isPlaced && !place)) {
          AssetManager::Instance().UnloadAsset(loaded);
          callback(nullptr);
          return;
        }
        callback(&Copy(loaded, place.Get(), Keep::World));
      });
  // A handle that was already answered must not go in: CancelAllCreate would unload it although a
  // copy may be using it.
  if (!*isAnswered) {
    _allLoadingHandler.insert(handle);
  }
}

void GameObjectCreateHelper::CancelAllCreate() {
  // The set is emptied before the first unload, so a call that comes back to this helper meanwhile
  // finds nothing to cancel twice.
  for (const auto& handle : std::exchange(_allLoadingHandler, {})) {
    AssetManager::Instance().UnloadAsset(handle);
  }
}

engine::SceneObject* GameObjectCreateHelper::CreateUIChild(const std::string& prefabPath,
                                                           engine::Transform* parent) {
  return LoadAndCopy(prefabPath, parent, Keep::Local);
}

engine::SceneObject* GameObjectCreateHelper::CreateTemplateGameObject(const std::string& prefabPath,
                                                                      engine::Transform* parent) {
  // Only a message in debug mode: the copy is made whatever the path is called.
  if (AssetManager::Instance().EnvironmentVariable().ENGINE_DEBUG() &&
      prefabPath.find("template_") == std::string::npos &&
      prefabPath.find("Template_") == std::string::npos) {
    NLogger::Error("prefab {0} is not a UI Child,name not contain child_ or Child_", prefabPath);
  }
  return LoadAndCopy(prefabPath, parent, Keep::World);
}

engine::SceneObject& GameObjectCreateHelper::Instantiate(const engine::SceneObject& original) {
  return engine::Instantiate(original);
}

void GameObjectCreateHelper::AddPrefabLinker(engine::SceneObject& go,
                                             const std::shared_ptr<engine::ObjectTemplate>& prefab) {
  go.Add<PrefabLinker>().prefab = prefab;
}

void GameObjectCreateHelper::DestoryGameObject(engine::SceneObject* deleteObj) {
  if (deleteObj != nullptr) {
    // Comes first, because the id is read from the living object. It also frees the template now
    // instead of at the next Tick.
    GlobalGameObjectManager::Instance().RemoveGameObject(*deleteObj);
    engine::Destroy(deleteObj);
  }
}

void GameObjectCreateHelper::GlobalGameObjectManager::AddCreateGameobject(
    const std::shared_ptr<AssetHandle>& handle, engine::SceneObject& created) {
  if (_allCreatedObjects.contains(created.Id())) {
    NLogger::Error("add same game object {0}", created.Name());
    return;
  }
  GameFacade::Instance().AddTicker(this);
  // Handles of destroyed copies are let go just before unused assets are collected, so that their
  // templates can go in the same pass.
  AssetManagerEvent::AddBeforeUnloadUnusedListener(To<&GlobalGameObjectManager::BeforeUnloadUnused>(this));
  _allCreatedObjects.emplace(created.Id(), Created{handle, &created});
}

void GameObjectCreateHelper::GlobalGameObjectManager::RemoveGameObject(
    const engine::SceneObject& gameObject) {
  const auto found = _allCreatedObjects.find(gameObject.Id());
  if (found != _allCreatedObjects.end()) {
    // Copied, since erasing the entry destroys the handle pointer it holds. Objects that were
    // never registered are passed over.
    const std::shared_ptr<AssetHandle> handle = found->second.handle;
    _allCreatedObjects.erase(found);
    AssetManager::Instance().UnloadAsset(handle);
  }
}

void GameObjectCreateHelper::GlobalGameObjectManager::Tick(float) {
  const uint32_t revision = engine::Transform::HierarchyRevision();
  // Stores the new revision and compares the old one: 17 at the last look and 17 now means the
  // walk over all objects can be left out.
  if (std::exchange(_hierarchyRevision, revision) == revision) {
    return;  // nothing was destroyed
  }
  // Unloading waits until the walk is over, so that nothing it sets off can change the map during
  // the iteration.
  std::vector<std::shared_ptr<AssetHandle>> unused;
  std::erase_if(_allCreatedObjects, [&unused](const auto& entry) {
    if (!entry.second.object) {
      unused.push_back(entry.second.handle);
      return true;
    }
    return false;
  });
  for (const std::shared_ptr<AssetHandle>& handle : unused) {
    AssetManager::Instance().UnloadAsset(handle);
  }
}

}  // namespace Brimwork
