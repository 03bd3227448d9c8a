// CityHeroMine: the hero mine as it stands in the city. A bubble over it tells what the mines need next.
#include "data/db/city_ext.h"
#include "data/db/research.h"
#include "engine/scene/component_type.h"
#include "framework/core/sound_manager.h"
#include "game/base/circle_button_name_const.h"
#include "game/base/event_constant.h"
#include "game/base/feature_name_constant.h"
#include "game/base/goto_constant.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/shop_constant.h"
#include "game/features/city/city_feature_building.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/hero/mine/hero_mine_module.h"
#include "game/features/hero/parameters.h"
#include "game/features/player/player_module.h"
#include "game/features/shop/goods/parameters.h"
#include "game/shell/feature_open_module.h"
#include "game/ui/kit.h"
#include "game/ui/scene/touch_circle_window.h"

// Works out the next thing the hero mine needs and shows it as a bubble, whose click opens the
// mine window at the place concerned. Refresh runs on mine and hero changes and takes the state
// from FindState; Tick runs every frame and adds the one state that comes with time, a mine whose
// gathering has ended. Both store it in _bubbleStatus and call UpdateBubble, which compares it
// with the state last shown. FirstMine does the searching for these states and again for the
// click.
class CityHeroMine : public CityFeatureBuilding {
 public:
  using Self = CityHeroMine;
  static void Describe(engine::ComponentDescription<Self>&) {}

  void OnBegin() override;
  void OnEnable() override { Refresh(); }

  void OnClick(engine::SceneObject& go) override;
  void OnClickBubble(engine::SceneObject& go) override;

 private:
  // The order is that of the icon table in UpdateBubble.
  enum class HeroMineBubbleState { None, UnlockMineOne, UnlockMine, AssignAdmin, AssignSupervisor, MineZero };

  bool IsOpen() const override {
    return ModuleRefer::FeatureOpenModule().IsFeatureOpen(FeatureNameConstant::BEAST_MINE);
  }
  static std::shared_ptr<const HeroMineDBData> Mines();
  /// The place of the first mine that is like that; -1 without one.
  static int32_t FirstMine(bool (*isWanted)(const HeroMineData&));
  static bool LacksManager(const HeroMineData& mine) { return mine.manager_hero_id == 0; }
  static bool LacksSupervisor(const HeroMineData& mine);
  static bool IsExhausted(const HeroMineData& mine);

  void Tick();
  void Refresh();
  static HeroMineBubbleState FindState();
  void UpdateBubble();

  HeroMineBubbleState _bubbleStatus = HeroMineBubbleState::None;
  HeroMineBubbleState _lastBubbleStatus = HeroMineBubbleState::None;  // the one that is shown
};

REGISTER_COMPONENT(CityHeroMine);

void CityHeroMine::OnBegin() {
  Load(PrefabPathConstant::CITYBUILDING_BEAST_MINE);
  _listeners.Event(EventConstant::HERO_MINE_CHANGED, &Self::Refresh);
  _listeners.On(DBRefer::HeroDatabase().OnAdd, &Self::Refresh);
  _listeners.On(DBRefer::HeroDatabase().OnModify, &Self::Refresh);
  _listeners.EveryFrame(&Self::Tick);
  Refresh();
}

std::shared_ptr<const HeroMineDBData> CityHeroMine::Mines() {
  const auto& city = ModuleRefer::PlayerModule().CityExt();
  return city ? city->HeroMineDBData() : nullptr;
}

int32_t CityHeroMine::FirstMine(bool (*isWanted)(const HeroMineData&)) {
  const auto mines = Mines();
  // Counts positions, not keys: if the list runs through the keys 3, 7 and 9 and the second mine
  // is the first to match, the result is 1. SetCurrentMine gets this number.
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
  constexpr int32_t UnlockedFloor = 2;
  return std::ranges::any_of(mine.floor_list, [](const auto& floor) {
    // A floor that is not unlocked does not count, even without a supervisor.
    return floor.second.status == UnlockedFloor && floor.second.supervisor_hero_id == 0;
  });
}

bool CityHeroMine::IsExhausted(const HeroMineData& mine) {
  // The moment of the end counts: a finish time of 500 is exhausted at time 500.
  return mine.gather_finish_time <= ServerTime::Now();
}

auto CityHeroMine::FindState() -> HeroMineBubbleState {
  using State = HeroMineBubbleState;
  const HeroMineModule& mines = ModuleRefer::HeroMineModule();
  const int64_t count = mines.GetCurrentMineCout();
  // Room for another mine comes before any staffing. With a maximum of 3, a count of 0 gives
  // UnlockMineOne and 1 or 2 give UnlockMine; at 3 the search goes on.
  if (count < mines.GetMineMaxCount()) {
    return count == 0 ? State::UnlockMineOne : State::UnlockMine;
  }
  if (!Mines()) {
    return State::None;
  }
  std::vector<int64_t> managers, supervisors;
  // Two things are needed, a hero who can take the post and a mine where it is empty; otherwise
  // the next state is tried.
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
    // FindState does not return MineZero, so this also ends that state; Tick sets it again if a
    // mine is still exhausted and nothing else is needed.
    _bubbleStatus = FindState();
    UpdateBubble();
  }
}

void CityHeroMine::Tick() {
  // Ranks below the others, as it needs the state None. Once set it stays until the next Refresh.
  if (IsOpen() && _bubbleStatus == HeroMineBubbleState::None && FirstMine(&IsExhausted) >= 0) {
    _bubbleStatus = HeroMineBubbleState::MineZero;
  }
  UpdateBubble();
  UpdateLock();
}

void CityHeroMine::UpdateBubble() {
  static constexpr std::array<const char*, 6> Icons{nullptr,
                                                    "sp_icon_resource_beast_mine",
                                                    "sp_icon_resource_beast_mine",
                                                    "sp_icon_hero_mine_1",
                                                    "sp_icon_hero_mine_1",
                                                    "sp_icon_hero_mine_empty"};
  // exchange stores the new state and returns the old one, so ShowBubble is called on a change and
  // not every frame. From None to AssignAdmin the old value differs and icon 3 is shown.
  if (std::exchange(_lastBubbleStatus, _bubbleStatus) != _bubbleStatus) {
    ShowBubble(Icons.at(static_cast<size_t>(_bubbleStatus)));
  }
}

void CityHeroMine::OnClickBubble(engine::SceneObject&) {
  using State = HeroMineBubbleState;
  HeroMineModule& mines = ModuleRefer::HeroMineModule();
  // A copy, so that the place and the later test for UnlockMine rest on the same state even if the
  // calls between them lead to a Refresh.
  const State state = _bubbleStatus;
  // For UnlockMine the place is one less than the count: a count of 2 gives place 1. The
  // assignment states search anew, so a post filled meanwhile gives another mine or -1.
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
  menu->Add(CircleButtonNameConst::CITY_BUILIDING_BEAST_MINE_STORE, [](const std::any&) {
    Open<CommonStoreMediator>({.shopGroup = ShopGroupName::BEAST_MINE_SHOP});
  });
  menu->Add(CircleButtonNameConst::CITY_BUILIDING_BEAST_MINE,
            [](const std::any&) { Open<HeroMineMainUIMediator>(); });
  TouchCircleUtils::OpenCityTouchCircle(menu);
}
