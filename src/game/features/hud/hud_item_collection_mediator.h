// HudItemCollectionMediator: gained items and resources appear together and fly to the buttons where they are
// kept.
//
//   auto gains = std::make_shared<HudItemCollectionMediator::Parameter>();
//   gains->AddRewards(rewards);
//   UIManager::Instance().Open(UINameConstant::HudItemCollectionMediator, gains);
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "base/ordered_map.h"
#include "engine/animation/tween.h"
#include "framework/ui/data_object.h"
#include "framework/ui/kit/window.h"
#include "framework/ui/notice.h"
#include "framework/ui/window_description.h"

struct Reward;
namespace Brimwork {
class UIMediatorPreOpenEvent;
}

class HudItemCollectionParameter : public UIMediator::UIParameter {
 public:
  OrderedMap<int32_t, int64_t> allItems;
  OrderedMap<int32_t, int64_t> allResources;
  OrderedMap<int32_t, int32_t> allDungeonTreasures;
  // Another place to fly to: a window and an object in it.
  std::string uiName;
  std::string UiTarget;

  /// Pieces of collections that the player can't have yet are left out.
  void AddItem(int32_t id, int64_t value);
  void AddResource(int32_t id, int64_t value) { allResources[id] += value; }
  void AddResource(const std::string& id, int64_t value);
  /// Items and resources by their ids; anything else is left out.
  void AddReward(int32_t id, int64_t value);
  void AddRewards(const OrderedMap<int32_t, int64_t>& rewards);
  void AddRewards(const std::vector<Reward>& rewards);
  void AddDungeonTreasures(const OrderedMap<int32_t, int32_t>& treasures);
};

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
  /// Whoever goes on to a window has seen what he gained.
  void OnWindowOpens(const UIMediatorPreOpenEvent& event);
  void Fly(float seconds);

  Ref<engine::SceneObject> _itemGrid;
  Ref<engine::SceneObject> _template;
  Ref<engine::Transform> _target;
  Ref<engine::Transform> _targetRes;
  Ref<engine::Transform> _targetDungeon;
  engine::RoutineId _controller{};
  bool _isInTheWay = false;
  std::vector<Flight> _flights;
};
