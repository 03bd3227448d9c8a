// CommunityUIMediator: the game's pages, and the reward for visiting one. CommunityGuideUIMediator invites
// there.
#include "data/config/game_configs.h"
#include "data/config/items.h"
#include "data/config/platform.h"
#include "engine/system/application.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_refer.h"
#include "game/features/chat/community/community_module.h"
#include "game/features/chat/parameters.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/kit.h"
#include "net/requests/player.h"
#include "util/ui/ui_extension.h"

// Shows the channel's social pages as cards and lets the player claim an item after opening one.
// CommunityUIMediator feeds each card a page and a callback. A click on the card opens the link,
// sets IsOpenUrl in CommunityModule and calls back, which enables the claim button. The claim goes
// out through the module, and its success hides the reward panel. Both flags live in the module
// and not in the window, so a window that is opened again starts from the same state.
struct CommunityChannelData {
  const SocialPlatformConfigCell* cell = nullptr;
  // Called without a check after a click, so whoever feeds a card has to set it.
  Delegate<void()> callback;  // once the page has been opened
};

// One page with its icon, text and button. It keeps no progress of its own: what the click
// achieves is written to CommunityModule and passed on through the callback.
class CommunityChannelItem : public Part<CommunityChannelData> {
 public:
  using Self = CommunityChannelItem;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const CommunityChannelData& page) override;
  void OnOperationCallBack();

  Ref<engine::Image> _icon;
  Ref<engine::Text> _description;
  Ref<engine::Button> _openButton;
  Ref<engine::Text> _openText;
};

REGISTER_PART(CommunityChannelItem);

void CommunityChannelItem::Describe(WindowDescription<Self>& part) {
  Pane card = part.CardRow();
  card.Image(BIND(_icon, "icon_community")).Size(84, 84);
  card.Paragraph(BIND(_description, "p_text_instagram_discription"));
  card.Button(BIND(_openButton, "p_btn_instagram"), "", &Self::OnOperationCallBack)
      .Size(190, 0)
      .Caption(BIND(_openText, "p_text_instagram"));
}

void CommunityChannelItem::OnFeed(const CommunityChannelData& page) {
  ShowSprite(_icon, page.cell->Icon);
  _description->SetText(Utils::I18N(page.cell->Localization));
  _openText->SetText(Utils::I18N(page.cell->ButtonLocalization));
}

void CommunityChannelItem::OnOperationCallBack() {
  engine::Application::OpenUrl(Item().cell->Link);
  // The flag has to be set before the callback runs, because UpdateClaimButton reads it there. In
  // the other order the button would stay disabled until the next click or the next opening.
  ModuleRefer::CommunityModule().IsOpenUrl = true;
  Item().callback();
}

class CommunityUIMediator : public Window<> {
 public:
  using Self = CommunityUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  // Null when either the constant or the item it names is missing from the tables. Both users
  // check for that.
  static const ItemlistConfigCell* RewardItem();

  void OnOpen() override;
  void GenerateRewardList();
  void GenerateChannelList();
  void UpdateClaimButton() {
    // SetDisable takes the opposite of the flag: IsOpenUrl false disables the button, true enables
    // it.
    UIExtension::SetDisable(*_claimButton, !ModuleRefer::CommunityModule().IsOpenUrl);
  }
  void OnGetRewardCallBack();
  void GainLikeRewardCallBack();

  Ref<engine::SceneObject> _rewardPanel;
  Ref<BaseIcon> _rewardIcon;
  Ref<engine::Text> _rewardName;
  Ref<engine::Button> _claimButton;
  Ref<PartList> _channels;
};

REGISTER_WINDOW(CommunityUIMediator);

void CommunityUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_community");
  Pane reward = window.CardRow(BIND(_rewardPanel, "p_slot_rewards")).On("sp_card_on");
  reward.Part(BIND(_rewardIcon, "p_item_avatar")).Size(84, 84);
  Pane about = reward.Column().Spacing(2);
  about.Text(BIND(_rewardName)).Bold();
  about.Paragraph("community_follow_rewards_description");
  reward.Button(BIND(_claimButton, "p_btn_claim"), "id_uppercase_claim", &Self::OnGetRewardCallBack)
      .Green()
      .Size(190, 0);
  // The text in Empty is for a channel without pages, for which GetPlatformCellList returns an
  // empty list.
  window.Scroll().Repeat<CommunityChannelItem>(BIND(_channels, "p_root")).Empty("community_no_pages");
}

const ItemlistConfigCell* CommunityUIMediator::RewardItem() {
  const auto* constant = ConfigRefer::GameConfigsConfig().Find(GameConfigNameConstant::SOCIAL_LIKE_REWARD);
  // The constant's value is the key into the item table, so the lookup takes two steps and either
  // may fail.
  return constant ? ConfigRefer::ItemlistConfig().Find(constant->Value) : nullptr;
}

void CommunityUIMediator::OnOpen() {
  GenerateRewardList();
  GenerateChannelList();
  // A page may have been opened during an earlier visit to this window, so the button's state is
  // taken from the module and not assumed to be disabled.
  UpdateClaimButton();
  Listen().Success<PlayerGainLikeRewardParameter>(&Self::GainLikeRewardCallBack);
}

void CommunityUIMediator::GenerateRewardList() {
  const ItemlistConfigCell* item = RewardItem();
  // The panel depends on the claim alone, the icon on the item alone. Without an item in the
  // tables the panel can still be seen, but has no icon.
  SetVisible(_rewardPanel, !ModuleRefer::CommunityModule().IsGotReward);
  SetVisible(_rewardIcon, item != nullptr);
  if (item != nullptr) {
    _rewardIcon->FeedData(IconOf::Item(item->InternalId));
    _rewardName->SetText(item->LocColorName());
  }
}

void CommunityUIMediator::GenerateChannelList() {
  // The cards are added one by one, so a second call without this would show each page twice.
  _channels->Clear();
  for (const auto* page : ModuleRefer::CommunityModule().GetPlatformCellList()) {
    // The window hands over its own UpdateClaimButton, and so a click in a card reaches the button
    // outside the list.
    _channels->Add<CommunityChannelItem>().Feed({page, Weakly(this, &Self::UpdateClaimButton)});
  }
}

void CommunityUIMediator::OnGetRewardCallBack() {
  // Without an item there is no id to send, and the press has no effect.
  if (const ItemlistConfigCell* item = RewardItem()) {
    ModuleRefer::CommunityModule().SendGetReward(item->InternalId);
  }
}

void CommunityUIMediator::GainLikeRewardCallBack() {
  // Only the view changes here. CommunityModule listens for the same success and sets IsGotReward,
  // which keeps the panel hidden when the window is opened again.
  SetVisible(_rewardPanel, false);
}

// An invitation that leads to CommunityUIMediator. It neither reads nor changes the state in
// CommunityModule.
class CommunityGuideUIMediator : public Window<> {
 public:
  using Self = CommunityGuideUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnGotoButtonCallBack() { Open<CommunityUIMediator>(); }
};

REGISTER_WINDOW(CommunityGuideUIMediator);

void CommunityGuideUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog("id_uppercase_join_the_community");
  Pane row = window.Row();
  row.Stage().Size(190, 190).Image("sp_icon_community");
  row.Paragraph("community_invite_description");
  window.Foot().Button("id_uppercase_not_now", &Self::CloseSelf).Name("p_btn_not_now");
  window.Foot().Button("id_uppercase_go_to_follow", &Self::OnGotoButtonCallBack).Name("p_btn_go_to");
}
