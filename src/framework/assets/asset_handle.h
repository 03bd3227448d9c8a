// AssetHandle: what a load returns. It holds one reference on its asset until it is given to UnloadAsset.
#pragma once

#include <memory>
#include <string>

#include "base/delegate.h"
#include "engine/assets/asset.h"
#include "engine/scene/component.h"
#include "framework/core/brim_object.h"

namespace Brimwork {

class AssetCache;

/// A handle as object pools see it.
class IAssetHandle {
 public:
  virtual ~IAssetHandle() = default;
  virtual std::shared_ptr<engine::Asset> asset() const = 0;
};

class AssetHandle : public BrimObject, public IAssetHandle {
 public:
  using Callback = Delegate<void(bool success, std::shared_ptr<AssetHandle> handle)>;

  /// None while the asset is under way, after a failed load, and once the manager has dropped everything.
  std::shared_ptr<engine::Asset> asset() const override;
  /// Refused with an error: a handle's asset is that of its cache.
  void SetAsset(const std::shared_ptr<engine::Asset>& asset);
  /// The asset, when it is of that kind.
  template <class T>
  std::shared_ptr<T> As() const {
    return std::dynamic_pointer_cast<T>(asset());
  }

  std::string path;
  Callback callback;

 private:
  friend class AssetManager;

  /// The load has ended: shows the asset from now on, and calls back.
  void Answer();

  std::shared_ptr<AssetCache> _cache;  // whose reference the handle holds
  bool _isAnswered = false;
  bool _isGivenBack = false;
};

/// Lets a scene object carry the handle that it was made from.
class AssetHandleSaver : public engine::Component {
 public:
  std::shared_ptr<class AssetHandle> AssetHandle;
};

}  // namespace Brimwork
