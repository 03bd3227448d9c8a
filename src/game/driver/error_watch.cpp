// Sorts errors into expected and real ones.
#include "game/driver/error_watch.h"

#include "engine/log.h"
#include "game/driver/server_control.h"

// The hook keeps a pointer to this object, so the object must stay where it is, and the destructor
// has to clear the hook.
ErrorWatch::ErrorWatch() {
  engine::SetErrorHook([this](engine::LogKind, std::string_view text, std::string_view) {
    // A marker at the end is cut off from its last opening tag on: `lost<color="x"></color>` is
    // kept as `lost`.
    const bool hasChannel = text.ends_with("\"></color>");
    Add(hasChannel ? text.substr(0, text.rfind("<color=\"")) : text);
  });
}

ErrorWatch::~ErrorWatch() {
  engine::SetErrorHook({});
}

void ErrorWatch::Expect(std::string text) {
  const std::lock_guard guard(_lock);
  _expected.push_back({std::move(text)});
}

void ErrorWatch::Allow(std::string text) {
  const std::lock_guard guard(_lock);
  // Counts as met from the start, so Unmet never names it.
  _expected.push_back({.text = std::move(text), .isMet = true});
}

std::vector<std::string> ErrorWatch::Unmet() const {
  const std::lock_guard guard(_lock);
  std::vector<std::string> unmet;
  for (const Expectation& expectation : _expected) {
    if (!expectation.isMet) {
      unmet.push_back(expectation.text);
    }
  }
  return unmet;
}

void ErrorWatch::AskServer() {
  const Json problems = ServerControl::Ask("problems").value_or(Json());
  for (const Json& problem : problems.Items()) {
    Add("server: " + problem.AsText());
  }
}

std::vector<std::string> ErrorWatch::Take() {
  const std::lock_guard guard(_lock);
  return std::exchange(_errors, {});
}

void ErrorWatch::Add(std::string_view error) {
  const std::lock_guard guard(_lock);
  bool isExpected = false;
  // The loop doesn't stop at the first match: one error meets every expectation whose text it
  // holds. Expectations stay in the list, so later errors of the same kind are dropped too.
  for (Expectation& expectation : _expected) {
    if (error.find(expectation.text) != std::string_view::npos) {
      isExpected = expectation.isMet = true;
    }
  }
  if (!isExpected) {
    _errors.emplace_back(error);
  }
}
