// Numbers from scripts.
#include "game/shell/lua/runtime/lua_conversion.h"

// Accepts both of Lua's number kinds for either C++ type and throws std::invalid_argument for the
// rest, so a text such as "5" isn't converted.
double lua_conversion::NumberFrom(const LuaValue& value) {
  if (const auto* integer = std::get_if<int64_t>(&value)) {
    return static_cast<double>(*integer);
  }
  const auto* number = std::get_if<double>(&value);
  return number ? *number : throw std::invalid_argument("a number is needed");
}

int64_t lua_conversion::IntegerFrom(const LuaValue& value) {
  if (const auto* integer = std::get_if<int64_t>(&value)) {
    return *integer;
  }
  const double number = NumberFrom(value);
  // The cast cuts toward zero: 2.9 gives 2. NaN fails the comparison and throws too.
  return std::abs(number) < 0x1p63 ? static_cast<int64_t>(number)
                                   : throw std::invalid_argument("a number out of range");
}
