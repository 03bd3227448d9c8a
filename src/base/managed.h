// Root of everything that is owned by std::shared_ptr and can be listened for without being kept alive.
#pragma once

#include <memory>

class Managed : public std::enable_shared_from_this<Managed> {
 public:
  virtual ~Managed() = default;

  /// False once its owner has destroyed it, though somebody still holds the memory.
  virtual bool IsAlive() const { return true; }

 protected:
  Managed() = default;
  Managed(const Managed&) : enable_shared_from_this() {}
  Managed& operator=(const Managed&) { return *this; }
};

/// The object as a shared pointer of its own type. Empty inside its constructor, where no owner exists yet.
template <class T>
std::shared_ptr<T> Shared(T* object) {
  return object ? std::shared_ptr<T>(object->weak_from_this().lock(), object) : nullptr;
}
