// Reading and writing whole files.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {

/// The content of a file; nothing when there is none or it can't be read.
std::optional<std::string> ReadWholeFile(const std::string& path);
/// The same into a text whose memory is used again. False, and the text is of no use, when it can't be read.
bool ReadWholeFile(const std::string& path, std::string& content);
/// Only its first bytes, at most that many.
std::optional<std::string> ReadStartOfFile(const std::string& path, size_t most);

/// Writes under a temporary name first: readers see the old content or the new one, never a part. Makes
/// missing folders. False when the device is full or does not let us write. A private file is readable for
/// its owner only, and a power cut leaves the old content or the new one, too: a player's account hangs on it.
bool ReplaceFile(const std::string& path, std::string_view content, bool isPrivate = false);

/// The same with the content of another file.
bool CopyFile(const std::string& from, const std::string& to);

/// Makes the folder if need be, and shuts others out of it. False when it can't be made.
bool MakePrivateFolder(const std::string& path);

}  // namespace engine
