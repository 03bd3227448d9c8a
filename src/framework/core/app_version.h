// A version of three numbers: "1.10.0".
#pragma once

#include <compare>
#include <cstdint>
#include <string_view>

namespace Brimwork {

struct AppVersion {
  int32_t main = 0;
  int32_t middle = 0;
  int32_t sub = 0;

  /// 0.0.0 for any text that isn't exactly three integers joined by dots.
  static AppVersion Parse(std::string_view version);

  auto operator<=>(const AppVersion& other) const = default;
};

}  // namespace Brimwork
