// Donations and research, aid, the store and gifts: limits, prices, and two members who reach for the same
// thing.
#include "server/db/alliance_iap_gift_can_send.h"
#include "server/db/alliance_iap_gift_received.h"
#include "server/db/alliance_job.h"
#include "server/db/alliance_store.h"
#include "server/db/alliance_tech.h"
#include "server/db/alliance_trade.h"
#include "server/db/city_ext.h"
#include "server/db/mail.h"
#include "server/db/reward_center.h"
#include "server/db/user_info_ext.h"
#include "server/features/alliance/alliances.h"
#include "server/features/alliance_economy/donations.h"
#include "server/features/alliance_economy/gifts.h"
#include "server/features/alliance_economy/technology.h"
#include "server/features/economy/benefits.h"
#include "server/features/march/marches.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/alliance.h"
#include "server/op/alliance_iap_gift.h"
#include "server/op/alliance_rank.h"
#include "server/op/alliance_store.h"
#include "server/op/alliance_tech.h"
#include "server/op/alliance_trade.h"
#include "server/op/pvp.h"
#include "server/table/alliance_honor_package.h"
#include "server/table/alliance_research_group.h"
#include "server/table/alliance_research_main.h"
#include "server/table/alliance_shop.h"
#include "server/table/itemlist.h"
#include "server/table/mail.h"
#include "server/table/reward_center.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

/// The player leads the Round Table; a second real player is a member of rank R1.
class AllianceEconomy : public SeasonedServerTest {
 protected:
  // GoogleTest builds a new fixture for every test, so each one starts with the player and a young
  // account in one alliance. The joining runs in a Call made for the newcomer, because Admit takes
  // its player from the Call it is given.
  AllianceEconomy() {
    id = Ask(&AllianceOf);
    member = AddPlayer(Account::Young);
    With([&](Call& call) {
      Call newcomer = call.As(member);
      Admit(newcomer, id);
    });
  }

  static int64_t Group(const char* name) { return IdOf<table::AllianceResearchGroup>(name); }
  // Returns a copy, so a test can keep one from before an action and compare it with one read
  // afterwards. A missing row makes value() throw.
  db::AllianceTech Technology(const char* name) { return Find<db::AllianceTech>(id, Group(name)).value(); }
  db::AllianceExt Treasury() { return Find<db::AllianceExt>(id).value(); }
  void SetFund(int64_t fund) {
    With([&](Call& call) { call.Edit<db::AllianceExt>(id).fund = fund; });
  }
  // The request carries the research the group stands at now, so it has to be built again once a
  // level is finished rather than kept across it.
  op::AllianceTechDonate Donation(const char* name) {
    return {.i_research_group = Group(name), .i_research = Technology(name).i_research, .index = 0};
  }
  // An empty result means that no request of this type is open; the tests below read a fulfilled,
  // cancelled or expired request from that.
  std::optional<db::AllianceTrade> Wish(int64_t ofUid, const char* type) {
    return Find<db::AllianceTrade>(id, ofUid, type);
  }

  // Remembers the first player, because tests assign uid to act as somebody else and need a way
  // back to him.
  const int64_t leader = uid;
  int64_t member = 0;
  // Not const: tests that found an alliance of their own overwrite it, and Treasury, Technology,
  // SetFund and Wish then all work on the new one.
  int64_t id = 0;
};

TEST_F(AllianceEconomy, ADonationServesTheTechnologyTheAllianceAndTheDonor) {
  const auto technology = Technology("builders");
  const auto treasury = Treasury();
  const int64_t honor = Has("resource_alliance_honor");
  // Asked for before donating, so that the amounts promised are compared with what the donation
  // really changes.
  const Json offer = Do(op::AllianceTechGetResearchGroup{Group("builders")})["donate"]["1"];

  const Json answer = Do(Donation("builders"));

  EXPECT_EQ(Technology("builders").donation - technology.donation, offer["reward_donation"].AsLong());
  // 60 points plus a fifth of 60, which is 12, make 72.
  EXPECT_EQ(offer["reward_donation"].AsLong(), 72) << "60 points and a fifth for the marked technology";
  EXPECT_EQ(Treasury().fund - treasury.fund, offer["reward_fund"].AsLong());
  EXPECT_EQ(Treasury().xp - treasury.xp, offer["reward_alliance_exp"].AsLong());
  EXPECT_EQ(Has("resource_alliance_honor") - honor, offer["reward_honor"].AsLong());
  // The cooldown is given as the point in time at which it ends, not as the span that is left.
  EXPECT_EQ(answer["cool_down"]["cd"].AsLong(), Now() + 600);
}

/// An alliance of newcomers grows by their gifts, and nobody else's.
TEST_F(AllianceEconomy, NeighboursWhoHaveOnlyJustSettledGiveToo) {
  uid = AddPlayer();
  Do(op::AllianceCreateAlliance{.name = "Newcomers"});
  id = Ask(&AllianceOf);
  With([&](Call& call) {
    KeepNeighboursStill(call, false);
    Call settler = call.As(AddNeighbour(call, Account::New));
    Admit(settler, id);
    RunLoginHooks(call);
  });
  // The moment of a neighbour's gift isn't fixed, so time advances in steps of two minutes until
  // one shows. After 500 steps, or 1000 minutes, the loop gives up and the check below fails.
  for (int tries = 0; tries < 500 && Treasury().xp == 0; ++tries) {
    Skip(2 * Minute);
  }
  EXPECT_GT(Treasury().xp, 0);
}

TEST_F(AllianceEconomy, ManyDonationsHaveToBeFollowedByAWaitOrDiamonds) {
  // Plenty of gold, so that a refusal further down can only come from the cooldown.
  Give("resource_gold", 10000000);
  for (int i = 0; i < 5; ++i) {
    EXPECT_EQ(Do(Donation("helpers"))["cool_down"]["can_donation"].AsLong(), 1);
  }
  // The answer describes the state after the donation: five leave room for another, the sixth is
  // still accepted but reports 0, and the seventh is refused.
  EXPECT_EQ(Do(Donation("helpers"))["cool_down"]["can_donation"].AsLong(), 0);
  EXPECT_TRUE(IsRefused(Donation("helpers"), refusal::NotReady));
  const int64_t diamonds = Has("resource_diamond");
  Do(op::AllianceTechClearCdTime{});
  EXPECT_EQ(diamonds - Has("resource_diamond"), 60);
  Do(Donation("helpers"));
}

TEST_F(AllianceEconomy, AResearchedLevelServesAllMembersAndOpensTheNext) {
  // The same request is sent by the member, by the leader and again by the leader, so the
  // different answers come from rank and from the running research, not from the request.
  const op::AllianceTechResearch research{Group("scholars"), Technology("scholars").i_research};
  EXPECT_TRUE(IsRefused(op::AllianceTechResearch{Group("builders"), Technology("builders").i_research},
                        "This technology still needs donations."));
  uid = member;
  EXPECT_TRUE(IsRefused(research, refusal::RankTooLow));
  uid = leader;
  Do(research);
  EXPECT_TRUE(IsRefused(research, "Your alliance is already researching something."));
  EXPECT_TRUE(IsRefused(Donation("scholars"), "This technology needs no more donations."));

  // One unit costs 200, so two are refused with this fund and one empties it exactly.
  SetFund(200);
  EXPECT_TRUE(IsRefused(op::AllianceTechSpeedUp{2}, "Your alliance doesn't have enough funds."));
  Do(op::AllianceTechSpeedUp{1});
  EXPECT_EQ(Treasury().fund, 0);
  SetFund(100'000);
  // A copy taken after the first speed-up and before the second, so it shows what the first one
  // did to the start time and how much was left for the second.
  const db::AllianceJob job = *Find<db::AllianceJob>(id, Treasury().tech_job_id);
  const int64_t left = job.time_end - Now();
  Do(op::AllianceTechSpeedUp{100});
  const int64_t unit = Ask([](Call&) { return WholeConstant("alliance_research_duration_speedup_time"); });
  EXPECT_EQ(job.time_start, Now() - unit * Minute) << "what was saved counts as done";
  // The division rounds up to whole units. With units of 10 minutes and 25 minutes left, 3 units
  // are paid and 600 leaves the fund; with exactly 20 minutes left it is 2 units, hence the -1.
  // The other units of the 100 asked for cost nothing.
  EXPECT_EQ(Treasury().fund, 100'000 - 200 * ((left - 1) / (unit * Minute) + 1)) << "only what was needed";

  uid = member;
  const auto researchTime = [](Call& call) { return Boosted(call, "calc_research_time_cost", 10200); };
  // Measured as the member, who didn't start the research, and before time moves on: the new level
  // only shows after the Skip.
  const double before = Ask(researchTime);
  Skip(30 * Minute);
  EXPECT_EQ(Technology("scholars").donation, 0);
  EXPECT_EQ(Row<table::AllianceResearchMain>(Technology("scholars").i_research).Level, 2);
  EXPECT_EQ(Treasury().tech_job_id, 0);
  EXPECT_LT(Ask(researchTime), before);
}

TEST_F(AllianceEconomy, AllTakeTheirWeeklyRewardOnce) {
  const Json ranks = Do(op::AllianceRankGetRank{0});
  EXPECT_EQ(ranks["reward"].AsText(), "unclaimed");
  EXPECT_GE(ranks["rank"][0]["day_donation"].AsLong(), ranks["rank"][1]["day_donation"].AsLong());
  Do(op::AllianceRankClaimReward{});
  EXPECT_TRUE(IsRefused(op::AllianceRankClaimReward{}, refusal::AlreadyDone));
  EXPECT_EQ(Do(op::AllianceRankGetRank{1})["reward"].AsText(), "claimed");
  uid = member;
  // Having given nothing last week is refused with another message than having claimed already.
  EXPECT_TRUE(IsRefused(op::AllianceRankClaimReward{}, "There is no reward for you this week."));
  uid = leader;
  // The result is dropped on purpose: only what arrives during the following week should count for
  // the check after it.
  Received();
  Skip(7 * Day);
  EXPECT_THAT(Received()["cmds"].Write(), testing::HasSubstr("AllianceRank:GetRank")) << "a week has begun";
  // An empty text is the third state beside "unclaimed" and "claimed": there is nothing to claim.
  EXPECT_EQ(Do(op::AllianceRankGetRank{0})["reward"].AsText(), "") << "this week he has given nothing";
}

TEST_F(AllianceEconomy, WhoIsAwayWhileTheWeeklyRewardCanBeClaimedFindsItInTheHall) {
  With([&](Call& call) {
    Call giver = call.As(member);
    CountLastWeek(giver, id, {.donation = 1000});
    // The member's login has to come after his donation is counted and before the week ends; it is
    // what sets him apart from the leader, who stays away.
    RunLoginHooks(giver);
  });
  const Json winners = Do(op::AllianceRankGetAwardsList{});
  const auto own = std::ranges::find_if(
      winners.Items(), [this](const Json& winner) { return winner["uid"].AsLong() == leader; });
  // Kept as text because the reward in the hall stores the rank as its first parameter, and read
  // now because the list belongs to the week that is about to end.
  const std::string rank = std::to_string((*own)["rank"].AsLong());
  Skip(7 * Day);
  const auto keptFor = [this](int64_t player) {
    return Ask([&](Call& call) {
      std::vector<std::string> ranks;
      for (const auto* reward : call.All<db::RewardCenter>(player)) {
        // Other kinds of reward may lie in the hall too, so only those for donors are collected.
        // The exact match below then also shows that the leader got his just once.
        if (reward->i_reward_center == IdOf<table::RewardCenter>("donor_rank")) {
          ranks.push_back(reward->param.front().AsText());
        }
      }
      return ranks;
    });
  };
  EXPECT_THAT(keptFor(leader), testing::ElementsAre(rank));
  EXPECT_THAT(keptFor(member), testing::IsEmpty()) << "he has been there";
}

TEST_F(AllianceEconomy, WhoeverLeavesIsPaidWhatHeHasNotClaimed) {
  const int64_t thrifty = AddPlayer();
  With([&](Call& call) {
    Call newcomer = call.As(thrifty);
    Admit(newcomer, id);
    for (const int64_t donor : {member, thrifty}) {
      Call giver = call.As(donor);
      CountLastWeek(giver, id, {.donation = 1000});
    }
  });
  // Leaves uid set to the one who left, and returns only the gold that leaving itself brought him.
  const auto leave = [this](int64_t who) {
    uid = who;
    const int64_t gold = Has("resource_gold");
    Do(op::AllianceLeaveAlliance{.alliance_id = id});
    return Has("resource_gold") - gold;
  };
  // Both donors have the same count for last week; claiming beforehand is the only difference
  // between the two departures.
  DoAs(thrifty, op::AllianceRankClaimReward{});
  EXPECT_EQ(leave(thrifty), 0) << "he has had it";
  EXPECT_GT(leave(member), 0);
}

TEST_F(AllianceEconomy, ANewAllianceNeverRunsOutOfThingsToGiveTo) {
  uid = AddPlayer();
  Do(op::AllianceCreateAlliance{.name = "Oak Hall"});
  id = Ask(&AllianceOf);
  With([&](Call& call) {
    for (const auto& group : Rows<table::AllianceResearchGroup>()) {
      db::AllianceTech& technology = TechnologyOf(call, id, group.InternalId);
      // A technology is closed only if its current level has an Exp5 of zero or more. Those with a
      // negative value stay open, which is why "monument" still takes a donation while "builders"
      // refuses.
      technology.researched = Row<table::AllianceResearchMain>(technology.i_research).Exp5 >= 0;
    }
  });
  EXPECT_TRUE(IsRefused(Donation("builders"), "This technology needs no more donations."));
  Do(Donation("monument"));
  EXPECT_GT(Treasury().xp, 0) << "and so it can rise";
}

TEST_F(AllianceEconomy, AidTakesAMarketplace) {
  uid = AddPlayer(Account::New);
  // He is admitted first, so the refusal can't come from his being outside the alliance.
  With([&](Call& call) { Admit(call, id); });
  EXPECT_TRUE(IsRefused(op::AllianceTradeAskRss{GoodsId("resource_energy"), 100}, refusal::Locked));
}

TEST_F(AllianceEconomy, OnlyWhatIsNeededOfAnItemLeavesTheSender) {
  const int64_t speedUp = GoodsId("item_building_speedup_5m");
  EXPECT_TRUE(IsRefused(op::AllianceTradeAskItem{speedUp, 201}, "You can't ask for so much today."));
  Do(op::AllianceTradeAskItem{speedUp, 10});
  // Another length of speed-up still counts as the same type of request, and only one of a type
  // may be open.
  EXPECT_TRUE(IsRefused(op::AllianceTradeAskItem{GoodsId("item_building_speedup_1h"), 1},
                        "You are asking for something already."));
  const int64_t own = Has("item_building_speedup_5m");

  uid = member;
  Give("item_building_speedup_5m", 20);
  const int64_t before = Has("item_building_speedup_5m");
  Do(op::AllianceTradeOfferItem{leader, speedUp, 4});
  EXPECT_EQ(Wish(leader, "speedup")->receive_amount, 4);
  // Of the 10 offered only 6 are taken, because 4 of the 10 wanted have come already. The sender
  // loses 4 + 6 = 10, not 14.
  Do(op::AllianceTradeOfferItem{leader, speedUp, 10});
  EXPECT_EQ(before - Has("item_building_speedup_5m"), 10);
  EXPECT_FALSE(Wish(leader, "speedup")) << "it is fulfilled";
  EXPECT_TRUE(IsRefused(op::AllianceTradeOfferItem{leader, speedUp, 1}, "Your ally needs no more of this."));

  uid = leader;
  EXPECT_EQ(Has("item_building_speedup_5m") - own, 10);
  // The latest delivery stands first in the log, with the 6 that were accepted rather than the 10
  // offered.
  EXPECT_EQ(Do(op::AllianceTradeGetLog{"item", 0})["list"][0]["amount"].AsLong(), 6);
}

TEST_F(AllianceEconomy, ACaravanBringsBackWhatOthersHaveDelivered) {
  const int64_t energy = GoodsId("resource_energy");
  Do(op::AllianceTradeAskRss{energy, 500});
  // Read after asking and before anything arrives, so the difference at the end is purely what was
  // delivered.
  const int64_t asked = Has("resource_energy");
  const int64_t third = AddPlayer(Account::Young);
  With([&](Call& call) {
    Call newcomer = call.As(third);
    Admit(newcomer, id);
  });
  int64_t sum = 0;
  for (const int64_t sender : {member, third}) {
    uid = sender;
    // Adds up what both senders own before their caravans leave, to be compared with what they own
    // together after the return.
    sum += Has("resource_energy");
    Do(op::AllianceTradeOfferRss{leader, energy, 400});
    EXPECT_TRUE(IsRefused(op::AllianceTradeOfferRss{leader, energy, 0}, refusal::BadArgument));
  }
  uid = leader;
  const Json cart = Do(op::PvpGetIncomingMarchList{})[0];
  EXPECT_EQ(cart["type"].AsInt(), static_cast<int32_t>(MarchType::trade));
  const Json detail = Do(op::PvpGetIncomingMarchDetail{
      .opp_uid = cart["uid"].AsLong(), .entity_id = cart["entity_id"].AsLong(), .type = "trade"});
  ASSERT_EQ(detail.Size(), 2U);
  EXPECT_EQ(detail[1]["template"].Text(), "radar_res");
  EXPECT_EQ(detail[1]["data"]["collect"][std::to_string(energy)].AsLong(), 400);
  // Long enough for both caravans to arrive and come home. They carry 800 for a request of 500, so
  // 300 travels back; comparing the sums makes it irrelevant which of them arrived first.
  Skip(6 * Hour);
  int64_t left = 0;
  for (const int64_t sender : {member, third}) {
    uid = sender;
    left += Has("resource_energy");
  }
  uid = leader;
  EXPECT_FALSE(Wish(leader, "resource"));
  EXPECT_EQ(sum - left, 500);
  EXPECT_EQ(Has("resource_energy") - asked, 500);
}

TEST_F(AllianceEconomy, ACancelledRequestCountsOnlyWhatHasCome) {
  const int64_t gold = GoodsId("resource_gold");
  EXPECT_TRUE(IsRefused(op::AllianceTradeAskRss{gold, 5001}, "You can't ask for so much today."));
  Do(op::AllianceTradeAskRss{gold, 5000});
  // The daily allowance counts weight, not units: 5000 gold weighs 20000, so 4 for each.
  EXPECT_EQ(Own<db::CityExt>().alliance_trade.list.Get("item_request_weight_gold"), 20000);
  uid = member;
  // A member can't cancel somebody else's request, even when he knows its job.
  EXPECT_TRUE(
      IsRefused(op::AllianceTradeCancelAsk{Wish(leader, "resource")->job_id}, "This work is over already."));
  Give("resource_gold", 100);
  Do(op::AllianceTradeOfferRss{leader, gold, 100});
  uid = leader;
  // The caravan with 100 gold is still on its way, so nothing has come and the whole 20000 is
  // given back to the allowance.
  Do(op::AllianceTradeCancelAsk{Wish(leader, "resource")->job_id});
  EXPECT_EQ(Own<db::CityExt>().alliance_trade.list.Get("item_request_weight_gold"), 0);
  Do(op::AllianceTradeAskRss{GoodsId("resource_energy"), 100});
  // Enough time for the new request to run out unanswered and for the caravan to find that the one
  // it was sent for is gone.
  Skip(8 * Hour);
  EXPECT_FALSE(Wish(leader, "resource"));
  EXPECT_EQ(Ask([&](Call& call) { return call.All<db::Mail>(member).back()->i_mail; }),
            IdOf<table::Mail>("came_too_late"))
      << "about his caravan";
}

TEST_F(AllianceEconomy, WhoComesLateForTheLastUnitKeepsHisHonour) {
  const int64_t shield = IdOf<table::AllianceShop>("goods_peace_shield");
  SetFund(599);
  EXPECT_TRUE(IsRefused(op::AllianceStoreAdd{shield, 1}, "Your alliance doesn't have enough funds."));
  EXPECT_TRUE(
      IsRefused(op::AllianceStoreAdd{IdOf<table::AllianceShop>("goods_teleport"), 1}, refusal::Locked));
  uid = member;
  EXPECT_TRUE(IsRefused(op::AllianceStoreAdd{shield, 1}, refusal::RankTooLow));
  Give("resource_alliance_honor", 1000);
  // Rank R1 may buy although it may not stock the store. This takes the last shield, which sets up
  // the leader's failure below.
  Do(op::AllianceStoreBuy{shield, 1});
  EXPECT_EQ(Has("resource_alliance_honor"), 550);
  uid = leader;
  const int64_t honor = Has("resource_alliance_honor");
  EXPECT_TRUE(
      IsRefused(op::AllianceStoreBuy{shield, 1}, "Somebody else was faster: the store has fewer left."));
  // A refused purchase must not have taken the price already.
  EXPECT_EQ(Has("resource_alliance_honor"), honor);
}

TEST_F(AllianceEconomy, WhatAChestOfHonourDoesNotTakeGoesIntoTheNextOne) {
  const auto chest = [this] { return Find<db::Alliance>(id)->glory_gift; };
  std::vector<int64_t> ids;
  With([&](Call& call) {
    // Only half an hour is left on the chest, so the three gifts are more than enough to open it
    // and something remains for the next.
    call.Edit<db::Alliance>(id).glory_gift.end_time = call.Now() + Hour / 2;
    GiveForAlliance(call, {{IdOf<table::Itemlist>("item_gift_noble"), 3}});
    for (const auto* gift : call.All<db::AllianceIapGiftCanSend>(call.uid)) {
      ids.push_back(gift->alliance_iap_gift_id);
    }
  });
  Do(op::AllianceIapGiftSendGifts{ids, false});
  // Read after sending, so this is the kind of chest that has taken the opened one's place.
  const auto [points, seconds] = Ask([kind = chest().i_glory_gift](Call&) {
    const auto& next = Row<table::AllianceHonorPackage>(kind);
    return std::pair(next.OpenPoint, next.OpenPointTime);
  });
  // Say a point is worth one hour: three gifts bring three, half an hour finishes the old chest,
  // and two and a half come off the next. That leaves (points - 3) hours plus half an hour.
  EXPECT_EQ(chest().end_time - Now(), (points - std::ssize(ids)) * seconds + Hour / 2);
}

TEST_F(AllianceEconomy, GiftsReachAllAndFillTheChestOfHonour) {
  uid = member;
  With([](Call& call) { GiveForAlliance(call, {{IdOf<table::Itemlist>("item_gift_noble"), 2}}); });
  std::vector<int64_t> ids;
  With([&](Call& call) {
    for (const auto* gift : call.All<db::AllianceIapGiftCanSend>(call.uid)) {
      ids.push_back(gift->alliance_iap_gift_id);
    }
  });
  const int64_t end = Find<db::Alliance>(id)->glory_gift.end_time;
  // The flag hides the giver: the gift sent with false names the member as its origin, the one
  // sent with true shows 0. Both shorten the chest's time by an hour.
  Do(op::AllianceIapGiftSendGifts{{ids[0]}, false});
  Do(op::AllianceIapGiftSendGifts{{ids[1]}, true});
  EXPECT_TRUE(IsRefused(op::AllianceIapGiftSendGifts{{ids[1]}, true}, refusal::NotFound));
  EXPECT_EQ(end - Find<db::Alliance>(id)->glory_gift.end_time, 2 * Hour);

  uid = leader;
  const auto received = [this] {
    // Copies the rows out, so that the list can still be used after the Call has ended.
    return Ask([](Call& call) {
      std::vector<db::AllianceIapGiftReceived> gifts;
      for (const auto* gift : call.All<db::AllianceIapGiftReceived>(call.uid)) {
        gifts.push_back(*gift);
      }
      return gifts;
    });
  };
  auto gifts = received();
  ASSERT_GE(gifts.size(), 2u);
  EXPECT_EQ(gifts[gifts.size() - 2].from_uid, member);
  EXPECT_EQ(gifts.back().from_uid, 0);
  // The same list is sent three times and gets three answers: too early, then paid, then nothing
  // left to claim.
  const op::AllianceIapGiftReceiveGifts claim{{gifts.back().alliance_iap_gift_id, 999999}};
  EXPECT_TRUE(IsRefused(claim, refusal::NotReady)) << "he has joined only now";
  Skip(3 * Day);
  EXPECT_EQ(received().back().gift_type, 2) << "the chest has been opened";
  const Json rewards = Do(claim)["rewards"];
  EXPECT_GT(rewards.Size(), 0u);
  EXPECT_TRUE(IsRefused(claim, refusal::NotFound));
  // Twelve days have passed in all, so gifts sent by members are gone and only those from the
  // chest, type 2, may remain.
  Skip(9 * Day);
  for (const auto& gift : received()) {
    EXPECT_EQ(gift.gift_type, 2) << "a member's gift should have expired";
  }
}

}  // namespace
}  // namespace server
