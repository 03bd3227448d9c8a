// The checks of the kinds of files.
#include "framework/assets/file_check.h"

#include <algorithm>

#include "base/json.h"
#include "engine/assets/asset_path.h"
#include "framework/assets/io_utils.h"
#include "framework/core/n_logger.h"
#include "util/format/md5_utils.h"

namespace Brimwork {

namespace {

// Decides whether the content of a file is what it has to be, and throws out kept files that are
// not. HasMd5 and HasText build checks that carry their own copy of the digest or key, while
// IsDigestList serves as a check directly. ReadKept applies whichever check it is given to a file
// of the writable folder.
bool HasDigest(const Json::Member& file) {
  constexpr size_t Md5Digits = 32;
  const std::string_view text = file.value.Text();
  return text.size() == Md5Digits &&
         std::ranges::all_of(text, [](unsigned char c) { return std::isxdigit(c) != 0; });
}

/// Lists may also say something about themselves.
bool IsFile(const Json::Member& entry) {
  return entry.Key().find('+') != std::string_view::npos || entry.Key().ends_with(".json");
}

}  // namespace

FileCheck HasMd5(std::string md5) {
  // Lowered once, because the comparison is exact and a list may write its digests in capitals.
  return [md5 = engine::Lower(md5)](std::string_view content) {
    return !md5.empty() && Md5Utils::GetMd5(content) == md5;
  };
}

bool IsDigestList(std::string_view content) {
  const Json list = Json::Parse(content);
  // At least one digest is required, so an empty object fails. A number is accepted under
  // "version" but not under "a.json".
  return list.IsObject() && std::ranges::any_of(list.Members(), &HasDigest) &&
         std::ranges::all_of(list.Members(), [](const Json::Member& entry) {
           return entry.value.IsText() || !IsFile(entry);
         });
}

FileCheck HasText(std::string key) {
  return [key = std::move(key)](std::string_view content) { return Json::Parse(content)[key].IsText(); };
}

std::optional<std::string> ReadKept(const std::string& relativePath, const FileCheck& check) {
  if (!IOUtils::HaveGameAssetInDocument(relativePath)) {
    return std::nullopt;
  }
  std::optional<std::string> content = IOUtils::ReadGameAsset(relativePath);
  if (!content || !check(*content)) {
    NLogger::Warn("{0} is not what it has to be", relativePath);
    IOUtils::DeleteGameAsset(relativePath);
    return std::nullopt;
  }
  return content;
}

}  // namespace Brimwork
