// The throne's garrison, the war's phases and the player's attacks, on rows of their own and without the
// game.
#include <gtest/gtest.h>

#include <limits>

#include "data/db/user_info_ext.h"
#include "framework/core/server_time.h"
#include "game/base/event_constant.h"
#include "game/features/throne/headquarters/headquater_module.h"
#include "game/features/throne/skills/kingdom_skill_module.h"
#include "game/features/throne/wonders/wonder_module.h"
#include "game/features/throne/wonders/wonder_tower_module.h"
#include "support/rules_test.h"

// The player is 5001 of kingdom 1 and alliance 7. The modules read the fed rows as if a server had
// sent them.
class ThroneRules : public RulesTest {
 protected:
  ThroneRules()
      : RulesTest({{"game_configs", R"([{"InternalId": 1, "Id": "kingdom_name_change_cd", "Value": "600"}])"},
                   {"kingdom_war_king_skill", R"([{"InternalId": 1, "Id": "mint",
                                             "TimesType": 1, "DailyMaxUse": 3},
                                            {"InternalId": 2, "Id": "fire", "TimesType": 2, "MaxUse": 3}])"}}) {
    Feed("user_info", R"([{"uid": 5001, "kid": 1, "alliance_id": 7}])");
  }
};

TEST_F(ThroneRules, AGarrisonHasASlotForEachKnownMarchAndOneFreePlace) {
  // Marches 11 and 13 are known but 12 isn't, although the garrison below names it.
  Feed("march", R"([{"kid": 1, "uid": 5001, "march_id": 11, "troops": {"1": 300}},
                    {"kid": 1, "uid": 102, "march_id": 13, "troops": {"1": 200}}])");
  const char* row = R"([{"kid": 1, "state": 1, "troops": {"5001": 11, "101": 12, "102": 13}}])";
  // The same row comes twice to show that the slots are built anew and don't pile up: two known
  // marches and one free place make 3 each time.
  for (int times = 0; times < 2; ++times) {
    Feed("wonder", row);
    const auto wonder = ModuleRefer::WonderModule().GetWonder(1);
    ASSERT_EQ(wonder->slots().size(), 3u);
    EXPECT_EQ(wonder->slots()[0]->status(), TroopSlotStatus::Self);
    EXPECT_EQ(wonder->slots()[2]->status(), TroopSlotStatus::Empty);
    // As long as no capacity has been set, the room left counts as unlimited.
    EXPECT_EQ(wonder->LeftCapacity(), std::numeric_limits<int64_t>::max());
  }
  const auto wonder = ModuleRefer::WonderModule().GetWonder(1);
  wonder->SetCapacity(1000);
  // The troops of the known marches are subtracted: 1000 - 300 - 200.
  EXPECT_EQ(wonder->LeftCapacity(), 500);
  EXPECT_EQ(wonder->GetSlot(102), wonder->slots()[1]);
  EXPECT_FALSE(wonder->GetSlot(101));
}

TEST_F(ThroneRules, TheSecondVisitToAKingdomShowsWhoHoldsItsThroneAndTowersNow) {
  // The rows are deleted after each round. If the throne or tower of the first visit were kept,
  // the second would still name 101.
  for (const char* holder : {"101", "102"}) {
    const std::string owner = std::string(R"("owner_uid": )") + holder;
    Feed("wonder", R"([{"kid": 2, )" + owner + "}]");
    Feed("wonder_tower", R"([{"kid": 2, "tower_id": 1, )" + owner + "}]");
    EXPECT_EQ(std::to_string(ModuleRefer::WonderModule().GetWonder(2)->OwnerUid()), holder);
    EXPECT_EQ(std::to_string(ModuleRefer::WonderTowerModule().GetTower(2, 1)->OwnerUid()), holder);
    ReceiveBlock(
        Json::Parse(R"({"del": {"wonder": [{"kid": 2}], "wonder_tower": [{"kid": 2, "tower_id": 1}]}})"));
  }
}

TEST_F(ThroneRules, TheFirstReadingOfANewPhaseTellsOfIt) {
  using enum WonderModule::EventStatus;
  const WonderModule& war = ModuleRefer::WonderModule();
  int changes = 0;
  // Counts how often a change of phase is announced, which happens when the phase is read.
  const EventListener count = [&changes](const IEvent&) { ++changes; };
  EventManager::Instance().AddListener(EventConstant::ACTIVITY_WONDER_STATE_CHANGE, count);
  struct Case {
    int locks;
    int state;
    WonderModule::EventStatus phase;
  };
  // The phase depends on locks and state together: state 3 is Monster with two locks but UnOpen
  // with none. State 1 is Fighting without locks and UnOpen with one.
  for (const Case& now : {Case{3, 0, Lock}, Case{2, 3, Monster}, Case{0, 2, Protect}, Case{0, 1, Fighting},
                          Case{0, 3, UnOpen}, Case{1, 1, UnOpen}, Case{0, 4, UnOpen}}) {
    Feed("wonder", R"([{"kid": 1, "lock_num": )" + std::to_string(now.locks) + R"(, "state": )" +
                       std::to_string(now.state) + "}]");
    EXPECT_EQ(war.EventState(), now.phase) << now.locks << " locks, state " << now.state;
    // The second reading finds the same phase and must not announce it again.
    EXPECT_EQ(war.EventState(), now.phase);
  }
  // Seven rows give five changes, since the last three are all UnOpen and count once.
  EXPECT_EQ(changes, 5);
}

TEST_F(ThroneRules, OnlyWhatIsLimitedByDayCanBeUsedAnewTheNextDay) {
  // Both skills were used 3 times on a day long past. The first has a limit of 3 a day and is
  // fresh again, while the second has a limit of 3 in total and is used up.
  Feed("wonder",
       R"([{"kid": 1, "king_skill_info": {"1": {"use_times": 3, "daily_use_times": {"2001-01-01": 3}},
                                                    "2": {"use_times": 3, "daily_use_times": {"2001-01-01": 3}}}}])");
  EXPECT_EQ(ModuleRefer::KingdomSkillModule().GetRemainTimes(1, 1), 3);
  EXPECT_EQ(ModuleRefer::KingdomSkillModule().GetRemainTimes(1, 2), 0);
}

TEST_F(ThroneRules, TheRoleFollowsTheKingAndHisAlliance) {
  using enum RoleInHeadquater;
  const HeadquaterModule& headquarters = ModuleRefer::HeadquaterModule();
  const auto role = [&](const char* row) {
    Feed("wonder", row);
    return headquarters.GetRoleInHeadquater();
  };
  EXPECT_EQ(headquarters.GetRoleInHeadquater(), CITIZEN);
  // The throne belongs to the player's alliance and has no king, but the alliance's row hasn't
  // come yet. Its leader is unknown, so he counts as an ordinary citizen until the next feed.
  EXPECT_EQ(role(R"([{"kid": 1, "king_alliance_id": 7, "king_uid": 0}])"), CITIZEN);
  Feed("alliance", R"([{"alliance_id": 7, "alliance_creator_id": 5001, "name": "Us", "acronym": "US"}])");
  EXPECT_EQ(headquarters.GetRoleInHeadquater(), NO_KING_ALLIANCE_LEADER);
  int64_t king = 0;
  // The listener asks the module for the king from within the notification, so the module must not
  // answer with the old king at that moment.
  const auto follow = [&](const std::shared_ptr<WonderDatabaseCell>& row) {
    king = ModuleRefer::WonderModule().GetWonder(row->kid)->KingUid();
  };
  DBRefer::WonderDatabase().OnChanged.Add(follow);
  EXPECT_EQ(role(R"([{"kid": 1, "king_uid": 101}])"), CITIZEN);
  EXPECT_EQ(king, 101) << "whoever hears of the row finds the new king";
  EXPECT_EQ(role(R"([{"kid": 1, "king_uid": 5001}])"), CHIEF);

  const int64_t now = ServerTime::Now();
  // The last change of name lies 50 seconds in the future. Counted plainly the wait would be 650,
  // but it is capped at the 600 of the table.
  Feed("wonder",
       R"([{"kid": 1, "name": "North", "last_change_name_time": )" + std::to_string(now + 50) + "}]");
  EXPECT_EQ(headquarters.GetZoneName(1), "North#1");
  EXPECT_EQ(headquarters.GetZoneNameCD(1), 600) << "a clock that is wrong makes nobody wait longer";
}
