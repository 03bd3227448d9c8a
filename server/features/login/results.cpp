// Keeps answers for the next login.
#include "server/features/login/results.h"

#include "server/db/last_result.h"
#include "server/rules/hooks.h"
#include "server/rules/weeks.h"

namespace server {
namespace {

/// Whether he has seen them, only his device knows.
void BringResults(Call& call) {
  Json results = Json::Object();
  for (const auto* result : call.All<db::LastResult>(call.uid)) {
    if (call.Now() - result->time < Week) {
      results.Set(result->kind, Json::Object({{"time", result->time}, {"answer", result->answer}}));
    }
  }
  if (!results.IsEmpty()) {
    call.payload.Set("last_results", results);
  }
}

const OnLogin bringResults(&BringResults);

}  // namespace

void KeepResult(Call& call, const std::string& kind) {
  auto& result = call.Own<db::LastResult>(kind);
  result.time = call.Now();
  result.answer = call.payload;
}

}  // namespace server
