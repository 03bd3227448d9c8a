// Finds graphs, and ways over them.
#include "util/pathfinding/graph_manager.h"

#include <limits>
#include <map>

#include "framework/core/n_logger.h"
#include "util/pathfinding/way_point_graph.h"

namespace GraphManager {

namespace {

// Keeps the registered graphs in one map by tag; path requests pick a graph by tag or by distance
// and end in Search. The map is a local static, so it exists at the first call, even if that comes
// during static initialization elsewhere.
std::map<std::string, Ref<Graph>>& GraphDict() {
  static std::map<std::string, Ref<Graph>> graphs;
  return graphs;
}

}  // namespace

bool RegisterGraph(Graph* graph) {
  // An existing entry stays: a second graph with a taken tag is refused with false.
  return graph != nullptr && !graph->tag.empty() && GraphDict().emplace(graph->tag, graph).second;
}

bool UnregisterGraph(Graph* graph) {
  return graph != nullptr && GraphDict().erase(graph->tag) > 0;
}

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
  std::vector<engine::Vector3> path = graph->PathBetween(startPos, endPos);
  // The way points get both exact places around them, so two way points give a path of four.
  path.insert(path.begin(), startPos);
  path.push_back(endPos);
  return path;
}

std::vector<engine::Vector3> SearchWithTag(const std::string& tag, const engine::Vector3& startPos,
                                           const engine::Vector3& endPos) {
  // A graph of another type becomes null here, just as an unknown tag does, and gives an empty
  // path.
  return Search(dynamic_cast<WayPointGraph*>(FindGraphWithTag(tag)), startPos, endPos);
}

WayPointGraph* FindNearestGraph(const engine::Vector3& pos) {
  WayPointGraph* nearest = nullptr;
  float best = std::numeric_limits<float>::max();
  for (const auto& [tag, entry] : GraphDict()) {
    auto* graph = dynamic_cast<WayPointGraph*>(entry.Get());
    const WayPoint* point = graph != nullptr ? graph->FindNearestWayPoint(pos) : nullptr;
    // Strictly less, so among equally near graphs the first in tag order wins.
    if (point != nullptr && point->GetDistance(pos) < best) {
      best = point->GetDistance(pos);
      nearest = graph;
    }
  }
  return nearest;
}

std::vector<engine::Vector3> SearchWithNearest(const engine::Vector3& startPos,
                                               const engine::Vector3& endPos) {
  // Only the start decides; the end may lie nearer to another graph.
  return Search(FindNearestGraph(startPos), startPos, endPos);
}

}  // namespace GraphManager
