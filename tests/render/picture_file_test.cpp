// Pictures whose pixels come after them.
#include "engine/render/picture_file.h"

#include <gmock/gmock.h>

#include <atomic>
#include <glm/gtc/matrix_transform.hpp>
#include <thread>

#include "engine/assets/background_work.h"
#include "engine/platform/window.h"
#include "engine/render/renderer.h"
#include "support/log_capture.h"

using namespace engine;

namespace {

// Checks textures that know their size at once and get their pixels later, through a future. Files
// come from FileOfPicture(), or a test holds the promise itself and decides when the pixels
// arrive. Draw() shows the texture in a window of 8 by 8 pixels and returns the middle one, which
// stays black until the texture can be drawn. It needs an open window, since it draws with the
// current renderer.
constexpr Color32 PictureColor{0, 0, 255, 255};

std::string FileOfPicture(int side) {
  Texture picture(side, side);
  // PNG loses nothing, so the tests may compare colours exactly after reading the file back.
  for (int i = 0; i < side * side; ++i) picture.SetPixel(i % side, i / side, PictureColor);
  const std::vector<uint8_t> file = picture.EncodePng();
  return {file.begin(), file.end()};
}

TEST(PictureFile, IsReadWithAndWithoutAWindow) {
  for (const bool isDrawn : {false, true}) {
    const auto window = isDrawn ? engine::Window::Open({.title = "", .isOffscreen = true}) : nullptr;
    const auto texture = PictureFile::Open(FileOfPicture(20), "blue");
    EXPECT_EQ(texture->Width(), 20);
    // Nothing waits for the pixels here: asking for one must be enough to get it. The whole is 20
    // * 20 pixels of 4 bytes, 1600.
    EXPECT_EQ(texture->Pixel(19, 0), PictureColor);
    EXPECT_EQ(texture->Pixels().size(), 1600u);
  }
}

TEST(PictureFile, ABrokenOneIsReportedOnceAndLooksMissing) {
  LogCapture log;
  const std::string whole = FileOfPicture(20);
  EXPECT_FALSE(PictureFile::Open("no picture", "text"));
  EXPECT_EQ(log.Count("cannot be read"), 1);
  // Half a file still tells its size, so there is a texture, unlike above. The failure shows with
  // the pixels, and asking for two of them must add one report, not two.
  const auto cut = PictureFile::Open(whole.substr(0, whole.size() / 2), "cut");
  ASSERT_TRUE(cut);
  EXPECT_EQ(cut->Pixel(1, 1), Texture::Missing()->Pixel(1, 1));
  EXPECT_EQ(cut->Pixel(17, 1), Texture::Missing()->Pixel(17, 1));
  EXPECT_EQ(log.Count("cannot be read"), 2);
}

/// The middle of a window that the texture fills.
Color32 Draw(const Texture& texture) {
  MeshBuilder mesh;
  mesh.AddQuad({0, 0}, {8, 8}, {}, {0, 0}, {1, 1});
  DrawItem item;
  item.vertices = mesh.Vertices();
  item.indices = mesh.Indices();
  item.texture = &texture;
  DrawList list;
  list.Add(item);
  CameraView camera;
  // One unit is one pixel of the window, so the quad from 0 to 8 fills it and (4, 4) is its
  // middle.
  camera.projection = glm::ortho(0.f, 8.f, 0.f, 8.f, -1.f, 1.f);
  Renderer::Current()->BeginFrame(Color::Black());
  Renderer::Current()->Draw(camera, list);
  return Renderer::Current()->Screenshot()->Pixel(4, 4);
}

TEST(PictureFile, IsDrawnOnceItsPixelsHaveCome) {
  const auto window = engine::Window::Open({.title = "", .width = 8, .height = 8, .isOffscreen = true});
  if (!window) {
    GTEST_SKIP() << "there is no graphics driver here";
  }
  std::promise<Picture> pixels;
  const PictureFile texture(1, 1, nullptr, pixels.get_future());
  // The promise is still open, so a Draw() that waited for the pixels would hang here for good.
  EXPECT_EQ(Draw(texture), (Color32{0, 0, 0, 255}));
  pixels.set_value({1, 1, {0, 0, 255, 255}, ""});
  EXPECT_EQ(Draw(texture), PictureColor);
}

TEST(PictureFile, ALargeOneReachesTheDeviceInSomeFrames) {
  const auto window = engine::Window::Open({.title = "", .width = 8, .height = 8, .isOffscreen = true});
  if (!window) {
    GTEST_SKIP() << "there is no graphics driver here";
  }
  constexpr int Side = 2048;
  Picture large{Side, Side, std::vector<uint8_t>(Side * Side * 4), ""};
  for (size_t i = 0; i < large.pixels.size(); i += 4) large.pixels[i + 2] = large.pixels[i + 3] = 255;
  // Pixels handed over by promise must bring their smaller copies along. The picture of 1 by 1
  // above has none.
  AppendSmallCopies(large.pixels, Side, Side);
  std::promise<Picture> pixels;
  const PictureFile texture(Side, Side, nullptr, pixels.get_future());
  pixels.set_value(std::move(large));
  int frames = 0;
  while (Draw(texture) == Color32{0, 0, 0, 255}) {
    EXPECT_FALSE(Renderer::Current()->IsFrameWhole());
    // Bounds the loop: nine black frames are accepted, a tenth fails the test.
    ASSERT_LT(++frames, 10);
  }
  EXPECT_GE(frames, 2);
  EXPECT_TRUE(Renderer::Current()->IsFrameWhole());
  EXPECT_EQ(Draw(texture), PictureColor);
}

TEST(PictureFile, WithPatienceItIsReadOnceItIsDrawn) {
  const auto window = engine::Window::Open({.title = "", .width = 8, .height = 8, .isOffscreen = true});
  if (!window) {
    GTEST_SKIP() << "there is no graphics driver here";
  }
  // Atomic because the reader may run on a background thread. It is declared before the texture,
  // whose reader refers to it.
  std::atomic<int> wholeReads = 0;
  const auto texture = [&wholeReads] {
    // Patience holds while this object lives, which is just for the call of Open().
    const PictureFile::Patience patience;
    return PictureFile::Open(
        [&wholeReads, file = FileOfPicture(4)](size_t most) {
          // Shorter reads, as for the size of the picture, are let through uncounted.
          wholeReads += most == WholeFile ? 1 : 0;
          return std::optional(file.substr(0, most));
        },
        "blue");
  }();
  EXPECT_FALSE(BackgroundWork::IsUnderWay());
  EXPECT_EQ(wholeReads, 0);
  Draw(*texture);
  while (BackgroundWork::IsUnderWay()) std::this_thread::yield();
  EXPECT_EQ(Draw(*texture), PictureColor);
  EXPECT_EQ(wholeReads, 1);
}

TEST(PictureFile, SmallCopiesAreMeansOfThePixelsBelowThem) {
  std::vector<uint8_t> pixels(4 * 2 * 4);
  for (const size_t lit : {0, 1, 4, 5, 7}) pixels[lit * 4] = 200;  // in the red channel, four to a row
  AppendSmallCopies(pixels, 4, 2);
  ASSERT_EQ(pixels.size(), (8u + 2 + 1) * 4);
  // The rows are 200 200 0 0 and 200 200 0 200. The blocks of four have the means 200 and 50, and
  // the last pixel is the mean of these, 125. They follow the 8 full pixels, so at bytes 32, 36
  // and 40.
  EXPECT_EQ((std::array{pixels[32], pixels[36], pixels[40]}), (std::array<uint8_t, 3>{200, 50, 125}));
}

}  // namespace
