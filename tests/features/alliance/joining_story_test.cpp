// The ways into an alliance, as a player without one goes them.
#include "engine/input/input.h"
#include "framework/core/server_time.h"
#include "game/base/module_refer.h"
#include "game/driver/reach.h"
#include "game/driver/screen_reading.h"
#include "game/features/alliance/alliance_module.h"
#include "game/features/player/player_module.h"
#include "support/story.h"

using namespace std::chrono_literals;

// Takes a player without an alliance into one by search, application, invitation, founding and a
// recommended offer, and out again by leaving or being kicked. Other people act through player.As,
// while server.Faults and player.Put prepare refusals and rows. Several ways end in
// SeesOneAllianceWindow, which checks the alliance's name and that exactly one dialog is open, so
// it must be called when no other dialog should be left.
class JoiningStory : public YoungStory {
 protected:
  Driver& OpenList() { return player.Tap("p_btn_alliance").Tap("AllianceGuideUIMediator/p_btn_join"); }
  // The second of waiting gives a duplicate window time to open, so that the count would show 2.
  Driver& SeesOneAllianceWindow(const char* name) {
    player.Wait(1s).Sees("AllianceUIMediator/p_text_alliance_name", name);
    EXPECT_EQ(UIManager::Instance().GetAllOpenedUIMediatorCount(UIMediatorType::Dialog), 1);
    return player;
  }
  // The invitation goes out in the name of the alliance's creator, who is looked up in the
  // server's rows. An id that matches no row sends nothing and reports nothing, so a mistake shows
  // up only in later steps.
  void InviteBy(int64_t allianceId) {
    const Json alliances = server.Rows("alliance");
    for (const Json& alliance : alliances.Items()) {
      if (alliance["alliance_id"].AsLong() == allianceId) {
        player.As(alliance["alliance_creator_id"].AsText(), "Alliance:SendAllianceInvite",
                  Json::Object({{"alliance_id", allianceId}, {"invite_uid", Uid()}}));
      }
    }
  }
};

TEST_F(JoiningStory, ThePlayerBrowsesSearchesAndJoins) {
  OpenList().SeesNo("[Wolfsrudel]").Drag("p_item_table", {0, -280}).Sees("[Wolfsrudel]");
  // The field is tapped again after typing because the Enter key is queued as plain input and
  // names no field itself.
  player.Type("p_comp_text_input_field", "road").Tap("p_comp_text_input_field");
  engine::InputQueue::KeyDown(engine::Key::Enter);
  player.SeesNo("[Wolfsrudel]").Tap("[Open Road]");
  player.Tap("p_btn_members").Tap("p_group_header[R4]").Sees("[Percival]").Back();
  player.Tap("p_btn_join");
  SeesOneAllianceWindow("[ORD] Open Road").Sees("p_text_members_value", "3/100");
  player.Tap("p_tab_3_nml").SeesNo("p_btn_setting").Tap("p_btn_leave").Tap("[id_uppercase_confirm]");
  player.SeesNo("AllianceUIMediator");
  // With this flag set, the alliance button leads straight to the list. OpenList relies on the
  // guide coming first, so it can't be used here.
  ModuleRefer::AllianceModule().isShowNoneAllinceRedPoint = true;
  player.Tap("p_btn_alliance").Sees("JoinAllianceUIMediator").SeesNo("AllianceGuideUIMediator");
}

TEST_F(JoiningStory, AnApplicationIsCancelledAndAnInvitationAccepted) {
  OpenList()
      .Tap("[Thornwood Coven]")
      .Tap("p_btn_apply")
      .Type("p_text_input_field", "Let me in")
      .Tap("p_btn_send");
  player.Sees("p_text_applying_tips").Back().Tap("p_btn_invites_and_applications");
  player.Tap("p_tab_2_nml").Tap("p_btn_cancel").Sees("[alliance_join_applications_none]");
  // Two invitations are needed: one is refused, and the other must still be there to be accepted.
  InviteBy(1);
  InviteBy(4);
  player.Tap("p_tab_1_nml").Tap("p_btn_refuse").Tap("p_btn_accept");
  SeesOneAllianceWindow("[IRC] Iron Crown");
}

TEST_F(JoiningStory, ARefusedApplicationAsksForNoMessage) {
  // The server answers the application with a refusal, code 1030. The window for a message to the
  // alliance must not open for an application that was never accepted.
  server.Faults(R"([{"kind": "answer", "match": "Alliance:ApplyAlliance", "ok": 0, "code": 1030}])");
  OpenList().Tap("[Thornwood Coven]").Tap("p_btn_apply").Sees("[exception_1030]");
  player.SeesNo("ApplicationMessageUIMediator").Tap("[id_uppercase_ok]").Sees("p_btn_apply");
}

TEST_F(JoiningStory, AnApprovalOpensTheAllianceAndAKickClosesIt) {
  OpenList().Tap("[Thornwood Coven]").Tap("p_btn_apply").Tap("p_btn_do_not_send");
  player.As("Morgana", "Alliance:DenyOrAcceptApplyByAlliance",
            Json::Object({{"alliance_id", 2}, {"apply_uid", Uid()}, {"type", "accept"}}));
  SeesOneAllianceWindow("[TWC] Thornwood Coven");
  // A second alliance window is opened so that the kick has more than the main one to close.
  player.Open("AllianceVaultRewardUIMediator");
  player.As("Morgana", "Alliance:KickUserFromAlliance",
            Json::Object({{"alliance_id", 2}, {"kick_uid", Uid()}}));
  player.SeesNo("AllianceUIMediator").SeesNo("AllianceVaultRewardUIMediator");
}

TEST_F(JoiningStory, ALetterToTheLeaderIsFinishedThoughTheAllianceOpensOrIsLost) {
  OpenList().Tap("[Thornwood Coven]").Tap("p_btn_apply").Tap("p_btn_do_not_send").Tap("p_btn_contact_leader");
  player.Type("MailComposeUIMediator/p_comp_text_input_field_content", "I would like to join");
  player.As("Morgana", "Alliance:DenyOrAcceptApplyByAlliance",
            Json::Object({{"alliance_id", 2}, {"apply_uid", Uid()}, {"type", "accept"}}));
  // The approval arrives while the letter is open. The two seconds give the alliance window its
  // chance to disturb the writing, and the letter must still be there to be sent.
  player.Wait(2s).Tap("MailComposeUIMediator/p_btn_send");
  SeesOneAllianceWindow("[TWC] Thornwood Coven");
  player.Tap("p_tab_2_nml").Tap("p_member_slot[Morgana]").Tap("p_btn_send_mail");
  player.Type("MailComposeUIMediator/p_comp_text_input_field_content", "Here I am");
  player.As("Morgana", "Alliance:KickUserFromAlliance",
            Json::Object({{"alliance_id", 2}, {"kick_uid", Uid()}}));
  player.SeesNo("AllianceMemberUIMediator").SeesNo("AllianceUIMediator");
  // The kick closes the windows that need a membership, but the letter and its text stay.
  player.Sees("MailComposeUIMediator/p_comp_text_input_field_content", "Here I am");
}

TEST_F(JoiningStory, WhoeverHasGoneOnIsNotTakenToHisAlliance) {
  InviteBy(1);
  // Hurry lets the player go on before the acceptance is answered, so the answer finds him at the
  // barracks. He gets the toast, but no alliance window over the training.
  OpenList().Tap("p_btn_invites_and_applications").Hurry("Alliance:DenyOrAccept").Tap("p_btn_accept");
  player.CloseWindows().TapBuilding("barracks").Tap("city_building_training").Calm();
  player.Sees("[toast_alliance_join_success]").SeesNo("AllianceUIMediator").Sees("p_btn_train");
}

TEST_F(JoiningStory, TheVaultIsMarkedOnceANewMemberMayTakeSomething) {
  // The vault expires only after a week, so it still has its points when the 25 hours below are
  // over.
  player.Put("alliance_vault", Json::Object({{"alliance_id", 3},
                                             {"point", 200'000},
                                             {"expire_time", ServerTime::Now() + 7 * 24 * 3600}}));
  OpenList().Tap("[Open Road]").Tap("p_btn_join");
  SeesOneAllianceWindow("[ORD] Open Road").Sees("p_btn_alliance_vault").SeesNo("p_notification_vault");
  // The mark is missing right after joining and present 25 hours later, which puts the change
  // within a new member's first day or just after it.
  player.Skip(25h).CloseWindows().Tap("p_btn_alliance").Sees("p_notification_vault");
}

TEST_F(JoiningStory, ATakenNameIsRefusedAndAFreeOneFounds) {
  engine::InputQueue::MouseMove({1, 1});
  OpenList().Tap("p_btn_create_alliance_free");
  // No field has been tapped yet, so the name arrives only if the window gives its name field the
  // focus by itself.
  engine::InputQueue::Type("round table");
  player.Sees("p_text_alliance_name_requirement_2", "Up to 20 letters, and not *").Sees("p_cross");
  player.Tap("p_alliance_motto_input_field");
  engine::InputQueue::Type("We stand");
  // Enter in the middle of the motto must neither end the input nor leave a line break: the
  // expected text has a space there.
  engine::InputQueue::KeyDown(engine::Key::Enter);
  engine::InputQueue::Type("together.");
  player.Sees("p_alliance_motto_input_field", "We stand together.");
  player.Type("p_input", "Oak Hall")
      .Sees("p_tick")
      .Tap("CreateAllianceUIMediator/p_btn_create_alliance_free");
  SeesOneAllianceWindow("[OAK] Oak Hall");
}

TEST_F(JoiningStory, AnOfferComesAfterAMinuteAndLeadsToItsAlliance) {
  server.Control("neighbours", Json::Object({{"still", false}}));
  // The offer must be absent at first and present after 61 s, just past the full minute.
  player.SeesNo("AllianceRecommendUIMediator").Skip(61s).Sees("AllianceRecommendUIMediator");
  // The point is measured while the card is up, since the slogan can't be found once the card is
  // gone. The same point is tried again at the end, when nothing covers the scene any more.
  const engine::Vector2 slogan = ScreenReading::RectOnScreen(*engine::FindActive("p_text_slogan")).Center();
  EXPECT_FALSE(Reach::InScene(slogan)) << "a tap on the card opens the menu of what stands behind it";
  player.Tap("AllianceRecommendUIMediator/p_btn_join");
  player.Tap("ViewAllianceUIMediator/p_btn_join")
      .Sees("AllianceUIMediator")
      .SeesNo("AllianceRecommendUIMediator")
      .CloseWindows();
  EXPECT_EQ(Reach::InScene(slogan).problem, "");
}

TEST_F(JoiningStory, AnOfficerReplacesTheAbsentLeader) {
  OpenList().Tap("[Sleeping Giants]").Tap("p_btn_members").Tap("p_group_header[R5]");
  player.Sees("p_text_status_offline", "* ago").Back();
  player.Tap("p_btn_join").Tap("p_tab_3_nml").Tap("p_btn_leadership");
  // The button to disband appears and the one to take over vanishes, which shows that the player
  // leads now.
  player.Tap("p_btn_confirm").Sees("p_btn_disband").SeesNo("p_btn_leadership");
}
