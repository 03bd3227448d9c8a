// Takes an object from its pool and gives it back.
#include "game/features/city/views/async_asset_loader.h"

void AsyncAssetLoader::Load(const std::string& name, engine::Transform* parent, Callback callback) {
  if (_request || _asset) {
    return;
  }
  const auto onLoaded = [this, callback](engine::SceneObject* go, const std::any&) {
    // Clearing the request first means a callback that calls Unload finds only the asset to give
    // back.
    _request = nullptr;
    if (go != nullptr) {
      _asset = go;
      callback(*go);
    }
  };
  const auto request = GameObjectPoolManager::Instance().GetPool(_pool).Create(
      name, parent, GameObjectRequestCallback::While(this, onLoaded));
  // The callback may already have run inside Create. The asset is then in place, and a kept
  // request would make Unload cancel something that has ended.
  _request = _asset ? nullptr : request;
}

void AsyncAssetLoader::Unload() {
  if (_asset) {
    GameObjectPoolManager::Instance().GetPool(_pool).Destroy(_asset.Get());
    _asset = nullptr;
  }
  if (_request) {
    _request->cancel = true;
    _request = nullptr;
  }
}
