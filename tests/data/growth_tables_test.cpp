// What the tables of a player's growth work out: research, talents, advice, VIP levels, quests and goals.
#include "data/config/achievement.h"
#include "data/config/dialog.h"
#include "data/config/lord.h"
#include "data/config/power_advice.h"
#include "data/config/quest.h"
#include "data/config/research.h"
#include "data/config/resources.h"
#include "data/table_world.h"

namespace {

// Checks what the growth tables make of their rows together with the player's progress: research
// and talent trees, advice on getting stronger, VIP levels, chapter tasks and dialogs, and goals.
// WriteResearch sets up linked trees, groups and levels that several tests share, Learn records a
// level the player has reached, and Advice fetches an entry that must exist. Progress has to be
// set before the question that depends on it, and some tests change it midway to see the answer
// turn. Links between tables are row numbers counted from 1.
class GrowthTables : public TableWorld {
 protected:
  /// Two groups of the battle tree, with two levels and one, and one group of another tree.
  void WriteResearch() {
    Rows("research_tree", {"'Id':'research_tree_battle','Position':4", "'Position':5"});
    Rows("research_group", {"'Id':'a','Tree':1", "'Id':'b','Tree':1,'Tier':2,'Row':3", "'Id':'c','Tree':2"});
    // Level 2 of the first group stands before level 1, and the priorities run against the row
    // order, so an answer left unsorted would show. The third row requires two levels of the same
    // group.
    Rows("research_main", {"'Group':1,'Level':2,'Priority':3,'BattlePower':30,'BuildingReq':[1,2]",
                           "'Group':1,'Level':1,'Priority':2,'BattlePower':10,'ResourceCost':{'1':5}",
                           "'Group':2,'Level':1,'Priority':1,'ResearchReq':[1,2]", "'Group':3,'Level':1"});
  }
  void Learn(int32_t group, int32_t research) {
    Set("research", "{'uid':ME,'i_research_group':" + std::to_string(group) +
                        ",'i_research':" + std::to_string(research) + "}");
  }
  static const BeStrongerConfigCell& Advice(int32_t number) {
    return *ConfigRefer::BeStrongerConfig().Find(number);
  }
};

TEST_F(GrowthTables, ResearchFormsTrees) {
  WriteResearch();
  ResearchMainConfig& research = ConfigRefer::ResearchMainConfig();
  research.GetNode(2);  // an early question must not stand in the way
  research.CreateTreeData();
  // Building twice must leave the same tree, without doubled children, roots or parents.
  research.CreateTreeData();
  TopologyTreeData& tree = *research.GetTreeDataByPosition(4);
  // The children of group 1 are its research rows by rising Level: row 2 is level 1 and row 1 is
  // level 2.
  EXPECT_THAT(tree.GetChildren(1), ElementsAre(2, 1));
  EXPECT_THAT(tree.Roots(), ElementsAre(research.GetNode(1)));
  // Both required levels lie in group 1, so they make one parent, not two.
  EXPECT_THAT(research.GetNode(2)->Parents(), ElementsAre(research.GetNode(1)));
  EXPECT_EQ(research.GetNode(2)->Depth, 2);
  EXPECT_EQ(research.GetNode(2)->Row, 3);
  EXPECT_EQ(research.GetTreeDataByGroupId(3)->TreeIndex, 5);
  EXPECT_EQ(research.GetTreeDataByGroupId(9), nullptr);
}

TEST_F(GrowthTables, ResearchIsListedAndFound) {
  WriteResearch();
  Rows("buildings", {"'Type':8,'Level':6", "'Type':8,'Level':7"});
  const ResearchMainConfig& research = ConfigRefer::ResearchMainConfig();
  EXPECT_THAT(Numbers(research.SortedBattleDataArray()), ElementsAre(3, 2, 1));
  EXPECT_THAT(Numbers(research.SortedOtherDataArray()), ElementsAre(4));
  // Row 1 requires two buildings of type 8 and is therefore listed twice.
  EXPECT_THAT(Numbers(research.GetByBuildingType(8)), ElementsAre(1, 1));
  // Of the required levels 6 and 7 for this type, 6 is given.
  EXPECT_EQ(research.Find(1)->GetRequireLevel(8), 6);
  // The text names research row 4, not a position: that row is in group 3, whose tree stands at
  // position 5.
  EXPECT_EQ(research.GetResearchTreePosition("4"), 5);
  EXPECT_EQ(research.GetResearchTreePosition(""), -1);
  EXPECT_EQ(research.GetResearchGroupId("none"), -1);
}

TEST_F(GrowthTables, AResearchBringsWhatItAddsToTheLearnedLevel) {
  WriteResearch();
  Boost({"calc_research_resource_cost"}, -0.5);
  const ResearchMainConfig& research = ConfigRefer::ResearchMainConfig();
  EXPECT_EQ(research.Find(2)->BattlePowerReward(), 10);
  // Half of 5 is 2.5, and the cost is rounded up to 3.
  EXPECT_EQ(research.Find(2)->FixedResourceCost().Get(1), 3);
  Learn(1, 2);
  // Powers are totals per level, so with level 1 learned, level 2 brings 30 less 10. With nothing
  // learned a row brings its full power, as above.
  EXPECT_EQ(research.Find(1)->BattlePowerReward(), 20);
}

TEST_F(GrowthTables, ATalentGroupThatWasARootStaysOne) {
  Rows("lord_talent_group", {"'Tree':1", "'Tree':2"});
  // These rows mix cases: talent 99 and group 9 don't exist and must be skipped, talent 2 is in
  // the same group as the row that requires it, and talent 4 is in a group of the other tree.
  Rows("lord_talent_main", {"'GroupId':1,'Level':3,'ReqTalent':[2,99]", "'GroupId':1,'Level':1",
                            "'GroupId':1,'Level':2,'ReqTalent':[4]", "'GroupId':2,'Level':1", "'GroupId':9"});
  LordTalentMainConfig& talents = ConfigRefer::LordTalentMainConfig();
  talents.GetNode(1);
  talents.CreateTreeData();
  TopologyTreeData& tree = *talents.GetTreeDataByPosition(1);
  EXPECT_THAT(tree.GetChildren(1), ElementsAre(2, 3, 1));
  // Group 1 remains a root although one of its levels requires a talent of group 2, since its
  // first level requires nothing.
  EXPECT_THAT(tree.Roots(), ElementsAre(talents.GetNode(1)));
  EXPECT_THAT(talents.GetNode(2)->Children(), ElementsAre(talents.GetNode(1)));  // from another tree
}

TEST_F(GrowthTables, AdviceOnResearchEndsWhenItsGroupsAreLearned) {
  WriteResearch();
  // The name none matches no group and must not keep the advice open for ever.
  Rows("goto", {"'Type':'research','Param':'a,none,b'"});
  Rows("be_stronger", {"'Id':'research_1','Goto':1", "'Id':'talent_1','Goto':1", "'Goto':1"});
  Learn(1, 1);
  // Group a is at its top level, but b hasn't been started, and all the groups named have to be
  // complete.
  EXPECT_FALSE(Advice(1).IsMaximum());
  // This adds to the progress in group a instead of replacing it.
  Learn(2, 3);
  EXPECT_TRUE(Advice(1).IsMaximum());
  EXPECT_FALSE(Advice(2).IsMaximum());  // its guide isn't one to talents
  EXPECT_FALSE(Advice(3).IsMaximum());
}

TEST_F(GrowthTables, AdviceOnTalentsEndsWhenTheSchemeInForceHasThemAll) {
  Rows("lord_talent_group", {"'Id':'a'", "'Id':'b'"});
  Rows("lord_talent_main", {"'GroupId':1,'Level':1", "'GroupId':2,'Level':1", "'GroupId':2,'Level':2"});
  Rows("goto", {"'Type':'lord_talent','Param':'a,b'"});
  Rows("be_stronger", {"'Id':'talent_1','Goto':1", "'Id':'research_1'"});
  Set("user_info", "{'uid':ME,'current_talent_group_id':1}");
  // Each talent lists the schemes it is learned in. Scheme 1 has talents 1 and 2 and so lacks the
  // top of group b, which is talent 3. Scheme 2 has 1 and 3, the top level of both groups, and
  // that is enough even without talent 2.
  Set("user_talent",
      "{'uid':ME,'i_talent':1,'group_id':[1,2]},{'uid':ME,'i_talent':2,'group_id':[1]},"
      "{'uid':ME,'i_talent':3,'group_id':[2]}");
  EXPECT_FALSE(Advice(1).IsMaximum());
  Set("user_info", "{'uid':ME,'current_talent_group_id':2}");
  EXPECT_TRUE(Advice(1).IsMaximum());
  EXPECT_FALSE(Advice(2).IsMaximum());  // without a goto row
}

TEST_F(GrowthTables, AdviceIsLockedOpenAndRatedByTheStronghold) {
  Rows("function_open",
       {"'Type':1,'Param':'12'", "'Type':1,'Param':'11','Description':'lock'", "'Type':1,'Param':'10'",
        "'Type':1,'Param':'99'", "'Type':2,'Param':'2'", "'Type':1,'Param':'soon'"});
  Rows("be_stronger", {"'Unlock':1,'Type':2", "'Unlock':2,'Type':1,'Group':1",
                       "'Unlock':2,'Type':1,'Group':2", "'Unlock':3,'Type':2,'Group':1",
                       "'Unlock':4,'Type':2", "'Unlock':5,'Type':2", "'Unlock':6,'Type':2"});
  Rows("evaluation_score_sh_lv", {"'StrongholdLevel':9", "'StrongholdLevel':10,'ExpectScore':{'1':2.5}"});
  Text("lock", "Level {0}");
  ReachLevel(10);
  const BeStrongerConfig& advice = ConfigRefer::BeStrongerConfig();
  // Entry 2 would open sooner, at level 11, but is of type 1, so the answer is entry 1, which
  // opens at 12.
  EXPECT_EQ(Number(advice.GetLockedByStronghold()), 1) << "improvements have a list of their own";
  EXPECT_EQ(Number(advice.GetLockedByDungeonDiff()), 6);
  // Entry 4 asks for exactly the level reached. Entry 7 has a condition that isn't a number, and
  // it counts as open.
  EXPECT_THAT(Numbers(advice.GetUnlockedAttributes()), ElementsAre(4, 7));
  // Group 1 holds the permanent improvements and group 2 the limited ones, and both are listed
  // while still locked. Entry 4 has group 1 too but isn't of type 1.
  EXPECT_THAT(Numbers(advice.PermanentImprovements()), ElementsAre(2));
  EXPECT_THAT(Numbers(advice.LimitImprovements()), ElementsAre(3));
  EXPECT_EQ(Advice(2).LocDesc(), "Level 11");
  // The score comes from the row for level 10. An entry that the row doesn't rate gets 1, and so
  // does entry 1 once level 12 has no row.
  EXPECT_EQ(Advice(1).GetMaxScore(), 2.5);
  EXPECT_EQ(Advice(2).GetMaxScore(), 1);
  ReachLevel(12);
  // Entry 5 still asks for level 99, yet it isn't given as the next lock.
  EXPECT_EQ(Number(advice.GetLockedByStronghold()), 0);
  EXPECT_EQ(Advice(1).GetMaxScore(), 1);
}

TEST_F(GrowthTables, VipLevelsFromPoints) {
  Rows("vip",
       {"'Level':1,'TotalVipPoint':0", "'Level':2,'TotalVipPoint':100", "'Level':3,'TotalVipPoint':300"});
  const VipConfig& vip = ConfigRefer::VipConfig();
  const struct {
    int64_t points, level, toNext, inside, width;
  } cases[] = {{99, 1, 1, 99, 100}, {100, 2, 200, 0, 200}, {150, 2, 150, 50, 200}, {400, 3, 0, 300, 200}};
  for (const auto& [points, level, toNext, inside, width] : cases) {
    EXPECT_EQ(vip.GetVipLevel(points), level) << points;
    EXPECT_EQ(vip.PointsToNextLv(points), toNext) << points;
    EXPECT_EQ(vip.PointsWithLv(points), inside) << points;
    EXPECT_EQ(vip.PointsBetweenLevel(vip.GetVipLevel(points)), width) << points;
  }
}

TEST_F(GrowthTables, ChaptersHaveTasksAndDialogs) {
  Rows("chapter_quest_group", {"'Priority':4,'UnlockDialog':7,'FinishDialog':8"});
  Rows("chapter_quest_main",
       {"'Chapter':1,'IsUse':2", "'Chapter':1,'IsUse':1,'Param':'5','LocDescriptionId':'task'"});
  Rows("dialog_main", {"'Group':7,'Priority':2,'Motion':4", "'Group':7,'Priority':1,'Motion':7"});
  Text("task", "{0} of {1}");
  const auto tasks = ConfigRefer::ChapterQuestMainConfig().GetChapterTasks(1);
  // The task with IsUse 2 is left out. The assertion also protects the index below.
  ASSERT_THAT(Numbers(tasks), ElementsAre(2));
  // Param holds a single value, and a placeholder without a value stays in the text as it is.
  EXPECT_EQ(tasks[0]->LocDesc(), "5 of {1}");
  // The chapter is found by its Priority, 4. The number of steps is the number of lines in its
  // dialog group; group 8 has no lines and gives 0.
  EXPECT_EQ(ConfigRefer::ChapterQuestGroupConfig().GetChapter(4)->MaxUnlockStep(), 2);
  EXPECT_EQ(ConfigRefer::ChapterQuestGroupConfig().GetChapter(4)->MaxFinishStep(), 0);
  const DialogMainConfig& lines = ConfigRefer::DialogMainConfig();
  // Steps count from 1 in order of Priority, so step 1 is the second row. Steps 0 and 3 lie
  // outside and give null.
  EXPECT_EQ(lines.GetDialog(7, 1)->GetMotion(), "Idle");
  EXPECT_EQ(lines.GetDialog(7, 2)->GetMotion(), "Angry");
  EXPECT_EQ(lines.GetDialog(7, 0), nullptr);
  EXPECT_EQ(lines.GetDialog(7, 3), nullptr);
}

TEST_F(GrowthTables, ParametersAreCutAtBars) {
  Rows("goto", {"'Param':'Window|button|more'", "'Param':'Window'"});
  const GotoConfig& places = ConfigRefer::GotoConfig();
  // The window comes first in Param and the button second. Without a bar neither is taken, not
  // even the window.
  EXPECT_EQ(places.Find(1)->ButtonName() + places.Find(1)->MediatorName(), "buttonWindow");
  EXPECT_EQ(places.Find(2)->ButtonName() + places.Find(2)->MediatorName(), "");

  Rows("achievement_main", {"'Param':'10||x| 5','ParamBar':4", "'Param':'3'"});
  const AchievementMainConfig& goals = ConfigRefer::AchievementMainConfig();
  // ParamBar counts the parts from 1, so 4 picks the last one, and the space before the 5 does no
  // harm. Empty or unreadable parts become 0 but keep their place, or the count would shift.
  EXPECT_EQ(goals.Find(1)->MaxCount(), 5);
  EXPECT_THAT(goals.Find(1)->ParamValues(), ElementsAre(10, 0, 0, 5));
  // Without ParamBar no part is chosen and the goal is 0, although Param holds a 3.
  EXPECT_EQ(goals.Find(2)->MaxCount(), 0);
}

}  // namespace
