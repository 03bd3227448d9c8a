// What holds for every operation: arguments are checked, a refusal changes nothing, rows leave in order.
#include <fstream>
#include <sstream>

#include "server/db/package.h"
#include "server/db/user_info.h"
#include "server/op/item.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

using Operations = ServerTest;

// Holds the server to rules that don't depend on a single feature. Arguments are checked for type,
// range and size before an operation may use them; a refusal takes back what was done before it;
// changes made in a call are visible at once within it and stored afterwards. Many tests send
// operations by name with raw JSON, as the typed ones couldn't express a wrong type.
TEST_F(Operations, WhatTheClientCouldNotHaveSentIsRefused) {
  // Nothing is converted to fit: a number in quotes, a fraction, or 1 in place of true is refused
  // like a negative count. The large numbers are the highest of 64 bits and 2 to the power of 32,
  // one more than 32 bits can hold.
  const std::pair<const char*, std::string> cases[] = {
      {"City:TrainTroop", R"({"count": -1})"},
      {"City:TrainTroop", R"({"count": "5"})"},
      {"City:TrainTroop", R"({"count": 1.5})"},
      {"City:TrainTroop", R"({"count": 9223372036854775807})"},
      {"City:TrainTroop", R"({"instant": 1})"},
      {"City:TrainTroop", R"([])"},
      {"City:DismissTroop", R"({"troops": {"1": -5}})"},
      {"City:DismissTroop", R"({"troops": {"1": 4294967296}})"},
      {"City:DismissTroop", R"({"troops": {"many": 5}})"},
      {"City:DismissTroop", R"({"troops": [5]})"},
      {"Player:SetLanguage", R"({"language": ")" + std::string(20'000, 'x') + "\"}"},
  };
  for (const auto& [operation, arguments] : cases) {
    EXPECT_TRUE(IsRefused(operation, Json::Parse(arguments), refusal::BadArgument));
  }
}

/// All of it reaches other players, whose connections take only so much at once.
TEST_F(Operations, WhatAPlayerKeepsHereHasALimit) {
  const std::string long_(10'000, 'x');
  const auto setting = [&](const char* name) {
    return Json::Object({{"setting", Json::Object({{name, long_}})}});
  };
  Do("Player:SetSetting", setting("first"));
  // One value of 10 000 characters fits, two don't.
  EXPECT_TRUE(IsRefused("Player:SetSetting", setting("second"), refusal::TooMany));
  // Replacing the first must still work, so the old value may not be counted along with the new
  // one.
  Do("Player:SetSetting", setting("first"));
  Do("Player:SetTutorial", Json::Object({{"key", long_}}));
  EXPECT_TRUE(IsRefused("Player:SetTutorial", Json::Object({{"key", long_ + "2"}}), refusal::TooMany));

  Json names = Json::Array();
  for (int i = 0; i < 30; ++i) {
    names.Add(long_);
  }
  EXPECT_TRUE(IsRefused("Mail:ValidateRecipient", Json::Object({{"user_names", names}}), refusal::TooMany));
}

TEST_F(Operations, NoneOfThemHasAFaultWhenItsArgumentsAreAbsent) {
  for (const std::string_view name : OperationNames()) {
    const Outcome outcome = Try(name, {});
    // Being refused is fine here; only a fault of the server itself is not.
    EXPECT_NE(outcome.code, refusal::ServerFault.code) << outcome.problem;
  }
}

TEST_F(Operations, AnUnknownOneIsRefusedAndReported) {
  const Outcome outcome = Try("City:NoSuchThing", {});
  EXPECT_TRUE(outcome.isRefused);
  EXPECT_EQ(outcome.code, refusal::UnknownOperation.code);
  EXPECT_THAT(outcome.problem, testing::HasSubstr("City:NoSuchThing"));
}

TEST_F(Operations, ARefusalUndoesWhatWasPaidBeforeIt) {
  // The item is paid before the missing job is noticed, so the refusal has to give it back.
  const int64_t items = Has("item_building_speedup_5m");
  EXPECT_TRUE(
      IsRefused(op::ItemUseItem{.i_item = GoodsId("item_building_speedup_5m"), .amount = 1, .job_id = 77},
                "This work is over already."));
  EXPECT_EQ(Has("item_building_speedup_5m"), items);
  // Nor may the client be told of a change that was undone.
  EXPECT_FALSE(Received().Has("data"));
}

TEST_F(Operations, EveryCommonRefusalHasItsText) {
  std::ostringstream file;
  // The path is relative, so the tests must be started from the directory that holds the content.
  file << std::ifstream("content/package/GameAssets/Languages/InGame/language_en.json").rdbuf();
  const Json texts = Json::Parse(file.str());
  // The codes of the common refusals lie 10 apart.
  for (int64_t code = refusal::UnknownOperation.code; code <= refusal::ServerFault.code; code += 10) {
    EXPECT_TRUE(texts.Has("exception_" + std::to_string(code))) << code;
  }
}

TEST_F(Operations, ACallSeesItsOwnChangesAndOnlyThePlayersRows) {
  const int64_t other = AddPlayer();
  With([&](Call& call) {
    const auto before = call.All<db::Package>(uid);
    call.Remove(*before[0]);
    // Asking for a row that isn't there creates it. One row went and one came, so the size stays
    // the same, and the new one comes first because its id is 1.
    call.Own<db::Package>(1).quantity = 7;
    const auto after = call.All<db::Package>(uid);
    ASSERT_EQ(after.size(), before.size());
    EXPECT_EQ(after[0]->quantity, 7);
    EXPECT_EQ(after[1], before[1]);
    EXPECT_EQ(call.All<db::Package>(other).size(), before.size());
  });
  EXPECT_EQ(Own<db::Package>(1).quantity, 7);
}

TEST_F(Operations, ARowThatIsHeldAcrossAPushIsStoredAsItWasLeft) {
  With([](Call& call) {
    auto& user = call.Own<db::UserInfo>();
    // The push comes while this reference is still in use. A change made through it afterwards
    // must reach the database too, not only the one made before.
    user.name = "Before";
    call.Push("greeting", {});
    user.name = "After";
  });
  EXPECT_EQ(Own<db::UserInfo>().name, "After");
}

int daysChanged = 0;
// The hook stays registered for the whole program and runs for neighbours too, so it counts only
// high uids, and only when the clock stands exactly at midnight.
const OnDayChange countDays([](Call& call) { daysChanged += call.uid > 5000 && call.Now() == call.Today(); });

TEST_F(Operations, EachMidnightChangesTheDayOnce) {
  // Other tests pass midnights as well and leave their count behind.
  daysChanged = 0;
  Skip(23 * Hour - 1);
  EXPECT_EQ(daysChanged, 0);
  // The clock starts an hour after midnight. The first tick reaches one midnight and the two days
  // two more; the jump must stop at each of them for the hook to see it.
  Skip(1 + 2 * Day);
  EXPECT_EQ(daysChanged, 3);
}

}  // namespace
}  // namespace server
