// Lists building types, and shows the chosen one in the city.
#include "game/features/buildings/construction/building_select_window.h"
#include "data/city_constant.h"
#include "game/features/buildings/building_samples.h"

#include <algorithm>
#include <tuple>

#include "data/config/building_type.h"
#include "data/config/buildings.h"
#include "data/config/rural.h"
#include "data/db/city_tile.h"
#include "engine/ui/widgets.h"
#include "framework/core/event_manager.h"
#include "framework/core/n_logger.h"
#include "framework/service/service_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/city_events.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/buildings/buildings_module.h"
#include "game/features/buildings/construction/builder_queues.h"
#include "game/features/city/city_module.h"
#include "game/features/city/city_tile.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/toast_module.h"
#include "net/requests/city.h"
#include "util/localization/i18n.h"
#include "util/localization/time_texts.h"
#include "util/sprites/sprite_manager.h"
#include "util/ui/brim_gui_utils.h"

REGISTER_WINDOW(BuildingSelectUIMediator);
REGISTER_PART(BuildingSelectSlot);

void BuildingSelectUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog().Title(BIND(_textTitle, "p_dlg_title_text")).Size(980, 0);
  window.Column(BIND(_objInUI, "p_focus")).Size(2, 2);
  Pane list = window.List<BuildingSelectSlot>(BIND(_table, "p_table_buildings")).Sideways().Size(0, 236);
  list.Column().Name("p_RelativeGameObj").Size(2, 2).At(Edge::Middle, {});
  Pane about = window.Card();
  Pane head = about.Row();
  head.Heading(BIND(_infoTitle, "p_text_info_title"));
  head.Text(BIND(_avaliableAmount, "p_text_available_amount")).Bold().AlignRight();
  about.Paragraph(BIND(_description, "p_text_description")).Lines(2);
  window.Column(BIND(_switchLimitGO, "p_group_limit"))
      .Paragraph(BIND(_switchLimitHint, "p_text_limit"))
      .Centered()
      .Bold();
  window.Foot()
      .Button(BIND(_chooseBtn, "p_btn_select"), "", &Self::OnChooseBtnClick)
      .Caption(BIND(_chooseText, "p_text_select"));
  window.Sample([] {
    const auto parameter = std::make_shared<Parameter>();
    parameter->i_slot_id = BuildingSamples::Work(CityConstant::HOUSE)->i_slot;
    return parameter;
  });
}

void BuildingSelectUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  _param = std::dynamic_pointer_cast<Parameter>(parameter);
  cellDatas.clear();
  _selectedCellData = nullptr;
  if (!_param) {
    return;
  }
  if (_param->targetSlot) {
    _objInScenePosition = _param->targetSlot->Place().Position();
  }
  if (_param->isTransform) {
    InitTransformData();
  } else {
    InitBuildData();
  }
  std::ranges::sort(cellDatas, {}, [](const CellData& data) {
    return std::make_tuple(!data->isUnlock, data->buildingTypeConfigCell->Priority);
  });
  ServiceManager::Instance().AddResponseCallback(CityTransformBuildParameter::SERVICE_EVENT_NAME,
                                                 To<&Self::OnTransformed>(this));
}

void BuildingSelectUIMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  ServiceManager::Instance().RemoveResponseCallback(CityTransformBuildParameter::SERVICE_EVENT_NAME,
                                                    To<&Self::OnTransformed>(this));
}

void BuildingSelectUIMediator::AddType(const BuildingTypeConfigCell& type, bool isReachMax) {
  const auto data = std::make_shared<BuildingSelectSlotData>();
  data->isUnlock = ModuleRefer::BuildingsModule().IsBuildingUnlock(type.InternalId);
  data->isReachMax = isReachMax;
  data->buildingTypeConfigCell = &type;
  data->onCellSelectedHandler = To<&Self::OnCellSelectedHandler>(this);
  cellDatas.push_back(data);
}

void BuildingSelectUIMediator::InitBuildData() {
  for (const auto* type : ConfigRefer::BuildingTypeConfig().GetBuildingsCanBuild(_param->i_slot_id)) {
    if (!ModuleRefer::BuildingsModule().IsBuildingsNumMax(type->InternalId)) {
      AddType(*type, false);
    }
  }
}

void BuildingSelectUIMediator::InitTransformData() {
  const auto types = ConfigRefer::BuildingTypeConfig().GetBuildingsCanTransform(_param->i_building_type);
  if (!types) {
    NLogger::Error("[BuildingSelectUIMediator] InitTransformData no transform target");
    return;
  }
  for (const auto* type : *types) {
    AddType(*type, ModuleRefer::BuildingsModule().IsBuildingsTransformMax(type->InternalId));
  }
  const auto building = DBRefer::CityTileDatabase().GetBySlotId(_param->i_slot_id);
  const auto* level = building ? ConfigRefer::BuildingsConfig().Find(building->i_building) : nullptr;
  transformTime = level ? level->TransformTime : 0;
}

void BuildingSelectUIMediator::OnShow() {
  UIMediator::OnShow();
  if (!_param) {
    return;
  }
  _switchLimitGO->SetActive(false);
  BrimUtils::SetVisible(_chooseBtn, true);
  if (_param->isTransform) {
    _chooseText->SetText(Utils::I18N("id_uppercase_switch") + ":" + Utils::FormatSimpleTime(transformTime));
    _textTitle->SetText(Utils::I18N("construction_uppercase_switch_button"));
  } else {
    _chooseText->SetText(Utils::I18N("id_uppercase_select"));
    _textTitle->SetText(Utils::I18N("id_uppercase_build"));
  }
  _table->clear();
  if (cellDatas.empty()) {
    BrimUtils::SetVisible(_avaliableAmount, false);
    _infoTitle->SetText(Utils::I18N("building_no_building_available_tip"));
    _description->SetText("");
    ShowLimit("building_no_building_available_tip");
    return;
  }
  _table->SetDataList(cellDatas);
  _table->AddFocusEvent(To<&Self::OnFocused>(this));
  const std::string& advised = ModuleRefer::GuideModule().TargetType;
  const auto found = std::find_if(cellDatas.rbegin(), cellDatas.rend(), [&](const CellData& data) {
    return data->buildingTypeConfigCell->Id == advised;
  });
  OnCellSelectedHandler(found == cellDatas.rend() ? cellDatas.front() : *found);
}

void BuildingSelectUIMediator::OnHide() {
  UIMediator::OnHide();
  _table->RemoveFocusEvent(To<&Self::OnFocused>(this));
  ResetTileView();
}

/// Between two buildings the list has none in its middle.
void BuildingSelectUIMediator::OnFocused(const DataObject& item) {
  if (const CellData data = item.Shared<BuildingSelectSlotData>()) {
    OnCellSelectedHandler(data);
  }
}

void BuildingSelectUIMediator::ResetTileView() {
  if (const auto tile = std::exchange(_cityTile, nullptr)) {
    tile->ResetToPreviousTile();
  }
}

void BuildingSelectUIMediator::ShowLimit(const char* key) {
  BrimUtils::SetVisible(_chooseBtn, false);
  _switchLimitGO->SetActive(true);
  _switchLimitHint->SetText(Utils::I18N(key));
}

void BuildingSelectUIMediator::OnCellSelectedHandler(const CellData& data) {
  if (!data) {
    NLogger::Error("OnCellSelectedHandler, selected cellData is null");
    return;
  }
  if (data == _selectedCellData && _cityTile) {
    return;
  }
  if (const CellData before = std::exchange(_selectedCellData, data)) {
    before->isSelected = false;
    _table->updateChild(before);
  }
  data->isSelected = true;
  _table->updateChild(data);
  _table->SetFocusData(data);
  ShowChoice();
  if (const auto tile = ModuleRefer::CityModule().GeCityTile(_param->i_slot_id)) {
    tile->ShowPreviewTile(data->buildingTypeConfigCell->InternalId, 1);
    _cityTile = tile;
  }
}

void BuildingSelectUIMediator::ShowChoice() {
  const BuildingsModule& buildings = ModuleRefer::BuildingsModule();
  const BuildingTypeConfigCell& type = *_selectedCellData->buildingTypeConfigCell;
  _infoTitle->SetText(type.LocName());
  _description->SetText(type.LocDescription());

  const auto* slot = ConfigRefer::RuralSlotConfig().Find(_param->i_slot_id);
  const auto* zone = slot ? slot->SlotType2Cell() : nullptr;
  const bool isCounted = zone == nullptr || zone->Id.find("city") == std::string::npos;
  BrimUtils::SetVisible(_avaliableAmount, isCounted);
  if (isCounted) {
    _avaliableAmount->SetText(
        Format("{0}: {1}/{2}", Utils::I18N("id_built"),
               DBRefer::CityTileDatabase().GetBuildingsCountByType(type.InternalId, true),
               buildings.GetBuildingMaxCount(type.InternalId)));
  }
  _switchLimitGO->SetActive(false);
  BrimUtils::SetVisible(_chooseBtn, true);
  if (_param->isTransform) {
    if (!_selectedCellData->isUnlock || _selectedCellData->isReachMax) {
      ShowLimit(_selectedCellData->isUnlock ? "construction_switch_reach_number_limit"
                                            : "building_locked_tip");
    }
    return;
  }
  const int32_t neededLevel = buildings.GetConstructPresetShLv(type.InternalId);
  const bool isOpen = ModuleRefer::PlayerModule().StrongholdLevel() >= neededLevel;
  BrimGUIUtils::ButtonEnable(*_chooseBtn, isOpen);
  _chooseText->SetText(isOpen ? Utils::I18N("id_uppercase_select")
                              : Utils::I18N("id_stronghold_level_unlock", "1", neededLevel));
}

void BuildingSelectUIMediator::OnChooseBtnClick() {
  if (!_selectedCellData) {
    NLogger::Error("selected cell data is null!");
    return;
  }
  if (_param->isTransform) {
    OnTransformClick();
    return;
  }
  EventManager::Instance().TriggerEvent(
      SpecialButtonClickEvent(UINameConstant::BuildingSelectUIMediator, "p_btn_select"));
  const auto parameter = std::make_shared<BuildingConstructionParameter>();
  parameter->i_slot_id = _param->i_slot_id;
  parameter->i_building_type = _selectedCellData->buildingTypeConfigCell->InternalId;
  parameter->targetSlot = _param->targetSlot;
  UIManager::Instance().Open(UINameConstant::BuildingConstructionUIMediator, parameter);
}

void BuildingSelectUIMediator::OnTransformClick() {
  const auto tellFull = [] {
    ModuleRefer::ToastModule().AddSimpleToast(Utils::I18N("toast_building_queues_full"));
  };
  switch (BuilderQueues::Ask(transformTime)) {
    case BuilderQueues::Answer::Free:
      ModuleRefer::BuildingsModule().SendBuildingTransform(
          _param->i_slot_id, _selectedCellData->buildingTypeConfigCell->InternalId,
          _chooseBtn->Get<engine::RectTransform>());
      return;
    case BuilderQueues::Answer::HireTooShort:
      BuilderQueues::OfferHire(transformTime);
      return;
    case BuilderQueues::Answer::AllBusy:
      tellFull();
      return;
    case BuilderQueues::Answer::NotHired:
      if (BuilderQueues::OfferHire(transformTime)) {
        tellFull();
      }
  }
}

void BuildingSelectUIMediator::OnTransformed(bool result, const BaseServiceResponse&) {
  if (result) {
    CloseSelf();
  }
}

void BuildingSelectSlot::Describe(WindowDescription<Self>& cell) {
  cell.Size(184, 212);
  Pane place = cell.Card(BIND(clickArea, "p_btn_slot")).Grow().OnClick(&Self::OnCellClick);
  place.Cover(BIND(_selected, "p_selected"), "sp_card_on");
  place.Image(BIND(_buildingIcon, "p_icon_building")).Grow();
  place.Text(BIND(_normalName, "p_text_name")).Centered();
  place.Image(BIND(_lockIcon, "p_icon_lock"), "sp_icon_lock").Size(40, 40).At(Edge::TopRight);
}

void BuildingSelectSlot::OnFeedData(const DataObject& data) {
  _cellData = data.Shared<BuildingSelectSlotData>();
  if (!_cellData) {
    return;
  }
  const BuildingTypeConfigCell& type = *_cellData->buildingTypeConfigCell;
  _selected->SetActive(_cellData->isSelected);
  _normalName->SetText(type.LocName());
  BrimUtils::SetVisible(_lockIcon, !_cellData->isUnlock);
  SpriteManager::Instance().LoadSprite(type.ImagePath, _buildingIcon, "sp_icon_missing");
  if (_cellData->isReachMax) {
    BrimGUIUtils::SetGray(_buildingIcon->Object());
  } else {
    BrimGUIUtils::ResetGray(_buildingIcon->Object());
  }
}

void BuildingSelectSlot::OnCellClick() {
  if (_cellData && _cellData->onCellSelectedHandler) {
    _cellData->onCellSelectedHandler(_cellData);
  }
}
