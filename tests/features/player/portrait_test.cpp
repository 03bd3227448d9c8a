// Portraits that players upload.
#include <gmock/gmock.h>

#include "engine/render/texture.h"
#include "game/features/player/profile/upload_custom_icon_helper.h"

TEST(Portrait, IsStretchedToItsSizeAndBlendedBetweenPixels) {
  engine::Texture source(2, 1);
  source.SetPixel(0, 0, {0, 100, 255, 255});
  source.SetPixel(1, 0, {200, 100, 0, 255});
  const auto scaled = UploadCustomIconHelper::ScaleTexture(source, 4, 2);
  std::vector<int> reds;
  for (int x = 0; x < 4; ++x) {
    reds.push_back(scaled->Pixel(x, 0).r);
    EXPECT_EQ(scaled->Pixel(x, 1), scaled->Pixel(x, 0));
    EXPECT_EQ(scaled->Pixel(x, 0).g, 100);
  }
  EXPECT_THAT(reds, testing::ElementsAre(0, 0, 100, 200));
}
