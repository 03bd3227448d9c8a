// Views of buildings whose finished work waits in them until it is collected: troops, goods and equipment.
#include "data/city_constant.h"
#include "data/db/city_tile.h"
#include "engine/scene/transform.h"
#include "game/base/circle_button_name_const.h"
#include "game/base/city_events.h"
#include "game/base/module_refer.h"
#include "game/features/city/city_collect.h"
#include "game/features/city/city_senders.h"
#include "game/features/city/views/bubble_tile_view.h"
#include "game/features/city/views/tile_view_factory.h"
#include "game/features/equipment/equipment_module.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "net/requests/city.h"

namespace {

/// While something waits, a tap on the building raises `CollectEvent` in place of opening the menu.
template <class CollectEvent>
class WorkshopTileView : public BubbleTileView {
 public:
  // The tap does not collect by itself. The event carries the slot and returns through
  // OnCollectEvent, which calls Collect in the view that has this slot.
  void OnClick(engine::SceneObject& go) override {
    if (IsAnythingWaiting()) {
      RaiseEvent(CollectEvent(SlotId()));
    } else {
      BubbleTileView::OnClick(go);
    }
  }

  void OnClickBubble(engine::SceneObject&) override { Collect(); }

 protected:
  virtual const char* BubbleIcon() const = 0;
  virtual void Collect() = 0;

  bool IsAnythingWaiting() const {
    // There may be no tile data, and in_building may hold something other than an object, so both
    // are tested before its size is read. An object without members means that nothing waits.
    return TileData() && TileData()->in_building.IsObject() && TileData()->in_building.Size() > 0;
  }

  // A derived class that overrides this has to call it as well, or the event raised by OnClick no
  // longer reaches Collect.
  void ListenWhileCreated(Listeners& listen) override {
    listen.Event<CollectEvent>(&WorkshopTileView::OnCollectEvent);
  }

  void DoAddHeadIcon() override {
    if (IsBuildingUnlock() && IsAnythingWaiting()) {
      ShowBubble(BubbleIcon());
    }
  }

  void ShowIdleStatus() override {
    BubbleTileView::ShowIdleStatus();
    ShowChild("anim_root", IsIdleState());
  }

  /// The bubble spins while a request that went out is on its way.
  void AwaitAnswer(ServiceResult request) {
    // Only a request that was sent gets an answer, and the answer is what takes the locker off in
    // OnCollected. Locking on any other result would leave the bubble spinning.
    if (request == ServiceResult::Sent && _bubbleView) {
      _bubbleView->ShowLocker();
    }
  }

  /// `Sender` tells whose request is answered.
  template <class Sender>
  void OnCollected(bool success, const BaseServiceResponse& response) {
    // An answer is not addressed to one view, so the sender's type tells which request it belongs
    // to and the slot tells which building. With barracks in slots 3 and 5, an answer for slot 5
    // gets past this test only in the second view.
    const auto* sender = response.UserDataAs<Sender>();
    if (sender == nullptr || sender->i_slot != SlotId() || !_bubbleView) {
      return;
    }
    // After a success nothing is left to collect and the bubble goes. After a failure the goods
    // still wait, so the bubble stays and can be tapped again.
    if (success) {
      _bubbleView->Hide();
    } else {
      _bubbleView->HideLocker();
    }
  }

 private:
  void OnCollectEvent(const CollectEvent& event) {
    // Views of the same kind listen to the same event, hence the comparison of slots.
    if (event.i_slot == SlotId()) {
      Collect();
    }
  }
};

// Three parts have to fit together here: the event that starts the collecting, the request that
// Collect sends, and the sender type by which OnCollected knows the answer. If the sender did not
// match the request, the locker would stay on the bubble.
class BarracksTileView : public WorkshopTileView<CollectTroopsEvent> {
 protected:
  const char* BubbleIcon() const override { return "sp_icon_troop_amount"; }

  void ListenWhileCreated(Listeners& listen) override {
    // The base call keeps the subscription to the collect event; the line after it adds the answer
    // that ends the wait begun in Collect.
    WorkshopTileView::ListenWhileCreated(listen);
    listen.Answer<CityCollectTroopParameter>(&BarracksTileView::OnCollected<CollectTroopSender>);
  }

  void Collect() override { AwaitAnswer(CityCollect::Troops(SlotId(), {})); }
};

// Works like the barracks view, with the event, request and sender of combined resources.
class CombineResourceTileView : public WorkshopTileView<CollectCombinedResourceEvent> {
 protected:
  const char* BubbleIcon() const override { return "sp_icon_scene_city_building_combine"; }

  void ListenWhileCreated(Listeners& listen) override {
    WorkshopTileView::ListenWhileCreated(listen);
    listen.Answer<CityCollectCombinedResourceParameter>(
        &CombineResourceTileView::OnCollected<CollectCombinedResourceSender>);
  }

  void Collect() override { AwaitAnswer(CityCollect::CombinedResource(SlotId(), {})); }
};

// Unlike the two views above, this one hands collecting to the equipment module: it listens for no
// answer and puts no locker on the bubble.
class ForgeTileView : public WorkshopTileView<CollectForgeEvent> {
 public:
  void OnClick(engine::SceneObject& go) override {
    // Tested before the base method, which makes the same choice: while equipment waits, the tap
    // collects it and no menu opens, so the tutorial is not offered.
    if (!IsAnythingWaiting()) {
      OfferTutorial(NewbieModule::SequenceArsenal, CircleButtonNameConst::CITY_BUILDING_FORGE);
    }
    WorkshopTileView::OnClick(go);
  }

  void OnClickBubble(engine::SceneObject&) override { ModuleRefer::EquipmentModule().DoCollectEquipment(); }

 protected:
  const char* BubbleIcon() const override { return "sp_icon_building_hint_equipment_forged"; }
  void TryAddLevelBoard() override {}

  void Collect() override {
    // Reached through the collect event, that is, by a tap on the building. The module gets the
    // place of the bubble, or null when there is no bubble; a tap on the bubble itself passes
    // nothing.
    const engine::Transform* icon = _bubbleView ? _bubbleView->Transform() : nullptr;
    ModuleRefer::EquipmentModule().DoCollectEquipment(icon);
  }
};

// Constructing this object registers the view, and its value is not read afterwards. One class
// serves three types, since their troops are collected in the same way.
const TileViewFactory::Entry<BarracksTileView> barracksView({CityConstant::BARRACKS, CityConstant::STABLES,
                                                             CityConstant::RANGE});
const TileViewFactory::Entry<CombineResourceTileView> combineResourceView(
    {CityConstant::ARMOR_FACTORY, CityConstant::HEAVY_WEAPON_FACTORY, CityConstant::LIGHT_WEAPON_FACTORY});
const TileViewFactory::Entry<ForgeTileView> forgeView({CityConstant::FORGE});

}  // namespace
