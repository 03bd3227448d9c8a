// Downloads that take their place only when their content is what the list says.
#pragma once

#include <string>

#include "base/delegate.h"

namespace Brimwork {

/// Downloads to a temporary name, compares the MD5 and renames; a wrong content is asked for twice more. An
/// empty `md5` accepts any content. Whoever asks for a file that is under way shares its download. The
/// callback gets whether the file is in its place.
void DownloadChecked(const std::string& url, const std::string& savePath, const std::string& md5,
                     bool downloadAsSoonAsPosible, Delegate<void(bool success)> callback);

}  // namespace Brimwork
