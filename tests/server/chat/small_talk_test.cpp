// What neighbours say to their kingdom.
#include "server/table/small_talk.h"

#include <map>
#include <string>

#include "server/features/neighbours/neighbours.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

using SmallTalkTest = ServerTest;

// Ten hours of kingdom chat are collected in steps of ten minutes, noting who spoke each line.
// Every line of the table must turn up once or twice, and an answer must first come from somebody
// other than the first asker.
TEST_F(SmallTalkTest, EachLineHasItsTurnAndSomebodyElseAnswers) {
  With([](Call& call) { KeepNeighboursStill(call, false); });
  With(&RunLoginHooks);
  std::map<std::string, std::vector<std::string>> speakers;  // of each line
  for (int visit = 0; visit < 60; ++visit) {
    Skip(10 * Minute);
    for (const Json& line : Heard()) {
      speakers[std::string(line["text"].Text())].emplace_back(line["uid"].Text());
    }
  }
  for (const auto& talk : Rows<table::SmallTalk>()) {
    // This reference stays valid when the answer's lookup adds an entry, as std::map doesn't move
    // its elements.
    const auto& asked = speakers[talk.Line];
    EXPECT_THAT(asked.size(), testing::AnyOf(1, 2)) << talk.Line;
    if (!talk.Answer.empty()) {
      ASSERT_FALSE(speakers[talk.Answer].empty()) << talk.Answer;
      EXPECT_NE(speakers[talk.Answer].front(), asked.front()) << talk.Answer;
    }
  }
}

}  // namespace
}  // namespace server
