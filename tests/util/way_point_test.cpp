// Networks of paths in the scene.
#include <gmock/gmock.h>

#include <glm/geometric.hpp>

#include "engine/frame.h"
#include "engine/scene/transform.h"
#include "support/log_capture.h"
#include "support/scene_test.h"
#include "util/pathfinding/way_point_finder.h"

namespace {

using engine::Vector3;
using testing::ElementsAre;

// Searches, repairs and walks a network of four points that lie in a diamond. The points start
// without lines, and Connect adds the four of the drawing for the tests that need them. Graphs can
// be searched directly or found through GraphManager by their tag or their nearest point, which
// works only once they are registered.
class WayPointTest : public SceneTest {
 protected:
  //     b
  //   /   \      all four lines are equally long
  //  a     d
  //   \   /
  //     c
  WayPointGraph& graph = WayPointGraph::Create();
  WayPoint& a = graph.AddPoint({0, 0, 0});
  WayPoint& b = graph.AddPoint({10, 10, 0});
  WayPoint& c = graph.AddPoint({10, -10, 0});
  WayPoint& d = graph.AddPoint({20, 0, 0});

  void Connect() {
    for (WayPoint* middle : {&b, &c}) {
      graph.ConnectPoints(&a, middle);
      graph.ConnectPoints(middle, &d);
    }
  }
};

TEST_F(WayPointTest, TheSearchAvoidsHeavyPoints) {
  Connect();
  // Both ways are equally long, so the weight alone decides for c.
  b.weight = 100;
  // The route starts and ends at the places asked for, with the points of the graph between them.
  EXPECT_THAT(GraphManager::Search(&graph, {0, 1, 0}, {20, 1, 0}),
              ElementsAre(Vector3(0, 1, 0), Vector3(0, 0, 0), Vector3(10, -10, 0), Vector3(20, 0, 0),
                          Vector3(20, 1, 0)));
  EXPECT_EQ(GraphManager::Search(&graph, {0, 1, 0}, {0, 2, 0}).size(), 3) << "both ends next to one point";
  graph.DeletePoint(&b);
  graph.DeletePoint(&c);
  // Brings the search up to date after the points have been deleted.
  graph.GenerateAStar();
  EXPECT_EQ(GraphManager::Search(&graph, {0, 0, 0}, {20, 0, 0}).size(), 2) << "not connected: straight on";
}

TEST_F(WayPointTest, LinesAreSharedAndKnownToBothEnds) {
  WayLine* line = a.AddNeighbour(&b);
  // Connecting from the other end gives the existing line, not a second one.
  EXPECT_EQ(b.AddNeighbour(&a), line);
  EXPECT_EQ(graph.lines.size(), 1);
  // Points with exactly one line; c and d have none and don't count.
  EXPECT_THAT(graph.FindEndPoints(), ElementsAre(Vector3(0, 0, 0), Vector3(10, 10, 0)));
  EXPECT_TRUE(line->UpdateInfo());
  EXPECT_NEAR(line->Length, 14.142, 0.001);
  graph.DeletePoint(&a);
  EXPECT_TRUE(b.lines.empty());
  EXPECT_TRUE(graph.lines.empty());
}

TEST_F(WayPointTest, RepairDropsWhatIsGone) {
  Connect();
  WayPoint& found = graph.CreatePoint({5, 5, 5});
  // Destroyed behind the graph's back, so the point and its two lines stay listed until the
  // update. Then 4 + 1 - 1 points and 4 - 2 lines are left.
  engine::DestroyNow(&b.Object());
  graph.UpdateGraphInfo();
  EXPECT_EQ(graph.points.size(), 4);
  EXPECT_EQ(graph.points.back(), &found);
  EXPECT_EQ(graph.lines.size(), 2);
  EXPECT_EQ(a.lines.size(), 1);
}

TEST_F(WayPointTest, AGraphIsFoundByItsTagWhileItIsEnabled) {
  // Switched off while the tag is set, because enabling registers the graph under the tag it has
  // then.
  graph.SetEnabled(false);
  graph.tag = "city";
  graph.SetEnabled(true);
  EXPECT_EQ(GraphManager::FindGraphWithTag("city"), &graph);
  WayPointGraph& second = WayPointGraph::Create();
  second.tag = "city";
  // The tag is taken, so the second graph is refused and can't stand in once the first is
  // inactive.
  EXPECT_FALSE(GraphManager::RegisterGraph(&second));
  graph.Object().SetActive(false);
  const LogCapture log;
  EXPECT_TRUE(GraphManager::SearchWithTag("city", {}, {}).empty());
  EXPECT_EQ(log.Count("Can't find graph with tag:city"), 1);
}

TEST_F(WayPointTest, TheNearestGraphIsTheOneWithTheNearestPoint) {
  // The fixture's graph has points but isn't registered yet.
  EXPECT_EQ(GraphManager::FindNearestGraph({0, 0, 0}), nullptr);
  WayPointGraph& far = WayPointGraph::Create();
  far.AddPoint({100, 0, 0});
  graph.tag = "near";
  far.tag = "far";
  GraphManager::RegisterGraph(&graph);
  GraphManager::RegisterGraph(&far);
  // From 59 it is 39 to the point at 20 and 41 to the one at 100; from 61 it is the other way
  // round.
  EXPECT_EQ(GraphManager::FindNearestGraph({59, 0, 0}), &graph);
  EXPECT_THAT(GraphManager::SearchWithNearest({61, 0, 0}, {0, 0, 0}),
              ElementsAre(Vector3(61, 0, 0), Vector3(100, 0, 0), Vector3(0, 0, 0)));
}

TEST_F(WayPointTest, AWalkerGoesThroughAllPoints) {
  Connect();
  auto& walker = engine::SceneObject::Create("walker").Add<WayPointFinder>();
  walker.graph = &graph;
  walker.speed = 30;
  // Both ends lie on points, which aren't listed twice.
  EXPECT_EQ(walker.Search({0, 0, 0}, {20, 0, 0}).size(), 3);
  walker.StartWalk();
  // The way is about 28.3 long, less than a second at speed 30; 60 steps keep a stuck walker from
  // hanging the test.
  for (int i = 0; i < 60 && walker.InWalking(); ++i) {
    engine::Step(0.05f);
  }
  EXPECT_FALSE(walker.InWalking());
  // 1.5 is what the walker covers in one step: 30 * 0.05.
  EXPECT_LT(glm::distance(walker.Place().Position(), Vector3(20, 0, 0)), 1.5f);
}

}  // namespace
