// A change of scene behind clouds.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <fstream>

#include "features/city/city_world.h"
#include "framework/ui/ui_manager.h"
#include "game/shell/cloud_utils.h"

using testing::ElementsAre;

namespace {

/// The clouds as they are delivered.
void AddClouds(CityWorld& city) {
  // The files come from a path relative to the working directory, so the test has to start where
  // `content/package` can be found. One that can't be opened would give an empty resource here and
  // no error.
  for (const char* name :
       {"UI/HudCloudScreen.window", "UI/clouds.controller", "UI/ui_loading_progress.prefab"}) {
    std::ifstream file(std::string("content/package/Resources/") + name);
    city.world.AddResource(name, std::string(std::istreambuf_iterator<char>(file), {}));
  }
  engine::Resources::SetFolder(city.world.package.path + "/Resources");
}

bool AreCloudsUp() {
  return UIManager::Instance().IsOpened("HudCloudScreen");
}

}  // namespace

// A frame is 0.02 s. After 10 frames (0.2 s) the window is up and holds back the escape key, but
// the clouds haven't met yet, so no callback has run.
TEST(Clouds, CoverChangeAndUncover) {
  CityWorld city;
  AddClouds(city);
  std::vector<std::string> steps;
  CloudUtils::Instance().OnCoverDone([&] { steps.push_back("covered"); }).Play();
  city.world.Frames(10);
  EXPECT_TRUE(AreCloudsUp());
  EXPECT_THAT(steps, ElementsAre());
  EXPECT_TRUE(UIManager::Instance().IsPreventESC());

  // A second change while they close takes the place of the first.
  CloudUtils::Instance().OnCoverDone([&] { steps.push_back("covered for another"); }).Play();
  // One more second is enough to close. Only the second callback may have run: a caller whose
  // change is replaced isn't told that the screen is covered.
  city.world.Frames(50);
  EXPECT_THAT(steps, ElementsAre("covered for another"));

  CloudUtils::Uncover([&] { steps.push_back("open"); });
  city.world.Frames(20);
  // Opening takes time too: after 0.4 s its callback is still due, and one more second brings it.
  EXPECT_EQ(steps.size(), 1u);
  city.world.Frames(50);
  EXPECT_THAT(steps, ElementsAre("covered for another", "open"));
  EXPECT_FALSE(AreCloudsUp());
}

TEST(Clouds, WaitForADownloadBehindTheLoadingPage) {
  CityWorld city;
  AddClouds(city);
  const auto debug = std::make_shared<HudCloudScreenParameter::DebugInfo>();
  debug->isDebug = true;
  debug->debugDownloadCount = 2;
  debug->debugDownloadWait = 2;
  bool isCovered = false;
  bool isOpen = false;
  CloudUtils::Instance().OnCoverDone([&] { isCovered = true; }).Play(debug);
  // The simulated download has to hold the callback back for 3 s and let it go by 4.2 s (210
  // frames).
  city.world.Frames(150);  // 3 s
  EXPECT_FALSE(isCovered);
  city.world.Frames(60);
  EXPECT_TRUE(isCovered);
  CloudUtils::Uncover([&] { isOpen = true; });
  city.world.Frames(5);
  EXPECT_TRUE(isOpen) << "the clouds had opened over the loading page";
  EXPECT_FALSE(AreCloudsUp());
}
