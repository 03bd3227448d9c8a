// Keeps points and their lines in step.
#include "util/pathfinding/way_point.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "engine/scene/transform.h"
#include "framework/core/n_logger.h"
#include "util/pathfinding/way_point_graph.h"

// Links way points and lines in both directions: a point lists its lines, and a line knows its two
// ends. Points leave creating, adding and deleting lines to their graph. A line's OnAdd enters it
// in the lists of both ends, and its OnDelete takes it out again.
REGISTER_COMPONENT(WayPoint);
REGISTER_COMPONENT(WayLine);

void WayPoint::Describe(engine::ComponentDescription<WayPoint>& type) {
  type.Field("tag", &WayPoint::tag);
  type.Field("weight", &WayPoint::weight);
  type.Field("isWalkable", &WayPoint::isWalkable);
  type.Field("lines", &WayPoint::lines);
  type.Field("graph", &WayPoint::graph);
}

WayLine* WayPoint::AddNeighbour(WayPoint* point) {
  if (point == nullptr) {
    return nullptr;
  }
  if (!graph) {
    NLogger::Error("Can't Add Neighbour to this waypoint.Becase this is no parent graph.");
    return nullptr;
  }
  // Asking twice gives back the existing line instead of a second one between the same points.
  if (WayLine* line = GetLineWith(point)) {
    return line;
  }
  WayLine& line = graph->CreateLine();
  // Both ends must be set before the line is added, because WayLine::OnAdd uses them without a
  // check.
  line.p1 = this;
  line.p2 = point;
  return graph->AddLine(&line);
}

void WayPoint::RemoveNeighbour(WayPoint* point) {
  if (point != nullptr && graph) {
    graph->DeleteLine(GetLineWith(point));
  }
}

WayLine* WayPoint::GetLineWith(const WayPoint* point) const {
  // Searches from the back, so the line added last wins; a null point ends the loop at once.
  for (auto line = lines.rbegin(); point != nullptr && line != lines.rend(); ++line) {
    if (*line && (*line)->Contains(this) && (*line)->Contains(point)) {
      return line->Get();
    }
  }
  return nullptr;
}

void WayPoint::AddLineRef(WayLine* line) {
  if (line != nullptr) {
    lines.push_back(line);
  }
}

void WayPoint::RemoveLineRef(WayLine* line) {
  std::erase(lines, line);
}

void WayPoint::UpdateInfo() {
  std::erase_if(lines, [](const Ref<WayLine>& line) { return !line; });
}

void WayPoint::OnDelete() {
  // The list is emptied before the loop: WayLine::OnDelete erases from it through RemoveLineRef,
  // which would disturb a loop running over it.
  const std::vector<Ref<WayLine>> own = std::exchange(lines, {});
  for (auto line = own.rbegin(); graph && line != own.rend(); ++line) {
    graph->DeleteLine(line->Get());
  }
  graph = nullptr;
}

Point WayPoint::PositionPoint() const {
  const engine::Vector3 position = Place().Position();
  return {position.x, position.y, position.z};
}

float WayPoint::GetDistance(const engine::Vector3& pos) const {
  return glm::distance(Place().Position(), pos);
}

float WayPoint::GetDistance(const WayPoint* point) const {
  // A null point gives 0, the same as a point in the same place.
  return point != nullptr ? GetDistance(point->Place().Position()) : 0;
}

void WayLine::Describe(engine::ComponentDescription<WayLine>& type) {
  type.Field("p1", &WayLine::p1);
  type.Field("p2", &WayLine::p2);
  type.Field("graph", &WayLine::graph);
}

WayLine& WayLine::Create() {
  return engine::SceneObject::Create("_line").Add<WayLine>();
}

void WayLine::OnAdd(WayPointGraph* owner) {
  graph = owner;
  p1->AddLineRef(this);
  p2->AddLineRef(this);
}

void WayLine::OnDelete() {
  // The ends are told first, as the references cleared below are the line's way to reach them.
  for (const Ref<WayPoint>& end : {p1, p2}) {
    if (end) {
      end->RemoveLineRef(this);
    }
  }
  p1 = p2 = nullptr;
  graph = nullptr;
}

bool WayLine::UpdateInfo() {
  if (!p1 || !p2) {
    Length = 0;
    return false;
  }
  // The link must hold both ways: the graph lists the point, and the point lists this line. It
  // uses `graph` unchecked, so the null test has to stay first in the condition below.
  const auto isKnown = [this](const Ref<WayPoint>& end) {
    return std::count(graph->points.begin(), graph->points.end(), end) > 0 &&
           std::count(end->lines.begin(), end->lines.end(), this) > 0;
  };
  if (!graph || !isKnown(p1) || !isKnown(p2)) {
    return false;
  }
  Length = p1->GetDistance(p2.Get());
  return true;
}
