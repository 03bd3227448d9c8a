// OtherAllianceMemberUIMediator: the members of any alliance.
#include "game/features/alliance/alliance_kit.h"
#include "game/features/alliance/members/member_groups.h"

class OtherAllianceMemberUIMediator : public Window<OtherAllianceMemberParameter> {
 public:
  using Self = OtherAllianceMemberUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void OnClose() override { ModuleRefer::AllianceModule().SetQueryOnlineStatusEnabled(false); }
  void UpdateUI();

  Ref<PartList> _groups;
};

REGISTER_WINDOW(OtherAllianceMemberUIMediator);

void OtherAllianceMemberUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_members").Sample([] { return OtherAllianceMemberParameter{OwnAllianceId()}; });
  window.Scroll().Repeat<AllianceSameTitleMemberContainer>(BIND(_groups, "p_title_member_container"));
}

void OtherAllianceMemberUIMediator::OnOpen() {
  Listen().Success<AllianceGetAllianceMemberInfoParameter>(&Self::UpdateUI);
  UpdateUI();
  ModuleRefer::AllianceModule().SetQueryOnlineStatusEnabled(true);
}

void OtherAllianceMemberUIMediator::UpdateUI() {
  for (const int32_t title : ListedTitles) {
    GroupOfTitle(*_groups, title)->SetData(Given().allianceid, title, false);
  }
}
