// GraphManager: the enabled networks of paths, by their tags.
//
//   std::vector<engine::Vector3> path = GraphManager::SearchWithTag("CityWayPoint", from, to);
#pragma once

#include <string>
#include <vector>

#include "engine/math/vector.h"

class Graph;
class WayPointGraph;

namespace GraphManager {

bool RegisterGraph(Graph* graph);
bool UnregisterGraph(Graph* graph);
/// Null, with an error, for an unknown tag.
Graph* FindGraphWithTag(const std::string& tag);

/// From one place over the way points between them to another; straight on when they aren't connected. Empty
/// only without a graph.
std::vector<engine::Vector3> Search(WayPointGraph* graph, const engine::Vector3& startPos,
                                    const engine::Vector3& endPos);
std::vector<engine::Vector3> SearchWithTag(const std::string& tag, const engine::Vector3& startPos,
                                           const engine::Vector3& endPos);

/// The graph with the way point that is nearest to a place; null when no graph has any.
WayPointGraph* FindNearestGraph(const engine::Vector3& pos);
std::vector<engine::Vector3> SearchWithNearest(const engine::Vector3& startPos,
                                               const engine::Vector3& endPos);

}  // namespace GraphManager
