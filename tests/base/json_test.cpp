// The JSON value: order, equality, exact numbers, and texts that are broken or hostile.
#include "base/json.h"

#include <gtest/gtest.h>

#include <cstring>
#include <functional>

// Exercises the JSON value through parsing, changing, copying and writing, mostly by comparing the
// written text, which shows order and content at once. Members keep their order for writing, while
// equality ignores it. Copies behave as independent values even when a reference into one of them
// is still in use. Broken texts give a null value and a message instead of an exception.
TEST(Json, KeepsTheOrderOfMembersAlsoAfterRemovalAndRepetition) {
  Json json = Json::Parse(R"({"b":1,"a":2,"b":3,"c":4})");
  // A repeated name takes the later value but keeps its first place, whereas a member removed and
  // set again goes to the end.
  EXPECT_EQ(json.Write(), R"({"b":3,"a":2,"c":4})");
  json.Remove("a");
  json.Set("a", "x");
  EXPECT_EQ(json.Write(), R"({"b":3,"c":4,"a":"x"})");
  EXPECT_EQ(json, Json::Parse(R"({"a":"x","c":4,"b":3})"));
}

TEST(Json, FindsMembersOfLargeObjectsWhileTheyGrowAndShrink) {
  Json json = Json::Object();
  for (int i = 0; i < 1000; ++i) {
    json.Set("key" + std::to_string(i % 700), i);
  }
  EXPECT_EQ(json.Size(), 700u);
  // The names repeat after 700 steps: key299 is written at 299 and again at 999, key300 only at
  // 300.
  EXPECT_EQ(json["key299"].AsInt(), 999);
  EXPECT_EQ(json["key300"].AsInt(), 300);
  EXPECT_TRUE(json.Remove("key300"));
  EXPECT_FALSE(json.Has("key300"));
  // Members behind the removed one must still be found.
  EXPECT_EQ(json["key699"].AsInt(), 699);
}

TEST(Json, NumbersAreExact) {
  // The last number is too large for a double and must not spoil the list.
  const Json json =
      Json::Parse("[9223372036854775807, -9223372036854775808, 3.0, 0.30000000000000004, 1e400]");
  EXPECT_EQ(json[0].AsLong(), INT64_MAX);
  EXPECT_EQ(json[1].AsLong(), INT64_MIN);
  EXPECT_EQ(json[2].AsInt(), 3);
  EXPECT_EQ(json[3].Write(), "0.30000000000000004");
  for (const char* text :
       {"8.41e21", "9007199254740993.5", "123456789.12345679", "2.2250738585072014e-308"}) {
    const double value = Json::Parse(text).AsDouble();
    const double expected = std::strtod(text, nullptr);
    // Compares the bits, so a result that is off by the last digit fails too.
    EXPECT_EQ(std::memcmp(&value, &expected, sizeof value), 0) << text;
  }
  EXPECT_EQ(Json("42").AsLong(), 42);
  // 2 to the power of 40 does not fit an int, so the fallback comes back.
  EXPECT_EQ(Json(int64_t{1} << 40).AsInt(-1), -1);
}

TEST(Json, AChangeReachesNoCopy) {
  const Json original =
      Json::Object({{"list", Json::Array({1, Json::Object({{"deep", 2}})})}, {"text", "a"}});
  const std::string before = original.Write();
  const std::function<void(Json&)> changes[] = {
      [](Json& json) { json.Set("text", "b"); },
      [](Json& json) { json.Remove("list"); },
      [](Json& json) { json.Members()[0].value = 1; },
      [](Json& json) { json.Find("list")->Add(3); },
      [](Json& json) { json.Find("list")->RemoveAt(0); },
      [](Json& json) { json.Find("list")->Items()[1].Set("deep", 3); }};
  for (const auto& change : changes) {
    const Json first = original;
    Json second = first;
    // Taken before the third copy is made. If that copy shared its list with the second value, the
    // Add through this reference would show up in it.
    Json& inner = *second.Find("list");
    const Json third = second;  // while somebody may still change the second one
    inner.Add("late");
    change(second);
    EXPECT_NE(second.Write(), before);
    EXPECT_EQ(original.Write(), before);
    EXPECT_EQ(first.Write(), before);
    EXPECT_EQ(third.Write(), before);
  }
}

TEST(Json, ShortAndLongTextsSurviveCopiesAndMoves) {
  for (size_t length : {0, 13, 14, 15, 200}) {
    const std::string text(length, 'x');
    Json original(text);
    Json copy = original;
    Json moved = std::move(original);
    EXPECT_EQ(copy.Text(), text);
    EXPECT_EQ(moved, copy);
  }
  Json nested = Json::Array({Json::Array({1, 2})});
  // The inner list lives inside the value being overwritten, so it has to be copied out before the
  // old content goes.
  nested = Json(nested[0]);  // a part takes the place of its whole
  EXPECT_EQ(nested.Write(), "[1,2]");
}

TEST(Json, SaysWhereATextIsBroken) {
  std::string problem;
  EXPECT_TRUE(Json::Parse("{\"a\": 1,\n \"b\": }", &problem).IsNull());
  EXPECT_EQ(problem.substr(0, 15), "line 2, column ");
  for (const char* text : {"", "[1,2", "{} x", "nul", "\"\x01\""}) {
    // Otherwise the message of the text before could pass for this one.
    problem.clear();
    EXPECT_TRUE(Json::Parse(text, &problem).IsNull()) << text;
    EXPECT_FALSE(problem.empty()) << text;
  }
  // Nesting this deep has to be refused with a message of its own.
  Json::Parse(std::string(100000, '['), &problem);
  EXPECT_NE(problem.find("deep"), std::string::npos) << problem;
  // A byte order mark in front is skipped.
  EXPECT_EQ(Json::Parse("\xEF\xBB\xBF[true]").Write(), "[true]");
  EXPECT_EQ(Json::Parse(Json("\"\\\n\x02é").Write()).Text(), "\"\\\n\x02é");
}
