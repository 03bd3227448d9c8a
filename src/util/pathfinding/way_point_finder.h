// WayPointFinder: searches a path for its object and walks it at constant speed.
#pragma once

#include <vector>

#include "util/pathfinding/way_point_graph.h"

class GraphFinder : public engine::Component {
 public:
  /// The places on the way; empty when there is none.
  virtual std::vector<engine::Vector3> Search(const engine::Vector3& start, const engine::Vector3& end) = 0;
};

class WayPointFinder : public GraphFinder {
 public:
  float speed = 3;
  Ref<WayPointGraph> graph;

  std::vector<engine::Vector3> Search(const engine::Vector3& start, const engine::Vector3& end) override;
  void StartWalk();
  void StopWalk();
  bool InWalking() const { return inWalking; }

  void OnFrame() override;
  static void Describe(engine::ComponentDescription<WayPointFinder>& type);

 private:
  void MoveToNext();

  std::vector<engine::Vector3> _path;
  bool inWalking = false;
  int currentIndex = -1;
  engine::Vector3 curPos{0};
  engine::Vector3 curDir{0};
  float curTime = 0;
};
