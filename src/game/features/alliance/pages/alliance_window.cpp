// AllianceUIMediator: a member's window, with the main page, the members and the management behind its tabs.
#include "framework/core/n_logger.h"
#include "game/features/alliance/alliance_kit.h"
#include "game/features/alliance/members/member_page.h"
#include "game/features/alliance/pages/main_page.h"
#include "game/features/alliance/pages/management_page.h"
#include "game/features/alliance_economy/tech/alliance_tech_module.h"
#include "game/ui/hud_red_point_id.h"
#include "net/requests/alliance_rank.h"

// Holds the three pages of the player's alliance behind tabs and keeps the badges on two of the
// tabs up to date. OnOpen gives every page the alliance's id and opens it, shown or not, and then
// selects the start page. A change of tab arrives in OnToggleValueChanged, and UdpatePageState
// asks for the data of the main or member page. Listeners feed the badges and close the window
// once the player has no alliance, and OnClose closes all three pages.
class AllianceUIMediator : public Window<std::optional<AllianceWindowParameter>> {
 public:
  using Self = AllianceUIMediator;
  static void Describe(WindowDescription<Self>& window);

  void SelectPage(AlliancePage page) { _toggleButtonList->Select(page); }

 private:
  void OnOpen(const AllianceWindowParameter& given) override;
  void OnShow() override { _allianceMainPage->SetDirty(); }
  void OnUnCover() override { _allianceMainPage->SetDirty(); }  // the vault, for one, doesn't hide it
  void OnClose() override;
  std::array<BaseAllianceUIMediatorPage*, 3> Pages() const;
  void OnToggleValueChanged(int index);
  void UdpatePageState(AlliancePage page);
  void OnUserInfoModified(const std::shared_ptr<UserInfoDatabaseCell>& user);
  void UpdateMemberTips();
  void UpdateManageRedPoint();

  Ref<TabPages> _toggleButtonList;
  Ref<AllianceMainPage> _allianceMainPage;
  Ref<AllianceMemberPage> _allianceMemberPage;
  Ref<AllianceManagementPage> _allianceManagementPage;
  Ref<HudRedPoint> _memberRedPoint;
  Ref<HudPriorityPoint> _manageRedPoint;
  std::optional<AlliancePage> _shownPage;
};

REGISTER_WINDOW(AllianceUIMediator);

namespace {

constexpr const char* ToggleAllianceMain = "p_tab_1_nml";
constexpr const char* ToggleAllianceMember = "p_tab_2_nml";
constexpr const char* ToggleAllianceSetting = "p_tab_3_nml";

}  // namespace

void AllianceUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_alliance");
  Pane tabs = window.Tabs(BIND(_toggleButtonList, "p_toggle_group"), &Self::OnToggleValueChanged);
  tabs.Page("id_uppercase_alliance", ToggleAllianceMain)
      .Part(BIND(_allianceMainPage, "p_alliance_page"))
      .Grow();
  tabs.Page("id_uppercase_members", ToggleAllianceMember)
      .Part(BIND(_allianceMemberPage, "p_members_page"))
      .Grow();
  tabs.Page("id_uppercase_manage", ToggleAllianceSetting)
      .Part(BIND(_allianceManagementPage, "p_manage_page"))
      .Grow();
  AddCountBadge(window, BIND(_memberRedPoint, "p_notification_2"));
  AddCountBadge(window, BIND(_manageRedPoint, "p_notification_3"));
}

std::array<BaseAllianceUIMediatorPage*, 3> AllianceUIMediator::Pages() const {
  // OnOpen and OnClose both go through this list, so a page that is missing from it would be
  // neither opened nor closed.
  return {_allianceMainPage.Get(), _allianceMemberPage.Get(), _allianceManagementPage.Get()};
}

void AllianceUIMediator::OnOpen(const AllianceWindowParameter& given) {
  // Leaves before any page is opened or any listener is set, as everything below needs the
  // alliance's id.
  if (!OwnAlliance()) {
    NLogger::Error("have not join an alliance");
    return;
  }
  // The badges are described on the window itself and move to their tabs here, so that they sit on
  // them.
  _memberRedPoint->Place().SetParent(GetTransformWithUniqueName(ToggleAllianceMember), false);
  _manageRedPoint->Place().SetParent(GetTransformWithUniqueName(ToggleAllianceSetting), false);
  for (BaseAllianceUIMediatorPage* page : Pages()) {
    // The id has to come first: the member page draws in its OnOpen and would otherwise look up an
    // alliance with the id 0.
    page->Initialize(OwnAllianceId());
    page->OnOpen();
  }
  Listen().On(DBRefer::UserInfoDatabase().OnModify, &Self::OnUserInfoModified);
  Listen().On(DBRefer::AllianceInviteApplyDatabase().OnBatchChanged, &Self::UpdateMemberTips);
  Listen().On(DBRefer::AllianceRosterDatabase().OnBatchChanged, &Self::UpdateMemberTips);
  Listen().On(DBRefer::AllianceRosterDatabase().OnBatchChanged, &Self::UpdateManageRedPoint);
  Listen().Event(EventConstant::ALLIANCE_TECH_REWARD_CLAIMED, &Self::UpdateManageRedPoint);
  Listen().Success<AllianceRankGetRankParameter>(&Self::UpdateManageRedPoint);  // a week may have begun
  // Forgets the page of an earlier opening. Otherwise starting on the same page would count as no
  // change in OnToggleValueChanged, and its data would not be requested.
  _shownPage.reset();
  SelectPage(given.StartPage);
  // The listeners report only later changes, so both badges need a first value.
  UpdateMemberTips();
  UpdateManageRedPoint();
  RaiseEvent(EventConstant::ALLIANCE_MAIN_OPEN);
}

void AllianceUIMediator::OnClose() {
  for (BaseAllianceUIMediatorPage* page : Pages()) {
    page->OnClose();
  }
  // Comes after the pages have closed, while their parts are still there to be used.
  CallBaseComponentsRelease();
}

void AllianceUIMediator::OnToggleValueChanged(int index) {
  const auto page = static_cast<AlliancePage>(index);
  if (std::exchange(_shownPage, page) != page) {
    UdpatePageState(page);
  }
}

void AllianceUIMediator::UdpatePageState(AlliancePage page) {
  AllianceModule& alliances = ModuleRefer::AllianceModule();
  // The management page has no request here, so selecting it loads nothing.
  if (page == AlliancePage::AllianceMain) {
    alliances.SendGetAllianceDetailInfoRequest(OwnAllianceId(),
                                               GetTransformWithUniqueName(ToggleAllianceMain));
  } else if (page == AlliancePage::AllianceMember) {
    alliances.LoadAllianceMemberInfos(OwnAllianceId(), GetTransformWithUniqueName(ToggleAllianceMember));
  }
}

void AllianceUIMediator::OnUserInfoModified(const std::shared_ptr<UserInfoDatabaseCell>& user) {
  // The listener hears of every changed user, so the player's own row is picked out first. An
  // alliance id of 0 means that he is in none.
  if (user->uid == ModuleRefer::PlayerModule().Uid() && user->alliance_id == 0) {
    CloseWithoutAlliance(*this);
  }
}

void AllianceUIMediator::UpdateMemberTips() {
  const size_t applicants = ModuleRefer::AllianceModule().GetAllApplyMember(OwnAllianceId()).size();
  // Below that rank the badge is fed 0 and not left alone, or a count from before a demotion would
  // stay on the tab.
  _memberRedPoint->FeedData(HudRedPointId::ID_ALLIANCE_MEMBER,
                            ModuleRefer::PlayerModule().IsR4orAbove() ? static_cast<int32_t>(applicants) : 0);
}

void AllianceUIMediator::UpdateManageRedPoint() {
  _manageRedPoint->FeedData(HudPriorityPointId::ID_ALLIANCE_MANAGE,
                            ModuleRefer::AllianceTechModule().CheckLeaderShip(),
                            ModuleRefer::AllianceModule().GetAllianceManageRedPointCount());
}
