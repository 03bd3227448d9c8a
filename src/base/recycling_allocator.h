// RecyclingAllocator: memory for what comes and goes by the thousand, such as the objects of windows. What
// was freed is kept for the next one of the same size.
#pragma once

#include <array>
#include <cstddef>
#include <memory>
#include <new>
#include <utility>

class RecycledMemory {
 public:
  static void* Take(size_t size) {
    const size_t kind = KindOf(size);
    if (kind >= Kinds) {
      return ::operator new(size);
    }
    Block*& first = free[kind];
    if (first == nullptr) {
      return ::operator new((kind + 1) * Step);
    }
    Block* const taken = first;
    first = taken->next;
    return taken;
  }
  static void Return(void* memory, size_t size) {
    const size_t kind = KindOf(size);
    if (kind >= Kinds) {
      ::operator delete(memory);
    } else {
      free[kind] = new (memory) Block{free[kind]};
    }
  }

 private:
  struct Block {
    Block* next;
  };
  static constexpr size_t Step = 16;
#if __has_feature(address_sanitizer)
  static constexpr size_t Kinds = 0;  // the sanitizer finds the use of freed memory only when it is returned
#else
  static constexpr size_t Kinds = 128;
#endif
  static size_t KindOf(size_t size) { return (size - 1) / Step; }

  static inline thread_local constinit std::array<Block*, 128> free{};
};

template <class T>
struct RecyclingAllocator {
  using value_type = T;

  RecyclingAllocator() = default;
  template <class U>
  RecyclingAllocator(const RecyclingAllocator<U>&) {}
  T* allocate(size_t count) { return static_cast<T*>(RecycledMemory::Take(count * sizeof(T))); }
  void deallocate(T* memory, size_t count) { RecycledMemory::Return(memory, count * sizeof(T)); }
  template <class U>
  bool operator==(const RecyclingAllocator<U>&) const {
    return true;
  }
};

/// A shared object in recycled memory.
template <class T, class... A>
std::shared_ptr<T> MakeRecycled(A&&... arguments) {
  return std::allocate_shared<T>(RecyclingAllocator<T>(), std::forward<A>(arguments)...);
}
