// AllianceBossBuildInfoUIMediator: what a portal on the map is. Its officers can take it back, strangers look
// at the alliance.
#include "data/db/alliance_portal.h"
#include "data/db/alliance_roster.h"
#include "game/base/module_refer.h"
#include "game/features/alliance/alliance_module.h"
#include "game/features/alliance/parameters.h"
#include "game/features/alliance_territory/parameters.h"
#include "game/features/alliance_territory/portal/alliance_portal_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/kit.h"
#include "net/requests/alliance_building.h"

// One window for two kinds of visitor: OnOpen decides which buttons they see by whether the player
// belongs to the portal's alliance. The click handlers read the portal's place, name and alliance
// from Given(), so nothing is copied into members.
class AllianceBossBuildInfoUIMediator : public Window<AllianceBossBuildInfoParameter> {
 public:
  using Self = AllianceBossBuildInfoUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const AllianceBossBuildInfoParameter& given) override;
  void OnDemolishClick();
  void OnConfirmClick() { CloseSelf(); }
  void OnAllianceClick() { Open<ViewAllianceUIMediator>({.AllianceId = Given().alliance_id}); }

  Ref<engine::Button> demolish_button;
  Ref<engine::Button> confirm_button;
  Ref<engine::Button> alliance_button;
};
REGISTER_WINDOW(AllianceBossBuildInfoUIMediator);

void AllianceBossBuildInfoUIMediator::Describe(WindowDescription<Self>& window) {
  // The sample uses the player's own alliance, which leads to the members' set of buttons when the
  // player is in one.
  window.Dialog("id_uppercase_alliance_portal").Sample([] {
    return AllianceBossBuildInfoParameter{.alliance_id = ModuleRefer::PlayerModule().AllianceID(),
                                          .name = Utils::I18N("id_alliance_portal")};
  });
  window.Stage().Size(0, 230).Image("alliance_sites/sp_map_portal");
  window.Paragraph("alliance_portal_description").Name("ui_discription");
  Pane foot = window.Foot();
  foot.Button(BIND(demolish_button), "id_uppercase_demolish", &Self::OnDemolishClick).Red();
  foot.Button(BIND(alliance_button), "id_uppercase_view_alliance", &Self::OnAllianceClick);
  foot.Button(BIND(confirm_button), "id_uppercase_ok", &Self::OnConfirmClick);
}

void AllianceBossBuildInfoUIMediator::OnOpen(const AllianceBossBuildInfoParameter& given) {
  // Looks for the player among the members of the portal's alliance, not of their own. Null
  // therefore means a stranger, who gets only the button to view the alliance.
  const auto member = ModuleRefer::AllianceModule().GetAllianceMemberData(given.alliance_id,
                                                                          ModuleRefer::PlayerModule().Uid());
  SetVisible(demolish_button, member != nullptr);
  SetVisible(confirm_button, member != nullptr);
  SetVisible(alliance_button, member == nullptr);
  // Every member sees the demolish button, but below R4 it is disabled. The check for null comes
  // first because a stranger has no title to read.
  BrimGUIUtils::ButtonEnable(*demolish_button,
                             member && AllianceModule::AllianceTitle::IsR4orAbove(member->title));
}

// Nothing is sent before the player says yes. The window closes only when the request has been
// answered, and answering no leaves it open.
void AllianceBossBuildInfoUIMediator::OnDemolishClick() {
  Ask("id_uppercase_warning", "building_demolish_confirm", 0, Given().name)
      .Buttons("id_uppercase_yes", "id_uppercase_no")
      .Risky()
      .OnYes(this, [this] {
        ModuleRefer::AlliancePortalModule()
            .SendTakeBackAllianceBuild(Given().map_x, Given().map_y)
            .Then(this, &Self::CloseSelf);
      });
}
