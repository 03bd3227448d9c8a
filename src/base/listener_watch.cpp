// An entry lives as long as the list keeps its listener.
#include "base/listener_watch.h"

struct ListenerWatch::Entry {
  std::weak_ptr<Managed> owner;
  std::string list;
  std::shared_ptr<void> held;
};

static thread_local ListenerWatch* currentListenerWatch = nullptr;

ListenerWatch::ListenerWatch() {
  currentListenerWatch = this;
}

ListenerWatch::~ListenerWatch() {
  currentListenerWatch = nullptr;
}

void ListenerWatch::Mark(std::shared_ptr<void>& token, const std::weak_ptr<Managed>& owner,
                         std::string_view list) {
  if (currentListenerWatch == nullptr || owner.expired()) {
    return;
  }
  auto& entries = currentListenerWatch->_entries;
  if (token && !entries.empty() && entries.back().lock() == token) {
    return;  // a list that is built on a Signal has given the better name already
  }
  const auto entry = std::make_shared<Entry>(Entry{owner, std::string(list), std::move(token)});
  entries.push_back(entry);
  token = entry;
}

std::vector<std::string> ListenerWatch::ListsOf(const std::weak_ptr<Managed>& owner) const {
  std::vector<std::string> lists;
  for (const auto& weak : _entries) {
    const auto entry = weak.lock();
    if (entry && !entry->owner.owner_before(owner) && !owner.owner_before(entry->owner)) {
      lists.push_back(entry->list);
    }
  }
  return lists;
}
