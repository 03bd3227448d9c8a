// AllianceManagementPage: what a member may do with the alliance, by his title.
#pragma once

#include "game/features/alliance/pages/alliance_page.h"
#include "game/ui/kit.h"
#include "game/ui/red_point_badges.h"

// Declares one click handler for each of eight actions but keeps references to just five buttons:
// invite, setting, leadership, leave and disband. Donation, log and benefit statistics have
// handlers only, so a change to the look of those buttons needs a new reference here. The two
// badges differ in type.
class AllianceManagementPage : public BaseAllianceUIMediatorPage {
 public:
  using Self = AllianceManagementPage;
  static void Describe(WindowDescription<Self>& part);

  void OnOpen() override;
  void UpdateUI() override;

 private:
  void OnButtonInviteClicked();
  void OnButtonSettingClicked();
  void OnButtonDonationClick();
  void OnAlliancelogBtnClicked();
  void OnAllianceBenefitStatsClick();
  void OnLeaderShipClick();
  void OnButtonLeaveClicked();
  void OnButtonDisbandClicked();

  Ref<engine::Button> _buttonInvite;
  Ref<engine::Button> _buttonSetting;
  Ref<engine::Button> _buttonLeadership;
  Ref<engine::Button> _buttonLeave;
  Ref<engine::Button> _buttonDisband;
  Ref<HudPriorityPoint> _donationRedPoint;
  Ref<HudRedPoint> _leaderShipRedPoint;
};
