// ListenerWatch: while one exists, it knows which lists still hold the listeners that were added since.
// That is how a test sees that a closed window has left one behind.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/managed.h"

class ListenerWatch {
 public:
  /// One at a time; it sees what its own thread adds.
  ListenerWatch();
  ~ListenerWatch();
  ListenerWatch(const ListenerWatch&) = delete;
  ListenerWatch& operator=(const ListenerWatch&) = delete;

  /// The names of the lists that hold a listener of this object, which may be gone already.
  std::vector<std::string> ListsOf(const std::weak_ptr<Managed>& owner) const;

  /// For a list that takes a listener: it keeps `token` for as long as it keeps the listener. What the token
  /// held before stays alive with it. Does nothing while there is no watch.
  static void Mark(std::shared_ptr<void>& token, const std::weak_ptr<Managed>& owner, std::string_view list);

 private:
  struct Entry;

  std::vector<std::weak_ptr<Entry>> _entries;
};
