// HudResourceBarMediator: the player's resources at the top of the main screen.
#pragma once

#include <string>

#include "framework/assets/game_object_create_helper.h"
#include "framework/service/service_response.h"
#include "game/features/hud/resource_flight.h"
#include "game/ui/kit.h"

class HudDailyPackageBtn;
class HudPackageBtn;

class HudResourceBarMediator : public Window<> {
 public:
  using Self = HudResourceBarMediator;

  // Of the labels that tell what was collected.
  float moveDeltaY = 200;  // rise
  float moveDuration = 2;  // seconds
  ResourceFlight flight;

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
  void OnOpen() override;
  void OnClose() override;
  void OnShow() override;
  void UpdateBasicResources();
  void UpdateReservistBar();
  void OnCollecting();
  void OnCollected(const BaseServiceResponse& response);

  void GetMoreResource(const char* resource);
  void OnBagAreaClick();
  void OnReservistAreaClick();
  void OnIapAreaClick();
  void OnHelpClick();
  void OnAmmoResClick();
  void OnEnegyResClick();
  void OnMaterialResClick();
  void OnGoldResClick();
  Ref<engine::Text> TextOf(std::string_view resource) const;

  Ref<HudPackageBtn> _packageEntry;
  Ref<HudDailyPackageBtn> _dailyPackageEntry;
  Ref<engine::Text> _goldText;
  Ref<engine::Slider> _reservistSlider;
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
