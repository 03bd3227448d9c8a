// AssetUtils: the hooks through which object pools load and unload, so that they needn't know who does it.
#pragma once

#include <memory>
#include <string>

#include "base/delegate.h"

namespace Brimwork {

class IAssetHandle;

class AssetUtils {
 public:
  using Handle = std::shared_ptr<IAssetHandle>;
  using Callback = Delegate<void(bool success, Handle handle)>;

  static inline Delegate<Handle(const std::string& path)> LoadAsset;
  static inline Delegate<Handle(const std::string& path, Callback callback)> LoadAssetAsync;
  static inline Delegate<void(const Handle& handle)> UnloadAsset;

  /// Points all three at the asset manager.
  static void UseAssetManager();
};

}  // namespace Brimwork
