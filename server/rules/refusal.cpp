// Throws refusals.
#include "server/rules/refusal.h"

namespace server {

void Refuse(Refusal refusal, const std::string& detail) {
  // With the detail "x has no row 7", NotFound reads "not found: x has no row 7".
  throw Refused{refusal.code, detail.empty() ? refusal.text : refusal.text + (": " + detail)};
}

void RequireCount(int64_t count, int64_t most) {
  Require(count >= 1, refusal::BadArgument);
  Require(count <= most, refusal::TooMany);
}

}  // namespace server
