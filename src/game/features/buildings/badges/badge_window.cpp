// BuildingBadgeUIMediator: the pages on which badges are put into buildings, raised and dismantled.
#include "game/features/buildings/badges/badge_window.h"

#include "data/config/building_badge.h"
#include "data/config/building_type.h"
#include "data/db/city_tile.h"
#include "data/db/user_info_ext.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/features/buildings/badges/dismantle_page.h"
#include "game/features/buildings/badges/parameters.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/inventory/item_view/item_view.h"
#include "game/ui/goods_name.h"

// ---- The page of buildings ----

class BuildingBadgeInfoCell : public ListCell<BuildingTypeConfigCell> {
 public:
  using Self = BuildingBadgeInfoCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  // Locked takes in everything but the other two, so a building under construction belongs to it
  // as well as one that is missing.
  enum class Case { Locked, Unequipped, Equipped };

  void OnFeed(const BuildingTypeConfigCell& type) override;
  // OnFeed also hands this to the slot, so in this list a tap on a slot opens the item view
  // instead of the slot's own windows.
  void OnItemViewClick() { Open<BuildingBadgeItemViewUIMediator>({.activeInternalId = Item().InternalId}); }
  // Can be reached only while OnFeed leaves the button enabled, which is when the player has no
  // building of this type.
  void OnGotoClick() { ModuleRefer::GuideModule().ExecuteNewBuilding(Item().InternalId, 0); }

  Ref<engine::Image> _buildingIcon;
  Ref<engine::Text> _buildingName;
  Ref<engine::Text> _levelText;
  Ref<BuildingBadgeSlotState> _slotState;
  Ref<engine::Text> _badgeName;
  Ref<StateSwitch> _case;
  Ref<engine::Button> _gotoBtn;
  Ref<engine::Text> _gotoBtnText;
  Ref<PartList> _benefits;
};

class BuildingBadgeInsertComponent : public BaseComponent {
 public:
  using Self = BuildingBadgeInsertComponent;
  static void Describe(WindowDescription<Self>& page) {
    page.List<BuildingBadgeInfoCell>(BIND(_badgetable, "p_badge_table"), 2);
    page.Text("banner_activate_tip").Centered().Small();
  }
  void Refresh() {
    // Types with badge type 0 have no slot, so they are filtered out before any cell is made. The
    // rest are listed even when the player has not built them, which is what the Locked case is
    // for.
    _badgetable->SetItems(ConfigRefer::BuildingTypeConfig().All(
        [](const BuildingTypeConfigCell& type) { return type.BadgeType != 0; }));
  }

 private:
  Ref<TableView> _badgetable;
};

REGISTER_PART(BuildingBadgeInfoCell);
REGISTER_PART(BuildingBadgeInsertComponent);
REGISTER_WINDOW(BuildingBadgeUIMediator);

void BuildingBadgeInfoCell::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 170).CardRow();
  Pane building = card.Column().Size(150, 0).Centered().Spacing(0).Small();
  building.Image(BIND(_buildingIcon, "p_icon_building")).Size(84, 74);
  building.Text(BIND(_buildingName, "p_text_building"));
  building.Text(BIND(_levelText, "p_text_level"));
  Pane slot = card.Column().Size(112, 0).Centered().Spacing(0).Small();
  slot.Part(BIND(_slotState, "p_slot_badge")).Size(92, 92);
  slot.Paragraph(BIND(_badgeName, "p_text_badge"));
  // The three panes follow the order of Case: Locked, Unequipped, Equipped. Moving one means
  // moving its enumerator too.
  Pane cases = card.States(BIND(_case));
  Pane locked = cases.Column().Centered();
  locked.Button(BIND(_gotoBtn, "p_btn_goto"), "", &Self::OnGotoClick)
      .Caption(BIND(_gotoBtnText, "p_text_goto"))
      .Size(200, 52);
  cases.Column().Centered().Paragraph("banner_insert_tip").Name("p_text_unequipped").Small();
  cases.Column().Repeat<BuildingBadgeBenefitComponent>(BIND(_benefits, "p_equipped"));
}

void BuildingBadgeInfoCell::OnFeed(const BuildingTypeConfigCell& type) {
  using enum BadgeInfoCellState;
  const BuildingBadgeModule& badges = ModuleRefer::BuildingBadgeModule();
  const BadgeInfoCellState state = badges.GetBadgeInfoCellState(type.BadgeType, type.InternalId);
  const auto* badge = badges.GetInsertedBadge(type.InternalId);
  const int32_t level = badges.GetBuildingLevel(type.InternalId);
  // Outside debug mode these two states are given only for a tile whose level is above 0. For the
  // others the level text is left blank instead of showing level 0.
  const bool isStanding = state == Inserted || state == No_Inserted;
  ShowSprite(_buildingIcon, type.ImagePath);
  _buildingName->SetText(type.LocName());
  _levelText->SetText(isStanding ? Utils::I18N("id_lv_num", "1", level) : "");
  // The handler is passed for each state, so even the slot of a locked building leads to the item
  // view. It is bound weakly because the slot holds on to it.
  _slotState->Feed(BadgeSlotData{type.InternalId, type.BadgeType, Weakly(this, &Self::OnItemViewClick)});
  // A null badge covers an empty slot and a missing building alike, so both get the same text.
  _badgeName->SetText(badge ? GoodsName::Colored(badge->GetItemInternalId())
                            : Utils::I18N("banner_insert_none_tip"));
  _case->Show(state == Inserted ? Case::Equipped : state == No_Inserted ? Case::Unequipped : Case::Locked);
  // This also runs without a badge: Of then returns an empty list, which clears the lines of the
  // building that the cell showed before.
  _benefits->SetItems(BadgeBenefitData::Of(badge, level));
  _gotoBtnText->SetText(
      Utils::I18N(state == Under_Construct ? "building_status_under_construction" : "id_uppercase_go_to"));
  // While construction runs, the button stays in view with another caption but cannot be pressed,
  // as there is already a building and nothing to go and place.
  BrimGUIUtils::ButtonEnable(*_gotoBtn, state == No_Building);
}

// ---- The window ----

void BuildingBadgeUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("banner_title");
  Pane header = window.Header();
  // The next two buttons take turns: ShowPage shows one and hides the other.
  header
      .Button(BIND(_viewBenefitBtn, "p_btn_view_benefit"), "id_uppercase_benefits",
              &Self::OnViewAllBenefitClick)
      .Size(190, 48);
  header.Button(BIND(_handbookBtn, "p_btn_handbook"), "banner_showcase_button", &Self::OnHandBookClick)
      .Size(170, 48);
  header.Amount("sp_icon_resource_building_badge_exp", BIND(_currencyText, "p_value_currency"));
  header.IconButton({}, "sp_btn_plus", &Self::OnGetMoreClick).Name("p_btn_plus").Size(44, 44);
  // The pages are added in the order of BuildingBadgePage, whose values 0 to 2 are the positions
  // that Select and Selected work with. A page put in between needs a matching value there.
  Pane tabs = window.Tabs(BIND(_badgePageToggles, "p_toggle_group"), &Self::OnPageChosen);
  tabs.Page("banner_insert_subtitle", "p_tab_insert").Part(BIND(_insertComp)).Grow();
  tabs.Page("banner_upgrade_subtitle", "p_tab_enhance").Part(BIND(_enhanceComp)).Grow();
  tabs.Page("banner_dismantle_subtitle", "p_tab_dismantle").Part(BIND(_dismantleComp)).Grow();
}

void BuildingBadgeUIMediator::OnBound() {
  // The flag lives in the module, so what is set here also governs the other badge windows that
  // ask it. It is written both ways: an ordinary window turns made-up badges off again. It has to
  // be in place before OnOpen reads the first amounts.
  ModuleRefer::BuildingBadgeModule().isDebug = isDebug;
}

void BuildingBadgeUIMediator::OnOpen() {
  // The dots and lists depend on the bag as well as on the tiles, so a change in either leads to
  // the same refresh.
  Listen().Event<GoodsChangedEvent>(&Self::OnBuildingsChanged);
  Listen().On(DBRefer::CityTileDatabase().OnBatchChanged, &Self::OnBuildingsChanged);
  RefreshHeader();
  // Fills whichever page is selected at opening, without waiting for a tap on a tab.
  ShowPage();
}

void BuildingBadgeUIMediator::OnShow() {
  // Only the page of buildings is redone here. Calling ShowPage instead would also run Show with
  // empty data on the page that raises badges, which could replace the kind and badge given to
  // ActiveTogglePage.
  if (_badgePageToggles->Selected<BuildingBadgePage>() == BuildingBadgePage::Page_Insert) {
    _insertComp->Refresh();
  }
}

void BuildingBadgeUIMediator::ActiveTogglePage(BuildingBadgePage page,
                                               const BuildingBadgeEnhanceRightInfo::Data& wanted) {
  // Selecting comes first. Should it lead to OnPageChosen, ShowPage fills the page with empty
  // data, and the call below then puts the wanted badge in its place; in the reverse order the
  // wanted badge would be lost.
  _badgePageToggles->Select(page);
  if (page == BuildingBadgePage::Page_Enhance) {
    _enhanceComp->Show(wanted);
  }
}

// The page is read from the tabs and not passed in, so one method serves both the opening and a
// change of tab.
void BuildingBadgeUIMediator::ShowPage() {
  const auto page = _badgePageToggles->Selected<BuildingBadgePage>();
  SetVisible(_viewBenefitBtn, page == BuildingBadgePage::Page_Insert);
  SetVisible(_handbookBtn, page != BuildingBadgePage::Page_Insert);
  if (page == BuildingBadgePage::Page_Insert) {
    _insertComp->Refresh();
  } else if (page == BuildingBadgePage::Page_Enhance) {
    // Empty data means that no kind or badge is asked for; ActiveTogglePage is the way to ask for
    // one.
    _enhanceComp->Show({});
  } else {
    _dismantleComp->Show();
  }
}

void BuildingBadgeUIMediator::RefreshHeader() {
  const BuildingBadgeModule& badges = ModuleRefer::BuildingBadgeModule();
  _currencyText->SetText(AmountFormat::Short(badges.GetBadgeExpAmount()));
  // This dot stands for an empty slot with a badge to fill it or a worn badge that can be raised.
  // A better badge in the bag for a filled slot does not light it.
  _badgePageToggles->SetBadge(BuildingBadgePage::Page_Insert, badges.IsHasBadgeCanInsertOrUpdate());
}

// Unlike ShowPage, this keeps the player's place: the dismantling page gets Update and not Show,
// and the page that raises badges is not touched from here.
void BuildingBadgeUIMediator::OnBuildingsChanged() {
  RefreshHeader();
  const auto page = _badgePageToggles->Selected<BuildingBadgePage>();
  if (page == BuildingBadgePage::Page_Insert) {
    _insertComp->Refresh();
  } else if (page == BuildingBadgePage::Page_Dismentle) {
    _dismantleComp->Update();
  }
}

void BuildingBadgeUIMediator::OnViewAllBenefitClick() {
  Open<BuildingBadgeStatsUIMeaditor>();
}

void BuildingBadgeUIMediator::OnHandBookClick() {
  Open<BuildingBadgeHandbookUIMediator>();
}

void BuildingBadgeUIMediator::OnGetMoreClick() {
  // The module opens the window for the same resource whose amount stands in the header.
  ModuleRefer::BuildingBadgeModule().OnGoToGetMore();
}
