// HeadquarterAssignChiefUIMediator: the leader of the alliance that has won the throne appoints the chief.
#include "data/db/user_info.h"
#include "framework/core/n_logger.h"
#include "game/base/module_refer.h"
#include "game/features/alliance/members/member_page.h"
#include "game/features/player/player_module.h"
#include "game/features/throne/parameters.h"
#include "net/requests/kingdom_war.h"

/// A tap on a member asks whether he is to rule.
class HeadquarterAssignChiefMemberItem : public AllianceMemberItem {
 public:
  using Self = HeadquarterAssignChiefMemberItem;
  static void Describe(WindowDescription<Self>& part) { part.Base<AllianceMemberItem>(); }

 private:
  void OnClicked() override;
};

class HeadquarterAssignChiefGroup : public AllianceSameTitleMemberContainer {
 public:
  using Self = HeadquarterAssignChiefGroup;
  static void Describe(WindowDescription<Self>& part) {
    DescribeWith<HeadquarterAssignChiefMemberItem>(part);
  }
};

// The page, its groups and their items form a chain in which each level only names the type below
// it. That is how a tap on a row of the ordinary member list ends up in
// HeadquarterAssignChiefMemberItem::OnClicked.
class HeadquarterAssignChiefPage : public AllianceMemberPage {
 public:
  using Self = HeadquarterAssignChiefPage;
  static void Describe(WindowDescription<Self>& part) { DescribeWith<HeadquarterAssignChiefGroup>(part); }
};

class HeadquarterAssignChiefUIMediator : public Window<> {
 public:
  using Self = HeadquarterAssignChiefUIMediator;
  static void Describe(WindowDescription<Self>& window);
  // Public because the member item calls it once the question has been answered with yes.
  void OnSelectChiefClick(int64_t uid);

 private:
  void OnOpen() override;
  void OnClose() override { _allianceMemberPage->OnClose(); }

  Ref<HeadquarterAssignChiefPage> _allianceMemberPage;
};

REGISTER_PART(HeadquarterAssignChiefMemberItem);
REGISTER_PART(HeadquarterAssignChiefGroup);
REGISTER_PART(HeadquarterAssignChiefPage);
REGISTER_WINDOW(HeadquarterAssignChiefUIMediator);

void HeadquarterAssignChiefMemberItem::OnClicked() {
  // The record may be missing; the question is then asked with an empty name.
  const auto member = DBRefer::UserInfoDatabase().FindCell(GetUserId());
  Ask("throne_title_chief_title", "throne_title_chief_confirm", "0", member ? member->name : "")
      .OnYes([uid = GetUserId()] {
        // The uid was copied when the question was asked, so the answer doesn't depend on the item
        // any more. The window is looked up only now, and if it has been closed in the meantime
        // nothing is sent.
        if (auto* window = FindWindow<HeadquarterAssignChiefUIMediator>()) window->OnSelectChiefClick(uid);
      });
}

void HeadquarterAssignChiefUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("throne_title_chief_title");
  window.Text("throne_title_chief_hint").Centered();
  window.Part(BIND(_allianceMemberPage, "p_content")).Grow();
}

void HeadquarterAssignChiefUIMediator::OnOpen() {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  // Without alliance data there are no members to list, so the page is left uninitialized and the
  // window shows only its hint.
  if (!ModuleRefer::AllianceModule().GetAllianceData(player.AllianceID())) {
    NLogger::Error("have not join an alliance");
    return;
  }
  _allianceMemberPage->Initialize(player.AllianceID());
  // Candidates are hidden between Initialize and OnOpen, so the page opens without them and none
  // can be tapped.
  _allianceMemberPage->SetAllianceVisable(AllianceModule::AllianceTitle::CANDIDATE, false);
  _allianceMemberPage->OnOpen();
}

void HeadquarterAssignChiefUIMediator::OnSelectChiefClick(int64_t uid) {
  // The screen is locked until the answer, which keeps a second appointment from being sent
  // meanwhile. Only success leaves the window; after a failure the list stays for another try.
  SendRequest(KingdomWarAssignKingParameter(uid), Lockable::Screen()).Then(this, [] {
    if (UIManager::Instance().CanBackToPrevious()) {
      UIManager::Instance().BackToPrevious();
      Toast("toast_event_throne_appoint_chief_success");
    }
  });
}
