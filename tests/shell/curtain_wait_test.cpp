// How long a curtain stays closed over a scene.
#include "game/shell/curtain_wait.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <glm/gtc/matrix_transform.hpp>
#include <thread>

#include "engine/assets/background_work.h"
#include "engine/frame.h"
#include "engine/platform/window.h"
#include "engine/render/picture_file.h"

namespace {

// The game time that a step takes in this file, so that counts of frames turn into seconds: 20
// frames are one second. Both counting loops give up at 100 frames, or five seconds, so a wait
// without an end fails its expectation instead of hanging the run.
constexpr float FrameSeconds = 0.05f;

// The quad spans the whole projection of 8 by 8 units, so the texture fills the picture. This goes
// straight to the current renderer, which must exist by then.
void DrawFrame(const engine::Texture& texture) {
  engine::MeshBuilder mesh;
  mesh.AddQuad({0, 0}, {8, 8}, {}, {0, 0}, {1, 1});
  engine::DrawItem item;
  item.vertices = mesh.Vertices();
  item.indices = mesh.Indices();
  item.texture = &texture;
  engine::DrawList list;
  list.Add(item);
  engine::CameraView camera;
  camera.projection = glm::ortho(0.f, 8.f, 0.f, 8.f, -1.f, 1.f);
  engine::Renderer::Current()->BeginFrame(engine::Color::Black());
  engine::Renderer::Current()->Draw(camera, list);
}

/// Seconds until the wait is over, while each frame shows a picture whose pixels come after so many frames.
float SecondsUntilOver(int framesToRead) {
  constexpr int Side = 2048;  // with its small copies it is more than a frame sends while somebody looks
  // The texture gets the future while there are no pixels yet. The promise is declared first and
  // so outlives the texture.
  std::promise<engine::Picture> pixels;
  const engine::PictureFile texture(Side, Side, nullptr, pixels.get_future());
  CurtainWait wait;
  int frames = 0;
  for (; !wait.IsOver() && frames < 100; ++frames) {
    // A promise takes its value only once, hence the comparison with a single frame. With 0 the
    // pixels are there before the first step; with 1000 the loop ends first and they never come.
    if (frames == framesToRead) {
      engine::Picture large{Side, Side, std::vector<uint8_t>(Side * Side * 4), ""};
      engine::AppendSmallCopies(large.pixels, Side, Side);
      pixels.set_value(std::move(large));
    }
    // Drawing is skipped only during the step and is on again whenever the wait is asked.
    engine::SkipDrawing(true);
    engine::Step(FrameSeconds);
    engine::SkipDrawing(false);
    DrawFrame(texture);
    while (engine::BackgroundWork::IsUnderWay()) std::this_thread::yield();  // these frames take no time
  }
  return static_cast<float>(frames) * FrameSeconds;
}

// Points to a local of FramesUntilSeen. While it is null the task below draws nothing, which
// leaves the steps of other tests alone.
const engine::Texture* shownInEachFrame = nullptr;
bool isSceneNew = false;
const engine::FrameTask drawing(engine::Phase::Overlay, [] {
  // The exchange lowers the flag, so the old picture is kept once for each change of scene, before
  // the new scene draws for the first time.
  if (std::exchange(isSceneNew, false)) {
    KeepPictureUntilDrawn();
  }
  if (shownInEachFrame != nullptr) {
    DrawFrame(*shownInEachFrame);
  }
});

/// The frames from a change of scene on until the player sees one of them.
int FramesUntilSeen(bool isPictureThere) {
  std::promise<engine::Picture> pixels;
  const engine::PictureFile texture(1, 1, nullptr, pixels.get_future());
  if (isPictureThere) {
    pixels.set_value({1, 1, std::vector<uint8_t>(4), ""});
  }
  shownInEachFrame = &texture;
  isSceneNew = true;
  const std::string seen = testing::TempDir() + "seen.png";
  // Both calls use the same path. A file left by the first would end the second loop at 0 frames.
  std::filesystem::remove(seen);
  engine::Window::Current()->SaveScreenshot(seen);
  int frames = 0;
  for (; !std::filesystem::exists(seen) && frames < 100; ++frames) {
    engine::Step(FrameSeconds);
  }
  // The texture ends with this function, so the task has to forget it first.
  shownInEachFrame = nullptr;
  return frames;
}

}  // namespace

TEST(CurtainWait, EndsWithTheLastPictureAndAfterTwoSecondsWithoutIt) {
  const auto window = engine::Window::Open({.title = "", .width = 8, .height = 8, .isOffscreen = true});
  if (!window) {
    GTEST_SKIP() << "there is no graphics driver here";
  }
  EXPECT_LE(SecondsUntilOver(0), 3 * FrameSeconds);
  // 22 frames are 1.1 seconds, and the tolerance lets 21 to 23 frames pass.
  EXPECT_NEAR(SecondsUntilOver(20), 22 * FrameSeconds, 1.5 * FrameSeconds);
  EXPECT_NEAR(SecondsUntilOver(1000), 2, 1.5 * FrameSeconds);
}

TEST(CurtainWait, WhereNothingIsDrawnThereIsNone) {
  EXPECT_TRUE(CurtainWait().IsOver());
  const auto window = engine::Window::Open({.title = "", .width = 8, .height = 8, .isOffscreen = true});
  engine::SkipDrawing(true);
  EXPECT_TRUE(CurtainWait().IsOver());
  engine::SkipDrawing(false);
}

TEST(CurtainWait, WithoutACurtainTheLastPictureStaysUntilTheNextSceneIsDrawn) {
  const auto window = engine::Window::Open({.title = "", .width = 8, .height = 8, .isOffscreen = true});
  if (!window) {
    GTEST_SKIP() << "there is no graphics driver here";
  }
  EXPECT_EQ(FramesUntilSeen(true), 2) << "the first one lacks what is made in the second";
  // At 0.05 seconds a frame, a quarter of a second is five frames; five to seven pass.
  EXPECT_NEAR(FramesUntilSeen(false), 6, 1) << "a quarter of a second";
}
