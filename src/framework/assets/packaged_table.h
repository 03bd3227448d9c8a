// JSON tables that come with the package and may have a newer copy in the writable folder.
#pragma once

#include <string>

#include "base/json.h"

namespace Brimwork {

/// The object in a file; null when there is no such file. A copy on the device that is no JSON object is
/// deleted, so that the next check fetches it anew, and the package's own stands in for it meanwhile.
Json ReadPackagedTable(const std::string& relativePath);

}  // namespace Brimwork
