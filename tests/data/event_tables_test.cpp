// What the tables of events, the alliance and the kingdom work out.
#include "data/config/alliance_building.h"
#include "data/config/alliance_level.h"
#include "data/config/alliance_research.h"
#include "data/config/battle.h"
#include "data/config/daily_reward.h"
#include "data/config/fallen_knight.h"
#include "data/config/kingdom_war.h"
#include "data/config/map.h"
#include "data/config/map_block.h"
#include "data/config/scored_event.h"
#include "data/table_world.h"
#include "game/features/alliance_territory/ceremony/alliance_ceremony_module.h"
#include "game/features/throne/headquarters/headquater_module.h"

namespace {

// Checks the timing, ranking, scoring and texts that event, alliance and kingdom tables work out
// from their rows and the player's state. Rows count from 1 as written, links hold these numbers,
// and 0 from Number stands for no row. Ranking tables are written out of order on purpose, so that
// an expected sequence shows the sorting. Limits are tested at the exact value and beside it. Two
// tests also depend on modules: the ceremony module must be refreshed after the player's rows are
// set, and the flag group is written straight into the headquarters module.
class EventTables : public TableWorld {};

TEST_F(EventTables, WavesOfTheFallenKnights) {
  Rows("event_fallen_knight_main",
       {"'Level':1,'InvadeTime':600", "'Level':2,'InvadeTime':300", "'Level':3,'InvadeTime':900"});
  const EventFallenKnightMainConfig& waves = ConfigRefer::EventFallenKnightMainConfig();
  // Waves count from 1. The numbers -1, 0 and 4 lie outside the table and must give 0.
  const std::vector numbers{-1, 0, 1, 2, 3, 4};
  EXPECT_EQ(waves.GetTotalTime(), 1800);
  // This is the time before a wave begins, not after it ends: wave 2 starts after 600 seconds and
  // wave 3 after 600 + 300.
  EXPECT_THAT(Each(numbers, [&](int32_t wave) { return waves.GetTotalTimeByWave(wave); }),
              ElementsAre(0, 0, 0, 600, 900, 0));
  EXPECT_THAT(Each(numbers, [&](int32_t wave) { return waves.GetTimeByWave(wave); }),
              ElementsAre(0, 0, 600, 300, 900, 0));
  const auto waveAfter = [&](int64_t seconds) {
    // The start of the event is passed in, moved back by `seconds` from a clock that is held
    // still.
    return AtOneSecond([&](int64_t now) { return waves.GetCurrentWave(now - seconds); });
  };
  // A wave begins exactly when the one before is over: 599 is still wave 1 and 600 is wave 2.
  // After all 1800 seconds the answer falls back to 1.
  EXPECT_THAT(Each(std::vector{0, 599, 600, 900, 1800}, waveAfter), ElementsAre(1, 1, 2, 3, 1));
}

TEST_F(EventTables, DifficultiesAndRewardsOfTheFallenKnights) {
  Rows("event_fallen_knight_difficult", {"'RequireScore':0", "'RequireScore':1000", "'RequireScore':5000"});
  const EventFallenKnightDifficultConfig& levels = ConfigRefer::EventFallenKnightDifficultConfig();
  // A score must exceed RequireScore: 1000 stays at the first difficulty and 1001 reaches the
  // second. A score of 0 still gives the first.
  EXPECT_THAT(Each(std::vector{0, 1000, 1001, 999999},
                   [&](int64_t score) { return levels.GetDifficultByScore(score); }),
              ElementsAre(1, 1, 2, 3));
  EXPECT_EQ(Number(levels.GetNextDifficult(2)), 3);
  EXPECT_EQ(Number(levels.GetNextDifficult(3)), 0);

  Rows("event_fallen_knight_rank_reward",
       {"'Type':1,'RankMax':5", "'Type':1,'RankMax':1", "'Type':0,'RankMax':3"});
  // Sorted by RankMax, so the row for the first place comes before the one that reaches down to 5.
  EXPECT_THAT(Numbers(ConfigRefer::EventFallenKnightRankRewardConfig().GetPersonList()), ElementsAre(2, 1));
  EXPECT_EQ(Number(ConfigRefer::EventFallenKnightRankRewardConfig().GetPresonRankFirst()), 2);
  // The row of type 0 reaches down to place 3 and isn't taken for the alliance's first place.
  EXPECT_EQ(Number(ConfigRefer::EventFallenKnightRankRewardConfig().GetAllianceRankFirst()), 0);

  Rows("event_fallen_knight_score_req",
       {"'RewardLevel':1,'NeedSelfScore':10", "'RewardLevel':3,'NeedSelfScore':30",
        "'RewardLevel':2,'NeedSelfScore':20"});
  const EventFallenKnightScoreReqConfig& rewards = ConfigRefer::EventFallenKnightScoreReqConfig();
  // With no score at all every reward is still ahead. They follow RewardLevel, which puts row 3
  // before row 2.
  EXPECT_THAT(Numbers(rewards.GetNextScoreList(rewards.GetCurrentScore(0, 0), false)), ElementsAre(1, 3, 2));
}

TEST_F(EventTables, BandsAndRequirementsOfTheScoredEvent) {
  // The number 4 is used both as an activity and as a group of activities. The stage lookups must
  // find rows 1 and 2, the overall lookups row 3.
  Rows("activity_score_rank_reward",
       {"'ActivityId':4,'Priority':2,'RankMin':3", "'ActivityId':4,'Priority':1,'RankMin':1",
        "'ActivityGroupId':4,'RankMin':1"});
  Rows("activity_score_req", {"'RewardScore':5,'ReqParam':[6,7],'Description':'need'"});
  Text("need", "{0} for {1} of {2}");
  const ActivityScoreRankRewardConfig& bands = ConfigRefer::ActivityScoreRankRewardConfig();
  // Sorted by Priority. Row 2 is also the one whose ranks begin at 1, so it is the reward for the
  // first place.
  EXPECT_THAT(Numbers(bands.GetStageRankRewardConfigs(4)), ElementsAre(2, 1));
  EXPECT_THAT(Numbers(bands.GetOverallRankRewardConfigs(4)), ElementsAre(3));
  EXPECT_EQ(Number(bands.GetStageRankNo1RewardConfig(4)), 2);
  EXPECT_EQ(Number(bands.GetOverallRankNo1RewardConfig(4)), 3);
  // RewardScore fills the first place in the text and the entries of ReqParam the ones after it.
  EXPECT_EQ(ConfigRefer::ActivityScoreReqConfig().Find(1)->LocDescription(), "5 for 6 of 7");
}

TEST_F(EventTables, DailyTasksAndChests) {
  // A task is done when its score reaches the maximum: 30 / 5 = 6 rounds of 20, so 120 of
  // progress.
  const std::string task = "'Value':20,'Score':5,'MaxScore':30,'Description':'task'";
  // The tasks unlock at 11, at 10 and without a level, and the player reaches 10. That leaves the
  // first one locked.
  Rows("daily_reward_type", {task + ",'UnlockLevel':11", task + ",'UnlockLevel':10", task});
  Rows("daily_reward", {"'ReqScore':20", "'ReqScore':100", "'ReqScore':60"});
  Text("task", "{0} {1} {2}");
  ReachLevel(10);
  Set("daily_reward", "{'uid':ME,'i_type':2,'progress':119},{'uid':ME,'i_type':3,'progress':120}");
  const auto tasks = ConfigRefer::DailyRewardTypeConfig().Rows();
  // -1 means locked, 1 still to do and 0 done. Task 2 is one short at 119, and task 3 has exactly
  // 120.
  EXPECT_THAT(Each(tasks, &DailyRewardTypeConfigCell::GetTaskStateValue), ElementsAre(-1, 1, 0));
  EXPECT_EQ(tasks[0]->GetLocDesc(), "20 5 30");

  const DailyRewardConfig& chests = ConfigRefer::DailyRewardConfig();
  // The total is the highest ReqScore, not the sum and not that of the last row.
  EXPECT_EQ(chests.TotalScore(), 100);
  EXPECT_FALSE(chests.Find(1)->IsActivityCanClaim());  // nothing is known of the player yet
  Set("user_info_ext", "{'uid':ME,'daily_point':{'point':60,'chest':[1]}}");
  // Chest 1 is reached but already claimed, chest 2 needs 100, and chest 3 opens at exactly 60
  // points.
  EXPECT_THAT(Each(chests.Rows(), &DailyRewardConfigCell::IsActivityCanClaim), ElementsAre(0, 0, 1));
}

TEST_F(EventTables, CompensationForTheWounded) {
  // Row 2 has a Value of 0, which must not be divided by.
  Rows("wounded_task", {"'Score':10,'Value':3,'MaxScore':15", "'Score':10,'Value':0,'MaxScore':15"});
  Rows("wounded_step_reward", {"'Step':7,'Score':100", "'Step':8,'Score':100", "'Step':9,'Score':101"});
  Set("wounded_task", "{'uid':ME,'i_type':1,'progress':7},{'uid':ME,'i_type':2,'progress':7}");
  // The text is left open at end_time, so that the same player can be sent with a time far ahead
  // and later with one long past.
  const std::string player = "{'uid':ME,'wounded_task_point':100,'wounded_task':{'step':[7],'end_time':";
  Set("user_info", player + "99999999999}}");
  const auto tasks = ConfigRefer::WoundedTaskConfig().Rows();
  // 7 of progress hold two whole rounds of 3, which give 2 * 10. The result isn't cut to the
  // MaxScore of 15. A Value of 0 gives no score.
  EXPECT_THAT(Each(tasks, &WoundedTaskConfigCell::GetCurScore), ElementsAre(20, 0));
  EXPECT_THAT(Each(tasks, &WoundedTaskConfigCell::GetTaskStateValue), ElementsAre(0, 1));
  const auto chests = ConfigRefer::WoundedStepRewardConfig().Rows();
  // The player has 100 points: step 7 was claimed before, step 8 is reached exactly, and step 9
  // lacks one point.
  EXPECT_THAT(Each(chests, &WoundedStepRewardConfigCell::IsActivityCanClaim), ElementsAre(0, 1, 0));
  Set("user_info", player + "1}}");  // it has ended
  EXPECT_THAT(Each(chests, &WoundedStepRewardConfigCell::IsActivityCanClaim), ElementsAre(0, 0, 0));
}

TEST_F(EventTables, AllianceResearchFillsInParts) {
  const struct {
    // The ends add up along the level, so the last one is the whole amount. An end that repeats
    // the one before adds no further part.
    int64_t ends[5];
    int32_t parts;
    int64_t exp;
    int32_t filled;
  } cases[] = {
      {{100, 100, 100, 100, 100}, 1, 999, 0}, {{100, 250, 400, 400, 400}, 3, 249, 1},
      {{100, 250, 400, 400, 400}, 3, 999, 2}, {{100, 200, 300, 400, 500}, 5, 450, 4},
      {{100, 200, 300, 400, 500}, 5, 500, 5},
  };
  AllianceResearchMainConfigCell level;
  EXPECT_EQ(level.GetFilledPercent(0, 2), 2);  // a level that needs nothing is full
  for (const auto& [ends, parts, exp, filled] : cases) {
    // Writes the five ends into the five columns of the cell, which is used again for each case.
    std::tie(level.Exp1, level.Exp2, level.Exp3, level.Exp4, level.Exp5) =
        std::tie(ends[0], ends[1], ends[2], ends[3], ends[4]);
    EXPECT_EQ(level.PartAmount(), parts);
    EXPECT_EQ(level.TotalExp(), ends[4]);
    EXPECT_EQ(level.GetFilledPartAmount(exp), filled) << exp;
  }
  // The cell still holds the last case with its total of 500. The second argument is the value of
  // a full level: 250 gives half of 1, and 800 is held at 2.
  EXPECT_EQ(level.GetFilledPercent(250, 1), 0.5f);
  EXPECT_EQ(level.GetFilledPercent(800, 2), 2);
  level.Exp1 = level.Exp2 = -1;
  EXPECT_TRUE(level.IsUnlimit());
}

TEST_F(EventTables, AllianceResearchHasTiersAndLevels) {
  Rows("alliance_levels", {"'Level':6"});
  // ReqAllianceLevel is the number of a row in alliance_levels, not a level. Tier 2 names row 1
  // and so needs level 6.
  Rows("alliance_research_tier", {"'Tier':2,'ReqAllianceLevel':1", "'Tier':3", "'Tier':1"});
  Rows("alliance_research_group", {"'TierId':1,'Priority':2", "'TierId':2", "'TierId':1,'Priority':1"});
  Rows("alliance_research_main", {"'ResearchGroup':1,'Level':2", "'ResearchGroup':1,'Level':1", "'Level':3"});
  const AllianceResearchTierConfig& tiers = ConfigRefer::AllianceResearchTierConfig();
  EXPECT_EQ(Number(tiers.GetMinimumTier()), 3);
  EXPECT_EQ(Number(tiers.GetMaximumTier()), 2);
  EXPECT_EQ(Number(tiers.Rows()[0]), 1);  // asking doesn't sort the table under those who walk it
  EXPECT_EQ(tiers.RequiredAllianceLevel(2), 6);
  // A tier that doesn't exist requires level 1.
  EXPECT_EQ(tiers.RequiredAllianceLevel(9), 1);
  // The argument is the tier's own number, while TierId holds a row number. Tier 2 stands in row
  // 1, so groups 1 and 3 belong to it, sorted by Priority.
  EXPECT_THAT(Numbers(ConfigRefer::AllianceResearchGroupConfig().GetTierGroups(2)), ElementsAre(3, 1));
  EXPECT_EQ(Number(ConfigRefer::AllianceResearchMainConfig().GetMinimumLevelCell(1)), 2);
  EXPECT_EQ(Number(ConfigRefer::AllianceResearchMainConfig().GetMaximumLevelCell(1)), 1);
  // A group without research gives no row. The research of level 3 has no group and doesn't count
  // for any of these.
  EXPECT_EQ(Number(ConfigRefer::AllianceResearchMainConfig().GetMaximumLevelCell(2)), 0);
}

TEST_F(EventTables, LaterPlacesShareOneDonationReward) {
  Rows("alliance_donate_reward", {"'Id':'alliance_reward_0'", "'Id':'alliance_reward_3'"});
  Rows("subsidize_defiance_rank", {"'AllianceRank':2,'MemberRank':4", "'AllianceRank':1,'MemberRank':4"});
  Rows("subsidize_defiance", {"'Times':5", ""});
  // Raises the number of donations by half: 5 becomes 7.5 and is rounded down to 7, and a row
  // without Times stays at 0.
  Boost({"calc_subsidize_defiance_times"}, 0.5);
  const auto reward = [](int32_t rank) {
    return Number(ConfigRefer::AllianceDonateRewardConfig().GetByRank(rank));
  };
  // The reward is found by its Id. A rank without a row of its own, even a negative one, takes
  // 'alliance_reward_0'.
  EXPECT_THAT(Each(std::vector{-1, 0, 3, 4}, reward), ElementsAre(1, 1, 2, 1));
  const SubsidizeDefianceRankConfig& ranks = ConfigRefer::SubsidizeDefianceRankConfig();
  // Member ranks beyond the last row share that row, so 9 falls to the one with 4. Rank 0 lies
  // before the first place and gets nothing.
  EXPECT_EQ(Number(ranks.GetRankConfigCell(2, 9)), 1);
  EXPECT_EQ(Number(ranks.GetRankConfigCell(2, 0)), 0);
  EXPECT_EQ(ranks.GetMaxAllianceRankCount(), 2);
  EXPECT_THAT(
      Each(ConfigRefer::SubsidizeDefianceConfig().Rows(), &SubsidizeDefianceConfigCell::MaxDonationTime),
      ElementsAre(7, 0));
}

TEST_F(EventTables, ACeremonyChestSaysWhatIsMissing) {
  Rows("alliance_ceremony_reward", {"", "'ScoreAlliance':100,'ScorePerson':10", "'ScoreAlliance':101",
                                    "'ScoreAlliance':100,'ScorePerson':11"});
  // This is the one text that the test provides. The other hints appear as their text ids.
  Text("alliance_ceremony_chest_activity_require", "{0}/{1}");
  Set("alliance_ext", "{'alliance_id':9,'alliance_ceremony_point':100}");
  Set("user_info",
      "{'uid':ME,'alliance_id':9,'alliance_ceremony_point':10,"
      "'alliance_ceremony':{'end_time':99999999999,'gained_reward_list':{'1':1}}}");
  // The chests read the points through the module, so the refresh has to come after both rows are
  // set.
  ModuleRefer::AllianceCeremonyModule().RefreshAllianceCeremonyData();
  std::vector<std::string> hints;
  for (const auto* chest : ConfigRefer::AllianceCeremonyRewardConfig().GetAllianceReward()) {
    hints.push_back(chest->GetStateHint());
  }
  // In order: claimed, reached exactly, the alliance one point short at 100 of 101, and the player
  // one short. The last case names the numbers, with the player's own in colour.
  EXPECT_THAT(hints, ElementsAre("id_uppercase_claimed", "alliance_ceremony_rewards_can_claim",
                                 "alliance_ceremony_not_enough_activity", "<color=#FF0000FF>10</color>/11"));
}

TEST_F(EventTables, TheKingsSkillsDescribeThemselves) {
  Rows("buff", {"'Value':0.07"});
  // Each row shares these two parameters, so the differences in the results come from the kind of
  // skill alone.
  const std::string skill = "'Description':'skill','SkillParam_1':7200,'SkillParam_2':10";
  Rows("kingdom_war_king_skill",
       {skill + ",'SkillType':'exchange','Cost':4,'DailyMaxUse':5", skill,
        skill + ",'TargetType':'kingdom_buff','Buff':1", skill + ",'TargetType':'kingdom_buff'"});
  Text("skill", "{0}|{1}|{2}|{3}");
  const auto skills = ConfigRefer::KingdomWarKingSkillConfig().Rows();
  // An exchange skill leaves the first two places blank. The Cost comes third and the first
  // parameter last, grouped by thousands.
  EXPECT_EQ(skills[0]->LocDesc(), "||4|7,200");
  // Without a kind the two parameters are used as they are. Places for which there is no value
  // stay in the text as written.
  EXPECT_EQ(skills[1]->LocDesc(), "7200|10|{2}|{3}");
  // For a kingdom buff the 7200 seconds become 2 hours, and the second value comes from the linked
  // buff: 0.07 reads as 7%.
  EXPECT_EQ(skills[2]->LocDesc(), "2|7%|{2}|{3}");
  // The link to the buff is missing, so its place stays blank and the log names row 4.
  EXPECT_EQ(skills[3]->LocDesc(), "2||{2}|{3}");
  EXPECT_EQ(log.Count("Buff2Cell is null for:4"), 1);
}

TEST_F(EventTables, TitlesFlagsAndNamesOnTheMap) {
  Rows("kingdom_war_king_title", {"'Belong':1", "'Belong':1", ""});
  Rows("kingdom_war_flag", {"'Group':{'1':'plain','2':'starred'}"});
  // Both tables below link to this row for their name, one through BuildingInfo and the other
  // through ImageConfig.
  Rows("block_tile", {"'TileName':'Mine'"});
  Rows("super_mine_refresh", {"'Level':3,'BuildingInfo':1"});
  Rows("mini_wonder_config", {"'Level':2,'ImageConfig':1"});
  Text("id_lv_num_type", "Lv.{0} {1}");
  // The flag's icon depends on this group, which picks the entry '2' of the row. It has to be set
  // before the icon is read.
  ModuleRefer::HeadquaterModule().kingdomWarFlagGroup = 2;
  // Rows 1 and 2 both have 'Belong' 1, and the later one is the answer. Row 3 has none and is
  // passed over.
  EXPECT_EQ(ConfigRefer::KingdomWarKingTitleConfig().GetKingTitleInternalId(), 2);
  EXPECT_EQ(ConfigRefer::KingdomWarFlagConfig().Find(1)->Icon(), "starred");
  EXPECT_EQ(ConfigRefer::SuperMineRefreshConfig().Find(1)->LocName(), "Lv.3 Mine");
  EXPECT_EQ(ConfigRefer::MiniWonderConfigConfig().Find(1)->LocName(), "Lv.2 Mine");
}

}  // namespace
