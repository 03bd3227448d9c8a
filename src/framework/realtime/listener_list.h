// A list of listeners that any thread may change and call. A call goes through the list as it was when it
// began.
#pragma once

#include <memory>
#include <mutex>
#include <vector>

#include "base/delegate.h"

namespace Lyr {

template <class... A>
class ListenerList {
 public:
  using Listener = Delegate<void(A...)>;

  void Add(Listener listener) {
    Change([&](auto& list) { list.push_back(std::move(listener)); });
  }
  /// Removes one listener equal to this one.
  void Remove(const Listener& listener) {
    Change([&](auto& list) {
      const auto found = std::find(list.begin(), list.end(), listener);
      if (found != list.end()) {
        list.erase(found);
      }
    });
  }
  void Clear() {
    Change([](auto& list) { list.clear(); });
  }

  void operator()(A... arguments) const { Call(Current(), arguments...); }

  /// One callback that reaches the listeners as they are now.
  Listener Frozen() const {
    return [list = Current()](A... arguments) { Call(list, arguments...); };
  }

 private:
  using List = std::shared_ptr<const std::vector<Listener>>;

  static void Call(const List& list, A... arguments) {
    for (const Listener& listener : *list) {
      listener(arguments...);
    }
  }
  List Current() const {
    std::lock_guard lock(_lock);
    return _list;
  }
  /// Puts a changed copy in the list's place, since a call may be walking the old one.
  template <class F>
  void Change(F change) {
    List old;  // ends outside the lock
    std::lock_guard lock(_lock);
    auto list = std::make_shared<std::vector<Listener>>(*_list);
    change(*list);
    old = std::exchange(_list, std::move(list));
  }

  mutable std::mutex _lock;
  List _list = std::make_shared<const std::vector<Listener>>();
};

}  // namespace Lyr
