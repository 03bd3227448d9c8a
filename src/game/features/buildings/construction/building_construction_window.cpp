// BuildingConstructionUIMediator: begins a new building or the next level of one: what it needs, brings and
// costs, and the two ways to begin it.
#include "data/city_constant.h"
#include "data/config/building_type.h"
#include "data/config/buildings.h"
#include "data/config/research.h"
#include "data/config/resources.h"
#include "data/config/troops.h"
#include "data/db/city_ext.h"
#include "data/db/city_tile.h"
#include "data/db/package.h"
#include "framework/core/scene_contracts.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/scene_refer.h"
#include "game/features/buildings/building_samples.h"
#include "game/features/buildings/buildings_module.h"
#include "game/features/buildings/construction/builder_queues.h"
#include "game/features/buildings/construction/construction_lists.h"
#include "game/features/buildings/info/building_avatars.h"
#include "game/features/buildings/info/building_benefit.h"
#include "game/features/buildings/info/building_info_window.h"
#include "game/features/city/city_camera.h"
#include "game/features/city/city_module.h"
#include "game/features/city/city_scene.h"
#include "game/features/city/city_tile.h"
#include "game/features/economy/resources/formula_helper.h"
#include "game/features/economy/resources/parameters.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/features/inventory/items/single_item_use_module.h"
#include "game/features/shop/trade_post/trade_post_module.h"
#include "game/ui/costs/ask_for_diamonds.h"
#include "game/ui/do_when_free.h"
#include "game/ui/icons/soldier_icon.h"
#include "game/ui/ui_component_helper.h"

// OnOpen looks up the level's rows, Init draws what stays the same while the window is open, and
// UpdateUI draws the rest again after each change. Both buttons end in Send: the normal one
// through CheckBuilder, CheckRes, DoBuild and AskForShield, the instant one through AskForShield
// and ConfirmInstant. Several of these steps wait for the player's answer, so Send checks the
// building's level once more.
class BuildingConstructionUIMediator : public Window<BuildingConstructionParameter>, public IFocusable {
 public:
  using Self = BuildingConstructionUIMediator;
  using Mode = BuildingConstructionParameter::Mode;
  static void Describe(WindowDescription<Self>& window);

  // True only while GoToBuilding closes this window to move on to another building.
  bool IsFastRecoverCamera() override { return _fastReoverCamera; }
  engine::Vector3 ObjInScenePosition() const override { return _objInScenePosition; }
  engine::SceneObject* ObjInUI() const override { return _objInUI.Get(); }

 private:
  /// What the level opens.
  enum class Area { Nothing = -1, Benefits, Troop, Product, Researches, Goods };

  void OnOpen(const BuildingConstructionParameter& given) override;
  void OnClose() override;
  void Init();
  void ShowArea(Area area);
  void UpdateUI();
  // What the level opens, by the kind of building.
  void ShowBenefits();
  void ShowTroops();
  void ShowProducts();
  void ShowResearches();
  void ShowTradeGoods();

  void OnBuildBtnClick();
  void OnInstantBuildBtnClick();
  void CheckBuilder();
  void CheckRes();
  /// `diamond` pays for what is missing, as the player has seen it.
  void DoBuild(int64_t diamond);
  void ConfirmInstant();
  void Send(bool isInstant, int64_t diamond, const Lockable& lockable);
  /// Asks first when the shield would end.
  void AskForShield(Delegate<void()> goOn);
  void GoToBuilding(int32_t buildingType, int32_t level);
  Amounts LackingShopItems() const;
  const char* Caption() const;

  Ref<engine::SceneObject> _objInUI;
  Ref<engine::Text> _title;
  Ref<engine::Image> _building;
  Ref<engine::Text> _levelFrom;
  Ref<engine::Text> _levelTo;
  Ref<engine::Text> _rightTitle;
  Ref<engine::Text> _buildTime;
  Ref<ConstructionRequire> require;
  Ref<ConstructionReward> reward;
  Ref<engine::SceneObject> _bringsCard;
  Ref<StateSwitch> _brings;
  Ref<PartList> commonLayout;
  Ref<engine::Text> troopUnlockText;
  Ref<engine::RectTransform> troopAvatar;
  Ref<engine::Text> resourceUnlockText;
  Ref<BuildingResourceAvatar> resourceAvatar;
  Ref<PartList> technologyLayout;
  Ref<engine::Text> _tradePostUpgradeUnlockText;
  Ref<PartList> tradepostLayout;
  Ref<engine::Button> _build;
  Ref<engine::Text> _buildText;
  Ref<engine::Button> _instantBuild;
  Ref<PriceTag> _instantPrice;

  const BuildingsConfigCell* _buildingsConfigcell = nullptr;  // the level to be reached
  const BuildingTypeConfigCell* _buildingTypeConfigCell = nullptr;
  std::shared_ptr<CityTile> _cityTile;  // shows the building already
  Ref<SoldierIcon> soldierIcon;
  engine::Vector3 _objInScenePosition{0};
  bool _fastReoverCamera = false;
};

REGISTER_WINDOW(BuildingConstructionUIMediator);

namespace {

/// The kind of a building as this window shows it: trade posts have an area of their own.
BuildingInfoType KindOf(const BuildingTypeConfigCell& type) {
  return type.Id == CityConstant::MARKETPLACE ? BuildingInfoType::trade_post
                                              : BuildingInfoUIMediator::GetBuildingInfoType(type.InternalId);
}

// Takes the first fitting row in the order of the list, which is the nearest level only if the
// rows are sorted by it. With rows that need levels 1, 4 and 7, a level of 5 gives the row of 7
// and a level of 8 gives null, as a missing list does. The member pointer lets troops and products
// share the search.
template <class Row>
const Row* FirstFrom(const std::vector<Row*>* rows, int32_t Row::*neededLevel, int32_t level) {
  if (rows == nullptr) {
    return nullptr;
  }
  const auto found = std::ranges::find_if(*rows, [=](const Row* row) { return row->*neededLevel >= level; });
  return found == rows->end() ? nullptr : *found;
}

}  // namespace

void BuildingConstructionUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog().Title(BIND(_title, "p_dlg_title_text")).Size(1020, 680);
  // An empty pane of 2 by 2 that only marks a place on the screen; ObjInUI hands it out.
  window.Column(BIND(_objInUI, "p_focus")).Size(2, 2).At(Edge::Left, {-150, 0});
  auto [left, right] = window.Columns(2, 3);
  left.Stage().Image(BIND(_building, "p_image_building"));
  left.Heading(BIND(_rightTitle, "p_text_building")).Centered();
  Pane levels = left.Row().Large().Bold();
  levels.Space();
  levels.Text(BIND(_levelFrom, "p_text_level_from")).Fit();
  levels.Image("sp_sign_right").Size(28, 28);
  levels.Text(BIND(_levelTo, "p_text_level_to")).Fit();
  levels.Space();

  Pane details = right.Scroll();
  // The five panes below are added in the order of Area, from Benefits to Goods, and ShowArea
  // picks one by that value. A new area has to go into the same place in both.
  Pane brings = details.Card(BIND(_bringsCard, "p_brings")).States(BIND(_brings, "p_info"));
  brings.Repeat<BuildingBenefit>(BIND(commonLayout, "p_info_common"));
  Pane troop = brings.Row().Name("p_info_troop");
  troop.Text(BIND(troopUnlockText, "p_text_troop_unlock"));
  // Stays empty until ShowTroops puts a SoldierIcon into it.
  troop.Slot(BIND(troopAvatar, "p_avatar_troop")).Size(260, 64);
  Pane product = brings.Row().Name("p_info_resource");
  product.Text(BIND(resourceUnlockText, "p_text_resource_unlock"));
  product.Part(BIND(resourceAvatar, "p_avatar_resource")).Size(260, 64);
  brings.Repeat<BuildingTechnologyAvatar>(BIND(technologyLayout, "p_info_technology"), 4);
  Pane goods = brings.Column().Name("p_info_trade_post");
  goods.Text(BIND(_tradePostUpgradeUnlockText, "p_text_trade_post"));
  goods.Repeat<BuildingTradePostAvatar>(BIND(tradepostLayout, "p_trade_post_goods"), 6);
  details.Heading("id_requirements");
  details.Part(BIND(require, "p_require"));
  details.Part(BIND(reward, "p_reward"));

  Pane buttons = window.Foot();
  buttons
      .Button(BIND(_instantBuild, "p_btn_instant_build"), "id_uppercase_instant",
              &Self::OnInstantBuildBtnClick)
      .Yellow()
      .Price(BIND(_instantPrice, "p_value_instant_cost"));
  // The caption is empty here because it depends on the mode; Init fills it in.
  buttons.Button(BIND(_build, "p_btn_build"), "", &Self::OnBuildBtnClick)
      .Caption(BIND(_buildText, "p_text_build"))
      .Detail("sp_icon_time", BIND(_buildTime, "p_text_build_time"));
  window.Sample([] { return BuildingSamples::Upgrade(CityConstant::BARRACKS); });
}

void BuildingConstructionUIMediator::OnOpen(const BuildingConstructionParameter& given) {
  _buildingsConfigcell = ConfigRefer::BuildingsConfig().GetBy(given.i_building_type, given.target_level);
  _buildingTypeConfigCell = _buildingsConfigcell ? _buildingsConfigcell->Type2Cell() : nullptr;
  // Leaves before Init and before the listeners are added, so UpdateUI and the button steps can
  // count on both rows when they read them.
  if (_buildingTypeConfigCell == nullptr) {
    return;
  }
  if (given.targetSlot) {
    _objInScenePosition = given.targetSlot->Place().Position();
  }
  Init();
  UpdateUI();
  // When the guide is looking for this type of building, it gets the button to point at: the
  // instant one if finishing at once is free, otherwise the normal one.
  if (GuideModule& guide = ModuleRefer::GuideModule(); guide.TargetType == _buildingTypeConfigCell->Id) {
    const bool isFree = _buildingsConfigcell->InstantDiamond() <= 0;
    guide.CacheTarget = &(isFree ? _instantBuild : _build)->Object();
  }
  Listen().On(DBRefer::CityExtDatabase().OnChanged, &Self::UpdateUI);
  Listen().Event<BenefitsChangedEvent>(&Self::UpdateUI);
  Listen().On(DBRefer::PackageDatabase().OnBatchChanged, &Self::UpdateUI);  // some levels need items
}

void BuildingConstructionUIMediator::OnClose() {
  resourceAvatar->Release();
  // Empties _cityTile before the tile is put back, so a second close finds nothing left to reset.
  // It is set only in Construct mode; an upgrade has no preview to take away.
  if (const auto tile = std::exchange(_cityTile, nullptr)) {
    tile->ResetToPreviousTile();
  }
}

const char* BuildingConstructionUIMediator::Caption() const {
  return Given().mode == Mode::Construct ? "id_uppercase_build" : "id_uppercase_upgrade";
}

void BuildingConstructionUIMediator::Init() {
  _title->SetText(Utils::I18N(Caption()));
  _buildText->SetText(Utils::I18N(Caption()));
  ShowSprite(_building, _buildingTypeConfigCell->ImagePath);
  // Hides the card to begin with. Kinds that the switch doesn't handle, and a university level
  // without new research, never show an area and rely on this.
  ShowArea(Area::Nothing);
  switch (KindOf(*_buildingTypeConfigCell)) {
    case BuildingInfoType::common:
      return ShowBenefits();
    case BuildingInfoType::barracks:
      return ShowTroops();
    case BuildingInfoType::factory:
      return ShowProducts();
    case BuildingInfoType::university:
      return ShowResearches();
    case BuildingInfoType::trade_post:
      return ShowTradeGoods();
    default:
      return;
  }
}

void BuildingConstructionUIMediator::ShowArea(Area area) {
  _bringsCard->SetActive(area != Area::Nothing);
  _brings->Show(area);
}

void BuildingConstructionUIMediator::ShowBenefits() {
  std::vector<std::shared_ptr<BenefitInfo>> infos;
  // The row of the level before, to compare with. For level 1 it would be that of level 0; where
  // there is none, lastBenefit keeps its initial value.
  const auto* before =
      ConfigRefer::BuildingsConfig().GetBy(_buildingsConfigcell->Type, _buildingsConfigcell->Level - 1);
  const auto& benefits = _buildingsConfigcell->BenefitId;
  // BenefitId and BenefitDisplay belong together by position. The loop ends with the shorter list:
  // 5 benefits with 3 flags show at most the first 3.
  for (size_t i = 0; i < std::min(benefits.size(), _buildingsConfigcell->BenefitDisplay.size()); ++i) {
    if (!_buildingsConfigcell->BenefitDisplay[i]) {
      continue;
    }
    const auto info = std::make_shared<BenefitInfo>();
    info->benefit = benefits[i];
    info->calculateID = benefits[i].benefit_id;
    if (before != nullptr) {
      // Looked up by id and not by position, as the two levels may list different benefits. One
      // that is new at this level is compared with a default Benefit.
      const auto old = std::ranges::find(before->BenefitId, benefits[i].benefit_id, &Benefit::benefit_id);
      info->lastBenefit = old != before->BenefitId.end() ? *old : Benefit();
    }
    infos.push_back(info);
  }
  commonLayout->SetItems(infos);
  ShowArea(infos.empty() ? Area::Nothing : Area::Benefits);
}

void BuildingConstructionUIMediator::ShowTroops() {
  // The area stays visible even without a troop, since it then says that all of them are unlocked.
  ShowArea(Area::Troop);
  const auto* troop = FirstFrom(ConfigRefer::UnitStatsConfig().GetByBuildingType(Given().i_building_type),
                                &UnitStatsConfigCell::ReqBuildingLevel, Given().target_level);
  SetVisible(troopAvatar, troop != nullptr);
  if (troop == nullptr) {
    troopUnlockText->SetText(Utils::I18N("building_upgrade_all_unlocked_troops"));
    return;
  }
  // Names the level that the troop needs, which can lie beyond the target: when upgrading to 5
  // with the next troop at 7, the text says 7.
  troopUnlockText->SetText(Utils::I18N("id_level_num_unlocks", "1", troop->ReqBuildingLevel));
  // An icon that already exists is fed again instead of adding a second one to the slot.
  if (!soldierIcon) {
    soldierIcon = UIComponentHelper::CreateChildren<SoldierIcon>(PrefabPathConstant::CHILD_TROOP_HORIZONTAL,
                                                                 *troopAvatar);
  }
  if (soldierIcon) {
    const auto unit = std::make_shared<SoldierInfo>();
    unit->unitId = troop->InternalId;
    soldierIcon->FeedData(unit);
  }
}

void BuildingConstructionUIMediator::ShowProducts() {
  ShowArea(Area::Product);
  // Searches like ShowTroops: the product shown may need a higher level than the target, and the
  // text names that level.
  const auto* product =
      FirstFrom(ConfigRefer::ResourceMainConfig().GetByBuildingType(Given().i_building_type),
                &ResourceMainConfigCell::CombineBuildingLevelReq, Given().target_level);
  SetVisible(resourceAvatar, product != nullptr);
  if (product == nullptr) {
    resourceUnlockText->SetText(Utils::I18N("building_upgrade_all_unlocked_products"));
    return;
  }
  resourceUnlockText->SetText(Utils::I18N("id_level_num_unlocks", "1", product->CombineBuildingLevelReq));
  // What the avatar takes up here is given back by the Release in OnClose.
  resourceAvatar->FeedData(product);
}

void BuildingConstructionUIMediator::ShowResearches() {
  technologyLayout->Clear();
  const auto* researches = ConfigRefer::ResearchMainConfig().GetByBuildingType(Given().i_building_type);
  if (researches == nullptr) {
    return;
  }
  for (const ResearchMainConfigCell* research : *researches) {
    // Only research that needs exactly the target level is listed, unlike troops and products,
    // where a later level counts too. With a target of 5, research that needs 7 isn't shown.
    if (research->GetRequireLevel(Given().i_building_type) == Given().target_level) {
      technologyLayout->Add<BuildingTechnologyAvatar>().FeedData(research->Group2Cell());
      // Called for every match, which changes nothing after the first; without a match the card
      // stays hidden.
      ShowArea(Area::Researches);
    }
  }
}

void BuildingConstructionUIMediator::ShowTradeGoods() {
  int32_t level = 0;
  // The call also sets level to the one at which these goods open. If that is the target itself,
  // the text below does without a number.
  const auto goods = ModuleRefer::TradePostModule().GetUnlockItemConfigIds(Given().target_level, level);
  ShowArea(goods.empty() ? Area::Nothing : Area::Goods);
  _tradePostUpgradeUnlockText->SetText(goods.empty() ? ""
                                       : level == Given().target_level
                                           ? Utils::I18N("id_upgrade_unlocks")
                                           : Utils::I18N("id_level_num_unlocks", "1", level));
  tradepostLayout->SetItems(goods);
}

void BuildingConstructionUIMediator::UpdateUI() {
  // Has to be fed before the buttons are set further down, because they read its
  // IsButtonAvaliable.
  require->FeedData(static_cast<const IConfigRequire*>(_buildingsConfigcell));
  require->OnGoToBuildingAction = Weakly<int32_t, int32_t>(this, &Self::GoToBuilding);
  reward->FeedData(_buildingsConfigcell);
  // A new building has a target of 1 and so shows 0 as the level it starts from.
  _levelFrom->SetText(std::to_string(Given().target_level - 1));
  _levelTo->SetText(std::to_string(Given().target_level));
  _buildTime->SetText(Utils::FormatSimpleTime(_buildingsConfigcell->FixedBuildTime()));
  _rightTitle->SetText(_buildingTypeConfigCell->LocName());

  const int64_t price = _buildingsConfigcell->InstantDiamond();
  // A price of 0 or less counts as free, and ConfirmInstant then skips its question by the same
  // rule.
  if (price > 0) {
    _instantPrice->ShowDiamonds(price);
  } else {
    _instantPrice->ShowFree();
  }
  const JobModule& jobs = ModuleRefer::JobModule();
  // A hired builder counts here even if it would leave too early for this level; CheckBuilder
  // finds that out after the click and offers to extend the hire.
  const bool hasBuilder = jobs.HasIdleBuildQueue() || jobs.IsPaidBuildQueueIdle();
  BrimGUIUtils::ButtonEnable(*_build, require->IsButtonAvaliable && hasBuilder);
  // Finishing at once takes no builder, so only the requirements matter here.
  BrimGUIUtils::ButtonEnable(*_instantBuild, require->IsButtonAvaliable);

  if (Given().mode == Mode::Construct) {
    if (const auto tile = ModuleRefer::CityModule().GeCityTile(Given().i_slot_id)) {
      // Puts the new building into its slot as a preview while the player decides. The tile is
      // remembered so that OnClose can put back what stood there before.
      tile->ShowPreviewTile(Given().i_building_type, 1);
      _cityTile = tile;
    }
  }
}

void BuildingConstructionUIMediator::OnBuildBtnClick() {
  DoWhenFree(*this, _build, Weakly(this, &Self::CheckBuilder));
}

void BuildingConstructionUIMediator::CheckBuilder() {
  const int64_t seconds = _buildingsConfigcell->FixedBuildTime();
  // Only Free goes on with the order. HireTooShort and NotHired both lead to the offer of a hire,
  // and as nothing continues from there, the player has to press the button again afterwards.
  switch (BuilderQueues::Ask(seconds)) {
    case BuilderQueues::Answer::Free:
      CheckRes();
      return;
    case BuilderQueues::Answer::AllBusy:
      return;
    default:
      BuilderQueues::OfferHire(seconds);
  }
}

Amounts BuildingConstructionUIMediator::LackingShopItems() const {
  return ModuleRefer::SingleItemUseModule().GetLackShopItems(_buildingsConfigcell->ReqShop);
}

void BuildingConstructionUIMediator::CheckRes() {
  // Resources and shop items are checked separately but offered in one window. If neither is
  // missing, the order goes on with 0 diamonds and without a question.
  const Amounts resources =
      ModuleRefer::ResourceModule().GetLackResources(_buildingsConfigcell->FixedResourceCost());
  const Amounts items = LackingShopItems();
  if (resources.empty() && items.empty()) {
    DoBuild(0);
    return;
  }
  ResourceNotEnoughParameter offer;
  for (const auto& [id, count] : resources) {
    offer.AddLackResource(id, count);
  }
  for (const auto& [id, count] : items) {
    offer.AddLackShopItem(id, count);
  }
  offer.LocTitle = Utils::I18N("id_uppercase_lacking_resource");
  offer.LocDescription = Utils::I18N("construction_build_resource_not_enough");
  offer.LocSecondryTitle = Utils::I18N("id_lacking_resource");
  offer.LocBtnText = Utils::I18N(Caption());
  // The callback's amount doesn't include the items, so their price is added to it: 40 for the
  // resources and 60 for the items make DoBuild(100). It is worked out before the window opens and
  // stays the same while the player decides.
  const int64_t itemPrice = FormulaHelper::ShopItems2Diamond(items);
  offer.SetCallback(Weakly<bool, int64_t>(this, [this, itemPrice](bool isAgreed, int64_t diamond) {
    // If the player declines, nothing is sent and this window stays as it was.
    if (isAgreed) {
      DoBuild(diamond + itemPrice);
    }
  }));
  Open<ResourceNotEnoughMediator>(std::move(offer));
}

void BuildingConstructionUIMediator::DoBuild(int64_t diamond) {
  // The lambda keeps the agreed amount, because the question about the shield may put off the
  // sending.
  AskForShield(Weakly(this, [this, diamond] { Send(false, diamond, _build); }));
}

void BuildingConstructionUIMediator::AskForShield(Delegate<void()> goOn) {
  // Without a reason to ask, goOn runs at once, inside this call. Otherwise it runs only after a
  // yes, by which time the city may have changed.
  if (Given().mode != Mode::Upgrade ||
      !ModuleRefer::BuildingsModule().WillExceedProtectLevel(Given().i_building_type)) {
    goOn();
    return;
  }
  Ask("id_uppercase_confirm_upgrade", "base_upgrade_beginner_shield_confirm", "0", Given().target_level)
      .Buttons("id_uppercase_yes", "id_uppercase_no")
      .Risky()
      .OnYes(std::move(goOn));
}

void BuildingConstructionUIMediator::OnInstantBuildBtnClick() {
  // The shield is asked about first and the diamonds second; in the normal way the diamonds have
  // been agreed on before the shield comes up.
  AskForShield(Weakly(this, &Self::ConfirmInstant));
}

void BuildingConstructionUIMediator::ConfirmInstant() {
  // Read once and captured, so the amount in the question is also the amount that is sent.
  const int64_t price = _buildingsConfigcell->InstantDiamond();
  const auto build = [this, price] { Send(true, price, _instantBuild); };
  if (price <= 0) {
    build();
    return;
  }
  // The answer comes later, when the window may be gone, so build is wrapped in Weakly here; the
  // free case above calls it directly.
  AskForDiamonds("id_uppercase_confirm", Utils::I18N("confirm_gold_spend_cooldown_instant_description"),
                 price, Weakly(this, build));
}

// The last step of both ways. lockable is the button that was pressed, and diamond is the amount
// the player has agreed to.
void BuildingConstructionUIMediator::Send(bool isInstant, int64_t diamond, const Lockable& lockable) {
  BuildingsModule& buildings = ModuleRefer::BuildingsModule();
  const auto building = DBRefer::CityTileDatabase().GetBySlotId(Given().i_slot_id);
  // If the window was opened for level 6 and the building has reached 6 by now, 6 + 1 isn't 6 and
  // the order is dropped. Without this, the player would pay for level 7 on the terms of level 6.
  // A slot without a building skips the test.
  if (Given().mode == Mode::Upgrade && building && building->level + 1 != Given().target_level) {
    CloseSelf();  // an order before this one has built the level: the next one isn't what the player saw
    return;
  }
  const SentRequest request = Given().mode == Mode::Construct
                                  ? buildings.SendConstruciton(Given().i_building_type, Given().i_slot_id,
                                                               isInstant, diamond, lockable)
                                  : buildings.SendUpgrade(Given().i_slot_id, isInstant, diamond, lockable);
  // If the request didn't go out, the window stays open for another try. If it did, SendBuild has
  // already marked the slot, so IsBuildingSending is true when OnClose resets the preview.
  if (request.Result() == ServiceResult::Sent) {
    CloseSelf();
  }
}

void BuildingConstructionUIMediator::GoToBuilding(int32_t buildingType, int32_t level) {
  const CityTileDatabase& buildings = DBRefer::CityTileDatabase();
  const auto building = buildings.GetClosest(buildingType, level);
  // An id of 0 or less means no job. Only a building that is idle in both respects can be upgraded
  // now, so only then does the view go straight to it.
  if (building && building->job_id <= 0 && building->task_job_id <= 0) {
    // Set just around the close and the move, so any other way of closing the window reports
    // false.
    _fastReoverCamera = true;
    CloseSelf();
    ModuleRefer::CityModule().TryMove2SlotAndOpenUpgradeUI(building->i_slot);
    _fastReoverCamera = false;
    return;
  }
  if (!building) {
    if (auto* camera = SceneRefer::CityScene() ? SceneRefer::CityScene()->CityCamera() : nullptr) {
      camera->isBusy = true;  // the guide moves the view
    }
  }
  // Reached without a fitting building or with one that is busy. The guide gets 0 when there is
  // none, otherwise one level above the highest of the type: with the highest at 4, it gets 5.
  ModuleRefer::GuideModule().ExecuteNewBuilding(buildingType,
                                                building ? buildings.GetMaxLevelOf(buildingType) + 1 : 0);
  CloseSelf();
}
