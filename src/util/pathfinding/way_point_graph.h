// WayPointGraph: a network of paths in the scene, made of way points and the lines between them.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "util/pathfinding/graph_manager.h"
#include "util/pathfinding/simple_astar.h"
#include "util/pathfinding/way_point.h"

namespace SimplePathConfig {
inline constexpr const char* DefaultGraphName = "_graph";
inline constexpr const char* DefaultWaypointName = "_waypoint";
}  // namespace SimplePathConfig

/// A graph that can be found by its tag while it is enabled.
class Graph : public engine::Component {
 public:
  std::string tag;

  virtual void GenerateAStar() {}
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ComponentDescription<Graph>& type);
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
  float wayPointSize = 2;  // radius of the marks that developers see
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
  WayPoint* FindPointWithTag(const std::string& pointTag) const;
  /// The places of the points with exactly one line.
  std::vector<engine::Vector3> FindEndPoints() const;
  /// Takes up points and lines below the graph's object, and drops what is gone or broken.
  bool UpdateGraphInfo();
  bool FixGraph() { return UpdateGraphInfo(); }

  void GenerateAStar() override;
  WayPointAstar& AStar();
  /// The points on the way from one point to another; empty without a way.
  std::vector<Ref<WayPoint>> Search(const WayPoint* startPoint, const WayPoint* endPoint);
  /// The places of the points on the way between those nearest to two places.
  std::vector<engine::Vector3> PathBetween(const engine::Vector3& start, const engine::Vector3& end);

  static void Describe(engine::ComponentDescription<WayPointGraph>& type);

 private:
  std::shared_ptr<WayPointAstar> _aStar;
};
