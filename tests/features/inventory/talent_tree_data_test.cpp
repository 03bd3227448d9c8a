// The order of a talent tree's branches.
#include "game/features/inventory/talents/talent_tree_data.h"

#include <gtest/gtest.h>

// Checks how a node orders its children: AddChild links nodes by address, and Sort reorders them
// with OnSortFunc when a sort is due.
TEST(TalentTree, ANodeHoldsEachChildOnceAndSortsOnlyAfterANewOne) {
  TalentTreeData::TreeNode root, low, high;
  low.Id = 1;
  high.Id = 2;
  root.AddChild(high);
  root.AddChild(low);
  // The children stay in the order they were added, and the sort remains due: the next Sort
  // reorders them without a new child.
  root.Sort();  // without a comparison
  EXPECT_EQ(root.GetRowIndex(low), 1);

  root.OnSortFunc = [](const auto* a, const auto* b) { return a->Id < b->Id; };
  root.Sort();
  EXPECT_EQ(root.GetChild(0), &low);

  // By Id, low would now come last. Adding it again neither duplicates it nor makes a sort due, so
  // it stays first.
  low.Id = 3;
  root.AddChild(low);
  root.Sort();
  EXPECT_EQ(root.GetChild(0), &low);
  EXPECT_EQ(root.GetChild(2), nullptr);
  EXPECT_EQ(root.GetRowIndex(root), -1);
}
