// Names, portraits, VIP, achievements and moderators on the server.
#include "server/db/user_achievement.h"
#include "server/db/user_info.h"
#include "server/db/user_info_ext.h"
#include "server/features/economy/benefits.h"
#include "server/features/player/portraits.h"
#include "server/features/player/vip.h"
#include "server/op/achievement.h"
#include "server/op/callback.h"
#include "server/op/item.h"
#include "server/op/player.h"
#include "server/table/achievement_group.h"
#include "server/table/be_stronger.h"
#include "server/table/benefits.h"
#include "server/table/lord_level.h"
#include "server/table/shop_link.h"
#include "server/table/vip.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

// Plays a seasoned account through what belongs to the lord himself: name, language, icon, VIP,
// achievements, codes and the powers of a moderator. The helpers either build an operation, which
// a test can then expect to succeed or to be refused, or carry it out and expect success. An
// uploaded picture takes two steps, first the bytes and then the operation that judges them. Where
// a test needs a state that play would reach slowly, it writes the row directly.
class LordTest : public SeasonedServerTest {
 protected:
  static op::ItemUseItem Rename(std::string name) {
    return {.i_item = GoodsId("item_lord_rename"), .amount = 1, .name = std::move(name)};
  }
  void Use(const char* item) { Do(op::ItemUseItem{.i_item = GoodsId(item), .amount = 1}); }
  void Upload(std::string bytes) {
    With([&](Call& call) { KeepUploadedFile(call, bytes); });
  }
  double BuildingSpeed() {
    return Ask([](Call& call) { return BenefitValue(call, IdOf<table::Benefits>("construction_speed")); });
  }
};

TEST_F(LordTest, ARefusedNameCostsNoItem) {
  const std::string taken = Find<db::UserInfo>(AddPlayer())->name;
  // Too short, too short without its spaces, 17 characters, two with forbidden signs, and one that
  // belongs to another player. The braces need elements of one type, hence the c_str().
  for (const std::string name : {"ab", "  ab  ", "seventeen letters", "no#sign", "<b>bold", taken.c_str()}) {
    EXPECT_TRUE(IsRefused(Rename(name), "This name isn't available.")) << name;
  }
  Do(Rename(" Arthur "));
  EXPECT_EQ(Own<db::UserInfo>().name, "Arthur");
  // There was one item to begin with. Had a refusal used it up, the renaming above would have
  // failed.
  EXPECT_EQ(Has("item_lord_rename"), 0);
}

TEST_F(LordTest, OnlyLanguagesOfTheGameAreTaken) {
  Do(op::PlayerSetLanguage{"de"});
  EXPECT_TRUE(IsRefused(op::PlayerSetLanguage{"fr"}, refusal::NotFound));
  EXPECT_EQ(Own<db::UserInfo>().language, "de");
}

TEST_F(LordTest, OthersDoNotLearnWhatHisPowerIsMadeOf) {
  const int64_t other = AddPlayer();
  EXPECT_TRUE(Do(op::PlayerGetInfo{.target_uid = uid}).Has("troops_power"));
  // The field is left out altogether, not sent as 0.
  EXPECT_FALSE(Do(op::PlayerGetInfo{.target_uid = other}).Has("troops_power"));
}

TEST_F(LordTest, AllThatMakesHimStrongerHasAScore) {
  constexpr int64_t Scored = 2;
  const Json scores = Do(op::PlayerGetStrongScore{})["list"];
  for (const auto& row : Rows<table::BeStronger>()) {
    // Only rows of the scored type need an entry; the others pass whatever the list holds.
    EXPECT_TRUE(row.Type != Scored || scores.Has(row.Id)) << row.Id;
  }
  // An entry alone could still be 0, so one score is checked for its value.
  EXPECT_GT(scores["score_beast_mine"].AsLong(), 0);
}

TEST_F(LordTest, OnlyPicturesAreTakenAndNotTooOften) {
  Upload("#!/bin/sh");
  EXPECT_TRUE(IsRefused(op::CallbackUploadIcon{}, refusal::BadArgument));
  // Only the signature at its start makes this a picture, and that is enough to be accepted.
  Upload("\x89PNG and so on");
  Do(op::CallbackUploadIcon{});
  EXPECT_EQ(Own<db::UserInfo>().icon, "") << "it is under review";
  Skip(Minute);
  EXPECT_NE(Own<db::UserInfo>().icon, "");
  Upload("\x89PNG another");
  // This picture would do as well; it is refused because the last one was taken only a minute ago.
  EXPECT_TRUE(IsRefused(op::CallbackUploadIcon{}, refusal::NotReady));

  Give("item_lord_portrait_change", 1);
  Do(op::ItemUseItem{.i_item = GoodsId("item_lord_portrait_change"), .amount = 1, .portrait = "2"});
  EXPECT_EQ(Own<db::UserInfo>().icon, "") << "it would hide the portrait";
}

TEST_F(LordTest, VipCountsOnlyWhileItsTimeRuns) {
  const double usual = BuildingSpeed();
  Use("item_vip_points_500");
  Use("item_vip_points_500");
  // The points are there, but no VIP time runs yet, so the second equipment group stays shut.
  EXPECT_TRUE(IsRefused(op::PlayerChangeEquipmentGroup{.group_id = 2}, refusal::Locked));
  Use("item_vip_time_1d");
  Use("item_vip_time_1d");
  // Two items of a day add up to two days, so 23 hours are left here, and the next skip goes past
  // the end.
  Skip(Day + Hour);
  EXPECT_EQ(Ask(&ActiveVipLevel), 3);
  EXPECT_GT(BuildingSpeed(), usual);
  Do(op::PlayerChangeEquipmentGroup{.group_id = 2});
  Skip(Day);
  EXPECT_EQ(Ask(&ActiveVipLevel), 0);
  EXPECT_EQ(BuildingSpeed(), usual);
  // The second group was a privilege of VIP, so the lord falls back to the first one when the time
  // is over.
  EXPECT_EQ(Own<db::UserInfo>().current_equipment_group, 1);
  EXPECT_FALSE(Own<db::UserInfo>().equipment.IsEmpty()) << "he wears again what he wore before";
}

TEST_F(LordTest, AtTheHighestLevelNothingMoreIsUsedOrSold) {
  const auto use = [](const char* item, int64_t amount) {
    return op::ItemUseItem{.i_item = GoodsId(item), .amount = amount};
  };
  using Points = int64_t db::UserInfoExt::*;
  // Each kind names its item, the field the item raises and the total at which the highest level
  // is reached, so one loop serves both experience and VIP points.
  const std::tuple<const char*, Points, int64_t> kinds[] = {
      {"item_lord_exp_500", &db::UserInfoExt::xp, Row<table::LordLevel>("lord_level_60").TotalExperience},
      {"item_vip_points_500", &db::UserInfoExt::vip_points, Row<table::Vip>("vip_15").TotalVipPoint}};
  for (const auto& [item, points, highest] : kinds) {
    With([&, points = points, highest = highest](Call& call) {
      // 700 points are lacking and an item gives 500: one is too few and two are enough, so 3 of
      // the 5 stay.
      call.Own<db::UserInfoExt>().*points = highest - 700;
    });
    TakeAll(item);
    Give(item, 5);
    EXPECT_EQ(Do(use(item, 5))["consume_item_amount"].AsLong(), 2);
    EXPECT_EQ(Has(item), 3) << item;
    EXPECT_TRUE(IsRefused(use(item, 1), "You have reached the highest level.")) << item;
  }

  With([](Call& call) { call.Own<db::UserInfoExt>().xp -= 700; });
  Give("item_lord_exp_5000", 1);
  Do(op::ItemUseMultiItems{.items = {{GoodsId("item_lord_exp_500"), 3}, {GoodsId("item_lord_exp_5000"), 1}}});
  // Four items were offered and one was used. Counting both kinds together leaves open which of
  // them it was.
  EXPECT_EQ(Has("item_lord_exp_500") + Has("item_lord_exp_5000"), 3) << "one has reached the highest level";

  // The two items used in the loop went 300 beyond the highest total, so taking 700 away leaves
  // 400 lacking. Four packs of 100 points fill that, and the other 16 ordered are not paid for.
  With([](Call& call) { call.Own<db::UserInfoExt>().vip_points -= 700; });
  const int64_t diamonds = Has("resource_diamond");
  Do(op::ItemBuyAndUseGoods{.i_shop = IdOf<table::ShopLink>("shop_vip_points_100"), .amount = 20});
  EXPECT_EQ(Has("resource_diamond"), diamonds - 400) << "four are enough";
}

TEST_F(LordTest, RanksAreClaimedOnceAndTheirPointsRaiseTheLevel) {
  const op::AchievementGainReward claim{.i_group_id = IdOf<table::AchievementGroup>("achievement_general")};
  EXPECT_TRUE(IsRefused(op::AchievementUpgradeLevel{}, refusal::NotReady));
  // Two ranks are open to this account from the start, and each claim takes one. The third has to
  // wait for the deeds reported below.
  Do(claim);
  Do(claim);
  EXPECT_TRUE(IsRefused(claim, refusal::NotReady));
  Do(op::AchievementUpgradeLevel{});
  EXPECT_EQ(Own<db::UserInfoExt>().achievement_level, 2);

  With([](Call& call) { Report(call, deed::Trained, 0, 10'000); });
  Do(claim);
  EXPECT_EQ(Own<db::UserAchievement>(claim.i_group_id).rank, 3);
}

TEST_F(LordTest, ACodeIsRedeemedOnce) {
  const int64_t owned = Has("item_vip_points_500");
  Do(op::PlayerExchangeCode{.code = "WELCOME"});
  EXPECT_EQ(Has("item_vip_points_500"), owned + 1);
  // Both operations share one record of used codes, so the other way in doesn't redeem it again.
  EXPECT_TRUE(IsRefused(op::PlayerExchangeDeepLink{.code = "WELCOME"}, "You have used this code already."));
  // Capitals matter: in small letters it is a different code.
  EXPECT_TRUE(IsRefused(op::PlayerExchangeCode{.code = "welcome"}, "This code doesn't exist."));
}

TEST_F(LordTest, OnlyAModeratorMutesAndNotForEver) {
  const int64_t other = AddPlayer();
  EXPECT_TRUE(IsRefused(op::PlayerMute{.opp_uid = other, .time = 10}, refusal::NotAllowed));
  EXPECT_TRUE(IsRefused(op::PlayerContactModerator{.to_uid = other, .is_mod = 1}, refusal::NotAllowed));
  With([](Call& call) { call.Own<db::UserInfo>().is_mod = 1; });
  // 100 000 minutes are more than 69 days. Any refusal will do here, so only the flag is looked
  // at.
  EXPECT_TRUE(Try("Player:Mute", ToJson(op::PlayerMute{.opp_uid = other, .time = 100'000})).isRefused);
  Do(op::PlayerMute{.opp_uid = other, .time = 10});
  EXPECT_EQ(Find<db::UserInfo>(other)->mute_time, Now() + 10 * Minute);
}

}  // namespace
}  // namespace server
