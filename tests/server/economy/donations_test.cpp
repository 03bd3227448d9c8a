// Gifts to the resistance, and what their rounds bring.
#include "server/db/alliance.h"
#include "server/db/city_ext.h"
#include "server/db/donation.h"
#include "server/db/user_info.h"
#include "server/op/resistance_donation.h"
#include "server/table/resource_main.h"
#include "server/table/subsidize_defiance.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

using DonationsTest = SeasonedServerTest;

TEST_F(DonationsTest, AParcelBringsGoldAndPointsAsOftenAsItMay) {
  const op::ResistanceDonationSubsidize parcel{
      .i_subsidize_id = IdOf<table::SubsidizeDefiance>("parcel_medium"),
      .i_resource_id = IdOf<table::ResourceMain>("resource_ammo")};
  const int64_t ammo = Has("resource_ammo"), gold = Has("resource_gold");
  // The answer holds the running total, not the points of one parcel: 60, 120 and so on up to 300.
  for (int64_t times = 1; times <= 5; ++times) {
    EXPECT_EQ(Do(parcel)["score"].AsInt(), 60 * times);
  }
  EXPECT_EQ(Has("resource_ammo"), ammo - 5 * 10000);
  // At least 9,000 gold has come in; the check leaves room for gold from elsewhere. The sixth
  // parcel is then refused.
  EXPECT_GE(Has("resource_gold"), gold + 5 * 1800);
  EXPECT_TRUE(IsRefused(parcel, refusal::TooMany));
  // Gold is what a parcel brings, and it isn't accepted as the resource to give.
  EXPECT_TRUE(
      IsRefused(op::ResistanceDonationSubsidize{.i_subsidize_id = parcel.i_subsidize_id,
                                                .i_resource_id = IdOf<table::ResourceMain>("resource_gold")},
                refusal::BadArgument));
}

TEST_F(DonationsTest, WhatARoundHasBroughtWaitsUntilItIsTaken) {
  // An id of 0 means that no reward is waiting.
  EXPECT_EQ(Do(op::ResistanceDonationGetInfo{})["reward_id"].AsInt(), 0);
  Do(op::ResistanceDonationSubsidize{.i_subsidize_id = IdOf<table::SubsidizeDefiance>("parcel_large"),
                                     .i_resource_id = IdOf<table::ResourceMain>("resource_energy")});
  // end_time is a point in time, so the present is subtracted to get the wait, and three days more
  // lead well past the round's end.
  Skip(Do(op::ResistanceDonationGetInfo{})["end_time"].AsInt() - Now() + 3 * Day);
  const Json info = Do(op::ResistanceDonationGetInfo{});
  EXPECT_NE(info["reward_id"].AsInt(), 0);
  // The new round starts from 0 although the reward of the old one hasn't been taken.
  EXPECT_EQ(info["my_score"].AsInt(), 0);
  const int64_t gold = Has("resource_gold");
  Do(op::ResistanceDonationGainReward{});
  EXPECT_GT(Has("resource_gold"), gold);
  EXPECT_TRUE(IsRefused(op::ResistanceDonationGainReward{}, refusal::AlreadyDone));
  EXPECT_EQ(Do(op::ResistanceDonationGetInfo{})["reward_id"].AsInt(), 0);
  // Once the reward is taken, a further day is enough for the donation rows to be removed.
  Skip(Day);
  EXPECT_TRUE(Ask([](Call& call) { return call.All<db::Donation>(); }).empty())
      << "nobody needs them any more";
}

TEST_F(DonationsTest, PointsStayWithTheAllianceForWhichTheyWereEarned) {
  const auto give = [&] {
    Do(op::ResistanceDonationSubsidize{.i_subsidize_id = IdOf<table::SubsidizeDefiance>("parcel_large"),
                                       .i_resource_id = IdOf<table::ResourceMain>("resource_energy")});
    return Do(op::ResistanceDonationGetInfo{});
  };
  const int64_t former = Own<db::UserInfo>().alliance_id;
  const Json before = give();
  // Moves the player by writing the alliance directly. If the first alliance is the former one,
  // the last is taken, so the world needs at least two for this to be a change.
  With([&](Call& call) {
    const auto alliances = call.All<db::Alliance>();
    const int64_t first = alliances.front()->alliance_id;
    call.Own<db::UserInfo>().alliance_id = first != former ? first : alliances.back()->alliance_id;
  });
  const Json after = give();
  // The same parcel was given twice, so a sum over both alliances would be double. Equal scores
  // show that the player starts from 0 in the new one.
  EXPECT_EQ(after["my_score"].AsInt(), before["my_score"].AsInt());
  const auto& ranks = after["alliance_ranks"].Items();
  const auto left =
      std::ranges::find(ranks, former, [](const Json& row) { return row["alliance_id"].AsLong(); });
  // Asserted, because the iterator is dereferenced next.
  ASSERT_NE(left, ranks.end());
  EXPECT_EQ((*left)["score"].AsInt(), before["my_alliance_score"].AsInt());
}

}  // namespace
}  // namespace server
