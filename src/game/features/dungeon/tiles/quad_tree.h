// QuadTree: squares that are cut into four until each has one item.
#pragma once

#include <array>
#include <memory>

template <class T>
struct QuadTree {
  struct Node {
    /// Low x and z, low x, high x and z, high x; none in a leaf.
    std::array<std::unique_ptr<Node>, 4> children;
    T data{};
  };

  std::unique_ptr<Node> root;
};
