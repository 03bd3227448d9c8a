// The second page of the alliance window.
#include "game/features/alliance/members/member_page.h"

#include "game/features/alliance/alliance_kit.h"

// Shows the alliance's members in one group per listed title. Changed rows and answered member
// queries only mark the page dirty, and the base class redraws it in a later frame, whereas OnOpen
// draws at once. Online status takes its own way: Tick refreshes it each second, and the module's
// query for it is on between OnOpen and OnClose.
REGISTER_PART(AllianceMemberPage);

void AllianceMemberPage::DescribeHelp(Pane row) {
  row.Text("alliance_members_hint").Small();
  row.Button("id_uppercase_permissions", &Self::OnButtonHelpClicked).Name("p_btn_help_members_page");
}

void AllianceMemberPage::OnOpen() {
  RedrawWith(DBRefer::AllianceDatabase(), DBRefer::AllianceInviteApplyDatabase(),
             DBRefer::AllianceRosterDatabase());
  Listen().Success<AllianceGetAllianceMemberInfoParameter>(&Self::SetDirty);
  Listen().EverySecond(&Self::Tick);
  _isNew = true;
  UpdateUI();
  FollowOnlineStatus(true);
}

void AllianceMemberPage::OnClose() {
  BaseAllianceUIMediatorPage::OnClose();
  FollowOnlineStatus(false);
}

void AllianceMemberPage::FollowOnlineStatus(bool isFollowing) {
  // Only a real change reaches the module, so a repeated OnOpen or OnClose does not switch the
  // query twice.
  if (std::exchange(_isFollowing, isFollowing) != isFollowing) {
    ModuleRefer::AllianceModule().SetQueryOnlineStatusEnabled(isFollowing);
  }
}

/// The leader is unfolded at first; then each group stays as the player leaves it.
void AllianceMemberPage::UpdateUI() {
  if (!ModuleRefer::AllianceModule().GetAllianceData(_allianceId)) {
    return;
  }
  // Taken only after the check above: if the alliance's data comes late, the leader is still
  // unfolded then.
  const bool isNew = std::exchange(_isNew, false);
  for (const int32_t title : ListedTitles) {
    AllianceSameTitleMemberContainer& group = *GroupOfTitle(*_groups, title);
    group.SetData(_allianceId, title, group.IsExpand() || (isNew && title == AllianceTitle::LORD));
  }
}

void AllianceMemberPage::Tick() {
  for (const int32_t title : ListedTitles) {
    GroupOfTitle(*_groups, title)->UpdateOnlineStatus();
  }
}

void AllianceMemberPage::SetAllianceVisable(int32_t title, bool visible) {
  if (const auto* group = GroupOfTitle(*_groups, title)) {
    group->Object().SetActive(visible);
  }
}

void AllianceMemberPage::OnButtonHelpClicked() {
  Open<MemberPermissionUIMediator>();
}
