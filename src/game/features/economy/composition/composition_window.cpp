// ResourceCompositeUIMediator: a workshop makes weapons or armour out of other resources, one order at a
// time. ResourceCompositeCancelUIMediator: asks before an order is broken off.
#include "data/city_constant.h"
#include "data/config/building_type.h"
#include "data/config/resources.h"
#include "data/db/city_tile.h"
#include "data/job.h"
#include "framework/core/n_logger.h"
#include "framework/core/sound_manager.h"
#include "game/base/city_events.h"
#include "game/base/economy_events.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/buildings/building_samples.h"
#include "game/features/city/city_module.h"
#include "game/features/economy/composition/composition_cases.h"
#include "game/features/economy/composition/parameters.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/features/hud/jobs/job_trace_data.h"
#include "game/ui/costs/ask_for_diamonds.h"
#include "game/ui/do_when_free.h"
#include "net/requests/city.h"
#include "util/localization/text_helpers.h"

// Runs a workshop's window: OnOpen makes one shared item for each resource listed for the building
// type, Select moves the choice, and UpdateResourceInfoArea picks the panel below from the running
// job, the building's level and the chosen resource. Clicks in the panels come back through
// delegates and go out as requests, and the new state arrives through building, resource and
// benefit events. The flags of the items are derived, so UpdateDatas has to run after _selected or
// _buildingData changes. A second window asks before a cancel and answers through a callback.
struct ResourceCompositeItemData {
  bool isSelected = false;
  bool isLocked = false;
  bool isOngoing = false;
  // A row of the config table, not owned. UpdateDatas compares it with _selected by address, so
  // both have to point into the same table.
  ResourceMainConfigCell* resourceConfigCell = nullptr;
  Delegate<void(int32_t i_resource)> onSelectedHandler;
};

class ResourceCompositeItem : public ListCell<ResourceCompositeItemData> {
 public:
  using Self = ResourceCompositeItem;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const ResourceCompositeItemData& item) override;
  // A click takes the same way as a focus change of the list: both end in Select.
  void OnClick() { Item().onSelectedHandler(Item().resourceConfigCell->InternalId); }

  Ref<engine::SceneObject> _selected;
  Ref<engine::Image> _icon;
  Ref<engine::Text> _name;
  Ref<engine::Text> _tier;
  Ref<engine::Image> _ongoing;
  Ref<engine::Image> _locked;
};
REGISTER_PART(ResourceCompositeItem);

void ResourceCompositeItem::Describe(WindowDescription<Self>& cell) {
  // Three fit beside each other: the chosen one stands in the middle, and its neighbours are whole.
  Pane card = cell.Size(186, 108).CardRow().Spacing(6).Name("p_btn_resource").OnClick(&Self::OnClick);
  card.Cover(BIND(_selected, "p_selected"), "sp_card_on");
  card.Image(BIND(_icon, "p_icon_resource")).Size(44, 44);
  Pane texts = card.Column().Spacing(0);
  texts.Paragraph(BIND(_name, "p_text_resource_name")).Bold().Small();
  texts.Text(BIND(_tier, "p_text_resource_tier")).Small();
  card.Image(BIND(_ongoing, "p_icon_ongoing"), "sp_icon_time").Size(36, 36).At(Edge::BottomRight);
  card.Image(BIND(_locked, "p_icon_locked"), "sp_icon_lock").Size(36, 36).At(Edge::BottomRight);
}

void ResourceCompositeItem::OnFeed(const ResourceCompositeItemData& item) {
  SetVisible(_selected, item.isSelected);
  SetVisible(_ongoing, item.isOngoing);
  SetVisible(_locked, item.isLocked);
  _name->SetText(item.resourceConfigCell->LocName());
  _tier->SetText(Utils::GetRomaNumeralsBelowTen(item.resourceConfigCell->Tier));
  ShowSprite(_icon, item.resourceConfigCell->IconPath());
}

class ResourceCompositeUIMediator : public Window<BuildingWorkParameter> {
 public:
  using Self = ResourceCompositeUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  // The values stand in the order in which Describe adds the panels to _cases, so keep the two in
  // step.
  enum class Case { Normal, OnGoing, Locked };
  void OnOpen(const BuildingWorkParameter& given) override;
  void OnShow() override;
  // The job can be null, and it need not be an order: callers who need to know look for its
  // combine trace.
  std::shared_ptr<IJob> RunningJob() const;
  const ResourceCompositeItemData* GetAutoFocusItemData() const;
  void UpdateDatas();
  void Select(int32_t i_resource);
  void OnFocused(const DataObject& item);
  void UpdateResourceInfoArea();
  void Tick();
  // The part that OnCompose and OnInstant have in common; they differ in isInstant and in what
  // follows the answer.
  SentRequest SendOrder(int32_t i_resource, int64_t count, int64_t diamond, bool isInstant,
                        const Lockable& lockable);
  void OnCompose(int32_t i_resource, int64_t count, int64_t diamond, const Lockable& lockable);
  void OnInstant(int32_t i_resource, int64_t count, int64_t diamond, const Lockable& lockable);
  void OnCancel(const Lockable& lockable);
  void OnSpeedUp(int64_t jobId, int64_t diamond, const Lockable& lockable);
  void OnGoUpgrade();
  void OnInfoClicked();
  void PlayWork() const;
  void OnBuildingChanged();

  Ref<engine::Text> _fullScreenTitle;
  Ref<TableView> _tableView;
  Ref<engine::Image> _resPreview;
  Ref<engine::Text> _resTitle;
  Ref<engine::Text> _resAmount;
  Ref<engine::Text> _resDescription;
  Ref<engine::Button> _dismantle;
  Ref<engine::SceneObject> _details;  // of the chosen resource, and what can be done with it
  Ref<StateSwitch> _cases;
  Ref<ResourceCompositeNormalComponent> _normalCaseComponent;
  Ref<ResourceCompositeOnGoingComponent> _ongoingCaseComponent;
  Ref<ResourceCompositeLockedComponent> _lockedCaseComponent;

  // Replaced as a whole by OnBuildingChanged. Null if the slot has no building; OnOpen then stops
  // before it makes items or a choice, which the methods that read the level depend on.
  std::shared_ptr<CityTileDatabaseCell> _buildingData;
  // Shared with the list, so UpdateDatas changes the flags in place and then only has the list
  // redraw.
  std::vector<std::shared_ptr<ResourceCompositeItemData>> itemDatas;
  // Null until something is chosen, and the details stay hidden that long.
  ResourceMainConfigCell* _selected = nullptr;
};
REGISTER_WINDOW(ResourceCompositeUIMediator);

void ResourceCompositeUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen().Title(BIND(_fullScreenTitle, "p_full_screen_title_text")).Sample([] {
    return BuildingSamples::Work(CityConstant::LIGHT_WEAPON_FACTORY);
  });
  auto [left, right] = window.Columns(1, 1);
  left.Stage().Grow().Image(BIND(_resPreview, "p_image_resource")).Size(200, 200).At(Edge::Middle, {});
  Pane list = left.List<ResourceCompositeItem>(BIND(_tableView, "p_table_resources")).Sideways().Size(0, 132);
  list.Column().Name("p_RelativeGameObj").Size(2, 2).At(Edge::Middle, {});

  Pane details = right.Column(BIND(_details, "p_details")).Grow();
  Pane card = details.Card().Grow();
  card.Heading(BIND(_resTitle, "p_text_name")).Large();
  card.Paragraph(BIND(_resDescription, "p_text_desc"));
  card.Space();
  Pane owned = card.Row();
  owned.Text(BIND(_resAmount, "p_text_own")).Bold();
  owned.Button(BIND(_dismantle, "p_btn_info"), "id_uppercase_dismantle", &Self::OnInfoClicked);

  Pane cases = details.States(BIND(_cases, "p_cases")).Size(0, 230);
  cases.Part(BIND(_normalCaseComponent, "p_case_normal"));
  cases.Part(BIND(_ongoingCaseComponent, "p_case_ongoing"));
  cases.Part(BIND(_lockedCaseComponent, "p_case_locked"));
}

void ResourceCompositeUIMediator::OnOpen(const BuildingWorkParameter& given) {
  _buildingData = DBRefer::CityTileDatabase().GetBySlotId(given.i_slot);
  const auto* type =
      _buildingData ? ConfigRefer::BuildingTypeConfig().Find(_buildingData->i_building_type) : nullptr;
  // Without a known building the handlers, the items and the choice are all left out.
  if (type == nullptr) {
    return;
  }
  _fullScreenTitle->SetText(type->LocNameUppercase());
  _normalCaseComponent->onComposeHandler = To<&Self::OnCompose>(this);
  _normalCaseComponent->onInstantHandler = To<&Self::OnInstant>(this);
  _ongoingCaseComponent->onCancelComposeHanlder = To<&Self::OnCancel>(this);
  _ongoingCaseComponent->onSpeedupComposeHandler = To<&Self::OnSpeedUp>(this);
  _lockedCaseComponent->onGotoUpgrade = To<&Self::OnGoUpgrade>(this);

  // Nothing of an earlier opening may stay: the items belong to another list, and Select would
  // take an equal id for no change.
  itemDatas.clear();
  _selected = nullptr;
  for (auto* resource : ModuleRefer::ResourceModule().GetCompositeResourceList(type->InternalId)) {
    itemDatas.push_back(std::make_shared<ResourceCompositeItemData>(ResourceCompositeItemData{
        .resourceConfigCell = resource, .onSelectedHandler = To<&Self::Select>(this)}));
  }
  // Has to come before GetAutoFocusItemData, which reads isOngoing and isLocked; on new items both
  // are still false.
  UpdateDatas();
  _tableView->SetItems(itemDatas);
  _tableView->AddFocusEvent(To<&Self::OnFocused>(this));
  // The guide's target goes before everything else, even if it is locked or another resource is
  // being made.
  const auto advised = std::ranges::find_if(itemDatas, [](const auto& item) {
    return item->resourceConfigCell->Id == ModuleRefer::GuideModule().TargetType;
  });
  const auto* first = advised != itemDatas.end() ? advised->get() : GetAutoFocusItemData();
  // Reached when the list is empty, or when all its resources are locked, none is being made and
  // the guide names none of them.
  if (first == nullptr) {
    NLogger::Error("OnItemSelectedHandler, selected cellData is null");
    return;
  }
  Select(first->resourceConfigCell->InternalId);
}

void ResourceCompositeUIMediator::OnShow() {
  ListenWhileShown().EverySecond(&Self::Tick);
  ListenWhileShown().Event(CityTileModifyEvent::NAME, &Self::OnBuildingChanged);
  ListenWhileShown().Event(EventConstant::RESOURCE_CHANGED, &Self::UpdateResourceInfoArea);
  ListenWhileShown().Event<BenefitsChangedEvent>(&Self::UpdateResourceInfoArea);
  // Drawn at once, since resource and benefit events that came while the window was hidden weren't
  // heard.
  UpdateResourceInfoArea();
}

std::shared_ptr<IJob> ResourceCompositeUIMediator::RunningJob() const {
  // A job id of 0 or below means that the building has no work.
  return _buildingData && _buildingData->task_job_id > 0
             ? ModuleRefer::JobModule().GetUserJob(_buildingData->task_job_id)
             : nullptr;
}

/// What is made now, or else the most important one that is open.
const ResourceCompositeItemData* ResourceCompositeUIMediator::GetAutoFocusItemData() const {
  const ResourceCompositeItemData* best = nullptr;
  for (const auto& item : itemDatas) {
    // The running order wins at once, whatever its priority or lock.
    if (item->isOngoing) {
      return item.get();
    }
    // Only a higher priority replaces the best so far, so among equals the first in the list
    // stays: of 3, 7 and 7 it is the first 7.
    if (!item->isLocked &&
        (best == nullptr || item->resourceConfigCell->Priority > best->resourceConfigCell->Priority)) {
      best = item.get();
    }
  }
  return best;
}

void ResourceCompositeUIMediator::UpdateDatas() {
  // Looked up once for the whole list. Without a trace no item is marked as ongoing.
  const auto trace = ResourceCombineTraceData::GetData(RunningJob());
  for (const auto& item : itemDatas) {
    item->isSelected = item->resourceConfigCell == _selected;
    // The required level itself is enough: with a requirement of 5, level 4 is locked and level 5
    // is open. UpdateResourceInfoArea makes the same test for its panel, so change both together
    // or the lock icon and the panel will disagree.
    item->isLocked = _buildingData->level < item->resourceConfigCell->CombineBuildingLevelReq;
    item->isOngoing = trace && trace->i_resource == item->resourceConfigCell->InternalId;
  }
  _tableView->UpdateAllData();
}

// The resource has to be among itemDatas, because the search at the end counts on finding a
// selected item.
void ResourceCompositeUIMediator::Select(int32_t i_resource) {
  // Only a new choice redraws the area below. Doing it for the same one would feed the order panel
  // again and set up its slider anew.
  if (_selected == nullptr || _selected->InternalId != i_resource) {
    _selected = ConfigRefer::ResourceMainConfig().Find(i_resource);
    // Moves isSelected to the new item, which the search for the focus below depends on.
    UpdateDatas();
    UpdateResourceInfoArea();
  }
  // Also if it is chosen already: a flicked list would run on to another one.
  _tableView->SetFocusData(
      *std::ranges::find_if(itemDatas, [](const auto& item) { return item->isSelected; }));
}

/// Between two resources the list has none in its middle.
void ResourceCompositeUIMediator::OnFocused(const DataObject& item) {
  if (const auto data = item.Shared<ResourceCompositeItemData>()) {
    Select(data->resourceConfigCell->InternalId);
  }
}

void ResourceCompositeUIMediator::UpdateResourceInfoArea() {
  SetVisible(_details, _selected != nullptr);
  SetVisible(_resPreview, _selected != nullptr);
  if (_selected == nullptr) {
    return;
  }
  ShowSprite(_resPreview, _selected->IconPath());
  const int64_t owned = ModuleRefer::ResourceModule().GetResourceAmount(_selected->InternalId);
  _resAmount->SetText(Utils::I18N("id_own_num", "1", AmountFormat::Short(owned)));
  // With none in stock there is nothing to take apart.
  BrimGUIUtils::ButtonEnable(*_dismantle, owned > 0);
  _resTitle->SetText(_selected->LocName());
  _resDescription->SetText(_selected->LocDescription());
  // A running order comes first, whichever resource is chosen: the workshop takes one at a time,
  // so neither a new order nor a lock matters until it ends.
  if (ResourceCombineTraceData::GetData(RunningJob())) {
    _cases->Show(Case::OnGoing);
    // Fills the panel now; otherwise it would show old figures for up to a second, until the timer
    // comes round.
    Tick();
  } else if (_buildingData->level < _selected->CombineBuildingLevelReq) {
    _cases->Show(Case::Locked);
    _lockedCaseComponent->SetData(*_selected, _buildingData->i_building_type);
  } else {
    // Asked before the switch is moved, as afterwards it would no longer tell that an order was on
    // show. Only the step from a running order to a new one marks the end of work, not each
    // redraw.
    if (_cases->Shown<Case>() == Case::OnGoing) {
      _normalCaseComponent->FollowWork();
    }
    _cases->Show(Case::Normal);
    // Also runs when stock or benefits change, so the slider's limits, the time and the prices
    // keep up with them.
    _normalCaseComponent->Feed(_selected);
  }
}

// Refreshes the figures of the running order but doesn't change panels; that is left to
// UpdateResourceInfoArea. Without a job it does nothing, and the panel keeps the last one it was
// given.
void ResourceCompositeUIMediator::Tick() {
  if (const auto job = RunningJob()) {
    _ongoingCaseComponent->Tick(job);
  }
}

// Plays the sound once the request is answered, not at the click. The sent request is returned so
// that a caller can add a step of its own, as OnCompose does to close the window.
SentRequest ResourceCompositeUIMediator::SendOrder(int32_t i_resource, int64_t count, int64_t diamond,
                                                   bool isInstant, const Lockable& lockable) {
  return SendRequest(CityCombineResourceParameter(i_resource, Given().i_slot, count, diamond, isInstant),
                     lockable)
      .Then(this, &Self::PlayWork);
}

void ResourceCompositeUIMediator::OnCompose(int32_t i_resource, int64_t count, int64_t diamond,
                                            const Lockable& lockable) {
  SendOrder(i_resource, count, diamond, false, lockable).Then(this, &Self::CloseSelf);
}

// Unlike OnCompose it leaves the window open, so another order can follow. If the diamonds can't
// be afforded, nothing is sent.
void ResourceCompositeUIMediator::OnInstant(int32_t i_resource, int64_t count, int64_t diamond,
                                            const Lockable& lockable) {
  if (AffordDiamonds(diamond)) {
    SendOrder(i_resource, count, diamond, true, lockable);
  }
}

void ResourceCompositeUIMediator::OnCancel(const Lockable& lockable) {
  // The mark is taken back when the answer comes, not when the player agrees, so a failed cancel
  // doesn't count as one.
  SendRequest(CityCancelResourceCombineParameter(Given().i_slot), lockable).Then(this, [this] {
    _normalCaseComponent->FollowCancelledWork();
  });
}

void ResourceCompositeUIMediator::OnSpeedUp(int64_t jobId, int64_t diamond, const Lockable& lockable) {
  // The job and its price are copied when the question is asked, so the player pays what he was
  // quoted even though the time left goes on shrinking. The window may close before he answers,
  // hence Weakly.
  AskToFinishJob(
      jobId, Weakly(this, [=, this] {
        SendRequest(CitySpeedUpByDiamondParameter(jobId, diamond), lockable).Then(this, &Self::CloseSelf);
      }));
}

void ResourceCompositeUIMediator::OnGoUpgrade() {
  // Copied first, because CloseAll may close this window too, and its parameter with it.
  const int32_t slot = Given().i_slot;
  UIManager::Instance().CloseAll(UIMediatorType::Dialog | UIMediatorType::Popup);
  ModuleRefer::CityModule().TryMove2Slot(slot, true);
}

void ResourceCompositeUIMediator::OnInfoClicked() {
  if (_selected != nullptr) {
    Open<ResourceDecomposeUIMediator>({.i_resource = _selected->InternalId});
  }
}

void ResourceCompositeUIMediator::PlayWork() const {
  const auto* type = ConfigRefer::BuildingTypeConfig().Find(_buildingData->i_building_type);
  // Only this building type has a sound for its work; the others stay silent.
  if (type != nullptr && type->Id == CityConstant::LIGHT_WEAPON_FACTORY) {
    SoundManager::Instance().PlayUI(PrefabPathConstant::SFX_CITY_CONSTRUCTION_PLANT_MANUFACTURE);
  }
}

// The event's data isn't looked at: a change of any tile makes the window read its own slot again.
// If the slot is empty now, the last known building stays. The building is replaced first, since
// the flags and the panel are both worked out from it.
void ResourceCompositeUIMediator::OnBuildingChanged() {
  if (const auto building = DBRefer::CityTileDatabase().GetBySlotId(Given().i_slot)) {
    _buildingData = building;
    UpdateDatas();
    UpdateResourceInfoArea();
  }
}

// Knows nothing of the workshop or its job: it gets a resource, a count and a callback, and sends
// no request itself.
class ResourceCompositeCancelUIMediator : public Window<ResourceCompositeCancelParameter> {
 public:
  using Self = ResourceCompositeCancelUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const ResourceCompositeCancelParameter& given) override;
  void OnYesClicked();

  Ref<engine::Image> _icon;
  Ref<engine::Text> _content;
  Ref<engine::Button> _yes;
};
REGISTER_WINDOW(ResourceCompositeCancelUIMediator);

void ResourceCompositeCancelUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_cancel").Sample([] {
    return ResourceCompositeCancelParameter{
        .i_resource = ConfigRefer::ResourceMainConfig().s2i("resource_light_weapon_t1"), .count = 20};
  });
  Pane row = window.Row();
  row.Stage().Size(170, 170).Image(BIND(_icon, "p_icon_resource"));
  row.Paragraph(BIND(_content, "p_text_content"));
  window.Foot().Button("id_uppercase_no", &Self::CloseSelf).Name("p_btn_no");
  window.Foot().Button(BIND(_yes, "p_btn_yes"), "id_uppercase_yes", &Self::OnYesClicked).Red();
}

void ResourceCompositeCancelUIMediator::OnOpen(const ResourceCompositeCancelParameter& given) {
  // An unknown resource leaves icon and text unset, but both buttons still work.
  if (const auto* resource = ConfigRefer::ResourceMainConfig().Find(given.i_resource)) {
    ShowSprite(_icon, resource->IconPath());
    // Number and name go into the sentence as one argument, for example "20" and the name with a
    // space between.
    _content->SetText(Utils::I18N("cancel_process_confirm", "0",
                                  Format("{0} {1}", AmountFormat::Whole(given.count), resource->LocName())));
  }
}

void ResourceCompositeCancelUIMediator::OnYesClicked() {
  DoWhenFree(*this, _yes, [this] {
    // A window opened without a callback, like the sample in Describe, just closes.
    if (const auto cancel = Given().onCancelCallback) {
      cancel();
    }
    CloseSelf();
  });
}
