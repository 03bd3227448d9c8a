// GoldEventUIMediator: the running gold event. GoldEventUnstartedUIMediator: one that is announced.
#include "data/config/scored_event.h"
#include "framework/service/successor_request.h"
#include "game/base/activity_constant.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/features/activity/center/activity_module.h"
#include "game/features/activity/center/activity_samples.h"
#include "game/features/activity/gold_event/pages.h"
#include "game/features/activity/gold_event/parameters.h"
#include "game/ui/hud_red_point_id.h"
#include "game/ui/red_point_module.h"

namespace {

// Compared with the group row's ActivityType. NoRank is the one value tested, so any other value
// leaves the ranking tabs visible.
enum ActivityScoreGroupType { HaveRank = 1, NoRank = 2 };

/// "-" for nothing yet.
std::string NumberOrDash(int64_t number) {
  return number == 0 ? "-" : AmountFormat::Whole(number);
}

}  // namespace

// Runs on two drives. Choosing a tab shows what GoldEventModule holds, and the points tab also
// asks for fresh data, whose arrival comes back through OnGoldEventDataUpdate. Tick follows the
// clock: it refreshes the time left, notices a change of stage, fetches that stage's values and
// closes the window at the end of the event.
class GoldEventUIMediator : public Window<GoldEventParameter> {
 public:
  using Self = GoldEventUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  // In the order in which Describe adds the pages. Keep the two in step, because the chosen tab is
  // read back as this type.
  enum class GoldEventTabType { MyPoints, StateRank, OverallRank };

  void OnOpen(const GoldEventParameter& given) override;
  void OnTabChosen(int) { UpdatePage(); }
  void UpdatePage();
  void ShowPage();
  void UpdateCommonInfo();
  void OnGoldEventDataUpdate();
  void Tick();

  Ref<engine::Text> _stageTitle;
  Ref<TabPages> _buttonList;
  Ref<GoldEventMyPointsPage> _myPointsPage;
  Ref<GoldEventStageRankPage> _stageRankPage;
  Ref<GoldEventOverallRankPage> _overallRankPage;

  // Null if OnOpen found no row. Tick is registered after that check and may therefore use it
  // untested.
  const ActivityScoreGroupConfigCell* _groupConfig = nullptr;
  // The index UpdateCommonInfo showed last, -1 also between stages.
  int32_t _shownStage = -1;
  // Server time of the last data update, 0 before the first. Tick compares it with the start of
  // the stage to see whether the values are older than that.
  int64_t _toldAt = 0;
  SuccessorRequest _nextStage;
};

REGISTER_WINDOW(GoldEventUIMediator);

void GoldEventUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_gold_event").Sample([] {
    return GoldEventParameter{ActivitySamples::Running(ActivityConstant::ACTIVITY_GOLD_EVENT)};
  });
  window.Heading(BIND(_stageTitle, "p_text_title")).Centered();
  Pane tabs = window.Tabs(BIND(_buttonList), &Self::OnTabChosen);
  tabs.Page("id_my_points_num", "p_tab_1_nml").Part(BIND(_myPointsPage, "p_content_my_points")).Grow();
  tabs.Page("id_stage_ranking_num", "p_tab_2_nml").Part(BIND(_stageRankPage, "p_content_stage_rank")).Grow();
  tabs.Page("id_overall_ranking_num", "p_tab_3_nml")
      .Part(BIND(_overallRankPage, "p_content_overall_rank"))
      .Grow();
}

void GoldEventUIMediator::OnOpen(const GoldEventParameter& given) {
  _groupConfig = given.activityData
                     ? ConfigRefer::ActivityScoreGroupConfig().Find(given.activityData->i_activity_group)
                     : nullptr;
  // Returning here leaves out the listeners too, so Tick doesn't run without a group or an
  // activity.
  if (_groupConfig == nullptr) {
    return;
  }
  const bool isRanked = _groupConfig->ActivityType != NoRank;
  _buttonList->SetTabVisible(GoldEventTabType::StateRank, isRanked);
  _buttonList->SetTabVisible(GoldEventTabType::OverallRank, isRanked);
  // Listens before the tab is selected, so that the update which the points tab asks for can't be
  // missed.
  Listen().Event(EventConstant::GOLD_EVENT_DATA_UPDATE, &Self::OnGoldEventDataUpdate);
  Listen().EverySecond(&Self::Tick);
  _buttonList->Select(GoldEventTabType::MyPoints);
  // Opening the window counts as having seen the stage. CheckGoldEventRedPoint marks the next one
  // by its later start.
  ModuleRefer::RedPointModule().ClearRedPoint(HudRedPointId::ID_GOLD_EVENT_STAGE);
}

/// The points are asked for anew, and shown when they have come.
void GoldEventUIMediator::UpdatePage() {
  // Tabs can still be chosen after OnOpen gave up, so the group is tested here again.
  if (_groupConfig == nullptr) {
    return;
  }
  ShowPage();
  // The ranking tabs ask for nothing and show the run already held.
  if (_buttonList->Selected<GoldEventTabType>() == GoldEventTabType::MyPoints) {
    ModuleRefer::GoldEventModule().LoadGoldEventData(_groupConfig->InternalId, _buttonList);
  }
}

void GoldEventUIMediator::ShowPage() {
  UpdateCommonInfo();
  const auto& state = ModuleRefer::GoldEventModule().GoldEventData();
  switch (_buttonList->Selected<GoldEventTabType>()) {
    case GoldEventTabType::MyPoints:
      // Hidden until OnGoldEventDataUpdate feeds it. At a change of stage this also takes the old
      // stage's points off the screen.
      SetVisible(_myPointsPage, false);
      break;
    case GoldEventTabType::StateRank:
      // Without data the page keeps what it has.
      if (state) _stageRankPage->Feed(state);
      break;
    case GoldEventTabType::OverallRank:
      if (state) _overallRankPage->Feed(state);
      break;
  }
}

void GoldEventUIMediator::UpdateCommonInfo() {
  const auto& state = ModuleRefer::GoldEventModule().GoldEventData();
  const int32_t index = state ? state->CurStageIndex() : -1;
  // Noted here, so Tick calls ShowPage once for each change and not every second.
  _shownStage = index;
  // Indexes count from 0 and the title from 1: index 1 of 5 stages passes 2 and 5.
  _stageTitle->SetText(state ? Utils::I18N("id_stage_num_num_name", "0", index + 1, "1", state->TotalStage(),
                                           "2", state->GetStageName(index))
                             : "");
  const auto caption = [this](GoldEventTabType tab, const char* key, int64_t number) {
    _buttonList->SetCaption(tab, Utils::I18N(key, "0", NumberOrDash(number)));
  };
  caption(GoldEventTabType::MyPoints, "id_my_points_num", state ? state->score : 0);
  caption(GoldEventTabType::StateRank, "id_stage_ranking_num", state ? state->rank : 0);
  caption(GoldEventTabType::OverallRank, "id_overall_ranking_num", state ? state->tot_rank : 0);
}

void GoldEventUIMediator::OnGoldEventDataUpdate() {
  _toldAt = ServerTime::Now();
  // The title and all captions are renewed whatever tab is open. The ranking pages aren't fed here
  // but in ShowPage, when chosen or when the stage changes.
  UpdateCommonInfo();
  const auto& state = ModuleRefer::GoldEventModule().GoldEventData();
  if (state && _buttonList->Selected<GoldEventTabType>() == GoldEventTabType::MyPoints) {
    SetVisible(_myPointsPage, true);
    _myPointsPage->Feed(state);
  }
}

/// The values of a new stage come from the server, which may need some seconds for them.
void GoldEventUIMediator::Tick() {
  constexpr int64_t FirstSeconds = 2;
  _myPointsPage->UpdateStageTime();
  const int64_t now = ServerTime::Now();
  if (now >= Given().activityData->end_time) {
    CloseSelf();
    return;
  }
  const auto& state = ModuleRefer::GoldEventModule().GoldEventData();
  if (state && state->CurStageIndex() != _shownStage) {
    ShowPage();
  }
  const auto* stage = state ? state->GetStageData(state->CurStageIndex()) : nullptr;
  // Between stages, or without data, the start of the whole event stands in.
  const int64_t start = stage ? stage->start_time : Given().activityData->start_time;
  // With a start at 1000 it asks each second up to 1002. After that it asks again just while the
  // last data is older than 1000 and _nextStage finds a request due; data that came at 1001 stops
  // it. Seconds that fall while a request is under way send nothing, thanks to the module's
  // loading flag.
  if (now <= start + FirstSeconds || (_toldAt < start && _nextStage.IsDue(start))) {
    ModuleRefer::GoldEventModule().LoadNextStage(_groupConfig->InternalId);
  }
}

class GoldEventUnstartedUIMediator : public Window<GoldEventParameter> {
 public:
  using Self = GoldEventUnstartedUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const GoldEventParameter& given) override;
  void UpdateTime();

  Ref<engine::Image> _banner;
  Ref<engine::Text> _name;
  Ref<engine::Text> _time;
  Ref<engine::Text> _desc;
  Ref<PartList> _rewards;
};

REGISTER_WINDOW(GoldEventUnstartedUIMediator);

void GoldEventUnstartedUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("event_gold_name").Sample([] {
    return GoldEventParameter{ActivitySamples::Announced(ActivityConstant::ACTIVITY_GOLD_EVENT)};
  });
  auto [picture, facts] = window.Columns(5, 4);
  picture.Stage().Image(BIND(_banner, "p_banner_event")).Grow();
  Pane state = facts.Card();
  state.Heading(BIND(_name));
  state.Amount("sp_icon_time", BIND(_time, "p_text_time")).Bold();
  state.Paragraph(BIND(_desc, "p_text_event_discription"));
  facts.Heading("id_rewards").Name("p_text_rewards");
  facts.Scroll().Repeat<GoldEventRankRewardItem>(BIND(_rewards, "p_item"));
}

void GoldEventUnstartedUIMediator::OnOpen(const GoldEventParameter& given) {
  const auto* group = given.activityData
                          ? ConfigRefer::ActivityScoreGroupConfig().Find(given.activityData->i_activity_group)
                          : nullptr;
  // As in the running window, this return skips the timer, so UpdateTime can rely on the activity
  // being there.
  if (group == nullptr) {
    return;
  }
  ShowSprite(_banner, group->ImageBig);
  _name->SetText(group->LocName());
  _desc->SetText(group->LocDescriptionBig());
  std::vector<GoldEventRankRewardItemData> rewards;
  for (const int32_t item : group->RewardDisplay) {
    // The group lists items without amounts, so the count is 0.
    rewards.push_back({.reward = RewardEx({item, 0}, false)});
  }
  _rewards->SetItems(rewards);
  Listen().EverySecond(&Self::UpdateTime);
  // Called once directly; otherwise the time would stay unset until the first tick.
  UpdateTime();
}

void GoldEventUnstartedUIMediator::UpdateTime() {
  const int64_t left = Given().activityData->start_time - ServerTime::Now();
  // Closes at the very second of the start: 1 second left is still shown, 0 isn't.
  if (left <= 0) {
    CloseSelf();
  } else {
    _time->SetText(Utils::FormatSimpleTime(left));
  }
}
