// Amounts, and the feedback when something is collected.
#include "game/features/hud/bars/hud_resource_bar_mediator.h"

#include "data/config/building_type.h"
#include "data/config/resources.h"
#include "data/db/city_tile.h"
#include "game/base/city_events.h"
#include "game/base/common_constant.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/resource_constant.h"
#include "game/base/scene_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/city/city_scene.h"
#include "game/features/city/city_tile.h"
#include "game/features/daily/packages/daily_package_button.h"
#include "game/features/economy/resources/formula_helper.h"
#include "game/features/economy/resources/parameters.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/player/support/customer_support_service.h"
#include "game/features/shop/entries/shop_buttons.h"
#include "game/ui/particles_above_window.h"
#include "game/ui/shop_links.h"
#include "game/ui/sprite_helper.h"
#include "net/requests/city.h"

// Shows the player's resources as a row of plates and plays the feedback when buildings are
// collected. Amounts are rewritten whenever a resource change is announced, the reservist gauge
// every second. The feedback has two independent halves: COLLECT_RESOURCES sends pictures flying
// from the buildings to the icons, and the successful answer to the collect request lets labels
// with the amounts rise to the texts. Both halves rely on the Products table, which ties a
// resource to its building type and effect.
REGISTER_WINDOW(HudResourceBarMediator);

namespace {

/// What each basic resource building sends to the bar.
struct Product {
  // The textual Id of the resource's config row, by which OnCollected finds that row.
  std::string_view resource;
  // The textual Id of the building type's config row. It must be unique in the table, because a
  // search by it stops at the first match.
  std::string_view buildingType;
  const char* effect;
};
// The order is part of the contract: PlayCollectionResourceEffect uses the position in this table
// as an index into its list of icons. A new or moved line needs the same change there.
constexpr Product Products[] = {
    {ResourceConstant::AMMO, "ammo_plant", PrefabPathConstant::VFX_UI_COLLECT_EFFECT_AMMO},
    {ResourceConstant::ENERGY, "energy_plant", PrefabPathConstant::VFX_UI_COLLECT_EFFECT_ENERGY},
    {ResourceConstant::MATERIAL, "material_plant", PrefabPathConstant::VFX_UI_COLLECT_EFFECT_MATERIAL},
    {ResourceConstant::GOLD, "house", PrefabPathConstant::VFX_UI_COLLECT_EFFECT_HOUSE}};

// Bridges the numeric ids that come with amounts and the textual Ids that TextOf and Products
// compare with. It returns a string of its own, which has to outlive any string_view taken from
// it.
std::string ResourceName(int32_t id) {
  const ResourceMainConfigCell* row = ConfigRefer::ResourceMainConfig().Find(id);
  return row ? row->Id : "";
}

}  // namespace

void HudResourceBarMediator::Describe(engine::ComponentDescription<Self>& type) {
  type.Field("moveDeltaY", &Self::moveDeltaY);
  type.Field("moveDuration", &Self::moveDuration);
  type.Field("flight", &Self::flight);
}

void HudResourceBarMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Hud);
  Pane bar = window.Row().Spacing(6).Light().Bold().Small().At(Edge::TopRight, {10, 10});
  const auto addPlate = [&bar](const char* name, float width, OwnerMethod<> onClick) {
    Pane plate = bar.Stack().Name(name).Size(width, 36).OnClick(onClick);
    plate.Cover({}, "sp_hud_bar");
    return plate;
  };
  const auto addAmount = [&](const char* name, Binding icon, const char* picture, Binding amount, float width,
                             OwnerMethod<> onClick) {
    Pane plate = addPlate(name, width, onClick);
    plate.Image(std::move(icon), picture).Size(32, 32).At(Edge::Left, {-3, 0});
    // The text begins at 34, behind the picture, and is 40 narrower than the plate. On a plate of
    // 106 it is 66 wide and ends at 100, which leaves 6 free on the right.
    plate.Text(std::move(amount)).Size(width - 40, 26).At(Edge::Left, {34, 0}).Centered();
    return plate;
  };
  Pane bag = addPlate("p_panel_res_bag", 38, &Self::OnBagAreaClick);
  bag.Image("sp_icon_further_resources")
      .Name("p_btn_res_bag")
      .Size(30, 30)
      .At(Edge::Middle, {0, 0})
      .OnClick(&Self::OnBagAreaClick);
  Pane reservists = addPlate("p_button_reservist", 104, &Self::OnReservistAreaClick);
  reservists.Bar(BIND(_reservistSlider, "p_progress_bar_reservist_amount"))
      .Size(60, 14)
      .At(Edge::Left, {34, 0});
  reservists.Image(BIND(_reservistImage, "p_icon_reservist_recover_speed"))
      .Size(32, 32)
      .At(Edge::Left, {-1, 0});
  addAmount("p_btn_ammo", BIND(_ammoImage, "p_icon_ammo"), "sp_icon_resource_ammo",
            BIND(_ammoValue, "p_value_ammo"), 106, &Self::OnAmmoResClick);
  addAmount("p_btn_enegy", BIND(_energyImage, "p_icon_enery"), "sp_icon_resource_energy",
            BIND(_energyValue, "p_value_enery"), 106, &Self::OnEnegyResClick);
  addAmount("p_btn_material", BIND(_materialImage, "p_icon_material"), "sp_icon_resource_material",
            BIND(_materialValue, "p_value_material"), 106, &Self::OnMaterialResClick);
  addAmount("p_btn_gold", BIND(_goldImage, "p_icon_gold"), "sp_icon_resource_gold",
            BIND(_goldText, "p_value_gold"), 106, &Self::OnGoldResClick);
  Pane diamonds = addAmount("p_btn_iap", {}, "sp_icon_diamond", BIND(_diamondText, "p_value_diamond"), 152,
                            &Self::OnIapAreaClick);
  diamonds.Image("sp_btn_plus").Size(28, 28).At(Edge::Right, {3, 0});
  Pane help = addPlate("p_btn_help", 38, &Self::OnHelpClick);
  help.Image("sp_icon_help").Size(24, 24).At(Edge::Middle, {0, 0});

  // HudActivitiesMediator finds this row by its name and stands beside it by measuring its width.
  // Renaming it, or moving it away from the right edge, upsets the place of those entries too.
  Pane packages = window.Row().Name("p_packages").Spacing(0).At(Edge::TopRight, {8, 50});
  packages.Part(BIND(_packageEntry));
  packages.Part(BIND(_dailyPackageEntry));
}

void HudResourceBarMediator::OnOpen() {
  Listen().Event(EventConstant::RESOURCE_CHANGED, &Self::UpdateBasicResources);
  Listen().Success<CityCollectResourcesParameter>(&Self::OnCollected);
  Listen().EverySecond(&Self::UpdateReservistBar);
  _packageEntry->Show();
  _dailyPackageEntry->Show();
  ParticlesAboveWindow::Follow(*this);
  UpdateUI();
}

void HudResourceBarMediator::OnClose() {
  // Counterpart of ShowSprite in UpdateReservistBar.
  ReleaseSprite(_reservistImage);
  _packageEntry->Hide();
  _dailyPackageEntry->Hide();
  // Labels still being created would otherwise call back into a closed window, since their
  // callback uses this object.
  _createHelper.CancelAllCreate();
}

void HudResourceBarMediator::OnShow() {
  // Bound to showing rather than opening, because flights need visible icons to end at. The labels
  // and amounts are listened for from OnOpen on.
  ListenWhileShown().Event(EventConstant::COLLECT_RESOURCES, &Self::OnCollecting);
}

void HudResourceBarMediator::UpdateUI() {
  UpdateBasicResources();
  UpdateReservistBar();
}

// Gives an empty reference for a resource without a text here, so callers have to test the result.
// Diamonds are among these: their text is written directly.
Ref<engine::Text> HudResourceBarMediator::TextOf(std::string_view resource) const {
  return resource == ResourceConstant::AMMO       ? _ammoValue
         : resource == ResourceConstant::ENERGY   ? _energyValue
         : resource == ResourceConstant::MATERIAL ? _materialValue
         : resource == ResourceConstant::GOLD     ? _goldText
                                                  : Ref<engine::Text>();
}

void HudResourceBarMediator::UpdateBasicResources() {
  const ResourceModule& resources = ModuleRefer::ResourceModule();
  for (const auto& [id, amount] : resources.BasicResource()) {
    const std::string name = ResourceName(id);
    // Gold is left out because its text is written after the loop from Gold(), and one text should
    // have one source.
    if (const Ref<engine::Text> text = TextOf(name); text && name != ResourceConstant::GOLD) {
      text->SetText(AmountFormat::Shortest(amount));
    }
  }
  _goldText->SetText(AmountFormat::Shortest(resources.Gold()));
  _diamondText->SetText(NumUtils::Format(resources.Diamond(), NumRuleType::SHOW_ORIGINAL_NUMBERS,
                                         RoundOffType::TRUNC_MANTISSA));
}

void HudResourceBarMediator::UpdateReservistBar() {
  _reservistSlider->SetValue(ModuleRefer::ResourceModule().reservistProgress());
  // Chosen anew on each call, so a different icon appears within a second even if no event tells
  // of it.
  ShowSprite(_reservistImage, FormulaHelper::GetReservistIcon());
}

// The label is made from a template and arrives through a callback, so the target is tested twice:
// now, and again when the label is there, as it may have gone in between.
void HudResourceBarMediator::PlayCollectTextEffect(int64_t amount, const Ref<engine::Text>& target) {
  if (!target) {
    return;
  }
  // A sibling of the target, so that both are placed in the same parent.
  _createHelper.CreateGameObject(
      "resource_add_label", target->Place().Parent(), [this, amount, target](auto* label) {
        auto* text = label ? label->template Get<engine::Text>() : nullptr;
        if (text == nullptr || !target) {
          engine::Destroy(Ref<engine::SceneObject>(label));
          return;
        }
        text->SetText(
            BrimGUIUtils::GetColoredText(ColorConstant::TEXT_GREEN, "+" + AmountFormat::Shortest(amount)));
        label->SetActive(true);
        engine::Transform& place = label->Place();
        const engine::Vector3 end = MiddleOf(target->Object());
        // Starts moveDeltaY below the middle of the text. With a rise of 200 and a middle at y =
        // 50, the label begins at -150 and reaches 50 after moveDuration seconds.
        place.SetLocalPosition(end - engine::Vector3(0, moveDeltaY, 0));
        // Axis 1 is y. The label already has its final x from the line above.
        engine::TweenLocalAxis(place, 1, end.y, moveDuration)
            .SetEase(engine::Ease::InQuad)  // it can be read below the amount, and is soon gone from over it
            .OnComplete([made = Ref<engine::SceneObject>(label)] { engine::Destroy(made); });
      });
}

void HudResourceBarMediator::PlayCollectTextEffect(int64_t amount, int32_t resource) {
  PlayCollectTextEffect(amount, TextOf(ResourceName(resource)));
}

void HudResourceBarMediator::OnCollected(const BaseServiceResponse& response) {
  if (!response.payload.IsObject() || response.payload.IsEmpty()) {
    return;
  }
  for (const Product& product : Products) {
    const ResourceMainConfigCell* row = ConfigRefer::ResourceMainConfig().Find(std::string(product.resource));
    // The answer is keyed by the numeric id written as text: the amount for a row with InternalId
    // 7 is read from "7".
    const int64_t amount = row ? response.payload[std::to_string(row->InternalId)].AsLong() : 0;
    PlayCollectTextEffect(amount, TextOf(product.resource));
  }
}

void HudResourceBarMediator::OnCollecting() {
  // A flight ends at an icon of this bar, so none is started while the bar is inactive in the
  // scene.
  if (!Object().ActiveInHierarchy()) {
    return;
  }
  const auto& tiles = SceneRefer::CityScene()->CityTilesDict;
  // Joins two views of the city: the database row tells what a building is, the scene's tile with
  // the same slot tells where it stands. A building missing from the scene, without a config row
  // or without an attach root is passed over, and the others still play.
  for (const auto& row : DBRefer::CityTileDatabase().Rows()) {
    const auto tile = tiles.find(row->i_slot);
    const BuildingTypeConfigCell* type = ConfigRefer::BuildingTypeConfig().Find(row->i_building_type);
    if (row->IsBasicResource() && type != nullptr && tile != tiles.end() &&
        tile->second->GetAttachRoot() != nullptr) {
      PlayCollectionResourceEffect(type->Id, tile->second->GetAttachRoot()->Place().Position());
    }
  }
}

void HudResourceBarMediator::PlayCollectionResourceEffect(const std::string& buildingType,
                                                          const engine::Vector3& from) {
  const auto product = std::ranges::find(Products, std::string_view(buildingType), &Product::buildingType);
  if (product == std::end(Products)) {
    return;
  }
  // In the order of Products. "material_plant" is found at position 2 and so takes _materialImage,
  // and "house" at position 3 takes _goldImage.
  const std::array icons{_ammoImage, _energyImage, _materialImage, _goldImage};
  if (const Ref<engine::Image>& icon = icons[static_cast<size_t>(product - std::begin(Products))]) {
    flight.Start(&icon->Object(), product->effect, from);
  }
}

// Translates the resource into its building type and leaves the rest to the other overload, so
// that icon and effect are chosen in one place. Gold, for example, becomes "house". A resource
// that is not in the table plays nothing.
void HudResourceBarMediator::PlayCollectionResourceEffect(int32_t resource, const engine::Vector3& from) {
  const std::string name = ResourceName(resource);
  const auto product = std::ranges::find(Products, std::string_view(name), &Product::resource);
  if (product != std::end(Products)) {
    PlayCollectionResourceEffect(std::string(product->buildingType), from);
  }
}

void HudResourceBarMediator::GetMoreResource(const char* resource) {
  Open<ResourceUseOrBuyUIMediator>({.resType = resource});
}

void HudResourceBarMediator::OnAmmoResClick() {
  GetMoreResource(ResourceConstant::AMMO);
}
void HudResourceBarMediator::OnEnegyResClick() {
  GetMoreResource(ResourceConstant::ENERGY);
}
void HudResourceBarMediator::OnMaterialResClick() {
  GetMoreResource(ResourceConstant::MATERIAL);
}
void HudResourceBarMediator::OnGoldResClick() {
  GetMoreResource(ResourceConstant::GOLD);
}

void HudResourceBarMediator::OnBagAreaClick() {
  UIManager::Instance().Open(UINameConstant::HudMiniResourceMediator);
}

void HudResourceBarMediator::OnReservistAreaClick() {
  UIManager::Instance().Open(UINameConstant::ReservistDetialUIMediator);
}

void HudResourceBarMediator::OnIapAreaClick() {
  // Raised before the shop opens, and names window and button so that listeners can tell which one
  // was tapped.
  RaiseEvent(SpecialButtonClickEvent(UINameConstant::HudResourceBarMediator, "p_btn_iap"));
  Utils::OpenIAPPackageShop();
}

void HudResourceBarMediator::OnHelpClick() {
  CustomerSupportService::ShowFAQs();
}
