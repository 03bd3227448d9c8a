// GameObjectCreateHelper: objects from templates. The template stays loaded as long as its copy exists, and
// goes within a frame after the copy was destroyed, by whomever.
//
//   _helper.CreateGameObject("Prefab/City/city_terrain", To<&CityScene::OnTerrainLoaded>(this));
//
// Whoever creates objects that way owns a helper; what is still loading when the helper goes is cancelled.
#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "base/delegate.h"
#include "engine/scene/component.h"
#include "framework/core/singleton.h"
#include "framework/core/ticker.h"

namespace engine {
class ObjectTemplate;
}

namespace Brimwork {

class AssetHandle;

/// In the editor: tells which template a copy was made from.
class PrefabLinker : public engine::Component {
 public:
  std::shared_ptr<engine::ObjectTemplate> prefab;
};

class GameObjectCreateHelper {
 public:
  using Callback = Delegate<void(engine::SceneObject* instance)>;

  GameObjectCreateHelper() = default;
  GameObjectCreateHelper(const GameObjectCreateHelper&) = delete;
  GameObjectCreateHelper& operator=(const GameObjectCreateHelper&) = delete;
  ~GameObjectCreateHelper() { CancelAllCreate(); }

  /// The callback gets null when the template can't be had.
  void CreateGameObject(const std::string& prefabPath, Callback callback) {
    CreateGameObject(prefabPath, nullptr, std::move(callback));
  }
  /// The copy gets the parent's layer, and the template's position and scale below the parent.
  void CreateGameObject(const std::string& prefabPath, engine::Transform* parent, Callback callback);
  /// What is still loading never answers.
  void CancelAllCreate();

  // At once, from what is on the device; null when that fails.
  static engine::SceneObject* CreateUIGameObject(const std::string& prefabPath) {
    return CreateUIChild(prefabPath, nullptr);
  }
  /// Keeps the template's placement in relation to the parent.
  static engine::SceneObject* CreateUIChild(const std::string& prefabPath, engine::Transform* parent);
  static engine::SceneObject* CreateTemplateGameObject(const std::string& prefabPath,
                                                       engine::Transform* parent);

  /// A plain copy of an object that exists already.
  static engine::SceneObject& Instantiate(const engine::SceneObject& original);
  static void SetLayer(engine::SceneObject& gameObject, int layer) { gameObject.SetLayer(layer, true); }
  static void AddPrefabLinker(engine::SceneObject& go, const std::shared_ptr<engine::ObjectTemplate>& prefab);
  /// Destroys an object and lets go of its template; null is ignored.
  static void DestoryGameObject(engine::SceneObject* deleteObj);

  class GlobalGameObjectManager;

 private:
  std::unordered_set<std::shared_ptr<AssetHandle>> _allLoadingHandler;
};

/// Which template each copy holds.
class GameObjectCreateHelper::GlobalGameObjectManager : public Singleton<GlobalGameObjectManager>,
                                                        public ITicker {
 public:
  GlobalGameObjectManager() = default;

  void AddCreateGameobject(const std::shared_ptr<AssetHandle>& handle, engine::SceneObject& created);
  void RemoveGameObject(const engine::SceneObject& gameObject);
  /// Lets go of the templates whose copies were destroyed.
  void Tick(float delta) override;
  void BeforeUnloadUnused() { Tick(0); }

 private:
  struct Created {
    std::shared_ptr<AssetHandle> handle;
    Ref<engine::SceneObject> object;
  };
  std::unordered_map<int64_t, Created> _allCreatedObjects;  // by the object's id
  uint32_t _hierarchyRevision = 0;                          // at the last look at them
};

}  // namespace Brimwork
