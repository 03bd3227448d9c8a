// How much has been downloaded so far: whoever waits for a file sees whether it is still on its way.
#pragma once

#include <cstdint>

namespace engine {

/// Bytes of all files that the web client has fetched, with those of files that are still under way.
int64_t DownloadedBytes();

}  // namespace engine
