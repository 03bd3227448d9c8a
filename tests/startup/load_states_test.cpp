// What the single load states take from the server, leave on the device and show.
#include "data/config/config_refer.h"
#include "engine/animation/timeline.h"
#include "framework/core/app_info_manager.h"
#include "framework/core/event_manager.h"
#include "framework/service/config_base.h"
#include "framework/service/logging/log_agent.h"
#include "framework/service/logging/logger_manager.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/io_constant.h"
#include "game/features/guidance/cinematic/parameters.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/player/player_module.h"
#include "game/features/player/translation/nlp_module.h"
#include "game/features/shop/iap/iap_helper.h"
#include "game/startup/load_states/prepare_payment_state.h"
#include "game/startup/load_states/sync_asset_bundle_state.h"
#include "game/startup/login_popup_module.h"
#include "game/ui/restart_dialogs.h"
#include "support/game_fixture.h"
#include "util/format/md5_utils.h"
#include "util/localization/i18n.h"
#include "util/localization/localization.h"

namespace {

namespace fs = std::filesystem;
using testing::EndsWith;

// Each test first changes what the server answers or what the package and the device hold, then
// starts the real game and looks at the settings, files, windows and log lines that result.
// Restart runs the load states again in the same process: the device keeps its files and the log
// keeps counting, so the counts after a restart cover all starts of the test. Changes to the
// package have to be made before the first start.
class LoadStatesTest : public GameTest {
 protected:
  static bool Restart() {
    Utils::RestartGame();
    return LeavesAndArrives();
  }

  /// The package's copy of a table is another than the server's.
  void PackOldTables() const {
    // Only function_open.json gets another version, so exactly one table differs from the server.
    // Its packaged content is an empty list, so rows in that table can only have come from a
    // download. The changed config version makes the game compare the lists at all.
    Json versions = Json::Parse(*engine::ReadWholeFile("content/package/GameAssets/Config/VersionList.json"));
    versions.Set("function_open.json", "other");
    Pack("GameAssets/Config/VersionList.json", versions.Write());
    Pack("GameAssets/Config/function_open.json", "[]");
    Pack("GameAssets/Config/__config_version__.json", R"({"config_version": "old"})");
  }
};

TEST_F(LoadStatesTest, ManifestSetsAddressesTimesAndEncryption) {
  // The server's own address is put into its manifest, so the requests that follow reach the same
  // server, now encrypted. Arriving therefore shows that both sides read the encrypted form. The
  // address is given without a slash at its end, and the game adds one.
  Amend("Call:Manifest", R"({"en": true, "keepalive_time": 70, "client_restart_timeout": 900,
                             "nlp_post_address": "http://words/v2", "nlp_host": "", "lyr_check_url": "http://check",
                             "server_api_address": ")" +
                             server.Address() + R"("})");
  ASSERT_TRUE(StartAndArrive()) << "with encrypted requests";
  EXPECT_TRUE(ServiceParameter::Encrypt);
  EXPECT_EQ(IOConstant::ServerBaseAddress, server.Address() + "/");
  EXPECT_EQ(IOConstant::KeepAliveTime, 70);
  EXPECT_EQ(LoginPopupModule::RestartTimeout, 900);
  EXPECT_EQ(NLPTrans::NLPUtils::postUrl, "http://words/v2");
  EXPECT_EQ(NLPTrans::NLPUtils::endpointHost, "");
  EXPECT_EQ(ModuleRefer::PlayerModule().ProfanityURL, "http://check");
}

// Writes one error to the behavior channel and one to the exception channel, and expects three
// further channels to be filled by the start itself.
TEST_F(LoadStatesTest, TheLogServerHearsOfTheStartOfRequestsAndOfErrors) {
  ASSERT_TRUE(StartAndArrive());
  const LoggerManager& logger = LoggerManager::Instance();
  for (const std::string& channel : {logger.BehaviorTag, logger.ExceptionTag}) {
    LogAgent::LogBehavior(channel, "something broke", true, "CLIENT_ERROR", 0, {});
  }
  std::map<std::string, std::string> records;
  // Stops as soon as all five tags have been heard, or after 240 seconds of game time. A tag that
  // never came would show as an empty text in the checks below.
  for (int second = 0; second < 240 && records.size() < 5; ++second) {
    Pass(1);  // the uploader looks once a second, and sends one channel after the other
    // Kept in a variable so that the batches live as long as the loop over their items.
    const Json batches = server.Log();
    for (const Json& batch : batches.Items()) {
      records[batch["tag"].AsText()] += batch["records"].AsText();
    }
  }
  EXPECT_THAT(records["kingdom.local.core"], testing::HasSubstr("launch_start"));
  EXPECT_THAT(records["kingdom.local.custom"], testing::HasSubstr("loading"));
  EXPECT_THAT(records["kingdom.local.rum"], testing::HasSubstr("Loader:Main"));
  EXPECT_THAT(records["kingdom.local.behavior"], testing::HasSubstr("something broke"));
  EXPECT_THAT(records["kingdom.local.exception"], testing::HasSubstr("something broke"));
}

// The first manifest holds both a redirect and a keep-alive time of 70. The game has to go on to
// the other server and take its settings from there, so the time stays 0. The other server has to
// live until the start is over.
TEST_F(LoadStatesTest, OfARedirectingManifestNothingElseCounts) {
  const LocalServer other;
  Amend("Call:Manifest", R"({"keepalive_time": 70, "redirect": ")" + other.Address() + R"("})");
  ASSERT_TRUE(StartAndArrive());
  EXPECT_EQ(IOConstant::SERVER_URL(), other.Address() + "/api/");
  EXPECT_EQ(IOConstant::KeepAliveTime, 0);
}

// The first start loads the one table that differs, the second none. The list of versions is also
// fetched only once, because the device keeps it.
TEST_F(LoadStatesTest, OnlyChangedTablesAreDownloadedAndOnlyOnce) {
  PackOldTables();
  ASSERT_TRUE(StartAndArrive());
  EXPECT_EQ(log.Count("[SyncConfig] 1 configs will update"), 1);
  EXPECT_GT(dynamic_cast<ConfigTable&>(*ConfigRefer::GetConfig("FunctionOpenConfig")).Count(), 0u);

  ASSERT_TRUE(Restart());
  EXPECT_EQ(log.Count("[SyncConfig] 0 configs will update"), 1);
  EXPECT_EQ(log.Count("Get remote VersionList.json"), 1) << "the list is kept, too";

  // The kept list still names the current version, but the file is gone. The game has to notice
  // this and load the table again, which makes the second download in the log.
  fs::remove(Written("Config/function_open.json"));
  ASSERT_TRUE(Restart());
  EXPECT_EQ(log.Count("[SyncConfig] Update local function_open.json"), 2);
}

// The empty table on the device is a leftover of an earlier download. As the package has the
// server's version, the packaged table with its rows must win, and the lists are not compared at
// all.
TEST_F(LoadStatesTest, APackageAsNewAsTheServerDropsDownloadedTables) {
  device.Write("data/GameAssets/Config/function_open.json", "[]");
  ASSERT_TRUE(StartAndArrive());
  EXPECT_GT(dynamic_cast<ConfigTable&>(*ConfigRefer::GetConfig("FunctionOpenConfig")).Count(), 0u);
  EXPECT_EQ(log.Count("configs will update"), 0);
}

TEST_F(LoadStatesTest, NamesInTheListOfTablesAreNoPaths) {
  PackOldTables();
  const Json versions = Json::Parse(*engine::ReadWholeFile("content/server/versions.json"));
  // The kept list carries the server's current config version, so it is used as it is and its
  // names go straight into the comparison. A name with a path in it and one that isn't a JSON file
  // must both be passed over, so nothing is left to update.
  device.Write("data/GameAssets/Config/CachedVersionList.json",
               Json::Object({{"../../outside.json", Md5Utils::GetMd5("1")},
                             {"notes.txt", "2"},
                             {"config_version", versions["config_version"]}})
                   .Write());
  ASSERT_TRUE(StartAndArrive());
  EXPECT_EQ(log.Count("[SyncConfig] 0 configs will update"), 1);
}

// The old version makes the game load the newer texts. It notes their version beside them on the
// device, so the restart finds them up to date and the log still has one download.
TEST_F(LoadStatesTest, NewerTextsReplaceThePackagedOnesOnce) {
  Pack("GameAssets/Languages/ingame_version.txt", "old");
  Pack("GameAssets/Languages/InGame/language_en.json", R"({"id_uppercase_go_to": "OLD"})");
  ASSERT_TRUE(StartAndArrive());
  EXPECT_NE(Utils::I18N("id_uppercase_go_to"), "OLD");
  EXPECT_TRUE(fs::exists(Written("Languages/language_en_version.txt")));
  ASSERT_TRUE(Restart());
  EXPECT_EQ(log.Count("SyncLanguagesState - download success"), 1);
}

// Covers two fallbacks. First the server has no texts at all, and the packaged "OLD" ones have to
// do. Then only the German ones are missing.
TEST_F(LoadStatesTest, TextsThatTheServerLacksKeepNobodyOut) {
  Pack("GameAssets/Languages/ingame_version.txt", "old");
  Pack("GameAssets/Languages/InGame/language_en.json",
       R"({"id_uppercase_go_to": "OLD", "toast_not_enough_material": "-"})");
  // The packaged German texts are removed as well, or the second part would find those instead of
  // falling back to English.
  fs::remove(device.path + "/package/GameAssets/Languages/InGame/language_de.json");
  const auto lack = [this](const std::string& files) {
    server.Faults(R"([{"kind":"status","status":404,"match":")" + files + R"("}])");
  };
  lack("/lang/");
  ASSERT_TRUE(StartAndArrive());
  EXPECT_EQ(Utils::I18N("id_uppercase_go_to"), "OLD") << "older texts serve";

  const Json versions = Json::Parse(*engine::ReadWholeFile("content/server/versions.json"));
  // Only the German file is refused now, so the English one can be downloaded. The language is
  // changed both in the player's row on the server and on the device, so that the two agree.
  lack("/lang/" + versions["game_version"].AsText() + "/language_de");
  server.Put("user_info", Json::Object({{"uid", ModuleRefer::PlayerModule().Uid()}, {"language", "de"}}));
  engine::Preferences::SetString(Localization::TAV_LANGUAGE, "de");
  ASSERT_TRUE(Restart());
  EXPECT_NE(Utils::I18N("id_uppercase_go_to"), "OLD") << "so do the newest English ones";
}

// One way of spoiling the files on the device, with the name that the test gets from it.
struct Damage {
  const char* name;
  const char* content;  // of every file; null for none
};

// Adds to the load state tests a way to spoil all downloaded and saved files at once, while
// remembering what they held.
class DamageTest : public LoadStatesTest, public testing::WithParamInterface<Damage> {
 protected:
  void DamageAllFiles() {
    // First reads all files and only then changes them, because changing a directory while walking
    // through it gives no certain result. Files ending in .copy are left whole, so that what is
    // restored from a copy can be.
    for (const auto& entry : fs::recursive_directory_iterator(device.path + "/data")) {
      if (const std::string path = entry.path(); entry.is_regular_file() && !path.ends_with(".copy")) {
        _whole[path] = *engine::ReadWholeFile(path);
      }
    }
    for (const auto& [path, content] : _whole) {
      fs::remove(path);  // the running game may still read the old one
      if (GetParam().content != nullptr) {
        engine::ReplaceFile(path, GetParam().content);
      }
    }
  }
  /// The content that a file had before.
  const std::string& Whole(const std::string& path) { return _whole[Written(path)]; }

 private:
  // By full path. Looking up an unknown path adds an empty text, so the test checks that the
  // remembered content isn't empty before it compares.
  std::map<std::string, std::string> _whole;
};

// Whatever the damage, the player must come back to the same account, and the listed files must
// have their earlier content again.
TEST_P(DamageTest, OfAllFilesEndsInTheSameCity) {
  PackOldTables();
  Pack("GameAssets/Languages/ingame_version.txt", "old");
  Pack("GameAssets/Languages/InGame/language_en.json", R"({"id_uppercase_go_to": "OLD"})");
  ASSERT_TRUE(StartAndArrive());
  const int64_t uid = ModuleRefer::PlayerModule().Uid();
  // Saving first puts the player's identity on the disk, so that it is among the damaged files.
  // Reloading afterwards makes the game use the damaged state and not what is still in memory.
  engine::Preferences::Save();
  DamageAllFiles();
  engine::Preferences::Reload();
  Utils::RestartGame();
  // Waits for the old city to be left first. Otherwise the next wait would be satisfied at once by
  // the game that is just ending.
  ASSERT_TRUE(RunUntil([] { return !HasArrived(); }));
  ASSERT_TRUE(RunUntil([] { return HasArrived() || IsOpen(RestartDialog); }));
  if (IsOpen(RestartDialog)) {  // bundles are looked at only when they are needed
    AgreeToRestart();
    ASSERT_TRUE(LeavesAndArrives());
  }
  EXPECT_EQ(ModuleRefer::PlayerModule().Uid(), uid);
  for (const char* file :
       {"Config/function_open.json", "Languages/InGame/language_en.json",
        "AssetBundle/G/Android/bundle_assets_G.json", "AssetBundle/G/Android/script_bundles.json",
        "AssetBundle/G/Android/static+prefab_city"}) {
    EXPECT_FALSE(Whole(file).empty()) << file;
    // Compared inside EXPECT_TRUE so that a failure prints the file's name and not the content of
    // a whole bundle.
    EXPECT_TRUE(engine::ReadWholeFile(Written(file)) == Whole(file)) << file;
  }
}

// "Cut" can't be parsed, while "EmptyObject" is valid JSON with nothing in it, so damage can't be
// recognised by parse errors alone. The names become parts of test names, where GoogleTest allows
// no spaces.
const Damage AllDamages[] = {
    {"Cut", "{\"static+"}, {"Empty", ""}, {"EmptyObject", "{}"}, {"Missing", nullptr}};
INSTANTIATE_TEST_SUITE_P(LoadStates, DamageTest, testing::ValuesIn(AllDamages),
                         [](const auto& info) { return std::string(info.param.name); });

// Drives the state by hand, without letting the game load. Of each version only the last number is
// shown, and the dot at the end of the second one does no harm: "(345 67)". Three of eight bundles
// give 3 / 8 = 0.375, which a float holds exactly. The sizes 4.5M and 12.0M come to 1.5M a bundle.
TEST_F(LoadStatesTest, BundleDownloadsShowSizesAndVersions) {
  ASSERT_TRUE(StartAndArrive());
  AssetBundleSynchro::Instance().SetRemoteVersion("R", "1.2.0.345");
  AssetBundleSynchro::Instance().SetRemoteVersion("G", "1.2.0.67.");
  SyncAssetBundleState state;
  state.Tick(0);
  EXPECT_EQ(AppInfoManager::Instance().UpdateDesc, "");
  EXPECT_EQ(state.Progress(), 0);
  state.OnUpdateStaticBundleProgress(3, 8);
  state.Tick(0);
  EXPECT_EQ(AppInfoManager::Instance().UpdateDesc, "(345 67)");
  EXPECT_THAT(state.Description(), EndsWith(" 4.5M/12.0M"));
  EXPECT_EQ(state.Progress(), 0.375f);
}

// The preferences and their copy are both cut off, so nothing is left to restore the id from. No
// account may be created until the player has chosen a new game and confirmed it. After that there
// is exactly one, and the preferences no longer count as lost.
TEST_F(LoadStatesTest, ADeviceThatHasLostItsIdAsksBeforeItGetsANewAccount) {
  device.Write("data/preferences.json", "{");
  device.Write("data/preferences.json.copy", "{");
  engine::Preferences::Reload();
  StartGame();
  ASSERT_TRUE(RunUntilOpen(UINameConstant::AbnormalLoginMediator));
  EXPECT_THAT(TextIn(UINameConstant::AbnormalLoginMediator, "p_text_hint"), testing::HasSubstr("damaged"));
  EXPECT_TRUE(server.Rows("passport_account").IsEmpty());
  Press(UINameConstant::AbnormalLoginMediator, "p_btn_new_game");
  Press(RepairDialog, "p_btn_confirm_red");
  EXPECT_TRUE(LeavesAndArrives());
  EXPECT_EQ(server.Rows("passport_account").Size(), 1);
  EXPECT_FALSE(engine::Preferences::WereLost());
}

// A channel and the second row of the platform table, followed by the product, currency, price and
// text expected for payment "a".
struct Prices {
  const char* name;
  const char* channel;
  const char* secondRow;  // its columns beyond the price in dollars
  const char* product;
  const char* currency;
  int64_t price;
  const char* formatted;
};

class PaymentTest : public LoadStatesTest, public testing::WithParamInterface<Prices> {};

// The channel's row has InternalId 7, and the columns ProductId and SpecialPrice are looked up
// under "7". Prices are kept in millionths: 6 becomes 6'000'000 and 4.99 becomes 4'990'000.
TEST_P(PaymentTest, FillsTheCatalogue) {
  const Prices& wanted = GetParam();
  Json version = Json::Parse(*engine::ReadWholeFile("content/package/GameAssets/version.json"));
  version.Set("channel", wanted.channel);
  Pack("GameAssets/version.json", version.Write());
  Pack("GameAssets/Config/application_environment_id.json",
       Format(R"([{{"InternalId": 7, "Id": "{0}", "ProductGetMethod": 1}}])", wanted.channel));
  Pack(
      "GameAssets/Config/iap_platform.json",
      std::string(
          R"([{"InternalId": 1, "Id": "a", "DefaultPrice": 4.99, "ProductId": {"7": "store.a"}, "SpecialPrice": {"7": 6}},
                       {"InternalId": 2, "Id": "b", "DefaultPrice": 1)") +
          wanted.secondRow + "}]");
  StartGame();
  // Waits only until the catalogue is filled, since the rest of the start doesn't matter here.
  ASSERT_TRUE(RunUntil([] { return !IAPHelper::IapProducts.empty(); }));
  ASSERT_EQ(IAPHelper::Payment2ProductMap.at("a"), wanted.product);
  const PLIAPProduct& product = IAPHelper::IapProducts.at(wanted.product);
  EXPECT_EQ(product.currency, wanted.currency);
  EXPECT_EQ(product.price, wanted.price);
  EXPECT_EQ(product.formattedPrice, wanted.formatted);
}

// Begins with a comma because it is added behind the second row's DefaultPrice.
constexpr const char* WholeRow = R"(, "ProductId": {"7": "store.b"}, "SpecialPrice": {"7": 1})";
// A channel without a known currency still gets its special price, but no currency and no text. In
// the last case only the second row lacks a product, yet "a" is affected too: the catalogue then
// uses the row's Id and the price in dollars.
const Prices AllPrices[] = {
    {"Yuan", "tav_ioswechat", WholeRow, "store.a", "CNY", 6'000'000, "CNY 6.00"},
    {"OtherChannel", "tav_other", WholeRow, "store.a", "", 6'000'000, ""},
    {"OneRowWithoutProduct", "tav_ioswechat", "", "a", "USD", 4'990'000, "$4.99"},
};
INSTANTIATE_TEST_SUITE_P(LoadStates, PaymentTest, testing::ValuesIn(AllPrices),
                         [](const auto& info) { return std::string(info.param.name); });

// The server would answer the check of the user with an error. Arriving all the same shows that
// the tutorial noted on the device makes that answer unnecessary.
TEST_F(LoadStatesTest, WhoHasFinishedTheTutorialHereIsNotChecked) {
  engine::Preferences::SetString("NEWBIE_COMPLETE", "1001");
  server.Faults(R"([{"kind":"answer","match":"Call:CheckUser","ok":0,"code":1}])");
  ASSERT_TRUE(StartAndArrive());
  EXPECT_TRUE(ModuleRefer::NewbieModule().UserExist);
}

// Until the player accepts, the game may neither reach the city nor tell the server of an
// agreement.
TEST_F(LoadStatesTest, TheAgreementHoldsTheStartUntilItIsAccepted) {
  constexpr const char* Agreement = UINameConstant::UserAgreementUIMediator;
  constexpr const char* Detail = UINameConstant::UserAgreementDetailUIMediator;
  Amend("Call:Init", R"({"show_user_agreement": true})");
  StartGame();
  ASSERT_TRUE(RunUntilOpen(Agreement));
  const auto agreements = CountAnswers("Player:AgreeUserAgreement");
  EXPECT_FALSE(engine::FindActive("p_comp_btn_close")) << "closed, it would never come back";
  Press(Agreement, "p_btn_policy");
  ASSERT_TRUE(RunUntilOpen(Detail));
  EXPECT_EQ(TextIn(Detail, "p_text_title"), Utils::I18N("id_uppercase_privacy_policy"));
  // The first step back closes the detail window. The second meets the agreement itself, which has
  // to stay open.
  player.Back().Back();
  Pass(3);
  EXPECT_FALSE(IsOpen(Detail));
  EXPECT_TRUE(IsOpen(Agreement));
  EXPECT_FALSE(IsIn<CityState>());
  EXPECT_EQ(*agreements, 0);

  Press(Agreement, "p_btn_confirm");
  ASSERT_TRUE(RunUntil(&HasArrived));
  // Leaves time for the answer to the agreement to be counted, and shows that no second one
  // follows.
  Pass(1);
  EXPECT_EQ(*agreements, 1);
}

// The preference forces the intro to play. While it runs the loading screen stays closed, and the
// END event brings it up so that the start can go on.
TEST_F(LoadStatesTest, AForcedIntroTakesTheLoadingScreensPlace) {
  engine::Preferences::SetInt("CinematicPlayerPrefsForcePlay", 1);
  // Simple prefabs take the place of the intro and its backdrop. The first needs a
  // TimelineDirector, because the window's parameter hands that on.
  PackAsset("newbie_cinematic", ".prefab",
            R"({"name": "intro", "components": [{"type": "TimelineDirector"}]})");
  PackAsset("newbie_city_background", ".prefab", R"({"name": "backdrop"})");
  StartGame();
  UseStandIn(UINameConstant::HudCinematic);
  ASSERT_TRUE(RunUntilOpen(UINameConstant::HudCinematic));
  EXPECT_FALSE(IsOpen(UINameConstant::PreloadingUIMediator));
  const Ref<engine::TimelineDirector> director =
      ParameterOf<HudCinematicParameter>(UINameConstant::HudCinematic)->director;
  EXPECT_TRUE(director);

  RaiseEvent(CinematicEvent::END);
  ASSERT_TRUE(RunUntilOpen(UINameConstant::PreloadingUIMediator));
  ASSERT_TRUE(RunUntil(&HasArrived));
  // The reference turns empty when its object is destroyed, so this shows that the intro was
  // removed from the scene and not just hidden.
  EXPECT_FALSE(director);
  EXPECT_FALSE(IsOpen(UINameConstant::HudCinematic));
}

}  // namespace
