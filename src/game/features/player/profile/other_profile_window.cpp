// PlayerProfileOtherUIMediator: another player, his feats at its opening, and what can be done with him.
#include "data/config/kingdom_war.h"
#include "data/db/city.h"
#include "data/db/contact.h"
#include "data/db/user_info.h"
#include "data/db/user_info_ext.h"
#include "data/db/wonder.h"
#include "framework/core/n_logger.h"
#include "game/base/module_refer.h"
#include "game/features/alliance/alliance_module.h"
#include "game/features/alliance/parameters.h"
#include "game/features/chat/contacts/contacts_chat_module.h"
#include "game/features/chat/parameters.h"
#include "game/features/mail/parameters.h"
#include "game/features/player/player_module.h"
#include "game/features/player/player_samples.h"
#include "game/features/player/profile/parameters.h"
#include "game/features/player/profile/profile_equipment.h"
#include "game/features/player/profile/profile_statistics.h"
#include "game/features/player/profile/profile_window_base.h"
#include "game/features/throne/headquarters/headquater_module.h"
#include "game/features/throne/parameters.h"
#include "game/features/throne/wonders/wonder_module.h"

// Shows another player's figures, equipment and identity, with buttons that depend on how the two
// players stand to each other. OnOpen fills what stays fixed while the window is open: power,
// kills, statistics and equipment. OnShow draws what may change, namely alliance, contact and
// king's buttons, and listens to the tables behind them while the window is shown. The click
// handlers read the same rows through Lord(), which needs the user row to be present; without it
// OnOpen closes the window.
class PlayerProfileOtherUIMediator : public Window<OtherProfileParameter, ProfileWindowBase> {
 public:
  using Self = PlayerProfileOtherUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  // Key of the setting in the other player's own row by which his equipment is shown or hidden.
  static constexpr int32_t SettingShowsEquipment = 1;

  static void DescribeButtons(Pane foot);
  // Dereferences without a test, so it may be called only when the user row exists. OnOpen and
  // OnShow check this before they use it.
  const UserInfoDatabaseCell& Lord() const { return *Given().userInfo; }
  // The city's kingdom goes first, and the player's own row serves only when the city row is
  // missing.
  int64_t CityKid() const { return Given().userCity ? Given().userCity->kid : Lord().kid; }
  // Looked up under the kingdom in the player's row, not under CityKid(). A result below 1 is
  // treated as no title.
  int64_t ThroneTitle() const {
    return ModuleRefer::HeadquaterModule().GetTitleForUid(Lord().kid, Lord().uid);
  }

  void OnOpen(const OtherProfileParameter& given) override;
  void OnShow() override;
  void UpdateButtons();
  void ShowAlliance();
  void ShowKingsButtons();
  void ShowThroneTitle();
  /// Tells the player when one of the two has blocked the other.
  bool RefuseIfBlocked() const;

  void OnViewAllianceClicked();
  void OnAllianceInviteClicked();
  void OnChatClicked();
  void OnAddContactClicked();
  void OnCancelBlockClicked();
  void OnCancelBlockCallback();
  void OnSendMailClicked();
  void OnKingGiftClicked() { Open<KingdomWarGitUIMediator>({.to_uid = Lord().uid}); }
  void OnThroneTitlesClicked();

  Ref<engine::Text> _powerText;
  Ref<engine::Text> _killText;
  Ref<ProfileSectionComponent> _statistics;
  Ref<PlayerEquipmentSlots> equipmentRoot;
  Ref<engine::Text> equipment_turned;
  Ref<engine::Button> _throneTitlesButton;
  Ref<engine::Image> _titleImage;
  Ref<engine::Button> _kingGiftButton;
  Ref<engine::Button> _viewAllianceButton;
  Ref<engine::Button> _allianceInviteButton;
  Ref<engine::Button> _sendMailButton;
  Ref<engine::Button> _addContactButton;
  Ref<engine::Button> _cancelBlockButton;
  Ref<engine::Button> _chatButton;
};

REGISTER_WINDOW(PlayerProfileOtherUIMediator);

// All three lookups use the same uid, and each may come back empty. The window can do without the
// city and the extended row, but not without the user row.
OtherProfileParameter OtherProfileParameter::Of(int64_t uid, Json data) {
  return {DBRefer::UserInfoDatabase().FindCell(uid), DBRefer::UserInfoExtDatabase().FindCell(uid),
          DBRefer::CityDatabase().FindCell(uid), std::move(data)};
}

void PlayerProfileOtherUIMediator::Describe(WindowDescription<Self>& window) {
  window.Base<ProfileWindowBase>().Sample([] {
    return OtherProfileParameter::Of(
        PlayerSamples::Neighbour,
        Json::Parse(R"({"troops_killed": 48200, "battles_won": 31, "win_ratio": 0.8})"));
  });
  // The stage, left and right panes are not made here. In asks for them by name, so these names
  // must agree with those of ProfileWindowBase.
  Pane stage = window.In("stage");
  Pane title =
      stage.Stack(BIND(_throneTitlesButton)).On("sp_btn_round").OnClick(&Self::OnThroneTitlesClicked);
  // The 48 unit picture sits in the middle of the 72 unit button, which leaves a rim of 12 on each
  // side.
  title.Size(72, 72).At(Edge::TopRight).Image(BIND(_titleImage)).Size(48, 48).At(Edge::Middle);
  stage.IconButton(BIND(_kingGiftButton), "sp_icon_gift", &Self::OnKingGiftClicked)
      .Size(64, 64)
      .At(Edge::BottomRight);
  Pane might = window.In("left").CardRow().Bold();
  might.Amount("sp_icon_power", BIND(_powerText));
  might.Amount("sp_icon_attack", BIND(_killText));
  Pane equipment = window.In("left").Card();
  equipment.Part(BIND(equipmentRoot));
  equipment.Text(BIND(equipment_turned), "player_profile_equipment_hidden").Centered();
  window.In("right").Scroll().Part(BIND(_statistics));
  DescribeButtons(window.Foot());
}

void PlayerProfileOtherUIMediator::DescribeButtons(Pane foot) {
  foot.Button(BIND(_viewAllianceButton), "id_uppercase_view_alliance", &Self::OnViewAllianceClicked);
  foot.Button(BIND(_allianceInviteButton), "id_uppercase_invite", &Self::OnAllianceInviteClicked);
  foot.Button(BIND(_sendMailButton), "id_uppercase_send_mail", &Self::OnSendMailClicked).Hidden();
  foot.Button(BIND(_addContactButton), "id_uppercase_add_contact", &Self::OnAddContactClicked);
  foot.Button(BIND(_cancelBlockButton), "id_uppercase_unblock", &Self::OnCancelBlockClicked);
  foot.Button(BIND(_chatButton), "id_uppercase_chat", &Self::OnChatClicked);
}

void PlayerProfileOtherUIMediator::OnOpen(const OtherProfileParameter& given) {
  if (!given.userInfo) {
    NLogger::Warn("[PlayerProfileOtherUIMediator] the player's row is missing");
    CloseSelf();
    // Without this return, the calls to Lord() below would dereference a null row.
    return;
  }
  const auto figure = [](const char* key, int64_t value) {
    return Utils::I18N(key) + ": " + AmountFormat::Whole(value);
  };
  // A missing extended row shows as a power of 0 and does not keep the window from opening.
  _powerText->SetText(figure("id_battle_power", given.userInfoExt ? given.userInfoExt->battle_power : 0));
  _killText->SetText(figure("id_kills", given.data["troops_killed"].AsLong()));
  _statistics->Feed(ProfileSection::OfStatistics("combat_stats", "id_combat_stats", given.data));
  equipmentRoot->Show(Lord());
  // The slots and the text about hidden equipment share one card. Both calls test the same setting
  // in opposite senses, so exactly one of them is visible.
  SetVisible(equipmentRoot, Lord().GetSettingValue(SettingShowsEquipment));
  SetVisible(equipment_turned, !Lord().GetSettingValue(SettingShowsEquipment));
}

void PlayerProfileOtherUIMediator::OnShow() {
  // Guards the drawing below as well as the listeners, whose handlers call Lord() too.
  if (Given().userInfo) {
    // Drawn anew at each showing, because the listeners below work only while the window is shown
    // and would miss a change made behind another window.
    ShowKingsButtons();
    ShowAlliance();
    UpdateButtons();
    // The king has just given a gift, or is king no longer.
    ListenWhileShown().On(DBRefer::WonderDatabase().OnChanged, &Self::ShowKingsButtons);
    // One of the two joins or leaves an alliance, or answers the other's wish for a contact.
    ListenWhileShown().On(DBRefer::UserInfoDatabase().OnBatchChanged, &Self::ShowAlliance);
    // Blocking and unblocking change what the contacts module allows, so the three contact buttons
    // are worked out again.
    ListenWhileShown().On(DBRefer::ContactDatabase().OnBatchChanged, &Self::UpdateButtons);
  }
}

void PlayerProfileOtherUIMediator::ShowKingsButtons() {
  SetVisible(_kingGiftButton, ModuleRefer::WonderModule().IsHaveKingAssignButton(Lord()));
  ShowThroneTitle();
}

void PlayerProfileOtherUIMediator::UpdateButtons() {
  const ContactsChatModule& contacts = ModuleRefer::ContactsChatModule();
  // The button also stays for a blocked contact, with whom CanChat may be false. The click then
  // reaches RefuseIfBlocked, which can tell the player why no chat opens.
  SetVisible(_chatButton, contacts.CanChat(Lord().uid) || contacts.IsBlocked(Lord().uid));
  SetVisible(_addContactButton, contacts.CanAddContacts(Lord().uid));
  SetVisible(_cancelBlockButton, contacts.CanCancelBlock(Lord().uid));
}

// Also runs on changes in the user table, since both the other player's alliance and the player's
// own rank decide what is shown.
void PlayerProfileOtherUIMediator::ShowAlliance() {
  ShowIdentity(Lord(), CityKid());
  const PlayerModule& player = ModuleRefer::PlayerModule();
  SetVisible(_viewAllianceButton, Lord().alliance_id != 0);
  // Depends on the opposite alliance test to the view button, so the two are never visible
  // together. A lord without an alliance seen by a player below R4 gets neither.
  SetVisible(_allianceInviteButton, Lord().alliance_id == 0 && player.IsR4orAbove());
  // The invitation needs both in one kingdom. With the player in 12 and the other's city in 15,
  // the button may be visible but is disabled.
  BrimGUIUtils::ButtonEnable(*_allianceInviteButton, player.Kid() == CityKid());
}

void PlayerProfileOtherUIMediator::ShowThroneTitle() {
  const HeadquaterModule& headquarters = ModuleRefer::HeadquaterModule();
  // Only the chief of a headquarters that the other player belongs to as well may give out titles.
  const bool mayAssign = headquarters.IsInSameHeadquater(Lord().uid) &&
                         headquarters.GetRoleInHeadquater() == RoleInHeadquater::CHIEF;
  SetVisible(_throneTitlesButton, mayAssign);
  if (mayAssign) {
    const auto id = static_cast<int32_t>(ThroneTitle());
    // An id below 1 skips the lookup. That case and an id without a config row both end in the
    // same default badge.
    const auto* title = id < 1 ? nullptr : ConfigRefer::KingdomWarKingTitleConfig().Find(id);
    ShowSprite(_titleImage, title ? title->Icon : "sp_icon_alliance_badge_r5");
  }
}

// Returns true when the caller must stop, having already shown the message. No contact row at all
// counts as not blocked.
bool PlayerProfileOtherUIMediator::RefuseIfBlocked() const {
  const auto contact = DBRefer::ContactDatabase().GetContact(Lord().uid);
  const bool isBlocked = contact && contact->IsBlocked();
  if (isBlocked) {
    Toast("contacts_blocked_by_others");
  }
  return isBlocked;
}

void PlayerProfileOtherUIMediator::OnViewAllianceClicked() {
  // The player's own alliance opens its main window; a foreign one opens the view window, which
  // needs its id.
  if (Lord().alliance_id == ModuleRefer::PlayerModule().AllianceID()) {
    Open<AllianceUIMediator>();
  } else {
    Open<ViewAllianceUIMediator>({.AllianceId = Lord().alliance_id});
  }
}

void PlayerProfileOtherUIMediator::OnAllianceInviteClicked() {
  // Nothing is sent until the player says yes. The alliance id is read at that moment, not when
  // the question is asked.
  Ask("alliance_confirm_title", "alliance_invite_confirm_description", 0, Lord().name)
      .Buttons("id_uppercase_yes", "id_uppercase_no")
      .OnYes(this, [this] {
        ModuleRefer::AllianceModule().SendAllianceInvite(ModuleRefer::PlayerModule().AllianceID(), Lord().uid,
                                                         _allianceInviteButton);
      });
}

void PlayerProfileOtherUIMediator::OnChatClicked() {
  if (!RefuseIfBlocked()) {
    Open<ContactsChatUIMediator>({.targetChannel = Lord().chat_channel, .targetUid = Lord().uid});
  }
}

void PlayerProfileOtherUIMediator::OnAddContactClicked() {
  // The block is tested at the click, so a block that arrived after the buttons were drawn still
  // stops the request.
  if (!RefuseIfBlocked()) {
    ModuleRefer::ContactsChatModule().SendAddContact(Lord().uid, _addContactButton);
  }
}

// The message and the new state of the buttons wait for the request's continuation, so the click
// alone changes neither.
void PlayerProfileOtherUIMediator::OnCancelBlockClicked() {
  ModuleRefer::ContactsChatModule()
      .SendCancelBlockContact(Lord().uid, _cancelBlockButton)
      .Then(this, &Self::OnCancelBlockCallback);
}

void PlayerProfileOtherUIMediator::OnCancelBlockCallback() {
  Toast("contacts_remove_from_block_list", "0", Lord().FullNameWithAllianceAcronym());
  UpdateButtons();
}

void PlayerProfileOtherUIMediator::OnSendMailClicked() {
  Open<MailComposeUIMediator>({.defaultContactDict = {{Lord().uid, Lord().name}}});
}

void PlayerProfileOtherUIMediator::OnThroneTitlesClicked() {
  // The title is looked up again at the click, so hasAssigned does not depend on the icon drawn
  // earlier. Id 0 gives false, id 3 gives true.
  Open<HeadquarterTitleUIMediator>({.assignUid = Lord().uid, .hasAssigned = ThroneTitle() > 0});
}
