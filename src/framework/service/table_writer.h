// A table row as JSON again, for the scripts.
#pragma once

#include <span>

#include "base/json.h"
#include "framework/service/row_layout.h"

namespace Brimwork {

/// The columns of a row or a record, as a table file has them.
Json WriteColumns(std::span<const Column> columns, const void* row);

}  // namespace Brimwork
