// The player's language and its texts.
#include <gmock/gmock.h>

#include "engine/system/system_info.h"
#include "support/asset_world.h"
#include "util/localization/globalization_code_converter.h"
#include "util/localization/i18n.h"
#include "util/localization/localization.h"

namespace {

// Checks how the language is chosen, how texts are filled in and what broken input leaves behind.
// LoadConfig brings the list of languages, SetCurrentLanguage picks one and ReloadLoadingLanguage
// reads its file; some tests skip the files and merge JSON directly. The texts and the device's
// language tag are shared by the whole process, so the destructor resets both.
class LocalizationTest : public testing::Test {
 protected:
  LocalizationTest() {
    world.AddResource("ResourcesPath.json", R"({"language": "TextAsset/Language/Language"})");
    world.AddResource("TextAsset/Language/Language.json", R"({
        "languages": [{"language": 10, "locale": "en"}, {"language": "German", "locale": "de"}, {"language": 22, "locale": "ja"}],
        "localization": ["en", "de", "zh-CN", "zh-TW"], "translator": ["en"]})");
    world.AddPackageFile("Languages/Loading/language_de.json",
                         R"({"id_hello": "Hallo {name}", "id_count": "{0}/{1}"})");
    world.AddPackageFile("Languages/Loading/language_en.json", R"({"id_hello": "Hello {name}"})");
    world.Start();
  }
  ~LocalizationTest() override {
    Localization::DestroyInstance();
    engine::SystemInfo::SetLanguageTag("");
  }

  AssetWorld world;
  Localization& texts = Localization::Instance();
};

TEST_F(LocalizationTest, FollowsTheDeviceUntilThePlayerChooses) {
  EXPECT_EQ(texts.GetLocalizationLanguage(), "en") << "without settings";
  texts.LoadConfig("TextAsset/Language/Language");
  // Japanese is among the languages of the settings but not under "localization", so it gives en,
  // just as the unlisted French does. Chinese goes by its script or region: Hant leads to zh-TW,
  // while Hans, SG and CN lead to zh-CN.
  const std::pair<const char*, const char*> cases[] = {
      {"de-CH", "de"},         {"ja-JP", "en"},    {"fr-FR", "en"},   {"zh-Hant-HK", "zh-TW"},
      {"zh-Hans-CN", "zh-CN"}, {"zh-SG", "zh-CN"}, {"zh-CN", "zh-CN"}};
  for (const auto& [tag, language] : cases) {
    engine::SystemInfo::SetLanguageTag(tag);
    EXPECT_EQ(texts.GetLocalizationLanguage(), language) << tag;
  }
  engine::SystemInfo::SetLanguageTag("de-DE");
  // GetLocalizationLanguage follows the device on each call above; CurrentLanguage settles on its
  // first answer.
  EXPECT_EQ(texts.CurrentLanguage(), "de");
  engine::SystemInfo::SetLanguageTag("en-GB");
  EXPECT_EQ(texts.CurrentLanguage(), "de") << "the first answer is kept";
}

TEST_F(LocalizationTest, FillsPlaceholders) {
  texts.SetCurrentLanguage("de");
  texts.ReloadLoadingLanguage();
  EXPECT_EQ(Utils::I18N("id_hello", "name", "Ada"), "Hallo Ada");
  EXPECT_EQ(Utils::I18N("id_hello", "name"), "Hallo {name}") << "a name without a value";
  // Arguments come in pairs of name and value, and a placeholder that is not named stays as it is.
  EXPECT_EQ(Utils::I18N("id_count", "0", 5), "5/{1}");
  // Here values go by position, and a null one becomes an empty text.
  EXPECT_EQ(Utils::I18NEX("id_count", nullptr, 3), "/3");
  EXPECT_EQ(Utils::I18N("id_unknown"), "id_unknown");
  EXPECT_EQ(Utils::I18N(""), "");
  texts.MergeWithJsonText(R"({"a": "{x}", "n": 5})");
  // Filling takes a single pass: the {y} that came in as the value of x is not replaced by z.
  EXPECT_EQ(texts.GetWithPara("a", {{"x", "{y}"}, {"y", "z"}}), "{y}") << "a player may be named so";
  EXPECT_EQ(Utils::I18N("id_count", std::vector<std::string>{"{1}", "{0}"}), "{1}/{0}");
  texts.SetDebugMode(true);
  EXPECT_EQ(Utils::I18N("id_hello"), "id_hello");
}

TEST_F(LocalizationTest, ASentenceRunsAsItWasWrittenWhoeverIsNamedInIt) {
  constexpr const char* David = "דוד";
  // The sentence's own letters set its direction, and a mark (U+200E for left to right, U+200F for
  // right to left) is added only where the inserted name would turn it. A Hebrew name at the start
  // of an English sentence needs one, Bors does not. Tags and placeholders do not count as
  // letters, "{0}: 5" has none and gets no mark, and each line is judged by itself.
  const std::tuple<const char*, const char*, const char*> cases[] = {
      {"{0} left.", "Bors", "Bors left."},
      {"{0} left.", David, "\u200Eדוד left."},
      {"<color=#ff0000>{name}{0}</color> غادر.", "Bors", "\u200F<color=#ff0000>{name}Bors</color> غادر."},
      {"{0}: 5", David, "דוד: 5"},
      {"Hi!\n{0} left.", David, "Hi!\n\u200Eדוד left."}};
  for (const auto& [text, name, filled] : cases) {
    // The sentence is passed as the key: an unknown key serves as its own text and is still filled
    // in.
    EXPECT_EQ(Utils::I18N(text, "0", name), filled);
  }
}

TEST_F(LocalizationTest, ABrokenFileSpoilsNothing) {
  texts.MergeWithJsonText(R"({"a": "1", "b": "2"})");
  for (const char* broken : {"", "[1]", "no json"}) {
    texts.MergeWithJsonText(broken);
  }
  // The text breaks off after the first entry. That entry is taken, b keeps its old value, and the
  // fault is logged as the fourth after the three above.
  texts.MergeWithJsonText(R"({"a": "new", "b": )");
  EXPECT_EQ(texts.Get("a") + texts.Get("b"), "new2");
  EXPECT_EQ(world.log.Count("Json Text Not Valid"), 4);
}

TEST_F(LocalizationTest, EnglishStandsInForWhatTheGameLacks) {
  texts.SetCurrentLanguage("../../secret");
  EXPECT_EQ(texts.CurrentLanguage(), "en");
  texts.LoadConfig("TextAsset/Language/Language");
  texts.SetCurrentLanguage("fr");
  EXPECT_EQ(texts.CurrentLanguage(), "en");
  // Writing the preference directly goes past SetCurrentLanguage, so the stored value has to be
  // checked on reading as well.
  engine::Preferences::SetString(Localization::TAV_LANGUAGE, "fr");  // by an earlier version
  EXPECT_EQ(texts.CurrentLanguage(), "en");

  // zh-CN is a language of the settings, so it is accepted, but the texts then come from the
  // English file.
  texts.SetCurrentLanguage("zh-CN");
  texts.ReloadLoadingLanguage();
  EXPECT_EQ(Utils::I18N("id_hello", "name", "Ada"), "Hello Ada") << "it has no file";
}

TEST_F(LocalizationTest, MissingSettingsLeaveWhatIsThere) {
  texts.LoadConfig("TextAsset/Language/Language");
  texts.LoadConfig("TextAsset/Language/Missing");
  EXPECT_EQ(world.log.Count("[LanguageModule]LoadConfig: "), 1);
  // The four are those of the first, successful load.
  EXPECT_EQ(texts.Localizations().size(), 4);
}

TEST(GlobalizationCodeConverter, KnowsTheCurrenciesOfCountries) {
  EXPECT_EQ(GlobalizationCodeConverter::CountryCodeToCurrencyCode("LT"), "LTL");
  EXPECT_EQ(GlobalizationCodeConverter::CountryCodeToCurrencyCode("AE"), "AED");
  EXPECT_EQ(GlobalizationCodeConverter::CountryCodeToCurrencyCode("ZW"), "USD");
  EXPECT_EQ(GlobalizationCodeConverter::CountryCodeToCurrencyCode("XX"), "");
}

}  // namespace
