// GoodsName: the names of items and resources by their ids. An id without a row has an empty name.
#pragma once

#include <cstdint>
#include <string>

namespace GoodsName {

std::string OfItem(int32_t itemId);
/// In the colour of its quality.
std::string Colored(int32_t itemId);
std::string OfResource(int32_t resourceId);
/// Of a resource or an item, whichever the id names.
std::string Of(int32_t id);
/// The same, with an item in its colour.
std::string ColoredOf(int32_t id);

}  // namespace GoodsName
