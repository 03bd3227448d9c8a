// Reading the links that open the game. What they do is tried with the whole game, in tests/startup.
#include <gtest/gtest.h>

#include "util/platform/deep_link_util.h"

namespace {

TEST(DeepLink, ParametersOfTheGamesOwnLinks) {
  const std::pair<const char*, DeepLinkUtil::Params> cases[] = {
      {"pellorantav://open?GOTO=Event&Code=A1B2", {{"goto", "Event"}, {"code", "A1B2"}}},
      {"pellorantav://open?a=1&a=2&b=&c=3", {{"a", "1,2"}, {"c", "3"}}},
      {"pellorantav://open?x-code=a%20b=c?d", {{"code", "a%20b=c?d"}}},
      {"pellorantav://open", {}},
      {"PELLORANTAV://open?code=A1B2", {}},
      {"https://example.com/?code=A1B2", {}},
  };
  for (const auto& [link, params] : cases) {
    EXPECT_EQ(DeepLinkUtil::ParseDeepLink(link), params) << link;
  }
}

}  // namespace
