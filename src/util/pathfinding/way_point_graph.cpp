// Building, repairing and searching networks of paths.
#include "util/pathfinding/way_point_graph.h"

#include <glm/geometric.hpp>

#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"
#include "engine/time.h"
#include "framework/core/n_logger.h"

REGISTER_COMPONENT(Graph);
REGISTER_COMPONENT(WayPoint);
REGISTER_COMPONENT(WayLine);
REGISTER_COMPONENT(WayPointGraph);
REGISTER_COMPONENT(WayPointFinder);

namespace {

constexpr const char* DefaultGraphName = "_graph";
constexpr const char* DefaultWaypointName = "_waypoint";

template <class T>
bool Holds(const std::vector<Ref<T>>& list, const T* item) {
  return std::any_of(list.begin(), list.end(), [item](const Ref<T>& entry) { return entry == item; });
}

template <class T>
void Remove(std::vector<Ref<T>>& list, const T* item) {
  const auto found = std::find_if(list.begin(), list.end(), [item](const Ref<T>& entry) { return entry == item; });
  if (found != list.end()) {
    list.erase(found);
  }
}

Point ToPoint(const engine::Vector3& position) { return {position.x, position.y, position.z}; }

}  // namespace

void Graph::Describe(engine::ComponentDescription<Graph>& type) { type.Field("tag", &Graph::tag); }
void Graph::OnEnable() { GraphManager::RegisterGraph(this); }
void Graph::OnDisable() { GraphManager::UnregisterGraph(this); }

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
  if (WayLine* line = GetLineWith(point)) {
    return line;
  }
  WayLine& line = graph->CreateLine();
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

void WayPoint::RemoveLineRef(WayLine* line) { Remove(lines, line); }

void WayPoint::UpdateInfo() {
  std::erase_if(lines, [](const Ref<WayLine>& line) { return !line; });
}

void WayPoint::OnDelete() {
  const std::vector<Ref<WayLine>> own = std::exchange(lines, {});
  for (auto line = own.rbegin(); graph && line != own.rend(); ++line) {
    graph->DeleteLine(line->Get());
  }
  lines.clear();
  graph = nullptr;
}

Point WayPoint::PositionPoint() const { return ToPoint(Place().Position()); }

float WayPoint::GetDistance(const engine::Vector3& pos) const { return glm::distance(Place().Position(), pos); }

float WayPoint::GetDistance(const WayPoint* point) const {
  return point != nullptr ? GetDistance(point->Place().Position()) : 0;
}

void WayLine::Describe(engine::ComponentDescription<WayLine>& type) {
  type.Field("p1", &WayLine::p1);
  type.Field("p2", &WayLine::p2);
  type.Field("graph", &WayLine::graph);
}

WayLine& WayLine::Create() { return engine::SceneObject::Create("_line").Add<WayLine>(); }

void WayLine::OnAdd(WayPointGraph* owner) {
  graph = owner;
  p1->AddLineRef(this);
  p2->AddLineRef(this);
}

void WayLine::OnDelete() {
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
  if (!graph || !Holds(graph->points, p1.Get()) || !Holds(graph->points, p2.Get()) || !Holds(p1->lines, this) ||
      !Holds(p2->lines, this)) {
    return false;
  }
  Length = p1->GetDistance(p2.Get());
  return true;
}

void WayPointAstar::GeneratePathNode() {
  _nodes.clear();
  _point2Node.clear();
  if (!_graph) {
    return;
  }
  for (const Ref<WayPoint>& point : _graph->points) {
    if (point) {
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

float WayPointAstar::NeighborDistance(const PathNode& from, const PathNode& to) const {
  return from.Position.Distance(to.Position) + to.UserNode->weight;
}

void WayPointGraph::Describe(engine::ComponentDescription<WayPointGraph>& type) {
  type.Base<Graph>();
  type.Field("points", &WayPointGraph::points);
  type.Field("lines", &WayPointGraph::lines);
}

WayPointGraph& WayPointGraph::Create() {
  return engine::SceneObject::Create(DefaultGraphName).Add<WayPointGraph>();
}

WayPoint& WayPointGraph::CreatePoint(const engine::Vector3& pos) {
  engine::SceneObject& object = engine::SceneObject::Create(DefaultWaypointName);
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

void WayPointGraph::DeletePoint(WayPoint* point) {
  if (point != nullptr) {
    point->OnDelete();
    Remove(points, point);
    engine::Destroy(&point->Object());
  }
}

void WayPointGraph::DeleteLine(WayLine* line) {
  if (line != nullptr) {
    line->OnDelete();
    Remove(lines, line);
    engine::Destroy(&line->Object());
  }
}

WayPoint* WayPointGraph::FindNearestWayPoint(const engine::Vector3& pos) const {
  WayPoint* nearest = nullptr;
  float best = std::numeric_limits<float>::max();
  for (const Ref<WayPoint>& point : points) {
    const float distance = point ? point->GetDistance(pos) : std::numeric_limits<float>::infinity();
    if (distance <= best) {
      best = distance;
      nearest = point.Get();
    }
  }
  return nearest;
}

std::vector<engine::Vector3> WayPointGraph::FindEndPoints() const {
  std::vector<engine::Vector3> ends;
  for (const Ref<WayPoint>& point : points) {
    if (point && point->lines.size() == 1) {
      ends.push_back(point->Place().Position());
    }
  }
  return ends;
}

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
    const std::vector<Ref<WayLine>> own = point->lines;
    for (auto line = own.rbegin(); line != own.rend(); ++line) {
      if (!Holds(lines, line->Get())) {
        DeleteLine(line->Get());
      }
    }
  }
  std::erase_if(lines, [](const Ref<WayLine>& line) { return !line; });
  const std::vector<Ref<WayLine>> all = lines;
  for (auto line = all.rbegin(); line != all.rend(); ++line) {
    if (!(*line)->UpdateInfo()) {
      DeleteLine(line->Get());
    }
  }
  return true;
}

void WayPointGraph::GenerateAStar() { _aStar = std::make_shared<WayPointAstar>(this); }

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

namespace GraphManager {

namespace {

std::map<std::string, Ref<Graph>>& GraphDict() {
  static std::map<std::string, Ref<Graph>> graphs;
  return graphs;
}

}  // namespace

bool RegisterGraph(Graph* graph) {
  return graph != nullptr && !graph->tag.empty() && GraphDict().emplace(graph->tag, graph).second;
}

bool UnregisterGraph(Graph* graph) { return graph != nullptr && GraphDict().erase(graph->tag) > 0; }

Graph* FindGraphWithTag(const std::string& tag) {
  const auto found = GraphDict().find(tag);
  if (found == GraphDict().end()) {
    NLogger::Error("Can't find graph with tag:{0}", tag);
    return nullptr;
  }
  return found->second.Get();
}

std::vector<engine::Vector3> Search(WayPointGraph* graph, const engine::Vector3& startPos,
                                    const engine::Vector3& endPos) {
  if (graph == nullptr) {
    return {};
  }
  std::vector<engine::Vector3> path{startPos};
  for (const Ref<WayPoint>& point :
       graph->Search(graph->FindNearestWayPoint(startPos), graph->FindNearestWayPoint(endPos))) {
    path.push_back(point->Place().Position());
  }
  path.push_back(endPos);
  return path;
}

std::vector<engine::Vector3> SearchWithTag(const std::string& tag, const engine::Vector3& startPos,
                                           const engine::Vector3& endPos) {
  return Search(dynamic_cast<WayPointGraph*>(FindGraphWithTag(tag)), startPos, endPos);
}

}  // namespace GraphManager

void WayPointFinder::Describe(engine::ComponentDescription<WayPointFinder>& type) {
  type.Field("speed", &WayPointFinder::speed);
  type.Field("graph", &WayPointFinder::graph);
}

const std::vector<engine::Vector3>& WayPointFinder::Search(const engine::Vector3& start, const engine::Vector3& end) {
  _path.clear();
  if (graph) {
    for (const Ref<WayPoint>& point : graph->Search(graph->FindNearestWayPoint(start), graph->FindNearestWayPoint(end))) {
      _path.push_back(point->Place().Position());
    }
  }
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
  curDir = length > 0 ? way / length : engine::Vector3(0);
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
