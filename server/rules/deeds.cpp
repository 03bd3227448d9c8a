// Hands deeds to their listeners.
#include "server/rules/deeds.h"

#include "server/rules/hooks.h"

namespace server {
namespace {

using DeedListeners = Registry<OnDeed, std::pair<DeedKind, OnDeed::Listener>>;

}  // namespace

// Only records the listener; Report calls the listeners in the order in which they were recorded.
OnDeed::OnDeed(DeedKind kind, Listener listener) {
  DeedListeners::All().emplace_back(kind, listener);
}

void Report(Call& call, DeedKind kind, int64_t subject, int64_t count) {
  for (const auto& [wanted, listener] : DeedListeners::All()) {
    // The default kind is what the constructor without a kind records, so such a listener hears
    // every deed.
    if (wanted == kind || wanted == DeedKind{}) {
      listener(call, {kind, subject, count});
    }
  }
}

}  // namespace server
