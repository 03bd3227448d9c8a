// CityHeroMine: the hero mine as it stands in the city. A bubble over it tells what the mines need next.
#include "data/config/city_buff.h"
#include "data/db/city_ext.h"
#include "data/db/research.h"
#include "engine/scene/component_type.h"
#include "framework/assets/game_object_create_helper.h"
#include "framework/core/sound_manager.h"
#include "game/base/circle_button_name_const.h"
#include "game/base/event_constant.h"
#include "game/base/feature_name_constant.h"
#include "game/base/goto_constant.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/shop_constant.h"
#include "game/features/city/interactive_trigger.h"
#include "game/features/city/overlays/city_bubble_view.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/hero/mine/hero_mine_module.h"
#include "game/features/hero/parameters.h"
#include "game/features/player/player_module.h"
#include "game/features/shop/goods/parameters.h"
#include "game/shell/feature_open_module.h"
#include "game/ui/kit.h"
#include "game/ui/scene/touch_circle_window.h"

class CityHeroMine : public BrimBehaviour, public IInteractiveableReceiver, public ICityBubbleView {
 public:
  using Self = CityHeroMine;
  static void Describe(engine::ComponentDescription<Self>&) {}

  void OnBegin() override;
  void OnEnable() override { Refresh(); }
  void OnDestroy() override;
  void Release() override {}

  void OnClick(engine::SceneObject& go) override;
  void OnClickBubble(engine::SceneObject& go) override;
  void OnDrag(engine::SceneObject&, engine::Vector3) override {}
  void OnHover(engine::SceneObject&) override {}
  void OnMouseDown(engine::SceneObject&) override {}
  void RegisterObject(engine::SceneObject&) override {}

 private:
  enum class HeroMineBubbleState { None, UnlockMineOne, UnlockMine, AssignAdmin, AssignSupervisor, MineZero };

  static bool IsOpen() {
    return ModuleRefer::FeatureOpenModule().IsFeatureOpen(FeatureNameConstant::BEAST_MINE);
  }
  static std::shared_ptr<const HeroMineDBData> Mines();
  /// The place of the first mine that is like that; -1 without one.
  static int32_t FirstMine(bool (*isWanted)(const HeroMineData&));
  static bool LacksManager(const HeroMineData& mine) { return mine.manager_hero_id == 0; }
  static bool LacksSupervisor(const HeroMineData& mine);
  static bool IsExhausted(const HeroMineData& mine);

  void OnModelLoaded(engine::SceneObject* model);
  void Tick();
  void Refresh();
  static HeroMineBubbleState FindState();
  void UpdateBubble();

  Ref<engine::SceneObject> _lockGameobject;  // only if the feature was closed when the city was entered
  std::shared_ptr<CityBubbleView> _bubbleView;
  HeroMineBubbleState _bubbleStatus = HeroMineBubbleState::None;
  HeroMineBubbleState _lastBubbleStatus = HeroMineBubbleState::None;  // the one that is shown
  GameObjectCreateHelper _helper;
  Listeners _listeners{this};
};

REGISTER_COMPONENT(CityHeroMine);

void CityHeroMine::OnBegin() {
  _helper.CreateGameObject(PrefabPathConstant::CITYBUILDING_BEAST_MINE, &Place(),
                           To<&Self::OnModelLoaded>(this));
  if (!IsOpen()) {
    _helper.CreateGameObject(
        "vfx_scene_build_unlock_1", &Place(),
        Delegate<void(engine::SceneObject*)>::While(this, [this](engine::SceneObject* lock) {
          _lockGameobject = lock;
          if (lock) {
            lock->Place().SetLocalPosition(engine::Vector3(0));
          }
        }));
  }
  _listeners.Event(EventConstant::HERO_MINE_CHANGED, &Self::Refresh);
  _listeners.On(DBRefer::HeroDatabase().OnAdd, &Self::Refresh);
  _listeners.On(DBRefer::HeroDatabase().OnModify, &Self::Refresh);
  _listeners.EveryFrame(&Self::Tick);
  Refresh();
}

void CityHeroMine::OnDestroy() {
  _helper.CancelAllCreate();
  _listeners.End();
  if (const auto bubble = std::exchange(_bubbleView, nullptr)) {
    bubble->Release();
  }
}

void CityHeroMine::OnModelLoaded(engine::SceneObject* model) {
  if (auto* trigger = model ? model->GetInChildren<InteractiveTrigger>(true) : nullptr) {
    trigger->SetReceiver(*this);
  }
}

std::shared_ptr<const HeroMineDBData> CityHeroMine::Mines() {
  const auto& city = ModuleRefer::PlayerModule().CityExt();
  return city ? city->HeroMineDBData() : nullptr;
}

int32_t CityHeroMine::FirstMine(bool (*isWanted)(const HeroMineData&)) {
  const auto mines = Mines();
  int32_t place = 0;
  for (const auto& [index, mine] : mines ? mines->mine_list : OrderedMap<int32_t, HeroMineData>()) {
    if (isWanted(mine)) {
      return place;
    }
    ++place;
  }
  return -1;
}

bool CityHeroMine::LacksSupervisor(const HeroMineData& mine) {
  constexpr int32_t kUnlocked = 2;
  return std::ranges::any_of(mine.floor_list, [](const auto& floor) {
    return floor.second.status == kUnlocked && floor.second.supervisor_hero_id == 0;
  });
}

bool CityHeroMine::IsExhausted(const HeroMineData& mine) {
  return mine.gather_finish_time <= ServerTime::Instance().ServerTimestampInSeconds();
}

auto CityHeroMine::FindState() -> HeroMineBubbleState {
  using State = HeroMineBubbleState;
  const HeroMineModule& mines = ModuleRefer::HeroMineModule();
  const int64_t count = mines.GetCurrentMineCout();
  if (count < mines.GetMineMaxCount()) {
    return count == 0 ? State::UnlockMineOne : State::UnlockMine;
  }
  if (!Mines()) {
    return State::None;
  }
  std::vector<int64_t> managers, supervisors;
  if (mines.HaveAdminCanUse(&managers) && !managers.empty() && FirstMine(&LacksManager) >= 0) {
    return State::AssignAdmin;
  }
  if (mines.HaveSupervisorCanUse(&supervisors) && FirstMine(&LacksSupervisor) >= 0) {
    return State::AssignSupervisor;
  }
  return State::None;
}

void CityHeroMine::Refresh() {
  if (IsOpen()) {
    _bubbleStatus = FindState();
    UpdateBubble();
  }
}

void CityHeroMine::Tick() {
  if (IsOpen() && _bubbleStatus == HeroMineBubbleState::None && FirstMine(&IsExhausted) >= 0) {
    _bubbleStatus = HeroMineBubbleState::MineZero;
  }
  UpdateBubble();
  if (_lockGameobject && IsOpen()) {
    _lockGameobject->SetActive(false);
  }
}

void CityHeroMine::UpdateBubble() {
  static constexpr std::array Icons{"",
                                    "sp_icon_resource_beast_mine",
                                    "sp_icon_resource_beast_mine",
                                    "sp_icon_hero_mine_1",
                                    "sp_icon_hero_mine_1",
                                    "sp_icon_hero_mine_empty"};
  if (std::exchange(_lastBubbleStatus, _bubbleStatus) == _bubbleStatus) {
    return;
  }
  if (const auto old = std::exchange(_bubbleView, nullptr)) {
    old->Release();
  }
  if (_bubbleStatus != HeroMineBubbleState::None) {
    _bubbleView = std::make_shared<CityBubbleView>();
    _bubbleView->Create({.attach = Place().Find("bubble"),
                         .icon = Icons.at(static_cast<size_t>(_bubbleStatus)),
                         .Delegate = this});
  }
}

void CityHeroMine::OnClickBubble(engine::SceneObject&) {
  using State = HeroMineBubbleState;
  HeroMineModule& mines = ModuleRefer::HeroMineModule();
  const State state = _bubbleStatus;
  const int32_t place = state == State::UnlockMineOne ? 0
                        : state == State::UnlockMine  ? static_cast<int32_t>(mines.GetCurrentMineCout()) - 1
                        : state == State::AssignAdmin ? FirstMine(&LacksManager)
                        : state == State::AssignSupervisor ? FirstMine(&LacksSupervisor)
                        : state == State::MineZero         ? FirstMine(&IsExhausted)
                                                           : -1;
  if (place < 0) {
    return;
  }
  mines.SetCurrentMine(place);
  Open<HeroMineMainUIMediator>();
  if (state == State::UnlockMine) {
    ModuleRefer::GuideModule().ExecuteByType(GotoConstant::TYPE_UNLOCK_MINE);
  }
}

void CityHeroMine::OnClick(engine::SceneObject&) {
  if (!IsOpen()) {
    return Toast(ModuleRefer::FeatureOpenModule().GetCommonTips(FeatureNameConstant::BEAST_MINE));
  }
  SoundManager::Instance().Create(PrefabPathConstant::SFX_CITY_CLICK_HERO_MINE, nullptr);
  const auto menu = std::make_shared<CityTouchCircleParameter>();
  menu->mountPoint = Place().Position();
  menu->title = Utils::I18N("building_uppercase_hero_mine");
  const auto add = [&](const char* button, SceneUIButtonComponentData::ClickCallback action) {
    menu->buttonDataList.push_back(std::make_shared<SceneUIButtonComponentData>(
        ConfigRefer::CircleMenuButtonConfig().Find(button), std::move(action)));
  };
  add(CircleButtonNameConst::CITY_BUILIDING_BEAST_MINE_STORE,
      [](const std::any&) { Open<CommonStoreMediator>({.shopGroup = ShopGroupName::BEAST_MINE_SHOP}); });
  add(CircleButtonNameConst::CITY_BUILIDING_BEAST_MINE,
      [](const std::any&) { Open<HeroMineMainUIMediator>(); });
  TouchCircleUtils::OpenCityTouchCircle(menu);
}
