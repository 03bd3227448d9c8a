// MarchUtils: what marches are made of.
#pragma once

#include <cstdint>
#include <memory>

#include "util/coordinate.h"

struct MapMarchParam;

namespace MarchUtils {

/// A march to a place of the kingdom map. `marchType` is one of MarchDatabaseCell::EnumType.
std::shared_ptr<MapMarchParam> GenerateStartMarchParameter(const Coordinate& location, int32_t marchType,
                                                           int32_t resourceType, int64_t resourceId);

}  // namespace MarchUtils
