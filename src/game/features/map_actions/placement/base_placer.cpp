// Shows, drags and checks a footprint on the map.
#include <algorithm>
#include <cmath>

#include "engine/camera/camera.h"
#include "engine/render/sprite_renderer.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/features/kingdom/grid/grid_map_system.h"
#include "game/features/kingdom/kingdom_camera.h"
#include "game/features/kingdom/kingdom_scene.h"
#include "game/features/kingdom/tiles/map_tile.h"
#include "game/features/map_actions/placement/place_banners.h"
#include "game/features/map_actions/placement/placers.h"

using engine::Vector3;

namespace {

constexpr engine::Color COLOR_NORMAL{0, 1, 0.173f, 1};
constexpr engine::Color COLOR_INVALID{1, 0, 0, 1};

constexpr engine::Color MODEL_COLOR{1, 1, 1, 0.75f};  // the squares show through it

void Paint(engine::SceneObject& block, engine::Color color) {
  // An object without a sprite is left as it is.
  if (auto* sprite = block.GetInChildren<engine::SpriteRenderer>(true)) sprite->SetColor(color);
}

/// Over all that stands on the map.
void Raise(engine::SceneObject& object, int order) {
  if (auto* sprite = object.GetInChildren<engine::SpriteRenderer>(true)) {
    sprite->sortingLayer = engine::SortingLayer::ByName("HUD");
    sprite->sortingOrder = order;
  }
}

}  // namespace

// The banner's parameter is made once and shared. MoveTo writes the mount point into this same
// object, so it must not be replaced while a banner is open.
BasePlacer::BasePlacer(const WorldCoordinate& initCoordinate)
    : _coordinate(initCoordinate), _bannerPlace(std::make_shared<PlaceBannerParameter>()) {}

GridMapSystem* BasePlacer::Map() const {
  const KingdomScene* scene = SceneRefer::KingdomScene();
  return scene ? scene->GridMap() : nullptr;
}

KingdomCamera* BasePlacer::Camera() const {
  const KingdomScene* scene = SceneRefer::KingdomScene();
  return scene ? scene->KingdomCamera() : nullptr;
}

void BasePlacer::CreateBaseResource() {
  _helper.CreateGameObject("highlight_teleport",
                           Weakly<engine::SceneObject*>(this, [this](engine::SceneObject* root) {
                             // The root arrives later, and the kingdom scene may have gone by
                             // then. Setup and what it calls use the map and the camera without a
                             // test, so both are checked here.
                             if (root && Map() && Camera()) Setup(*root);
                           }));
}

void BasePlacer::Setup(engine::SceneObject& root) {
  _rootGo = &root;
  root.Place().SetParent(Map()->Parent(), false);
  // This comes before the banner is opened, so that the mount point is already right when the
  // banner first reads it.
  MoveTo(MapUtils::CalculatePosition(_coordinate, Map()->StaticTerrains()));
  _banner = CreateBanner(_bannerPlace);
  if (_banner) _banner->FixPosition(GetSizeX(), GetSizeY());
  // A drag shall move the footprint and not the view. Release turns this on again.
  Camera()->enableDragging = false;

  // Each tile requests its own square, so a footprint of 3 by 3 makes nine requests. The lambda
  // copies x and y because a square may arrive when the loop is long over.
  for (int32_t x = 0; x < GetSizeX(); ++x) {
    for (int32_t y = 0; y < GetSizeY(); ++y) {
      _helper.CreateGameObject("tile_square_1",
                               Weakly<engine::SceneObject*>(this, [this, x, y](engine::SceneObject* block) {
                                 if (block) AddBlock(*block, x, y);
                               }));
    }
  }
  _helper.CreateGameObject(GetPrefabPath(),
                           Weakly<engine::SceneObject*>(this, [this](engine::SceneObject* model) {
                             if (model) AddModel(*model);
                           }));
  // Squares arrive one by one and tiles change under a resting footprint, so colours and banner
  // are renewed in every frame and not only after a drag.
  _listeners.EveryFrame(&BasePlacer::CheckCollider);
  // The player may have gone elsewhere while all this was loading. Nothing can be dragged until he decides.
  if (!IsInReach()) Camera()->LookAt(_bannerPlace->mountPoint);
}

void BasePlacer::AddBlock(engine::SceneObject& block, int32_t x, int32_t y) {
  const auto& map = Map()->StaticTerrains();
  block.Place().SetParent(_rootGo->Place().Find("tiles"), false);
  // The place is relative to the root, so the squares follow it without being moved themselves.
  // Square (2, 1) lies two tile widths along x and one tile depth along z.
  block.Place().SetLocalPosition({x * map.UnitsPerTileX, 0, y * map.UnitsPerTileY});
  Paint(block, COLOR_NORMAL);
  Raise(block, 0);
  _blocks.emplace_back(&block);
}

void BasePlacer::AddModel(engine::SceneObject& model) {
  model.Place().SetParent(_rootGo->Place().Find("city"), false);
  model.Place().SetLocalPosition(Vector3(0));
  Paint(model, MODEL_COLOR);
  Raise(model, 1);
}

void BasePlacer::Drag(const DragGesture& gesture) {
  if (gesture.phase == GesturePhase::Ended) {
    OnDragEnded();
  } else if (gesture.phase == GesturePhase::Updated) {
    OnDragUpdated(gesture);
  }
}

void BasePlacer::OnDragUpdated(const DragGesture& gesture) {
  // CanDrag is asked first, even while the root is loading, since a placer may use the question to
  // tell the player something.
  if (!CanDrag() || !_rootGo) return;
  const KingdomCamera& camera = *Camera();
  // Both screen points are cast onto the ground, and their difference is the way to go. The
  // footprint thus keeps up with the finger at any zoom.
  const Vector3 way =
      camera.GetWorldHitPoint(gesture.position) - camera.GetWorldHitPoint(gesture.lastPosition);
  MoveTo(_rootGo->Place().Position() + way);
  CheckCollider();
  AdjustCamera();
}

void BasePlacer::OnDragEnded() {
  // Turning the position into a tile and back drops the part of a tile that the drag has left
  // over, which snaps the footprint to the grid.
  if (_rootGo) MoveTo(MapUtils::CalculatePosition(Origin(), Map()->StaticTerrains()));
}

void BasePlacer::MoveTo(const Vector3& place) {
  const auto& map = Map()->StaticTerrains();
  // The height is always 0. With tiles of 2 by 2 units, a 3 by 3 footprint at (10, 0, 20) gets its
  // mount point at (13, 0, 23), its middle.
  _rootGo->Place().SetPosition({place.x, 0, place.z});
  _bannerPlace->mountPoint =
      _rootGo->Place().Position() +
      Vector3(GetSizeX() * map.UnitsPerTileX, 0, GetSizeY() * map.UnitsPerTileY) * 0.5f;
}

WorldCoordinate BasePlacer::Origin() const {
  return MapUtils::ConvertTileWorldPositionToWorldCoordinate(_rootGo->Place().Position(),
                                                             Map()->StaticTerrains());
}

void BasePlacer::AdjustCamera() {
  engine::Camera& lens = *Camera()->EngineCamera();
  const Vector3 root = _rootGo->Place().Position();
  const Vector3 seen = lens.WorldToViewport(root);
  // The root is held between 0.2 and 0.8 across the screen and between 0.3 and 0.6 up it. Seen at
  // (0.9, 0.5), it is wanted at (0.8, 0.5); the camera then moves by the distance on the ground
  // between the root and the point now seen there.
  const Vector3 wanted(std::clamp(seen.x, 0.2f, 0.8f), std::clamp(seen.y, 0.3f, 0.6f), seen.z);
  if (wanted == seen) return;
  const Vector3 edge = Camera()->GetWorldHitPoint(lens.ViewportToScreen(wanted));
  lens.Place().SetPosition(lens.Place().Position() + root - edge);
}

Vector3 BasePlacer::OffCentre() const {
  // While the root is loading this counts as centred, so IsInReach and StaysInView both answer
  // true and the placement isn't given up early.
  if (!_rootGo || !Camera()) return Vector3(0);
  const Vector3 seen = Camera()->EngineCamera()->WorldToViewport(_bannerPlace->mountPoint);
  return {seen.x - 0.5f, seen.y - 0.5f, 0};
}

/// The buttons hang below it, and must not get under those of the main screen.
bool BasePlacer::IsInReach() const {
  const Vector3 off = OffCentre();
  // In shares of the screen, the mount point may lie from 0.1 to 0.9 across and from 0.35 to 0.8
  // up.
  return std::abs(off.x) <= 0.4f && off.y <= 0.3f && off.y >= -0.15f;
}

bool BasePlacer::StaysInView() {
  const Vector3 off = OffCentre();
  // More than a whole screen away from the centre in either direction means that the player has
  // left; anything nearer is brought back.
  if (std::max(std::abs(off.x), std::abs(off.y)) > 1) return false;
  if (!IsInReach()) AdjustCamera();
  return true;
}

bool BasePlacer::IsFree(const MapTile& tile) const {
  return tile.InUserKingdom() && tile.ValidForTeleport();
}

void BasePlacer::CheckCollider() {
  if (!_rootGo || !Map()) return;
  bool isCollider = false;
  for (const auto& block : _blocks) {
    const MapTile* tile = Map()->GetReferenceAt(MapUtils::ConvertTileWorldPositionToWorldCoordinate(
        block->Place().Position(), Map()->StaticTerrains()));
    // A tile that the map doesn't have counts as occupied. One such square among nine is enough to
    // report the whole footprint as blocked, though only that square turns red.
    const bool isFree = tile && IsFree(*tile);
    Paint(*block, isFree ? COLOR_NORMAL : COLOR_INVALID);
    isCollider |= !isFree;
  }
  if (_banner) _banner->UpdateBanner(Origin(), isCollider);
}

void BasePlacer::Release() {
  // Pending loads and the frame listener are stopped first, so that neither can touch the
  // footprint while it is taken down.
  _helper.CancelAllCreate();
  _listeners.End();
  if (KingdomCamera* camera = Camera()) camera->enableDragging = true;
  if (_banner) _banner->CloseSelf();
  // Squares and model hang under the root and go with it, so the list only has to be cleared. The
  // null root then makes later drags and checks do nothing.
  GameObjectCreateHelper::DestoryGameObject(_rootGo.Get());
  _rootGo = nullptr;
  _blocks.clear();
}
