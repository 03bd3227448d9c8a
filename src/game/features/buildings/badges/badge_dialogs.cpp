// The small windows of badges: one chooses a badge for a building, one shows the badge of a building, and one
// sums up what all of them give.
#include "data/config/building_badge.h"
#include "data/config/items.h"
#include "data/db/city_tile.h"
#include "data/db/package.h"
#include "engine/ui/event_system.h"
#include "framework/core/n_logger.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/buildings/badges/enhance_left_info.h"
#include "game/features/buildings/badges/made_up_badges.h"
#include "game/features/buildings/badges/parameters.h"
#include "game/ui/benefits/benefit_rows.h"
#include "game/ui/goods_name.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/sound_when_done.h"
#include "net/requests/building_badge.h"

namespace {

// Supplies a slot for the sample parameters of the windows below, or 0 when no building wears a
// badge.
int32_t FirstSlotWithBadge() {
  const auto worn = ModuleRefer::BuildingBadgeModule().GetInsertedBuildingLevelBadgeMap();
  return worn.empty() ? 0 : worn.front().building->i_slot;
}

}  // namespace

// ---- Choosing a badge for an empty slot ----

struct BadgeChoice {
  std::shared_ptr<BadgeItem> badge;
  int32_t cityTileLevel = 0;
  bool isSelected = false;
  // Receives the clicked badge, or null when the click takes the selection back.
  Delegate<void(const std::shared_ptr<BadgeItem>&)> CallBack;
};

// Draws one badge of the choice as a card and reports clicks through the callback in its data; it
// changes no selection itself.
class BuildingBadgeEquipItemCell : public ListCell<BadgeChoice, BadgeCard> {
 public:
  using Self = BuildingBadgeEquipItemCell;
  static void Describe(WindowDescription<Self>& cell) { cell.Base<BadgeCard>(); }

 private:
  void OnFeed(const BadgeChoice& choice) override {
    const int32_t item = choice.badge->ItemId;
    Show(item, IconOf::Item(item, choice.badge->Quantity), choice.cityTileLevel, choice.isSelected);
  }
  void OnClick() override {
    // The copy also keeps the badge and the callback alive while the list is replaced during the
    // call.
    const BadgeChoice choice = Item();  // choosing feeds the cells anew
    // The second click of a double click is ignored. Otherwise the first would select the badge
    // and the second would at once deselect it.
    if (!engine::EventSystem::IsDoubleClick()) {
      choice.CallBack(choice.isSelected ? nullptr : choice.badge);
    }
  }
};
REGISTER_PART(BuildingBadgeEquipItemCell);

// Lets the player pick a badge of the given type for a slot. ListBadges loads the badges, and
// Choose is where the selection changes and the cells and button are redrawn.
class BuildingBadgeEquipUIMeaditor : public Window<BuildingBadgeEquipParameter> {
 public:
  using Self = BuildingBadgeEquipUIMeaditor;
  static void Describe(WindowDescription<Self>& window) {
    window.Popup("banner_insert_title").Size(780, 620).Sample([] {
      return BuildingBadgeEquipParameter{FirstSlotWithBadge(), 10, BuildingBadgeType::TYPE_1};
    });
    window.Scroll()
        .Repeat<BuildingBadgeEquipItemCell>(BIND(_badgeTable, "p_badge_table"))
        .Empty("banner_inserted_none_tip");
    window.Text("banner_insert_select_tip").Centered().Small();
    window.Foot().Button(BIND(_equipBtn, "p_btn_equip"), "banner_insert_button", &Self::OnEquipClick);
  }
  static void Describe(engine::ComponentDescription<Self>& type) { type.Field("isDebug", &Self::isDebug); }

 private:
  void OnBegin() override;
  void OnOpen(const BuildingBadgeEquipParameter& given) override;
  void ListBadges();
  void OnBadgeItemClick(const std::shared_ptr<BadgeItem>& badge);
  void Choose(const std::shared_ptr<BadgeItem>& badge);
  void OnEquipClick();

  std::vector<std::shared_ptr<BadgeItem>> _badges;
  // Null when nothing is selected. After a refresh it points to an entry of the new _badges.
  std::shared_ptr<BadgeItem> _activeBadge;
  bool _isChosen = false;  // by the player, if only none
  Ref<PartList> _badgeTable;
  Ref<engine::Button> _equipBtn;
  bool isDebug = false;
};
REGISTER_WINDOW(BuildingBadgeEquipUIMeaditor);

void BuildingBadgeEquipUIMeaditor::OnBegin() {
  if (isDebug) {
    MadeUpBadges::OpenWith(
        *this, AsParameter(BuildingBadgeEquipParameter{.badgeTypeEnum = BuildingBadgeType::TYPE_1}));
  }
}

void BuildingBadgeEquipUIMeaditor::OnOpen(const BuildingBadgeEquipParameter&) {
  ListBadges();
  Listen().Event<GoodsChangedEvent>(&Self::ListBadges);
}

// Rebuilds the badges from the bag and carries the player's selection over to the new objects.
void BuildingBadgeEquipUIMeaditor::ListBadges() {
  auto rows = ModuleRefer::BuildingBadgeModule().GetBuildingBadgeListFromPackage(Given().badgeTypeEnum);
  // Sorts by falling priority, with 0 for a row without an item. Priorities 5, none and 9 give 9,
  // 5, 0, and equal ones keep the order of the bag.
  std::ranges::stable_sort(rows, std::greater(), [](const auto& row) {
    const ItemlistConfigCell* item = row->GetItemConfigCell();
    return item ? item->Priority : 0;
  });
  _badges.clear();
  for (const auto& row : rows) {
    _badges.push_back(std::make_shared<BadgeItem>(*row));
  }
  // The badges were just created anew, so the old selection has to be found by its item id and not
  // by its pointer.
  const auto same = std::ranges::find_if(
      _badges, [this](const auto& badge) { return _activeBadge && badge->ItemId == _activeBadge->ItemId; });
  // Keeps the player's choice if its badge is still listed, or if the choice was to select none. A
  // chosen badge that has gone falls through to the first one.
  if (_isChosen && (same != _badges.end() || !_activeBadge)) {
    // Passes the new object, because Choose marks the selected cell by comparing pointers. With no
    // active badge, same is the end iterator and is not dereferenced.
    Choose(_activeBadge ? *same : nullptr);
  } else {
    Choose(_badges.empty() ? nullptr : _badges.front());
  }
}

void BuildingBadgeEquipUIMeaditor::OnBadgeItemClick(const std::shared_ptr<BadgeItem>& badge) {
  _isChosen = true;
  Choose(badge);
}

// A null badge is valid: no cell is marked and the equip button is disabled.
void BuildingBadgeEquipUIMeaditor::Choose(const std::shared_ptr<BadgeItem>& badge) {
  _activeBadge = badge;
  std::vector<BadgeChoice> choices;
  for (const auto& one : _badges) {
    // The callback is bound weakly to this window and leads back to OnBadgeItemClick, which marks
    // the choice as the player's before calling Choose.
    choices.push_back({one, Given().cityTileLevel, one == badge,
                       Weakly<const std::shared_ptr<BadgeItem>&>(this, &Self::OnBadgeItemClick)});
  }
  _badgeTable->SetItems(choices);
  BrimGUIUtils::ButtonEnable(*_equipBtn, badge != nullptr);
}

void BuildingBadgeEquipUIMeaditor::OnEquipClick() {
  if (_activeBadge) {
    NLogger::LogChannel(BuildingBadgeModule::ChanelName, "the slot id {0} the equip badge id {1}",
                        Given().cityTileSlotId, _activeBadge->ItemId);
    // The sound is tied to the completion of the request, and the window closes after that, not at
    // the click.
    PlayWhenDone(PrefabPathConstant::SFX_ARMORY_CHIP_INSERT,
                 ModuleRefer::BuildingBadgeModule().SendBadgeInlay(_activeBadge->ItemId,
                                                                   Given().cityTileSlotId, _equipBtn))
        .Then(this, &Self::CloseSelf);
  }
}

// ---- The badge of a building ----

class BuildingBadgeDetailsUIMediator : public Window<BuildingBadgeDetailsParameter> {
 public:
  using Self = BuildingBadgeDetailsUIMediator;
  static void Describe(WindowDescription<Self>& window) {
    window.Popup("banner_insert_subtitle").Size(640, 620).Sample([] {
      return BuildingBadgeDetailsParameter{FirstSlotWithBadge()};
    });
    window.Part(BIND(_detailInfo)).Grow();
    window.Foot()
        .Button(BIND(_removeBtn, "p_btn_remove"), "banner_remove_button", &Self::OnRemoveClick)
        .Red();
  }
  static void Describe(engine::ComponentDescription<Self>& type) { type.Field("isDebug", &Self::isDebug); }

 private:
  void OnBegin() override;
  void OnOpen() override;
  void Refresh();
  void OnRemoveClick();
  void OnBuildingBadgeEnhanceClick();

  Ref<BuildingBadgeEhhanceLeftInfo> _detailInfo;
  Ref<engine::Button> _removeBtn;
  bool isDebug = false;
};
REGISTER_WINDOW(BuildingBadgeDetailsUIMediator);

void BuildingBadgeDetailsUIMediator::OnBegin() {
  constexpr int32_t cityTileId = 201130;
  if (isDebug) {
    MadeUpBadges::OpenWith(*this, AsParameter(BuildingBadgeDetailsParameter{cityTileId}));
  }
}

void BuildingBadgeDetailsUIMediator::OnOpen() {
  Refresh();
  // The enhance button sits inside the detail part, so its click arrives through that part's
  // event.
  Listen().On(_detailInfo->onEnhanceClick, &Self::OnBuildingBadgeEnhanceClick);
  // This redraws the window after an upgrade, which is why the enhance handler adds no step of its
  // own to the request.
  Listen().Answer<BuildingBadgeUpgradeByBuildingParameter>(&Self::Refresh);
}

void BuildingBadgeDetailsUIMediator::Refresh() {
  const int32_t slot = Given().CityTileSlotId;
  // The item id is looked up by slot on each refresh and not kept, so the part shows the badge
  // that the slot holds at that moment.
  _detailInfo->Feed(BadgeItem(ModuleRefer::BuildingBadgeModule().GetItemIdByCityTileSlotId(slot), 1,
                              DBRefer::CityTileDatabase().GetBySlotId(slot)));
}

void BuildingBadgeDetailsUIMediator::OnRemoveClick() {
  NLogger::LogChannel(BuildingBadgeModule::ChanelName, "OnRemoveClick");
  PlayWhenDone(PrefabPathConstant::SFX_ARMORY_CHIP_REMOVE,
               ModuleRefer::BuildingBadgeModule().SendBadgeDisassemble(Given().CityTileSlotId, _removeBtn))
      .Then(this, &Self::CloseSelf);
}

void BuildingBadgeDetailsUIMediator::OnBuildingBadgeEnhanceClick() {
  NLogger::LogChannel(BuildingBadgeModule::ChanelName, " BuildingBadgeDetailsUIMediator OnEnhanceClick");
  PlayWhenDone(PrefabPathConstant::SFX_ARMORY_CHIP_UPGRADE,
               ModuleRefer::BuildingBadgeModule().SendBadgeUpgradeByBuilding(Given().CityTileSlotId, 1, 0,
                                                                             _detailInfo->EnhanceButton()));
}

// ---- What all badges give together ----

class BuildingBadgeStatsUIMeaditor : public Window<> {
 public:
  using Self = BuildingBadgeStatsUIMeaditor;
  static void Describe(WindowDescription<Self>& window) {
    window.Popup("banner_bonuses_title").Size(640, 600);
    window.List<EnhanceBenefitItem>(BIND(_statsTable, "p_stats_table")).Empty("banner_inserted_none_tip");
  }
  static void Describe(engine::ComponentDescription<Self>& type) { type.Field("isDebug", &Self::isDebug); }

 private:
  void OnBegin() override;
  void OnOpen() override;

  Ref<TableView> _statsTable;
  bool isDebug = false;
};
REGISTER_WINDOW(BuildingBadgeStatsUIMeaditor);

void BuildingBadgeStatsUIMeaditor::OnBegin() {
  if (isDebug) {
    MadeUpBadges::OpenWith(*this);
  }
}

void BuildingBadgeStatsUIMeaditor::OnOpen() {
  // Keyed by benefit id, so the same benefit from several badges is merged: values of 5 and 10
  // under one id become a single row of 15.
  OrderedMap<int32_t, double> sums;
  for (const auto& [building, badge] :
       ModuleRefer::BuildingBadgeModule().GetInsertedBuildingLevelBadgeMap()) {
    // The lines are worked out for the level of the building that wears the badge, so the same
    // badge can count differently in two buildings.
    for (const BadgeBenefitData& line : BadgeBenefitData::Of(badge, building->level)) {
      // Inactive lines add nothing. If a badge has no active line, it leaves no trace in the sums.
      if (line.IsActive()) {
        // A line refers to its benefit by position, so the index must be used on the same badge
        // that the lines were made from.
        const Benefit& benefit = badge->Benefits[line.benefitIndex];
        sums[benefit.benefit_id] += benefit.benefit_value;
      }
    }
  }
  std::vector<EnhanceBenefitData> rows;
  for (const auto& [id, value] : sums) {
    // The index is the size before the row is added, so the rows are numbered from 0 without gaps.
    rows.push_back(
        {.oldBft = Benefit{id, value}, .index = static_cast<int32_t>(rows.size()), .isOnlyOne = true});
  }
  _statsTable->SetItems(rows);
}
