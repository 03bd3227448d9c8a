// Learning, switching, resetting and using talents.
#include "server/db/user_info.h"
#include "server/db/user_info_ext.h"
#include "server/features/economy/benefits.h"
#include "server/features/hud/jobs.h"
#include "server/op/item.h"
#include "server/op/talent.h"
#include "server/table/benefits.h"
#include "server/table/lord_talent_main.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

// Learns talents, switches schemes, resets them and plays a skill, and measures each step by the
// points left and by the troops' attack benefit. Both are compared with values taken while the
// fixture is constructed, before a test has learned anything. Skip() lets the VIP job and the
// skill run out within a test.
class Talents : public ServerTest {
 protected:
  static int64_t Talent(const std::string& id) { return IdOf<table::LordTalentMain>("talent_" + id); }
  static op::TalentActiveTalent Learning(std::initializer_list<std::string> talents) {
    op::TalentActiveTalent order;
    std::ranges::transform(talents, std::back_inserter(order.talents), &Talent);
    return order;
  }
  // Includes two attack levels, so AttackGained() is already 0.02 before the skill is played.
  void LearnFury() {
    Do(Learning({"attack_1_1", "attack_1_2", "health_1", "health_2", "health_3", "fury_1"}));
  }
  int64_t Points() { return Own<db::UserInfo>().talent_points; }
  double AttackGained() { return Attack() - firstAttack; }
  double Attack() {
    return Ask([](Call& call) { return BenefitValue(call, IdOf<table::Benefits>("troop_attack")); });
  }
  void BecomeVip() {
    With([](Call& call) {
      call.Own<db::UserInfoExt>().vip_points = 1'000'000'000;
      call.Own<db::UserInfoExt>().vip_job_id = StartJob(call, JobKind::Vip, Day);
    });
  }

  // The base class is ready when these are initialised, so the server can be asked here already.
  const int64_t firstPoints = Points();
  const double firstAttack = Attack();
};

TEST_F(Talents, EachLevelCostsAPointAndOnlyTheHighestCounts) {
  Do(Learning({"attack_1_1", "attack_1_2"}));
  EXPECT_EQ(Points(), firstPoints - 2);
  EXPECT_NEAR(AttackGained(), 0.02, 1e-9);
}

TEST_F(Talents, WhatCannotBeLearnedIsRefusedWhole) {
  Do(Learning({"attack_1_1"}));
  // The cases share one state, so each relies on those before it having changed nothing. Had the
  // doubled attack_1_2 been learned once, the last case would fail as already done instead of
  // running out of points.
  const std::pair<op::TalentActiveTalent, Refusal> cases[] = {
      {Learning({}), refusal::BadArgument},
      {Learning({"attack_1_1"}), refusal::AlreadyDone},
      {Learning({"attack_1_3"}), refusal::Locked},
      {Learning({"defense_1"}), refusal::Locked},
      {Learning({"attack_1_2", "attack_1_2"}), refusal::AlreadyDone},
      {Learning({"attack_1_2", "attack_1_3", "attack_1_4", "attack_1_5", "health_1", "health_2", "health_3",
                 "health_4"}),
       "You have no talent points left."},
  };
  for (const auto& [order, refusal] : cases) {
    EXPECT_TRUE(IsRefused(order, refusal));
  }
  EXPECT_EQ(Points(), firstPoints - 1);
}

TEST_F(Talents, EachSchemeHasAllPointsAndAResetLeavesTheOtherAlone) {
  Do(Learning({"attack_1_1", "attack_1_2"}));
  EXPECT_TRUE(IsRefused(op::TalentChangeTalentGroup{2}, refusal::Locked));
  BecomeVip();
  // Compared again after the VIP job has ended, so the test relies on VIP itself adding no troop
  // attack.
  const double withTalents = Attack();
  EXPECT_TRUE(IsRefused(op::TalentChangeTalentGroup{3}, refusal::BadArgument));
  Do(op::TalentChangeTalentGroup{2});
  EXPECT_EQ(Points(), firstPoints);
  EXPECT_NEAR(Attack(), withTalents - 0.02, 1e-9);

  // Two, so that the second use is refused for want of talents and not of the item.
  Give("item_lord_talent_reset", 2);
  const op::ItemUseItem reset{.i_item = GoodsId("item_lord_talent_reset"), .amount = 1};
  Do(Learning({"attack_1_1"}));
  Do(reset);
  EXPECT_EQ(Points(), firstPoints);
  EXPECT_TRUE(IsRefused(reset, "You have learned no talents."));
  Skip(Day);
  // The two points are those spent in the first scheme, which the reset in the second didn't give
  // back.
  EXPECT_EQ(Points(), firstPoints - 2) << "who is no VIP any longer has his first scheme";
  EXPECT_NEAR(Attack(), withTalents, 1e-9);
}

TEST_F(Talents, ASkillWorksForItsTimeAndThenCoolsDown) {
  const op::TalentPlaySkill fury{Talent("fury_1")};
  EXPECT_TRUE(IsRefused(fury, refusal::Locked));
  LearnFury();
  // This talent has been learned, but it is no skill that can be played.
  EXPECT_TRUE(IsRefused(op::TalentPlaySkill{Talent("attack_1_1")}, refusal::NotAllowed));
  Do(fury);
  // 0.02 from the learned levels and 0.20 from the skill.
  EXPECT_NEAR(AttackGained(), 0.22, 1e-9);
  Skip(Hour / 2);
  EXPECT_NEAR(AttackGained(), 0.02, 1e-9);
  EXPECT_TRUE(IsRefused(fury, refusal::NotReady));
  // Half an hour has passed already, so this makes 8 hours since the skill was played, not since
  // it ended.
  Skip(8 * Hour - Hour / 2);
  Do(fury);
}

}  // namespace
}  // namespace server
