// Keeping bundles in step with the content server.
#include <gmock/gmock.h>

#include "framework/assets/asset_path_utils.h"
#include "framework/assets/io_utils.h"
#include "support/asset_world.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class Watcher : public AssetBundleSynchro::IListener {
 public:
  void OnUpdateStaticBundleProgress(int current, int total) override {
    progress = std::to_string(current) + "/" + std::to_string(total);
  }
  void OnUpdateStaticBundleFinished(bool haveAssetChanged) override { events += haveAssetChanged ? "changed " : "same "; }
  void OnUpdateOtaBundleFinished() override { events += "ota "; }
  void OnUpdateFinished() override { events += "end "; }
  void OnLoadAssetFailed() override { events += "failed "; }

  std::string events;
  std::string progress;
};

class BundleSynchroTest : public testing::Test {
 protected:
  BundleSynchroTest() { synchro.Listener = &watcher; }

  std::string Url(const std::string& file) { return "http://cdn/assets/bundle/2/R/Android/" + file; }

  /// Publishes version 2 with one new bundle of each update type.
  void Publish() {
    const std::string icons = world.Bundle("static+icons", {{"icon.txt", "new icon"}});
    const std::string city = world.Bundle("ota+city", {{"city.txt", "city"}});
    world.server->files[Url("static%2Bicons")] = icons;
    world.server->files[Url("ota%2Bcity")] = city;
    world.server->files[Url("bundle_list.json")] =
        Json::Object({{"static+icons", Md5Utils::GetMd5(icons)}, {"ota+city", Md5Utils::GetMd5(city)}}).Write();
  }

  AssetWorld world;
  AssetBundleSynchro& synchro = AssetBundleSynchro::Instance();
  Watcher watcher;
};

TEST_F(BundleSynchroTest, APackageAsNewAsTheServerDownloadsNothing) {
  world.AddBundle("static+icons", {{"icon.txt", "icon"}});
  world.Start();
  synchro.RequestUpdateOta = true;
  world.Frames(3);
  EXPECT_EQ(watcher.events, "same ota end ");
  EXPECT_THAT(world.server->requests, IsEmpty());
}

TEST_F(BundleSynchroTest, StaticBundlesComeFirstAndOtaBundlesWhenTheyMay) {
  world.AddBundle("static+icons", {{"icon.txt", "old icon"}});
  Publish();
  world.Start("2");
  EXPECT_THAT(world.server->requests, ElementsAre(Url("bundle_list.json"), Url("static%2Bicons")));
  EXPECT_EQ(watcher.events, "changed ");
  EXPECT_EQ(watcher.progress, "1/1");
  EXPECT_EQ(AssetManager::Instance().LoadText("icon"), "new icon");
  synchro.RequestUpdateOta = true;
  world.Frames(4);
  EXPECT_EQ(watcher.events, "changed ota end ");
  // The next start finds everything in place.
  synchro.Reset();
  world.server->requests.clear();
  synchro.RequestCheckUpdate = true;
  world.Frames(8);
  EXPECT_THAT(world.server->requests, IsEmpty());
}

TEST_F(BundleSynchroTest, AFileThatIsNotWhatTheListSaysNeverTakesItsPlace) {
  Publish();
  world.server->files[Url("static%2Bicons")] = "something else";
  world.Start("2");
  EXPECT_EQ(watcher.events, "failed ");
  EXPECT_EQ(world.device.Read("GameAssets/AssetBundle/R/Android/static+icons"), "(none)");
}

TEST_F(BundleSynchroTest, ABrokenListIsFetchedAgain) {
  Publish();
  world.device.Write("GameAssets/AssetBundle/bundle_list_R_2.json", "{\"static+ic");
  world.Start("2");
  EXPECT_EQ(watcher.events, "changed ");
}

TEST_F(BundleSynchroTest, WithoutAServerTheListenerHearsOfIt) {
  world.Start("2");
  EXPECT_EQ(watcher.events, "failed ");
  // A restart begins anew and gets through once the server is back.
  Publish();
  synchro.Reset();
  synchro.RequestCheckUpdate = true;
  world.Frames(8);
  EXPECT_EQ(watcher.events, "failed changed ");
}

TEST_F(BundleSynchroTest, AFailedDownloadAnswersWhoeverWaitsForTheAsset) {
  Publish();
  world.Start("2");
  world.AddPackageFile("AssetBundle/R/Android/bundle_assets_R.json", R"({"city": "ota+city"})");
  std::filesystem::remove_all(world.device.path + "/GameAssets/AssetBundle/R/Android/bundle_assets_R.json");
  AssetManager::Instance().ReloadConfig();
  const std::string city = std::exchange(world.server->files[Url("ota%2Bcity")], "broken");
  std::string answers;
  const auto record = [&answers](bool success, std::shared_ptr<AssetHandle>) { answers += success ? "yes " : "no "; };
  AssetManager::Instance().LoadAsset("city", record);
  AssetManager::Instance().LoadAsset("city", record);
  world.Frames(3);
  EXPECT_EQ(answers, "no no ");
  world.server->files[Url("ota%2Bcity")] = city;
  AssetManager::Instance().LoadAsset("city", record);
  world.Frames(4);
  EXPECT_EQ(answers, "no no yes ");
}

TEST_F(BundleSynchroTest, NamesFromServersStayInTheirFolder) {
  for (const char* name : {"../../evil", "a/b", "..", ""}) {
    EXPECT_EQ(AssetPathUtils::GetLocalBundleFilePath("R", name), "") << name;
    EXPECT_EQ(AssetPathUtils::GetRemoteBundleListFilePath("R", name), "") << name;
  }
  EXPECT_EQ(AssetPathUtils::GetLocalBundleFilePath("R", "ota+city"), "GameAssets/AssetBundle/R/Android/ota+city");
  EXPECT_FALSE(IOUtils::WriteGameAsset("GameAssets/../../evil", "x"));
}

}  // namespace
