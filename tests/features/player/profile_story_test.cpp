// The lord's own profile as the player uses it: name, motto, portrait, levels, VIP and achievements.
#include <cstdlib>

#include "data/config/achievement.h"
#include "data/config/lord.h"
#include "data/db/user_info.h"
#include "data/db/user_info_ext.h"
#include "data/db/user_job.h"
#include "engine/render/texture.h"
#include "framework/assets/custom_icon_loader.h"
#include "game/base/module_refer.h"
#include "game/features/player/achievements/achievement_item.h"
#include "game/features/player/player_module.h"
#include "game/features/player/profile/upload_custom_icon_helper.h"
#include "support/story.h"
#include "support/temporary_folder.h"

using namespace std::chrono_literals;

// Plays through the lord's profile in the real windows and compares what they show with the
// client's user record and the server's rows. OpenProfile and OpenPortraits lead to the pages,
// Lord() reads the current record, and PutIntoGallery decides which file the upload will find.
// Several tests put Hurry and Calm around their steps to act before an answer has come, which
// shows whether late answers disturb a player who has moved on.
class ProfileStory : public Story {
 protected:
  static const UserInfoDatabaseCell& Lord() { return *ModuleRefer::PlayerModule().UserInfo(); }
  Driver& OpenProfile() { return player.Tap("HudPlayerInfoMediator/p_btn_avatar"); }
  Driver& OpenPortraits() { return OpenProfile().Tap("_moreInfoButton").Tap("_changePortraitButton"); }

  /// What the device's gallery will give.
  void PutIntoGallery(const std::string& bytes) {
    // The game learns of the picture through this variable, so it has to be set before the select
    // button is tapped. The final 1 replaces a value left by an earlier call.
    setenv("GAME_PICTURE", _gallery.Write("picture", bytes).c_str(), 1);
  }

 private:
  TemporaryFolder _gallery;
};

TEST_F(ProfileStory, OnlyAFreeNameIsTaken) {
  OpenProfile().Tap("_changeNameButton");
  player.Type("_input", "Al").Sees("_message", "A name has 3 to 16 letters.").Sees("_cross");
  // The name has 15 characters, but for this script the limit is 8, so the counter reads 8/8.
  player.Type("_input", "Мерлин Амброзий").Sees("_message", "2 to 8 letters*").Sees("text_room", "8/8");
  player.Type("_input", "Merlin").SeesNo("_spin").Sees("_cross").Sees("_message", "3 to 16 letters*");
  player.Type("_input", "Art#hur").Sees("_tick").Tap("_useButton").Sees("_playerName", "Arthur");
  // The first change has used up the item: the amount reads 0, and the second name goes through
  // the button that buys.
  player.Tap("_changeNameButton").Sees("_ammount", "0").Type("_input", "Uther").Sees("_tick");
  player.Tap("_buyAndUseButton").Sees("_playerName", "Uther");
}

TEST_F(ProfileStory, AUseThatBecomesAPurchaseWaitsUntilItCanBeSeen) {
  Own("item_lord_rename", 1);
  // The single item goes to "Robn", whose answer is still outstanding when the window is opened
  // again for "Robin". That name gets its tick while the item still seems to be there. After Calm
  // the item is gone, so the button must turn into a purchase and wait, with the spinner showing.
  player.Hurry("Item:UseItem").Open("PlayerChangeNameUIMediator").Type("_input", "Robn").Wait(2s);
  player.Tap("_useButton").Back().Open("PlayerChangeNameUIMediator").Type("_input", "Robin").Wait(2s);
  player.Sees("_tick").Calm().Sees("_spin").Sees("_buyAndUseButton");
}

TEST_F(ProfileStory, AMottoHasRoomForTwentyFiveBytes) {
  OpenProfile().Tap("_changeMottoButton").Type("_input", "Stone by stone we rise übers Land");
  // "Stone by stone we rise " takes 23 bytes and ü takes 2 in UTF-8, so the 25 bytes end exactly
  // behind a whole letter.
  player.Tap("_confirmButton").Sees("_mottoText", "Stone by stone we rise ü");
  player.Tap("_changeMottoButton").Tap("_confirmButton").SeesNo("PlayerChangeMottoUIMediator");
  EXPECT_EQ(Lord().signature, "Stone by stone we rise ü") << "an untouched window changes nothing";
}

TEST_F(ProfileStory, AtAKeyboardANameIsTypedAnewAndEnterConfirmsOnlyWhatIsFree) {
  const auto type = [this](const char* text) -> Driver& {
    engine::InputQueue::Type(text);
    engine::InputQueue::KeyDown(engine::Key::Enter);
    return player.Wait(1s);
  };
  engine::InputQueue::MouseMove({1, 1});
  OpenProfile().Tap("_changeMottoButton");
  type("Stone by stone").SeesNo("PlayerChangeMottoUIMediator").Tap("_changeMottoButton");
  // The new text replaces the old motto instead of being appended to it.
  type("We rise").Sees("_mottoText", "We rise").Tap("_changeNameButton");
  // Two letters are too few, so this Enter confirms nothing and the field stays in use: "her"
  // completes it to "Uther". The Enter after that comes before the name is known to be free, so
  // the window is still open when the tick appears.
  type("Ut");
  type("her").Sees("_input", "Uther").Sees("_tick");
}

TEST_F(ProfileStory, APortraitIsBoughtForDiamonds) {
  OpenPortraits().Tap("p_btn_portrait#3").Tap("_buyAndUseButton").Tap("DiamondConsumeUIMediator/[200]");
  EXPECT_EQ(Lord().portrait, ConfigRefer::LordProfileConfig().Rows()[2]->Id);
  player.Tap("PlayerChangePortraitUIMediator/p_comp_btn_back_full_screen")
      .Sees("PlayerProfileMoreInfoUIMediator/[80*%]");
}

TEST_F(ProfileStory, AChosenPortraitStaysChosenOnTheWayToTheShopAndBack) {
  // 10 diamonds don't cover the price of 200, so the purchase leads to the shop. With 400 the same
  // button succeeds, still for the third portrait, which is row 2 counted from zero.
  player.Put("user_info_ext", Json::Object({{"uid", Uid()}, {"diamond", 10}}));
  OpenPortraits().Tap("p_btn_portrait#3").Tap("_buyAndUseButton").Tap("DiamondConsumeUIMediator/[200]");
  player.Sees("IAPStoreUIMediator").Back().Sees("DiamondConsumeUIMediator");
  player.Put("user_info_ext", Json::Object({{"uid", Uid()}, {"diamond", 400}}));
  player.Tap("DiamondConsumeUIMediator/[200]").SeesNo("DiamondConsumeUIMediator").Wait(1s);
  EXPECT_EQ(Lord().portrait, ConfigRefer::LordProfileConfig().Rows()[2]->Id);
  const auto buy = UIManager::Instance().FindGameObject("PlayerChangePortraitUIMediator", "_buyAndUseButton");
  EXPECT_FALSE(buy->Get<engine::Button>()->IsEnabled()) << "he has what is chosen";
}

TEST_F(ProfileStory, ALateAnswerShowsThePortraitWhereThePlayerIsByThen) {
  Own("item_lord_portrait_change", 1);
  OpenPortraits().Tap("p_btn_portrait#3").Hurry().Tap("_useButton").Back().Calm();
  const auto preview = UIManager::Instance().FindGameObject("PlayerProfileMoreInfoUIMediator", "_2DPreview");
  // The page was left before the answer came, so the page beneath has to take up the new portrait
  // itself. There may be no sprite yet, hence the check before its name is read.
  player.Until("the new portrait is shown", [&] {
    const auto& sprite = preview->Get<engine::Image>()->GetSprite();
    return sprite && sprite->Name() == ConfigRefer::LordProfileConfig().Rows()[2]->Portrait;
  });
}

TEST_F(ProfileStory, APictureIsUploadedReviewedShownAndReset) {
  const auto png = engine::Texture(300, 200).EncodePng();
  PutIntoGallery({png.begin(), png.end()});
  OpenPortraits().Tap("_uploadButton").Tap("_buttonSelectImage").Tap("_confirmBtn");
  player.Tap("MessageBoxOneMediator/[id_uppercase_confirm]").Sees("_textCoolDownTime", "Under review*");
  Own("item_lord_portrait_change", 1);
  // Using another portrait during the review raises a question first. Cancelling keeps the
  // uploaded picture in the running, so it can still be approved a minute later.
  player.Tap("p_btn_portrait#3").Tap("_useButton").Tap("MessageBoxTwoMediator/[id_uppercase_cancel]");
  player.Skip(1min).Sees("_textCoolDownTime", "Approved*");
  player.Until("the HUD has fetched the picture", [] { return CustomIconCache::IsIconCached(Lord().icon); });
  player.Tap("_useDefaultButton").Tap("MessageBoxTwoMediator/[id_uppercase_use]").SeesNo("_useDefaultButton");
  EXPECT_EQ(Lord().icon, "");
}

TEST(UploadedPicture, HasAFormatThatAllDevicesShow) {
  // A binary PPM: the header gives 128 by 128 pixels with a maximum of 255, followed by 3 bytes
  // for each pixel. If the helper refused it, value_or would give an empty string and the check
  // would fail.
  const std::string portable = "P6 128 128 255\n" + std::string(3 * 128 * 128, 'x');
  const std::string sent = UploadCustomIconHelper::EnsureTextureSize(portable).value_or("");
  EXPECT_TRUE(sent.starts_with("\xff\xd8\xff"));  // JPEG
}

TEST_F(ProfileStory, AFileThatIsNoPictureIsNotSent) {
  PutIntoGallery("no picture");
  player.ExpectError("portrait");
  OpenPortraits().Tap("_uploadButton").Tap("_buttonSelectImage").Sees("[toast_avatar_upload_fail]");
  player.SeesNo("UploadCustomIconConfirmUIMediator");
}

TEST_F(ProfileStory, WhoseFileDialogLiesBehindTheGameReadsThatItIsOpen) {
  const TemporaryFolder programs;
  const std::string script = "#!/bin/sh\nwhile [ -e \"${0%/*}/open\" ]; do sleep 0.1; done\n";
  std::filesystem::permissions(programs.Write("zenity", script), std::filesystem::perms::owner_all);
  programs.Write("open", "");
  setenv("PATH", (programs.path + ":" + std::getenv("PATH")).c_str(), 1);
  OpenPortraits().Tap("_uploadButton").Tap("_buttonSelectImage").SeesNo("[toast_avatar_dialog_open]");
  player.Tap("_buttonSelectImage").Sees("[toast_avatar_dialog_open]");
  // Ends the script at its next look, within about 0.1 seconds; it has printed no file name.
  std::filesystem::remove(programs.path + "/open");
}

TEST_F(ProfileStory, TwoNewLevelsAreCelebratedTogether) {
  player.Put("user_info", Json::Object({{"uid", Lord().uid}, {"level", 22}}));
  // Two levels at once give one window with both talent points. The level is then recorded as
  // notified, so the celebration doesn't come again.
  player.Sees("_levelValue", "22").Sees("_talentPointValue", "2").Tap("_confirmButton");
  player.Sees("HudItemCollectionMediator").Wait(2s).SeesNo("PlayerLevelupUIMediator");
  EXPECT_EQ(server.Rows("user_status", {Lord().uid}).Items()[0]["last_notify_level"].AsInt(), 22);
}

TEST_F(ProfileStory, TheNextLevelBringsOnlyItsOwnPointsEvenBeforeTheServerHasAnswered) {
  player.Hurry().Put("user_info", Json::Object({{"uid", Lord().uid}, {"level", 21}}));
  player.Sees("_levelValue", "21").Tap("_confirmButton");
  // Level 21 has been confirmed, but the server may not have answered yet. Counting from the last
  // level it acknowledged would give 2 points here instead of 1.
  player.Put("user_info", Json::Object({{"uid", Lord().uid}, {"level", 22}}));
  player.Sees("_levelValue", "22").Sees("_talentPointValue", "1").Calm();
}

TEST_F(ProfileStory, VipOpensTheSecondGroupOfEquipment) {
  OpenProfile().Tap("equipCover_2").Tap("MessageBoxOneMediator/[id_uppercase_activate]");
  // Points raise the level, but VIP 3 stays inactive until time is added with the one-day item.
  // Only then does the cover give way to the second group.
  player.Tap("_pointsButton")
      .Tap("_useButton[500 VIP points]")
      .Tap("InventoryUseMediator/[id_uppercase_use]");
  player.Sees("_inactiveLevel", "VIP 3").Tap("_activateButton").Tap("_useButton[VIP for 1 day]");
  player.Tap("InventoryUseMediator/[id_uppercase_use]").Sees("_activeLevel", "VIP 3");
  player.Tap("VipUIMediator/p_comp_btn_back_full_screen")
      .Tap("equipCover_2")
      .Sees("[toast_quick_equip_success]");
  EXPECT_EQ(Lord().current_equipment_group, 2);
}

TEST_F(ProfileStory, AFinishedAchievementMovesToTheEnd) {
  const int32_t builder = ConfigRefer::AchievementGroupConfig().s2i("achievement_builder");
  player.Put("user_achievement", Json::Object({{"uid", Lord().uid}, {"i_group_id", builder}, {"rank", 3}}));
  // The first claim brings up the next goal, 300. The second reaches the maximum, and the entry
  // must then be the table's last child.
  OpenProfile().Tap("_achievementButton").Tap("_claimButton[Master builder]").Sees("[Finish 300 *]");
  player.Tap("_claimButton[Master builder]").Wait(2s).Sees("_progressText[Master builder]", "id_maxed");
  auto& list = Part<TableView>("AchievementUIMediator", "_table");
  EXPECT_EQ(list.GetChild<AchievementItemData>(list.numChild() - 1)->DBConfig->i_group_id, builder);

  player.Tap("_upgradeButton").Sees("_levelText", "Achievement level 2").Sees("HudItemCollectionMediator");
  player.Tap("_storeButton").Sees("[Needs achievement level 10]");
  player.Put("user_info_ext", Json::Object({{"uid", Lord().uid}, {"achievement_level", 10}}));
  player.SeesNo("[Needs achievement level 10]");
}

TEST_F(ProfileStory, WhoHasGoneOnIsNotLedAwayByALateAnswer) {
  for (const char* door : {"_moreInfoButton", "p_btn_talent"}) {
    OpenProfile();
    // The second tap comes before the first door's answer. That answer must not open its window
    // over the achievements.
    player.Hurry().Tap(door).Tap("_achievementButton").Calm().Wait(1s);
    player.Sees("AchievementUIMediator").SeesNo("PlayerProfileMoreInfoUIMediator");
    player.SeesNo("LordTalentMediator").CloseWindows();
  }
}

TEST_F(ProfileStory, AdviceLeadsToItsGuide) {
  player.Open("PowerUpUIMediator").Sees("_tips", "Your city scores *").Tap("_gotoBtn[Troops]");
  player.SeesNo("PowerUpUIMediator").Sees("city_building_training");
}
