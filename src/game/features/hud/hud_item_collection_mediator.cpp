// The flight of what was gained.
#include "game/features/hud/hud_item_collection_mediator.h"

#include <algorithm>

#include "data/config/items.h"
#include "data/config/records.h"
#include "data/config/resources.h"
#include "engine/animation/tween.h"
#include "engine/time.h"
#include "engine/ui/widgets.h"
#include "framework/ui/notice.h"
#include "framework/ui/ui_events.h"
#include "framework/ui/ui_manager.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/resource_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/battle/effects/effect_loader.h"
#include "game/ui/base_icon.h"
#include "game/ui/kit.h"
#include "game/ui/ui_component_helper.h"

// Lays the gains out as icons in a grid, holds them there for a moment, flies each to its target
// and closes itself. The parameter's Add methods merge the gains by id beforehand. OnOpen places
// the targets and starts StartCollect, which runs the whole sequence. _isInTheWay is the signal to
// hurry: a newer window or OnWindowOpens sets it, and it ends the wait early and shortens the
// flight. AddIcon fills _flights, on which MakeRoomForFinger, Fly and OnClose then work.
class HudItemCollectionMediator : public Window<HudItemCollectionParameter>, public INotice {
 public:
  using Self = HudItemCollectionMediator;

  static void Describe(WindowDescription<Self>& window);

 private:
  static constexpr float itemWaitTime = 1.5f;
  static constexpr float itemFlyTime = 0.8f;

  /// An icon and the point where it lands.
  struct Flight {
    Ref<engine::SceneObject> cell;
    Ref<engine::Transform> target;
    engine::Tween tween;
  };

  void OnOpen(const HudItemCollectionParameter& given) override;
  void OnClose() override;
  void PlaceTargets();
  engine::Routine StartCollect();
  void AddItems();
  void AddResources();
  void AddDungeonTreasures();
  void AddIcon(const DataObject& icon, const Ref<engine::Transform>& target);
  /// Whoever goes on to a window has seen what he gained. One that comes at once wasn't opened by him.
  void OnWindowOpens(const UIMediatorPreOpenEvent& event);
  void MakeRoomForFinger();
  void Fly(float seconds);

  Ref<engine::SceneObject> _itemGrid;
  Ref<engine::SceneObject> _template;
  Ref<engine::Transform> _target;
  Ref<engine::Transform> _targetRes;
  Ref<engine::Transform> _targetDungeon;
  engine::RoutineId _controller{};
  float _openTime = 0;
  bool _isInTheWay = false;
  std::vector<Flight> _flights;

  static inline Ref<Self> _latest;  // those before make room for it
};

REGISTER_WINDOW(HudItemCollectionMediator);

void HudItemCollectionParameter::AddItem(int32_t id, int64_t value) {
  const ItemlistConfigCell* item = ConfigRefer::ItemlistConfig().Find(id);
  if (item != nullptr && !item->GetItemLock()) {
    // Amounts of one id add up: 5 and then 3 of an item make a single icon with 8.
    allItems[id] += value;
  }
}

void HudItemCollectionParameter::AddResource(const std::string& id, int64_t value) {
  // The name is turned into the numeric id, so both overloads fill the same map. An unknown name
  // adds nothing.
  if (const ResourceMainConfigCell* resource = ConfigRefer::ResourceMainConfig().Find(id)) {
    AddResource(resource->InternalId, value);
  }
}

void HudItemCollectionParameter::AddReward(int32_t id, int64_t value) {
  // Whatever isn't a resource goes to AddItem, whose lookup drops the ids that aren't items
  // either.
  if (ConfigRefer::IsResource(id)) {
    AddResource(id, value);
  } else {
    AddItem(id, value);
  }
}

void HudItemCollectionParameter::AddRewards(const OrderedMap<int32_t, int64_t>& rewards) {
  for (const auto& [id, value] : rewards) {
    AddReward(id, value);
  }
}

void HudItemCollectionParameter::AddRewards(const std::vector<Reward>& rewards) {
  for (const Reward& reward : rewards) {
    AddReward(reward.i_id, reward.num);
  }
}

void HudItemCollectionParameter::AddDungeonTreasures(const OrderedMap<int32_t, int32_t>& treasures) {
  for (const auto& [id, count] : treasures) {
    allDungeonTreasures[id] += count;
  }
}

void HudItemCollectionMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::TopMostHud).Priority(500).Plain();
  window.Bind(FIELD(_itemGrid), "p_itemBox");
  window.Bind(FIELD(_template), "p_template");
  window.Bind(FIELD(_target), "p_target_item");
  window.Bind(FIELD(_targetRes), "p_target_resource");
  window.Bind(FIELD(_targetDungeon), "p_target_dungeon");
  window.Sample([] {
    HudItemCollectionParameter gains;
    gains.AddResource(ResourceConstant::GOLD, 7200);
    gains.AddResource(ResourceConstant::MATERIAL, 8400);
    return gains;
  });
}

void HudItemCollectionMediator::OnOpen(const HudItemCollectionParameter&) {
  PlaceTargets();
  _openTime = engine::Time::Now();
  _isInTheWay = false;
  if (_latest) {
    // The earlier window isn't closed here. The flag only ends its wait; it still flies its icons
    // and closes by its own routine.
    _latest->_isInTheWay = true;
  }
  // Has to follow the step above, or this window would tell itself to hurry.
  _latest = this;
  Listen().Event<UIMediatorPreOpenEvent>(&Self::OnWindowOpens);
  _controller = StartRoutine(StartCollect());
}

void HudItemCollectionMediator::OnClose() {
  // Stopped before the icons are cleared away, so that the routine can't go on to fly them.
  StopRoutine(_controller);
  // The exchange empties _flights first, and the loop then works on the old entries alone.
  for (Flight& flight : std::exchange(_flights, {})) {
    flight.tween.Stop();
    if (flight.cell) {
      flight.cell->SetActive(false);
    }
  }
}

void HudItemCollectionMediator::OnWindowOpens(const UIMediatorPreOpenEvent& event) {
  constexpr float QuickestTap = 0.3f;
  const bool isCovering = event.UI_Type == UIMediatorType::Dialog || event.UI_Type == UIMediatorType::Popup;
  // Once set, the flag stays set. A dialog that opens 0.2 s after this window is ignored, one at
  // 0.5 s ends the wait.
  _isInTheWay = _isInTheWay || (isCovering && engine::Time::Now() - _openTime >= QuickestTap);
}

void HudItemCollectionMediator::PlaceTargets() {
  const auto moveTo = [](const Ref<engine::Transform>& point, const std::string& window,
                         const std::string& name) {
    // If the window or the object in it isn't found, the target stays where it is.
    if (const Ref<engine::SceneObject> found = UIManager::Instance().FindGameObject(window, name)) {
      point->SetPosition(found->Place().Position());
    }
  };
  // Without a window name, items fly to the inventory button and resources to the gold button.
  // With one, both go to the same named object. The dungeon target isn't moved in either case.
  const bool isUsual = Given().uiName.empty();
  moveTo(_target, isUsual ? UINameConstant::HudLowerRightMediator : Given().uiName,
         isUsual ? "p_btn_inventory" : Given().UiTarget);
  moveTo(_targetRes, isUsual ? UINameConstant::HudResourceBarMediator : Given().uiName,
         isUsual ? "p_btn_gold" : Given().UiTarget);
}

/// The guide's finger may point at a button that lies below the icons.
void HudItemCollectionMediator::MakeRoomForFinger() {
  constexpr float Reach = 110, Step = 190;
  for (const char* name : {UINameConstant::GuideUIMediator, UINameConstant::GuideSceneUIMediator,
                           UINameConstant::GuideHudUIMediator}) {
    const UIMediator* finger = UIManager::Instance().FindUIMediator(name);
    if (finger == nullptr) {
      continue;
    }
    // Brought into the grid's own space, because the icons' local positions, with which it is
    // compared below, are measured there.
    const engine::Vector3 aim = _itemGrid->Place().ToLocal(finger->Place().Position());
    const bool isCovered = std::ranges::any_of(_flights, [&aim](const Flight& flight) {
      return glm::distance(flight.cell->Place().LocalPosition(), aim) < Reach;
    });
    if (isCovered) {
      engine::RectTransform& grid = *engine::RectOf(*_itemGrid);
      // The grid moves against the side on which the finger is: with aim.y at 40 it shifts by
      // -190, with -40 by 190. The wait calls this again and again, so a grid that still covers
      // the finger is moved once more.
      grid.SetAnchoredPosition(grid.AnchoredPosition() + engine::Vector2(0, aim.y > 0 ? -Step : Step));
    }
  }
}

engine::Routine HudItemCollectionMediator::StartCollect() {
  AddItems();
  AddResources();
  AddDungeonTreasures();
  // The condition also does work: it makes room at each check, so a finger that appears during the
  // wait is noticed too. The end is fixed when the wait begins, after the icons were added.
  co_await engine::Until([this, end = engine::Time::Now() + itemWaitTime] {
    MakeRoomForFinger();
    return _isInTheWay || engine::Time::Now() >= end;
  });
  // Read once, so that the flight and the wait for it last equally long: 0.8 s, or 0.4 s in a
  // hurry. A flag set later no longer changes the flight.
  const float flyTime = _isInTheWay ? itemFlyTime / 2 : itemFlyTime;
  Fly(flyTime);
  // Closing earlier would stop the tweens halfway, as OnClose does with those it finds.
  co_await engine::Seconds(flyTime);
  UIManager::Instance().Close(RuntimeId, nullptr, true);
}

void HudItemCollectionMediator::AddItems() {
  for (const auto& [id, count] : Given().allItems) {
    // Zero gets no icon. A negative count gets one, but without its number.
    if (count != 0) {
      auto icon = std::make_shared<BaseIcon::ItemIconData>();
      icon->ItemId = id;
      icon->ItemCount = count;
      icon->IsShowCount = count > 0;
      icon->UiTipsType = BaseIcon::BaseIconData::UITipsType::None;
      AddIcon(icon, _target);
    }
  }
}

void HudItemCollectionMediator::AddResources() {
  for (const auto& [id, count] : Given().allResources) {
    const ResourceMainConfigCell* resource = ConfigRefer::ResourceMainConfig().Find(id);
    // Ids without a row, the "lord_exp" type and zero amounts get no icon.
    if (resource == nullptr || resource->Type == "lord_exp" || count == 0) {
      continue;
    }
    auto icon = std::make_shared<BaseIcon::ResourceIconData>();
    icon->ItemId = id;
    icon->ItemCount = count;
    icon->IsShowCount = count > 0;
    icon->UiTipsType = BaseIcon::BaseIconData::UITipsType::None;
    // These three types fly to the resource bar's target; other resources share the target of the
    // items.
    const bool isInBar =
        resource->Type == "basic_resource" || resource->Type == "gold" || resource->Type == "diamond";
    AddIcon(icon, isInBar ? _targetRes : _target);
  }
}

void HudItemCollectionMediator::AddDungeonTreasures() {
  for (const auto& [id, count] : Given().allDungeonTreasures) {
    if (count != 0) {
      auto icon = std::make_shared<BaseIcon::BeastDungeonItemIconData>();
      icon->ItemId = id;
      icon->ItemCount = count;
      icon->IsShowCount = true;
      icon->UiTipsType = BaseIcon::BaseIconData::UITipsType::None;
      AddIcon(icon, _targetDungeon);
    }
  }
}

void HudItemCollectionMediator::AddIcon(const DataObject& data, const Ref<engine::Transform>& target) {
  engine::SceneObject& cell = engine::Instantiate(*_template, &_itemGrid->Place());
  // The copy is switched on whatever state the template is in.
  cell.SetActive(true);
  if (auto* icon = UIComponentHelper::CreateInstanceReplaceChildren<BaseIcon>(
          PrefabPathConstant::CHILD_ITEM_STANDARD_S, cell.Place())) {
    icon->FeedData(data);
  }
  // Comes after the icon was created inside the cell, so that effects within the icon are found as
  // well.
  for (EffectLoader* effect : cell.GetAllInChildren<EffectLoader>(true)) {
    effect->LoadEffect();
  }
  // The tween stays empty until Fly fills it in.
  _flights.push_back({&cell, target, {}});
}

void HudItemCollectionMediator::Fly(float seconds) {
  // The grid would pull the icons back.
  if (auto* grid = _itemGrid->Get<engine::LayoutGroup>()) {
    grid->SetEnabled(false);
  }
  for (Flight& flight : _flights) {
    engine::Transform& place = flight.cell->Place();
    // The target's position is turned into the local space of the icon's parent, since the tween
    // moves the local position. The target may hang elsewhere in the window.
    flight.tween =
        engine::TweenLocalPosition(place, place.Parent()->ToLocal(flight.target->Position()), seconds);
    flight.tween.SetEase(_isInTheWay ? engine::Ease::InQuad : engine::Ease::InBack)
        .OnComplete([cell = flight.cell] {
          for (EffectLoader* effect : cell->GetAllInChildren<EffectLoader>(true)) {
            effect->DestroyEffect();
          }
        });
  }
}
