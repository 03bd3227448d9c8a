// ViewAllianceUIMediator: an alliance from outside, with the way in for a player who has none.
#include "data/db/city.h"
#include "data/db/user_info_ext.h"
#include "framework/core/n_logger.h"
#include "game/features/alliance/alliance_kit.h"
#include "game/features/alliance/parts/alliance_profile.h"
#include "game/ui/whereabouts.h"
#include "util/ui/ui_utils.h"

// Shows what is already known of an alliance at once, and again when the server's details arrive.
// UpdateUI does the drawing for the opening, the answer, a change of applications and the joining
// alike, so it starts by hiding whatever depends on the state. ShowWayIn then picks what the
// player may do: cancel, apply, join or nothing. The button handlers send their requests and
// mostly leave the redrawing to those same signals.
class ViewAllianceUIMediator : public Window<AllianceIdParameter> {
 public:
  using Self = ViewAllianceUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void UpdateUI();
  void ShowWayIn(const AllianceDatabaseCell& alliance);
  std::shared_ptr<UserInfoDatabaseCell> Leader() const;

  void OnButtonJoinClicked();
  void OnButtonApplyClicked();
  void OnButtonCancelClicked();
  void OnButtonContactLeaderClicked();
  void OnButtonMemberClicked();

  Ref<AllianceSymbol> _symbol;
  Ref<AllianceProfile> _profile;
  Ref<engine::Text> _textName;
  Ref<engine::Text> _textMotto;
  Ref<engine::Text> _textLevelRequirement;
  Ref<engine::Text> _textPowerRequirement;
  Ref<engine::Text> _textApplying;
  Ref<engine::Button> _buttonContact;
  Ref<engine::Button> _buttonMembers;
  Ref<engine::Button> _buttonCancel;
  Ref<engine::Button> _buttonApply;
  Ref<engine::Button> _buttonJoin;
};

REGISTER_WINDOW(ViewAllianceUIMediator);

void ViewAllianceUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_alliance").Sample([] { return AllianceIdParameter{.AllianceId = 2}; });
  auto [banner, facts] = window.Columns(2, 3);
  banner.Stage().Part(BIND(_symbol, "p_image_alliance_banner")).Size(210, 280).At(Edge::Middle);
  banner.Heading(BIND(_textName, "p_text_alliance_name")).Centered();
  facts.Part(BIND(_profile));
  Pane motto = facts.Card().Grow();
  motto.Heading("id_alliance_motto");
  motto.Paragraph(BIND(_textMotto, "p_text_alliance_motto"));
  facts.Text(BIND(_textLevelRequirement, "p_text_requirement_level")).Hidden();
  facts.Text(BIND(_textPowerRequirement, "p_text_requirement_power")).Hidden();
  facts.Text(BIND(_textApplying, "p_text_applying_tips"), "alliance_join_applying_status").Hidden();

  Pane foot = window.Foot();
  foot.Button(BIND(_buttonContact, "p_btn_contact_leader"), "id_uppercase_contact_leader",
              &Self::OnButtonContactLeaderClicked);
  foot.Button(BIND(_buttonMembers, "p_btn_members"), "id_uppercase_members", &Self::OnButtonMemberClicked);
  foot.Button(BIND(_buttonCancel, "p_btn_cancel"), "id_uppercase_cancel", &Self::OnButtonCancelClicked).Red();
  foot.Button(BIND(_buttonApply, "p_btn_apply"), "id_uppercase_apply", &Self::OnButtonApplyClicked).Green();
  foot.Button(BIND(_buttonJoin, "p_btn_join"), "id_uppercase_join", &Self::OnButtonJoinClicked);
}

void ViewAllianceUIMediator::OnOpen() {
  // Draws from the data at hand, which may be none, so that the window does not wait for the
  // server. The listeners are set before the request goes out, so that its answer finds them in
  // place.
  UpdateUI();
  Listen().Answer<AllianceGetAllianceDetailInfoParameter>(&Self::UpdateUI);
  Listen().On(DBRefer::AllianceInviteApplyDatabase().OnBatchChanged, &Self::UpdateUI);
  Listen().Event(EventConstant::JOIN_ALLIANCE, &Self::UpdateUI);
  // Without the details there may be nothing to show, so a failure closes the window. RuntimeId
  // names this very window and not another of its kind.
  SendRequest(AllianceGetAllianceDetailInfoParameter(Given().AllianceId)).Else(this, [this] {
    UIManager::Instance().Close(RuntimeId, nullptr, false);
  });
}

void ViewAllianceUIMediator::UpdateUI() {
  // Comes before the early returns here and in ShowWayIn. Otherwise a button from the last pass,
  // such as Cancel after the application was withdrawn, would stay next to the new ones.
  for (const auto& button : {_buttonCancel, _buttonApply, _buttonJoin}) {
    SetVisible(button, false);
  }
  for (const auto& text : {_textLevelRequirement, _textPowerRequirement, _textApplying}) {
    SetVisible(text, false);
  }
  const auto alliance = ModuleRefer::AllianceModule().GetAllianceData(Given().AllianceId);
  const auto figures = ModuleRefer::AllianceModule().GetAllianceExtData(Given().AllianceId);
  SetVisible(_symbol, alliance && figures);  // until then it shows another one's
  SetVisible(_buttonContact, alliance && figures);
  SetVisible(_buttonMembers, alliance && figures);
  // Quite usual on the first pass, before the details have arrived, hence a trace and not an
  // error. The answer calls this method again.
  if (!alliance || !figures) {
    NLogger::Trace("can not find alliance or allianceExt data : {0}", Given().AllianceId);
    return;
  }
  _symbol->SetSymbol(alliance->symbol_code);
  _profile->Show(*alliance, *figures);
  _textName->SetText(alliance->NameWithAcronym());
  _textMotto->SetText(alliance->public_message.empty() ? Utils::I18N("placeholder_alliance_motto")
                                                       : UIUtils::AsWritten(alliance->public_message));
  ShowWayIn(*alliance);
}

void ViewAllianceUIMediator::ShowWayIn(const AllianceDatabaseCell& alliance) {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  // A member of an alliance gets no way into another. The other two tests also guard the
  // comparison at the end, which reads the battle power and the city's level through these
  // pointers.
  if (player.IsInAllince() || !player.UserInfoExt() || !player.City()) {
    return;
  }
  // An application that is still pending leaves the cancel button as the one way on, and the
  // requirements stay hidden.
  if (DBRefer::AllianceInviteApplyDatabase().IsApplied(alliance.alliance_id)) {
    SetVisible(_textApplying, true);
    SetVisible(_buttonCancel, true);
    return;
  }
  // A limit of 0 stands for no requirement, so its line stays hidden. The texts are set
  // regardless, which does no harm to a hidden line.
  SetVisible(_textPowerRequirement, alliance.power_limit > 0);
  SetVisible(_textLevelRequirement, alliance.level_limit > 0);
  _textPowerRequirement->SetText(
      Utils::I18N("id_battle_power_morethan_num", "0", AmountFormat::Whole(alliance.power_limit)));
  _textLevelRequirement->SetText(Utils::I18N("id_requires_hq_lv_num", "0", alliance.level_limit));
  // A private alliance has to be asked, any other can be joined directly. For an alliance of
  // another kingdom neither button shows, though its requirements still do.
  const auto& button = alliance.is_private == 1 ? _buttonApply : _buttonJoin;
  SetVisible(button, alliance.kid == player.Kid());
  // Both limits must be met, and meeting one exactly is enough. With limits of 5000 power and
  // level 10, a player with 5000 and 10 can press the button, while one with 9000 and 9 sees it
  // disabled.
  BrimGUIUtils::ButtonEnable(*button, player.UserInfoExt()->battle_power >= alliance.power_limit &&
                                          player.City()->level >= alliance.level_limit);
}

// Null while the alliance is not loaded, and also when the leader's user row cannot be found, so
// callers have to test the result.
std::shared_ptr<UserInfoDatabaseCell> ViewAllianceUIMediator::Leader() const {
  const auto alliance = ModuleRefer::AllianceModule().GetAllianceData(Given().AllianceId);
  return alliance ? DBRefer::UserInfoDatabase().FindCell(alliance->alliance_creator_id) : nullptr;
}

/// By then the player may be writing to the leader.
void ViewAllianceUIMediator::OnButtonJoinClicked() {
  ModuleRefer::AllianceModule()
      .SendJoinAllianceRequest(Given().AllianceId, _buttonJoin)
      .Then(this, [this, here = Whereabouts()] {
        // If he has moved on, nothing is closed or opened over him. Should this window still be
        // open, the JOIN_ALLIANCE event redraws it.
        if (here.IsSame()) {
          CloseSelf();
          Open<AllianceUIMediator>();
        }
      });
}

void ViewAllianceUIMediator::OnButtonApplyClicked() {
  const SentRequest request =
      ModuleRefer::AllianceModule().SendApplyAllianceRequest(Given().AllianceId, _buttonApply);
  // The window for the message opens as soon as the request is on its way, without waiting for the
  // answer. If the request then fails, that window is closed again, as there is no application for
  // the message to go with. A request that could not be sent opens nothing.
  if (request.Result() == ServiceResult::Sent) {
    request.Else(this, [] { CloseWindow<ApplicationMessageUIMediator>(); });
    Open<ApplicationMessageUIMediator>(Given());
  }
}

// Changes nothing on the screen by itself. The cancel button gives way to the others when the
// database reports that the application is gone.
void ViewAllianceUIMediator::OnButtonCancelClicked() {
  ModuleRefer::AllianceModule().SendCancelApplyRequest(Given().AllianceId, _buttonCancel);
}

void ViewAllianceUIMediator::OnButtonContactLeaderClicked() {
  // Does nothing as long as the leader's row is missing, for the letter needs his id and name.
  if (const auto leader = Leader()) {
    ComposeMailTo(leader->uid, leader->name);
  }
}

void ViewAllianceUIMediator::OnButtonMemberClicked() {
  const auto onLoaded =
      Weakly<bool, const BaseServiceResponse&>(this, [this, here = Whereabouts()](bool success) {
        // Loading takes a while, so the list opens just if it succeeded, the player is still in
        // the same place and the leader can be found. The leader is looked up now and not at the
        // click, so a row that has arrived in between counts.
        if (success && here.IsSame() && Leader()) {
          Open<OtherAllianceMemberUIMediator>({.allianceid = Given().AllianceId});
        }
      });
  ModuleRefer::AllianceModule().LoadAllianceMemberInfos(Given().AllianceId, _buttonMembers, onLoaded);
}
