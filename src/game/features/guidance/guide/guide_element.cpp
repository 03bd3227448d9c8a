// Running a guide, and choosing the building that it is about.
#include "game/features/guidance/guide/guide_element.h"

#include <algorithm>
#include <charconv>

#include "data/city_constant.h"
#include "data/config/building_type.h"
#include "data/config/city_pve.h"
#include "data/config/dialog.h"
#include "data/config/rural.h"
#include "data/db/city_ext.h"
#include "data/db/city_tile.h"
#include "framework/core/game_facade.h"
#include "framework/ui/ui_manager.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/city/city_module.h"
#include "game/features/city/city_scene.h"
#include "game/features/city/city_tile.h"
#include "game/features/expedition/city_pve_module.h"
#include "game/features/expedition/map/city_pve_scene.h"
#include "game/features/guidance/guide/guide_kinds.h"
#include "game/features/kingdom/kingdom_scene.h"
#include "game/features/player/player_module.h"
#include "game/shell/goto_utils.h"
#include "game/shell/scene_states.h"
#include "game/startup/game_popup_module.h"

namespace {

constexpr const char* kForceFinish = "guide_force_finish";

int64_t ReadNumber(const std::string& text, int64_t fallback) {
  int64_t number = 0;
  const auto result = std::from_chars(text.data(), text.data() + text.size(), number);
  return result.ec == std::errc() ? number : fallback;
}

const GotoConfigCell* RowOf(int32_t gotoId) {
  return gotoId == 0 ? nullptr : ConfigRefer::GotoConfig().Find(gotoId);
}

int32_t TypeId(const std::string& buildingType) {
  return ConfigRefer::BuildingTypeConfig().s2i(buildingType);
}

bool IsSlotOpen(int32_t slot) {
  const auto* row = ConfigRefer::RuralSlotConfig().Find(slot);
  const auto& city = ModuleRefer::PlayerModule().CityExt();
  return row != nullptr && city &&
         city->SlotGroupStatus(row->SlotGroup) ==
             static_cast<int32_t>(CityConstant::SlotGroupStats::Available);
}

}  // namespace

std::shared_ptr<GuideElement> GuideElement::Create(int32_t gotoId) {
  const GotoConfigCell* row = RowOf(gotoId);
  auto element = row == nullptr ? nullptr : CreateByType(row->Type);
  if (element) {
    element->_gotoId = gotoId;
  }
  return element;
}

std::shared_ptr<GuideElement> GuideElement::CreateByType(std::string_view type) {
  const GuideKind* kind = GuideKind::Find(type);
  if (kind == nullptr) {
    return nullptr;
  }
  auto element = std::make_shared<GuideElement>();
  element->_kind = kind;
  return element;
}

std::shared_ptr<GuideElement> GuideElement::CreateForBuilding(std::string buildingType, int32_t targetLevel) {
  auto element = CreateByType("upgrade_building");
  element->_buildingType = std::move(buildingType);
  element->_targetLevel = targetLevel;
  return element;
}

GuideElement::~GuideElement() = default;

std::string GuideElement::Param() const {
  const GotoConfigCell* row = RowOf(_gotoId);
  return row == nullptr ? "" : row->Param;
}

std::string GuideElement::Param2() const {
  const GotoConfigCell* row = RowOf(_gotoId);
  return row == nullptr ? "" : row->Param2;
}

std::string GuideElement::Param3() const {
  const GotoConfigCell* row = RowOf(_gotoId);
  return row == nullptr ? "" : row->Param3;
}

int32_t GuideElement::TargetLevel() const {
  return _targetLevel > 0 ? _targetLevel : static_cast<int32_t>(ReadNumber(Param2(), 0));
}

int64_t GuideElement::HintAmount() const {
  return ReadNumber(Param3(), -1);
}

// Buildings.

std::vector<GuideElement::Tile> GuideElement::TargetBuildings() const {
  auto buildings = DBRefer::CityTileDatabase().GetListByBuildingType(TypeId(BuildType()), false);
  std::erase_if(buildings, [](const Tile& tile) { return !IsSlotOpen(tile->i_slot); });
  return buildings;
}

GuideElement::Tile GuideElement::TargetTile() const {
  const auto& tiles = DBRefer::CityTileDatabase();
  return TargetLevel() < 1 ? tiles.GetMaxLevelCell(BuildType())
                           : tiles.GetClosest(BuildType(), TargetLevel());
}

int32_t GuideElement::BlankSlot() const {
  const auto* type = ConfigRefer::BuildingTypeConfig().Find(TypeId(BuildType()));
  if (type == nullptr) {
    return 0;
  }
  const auto free = ConfigRefer::RuralSlotConfig().All([&](const RuralSlotConfigCell& slot) {
    const auto tile =
        slot.SlotType == type->CityZone ? ModuleRefer::CityModule().GeCityTile(slot.InternalId) : nullptr;
    return tile && tile->IsBlankTile();
  });
  return free.empty() ? 0 : free.front()->InternalId;
}

GuideElement::Tile GuideElement::SwitchTarget() const {
  const auto& types = ConfigRefer::BuildingTypeConfig();
  const int32_t wanted = TypeId(BuildType());
  const auto* type = types.Find(wanted);
  return type == nullptr ? nullptr : DBRefer::CityTileDatabase().First([&](const CityTileDatabaseCell& tile) {
    const auto* other = types.Find(tile.i_building_type);
    return tile.uid == ModuleRefer::PlayerModule().Uid() && tile.i_building_type != wanted &&
           other != nullptr && other->CityZone == type->CityZone;
  });
}

// Steps.

template <class Step>
Step& GuideElement::Add() {
  return static_cast<Step&>(*_steps.emplace_back(std::make_shared<Step>()));
}

void GuideElement::AddTile(int32_t slot, std::string button) {
  auto& step = Add<GuideStep_HintTile>();
  step.i_slot = slot;
  step.uiButtonName = std::move(button);
}

void GuideElement::AddTargetTile(std::string button) {
  if (const Tile tile = TargetTile()) {
    AddTile(tile->i_slot, std::move(button));
  } else {
    GiveUp();
  }
}

void GuideElement::AddWindowWhile(std::function<bool()> condition, std::string window, std::string control) {
  AddWindow(std::move(window), std::move(control));
  static_cast<GuideStep_HintMediatorUI&>(*_steps.back()).conditionCallBack = std::move(condition);
}

void GuideElement::YieldToTutorials() {
  EventManager::Instance().AddListener(EventConstant::TUTORIAL_START, To<&GuideElement::OnForceFinish>(this));
}

void GuideElement::AddWindow(std::string window, std::string control, std::string targetType, int64_t count) {
  auto& step = Add<GuideStep_HintMediatorUI>();
  step.uiMediatorName = std::move(window);
  step.uiButtonName = std::move(control);
  step.s_target_type = std::move(targetType);
  step.target_count = count;
}

void GuideElement::AddHud(std::string window, std::string control, GuideMode mode, bool anyButton) {
  auto& step = Add<GuideStep_HintSceneUI>();
  step.uiMediatorName = std::move(window);
  step.uiButtonName = std::move(control);
  step.mode = mode;
  step.autoClose = anyButton;
}

void GuideElement::AddSlotGroup(int32_t group) {
  Add<GuideStep_HintSlotGroup>().i_rural_group = group;
}

void GuideElement::AddCityObject(std::function<engine::SceneObject*()> find, std::string completedBy,
                                 std::string menuButton) {
  auto& step = Add<GuideStep_HintCityObject>();
  step.find = std::move(find);
  step.completedBy = std::move(completedBy);
  step.menuButton = std::move(menuButton);
}

void GuideElement::AddLevel(const std::string& id) {
  Add<GuideStep_HintCityPveLevel>().cityPveMainConfigCell = ConfigRefer::CityPveMainConfig().Find(id);
}

void GuideElement::AddNewBuilding() {
  AddTile(BlankSlot(), "");
  AddWindow(UINameConstant::BuildingSelectUIMediator, "p_btn_select", BuildType());
  AddWindow(UINameConstant::BuildingConstructionUIMediator, "p_btn_build");
}

// The run.

engine::Routine GuideElement::Execute() {
  const auto self = Shared(this);  // another guide may take this one's place meanwhile
  _executing = true;
  if (_kind->closesWindows) {
    UIManager::Instance().CloseAll(UIMediatorType::Dialog | UIMediatorType::Popup);
  }
  if (!IsInScene()) {
    if (!GoToScene()) {
      End();
      co_return;
    }
    while (!IsInScene()) {
      co_await engine::NextFrame();
    }
  }
  // What waits for a free screen, such as a new level, comes first: it would cover what the guide points at.
  if (_kind->closesWindows && ModuleRefer::GamePopupModule().IsWaiting()) {
    while (ModuleRefer::GamePopupModule().IsWaiting() ||
           UIManager::Instance().HasOpenUIMediator(UIMediatorType::Dialog | UIMediatorType::Popup)) {
      co_await engine::NextFrame();
    }
  }
  Begin();
  while (!_forceFinish && !Advance()) {
    co_await engine::NextFrame();
  }
  End();
}

bool GuideElement::IsInScene() const {
  const auto& states = GameFacade::Instance().GameStateMachine();
  switch (_kind->scene) {
    case Scene::City:
      return states.IsIn<CityState>() && SceneRefer::CityScene()->IsCityUpdateState();
    case Scene::Kingdom:
      return states.IsIn<KingdomState>() && SceneRefer::KingdomScene()->IsReady();
    case Scene::Expedition:
      return states.IsIn<CityPVEState>() && SceneRefer::CityPVEScene()->IsReady();
    default:
      return true;
  }
}

bool GuideElement::GoToScene() const {
  if (_kind->scene == Scene::City) {
    GotoUtils::GotoCity();
  } else if (_kind->scene == Scene::Kingdom) {
    GotoUtils::GotoKingdom();
    return GotoUtils::IsGotoKingdomActive();
  } else {
    const auto* level = ConfigRefer::CityPveMainConfig().Find(Param());
    if (const auto* chapter = level ? level->Chapter2Cell() : nullptr) {
      ModuleRefer::CityPVEModule().CurrentInfo().selectedChapter = chapter->ChapterNumber;
    }
    GotoUtils::GotoExpedition();
  }
  return true;
}

void GuideElement::Begin() {
  auto& events = EventManager::Instance();
  events.TriggerEvent(GenericEvent(kForceFinish));  // ends the guide before this one
  events.AddListener(kForceFinish, To<&GuideElement::OnForceFinish>(this));
  events.AddListener(GuideStep::COMPLETE, To<&GuideElement::OnStepComplete>(this));
  _isListening = true;
  ModuleRefer::GuideModule().RunningGoToID = _gotoId;
  _kind->build(*this);
}

/// At once, also when another guide takes over: what is left for later would be undone for that one.
void GuideElement::End() {
  _executing = false;
  _forceFinish = true;
  if (!std::exchange(_isListening, false)) {
    return;
  }
  auto& events = EventManager::Instance();
  events.RemoveListener(kForceFinish, To<&GuideElement::OnForceFinish>(this));
  events.RemoveListener(GuideStep::COMPLETE, To<&GuideElement::OnStepComplete>(this));
  events.RemoveListener(EventConstant::TUTORIAL_START, To<&GuideElement::OnForceFinish>(this));
  if (_hasEntered && _current < _steps.size() && _steps[_current]->Status() != GuideStatus::Invalid) {
    _steps[_current]->OnExit();
  }
  ModuleRefer::GuideModule().RunningGoToID = 0;
  ModuleRefer::GuideModule().DeattachHint();
}

bool GuideElement::Advance() {
  if (_forceFinish || _isHopeless || _steps.empty()) {
    return true;
  }
  if (!_hasEntered) {
    _hasEntered = true;
    _steps.front()->OnEnter();
  }
  GuideStep& step = *_steps[_current];
  if (step.Status() == GuideStatus::Invalid) {
    return false;  // this very turn leaves it
  }
  if (!step.IsComplete() && !step.IsFailure()) {
    step.OnExecute();
    return false;
  }
  const bool isOver = step.IsFailure() || _current + 1 == _steps.size();
  step.OnExit();
  if (isOver) {
    End();
    return true;
  }
  ++_current;
  _steps[_current]->OnEnter();
  _steps[_current]->OnExecute();
  return false;
}
