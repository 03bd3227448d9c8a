// AllianceMemberPage: the members and applicants of the player's alliance, and who of them is online.
//
// Its owner calls Initialize, OnOpen and OnClose. A page with other rows derives from it, and its Describe is
// `DescribeWith<Group>(part)` with a group of those rows.
#pragma once

#include "game/features/alliance/members/member_groups.h"
#include "game/features/alliance/pages/alliance_page.h"

class AllianceMemberPage : public BaseAllianceUIMediatorPage {
 public:
  using Self = AllianceMemberPage;
  static void Describe(WindowDescription<Self>& part) {
    DescribeHelp(DescribeWith<AllianceSameTitleMemberContainer>(part).Row());
  }

  void OnOpen() override;
  void OnClose() override;
  void UpdateUI() override;
  /// Shows or hides the group of a title.
  void SetAllianceVisable(int32_t title, bool visible);

 protected:
  template <std::derived_from<AllianceSameTitleMemberContainer> Group>
  static Pane DescribeWith(Pane part) {
    Pane page = part.Column();
    page.Scroll().Repeat<Group>(BIND(_groups, "p_title_member_container"));
    return page;
  }

 private:
  static void DescribeHelp(Pane row);
  void Tick();
  void FollowOnlineStatus(bool isFollowing);
  void OnButtonHelpClicked();

  Ref<PartList> _groups;
  bool _isNew = true;  // nothing has been shown since it was opened
  bool _isFollowing = false;
};
