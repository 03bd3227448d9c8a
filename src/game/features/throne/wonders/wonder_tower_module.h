// WonderTowerModule: the towers around each kingdom's throne.
#pragma once

#include "game/base/prefab_path_constant.h"
#include "game/features/throne/wonders/contested_site_module.h"

class WonderTowerModule : public ContestedSiteModule {
 public:
  void OnRegister() override;

  /// Null before the tower's row has come.
  std::shared_ptr<WonderTowerData> GetTower(int64_t k, int32_t towerId) const;
  std::shared_ptr<WonderTowerData> GetTower(int64_t k, int32_t x, int32_t y) const;
  std::shared_ptr<ContestedSite> SiteOn(const KingdomMapDatabaseCell& tile) const override;

  // The shield on the map, while the tower is protected.
  std::string GetPath() const override { return PrefabPathConstant::VFX_SCENE_CITYBUFF_1; }
  float GetScale() const override { return 1; }
  engine::Vector3 GetOffset() const override { return {0, -2.66f, 0}; }

 private:
  std::shared_ptr<WonderTowerData> Keep(const std::shared_ptr<WonderTowerDatabaseCell>& row) const;

  /// By kingdom and number.
  mutable std::map<std::pair<int64_t, int32_t>, std::shared_ptr<WonderTowerData>> towers;
};
