// What an alliance does in turns: a ceremony from its start to the next one, and the vault's week.
#include "features/kingdom/map_story.h"

namespace {

// Covers what an alliance repeats in turns: the ceremony with its points and chests, and the
// vault, which is emptied every week. Earn puts points on the server directly, so that chests open
// without the deeds that would earn them. The tests then follow the windows through skipped time,
// through changed rows and through requests that are still under way.
class CeremonyStory : public MapStory {
 protected:
  void Earn(int64_t own, int64_t together) {
    const int64_t uid = ModuleRefer::PlayerModule().Uid();
    server.Put("user_info", Json::Object({{"uid", uid}, {"alliance_ceremony_point", own}}));
    server.Put("alliance_ext", Json::Object({{"alliance_id", ModuleRefer::PlayerModule().AllianceID()},
                                             {"alliance_ceremony_point", together}}));
  }
};

}  // namespace

TEST_F(CeremonyStory, PointsOpenChestsUntilTheNextCeremonyCanBegin) {
  player.Open("AllianceUIMediator").Tap("p_btn_alliance_ceremony").Sees("AllianceCeremonyUIMediator");
  player.Tap("p_btn_start").Sees("p_value_count_down").SeesNo("p_btn_start");
  // The player's points and the alliance's are kept in different rows and shown apart. They are
  // given unequal values, so that a mix-up would be noticed.
  Earn(45, 320);
  player.Sees("p_value_alliance", "320")
      .CloseWindows()
      .Open("AllianceUIMediator")
      .Sees("p_notification_ceremony", "1");
  player.Tap("p_btn_alliance_ceremony").Sees("p_value_personal", "45/300").Sees("p_value_alliance", "320");
  player.Sees("PlayerPointsRankCell/p_text_player_points", "45 points");

  // The second chest isn't reached yet and shows only a hint, while the first can be claimed.
  player.Tap("p_btn_slot#2").Sees("p_text_hint").Tap("WoundedCompensationRewardUIMediator/p_comp_btn_close");
  player.Tap("p_btn_slot#1").Tap("p_btn_claim").SeesNo("WoundedCompensationRewardUIMediator");
  player.Sees("p_daily_activity_chest_open");

  // After 48 hours the ceremony is over, but its result stays visible until the next may begin. A
  // day later the player's points are back at 0 and the start button is there again.
  player.Skip(48h).Sees("p_text_count_down", "Next ceremony in").Sees("p_value_alliance", "320");
  player.Skip(24h).Sees("p_value_personal", "0/300").Tap("p_btn_start").Sees("p_value_count_down");
}

// Each window is opened again before its request has been answered. It may still show the button
// then, but has to close with the answer, so that no chest is opened or given away twice.
TEST_F(CeremonyStory, AChestOfTheVaultIsNotOfferedAgainWhileItIsBeingOpened) {
  player.Open("AllianceUIMediator").Tap("p_btn_alliance_vault").Tap("p_btn_chest_reward");
  player.Hurry("AllianceVault:ClaimReward").Tap("p_btn_reward").Back().Tap("p_btn_chest_reward");
  player.Sees("p_btn_reward").Calm().SeesNo("AllianceVaultRewardUIMediator").Wait(3s);
  // Both visits to the member list take the same way, so they share it here.
  const auto grant = [this]() -> Driver& {
    return player.Tap("p_btn_chest_package#1").Tap("AllianceVaultRewardUIMediator/p_btn_grant");
  };
  grant().Tap("p_member_slot").Hurry("AllianceVault:SendPackage").Tap("p_btn_grant").Back();
  grant().Sees("p_member_slot").Calm().SeesNo("AllianceVaultGrantSelectUIMediator");
}

// The new week has to reach the open window by itself: the points fall to 0 and the countdown
// starts again below seven days.
TEST_F(CeremonyStory, TheVaultIsEmptiedWhileItIsShown) {
  player.Open("AllianceUIMediator").Tap("p_btn_alliance_vault").Sees("p_text_current_points", "200,000");
  player.Skip(7 * 24h).Wait(2s).Sees("p_text_current_points", "0").Sees("p_text_refresh_time", "*6d *");
}

TEST_F(CeremonyStory, OpenWindowsFollowWhatTheAllianceGains) {
  const int64_t alliance = ModuleRefer::PlayerModule().AllianceID();
  player.Open("AllianceVaultUIMediator").Sees("p_text_value", "60,000");
  player.Put("alliance", Json::Object({{"alliance_id", alliance}, {"level", 4}}));
  player.Sees("p_text_value", "60,000");  // what the alliance has reached stays open
  player.Open("AllianceHospitalUIMediator");
  // Only the player's honour changes here, and the hospital that is already open has to show the
  // new amount.
  player.Put("user_info_ext", Json::Object({{"uid", Uid()}, {"honor", 123}})).Sees("p_value_honor", "123");
}
