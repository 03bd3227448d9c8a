// Keeping bundles in step with the content server.
#include <gmock/gmock.h>

#include "framework/assets/asset_path_utils.h"
#include "support/asset_world.h"
#include "support/read_counter.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Writes down each call as a word, in the order of arrival. The tests compare the whole string, so
// a call too many, too few or too early shows. Of the progress only the last report is kept.
class Watcher : public AssetBundleSynchro::IListener {
 public:
  void OnUpdateStaticBundleProgress(int current, int total) override {
    progress = std::to_string(current) + "/" + std::to_string(total);
  }
  void OnUpdateStaticBundleFinished(bool haveAssetChanged) override {
    events += haveAssetChanged ? "changed " : "same ";
  }
  void OnUpdateOtaBundleFinished() override { events += "ota "; }
  void OnUpdateFinished() override { events += "end "; }
  void OnLoadAssetFailed() override { events += "failed "; }

  std::string events;
  std::string progress;
};

// Plays the content server with a table of addresses and contents. A test publishes files, starts
// the world as version 2 or as the package's own version, and then reads the server's requests and
// the watcher's events.
class BundleSynchroTest : public testing::Test {
 protected:
  BundleSynchroTest() { synchro.Listener = &watcher; }

  // The address contains version 2, so published files are found only by a world that was started
  // with "2".
  std::string Url(const std::string& file) { return "http://cdn/assets/bundle/2/R/Android/" + file; }

  // Adds a file to those published before and writes the list again with all of them, so it may be
  // called repeatedly. The address has the name escaped, the list has it plain together with the
  // MD5 of the content.
  void Publish(const std::string& file, const std::string& content) {
    world.server->files[Url(EscapeUrl(file))] = content;
    list.Set(file, Md5Utils::GetMd5(content));
    world.server->files[Url("bundle_list.json")] = list.Write();
  }

  /// Publishes version 2 with one new bundle of each update type.
  void Publish() {
    Publish("static+icons", world.Bundle("static+icons", {{"icon.txt", "new icon"}}));
    Publish("ota+city", world.Bundle("ota+city", {{"city.txt", "city"}}));
  }

  /// The same with a table that names their assets.
  void PublishWithTable() {
    Publish();
    Publish("bundle_assets_R.json", R"({"icon": "static+icons", "city": "ota+city"})");
  }

  void AskForCity() {
    AssetManager::Instance().LoadAsset("city",
                                       [this](bool success, auto) { answers += success ? "yes " : "no "; });
  }

  // A mark and not a content: it is recognised by its address, so it has to be this one constant
  // wherever it is used.
  static constexpr const char* Missing = "missing";
  const std::string folder = "GameAssets/AssetBundle/R/Android/";
  Json list = Json::Object();
  std::string answers;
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
  // Both kinds of bundles are reported as finished although the server wasn't asked for anything,
  // not even for its list.
  EXPECT_THAT(world.server->requests, IsEmpty());
}

TEST_F(BundleSynchroTest, StaticBundlesComeFirstAndOtaBundlesWhenTheyMay) {
  // The package has this bundle with an older text, so the one on the server counts as changed.
  world.AddBundle("static+icons", {{"icon.txt", "old icon"}});
  Publish();
  world.Start("2");
  // ota+city is published too but not requested yet, since RequestUpdateOta is still unset. The
  // plus sign travels as %2B.
  EXPECT_THAT(world.server->requests, ElementsAre(Url("bundle_list.json"), Url("static%2Bicons")));
  EXPECT_EQ(watcher.events, "changed ");
  EXPECT_EQ(watcher.progress, "1/1");
  EXPECT_EQ(AssetManager::Instance().LoadText("icon"), "new icon");
  synchro.RequestUpdateOta = true;
  world.Frames(4);
  EXPECT_EQ(watcher.events, "changed ota end ");
  // The next start finds everything in place.
  synchro.Reset();
  // Forgets the requests so far, so that the check below sees only those of the second round.
  world.server->requests.clear();
  synchro.RequestCheckUpdate = true;
  world.Frames(8);
  EXPECT_THAT(world.server->requests, IsEmpty());
}

TEST_F(BundleSynchroTest, AFileThatIsNotWhatTheListSaysNeverTakesItsPlace) {
  Publish();
  // Replaces the content after publishing, so the list still holds the MD5 of the real bundle and
  // the two no longer agree.
  world.server->files[Url("static%2Bicons")] = "something else";
  world.Start("2");
  EXPECT_EQ(watcher.events, "failed ");
  EXPECT_EQ(world.device.Read("GameAssets/AssetBundle/R/Android/static+icons"), "(none)");
  // The download is tried three times before the listener hears of the failure.
  EXPECT_EQ(std::ranges::count(world.server->requests, Url("static%2Bicons")), 3);
}

TEST_F(BundleSynchroTest, WithoutAServerTheListenerHearsOfIt) {
  // Nothing has been published, so even the list can't be fetched.
  world.Start("2");
  EXPECT_EQ(watcher.events, "failed ");
  // A restart begins anew and gets through once the server is back.
  Publish();
  synchro.Reset();
  synchro.RequestCheckUpdate = true;
  world.Frames(8);
  // The events add up over both rounds: the failure of the first, then the success of the second.
  EXPECT_EQ(watcher.events, "failed changed ");
}

TEST_F(BundleSynchroTest, AServersListThatIsNoneFailsAndIsNotKept) {
  // Each text is wrong in another way: no JSON, a list instead of an object, nothing in it, an MD5
  // that is a number, an entry that is null, an error message in place of bundles, or nothing at
  // all.
  for (const char* text : {"<html>sorry</html>", "[]", "{}", R"({"static+icons": {"md5": 1}})",
                           R"({"static+icons": null})", R"({"error": "no such version"})", ""}) {
    world.server->files[Url("bundle_list.json")] = text;
    world.Start("2");
    // Takes the events and empties them at once, so the next text is judged only by its own.
    EXPECT_EQ(std::exchange(watcher.events, ""), "failed ") << text;
    // A list that was kept would be taken up again at the next start instead of being fetched
    // anew.
    EXPECT_EQ(world.device.Read("GameAssets/AssetBundle/bundle_list_R_2.json"), "(none)") << text;
  }
}

TEST_F(BundleSynchroTest, OtaBundlesOfTheCityComeFirstAndOddNamesNever) {
  // Published in a mixed order, so the order of the requests below can only come from the synchro
  // itself. The two odd ones are a name without an update type and one whose path leads out of the
  // folder.
  for (const char* name :
       {"ota+kingdom", "ota+rest", "ota+city", "odd", "ota+../../up", "ota+citybuildingbase"}) {
    Publish(name, "content");
  }
  world.Start("2");
  synchro.RequestUpdateOta = true;
  world.Frames(3);
  EXPECT_THAT(world.server->requests,
              ElementsAre(Url("bundle_list.json"), Url("ota%2Bcitybuildingbase"), Url("ota%2Bcity"),
                          Url("ota%2Bkingdom"), Url("ota%2Brest")));
  EXPECT_EQ(world.log.Count("invalid bundle name:odd"), 1);
}

TEST_F(BundleSynchroTest, AllWhoWantABundleShareItsDownload) {
  PublishWithTable();
  world.Start("2");
  // The background sync asks for the bundle by its own name, the line after it for an asset
  // inside. Both have to end up waiting for the same download.
  synchro.SyncAssetBundles({"ota+city"}, false, [this] { answers += "background "; }, {});
  AskForCity();
  world.Frames(4);
  EXPECT_EQ(answers, "background yes ");
  EXPECT_EQ(std::ranges::count(world.server->requests, Url("ota%2Bcity")), 1);
}

TEST_F(BundleSynchroTest, AFailedDownloadAnswersWhoeverWaitsForTheAsset) {
  PublishWithTable();
  world.Start("2");
  // Puts a damaged file on the server and keeps the good one for later.
  const std::string city = std::exchange(world.server->files[Url("ota%2Bcity")], "broken");
  AskForCity();
  AskForCity();
  world.Frames(4);
  // Each of the two requests is answered exactly once, instead of waiting on for a file that
  // doesn't come.
  EXPECT_EQ(answers, "no no ");
  world.server->files[Url("ota%2Bcity")] = city;
  // The failure isn't remembered: a new request starts a new download.
  AskForCity();
  world.Frames(4);
  EXPECT_EQ(answers, "no no yes ");
}

TEST_F(BundleSynchroTest, ADownloadThatARestartDroppedIsBegunAgain) {
  PublishWithTable();
  world.Start("2");
  AskForCity();
  // The download under way is lost without an answer, and the reset then does away with the state
  // that was waiting for it.
  world.server->Drop();
  AssetManager::Instance().Reset();
  AskForCity();
  world.Frames(4);
  // The request from before the reset is answered as well, by the download that the second one
  // began.
  EXPECT_EQ(answers, "yes yes ");
}

TEST_F(BundleSynchroTest, ThePackagesOlderCopyDoesNotPassForADamagedDownload) {
  world.AddBundle("static+icons", {{"icon.txt", "old icon"}});
  Publish();
  world.Start("2");
  // Only the first 50 bytes remain, so the downloaded bundle can't be opened any more.
  world.device.Write(folder + "static+icons", world.device.Read(folder + "static+icons").substr(0, 50));
  // The first attempt finds the damage and gets nothing. The next falls back on the package's
  // older copy, so the player sees something until the restart.
  EXPECT_EQ(AssetManager::Instance().LoadText("icon"), "");
  EXPECT_EQ(AssetManager::Instance().LoadText("icon"), "old icon");
  world.Frames(1);
  world.Restart("2");
  // Had the older copy been taken for the downloaded one, the restart would have seen nothing to
  // mend and the old text would stay.
  EXPECT_EQ(AssetManager::Instance().LoadText("icon"), "new icon");
}

TEST_F(BundleSynchroTest, DamagedTablesOnTheDeviceMendThemselves) {
  Publish("script_bundles.json", R"({"bundles": {}})");
  PublishWithTable();
  world.Start("2");
  // Goes through every table and list kept on the device, each with four kinds of damage: cut off,
  // empty, without entries and missing.
  for (const std::string& file :
       {folder + "bundle_assets_R.json", folder + "script_bundles.json", folder + "bundle_list.json",
        folder + "bundle_list_package_0.0.json", std::string("GameAssets/AssetBundle/bundle_list_R_2.json"),
        std::string(AssetPathUtils::BUNDLE_VERSION_FILE)}) {
    const std::string whole = world.device.Read(file);
    // Makes sure that the file was there at all. Otherwise the rounds below would compare nothing
    // with nothing.
    ASSERT_NE(whole, "(none)") << file;
    for (const char* content : {"{\"ic", "", "{}", Missing}) {
      // Compares addresses, not letters, which is why Missing must be the constant itself.
      if (content == Missing) {
        std::filesystem::remove(world.device.path + "/" + file);
      } else {
        world.device.Write(file, content);
      }
      world.Restart("2");
      EXPECT_EQ(AssetManager::Instance().LoadText("icon"), "new icon") << file << ": " << content;
      // Compared as parsed JSON, so a file that was written anew may differ in spacing but not in
      // content.
      EXPECT_EQ(Json::Parse(world.device.Read(file)), Json::Parse(whole)) << file << ": " << content;
    }
  }
}

TEST_F(BundleSynchroTest, AfterOneDamagedFileTheNextCheckMendsAll) {
  // A second bundle that stays undamaged. The check at the end would show it if it were downloaded
  // again.
  Publish("static+whole", "whole");
  PublishWithTable();
  world.Start("2");
  const std::string icons = world.device.Read(folder + "static+icons");
  world.device.Write(folder + "static+icons", "{}");
  world.server->requests.clear();
  world.Restart("2");
  // The damaged bundle goes unnoticed here, because an ordinary start doesn't look into the
  // bundles.
  EXPECT_THAT(world.server->requests, IsEmpty()) << "reading all bundles at every start takes too long";
  // The doubt makes the next check compare the files themselves. It finds the damaged one and
  // fetches only that.
  synchro.AreFilesInDoubt = true;
  world.Restart("2");
  EXPECT_THAT(world.server->requests, ElementsAre(Url("static%2Bicons")));
  EXPECT_EQ(world.device.Read(folder + "static+icons"), icons);
}

TEST_F(BundleSynchroTest, AStartWith200BundlesInPlaceReadsNoFileTwiceAndNoBundleAtAll) {
  for (int i = 0; i < 200; ++i) {
    world.AddBundle("static+bundle" + std::to_string(i), {{"asset" + std::to_string(i) + ".txt", "text"}});
  }
  world.Start();
  // Set up after the first start, so only the reads of the restart are counted.
  ReadCounter counter({world.device.path, world.package.path});
  world.Restart();
  const auto reads = counter.Take();
  EXPECT_EQ(reads.size(), 5) << "the version, two lists and two tables";
  // Each entry is a path with the number of its reads. Reading one file twice fails the test even
  // if the number of files is right.
  EXPECT_THAT(reads, testing::Each(testing::Pair(testing::_, 1)));
}

}  // namespace
