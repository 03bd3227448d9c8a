// PriorityQueue: a binary heap whose items know their own slot, smallest item first.
#pragma once

#include <utility>
#include <vector>

/// What an item of the queue carries: its slot in the heap, -1 once Pop() has taken it out.
class IIndexedObject {
 public:
  int Index = -1;
};

/// `Comparer` gives a negative number, 0 or a positive number. The queue does not own its items.
template <class T, class Comparer>
class PriorityQueue {
 public:
  explicit PriorityQueue(Comparer comparer = {}, size_t capacity = 0) : mComparer(comparer) {
    InnerList.reserve(capacity);
  }

  /// Returns the slot where the item came to rest. Among equal items the earlier one stays nearer the top.
  int Push(T* item) {
    int p = Count();
    item->Index = p;
    InnerList.push_back(item);
    while (p != 0) {
      const int parent = (p - 1) / 2;
      if (OnCompare(p, parent) >= 0) {
        break;
      }
      SwitchElements(p, parent);
      p = parent;
    }
    return p;
  }

  /// Takes out the smallest item. The queue must not be empty.
  T* Pop() {
    T* result = InnerList.front();
    InnerList.front() = InnerList.back();
    InnerList.front()->Index = 0;
    InnerList.pop_back();
    result->Index = -1;
    for (int p = 0;;) {
      int smallest = p;
      for (const int child : {2 * p + 1, 2 * p + 2}) {
        if (child < Count() && OnCompare(smallest, child) > 0) {
          smallest = child;
        }
      }
      if (smallest == p) {
        return result;
      }
      SwitchElements(smallest, p);
      p = smallest;
    }
  }

  /// Moves an item whose key changed among its neighbouring slots. This keeps the search going, not the heap
  /// exact: a later Pop() may give an item that is not quite the smallest.
  void Update(T* item) {
    const int count = Count();
    while (item->Index - 1 >= 0 && OnCompare(item->Index - 1, item->Index) > 0) {
      SwitchElements(item->Index - 1, item->Index);
    }
    while (item->Index + 1 < count && OnCompare(item->Index + 1, item->Index) < 0) {
      SwitchElements(item->Index + 1, item->Index);
    }
  }

  T* Peek() const { return InnerList.empty() ? nullptr : InnerList.front(); }
  bool Contains(const T* item) const {
    return item->Index >= 0 && item->Index < Count() && InnerList[static_cast<size_t>(item->Index)] == item;
  }
  void Clear() { InnerList.clear(); }
  int Count() const { return static_cast<int>(InnerList.size()); }

 private:
  int OnCompare(int i, int j) const {
    return mComparer(*InnerList[static_cast<size_t>(i)], *InnerList[static_cast<size_t>(j)]);
  }

  void SwitchElements(int i, int j) {
    std::swap(InnerList[static_cast<size_t>(i)], InnerList[static_cast<size_t>(j)]);
    InnerList[static_cast<size_t>(i)]->Index = i;
    InnerList[static_cast<size_t>(j)]->Index = j;
  }

  std::vector<T*> InnerList;
  [[no_unique_address]] Comparer mComparer;
};
