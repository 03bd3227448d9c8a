// BuildingSelectUIMediator: chooses what to build in an empty slot, or what to turn a building into. The city
// shows the chosen one already.
#include "data/city_constant.h"
#include "data/config/building_type.h"
#include "data/config/buildings.h"
#include "data/config/rural.h"
#include "data/db/city_tile.h"
#include "framework/core/n_logger.h"
#include "framework/core/scene_contracts.h"
#include "game/base/city_events.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/buildings/building_samples.h"
#include "game/features/buildings/buildings_module.h"
#include "game/features/buildings/construction/builder_queues.h"
#include "game/features/city/city_module.h"
#include "game/features/city/city_tile.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/guidance/quests/chapter_quest_module.h"
#include "game/features/player/player_module.h"

// Lets the player pick a building type from a sideways list, then either opens the construction
// window for it or turns the present building into it. OnOpen must run before OnShow: it fills and
// sorts cellDatas, which OnShow hands to the table before making a first choice. Taps on a cell
// and stops of the list both end in OnCellSelectedHandler, which moves the mark, refreshes the
// details and puts the preview in the city. The cells, the table and the window share the same
// data objects, so a choice is recognised by comparing pointers. OnHide takes the preview back but
// keeps the choice for the next OnShow.
struct BuildingSelectSlotData : std::enable_shared_from_this<BuildingSelectSlotData> {
  bool isSelected = false;
  bool isUnlock = false;
  bool isReachMax = false;  // no further building can be turned into the type
  const BuildingTypeConfigCell* buildingTypeConfigCell = nullptr;
  Delegate<void(const std::shared_ptr<BuildingSelectSlotData>&)> onCellSelectedHandler;
};

class BuildingSelectSlot : public ListCell<BuildingSelectSlotData> {
 public:
  using Self = BuildingSelectSlot;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const BuildingSelectSlotData& data) override;
  // Hands over the shared pointer the window already holds, so its pointer comparison works. This
  // needs the data to be owned by a shared_ptr, which AddType ensures with make_shared.
  void OnCellClick() { Item().onCellSelectedHandler(Item().shared_from_this()); }

  Ref<engine::SceneObject> _selected;
  Ref<engine::Image> _buildingIcon;
  Ref<engine::Image> _lockIcon;
  Ref<engine::Text> _normalName;
};

class BuildingSelectUIMediator : public Window<BuildingSelectParameter>, public IFocusable {
 public:
  using Self = BuildingSelectUIMediator;
  static void Describe(WindowDescription<Self>& window);

  void OnShow() override;
  void OnHide() override;
  void OnUnCover() override { ShowPreview(); }
  engine::Vector3 ObjInScenePosition() const override { return _objInScenePosition; }
  engine::SceneObject* ObjInUI() const override { return _objInUI.Get(); }

 private:
  using CellData = std::shared_ptr<BuildingSelectSlotData>;

  void OnOpen(const BuildingSelectParameter& given) override;
  void InitBuildData();
  void InitTransformData();
  void AddType(const BuildingTypeConfigCell& type, bool isReachMax);
  CellData Advised() const;
  void OnCellSelectedHandler(const CellData& data);
  /// The list has stopped at a building.
  void OnFocused(const DataObject& item);
  void ShowChoice();
  void ShowLimit(const char* key);
  void OnChooseBtnClick();
  void OnTransformClick();
  /// A plant's boost, which may have cost diamonds, ends with the switch.
  void AskBeforeLosingBoost();
  void Transform(int32_t type);
  /// The city shows the chosen building. The window over this one has ended that when it closes.
  void ShowPreview();
  void ResetTileView();

  Ref<engine::Text> _textTitle;
  Ref<engine::SceneObject> _objInUI;
  Ref<TableView> _table;
  Ref<engine::Text> _infoTitle;
  Ref<engine::Text> _description;
  Ref<engine::Text> _avaliableAmount;
  Ref<engine::SceneObject> _switchLimitGO;
  Ref<engine::Text> _switchLimitHint;
  Ref<engine::Button> _chooseBtn;
  Ref<engine::Text> _chooseText;

  std::vector<CellData> cellDatas;
  // One of cellDatas, or null from OnOpen until the first choice. It outlives OnHide, which is how
  // a returning player finds the same building chosen.
  CellData _selectedCellData;
  // Filled when transforming and taken from the building that stands in the slot, so it is the
  // same for each target in the list.
  int64_t transformTime = 0;            // seconds
  // Null when this window has no preview to take back. OnCellSelectedHandler also reads it to tell
  // whether choosing the same building again still has work to do.
  std::shared_ptr<CityTile> _cityTile;  // shows the chosen building already
  engine::Vector3 _objInScenePosition{0};
};

REGISTER_WINDOW(BuildingSelectUIMediator);
REGISTER_PART(BuildingSelectSlot);

void BuildingSelectUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog().Title(BIND(_textTitle, "p_dlg_title_text")).Size(980, 0);
  // ObjInUI returns this tiny column, so it serves as a position in the layout and shows nothing
  // itself.
  window.Column(BIND(_objInUI, "p_focus")).Size(2, 2).At(Edge::Left, {-150, 0});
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
  window.Sample(
      [] { return BuildingSelectParameter{.i_slot_id = BuildingSamples::Work(CityConstant::HOUSE).i_slot}; });
}

void BuildingSelectUIMediator::OnOpen(const BuildingSelectParameter& given) {
  cellDatas.clear();
  // A choice left from an earlier opening would make OnShow skip Advised and select data that is
  // no longer in the list.
  _selectedCellData = nullptr;
  if (given.targetSlot) {
    _objInScenePosition = given.targetSlot->Place().Position();
  }
  if (given.isTransform) {
    InitTransformData();
  } else {
    InitBuildData();
  }
  // False sorts before true, so unlocked types come first and a lower Priority leads within each
  // group. An unlocked type with Priority 5 gives (false, 5) and stands before a locked one with
  // Priority 1, which gives (true, 1). The sort isn't stable, so equal keys may come in either
  // order.
  std::ranges::sort(cellDatas, {}, [](const CellData& data) {
    return std::make_tuple(!data->isUnlock, data->buildingTypeConfigCell->Priority);
  });
}

void BuildingSelectUIMediator::AddType(const BuildingTypeConfigCell& type, bool isReachMax) {
  const auto data = std::make_shared<BuildingSelectSlotData>();
  // The lock state is read once per opening. A type that unlocks while the window is open keeps
  // its lock here until OnOpen runs again.
  data->isUnlock = ModuleRefer::BuildingsModule().IsBuildingUnlock(type.InternalId);
  data->isReachMax = isReachMax;
  data->buildingTypeConfigCell = &type;
  data->onCellSelectedHandler = To<&Self::OnCellSelectedHandler>(this);
  cellDatas.push_back(data);
}

void BuildingSelectUIMediator::InitBuildData() {
  for (const auto* type : ConfigRefer::BuildingTypeConfig().GetBuildingsCanBuild(Given().i_slot_id)) {
    // When building, a type that has reached its number is left out altogether. When transforming
    // it stays in the list, greyed, and ShowChoice gives the reason.
    if (!ModuleRefer::BuildingsModule().IsBuildingsNumMax(type->InternalId)) {
      AddType(*type, false);
    }
  }
}

void BuildingSelectUIMediator::InitTransformData() {
  // Without targets cellDatas stays empty, and OnShow then displays the text for nothing available
  // instead of a choice.
  const auto types = ConfigRefer::BuildingTypeConfig().GetBuildingsCanTransform(Given().i_building_type);
  if (!types) {
    NLogger::Error("[BuildingSelectUIMediator] InitTransformData no transform target");
    return;
  }
  for (const auto* type : *types) {
    AddType(*type, ModuleRefer::BuildingsModule().IsBuildingsTransformMax(type->InternalId));
  }
  // The time belongs to the level now in the slot, not to the type it will become. An empty slot
  // or an unknown level gives 0.
  const auto building = DBRefer::CityTileDatabase().GetBySlotId(Given().i_slot_id);
  const auto* level = building ? ConfigRefer::BuildingsConfig().Find(building->i_building) : nullptr;
  transformTime = level ? level->TransformTime : 0;
}

void BuildingSelectUIMediator::OnShow() {
  SetVisible(_switchLimitGO, false);
  SetVisible(_chooseBtn, true);
  if (Given().isTransform) {
    // The caption with the time is set here alone, because ShowChoice returns before its own
    // captions when transforming.
    _chooseText->SetText(Utils::I18N("id_uppercase_switch") + ": " + Utils::FormatSimpleTime(transformTime));
    _textTitle->SetText(Utils::I18N("construction_uppercase_switch_button"));
  } else {
    _chooseText->SetText(Utils::I18N("id_uppercase_select"));
    _textTitle->SetText(Utils::I18N("id_uppercase_build"));
  }
  _table->SetItems(cellDatas);
  // This has to return before Advised, which takes the front of the list and must not be called on
  // an empty one.
  if (cellDatas.empty()) {
    SetVisible(_avaliableAmount, false);
    _infoTitle->SetText(Utils::I18N("building_no_building_available_tip"));
    _description->SetText("");
    ShowLimit("building_no_building_available_tip");
    return;
  }
  _table->AddFocusEvent(To<&Self::OnFocused>(this));
  // OnHide has cleared _cityTile, so the handler doesn't stop at its check for the same choice: it
  // refreshes the count and the level condition and brings the preview back.
  if (const CellData chosen = _selectedCellData) {  // the player comes back, perhaps from the shop
    OnCellSelectedHandler(chosen);
    return;
  }
  OnCellSelectedHandler(Advised());
}

/// What a guide leads to, else what a quest asks for, else the first.
BuildingSelectUIMediator::CellData BuildingSelectUIMediator::Advised() const {
  const auto find = [this](const std::string& type) {
    const auto found = std::ranges::find(
        cellDatas, type, [](const CellData& data) { return data->buildingTypeConfigCell->Id; });
    return found == cellDatas.end() ? nullptr : *found;
  };
  // The guide's target is taken even if it is locked, whereas a type wanted by a quest must be
  // unlocked to be preselected.
  if (const CellData target = find(ModuleRefer::GuideModule().TargetType)) {
    return target;
  }
  for (const std::string& type : ModuleRefer::ChapterQuestModule().NewBuildingsWanted()) {
    if (const CellData wanted = find(type); wanted && wanted->isUnlock) {
      return wanted;
    }
  }
  // Thanks to the sort in OnOpen this is the unlocked type with the lowest Priority, or a locked
  // one if nothing is unlocked.
  return cellDatas.front();
}

void BuildingSelectUIMediator::OnHide() {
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
  // The member is emptied before the tile is reset, so a second call finds null and does nothing.
  if (const auto tile = std::exchange(_cityTile, nullptr)) {
    tile->ResetToPreviousTile();
  }
}

void BuildingSelectUIMediator::ShowLimit(const char* key) {
  // The hint takes the button's place, so a choice under a limit can't be confirmed. OnShow and
  // ShowChoice put both back before they decide again.
  SetVisible(_chooseBtn, false);
  _switchLimitGO->SetActive(true);
  _switchLimitHint->SetText(Utils::I18N(key));
}

void BuildingSelectUIMediator::OnCellSelectedHandler(const CellData& data) {
  if (!data) {
    NLogger::Error("OnCellSelectedHandler, selected cellData is null");
    return;
  }
  _table->SetFocusData(data);  // also if it is chosen already: a flicked list would run on to another one
  // Both conditions are needed. The same building with its preview still held needs no work, but
  // after OnHide, or when the slot had no tile, the rest must run again.
  if (data == _selectedCellData && _cityTile) {
    return;
  }
  // The old mark is removed before the new one is set. When the same building is chosen again,
  // both are one object, and the reverse order would leave it unmarked.
  if (const CellData before = std::exchange(_selectedCellData, data)) {
    before->isSelected = false;
    _table->updateChild(before);
  }
  data->isSelected = true;
  _table->updateChild(data);
  // ShowChoice and ShowPreview read _selectedCellData, so they must follow the exchange above.
  ShowChoice();
  ShowPreview();
}

void BuildingSelectUIMediator::ShowPreview() {
  const auto tile = ModuleRefer::CityModule().GeCityTile(Given().i_slot_id);
  // If the slot has no tile, _cityTile keeps its value, and while that is null choosing the same
  // building tries the preview again.
  if (tile && _selectedCellData) {
    tile->ShowPreviewTile(_selectedCellData->buildingTypeConfigCell->InternalId, 1);
    _cityTile = tile;
  }
}

void BuildingSelectUIMediator::ShowChoice() {
  const BuildingsModule& buildings = ModuleRefer::BuildingsModule();
  const BuildingTypeConfigCell& type = *_selectedCellData->buildingTypeConfigCell;
  _infoTitle->SetText(type.LocName());
  _description->SetText(type.LocDescription());

  const auto* slot = ConfigRefer::RuralSlotConfig().Find(Given().i_slot_id);
  const auto* zone = slot ? slot->SlotType2Cell() : nullptr;
  // The count is hidden just for slots whose zone Id contains "city" anywhere in it. A slot
  // without a config entry or a zone counts as well, since zone is then null.
  const bool isCounted = zone == nullptr || zone->Id.find("city") == std::string::npos;
  SetVisible(_avaliableAmount, isCounted);
  if (isCounted) {
    _avaliableAmount->SetText(
        Format("{0}: {1}/{2}", Utils::I18N("id_built"),
               DBRefer::CityTileDatabase().GetBuildingsCountByType(type.InternalId, true),
               buildings.GetBuildingMaxCount(type.InternalId)));
  }
  // Undoes what ShowLimit did for the building chosen before, otherwise its hint would stay and
  // the button would remain hidden.
  SetVisible(_switchLimitGO, false);
  SetVisible(_chooseBtn, true);
  if (Given().isTransform) {
    // Being locked goes before the number limit: a type that is both shows the locked text. A
    // greyed icon can therefore come with the hint about the lock.
    if (!_selectedCellData->isUnlock || _selectedCellData->isReachMax) {
      ShowLimit(_selectedCellData->isUnlock ? "construction_switch_reach_number_limit"
                                            : "building_locked_tip");
    }
    return;
  }
  // When building, the stronghold level decides and isUnlock isn't asked. With a needed level of
  // 8, a stronghold at 7 disables the button and names level 8 in the caption, while at 8 the
  // button is enabled.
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
  const CellData named = _selectedCellData;
  // Suppose A is chosen and B is passing the middle. B becomes the choice, and ShowChoice has set
  // the button for B before the next check reads it. An ordinary build then goes on with B if its
  // button is enabled, while a switch stops here and needs another press. With nothing in the
  // middle, A stays chosen.
  OnFocused(_table->GetFocusData());  // while a flicked list runs on, another one stands in its middle
  if (_selectedCellData != named && (Given().isTransform || !_chooseBtn->IsEnabled())) {
    return;  // a switch begins at once: not before he has read to what
  }
  if (Given().isTransform) {
    OnTransformClick();
    return;
  }
  RaiseEvent(SpecialButtonClickEvent(UINameConstant::BuildingSelectUIMediator, "p_btn_select"));
  Open<BuildingConstructionUIMediator>(
      {.i_slot_id = Given().i_slot_id,
       .i_building_type = _selectedCellData->buildingTypeConfigCell->InternalId,
       .targetSlot = Given().targetSlot});
}

void BuildingSelectUIMediator::OnTransformClick() {
  // Free is the one answer that leads on to the switch. The others end in an offer to hire, a
  // message or both, and since OfferHire is given just the time, the player has to press the
  // button again afterwards.
  switch (BuilderQueues::Ask(transformTime)) {
    case BuilderQueues::Answer::Free:
      AskBeforeLosingBoost();
      return;
    case BuilderQueues::Answer::HireTooShort:
      BuilderQueues::OfferHire(transformTime);
      return;
    case BuilderQueues::Answer::AllBusy:
      Toast("toast_building_queues_full");
      return;
    case BuilderQueues::Answer::NotHired:
      // The message depends on what OfferHire returns, so it doesn't follow each offer.
      if (BuilderQueues::OfferHire(transformTime)) {
        Toast("toast_building_queues_full");
      }
  }
}

void BuildingSelectUIMediator::AskBeforeLosingBoost() {
  const int32_t type = _selectedCellData->buildingTypeConfigCell->InternalId;
  const auto building = DBRefer::CityTileDatabase().GetBySlotId(Given().i_slot_id);
  // A job id of 0 means there is nothing to warn about, and an empty slot is treated alike: the
  // switch is then sent without a question.
  if (building && building->task_job_id != 0) {
    Ask("construction_uppercase_switch_button", "construction_switch_boost_warning")
        .Buttons("id_uppercase_switch")
        .Risky()
        .OnYes(this, [this, type] { Transform(type); });  // the list may still be moving
  } else {
    Transform(type);
  }
}

void BuildingSelectUIMediator::Transform(int32_t type) {
  // The window closes when the request succeeds. If it fails, the window stays open with the
  // choice kept and its preview shown again, so the player can try once more or pick another type.
  ModuleRefer::BuildingsModule()
      .SendBuildingTransform(Given().i_slot_id, type, _chooseBtn)
      .Then(this, &Self::CloseSelf)
      .Else(this, &Self::ShowPreview);
}

void BuildingSelectSlot::Describe(WindowDescription<Self>& cell) {
  cell.Size(184, 212);
  Pane place = cell.Card().Name("p_btn_slot").Grow().OnClick(&Self::OnCellClick);
  place.Cover(BIND(_selected, "p_selected"), "sp_card_on");
  place.Image(BIND(_buildingIcon, "p_icon_building")).Grow();
  place.Text(BIND(_normalName, "p_text_name")).Centered().Small();
  place.Image(BIND(_lockIcon, "p_icon_lock"), "sp_icon_lock").Size(40, 40).At(Edge::TopRight);
}

void BuildingSelectSlot::OnFeed(const BuildingSelectSlotData& data) {
  const BuildingTypeConfigCell& type = *data.buildingTypeConfigCell;
  // Each feed sets every state both on and off, because updateChild feeds the same cell again when
  // the choice moves. Setting just the "on" case would leave old marks behind.
  SetVisible(_selected, data.isSelected);
  _normalName->SetText(type.LocName());
  SetVisible(_lockIcon, !data.isUnlock);
  ShowSprite(_buildingIcon, type.ImagePath);
  // Grey stands for the number limit and the lock icon for a locked type. They are independent, so
  // a cell can show both. When building, AddType passes false and no icon turns grey.
  SetGray(_buildingIcon, data.isReachMax);
}
