// Nodes, cards and lists of research.
#include "game/features/economy/research/research_parts.h"

#include "data/config/research.h"
#include "data/db/city_tile.h"
#include "data/job.h"
#include "data/topology_data.h"
#include "engine/ui/widgets.h"
#include "framework/core/event_manager.h"
#include "framework/core/game_facade.h"
#include "framework/core/n_logger.h"
#include "framework/ui/ui_manager.h"
#include "framework/ui/window_description.h"
#include "game/base/city_events.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/city/city_module.h"
#include "game/features/economy/research/research_module.h"
#include "game/features/economy/research/research_windows.h"
#include "util/localization/i18n.h"
#include "util/localization/time_texts.h"
#include "util/sprites/sprite_manager.h"
#include "util/ui/brim_gui_utils.h"

// Draws the pieces from which the research windows are built: tree nodes, tree cards,
// recommendations, and the requirements and rewards of a level. Each part's Describe lays out its
// widgets and ties them to fields, after which the data fed in fills them. The research parts keep
// little more than a group or tree number and ask ResearchModule for the current state whenever
// they refresh. A node with running research also registers for ticks, which must be ended again
// before it is released. Clicks open the matching window and hand it the group or tree as a
// parameter.
REGISTER_PART(ResearchItemRenderer);
REGISTER_PART(ResearchCategory);
REGISTER_PART(ResearchRecommendItem);
REGISTER_PART(ResearchReward);
REGISTER_PART(ConfigRequireContent);

namespace {

void OpenGroup(const char* window, int32_t group) {
  const auto parameter = std::make_shared<ResearchGroupParameter>();
  parameter->GroupId = group;
  UIManager::Instance().Open(window, parameter);
}

}  // namespace

void ResearchItemRenderer::Describe(WindowDescription<Self>& part) {
  part.Plain().Size(170, 170).Prefab("child_tech");
  part.Bind(FIELD(_button), "p_btn_tech").Click(&Self::OnClick).Size(170, 170);
  part.Child("p_tech_card").In("p_btn_tech").Sprite("sp_card");
  part.Bind(FIELD(_icon), "p_icon_tech").In("p_btn_tech");
  part.Bind(FIELD(_tier), "p_text_tier").In("p_btn_tech");
  part.Bind(FIELD(_level), "p_text_level").In("p_btn_tech");
  part.Bind(FIELD(_name), "p_text_name").In("p_btn_tech");
  // Starts hidden; the bar and the time sit inside this group, so switching it shows or hides
  // both.
  part.Bind(FIELD(_research), "p_group_research").In("p_btn_tech").Hidden();
  part.Bind(FIELD(_progress), "p_progress_bar").In("p_group_research");
  part.Bind(FIELD(_time), "p_text_time").In("p_group_research");
}

void ResearchItemRenderer::OnFeedData(const DataObject& data) {
  // Stored before Refresh, which reads everything by this id. If the group has no config, icon and
  // name keep what they showed before.
  _groupId = data.Value<int32_t>();
  if (const auto* group = ConfigRefer::ResearchGroupConfig().Find(_groupId)) {
    SpriteManager::Instance().LoadSprite(group->Image, _icon, "sp_icon_missing");
    _name->SetText(group->LocName());
  }
  Refresh();
}

void ResearchItemRenderer::Release() {
  BaseComponent::Release();
  // The ticker list was given this object's pointer, so it has to be taken out before the node
  // goes away.
  SetTicking(false);
}

int32_t ResearchItemRenderer::Row() const {
  return _node ? _node->Row : 0;
}

bool ResearchItemRenderer::IsLock() const {
  return ModuleRefer::ResearchModule().IsLock(_groupId);
}

// Judges the way from one parent only. It can be open while the node itself is still locked by
// another parent.
bool ResearchItemRenderer::IsLock(int32_t parent) const {
  return ModuleRefer::ResearchModule().IsLock(parent, _groupId);
}

bool ResearchItemRenderer::IsThrough(int32_t parent) const {
  return ModuleRefer::ResearchModule().IsThrough(parent, _groupId);
}

void ResearchItemRenderer::Active() {
  BrimGUIUtils::ResetGray(_button->Object());
}

void ResearchItemRenderer::Freeze() {
  BrimGUIUtils::SetGray(_button->Object());
}

void ResearchItemRenderer::SetPosition(engine::Vector3 position) {
  Place().SetLocalPosition(position);
}

engine::Vector3 ResearchItemRenderer::GetPosition() const {
  return Place().LocalPosition();
}

void ResearchItemRenderer::ShowLevel(bool isShown) {
  BrimUtils::SetVisible(_level, isShown);
}

void ResearchItemRenderer::ShowName(bool isShown) {
  BrimUtils::SetVisible(_name, isShown);
}

// Reads level, lock and running state afresh, so it can be called again after any change of
// research.
void ResearchItemRenderer::Refresh() {
  const ResearchModule& research = ModuleRefer::ResearchModule();
  _tier->SetText(research.GetTierDesc(_groupId));
  _level->SetText(research.GetLevelDesc(_groupId));
  if (IsLock()) {
    Freeze();
  } else {
    Active();
  }
  // Nodes with _showProgress off never show the bar or tick, even when their group is the running
  // one.
  const bool isRunning = _showProgress && research.GetResearchingGroupId() == _groupId;
  _research->SetActive(isRunning);
  SetTicking(isRunning);
  if (isRunning) {
    // Fills the time at once instead of waiting for a tick. It has to come last, because
    // RefreshTime may hide the group and stop the ticking again if the job has no time left.
    RefreshTime();
  }
}

void ResearchItemRenderer::SetTicking(bool isTicking) {
  // Keeps registration in step with the flag: repeated refreshes of a running node don't add it
  // twice, and Release may call this on a node that never ticked.
  if (_isTicking == isTicking) {
    return;
  }
  _isTicking = isTicking;
  if (isTicking) {
    GameFacade::Instance().AddTicker(this);
  } else {
    GameFacade::Instance().RemoveTicker(this);
  }
}

void ResearchItemRenderer::RefreshTime() {
  const auto job = ModuleRefer::ResearchModule().GetJob();
  if (job && job->LeftTime() > 0) {
    _time->SetText(Utils::FormatSimpleTime(job->LeftTime()));
    // Cast to float before dividing, so the bar moves smoothly: 30 past out of 120 gives 0.25.
    _progress->SetValue(static_cast<float>(job->PastTime()) / static_cast<float>(job->Duration()));
    return;
  }
  // The job is gone or its time is up. Only the progress display ends here; level text and greying
  // change with the next Refresh.
  _research->SetActive(false);
  SetTicking(false);
}

void ResearchItemRenderer::OnClick() {
  if (_stopViewDetail) {
    return;
  }
  const ResearchModule& research = ModuleRefer::ResearchModule();
  const bool isRunning = research.GetResearchingGroupId() == _groupId;
  // A running or fully learned group has nothing to start, so it goes to the researching window;
  // the others go to the details. ResearchModule::OpenGroup makes the same choice.
  OpenGroup(isRunning || research.IsMaxLevel(_groupId) ? UINameConstant::ResearchingMediator
                                                       : UINameConstant::ResearchDetailMediator,
            _groupId);
}

void ResearchCategory::Describe(WindowDescription<Self>& part) {
  part.Plain().Size(290, 250);
  part.Bind(FIELD(_button), "p_btn_tree").Click(&Self::OnClick).Size(290, 250);
  part.Child("p_tree_card").In("p_btn_tree").Sprite("sp_card");
  part.Bind(FIELD(_icon), "p_icon_tree").In("p_btn_tree");
  part.Bind(FIELD(_title), "p_text_tree").In("p_btn_tree");
  part.Bind(FIELD(_desc), "p_text_tree_desc").In("p_btn_tree");
  part.Bind(FIELD(_status), "p_icon_status").In("p_btn_tree").Sprite("sp_icon_time").Hidden();
}

void ResearchCategory::OnFeedData(const DataObject& data) {
  if (const auto* category = data.As<CategoryData>()) {
    // Kept as a copy, because OnClick needs the tree and title long after the feeding. Data of
    // another type leaves the card as it was.
    _data = *category;
    _title->SetText(_data.Title);
    _desc->SetText(_data.Desc);
    SpriteManager::Instance().LoadSprite(_data.Image, _icon, "sp_icon_missing");
    Refresh();
  }
}

// Only the status icon depends on running research, so this is enough when a job starts or ends;
// the texts stay.
void ResearchCategory::Refresh() {
  BrimUtils::SetVisible(_status, ModuleRefer::ResearchModule().IsTreeResearching(_data.Tree));
}

void ResearchCategory::OnClick() {
  // Listeners hear of the click before the window is opened.
  EventManager::Instance().TriggerEvent(ResearchTreeClickEvent(_data.Tree));
  const auto parameter = std::make_shared<ResearchMediator::Parameter>();
  parameter->TreeId = _data.Tree;
  parameter->Title = _data.Title;
  UIManager::Instance().Open(UINameConstant::ResearchMediator, parameter);
}

void ResearchRecommendItem::Describe(WindowDescription<Self>& part) {
  part.Horizontal();
  part.Bind(FIELD(_icon), "p_icon_recommend");
  part.Bind(FIELD(_name), "p_text_recommend_name");
  part.Bind(FIELD(_type), "p_text_recommend_type");
  part.Bind(FIELD(_level), "p_text_recommend_level");
  part.Bind(FIELD(_button), "p_btn_recommend").Click(&Self::OnClick);
  part.Child<engine::Text>("p_text_recommend_go").In("p_btn_recommend").Label("id_uppercase_go_to");
}

void ResearchRecommendItem::OnFeedData(const DataObject& data) {
  const auto* research = data.As<const ResearchMainConfigCell>();
  const auto* group = research ? research->Group2Cell() : nullptr;
  // Checked before anything is changed, so unusable data leaves the earlier content and group in
  // place.
  if (group == nullptr) {
    return;
  }
  _groupId = research->Group;
  SpriteManager::Instance().LoadSprite(group->Image, _icon, "sp_icon_missing");
  _name->SetText(group->LocName());
  const auto* tree = group->Tree2Cell();
  _type->SetText(tree ? tree->LocName() : "");
  // Shows the progress of the group, not the recommended level: if level 3 of 5 is recommended,
  // the text reads "2/5".
  _level->SetText(ModuleRefer::ResearchModule().GetLevelDesc(_groupId));
}

void ResearchRecommendItem::OnClick() {
  OpenGroup(UINameConstant::ResearchDetailMediator, _groupId);
}

void ResearchReward::Describe(WindowDescription<Self>& part) {
  part.Card().Repeat<ConstructionRewardComponent>(BIND(_rows, "p_reward_rows"));
}

void ResearchReward::OnFeedData(const DataObject& data) {
  const auto* rewards = data.As<IConfigReward>();
  if (rewards == nullptr) {
    return;
  }
  // Rows from an earlier feeding must go first, or the rewards would pile up; the order of the
  // array below is the order on screen.
  _rows->Clear();
  const ConstructionRewardComponentData all[] = {
      {"sp_icon_player_exp", "id_lord_exp", rewards->HeroXpReward()},
      {"sp_hud_icon_combat_power", "id_battle_power", rewards->BattlePowerReward()},
      {"sp_hud_icon_economy_power", "id_economy_power", rewards->EconomicPowerReward()}};
  for (const auto& reward : all) {
    // Rewards of 0 are left out, so the list can end up empty.
    if (reward.rewardAmount > 0) {
      // The array lives only until this method returns, so each row gets its own shared copy.
      _rows->Add<ConstructionRewardComponent>().FeedData(
          std::make_shared<ConstructionRewardComponentData>(reward));
    }
  }
}

void ConfigRequireContent::Describe(WindowDescription<Self>& part) {
  part.Plain().Prefab("child_config_require_rewards");
  part.Child<engine::Text>("p_text_require").Label("id_uppercase_requirements");
  part.Bind(FIELD(_requires), "p_requires");
  part.Child<engine::Text>("p_text_reward").Label("id_uppercase_rewards");
  part.Bind(FIELD(_rewards), "p_rewards");
}

void ConfigRequireContent::SetData(const IConfigRequireAndReward& data) {
  // Has to come first, as the lines below already use the bound fields.
  Bind();
  // The object is passed on as one base at a time, since a receiver asks for its data by type, as
  // ResearchReward does with IConfigReward.
  _requires->FeedData(static_cast<const IConfigRequire*>(&data));
  _requires->OnGoToBuildingAction = To<&Self::OnGoToBuildingHandler>(this);
  _rewards->FeedData(static_cast<const IConfigReward*>(&data));
}

void ConfigRequireContent::Release() {
  AttributeHelper::Release();
  // Drops the handler together with whatever it holds, so a released part can no longer close
  // anything.
  OnCloseHandler = nullptr;
}

void ConfigRequireContent::OnGoToBuildingHandler(int32_t i_building_type, int32_t level) {
  NLogger::Trace("[ConstructionRequire] move to builindg Lv.{0} {1}", level, i_building_type);
  const auto building = DBRefer::CityTileDatabase().GetClosest(i_building_type, level);
  // Without a fitting building there is nowhere to go, so the camera stays and the close handler
  // is not called.
  if (!building) {
    NLogger::Warn("[ConstructionRequire] OnBuildingBtnClick cannot find target tile data");
    return;
  }
  // Copied before the move, because Release clears OnCloseHandler; should the move lead to a
  // release, the copy can still be called.
  const Delegate<void()> close = OnCloseHandler;
  ModuleRefer::CityModule().TryMove2Slot(building->i_slot, true);
  if (close) {
    close();
  }
}
