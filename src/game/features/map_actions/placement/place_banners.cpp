/*
 * Puts the buttons on a footprint that is being placed, and turns a click into a relocation or an
 * alliance building. The placer passes the first tile and the collision result to UpdateBanner;
 * the base keeps the tile for Target, and the derived banner enables or disables its buttons. A
 * banner doesn't end the placement itself but raises an event, on cancel or once a relocation item
 * has been used. Derived windows must describe the base first, because they add their buttons to
 * the row that it makes.
 */
#include "game/features/map_actions/placement/place_banners.h"

#include "data/config/alliance_building.h"
#include "data/config/items.h"
#include "data/config/map_block.h"
#include "data/config/shop.h"
#include "data/db/package.h"
#include "game/base/economy_events.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/item_constant.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/base/shop_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/alliance/alliance_module.h"
#include "game/features/inventory/inventory_module.h"
#include "game/features/kingdom/grid/static_map_data.h"
#include "game/features/kingdom/kingdom_camera.h"
#include "game/features/kingdom/kingdom_scene.h"
#include "game/features/kingdom/map_utils.h"
#include "game/features/shop/goods/store_module.h"
#include "game/ui/message_boxes.h"
#include "net/requests/item.h"

namespace {

constexpr float HeightOverNarrowFootprint = -140;  // below the tile, which tells whether the place is free

// Only announces the end. The banner stays open until the placer is released, which closes it.
void StopPlacing() {
  RaiseEvent(EventConstant::STOP_KINGDOM_BUILDING_PLACE);
}

// Stands in for a placer's parameter when the window is shown as a sample: the buttons appear
// where the camera looks. It needs the kingdom scene to be loaded.
PlaceBannerParameter SampleFootprint() {
  PlaceBannerParameter sample;
  sample.mountPoint = SceneRefer::KingdomScene()->KingdomCamera()->GetLookAtPosition();
  return sample;
}

/// The shop's offer of one targeted relocation.
const ShopLinkConfigCell* TeleportOffer() {
  // The way goes from the quick shop entry to its goods and on to their group. A gap at any step
  // gives null, so callers must test the result.
  const auto* quick = ConfigRefer::ShopQuickConfig().Find(ShopQuickName::SHOP_QUICK_ITEM_TARGETTELE);
  const auto* goods = quick ? quick->ShopId2Cell() : nullptr;
  return goods ? goods->Group2Cell() : nullptr;
}

}  // namespace

engine::Camera* BasePlaceBanner::GetActiveSceneCamera() {
  const auto map = SceneRefer::KingdomScene();
  return map ? map->EngineCamera() : nullptr;
}

void BasePlaceBanner::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::SceneUI).Plain().Size(440, 330).Scene("KingdomScene").Sample(&SampleFootprint);
  Pane buttons =
      window.CardRow(BIND(_bannerTransform, "btn_zone")).On("sp_panel_dark_solid").At(Edge::Bottom, {});
  buttons.Button("id_uppercase_cancel", &Self::OnCancelClick).Name("p_btn_cancel").Red();
}

void BasePlaceBanner::UpdateBanner(const WorldCoordinate& coordinate, bool isCollide) {
  // Stored before the buttons are switched, so the tile that a click sends is the one to which
  // their state belongs. The placer calls this in every frame.
  _coordinate = coordinate;
  ShowCollision(isCollide);
}

void BasePlaceBanner::FixPosition(int32_t sizeX, int32_t sizeY) {
  const engine::Vector3 place = _bannerTransform->LocalPosition();
  // Only a footprint that is one tile wide or deep moves the row: 1 by 1 and 1 by 3 do, 2 by 2
  // keeps the described place. Just the height changes.
  if (std::min(sizeX, sizeY) == 1) {
    _bannerTransform->SetLocalPosition({place.x, HeightOverNarrowFootprint, place.z});
  }
}

Coordinate BasePlaceBanner::Target() const {
  return MapUtils::ConvertTileWorldCoordinateToCoordinate(_coordinate,
                                                          ModuleRefer::StaticMapDataModule().PvPTerrains());
}

void BasePlaceBanner::OnCancelClick() {
  StopPlacing();
}

/// Moves the player's city. The placement ends once the item has been used.
class CityPlaceBanner : public BasePlaceBanner {
 protected:
  using BasePlaceBanner::OnOpen;
  // A derived banner that overrides OnOpen has to call this one too, or the placement would go on
  // after the city has moved.
  void OnOpen(const PlaceBannerParameter&) override {
    Listen().Event<ItemUseEvent>(&CityPlaceBanner::OnItemUsed);
  }

 private:
  void OnItemUsed(const ItemUseEvent& event) {
    // The event carries a number, while the item names are strings, so the number is translated
    // first. Either relocation item ends the placement, whichever banner is open; using another
    // item, such as a speed-up, leaves it alone.
    const std::string item = ConfigRefer::ItemlistConfig().i2s(event.i_item);
    if (item == ItemName::ITEM_TARGETTELE || item == ItemName::ITEM_ALLIANCETELE) StopPlacing();
  }
};

/// To any free place, for an item or for diamonds.
class AdvancedTeleportCityPlaceBanner : public CityPlaceBanner {
 public:
  using Self = AdvancedTeleportCityPlaceBanner;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const PlaceBannerParameter& given) override;
  /// The player may fetch the item or diamonds from the shop meanwhile.
  void ShowPrice();
  void ShowCollision(bool isCollide) override;
  void OnDiamondTeleportClick();
  void OnItemTeleportClick();

  Ref<engine::Button> _diamondTeleBtn;
  Ref<PriceTag> _diamondValue;
  Ref<engine::Button> _itemTeleBtn;
  Ref<PriceTag> _itemValue;
};
REGISTER_WINDOW(AdvancedTeleportCityPlaceBanner);

void AdvancedTeleportCityPlaceBanner::Describe(WindowDescription<Self>& window) {
  window.Base<BasePlaceBanner>();
  // The row comes from the base window and already holds the cancel button. Both buttons added
  // here have the same caption, and ShowPrice decides which one is seen.
  Pane buttons = window.In("btn_zone");
  buttons
      .Button(BIND(_diamondTeleBtn, "p_btn_teleport_diamond"), "id_uppercase_relocate",
              &Self::OnDiamondTeleportClick)
      .Green()
      .Price(BIND(_diamondValue, "p_value_teleport_diamond"));
  buttons
      .Button(BIND(_itemTeleBtn, "p_btn_teleport_item"), "id_uppercase_relocate", &Self::OnItemTeleportClick)
      .Green()
      .Price(BIND(_itemValue, "p_value_teleport_item"));
}

void AdvancedTeleportCityPlaceBanner::OnOpen(const PlaceBannerParameter& given) {
  CityPlaceBanner::OnOpen(given);
  // The event tells only of later changes, so the price is also shown once by hand.
  Listen().Event<GoodsChangedEvent>(&Self::ShowPrice);
  ShowPrice();
}

void AdvancedTeleportCityPlaceBanner::ShowPrice() {
  const int32_t item = ConfigRefer::ItemlistConfig().s2i(ItemName::ITEM_TARGETTELE);
  const bool hasItem = DBRefer::PackageDatabase().GetUserItemCount(item) > 0;
  const auto* offer = TeleportOffer();
  // An item in the bag goes before diamonds. With 2 items only the item button shows; with none,
  // the diamond button does if the shop has an offer; with neither item nor offer, both are
  // hidden.
  SetVisible(_diamondTeleBtn, !hasItem && offer);
  SetVisible(_itemTeleBtn, hasItem);
  _diamondValue->ShowDiamonds(offer ? offer->Price : 0);
  _itemValue->ShowItem(item, 1);
}

void AdvancedTeleportCityPlaceBanner::ShowCollision(bool isCollide) {
  // Both buttons are switched, also the hidden one, since ShowPrice may swap them at any time
  // without knowing about collisions.
  BrimGUIUtils::ButtonEnable(*_diamondTeleBtn, !isCollide);
  BrimGUIUtils::ButtonEnable(*_itemTeleBtn, !isCollide);
}

void AdvancedTeleportCityPlaceBanner::OnDiamondTeleportClick() {
  const auto* offer = TeleportOffer();
  // The offer is looked up afresh at the click, and nothing is sent without one or when the
  // diamonds don't suffice.
  if (!offer || !AffordDiamonds(offer->Price)) return;
  const Coordinate target = Target();
  // Buys one and uses it at once on the target tile. The footprint stays until ItemUseEvent
  // reports the use, so without that event the player can try again or cancel.
  ModuleRefer::StoreModule().BuyAndUseItem(
      std::make_shared<ItemBuyAndUseAdvancedTeleportParameter>(offer->InternalId, 1, target.X, target.Y),
      Lockable::Screen());
}

void AdvancedTeleportCityPlaceBanner::OnItemTeleportClick() {
  const Coordinate target = Target();
  // As with diamonds, the placement isn't ended here; OnItemUsed does so when the event arrives.
  ModuleRefer::InventoryModule().UseItemNotBagView(
      std::make_shared<ItemUseAdvancedTeleportParameter>(
          ConfigRefer::ItemlistConfig().s2i(ItemName::ITEM_TARGETTELE), 1, target.X, target.Y),
      Lockable::Screen());
}

/// To the place near the alliance that the server has found.
class AllianceTeleportCityPlaceBanner : public CityPlaceBanner {
 public:
  using Self = AllianceTeleportCityPlaceBanner;
  static void Describe(WindowDescription<Self>& window);

 private:
  static int32_t Item() { return ConfigRefer::ItemlistConfig().s2i(ItemName::ITEM_ALLIANCETELE); }
  void OnOpen(const PlaceBannerParameter& given) override {
    // The base starts to listen for the item's use. This banner has a single button and a fixed
    // price of one item, so there is nothing to refresh later.
    CityPlaceBanner::OnOpen(given);
    _itemValue->ShowItem(Item(), 1);
  }
  // The city can't be dragged here, but its tiles are still checked in every frame, so the button
  // goes off if something takes the place meanwhile.
  void ShowCollision(bool isCollide) override { BrimGUIUtils::ButtonEnable(*_itemTeleBtn, !isCollide); }
  void OnItemTeleportClick();

  Ref<engine::Button> _itemTeleBtn;
  Ref<PriceTag> _itemValue;
};
REGISTER_WINDOW(AllianceTeleportCityPlaceBanner);

void AllianceTeleportCityPlaceBanner::Describe(WindowDescription<Self>& window) {
  window.Base<BasePlaceBanner>();
  window.In("btn_zone")
      .Button(BIND(_itemTeleBtn, "p_btn_teleport_item"), "id_uppercase_relocate", &Self::OnItemTeleportClick)
      .Green()
      .Price(BIND(_itemValue, "p_value_teleport_item"));
}

void AllianceTeleportCityPlaceBanner::OnItemTeleportClick() {
  const Coordinate target = Target();
  ModuleRefer::InventoryModule().UseItemNotBagView(
      std::make_shared<ItemUseAdvancedTeleportParameter>(Item(), 1, target.X, target.Y), Lockable::Screen());
}

/// Places one of the alliance's buildings. The placement ends when the server has agreed.
class AllianceFortressPlaceBanner : public BasePlaceBanner {
 public:
  using Self = AllianceFortressPlaceBanner;
  static void Describe(WindowDescription<Self>& window);

 private:
  void ShowCollision(bool isCollide) override { BrimGUIUtils::ButtonEnable(*_placeButton, !isCollide); }
  void OnPlaceClick();

  Ref<engine::Button> _placeButton;
};
REGISTER_WINDOW(AllianceFortressPlaceBanner);

void AllianceFortressPlaceBanner::Describe(WindowDescription<Self>& window) {
  window.Base<BasePlaceBanner>();
  window.In("btn_zone")
      .Button(BIND(_placeButton, "p_btn_place"), "id_uppercase_place_building", &Self::OnPlaceClick)
      .Green();
}

void AllianceFortressPlaceBanner::OnPlaceClick() {
  // The placer writes this id into the parameter before it opens the banner. For 0 or an id
  // without a config cell the click does nothing.
  const auto* building = ConfigRefer::AllianceBuildingsConfig().Find(Given().i_alliance_building);
  const auto* look = building ? building->KingdomBuildingInfo2Cell() : nullptr;
  if (!look) return;
  // Id and target are copied at the click. The player confirms that very place, even if the
  // footprint is moved while the question is open.
  const auto place = [building = building->InternalId, target = Target()] {
    ModuleRefer::AllianceModule().PlaceAllianceBuilding(building, target.X, target.Y);
  };
  // Nothing is sent to the alliance module until the player confirms; closing the box otherwise
  // leaves the placement as it was.
  Open<MessageBoxOneMediator>(
      {.Title = Utils::I18N("id_uppercase_place_building"),
       .Content = Utils::I18N("alliance_building_place_confirm", "0", look->LocName()),
       .ButtonText = Utils::I18N("id_uppercase_confirm"),
       .ConfirmCallback = Weakly(this, place)});
}
