// TimerQuestUIMediator: the resistance's task, running or completed. TimerQuestSubmitUIMediator asks before
// goods are handed in.
#include "data/config/benefits.h"
#include "data/config/items.h"
#include "data/config/limit_time_mission.h"
#include "data/config/resources.h"
#include "data/db/quest.h"
#include "data/db/user_job.h"
#include "game/base/common_constant.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/base/push_constant.h"
#include "game/base/resource_constant.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/guidance/quests/parameters.h"
#include "game/features/guidance/quests/timer_quest_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/kit.h"
#include "util/ui/ui_utils.h"

// Shows a timer quest either running, with progress and countdown, or completed, with its rewards.
// OnOpen picks the state: given parameters mean a completed task, none means the one in the
// player's row. TakeTask must have found the type and reward before UpdateUI runs, since the later
// methods use both without a check. While the window is open, goods and quest changes refresh the
// progress, each frame updates the time, and a completion push switches it to the completed state.
// Handing in goes through a second window, whose confirmation calls back to send the request.
struct TimerQuestRewardItemData {
  Reward reward;
  float ratio = 1;
};

class TimerQuestRewardItem : public Part<TimerQuestRewardItemData> {
 public:
  using Self = TimerQuestRewardItem;
  static void Describe(WindowDescription<Self>& part) {
    Pane row = part.CardRow();
    row.Part(BIND(_icon, "p_item_root")).Size(76, 76);
    row.Text(BIND(_name, "p_text_name"));
    row.Text(BIND(_count, "p_text_quantity")).Bold().Fit();
  }

 private:
  void OnFeed(const TimerQuestRewardItemData& data) override {
    const int32_t id = data.reward.i_id;
    const auto* item = ConfigRefer::ItemlistConfig().Find(id);
    const auto* resource = ConfigRefer::ResourceMainConfig().Find(id);
    _icon->FeedData(IconOf::Goods(id));
    // Items are tried before resources, since the reward carries just an id; one found in neither
    // table gets an empty name.
    _name->SetText(item ? item->LocColorName() : resource ? resource->LocName() : "");
    // The fraction is cut off, not rounded: 15 at a ratio of 1.5 is 22.5 and shows as 22.
    const auto count = static_cast<int64_t>(static_cast<float>(data.reward.num) * data.ratio);
    _count->SetText("x " + AmountFormat::Whole(count));
  }

  Ref<BaseIcon> _icon;
  Ref<engine::Text> _name;
  Ref<engine::Text> _count;
};
REGISTER_PART(TimerQuestRewardItem);

class TimerQuestUIMediator : public Window<std::optional<TimerQuestParameter>> {
 public:
  using Self = TimerQuestUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const TimerQuestParameter& given) override;
  bool TakeTask(int32_t task, int32_t reward);
  void UpdateUI();
  void ShowProgress();
  void UpdateQuestUndone();
  void UpdateIcon();
  void UpdateRewards();
  void UpdateTime();
  void OnTimerQuestComplete(const Json& payload);
  void OnGotoClick();
  void OnSubmitClick();

  Ref<engine::Text> _title;
  Ref<engine::Image> _npcImage;
  Ref<engine::SceneObject> _caseDone;
  Ref<engine::SceneObject> _caseUndone;
  Ref<engine::Text> _taskText;
  Ref<BaseIcon> _icon;
  Ref<engine::Image> _otherIcon;
  Ref<engine::Slider> _slider;
  Ref<engine::Text> _progressValue;
  Ref<engine::Text> _timer;
  Ref<engine::SceneObject> _caseItems;
  Ref<PartList> _itemsTable;
  Ref<engine::SceneObject> _caseBenefit;
  Ref<engine::Image> _iconBenefit;
  Ref<engine::Text> _benefitName;
  Ref<engine::Text> _benefitValue;
  Ref<engine::Text> _benefitDesc;
  Ref<engine::Text> _benefitTimeValue;
  Ref<engine::Text> _taskTips;
  Ref<engine::Button> _gotoBtn;
  Ref<engine::Text> _gotoLabel;
  Ref<engine::Button> _submitBtn;
  Ref<engine::Button> _confirmBtn;

  // Stays null when the window opens on a completed task, so only the paths of an undone task may
  // use it.
  std::shared_ptr<UserQuestDatabaseCell> _quest;  // of the task that runs
  // This and _reward point into the config tables and are set together by TakeTask; the window
  // doesn't own them.
  const LimitTimeMissionTypeConfigCell* _type = nullptr;
  const LimitTimeMissionGradeRewardConfigCell* _reward = nullptr;
  float _rewardRatio = 1;
  // As of the last UpdateQuestUndone; the buttons act on these values.
  TimerQuestState _state;
  bool _isQuestDone = false;
};
REGISTER_WINDOW(TimerQuestUIMediator);

void TimerQuestUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Title(BIND(_title, "p_dlg_title_text")).Size(880, 0).Sample([] {
    return TimerQuestParameter{
        .i_quest = ConfigRefer::LimitTimeMissionMainConfig().Rows()[0]->InternalId,
        .i_reward = ConfigRefer::LimitTimeMissionGradeRewardConfig().Rows()[0]->InternalId};
  });
  Pane task = window.CardRow();
  task.Image(BIND(_npcImage, "p_avatar_npc")).Size(150, 150);
  Pane done = task.Column(BIND(_caseDone, "p_case_done"));
  done.Paragraph("resistance_task_complete_description").Name("p_text_complete");
  Pane undone = task.Column(BIND(_caseUndone, "p_case_undone"));
  undone.Paragraph(BIND(_taskText, "p_text_task"));
  Pane progress = undone.Row();
  progress.Part(BIND(_icon, "p_avatar_item")).Size(70, 70);
  progress.Image(BIND(_otherIcon, "p_icon_other")).Size(70, 70);
  progress.Bar(BIND(_slider, "p_progress_bar")).Caption(BIND(_progressValue, "p_progress_bar_value"));
  progress.Amount("sp_icon_time", BIND(_timer, "p_text_time")).Size(190, 0);
  Pane items = window.Column(BIND(_caseItems, "p_case_rewards_item"));
  items.Heading("id_rewards").Name("p_text_rewards_item");
  items.Repeat<TimerQuestRewardItem>(BIND(_itemsTable, "p_item_table"), 2);
  Pane benefit = window.Column(BIND(_caseBenefit, "p_case_rewards_benefit"));
  benefit.Heading("id_benefits").Name("p_text_rewards_benefit");
  Pane buff = benefit.CardRow();
  buff.Image(BIND(_iconBenefit, "p_icon_benefit")).Size(76, 76);
  Pane texts = buff.Column();
  Pane name = texts.Row().Bold();
  name.Text(BIND(_benefitName, "p_text_benefit"));
  name.Text(BIND(_benefitValue, "p_value_benefit")).AlignRight();
  texts.Paragraph(BIND(_benefitDesc, "p_text_benefit_discription"));
  texts.Figure("id_duration", BIND(_benefitTimeValue, "p_value_benefit_time"));
  window.Paragraph(BIND(_taskTips, "p_text_discription")).Small().Centered();
  Pane foot = window.Foot();
  foot.Button(BIND(_gotoBtn, "p_btn_go_to"), "id_uppercase_go_to", &Self::OnGotoClick)
      .Blue()
      .Caption(BIND(_gotoLabel, "p_text_go_to"));
  foot.Button(BIND(_submitBtn, "p_btn_submit"), "id_uppercase_submit", &Self::OnSubmitClick).Green();
  foot.Button(BIND(_confirmBtn, "p_btn_confirm"), "id_uppercase_confirm", &Self::CloseSelf);
}

void TimerQuestUIMediator::OnOpen(const TimerQuestParameter& given) {
  _isQuestDone = WasGiven();
  _rewardRatio = given.reward_ratio;
  bool isKnown = false;
  if (_isQuestDone) {
    isKnown = TakeTask(given.i_quest, given.i_reward);
  } else if (const auto info = ModuleRefer::TimerQuestModule().MyTimerQuestInfo()) {
    // The player's row names the task, while its progress and reward are in the quest row with the
    // same id.
    _quest = DBRefer::UserQuestDatabase().FindCell(info->uid, info->i_timer_quest);
    const auto property = _quest ? _quest->TimerQuestProperty() : nullptr;
    // Without the quest's property there is neither a reward nor a parameter to show, so the task
    // counts as unknown.
    isKnown = property && TakeTask(info->i_timer_quest, property->i_reward_id);
    _rewardRatio = property ? property->reward_ratio : 1;
  }
  // Leaves before anything is drawn or listened to, because _type and _reward are still null here.
  if (!isKnown) {
    CloseSelf();
    return;
  }
  UpdateUI();
  // Each frame rather than each second, so that the window closes as soon as the task's time is
  // up.
  Listen().EveryFrame(&Self::UpdateTime);
  Listen().Event<GoodsChangedEvent>(&Self::ShowProgress);
  Listen().On(DBRefer::UserQuestDatabase().OnBatchChanged, [this] { ShowProgress(); });
  Listen().Push(PushConstant::TIMER_QUEST_COMPLETE, &Self::OnTimerQuestComplete);
}

// Looks up both rows before it stores either. On failure the window keeps the task it had, which
// lets a push with unknown ids pass without effect.
bool TimerQuestUIMediator::TakeTask(int32_t task, int32_t reward) {
  const auto* row = ConfigRefer::LimitTimeMissionMainConfig().Find(task);
  const auto* type = row ? row->Type2Cell() : nullptr;
  const auto* rewardRow = ConfigRefer::LimitTimeMissionGradeRewardConfig().Find(reward);
  if (type == nullptr || rewardRow == nullptr) {
    return false;
  }
  _type = type;
  _reward = rewardRow;
  return true;
}

void TimerQuestUIMediator::UpdateUI() {
  ShowSprite(_npcImage, _type->Npc);
  SetVisible(_caseDone, _isQuestDone);
  SetVisible(_caseUndone, !_isQuestDone);
  SetVisible(_confirmBtn, _isQuestDone);
  // A completed task offers only the confirm button. The other two are hidden here because
  // UpdateQuestUndone, which otherwise decides on them, doesn't run.
  if (_isQuestDone) {
    SetVisible(_gotoBtn, false);
    SetVisible(_submitBtn, false);
    _taskTips->SetText(Utils::I18N("resistance_task_complete_rewards_tip"));
    _title->SetText(Utils::I18N("id_uppercase_task_complete"));
  } else {
    UpdateQuestUndone();
  }
  UpdateRewards();
  UpdateTime();
}

/// What the task wants may have been bought, collected or trained meanwhile.
void TimerQuestUIMediator::ShowProgress() {
  // The listeners stay on after completion, and a late change mustn't bring the progress and its
  // buttons back.
  if (!_isQuestDone) {
    UpdateQuestUndone();
  }
}

void TimerQuestUIMediator::UpdateQuestUndone() {
  _title->SetText(Utils::I18N("id_uppercase_resistance_tasks"));
  UpdateIcon();
  // Needs _quest, and replaces the whole state, so the total has to be corrected again after it.
  _state = TimerQuestUtils::QueryTimerQuest(*_quest);
  // A total of 0 would divide by zero below and would count as reached at once. With 1, an unknown
  // task shows 0/1.
  _state.total = std::max<int64_t>(_state.total, 1);
  _taskText->SetText(_state.desc);
  // The bar stops at full, but the text beside it keeps the true count: 7200 of 5000 fills the bar
  // and reads 7200/5000 in whole amounts.
  _slider->SetValue(
      std::clamp(static_cast<float>(_state.complete) / static_cast<float>(_state.total), 0.f, 1.f));
  _progressValue->SetText(
      Format("{0}/{1}", AmountFormat::Whole(_state.complete), AmountFormat::Whole(_state.total)));
  const bool isReached = _state.complete >= _state.total;
  // A hand-in task always keeps the way to more goods and gains the submit button once enough is
  // there. Any other task loses the go button when it is reached and then shows neither.
  SetVisible(_gotoBtn, _type->NeedSubmit() || !isReached);
  SetVisible(_submitBtn, _type->NeedSubmit() && isReached);
  _taskTips->SetText(_type->NeedSubmit()
                         ? Utils::I18N("resistance_task_submission_tip", "0", _state.submitName, "1",
                                       AmountFormat::Whole(_state.total))
                         : Utils::I18N("resistance_task_complete_tip"));
  // Without a way the button stays in its place, but disabled and labelled as incomplete.
  const bool hasWay = _type->Goto != 0 || _state.i_goto != 0;
  _gotoLabel->SetText(Utils::I18N(hasWay ? "id_uppercase_go_to" : "id_incomplete"));
  BrimGUIUtils::ButtonEnable(*_gotoBtn, hasWay);
}

void TimerQuestUIMediator::UpdateIcon() {
  constexpr int32_t Item = 1, Resource = 2;
  const std::string param = _quest->TimerQuestProperty()->param;
  // The part before the first bar is the id: "wood|5000" gives "wood". Without a bar, find()
  // returns npos and the whole text is taken.
  const std::string name = param.substr(0, param.find('|'));
  const int32_t id = _type->IconType == Item       ? ConfigRefer::ItemlistConfig().s2i(name)
                     : _type->IconType == Resource ? ConfigRefer::ResourceMainConfig().s2i(name)
                                                   : 0;
  // Both images share one place in the layout, so exactly one is shown. An id that wasn't found
  // falls back to the type's own icon.
  SetVisible(_icon, id > 0);
  SetVisible(_otherIcon, id <= 0);
  if (id > 0) {
    _icon->FeedData(IconOf::Goods(id));
  } else {
    ShowSprite(_otherIcon, _type->Icon);
  }
}

void TimerQuestUIMediator::UpdateRewards() {
  SetVisible(_caseItems, !_reward->IsBuffReward());
  SetVisible(_caseBenefit, _reward->IsBuffReward());
  if (_reward->IsBuffReward()) {
    // Only the first entry is shown: the buff's id and how many seconds it lasts. There must be at
    // least one, as begin() is read directly.
    const auto& [id, seconds] = *_reward->RewardBuff.begin();
    if (const auto* buff = ConfigRefer::BuffConfig().Find(id)) {
      ShowSprite(_iconBenefit, buff->Image);
      _benefitName->SetText(buff->LocName());
      _benefitValue->SetText(buff->ValueDisplay());
      _benefitDesc->SetText(buff->LocDescription());
      SetVisible(_benefitDesc, !_benefitDesc->GetText().empty());
    }
    _benefitTimeValue->SetText(Utils::FormatSimpleTime(seconds));
    return;
  }
  std::vector<TimerQuestRewardItemData> rewards;
  // Items come before resources, and the ratio applies to both; a buff's duration is shown without
  // it.
  for (const auto* list : {&_reward->RewardItem, &_reward->RewardResource}) {
    for (const Reward& reward : *list) {
      rewards.push_back({reward, _rewardRatio});
    }
  }
  _itemsTable->SetItems(rewards);
}

void TimerQuestUIMediator::UpdateTime() {
  constexpr int64_t MINUTE_30 = 1800;
  // A completed window has to stay until the player confirms, even though its task has no time
  // left.
  if (_isQuestDone) {
    return;
  }
  const auto info = ModuleRefer::TimerQuestModule().MyTimerQuestInfo();
  // If the player's row is gone or already names another task, the time counts as 0 and the window
  // closes below.
  const bool isRunning = info && _quest && info->i_timer_quest == _quest->i_quest;
  const int64_t left = isRunning ? info->TaskLeftTime() : 0;
  // Red below 1800 seconds: 1799 is red and 1800 still green.
  _timer->SetText(UIUtils::Colorful(Utils::FormatSimpleTime(left),
                                    left < MINUTE_30 ? ColorConstant::TEXT_RED : ColorConstant::TEXT_GREEN));
  if (left <= 0) {
    CloseWindow<TimerQuestSubmitUIMediator>();  // its question has no answer any more
    CloseSelf();
  }
}

void TimerQuestUIMediator::OnTimerQuestComplete(const Json& payload) {
  if (payload.Has("i_timer_quest") && payload.Has("i_reward_id") &&
      TakeTask(payload["i_timer_quest"].AsInt(), payload["i_reward_id"].AsInt())) {
    // Set before UpdateUI, which chooses the layout by it. The ratio remains the one read from the
    // quest row at opening.
    _isQuestDone = true;
    CloseWindow<TimerQuestSubmitUIMediator>();  // it may have been asked again before the answer
    UpdateUI();
  }
}

void TimerQuestUIMediator::OnGotoClick() {
  // For resources and troops the way depends on the task's parameters and was worked out in the
  // state; other kinds use the fixed one of their type.
  const bool isOwn =
      _type->Id == TimerQuestConstant::TYPE_RESOURCE || _type->Id == TimerQuestConstant::TYPE_TRAIN;
  ModuleRefer::GuideModule().Execute(isOwn ? _state.i_goto : _type->Goto);
}

void TimerQuestUIMediator::OnSubmitClick() {
  // The request locks the submit button, not the one in the question. The question is a window of
  // its own and may outlast this one, hence the weak tie to `this` below.
  const auto submit = [this] { ModuleRefer::TimerQuestModule().RequestCompleteTask(_submitBtn); };
  Open<TimerQuestSubmitUIMediator>(
      {.submitId = _state.submitId, .submitCount = _state.total, .onConfirmCallback = Weakly(this, submit)});
}

// Shows the goods and their amount and waits for a yes or no. It sends nothing itself: confirming
// runs the caller's callback, cancelling just closes.
class TimerQuestSubmitUIMediator : public Window<TimerQuestSubmitParameter> {
 public:
  using Self = TimerQuestSubmitUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const TimerQuestSubmitParameter& given) override;
  void OnConfirmClick();

  Ref<BaseIcon> _icon;
};
REGISTER_WINDOW(TimerQuestSubmitUIMediator);

void TimerQuestSubmitUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("resistance_task_submit_title").Sample([] {
    return TimerQuestSubmitParameter{
        .submitId = ConfigRefer::ResourceMainConfig().s2i(ResourceConstant::MATERIAL), .submitCount = 5000};
  });
  window.Paragraph("resistance_task_submit_description").Name("p_text_discription").Centered();
  window.Stack().Size(0, 160).Part(BIND(_icon, "p_avatar_item")).Size(110, 110).At(Edge::Top, {0, 0});
  Pane foot = window.Foot();
  foot.Button("id_uppercase_cancel", &Self::CloseSelf).Name("p_btn_cancel");
  foot.Button("id_uppercase_confirm", &Self::OnConfirmClick).Name("p_btn_confirm");
}

void TimerQuestSubmitUIMediator::OnOpen(const TimerQuestSubmitParameter& given) {
  _icon->FeedData(IconOf::Named(IconOf::Goods(given.submitId, given.submitCount)));
}

void TimerQuestSubmitUIMediator::OnConfirmClick() {
  // The callback may be empty, as in the sample above. It runs before the window closes, while the
  // parameters that hold it are still in use.
  if (Given().onConfirmCallback) {
    Given().onConfirmCallback();
  }
  CloseSelf();
}
