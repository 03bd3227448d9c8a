// What a building does now and what it opens next. BuildingMoreInfoMediator: all its levels as a table.
#include "game/features/buildings/info/building_info_window.h"

#include "data/city_constant.h"
#include "data/config/benefits.h"
#include "data/config/building_type.h"
#include "data/config/buildings.h"
#include "data/config/resources.h"
#include "data/config/troops.h"
#include "data/db/city_tile.h"
#include "data/job.h"
#include "framework/core/n_logger.h"
#include "game/base/job_constant.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/resource_constant.h"
#include "game/features/buildings/building_samples.h"
#include "game/features/buildings/buildings_module.h"
#include "game/features/buildings/info/building_avatars.h"
#include "game/features/buildings/info/building_benefit.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/ui/icons/soldier_icon.h"
#include "game/ui/message_boxes.h"
#include "game/ui/ui_component_helper.h"

// Shows one building with its bonuses, its next unlock and its running work, and on request a
// table of the levels of its type. The first window reads the tile again whenever city tiles
// change and refills itself, so its fill methods must bear being run repeatedly. The second is
// opened with a type and a level, builds one row of texts per level through LevelColumns, and
// gives the rows to a list. Titles and cells are written by the same FillColumns, and they line up
// only because LevelColumns adds both in the same order.
struct BuildingMoreInfoParameter {
  int32_t buildingType = 0;
  int32_t buildingLevel = 0;
};

/// One level.
struct BuildingLevelInfo {
  // Must be set before the row is fed: OnFeed reads the level through it without a check.
  const BuildingsConfigCell* configCell = nullptr;
  bool selected = false;
  // Ready-made texts, in the order of the table's titles.
  std::vector<std::string> columns;
  Delegate<void(const BuildingLevelInfo&)> onClick;
};

class BuildingMoreInfoElement : public ListCell<BuildingLevelInfo> {
 public:
  using Self = BuildingMoreInfoElement;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const BuildingLevelInfo& level) override;
  // Passes on the fed object itself, not a copy, because OnClickData finds the clicked row by its
  // address.
  void OnClick() { Item().onClick(Item()); }

  // OnFeed shows exactly one of the three stripes: the current one for the selected row, otherwise
  // one by odd or even level.
  Ref<engine::SceneObject> zebraStrip0;
  Ref<engine::SceneObject> zebraStrip1;
  Ref<engine::SceneObject> zebraStripCurrent;
  Ref<engine::RectTransform> layoutGroup;
};

class BuildingMoreInfoMediator : public Window<BuildingMoreInfoParameter> {
 public:
  using Self = BuildingMoreInfoMediator;
  static BuildingInfoType GetBuildingInfoType(int32_t buildingType);
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const BuildingMoreInfoParameter& given) override;
  void OnClickData(const BuildingLevelInfo& clicked);

  Ref<engine::Text> buildingName;
  Ref<engine::Text> buildingDiscription;
  Ref<engine::RectTransform> titleLayout;
  Ref<TableView> layoutScroll;
  // Kept so that OnClickData can change the selection in place and then have the list redrawn.
  std::vector<std::shared_ptr<BuildingLevelInfo>> allDatas;
};

REGISTER_WINDOW(BuildingInfoUIMediator);
REGISTER_WINDOW(BuildingMoreInfoMediator);
REGISTER_PART(BuildingMoreInfoElement);

namespace {

struct Kind {
  std::string_view building;
  BuildingInfoType type;
};

// Shared by both windows. A building that isn't listed falls through to the caller's special case
// in KindOf, and then to common. The array's size is written out, so a new entry needs it raised.
constexpr std::array<Kind, 12> Kinds{{
    {CityConstant::BARRACKS, BuildingInfoType::barracks},
    {CityConstant::RANGE, BuildingInfoType::barracks},
    {CityConstant::STABLES, BuildingInfoType::barracks},
    {CityConstant::ARMOR_FACTORY, BuildingInfoType::factory},
    {CityConstant::LIGHT_WEAPON_FACTORY, BuildingInfoType::factory},
    {CityConstant::HEAVY_WEAPON_FACTORY, BuildingInfoType::factory},
    {CityConstant::PARADE, BuildingInfoType::none},
    {CityConstant::BOAT, BuildingInfoType::none},
    {CityConstant::AUCTION_HOUSE, BuildingInfoType::none},
    {CityConstant::DELIVERY_HALL, BuildingInfoType::none},
    {CityConstant::COMMANDER_CENTER, BuildingInfoType::none},
    {CityConstant::SPECIAL_AGENT_STATION, BuildingInfoType::none},
}};

// The table is asked first, then the one building that the calling window treats specially.
// UNIVERSITY is university for the first window but common for the table of levels, which singles
// out WATCHTOWER instead.
BuildingInfoType KindOf(const std::string& building, std::string_view special, BuildingInfoType type) {
  const auto found = std::ranges::find(Kinds, building, &Kind::building);
  return found != Kinds.end() ? found->type : building == special ? type : BuildingInfoType::common;
}

bool IsShown(const BuildingsConfigCell& level, size_t benefit) {
  // The display list may be shorter than the list of benefits; a benefit beyond its end counts as
  // hidden.
  return benefit < level.BenefitDisplay.size() && level.BenefitDisplay[benefit];
}

/// The first row that the building doesn't have yet; rows stand in the order of their levels.
template <class Row>
const Row* NextOf(const std::vector<Row*>& rows, int32_t Row::*neededLevel, int32_t level) {
  // Strictly greater, as a row needing the present level is already open. With rows at levels 1, 4
  // and 7, level 4 finds 7 and level 7 finds nothing. Rows out of order would give a wrong next
  // one.
  const auto found = std::ranges::find_if(rows, [=](const Row* row) { return row->*neededLevel > level; });
  return found == rows.end() ? nullptr : *found;
}

/// What a type's buildings open at exactly that level, by name.
template <class Row>
std::string NameAt(const std::vector<Row*>& rows, int32_t Row::*neededLevel, int32_t level) {
  const auto found = std::ranges::find_if(rows, [=](const Row* row) { return row->*neededLevel == level; });
  // An empty text and not a missing one, so that a level which opens nothing still fills its
  // column. If several rows share a level, the first gives the name.
  return found == rows.end() ? "" : (*found)->LocName();
}

}  // namespace

BuildingInfoType BuildingInfoUIMediator::GetBuildingInfoType(int32_t i_building_type) {
  return KindOf(ConfigRefer::BuildingTypeConfig().i2s(i_building_type), CityConstant::UNIVERSITY,
                BuildingInfoType::university);
}

void BuildingInfoUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog().Title(BIND(_title, "p_full_screen_title_text")).Size(1000, 600);
  window.Column(BIND(_objInUI, "p_focus")).Size(2, 2).At(Edge::Left, {-150, 0});
  auto [left, right] = window.Columns(2, 3);
  left.Stage().Image(BIND(_building, "p_image_building"));
  left.Text(BIND(_lvText, "p_value_lv_building")).Centered().Bold();

  Pane details = right.Scroll();
  details.Paragraph(BIND(_desc, "p_text_building_discription"));
  Pane bonuses = details.Card(BIND(_bonuses, "p_bonuses"));
  bonuses.Heading("id_uppercase_bonuses");
  bonuses.Repeat<BuildingBenefit>(BIND(layoutScrollView, "p_benefit"));
  // The three panes added to this one are the states that ShowNext switches between.
  Pane opens = details.Card(BIND(_opensCard, "p_unlocks")).States(BIND(_opens, "p_unlock"));
  Pane troop = opens.Row().Name("p_unlock_0_troop");
  troop.Text(BIND(troopUnlockText, "p_text_troop_unlock"));
  troop.Slot(BIND(troopAvatar, "p_avatar_troop")).Size(240, 64);
  Pane product = opens.Row().Name("p_unlock_1_res_lv2");
  product.Text(BIND(_resourceUnlockText, "p_text_res_lv2_unlock"));
  product.Part(BIND(resourceAvatar, "p_avatar_res_lv2")).Size(240, 64);
  opens.Column().Name("p_unlock_2_all_unlocked").Paragraph(BIND(tipsText, "p_text_all_unlocked_hint"));
  Pane safe = details.Card(BIND(_warehouseEmpty, "p_warehouse_empty"));
  safe.Heading("id_uppercase_protected_resources");
  safe.Repeat<BuildingBenefit>(BIND(_warehouseBenefit, "p_warehouse_info"));

  Pane buttons = window.Foot();
  buttons.Button(BIND(_cancelBtn, "p_btn_cancel"), "", &Self::OnCancelButtonClick)
      .Caption(BIND(_cancelText, "p_text_cancel"))
      .Red();
  buttons.Button("id_uppercase_more_details", &Self::OnMoreInfoButtonClick).Name("p_btn_more_info").Blue();
  window.Sample(
      [] { return BuildingInfoParameter{.i_slot = BuildingSamples::Work(CityConstant::BARRACKS).i_slot}; });
}

void BuildingInfoUIMediator::OnOpen(const BuildingInfoParameter& given) {
  if (given.targetObj) {
    _objInScenePosition = given.targetObj->Place().Position();
  }
  ShowBuilding();
  // Any batch of tile changes calls this, not just one that touches this building.
  Listen().On(DBRefer::CityTileDatabase().OnBatchChanged, &Self::ShowBuilding);
}

/// Its work may end while the player reads.
void BuildingInfoUIMediator::ShowBuilding() {
  // Fetched anew on each call, so that level and job are the present ones.
  _tile = DBRefer::CityTileDatabase().GetBySlotId(Given().i_slot);
  _buildingTypeConfig = _tile ? ConfigRefer::BuildingTypeConfig().Find(_tile->i_building_type) : nullptr;
  if (_buildingTypeConfig == nullptr) {
    NLogger::Error("[BuildingInfoMediator] city tile is null");
    return;
  }
  // Remembered for OnCancelButtonClick, which looks the job up again. An id of 0 hides the button.
  _jobId = _tile->job_id;
  _cancelBtn->Object().SetActive(_jobId > 0);
  // Only switching and construction have a caption of their own; another kind of job leaves the
  // text as it was.
  if (const auto job = ModuleRefer::JobModule().GetUserJob(_jobId)) {
    if (job->JobType() == UserJobConstant::BUILDING_TRANSFORM) {
      _cancelText->SetText(Utils::I18N("construction_uppercase_cancel_switch_button"));
    } else if (job->JobType() == UserJobConstant::BUILDING_CONSTRUCTION) {
      _cancelText->SetText(Utils::I18N("construction_uppercase_cancel_upgrade_button"));
    }
  }
  ShowSprite(_building, _buildingTypeConfig->ImagePath);
  _title->SetText(_buildingTypeConfig->LocNameUppercase());
  _desc->SetText(_buildingTypeConfig->LocDescription());
  _lvText->SetText(Utils::I18N("id_level") + Format(" {0}/{1}", _tile->level, _buildingTypeConfig->MaxLevel));
  FillBenefits();
  FillUnlock();
}

void BuildingInfoUIMediator::OnClose() {
  // The avatar gives back its resource sprite when released.
  resourceAvatar->Release();
}

void BuildingInfoUIMediator::FillBenefits() {
  // Everything is emptied before the early return below, so a refill without benefits doesn't
  // leave old rows on screen.
  _warehouseEmpty->SetActive(false);
  layoutScrollView->Clear();
  _warehouseBenefit->Clear();
  const auto* level = ConfigRefer::BuildingsConfig().Find(_tile->i_building);
  const bool hasBenefits = level != nullptr && !level->BenefitId.empty() && !level->BenefitDisplay.empty();
  _bonuses->SetActive(hasBenefits);
  if (!hasBenefits) {
    return;
  }
  const auto inBuilding = _tile->GetForgeInBuilding();
  // Looked up once, ahead of the loop, to recognise the storage benefit by its calculation.
  const int32_t storage = ConfigRefer::BenefitCalcConfig().s2i("calc_storage_protect");
  for (size_t i = 0; i < level->BenefitId.size(); ++i) {
    if (!IsShown(*level, i)) {
      continue;
    }
    BenefitInfo info;
    info.benefit = level->BenefitId[i];
    // This list may be shorter than BenefitId as well; 0 stands for no calculation.
    info.calculateID = i < level->BenefitsCalcDisplay.size() ? level->BenefitsCalcDisplay[i] : 0;
    info.displayMode = BenefitInfo::Live;
    // The building may have no forge, hence the null test ahead of the boost.
    info.additiveAddBase = inBuilding && inBuilding->Get("gen_boost") > 0;
    // The row gets its own copy, so the changes made to info further down don't reach it.
    layoutScrollView->Add<BuildingBenefit>().FeedData(std::make_shared<BenefitInfo>(info));
    // The test against 0 keeps benefits without a calculation from matching, should the storage
    // lookup itself give 0.
    if (info.calculateID != 0 && info.calculateID == storage) {
      _warehouseEmpty->SetActive(true);
      info.additiveAddBase = false;
      // The same benefit is repeated once per resource. Naming the resource makes BuildingBenefit
      // show its icon and divide the value by its weight, so the three rows can show different
      // amounts.
      for (const char* resource :
           {ResourceConstant::ENERGY, ResourceConstant::MATERIAL, ResourceConstant::AMMO}) {
        info.resource = resource;
        _warehouseBenefit->Add<BuildingBenefit>().FeedData(std::make_shared<BenefitInfo>(info));
      }
    }
  }
}

void BuildingInfoUIMediator::ShowNext(Next next) {
  _opensCard->SetActive(true);
  _opens->Show(next);
}

void BuildingInfoUIMediator::ShowTips(const char* key) {
  ShowNext(Next::Hint);
  tipsText->SetText(Utils::I18N(key));
}

void BuildingInfoUIMediator::FillUnlock() {
  // Hidden first; the card returns only through ShowNext. Types without unlocks, or without config
  // rows, therefore show no card.
  _opensCard->SetActive(false);
  switch (GetBuildingInfoType(_tile->i_building_type)) {
    case BuildingInfoType::barracks:
      return FillNextTroop();
    case BuildingInfoType::factory:
      return FillNextProduct();
    case BuildingInfoType::university:
      // The hint appears only once the building can't be upgraded further; until then the card
      // stays hidden.
      if (!_tile->CanUpgrade()) {
        ShowTips("building_upgrade_all_unlocked_tech");
      }
      return;
    default:
      return;
  }
}

void BuildingInfoUIMediator::FillNextTroop() {
  const auto* troops = ConfigRefer::UnitStatsConfig().GetByBuildingType(_tile->i_building_type);
  if (troops == nullptr) {
    return;
  }
  const auto* next = NextOf(*troops, &UnitStatsConfigCell::ReqBuildingLevel, _tile->level);
  // Rows exist but none needs a higher level, so the hint takes the place of the troop.
  if (next == nullptr) {
    return ShowTips("building_upgrade_all_unlocked_troops");
  }
  ShowNext(Next::Troop);
  troopUnlockText->SetText(Utils::I18N("id_level_num_unlocks", "1", next->ReqBuildingLevel));
  // Created once and kept. This method runs again on each refresh, and another icon would be added
  // to the slot every time.
  if (!soldierIcon) {
    soldierIcon = UIComponentHelper::CreateChildren<SoldierIcon>(PrefabPathConstant::CHILD_TROOP_HORIZONTAL,
                                                                 *troopAvatar);
  }
  if (soldierIcon) {
    const auto unit = std::make_shared<SoldierInfo>();
    unit->unitId = next->InternalId;
    soldierIcon->FeedData(unit);
  }
}

void BuildingInfoUIMediator::FillNextProduct() {
  const auto* products = ConfigRefer::ResourceMainConfig().GetByBuildingType(_tile->i_building_type);
  if (products == nullptr) {
    return;
  }
  const auto* next = NextOf(*products, &ResourceMainConfigCell::CombineBuildingLevelReq, _tile->level);
  if (next == nullptr) {
    return ShowTips("building_upgrade_all_unlocked_products");
  }
  ShowNext(Next::Product);
  _resourceUnlockText->SetText(Utils::I18N("id_level_num_unlocks", "1", next->CombineBuildingLevelReq));
  // The avatar expects a resource config row and ignores other data.
  resourceAvatar->FeedData(next);
}

void BuildingInfoUIMediator::OnCancelButtonClick() {
  // Asked for again at the click, since the job may have ended after the window was drawn. Without
  // a job the kind is 0, and the test below ends the method.
  const auto job = ModuleRefer::JobModule().GetUserJob(_jobId);
  const int32_t kind = job ? job->JobType() : 0;
  const bool isTransform = kind == UserJobConstant::BUILDING_TRANSFORM;
  if (!isTransform && kind != UserJobConstant::BUILDING_CONSTRUCTION) {
    return;
  }
  MessageBoxTwoParameter box;
  if (isTransform) {
    box.title = Utils::I18N("construction_uppercase_cancel_switch_button");
    box.content = Utils::I18N("construction_cancel_switch_description");
  } else {
    box.title = Utils::I18N("construction_uppercase_cancel_upgrade_title");
    box.content = Utils::I18N("construction_uppercase_cancel_upgrade_description", "1",
                              _buildingTypeConfig->LocName()) +
                  Utils::I18N("construction_uppercase_cancel_upgrade_warning");
  }
  // The kind of job is fixed when the question opens, so the request matches the text the player
  // read. The weak binding covers a window closed in the meantime.
  box.confirmCallback = Weakly(this, [this, isTransform] {
    BuildingsModule& buildings = ModuleRefer::BuildingsModule();
    const SentRequest request = isTransform ? buildings.SendCancelTransform(Given().i_slot, {})
                                            : buildings.SendCancelBuild(Given().i_slot, {});
    // The window closes only if the request went out; otherwise it stays open.
    if (request.Result() == ServiceResult::Sent) {
      CloseSelf();
    }
  });
  box.cancelCallback = Weakly(this, &Self::CloseSelf);
  box.buttonState = MessageBoxButtonState::cancelGreen;  // what was spent is lost
  Open<MessageBoxTwoMediator>(std::move(box));
}

void BuildingInfoUIMediator::OnMoreInfoButtonClick() {
  if (_tile) {
    // The level is passed so that its row starts out selected.
    Open<BuildingMoreInfoMediator>({.buildingType = _tile->i_building_type, .buildingLevel = _tile->level});
  }
}

BuildingInfoType BuildingMoreInfoMediator::GetBuildingInfoType(int32_t buildingType) {
  return KindOf(ConfigRefer::BuildingTypeConfig().i2s(buildingType), CityConstant::WATCHTOWER,
                BuildingInfoType::watch_tower);
}

void BuildingMoreInfoMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog().Title(BIND(buildingName, "p_dlg_title_text")).Size(1080, 640);
  window.Paragraph(BIND(buildingDiscription, "p_text_building_discription"));
  // The empty text is the pattern that FillColumns copies for further columns; without it the
  // group would have no first child.
  window.Row(BIND(titleLayout, "p_title_group")).Bold().Text("").Centered().Name("p_text_column");
  window.List<BuildingMoreInfoElement>(BIND(layoutScroll, "p_info"));
  window.Sample([] {
    return BuildingMoreInfoParameter{
        .buildingType = ConfigRefer::BuildingTypeConfig().s2i(CityConstant::BARRACKS), .buildingLevel = 3};
  });
}

namespace {

/// One text for each column, in copies of the group's first one.
void FillColumns(engine::Transform& group, const std::vector<std::string>& columns) {
  // Old texts are hidden and not destroyed, so a row that is fed again can reuse them.
  BrimGUIUtils::HideAllChild(group);
  // The group must have at least one child, as front() on an empty one is undefined. Both groups
  // get theirs in Describe.
  const Ref<engine::SceneObject> first = group.Children().front().get();
  for (const std::string& column : columns) {
    engine::Transform& place = BrimGUIUtils::GetFirstInvisiableChildOrCreated(group, *first);
    // Has to happen inside the loop: a child left hidden would be found again for the next column.
    // From one text, three columns reuse it and make two copies; a later call with two leaves the
    // third hidden.
    place.Object().SetActive(true);
    if (auto* text = place.Object().Get<engine::Text>()) {
      text->SetText(column);
    }
  }
}

/// The columns of a type's table: the level, what it opens, its bonuses and its power. A type has only those
/// that say something about it.
class LevelColumns {
 public:
  // The power columns are decided over the whole set of levels, so a level with 0 power still gets
  // a cell when another has some. The levels are read only here, while the type is kept by
  // reference and must outlive this object.
  LevelColumns(const BuildingTypeConfigCell& type, const std::vector<BuildingsConfigCell*>& levels)
      : _type(type),
        _kind(BuildingMoreInfoMediator::GetBuildingInfoType(type.InternalId)),
        _hasBattlePower(std::ranges::any_of(levels, [](auto* level) { return level->BattlePower > 0; })),
        _hasEconomicPower(std::ranges::any_of(levels, [](auto* level) { return level->EconomicPower > 0; })) {
  }

  // The order here has to match ValuesOf: level, unlocks, bonuses, battle power, economic power. A
  // column added to one needs its partner in the other.
  std::vector<std::string> Titles() const {
    std::vector<std::string> titles{Utils::I18N("id_level")};
    if (_kind == BuildingInfoType::barracks || _kind == BuildingInfoType::factory ||
        _kind == BuildingInfoType::watch_tower) {
      titles.push_back(Utils::I18N("id_unlocks"));
    }
    // The highest level names the bonus columns. They fit the cells as long as the other levels
    // show the same bonuses in the same order.
    if (const auto* top = ConfigRefer::BuildingsConfig().GetBy(_type.InternalId, _type.MaxLevel)) {
      AddBonuses(*top, titles, [](const BenefitsConfigCell& bonus, double) { return bonus.LocName(); });
    }
    if (_hasBattlePower) {
      titles.push_back(Utils::I18N("id_battle_power"));
    }
    if (_hasEconomicPower) {
      titles.push_back(Utils::I18N("id_economic_power"));
    }
    return titles;
  }

  std::vector<std::string> ValuesOf(const BuildingsConfigCell& level) const {
    std::vector<std::string> values{std::to_string(level.Level)};
    AddUnlocked(level, values);
    // Walks the bonuses just as Titles does, taking the value in place of the name.
    AddBonuses(level, values, [](const BenefitsConfigCell& bonus, double value) {
      return BuildingBenefit::GetBenefitValueString(bonus.Type, value);
    });
    if (_hasBattlePower) {
      values.push_back(AmountFormat::Short(level.BattlePower));
    }
    if (_hasEconomicPower) {
      values.push_back(AmountFormat::Short(level.EconomicPower));
    }
    return values;
  }

 private:
  void AddUnlocked(const BuildingsConfigCell& level, std::vector<std::string>& values) const {
    const auto* products = ConfigRefer::ResourceMainConfig().GetByBuildingType(_type.InternalId);
    const auto* troops = ConfigRefer::UnitStatsConfig().GetByBuildingType(_type.InternalId);
    if (_kind == BuildingInfoType::watch_tower) {
      // The watchtower describes what a level opens in the level's own text; the other two kinds
      // look for a product or troop needing exactly this level.
      values.push_back(level.LocDesc());
    } else if (_kind == BuildingInfoType::factory && products != nullptr) {
      values.push_back(NameAt(*products, &ResourceMainConfigCell::CombineBuildingLevelReq, level.Level));
    } else if (_kind == BuildingInfoType::barracks && troops != nullptr) {
      values.push_back(NameAt(*troops, &UnitStatsConfigCell::ReqBuildingLevel, level.Level));
    }
  }

  /// One text for each bonus of the level that players are shown.
  template <class TextOf>
  static void AddBonuses(const BuildingsConfigCell& level, std::vector<std::string>& texts, TextOf textOf) {
    for (size_t i = 0; i < level.BenefitId.size(); ++i) {
      const Benefit& benefit = level.BenefitId[i];
      // A hidden bonus, or one without a config row, is skipped entirely and leaves no empty cell.
      // The callback decides whether a name or a value is written.
      const auto* bonus =
          IsShown(level, i) ? ConfigRefer::BenefitsConfig().Find(benefit.benefit_id) : nullptr;
      if (bonus != nullptr) {
        texts.push_back(textOf(*bonus, benefit.benefit_value));
      }
    }
  }

  // A reference to the config row, which costs no copy; the object itself lives only during
  // OnOpen.
  const BuildingTypeConfigCell& _type;
  BuildingInfoType _kind;
  bool _hasBattlePower;
  bool _hasEconomicPower;
};

}  // namespace

void BuildingMoreInfoMediator::OnOpen(const BuildingMoreInfoParameter& given) {
  const auto* type = ConfigRefer::BuildingTypeConfig().Find(given.buildingType);
  const auto* levels = type ? ConfigRefer::BuildingsConfig().GetByType(given.buildingType) : nullptr;
  // Also covers an unknown type, since levels is null then too. That is why type can be used
  // unchecked below.
  if (levels == nullptr) {
    return;
  }
  buildingName->SetText(type->LocName());
  buildingDiscription->SetText(type->LocDescription());
  const LevelColumns columns(*type, *levels);
  FillColumns(*titleLayout, columns.Titles());
  allDatas.clear();
  for (const BuildingsConfigCell* level : *levels) {
    // Rows for level 0 or below are left out of the table, though the power checks in LevelColumns
    // do see them.
    if (level->Level > 0) {
      allDatas.push_back(std::make_shared<BuildingLevelInfo>(
          BuildingLevelInfo{.configCell = level,
                            .selected = level->Level == given.buildingLevel,
                            .columns = columns.ValuesOf(*level),
                            .onClick = Weakly<const BuildingLevelInfo&>(this, &Self::OnClickData)}));
    }
  }
  layoutScroll->SetItems(allDatas);
}

void BuildingMoreInfoMediator::OnClickData(const BuildingLevelInfo& clicked) {
  for (const auto& level : allDatas) {
    // Compared by address, so one row becomes selected and the one before it is cleared in the
    // same pass.
    level->selected = level.get() == &clicked;
  }
  // The flags alone change nothing on screen; the cells have to be fed again to switch their
  // stripes.
  layoutScroll->UpdateAllData();
}

void BuildingMoreInfoElement::Describe(WindowDescription<Self>& cell) {
  Pane row = cell.Stack().Name("p_btn_row").Size(0, 52).OnClick(&Self::OnClick);
  // The three covers share the same place in the stack, and OnFeed picks the one that is seen.
  row.Cover(BIND(zebraStrip0, "p_zebra_stripe_0"), "sp_card");
  row.Cover(BIND(zebraStrip1, "p_zebra_stripe_1"), "sp_inset");
  row.Cover(BIND(zebraStripCurrent, "p_zebra_stripe_current"), "sp_card_on");
  row.Row(BIND(layoutGroup, "p_value_group")).Text("").Centered().Name("p_text_column");
}

void BuildingMoreInfoElement::OnFeed(const BuildingLevelInfo& level) {
  // Taken from the level and not from the place in the list: level 3 gets the first stripe and
  // level 4 the second, unless selected.
  const bool isOdd = level.configCell->Level % 2 == 1;
  SetVisible(zebraStripCurrent, level.selected);
  SetVisible(zebraStrip0, !level.selected && isOdd);
  SetVisible(zebraStrip1, !level.selected && !isOdd);
  // Cells can be fed repeatedly with other levels, which FillColumns allows by hiding the old
  // texts first.
  FillColumns(*layoutGroup, level.columns);
}
