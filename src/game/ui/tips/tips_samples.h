// What the windows of tips are tried with by `game --window NAME`.
#pragma once

#include <cstdint>
#include <string_view>

#include "engine/scene/transform.h"

namespace TipsSamples {

/// An empty rectangle that stands for the touched widget.
engine::RectTransform* Target();
/// The id of the first item of a type; 0 when the tables have none.
int32_t ItemOfType(std::string_view type);

}  // namespace TipsSamples
