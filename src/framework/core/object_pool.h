// ObjectPool: reuse of plain objects, last in, first out. LinkedList: a list whose nodes are the stored
// items.
#pragma once

#include <memory>
#include <vector>

namespace Brimwork {

template <class T>
class ObjectPool {
 public:
  std::shared_ptr<T> Allocate() {
    if (m_Pool.empty()) {
      return std::make_shared<T>();
    }
    std::shared_ptr<T> object = std::move(m_Pool.back());
    m_Pool.pop_back();
    return object;
  }
  /// Takes an object back as it is; each only once.
  void Release(std::shared_ptr<T> object) { m_Pool.push_back(std::move(object)); }
  void Clear() { m_Pool.clear(); }

 private:
  std::vector<std::shared_ptr<T>> m_Pool;
};

/// Items derive from Node and are owned elsewhere; each is in one list at most.
class LinkedList {
 public:
  struct Node {
    Node* m_Prev = nullptr;
    Node* m_Next = nullptr;
  };

  LinkedList() { m_Null.m_Prev = m_Null.m_Next = &m_Null; }
  LinkedList(const LinkedList&) = delete;
  LinkedList& operator=(const LinkedList&) = delete;

  bool IsEmpty() const { return m_Null.m_Next == &m_Null; }

  void PushBack(Node* node) {
    node->m_Prev = m_Null.m_Prev;
    node->m_Next = &m_Null;
    node->m_Prev->m_Next = node;
    m_Null.m_Prev = node;
  }
  Node* PopBack() { return Unlink(m_Null.m_Prev); }
  Node* PopFront() { return Unlink(m_Null.m_Next); }

 private:
  Node* Unlink(Node* node) {
    if (node == &m_Null) {
      return nullptr;
    }
    node->m_Prev->m_Next = node->m_Next;
    node->m_Next->m_Prev = node->m_Prev;
    node->m_Prev = node->m_Next = nullptr;
    return node;
  }

  Node m_Null;
};

}  // namespace Brimwork
