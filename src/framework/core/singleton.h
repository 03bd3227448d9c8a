// Singleton<T>: the one instance of a class, made when it is first asked for.
//
//   class EventManager : public Singleton<EventManager>, public IManager { ... };
//   RaiseEvent(event);
#pragma once

#include <memory>
#include <mutex>

#include "framework/core/brim_object.h"

namespace Brimwork {

template <class T>
class Singleton : public BrimObject {
 public:
  /// Any thread may ask; exactly one instance is made.
  static T& Instance() {
    std::lock_guard guard(_locker);
    if (!_instance) {
      _instance = std::make_shared<T>();
    }
    return *_instance;
  }

  /// Forgets the instance without releasing it; the next Instance() makes a new one.
  static void DestroyInstance() {
    std::shared_ptr<T> old;  // ends outside the lock
    std::lock_guard guard(_locker);
    old.swap(_instance);
  }

 private:
  static inline std::recursive_mutex _locker;  // a constructor may ask for what it is making part of
  static inline std::shared_ptr<T> _instance;
};

}  // namespace Brimwork
