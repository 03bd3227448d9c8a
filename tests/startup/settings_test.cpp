// The settings windows in the running game.
#include "data/db/user_info.h"
#include "data/notification_constant.h"
#include "engine/audio/audio_source.h"
#include "engine/system/system_info.h"
#include "framework/core/sound_manager.h"
#include "framework/service/service_manager.h"
#include "framework/ui/ui_events.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"
#include "game/startup/settings/game_settings.h"
#include "game/startup/settings/setting_module.h"
#include "game/ui/restart_dialogs.h"
#include "game/ui/widgets/language_renderer.h"
#include "game/ui/widgets/switch_component.h"
#include "support/game_in_city.h"
#include "util/localization/i18n.h"
#include "util/localization/localization.h"
#include "util/localization/time_texts.h"
#include "util/platform/platform_adaptor.h"

namespace {

// Starts in the city and works the settings through the buttons that a player presses. Results are
// read where they take effect, such as the sound manager, the frame rate or the server's data, and
// not just from the windows.
class SettingsTest : public GameInCity {
 protected:
  void SetUp() override {
    // A fatal failure in the base ends just the base's SetUp. The macro ends this one too, so
    // nothing below runs without a city.
    ASSERT_NO_FATAL_FAILURE(GameInCity::SetUp());
    player.Until("the game is connected", &IsConnected).CloseWindows();  // the start shows an offer
  }

  /// The way that a player takes.
  static void OpenPage(const char* button, const char* page) {
    // Three steps, from the player's picture over the profile to the settings. The caller's button
    // and page make up the last one, so the HUD must be reachable when this is called.
    const std::tuple<const char*, const char*, const char*> steps[] = {
        {UINameConstant::HudPlayerInfoMediator, "p_btn_avatar", UINameConstant::PlayerProfileUIMediator},
        {UINameConstant::PlayerProfileUIMediator, "p_btn_settings",
         UINameConstant::SettingMainPageUIMediator},
        {UINameConstant::SettingMainPageUIMediator, button, page}};
    for (const auto& [from, pressed, to] : steps) {
      ASSERT_TRUE(RunUntilOpen(from));
      Press(from, pressed);
      ASSERT_TRUE(RunUntilOpen(to)) << to;
    }
    Pass(0.5f);
  }

  // Finds the cell of a language by its code. The grid has to list that code, because the result
  // of the search is used without a look at whether there is one.
  static LanguageRenderer& Language(const char* grid, std::string_view code) {
    const auto cells = Part<engine::Transform>(UINameConstant::SettingLanguageUIMediator, grid)
                           .Object()
                           .GetAllInChildren<LanguageRenderer>();
    return **std::ranges::find(cells, code, &LanguageRenderer::Locale);
  }

  void ChooseGerman(const char* answer) {
    player.Tap(Language("p_language_game_grid", "de").Object());
    ASSERT_TRUE(RunUntilOpen(UINameConstant::MessageBoxTwoMediator));
    Press(UINameConstant::MessageBoxTwoMediator, answer);
  }

  // Playing isn't enough: a source at volume 0 counts as silent, which is how switched-off effects
  // show.
  static bool IsClickHeard() {
    for (const auto& root : engine::SceneRoots()) {
      for (const auto* source : root->GetAllInChildren<engine::AudioSource>()) {
        if (source->IsPlaying() && source->Volume() > 0 && source->Clip()->Name() == "sfx_ui_click") {
          return true;
        }
      }
    }
    return false;
  }
};

TEST_F(SettingsTest, SoundAndFrameRateTakeEffectAndOutlastARestart) {
  OpenPage("p_btn_game_settings", UINameConstant::SettingGameUIMediator);
  EXPECT_TRUE(Part<engine::Toggle>(UINameConstant::SettingGameUIMediator, "p_btn_frame_1").IsOn());
  Press(UINameConstant::SettingGameUIMediator, "p_switch_music");
  Press(UINameConstant::SettingGameUIMediator, "p_btn_frame_2");
  EXPECT_EQ(SoundManager::Instance().BgmVolume(), 0);
  EXPECT_EQ(SoundManager::Instance().SfxVolume(), 1);
  EXPECT_EQ(engine::Application::TargetFrameRate(), 60);

  // Both values are put back by hand, past the settings. When 0 and 60 return after the restart,
  // they can have come from nothing but what the settings had stored.
  SoundManager::Instance().SetBgmVolume(1);
  engine::Application::SetTargetFrameRate(30);
  Utils::RestartGame();
  ASSERT_TRUE(LeavesAndArrives());
  EXPECT_EQ(SoundManager::Instance().BgmVolume(), 0);
  EXPECT_EQ(engine::Application::TargetFrameRate(), 60);
}

TEST_F(SettingsTest, ButtonsClickUnlessTheyOrThePlayerSayNo) {
  OpenPage("p_btn_game_settings", UINameConstant::SettingGameUIMediator);
  const auto clicks = [](const std::function<void()>& act) {
    // Three seconds let the click of an earlier press die away, or it would be taken for the new
    // one.
    Pass(3);
    act();
    // One frame without any time passing: enough to start a sound, too little for it to end.
    engine::Step(0);
    return IsClickHeard();
  };
  EXPECT_TRUE(clicks([] { Press(UINameConstant::SettingGameUIMediator, "p_switch_music"); }));
  EXPECT_TRUE(clicks([] { Press(UINameConstant::SettingGameUIMediator, "p_btn_frame_2"); }));
  EXPECT_FALSE(clicks([] {
    UIButtonClickEvent silent;
    silent.playSFX = false;
    // The same event that a button raises, except that it asks for no sound.
    RaiseEvent(silent);
  }));
  Press(UINameConstant::SettingGameUIMediator, "p_switch_sfx");
  EXPECT_FALSE(clicks([] { Press(UINameConstant::SettingGameUIMediator, "p_switch_music"); }));
}

TEST_F(SettingsTest, AnUnknownFrameRateTicksNeitherToggle) {
  // Set before the page opens, so that the page meets a rate for which it has no toggle. Opening
  // it mustn't change the rate to one that it knows.
  PlatformAdaptor::CurrentAdaptor()->SetFrameRate(45);
  OpenPage("p_btn_game_settings", UINameConstant::SettingGameUIMediator);
  EXPECT_FALSE(Part<engine::Toggle>(UINameConstant::SettingGameUIMediator, "p_btn_frame_1").IsOn());
  EXPECT_FALSE(Part<engine::Toggle>(UINameConstant::SettingGameUIMediator, "p_btn_frame_2").IsOn());
  EXPECT_EQ(engine::Application::TargetFrameRate(), 45);
}

TEST_F(SettingsTest, TenQuickTapsShowOrHideTheDebugOptions) {
  OpenPage("p_btn_game_settings", UINameConstant::SettingGameUIMediator);
  const auto tap = [](int times, float pause) {
    for (int i = 0; i < times; ++i) {
      Press(UINameConstant::SettingGameUIMediator, "p_debug_entry");
      Pass(pause);
    }
  };
  // Ten taps half a second apart take about five seconds and are too slow to count.
  tap(10, 0.5f);
  // Keeps the slow taps from counting together with the quick ones below; the nine that follow
  // have to fall short on their own.
  Pass(4);
  tap(9, 0);
  EXPECT_FALSE(GameSettings::DebugOn());
  tap(1, 0);
  EXPECT_TRUE(GameSettings::DebugOn());
  EXPECT_TRUE(engine::FindActive("p_switch_use_log"));
  // The count starts from zero after a success. If it didn't, the first of these taps would
  // already switch the options off again.
  tap(10, 0);
  EXPECT_FALSE(GameSettings::DebugOn()) << "ten more, right afterwards";
}

TEST_F(SettingsTest, TheServerKeepsTheSwitchesOfEquipmentAndNotifications) {
  OpenPage("p_btn_game_settings", UINameConstant::SettingGameUIMediator);
  Press(UINameConstant::SettingGameUIMediator, "p_switch_use_equipment");
  // The switch is pressed at once, but the player's data changes when the server has answered,
  // hence the wait.
  EXPECT_TRUE(RunUntil([] {
    return !ModuleRefer::PlayerModule().UserInfo()->GetSettingValue(SettingConstant::Permit_OtherEquipment);
  }));
  // OpenPage begins at the HUD, which the open windows would cover.
  UIManager::Instance().CloseAll(UIMediatorType::Dialog);

  OpenPage("p_btn_notifications", UINameConstant::SettingNotificationUIMediator);
  EXPECT_TRUE(Part<SwitchComponent>(UINameConstant::SettingNotificationUIMediator, "p_switch").IsOn());
  Press(UINameConstant::SettingNotificationUIMediator, "p_switch");
  SettingModule& settings = ModuleRefer::SettingModule();
  EXPECT_TRUE(RunUntil([&] { return !settings.IsNotificationOn(SettingConstant::NOTIFICATION_SCOUT); }));
  // Scouting was switched off, and the other kinds of notification must keep their value.
  EXPECT_TRUE(settings.IsNotificationOn(SettingConstant::NOTIFICATION_BATTLE));

  player.Hurry("Player:SetNotificationConfig");
  // This save comes right before the press, so the press is the command that gets ignored. The
  // switch was off and must stay off, not show a change that never reached the server.
  settings.RequestSaveNotificationConfig(SettingConstant::NOTIFICATION_CITY, false, {});
  Press(UINameConstant::SettingNotificationUIMediator, "p_switch");
  EXPECT_FALSE(Part<SwitchComponent>(UINameConstant::SettingNotificationUIMediator, "p_switch").IsOn())
      << "a command that is ignored changes nothing";
  player.Calm();

  const auto isOn = [] {
    return Part<SwitchComponent>(UINameConstant::SettingNotificationUIMediator, "p_switch").IsOn();
  };
  // Read afresh, so that the test flips whatever value is there now.
  const bool wasOn = settings.IsNotificationOn(SettingConstant::NOTIFICATION_SCOUT);
  player.Hurry("Player:SetNotificationConfig");
  // Goes through the module and not through the window, which has to follow the change while it is
  // open.
  settings.RequestSaveNotificationConfig(SettingConstant::NOTIFICATION_SCOUT, !wasOn, {});
  player.Calm();
  EXPECT_TRUE(RunUntil([&] { return isOn() == !wasOn; })) << "it was switched before the window opened";

  player.Hurry("Player:SetNotificationConfig").Tap("p_switch[id_war]").Tap("p_switch[id_misc]").Calm();
  EXPECT_FALSE(settings.IsNotificationOn(SettingConstant::NOTIFICATION_OTHERS))
      << "the list shows it where it has shown the other one";
}

TEST_F(SettingsTest, AnotherLanguageTakesAConfirmationAndARestart) {
  OpenPage("p_btn_language", UINameConstant::SettingLanguageUIMediator);
  // The language of the chat differs from that of the game: it applies at once, without a question
  // and without a restart.
  player.Tap(Language("p_language_chat_grid", "ru").Object());
  Pass(0.5f);
  EXPECT_EQ(GameSettings::TranslatorLocale(), "ru");
  EXPECT_FALSE(IsOpen(UINameConstant::MessageBoxTwoMediator));

  ChooseGerman("p_btn_cancel_green");
  Pass(1);
  // After a refusal the mark must be back on English, though the player has tapped German.
  EXPECT_TRUE(Language("p_language_game_grid", "en").Selected());
  EXPECT_FALSE(Language("p_language_game_grid", "de").Selected());

  ChooseGerman("p_btn_confirm_red");
  ASSERT_TRUE(LeavesAndArrives());
  // Texts alone wouldn't prove the change. Numbers must follow too: German separates thousands
  // with a point, so 1234567 becomes 1.234.567.
  EXPECT_EQ(Utils::I18N("id_language"), "Sprache");
  EXPECT_EQ(Utils::FormatThousands(1234567), "1.234.567");
  EXPECT_EQ(Utils::BigNumberString(1800), "1.800");
  UIManager::Instance().Open(UINameConstant::SettingLanguageUIMediator);
  ASSERT_TRUE(RunUntilOpen(UINameConstant::SettingLanguageUIMediator));
  EXPECT_EQ(Part<engine::Text>(UINameConstant::SettingLanguageUIMediator, "title").GetText(),
            Utils::I18N("id_uppercase_settings"))
      << "also in a window that was open before the restart";
}

TEST_F(SettingsTest, ALanguageThatTheServerRefusesChangesNothing) {
  OpenPage("p_btn_language", UINameConstant::SettingLanguageUIMediator);
  server.Faults(R"([{"kind": "answer", "match": "Player:SetLanguage", "ok": 0, "code": 2}])");
  ChooseGerman("p_btn_confirm_red");
  ASSERT_TRUE(RunUntilOpen(UINameConstant::MessageBoxOneMediator));
  // A second in which a mistaken restart would show. The game has to be in the city still, with
  // its old language.
  Pass(1);
  EXPECT_TRUE(IsIn<CityState>());
  EXPECT_EQ(Localization::Instance().CurrentLanguage(), "en");
}

TEST_F(SettingsTest, ALanguageThatTheGameLacksKeepsNobodyOut) {
  // One code is well formed but has no texts in the game; the other looks like a path and mustn't
  // be followed as one. Both fall back to English.
  for (const char* language : {"fr", "../../x"}) {
    const int64_t uid = ModuleRefer::PlayerModule().Uid();
    // Written straight into the server's data, past the request that sets a language, so that the
    // game meets the value at its next login.
    server.Put("user_info",
               Json::Object({{"uid", uid}, {"language", language}}));  // once the server took any
    Utils::RestartGame();
    ASSERT_TRUE(LeavesAndArrives());
    EXPECT_EQ(Localization::Instance().CurrentLanguage(), "en");
  }
}

// Uses the plain game fixture, because the device's language must be set before the first start.
// The tag names Swiss German, and the game has to settle for the German that it has.
TEST_F(GameTest, ANewPlayerSpeaksAsTheDeviceDoes) {
  engine::SystemInfo::SetLanguageTag("de-CH");
  ASSERT_TRUE(StartAndArrive());
  EXPECT_EQ(Utils::I18N("id_language"), "Sprache");
  // The tag belongs to the process and not to the fixture, so it would carry over into the tests
  // that follow.
  engine::SystemInfo::SetLanguageTag("");
}

}  // namespace
