// Amounts, and the feedback when something is collected.
#include "game/features/hud/bars/hud_resource_bar_mediator.h"

#include "data/config/building_type.h"
#include "data/config/resources.h"
#include "data/db/city_tile.h"
#include "engine/animation/tween.h"
#include "engine/ui/widgets.h"
#include "framework/core/game_facade.h"
#include "framework/ui/ui_manager.h"
#include "game/base/city_events.h"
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
#include "game/features/economy/resources/resource_module.h"
#include "game/features/economy/resources/resource_use_or_buy_ui_mediator.h"
#include "game/features/player/support/customer_support_service.h"
#include "game/features/shop/entries/shop_buttons.h"
#include "game/ui/shop_links.h"
#include "game/ui/sprite_helper.h"
#include "net/requests/city.h"
#include "util/format/num_utils.h"
#include "util/ui/brim_gui_utils.h"

REGISTER_WINDOW(HudResourceBarMediator);

namespace {

std::string Short(int64_t amount) {
  return NumUtils::Format(amount, NumRuleType::SHOW_STANDARD_ABBR, RoundOffType::TRUNC_MANTISSA);
}

/// What each basic resource building sends to the bar.
struct Product {
  std::string_view resource;
  std::string_view buildingType;
  const char* effect;
};
constexpr Product kProducts[] = {
    {ResourceConstant::AMMO, "ammo_plant", PrefabPathConstant::VFX_UI_COLLECT_EFFECT_AMMO},
    {ResourceConstant::ENERGY, "energy_plant", PrefabPathConstant::VFX_UI_COLLECT_EFFECT_ENERGY},
    {ResourceConstant::MATERIAL, "material_plant", PrefabPathConstant::VFX_UI_COLLECT_EFFECT_MATERIAL},
    {ResourceConstant::GOLD, "house", PrefabPathConstant::VFX_UI_COLLECT_EFFECT_HOUSE}};

std::string ResourceName(int32_t id) {
  const ResourceMainConfigCell* row = ConfigRefer::ResourceMainConfig().Find(id);
  return row ? row->Id : "";
}

}  // namespace

void HudResourceBarMediator::Describe(engine::ComponentDescription<Self>& type) {
  type.Field("flight", &Self::flight);
}

void HudResourceBarMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Hud).Plain();
  window.Bind(FIELD(_ammoButton), "p_btn_ammo").Click(&Self::OnAmmoResClick);
  window.Bind(FIELD(_ammoImage), "p_icon_ammo").In("p_btn_ammo");
  window.Bind(FIELD(_ammoValue), "p_value_ammo").In("p_btn_ammo");
  window.Bind(FIELD(_enegyButton), "p_btn_enegy").Click(&Self::OnEnegyResClick);
  window.Bind(FIELD(_energyImage), "p_icon_enery").In("p_btn_enegy");
  window.Bind(FIELD(_energyValue), "p_value_enery").In("p_btn_enegy");
  window.Bind(FIELD(_materialButton), "p_btn_material").Click(&Self::OnMaterialResClick);
  window.Bind(FIELD(_materialImage), "p_icon_material").In("p_btn_material");
  window.Bind(FIELD(_materialValue), "p_value_material").In("p_btn_material");
  window.Bind(FIELD(_goldButton), "p_btn_gold").Click(&Self::OnGoldResClick);
  window.Bind(FIELD(_goldImage), "p_icon_gold").In("p_btn_gold");
  window.Bind(FIELD(_goldText), "p_value_gold").In("p_btn_gold");
  window.Bind(FIELD(_diamondClickArea), "p_btn_iap").Click(&Self::OnIapAreaClick);
  window.Bind(FIELD(_diamondText), "p_value_diamond").In("p_btn_iap");
  window.Bind(FIELD(_helpClickArea), "p_btn_help").Click(&Self::OnHelpClick);
  window.Bind(FIELD(_packageEntry), "p_group_package");
  window.Bind(FIELD(_dailyPackageEntry), "p_group_daily_package");
  window.Bind(FIELD(_resBagClickArea), "p_btn_res_bag").Click(&Self::OnBagAreaClick);
  window.Bind(FIELD(_resSmallBagClickBtn), "p_panel_res_bag").Click(&Self::OnBagAreaClick);
  window.Bind(FIELD(_reservistClickArea), "p_button_reservist").Click(&Self::OnReservistAreaClick);
  window.Bind(FIELD(_reservistSlider), "p_progress_bar_reservist_amount").In("p_button_reservist");
  window.Bind(FIELD(_reservistText), "p_progress_bar_reservist_amount_value").In("p_button_reservist");
  window.Bind(FIELD(_reservistImage), "p_icon_reservist_recover_speed").In("p_button_reservist");
}

void HudResourceBarMediator::OnOpen(const std::shared_ptr<UIParameter>&) {
  GameFacade::Instance().AddTicker(this);
  EventManager::Instance().AddListener(EventConstant::RESOURCE_CHANGED, To<&Self::OnResourceChanged>(this));
  ServiceManager::Instance().AddResponseCallback(CityCollectResourcesParameter::SERVICE_EVENT_NAME,
                                                 To<&Self::OnCollectResourcesCallback>(this));
  _packageEntry->Show();
  _dailyPackageEntry->Show();
  UpdateUI();
}

void HudResourceBarMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  ReleaseSprite(_reservistImage);
  _packageEntry->Hide();
  _dailyPackageEntry->Hide();
  GameFacade::Instance().RemoveTicker(this);
  EventManager::Instance().RemoveListener(EventConstant::RESOURCE_CHANGED,
                                          To<&Self::OnResourceChanged>(this));
  ServiceManager::Instance().RemoveResponseCallback(CityCollectResourcesParameter::SERVICE_EVENT_NAME,
                                                    To<&Self::OnCollectResourcesCallback>(this));
  _createHelper.CancelAllCreate();
}

void HudResourceBarMediator::OnShow() {
  UIMediator::OnShow();
  EventManager::Instance().AddListener(EventConstant::COLLECT_RESOURCES, To<&Self::OnResourceCollect>(this));
}

void HudResourceBarMediator::OnHide() {
  UIMediator::OnHide();
  EventManager::Instance().RemoveListener(EventConstant::COLLECT_RESOURCES,
                                          To<&Self::OnResourceCollect>(this));
}

void HudResourceBarMediator::Tick(float) {
  UpdateReservistBar();
}

void HudResourceBarMediator::UpdateUI() {
  UpdateBasicResources();
  UpdateReservistBar();
}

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
    if (const Ref<engine::Text> text = TextOf(name); text && name != ResourceConstant::GOLD) {
      text->SetText(Short(amount));
    }
  }
  _goldText->SetText(Short(resources.Gold()));
  _diamondText->SetText(NumUtils::Format(resources.Diamond(), NumRuleType::SHOW_ORIGINAL_NUMBERS,
                                         RoundOffType::TRUNC_MANTISSA));
}

void HudResourceBarMediator::UpdateReservistBar() {
  _reservistSlider->SetValue(ModuleRefer::ResourceModule().reservistProgress());
  ShowSprite(_reservistImage, FormulaHelper::GetReservistIcon());
}

void HudResourceBarMediator::PlayCollectTextEffect(int64_t amount, const Ref<engine::Text>& target) {
  if (!target) {
    return;
  }
  _createHelper.CreateGameObject(
      "resource_add_label", target->Place().Parent(), [this, amount, target](auto* label) {
        auto* text = label ? label->template Get<engine::Text>() : nullptr;
        if (text == nullptr || !target) {
          engine::Destroy(Ref<engine::SceneObject>(label));
          return;
        }
        text->SetText(BrimGUIUtils::GetColoredText("#00FF00FF", "+" + Short(amount)));
        label->SetActive(true);
        engine::Transform& place = label->Place();
        const engine::Vector3 end = target->Place().LocalPosition();
        place.SetLocalPosition(end - engine::Vector3(0, moveDeltaY, 0));
        engine::TweenLocalAxis(place, 1, end.y, moveDuration)
            .OnComplete([made = Ref<engine::SceneObject>(label)] { engine::Destroy(made); });
      });
}

void HudResourceBarMediator::PlayCollectTextEffect(int64_t amount, int32_t resource) {
  PlayCollectTextEffect(amount, TextOf(ResourceName(resource)));
}

void HudResourceBarMediator::OnCollectResourcesCallback(bool result, const BaseServiceResponse& response) {
  if (!result || !response.payload.IsObject() || response.payload.IsEmpty()) {
    return;
  }
  for (const Product& product : kProducts) {
    const ResourceMainConfigCell* row = ConfigRefer::ResourceMainConfig().Find(std::string(product.resource));
    const int64_t amount = row ? response.payload[std::to_string(row->InternalId)].AsLong() : 0;
    PlayCollectTextEffect(amount, TextOf(product.resource));
  }
}

void HudResourceBarMediator::OnResourceCollect(const IEvent&) {
  if (!Object().ActiveInHierarchy()) {
    return;
  }
  const auto& tiles = SceneRefer::CityScene()->CityTilesDict;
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
  const auto product = std::ranges::find(kProducts, std::string_view(buildingType), &Product::buildingType);
  if (product == std::end(kProducts)) {
    return;
  }
  const std::array icons{_ammoImage, _energyImage, _materialImage, _goldImage};
  if (const Ref<engine::Image>& icon = icons[static_cast<size_t>(product - std::begin(kProducts))]) {
    flight.Start(&icon->Object(), product->effect, from);
  }
}

void HudResourceBarMediator::PlayCollectionResourceEffect(int32_t resource, const engine::Vector3& from) {
  const std::string name = ResourceName(resource);
  const auto product = std::ranges::find(kProducts, std::string_view(name), &Product::resource);
  if (product != std::end(kProducts)) {
    PlayCollectionResourceEffect(std::string(product->buildingType), from);
  }
}

void HudResourceBarMediator::GetMoreResource(const char* resource) {
  auto parameter = std::make_shared<ResourceUseOrBuyUIMediator::Parameter>();
  parameter->resType = resource;
  UIManager::Instance().Open(UINameConstant::ResourceUseOrBuyUIMediator, parameter);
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
  EventManager::Instance().TriggerEvent(
      SpecialButtonClickEvent(UINameConstant::HudResourceBarMediator, "p_btn_iap"));
  Utils::OpenIAPPackageShop();
}

void HudResourceBarMediator::OnHelpClick() {
  CustomerSupportService::ShowFAQs();
}
