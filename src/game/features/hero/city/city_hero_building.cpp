// CityHeroBuilding: the hero altar as it stands in the city. A bubble over it leads to what waits there: a free summon,
// an empty seat of the council, or chips that make a hero.
#include "data/config/city_buff.h"
#include "engine/scene/component_type.h"
#include "framework/assets/game_object_create_helper.h"
#include "framework/core/sound_manager.h"
#include "game/base/circle_button_name_const.h"
#include "game/base/event_constant.h"
#include "game/base/feature_name_constant.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/city/city_resident.h"
#include "game/features/city/interactive_trigger.h"
#include "game/features/city/overlays/city_bubble_view.h"
#include "game/features/hero/hero_module.h"
#include "game/features/hero/parameters.h"
#include "game/shell/feature_open_module.h"
#include "game/ui/kit.h"
#include "game/ui/scene/touch_circle_window.h"

class CityHeroBuilding : public BrimBehaviour,
                         public ICityResident,
                         public IInteractiveableReceiver,
                         public ICityBubbleView {
 public:
  using Self = CityHeroBuilding;
  static void Describe(engine::ComponentDescription<Self>&) {}

  void OnBegin() override;
  void OnEnable() override { CheckBubble(); }
  void OnDestroy() override { Release(); }
  void Release() override;
  // It comes and goes with the city.
  void Show() override {}
  void Hide() override {}

  void OnClick(engine::SceneObject& go) override;
  void OnClickBubble(engine::SceneObject& go) override;
  void OnDrag(engine::SceneObject&, engine::Vector3) override {}
  void OnHover(engine::SceneObject&) override {}
  void OnMouseDown(engine::SceneObject&) override {}
  void RegisterObject(engine::SceneObject&) override {}

 private:
  enum class BubbleType { None = 0, Assign = 1, Compose = 2, Summon = 3 };

  static bool IsOpen() { return ModuleRefer::HeroModule().IsHeroBuildingUnlock(); }
  void OnModelLoaded(engine::SceneObject* model);
  void OnLockLoaded(engine::SceneObject* lock);
  void OnStrongholdChanged();
  static BubbleType FindBubbleType();
  void CheckBubble();
  void OpenMenu(engine::SceneObject& go);

  Ref<engine::SceneObject> _lockGo;  // only if the feature was closed when the city was entered
  std::shared_ptr<CityBubbleView> _bubbleView;
  BubbleType _bubbleType = BubbleType::None;
  GameObjectCreateHelper _helper;
  Listeners _listeners{this};
};

REGISTER_COMPONENT(CityHeroBuilding);

void CityHeroBuilding::OnBegin() {
  _helper.CreateGameObject(PrefabPathConstant::CITYBUILDING_HERO_ALTAR, &Place(),
                           To<&Self::OnModelLoaded>(this));
  if (!IsOpen()) {
    _helper.CreateGameObject("vfx_scene_build_unlock_1", &Place(), To<&Self::OnLockLoaded>(this));
    _listeners.Event(EventConstant::CITY_STRONG_HOLD_CHANGED, &Self::OnStrongholdChanged);
  }
  _listeners.Event<HeroicSummonEvent_Summon>(&Self::CheckBubble);
  _listeners.Event<HeroicEvent_HeroDatabaseChanged>(&Self::CheckBubble);
  _listeners.Event<HeroicEvent_TitleChanged>(&Self::CheckBubble);
  _listeners.Event<HeroicEvent_Compose>(&Self::CheckBubble);
}

void CityHeroBuilding::Release() {
  _helper.CancelAllCreate();
  _listeners.End();
  if (const auto bubble = std::exchange(_bubbleView, nullptr)) {
    bubble->Release();
  }
}

void CityHeroBuilding::OnModelLoaded(engine::SceneObject* model) {
  if (auto* trigger = model ? model->GetInChildren<InteractiveTrigger>(true) : nullptr) {
    trigger->SetReceiver(*this);
  }
}

void CityHeroBuilding::OnLockLoaded(engine::SceneObject* lock) {
  if (lock) {
    _lockGo = lock;
    lock->Place().SetLocalPosition(engine::Vector3(0));
    SetVisible(_lockGo, !IsOpen());
  }
}

void CityHeroBuilding::OnStrongholdChanged() {
  if (_lockGo) {
    SetVisible(_lockGo, !IsOpen());
  }
  if (IsOpen()) {
    CheckBubble();
  }
}

auto CityHeroBuilding::FindBubbleType() -> BubbleType {
  HeroModule& heroes = ModuleRefer::HeroModule();
  if (!IsOpen()) return BubbleType::None;
  if (heroes.HasFreeSummon()) return BubbleType::Summon;
  if (heroes.HasAssignableEmptyParliamentSlot()) return BubbleType::Assign;
  return heroes.HasComposeChip() ? BubbleType::Compose : BubbleType::None;
}

void CityHeroBuilding::CheckBubble() {
  static constexpr std::array Icons{"", "sp_icon_scene_council", "sp_icon_scene_heroes",
                                    "sp_icon_scene_hero_summon"};
  _bubbleType = FindBubbleType();
  if (_bubbleType == BubbleType::None) {
    if (_bubbleView) {
      _bubbleView->Hide();
    }
    return;
  }
  const char* icon = Icons.at(static_cast<size_t>(_bubbleType));
  if (_bubbleView) {
    _bubbleView->SetIcon(icon);
    _bubbleView->Show();
  } else {
    _bubbleView = std::make_shared<CityBubbleView>();
    _bubbleView->Create({.attach = Place().Find("bubble"), .icon = icon, .Delegate = this});
  }
}

void CityHeroBuilding::OnClickBubble(engine::SceneObject&) {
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
  EventManager::Instance().TriggerEvent(GenericEvent(EventConstant::HERO_BUILDING_CLICK));
}

void CityHeroBuilding::OpenMenu(engine::SceneObject& go) {
  const auto menu = std::make_shared<CityTouchCircleParameter>();
  menu->mountPoint = go.Place().Position();
  menu->title = Utils::I18N("id_uppercase_hero_building");
  const auto add = [&](const char* button, SceneUIButtonComponentData::ClickCallback action) {
    menu->buttonDataList.push_back(std::make_shared<SceneUIButtonComponentData>(
        ConfigRefer::CircleMenuButtonConfig().Find(button), std::move(action)));
  };
  add(CircleButtonNameConst::CITY_BUILDING_HEROES, [](const std::any&) { Open<HeroMainUIMediator>(); });
  add(CircleButtonNameConst::CITY_BUILDING_HERO_COUNCIL,
      [](const std::any&) { Open<HeroicParliamentMainUIMediator>(); });
  add(CircleButtonNameConst::CITY_BUILDING_HERO_SUMMON,
      [](const std::any&) { Open<HeroicSummonMainUIMediator>(); });
  TouchCircleUtils::OpenCityTouchCircle(menu);
}
