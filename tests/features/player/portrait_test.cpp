// Portraits that players upload.
#include <gmock/gmock.h>

#include "game/features/player/profile/upload_custom_icon_helper.h"

// Checks that scaling 2 by 1 pixels to 4 by 2 repeats the row and blends neighbouring colours.
TEST(Portrait, IsStretchedToItsSizeAndBlendedBetweenPixels) {
  const engine::Picture source{2, 1, {0, 100, 255, 255, 200, 100, 0, 255}, {}};
  const engine::Picture scaled = UploadCustomIconHelper::ScaleTexture(source, 4, 2);
  std::vector<int> reds;
  for (size_t at = 0; at < 16; at += 4) {
    reds.push_back(scaled.pixels[at]);
    EXPECT_EQ(scaled.pixels[at + 16], scaled.pixels[at]);
    EXPECT_EQ(scaled.pixels[at + 1], 100);
  }
  // The third column lies halfway between the reds 0 and 200, hence 100.
  EXPECT_THAT(reds, testing::ElementsAre(0, 0, 100, 200));
}
