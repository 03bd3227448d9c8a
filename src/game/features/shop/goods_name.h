// The name of something that may be an item or a resource.
#pragma once

#include <cstdint>
#include <string>

/// An item's has the colour of its quality. Empty for an unknown id.
std::string GoodsName(int32_t id);
/// "Gold×1000"
std::string BatchName(int32_t id, int64_t batchSize);
