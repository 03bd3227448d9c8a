// Ref<T>: a checked handle to an engine object. It reads as none as soon as its target is destroyed.
#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <stdexcept>
#include <type_traits>

#include "base/managed.h"

/// The use of an object that is none or was destroyed.
class NoneError : public std::logic_error {
 public:
  explicit NoneError(const char* type);
};

/// Root of everything that a Ref can point to. Made, used and destroyed on the main thread.
class Tracked : public Managed {
 public:
  ~Tracked() override;
  bool IsAlive() const override { return !_isExpired; }

  uint32_t HandleSlot() const { return _slot; }
  uint32_t HandleGeneration() const { return _generation; }
  static bool IsCurrent(uint32_t slot, uint32_t generation);

  /// For whoever lists objects for a moment: the place in that list. It may be out of date, so the list has
  /// to confirm it.
  mutable uint32_t listPlace = 0;

 protected:
  Tracked();
  Tracked(const Tracked&) = delete;
  Tracked& operator=(const Tracked&) = delete;

  /// Makes all handles read as none from now on.
  void Expire();

 private:
  uint32_t _slot;
  uint32_t _generation;
  bool _isExpired = false;
};

template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* target) {
    if (target != nullptr) {
      const Tracked* tracked;
      if constexpr (std::is_base_of_v<Tracked, T>) {
        tracked = target;
      } else {
        tracked = dynamic_cast<const Tracked*>(target);  // T is an interface of a tracked object
      }
      if (tracked != nullptr) {
        _target = target;
        _slot = tracked->HandleSlot();
        _generation = tracked->HandleGeneration();
      }
    }
  }
  template <class U>
  requires(!std::is_same_v<U, T> && std::is_convertible_v<U*, T*>) Ref(const Ref<U>& other)
      : _target(other._target), _slot(other._slot), _generation(other._generation) {}

  /// The target, or null when there is none or it was destroyed.
  T* Get() const { return _target != nullptr && Tracked::IsCurrent(_slot, _generation) ? _target : nullptr; }

  T* operator->() const { return &**this; }
  T& operator*() const {
    T* target = Get();
    if (target == nullptr) {
      throw NoneError(typeid(T).name());
    }
    return *target;
  }
  explicit operator bool() const { return Get() != nullptr; }

  template <class U>
  friend bool operator==(const Ref& a, const Ref<U>& b) {
    return static_cast<const volatile void*>(a.Get()) == static_cast<const volatile void*>(b.Get());
  }
  friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }
  friend bool operator==(const Ref& a, std::nullptr_t) { return a.Get() == nullptr; }

  /// The same handle with the target's derived type or another interface; none when it is not one.
  template <class U>
  Ref<U> As() const {
    T* target = Get();
    return target ? Ref<U>(dynamic_cast<U*>(target)) : Ref<U>();
  }

 private:
  template <class U>
  friend class Ref;
  friend struct std::hash<Ref>;

  T* _target = nullptr;
  uint32_t _slot = 0;
  uint32_t _generation = 0;
};

template <class T>
struct std::hash<Ref<T>> {
  size_t operator()(const Ref<T>& ref) const {
    return std::hash<uint64_t>()(uint64_t{ref._slot} << 32 | ref._generation);
  }
};
