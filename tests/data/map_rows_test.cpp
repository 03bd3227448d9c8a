// What the rows of the kingdom map work out: marches, rallies, wonders, mines and tiles.
#include "data/database_world.h"
#include "data/db/kingdom_map.h"
#include "data/db/march.h"
#include "data/db/rally.h"
#include "data/db/super_mine.h"
#include "data/db/wonder.h"

namespace {

// Feeds rows written as JSON-like text into the databases and checks what the cells derive from
// them. March and Rally store one row and hand back the cell the database holds, so a test can
// send further rows and ask the same pointer again. Where time matters, AtOneSecond supplies `now`
// and the test places its start and end times around it. Several tests leave out a related row,
// delete it or send it late, because a cell has to answer in that state too.
class MapRows : public DatabaseWorld {
 protected:
  /// A new march with the id 1 that is on its way, unless `columns` say otherwise.
  std::shared_ptr<MarchDatabaseCell> March(const std::string& columns) {
    // Rows are merged on update, so without this delete the columns of an earlier call would show
    // through in the next case. It also removes marches added with Set, so a test that needs two
    // of them adds the second after this call.
    Receive("{'del_all':['march']}");
    // `columns` come after the defaults and may repeat a key: with `'end_time':6` the later value
    // has to win over 99999999999. The defaults give a march that began long ago and ends far in
    // the future.
    Set("march", "{'kid':1,'uid':2,'march_id':1,'state':'marching','start_time':5,'end_time':99999999999," +
                     columns + "}");
    return DBRefer::MarchDatabase().GetMarch(1);
  }
  std::shared_ptr<RallyDatabaseCell> Rally(const std::string& columns) {
    // Nothing is deleted here, unlike in March, so columns that a second call leaves out keep
    // their earlier values.
    Set("rally", "{'kid':1,'alliance_id':9,'rally_id':3," + columns + "}");
    return DBRefer::RallyDatabase().FindCell(3);
  }
};

// The key 'abc' is no number and is dropped, while '103' stays with 0 because its value is no
// number. The load is 5 * 3000000000 = 15000000000, more than 32 bits hold, and 102 adds nothing
// as it has no load entry. The gather rate is 7200 per hour / 3600 = 2; the stored `gather_rate`
// of 9 is not used.
TEST_F(MapRows, TroopsOfAMarch) {
  const auto march = March(
      "'troops':{'101':5,'abc':3,'102':7,'103':{}},"
      "'battle_log':{'unit_troop_load':{'101':3000000000},'gather_per_hour':7200,'gather_rate':9}");
  EXPECT_THAT(Entries(march->CurrentTroops()), ElementsAre(Pair(101, 5), Pair(102, 7), Pair(103, 0)));
  EXPECT_EQ(march->TroopsCount(), 12);
  EXPECT_EQ(march->GetTroopLoad(), 15000000000);
  EXPECT_EQ(march->GetGatherRate(), 2);
  EXPECT_EQ(march->GetMarchUnitInfoList()->size(), 3u);
  // A `troops` column that is an array gives no list at all, so callers have to check the pointer
  // before they read it.
  EXPECT_FALSE(March("'troops':[]")->GetMarchUnitInfoList());
}

TEST_F(MapRows, AGarrisonCountsTheMarchesOfTheSameBlock) {
  int64_t troops = 0;
  DBRefer::MiniWonderDatabase().OnChanged.Add(
      [&](const auto& wonder) { troops = wonder->TroopTotalCount(); });
  // The wonder stands before the march in this message, yet its OnChanged handler must already
  // find the march. That holds only if the rows of the whole message are stored before the
  // handlers run. User 7 points to march 1 with 5 troops; march 2 of user 8 is unknown and adds
  // none. TroopCount still gives 2, one for each entry of the wonder's `troops`.
  Receive(
      "{'set':{'mini_wonder':[{'kid':1,'i_mini_wonder_id':1,'troops':{'7':1,'8':2}}],"
      "'march':[{'kid':1,'uid':7,'march_id':1,'troops':{'101':5}}]}}");
  EXPECT_EQ(troops, 5) << "although the march's own listeners have not run yet";
  EXPECT_EQ(DBRefer::MiniWonderDatabase().FindCell(1, 1)->TroopCount(), 2);
}

TEST_F(MapRows, TimesOfAMarchStayWithinItsDuration) {
  const auto times = [](int64_t start, int64_t end) {
    return AtOneSecond([=](int64_t now) {
      MarchDatabaseCell march;
      march.start_time = now + start;
      march.end_time = now + end;
      return std::tuple(march.Elapsed(), march.Remaining(), march.Progress(), march.IsTimeout());
    });
  };
  // 25 of 100 seconds have passed, which makes 0.25.
  EXPECT_EQ(times(-25, 75), std::tuple(25, 75, 0.25f, false));
  // Before its start a march has its full duration left, 30 - 10 = 20, and not the 30 seconds
  // until its end.
  EXPECT_EQ(times(10, 30), std::tuple(0, 20, 0.0f, false));
  // After the end the elapsed time stops at the duration, -10 + 30 = 20, instead of growing to 30.
  EXPECT_EQ(times(-30, -10), std::tuple(20, 0, 1.0f, true));
  // A march without duration counts as complete, which avoids a division by zero. It is not timed
  // out yet, since the end has to lie before `now`.
  EXPECT_EQ(times(0, 0), std::tuple(0, 0, 1.0f, false));
}

TEST_F(MapRows, WhatThePlayerMayDoWithAMarch) {
  Set("user_info", "{'uid':ME,'alliance_id':9},{'uid':7,'alliance_id':9}");
  // The rally belongs to the player, which is what lets him send back the march of user 7 that
  // names rally 3 below.
  Rally("'uid':ME,'state':'rallying'");
  // User 2 of the default row has no user_info, so he counts as a stranger, and his march is
  // listed only when it attacks alliance 9. An ally's attack is listed but can't be sped up,
  // unless it joins the player's rally. A reinforcement sent to the player can be sped up and sent
  // back, but not if it is his own. A march that has ended or is going home allows nothing.
  const struct {
    const char* columns;
    bool isListed, canSpeedUp, canRepatriate;
  } cases[] = {
      {"'uid':ME,'sub_type':'city_attack'", true, true, false},
      {"'uid':ME,'sub_type':'city_attack','end_time':6", false, false, false},
      {"'uid':ME,'sub_type':'city_attack','state':'goHome'", false, false, false},
      {"'uid':7,'sub_type':'wonder_attack'", true, false, false},
      {"'sub_type':'city_attack'", false, false, false},
      {"'sub_type':'mini_wonder_attack','opp_alliance_id':9", true, false, false},
      {"'sub_type':'mini_wonder_reinforce','opp_alliance_id':9", false, false, false},
      {"'uid':7,'sub_type':'city_attack','rally_id':3", false, true, true},
      {"'type':'reinforce','opp_uid':ME", false, true, true},
      {"'type':'reinforce','uid':ME,'opp_uid':ME", false, true, false},
  };
  for (const auto& [columns, isListed, canSpeedUp, canRepatriate] : cases) {
    const auto march = March(columns);
    EXPECT_EQ(march->CanShowInWarList(), isListed) << columns;
    EXPECT_EQ(march->CanSpeedUp(), canSpeedUp) << columns;
    EXPECT_EQ(march->CanRepatriate(), canRepatriate) << columns;
  }
  // The rally has moved on to `wait_attack`, but a member that is still marching can be sent home.
  Rally("'uid':ME,'state':'wait_attack'");
  EXPECT_TRUE(March("'uid':7,'sub_type':'city_attack','rally_id':3")->CanRepatriate()) << "a straggler";
}

TEST_F(MapRows, CaptionsOfAMarch) {
  // Each entry holds the state, the timer caption and the state caption. Where a state has no
  // caption, the timer falls back to the text passed in, here "?", and the state to an empty text.
  // "18" and "-1" check that a number written as text is not taken for the value of a state.
  const char* cases[][3] = {{"marching", "id_to_coordinates_num", "id_marching"},
                            {"done", "?", ""},
                            {"holding_super_mine", "id_uppercase_occupying", ""},
                            {"goHome", "id_uppercase_returning", "time_bar_uppercase_returning"},
                            {"demolishing", "id_uppercase_sabotaging", "id_uppercase_sabotaging"},
                            {"18", "?", ""},
                            {"-1", "?", ""}};
  for (const auto& [state, timer, text] : cases) {
    const auto march = March(std::string("'state':'") + state + "'");
    EXPECT_EQ(march->GetTimerDescription("?"), timer) << state;
    EXPECT_EQ(march->GetStateDescription(), text) << state;
  }
}

TEST_F(MapRows, RebelsMarchInWaves) {
  // Neither row has the type 0, so the 0 expected for the uid 1000000000000 means that no type was
  // found.
  Table("event_fallen_knight_main",
        "{'InternalId':1,'Id':'a','Level':0,'Type':3},{'InternalId':2,'Id':'b','Level':1,'Type':2}");
  EXPECT_EQ(March("'uid':1000000000000")->RebelMarchType(), 0);
  EXPECT_TRUE(March("'uid':1000000000001")->IsRebelRally());
  EXPECT_FALSE(March("'uid':1000000000002")->IsRebelRally());
}

TEST_F(MapRows, AMarchOfARallyTakesTargetAndBeastFromIt) {
  // The rally is not known yet: the march falls back to its own `opp_id` of 4, but its own beast 5
  // is not shown.
  const auto march = March("'rally_id':3,'type':'rally_attack','opp_id':4,'i_beast':5");
  EXPECT_EQ(std::tuple(march->TargetOppId(), march->GetBeastToShow(), march->IsMiniWonderMarch()),
            std::tuple(4, 0, false));
  // Set is used because March would delete march 1, to which the test still holds a pointer.
  Set("march", "{'kid':1,'uid':7,'march_id':2,'i_beast':6}");
  // The rally's row now supplies the target 8. Its leader 7 is listed in `slots_info` with march
  // 2, and the beast 6 comes from there.
  Rally("'uid':7,'opp_resource_id':8,'opp_resource_type':14,'slots_info':{'7':2}");
  EXPECT_EQ(std::tuple(march->TargetOppId(), march->GetBeastToShow(), march->IsMiniWonderMarch()),
            std::tuple(8, 6, true));
  Delete("rally", "{'kid':1,'alliance_id':9,'rally_id':3}");
  // The march still carries `rally_id` 3, but must not hand out the deleted row.
  EXPECT_EQ(march->Rally(), nullptr);
}

TEST_F(MapRows, ATradeSlotFollowsItsLatestMarch) {
  March("'sub_type':'trade_sell','battle_log':[{'slot_id':4}]");
  const auto add = [this](int uid, int marchId, const char* log) {
    Set("march", "{'kid':1,'uid':" + std::to_string(uid) + ",'march_id':" + std::to_string(marchId) +
                     ",'sub_type':'trade_get','battle_log':[" + log + "]}");
  };
  // Marches 1 and 2 of user 2 both name slot 4, and the later one wins even though one sells and
  // the other gets.
  add(2, 2, "{'slot_id':4}");
  // The log entry 5 is no object and names no slot. It must not be read as slot 0, which the last
  // check asks for.
  add(2, 3, "5");
  // The same slot number of another player must not displace march 2.
  add(7, 4, "{'slot_id':4}");
  const MarchDatabase& marches = DBRefer::MarchDatabase();
  EXPECT_EQ(marches.GetTradeMarch(2, 4), marches.GetMarch(2));
  EXPECT_EQ(marches.GetTradeMarch(2, 0), nullptr);
}

TEST_F(MapRows, StuckMarchesGoWithoutEvents) {
  March("'sub_type':'trade_get','battle_log':[{'slot_id':4}]");
  // March 2 ended at 9, long ago, and is the one to be cleared; march 1 ends far in the future and
  // stays.
  Set("march", "{'kid':1,'uid':2,'march_id':2,'end_time':9,'sub_type':'trade_sell','battle_log':[5]}");
  MarchDatabase& marches = DBRefer::MarchDatabase();
  marches.OnDelete.Add([](const auto&) { ADD_FAILURE(); });
  EXPECT_EQ(marches.ClearStuckMarches(), 1);
  // Handling the pending changes gives a queued delete event the chance to reach the handler
  // above, which would fail the test.
  marches.HandleDataChanges();
  EXPECT_THAT(Each(marches.All(), &MarchDatabaseCell::march_id), ElementsAre(1));
}

TEST_F(MapRows, JoinersOfARallyHaveAMarch) {
  // User 5002 has march 0, which is none, and 'x' is no number. '05001' is not how 5001 is
  // written, so its 78 must not replace the 77.
  const auto rally = Rally("'slots_info':{'5001':77,'5002':0,'x':12,'05001':78}");
  EXPECT_THAT(Entries(rally->GetJoiners()), ElementsAre(Pair(5001, 77)));
  // Marches() is wider than GetJoiners(): it has two entries here, where just one joiner is left.
  EXPECT_EQ(rally->Marches().size(), 2u);
  EXPECT_TRUE(rally->CanJoin());
  // A player who already has a slot can't join again.
  EXPECT_FALSE(Rally("'slots_info':{'ME':1}")->CanJoin());
}

TEST_F(MapRows, ARallyIsTimedByItsPhase) {
  // The march runs from 30 seconds ago to 10 ahead, 30 / 40 = 0.75, and the rally from 20 ago to
  // 60 ahead, 20 / 80 = 0.25. The results therefore tell which of the two was used: the rally's
  // own times while it gathers, a march's times afterwards. March 2 has no row, so in those later
  // phases nothing is left to show.
  const auto phase = [this](const std::string& state, int64_t marchId) {
    return AtOneSecond([&](int64_t now) {
      March(Format("'state':'marching','start_time':{0},'end_time':{1}", now - 30, now + 10));
      const std::string members = "{'2':" + std::to_string(marchId) + "}";
      const auto rally = Rally(Format("'uid':2,'state':'{0}','march_id':{1},'time_start':{2},'time_end':{3}",
                                      state, marchId, now - 20, now + 60) +
                               ",'slots_info':" + members);
      return std::tuple(rally->Remaining(), rally->Progress(), rally->CanShow());
    });
  };
  EXPECT_EQ(phase("rallying", 1), std::tuple(60, 0.25f, true));
  EXPECT_EQ(phase("marching", 1), std::tuple(10, 0.75f, true));
  EXPECT_EQ(phase("marching", 2), std::tuple(0, 0.0f, false));
  EXPECT_EQ(phase("wait_attack", 1), std::tuple(10, 0.75f, true)) << "for its last member";
  EXPECT_EQ(phase("wait_attack", 2), std::tuple(0, 0.0f, false));
}

TEST_F(MapRows, TheKingsSkillsAndGiftsKeepWhatAnUpdateLeavesOut) {
  const auto seen = AtOneSecond([this](int64_t now) {
    // The first ten characters are the UTC date, which is the key under which the uses of a day
    // are counted.
    const std::string today = TimeUtils::UnixTimeStmapToUtcDateTime(now).substr(0, 10);
    Set("wonder",
        "{'kid':1,'king_gifts':{'sent_num':{'4':2},'sent_users':[7]},'king_skill_info':{'2':{'cd':" +
            std::to_string(now + 30) + "},'1':{'cd':5,'daily_use_times':{'2001-01-01':9,'" + today +
            "':3}}}}");
    // This update leaves out `sent_num`, skill 2 and most of skill 1, and all of them must
    // survive. The list `sent_users` is replaced as a whole, so 8 takes the place of 7.
    Set("wonder", "{'kid':1,'king_gifts':{'sent_users':[8]},'king_skill_info':{'1':{'use_times':4}}}");
    const auto wonder = DBRefer::WonderDatabase().FindCell(1);
    return std::tuple(wonder->GetCD(1), wonder->GetCD(2), wonder->GetTodayUseTimes(1),
                      wonder->GetTodayUseTimes(2));
  });
  // The cooldown of skill 1 ended at 5 and gives 0, not a negative number. Of its uses, the 3 of
  // today count and the 9 of 2001 do not.
  EXPECT_EQ(seen, std::tuple(0, 30, 3, 0));
  EXPECT_THAT(Entries(DBRefer::WonderDatabase().FindCell(1)->SentNum), ElementsAre(Pair("4", 2)));
  EXPECT_THAT(DBRefer::WonderDatabase().FindCell(1)->SentUsers, ElementsAre(8));
}

TEST_F(MapRows, OneTimerOfASuperMineRunsAtATime) {
  // Both timers started 900 seconds ago, and the owner decides which one runs. Without an owner
  // the idle time shrinks, 1800 - 900 = 900, and the gather time stays at 3600. With owner 9 the
  // gather time shrinks to 2700 and the idle time stays full. A mine with no idle time left is
  // expired even while it is owned.
  const auto timers = [](int64_t owner, int32_t idleTime) {
    return AtOneSecond([=](int64_t now) {
      SuperMineDatabaseCell mine;
      mine.owner_alliance_id = owner;
      mine.start_gather_time = mine.start_idle_time = now - 900;
      mine.remain_gather_time = 3600;
      mine.remain_idle_time = idleTime;
      return std::tuple(mine.GetRemainGatherTime(), mine.GetRemainIdleTime(), mine.GetIdleTimeProgress(),
                        mine.IsExpired());
    });
  };
  EXPECT_EQ(timers(0, 1800), std::tuple(3600, 900, 0.5f, false));
  EXPECT_EQ(timers(0, 600), std::tuple(3600, 0, 0.0f, true));
  EXPECT_EQ(timers(9, 600), std::tuple(2700, 600, 1.0f, false));
  EXPECT_EQ(timers(9, 0), std::tuple(2700, 0, 0.0f, true));
}

TEST_F(MapRows, TilesOfPlayersFollowTheirOwnersAlliance) {
  // No user row exists yet, so the city answers with the alliance 2 of its own column. A size that
  // is not sent counts as 1.
  Set("kingdom_map",
      "{'kid':1,'map_x':1,'map_y':1,'resource_type':4,'owner_id':7,'alliance_id':2,'scout_info':{'mail_id':5}"
      "},"
      "{'kid':1,'map_x':2,'map_y':2,'resource_type':6,'owner_id':7,'alliance_id':2,'size_x':3}");
  const auto city = DBRefer::KingdomMapDatabase().FindCell(1, 1, 1);
  const auto monster = DBRefer::KingdomMapDatabase().FindCell(1, 2, 2);
  EXPECT_EQ(std::tuple(city->size_x, monster->size_x, monster->size_y), std::tuple(1, 3, 1));
  EXPECT_EQ(city->AllianceID(), 2);
  Set("user_info", "{'uid':7,'alliance_id':3},{'uid':8,'alliance_id':5}");
  EXPECT_EQ(city->AllianceID(), 3);
  // The tile of type 6 has the same owner, but keeps the alliance of its own column.
  EXPECT_EQ(monster->AllianceID(), 2);
  // Deleting and adding user 7 again makes a new row, so a tile that held on to the old one would
  // still answer 3.
  Delete("user_info", "{'uid':7}");
  Set("user_info", "{'uid':7,'alliance_id':4}");
  EXPECT_EQ(city->AllianceID(), 4) << "not the deleted row's";
  // The new owner 8 has to be looked up again, while the scout info, which this update leaves out,
  // stays.
  Set("kingdom_map", "{'kid':1,'map_x':1,'map_y':1,'owner_id':8}");
  EXPECT_EQ(city->AllianceID(), 5);
  EXPECT_EQ(city->ScoutInfo()->mail_id, 5);
}

}  // namespace
