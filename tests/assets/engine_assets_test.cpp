// Bundles, built-in resources and preferences of the engine.
#include <gmock/gmock.h>

#include <filesystem>

#include "engine/assets/asset_bundle.h"
#include "engine/assets/resources.h"
#include "engine/assets/text_asset.h"
#include "engine/frame.h"
#include "engine/render/texture.h"
#include "engine/system/application.h"
#include "engine/system/preferences.h"
#include "support/bundle_file.h"
#include "support/log_capture.h"
#include "support/temporary_folder.h"

namespace {

using namespace engine;

// Checks bundles, built-in resources and preferences against real files in a temporary folder of
// each test. Assets are compared by their text or by pointer, and damage is made by cutting,
// flipping or replacing the bytes of files. This helper answers "(none)" for a null asset and for
// one that is not a text, so a failed load shows up as a failed comparison. Bundles and
// preferences are also held in static state, so the tests unload or reload them where that
// matters.
std::string TextOf(const std::shared_ptr<Asset>& asset) {
  const auto text = std::dynamic_pointer_cast<TextAsset>(asset);
  return text ? std::string(text->Text()) : "(none)";
}

TEST(AssetBundle, GivesItsAssetsByNameAndSharesThem) {
  const TemporaryFolder folder;
  // The greeting begins with the three bytes of a UTF-8 byte order mark, which must not be part of
  // the loaded text.
  WriteBundle(folder.path + "/b", "static+texts",
              {{"TextAsset/Greeting.txt", "\xEF\xBB\xBFhello"}, {"ui/register.csv", "a,b"}});
  const auto bundle = AssetBundle::LoadFromFile(folder.path + "/b");
  EXPECT_EQ(bundle->Name(), "static+texts");
  // Names match without regard to case, and both folder and extension may be left out.
  const auto greeting = bundle->Load("GREETING");
  EXPECT_EQ(TextOf(greeting), "hello");
  EXPECT_EQ(bundle->Load("textasset/greeting"), greeting);
  EXPECT_EQ(TextOf(FindAsset("register.csv")), "a,b");
  // Unloading ends new loads from the bundle, but the text already handed out lives on with its
  // shared pointer.
  bundle->Unload();
  EXPECT_TRUE(AssetBundle::AllLoaded().empty());
  EXPECT_EQ(bundle->Load("register"), nullptr);
  EXPECT_EQ(TextOf(greeting), "hello");
}

TEST(AssetBundle, ABrokenFileIsAnError) {
  const TemporaryFolder folder;
  WriteBundle(folder.path + "/b", "b", {{"a.txt", std::string(5000, 'x')}});
  const std::string whole = folder.Read("b");
  folder.Write("cut", whole.substr(0, whole.size() / 2));
  folder.Write("empty", "");
  for (const char* file : {"/cut", "/empty", "/missing"}) {
    EXPECT_THROW(AssetBundle::LoadFromFile(folder.path + file), std::runtime_error) << file;
  }
  std::string spoilt = whole;
  // The length stays the same, so the file still opens. The damage shows only when the asset is
  // loaded, as null and one log line, where the cut file already throws on opening.
  spoilt[40] ^= 1;  // inside the compressed text
  folder.Write("spoilt", spoilt);
  const LogCapture log;
  EXPECT_EQ(AssetBundle::LoadFromFile(folder.path + "/spoilt")->Load("a"), nullptr);
  EXPECT_EQ(log.lines.size(), 1);
}

TEST(AssetBundle, APictureIsReadAlsoAfterItIsUnloaded) {
  const TemporaryFolder folder;
  Texture picture(2, 1);
  picture.SetPixel(1, 0, {0, 0, 255, 255});
  const std::vector<uint8_t> file = picture.EncodePng();
  WriteBundle(folder.path + "/b", "b", {{"flag.png", {file.begin(), file.end()}}});
  const auto bundle = AssetBundle::LoadFromFile(folder.path + "/b");
  const auto flag = std::dynamic_pointer_cast<Texture>(bundle->Load("flag"));
  bundle->Unload();
  // Both bundle and file are gone before the pixel is looked at, so the picture must not read from
  // either of them any more.
  std::filesystem::remove(folder.path + "/b");
  EXPECT_EQ(flag->Pixel(1, 0), (Color32{0, 0, 255, 255}));
}

TEST(Resources, LoadsInALaterFrame) {
  const TemporaryFolder folder;
  folder.Write("Texts/One.txt", "1");
  Resources::SetFolder(folder.path);
  const auto request = Resources::LoadAsync("texts/one");
  // Even a small file that is there already is not delivered within the call; the request
  // completes with a later frame.
  EXPECT_FALSE(request->IsDone());
  Step(0.02f);
  EXPECT_TRUE(request->IsDone());
  EXPECT_EQ(TextOf(request->Result()), "1");
}

TEST(Preferences, OutliveTheProcessAndABrokenFile) {
  const TemporaryFolder folder;
  Application::SetPersistentDataPath(folder.path);
  // The preferences are static, so this drops the values of earlier tests once the new folder is
  // set.
  Preferences::Reload();
  Preferences::SetInt("count", 3);
  Preferences::SetFloat("volume", 2);
  Preferences::SetString("name", "Ädu");
  Preferences::Save();
  // Reloading replaces what is in memory, so the values checked next have come from the disk.
  Preferences::Reload();
  EXPECT_EQ(Preferences::GetInt("count"), 3);
  EXPECT_EQ(Preferences::GetFloat("volume"), 2);
  EXPECT_EQ(Preferences::GetString("name"), "Ädu");
  // The key exists but holds a text, and asking for a number then gives the default.
  EXPECT_EQ(Preferences::GetInt("name", 9), 9);
  // The deletion is not saved, which is why count is 3 again once the last saved state is read
  // below.
  Preferences::DeleteKey("count");
  EXPECT_FALSE(Preferences::HasKey("count"));

  folder.Write("preferences.json", "{\"count\": ");
  const LogCapture log;
  Preferences::Reload();
  EXPECT_EQ(Preferences::GetInt("count", 5), 3) << "as last saved";
  EXPECT_EQ(log.lines.size(), 1);
  Preferences::Reload();
  EXPECT_EQ(Preferences::GetString("name"), "Ädu") << "also when the game ends before it saves again";

  // With id named as vital, a file without a usable text for it counts as damaged even if it is
  // valid JSON, and the last saved state is used instead.
  const Preferences::Vital vital("id");
  Preferences::SetString("id", "a device");
  Preferences::Save();
  for (const char* withoutId :
       {"", "{}", R"({"volume": 1})", R"({"id": 5})", R"({"id": null})", R"({"id": ""})"}) {
    folder.Write("preferences.json", withoutId);
    Preferences::Reload();
    EXPECT_EQ(Preferences::GetString("id"), "a device") << withoutId;
    EXPECT_FALSE(Preferences::WereLost());
  }

  // Now the copy is spoilt too, so nothing is left to restore: defaults are given and the loss is
  // reported.
  for (const char* damaged : {R"({"id": 5})", "{"}) {
    folder.Write("preferences.json", damaged);
    folder.Write("preferences.json.copy", damaged);
    Preferences::Reload();
    EXPECT_EQ(Preferences::GetInt("count", 5), 5);
    EXPECT_TRUE(Preferences::WereLost()) << damaged;
  }
  // Saving alone does not end the loss, because the file written here still has no id.
  Preferences::Save();
  Preferences::Reload();
  EXPECT_TRUE(Preferences::WereLost()) << "until the player has an account again";
}

TEST(Preferences, AreSavedBesideTheFramesUntilTheDiskHasThem) {
  const TemporaryFolder folder;
  Application::SetPersistentDataPath(folder.path);
  Preferences::Reload();
  // A folder that is not empty stands where the save wants its .part file, so saving fails until
  // it is removed.
  const std::string inTheWay = folder.path + "/preferences.json.part/folder";
  std::filesystem::create_directories(inTheWay);
  Preferences::SetInt("count", 1);
  Preferences::SaveInBackground();
  const LogCapture log;
  Preferences::SetInt("count", 2);
  Preferences::Save();
  EXPECT_EQ(log.lines.size(), 2);
  std::filesystem::remove_all(std::filesystem::path(inTheWay).parent_path());
  // Nothing was set since the failed saves, so they must have left the value marked as unsaved for
  // this one to write it.
  Preferences::SaveInBackground();
  // The reload follows at once and must still see the outcome of the save in the background.
  Preferences::Reload();
  EXPECT_EQ(Preferences::GetInt("count"), 2);
}

}  // namespace
