// ResourceModule: how much the player has of every resource, and what is lacking.
#pragma once

#include <any>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "base/ref.h"
#include "framework/core/module_manager.h"
#include "framework/service/service_manager.h"
#include "game/features/economy/resources/formula_helper.h"

namespace engine {
class RectTransform;
}
class CityCancelResourceCombineParameter;
class CityCombineResourceParameter;
class CityFullReservistParameter;
class CitySplitResourceParameter;
class ResourceMainConfigCell;
class ResourceNotEnoughParameter;

class ResourceModule : public BaseModule {
 public:
  ResourceModule();

  int64_t Gold() const { return _gold; }
  int64_t Diamond() const { return _diamond; }

  // Reservists grow between the server's answers: these are worked out for the present moment.
  int64_t Reservist() const;
  int64_t ReservistMax() const;
  int64_t ReservistRecoverTime() const;  // seconds until they are full
  float reservistProgress() const;       // 0..1
  int64_t LastUpdateTime() const { return _lastUpdateTime; }

  // Amounts by resource id.
  const Amounts& BasicResource() const { return _basicResources; }
  const Amounts& CompositeResource() const { return _compositeResources; }
  const Amounts& SpecialResource() const { return _specialResources; }
  const Amounts& LordEquipmentResources() const { return _lordEquipmentResources; }
  const Amounts& GetResourcesDict() const { return _resourcesDict; }

  int64_t GetResourceAmount(int32_t iid) const;
  int64_t GetResourceAmount(const std::string& resourceName) const;
  /// What is missing of some resources: missing amount by id.
  Amounts GetLackResources(const Amounts& resNeeds) const;
  /// Whether everything is there. `hasQuickBuyReq` tells whether diamonds could buy something of what was
  /// looked at, up to the first shortfall.
  bool HasEnoughResourceAndItem(const Amounts& reqAll, bool& hasQuickBuyReq) const;
  bool IsCanQuickBuy(int32_t internalId) const;
  bool IsShopCanBuyItem(int32_t itemId) const;
  /// Whether a package that holds the item is on sale.
  bool IsIapCanBuyItem(int32_t itemId) const;
  /// Opens the shortfall window with what is lacking and can be bought. `param` brings texts and the
  /// callback.
  void ShowRequirementNotEnough(const Amounts& reqAll, ResourceNotEnoughParameter param) const;

  /// The most units that one order of a composite resource may make.
  int32_t GetResourceCompositeCapacity(const std::string& resourceSubtype) const;
  /// What a factory of that building type makes.
  std::vector<ResourceMainConfigCell*> GetCompositeResourceList(int32_t i_building_type) const;

  std::string GetResourceIcon(int32_t i_building_type) const;
  void PlaySound(int32_t i_building_type) const;
  void CollectResources(int32_t i_building_type);

  ServiceResult SendCollectCombineResourceRequest(int64_t i_slot, Ref<engine::RectTransform> lockable,
                                                  std::any userData = {});
  void SendResourceComposeRequest(std::shared_ptr<CityCombineResourceParameter> parameter,
                                  Ref<engine::RectTransform> lockable, std::any userData = {});
  void SendCancelResourceComposeRequest(std::shared_ptr<CityCancelResourceCombineParameter> parameter,
                                        Ref<engine::RectTransform> lockable);
  void SendSpeedupComposeRequest(int64_t jobId, int64_t diamond, Ref<engine::RectTransform> lockable,
                                 std::any userData = {});
  void SendResourceDecompose(std::shared_ptr<CitySplitResourceParameter> parameter,
                             Ref<engine::RectTransform> lockable);
  void SendFullReservistRequest(std::shared_ptr<CityFullReservistParameter> parameter,
                                Ref<engine::RectTransform> lockable);

  void OnRegister() override;

 private:
  void UpdateResource();
  void ClearData();
  int64_t CaculateDeltaResource(double perHour) const;

  int64_t _gold = 0;
  int64_t _diamond = 0;
  int64_t _reservistRecoverTimestamp = 0;
  int64_t _reservist = 0;       // as the server stored it
  int64_t _lastUpdateTime = 0;  // when that was counted, in milliseconds of the device's clock
  Amounts _resourcesDict;
  Amounts _basicResources;
  Amounts _compositeResources;
  Amounts _specialResources;
  Amounts _lordEquipmentResources;
  int64_t _lastUid = 0;
};
