// DiyLotteryCreateUIMediator: fills the lottery's pool with nine rewards of three tiers.
#include "data/config/lottery.h"
#include "engine/ui/event_system.h"
#include "game/base/common_constant.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/features/daily/lottery/diy_lottery_module.h"
#include "game/features/daily/lottery/lottery_parts.h"
#include "game/features/daily/lottery/parameters.h"
#include "game/ui/message_boxes.h"
#include "net/requests/diy_lottery.h"

// Lets the player put together the pool of rewards for the raffle and sends it to the server. The
// chosen ids live in a list of the lottery module, reached through Pool(), so they outlast the
// window. A tap goes from OnLotteryBankItemClick to Choose, which changes the pool; ShowPool and
// ShowTier then redraw both sides, and after a short wait a full tier gives way to one with room.
// SendPool sends the ids after a confirmation, and the raffle opens on success.
class DiyLotteryCreateUIMediator : public Window<DiyLotteryCreateParameter> {
 public:
  using Self = DiyLotteryCreateUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  // The values equal the Rank of the reward rows and are one more than the tab's index; the code
  // casts between the three, so they can't be renumbered alone.
  enum class LotteryTier { LOTTERY_TIER1 = 1, LOTTERY_TIER2 = 2, LOTTERY_TIER3 = 3 };
  static constexpr int TierCount = 3;

  void OnOpen(const DiyLotteryCreateParameter& given) override;
  void OnShow() override { ModuleRefer::DiyLotteryModule().SendDiyLotteryGetInfo(); }

  void OnTierChosen(int tab);
  void ShowPool();
  void ShowTier();
  void OnLotteryBankItemClick(const GenericEvent& event);
  bool Choose(const DiyLotteryMainConfigCell& reward);
  void TryAutoGoNextAvalibaleTab();
  void OnClearSelectClick();
  void OnStartLotteryGame();
  void SendPool();
  void OnGetDiyLotteryConfirm();
  void OnDiyLotteryEnableChanged();

  int32_t GetGroupTierMaxCount(LotteryTier tier) const;
  int32_t GetSelectTierItemCount(LotteryTier tier) const;
  bool IsFull(LotteryTier tier) const { return GetSelectTierItemCount(tier) >= GetGroupTierMaxCount(tier); }
  // A reference to the module's own list, not a copy: the raffle window fills the same list before
  // a new game.
  static std::vector<int32_t>& Pool() { return ModuleRefer::DiyLotteryModule().PreSelectedLotteryItemList(); }

  Ref<TableView> _lotterySelectGrid;
  Ref<engine::Button> _confirmButton;
  Ref<TabPages> _tierTabs;
  Ref<engine::Text> _chooseHint;
  Ref<TableView> _lotteryBankGrid;

  // Set first thing in OnOpen; ShowTier and the tier limits read it without a null check.
  const DiyLotteryGroupConfigCell* groupConfigCell = nullptr;
  LotteryTier _activeLotteryTier = LotteryTier::LOTTERY_TIER1;
  // Changing the tab and clearing the pool raise it too, which cancels a move that is still
  // waiting.
  int _choice = 0;  // counts taps, so that only the last one leads on to the next tier
  int _topMessageBox = -1;
};

REGISTER_WINDOW(DiyLotteryCreateUIMediator);

namespace {

std::vector<int32_t> SamplePool() {
  std::vector<int32_t> pool;
  const int32_t group = ConfigRefer::DiyLotteryGroupConfig().s2i("lottery_harvest");
  for (const int32_t tier : {1, 2, 3}) {
    const auto rewards = ConfigRefer::DiyLotteryMainConfig().GetLotteryMainConfigCellByRank(group, tier);
    // The first and last reward of each tier make six ids, short of a full pool. A tier without
    // rewards would break front() and back().
    pool.push_back(rewards.front()->InternalId);
    pool.push_back(rewards.back()->InternalId);
  }
  return pool;
}

}  // namespace

void DiyLotteryCreateUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_lucky_draw").Sample([] {
    // The pool isn't part of the parameter, so the sample fills the module's list itself. Both use
    // the same group, or OnOpen would drop the ids.
    Pool() = SamplePool();
    return DiyLotteryCreateParameter{ConfigRefer::DiyLotteryGroupConfig().s2i("lottery_harvest")};
  });
  window.Header().Part({}).With<DiyLotteryCurrency>().Name("p_currency").Size(314, 48);
  auto [left, right] = window.Columns(2, 3);
  left.Heading("lucky_draw_rewards_pool_title").Centered();
  left.Card()
      .Grow()
      .List<DiyLotteryItemCell>(BIND(_lotterySelectGrid, "p_item_table_left"), 3)
      .Empty("lucky_draw_pool_empty");
  left.Card().Paragraph("lucky_draw_tip").Centered();
  Pane foot = left.Foot();
  foot.Button("id_uppercase_clear", &Self::OnClearSelectClick).Name("p_btn_clear").Red();
  foot.Button(BIND(_confirmButton, "p_btn_confirm"), "lucky_draw_confirm_button", &Self::OnStartLotteryGame);

  right.Heading("lucky_draw_choose_rewards_title").Centered();
  Pane tabs = right.Tabs(BIND(_tierTabs, "p_tabs"), &Self::OnTierChosen);
  tabs.Tab("id_step_num", "p_tab_1_nml").Tab("id_step_num", "p_tab_2_nml").Tab("id_step_num", "p_tab_3_nml");
  Pane count = right.Row().Centered();
  count.Text("id_chosen").AlignRight();
  count.Row().AlignLeft().Bold().Text(BIND(_chooseHint, "p_text_choose_hint"));
  right.Card().Grow().List<DiyLotteryItemCell>(BIND(_lotteryBankGrid, "p_item_table_right"), 5);
}

void DiyLotteryCreateUIMediator::OnOpen(const DiyLotteryCreateParameter& given) {
  groupConfigCell = ConfigRefer::DiyLotteryGroupConfig().Find(given.i_group);
  // Leaves before the listeners are set up, since their handlers need the group's row.
  if (groupConfigCell == nullptr) {
    CloseSelf();
    return;
  }
  // Another event has other rewards.
  std::erase_if(Pool(), [&given](int32_t id) {
    // Ids without a row go as well, because GetSelectTierItemCount reads the Rank of each id
    // without a null check.
    const auto* reward = ConfigRefer::DiyLotteryMainConfig().Find(id);
    return reward == nullptr || reward->Group != given.i_group;
  });
  for (int tab = 0; tab < TierCount; ++tab) {
    _tierTabs->SetCaption(tab, Utils::I18N("id_step_num", "0", tab + 1));
  }
  Listen().Event<GenericEvent>(EventConstant::LOTTERY_BANK_ITEM_CLICK, &Self::OnLotteryBankItemClick);
  Listen().Event(EventConstant::LOTTERY_ENABLE_STATE_CHANGE, &Self::OnDiyLotteryEnableChanged);
  ShowPool();
  // ShowTier isn't called here: the first filling of the bank is left to OnTierChosen, which
  // Describe ties to the tabs.
  _tierTabs->Select(0);
}

void DiyLotteryCreateUIMediator::ShowPool() {
  std::vector<DiyLotteryItemData> items;
  for (const int32_t id : Pool()) {
    items.push_back({.configCell = ConfigRefer::DiyLotteryMainConfig().Find(id)});
  }
  _lotterySelectGrid->SetItems(items);
  SetGray(_confirmButton, Pool().size() < DiyLotteryInfoPayload::PoolSize);  // a tap says what is missing
}

void DiyLotteryCreateUIMediator::OnTierChosen(int tab) {
  ++_choice;
  _activeLotteryTier = static_cast<LotteryTier>(tab + 1);
  ShowTier();
  // Kept out of ShowTier, which also runs after each accepted tap and would then throw the player
  // back to the top.
  _lotteryBankGrid->MoveToTop();
}

void DiyLotteryCreateUIMediator::ShowTier() {
  std::vector<DiyLotteryItemData> items;
  for (const auto* reward : ConfigRefer::DiyLotteryMainConfig().GetLotteryMainConfigCellByRank(
           groupConfigCell->InternalId, static_cast<int32_t>(_activeLotteryTier))) {
    items.push_back({reward, std::ranges::count(Pool(), reward->InternalId) > 0});
  }
  _lotteryBankGrid->SetItems(items);

  // With two chosen and a limit of three this gives a red 2 and a green /3; the third choice turns
  // the number green as well.
  const std::string count = std::to_string(GetSelectTierItemCount(_activeLotteryTier));
  const std::string most = Format("/{0}", GetGroupTierMaxCount(_activeLotteryTier));
  _chooseHint->SetText(
      BrimGUIUtils::GetColoredText(
          IsFull(_activeLotteryTier) ? ColorConstant::TEXT_GREEN : ColorConstant::TEXT_RED, count) +
      BrimGUIUtils::GetColoredText(ColorConstant::TEXT_GREEN, most));
}

int32_t DiyLotteryCreateUIMediator::GetGroupTierMaxCount(LotteryTier tier) const {
  switch (tier) {
    case LotteryTier::LOTTERY_TIER1:
      return groupConfigCell->Rank_1Max;
    case LotteryTier::LOTTERY_TIER2:
      return groupConfigCell->Rank_2Max;
    case LotteryTier::LOTTERY_TIER3:
      return groupConfigCell->Rank_3Max;
  }
  // A limit of 0 makes IsFull true, so Choose has no room for a reward whose Rank is outside the
  // three tiers.
  return 0;
}

int32_t DiyLotteryCreateUIMediator::GetSelectTierItemCount(LotteryTier tier) const {
  return static_cast<int32_t>(std::ranges::count_if(Pool(), [tier](int32_t id) {
    return ConfigRefer::DiyLotteryMainConfig().Find(id)->Rank == static_cast<int32_t>(tier);
  }));
}

void DiyLotteryCreateUIMediator::OnLotteryBankItemClick(const GenericEvent& event) {
  const auto* reward = std::any_cast<const DiyLotteryMainConfigCell*>(&event.userData);
  // userData must hold exactly a const DiyLotteryMainConfigCell*, or any_cast gives null and the
  // tap is ignored. Choose comes last because it changes the pool: the second tap of a double
  // click would otherwise undo the first.
  if (reward == nullptr || engine::EventSystem::IsDoubleClick() || !Choose(**reward)) {
    return;
  }
  ShowPool();
  ShowTier();
  constexpr float SecondsToLook = 0.5f;
  // Each tap keeps its own number. Taps at 0 and 0.3 seconds may get 4 and 5: the first timer, at
  // 0.5, finds 5 and does nothing; the second, at 0.8, moves on.
  Listen().After(SecondsToLook, [this, choice = ++_choice] {
    if (choice == _choice) {
      TryAutoGoNextAvalibaleTab();
    }
  });
}

/// Puts a reward into the pool or takes it out. False when there is no room for it.
bool DiyLotteryCreateUIMediator::Choose(const DiyLotteryMainConfigCell& reward) {
  // Taking out is tried first, so it works even when the pool or the tier is full.
  if (std::erase(Pool(), reward.InternalId) > 0) {
    return true;
  }
  const bool isPoolFull = Pool().size() >= DiyLotteryInfoPayload::PoolSize;
  if (isPoolFull || IsFull(static_cast<LotteryTier>(reward.Rank))) {
    Toast(isPoolFull ? "toast_lucky_draw_rewards_pool_full" : "toast_lucky_draw_rewards_step_full");
    return false;
  }
  Pool().push_back(reward.InternalId);
  return true;
}

/// From a full tier to the next one that still has room.
void DiyLotteryCreateUIMediator::TryAutoGoNextAvalibaleTab() {
  if (!IsFull(_activeLotteryTier)) {
    return;
  }
  const int present = static_cast<int>(_activeLotteryTier) - 1;
  for (int step = 1; step < TierCount; ++step) {
    // Goes round the tabs: from tier 2, present is 1 and next is 2, then 0, so tier 3 is tried
    // before tier 1. If all are full, the tab stays.
    const int next = (present + step) % TierCount;
    if (!IsFull(static_cast<LotteryTier>(next + 1))) {
      _tierTabs->Select(next);
      return;
    }
  }
}

void DiyLotteryCreateUIMediator::OnClearSelectClick() {
  ++_choice;
  Pool().clear();
  ShowPool();
  ShowTier();
}

void DiyLotteryCreateUIMediator::OnStartLotteryGame() {
  if (Pool().size() < DiyLotteryInfoPayload::PoolSize) {
    Toast("toast_lucky_draw_rewards_not_complete");
    return;
  }
  // The box's number is kept for OnDiyLotteryEnableChanged, which hands it to TellStop; it is -1
  // until a box has been opened.
  _topMessageBox = Open<MessageBoxOneMediator>({.Title = Utils::I18N("id_uppercase_confirm_selection"),
                                                .Content = Utils::I18N("lucky_draw_confirm_description"),
                                                .ButtonText = Utils::I18N("id_uppercase_confirm"),
                                                .ConfirmCallback = Weakly(this, &Self::SendPool)});
}

void DiyLotteryCreateUIMediator::SendPool() {
  Json pool = Json::Array();
  // The pool is read when the player confirms, not when the box opens, and goes out in the order
  // of choosing.
  for (const int32_t id : Pool()) {
    pool.Add(id);
  }
  SendRequest(DiyLotteryConfirmParameter(pool), Lockable::Screen()).Then(this, &Self::OnGetDiyLotteryConfirm);
}

/// Only now is the choice forgotten: after a refusal the player can try again.
void DiyLotteryCreateUIMediator::OnGetDiyLotteryConfirm() {
  Pool().clear();
  CloseSelf();
  ModuleRefer::DiyLotteryModule().OpenRaffleLotteryUI();
}

void DiyLotteryCreateUIMediator::OnDiyLotteryEnableChanged() {
  if (ModuleRefer::DiyLotteryModule().State() != DiyLotteryActivityState::DIY_GOING) {
    ModuleRefer::DiyLotteryModule().TellStop(_topMessageBox);
  }
}
