// What the translation service is asked, and how it is signed.
#include <gtest/gtest.h>

#include "game/features/player/translation/nlp_utils.h"

using NLPTrans::NLPUtils;

// Checks that the signed body lists its parameters by name, appId before q, with é encoded as its
// two UTF-8 bytes.
TEST(Translation, TheBodyIsWhatWasSigned) {
  NLPUtils::SECRET_KEY = "0123456789abcdef0123456789abcdef";
  NLPUtils::endpointHost.clear();
  const NLPTrans::NLPParam request =
      NLPUtils::PrepareRequest({{"q", "Hi: né_"}, {"appId", NLPUtils::GAME_ID}}, NLPUtils::endpointUri,
                               "http://words.example:80/api/v2/translate");
  // The key is shared by the whole class, so it is emptied again after use.
  NLPUtils::SECRET_KEY.clear();
  EXPECT_EQ(request.requestContent, "appId=3000&q=Hi%3A%20n%C3%A9_");
  EXPECT_EQ(request.configHeaders.back().second, "T8LMpsGBqecF7bcLt/6Mxrwg806/HVS/4Fbmrn1fcmg=");
  // With true, slashes and colons stay as they are.
  EXPECT_EQ(NLPUtils::UrlEncode("/a b:c", true), "/a%20b:c");
}
