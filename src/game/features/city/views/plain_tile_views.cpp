// Views that differ from any building's in one thing only.
#include "data/city_constant.h"
#include "data/db/city_tile.h"
#include "framework/core/sound_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/city/views/building_tile_view.h"
#include "game/features/city/views/tile_view_factory.h"
#include "game/ui/scene/touch_circle_window.h"

namespace {

/// Always at work, unless it is being built.
class StorehouseTileView : public BuildingTileView {
 protected:
  bool IsWorkingState() const override { return IsBuildingUnlock() && TileData()->job_id == 0; }
};

/// Has a window in place of a menu.
class ParadeTileView : public BuildingTileView {
 public:
  void OnClick(engine::SceneObject&) override {
    SoundManager::Instance().PlayUI(PrefabPathConstant::SFX_CITY_CLICK_PARADE_GROUND);
    TouchCircleUtils::CloseCityTouchCircle();
    UIManager::Instance().Open(UINameConstant::ParadeGroundUIMediator);
  }

 protected:
  void TryAddLevelBoard() override {}
};

const TileViewFactory::Entry<StorehouseTileView> storehouseView({CityConstant::STOREHOUSE});
const TileViewFactory::Entry<ParadeTileView> paradeView({CityConstant::PARADE});

}  // namespace
