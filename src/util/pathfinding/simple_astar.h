// SimpleAStar: an A* search over a prepared set of nodes, generic over the user's nodes and graph.
#pragma once

#include <algorithm>
#include <cstdint>
#include <deque>
#include <limits>
#include <vector>

#include "util/pathfinding/point.h"
#include "util/pathfinding/priority_queue.h"

/// `TNode` and `TGraph` are handles: pointers or Ref. A derived class fills `_nodes` in GeneratePathNode(),
/// which its own constructor calls, and may change the cost of a step and the heuristic. One search at a
/// time.
template <class TNode, class TGraph>
class SimpleAStar {
 public:
  struct PathNode : IIndexedObject {
    PathNode() = default;
    PathNode(const Point& position, TNode userNode) : UserNode(userNode), Position(position) {}

    PathNode* Previours = nullptr;
    TNode UserNode{};
    double G = 0;
    double H = 0;
    double F = 0;
    std::vector<PathNode*> Neighbours;
    Point Position;
    uint32_t ClosedIn = 0;  // number of the search that has taken this node from the queue

    bool IsWalkable(const TGraph& inContext) const { return UserNode && UserNode->IsWalkable(inContext); }
  };

  explicit SimpleAStar(TGraph graph) : _graph(graph) {}
  virtual ~SimpleAStar() = default;
  SimpleAStar(const SimpleAStar&) = delete;
  SimpleAStar& operator=(const SimpleAStar&) = delete;

  /// The user nodes from the node nearest to `startPoint` to the one nearest to `endPoint`; empty without a
  /// way.
  virtual std::vector<TNode> Search(const Point& startPoint, const Point& endPoint, const TGraph& userGraph) {
    return SearchInternal(FindNearestNode(startPoint), FindNearestNode(endPoint), userGraph);
  }

  /// Among equally near nodes the last one wins.
  virtual PathNode* FindNearestNode(const Point& point) {
    PathNode* nearest = nullptr;
    float best = std::numeric_limits<float>::max();
    for (PathNode& node : _nodes) {
      const float distance = node.Position.Distance(point);
      if (distance <= best) {
        best = distance;
        nearest = &node;
      }
    }
    return nearest;
  }

  std::vector<TNode> SearchInternal(PathNode* startNode, PathNode* endNode, const TGraph& userGraph) {
    if (startNode == nullptr || endNode == nullptr) {
      return {};
    }
    if (startNode == endNode) {
      return {startNode->UserNode};
    }
    ++_search;
    _openSet.Clear();
    startNode->Previours = nullptr;
    startNode->G = 0;
    startNode->F = startNode->H = Heuristic(*startNode, *endNode);
    _openSet.Push(startNode);
    while (_openSet.Count() != 0) {
      PathNode* x = _openSet.Pop();
      if (x == endNode) {
        return ReconstructPath(endNode);
      }
      x->ClosedIn = _search;
      for (PathNode* y : x->Neighbours) {
        if (y == nullptr || y->ClosedIn == _search || !y->IsWalkable(userGraph)) {
          continue;
        }
        const double tentative = x->G + static_cast<double>(NeighborDistance(*x, *y));
        const bool isOpen = _openSet.Contains(y);
        if (isOpen && y->G <= tentative) {
          continue;
        }
        y->Previours = x;
        y->G = tentative;
        y->H = Heuristic(*y, *endNode);
        y->F = y->G + y->H;
        if (isOpen) {
          _openSet.Update(y);
        } else {
          _openSet.Push(y);
        }
      }
    }
    return {};
  }

 protected:
  virtual void GeneratePathNode() {}
  virtual double Heuristic(const PathNode& inStart, const PathNode& inEnd) const {
    return static_cast<double>(Point::CalcDistance(inStart.Position, inEnd.Position));
  }
  virtual float NeighborDistance(const PathNode& from, const PathNode& to) const {
    return from.Position.Distance(to.Position);
  }

  static std::vector<TNode> ReconstructPath(const PathNode* currentNode) {
    std::vector<TNode> result;
    for (; currentNode != nullptr; currentNode = currentNode->Previours) {
      result.push_back(currentNode->UserNode);
    }
    std::reverse(result.begin(), result.end());
    return result;
  }

  TGraph _graph;
  std::deque<PathNode> _nodes;  // a deque, because neighbours point to each other

 private:
  struct Comparer {
    int operator()(const PathNode& x, const PathNode& y) const { return x.F < y.F ? -1 : x.F > y.F ? 1 : 0; }
  };

  uint32_t _search = 0;
  PriorityQueue<PathNode, Comparer> _openSet;
};
