// Orders of a factory.
#include "game/features/economy/resources/resource_composite_windows.h"
#include "data/city_constant.h"
#include "game/features/buildings/building_samples.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "data/config/building_type.h"
#include "data/config/common.h"
#include "data/config/resources.h"
#include "data/db/city_tile.h"
#include "data/job.h"
#include "engine/ui/widgets.h"
#include "framework/core/game_facade.h"
#include "framework/core/sound_manager.h"
#include "framework/service/service_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/city_events.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/buildings/buildings_module.h"
#include "game/features/city/city_module.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/features/hud/jobs/job_trace_data.h"
#include "game/ui/base_slider_component.h"
#include "game/ui/costs/resource_requirement_item.h"
#include "game/ui/message_boxes.h"
#include "game/ui/shop_links.h"
#include "net/requests/city.h"
#include "util/format/num_utils.h"
#include "util/localization/i18n.h"
#include "util/localization/text_helpers.h"
#include "util/localization/time_texts.h"
#include "util/sprites/sprite_manager.h"
#include "util/ui/brim_gui_utils.h"

// Runs a factory's orders: one window makes resources, another dismantles them. The first builds a
// ResourceCompositeItemData for each resource of the building and marks it as locked or ongoing;
// selecting one shows the running job, the missing level or the order form. The form works out
// count, time and price and hands orders back through two handlers set by the window. Requests go
// through ResourceModule, and their responses, building events and ticks bring the window up to
// date. Opening and closing have to register and remove the same listeners.
REGISTER_PART(ResourceCompositeItem);
REGISTER_PART(ResourceCompositeNormalComponent);
REGISTER_WINDOW(ResourceCompositeUIMediator);
REGISTER_WINDOW(ResourceDecomposeUIMediator);

namespace {

// Rounds up unless told otherwise, so that a shortened price doesn't look lower than it is. The
// owned amount passes TRUNC_MANTISSA instead, so that it doesn't look higher.
std::string AmountText(int64_t amount, RoundOffType rounding = RoundOffType::ROUND_UP) {
  return NumUtils::Format(amount, NumRuleType::SHOW_ADVANCED_ABBR, rounding);
}

// Serves both the label on the speedup button and the request, so the two follow one formula. The
// price falls with the time left.
int64_t FinishPrice(const IJob& job) {
  return FormulaHelper::Time2Diamond(static_cast<float>(job.LeftTime()), TimeCategory::ResourceCombine);
}

}  // namespace

void ResourceCompositeItem::Describe(WindowDescription<Self>& part) {
  part.Plain().Size(150, 180);
  // The button covers the whole card and the other parts lie inside it, so a click anywhere on the
  // card selects the resource.
  part.Bind(FIELD(_button), "p_btn_resource").Click(&Self::OnClick).Size(150, 180);
  part.Bind(FIELD(_selected), "p_selected").In("p_btn_resource").Sprite("sp_card_on");
  part.Bind(FIELD(_icon), "p_icon_resource").In("p_btn_resource");
  part.Bind(FIELD(_name), "p_text_resource_name").In("p_btn_resource");
  part.Bind(FIELD(_tier), "p_text_resource_tier").In("p_btn_resource");
  part.Bind(FIELD(_ongoing), "p_icon_ongoing").In("p_btn_resource").Sprite("sp_icon_time");
  part.Bind(FIELD(_locked), "p_icon_locked").In("p_btn_resource").Sprite("sp_icon_lock");
}

void ResourceCompositeItem::OnFeedData(const DataObject& data) {
  // The data is shared with the window, not copied. The window changes the flags in it and then
  // has the table draw the cell again.
  _data = data.Shared<ResourceCompositeItemData>();
  if (!_data) {
    return;
  }
  _selected->SetActive(_data->isSelected);
  BrimUtils::SetVisible(_ongoing, _data->isOngoing);
  BrimUtils::SetVisible(_locked, _data->isLocked);
  _name->SetText(_data->resourceConfigCell->LocName());
  _tier->SetText(Utils::GetRomaNumeralsBelowTen(_data->resourceConfigCell->Tier));
  SpriteManager::Instance().LoadSprite(_data->resourceConfigCell->IconPath(), _icon, "sp_icon_missing");
}

void ResourceCompositeItem::OnClick() {
  if (_data && _data->onSelectedHandler) {
    // Hands back the same shared pointer, which the window compares with its selection to
    // recognise a repeated click.
    _data->onSelectedHandler(_data);
  }
}

void ResourceCompositeNormalComponent::Describe(WindowDescription<Self>& part) {
  part.Plain();
  part.Bind(FIELD(_resourceRequireItem), "p_resource_requirement");
  part.Bind(FIELD(_slider), "p_group_slider");
  part.Child("p_group_time").Row();
  part.Child<engine::Image>("p_icon_time").In("p_group_time").Sprite("sp_icon_time").Size(36, 36);
  part.Bind(FIELD(_compositeTime), "p_text_composite_time").In("p_group_time");
  part.Child("p_group_buttons").Row();
  part.Bind(FIELD(_btnInstant), "p_btn_instant").In("p_group_buttons").Click(&Self::OnInstantClicked);
  part.Child("p_group_cost").In("p_btn_instant").Row();
  part.Child<engine::Image>("p_icon_diamond").In("p_group_cost").Sprite("sp_icon_diamond").Size(36, 36);
  part.Bind(FIELD(_instantDiamondText), "p_value_instant").In("p_group_cost");
  part.Bind(FIELD(_btnComposite), "p_btn_composite").In("p_group_buttons").Click(&Self::OnComposeClicked);
  part.Child<engine::Text>("p_text_composite").In("p_btn_composite").Label("id_uppercase_manufacture");
}

// Keeps a pointer to the config row and sets up the form for it. The capacity depends on the
// subtype, so without one the method returns and leaves the form as it was.
void ResourceCompositeNormalComponent::OnFeedData(const DataObject& data) {
  _cell = data.As<const ResourceMainConfigCell>();
  const auto* subType = _cell ? _cell->SubType2Cell() : nullptr;
  if (subType == nullptr) {
    return;
  }
  const int64_t most = ModuleRefer::ResourceModule().GetResourceCompositeCapacity(subType->Id);
  // A count of 0 means that nothing has been chosen yet, so the recommended count is taken;
  // otherwise the earlier choice survives a refresh or a change of resource. Both are capped: with
  // a capacity of 50 a recommendation of 80 becomes 50, and if the capacity is 30 at the next
  // feed, the count drops to 30.
  _count = std::min(most, _count == 0 ? GetRecommandCount() : _count);
  // Removed during Setup, so that the slider's own changes don't call OnSliderChanged halfway, and
  // so that repeated feeding doesn't register the listener twice.
  _slider->RemoveChangedListener(To<&Self::OnSliderChanged>(this));
  _slider->Setup(_count, most, 1);
  _slider->AddChangedListener(To<&Self::OnSliderChanged>(this));
  UpdateUI();
}

// The scarcest ingredient decides. With 100 and 45 owned and 10 and 20 needed per piece, integer
// division gives 10 and 2, so 2 is recommended.
int64_t ResourceCompositeNormalComponent::GetRecommandCount() const {
  // This start value is what remains if the resource needs no ingredients; OnFeedData then cuts it
  // to the capacity.
  int64_t count = std::numeric_limits<int32_t>::max();
  for (const auto& [resource, each] : _cell->CombineReq) {
    // A need of 0 per piece is treated as 1 to avoid a division by zero.
    count = std::min(count, ModuleRefer::ResourceModule().GetResourceAmount(resource) / std::max(each, 1));
  }
  return count;
}

// Multiplies the needs of one piece by the chosen count and leaves the comparison with the stock
// to the resource module.
Amounts ResourceCompositeNormalComponent::GetLackResources() const {
  Amounts needed;
  for (const auto& [resource, each] : _cell->CombineReq) {
    needed[resource] = each * _count;
  }
  return ModuleRefer::ResourceModule().GetLackResources(needed);
}

// Rounded up once for the whole order and not per piece: 3 pieces of 2.5 seconds take 7.5, shown
// as 8.
int64_t ResourceCompositeNormalComponent::GetTotalSeconds() const {
  return static_cast<int64_t>(std::ceil(static_cast<double>(_count) * _cell->FinalCombineTime()));
}

// An instant order pays for two things: the ingredients that are missing and the time that is
// skipped. The two parts are rounded separately before they are added.
int64_t ResourceCompositeNormalComponent::GetInstantDiamond() const {
  return FormulaHelper::Resources2Diamond(GetLackResources()) +
         FormulaHelper::Time2Diamond(static_cast<float>(GetTotalSeconds()), TimeCategory::ResourceCombine);
}

// Draws whatever depends on the count. It reads _cell without a test, so a resource has to be fed
// before it is called.
void ResourceCompositeNormalComponent::UpdateUI() {
  // The requirements are added from scratch on each change of the count, so the old ones have to
  // go first or they would pile up.
  _resourceRequireItem->ClearAllRequirement();
  for (const auto& [resource, each] : _cell->CombineReq) {
    _resourceRequireItem->AddRequirement(resource, ModuleRefer::ResourceModule().GetResourceAmount(resource),
                                         each * _count);
  }
  _compositeTime->SetText(Utils::FormattedSeconds(GetTotalSeconds()));
  const int64_t price = GetInstantDiamond();
  _instantDiamondText->SetText(price >= ModuleRefer::ResourceModule().Diamond()
                                   ? BrimGUIUtils::GetColoredText("#FF0000FF", AmountText(price))
                                   : AmountText(price));
  // A count of 0 can come from a lack of ingredients or of capacity. The click handlers test the
  // count again themselves.
  BrimGUIUtils::ButtonEnable(*_btnInstant, _count > 0);
  BrimGUIUtils::ButtonEnable(*_btnComposite, _count > 0);
}

void ResourceCompositeNormalComponent::OnSliderChanged(int64_t count) {
  _count = count;
  UpdateUI();
}

void ResourceCompositeNormalComponent::OnComposeClicked() {
  // Raised before the checks, so listeners hear of the click even if it leads to no order.
  EventManager::Instance().TriggerEvent(
      SpecialButtonClickEvent(UINameConstant::ResourceCompositeUIMediator, "p_btn_composite"));
  if (_count <= 0 || !onComposeHandler) {
    return;
  }
  const Amounts lacking = GetLackResources();
  // Prices the missing ingredients alone. The time isn't charged, since the job runs its normal
  // course.
  const int64_t price = FormulaHelper::Resources2Diamond(lacking);
  const auto compose = [this, price] {
    onComposeHandler(_cell->InternalId, _count, price, _btnComposite->Get<engine::RectTransform>());
  };
  // With nothing to pay the order goes out at once. Otherwise the player is shown what is missing,
  // and the order waits for his agreement.
  if (price <= 0) {
    compose();
  } else {
    Utils::OpenResourceNotEnoughMediator(
        Utils::I18N("id_uppercase_lacking_resource"), Utils::I18N("id_not_enough_resources_tip"),
        Utils::I18N("id_uppercase_get_and_use"), lacking, Delegate<void()>::While(this, compose));
  }
}

// The price covers ingredients and time. Whether the player can afford it is decided by the
// handler, not here.
void ResourceCompositeNormalComponent::OnInstantClicked() {
  if (_count > 0 && onInstantHandler) {
    onInstantHandler(_cell->InternalId, _count, GetInstantDiamond(),
                     _btnInstant->Get<engine::RectTransform>());
  }
}

// Lays out three alternative areas below the resource table: the order form, the notice of a
// missing level and the running job. The latter two start hidden, and UpdateResourceInfoArea
// decides which one is seen.
void ResourceCompositeUIMediator::Describe(WindowDescription<Self>& window) {
  window.FullScreen();
  window.Bind(FIELD(_fullScreenTitle), "p_full_screen_title_text");
  window.Child("p_group_resource").Row();
  window.Bind(FIELD(_resPreview), "p_image_resource").In("p_group_resource").Size(130, 130);
  window.Child("p_group_texts").In("p_group_resource");
  window.Child("p_group_name").In("p_group_texts").Row();
  window.Bind(FIELD(_resTitle), "p_text_name").In("p_group_name");
  window.Bind(FIELD(_resAmount), "p_text_own").In("p_group_name");
  window.Child<engine::Button>("p_btn_info").In("p_group_name").Click(&Self::OnInfoClicked).Size(190, 48);
  window.Child<engine::Text>("p_text_info").In("p_btn_info").Label("id_uppercase_dismantle");
  window.Bind(FIELD(_resDescription), "p_text_desc").In("p_group_texts").Size(900, 64);
  window.Bind(FIELD(_tableView), "p_table_resources").Cells<ResourceCompositeItem>(1, true).Size(1200, 200);
  window.Bind(FIELD(_normalCaseComponent), "p_case_normal");
  window.Bind(FIELD(_lockedCase), "p_case_locked").Hidden();
  window.Bind(FIELD(_lockedDescription), "p_text_locked").In("p_case_locked");
  window.Child<engine::Button>("p_btn_go_upgrade").In("p_case_locked").Click(&Self::OnGoUpgradeClicked);
  window.Child<engine::Text>("p_text_go_upgrade").In("p_btn_go_upgrade").Label("id_uppercase_go_to");
  window.Bind(FIELD(_ongoingCase), "p_case_ongoing").Hidden();
  window.Bind(FIELD(_ongoingDescription), "p_text_ongoing").In("p_case_ongoing");
  window.Bind(FIELD(_ongoingProgress), "p_progress_bar").In("p_case_ongoing");
  window.Bind(FIELD(_textLeftTime), "p_text_left_time").In("p_case_ongoing");
  window.Child("p_group_ongoing_buttons").In("p_case_ongoing").Row();
  window.Bind(FIELD(_btnCancel), "p_btn_cancel").In("p_group_ongoing_buttons").Click(&Self::OnCancelClicked);
  window.Child<engine::Text>("p_text_cancel").In("p_btn_cancel").Label("id_uppercase_cancel");
  window.Bind(FIELD(_btnSpeedUp), "p_btn_speed_up")
      .In("p_group_ongoing_buttons")
      .Click(&Self::OnSpeedUpClicked);
  window.Child("p_group_speed_cost").In("p_btn_speed_up").Row();
  window.Child<engine::Image>("p_icon_speed_diamond")
      .In("p_group_speed_cost")
      .Sprite("sp_icon_diamond")
      .Size(36, 36);
  window.Bind(FIELD(_textSpeedUpCost), "p_value_speed_up").In("p_group_speed_cost");
  window.Sample([] { return BuildingSamples::Work(CityConstant::LIGHT_WEAPON_FACTORY); });
}

void ResourceCompositeUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  _parameter = std::dynamic_pointer_cast<Parameter>(parameter);
  // A parameter of another type leaves the building null, which leaves the type null. The method
  // then returns before anything is registered.
  _buildingData = _parameter ? DBRefer::CityTileDatabase().GetBySlotId(_parameter->i_slot) : nullptr;
  const auto* type =
      _buildingData ? ConfigRefer::BuildingTypeConfig().Find(_buildingData->i_building_type) : nullptr;
  if (type == nullptr) {
    return;
  }
  _fullScreenTitle->SetText(type->LocNameUppercase());
  itemDatas.clear();
  // Forgetting the old selection matters on reopening: the handler ignores an item that is
  // selected already, and the new items have to be drawn.
  _selectedCellData = nullptr;
  for (const auto* resource : ModuleRefer::ResourceModule().GetCompositeResourceList(type->InternalId)) {
    const auto data = std::make_shared<ResourceCompositeItemData>();
    data->resourceConfigCell = resource;
    data->onSelectedHandler = To<&Self::OnItemSelectedHandler>(this);
    itemDatas.push_back(data);
  }
  // Has to come before the table gets its data and before the choice below, as both depend on the
  // flags it sets.
  UpdateDatas();
  _tableView->clear();
  _tableView->SetDataList(itemDatas);
  // Set before the first selection, so the form can pass on orders as soon as it is shown.
  _normalCaseComponent->onComposeHandler = To<&Self::OnCompose>(this);
  _normalCaseComponent->onInstantHandler = To<&Self::OnInstant>(this);

  Item chosen;  // what is made now, or else the most important one that is open
  // An ongoing item ends the search, even if an earlier one was chosen. Among open items a
  // strictly higher priority wins, so with priorities 5, 9 and 9 the second is taken.
  for (const Item& item : itemDatas) {
    if (item->isOngoing) {
      chosen = item;
      break;
    }
    if (!item->isLocked &&
        (!chosen || item->resourceConfigCell->Priority > chosen->resourceConfigCell->Priority)) {
      chosen = item;
    }
  }
  if (chosen || !itemDatas.empty()) {
    // If each item is locked, the first is selected, so that the window can tell which level is
    // needed. An empty list selects nothing.
    OnItemSelectedHandler(chosen ? chosen : itemDatas.front());
  }

  // Each registration from here on has its counterpart in OnClose; a new one needs both.
  GameFacade::Instance().AddTicker(this);
  EventManager::Instance().AddListener(CityTileModifyEvent::NAME, To<&Self::OnBuildingChanged>(this));
  EventManager::Instance().AddListener(EventConstant::RESOURCE_CHANGED, To<&Self::OnResourceChanged>(this));
  ServiceManager::Instance().AddResponseCallback(CityCombineResourceParameter::SERVICE_EVENT_NAME,
                                                 To<&Self::OnCombined>(this));
  ServiceManager::Instance().AddResponseCallback(CitySpeedUpByDiamondParameter::SERVICE_EVENT_NAME,
                                                 To<&Self::OnSpedUp>(this));
}

// Keys and handlers have to match those of OnOpen, or calls would still be directed at a closed
// window.
void ResourceCompositeUIMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  GameFacade::Instance().RemoveTicker(this);
  EventManager::Instance().RemoveListener(CityTileModifyEvent::NAME, To<&Self::OnBuildingChanged>(this));
  EventManager::Instance().RemoveListener(EventConstant::RESOURCE_CHANGED,
                                          To<&Self::OnResourceChanged>(this));
  ServiceManager::Instance().RemoveResponseCallback(CityCombineResourceParameter::SERVICE_EVENT_NAME,
                                                    To<&Self::OnCombined>(this));
  ServiceManager::Instance().RemoveResponseCallback(CitySpeedUpByDiamondParameter::SERVICE_EVENT_NAME,
                                                    To<&Self::OnSpedUp>(this));
}

// Looks the job up on each call instead of keeping it, since the building's record can change
// while the window is open. Without a building or a job id the result is null, and callers have to
// expect that.
std::shared_ptr<IJob> ResourceCompositeUIMediator::RunningJob() const {
  return _buildingData && _buildingData->task_job_id > 0
             ? ModuleRefer::JobModule().GetUserJob(_buildingData->task_job_id)
             : nullptr;
}

// Needs a building, so OnOpen and OnBuildingChanged test for one before they call it.
void ResourceCompositeUIMediator::UpdateDatas() {
  const auto trace = ResourceCombineTraceData::GetData(RunningJob());
  for (const Item& item : itemDatas) {
    // A level equal to the requirement is enough: level 4 is locked for a requirement of 5, level
    // 5 isn't.
    item->isLocked = _buildingData->level < item->resourceConfigCell->CombineBuildingLevelReq;
    item->isOngoing = trace && trace->i_resource == item->resourceConfigCell->InternalId;
  }
}

// Moves the selection and redraws just the two cells concerned. Choosing the selected item again
// does nothing.
void ResourceCompositeUIMediator::OnItemSelectedHandler(const Item& item) {
  if (item == _selectedCellData) {
    return;
  }
  // exchange stores the new selection and returns the old one in one step. The old one is null for
  // the first selection after opening.
  if (const Item before = std::exchange(_selectedCellData, item)) {
    before->isSelected = false;
    _tableView->updateChild(before);
  }
  item->isSelected = true;
  _tableView->updateChild(item);
  UpdateResourceInfoArea();
}

// Fills the upper part for the selected resource and then shows one of the three areas below it.
void ResourceCompositeUIMediator::UpdateResourceInfoArea() {
  if (!_selectedCellData) {
    return;
  }
  const ResourceMainConfigCell& resource = *_selectedCellData->resourceConfigCell;
  SpriteManager::Instance().LoadSprite(resource.IconPath(), _resPreview, "sp_icon_missing");
  _resAmount->SetText(
      Utils::I18N("id_own_num", "1",
                  AmountText(ModuleRefer::ResourceModule().GetResourceAmount(resource.InternalId),
                             RoundOffType::TRUNC_MANTISSA)));
  _resTitle->SetText(resource.LocName());
  _resDescription->SetText(resource.LocDescription());

  // The factory's job counts here, whichever resource it makes. While it runs, selecting another
  // resource still shows its progress and offers no new order.
  const bool isOngoing = ResourceCombineTraceData::GetData(RunningJob()).has_value();
  // A running job comes before a missing level, so exactly one of the three areas is visible.
  const bool isLocked = !isOngoing && _selectedCellData->isLocked;
  _ongoingCase->SetActive(isOngoing);
  _lockedCase->SetActive(isLocked);
  BrimUtils::SetVisible(_normalCaseComponent, !isOngoing && !isLocked);
  if (isOngoing) {
    // Fills the progress at once; otherwise old texts would stay until the next tick.
    Tick(0);
  } else if (isLocked) {
    const auto* type = ConfigRefer::BuildingTypeConfig().Find(_buildingData->i_building_type);
    _lockedDescription->SetText(Utils::I18N("id_level_requirements_tip", "0",
                                            resource.CombineBuildingLevelReq, "1",
                                            type ? type->LocName() : ""));
  } else {
    // Feeding the form also caps the count again, as stock or level may have changed since.
    _normalCaseComponent->FeedData(&resource);
  }
}

// Refreshes progress, time left and price of the running job. It is also called by hand when the
// area is shown.
void ResourceCompositeUIMediator::Tick(float) {
  const auto job = RunningJob();
  const auto trace = ResourceCombineTraceData::GetData(job);
  // The job is read after the trace has been tested, which relies on GetData giving nothing for a
  // null job. With a negative time left, the last texts stay.
  if (!trace || job->LeftTime() < 0) {
    return;
  }
  _ongoingProgress->SetValue(job->PastPercent());
  _textLeftTime->SetText(Utils::FormattedSeconds(job->LeftTime()));
  _textSpeedUpCost->SetText(AmountText(FinishPrice(*job)));
  const auto* resource = ConfigRefer::ResourceMainConfig().Find(trace->i_resource);
  _ongoingDescription->SetText(Utils::I18N("id_manufacturing_in_progress", "0",
                                           resource ? resource->LocName() : "", "1", trace->count));
}

// The common way for both kinds of order. The diamonds are those that the form worked out, and
// lockable is the transform of the clicked button.
void ResourceCompositeUIMediator::SendOrder(int32_t i_resource, int64_t count, int64_t diamond,
                                            bool isInstant, const Ref<engine::RectTransform>& lockable) {
  ModuleRefer::ResourceModule().SendResourceComposeRequest(
      std::make_shared<CityCombineResourceParameter>(i_resource, _parameter->i_slot, count, diamond,
                                                     isInstant),
      lockable, CompositeSender{isInstant});
}

void ResourceCompositeUIMediator::OnCompose(int32_t i_resource, int64_t count, int64_t diamond,
                                            Ref<engine::RectTransform> lockable) {
  SendOrder(i_resource, count, diamond, false, lockable);
}

void ResourceCompositeUIMediator::OnInstant(int32_t i_resource, int64_t count, int64_t diamond,
                                            Ref<engine::RectTransform> lockable) {
  // Having exactly the price is enough: 100 diamonds pay for 100. With fewer, no request is sent
  // and the player is shown how to get more.
  if (diamond > ModuleRefer::ResourceModule().Diamond()) {
    Utils::ShowGetMoreDiamond();
  } else {
    SendOrder(i_resource, count, diamond, true, lockable);
  }
}

// Opens the dismantling window for the selected resource. This is possible whether that resource
// is locked, open or being made.
void ResourceCompositeUIMediator::OnInfoClicked() {
  if (_selectedCellData) {
    const auto parameter = std::make_shared<ResourceDecomposeUIMediator::Parameter>();
    parameter->i_resource = _selectedCellData->resourceConfigCell->InternalId;
    UIManager::Instance().Open(UINameConstant::ResourceDecomposeUIMediator, parameter);
  }
}

// Asks before the running job is cancelled. Name and count come from the job, not from the
// selection, which may be a different resource.
void ResourceCompositeUIMediator::OnCancelClicked() {
  const auto trace = ResourceCombineTraceData::GetData(RunningJob());
  const auto* resource = trace ? ConfigRefer::ResourceMainConfig().Find(trace->i_resource) : nullptr;
  // Covers a job that has ended meanwhile as well as a resource that the config lacks.
  if (resource == nullptr) {
    return;
  }
  const auto box = std::make_shared<MessageBoxTwoMediator::Parameter>();
  box->title = Utils::I18N("id_uppercase_cancel");
  box->content =
      Utils::I18N("cancel_process_confirm", "0", Format("{0} {1}", trace->count, resource->LocName()));
  // Runs after the player confirms, so it is tied to the window, whose slot and button it reads
  // then.
  box->confirmCallback = Delegate<void()>::While(this, [this] {
    ModuleRefer::ResourceModule().SendCancelResourceComposeRequest(
        std::make_shared<CityCancelResourceCombineParameter>(_parameter->i_slot),
        _btnCancel->Get<engine::RectTransform>());
  });
  UIManager::Instance().Open(UINameConstant::MessageBoxTwoMediator, box);
}

// Asks whether diamonds may be spent on finishing the job, and sends the request when the player
// agrees.
void ResourceCompositeUIMediator::OnSpeedUpClicked() {
  const auto job = RunningJob();
  if (!job) {
    return;
  }
  const auto question = std::make_shared<DiamondConsumeParameter>();
  question->title = Utils::I18N("id_uppercase_confirm");
  question->content = Utils::I18N("confirm_gold_spend_cooldown_instant_description");
  // With the job id given, the question works out its price from the job and closes when the job
  // ends, so no fixed price is set here.
  question->jobId = job->JobId();
  // Id and price are copied at the click, so the order doesn't need the job object later.
  question->callback = Delegate<void()>::While(this, [this, id = job->JobId(), price = FinishPrice(*job)] {
    ModuleRefer::ResourceModule().SendSpeedupComposeRequest(
        id, price, _btnSpeedUp->Get<engine::RectTransform>(), SpeedupSender());
  });
  UIManager::Instance().Open(UINameConstant::DiamondConsumeUIMediator, question);
}

void ResourceCompositeUIMediator::OnGoUpgradeClicked() {
  // Copied first, because CloseAll may close this window along with the others, and the slot is
  // still needed afterwards.
  const int32_t slot = _parameter->i_slot;
  UIManager::Instance().CloseAll(UIMediatorType::Dialog | UIMediatorType::Popup);
  ModuleRefer::CityModule().TryMove2Slot(slot, true);
}

// Plays the sound for a successful order and closes the window after a normal one. An instant
// order leaves it open, so the player can place another.
void ResourceCompositeUIMediator::OnCombined(bool result, const BaseServiceResponse& response) {
  const auto* sender = response.UserDataAs<CompositeSender>();
  if (!result) {
    return;
  }
  SoundManager::Instance().PlayUI("sfx_city_construction_plant_manufacture");
  // A response without this user data has no CompositeSender and therefore doesn't close the
  // window.
  if (sender != nullptr && !sender->instant) {
    CloseSelf();
  }
}

// Closes after a successful speedup that carries SpeedupSender; other responses of the service
// leave the window open.
void ResourceCompositeUIMediator::OnSpedUp(bool result, const BaseServiceResponse& response) {
  if (result && response.UserDataAs<SpeedupSender>() != nullptr) {
    CloseSelf();
  }
}

// Reads the building again and redraws list and details, so a job that has started or ended
// switches the visible area. If the building can't be found, the display stays as it was.
void ResourceCompositeUIMediator::OnBuildingChanged(const IEvent&) {
  _buildingData = DBRefer::CityTileDatabase().GetBySlotId(_parameter->i_slot);
  if (_buildingData) {
    // The flags have to be renewed before the table draws the cells, which read them.
    UpdateDatas();
    _tableView->UpdateAllData();
    UpdateResourceInfoArea();
  }
}

void ResourceDecomposeUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Popup).Size(700, 0);
  window.Bind(FIELD(_title), "p_text_title");
  window.Bind(FIELD(_icon), "p_icon_resource").Size(110, 110);
  window.Child<engine::Text>("p_text_gains").Label("resource_decompose_gains");
  window.Bind(FIELD(_gains), "p_gains");
  window.Bind(FIELD(_slider), "p_group_slider");
  window.Bind(FIELD(_btnSplit), "p_btn_split").Click(&Self::OnSplitClicked);
  window.Child<engine::Text>("p_text_split").Label("id_uppercase_dismantle");
  window.Sample([] {
    const auto parameter = std::make_shared<Parameter>();
    parameter->i_resource = ConfigRefer::ResourceMainConfig().s2i("resource_light_weapon_t1");
    return parameter;
  });
}

// Offers the whole stock for dismantling to begin with. Without a known resource it returns before
// the slider or the listener is set up.
void ResourceDecomposeUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  const auto given = std::dynamic_pointer_cast<Parameter>(parameter);
  _cell = given ? ConfigRefer::ResourceMainConfig().Find(given->i_resource) : nullptr;
  if (_cell == nullptr) {
    return;
  }
  _title->SetText(_cell->LocName());
  SpriteManager::Instance().LoadSprite(_cell->IconPath(), _icon, "sp_icon_missing");
  const int64_t owned = ModuleRefer::ResourceModule().GetResourceAmount(_cell->InternalId);
  _slider->Setup(owned, owned, 1);
  _slider->AddChangedListener(To<&Self::OnSliderChanged>(this));
  // Called by hand because the listener was added after Setup; this shows the gains for the first
  // count.
  OnSliderChanged(owned);
  ServiceManager::Instance().AddResponseCallback(CitySplitResourceParameter::SERVICE_EVENT_NAME,
                                                 To<&Self::OnSplit>(this));
}

// Undoes both registrations of OnOpen, so that a later opening doesn't add them a second time.
void ResourceDecomposeUIMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  _slider->RemoveChangedListener(To<&Self::OnSliderChanged>(this));
  ServiceManager::Instance().RemoveResponseCallback(CitySplitResourceParameter::SERVICE_EVENT_NAME,
                                                    To<&Self::OnSplit>(this));
}

// Multiplies the ingredients of one piece by the count: 20 per piece and 3 pieces show 60. The
// gains take the place of the owned amount, and the need is 0.
void ResourceDecomposeUIMediator::OnSliderChanged(int64_t count) {
  _gains->ClearAllRequirement();
  for (const auto& [resource, each] : _cell->CombineReq) {
    _gains->AddRequirement(resource, each * count, 0);
  }
  BrimGUIUtils::ButtonEnable(*_btnSplit, count > 0);
}

void ResourceDecomposeUIMediator::OnSplitClicked() {
  // Tested although the button is disabled at 0, since the count is read from the slider only now.
  if (_slider->CurCount() > 0) {
    ModuleRefer::ResourceModule().SendResourceDecompose(
        std::make_shared<CitySplitResourceParameter>(_cell->InternalId, _slider->CurCount()),
        _btnSplit->Get<engine::RectTransform>());
  }
}

// A failed request leaves the window open with the chosen count, so the player can try again.
void ResourceDecomposeUIMediator::OnSplit(bool result, const BaseServiceResponse&) {
  if (result) {
    CloseSelf();
  }
}
