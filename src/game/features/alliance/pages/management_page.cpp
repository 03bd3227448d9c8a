// The third page of the alliance window, with leaving and disbanding.
#include "game/features/alliance/pages/management_page.h"

#include "game/features/alliance/alliance_kit.h"
#include "game/features/alliance_economy/parameters.h"
#include "game/features/alliance_economy/tech/alliance_tech_module.h"
#include "game/features/alliance_territory/hospital/alliance_hospital_module.h"
#include "game/ui/hud_red_point_id.h"
#include "game/ui/message_boxes.h"

namespace {

// Offers the tools for running an alliance and the ways out of it, showing each tile according to
// the player's title. UpdateUI sets that visibility on opening and on redraws, and the handlers
// for leaving and disbanding test their conditions again when tapped. Leaving is first checked
// against troops in the hospital and then confirmed in a message box; disbanding is confirmed as
// well. Replacing an absent leader goes through a window that shows the price and runs the
// callback given here.
void PointToAllianceHospital() {
  Open<MessageBoxOneMediator>(
      {.Title = Utils::I18N("id_uppercase_warning"),
       .Content = Utils::I18N("alliance_hospital_quit_alliance_warning"),
       .ButtonText = Utils::I18N("alliance_hospital_go_to"),
       .ConfirmCallback = [] { ModuleRefer::AllianceHospitalModule().GotoHospital(); }});
}

// Does not leave by itself: the given callback is moved into the box and runs if the player
// confirms.
void AskBeforeLeaving(Delegate<void()> leave) {
  // Turns seconds into whole hours for the text. Integer division drops the rest, so 86400 becomes
  // 24 and 5400 becomes 1.
  const int32_t hours = AllianceConstant(GameConfigNameConstant::ALLIANCE_IAP_PACKAGE_ENABLE) / 3600;
  Open<MessageBoxTwoMediator>(
      {.title = Utils::I18N("id_uppercase_leave_alliance"),
       .content =
           Format("{0}\n{1}\n{2}", Utils::I18N("alliance_leave_tip_2"), Utils::I18N("alliance_leave_tip_3"),
                  Utils::I18N("toast_alliance_pack_leave_alliance_tip", "0", hours)),
       .confirmText = Utils::I18N("id_uppercase_confirm"),
       .cancelText = Utils::I18N("id_uppercase_cancel"),
       .confirmCallback = std::move(leave),
       .buttonState = MessageBoxButtonState::cancelGreen,
       .contentTextAnchor = engine::TextAnchor::MiddleLeft});
}

}  // namespace

REGISTER_PART(AllianceManagementPage);

void AllianceManagementPage::Describe(WindowDescription<Self>& part) {
  Pane grid = part.Column().Grid(4);
  // Binding, picture, caption and handler are put together in one place so that the tiles look
  // alike. The tile is returned for those that still need a name or a badge.
  const auto tile = [&grid](Binding button, const char* caption, const char* sprite,
                            void (Self::*onClick)()) {
    Pane made = grid.Card(std::move(button)).Size(0, 190).Centered().OnClick(onClick);
    made.Image(sprite).Size(108, 108);
    made.Heading(caption);
    return made;
  };
  tile(BIND(_buttonInvite, "p_btn_invite"), "id_invites", "sp_icon_friends", &Self::OnButtonInviteClicked);
  tile(BIND(_buttonSetting, "p_btn_setting"), "id_settings", "sp_icon_settings",
       &Self::OnButtonSettingClicked);
  AddCountBadge(
      tile({}, "id_donation_rankings", "sp_icon_rank", &Self::OnButtonDonationClick).Name("p_btn_donation"),
      BIND(_donationRedPoint, "p_notification_donation"));
  tile({}, "id_log", "sp_icon_alliance_log", &Self::OnAlliancelogBtnClicked).Name("p_btn_log");
  tile({}, "id_benefit_stats", "sp_icon_alliance_benefits", &Self::OnAllianceBenefitStatsClick)
      .Name("p_btn_benefit_stats");
  AddCountBadge(tile(BIND(_buttonLeadership, "p_btn_leadership"), "id_replace_leader",
                     "sp_icon_alliance_leader_transfer", &Self::OnLeaderShipClick),
                BIND(_leaderShipRedPoint, "p_notification_leadership"));
  tile(BIND(_buttonLeave, "p_btn_leave"), "id_leave", "sp_icon_alliance_leave", &Self::OnButtonLeaveClicked);
  tile(BIND(_buttonDisband, "p_btn_disband"), "id_disband", "sp_icon_alliance_disband",
       &Self::OnButtonDisbandClicked);
}

void AllianceManagementPage::OnOpen() {
  RedrawWith(DBRefer::AllianceDatabase(), DBRefer::AllianceInviteApplyDatabase(),
             DBRefer::AllianceRosterDatabase());
  UpdateUI();
  // Fed once per opening and not in UpdateUI, so redraws leave this badge as it is.
  _donationRedPoint->FeedData(HudPriorityPointId::ID_ALLIANCE_DONATION_REWARD, 0,
                              ModuleRefer::AllianceTechModule().AmountOfDonationReward(), true);
}

void AllianceManagementPage::UpdateUI() {
  const int32_t title = OwnAllianceTitle();
  // Candidates count as outsiders here. The tiles then keep the visibility they had, as nothing
  // below is reached.
  if (!OwnAlliance() || title == AllianceTitle::CANDIDATE) {
    return;
  }
  const bool isOfficer = AllianceTitle::IsR4orAbove(title);
  const bool isLeaderAbsent = ModuleRefer::AllianceModule().IsLeaderAbsent();
  // The lord can disband but not leave, and lower titles can leave but not disband. The comparison
  // below relies on LORD being above the other titles in number, so for any title up to LORD
  // exactly one of the two tiles shows.
  SetVisible(_buttonDisband, title == AllianceTitle::LORD);
  SetVisible(_buttonLeave, title < AllianceTitle::LORD);
  SetVisible(_buttonInvite, isOfficer);
  SetVisible(_buttonSetting, isOfficer);
  // Both conditions count: an officer sees the tile while the leader is absent, and it goes away
  // on the next redraw after he returns. Other members do not see it at all.
  SetVisible(_buttonLeadership, isOfficer && isLeaderAbsent);
  _leaderShipRedPoint->FeedData(HudRedPointId::ID_ALLIANCE_LEADERSHIP, isLeaderAbsent, true);
}

void AllianceManagementPage::OnButtonLeaveClicked() {
  // Tested again although the tile is hidden from the lord, because the title may have changed
  // since the last redraw.
  if (const int32_t title = OwnAllianceTitle();
      title == AllianceTitle::CANDIDATE || title == AllianceTitle::LORD) {
    return;
  }
  // Troops that are injured or still healing stop the player here. He is pointed to the hospital
  // in place of the question, and has to tap leave again afterwards.
  if (const auto& hospital = ModuleRefer::AllianceHospitalModule();
      hospital.HasHealingTroops() || hospital.HasInjuredTroops()) {
    PointToAllianceHospital();
    return;
  }
  // The box can outlast this page, so the callback holds the page weakly instead of relying on a
  // bare pointer.
  AskBeforeLeaving(Weakly(this, [this] {  // what he taps meanwhile would be refused to somebody who has left
    ModuleRefer::AllianceModule().SendLeaveAllianceRequest(_allianceId, Lockable::Screen());
  }));
}

void AllianceManagementPage::OnButtonDisbandClicked() {
  // An alliance with anyone besides the player in it cannot be disbanded: with a member count of 2
  // the toast appears, with 1 the question follows. A missing alliance gets the same toast.
  if (const auto alliance = OwnAlliance(); !alliance || alliance->member_count > 1) {
    Toast("toast_alliance_disband_issue");
    return;
  }
  Ask("id_uppercase_disband_alliance", "alliance_disband_confirm")
      .Buttons("id_uppercase_yes", "id_uppercase_no")
      .Risky()
      .OnYes(this, [this] {
        // Reached after a yes in the box. Like leaving, it locks the whole screen and not just the
        // button while the request runs.
        ModuleRefer::AllianceModule().SendDisbandAllianceRequest(_allianceId, Lockable::Screen());
      });
}

// The price comes from the game constants and is handed to the window, which shows it and disables
// its button while diamonds are lacking.
void AllianceManagementPage::OnLeaderShipClick() {
  Open<AllianceLeaderShipUIMediator>(
      {.title = Utils::I18N("id_uppercase_replace_leader"),
       .content = Utils::I18N("alliance_leader_replace_description"),
       .need_diamond = AllianceConstant(GameConfigNameConstant::CHANGE_OFFLINE_LEADER_DIAMOND_COST),
       .confirm_callback = [] {
         // This answer decides whether the window closes. Any result other than Sent gives false
         // and leaves it open.
         return ModuleRefer::AllianceModule().SendLeaderShipMsg().Result() == ServiceResult::Sent;
       }});
}

void AllianceManagementPage::OnButtonInviteClicked() {
  Open<AllianceInviteUIMediator>();
}

void AllianceManagementPage::OnButtonSettingClicked() {
  Open<AllianceSettingMediator>();
}

void AllianceManagementPage::OnButtonDonationClick() {
  Open<AllianceDonationRankUIMediator>();
}

void AllianceManagementPage::OnAlliancelogBtnClicked() {
  Open<AllianceLogUIMediator>();
}

void AllianceManagementPage::OnAllianceBenefitStatsClick() {
  Open<AllianceBenefitStatsUIMediator>();
}
