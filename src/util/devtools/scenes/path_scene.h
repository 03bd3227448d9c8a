// The development scene of path finding: a graph that can be seen, a search and a walk.
#pragma once

#include <string>
#include <vector>

#include "engine/render/line_renderer.h"
#include "util/pathfinding/way_point_finder.h"

/// Shows the graph on its object: lines in green, points in blue, and those without a line large and red.
class WayPointGraphView : public engine::Component {
 public:
  void OnBegin() override;
};

/// Searches a way to a target, shows it in red and walks it.
class TestCase1 : public engine::Component {
 public:
  std::string graphTag;
  Ref<WayPointFinder> finder;
  Ref<engine::Transform> target;

  void RunSearch();
  void RunWalk();
  const std::vector<engine::Vector3>& Result() const { return _result; }

  static void Describe(engine::ComponentDescription<TestCase1>& type);

 private:
  std::vector<engine::Vector3> _result;
  Ref<engine::LineRenderer> _shownResult;
};
