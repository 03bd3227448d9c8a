// Binding, switching and leaving an account, a ban, and the way to help.
#include <gmock/gmock.h>

#include "game/base/module_refer.h"
#include "game/driver/reach.h"
#include "game/features/player/player_module.h"
#include "game/features/player/support/customer_support_module.h"
#include "game/ui/restart_dialogs.h"
#include "net/errors/service_logic_exception_handler.h"
#include "sdk/account_manager.h"
#include "sdk/device/outside_kits.h"
#include "sdk/pl_utils.h"
#include "support/story.h"

// Drives the account pages as a player would and tells cities apart by comparing Uid() before and
// after. OpenAccount walks from the HUD to the account page, Agree confirms the message box, and
// AwaitRestart waits until a city is reached and connected again. The tests call AwaitRestart
// after a change of account and before reading Uid(), which must belong to the new session. The
// server's behaviour is steered through server.Faults and server.Control, and its answers are
// examined through server.Ask.
class AccountStory : public Story {
 protected:
  Driver& OpenAccount() {
    return player.Tap("HudPlayerInfoMediator/p_btn_avatar").Tap("p_btn_settings").Tap("p_btn_account");
  }
  Driver& Agree() { return player.Tap("MessageBoxTwoMediator/[id_uppercase_confirm]"); }
  // Returns void because ASSERT_TRUE needs that. A failure leaves this helper alone: the
  // connection isn't awaited, and the calling test goes on with its next line.
  void AwaitRestart() {
    ASSERT_TRUE(LeavesAndArrives());
    player.Until("the game is connected", &IsConnected).CloseWindows();
  }
};

TEST_F(AccountStory, ABoundCityIsLeftForANewOneAndFoundAgain) {
  const int64_t first = Uid();
  OpenAccount().Tap("p_btn_account_management").Tap("_bindButton[VK]").Sees("_unbindButton[VK]");
  const std::string id = PLAccount::GetInstance().getCurrentUser()->VKSocialData->id;
  // What follows the first colon serves as the device, so "vk:abc" would log in as "abc". Without
  // a colon, find gives npos, and npos + 1 wraps to 0, which sends the id whole. Unless the login
  // names the same socialId, the guesses below prove nothing.
  const Json stranger = Json::Object({{"network", "vk"}, {"device", id.substr(id.find(':') + 1)}});
  const Json login = Json::Parse(server.Ask("/publisher/social/login", stranger.Write()));
  ASSERT_EQ(login["socialId"].AsText(), id);
  // Neither an invented token nor the one that the login has just handed out may pass; both must
  // be answered with a positive code.
  for (const Json& token : {Json("guessed"), login["socialToken"]}) {
    const Json guess = Json::Object({{"bindType", static_cast<int>(PLAccountType::VK)},
                                     {"bindInfo", Json::Object({{"id", id}})},
                                     {"accessToken", token}});
    const Json answer =
        Json::Parse(server.Ask("/publisher/passport/api/?action=social_login", guess.Write()));
    EXPECT_GT(answer["code"].AsInt(), 0) << "whoever knows the id isn't the one";
  }
  player.Close("AccountManagementUIMediator");
  player.Tap("AccountMainPageUIMediator/_switchButton").Sees("AccountSwitchUIMediator");
  EXPECT_FALSE(Reach::ForTap(*engine::FindActive("_newGameButton"))) << "it lies behind the window";
  // The city already belongs to this login, so the switch is refused with a message. The window
  // has to be closed before _newGameButton can be tapped.
  player.Tap("AccountSwitchUIMediator/_switchButton[*VK]");
  player.Sees("[account_switch_fail_current_account]").Close("AccountSwitchUIMediator").Tap("_newGameButton");
  Agree();
  AwaitRestart();
  EXPECT_NE(Uid(), first);

  OpenAccount().Tap("_switchButton").Tap("AccountSwitchUIMediator/_switchButton[*VK]");
  player.Tap("AccountSwitchConfirmUIMediator/[id_uppercase_confirm]");
  AwaitRestart();
  EXPECT_EQ(Uid(), first);

  OpenAccount().Tap("p_btn_account_management").Tap("_unbindButton[VK]");
  Agree().Sees("_bindButton[VK]");
  EXPECT_FALSE(AccountManager::Instance().AnyAccountBinded());
  player.Close("AccountManagementUIMediator").Tap("AccountMainPageUIMediator/_switchButton");
  player.Tap("AccountSwitchUIMediator/_switchButton[*VK]");
  player.Tap("AccountSwitchConfirmUIMediator/[id_uppercase_confirm]")
      .Sees("[No city is bound to this login.]");
}

TEST_F(AccountStory, ABannedPlayerCanBeginAnew) {
  const int64_t banned = Uid();
  server.Faults(
      R"([{"kind": "answer", "match": "Call:Init", "ok": 5, "reason": 5, "end_time": -1, "msg": "Lord5001"}])");
  Utils::RestartGame();
  player.Sees("p_text_hint");
  server.Faults("[]");
  // A second refusal goes straight to the handler while the first dialog is still up. The count
  // stays at 1 only if no further dialog is opened.
  ServiceLogicExceptionHandler::Instance().HandleException({.ok = 5, .reason = 5});
  EXPECT_EQ(player.Count("AbnormalLoginMediator"), 1) << "however many requests are refused";
  player.Sees("p_text_hint", "The account Lord5001 is permanently banned*").Tap("contactButton");
  player.Tap("p_btn_switch").Close("AccountSwitchUIMediator");
  const auto beginAnew = [this] {
    player.Tap("p_btn_new_game").Tap("MessageBoxTwoTopmostMediator/[id_uppercase_yes]");
  };
  // The first try fails on its way to the passport and must lead back to the ban's text, so that
  // the second can start from there.
  server.Faults(R"([{"kind": "cut", "match": "/publisher/passport"}])");
  beginAnew();
  player.Sees("[PLSDK_10000]").Sees("p_text_hint");
  server.Faults("[]");
  beginAnew();
  AwaitRestart();
  EXPECT_NE(Uid(), banned);
}

TEST_F(AccountStory, TheSignInTheCityShowsAMessageOfSupportWhichIsKept) {
  const std::string account = std::to_string(ModuleRefer::PlayerModule().Kvid());
  server.Control("support", Json::Object({{"user", account}, {"message", "We are sorry."}}));
  CustomerSupportKit::Current()->SetUnreadMessageFetchUid(account);
  const CustomerSupportModule& support = ModuleRefer::CustomerSupportModule();
  player.Until("support is heard", [&] { return support.HaveMsg(); });
  player.Tap("city_helper/sign").Tap("_contactButton");
  EXPECT_FALSE(support.HaveMsg());
  player.GoTo("KingdomScene").GoTo("CityScene");
  EXPECT_FALSE(support.HaveMsg());

  // The pages that the kit opens.
  const std::string conversation = "/publisher/support/conversation?user=" + account;
  const Json device = Json::Object({{"device", PLUtils::getDeviceUuid()}});
  const Json visit = Json::Parse(server.Ask("/publisher/support/visit", device.Write()));
  const std::string own = conversation + "&key=" + visit["key"].AsText();
  server.Ask(own + "&text=Never%20%3Cmind%3E%FF", "");
  // The page escapes the angle brackets, while the stored letter keeps them as typed. It is letter
  // 1, since the message of support came first.
  EXPECT_THAT(server.Ask(own, ""),
              testing::AllOf(testing::HasSubstr("We are sorry."), testing::HasSubstr("Never &lt;mind&gt;")));
  EXPECT_EQ(server.Control("support")["letters"][1]["text"].AsText(), "Never <mind>\uFFFD")
      << "broken bytes can't be stored";
  EXPECT_THAT(server.Ask(conversation, ""), testing::Not(testing::HasSubstr("sorry"))) << "others' letters";
  EXPECT_THAT(server.Ask("/publisher/support/faqs?language=en", ""),
              testing::HasSubstr("Tap a building to see what it can do."));

  Utils::RestartGame();
  AwaitRestart();
  EXPECT_FALSE(ModuleRefer::CustomerSupportModule().HaveMsg());
}
