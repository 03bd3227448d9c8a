// ParadeGroundUIMediator: all of the player's troops, with the saved formations.
#include "data/city_constant.h"
#include "data/config/building_type.h"
#include "data/config/troops.h"
#include "data/db/city_ext.h"
#include "data/db/rewards.h"
#include "data/db/user_info_ext.h"
#include "engine/animation/tween.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/features/alliance_territory/hospital/alliance_hospital_module.h"
#include "game/features/buildings/heal/heal_module.h"
#include "game/features/march/details/own_troop_parts.h"
#include "game/features/march/march_module.h"
#include "game/features/march/selection/march_ui_params.h"
#include "game/features/military/formations/parameters.h"
#include "game/features/military/formations/troop_formation_cell.h"
#include "game/features/military/formations/troop_formation_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/kit.h"
#include "util/ui/ui_utils.h"

/// A list that stands beyond its end springs back once the player moves it.
class SpringBack : public engine::Component, public engine::IBeginDragHandler, public engine::IScrollHandler {
 public:
  // Both ways of moving the list by hand, dragging and wheel scrolling, end in Restore, so the
  // unrestricted mode lasts just until the player takes over.
  void OnBeginDrag(engine::PointerEvent&) override { Restore(); }
  void OnScroll(engine::PointerEvent&) override { Restore(); }

 private:
  // Expects the ScrollView on its own object, which is why Describe attaches this component to the
  // scroll itself. Repeating it does no harm: it just sets the same mode again.
  void Restore() {
    Object().Get<engine::ScrollView>()->movementType = engine::ScrollView::MovementType::Elastic;
  }
};

REGISTER_COMPONENT(SpringBack);

// OnOpen builds the formation cells once, then fills the figures and the troop groups through
// UpdateUI. After that, events drive it: some refresh the formation cells alone, others go through
// UpdateUI, which rebuilds the troop lists from scratch.
class ParadeGroundUIMediator : public Window<> {
 public:
  using Self = ParadeGroundUIMediator;
  // Ids as the unit type config spells them. ShowTroops compares them with the Id of each config
  // cell, so a changed value would drop that type from the window.
  static constexpr const char* UnitTypeInrantry = "infantry";
  static constexpr const char* UnitTypeRanged = "ranged";
  static constexpr const char* UnitTypeCavalry = "cavalry";
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void InitTroopFormationCellData();
  void UpdateUI();
  void ShowWounded();
  void ShowTroops();
  void RefreshTroopFormationUI();
  void OnUnitTypeComponentClicked(const std::string& unitType);
  void OnApplyTroopFormationClicked(const TroopForamtionCellData& slot);
  void OnButtonFormation2Clicked();

  Ref<engine::Text> _textTroopCount;
  Ref<engine::Text> _textMarchSlotCount;
  Ref<engine::Text> _textInjuredCount;
  Ref<engine::Text> _allianceHospitalInjuredValue;
  Ref<PartList> _formations;
  Ref<PartList> _unitTypes;
  Ref<engine::ScrollView> _scrollRect;
  Ref<PartList> _troopDetails;

  // Ids of the shown types, in the order of their groups. A position in here is also the position
  // in _unitTypes and _troopDetails.
  std::vector<std::string> _shownTypes;
  // Kept so that a second tap can stop a scroll that is still running.
  engine::Tween _tweener;
};

REGISTER_WINDOW(ParadeGroundUIMediator);

namespace {

// Adds up in 64 bits whatever the type of the single counts; no troops give 0.
int64_t SumOf(const CityExtDatabaseCell::TroopCounts& troops) {
  int64_t sum = 0;
  for (const auto& [unit, count] : troops) {
    sum += count;
  }
  return sum;
}

}  // namespace

void ParadeGroundUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_parade_ground");
  auto [left, right] = window.Columns(3, 5);
  Pane totals = left.Card();
  totals.Figure("parade_troops_in_city", BIND(_textTroopCount, "p_value_troops"), "sp_icon_troop_amount");
  totals.Figure("parade_marches", BIND(_textMarchSlotCount, "p_value_slots"), "sp_icon_march_queue_marching");
  totals.Figure("parade_wounded", BIND(_textInjuredCount, "p_value_injured"), "sp_icon_heal");
  totals.Figure("parade_wounded_alliance", BIND(_allianceHospitalInjuredValue), "sp_icon_alliance_help");
  Pane formations = left.Card();
  formations.Heading("march_saved_formations");
  formations.Repeat<TroopFormationCell>(BIND(_formations)).Sideways().Size(0, 72);
  formations.Paragraph("parade_formations_hint").Small();
  left.Space();

  right.Repeat<UnitTypeComponent>(BIND(_unitTypes), 3);
  right.Scroll(BIND(_scrollRect)).With<SpringBack>().Repeat<TroopDetailComponent>(BIND(_troopDetails));
}

// The cells must exist before the listeners are set, since RefreshTroopFormationUI just walks
// through those that are there.
void ParadeGroundUIMediator::OnOpen() {
  InitTroopFormationCellData();
  UpdateUI();
  Listen().On(DBRefer::UserMonthCardDatabase().OnChanged, &Self::RefreshTroopFormationUI);
  Listen().On(DBRefer::UserInfoExtDatabase().OnModify, &Self::RefreshTroopFormationUI);
  Listen().Event<GoodsChangedEvent>(&Self::UpdateUI);  // it also tells of troops
  // Benefits touch both halves of the window, so this does the work of the formation listeners and
  // of the goods listener together.
  Listen().Event<BenefitsChangedEvent>([this] {
    RefreshTroopFormationUI();
    UpdateUI();
  });
}

// Must run once per window: it appends without clearing, so a second call would show every slot
// twice. The index given to a cell comes back in OnApplyTroopFormationClicked and tells which slot
// was tapped.
void ParadeGroundUIMediator::InitTroopFormationCellData() {
  for (int32_t index = 0; index < TroopFormationModule::SlotCount; ++index) {
    _formations->Add<TroopFormationCell>().Feed(
        TroopForamtionCellData{index, To<&Self::OnApplyTroopFormationClicked>(this)});
  }
}

void ParadeGroundUIMediator::UpdateUI() {
  const auto& city = ModuleRefer::PlayerModule().CityExt();
  // Without the city's data nothing is touched, not even the figures that don't need it; texts and
  // lists keep what they had until a later event calls again.
  if (!city) {
    return;
  }
  const MarchModule& marches = ModuleRefer::MarchModule();
  _textTroopCount->SetText(
      UIUtils::GetStandardDisplayText(SumOf(city->GetCityTroop()), SumOf(city->GetTotalTroop())));
  // Shows the slots in use, not the free ones: with 5 slots of which 2 remain, 5 - 2 gives "3/5".
  _textMarchSlotCount->SetText(
      Format("{0}/{1}", marches.GetMaxSlotCount() - marches.GetRemainSlot(), marches.GetMaxSlotCount()));
  ShowWounded();
  ShowTroops();
}

void ParadeGroundUIMediator::ShowWounded() {
  const HealModule& heal = ModuleRefer::HealModule();
  // The heal module is asked by the building type's number, so the constant is first looked up in
  // the config.
  const int32_t hospital = ConfigRefer::BuildingTypeConfig().s2i(CityConstant::HOSPITAL);
  _textInjuredCount->SetText(
      UIUtils::GetStandardDisplayText(heal.GetTotalUnits(hospital), heal.GetFinalCapacity(hospital)));
  const AllianceHospitalModule& alliance = ModuleRefer::AllianceHospitalModule();
  // Without an alliance hospital its totals aren't asked for at all, and a plain "0/0" stands in
  // their place.
  _allianceHospitalInjuredValue->SetText(alliance.HasAllianceHospitalBuilding()
                                             ? AmountFormat::Whole(alliance.TotalWounded()) + "/" +
                                                   AmountFormat::Whole(alliance.AllianceHospitalCapacity())
                                             : "0/0");
}

// The two part lists and _shownTypes are emptied and filled together, one entry each per type,
// because a tap finds its group by position. Adding to one without the others would make
// OnUnitTypeComponentClicked scroll to the wrong group.
void ParadeGroundUIMediator::ShowTroops() {
  _unitTypes->Clear();
  _troopDetails->Clear();
  _shownTypes.clear();
  // The config decides the order of the groups; the test just leaves out the types that this
  // window doesn't show.
  for (const auto* type : ConfigRefer::UnitTypeConfig().All([](const UnitTypeConfigCell& each) {
         return each.Id == UnitTypeInrantry || each.Id == UnitTypeRanged || each.Id == UnitTypeCavalry;
       })) {
    _unitTypes->Add<UnitTypeComponent>().SetData(type->Id, To<&Self::OnUnitTypeComponentClicked>(this));
    _troopDetails->Add<TroopDetailComponent>().SetData(type->Id,
                                                       TroopDetailComponent::TroopFrom::Troop_In_City);
    _shownTypes.push_back(type->Id);
  }
}

void ParadeGroundUIMediator::RefreshTroopFormationUI() {
  for (size_t index = 0; index < _formations->Count(); ++index) {
    _formations->At<TroopFormationCell>(index).RefrshUI();
  }
}

// Scrolls until the group of the tapped type stands Margin below the upper edge of the view. The
// distance is measured in the view's own coordinates. With the view's upper edge at 300 and the
// group's top at -200, the content moves up by 300 - 10 + 200 = 490, which brings the group's top
// to 290.
void ParadeGroundUIMediator::OnUnitTypeComponentClicked(const std::string& unitType) {
  constexpr float Margin = 10;
  const auto place = std::ranges::find(_shownTypes, unitType) - _shownTypes.begin();
  const auto& troops = _troopDetails->At<TroopDetailComponent>(static_cast<size_t>(place));
  const engine::RectTransform& view = *engine::RectOf(_scrollRect->Object());
  const float top = view.ToLocal(engine::RectOf(troops.Object())->WorldCorners()[1]).y;
  engine::RectTransform& content = *_scrollRect->content;
  // An earlier scroll and the momentum of a swipe would both go on moving the content against the
  // new tween, so they are ended first.
  _tweener.Stop();
  _scrollRect->StopMovement();
  // The last groups may have too little below them to reach the upper edge. Unrestricted movement
  // lets the content stand beyond its end; in elastic mode it would be pulled back. SpringBack
  // returns to elastic at the next touch.
  _scrollRect->movementType = engine::ScrollView::MovementType::Unrestricted;
  _tweener = engine::TweenAnchoredPosition(
      content, content.AnchoredPosition() + engine::Vector2(0, view.GetRect().Max().y - Margin - top), 0.5f);
}

// The lock is checked at the tap, not when the cell was built, so a slot unlocked while the window
// is open works at once. A locked slot leads to the window for getting more.
void ParadeGroundUIMediator::OnApplyTroopFormationClicked(const TroopForamtionCellData& slot) {
  if (ModuleRefer::TroopFormationModule().IsTroopFormationUnlocked(slot.index)) {
    Open<TroopFormationUIMediator>({.troopFomationIndex = slot.index});
  } else {
    Open<TroopFormationGetMoreUIMediator>();
  }
}

/// For a template's own button: chooses troops for one level of the expedition.
void ParadeGroundUIMediator::OnButtonFormation2Clicked() {
  const auto march = std::make_shared<CityPVEMarchParam>();
  march->i_level = 10900019;
  ModuleRefer::MarchModule().OpenMarchSelectUI(march);
}
