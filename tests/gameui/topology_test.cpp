// A tree of nodes with its lines.
#include <gtest/gtest.h>

#include <set>

#include "data/topology_data.h"
#include "framework/ui/base_component.h"
#include "framework/ui/window_description.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/ui/topology/topology_elements.h"
#include "tests/gameui/game_ui_fixture.h"

// Lays out a tree of four nodes with simple cells and checks the cells, the lines between them,
// the guide's target and the look of locked ways. The fixture fills the tree first and then gives
// the view its container, data and element, in that order, before a test calls Create. Cells are
// made over several frames, so tests run frames before they look. The cell type keeps its locked
// ids and its count of cells in static members, which a test can reach without having a cell.
class TreeCell : public BaseComponent, public ITopologyNode {
 public:
  using Self = TreeCell;
  static inline std::set<int32_t> locked;
  static inline int made = 0;

  void OnAwake() override {
    BaseComponent::OnAwake();
    ++made;
  }
  void Active() override {}
  void Freeze() override {}
  void SetPosition(engine::Vector3 position) override { Place().SetLocalPosition(position); }
  engine::Vector3 GetPosition() const override { return Place().LocalPosition(); }
  // Needs SetNode to have been called; the lock state also reads the node without asking whether
  // there is one.
  int32_t Row() const override { return _node->Row; }
  TopologyNodeData* Node() const override { return _node; }
  void SetNode(TopologyNodeData* node) override { _node = node; }
  void Refresh() override {}
  bool IsLock() const override { return locked.contains(_node->Id); }
  bool IsLock(int32_t) const override { return IsLock(); }
  bool IsThrough(int32_t) const override { return false; }
  static void Describe(WindowDescription<Self>& part) { part.Prefab("test_tree_cell"); }

 private:
  TopologyNodeData* _node = nullptr;
};
REGISTER_PART(TreeCell);

namespace {

class TopologyTest : public GameUiTest {
 protected:
  TopologyTest() : container(engine::SceneObject::CreateRect("container", &root->Place())) {
    // Static members outlast a test, so they are reset here, or one test would start with the
    // locks and the count of another.
    TreeCell::locked.clear();
    TreeCell::made = 0;
    Add(1, 2, 0, {});
    Add(2, 1, 1, {1});  // above
    Add(3, 2, 2, {1});  // two columns on
    Add(4, 3, 2, {2});
    view.SetUpContainer(container);
    view.SetUpData(&tree);
    view.SetupElement("test_tree_cell");
  }

  // Parents have to be added before their children, because they are looked up by id. Each link is
  // set in both directions, and a node without parents becomes a root.
  void Add(int32_t id, int32_t row, int32_t depth, const std::vector<int32_t>& parents) {
    TopologyNodeData* node = tree.AddNode(std::make_unique<TopologyNodeData>(id, row, depth));
    for (int32_t parent : parents) {
      tree.GetNode(parent)->AddChild(node);
      node->SetParent(tree.GetNode(parent));
    }
    if (parents.empty()) {
      tree.AddRoot(node);
    }
  }
  // The part must exist by now, since the result of Find is dereferenced.
  engine::Transform& Part(const char* name) const { return *root->Place().Find(name); }
  /// "x,y,scale" of all lines.
  std::multiset<std::string> Lines() const {
    // A multiset keeps equal entries, so a line drawn twice in one place makes the comparison
    // fail.
    std::multiset<std::string> lines;
    for (const auto& line : Part("p_line_container").Children()) {
      const engine::Vector3 place = line->Place().LocalPosition();
      const engine::Vector3 scale = line->Place().LocalScale();
      char text[64];
      std::snprintf(text, sizeof(text), "%.0f,%.0f,%.1f", place.x, place.y, scale.x);
      lines.insert(text);
    }
    return lines;
  }

  engine::SceneObject& container;
  // Declared before the view, which is given a pointer to it, so that the tree is destroyed after
  // the view.
  TopologyTreeData tree;
  TopologyUI view;
};

TEST_F(TopologyTest, CellsAreJoinedColumnByColumn) {
  view.Create();
  // The first column is made within Create itself. StopCreation then holds back the rest, so three
  // more frames add nothing.
  EXPECT_EQ(TreeCell::made, 1);
  view.StopCreation();
  Frame(3);
  EXPECT_EQ(TreeCell::made, 1);
  view.Create();
  // Calling Create twice, with a cell already there, must still end at four cells in total and not
  // make any of them again.
  view.Create();
  Frame(6);
  EXPECT_EQ(TreeCell::made, 4);
  // Three columns 200 apart span 400, and 100 more makes 500.
  EXPECT_EQ(view.GetWidth(), 500);
  // Node 1 stands at 0,0, node 2 at 200,200, node 3 at 400,0 and node 4 at 400,-200. The way to 3
  // crosses a column in which it has no node, so a full piece at 200,0 fills it. The piece out of
  // 1 serves both children and appears once.
  const std::multiset<std::string> expected{"50,0,0.5",     // out of 1, for both ways
                                            "150,200,0.5",  // into 2
                                            "100,100,1.0",  // up to its row
                                            "350,0,0.5",    // into 3
                                            "200,0,1.0",    // the column between
                                            "250,200,0.5", "300,100,1.0", "350,-200,0.5"};
  EXPECT_EQ(Lines(), expected);
  EXPECT_EQ(Part("p_point_container").ChildCount(), 4u);
}

TEST_F(TopologyTest, TheGuideGetsTheCellThatItLeadsTo) {
  tables.Write("research_main", R"([{"InternalId": 30, "Id": "axes_1", "Group": 3}])");
  tables.Write("lord_talent_group", R"([{"InternalId": 4, "Id": "courage"}])");
  GuideModule& guide = ModuleRefer::GuideModule();
  // Dereferences the target, so it may be called only after the check that there is one.
  const auto pointedAt = [&guide] { return guide.CacheTarget->Get<ITopologyNode>()->Node()->Id; };
  guide.TargetType = "axes_1";
  view.Create();
  Frame();
  ASSERT_TRUE(guide.CacheTarget);
  // For the first table the node is found by Group, here 3, and not by InternalId 30.
  EXPECT_EQ(pointedAt(), 3);
  guide.TargetType = "courage";
  Frame();
  // The second table leads by InternalId, here 4. The type was changed while the view was already
  // standing, and one frame is enough to follow it.
  EXPECT_EQ(pointedAt(), 4);
}

TEST_F(TopologyTest, ALockedNodeDullsItsWay) {
  TreeCell::locked = {3};
  view.Create();
  Frame(6);
  const auto isBright = [this](const char* place) {
    for (const auto& line : Part("p_line_container").Children()) {
      const engine::Vector3 at = line->Place().LocalPosition();
      // Places are compared as whole numbers, x and y joined by a comma as in the names the test
      // passes in.
      if (std::to_string(static_cast<int>(at.x)) + "," + std::to_string(static_cast<int>(at.y)) == place) {
        return line->Get<TopologyUILine>()->GetTransformWithUniqueName("p_line_on")->Object().ActiveSelf();
      }
    }
    // The fatal checks of GoogleTest return without a value and cannot be used in a lambda that
    // returns bool, so the failure is recorded and a value follows.
    ADD_FAILURE() << "no line at " << place;
    return false;
  };
  // Only the way into the locked node 3 is dull; the branch to node 2 from the same parent stays
  // bright.
  EXPECT_FALSE(isBright("350,0"));
  EXPECT_TRUE(isBright("150,200"));
  TreeCell::locked.clear();
  // Unlocking alone does not redraw anything here; Refresh for that node updates the lines that
  // lead to it.
  view.Refresh(3);
  EXPECT_TRUE(isBright("350,0"));
  // Emptied first, so that what is found afterwards can only come from refreshing an id that is
  // not in the tree.
  problems.clear();
  view.Refresh(99);
  EXPECT_TRUE(problems.empty());
}

}  // namespace
