// The models that a .prefab refines are asked for before it is read: they take long to decode.
#pragma once

#include <memory>
#include <vector>

#include "engine/assets/asset_store.h"

namespace engine {

/// Begins to load them. None for other files. The source keeps what it has read for this.
std::vector<std::shared_ptr<AssetRequest>> RequestModels(AssetSource& source);

}  // namespace engine
