// WoundedCompensationRewardUIMediator: what one step of a score bar brings.
#include "data/activity_items.h"
#include "data/config/battle.h"
#include "game/features/activity/compensation/parameters.h"
#include "game/features/activity/gold_event/reward_items.h"
#include "game/features/guidance/quests/timer_buff_slot.h"

// Serves any step of a score bar: rewards, hint and claim state come through
// IActivityProgressItem, and only ShowBuff asks for the concrete type. Claiming is left to whoever
// opened the window.
class WoundedCompensationRewardUIMediator : public Window<WoundedCompensationRewardParameter> {
 public:
  using Self = WoundedCompensationRewardUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const WoundedCompensationRewardParameter& given) override;
  void OnShow() override;
  void ShowRewards(const IActivityProgressItem& step);
  void ShowBuff();
  void ShowState();
  void OnCliamClick();

  Ref<engine::Text> _titleText;
  Ref<PartList> _rewards;
  Ref<engine::SceneObject> _buffInfoObj;
  Ref<TimerQuestBuffSlot> _buffSlot;
  Ref<engine::Text> _hintText;
  Ref<engine::Button> _claimBtn;
  Ref<engine::Text> _claimText;
};

REGISTER_WINDOW(WoundedCompensationRewardUIMediator);

void WoundedCompensationRewardUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Title(BIND(_titleText, "p_dlg_title_text")).Size(720, 0).Sample([] {
    return WoundedCompensationRewardParameter{.activityCell =
                                                  ConfigRefer::WoundedStepRewardConfig().Rows()[0]};
  });
  window.Repeat<GoldEventRankRewardItem>(BIND(_rewards, "p_item_table"), 2);
  Pane buff = window.Column(BIND(_buffInfoObj, "p_content_buff"));
  buff.Text("rewards_claim_benefits_activate").Name("p_text_discription").Centered();
  buff.Part(BIND(_buffSlot, "p_buff_info"));
  window.Text(BIND(_hintText, "p_text_hint")).Centered();
  window.Foot()
      .Button(BIND(_claimBtn, "p_btn_claim"), "id_uppercase_claim", &Self::OnCliamClick)
      .Caption(BIND(_claimText, "p_text_claim"));
}

void WoundedCompensationRewardUIMediator::OnOpen(const WoundedCompensationRewardParameter& given) {
  _titleText->SetText(Utils::I18N(given.title));
  // The state of a step can change while the window is open, through a claim or the passing of
  // time, so it is asked for each second.
  Listen().EverySecond(&Self::ShowState);
}

// Without a step only the title is shown. The rewards and the buff are filled in here and not on
// the tick, as only the state is expected to change.
void WoundedCompensationRewardUIMediator::OnShow() {
  const IActivityProgressItem* step = Given().activityCell;
  if (step == nullptr) {
    return;
  }
  ShowRewards(*step);
  ShowBuff();
  ShowState();
}

/// What has ended can't be claimed any more.
void WoundedCompensationRewardUIMediator::ShowState() {
  // The tick calls this directly, past the check in OnShow, so it needs its own check for null.
  const IActivityProgressItem* step = Given().activityCell;
  if (step == nullptr) {
    return;
  }
  _hintText->SetText(step->GetStateHint());
  // The caption tells a claimed step from one that can't be claimed yet; the button is disabled
  // for both.
  _claimText->SetText(Utils::I18N(step->IsActivityClaimed() ? "id_uppercase_claimed" : "id_uppercase_claim"));
  BrimGUIUtils::ButtonEnable(*_claimBtn, step->IsActivityCanClaim());
}

void WoundedCompensationRewardUIMediator::ShowRewards(const IActivityProgressItem& step) {
  _rewards->SetItems(ListRewards(step.GetItemReward(), step.GetResourceReward()));
}

/// Only steps of the compensation bring buffs.
void WoundedCompensationRewardUIMediator::ShowBuff() {
  // The cast gives null for another kind of step as well as for no step, and either way the buff's
  // block is hidden.
  const auto* step = dynamic_cast<const WoundedStepRewardConfigCell*>(Given().activityCell);
  const bool hasBuff = step && !step->BuffReward.empty();
  SetVisible(_buffInfoObj, hasBuff);
  if (hasBuff) {
    // Only the first entry is shown, as there is a single slot; the check for an empty BuffReward
    // above makes begin() valid.
    const auto& [buff, seconds] = *step->BuffReward.begin();
    // The slot is made for rows of the player's running buffs, but this one is not his yet. So a
    // row is made up for display, as if the buff began now: at time 1000 with 600 seconds it ends
    // at 1600. It is not put into the database.
    const auto row = std::make_shared<UserTimerBuffDatabaseCell>();
    row->i_buff = buff;
    row->end_time = static_cast<int32_t>(ServerTime::Now()) + seconds;
    _buffSlot->Feed(row);
  }
}

// Sends nothing itself and leaves the window open; once the step counts as claimed, the next tick
// changes the caption and disables the button.
void WoundedCompensationRewardUIMediator::OnCliamClick() {
  if (Given().activityCell && Given().onCliamClick) {
    Given().onCliamClick(*Given().activityCell);
  }
}
