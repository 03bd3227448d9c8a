// WayPoint and WayLine: the places of a network of paths, and what joins two of them.
#pragma once

#include <string>
#include <vector>

#include "engine/math/vector.h"
#include "engine/scene/component.h"
#include "util/pathfinding/point.h"

class WayLine;
class WayPointGraph;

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
