// Joining texts, appending numbers, digests, bits and camera inertia.
#include <gmock/gmock.h>

#include "support/temporary_folder.h"
#include "util/format/math_utils.h"
#include "util/format/md5_utils.h"
#include "util/format/string_utils.h"

namespace {

// Checks formatting and number helpers at their edges: the smallest integer, weights that are all
// zero, NaN, bit positions beyond 31 and missing files. The tests are independent of each other.
TEST(StringBuilderExtension, AppendsEveryNumberBehindWhatIsThere) {
  std::string builder = "n=";
  for (const int64_t number : {int64_t{0}, int64_t{-120}, std::numeric_limits<int64_t>::min()}) {
    StringBuilderExtension::AppendNumber(builder, number) += ' ';
  }
  EXPECT_EQ(builder, "n=0 -120 -9223372036854775808 ");
}

TEST(StringUtils, CachedTextsOfOneIdDifferByPrefix) {
  for (int round = 0; round < 2; ++round) {
    // Both texts share the id, so a cache that went by the id alone would answer the second call
    // with "Clear_7".
    EXPECT_EQ(StringUtils::ConcatWithCache("Clear_", "7", true), "Clear_7");
    EXPECT_EQ(StringUtils::ConcatWithCache("Update_", "7", true), "Update_7");
    StringUtils::Reset();
  }
}

TEST(MathUtils, PicksOnlyWhatHasWeight) {
  for (int i = 0; i < 50; ++i) {
    EXPECT_EQ(MathUtils::RandomByWeight({0, 5, 0}), 1);
  }
  // Index 0 also comes back without any weight or entry, so it doesn't prove that there is
  // something to pick.
  EXPECT_EQ(MathUtils::RandomByWeight({0, 0}), 0);
  EXPECT_EQ(MathUtils::RandomByWeight({}), 0);
}

TEST(MathUtils, GlidesOnInStepsOfASixtieth) {
  glm::vec3 velocity(60, 0, 0);
  EXPECT_FLOAT_EQ(MathUtils::Dampen(velocity, 0.5f, 1, 0.001f).x, 1);  // one step at least
  velocity = {60, 0, 0};
  // 0.05 s are three steps of a sixtieth. Each moves by velocity / 60 and then slows the velocity
  // by this factor.
  const float decay = std::pow(0.5f, 0.05f);
  EXPECT_NEAR(MathUtils::Dampen(velocity, 0.5f, 1, 0.05f).x, 1 + decay + decay * decay, 1e-4);
  EXPECT_NEAR(velocity.x, 60 * decay * decay * decay, 1e-3);
}

TEST(MathUtils, BitsClampAndFloor) {
  // Positions wrap at 32: 33 means bit 1.
  EXPECT_EQ(MathUtils::SetBitWithPos(0, 33, true), 2);
  // Takes a mask, not a position: 7 without 5 is 2.
  EXPECT_EQ(MathUtils::SetBitWithPosValue(7, 5, false), 2);
  EXPECT_EQ(MathUtils::Clamp(std::nanf(""), 1.0f, 2.0f), 1.0f);
  EXPECT_EQ(MathUtils::FloorToLong(-1.5), -2);
}

TEST(Md5Utils, DigestsBytesAndFiles) {
  const TemporaryFolder folder;
  EXPECT_EQ(Md5Utils::GetMd5(""), "d41d8cd98f00b204e9800998ecf8427e");
  EXPECT_EQ(Md5Utils::GetFileMd5(folder.Write("a", "abc")), "900150983cd24fb0d6963f7d28e17f72");
  // Differs from the digest of an empty file.
  EXPECT_EQ(Md5Utils::GetFileMd5(folder.path + "/missing"), "");
}

}  // namespace
