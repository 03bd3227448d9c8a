// The empty slot hangs below its place; a building that is previewed there stands among the others.
#include "game/features/city/views/blank_tile_view.h"

#include "data/config/buildings.h"
#include "data/config/rural.h"
#include "engine/scene/transform.h"
#include "framework/core/event_manager.h"
#include "framework/core/sound_manager.h"
#include "game/base/city_events.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/scene_refer.h"
#include "game/features/buildings/buildings_module.h"
#include "game/features/city/city_scene.h"
#include "game/features/city/window_parameters.h"

std::string BlankTileView::GetTilePrafab() const {
  // A preview with no building chosen falls through to the slot type's own template, or to an
  // empty name when the slot has no type.
  if (displayMode == DisplayMode::Preview && previewBuilding != nullptr) {
    return previewBuilding->PrefabName();
  }
  return SlotType() ? SlotType()->Id : "";
}

engine::Transform* BlankTileView::GetTileParent() const {
  const CityScene& city = *SceneRefer::CityScene();
  if (displayMode == DisplayMode::Preview) {
    // A previewed building is a sibling of the real ones, so it does not inherit from the slot's
    // place and needs the position from GetPosition.
    return &city.BuildingsRoot->Place();
  }
  return AttachPlace() ? AttachPlace() : &city.TilesRoot->Place();
}

engine::Vector3 BlankTileView::GetPosition() const {
  // The position is local to the parent chosen in GetTileParent: zero below the slot's place, and
  // the place's own local position when a preview hangs below the buildings' root.
  return displayMode == DisplayMode::Preview && AttachPlace() ? AttachPlace()->LocalPosition()
                                                              : engine::Vector3(0);
}

void BlankTileView::OnClick(engine::SceneObject&) {
  // While a building request for this slot is under way, a tap does nothing, so a second building
  // cannot be chosen for it.
  if (ModuleRefer::BuildingsModule().IsBuildingSending(SlotId())) {
    return;
  }
  RaiseEvent(BlankSlotClickEvent(SlotId()));
  Open<BuildingSelectUIMediator>({.i_slot_id = SlotId(), .targetSlot = GetAttachRoot()});
  SoundManager::Instance().PlayUI(PrefabPathConstant::SFX_CITY_CLICK_SPACE);
}
