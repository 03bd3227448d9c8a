// Opens the mini map, and lays its slices around one kingdom after another.
#include "game/features/kingdom/mini_map/mini_map_scene.h"

#include "framework/core/n_logger.h"
#include "game/base/kingdom_events.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/scene_refer.h"
#include "game/features/kingdom/grid/static_map_data.h"
#include "game/features/kingdom/mini_map/mini_map_camera.h"
#include "game/features/kingdom/mini_map/mini_map_controller.h"
#include "game/features/kingdom/mini_map/mini_map_module.h"
#include "game/features/kingdom/world_map/world_module.h"
#include "game/features/player/player_module.h"
#include "game/shell/scene_states.h"
#include "game/ui/scene/touch_circle_window.h"

// Creates the root object on entering, asks for the map data of one kingdom, and then lays nine
// slices around it. Data and slices may arrive later through callbacks, so the centre is activated
// only once m_Controllers holds nine slices. A switch to another kingdom takes the same path, from
// UpdateMiniMap through Load9Slices to ActivateCenter, and reuses the former slices from a pool.
// On leaving, Release runs before the root is destroyed, as it takes the camera off the gesture
// listeners.
REGISTER_COMPONENT(MiniMapSystem);

namespace {

/// From the centre to each slice.
const WorldCoordinate SliceOffsets[] = {{0, 0},  {-1, 0}, {1, 0},   {0, 1}, {0, -1},
                                        {-1, 1}, {1, 1},  {-1, -1}, {1, -1}};

}  // namespace

MiniMapScene* SceneRefer::MiniMapScene() {
  return SceneManager::Instance().GetScene<::MiniMapScene>().get();
}

void MiniMapScene::EnterScene(const std::any& para) {
  engine::SceneObject* root =
      GameObjectCreateHelper::CreateTemplateGameObject(PrefabPathConstant::TEMPLATE_MINI_MAP_SYSTEM, nullptr);
  _miniMapSystem = root ? root->Get<::MiniMapSystem>() : nullptr;
  // The cast throws std::bad_any_cast when `para` holds anything but a MiniMapParam.
  if (_miniMapSystem) _miniMapSystem->Initialize(std::any_cast<MiniMapParam>(para));
}

void MiniMapScene::ExitScene(const std::any&) {
  // The member is emptied first, so IsReady is already false while the system releases itself, and
  // a second exit finds nothing to do.
  if (const auto system = std::exchange(_miniMapSystem, nullptr)) {
    system->Release();
    GameObjectCreateHelper::DestoryGameObject(&system->Object());
  }
}

void MiniMapSystem::Describe(engine::ComponentDescription<MiniMapSystem>& type) {
  type.Field("camera", &MiniMapSystem::TheCamera);
}

void MiniMapSystem::Initialize(const MiniMapParam& param) {
  _param = param;
  const int64_t kid = param.ReturnsToKingdom() ? param.returnLocation.K : ModuleRefer::PlayerModule().Kid();
  ModuleRefer::MiniMapModule().GetMapData(kid, Weakly<bool>(this, [this, kid] {
                                            if (Object().ActiveSelf())
                                              UpdateMiniMap(kid,
                                                            To<&MiniMapSystem::OnLoadKingdomMapEnd>(this));
                                          }));
  TheCamera->MoveTo(param.StartLocation().X, param.StartLocation().Y);
  GestureManager::Instance().AddListener(TheCamera.Get());
}

void MiniMapSystem::Release() {
  Destroy9Slices();
  GestureManager::Instance().RemoveListener(TheCamera.Get());
  Object().SetActive(false);  // it is destroyed at the end of the frame; an answer may come before
}

MiniMapCamera& MiniMapSystem::Camera() const {
  return *TheCamera;
}

engine::Quaternion MiniMapSystem::FlagRotation() const {
  return TheCamera->Place().Rotation();
}

void MiniMapSystem::OnLoadKingdomMapEnd(bool isLoaded) {
  if (!isLoaded) return;
  // Taps are connected only here, after ActivateCenter has given the camera its centre slice and
  // kingdom.
  TheCamera->OnClicked = To<&MiniMapSystem::OnMiniCameraClicked>(this);
  const Coordinate start = _param.StartLocation();
  TheCamera->MoveTo(start.X, start.Y);
  TouchCircleUtils::CloseKingdomTouchCircle();
}

void MiniMapSystem::OnMiniCameraClicked(const Coordinate& location) {
  // The local copy keeps the callback alive through its own call, whatever becomes of _param
  // meanwhile.
  const auto leave = _param.callback;  // it ends the scene
  leave(std::string(TypeName<KingdomState>()), location);
}

void MiniMapSystem::UpdateMiniMap(int64_t centerKid, Delegate<void(bool)> callback) {
  const auto kingdom = ModuleRefer::WorldModule().FindKingdomByID(centerKid);
  // An unknown kingdom is refused before Load9Slices, so the slices of the present centre stay
  // where they are.
  if (!kingdom) {
    callback(false);
    return;
  }
  Load9Slices({kingdom->KingdomX(), kingdom->KingdomY()}, Weakly(this, [this, kingdom, callback] {
                ActivateCenter(kingdom);
                callback(true);
              }));
}

void MiniMapSystem::ActivateCenter(const std::shared_ptr<ActiveKingdom>& kingdom) {
  const WorldModule& world = ModuleRefer::WorldModule();
  const auto neighbour = [&](int32_t dx, int32_t dy) {
    return world.FindKingdomByLocation(kingdom->KingdomX() + dx, kingdom->KingdomY() + dy);
  };
  const auto myKingdom = world.FindKingdomByID(ModuleRefer::PlayerModule().Kid());
  _currentCenter->Activate(kingdom == myKingdom);
  // For a centre at (5, 3) these are the kingdoms at (4, 3), (6, 3), (5, 2) and (5, 4), in this
  // order.
  _currentCenter->UpdateArrow(neighbour(-1, 0), neighbour(1, 0), neighbour(0, -1), neighbour(0, 1));
  TheCamera->Center = _currentCenter;
  TheCamera->Kingdom = kingdom;
  for (const auto& slice : m_Controllers) slice->MarkMyKingdom(myKingdom.get());
  // Raised last, so that listeners find the camera and the slices already set to the new centre.
  RaiseEvent(MiniMapCenterKingdomChangedEvent(kingdom));
}

void MiniMapSystem::SwitchKingdom(const ActiveKingdom& kingdom) {
  // The flight has to wait for the slices, because its target is computed by the new centre slice.
  UpdateMiniMap(kingdom.k, Weakly<bool>(this, [this](bool isLoaded) {
                  if (!isLoaded) return;
                  const MapDimensions& map = ModuleRefer::StaticMapDataModule().Terrains();
                  TheCamera->SwitchKingdom(
                      _currentCenter->ConvertXYToWorldPoint(map.TilesPerMapX / 2, map.TilesPerMapY / 2));
                }));
}

void MiniMapSystem::Load9Slices(const WorldCoordinate& center, Delegate<void()> complete) {
  // Must come before the loop, which takes its slices from the pool that this call fills.
  Clear9Slices();
  for (const WorldCoordinate& offset : SliceOffsets) {
    const auto take = Weakly<engine::SceneObject*>(this, [=, this](engine::SceneObject* object) {
      MiniMapController* slice = LoadSlice(object, center + offset);
      // The centre is known by its offset and not by its turn, since created objects may come in
      // another order than they were asked for.
      if (offset == WorldCoordinate()) _currentCenter = slice;
      // Whichever slice is the ninth completes the load. Pooled slices are taken at once, so with
      // nine of them `complete` runs before Load9Slices returns.
      if (m_Controllers.size() == std::size(SliceOffsets)) complete();
    });
    if (_miniMapPool.empty()) {
      _helper.CreateGameObject(PrefabPathConstant::MINI_MAP_KINGDOM, &Place(), take);
    } else {
      engine::SceneObject& pooled = _miniMapPool.back()->Object();
      _miniMapPool.pop_back();
      take(&pooled);
    }
  }
}

MiniMapController* MiniMapSystem::LoadSlice(engine::SceneObject* object, const WorldCoordinate& zone) {
  auto* slice = object ? object->Get<MiniMapController>() : nullptr;
  if (!slice) {
    NLogger::Error(object ? "LoadSlice: MiniMapController is null." : "LoadSlice: go is null.");
    return nullptr;
  }
  slice->Reset(zone.X, zone.Y);
  m_Controllers.emplace_back(slice);
  return slice;
}

void MiniMapSystem::Clear9Slices() {
  _miniMapPool.insert(_miniMapPool.end(), m_Controllers.begin(), m_Controllers.end());
  m_Controllers.clear();
  // An object still due for the former centre would otherwise join the new slices with an old zone
  // and count towards the nine.
  _helper.CancelAllCreate();
}

void MiniMapSystem::Destroy9Slices() {
  // Moves the slices in use to the pool as well, so that the one loop below releases both kinds.
  Clear9Slices();
  for (const auto& slice : std::exchange(_miniMapPool, {})) {
    slice->Release();
    GameObjectCreateHelper::DestoryGameObject(&slice->Object());
  }
}
