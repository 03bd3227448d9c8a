// Links that open the game.
#include <gmock/gmock.h>

#include "util/platform/deep_link_util.h"

namespace {

using testing::IsEmpty;
using testing::Pair;
using testing::UnorderedElementsAre;

TEST(DeepLink, ParametersOfTheGamesOwnLinks) {
  using DeepLinkUtil::ParseDeepLink;
  EXPECT_THAT(ParseDeepLink("pellorantav://open?Code=A1B2&goto=event_center"),
              UnorderedElementsAre(Pair("code", "A1B2"), Pair("goto", "event_center")));
  EXPECT_THAT(ParseDeepLink("pellorantav://open?a=1&a=2&b="), UnorderedElementsAre(Pair("a", "1,2")));
  EXPECT_THAT(ParseDeepLink("pellorantav://open"), IsEmpty());
  EXPECT_THAT(ParseDeepLink("https://example.com/?code=A1B2"), IsEmpty());
}

}  // namespace
