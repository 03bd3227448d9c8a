// Networks of paths in the scene: graphs of way points, joined by lines, along which figures walk.
//
//   std::vector<engine::Vector3> path = GraphManager::SearchWithTag("CityWayPoint", from, to);
#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/math/vector.h"
#include "engine/scene/component.h"
#include "util/pathfinding/simple_astar.h"

class WayLine;
class WayPoint;
class WayPointGraph;

/// A graph that can be found by its tag while it is enabled.
class Graph : public engine::Component {
 public:
  std::string tag;

  virtual void GenerateAStar() {}
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ComponentDescription<Graph>& type);
};

class WayPoint : public engine::Component {
 public:
  std::string tag;
  float weight = 0;  // what a step to this point costs beside its length
  bool isWalkable = true;
  std::vector<Ref<WayLine>> lines;
  Ref<WayPointGraph> graph;

  /// Joins two points of a graph; a line that is there already is returned.
  WayLine* AddNeighbour(WayPoint* point);
  void RemoveNeighbour(WayPoint* point);
  WayLine* GetLineWith(const WayPoint* point) const;
  bool HasNeighbour(const WayPoint* point) const { return GetLineWith(point) != nullptr; }
  void AddLineRef(WayLine* line);
  void RemoveLineRef(WayLine* line);
  void UpdateInfo();
  void OnAdd(WayPointGraph* owner) { graph = owner; }
  void OnDelete();

  Point PositionPoint() const;
  float GetDistance(const engine::Vector3& pos) const;
  float GetDistance(const WayPoint* point) const;
  /// What the search asks; it takes every point, whatever the point's own switch says.
  bool IsWalkable(const Ref<WayPointGraph>&) const { return true; }

  static void Describe(engine::ComponentDescription<WayPoint>& type);
};

class WayLine : public engine::Component {
 public:
  Ref<WayPoint> p1;
  Ref<WayPoint> p2;
  Ref<WayPointGraph> graph;
  float Length = 0;  // known after UpdateInfo

  static WayLine& Create();
  bool Contains(const WayPoint* point) const { return p1 == point || p2 == point; }
  WayPoint* GetNeighbour(const WayPoint* point) const { return p1 == point ? p2.Get() : p1.Get(); }
  void OnAdd(WayPointGraph* owner);
  void OnDelete();
  /// Works out the length. False for a line that its graph and its ends don't all know.
  bool UpdateInfo();

  static void Describe(engine::ComponentDescription<WayLine>& type);
};

class WayPointAstar : public SimpleAStar<Ref<WayPoint>, Ref<WayPointGraph>> {
 public:
  explicit WayPointAstar(Ref<WayPointGraph> graph) : SimpleAStar(graph) { GeneratePathNode(); }
  PathNode* GetNodeFromTNode(const WayPoint* wayPoint) const;

 protected:
  /// Takes the points as they stand now; later changes need a new search.
  void GeneratePathNode() override;
  float NeighborDistance(const PathNode& from, const PathNode& to) const override;

 private:
  std::map<const WayPoint*, PathNode*> _point2Node;
};

class WayPointGraph : public Graph {
 public:
  std::vector<Ref<WayPoint>> points;
  std::vector<Ref<WayLine>> lines;

  static WayPointGraph& Create();
  WayPoint& CreatePoint(const engine::Vector3& pos);
  WayPoint& AddPoint(const engine::Vector3& pos = engine::Vector3(0));
  /// A new point at the place of another one, joined to it.
  WayPoint* AddPointWith(WayPoint* point);
  WayLine& CreateLine();
  WayLine* AddLine(WayLine* line);
  void ConnectPoints(WayPoint* p1, WayPoint* p2);
  void DisconnectPoints(WayPoint* p1, WayPoint* p2);
  void DeletePoint(WayPoint* point);
  void DeleteLine(WayLine* line);

  /// Among equally near points the last one.
  WayPoint* FindNearestWayPoint(const engine::Vector3& pos) const;
  /// The places of the points with exactly one line.
  std::vector<engine::Vector3> FindEndPoints() const;
  /// Takes up points and lines below the graph's object, and drops what is gone or broken.
  bool UpdateGraphInfo();
  bool FixGraph() { return UpdateGraphInfo(); }

  void GenerateAStar() override;
  WayPointAstar& AStar();
  /// The points on the way from one point to another; empty without a way.
  std::vector<Ref<WayPoint>> Search(const WayPoint* startPoint, const WayPoint* endPoint);

  static void Describe(engine::ComponentDescription<WayPointGraph>& type);

 private:
  std::shared_ptr<WayPointAstar> _aStar;
};

/// The enabled graphs by their tags.
namespace GraphManager {

bool RegisterGraph(Graph* graph);
bool UnregisterGraph(Graph* graph);
/// Null, with an error, for an unknown tag.
Graph* FindGraphWithTag(const std::string& tag);

/// From one place over the way points between them to another; straight on when they aren't connected. Empty only
/// without a graph.
std::vector<engine::Vector3> Search(WayPointGraph* graph, const engine::Vector3& startPos,
                                    const engine::Vector3& endPos);
std::vector<engine::Vector3> SearchWithTag(const std::string& tag, const engine::Vector3& startPos,
                                           const engine::Vector3& endPos);

}  // namespace GraphManager

/// Walks its object along a path at constant speed.
class WayPointFinder : public engine::Component {
 public:
  float speed = 3;
  Ref<WayPointGraph> graph;

  const std::vector<engine::Vector3>& Search(const engine::Vector3& start, const engine::Vector3& end);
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
