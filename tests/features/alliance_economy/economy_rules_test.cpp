// The states of technologies and the limits of trade, on rows and tables of their own and without the game.
#include <gtest/gtest.h>

#include "data/db/alliance_economy.h"
#include "framework/core/server_time.h"
#include "game/features/alliance_economy/tech/alliance_tech_module.h"
#include "game/features/alliance_economy/trade/alliance_trade_module.h"
#include "support/rules_test.h"

// Feeds small config tables and database rows to the alliance's technology and trade modules and
// checks what they work out from them. The constructor makes player 5001 a member of alliance 7 at
// level 4, and each test then adds the rows that it needs. Nothing is clicked or sent: the modules
// read the rows when they are asked, so a check sees whatever has been fed before it. The order of
// the feeds within a test therefore matters.
class AllianceEconomyRules : public RulesTest {
 protected:
  AllianceEconomyRules()
      : RulesTest({{"alliance_levels",
                    R"([{"InternalId": 1, "Id": "1", "Level": 1}, {"InternalId": 3, "Id": "3", "Level": 3},
                                        {"InternalId": 9, "Id": "9", "Level": 9}])"},
                   {"alliance_research_tier", R"([
      {"InternalId": 4, "Id": "4", "Tier": 4, "ReqAllianceLevel": 1}, {"InternalId": 3, "Id": "3", "Tier": 3, "ReqAllianceLevel": 9},
      {"InternalId": 2, "Id": "2", "Tier": 2, "ReqAllianceLevel": 3}, {"InternalId": 1, "Id": "1", "Tier": 1, "ReqAllianceLevel": 1}])"},
                   {"alliance_research_main", R"([
      {"InternalId": 11, "Id": "11", "ResearchGroup": 1, "Level": 1, "Exp1": 50, "Exp2": 100, "Exp3": 100, "Exp4": 100, "Exp5": 100},
      {"InternalId": 21, "Id": "21", "ResearchGroup": 2, "Level": 1, "Exp1": -1, "Exp2": -1, "Exp3": -1, "Exp4": -1, "Exp5": -1}])"}}) {
    Feed("user_info", R"([{"uid": 5001, "alliance_id": 7}])");
    Feed("alliance", R"([{"alliance_id": 7, "level": 4}])");
    Feed("alliance_ext", R"([{"alliance_id": 7, "tech_job_id": 0, "tech_mark": 11}])");
  }
};

// Takes technology group 1 through its states one after the other. Later steps build on the rows
// of earlier ones, so they can't be reordered freely.
TEST_F(AllianceEconomyRules, ATechnologysStateFollowsItsRowAndTheRunningResearch) {
  using enum AllianceTechStatus;
  const auto& module = ModuleRefer::AllianceTechModule();
  // Feeds the row first and asks afterwards, so that the answer belongs to the state just stored.
  const auto status = [&](const char* row) {
    Feed("alliance_tech", row);
    return module.GetAllianceTechStatus(1);
  };
  // A group without a row of its own is Idle, which differs from the None of a player without an
  // alliance.
  EXPECT_EQ(module.GetAllianceTechStatus(1), Idle);
  // The donations have to reach 100. A sum of 99 is not enough, although it is well above the 50
  // of Exp1.
  EXPECT_EQ(status(R"([{"alliance_id": 7, "i_research_group": 1, "i_research": 11, "donation": 99}])"), Idle);
  EXPECT_EQ(status(R"([{"alliance_id": 7, "i_research_group": 1, "i_research": 11, "donation": 100}])"),
            CanResearch);
  EXPECT_TRUE(module.IsExpFull(1));
  EXPECT_EQ(status(R"([{"alliance_id": 7, "i_research_group": 1, "i_research": 11, "researched": 1}])"),
            Mastered);
  // Level 21 has -1 in all its Exp columns, which stands for no limit. Such a level can't be full,
  // so IsExpFull has to be false as well.
  EXPECT_EQ(status(R"([{"alliance_id": 7, "i_research_group": 1, "i_research": 21, "researched": 0}])"),
            Unlimit);
  EXPECT_FALSE(module.IsExpFull(1));
  EXPECT_EQ(status(R"([{"alliance_id": 7, "i_research_group": 1, "i_research": 99, "donation": 1}])"), Idle)
      << "a level that the tables lack";

  // The running research is known from two rows together: the alliance's tech_job_id names job 5,
  // and the trace of that job names group 1. The row with researched 1, which gave Mastered
  // before, now gives Researching, so the running job comes first.
  Feed("alliance_job", R"([{"alliance_id": 7, "job_id": 5, "event_type": 1,
    "trace": {"i_research_group": 1, "i_research": 11, "i_research_next": 0}}])");
  Feed("alliance_ext", R"([{"alliance_id": 7, "tech_job_id": 5}])");
  EXPECT_EQ(status(R"([{"alliance_id": 7, "i_research_group": 1, "i_research": 11, "researched": 1}])"),
            Researching);
  // Leaving the alliance outweighs the technology and job rows, which are still there.
  Feed("user_info", R"([{"uid": 5001, "alliance_id": 0}])");
  EXPECT_EQ(module.GetAllianceTechStatus(1), None);
  EXPECT_EQ(module.GetHighestUnlockedTier(), 0);
}

// Alliance level 4 satisfies tier 1, which needs level 1, and tier 2, which needs level 3. Tier 3
// needs level 9 and is locked, so tier 4 doesn't count although it needs only level 1. The table
// lists the tiers backwards, so the answer may not depend on the order of its rows.
TEST_F(AllianceEconomyRules, ALockedTierClosesThoseBehindIt) {
  EXPECT_EQ(ModuleRefer::AllianceTechModule().GetHighestUnlockedTier(), 2);
}

TEST_F(AllianceEconomyRules, WithoutARecordNobodyHasToWaitBeforeDonating) {
  auto& module = ModuleRefer::AllianceTechModule();
  EXPECT_EQ(module.LeftTime(), -1);
  EXPECT_FALSE(module.NeedClearCD());
  // With a record, can_donation decides: it is 0 here, so the wait has to be cleared even though
  // cd is 0 too.
  module.SetTechCd(AllianceTechCD{.cd = 0, .can_donation = 0});
  EXPECT_TRUE(module.NeedClearCD());
}

// With 13 used of 100 and a weight of 4, 87 / 4 = 21.75 leaves 21. With a limit of 12 it is -1 /
// 4, which has to become -1; plain integer division in C++ would cut it to 0 and hide that the
// limit is exceeded.
TEST_F(AllianceEconomyRules, WhatIsLeftOfALimitIsRoundedDownAndMayBeNegative) {
  const auto& trade = ModuleRefer::AllianceTradeModule();
  EXPECT_EQ(trade.GetUserTodayLeftRequestValue("gold", 4, 100), 0) << "without totals";
  // The totals are found by the whole key, kind and name together. If other_gold counted too, 18 /
  // 4 would give 4 requests and not 3. The spelling "reponse" belongs to the key and has to stay.
  Feed("city_ext", R"([{"uid": 5001, "alliance_trade": {"list": {
    "item_request_weight_gold": 13, "item_reponse_weight_speedup": 9, "other_gold": 5}}}])");
  EXPECT_EQ(trade.GetUserTodayLeftRequestValue("gold", 4, 100), 21);
  EXPECT_EQ(trade.GetUserTodayLeftRequestValue("gold", 4, 12), -1);
  EXPECT_EQ(trade.GetUserTodayRequestValue("gold", 4), 3);
  EXPECT_EQ(trade.GetUserTodayReponseValue("speedup", 2), 4);
  // Weights of zero or less must be caught before the division; the answer is then 0.
  for (const int64_t weight : {0, -1}) {
    EXPECT_EQ(trade.GetUserTodayRequestValue("gold", weight), 0);
    EXPECT_EQ(trade.GetTradeMarchWeight(weight), 0);
  }
}

// Requests for items are grouped by member, while those for resources are kept apart. Member 9
// therefore has two entries although three rows are his, and player 5001, who only asks for a
// resource, has no group.
TEST_F(AllianceEconomyRules, RequestsAreGroupedByMemberAndTitle) {
  Feed("alliance_roster", R"([{"alliance_id": 7, "uid": 9, "title": 4}])");
  Feed("alliance_trade", R"([
    {"alliance_id": 7, "uid": 9, "trade_type": "speedup", "i_config": 1},
    {"alliance_id": 7, "uid": 8, "trade_type": "travel", "i_config": 2},
    {"alliance_id": 7, "uid": 9, "trade_type": "travel", "i_config": 3},
    {"alliance_id": 7, "uid": 9, "trade_type": "resource", "ask_amount": 5, "receive_amount": 5},
    {"alliance_id": 7, "uid": 8, "trade_type": "resource", "ask_amount": 5, "receive_amount": 4},
    {"alliance_id": 7, "uid": 5001, "trade_type": "resource", "ask_amount": 5}])");
  const auto& trade = ModuleRefer::AllianceTradeModule();
  const auto groups = trade.GetTradeGroupByUID();
  ASSERT_EQ(groups.size(), 2u);
  EXPECT_EQ(groups.front().first, 9);
  EXPECT_EQ(groups.front().second.size(), 2u);
  EXPECT_TRUE(trade.GetTradeGroupByAllianceTitle(4, groups).contains(9));
  // Member 8 has no row in the roster, so his requests are found under title 0 and are not lost.
  EXPECT_TRUE(trade.GetTradeGroupByAllianceTitle(0, groups).contains(8)) << "he has left the alliance";
  // Of the three resource requests, that of member 9 is left out because he has received 5 of 5,
  // and that of 5001 because it is the player's own. Only member 8, with 4 of 5, still needs
  // something.
  ASSERT_EQ(trade.GetAllianceResourceTradeData().size(), 1u);
  EXPECT_EQ(trade.GetAllianceResourceTradeData().front()->uid, 8);
}
