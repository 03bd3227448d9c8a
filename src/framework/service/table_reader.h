// Reads the text of a configuration table straight into its rows, without values in between.
#pragma once

#include <functional>
#include <string_view>

#include "framework/service/config_base.h"
#include "framework/service/row_layout.h"

namespace Brimwork {

/// Reads an array of row objects; `newRow` is asked for each. False, with a warning that names line and
/// column, when the text is no such array. What doesn't fit its column is logged with `source`, row and
/// column, and the rest is kept.
bool ReadTable(std::string_view text, std::string_view source, const RowLayout& layout,
               const std::function<ConfigRow*()>& newRow);

}  // namespace Brimwork
