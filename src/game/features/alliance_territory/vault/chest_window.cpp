// AllianceVaultRewardUIMediator: what a chest of the vault holds. A reward is claimed here; a package is
// granted by the leader.
#include "data/config/alliance_level.h"
#include "data/db/user_info.h"
#include "framework/core/n_logger.h"
#include "game/base/common_constant.h"
#include "game/base/module_refer.h"
#include "game/features/alliance/parts/members_only.h"
#include "game/features/alliance_territory/vault/alliance_vault_module.h"
#include "game/features/alliance_territory/vault/vault_window.h"
#include "game/features/hud/hud_item_collection_mediator.h"
#include "game/ui/icons/named_icon.h"
#include "game/ui/icons/reward_icons.h"
#include "net/requests/alliance_vault.h"
#include "util/format/num_utils.h"
#include "util/ui/ui_utils.h"

// The window shows the state it was given at opening and doesn't follow later changes; once the
// order for its stage succeeds, it closes instead. One parameter flag decides between reward and
// package, and with it the contents, the button and the hint.
class AllianceVaultRewardUIMediator : public Window<AllianceVaultRewardParameter, MembersOnly> {
 public:
  using Self = AllianceVaultRewardUIMediator;
  using State = AllianceVaultSlotState;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const AllianceVaultRewardParameter& given) override;
  /// Also by an order of before this window was opened again.
  template <class Order>
  void CloseOnceOpened();
  void ShowContent();
  // An empty hint hides the line.
  void Tell(const std::string& hint);
  void ShowPackage();
  void ShowReward();
  void OnRewardBtnClick();
  void OnGrantBtnClick();
  static AllianceVaultModule& Vault() { return ModuleRefer::AllianceVaultModule(); }

  Ref<engine::Text> _title;
  Ref<PartList> _items;
  Ref<engine::Text> _hint;
  Ref<engine::Button> _btnReward;
  Ref<engine::Button> _btnGrant;
};
REGISTER_WINDOW(AllianceVaultRewardUIMediator);

void AllianceVaultRewardUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Title(BIND(_title, "p_text_title")).Sample([] {
    return AllianceVaultRewardParameter{
        .index = 1, .slotState = State::Slot_WatiOpen, .valutSlotReq = 200000};
  });
  window.Card().Repeat<NamedIcon>(BIND(_items, "p_items")).Sideways();
  window.Paragraph(BIND(_hint, "p_text_hint")).Centered();
  Pane foot = window.Foot();
  foot.Button(BIND(_btnReward, "p_btn_reward"), "id_uppercase_claim", &Self::OnRewardBtnClick).Green();
  foot.Button(BIND(_btnGrant, "p_btn_grant"), "id_uppercase_grant", &Self::OnGrantBtnClick);
}

void AllianceVaultRewardUIMediator::OnOpen(const AllianceVaultRewardParameter& given) {
  ShowContent();
  // Each kind listens only for its own order, so granting a package doesn't close the window of a
  // reward with the same index.
  if (given.isPackageInfo) {
    ShowPackage();
    CloseOnceOpened<AllianceVaultSendPackageParameter>();
  } else {
    ShowReward();
    CloseOnceOpened<AllianceVaultClaimRewardParameter>();
  }
}

template <class Order>
void AllianceVaultRewardUIMediator::CloseOnceOpened() {
  Listen().Success<Order>([this](const BaseServiceResponse& response) {
    // The index is compared with the parameter of now, not of the time of listening: a success for
    // stage 1 leaves the window open if it shows stage 2.
    if (response.ParamAs<Order>()->index == Given().index) CloseSelf();
  });
}

void AllianceVaultRewardUIMediator::ShowContent() {
  RewardIcons::Icons icons;
  // Both lists come from the level of the alliance and are the same for each of its stages, as the
  // index plays no part. Without a level the list is simply empty.
  if (const auto* stages = Vault().GetUserAllianceLevelRobConfig()) {
    Given().isPackageInfo ? RewardIcons::AddItems(icons, stages->AdditionReward)
                          : RewardIcons::AddResources(icons, stages->StageRewardResource);
  }
  _items->SetItems(icons);
}

void AllianceVaultRewardUIMediator::Tell(const std::string& hint) {
  _hint->SetText(hint);
  SetVisible(_hint, !hint.empty());
}

void AllianceVaultRewardUIMediator::ShowPackage() {
  const State state = Given().slotState;
  _title->SetText(Utils::I18N("alliance_vault_uppercase_rewards"));
  SetVisible(_btnReward, false);
  // Hidden unless the leader can grant right now. Other members get a hint in its place when the
  // package is waiting.
  SetVisible(_btnGrant, state == State::Slot_WatiOpen && Vault().IsAllianceCreator());
  std::string hint;
  if (state == State::Slot_Opened) {
    std::string names;
    for (const int64_t uid : Given().packReceiver) {
      // A receiver whose user info isn't there is left out of the names.
      if (const auto user = DBRefer::UserInfoDatabase().FindCell(uid)) names += user->name;
    }
    hint = Utils::I18N("alliance_vault_reward_distributed_tip", "0", names);
  } else if (state == State::Slot_close) {
    const std::string needed =
        NumUtils::Format(Given().valutSlotReq, NumRuleType::SHOW_ADVANCED_ABBR, RoundOffType::ROUND_UP);
    hint = UIUtils::Colorful(Utils::I18N("alliance_vault_gather_amount_tip", "0", needed),
                             ColorConstant::TEXT_RED);
  } else if (!Vault().IsAllianceCreator()) {
    hint = Utils::I18N("id_alliance_leader_only_tip");
  }
  Tell(hint);
}

void AllianceVaultRewardUIMediator::ShowReward() {
  const State state = Given().slotState;
  const std::string needed =
      NumUtils::Format(Given().valutSlotReq, NumRuleType::SHOW_ADVANCED_ABBR, RoundOffType::ROUND_UP);
  _title->SetText(Utils::I18N("alliance_vault_uppercase_dividends"));
  SetVisible(_btnGrant, false);
  SetVisible(_btnReward, true);
  // Unlike the grant button, this one stays in sight and is merely disabled when the stage is
  // closed or already claimed.
  BrimGUIUtils::ButtonEnable(*_btnReward, state == State::Slot_WatiOpen);
  Tell(state == State::Slot_close    ? Utils::I18N("alliance_vault_gather_amount_tip", "0", needed)
       : state == State::Slot_Opened ? Utils::I18N("alliance_vault_reward_claimed_tip")
                                     : "");
}

void AllianceVaultRewardUIMediator::OnRewardBtnClick() {
  NLogger::LogChannel(AllianceVaultModule::ChannelName, "OnRewardBtnClick");
  AllianceVaultModule& vault = Vault();
  vault.SendGetClaimReward(_btnReward, Given().index)
      .Then(&vault,
            [index = Given().index] {
              // The cache comes first, then the vault's window if it is open, so both show the
              // stage as claimed without a new request.
              Vault().SetCacheRewardOpened(index);
              if (auto* window = FindWindow<AllianceVaultUIMediator>()) window->SetRewardOpened(index);
              HudItemCollectionParameter gains;
              // The gains shown are read from the level's stages, not from the answer; without
              // stages the display opens empty.
              if (const auto* stages = Vault().GetUserAllianceLevelRobConfig()) {
                for (const Reward& reward : stages->StageRewardResource)
                  gains.AddResource(reward.i_id, reward.num);
              }
              Open<HudItemCollectionMediator>(std::move(gains));
            })
      .Else(this, [this] { CloseSelf(); });
}

void AllianceVaultRewardUIMediator::OnGrantBtnClick() {
  NLogger::LogChannel(AllianceVaultModule::ChannelName, "OnGrantBtnClick");
  // Copied before CloseSelf, so that the next window doesn't depend on the parameter of one that
  // is closing.
  const int32_t index = Given().index;
  CloseSelf();
  // Nothing is granted yet: the receiver is still to be chosen there, and only the stage is passed
  // on.
  Open<AllianceVaultGrantSelectUIMediator>({.index = index});
}
