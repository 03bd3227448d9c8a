// AllianceVaultGrantSelectUIMediator: the leader chooses the member who gets a package of the vault.
#include "data/config/alliance_level.h"
#include "data/db/user_info.h"
#include "framework/assets/custom_icon_loader.h"
#include "framework/core/n_logger.h"
#include "game/base/module_refer.h"
#include "game/features/alliance/members/member_page.h"
#include "game/features/alliance/parts/members_only.h"
#include "game/features/alliance_territory/vault/alliance_vault_module.h"
#include "game/features/alliance_territory/vault/vault_window.h"
#include "game/features/player/player_module.h"
#include "game/ui/icons/reward_icons.h"

// Declared ahead of the rows because the window's class comes further down: a row asks here who is
// chosen and reports a tap through ChooseMember, so it needs no pointer to the window.
int64_t ChosenMember();
void ChooseMember(int64_t uid);

/// A member whom a tap chooses. The list makes its rows anew whenever it is filled, so the window knows who
/// is chosen.
class AllianceVaultMemberItem : public BaseComponent, public IAllianceMemberItem {
 public:
  using Self = AllianceVaultMemberItem;
  static void Describe(WindowDescription<Self>& part);

  void SetData(int64_t userId, int64_t allianceId, int32_t title) override;
  // The window calls this on its rows after each change of the choice, so that the mark moves from
  // one member to the other. Here it has nothing to do with who is online.
  void UpdateOnlineStatus() override { ShowSelected(); }
  int64_t GetUserId() const { return _userId; }
  // Compares with the window's choice instead of keeping a flag, so a row that was just made shows
  // the right mark without being told.
  bool IsGrantSelected() const { return ChosenMember() == _userId; }

 private:
  void ShowSelected() { SetVisible(_selected, IsGrantSelected()); }
  // Only reports the tap. The mark changes when SetActiveMember comes back through
  // UpdateOnlineStatus, and a second tap on the same member keeps him chosen.
  void OnClicked() { ChooseMember(_userId); }

  Ref<engine::SceneObject> _selected;
  Ref<engine::Image> _avatar;
  Ref<engine::Text> _name;
  int64_t _userId = 0;
};
REGISTER_PART(AllianceVaultMemberItem);

void AllianceVaultMemberItem::Describe(WindowDescription<Self>& part) {
  Pane card = part.Size(0, 92).CardRow().Name("p_member_slot").OnClick(&Self::OnClicked);
  card.Cover(BIND(_selected, "p_selected"), "sp_card_on");
  card.Image(BIND(_avatar, "p_icon_avater")).Size(72, 72);
  card.Text(BIND(_name, "p_text_name")).Bold();
}

// The id is kept even when the database has no row for the player, so he can still be chosen.
// ShowSelected comes last because it compares the id that was just stored.
void AllianceVaultMemberItem::SetData(int64_t userId, int64_t, int32_t) {
  _userId = userId;
  if (const auto user = DBRefer::UserInfoDatabase().FindCell(userId)) {
    CustomIconLoader::Instance().RequestCustomIcon(_avatar.Get(), user->ImagePath(), user->icon);
    _name->SetText(user->name);
  }
  ShowSelected();
}

// Adds nothing but the kind of row: AllianceVaultMemberPage is described with this group, and this
// group with AllianceVaultMemberItem. The rest of the list's behaviour is inherited.
class AllianceVaultMemberGroup : public AllianceSameTitleMemberContainer {
 public:
  using Self = AllianceVaultMemberGroup;
  static void Describe(WindowDescription<Self>& part) { DescribeWith<AllianceVaultMemberItem>(part); }
};
REGISTER_PART(AllianceVaultMemberGroup);

class AllianceVaultMemberPage : public AllianceMemberPage {
 public:
  using Self = AllianceVaultMemberPage;
  static void Describe(WindowDescription<Self>& part) { DescribeWith<AllianceVaultMemberGroup>(part); }
};
REGISTER_PART(AllianceVaultMemberPage);

class AllianceVaultGrantSelectUIMediator : public Window<AllianceVaultGrantSelectParameter, MembersOnly> {
 public:
  using Self = AllianceVaultGrantSelectUIMediator;
  static void Describe(WindowDescription<Self>& window);

  void SetActiveMember(int64_t uid);
  int64_t GetActiveMemberId() const { return _userId; }

 private:
  void OnOpen(const AllianceVaultGrantSelectParameter& given) override;
  void OnClose() override;
  void OnDismissBtnClick();
  void OnGrantBtnClick();

  Ref<AllianceVaultMemberPage> _memberPage;
  Ref<PartList> _items;
  Ref<engine::SceneObject> _avatarGroup;
  Ref<engine::Image> _avatar;
  Ref<engine::Text> _playerName;
  Ref<engine::Button> _btnGrant;
  int64_t _userId = 0;  // 0 while nobody is chosen
};
REGISTER_WINDOW(AllianceVaultGrantSelectUIMediator);

// Gives 0 when the window is not found, the same as when nobody is chosen, so the rows need no
// check of their own.
int64_t ChosenMember() {
  const auto* window = FindWindow<AllianceVaultGrantSelectUIMediator>();
  return window ? window->GetActiveMemberId() : 0;
}

void ChooseMember(int64_t uid) {
  if (auto* window = FindWindow<AllianceVaultGrantSelectUIMediator>()) window->SetActiveMember(uid);
}

void AllianceVaultGrantSelectUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("alliance_vault_uppercase_rewards").Size(1080, 660).Sample([] {
    return AllianceVaultGrantSelectParameter{.index = 1};
  });
  window.Paragraph("alliance_vault_grant_tip").Name("p_text_dialog").Small();
  window.Part(BIND(_memberPage, "p_member_page")).Grow();
  Pane bottom = window.CardRow();
  bottom.Repeat<BaseIcon>(BIND(_items, "p_items")).Sideways().Size(260, 0);
  Pane chosen = bottom.Stack().Size(0, 72).Grow().Row(BIND(_avatarGroup, "p_avatar"));
  chosen.Image(BIND(_avatar, "p_icon_avater")).Size(72, 72);
  chosen.Text(BIND(_playerName, "p_text_player_name")).Bold();
  chosen.IconButton({}, "sp_icon_close", &Self::OnDismissBtnClick).Name("p_btn_dismiss").Size(44, 44);
  bottom.Button(BIND(_btnGrant, "p_btn_grant"), "id_uppercase_grant", &Self::OnGrantBtnClick)
      .Green()
      .Size(200, 0);
}

void AllianceVaultGrantSelectUIMediator::OnOpen(const AllianceVaultGrantSelectParameter&) {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  // Leaves before anything is listened to or the member list is set up, since the list needs the
  // id of an alliance.
  if (!player.Alliance()) {
    NLogger::Error("have not join an alliance");
    return CloseSelf();
  }
  // Also if it was granted before this window was opened again.
  Listen().Success<AllianceVaultSendPackageParameter>([this](const BaseServiceResponse& response) {
    // The answer is compared by stage: a package sent for stage 2 does not close a window that was
    // opened for stage 1.
    if (response.ParamAs<AllianceVaultSendPackageParameter>()->index == Given().index) CloseSelf();
  });
  // Comes before the list is filled: it hides the chosen player and disables the grant button, and
  // rows made afterwards find nobody chosen.
  SetActiveMember(0);
  _memberPage->Initialize(player.AllianceID());
  _memberPage->OnOpen();
  _memberPage->SetAllianceVisable(AllianceModule::AllianceTitle::CANDIDATE, false);
  RewardIcons::Icons icons;
  // Without a config for the alliance's level the icons are set to an empty list, not left as they
  // were.
  if (const auto* stages = ModuleRefer::AllianceVaultModule().GetUserAllianceLevelRobConfig()) {
    RewardIcons::AddItems(icons, stages->AdditionReward);
  }
  _items->SetItems(icons);
}

void AllianceVaultGrantSelectUIMediator::OnClose() {
  _memberPage->OnClose();
}

// The one place that writes _userId, for a tap, the dismiss button and the opening alike. The id
// has to be stored before the rows are told, because they read it back through ChosenMember. An id
// of 0 hides the chosen player and disables the grant button.
void AllianceVaultGrantSelectUIMediator::SetActiveMember(int64_t uid) {
  _userId = uid;
  const auto user = DBRefer::UserInfoDatabase().FindCell(uid);
  SetVisible(_avatarGroup, uid != 0);
  BrimGUIUtils::ButtonEnable(*_btnGrant, uid != 0);
  if (user) {
    CustomIconLoader::Instance().RequestCustomIcon(_avatar.Get(), user->ImagePath(), user->icon);
    _playerName->SetText(user->name);
  }
  // All rows are told, not just the tapped one, since the row that was chosen before has to lose
  // its mark.
  for (auto* row : _memberPage->Object().GetAllInChildren<AllianceVaultMemberItem>())
    row->UpdateOnlineStatus();
}

void AllianceVaultGrantSelectUIMediator::OnDismissBtnClick() {
  NLogger::LogChannel(AllianceVaultModule::ChannelName, "OnDismissBtnClick");
  SetActiveMember(0);
}

void AllianceVaultGrantSelectUIMediator::OnGrantBtnClick() {
  NLogger::LogChannel(AllianceVaultModule::ChannelName, "OnGrantBtnClick");
  // The button is disabled while nobody is chosen; this check also keeps a call that arrives
  // regardless from sending 0 as the receiver.
  if (_userId == 0) return;
  AllianceVaultModule& vault = ModuleRefer::AllianceVaultModule();
  // Success is bound to the module, because the listener from OnOpen may already have closed this
  // window by then. Stage and receiver are therefore copied when the request is sent and not read
  // from the window later. Failure only closes the window, so that handler is bound to it.
  vault.SendAllianceSendPackage(_btnGrant, _userId, Given().index)
      .Then(&vault,
            [index = Given().index, receiver = _userId] {
              // The module's cache is marked in any case; the vault's window is told only if it is
              // still open.
              ModuleRefer::AllianceVaultModule().SetCachePackageOpened(index);
              if (auto* window = FindWindow<AllianceVaultUIMediator>())
                window->SetPackageOpened(index, receiver);
            })
      .Else(this, [this] { CloseSelf(); });
}
