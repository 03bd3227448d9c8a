// Joined texts can be kept, since the same few are asked for in every frame.
#include "util/format/string_utils.h"

namespace {

using Texts = std::map<std::string, std::string, std::less<>>;

/// Prefix, then id. Found without building the joined text or a key.
std::map<std::string, Texts, std::less<>>& Cache() {
  static std::map<std::string, Texts, std::less<>> cache;
  return cache;
}

}  // namespace

namespace StringUtils {

std::string Concat(std::string_view s1, std::string_view s2, std::string_view s3) {
  std::string result;
  result.reserve(s1.size() + s2.size() + s3.size());
  return result.append(s1).append(s2).append(s3);
}

std::string ConcatWithCache(std::string_view fix, std::string_view id, bool userCache) {
  if (!userCache) {
    return Concat(fix, id);
  }
  auto texts = Cache().find(fix);
  if (texts == Cache().end()) {
    texts = Cache().emplace(fix, Texts()).first;
  }
  const auto text = texts->second.find(id);
  return text != texts->second.end() ? text->second
                                     : texts->second.emplace(id, Concat(fix, id)).first->second;
}

void Reset() {
  Cache().clear();
}

}  // namespace StringUtils

namespace StringBuilderExtension {

std::string& AppendNumber(std::string& sb, int64_t number) {
  const int start = static_cast<int>(sb.size());
  // The unsigned negation gives the smallest number its full magnitude, too.
  uint64_t magnitude = number < 0 ? 0 - static_cast<uint64_t>(number) : static_cast<uint64_t>(number);
  do {
    sb.push_back("0123456789"[magnitude % 10]);
    magnitude /= 10;
  } while (magnitude != 0);
  if (number < 0) {
    sb.push_back('-');
  }
  Swap(sb, start, static_cast<int>(sb.size()) - 1);
  return sb;
}

void Swap(std::string& sb, int startIndex, int endIndex) {
  if (startIndex < endIndex) {
    std::reverse(sb.begin() + startIndex, sb.begin() + endIndex + 1);
  }
}

std::string& ClearAll(std::string& sb) {
  std::string().swap(sb);
  return sb;
}

std::string& ClearLength(std::string& sb) {
  sb.clear();
  return sb;
}

}  // namespace StringBuilderExtension
