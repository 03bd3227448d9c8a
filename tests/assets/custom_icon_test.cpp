// Portraits that players have uploaded.
#include <gmock/gmock.h>
#include <httplib.h>

#include <atomic>
#include <thread>

#include "engine/ui/image.h"
#include "framework/assets/custom_icon_loader.h"
#include "framework/core/coroutine_manager.h"
#include "support/asset_world.h"
#include "util/sprites/sprite_manager.h"

namespace {

// Runs a real HTTP server on a thread of its own, while the loader is driven from the test's
// thread. The counter and the switch are atomic because the server's handlers use them from other
// threads.
class CustomIconTest : public testing::Test {
 protected:
  CustomIconTest() {
    // The height of 6 is how a test recognises that this very picture has arrived.
    const engine::Texture red(4, 6);
    const std::vector<uint8_t> png = red.EncodePng();
    http.Get("/assets/icon/face", [this, png](const httplib::Request&, httplib::Response& response) {
      ++downloads;
      response.set_content(std::string(png.begin(), png.end()), "image/png");
    });
    http.Get("/assets/icon/slow", [this, png](const httplib::Request&, httplib::Response& response) {
      // Keeps the answer back until EndSlowness is called, so a test decides when this download
      // may finish.
      isSlow.wait(true);
      response.set_content(std::string(png.begin(), png.end()), "image/png");
    });
    const engine::Texture vast(2000, 2000);  // a few bytes, too
    for (const auto& [name, file] : {std::pair("png", vast.EncodePng()), {"jpeg", vast.EncodeJpeg()}}) {
      http.Get(std::string("/assets/icon/vast_") + name,
               [this, file = file](const httplib::Request&, httplib::Response& response) {
                 ++downloads;
                 // The JPEG is announced as a PNG as well, so only the bytes can tell what it is.
                 response.set_content(std::string(file.begin(), file.end()), "image/png");
               });
    }
    // A successful answer that holds a web page instead of a picture.
    http.Get("/assets/icon/page", [this](const httplib::Request&, httplib::Response& response) {
      ++downloads;
      response.set_content("<html>sorry</html>", "text/html");
    });
    const int port = http.bind_to_any_port("127.0.0.1");
    thread = std::thread([this] { http.listen_after_bind(); });
    // A request sent before the server is listening could fail, so the fixture waits for it.
    while (!http.is_running()) {
      std::this_thread::yield();
    }
    world.Start();
    const auto config = std::make_shared<CustomIconLoaderConfig>();
    config->CustomIconServerUrl = "http://127.0.0.1:" + std::to_string(port);
    icons.Initialize(config);
  }
  ~CustomIconTest() override {
    // Has to come first: a handler that still waits for the switch would never return, and ending
    // the server's thread would hang.
    EndSlowness();
    icons.Release();
    CoroutineManager::StopAll();
    CustomIconLoader::DestroyInstance();
    http.stop();
    thread.join();
  }

  void EndSlowness() {
    isSlow = false;
    // The waiting handler wakes only through this call, and goes on only because the value was
    // changed before it.
    isSlow.notify_all();
  }

  engine::Image& NewImage() { return engine::SceneObject::CreateRect("portrait").Add<engine::Image>(); }

  // Gives up after 30000 rounds of 2 milliseconds, at least a minute, and returns without an
  // error. The expectations after it have to notice that the condition wasn't met.
  template <class Condition>
  void FramesUntil(Condition condition) {
    for (int i = 0; i < 30000 && !condition(); ++i) {
      // The download runs on other threads in real time, so the loop has to let real time pass.
      std::this_thread::sleep_for(std::chrono::milliseconds(2));
      GameFacade::Instance().Tick(0);
      engine::Step(0);  // the loader's time limit doesn't run
    }
  }

  AssetWorld world;
  httplib::Server http;
  std::thread thread;
  std::atomic<int> downloads = 0;
  std::atomic<bool> isSlow = true;
  CustomIconLoader& icons = CustomIconLoader::Instance();
};

TEST_F(CustomIconTest, ManyImagesShareOneDownload) {
  std::vector<engine::Image*> images;
  // This download hangs for the whole test and shows that the others don't queue up behind it.
  icons.RequestCustomIcon(&NewImage(), "", "slow");  // holds up nobody
  for (int i = 0; i < 5; ++i) {
    images.push_back(&NewImage());
    icons.RequestCustomIcon(images.back(), "", "face");
  }
  // The same image asks twice for the same icon, which must neither begin another download nor
  // disturb the four others.
  icons.RequestCustomIcon(images[0], "", "face");  // replaces the first request
  FramesUntil([&] { return images[4]->GetSprite() && images[4]->GetSprite()->Size().y == 6; });
  for (const engine::Image* image : images) {
    EXPECT_EQ(image->GetSprite(), icons.TryGetSprite("face"));
  }
  EXPECT_EQ(downloads, 1);

  // Takes away all the images, and with them the last users of the sprite. It is gone from memory
  // after the next frames, but its file stays.
  engine::UnloadScene();
  world.Frames(2);
  EXPECT_EQ(icons.TryGetSprite("face"), nullptr);
  engine::Image& late = NewImage();
  icons.RequestCustomIcon(&late, "", "face");
  world.Frames(1);
  EXPECT_NE(icons.TryGetSprite("face"), nullptr) << "from the device";
  // Still one download, so the late image got its picture from the stored file.
  EXPECT_EQ(downloads, 1);
}

TEST_F(CustomIconTest, AnImageThatIsUsedAgainDoesNotGetTheEarlierFace) {
  engine::Image& row = NewImage();
  icons.RequestCustomIcon(&row, "", "slow");
  icons.Tick(0);  // begins the download
  // Asking for no icon withdraws the request while its download is already under way.
  icons.RequestCustomIcon(&row, "", "");
  EndSlowness();
  // The download is finished and stored nevertheless. It just isn't shown in an image that no
  // longer wants it.
  FramesUntil([&] { return CustomIconCache::IsIconCached("slow"); });
  EXPECT_EQ(world.log.Count("slow skiped set to target"), 1);
  EXPECT_EQ(row.GetSprite(), nullptr);

  icons.RequestCustomIcon(&row, "", "slow");
  // Here the icon is already stored and would be shown soon. Loading another sprite into the image
  // has to withdraw that request too.
  SpriteManager::Instance().LoadSprite("", row, "");  // not a player any more
  world.Frames(2);
  EXPECT_EQ(row.GetSprite(), nullptr);
}

TEST_F(CustomIconTest, WhatIsNoPortraitIsNotKept) {
  // "missing" has no handler on the server, and the two vast pictures are small as files but large
  // once unpacked.
  for (const char* icon : {"page", "missing", "vast_png", "vast_jpeg", "../preferences.json", ""}) {
    icons.RequestCustomIcon(&NewImage(), "", icon);
  }
  // Four errors: the page, the missing one and the two vast pictures. The path that leads out of
  // the folder and the empty name don't get as far as a download error.
  FramesUntil([&] { return world.log.Count("download error") == 4; });
  EXPECT_EQ(world.log.Count("download error"), 4);
  EXPECT_TRUE(std::filesystem::is_empty(world.device.path + "/IconCache"));
}

TEST_F(CustomIconTest, AnOverfullFolderIsEmptied) {
  for (int i = 0; i < 600; ++i) {
    world.device.Write("IconCache/" + std::to_string(i), "");
  }
  CustomIconCache::TryClearCache();
  // 600 files are still allowed, so nothing was removed.
  EXPECT_TRUE(CustomIconCache::IsIconCached("599"));
  world.device.Write("IconCache/600", "");
  CustomIconCache::TryClearCache();
  // One more makes 601, and the files from before are gone as well, not just the surplus one.
  EXPECT_FALSE(CustomIconCache::IsIconCached("599"));
}

}  // namespace
