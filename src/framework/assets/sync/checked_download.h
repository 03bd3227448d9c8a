// Downloads that take their place only when they are what was asked for.
#pragma once

#include <string>

#include "base/delegate.h"
#include "framework/assets/file_check.h"

namespace Brimwork {

/// Downloads to a temporary name, checks and renames; a wrong content is asked for twice more. Whoever asks
/// for a file that is under way shares its download. The callback gets whether the file is in its place.
void DownloadChecked(const std::string& url, const std::string& savePath, FileCheck check,
                     bool downloadAsSoonAsPosible, Delegate<void(bool success)> callback);
/// The same in the queue of the tables, which has its own strategy.
void DownloadCheckedConfig(const std::string& url, const std::string& savePath, FileCheck check,
                           Delegate<void(bool success)> callback);

}  // namespace Brimwork
