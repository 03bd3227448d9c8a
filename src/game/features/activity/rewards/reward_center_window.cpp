// ActivityRewardCenterMainUIMediator: the hall where rewards wait until they are collected or expire.
#include "data/config/items.h"
#include "data/config/resources.h"
#include "framework/core/n_logger.h"
#include "framework/ui/tap_meaning.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/activity/gold_event/reward_items.h"
#include "game/features/activity/rewards/activity_reward_center_module.h"
#include "game/ui/windows/help_box.h"
#include "util/ui/ui_utils.h"

// Shows the rewards as a list on the right and the chosen one's contents on the left. UpdateList
// fetches and sorts the rewards, decides which is chosen and hands it to SelectItem, which refills
// the list and the details. A tap on a cell comes back to SelectItem through the delegate in the
// cell's data. Collecting goes to the module, whose change event leads to UpdateList again. Cells
// count down by themselves and report an expired reward to the module, which closes the same
// circle.
DECLARE_WINDOW(ActivityRewardCenterMainUIMediator, void);

// What the window hands to each cell. The selection belongs to the window: a cell only shows
// isSelected and calls select when it is tapped.
struct ActivityRewardCenterRewardCellData {
  std::shared_ptr<ActivityRewardCenterData> data;
  bool isSelected = false;
  Delegate<void(const std::shared_ptr<ActivityRewardCenterData>&)> select;
};

class ActivityRewardCenterRewardCell : public ListCell<ActivityRewardCenterRewardCellData> {
 public:
  using Self = ActivityRewardCenterRewardCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const ActivityRewardCenterRewardCellData& cell) override;
  void ShowTime();
  void OnClick_btn_slot() { Item().select(Item().data); }
  void OnClick_btn_claim();

  Ref<engine::SceneObject> _baseSlotSelected;
  Ref<engine::Image> _iconEventThumbnail;
  Ref<engine::Text> _textEventName;
  Ref<engine::Text> _textDiscription;
  Ref<engine::Text> _valueTime;
  Ref<engine::Button> _btnClaim;
  Ref<engine::Text> _textClaim;
};

REGISTER_PART(ActivityRewardCenterRewardCell);

void ActivityRewardCenterRewardCell::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 108).CardRow().Name("p_btn_slot").OnClick(&Self::OnClick_btn_slot);
  card.Cover(BIND(_baseSlotSelected, "p_base_slot_selected"), "sp_card_on");
  card.Image(BIND(_iconEventThumbnail, "p_icon_event_thumbnail")).Size(76, 76);
  Pane texts = card.Column().Spacing(0);
  texts.Text(BIND(_textEventName, "p_text_event_name")).Bold();
  texts.Text(BIND(_textDiscription, "p_text_discription")).Small();
  texts.Text(BIND(_valueTime, "p_value_time")).Small();
  card.Button(BIND(_btnClaim, "p_btn_claim"), "id_uppercase_collect", &Self::OnClick_btn_claim)
      .Caption(BIND(_textClaim, "p_text_claim"))
      .With<AnyRowButton>()
      .Size(170, 0);
}

// Collected rewards stay in the list until they expire, so a cell has two looks: with countdown
// and working button, or with the note that all is claimed and a disabled button.
void ActivityRewardCenterRewardCell::OnFeed(const ActivityRewardCenterRewardCellData& cell) {
  const bool canTake = cell.data->CanTake();
  _btnClaim->Get<AnyRowButton>()->Serve(cell.data->RewardId());
  SetVisible(_baseSlotSelected, cell.isSelected);
  ShowSprite(_iconEventThumbnail, cell.data->Icon());
  _textEventName->SetText(cell.data->LocDesc());
  _textDiscription->SetText(Utils::I18N(canTake ? "id_time_remaining" : "id_all_rewards_claimed_tip"));
  _textClaim->SetText(Utils::I18N(canTake ? "id_uppercase_collect" : "id_uppercase_collected"));
  BrimGUIUtils::ButtonEnable(*_btnClaim, canTake);
  SetVisible(_valueTime, canTake);
  if (canTake) {
    Listen().EverySecond(&Self::ShowTime);
    // Fills in the time at once, as the first tick comes a second later.
    ShowTime();
  }
}

/// A reward that has expired leaves the list, and this cell with it.
void ActivityRewardCenterRewardCell::ShowTime() {
  if (const int64_t left = Item().data->RemainTime(); left > 0) {
    _valueTime->SetText(UIUtils::Colorful(Utils::FormatSimpleTime(left), UIUtils::GetCountdownColor(left)));
  } else {
    // The cell doesn't remove itself. The module's event makes the window fetch the list again,
    // and GetRewards leaves out what has no time left.
    ModuleRefer::ActivityRewardCenterModule().SetDirty();
  }
}

void ActivityRewardCenterRewardCell::OnClick_btn_claim() {
  // The button goes along as the locker of the request.
  ModuleRefer::ActivityRewardCenterModule().TakeReward(*Item().data, _btnClaim);
}

class ActivityRewardCenterMainUIMediator : public Window<> {
 public:
  using Self = ActivityRewardCenterMainUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  using Reward = std::shared_ptr<ActivityRewardCenterData>;

  void OnOpen() override;
  void UpdateList();
  void SelectItem(const Reward& selected);
  // Null when there is nothing to show.
  void ShowDetails(const ActivityRewardCenterData* reward);
  void OnClick_btn_claim_all();

  Ref<HelpButton> _compBtnHelp;
  Ref<engine::Text> _textTalk;
  Ref<engine::Text> _textRewards;
  Ref<PartList> _details;
  Ref<TableView> _tableView;
  Ref<engine::Button> _btnClaimAll;

  // In the order of the list on screen, which _place refers to. UpdateList replaces it as a whole.
  std::vector<Reward> _rewards;
  int64_t _chosen = 0;        // the id of the reward that is shown
  std::ptrdiff_t _place = 0;  // in the list
};

REGISTER_WINDOW(ActivityRewardCenterMainUIMediator);

void ActivityRewardCenterMainUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_rewards_hall");
  window.Header().IconButton(BIND(_compBtnHelp, "p_comp_btn_help"), "sp_icon_help");
  auto [left, right] = window.Columns(2, 3);
  Pane talk = left.CardRow();
  talk.Image("sp_icon_rewards_clerk").Size(96, 96);
  talk.Paragraph(BIND(_textTalk, "p_text_talk"));
  left.Heading(BIND(_textRewards, "p_text_rewards"));
  left.Scroll()
      .Repeat<GoldEventRankRewardItem>(BIND(_details, "p_item_table_rewards"))
      .Empty("rewards_hall_no_rewards_yet");
  right.List<ActivityRewardCenterRewardCell>(BIND(_tableView, "p_item_table_events"))
      .Empty("rewards_hall_current_tip");
  right.Foot().Button(BIND(_btnClaimAll, "p_btn_claim_all"), "id_uppercase_collect_all",
                      &Self::OnClick_btn_claim_all);
}

void ActivityRewardCenterMainUIMediator::OnOpen() {
  _compBtnHelp->SetHelpId("help_rewards_hall");
  // The refresh waits because it replaces the list's items, and the event can come from a cell's
  // ShowTime that is still running.
  Listen().Event<ActivityRewardCenterEvent_DataChanged>([this] {
    Listen().After(0, &Self::UpdateList);  // a cell may have raised it
  });
  UpdateList();
}

/// What was chosen stays so; once it has gone, the one in its place is.
void ActivityRewardCenterMainUIMediator::UpdateList() {
  _rewards = ModuleRefer::ActivityRewardCenterModule().GetRewards();
  // Rewards that are equal in status, expiry time and config id keep the order in which they were
  // fetched.
  std::ranges::stable_sort(_rewards, [](const Reward& one, const Reward& other) {
    return ActivityRewardCenterData::ComesBefore(*one, *other);
  });
  BrimGUIUtils::ButtonEnable(
      *_btnClaimAll, std::ranges::any_of(_rewards, [](const Reward& reward) { return reward->CanTake(); }));
  // Looked up by id, as GetRewards wraps the rows in new objects on each call and the old pointers
  // would match none of them.
  const auto chosen = std::ranges::find(_rewards, _chosen, &ActivityRewardCenterData::RewardId);
  // The signed size keeps an empty list from wrapping round: 0 - 1 is -1, which becomes 0.
  const auto last = std::max<std::ptrdiff_t>(0, std::ssize(_rewards) - 1);
  // The empty case must come first, since the last one indexes the list. If the chosen reward
  // stood at place 2 of three and has gone, last is 1, and min(2, 1) picks the new last one. Had
  // it stood at place 0, the one that moved up to 0 is picked.
  SelectItem(_rewards.empty()           ? nullptr
             : chosen != _rewards.end() ? *chosen
                                        : _rewards[static_cast<size_t>(std::min(_place, last))]);
}

// Expects an element of _rewards, or null when the list is empty. Both the place and the highlight
// are found by comparing pointers, so an equal reward from another GetRewards call wouldn't be
// recognised.
void ActivityRewardCenterMainUIMediator::SelectItem(const Reward& selected) {
  _chosen = selected ? selected->RewardId() : 0;
  // Remembered for UpdateList, which falls back on it once the id is no longer found. For null and
  // an empty list it is 0.
  _place = std::ranges::find(_rewards, selected) - _rewards.begin();
  std::vector<ActivityRewardCenterRewardCellData> cells;
  for (const Reward& reward : _rewards) {
    cells.push_back({reward, reward == selected, To<&Self::SelectItem>(this)});
  }
  _tableView->SetItems(cells);
  ShowDetails(selected.get());
}

/// Rewards are items and resources: any other kind of row has neither name nor icon here.
static void CheckKind(int32_t id) {
  const IConfig* table = ConfigRefer::GetConfig(id);
  // An id without any table gets an empty name and so is reported too. The check only logs;
  // ShowDetails adds the row all the same.
  const std::string name = table ? table->Name() : "";
  if (name != ItemlistConfig::NAME && name != ResourceMainConfig::NAME) {
    NLogger::Error("unexpected config:{0}", name);
  }
}

// Without a reward the rows are cleared and the two texts fall back to those for an empty hall.
void ActivityRewardCenterMainUIMediator::ShowDetails(const ActivityRewardCenterData* reward) {
  std::vector<GoldEventRankRewardItemData> rows;
  if (reward) {
    for (const auto& [id, amount] : reward->Rewards()) {
      CheckKind(id);
      const bool isResource = ConfigRefer::ResourceMainConfig().Find(id) != nullptr;
      // The reward itself carries an amount of 0; the figure to be read is the text in customNum,
      // such as "x 5" for 5.
      RewardEx shown({id, 0}, isResource);
      shown.customNum = "x " + AmountFormat::Whole(amount);
      // The size is read before the row is added, so the rows are numbered from 0.
      rows.push_back({static_cast<int32_t>(rows.size()), std::move(shown)});
    }
  }
  _details->SetItems(rows);
  _textTalk->SetText(reward ? reward->LocTalk() : Utils::I18N("rewards_hall_npc_tip"));
  _textRewards->SetText(reward ? reward->LocRewardTitle() : Utils::I18N("rewards_hall_none_subtitle"));
}

void ActivityRewardCenterMainUIMediator::OnClick_btn_claim_all() {
  // Needs no selection from the window: the module fetches the rewards anew and leaves out those
  // that can't be collected.
  ModuleRefer::ActivityRewardCenterModule().TakeAllRewards(_btnClaimAll);
}
