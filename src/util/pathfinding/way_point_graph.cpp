// Building, repairing and searching networks of paths.
#include "util/pathfinding/way_point_graph.h"

#include <algorithm>

#include "engine/scene/transform.h"
#include "framework/core/n_logger.h"

// Keeps a network of points and lines in step with the scene and finds ways through it. Points and
// lines refer to each other and to the graph, so adding and deleting go through the graph, which
// tells them and updates its own lists. Searches run on nodes copied from the points when the
// search object is built. AStar builds that object on first use and then keeps it, so
// GenerateAStar has to be called after the network changes.
REGISTER_COMPONENT(Graph);
REGISTER_COMPONENT(WayPointGraph);

namespace {

template <class T>
bool Holds(const std::vector<Ref<T>>& list, const T* item) {
  return std::find(list.begin(), list.end(), item) != list.end();
}

}  // namespace

void Graph::Describe(engine::ComponentDescription<Graph>& type) {
  type.Field("tag", &Graph::tag);
}
void Graph::OnEnable() {
  GraphManager::RegisterGraph(this);
}
void Graph::OnDisable() {
  GraphManager::UnregisterGraph(this);
}

// Works in two passes, because a line may lead to a point that stands later in the list and has no
// node during the first pass.
void WayPointAstar::GeneratePathNode() {
  _nodes.clear();
  _point2Node.clear();
  if (!_graph) {
    return;
  }
  for (const Ref<WayPoint>& point : _graph->points) {
    if (point) {
      // The map keeps addresses of elements of _nodes, so these must stay where they are while
      // further nodes are appended.
      _point2Node[point.Get()] = &_nodes.emplace_back(point->PositionPoint(), point);
    }
  }
  for (PathNode& node : _nodes) {
    for (const Ref<WayLine>& line : node.UserNode->lines) {
      const WayPoint* neighbour = line ? line->GetNeighbour(node.UserNode.Get()) : nullptr;
      if (neighbour == nullptr) {
        NLogger::Error("[SimplePath]The neighbour node is null.");
      } else if (PathNode* other = GetNodeFromTNode(neighbour)) {
        node.Neighbours.push_back(other);
      } else {
        NLogger::Error("[SimplePath]The neighbour node is not valid.");
      }
    }
  }
}

WayPointAstar::PathNode* WayPointAstar::GetNodeFromTNode(const WayPoint* wayPoint) const {
  const auto found = _point2Node.find(wayPoint);
  return found == _point2Node.end() ? nullptr : found->second;
}

// The weight counts on entering a point, so a step can cost more one way than back. With 5 units
// between weights 0 and 3, going to the heavier point costs 8 and returning costs 5.
float WayPointAstar::NeighborDistance(const PathNode& from, const PathNode& to) const {
  return from.Position.Distance(to.Position) + to.UserNode->weight;
}

void WayPointGraph::Describe(engine::ComponentDescription<WayPointGraph>& type) {
  type.Base<Graph>();
  type.Field("wayPointSize", &WayPointGraph::wayPointSize);
  type.Field("points", &WayPointGraph::points);
  type.Field("lines", &WayPointGraph::lines);
}

WayPointGraph& WayPointGraph::Create() {
  return engine::SceneObject::Create(SimplePathConfig::DefaultGraphName).Add<WayPointGraph>();
}

// The new point isn't in the list yet: AddPoint enters it, or UpdateGraphInfo finds it among the
// children.
WayPoint& WayPointGraph::CreatePoint(const engine::Vector3& pos) {
  engine::SceneObject& object = engine::SceneObject::Create(SimplePathConfig::DefaultWaypointName);
  object.Place().SetParent(&Place());
  object.Place().SetPosition(pos);
  return object.Add<WayPoint>();
}

WayPoint& WayPointGraph::AddPoint(const engine::Vector3& pos) {
  WayPoint& point = CreatePoint(pos);
  point.OnAdd(this);
  points.push_back(&point);
  return point;
}

WayPoint* WayPointGraph::AddPointWith(WayPoint* point) {
  if (point == nullptr) {
    return nullptr;
  }
  WayPoint& added = AddPoint(point->Place().Position());
  ConnectPoints(point, &added);
  return &added;
}

WayLine& WayPointGraph::CreateLine() {
  WayLine& line = WayLine::Create();
  line.Place().SetParent(&Place(), false);
  line.Place().SetLocalPosition(engine::Vector3(0));
  return line;
}

WayLine* WayPointGraph::AddLine(WayLine* line) {
  if (line != nullptr) {
    line->OnAdd(this);
    lines.push_back(line);
  }
  return line;
}

void WayPointGraph::ConnectPoints(WayPoint* p1, WayPoint* p2) {
  if (p1 != nullptr && p2 != nullptr) {
    p1->AddNeighbour(p2);
  }
}

void WayPointGraph::DisconnectPoints(WayPoint* p1, WayPoint* p2) {
  if (p1 != nullptr && p2 != nullptr) {
    p1->RemoveNeighbour(p2);
  }
}

// The point is told first, while it is still listed and its object exists; the object goes last.
// DeleteLine keeps the same order.
void WayPointGraph::DeletePoint(WayPoint* point) {
  if (point != nullptr) {
    point->OnDelete();
    std::erase(points, point);
    engine::Destroy(&point->Object());
  }
}

void WayPointGraph::DeleteLine(WayLine* line) {
  if (line != nullptr) {
    line->OnDelete();
    std::erase(lines, line);
    engine::Destroy(&line->Object());
  }
}

WayPoint* WayPointGraph::FindNearestWayPoint(const engine::Vector3& pos) const {
  WayPoint* nearest = nullptr;
  float best = std::numeric_limits<float>::max();
  for (const Ref<WayPoint>& point : points) {
    // An empty reference counts as infinitely far, which is above the starting value of best and
    // so is never chosen. Without usable points the result is null, which Search answers with an
    // empty path.
    const float distance = point ? point->GetDistance(pos) : std::numeric_limits<float>::infinity();
    if (distance <= best) {
      best = distance;
      nearest = point.Get();
    }
  }
  return nearest;
}

WayPoint* WayPointGraph::FindPointWithTag(const std::string& pointTag) const {
  const auto found =
      std::ranges::find_if(points, [&](const auto& point) { return point && point->tag == pointTag; });
  return found != points.end() ? found->Get() : nullptr;
}

// A chain of three joined points yields the outer two. A point without lines isn't an end.
std::vector<engine::Vector3> WayPointGraph::FindEndPoints() const {
  std::vector<engine::Vector3> ends;
  for (const Ref<WayPoint>& point : points) {
    if (point && point->lines.size() == 1) {
      ends.push_back(point->Place().Position());
    }
  }
  return ends;
}

// Repairs in a fixed order: take up direct children, drop empty references, refresh the points,
// then check the lines. Empty references must go before each loop that calls through them. The
// result is true even when something was removed.
bool WayPointGraph::UpdateGraphInfo() {
  for (const auto& child : Place().Children()) {
    if (auto* point = child->Get<WayPoint>()) {
      if (!Holds(points, point)) {
        points.push_back(point);
      }
    } else if (auto* line = child->Get<WayLine>(); line != nullptr && !Holds(lines, line)) {
      lines.push_back(line);
    }
  }
  std::erase_if(points, [](const Ref<WayPoint>& point) { return !point; });
  for (const Ref<WayPoint>& point : points) {
    point->UpdateInfo();
    // A copy, since DeleteLine may change the point's own list during the loop.
    const std::vector<Ref<WayLine>> own = point->lines;
    for (auto line = own.rbegin(); line != own.rend(); ++line) {
      if (!Holds(lines, line->Get())) {
        DeleteLine(line->Get());
      }
    }
  }
  std::erase_if(lines, [](const Ref<WayLine>& line) { return !line; });
  // Copied for the same reason: DeleteLine erases from lines.
  const std::vector<Ref<WayLine>> all = lines;
  for (auto line = all.rbegin(); line != all.rend(); ++line) {
    if (!(*line)->UpdateInfo()) {
      DeleteLine(line->Get());
    }
  }
  return true;
}

// Replaces the former search object, whose nodes still show the points as they were when it was
// built.
void WayPointGraph::GenerateAStar() {
  _aStar = std::make_shared<WayPointAstar>(this);
}

WayPointAstar& WayPointGraph::AStar() {
  if (!_aStar) {
    GenerateAStar();
  }
  return *_aStar;
}

std::vector<Ref<WayPoint>> WayPointGraph::Search(const WayPoint* startPoint, const WayPoint* endPoint) {
  if (startPoint == nullptr || endPoint == nullptr) {
    return {};
  }
  return AStar().Search(startPoint->PositionPoint(), endPoint->PositionPoint(), this);
}

// The path holds places of way points only; start and end themselves aren't added. A walker thus
// goes to the nearest point first and stops at the point nearest to the end.
std::vector<engine::Vector3> WayPointGraph::PathBetween(const engine::Vector3& start,
                                                        const engine::Vector3& end) {
  std::vector<engine::Vector3> path;
  for (const Ref<WayPoint>& point : Search(FindNearestWayPoint(start), FindNearestWayPoint(end))) {
    path.push_back(point->Place().Position());
  }
  return path;
}
