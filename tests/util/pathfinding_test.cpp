// The priority queue and the generic path search.
#include <gmock/gmock.h>

#include "util/pathfinding/simple_astar.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Tries a priority queue of pointers, which notes each item's place in its Index, and a path
// search built on SimpleAStar. The items belong to the test and must outlive their time in the
// queue. For the search, Graph lists spots and the lines between them, SpotSearch turns these into
// nodes, and Way spells the result as the names of the spots passed, or as an empty text when
// there is no way.
struct Item : IIndexedObject {
  explicit Item(int key) : key(key) {}
  int key;
};
struct ByKey {
  // A negative result puts a first, so the smallest key leaves first. The difference must fit into
  // an int.
  int operator()(const Item& a, const Item& b) const { return a.key - b.key; }
};

TEST(PriorityQueue, GivesEqualItemsInTheOrderOfPushing) {
  Item five(5), three(3), otherThree(3);
  PriorityQueue<Item, ByKey> queue;
  EXPECT_EQ(queue.Peek(), nullptr);
  queue.Push(&five);
  // Push returns the place the item took: 3 goes ahead of 5, so it is 0.
  EXPECT_EQ(queue.Push(&three), 0);
  queue.Push(&otherThree);
  EXPECT_EQ(queue.Pop(), &three);
  // An item that has left the queue has the index -1.
  EXPECT_EQ(three.Index, -1);
  EXPECT_FALSE(queue.Contains(&three));
  EXPECT_EQ(queue.Pop(), &otherThree);
  EXPECT_EQ(queue.Pop(), &five);
  EXPECT_EQ(queue.Count(), 0);
}

TEST(PriorityQueue, UpdateMovesAnItemAmongItsNeighbours) {
  Item one(1), four(4), six(6);
  PriorityQueue<Item, ByKey> queue;
  for (Item* item : {&one, &four, &six}) {
    queue.Push(item);
  }
  // The key is changed first, and Update then moves the item to fit: with 2 it stands between 1
  // and 4.
  six.key = 2;
  queue.Update(&six);
  EXPECT_EQ(one.Index, 0);
  EXPECT_EQ(six.Index, 1);
  EXPECT_EQ(four.Index, 2);
}

struct Graph;
struct Spot {
  char name;
  Point position;
  bool isOpen = true;
  bool IsWalkable(const Graph*) const { return isOpen; }
};
struct Graph {
  std::vector<Spot> spots;
  std::vector<std::pair<int, int>> lines;
};

class SpotSearch : public SimpleAStar<const Spot*, const Graph*> {
 public:
  // The nodes are made here and not by the base constructor, from which a virtual call would not
  // reach this class's override.
  explicit SpotSearch(const Graph* graph) : SimpleAStar(graph) { GeneratePathNode(); }

  std::string Way(Point from, Point to) {
    std::string way;
    for (const Spot* spot : Search(from, to, _graph)) {
      way.push_back(spot->name);
    }
    return way;
  }

 protected:
  void GeneratePathNode() override {
    for (const Spot& spot : _graph->spots) {
      // Nodes point at the graph's own spots, so the graph must outlive the search and its list of
      // spots must not grow meanwhile.
      _nodes.emplace_back(spot.position, &spot);
    }
    // Lines are joined only once all nodes exist, because neighbours are kept as addresses inside
    // _nodes, which adding more nodes could invalidate. Each line is entered at both ends and can
    // be walked both ways.
    for (const auto& [a, b] : _graph->lines) {
      _nodes[a].Neighbours.push_back(&_nodes[b]);
      _nodes[b].Neighbours.push_back(&_nodes[a]);
    }
  }
};

TEST(SimpleAStar, FindsTheShortestWayAndGoesRoundWhatIsClosed) {
  //   B       the way from A to D over C is shorter than over B
  // A   D   E (alone)
  //   C
  Graph graph{{{'A', {0, 0, 0}}, {'B', {1, 9, 0}}, {'C', {1, -1, 0}}, {'D', {2, 0, 0}}, {'E', {9, 0, 0}}},
              {{0, 1}, {0, 2}, {1, 3}, {2, 3}}};
  SpotSearch search(&graph);
  EXPECT_EQ(search.Way({0, 0, 0}, {2, 0, 0}), "ACD");
  EXPECT_EQ(search.Way({2, 0, 0}, {0, 0, 0}), "DCA");
  // Both points are nearest to A, so the way is that one spot.
  EXPECT_EQ(search.Way({0, 0, 0}, {0.1f, 0, 0}), "A");
  EXPECT_EQ(search.Way({0, 0, 0}, {9, 0, 0}), "");
  // The search was built before C closed; it asks IsWalkable anew and goes over B.
  graph.spots[2].isOpen = false;
  EXPECT_EQ(search.Way({0, 0, 0}, {2, 0, 0}), "ABD");
}

TEST(SimpleAStar, KeepsTheFirstOfTwoEqualWaysAndTheLastOfTwoEqualSpots) {
  // Over B and over C the way is equally long; B is joined to A first and wins. D and E share one
  // position, and the target is taken to be E, the later one, so the way runs on through D to E.
  Graph graph{{{'A', {0, 0, 0}}, {'B', {1, 1, 0}}, {'C', {1, -1, 0}}, {'D', {2, 0, 0}}, {'E', {2, 0, 0}}},
              {{0, 1}, {0, 2}, {1, 3}, {2, 3}, {3, 4}}};
  SpotSearch search(&graph);
  EXPECT_EQ(search.Way({0, 0, 0}, {2, 0, 0}), "ABDE");
  Graph empty;
  EXPECT_EQ(SpotSearch(&empty).Way({0, 0, 0}, {2, 0, 0}), "");
}

}  // namespace
