// Rewards, production, workshops, research, and what grows back by itself.
#include <cmath>

#include "server/db/beast_altar.h"
#include "server/db/city_ext.h"
#include "server/db/hero_parliament.h"
#include "server/db/research.h"
#include "server/db/user_benefit.h"
#include "server/db/user_info_ext.h"
#include "server/features/buildings/buildings.h"
#include "server/features/economy/benefits.h"
#include "server/features/economy/prices.h"
#include "server/features/economy/stamina.h"
#include "server/features/shop/trade.h"
#include "server/op/city.h"
#include "server/op/research.h"
#include "server/op/vault.h"
#include "server/table/benefits.h"
#include "server/table/building_badge_main.h"
#include "server/table/equipment_main.h"
#include "server/table/lord_gem_main.h"
#include "server/table/research_main.h"
#include "server/table/resource_main.h"
#include "server/table/rural_slot.h"
#include "server/table/trading_price_group.h"
#include "server/table/vault.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

using Economy = ServerTest;

TEST_F(Economy, RewardsLandWhereTheClientReadsThem) {
  // A new account starts with none of these, so the totals equal what is given. Four different
  // amounts would reveal a reward that landed in another's field.
  uid = AddPlayer(Account::New);
  Give("resource_hero_exp", 1);
  Give("resource_beast_exp", 2);
  Give("resource_beast_star_exp", 3);
  Give("resource_lord_gem_exp", 4);
  EXPECT_EQ(Own<db::HeroParliament>().hero_xp, 1);
  EXPECT_EQ(Own<db::BeastAltar>().xp, 2);
  EXPECT_EQ(Own<db::BeastAltar>().gene_fragment, 3);
  EXPECT_EQ(Own<db::UserInfoExt>().lord_gem_exp, 4);
}

TEST_F(Economy, PlantsYieldByTheHourUntilTheyAreFullAndMoreWithABoost) {
  // The answer maps goods ids, written as text, to amounts; this picks out the gold.
  const auto collect = [&] {
    return Do(op::CityCollectResources{})[std::to_string(GoodsId("resource_gold"))].AsLong();
  };
  // The first collection empties plants that were full, which gives the measure for the store. The
  // second, at the same moment, finds nothing.
  const int64_t full = collect();
  EXPECT_EQ(collect(), 0);
  Skip(Hour);
  const int64_t hourly = collect();
  EXPECT_EQ(hourly, full / 6);  // a house of level 6 holds six hours' worth
  Do(op::CityBoostResourceBuilding{SlotOf("house")});
  Skip(Hour);
  EXPECT_EQ(collect(), hourly * 2);

  // A boost counts for just the time in which it has run.
  Skip(Day - 2 * Hour);
  collect();
  // The boost began one hour after the first collection and lasts a day, so it ends at hour 25.
  // This stretch runs from hour 24 to 26: one hour at double rate and one at the plain rate make
  // 3.
  Skip(2 * Hour);  // one with the boost, one after its end
  EXPECT_EQ(collect(), hourly * 3);
  Skip(6 * Hour);
  // Six plain hours have filled the store already, so a boost that starts now can't add to it.
  Do(op::CityBoostResourceBuilding{SlotOf("house")});
  EXPECT_EQ(collect(), full);
  EXPECT_TRUE(IsRefused(op::CityBoostResourceBuilding{SlotOf("barracks")}, refusal::NotAllowed));
}

TEST_F(Economy, APlantYieldsAtANewRateOnlyFromThenOn) {
  const auto collect = [&] {
    return Do(op::CityCollectResources{})[std::to_string(GoodsId("resource_gold"))].AsLong();
  };
  collect();
  Skip(Hour);
  const int64_t hourly = collect();
  Skip(Hour);
  const int64_t slot = SlotOf("house");
  // The house is raised after an hour at the old level. That hour has to be settled at the old
  // rate before the new one applies, or the next collection would exceed hourly.
  With([&](Call& call) {
    const db::CityTile& house = BuildingIn(call, slot);
    SetBuilding(call, house.i_slot, *BuildingLevel(house.i_building_type, house.level + 1));
  });
  EXPECT_EQ(collect(), hourly);
  Skip(Hour);
  const int64_t raised = collect();
  EXPECT_GT(raised, hourly);

  const auto setBonus = [this](double bonus) {
    With([&](Call& call) {
      SetBenefits(call, "city_buff", {{IdOf<table::Benefits>("gold_production"), bonus}});
    });
  };
  Skip(Hour);
  // The bonus comes after the hour has passed and must not reach back over it.
  setBonus(1);
  EXPECT_EQ(collect(), raised);
  Skip(Hour);
  // The other way round: the bonus is taken away, but the hour in which it applied keeps its
  // higher yield.
  setBonus(0);
  EXPECT_GT(collect(), raised);
}

TEST_F(Economy, WeaponsAreComposedCollectedAndTakenApart) {
  const int64_t workshop = IdOf<table::RuralSlot>("1108");
  const int64_t weapon = GoodsId("resource_light_weapon_t1");
  const int64_t material = Has("resource_material");
  With([&](Call& call) { SetBuilding(call, workshop, Row<table::Buildings>("light_weapon_factory_1")); });
  Do(op::CityCombineResource{.i_resource = weapon, .i_slot = workshop, .count = 10});
  Skip(Hour);
  // The weapons are ready, but they aren't troops; the refusal leaves them for the right request.
  EXPECT_TRUE(IsRefused(op::CityCollectTroop{workshop}, "There is nothing to collect."));
  Do(op::CityCollectCombinedResource{workshop});
  // One more than the ten just made, so the player has no others.
  EXPECT_TRUE(IsRefused(op::CitySplitResource{weapon, 11}, refusal::LackOfResources));
  Do(op::CitySplitResource{weapon, 10});
  // Taking all ten apart returns the whole cost, so composing loses nothing and gains nothing.
  EXPECT_EQ(Has("resource_material"), material);
}

/// What diamonds buy is worth no more when it is taken apart or sold.
TEST_F(Economy, NobodyProfitsByBuyingAndTakingApart) {
  With([](Call& call) {
    constexpr int64_t Many = 1000;  // so that rounding doesn't matter
    // Prices an amount in diamonds, at Many times its size. Goods without a price count as 0, so
    // they can't make either side look dearer than it is.
    const auto worth = [&](const Amounts& goods) {
      int64_t diamonds = 0;
      for (const auto& [id, amount] : goods) {
        diamonds += PriceOfGoods(call, id, amount * Many).value_or(0);
      }
      return diamonds;
    };
    // For resources that aren't composed of anything the right side is 0, and the check holds by
    // itself.
    for (const auto& resource : Rows<table::ResourceMain>()) {
      EXPECT_GE(worth({{resource.InternalId, 1}}), worth(resource.CombineReq)) << resource.Id;
    }
    for (const auto& piece : Rows<table::EquipmentMain>()) {
      if (piece.IsForge) {
        EXPECT_GE(worth(piece.ItemEquipmentForge + piece.ItemEquipmentForgeMaterial),
                  worth(piece.DismantleItem + piece.DismantleResource))
            << piece.Id;
      }
    }
    const int64_t badgeParts = GoodsId("resource_building_badge_exp");
    for (const auto& badge : Rows<table::BuildingBadgeMain>()) {
      if (badge.Drawing != 0) {
        EXPECT_GE(worth(badge.ResourceConsumeProduct), worth({{badgeParts, badge.Exp}})) << badge.Id;
      }
    }
    const int64_t chipDust = GoodsId("resource_lord_gem_exp");
    for (const auto& chip : Rows<table::LordGemMain>()) {
      if (chip.Drawing != 0) {
        EXPECT_GE(worth(chip.ResourceConsumeProduct), worth({{chipDust, chip.Exp}})) << chip.Id;
      }
    }
    // The best price a seller can meet, at least the standard one.
    double highest = 1;
    for (const auto& price : Rows<table::TradingPriceGroup>()) {
      highest = std::max(highest, price.PriceCoefficient);
    }
    for (const Ware& ware : Wares()) {
      // The price is rounded down before it is multiplied, as it would be for a single batch: 15
      // at 1.1 gives 16, so 16,000 for a thousand. A tax of a tenth would leave 14,400 to compare
      // with what the goods cost in diamonds.
      const double price = Many * std::floor(static_cast<double>(ware.standardPrice) * highest);
      EXPECT_LE(price * (1 - Boosted(call, "calc_trading_tax")), worth({{ware.goodsId, ware.batchSize}}))
          << ware.configId;
    }
  });
}

TEST_F(Economy, AResearchGivesItsBenefitWhenItIsFinished) {
  const auto& first = Row<table::ResearchMain>("masonry_1");
  const auto& second = Row<table::ResearchMain>("masonry_2");
  // Reads the sum that research alone adds to this benefit, apart from other sources.
  const auto speed = [&] {
    return Own<db::UserBenefit>().benefits.Get(first.Benefits.benefit_id).Get("research");
  };
  EXPECT_TRUE(IsRefused(op::ResearchStart{second.InternalId}, refusal::Locked));
  Do(op::ResearchStart{first.InternalId});
  EXPECT_TRUE(IsRefused(op::ResearchStart{IdOf<table::ResearchMain>("drill_1")}, refusal::Busy));
  // Finishing at once is refused too while the same research is running.
  EXPECT_TRUE(IsRefused(op::ResearchStart{first.InternalId, true, 100}, refusal::Busy));
  EXPECT_EQ(speed(), 0);
  Skip(first.Duration);
  EXPECT_EQ(speed(), first.Benefits.benefit_value);

  Do(op::ResearchStart{second.InternalId});
  Do(op::ResearchCancel{second.InternalId});
  // The row belongs to the group and keeps the last finished level, so cancelling the second
  // leaves the first in force.
  EXPECT_EQ(Own<db::Research>(first.Group).i_research, first.InternalId);
  // Done at once, without waiting. The benefit is then the second level's value alone, not both
  // added together.
  Do(op::ResearchStart{second.InternalId, true, 100});
  EXPECT_EQ(speed(), second.Benefits.benefit_value);
}

TEST_F(Economy, SourcesOfABenefitAddUpAndEachIsReplacedWhole) {
  const int64_t speed = IdOf<table::Benefits>("construction_speed");
  With([&](Call& call) {
    // The same benefit twice in one source adds up. With the other source that makes 1, and 300 /
    // (1 + 1) is 150.
    SetBenefits(call, "one", {{speed, 0.25}, {speed, 0.25}});
    SetBenefits(call, "other", {{speed, 0.5}});
    EXPECT_EQ(Boosted(call, "calc_building_time_cost", 300), 150);
    // An empty list removes the source. 0.5 remains, and 300 / 1.5 is 200.
    SetBenefits(call, "one", {});
    EXPECT_EQ(Boosted(call, "calc_building_time_cost", 300), 200);
    // The extra 1.5 counts for this call: 300 / (1 + 0.5 + 1.5) is 100.
    EXPECT_EQ(Boosted(call, "calc_building_time_cost", 300, {{speed, 1.5}}), 100);
  });
}

TEST_F(Economy, ADepositBearsInterestOnlyWhenItsTermIsOver) {
  const int64_t days3 = IdOf<table::Vault>("treasury_1");
  const int64_t days7 = IdOf<table::Vault>("treasury_2");
  const int64_t diamonds = Has("resource_diamond");
  EXPECT_TRUE(IsRefused(op::VaultDeposit{IdOf<table::Vault>("treasury_4"), 5000}, refusal::Locked));
  EXPECT_TRUE(IsRefused(op::VaultDeposit{days3, 499}, refusal::BadArgument));
  Do(op::VaultDeposit{days3, 1000});
  EXPECT_TRUE(IsRefused(op::VaultDeposit{days7, 1000},
                        "You have one deposit at a time. Take out the other one first."));
  // One second before the term ends, the deposit comes back without interest.
  Skip(3 * Day - 1);
  EXPECT_EQ(Do(op::VaultWithdrawal{})["is_expire"].AsInt(), 0);
  EXPECT_EQ(Has("resource_diamond"), diamonds);
  EXPECT_TRUE(IsRefused(op::VaultWithdrawal{}, refusal::AlreadyDone));

  Do(op::VaultDeposit{days7, 1000});
  Skip(7 * Day);
  EXPECT_EQ(Do(op::VaultWithdrawal{})["diamond"].AsLong(), 1012);
  EXPECT_EQ(Has("resource_diamond"), diamonds + 12);
  Do(op::VaultDeposit{days3, 1000});
  Skip(3 * Day);
  // Cutting off the fraction would pay 1,004.
  EXPECT_EQ(Do(op::VaultWithdrawal{})["diamond"].AsLong(), 1005) << "1,000 x 1.005 is a hair less";
}

TEST_F(Economy, SpendingStaminaKeepsThePointThatIsOnItsWay) {
  With([](Call& call) { ChangeStamina(call, -10); });
  // A point takes five minutes. From 90, four of them have passed when 5 more are spent; the wait
  // goes on instead of starting again, so a single minute brings 86.
  Skip(4 * Minute);
  With([](Call& call) { ChangeStamina(call, -5); });
  EXPECT_EQ(Ask(&Stamina), 85);
  Skip(Minute);
  EXPECT_EQ(Ask(&Stamina), 86);
}

TEST_F(Economy, StaminaAndReservistsGrowBackUpToTheirMaximum) {
  With([](Call& call) { ChangeStamina(call, -30); });
  TakeAll("resource_reservist");
  Skip(Hour);
  // 70 and twelve points, one for every five minutes of the hour.
  EXPECT_EQ(Ask(&Stamina), 82);
  EXPECT_THAT(Has("resource_reservist"), testing::AllOf(testing::Ge(600), testing::Le(1800)));
  EXPECT_TRUE(IsRefused(op::CityFullReservist{1}, refusal::OfferTooLow));
  Skip(Day);
  EXPECT_EQ(Ask(&Stamina), 100);
  EXPECT_EQ(Has("resource_reservist"), 5000);
}

TEST_F(Economy, ReservistsComeAsFastToABusyPlayer) {
  // Each gift makes the server handle the player again. With a pause of 5 seconds that happens 720
  // times an hour, and dropping a fraction of a reservist each time would add up to a visible
  // loss.
  const auto comeInAnHour = [this](int64_t pause) {
    TakeAll("resource_reservist");
    for (int64_t passed = 0; passed < Hour; passed += pause) {
      Skip(pause);
      Give("resource_gold", 1);
    }
    return static_cast<double>(Has("resource_reservist"));
  };
  const double idle = comeInAnHour(Hour);
  EXPECT_NEAR(comeInAnHour(5), idle, 1);
}

TEST_F(Economy, ReservistsWhoAreGivenNeedNotBePaidFor) {
  TakeAll("resource_reservist");
  const auto wait = [this] { return Own<db::CityExt>().reservist_recover_time - Now(); };
  const int64_t whole = wait();
  Give("resource_reservist", 4000);
  // 4,000 of 5,000 are there, so a fifth of the wait is left.
  EXPECT_NEAR(static_cast<double>(wait()), static_cast<double>(whole) / 5, 1);
}

TEST_F(Economy, TheWaitForReservistsFollowsWhatBringsMoreOfThem) {
  TakeAll("resource_reservist");
  Skip(Hour);
  const int64_t come = Has("resource_reservist");
  const auto wait = [this] { return static_cast<double>(Own<db::CityExt>().reservist_recover_time - Now()); };
  const double before = wait();
  With([](Call& call) {
    SetBenefits(call, "council", {{IdOf<table::Benefits>("reservist_production"), 600.0}});
  });
  // 600 more an hour halve the wait, which means that the pace was 600 before.
  EXPECT_NEAR(wait(), before / 2, 2);
  EXPECT_EQ(Has("resource_reservist"), come) << "at the old pace";
}

TEST_F(Economy, ReservistsComeSlowerAsSoonAsTheArmyHasGrown) {
  TakeAll("resource_reservist");
  const int64_t formerEnd = Own<db::CityExt>().reservist_recover_time;
  Skip(Hour);
  const int64_t come = Has("resource_reservist");
  Give("infantry_t1", 20000);
  // Those who came before the army grew are counted at the old pace.
  EXPECT_EQ(Has("resource_reservist"), come);
  // At the time once promised for the last reservist some are still missing, and the end has moved
  // further on.
  Skip(formerEnd - Now());
  EXPECT_LT(Has("resource_reservist"), 5000);
  EXPECT_GT(Own<db::CityExt>().reservist_recover_time, Now());
}

}  // namespace
}  // namespace server
