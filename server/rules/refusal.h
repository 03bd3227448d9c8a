// How an operation says no. A refusal ends it and undoes all that it has changed.
#pragma once

#include <cstdint>
#include <exception>
#include <string>

#include "base/json.h"

namespace server {

/// The player sees the content's text "exception_<code>" for a code above 0, otherwise `text`. For a code
/// that ends in 1 he sees nothing.
struct Refusal {
  int64_t code = 0;
  const char* text = "";

  constexpr Refusal(const char* sentence) : text(sentence) {}
  constexpr explicit Refusal(int64_t number, const char* name) : code(number), text(name) {}
};

/// What every feature refuses. Their texts stand in content/common/texts.
namespace refusal {
inline constexpr Refusal UnknownOperation(1000, "unknown operation");
inline constexpr Refusal BadArgument(1010, "bad argument");
inline constexpr Refusal NotFound(1020, "not found");
inline constexpr Refusal NotAllowed(1030, "not allowed");
inline constexpr Refusal Locked(1040, "requirements are not met");
inline constexpr Refusal Busy(1050, "busy");
inline constexpr Refusal NotReady(1060, "not ready");
inline constexpr Refusal AlreadyDone(1070, "already done");
inline constexpr Refusal TooMany(1080, "too many");
inline constexpr Refusal LackOfResources(1090, "lack of resources");
inline constexpr Refusal LackOfItems(1100, "lack of items");
inline constexpr Refusal LackOfDiamonds(1110, "lack of diamonds");
inline constexpr Refusal LackOfTroops(1120, "lack of troops");
inline constexpr Refusal OfferTooLow(1130, "the offer is below the price");
inline constexpr Refusal ServerFault(1140, "fault of the server");
}  // namespace refusal

/// What Refuse throws.
struct Refused : std::exception {
  Refused(int64_t number, std::string sentence, Json details = {})
      : code(number), text(std::move(sentence)), payload(std::move(details)) {}
  const char* what() const noexcept override { return text.c_str(); }

  int64_t code;
  std::string text;
  Json payload;  // for the few codes with which the client expects one
};

/// `detail` is added to the text, for whoever reads the answer or the log.
[[noreturn]] void Refuse(Refusal refusal, const std::string& detail = {});

inline void Require(bool condition, Refusal otherwise) {
  if (!condition) {
    Refuse(otherwise);
  }
}

/// More of anything than the client can ask for.
constexpr int64_t MaxCount = INT32_MAX;

/// Refuses a count that is not from 1 to `most`.
void RequireCount(int64_t count, int64_t most = MaxCount);

}  // namespace server
