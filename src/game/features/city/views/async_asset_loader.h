// AsyncAssetLoader: one object from a pool, for an owner that shows at most one at a time.
#pragma once

#include <memory>
#include <string>

#include "framework/assets/game_object_pool.h"

class AsyncAssetLoader : public Managed {
 public:
  using Callback = Delegate<void(engine::SceneObject& asset)>;

  explicit AsyncAssetLoader(std::string pool) : _pool(std::move(pool)) {}

  /// Does nothing while an object is there or on its way.
  void Load(const std::string& name, engine::Transform* parent, Callback callback);
  /// Gives the object back, or stops waiting for it.
  void Unload();
  engine::SceneObject* Asset() const { return _asset.Get(); }

 private:
  std::string _pool;
  std::shared_ptr<GameObjectRequest> _request;
  Ref<engine::SceneObject> _asset;
};
