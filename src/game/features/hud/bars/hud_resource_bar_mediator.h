// HudResourceBarMediator: the player's resources at the top of the main screen.
#pragma once

#include <memory>

#include "framework/assets/game_object_create_helper.h"
#include "framework/core/event_manager.h"
#include "framework/core/ticker.h"
#include "framework/service/service_manager.h"
#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"
#include "game/features/hud/resource_flight.h"

class HudDailyPackageBtn;
class HudPackageBtn;

class HudResourceBarMediator : public UIMediator, public ISecondTicker {
 public:
  using Self = HudResourceBarMediator;

  // Of the labels that tell what was collected.
  float moveDeltaY = 200;  // rise
  float moveDuration = 2;  // seconds
  ResourceFlight flight;

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  void OnShow() override;
  void OnHide() override;
  void Tick(float delta) override;
  static void Describe(WindowDescription<Self>& window);
  static void Describe(engine::ComponentDescription<Self>& type);

  void UpdateUI();
  /// A label with the collected amount rises over a text.
  void PlayCollectTextEffect(int64_t amount, const Ref<engine::Text>& target);
  void PlayCollectTextEffect(int64_t amount, int32_t resource);
  /// Pictures fly from a place of the city to the icon of what a building type makes.
  void PlayCollectionResourceEffect(const std::string& buildingType, const engine::Vector3& from);
  void PlayCollectionResourceEffect(int32_t resource, const engine::Vector3& from);

 private:
  void UpdateBasicResources();
  void UpdateReservistBar();
  void GetMoreResource(const char* resource);
  void OnBagAreaClick();
  void OnReservistAreaClick();
  void OnIapAreaClick();
  void OnHelpClick();
  void OnAmmoResClick();
  void OnEnegyResClick();
  void OnMaterialResClick();
  void OnGoldResClick();
  void OnResourceChanged(const IEvent&) { UpdateBasicResources(); }
  void OnResourceCollect(const IEvent& event);
  void OnCollectResourcesCallback(bool result, const BaseServiceResponse& response);
  Ref<engine::Text> TextOf(std::string_view resource) const;

  Ref<engine::Button> _resBagClickArea;
  Ref<engine::Button> _resSmallBagClickBtn;
  Ref<engine::Button> _reservistClickArea;
  Ref<engine::Button> _diamondClickArea;
  Ref<engine::Button> _helpClickArea;
  Ref<engine::Button> _ammoButton;
  Ref<engine::Button> _enegyButton;
  Ref<engine::Button> _materialButton;
  Ref<engine::Button> _goldButton;
  Ref<HudPackageBtn> _packageEntry;
  Ref<HudDailyPackageBtn> _dailyPackageEntry;
  Ref<engine::Text> _goldText;
  Ref<engine::Slider> _reservistSlider;
  Ref<engine::Text> _reservistText;
  Ref<engine::Image> _reservistImage;
  Ref<engine::Text> _diamondText;
  Ref<engine::Image> _ammoImage;
  Ref<engine::Image> _energyImage;
  Ref<engine::Image> _materialImage;
  Ref<engine::Image> _goldImage;
  Ref<engine::Text> _ammoValue;
  Ref<engine::Text> _energyValue;
  Ref<engine::Text> _materialValue;
  GameObjectCreateHelper _createHelper;
};
