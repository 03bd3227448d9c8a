// From a log to deaths in the scene: reading, frames, counts and the controller.
#include "data/config/troops.h"
#include "game/features/battle/battle_module.h"
#include "game/features/battle/timeline/battle_controller.h"
#include "game/features/player/player_module.h"
#include "support/story.h"

namespace {

int32_t ClassId(const char* name) {
  return ConfigRefer::UnitTypeClassConfig().s2i(name);
}

/// 1,000 archers attack 1,000 swordsmen.
Json LogWithRounds(const std::string& rounds) {
  return Json::Parse(R"({"overview": {"attacker": {"uid": 1}, "defender": {"uid": 2}}, "battle_log": {
    "winner": "attacker", "end_troops": {}, "round": )" +
                     rounds + R"(,
    "start_troops": {"attacker": {"ranged_sniper": 1000}, "defender": {"infantry_commando": 1000}}}})");
}

// Builds one round as text. The entry stands under "attacker", the side that kills, while the
// class inside names who falls: SwordsmenFall(6, 5) lets 6 swordsmen fall to soldiers and 5 to
// beasts.
std::string SwordsmenFall(int bySoldiers, int byBeasts = 0) {
  const auto kills = [](int count) { return Json::Object({{"infantry_commando", count}}); };
  return Json::Object({{"attacker",
                        Json::Object({{"army_kill", kills(bySoldiers)}, {"skill_kill", kills(byBeasts)}})}})
      .Write();
}

// ASSERT_TRUE needs a void function, so an unreadable log is noted as a failure here and the
// caller still gets the data.
BattleData DataWithRounds(const std::string& rounds) {
  BattleData data;
  EXPECT_TRUE(data.Init(LogWithRounds(rounds)));
  return data;
}

class BattleLogTest : public YoungStory {};

TEST_F(BattleLogTest, WhatIsRequiredIsReadStrictlyAndTheRestLeniently) {
  // The depth decides: a side that is no object or an unknown class is passed over, but kills that
  // are no object and counts that are text or negative refuse the whole log.
  const std::pair<const char*, bool> rounds[] = {
      {"[]", true},
      {"null", true},
      {R"([{"attacker": 3}])", true},
      {R"([{"attacker": {"army_kill": {"wizards": 1}}}])", true},
      {"{}", false},
      {"[3]", false},
      {R"([{"attacker": {"army_kill": [1]}}])", false},
      {R"([{"attacker": {"army_kill": {"ranged_sniper": "many"}}}])", false},
      {R"([{"attacker": {"army_kill": {"ranged_sniper": -1}}}])", false},
  };
  for (const auto& [text, isRead] : rounds) {
    EXPECT_EQ(BattleData().Init(LogWithRounds(text)), isRead) << text;
  }
  for (const char* text :
       {"", "[]", R"({"battle_log": {"start_troops": {}}})", R"({"battle_log": {"start_tro)"}) {
    EXPECT_FALSE(BattleData().Init(Json::Parse(text))) << text;
  }
}

TEST_F(BattleLogTest, TheRoleGoesBeforeTheUserId) {
  BattleModule& battle = ModuleRefer::BattleModule();
  Json log = LogWithRounds("[]");
  // By his uid the player attacks. The role "defender" overrules that, while "onlooker" names
  // neither side and leaves the decision to the uid.
  log.Find("overview")->Find("attacker")->Set("uid", ModuleRefer::PlayerModule().Uid());
  for (const auto& [role, attacks] : {std::pair("", true), {"defender", false}, {"onlooker", true}}) {
    log.Set("role", role);
    battle.AutoEnd = true;
    ASSERT_TRUE(battle.InitializeBattle(log));
    EXPECT_EQ(battle.MeIsAttacker(), attacks) << role;
    EXPECT_FALSE(battle.AutoEnd) << "an earlier replay's option";
  }
}

TEST_F(BattleLogTest, FramesHoldTheirOwnKillsAndTheTotalsSoFar) {
  BattleTimeline timeline;
  // Frame 1 has no kills of its own, so it is at its end at once, yet the 4 dead of frame 0 are
  // still left to be shown. The total is 4 + 6 + 5 = 15, in the defenders' place.
  timeline.Init(DataWithRounds("[" + SwordsmenFall(4) + ", {}, " + SwordsmenFall(6, 5) + "]").battleLog);
  const int32_t swordsmen = ClassId("infantry_commando");
  EXPECT_TRUE(timeline.GetFrame(1).IsFrameEnd());
  EXPECT_EQ(timeline.GetFrame(1).GetSoldierKillLeftCount(swordsmen, false), 4);
  EXPECT_EQ(timeline.GetFrame(2).GetFrameSoldierData(swordsmen, false)->frameSoldierKill, 6);
  EXPECT_EQ(timeline.GetLastFrame()->GetTotalKill(), (std::pair<int64_t, int64_t>(0, 15)));
}

TEST_F(BattleLogTest, DeathsArePlannedInSinglePrecision) {
  struct Case {
    int64_t real, scene;
    int bySoldiers, byBeasts;
    // killPoint is the deaths per figure, rounded down; the first figures share the remainder. 999
    // deaths on 19 figures give 52 and leave 11, so 11 figures take 53 each, up to the threshold
    // of 583, and the other 8 take 52.
    int64_t soldierFigures, beastFigures, killPoint, threshold;
  };
  for (const Case& c : {Case{1000, 20, 500, 230, 10, 5, 50, 0}, Case{10, 20, 3, 0, 6, 0, 0, 3},
                        Case{1000, 20, 1000, 1, 20, 1, 50, 0}, Case{1000, 20, 999, 1, 19, 1, 52, 583},
                        Case{1000, 0, 500, 5, 0, 0, 0, 0}}) {
    BattleTimeline timeline;
    timeline.Init(DataWithRounds("[{}, " + SwordsmenFall(c.bySoldiers, c.byBeasts) + "]").battleLog);
    const BattleContext::SoldierCountInfo info(c.real, c.scene, false, ClassId("infantry_commando"),
                                               timeline);
    EXPECT_EQ(std::tie(info.soldierSceneCount, info.beastSceneCount, info.soldierKillPoint,
                       info.soldierkillPointThresh),
              std::tie(c.soldierFigures, c.beastFigures, c.killPoint, c.threshold))
        << c.bySoldiers << " and " << c.byBeasts << " of " << c.real;
  }
}

TEST(Morale, ItMovesFromTheMiddleToTheWinner) {
  const MoraleContext victory{100, 100, 0.1f, 0.9f};
  EXPECT_FLOAT_EQ(victory.AttackMorale(0, 0, true), 0.5f);
  EXPECT_FLOAT_EQ(victory.AttackMorale(5, 45, true), 0.75f);
  // The braces need parentheses around them, since the preprocessor would take their commas for
  // the macro's own.
  EXPECT_FLOAT_EQ((MoraleContext{100, 100, 0.9f, 0.1f}.AttackMorale(45, 5, false)), 0.25f);
  EXPECT_FLOAT_EQ((MoraleContext{100, 100, 0.5f, 0.5f}.AttackMorale(5, 45, true)), 0.5f);
}

class ControllerTest : public YoungStory {
 protected:
  void Start(const std::string& rounds) {
    swordsmen = ClassId("infantry_commando");
    controller->Init(DataWithRounds(rounds));
    controller->AddSoldierCount(ClassId("ranged_sniper"), true, 1000, 20);
    controller->AddSoldierCount(swordsmen, false, 1000, 20);
  }
  void TearDown() override {
    // A handler may hold references to locals of the test body, which are gone by now, so it is
    // removed before the controller is released.
    controller->SoldierDieEvent.Clear();
    controller->Release();
    YoungStory::TearDown();
  }
  bool Strike() { return controller->AttackSoldier(swordsmen, false, true); }

  std::shared_ptr<BattleController> controller = std::make_shared<BattleController>();
  int32_t swordsmen = 0;
};

TEST_F(ControllerTest, EachBlowSpendsOneFiguresWorthAndAFrameTakesItsTime) {
  // One figure stands for 1,000 / 20 = 50 soldiers. The first 120 deaths bear three blows, the
  // third beginning on the last 20, and the fourth figure has to wait for the next round.
  Start("[{}, " + SwordsmenFall(120) + ", " + SwordsmenFall(80) + "]");
  EXPECT_FALSE(controller->AttackSoldier(swordsmen, false, false)) << "no beast has killed in this round";
  EXPECT_TRUE(Strike() && Strike() && Strike());
  EXPECT_FALSE(Strike());
  player.Pass(0.3s);
  EXPECT_FALSE(Strike()) << "it only ends the frame";
  EXPECT_TRUE(Strike());
  EXPECT_FALSE(controller->CheckEnd());
  EXPECT_FALSE(Strike()) << "800 soldiers still fill 16 figures";
  EXPECT_TRUE(controller->CheckEnd());
}

TEST_F(ControllerTest, TheLogIsPlayedToItsEndThoughNobodyStrikes) {
  Start(R"([{}, {}, {"defender": {"army_kill": {"wizards": 7}}}, )" + SwordsmenFall(100, 50) + "]");
  std::vector<bool> bySoldiers;
  // The handler plays the scene's part and strikes when a death is announced. 100 deaths by
  // soldiers are two figures and 50 by beasts one, hence true, true, false; the wizards are of no
  // known class and add nothing.
  controller->SoldierDieEvent.Add([&](int32_t unit, bool isAttacker, bool isSoldierKill) {
    bySoldiers.push_back(isSoldierKill);
    EXPECT_TRUE(controller->AttackSoldier(unit, isAttacker, isSoldierKill));
  });
  player.Until(
      "the battle ends", [&] { return controller->CheckEnd(); }, 40s);
  EXPECT_EQ(bySoldiers, std::vector({true, true, false}));
}

}  // namespace
