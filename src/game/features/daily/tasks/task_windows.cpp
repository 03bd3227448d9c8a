// DailyActivityDetailUIMediator tells of one task; DailyActivityRewardsUIMediator opens one chest.
#include "data/config/daily_reward.h"
#include "data/db/user_info_ext.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/daily/tasks/daily_activity_module.h"
#include "game/features/daily/tasks/parameters.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/icons/icon_cells.h"
#include "game/ui/icons/piece_icon.h"
#include "game/ui/kit.h"
#include "game/ui/sound_when_done.h"
#include "net/requests/daily_reward.h"

// Shows the task it was given and follows its points while open. Without a task the window keeps
// its bare layout and listens to nothing.
class DailyActivityDetailUIMediator : public Window<DailyActivityDetailParameter> {
 public:
  using Self = DailyActivityDetailUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const DailyActivityDetailParameter& given) override;
  void ShowPoints();
  // The cell needs no null check here, because OnOpen hides the button when there is no cell.
  void OnGotoClick() { ModuleRefer::GuideModule().Execute(Given().cell->GetGotoIdNew()); }

  Ref<engine::Text> _title;
  Ref<engine::Image> _icon;
  Ref<engine::Text> _desc;
  Ref<engine::Text> _ongoingPoints;
  Ref<engine::Text> _completePoints;
  Ref<engine::Button> _gotoButton;
};

// Lists what a chest holds and lets the player claim it. The contents are filled once on opening,
// whereas the claim state is worked out again at each change of the daily activity.
class DailyActivityRewardsUIMediator : public Window<DailyActivityRewardsParameter> {
 public:
  using Self = DailyActivityRewardsUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const DailyActivityRewardsParameter& given) override;
  void ShowRewards();
  void ShowClaimState();
  void OnRewardClick();

  Ref<TableView> _tableView;
  Ref<engine::Text> _requirement;
  Ref<engine::Text> _claimedHint;
  Ref<engine::Button> _claimButton;
};

REGISTER_WINDOW(DailyActivityDetailUIMediator);
REGISTER_WINDOW(DailyActivityRewardsUIMediator);

void DailyActivityDetailUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Title(BIND(_title, "p_popup_title_text")).Sample([] {
    return DailyActivityDetailParameter{ConfigRefer::DailyRewardTypeConfig().Find("daily_trained")};
  });
  Pane about = window.CardRow();
  about.Image(BIND(_icon, "p_icon_activity")).Size(130, 130);
  about.Paragraph(BIND(_desc, "p_text_discription")).Lines(4);
  Pane points = window.CardRow();
  points.Text("id_points");
  points.Text(BIND(_ongoingPoints, "p_value_in_progress")).AlignRight().Bold();
  points.Text(BIND(_completePoints, "p_value_complete")).AlignRight().Bold().Tinted({0.15f, 0.5f, 0.1f, 1});
  window.Foot().Button(BIND(_gotoButton, "p_btn_go_to"), "id_uppercase_go_to", &Self::OnGotoClick);
}

void DailyActivityDetailUIMediator::OnOpen(const DailyActivityDetailParameter& given) {
  // A task without a positive goto id has nowhere to lead, so its button is hidden. This line
  // stands before the null check so that the button is hidden without a cell too.
  SetVisible(_gotoButton, given.cell != nullptr && given.cell->GetGotoIdNew() > 0);
  if (given.cell == nullptr) {
    return;
  }
  _title->SetText(given.cell->GetLocName());
  _desc->SetText(given.cell->GetLocDesc());
  ShowSprite(_icon, given.cell->GetImage());
  ShowPoints();
  // Registered only after the null check, which is why ShowPoints can use the cell directly.
  Listen().Event(EventConstant::DAILY_ACTIVIEY_CHANGED, &Self::ShowPoints);
}

void DailyActivityDetailUIMediator::ShowPoints() {
  const int32_t score = Given().cell->GetCurScore();
  const int32_t most = Given().cell->GetMaxScore();
  const std::string points = AmountFormat::Whole(score) + "/" + AmountFormat::Whole(most);
  // Both texts get the same string and differ in tint alone; the two lines below choose which is
  // seen. With a maximum of 20, a score of 20 counts as complete and 19 as ongoing.
  _completePoints->SetText(points);
  _ongoingPoints->SetText(points);
  SetVisible(_completePoints, score >= most);
  SetVisible(_ongoingPoints, score < most);
}

void DailyActivityRewardsUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_daily_rewards").Size(760, 440).Sample([] {
    return DailyActivityRewardsParameter{ConfigRefer::DailyRewardConfig().Find("daily_chest_4")};
  });
  window.List<TableViewBaseIconComponent>(BIND(_tableView, "p_item_table"), 5).Centered();
  window.Text(BIND(_requirement, "p_text_requirement")).Centered().Bold();
  window.Text(BIND(_claimedHint, "p_text_claimed_hint"), "id_uppercase_claimed").Centered().Bold();
  window.Foot().Button(BIND(_claimButton, "p_btn_claim"), "id_uppercase_claim", &Self::OnRewardClick);
}

void DailyActivityRewardsUIMediator::OnOpen(const DailyActivityRewardsParameter& given) {
  // Without a chest nothing else is filled in. ShowRewards, ShowClaimState and OnRewardClick all
  // dereference the cell, and they are reachable only when it is set.
  SetVisible(_claimButton, given.cell != nullptr);
  if (given.cell != nullptr) {
    ShowRewards();
    ShowClaimState();
    Listen().Event(EventConstant::DAILY_ACTIVIEY_CHANGED, &Self::ShowClaimState);  // midnight too
  }
}

void DailyActivityRewardsUIMediator::ShowRewards() {
  const DailyActivityModule& tasks = ModuleRefer::DailyActivityModule();
  const DailyRewardConfigCell& chest = *Given().cell;
  std::vector<IconOf::Data> icons;
  // The icons are appended group by group: items first, then resources, then pieces. Each group
  // keeps the order of ids in which the module returns it.
  for (const auto& [id, count] : tasks.GetRewardItems(chest)) {
    icons.push_back(IconOf::Named(IconOf::Item(id, count)));
  }
  for (const auto& [id, count] : tasks.GetRewardResources(chest)) {
    icons.push_back(IconOf::Named(IconOf::Resource(id, count)));
  }
  for (const auto& [id, count] : tasks.GetCollectRewards(chest)) {
    icons.push_back(IconOf::Named(IconOf::Piece(id, count)));
  }
  _tableView->SetItems(icons);
}

void DailyActivityRewardsUIMediator::ShowClaimState() {
  const auto& player = ModuleRefer::PlayerModule().UserInfoExt();
  const DailyRewardConfigCell& chest = *Given().cell;
  // A missing player row counts as not reached, so the requirement is shown and the claimed hint
  // is not.
  const bool isReached = player && player->UserDailyPoint() >= chest.ReqScore;
  _requirement->SetText(Utils::I18N("id_requires_num_points", "0", chest.ReqScore));
  // With a required score of 60, a player at 40 sees the requirement. At 60 it gives way to the
  // claimed hint if the chest has been claimed, and to neither text if it has not. The button
  // follows the chest's own answer, separately from these texts.
  SetVisible(_requirement, !isReached);
  SetVisible(_claimedHint, isReached && chest.IsActivityClaimed());
  BrimGUIUtils::ButtonEnable(*_claimButton, chest.IsActivityCanClaim());
}

void DailyActivityRewardsUIMediator::OnRewardClick() {
  // The button goes along as the request's lockable, and the window closes itself through Then.
  // The module takes care of the rewards flying in, so they don't depend on this window staying
  // open.
  PlayWhenDone(PrefabPathConstant::SFX_CLAIM, ModuleRefer::DailyActivityModule().RequestDailyRewardOpenChest(
                                                  Given().cell->InternalId, _claimButton))
      .Then(this, &Self::CloseSelf);
}
