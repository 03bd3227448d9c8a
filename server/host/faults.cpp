// Which fault strikes when.
#include "server/host/faults.h"

namespace server {

void Faults::Use(const Json& rules, uint32_t seed) {
  std::lock_guard lock(_lock);
  _rules.assign(rules.Items().begin(), rules.Items().end());
  _random.seed(seed);
}

std::optional<Json> Faults::Strike(std::string_view kind, std::string_view name) {
  std::lock_guard lock(_lock);
  // The first rule that passes every test wins; one that loses its draw leaves the call to those
  // after it.
  for (Json& rule : _rules) {
    const std::string match = rule["match"].AsText();
    const bool isMeant =
        rule["kind"].Text() == kind && name.starts_with(match) && (!match.empty() || name != "/log");
    if (!isMeant || rule["times"].AsInt(1) <= 0) {
      continue;
    }
    // The draw lies in [0, 1), so a share of 1 always strikes and 0 never. Rules that aren't meant
    // draw nothing and leave the seeded order as it is.
    if (std::uniform_real_distribution<>()(_random) >= rule["share"].AsDouble(1)) {
      continue;
    }
    if (rule.Has("times")) {
      rule.Set("times", rule["times"].AsInt() - 1);
    }
    return rule;
  }
  return std::nullopt;
}

void Faults::HoldAnswers(bool isOn, std::string match) {
  {
    std::lock_guard lock(_lock);
    _held = isOn ? std::optional(std::move(match)) : std::nullopt;
    _heldCount = 0;
  }
  // Wakes all waiters, as a new prefix may free some of them and keep others.
  _released.notify_all();
}

int Faults::CountHeld() {
  std::lock_guard lock(_lock);
  return _heldCount;
}

void Faults::AwaitRelease(std::string_view name) {
  std::unique_lock lock(_lock);
  const auto isFree = [&] { return !_held || !name.starts_with(*_held); };
  // Counted once before the wait, so waking up without being freed doesn't count again.
  _heldCount += isFree() ? 0 : 1;
  _released.wait(lock, isFree);
}

}  // namespace server
