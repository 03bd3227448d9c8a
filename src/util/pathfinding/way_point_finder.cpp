// Walks a path leg by leg.
#include "util/pathfinding/way_point_finder.h"

#include <glm/geometric.hpp>

#include "engine/scene/transform.h"
#include "engine/time.h"
#include "framework/core/n_logger.h"

// Follows a path found by the graph, frame by frame. StartWalk makes the first place the first
// goal, OnFrame moves the object and MoveToNext changes goals until none is left. Search must
// therefore have stored a path of at least two places.
REGISTER_COMPONENT(WayPointFinder);

void WayPointFinder::Describe(engine::ComponentDescription<WayPointFinder>& type) {
  type.Field("speed", &WayPointFinder::speed);
  type.Field("graph", &WayPointFinder::graph);
}

std::vector<engine::Vector3> WayPointFinder::Search(const engine::Vector3& start,
                                                    const engine::Vector3& end) {
  if (!graph) {
    return {};
  }
  _path = graph->PathBetween(start, end);
  return _path;
}

void WayPointFinder::StartWalk() {
  NLogger::Log("----Start Walk----");
  if (_path.size() > 1) {
    currentIndex = -1;
    MoveToNext();
    inWalking = true;
  }
}

void WayPointFinder::StopWalk() {
  NLogger::Log("----Stop Walk----");
  currentIndex = -1;
  inWalking = false;
}

void WayPointFinder::MoveToNext() {
  if (currentIndex >= static_cast<int>(_path.size()) - 1) {
    StopWalk();
    return;
  }
  curPos = _path[static_cast<size_t>(++currentIndex)];
  const engine::Vector3 way = curPos - Place().Position();
  const float length = glm::length(way);
  // An object already standing on the goal gives length 0; dividing by it would spoil the
  // direction.
  curDir = length > 0 ? way / length : engine::Vector3(0);
  // Bounds the leg in time: 12 units at speed 3 take 4 seconds.
  curTime = length / speed;
}

void WayPointFinder::OnFrame() {
  if (!inWalking) {
    return;
  }
  const engine::Vector3 rest = curPos - Place().Position();
  if (currentIndex == -1) {
    StopWalk();
  } else if (glm::dot(rest, rest) < 2 || curTime < 0) {
    MoveToNext();
  } else {
    Place().SetPosition(Place().Position() + curDir * (speed * engine::Time::Delta()));
    curTime -= engine::Time::Delta();
  }
}
