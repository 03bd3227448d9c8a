// The game's files on the device and in the package, and what is read from them: the version, parsed texts.
#include <gmock/gmock.h>

#include "framework/assets/asset_path_utils.h"
#include "framework/assets/io_utils.h"
#include "framework/core/app_info_manager.h"
#include "framework/core/cookie_manager.h"
#include "framework/service/io_exception_event.h"
#include "support/asset_world.h"

namespace {

using testing::ElementsAre;

// Follows paths under GameAssets, which are looked up in the device's folder first and then in the
// package, and checks what is built on those reads. The fixture packages one text. From there the
// tests cover writing and deleting, failing writes, names that would leave their folder, the
// version, parsing of JSON, and the cache of parsed cookies.
class DeviceFilesTest : public testing::Test {
 protected:
  DeviceFilesTest() { world.AddPackageFile("Texts/a.txt", "packaged"); }
  // The app info is a singleton, so the version that one test reads would otherwise still be there
  // for the next.
  ~DeviceFilesTest() override { AppInfoManager::DestroyInstance(); }

  // The package stores this file as Texts/a.txt; the GameAssets folder in front belongs to the
  // game's way of naming it.
  const std::string path = "GameAssets/Texts/a.txt";
  AssetWorld world;
};

TEST_F(DeviceFilesTest, ReadsFallBackToThePackageAndWritesHideIt) {
  // With true only the device counts, with false the package does as well.
  EXPECT_FALSE(IOUtils::HaveGameAsset(path, true));
  EXPECT_TRUE(IOUtils::HaveGameAsset(path, false));
  // Nothing is on the device yet, and the packaged file cannot be deleted, so the answer is false
  // and the text stays readable.
  EXPECT_FALSE(IOUtils::DeleteGameAsset(path));
  EXPECT_EQ(IOUtils::ReadGameAssetAsText(path), "packaged");
  EXPECT_EQ(world.device.Read(path), "packaged") << "the read leaves a copy";
  EXPECT_TRUE(IOUtils::WriteGameAsset(path, "newer"));
  EXPECT_EQ(IOUtils::ReadGameAssetAsText(path), "newer");
  EXPECT_TRUE(IOUtils::DeleteGameAssetDir("GameAssets/Texts"));
  EXPECT_EQ(IOUtils::GetFullGameAssetPath(path, true), "");
  EXPECT_EQ(IOUtils::GetFullGameAssetPath(path, false), world.device.path + "/" + path);
  EXPECT_EQ(IOUtils::ReadGameAsset("GameAssets/none"), std::nullopt);
  EXPECT_THAT(IOUtils::ListStreamingAssets("GameAssets/Texts"), ElementsAre(path));
}

TEST_F(DeviceFilesTest, WithoutRoomWritesAreReportedAndThePackageIsStillRead) {
  // A plain file under this name keeps the folder from being created, so writes below it fail
  // whatever rights the test runs with.
  world.device.Write("GameAssets", "a file where the folder should be");
  // The listener is not removed here, so it shares ownership of the counter instead of referring
  // to a local variable.
  const auto reports = std::make_shared<int>(0);
  EventManager::Instance().AddListener("IOExceptionEvent", [reports](const IEvent&) { ++*reports; });
  EXPECT_EQ(IOUtils::ReadGameAssetAsText(path), "packaged");
  EXPECT_EQ(IOUtils::GetFullGameAssetPath("GameAssets/none", false), "");
  EXPECT_EQ(*reports, 0);
  EXPECT_FALSE(IOUtils::WriteGameAsset(path, "newer"));
  EXPECT_EQ(IOUtils::GetFullGameAssetPath(path, false), "");
  // Reading fell back to the package without a report. The failed write and the request for a path
  // on the device make up the two.
  EXPECT_EQ(*reports, 2);
}

TEST_F(DeviceFilesTest, NamesFromServersStayInTheirFolder) {
  for (const char* name : {"../../evil", "a/b", "..", ""}) {
    EXPECT_EQ(AssetPathUtils::GetLocalBundleFilePath("R", name), "") << name;
    EXPECT_EQ(AssetPathUtils::GetRemoteBundleListFilePath("R", name), "") << name;
  }
  EXPECT_EQ(AssetPathUtils::GetLocalBundleFilePath("R", "ota+city"),
            "GameAssets/AssetBundle/R/Android/ota+city");
  // A path that begins with GameAssets but climbs out of it is refused as well, and the caller
  // gets false, not an exception.
  EXPECT_FALSE(IOUtils::WriteGameAsset("GameAssets/../../evil", "x"));
}

TEST_F(DeviceFilesTest, TheVersionIsThePackagesAlsoAfterAnUpdate) {
  AppInfoManager& app = AppInfoManager::Instance();
  // The device holds an older version than the package, as after an update of the app. The list's
  // name below must come from the package: 1.2.3 and build 7 give 1.2.3.7.
  world.device.Write("GameAssets/version.json", R"({"version": "1.0.0"})");
  world.AddPackageFile("version.json", R"({"version": "1.2.3", "buildnumber": "7", "channel": "tav_ioscn"})");
  app.Initialize(nullptr);
  EXPECT_EQ(app.Channel(), "tav_ioscn");
  EXPECT_EQ(AssetPathUtils::GetPackageBundleListFilePath("G"),
            "GameAssets/AssetBundle/G/Android/bundle_list_package_1.2.3.7.json");
  // Initializing again from a text that is cut off gives the defaults; nothing of 1.2.3 or its
  // channel is kept.
  world.AddPackageFile("version.json", "{\"vers");
  app.Initialize(nullptr);
  EXPECT_EQ(app.AppVersion, "0");
  EXPECT_EQ(app.Channel(), "tav_googleplay");
}

TEST(AppVersion, ComparesByNumbersAndTakesNothingButThree) {
  // Compared as text, 1.10.0 would come before 1.9.9, because the character 1 is smaller than 9.
  EXPECT_GT(AppVersion::Parse("1.10.0"), AppVersion::Parse("1.9.9"));
  EXPECT_GT(AppVersion::Parse("2.0.0"), AppVersion::Parse("1.99.99"));
  for (const char* text : {"1.2", "1.2.3.4", "1.2.x", "", "1..3", "1.2.99999999999"}) {
    EXPECT_EQ(AppVersion::Parse(text), AppVersion()) << text;
  }
}

TEST(DataUtils, WhatDoesNotFitGivesTheDefaultAndOneWarning) {
  const LogCapture log;
  EXPECT_EQ(DataUtils::FromJson<int>("abc"), 0);
  EXPECT_EQ(log.Count("Parse abc fail, reason: "), 1);
  EXPECT_EQ(DataUtils::ToObject<int>(Json(int64_t{1} << 40)), 0);
  // One element that does not fit discards the whole list, including the 1 that could be read.
  EXPECT_TRUE(DataUtils::FromJson<std::vector<int>>("[1, {}]").empty());
  // Starting at 1 shows that a failed TryParse overwrites the number with 0.
  float number = 1;
  EXPECT_FALSE(DataUtils::TryParse(Json("many"), number));
  EXPECT_EQ(number, 0);
  EXPECT_EQ(log.lines.size(), 3);
  using Counts = OrderedMap<int, std::vector<int>>;
  EXPECT_EQ(DataUtils::FromJson<Counts>(DataUtils::ToJson(Counts{{9, {1}}, {2, {}}})),
            (Counts{{9, {1}}, {2, {}}}));
}

TEST_F(DeviceFilesTest, CookiesAreParsedOnceUntilAReset) {
  world.AddBundle("static+texts", {{"numbers.json", "[1, 2]"}, {"broken.json", "[1,"}});
  world.Start();
  using Numbers = std::vector<int>;
  CookieCachePool& pool = CookieManager::Instance().GetPool("battle");
  const auto numbers = pool.Load<Numbers>("numbers");
  EXPECT_THAT(*numbers, ElementsAre(1, 2));
  // This compares pointers, so it asks for the same parsed object and not just for equal numbers.
  EXPECT_EQ(pool.Load<Numbers>("numbers"), numbers);
  // The name is cached as a list of numbers; asking for it as another type gives null.
  EXPECT_EQ(pool.Load<std::string>("numbers"), nullptr);
  EXPECT_EQ(pool.Load<Numbers>("broken"), nullptr);
  CookieManager::Instance().Reset();
  EXPECT_NE(CookieManager::Instance().GetPool("battle").Load<Numbers>("numbers"), numbers);
}

}  // namespace
