// Joining texts and appending numbers without temporary texts.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace StringUtils {

std::string Concat(std::string_view s1, std::string_view s2, std::string_view s3 = {});

/// `fix` followed by `id`. With `userCache` the text is built once and lives until Reset().
std::string ConcatWithCache(std::string_view fix, std::string_view id, bool userCache);

void Reset();

}  // namespace StringUtils

/// What text builders do beyond std::string.
namespace StringBuilderExtension {

std::string& AppendNumber(std::string& sb, int64_t number);

/// Reverses the characters from `startIndex` to `endIndex`, both included.
void Swap(std::string& sb, int startIndex, int endIndex);

/// Empties the builder and gives its storage back.
std::string& ClearAll(std::string& sb);

/// Empties the builder and keeps its storage.
std::string& ClearLength(std::string& sb);

}  // namespace StringBuilderExtension
