// The boundary to the publisher's native kit: static calls outward by name, callbacks inward by name with one
// text.
#pragma once

#include <cstdint>
#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>
#include <variant>

using NativeArg = std::variant<std::string, bool, int32_t>;

class NativeBridge {
 public:
  virtual ~NativeBridge() = default;

  /// A method without a result gives an empty text, one with a yes or no "true" or "false".
  virtual std::string CallStatic(std::string_view method,
                                 std::initializer_list<NativeArg> arguments = {}) = 0;

  /// Where the native side's callbacks go. It may call from any thread.
  std::function<void(std::string callback, std::string text)> deliver;
};
