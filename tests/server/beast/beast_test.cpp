// What the server refuses of beasts, and what their growth takes and gives back.
#include "server/op/beast.h"
#include "server/db/beast_altar.h"
#include "server/db/user_info_ext.h"
#include "server/features/battle/battle.h"
#include "server/features/beast/growth.h"
#include "server/features/buildings/buildings.h"
#include "server/features/economy/benefits.h"
#include "server/features/march/combat.h"
#include "server/op/beast_study.h"
#include "server/op/city.h"
#include "server/op/item.h"
#include "server/table/beast.h"
#include "server/table/beast_equipment.h"
#include "server/table/beast_level.h"
#include "server/table/beast_military_rank.h"
#include "server/table/benefits.h"
#include "server/table/rural_slot.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

// Looks up the beasts by name once for each test. The tests lean on the state that the seasoned
// account has them in: the stego wears all its pieces and is not rested, the ptero is exhausted,
// the rex has full stamina, and the trike has learnt a potential.
class Beasts : public SeasonedServerTest {
 protected:
  const int64_t rex = IdOf<table::Beast>("beast_tyrannosaurus");
  const int64_t trike = IdOf<table::Beast>("beast_triceratops");
  const int64_t stego = IdOf<table::Beast>("beast_stegosaurus");
  const int64_t ptero = IdOf<table::Beast>("beast_pterosaur");
};

TEST_F(Beasts, TheLevelWaitsForTheAltarAndTheMilitaryRankForTheLevel) {
  // This experience comes first, while the level is still too low for the next rank. It isn't
  // lost: the rank goes from 5 to 6 below, as soon as the level allows it.
  Give("resource_beast_military_exp", 20000);
  EXPECT_EQ(Own<db::BeastAltar>().military, 5);
  EXPECT_EQ(Own<db::Beast>(IdOf<table::Beast>("beast_tapejara")).is_unlock, 0);
  // Far more than the altar lets the level use, so the level stops at 30. The rest is kept, and a
  // higher altar alone takes it to 32 without another gift.
  Give("resource_beast_exp", 1000000);
  EXPECT_EQ(Own<db::BeastAltar>().beast_level, 30);
  EXPECT_EQ(Own<db::BeastAltar>().military, 6);
  With([](Call& call) {
    const auto& next = Row<table::Buildings>("dinosaur_center_16");
    // The better altar is put in place directly, without a builder, so the deed has to be reported
    // by hand.
    SetBuilding(call, BestBuilding(call, "dinosaur_center")->i_slot, next);
    Report(call, deed::Built, next.InternalId);
  });
  EXPECT_EQ(Own<db::BeastAltar>().beast_level, 32);
}

TEST_F(Beasts, FoodAndDrillNotesStayInTheBagOnceNothingMoreCanBeReached) {
  const std::tuple<const char*, const char*, int64_t> kinds[] = {
      {"item_beast_exp_1000", "resource_beast_exp", Row<table::BeastLevel>("40").Exp},
      {"item_beast_drill_500", "resource_beast_military_exp",
       Row<table::BeastMilitaryRank>("beast_king").Exp}};
  for (const auto& [item, resource, highest] : kinds) {
    SCOPED_TRACE(item);
    // Leaves the resource one point short of the highest level, whatever the account had before.
    Give(resource, highest - 1 - Has(resource));
    TakeAll(item);
    Give(item, 3);
    // Asks for three where one is enough: one is used up, and the other two have to be in the bag
    // still, even after the refused second try.
    const op::ItemUseItem use{.i_item = GoodsId(item), .amount = 3};
    EXPECT_EQ(Do(use)["consume_item_amount"].AsLong(), 1);
    EXPECT_TRUE(IsRefused(use, "You have reached the highest level."));
    EXPECT_EQ(Has(item), 2);
  }
}

class NewAltar : public ServerTest {
 protected:
  NewAltar() : ServerTest(Account::New) {}
};

TEST_F(NewAltar, HatchesTheFirstBeastBeforeAnyOtherComes) {
  With([](Call& call) {
    const auto& altar = Row<table::Buildings>("dinosaur_center_8");
    // A new account gets its altar placed here, at a level that leaves room for more than the
    // first beast.
    SetBuilding(call, IdOf<table::RuralSlot>("1009"), altar);
    Report(call, deed::Built, altar.InternalId);
  });
  Give("resource_beast_exp", 5000);
  // The level is already high enough for a further beast, but none may come while the first one is
  // still hatching.
  EXPECT_GT(Own<db::BeastAltar>().beast_level, 5);
  const auto beasts = [](Call& call) { return call.All<db::Beast>(call.uid).size(); };
  EXPECT_EQ(Ask(beasts), 0u);
  Skip(60);
  // Both are there now: the first has hatched, and the one that had waited for it came along.
  EXPECT_EQ(Ask(beasts), 2u);
}

TEST_F(Beasts, ARankNeedsItsOwnThreePiecesAndTheLevel) {
  const int64_t boneClaws = IdOf<table::BeastEquipment>("equipment_1_1");
  // The same piece is refused for two reasons: it doesn't belong in that place on the rex, and the
  // stego wears it already.
  EXPECT_TRUE(IsRefused(op::BeastEquip{rex, boneClaws, 1}, "This piece doesn't fit there."));
  EXPECT_TRUE(IsRefused(op::BeastEquip{stego, boneClaws, 1}, refusal::AlreadyDone));
  EXPECT_TRUE(IsRefused(op::BeastUpgradeRank{rex}, "The beast must wear all three pieces first."));
  // A high offer doesn't help the trike, whose next rank is locked. The rex may rise, but not for
  // an offer of 1.
  EXPECT_TRUE(IsRefused(op::BeastQuickUpgradeRank{trike, 50000}, refusal::Locked));
  EXPECT_TRUE(IsRefused(op::BeastQuickUpgradeRank{rex, 1}, refusal::OfferTooLow));
  Do(op::BeastUpgradeRank{stego});
  EXPECT_EQ(Own<db::Beast>(stego).rank, 2);
  // The pieces are used up by the new rank, so the beast starts it with nothing on.
  EXPECT_TRUE(Own<db::Beast>(stego).equipment.empty());
}

TEST_F(Beasts, AFullResetGivesBackGenesMaterialsAndManuals) {
  EXPECT_TRUE(IsRefused(op::BeastReset{rex}, "Your beast master rank doesn't allow this reset."));
  // Raises the military rank far enough for the reset that was just refused.
  Give("resource_beast_military_exp", 7000);
  With([&](Call& call) {
    // A reference into the edited beast, so the assignment below changes its first skill. The
    // skill is replaced by the third level of the same type, which gives the reset a manual to
    // return.
    int64_t& skill = call.Edit(OwnBeast(call, rex)).skill.front();
    skill = LevelOfBeastSkill(Row<table::BeastSkillMain>(skill).SkillType, 3)->InternalId;
  });
  // Counted after the skill was raised and right before the reset, so that the differences come
  // from the reset alone.
  const int64_t manuals = Has("item_beast_manual");
  const int64_t genes = Has("resource_beast_star_exp");
  const int64_t fangs = Has("item_beast_material_1_1");
  const int64_t diamonds = Has("resource_diamond");
  Do(op::BeastReset{rex});
  // The genes come back in full, 20 + 40 + 60 = 120, while the reset itself costs 250 diamonds.
  EXPECT_EQ(Has("resource_beast_star_exp"), genes + 20 + 40 + 60);
  EXPECT_EQ(Has("item_beast_material_1_1"), fangs + 2);
  EXPECT_EQ(Has("item_beast_manual"), manuals + 1);
  EXPECT_EQ(Has("resource_diamond"), diamonds - 250);
  EXPECT_EQ(Own<db::Beast>(rex).skill.size(), 1u);
  // The first reset has left nothing to give back, so a second one can't charge diamonds for
  // nothing.
  EXPECT_TRUE(IsRefused(op::BeastReset{rex}, "There is nothing to reset."));
}

TEST_F(Beasts, APotentialWorksOnlyInTheSquadOfItsType) {
  // Reads the player's own value, without naming a beast or a march, so it shows what the squads
  // give.
  const auto attack = [&] {
    return Ask([](Call& call) { return BenefitValue(call, IdOf<table::Benefits>("troop_attack")); });
  };
  const int64_t instinct = GoodsId("item_potential_attack_instinct_0");
  const double before = attack();
  EXPECT_TRUE(
      IsRefused(op::BeastStudyLearn{instinct, trike}, "This potential is for another type of beast."));
  Do(op::BeastStudyLearn{instinct, rex});
  // Learning alone changes nothing; the potential counts from the moment the beast joins a squad.
  EXPECT_EQ(attack(), before);
  EXPECT_TRUE(IsRefused(op::BeastStudyAssign{rex, 2}, "This squad takes other beasts."));
  Do(op::BeastStudyAssign{rex, 1});
  EXPECT_DOUBLE_EQ(attack(), before + 0.01);
  // Lowers the rank behind the server's back, as the beast has already reached one that allows
  // potentials.
  With([this](Call& call) { call.Edit<db::Beast>(call.uid, rex).rank = 1; });
  EXPECT_TRUE(IsRefused(op::BeastStudyAssign{rex, 1}, "This beast's rank is too low for potentials."));
  Do(op::BeastStudyCancelLearn{rex});
  EXPECT_EQ(attack(), before);
  // Taking the potential off puts the item back in the bag.
  EXPECT_EQ(Has("item_potential_attack_instinct_0"), 3);
}

TEST_F(Beasts, WhatABeastGivesHoldsForTheMarchThatItLeads) {
  With([this](Call& call) {
    const auto teach = [&](const char* benefit, double value) {
      // Writes the value straight into the beast's benefits, so the test doesn't depend on which
      // skills give what.
      call.Edit<db::Beast>(call.uid, rex).benefits[IdOf<table::Benefits>(benefit)]["skill"] = value;
    };
    const db::March alone{.uid = call.uid, .troops = {{GoodsId("infantry_t2"), 1000}}};
    // The two marches differ in nothing but the beast, so any gain in speed or load is the
    // beast's.
    db::March led = alone;
    led.i_beast = rex;
    const Army enemy{.troops = {{GoodsId("infantry_t2"), 10000}}};
    // The rex leads in both fights, against ten times as many soldiers. What turns the defeat into
    // a win is the attack taught in between.
    const auto wins = [&] { return Fight(call, ArmyOfPlayer(call, led.troops, rex), enemy).isAttackerWin; };
    EXPECT_FALSE(wins());
    teach("troop_attack", 1000);
    teach("march_speed", 2);
    teach("march_load", 2);
    EXPECT_TRUE(wins());
    EXPECT_GT(SpeedOf(call, led), 2 * SpeedOf(call, alone));
    EXPECT_GT(LoadOf(call, led), 2 * LoadOf(call, alone));
  });
}

TEST_F(Beasts, ADissolvedPotentialGivesBackItsExperienceAndStopsWorking) {
  const int64_t power = Own<db::UserInfoExt>().beast_squad_battle_power;
  const int64_t experience = Has("resource_beast_study_exp");
  // Without this, the zero expected after the breakdown would prove nothing.
  ASSERT_GT(power, 0);
  Do(op::BeastStudyBreakdown{trike});
  EXPECT_EQ(Has("resource_beast_study_exp"), experience + 200);
  // The stored power has to follow at once. It drops to 0, as no other potential adds to it here.
  EXPECT_EQ(Own<db::UserInfoExt>().beast_squad_battle_power, 0);
  EXPECT_TRUE(IsRefused(op::BeastStudyBreakdown{trike}, refusal::NotFound));
}

TEST_F(Beasts, LackingStudyExperienceIsNeverForNothing) {
  const int64_t mastery = GoodsId("item_potential_defense_mastery_0");
  // The price is rounded up: 25 lacking costs 3 diamonds and not 2, and 9 lacking costs 1. Rounded
  // down, the second would be free.
  for (const auto& [lacking, price] : {std::pair(25, 3), {9, 1}}) {  // a diamond buys 10
    TakeAll("resource_beast_study_exp");
    // The upgrade takes 200, so 175 are in stock in the first pass and 191 in the second.
    Give("resource_beast_study_exp", 200 - lacking);
    const int64_t diamonds = Has("resource_diamond");
    // One diamond less than the price is refused. When that leaves an offer of 0, the answer is
    // that resources are lacking, not that the offer is too low.
    EXPECT_TRUE(IsRefused(op::BeastStudyUpgrade{mastery, price - 1},
                          price > 1 ? refusal::OfferTooLow : refusal::LackOfResources));
    // The offer is an upper limit: of the 100, just the price is taken.
    Do(op::BeastStudyUpgrade{mastery, 100});
    EXPECT_EQ(Has("resource_diamond"), diamonds - price);
  }
}

TEST_F(Beasts, TheHospitalHasOnePlaceUntilItsPatientLeaves) {
  const int64_t hospital = SlotOf("dinosaur_hospital");
  EXPECT_TRUE(IsRefused(op::CityHealBeast{hospital, rex}, "This beast has all its stamina."));
  EXPECT_TRUE(IsRefused(op::BeastSetDefend{ptero}, "This beast is exhausted."));
  Do(op::CityHealBeast{hospital, stego});
  EXPECT_TRUE(IsRefused(op::CityCollectBeast{hospital}, "There is nothing to collect."));
  // The stego is healed by now, but it keeps the place until it is collected. Until then the
  // hospital takes no other beast, and the stego can't go on the wall.
  Skip(Hour);
  EXPECT_TRUE(IsRefused(op::CityHealBeast{hospital, ptero}, refusal::Busy));
  EXPECT_TRUE(IsRefused(op::BeastSetDefend{stego}, "This beast is in the hospital."));
  Do(op::CityCollectBeast{hospital});

  Do(op::CityHealBeast{hospital, ptero});
  Skip(Hour / 2);
  const int64_t diamonds = Has("resource_diamond");
  // Healing by diamonds also lets the beast out: the ptero goes on the wall next without being
  // collected.
  Do(op::CityHealBeastByDiamond{ptero, hospital});
  EXPECT_EQ(Has("resource_diamond"), diamonds - 30);
  Do(op::BeastSetDefend{ptero});
}

TEST_F(Beasts, TheBeastOnTheWallTiresAndLeavesItExhausted) {
  Do(op::BeastSetDefend{rex});
  const auto afterAnAttack = [&] {
    return Ask([&](Call& call) {
      // A small attack on the player's own city, enough to tire the beast on its wall.
      Withstand(call, {.troops = {{GoodsId("infantry_t1"), 10}}}, {.cityOwner = call.uid});
      return call.Get<db::Beast>(call.uid, rex);
    });
  };
  const int64_t rested = Own<db::Beast>(rex).stamina;
  db::Beast guard = afterAnAttack();
  // One attack costs some stamina but leaves the beast on guard.
  EXPECT_LT(guard.stamina, rested);
  EXPECT_EQ(guard.is_defend, 1);
  for (int attack = 0; attack < 10; ++attack) {
    guard = afterAnAttack();
  }
  // Checks both at once: the sum is 0 when the stamina is used up and the beast is off the wall,
  // as long as neither can be negative.
  EXPECT_EQ(guard.stamina + guard.is_defend, 0);
}

}  // namespace
}  // namespace server
