// Marks of the player that say that something was already seen today.
#pragma once

#include <string_view>

namespace Utils {

void SetCacheToday(std::string_view key);
/// True when the mark is at least so many days old or was never set.
bool GetCacheToday(std::string_view key, int days);

void SetCacheSameDay(std::string_view key);
/// True when the mark was set on today's date.
bool GetCacheSameDay(std::string_view key);

}  // namespace Utils
