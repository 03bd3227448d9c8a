// OtherAllianceMemberUIMediator: the members of any alliance.
#include "game/features/alliance/alliance_kit.h"
#include "game/features/alliance/members/member_groups.h"

// Lists the members of the alliance given at opening, one group per title, and draws them again
// when a member query succeeds. Each second the groups refresh their online status, while a new
// status query goes out only every fifth second.
class OtherAllianceMemberUIMediator : public Window<OtherAllianceMemberParameter> {
 public:
  using Self = OtherAllianceMemberUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void UpdateUI();
  void Tick();

  Ref<PartList> _groups;
  int _secondsToQuery = 0;
};

REGISTER_WINDOW(OtherAllianceMemberUIMediator);

void OtherAllianceMemberUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_members").Sample([] { return OtherAllianceMemberParameter{OwnAllianceId()}; });
  window.Scroll().Repeat<AllianceSameTitleMemberContainer>(BIND(_groups, "p_title_member_container"));
}

void OtherAllianceMemberUIMediator::OnOpen() {
  Listen().Success<AllianceGetAllianceMemberInfoParameter>(&Self::UpdateUI);
  Listen().EverySecond(&Self::Tick);
  _secondsToQuery = 0;
  UpdateUI();
  Tick();
}

void OtherAllianceMemberUIMediator::UpdateUI() {
  for (const int32_t title : ListedTitles) {
    AllianceSameTitleMemberContainer& group = *GroupOfTitle(*_groups, title);
    // Handing back the group's own state keeps it folded or unfolded as the player left it.
    group.SetData(Given().allianceid, title, group.IsExpand());
  }
}

void OtherAllianceMemberUIMediator::Tick() {
  constexpr int SecondsBetweenQueries = 5;
  // Starting from 0, the first Tick gets -1 and queries at once. From 5 the next ones count 4, 3,
  // 2, 1, 0, so the fifth queries again.
  if (--_secondsToQuery <= 0) {
    _secondsToQuery = SecondsBetweenQueries;
    ModuleRefer::AllianceModule().QueryAllianceMemberOnlineStatus(Given().allianceid);
  }
  for (const int32_t title : ListedTitles) {
    GroupOfTitle(*_groups, title)->UpdateOnlineStatus();
  }
}
