// CityHeroBuilding: the hero altar as it stands in the city. A bubble over it leads to what waits there: a
// free summon, an empty seat of the council, or chips that make a hero.
#include "engine/scene/component_type.h"
#include "framework/core/sound_manager.h"
#include "game/base/circle_button_name_const.h"
#include "game/base/event_constant.h"
#include "game/base/feature_name_constant.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/city/city_feature_building.h"
#include "game/features/city/city_resident.h"
#include "game/features/hero/hero_module.h"
#include "game/features/hero/parameters.h"
#include "game/shell/feature_open_module.h"
#include "game/ui/kit.h"
#include "game/ui/scene/touch_circle_window.h"

// Shows one bubble over the hero altar for the first thing that waits there, and opens the
// matching window or a menu. FindBubbleType picks the kind afresh from HeroModule, CheckBubble
// stores it in _bubbleType and shows its icon, and OnClickBubble goes by the stored kind. Game
// events, enabling and a look every second lead to CheckBubble. While the building is locked the
// kind found is None, and a click on the building brings a notice instead of the menu.
class CityHeroBuilding : public CityFeatureBuilding, public ICityResident {
 public:
  using Self = CityHeroBuilding;
  static void Describe(engine::ComponentDescription<Self>&) {}

  void OnBegin() override;
  void OnEnable() override { CheckBubble(); }
  void Release() override { CityFeatureBuilding::Release(); }
  // It comes and goes with the city.
  void Show() override {}
  void Hide() override {}

  void OnClick(engine::SceneObject& go) override;
  void OnClickBubble(engine::SceneObject& go) override;

 private:
  // The numbers are places in the icon table of CheckBubble; both have to change together.
  enum class BubbleType { None = 0, Assign = 1, Compose = 2, Summon = 3 };

  bool IsOpen() const override { return ModuleRefer::HeroModule().IsHeroBuildingUnlock(); }
  void OnStrongholdChanged();
  BubbleType FindBubbleType() const;
  void CheckBubble();
  void OpenMenu(engine::SceneObject& go);

  BubbleType _bubbleType = BubbleType::None;
};

REGISTER_COMPONENT(CityHeroBuilding);

void CityHeroBuilding::OnBegin() {
  Load(PrefabPathConstant::CITYBUILDING_HERO_ALTAR);
  _listeners.Event(EventConstant::CITY_STRONG_HOLD_CHANGED, &Self::OnStrongholdChanged);
  _listeners.EverySecond([this] {
    // Time alone can make a summon free, so the kind is looked up again without waiting for an
    // event. The comparison spares a new ShowBubble every second while nothing has changed.
    if (FindBubbleType() != _bubbleType) {  // a summon is free again
      CheckBubble();
    }
  });
  _listeners.Event<HeroicSummonEvent_Summon>(&Self::CheckBubble);
  _listeners.Event<HeroicEvent_HeroDatabaseChanged>(&Self::CheckBubble);
  _listeners.Event<HeroicEvent_TitleChanged>(&Self::CheckBubble);
  _listeners.Event<HeroicEvent_Compose>(&Self::CheckBubble);
}

void CityHeroBuilding::OnStrongholdChanged() {
  UpdateLock();
  if (IsOpen()) {
    CheckBubble();
  }
}

auto CityHeroBuilding::FindBubbleType() const -> BubbleType {
  HeroModule& heroes = ModuleRefer::HeroModule();
  if (!IsOpen()) return BubbleType::None;
  // The order is the rank: with a free summon and an empty seat at once, Summon is shown, and
  // Assign can follow when no free summon is left.
  if (heroes.HasFreeSummon()) return BubbleType::Summon;
  if (heroes.HasAssignableEmptyParliamentSlot()) return BubbleType::Assign;
  return heroes.HasComposeChip() ? BubbleType::Compose : BubbleType::None;
}

void CityHeroBuilding::CheckBubble() {
  static constexpr std::array<const char*, 4> Icons{nullptr, "sp_icon_scene_council", "sp_icon_scene_heroes",
                                                    "sp_icon_scene_hero_summon"};
  _bubbleType = FindBubbleType();
  // None has a null icon. A kind beyond the table would make at() throw.
  ShowBubble(Icons.at(static_cast<size_t>(_bubbleType)));
}

void CityHeroBuilding::OnClickBubble(engine::SceneObject&) {
  // Goes by the kind last shown, not by a new search, so the window fits the icon the player
  // clicked.
  switch (_bubbleType) {
    case BubbleType::Assign:
      Open<HeroicParliamentMainUIMediator>();
      break;
    case BubbleType::Compose:
      Open<HeroMainUIMediator>({.defaultSelectType = HeroDefaultSelectType::ComposeChip});
      break;
    case BubbleType::Summon:
      Open<HeroicSummonMainUIMediator>();
      break;
    case BubbleType::None:
      break;
  }
}

void CityHeroBuilding::OnClick(engine::SceneObject& go) {
  if (IsOpen()) {
    SoundManager::Instance().Create(PrefabPathConstant::SFX_CITY_CLICK_HERO_COUNCIL, nullptr);
    OpenMenu(go);
  } else {
    ModuleRefer::FeatureOpenModule().Toast(FeatureNameConstant::HERO);
  }
  // Raised for a locked building as well as for an open one.
  RaiseEvent(EventConstant::HERO_BUILDING_CLICK);
}

void CityHeroBuilding::OpenMenu(engine::SceneObject& go) {
  const auto menu = std::make_shared<CityTouchCircleParameter>();
  // The menu is placed at the clicked object, and its entries capture nothing, so they do not
  // depend on this building staying alive.
  menu->mountPoint = go.Place().Position();
  menu->title = Utils::I18N("id_uppercase_hero_building");
  menu->Add(CircleButtonNameConst::CITY_BUILDING_HEROES, [](const std::any&) { Open<HeroMainUIMediator>(); });
  menu->Add(CircleButtonNameConst::CITY_BUILDING_HERO_COUNCIL,
            [](const std::any&) { Open<HeroicParliamentMainUIMediator>(); });
  menu->Add(CircleButtonNameConst::CITY_BUILDING_HERO_SUMMON,
            [](const std::any&) { Open<HeroicSummonMainUIMediator>(); });
  TouchCircleUtils::OpenCityTouchCircle(menu);
}
