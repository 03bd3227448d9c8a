// From a handle to its asset.
#include "framework/assets/asset_handle.h"

#include "engine/scene/component_type.h"
#include "framework/assets/asset_cache.h"
#include "framework/core/n_logger.h"

namespace Brimwork {

REGISTER_COMPONENT(AssetHandleSaver);

std::shared_ptr<engine::Asset> AssetHandle::asset() const {
  return _isAnswered ? _cache->Asset() : nullptr;
}

void AssetHandle::SetAsset(const std::shared_ptr<engine::Asset>&) {
  NLogger::Error("this function is decre");
}

void AssetHandle::Answer() {
  _isAnswered = true;
  // Let go of, since callbacks like to hold whoever holds the handle.
  std::exchange(callback, {})(_cache->Asset() != nullptr, Shared(this));
}

}  // namespace Brimwork
