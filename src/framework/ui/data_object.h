// DataObject: whatever a window hands to its parts. Shared objects and rows are the same when they are one
// object, plain values (numbers, texts) when they are equal.
//
//   table->addChild(member);                     // a shared_ptr, a pointer to a row, 5, "text"
//   const auto* member = data.As<MemberItem>();  // by class, base class or interface; else null
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>

#include "base/managed.h"

namespace Brimwork {

class DataObject {
 public:
  DataObject() = default;
  DataObject(std::nullptr_t) {}

  template <class T>
  DataObject(std::shared_ptr<T> object) : DataObject(object.get()) {
    _held = std::const_pointer_cast<std::remove_const_t<T>>(std::move(object));
  }
  /// A row or another object that lives longer than its use here.
  template <class T>
    requires(!std::is_same_v<std::remove_const_t<T>, char>)
  DataObject(T* object)
      : _identity(Address(object)),
        _pointer(const_cast<std::remove_const_t<T>*>(object)),
        _type(&typeid(std::remove_const_t<T>)),
        _root(RootOf(object)) {}
  DataObject(const char* text) : DataObject(std::string(text)) {}
  DataObject(std::string_view text) : DataObject(std::string(text)) {}
  template <class T>
    requires(std::is_arithmetic_v<T> || std::is_enum_v<T> || std::is_same_v<T, std::string>)
  DataObject(T value) : DataObject(std::make_shared<T>(std::move(value))) {
    _isEqual = [](const void* a, const void* b) {
      return *static_cast<const T*>(a) == *static_cast<const T*>(b);
    };
  }

  /// Anything: a plain struct is copied into a shared object of its own.
  template <class T>
  static DataObject Of(T value) {
    if constexpr (std::is_convertible_v<T, DataObject>) {
      return value;
    } else {
      return std::make_shared<T>(std::move(value));
    }
  }

  template <class T>
  T* As() const {
    if (_pointer == nullptr) {
      return nullptr;
    }
    if (*_type == typeid(T)) {
      return static_cast<T*>(_pointer);
    }
    if constexpr (std::is_polymorphic_v<T>) {
      return dynamic_cast<T*>(_root);
    }
    return nullptr;
  }
  /// The same, kept alive by whoever holds the result.
  template <class T>
  std::shared_ptr<T> Shared() const {
    T* found = As<T>();
    return found ? std::shared_ptr<T>(_held, found) : nullptr;
  }
  /// A plain value, or the fallback when it holds something else.
  template <class T>
  T Value(T fallback = {}) const {
    const T* found = As<T>();
    return found ? *found : fallback;
  }

  explicit operator bool() const { return _pointer != nullptr; }
  /// The same for every reference to one object. Two plain values are never the same one.
  const void* Identity() const { return _identity; }
  friend bool operator==(const DataObject& a, const DataObject& b) {
    if (a._identity == b._identity) {
      return true;
    }
    return a._isEqual && b._isEqual && *a._type == *b._type && a._isEqual(a._pointer, b._pointer);
  }
  friend bool operator==(const DataObject& a, std::nullptr_t) { return a._pointer == nullptr; }

 private:
  template <class T>
  static const void* Address(T* object) {
    if constexpr (std::is_polymorphic_v<T>) {
      return dynamic_cast<const void*>(object);
    } else {
      return object;
    }
  }
  template <class T>
  static Managed* RootOf(T* object) {
    if constexpr (std::is_base_of_v<Managed, T>) {
      return const_cast<std::remove_const_t<T>*>(object);
    } else if constexpr (std::is_polymorphic_v<T>) {
      return const_cast<Managed*>(dynamic_cast<const Managed*>(object));
    } else {
      return nullptr;
    }
  }

  const void* _identity = nullptr;  // the whole object, whichever of its classes it was given as
  void* _pointer = nullptr;         // the object as that class
  const std::type_info* _type = nullptr;
  Managed* _root = nullptr;
  std::shared_ptr<void> _held;
  bool (*_isEqual)(const void*, const void*) = nullptr;
};

}  // namespace Brimwork
