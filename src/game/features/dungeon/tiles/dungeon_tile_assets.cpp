// What each part of a tile shows.
#include "game/features/dungeon/tiles/dungeon_tile_assets.h"

#include "engine/animation/animation.h"
#include "engine/math/random.h"
#include "engine/physics/collider.h"
#include "game/base/common_constant.h"
#include "game/base/dungeon_events.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/dungeon/exploration/dungeon_utils.h"
#include "game/features/dungeon/exploration/room_mediators.h"
#include "game/features/dungeon/maze/dungeon_grid.h"
#include "game/features/dungeon/tiles/dungeon_grid_view.h"
#include "game/features/dungeon/tiles/dungeon_tile_view.h"

namespace {

// Chooses, spawns and removes the pooled objects that show the parts of a tile. Show stores the
// view, asks the subclass for a template name and sends a request to the pool; OnArrived then
// places the object, lets the subclass set it up and hands the tile to its components. Hide undoes
// either stage, a request under way or an object in place. The lookups of grid, theme, cell, door
// and room go through the stored view, so Show must have run before them.
GameObjectPool& TilePool() {
  return GameObjectPoolManager::Instance().GetPool(PoolUsage::DUNGEON);
}

std::string NameAt(const std::vector<std::string>& names, size_t index) {
  // An index past the end gives an empty name, which Show takes as nothing to show, so callers
  // need not check the list's size first.
  return index < names.size() ? names[index] : "";
}

/// On all of an object's animations that have the clip. `from` is a share of its length.
void PlayClip(const engine::SceneObject& object, const std::string& clip, float speed, float from) {
  for (engine::Animation* animation : object.GetAllInChildren<engine::Animation>(true)) {
    // An animation without the clip is left alone, neither stopped nor changed in speed.
    if (animation->Length(clip) <= 0) continue;
    animation->Stop();
    animation->speed = speed;
    animation->Play(clip);
    // The time is set after Play so that the start chosen here holds. With speed 0 the object just
    // keeps that pose: from 1 on a clip of 2 seconds holds it at second 2, its end.
    animation->SetTime(from * animation->Length(clip));
  }
}

}  // namespace

DungeonGridView& DungeonTileAsset::GridView() const {
  return _tileView->GridView();
}

DungeonGrid& DungeonTileAsset::Grid() const {
  return *GridView().Grid();
}

const DungeonData& DungeonTileAsset::DungeonData() const {
  return Grid().DungeonData();
}

const DungeonTheme& DungeonTileAsset::Theme() const {
  return *DungeonData().theme;
}

const DungeonCell& DungeonTileAsset::Cell() const {
  // The grid is read through a const reference, so a lookup here can't pick an overload of GetCell
  // that allows changes.
  return std::as_const(Grid()).GetCell(_tileView->Location());
}

const DungeonDoor* DungeonTileAsset::Door() const {
  const auto& [x, y] = _tileView->Location();
  return Grid().GetDoor(x, y);
}

DungeonRoom* DungeonTileAsset::Room() const {
  const auto& [x, y] = _tileView->Location();
  return Grid().GetRoom(x, y);
}

bool DungeonTileSingleAsset::IsDisabled() const {
  return !Cell().Enabled();
}

void DungeonTileSingleAsset::Show(DungeonTileView& view) {
  // Comes first because IsDisabled and GetPrefabName read the cell through the view stored here.
  DungeonTileAsset::Show(view);
  // An object in place or a request under way makes a second Show do nothing. A disabled cell
  // shows nothing either, unless the subclass turns HiddenWhenDisable off.
  if (_asset || _request || (HiddenWhenDisable() && IsDisabled())) {
    return;
  }
  const std::string name = GetPrefabName();
  if (name.empty()) {
    return;
  }
  GameObjectPool& pool = TilePool();
  // Create gets the bare name only, so the path that belongs to it is registered beforehand.
  pool.AddRouteMapping(name, GetPrefabPath() + name);
  _request =
      pool.Create(name, GridView().GetRoot(),
                  GameObjectRequestCallback::While(
                      this, [this](engine::SceneObject* object, const std::any&) { OnArrived(object); }),
                  {}, GetPriority(), true);
}

void DungeonTileSingleAsset::OnArrived(engine::SceneObject* object) {
  // Cleared before the null check: after a failed load neither request nor object is left, and a
  // later Show can ask again.
  _request = nullptr;
  if (!object) {
    return;
  }
  _asset = object;
  // The parent is set before the position, which is local to the grid's root.
  object->Place().SetParent(GridView().GetRoot(), false);
  object->Place().SetLocalPosition(TileView().Position());
  OnAssetCreated();
  UpdateMediators();
}

void DungeonTileSingleAsset::Hide() {
  if (_asset) {
    // The components are reset while the member still holds the object, since ResetMediators reads
    // it without a null check. Only then is the member emptied and the object given back to the
    // pool.
    ResetMediators();
    TilePool().Destroy(std::exchange(_asset, nullptr).Get());
  }
  if (_request) {
    // The request is marked as cancelled and let go at once, so that a following Show isn't held
    // back by it.
    std::exchange(_request, nullptr)->cancel = true;
  }
}

// Builds the part anew. After Hide there is neither object nor request, so Show passes its guard
// and asks for the name again, which may differ by now.
void DungeonTileSingleAsset::Refresh() {
  Hide();
  Show(TileView());
}

void DungeonTileSingleAsset::UpdateMediators() {
  // A stateful asset can be refreshed before its object has come. Nothing is lost then, as
  // OnArrived calls this again.
  if (_asset) {
    for (auto* component : _asset->GetAllInChildren<IDungeonTileComponent>())
      component->SetData(TileView().GetTile());
  }
}

void DungeonTileSingleAsset::ResetMediators() {
  for (auto* component : _asset->GetAllInChildren<IDungeonTileComponent>()) component->Reset();
}

void DungeonTileScenery::OnSightChanged() {
  // Without an object there is nothing to switch. OnAssetCreated calls this too, so an object that
  // arrives under fog starts switched off.
  if (Asset()) {
    Asset()->SetActive(!GridView().IsInFog(Cell()));
  }
}

std::string DungeonCellTileAssetWall::GetPrefabName() const {
  const DungeonCell& cell = Cell();
  // Only a cell whose ReferenceID is -1 gets a wall object; for others the name is empty and Show
  // stops there.
  return cell.ReferenceID == -1
             ? DungeonUtils::RandomCellPresentation(DungeonData(), DungeonCellType::Wall, 0, cell.CellWidth,
                                                    cell.CellHeight, cell.CellAxis, cell.RandomSeed)
             : "";
}

/// The camera sees two sides of a wall.
void DungeonCellTileAssetWall::OnSightChanged() {
  DungeonTileScenery::OnSightChanged();
  if (!Asset()) {
    return;
  }
  // Asks about the strip of cells next to the wall on each side. A wall at (5, 3) that is 2 wide
  // and 4 high asks for its left stones with (4, 3), 1 by 4, and for its lower ones with (5, 2), 2
  // by 1.
  const auto& [x, y] = TileView().Location();
  const auto show = [this](const char* side, bool isHidden) {
    // A template without this child is skipped.
    if (engine::Transform* stones = Asset()->Place().Find(side)) {
      stones->Object().SetActive(!isHidden);
    }
  };
  show("p_left", GridView().HidesWallBehind({x - 1, y}, 1, Cell().CellHeight));
  show("p_down", GridView().HidesWallBehind({x, y - 1}, Cell().CellWidth, 1));
}

std::string DungeonCellTileAssetBlock::GetPrefabName() const {
  const auto& pieces = Theme().ruinedWalls;
  // Drawn from the shared generator without a seed of the cell, so a Refresh may bring another
  // piece. An empty list gives an empty name whatever the index is.
  return NameAt(pieces,
                static_cast<size_t>(engine::SharedRandom().Range(0, static_cast<int32_t>(pieces.size()))));
}

std::string DungeonCellTileAssetDecorate::GetPrefabName() const {
  const DungeonCell& cell = Cell();
  // Unlike walls, which pass 0, decorations are chosen with the cell's distance to the wall as
  // well.
  return DungeonUtils::RandomCellPresentation(DungeonData(), DungeonCellType::Decorate, cell.WallDistance(),
                                              cell.CellWidth, cell.CellHeight, cell.CellAxis,
                                              cell.RandomSeed);
}

std::string DungeonCellTileAssetDoor::GetPrefabName() const {
  const DungeonDoor* door = Door();
  // A missing door and one on another axis than the vertical share the horizontal effect.
  if (!door || door->doorAxis != DoorAxis::Vertical) {
    return PrefabPathConstant::VFX_DUNGEON_BORDER_FIRE_HORIZIONAL;
  }
  const auto& [x, y] = TileView().Location();
  // Only a vertical door gets this far. At (4, 7) it looks at (3, 7) and (5, 7), and a door cell
  // on either side makes it the crossing effect.
  const bool crosses = Grid().IsCellTypeOf(x - 1, y, DungeonCellType::Door) ||
                       Grid().IsCellTypeOf(x + 1, y, DungeonCellType::Door);
  return crosses ? PrefabPathConstant::VFX_DUNGEON_BORDER_FIRE_CROSS
                 : PrefabPathConstant::VFX_DUNGEON_BORDER_FIRE_VERTICAL;
}

std::string DungeonCellTileAssetDrain::GetPrefabName() const {
  const auto& layer = Cell().AdditiveLayer;
  const auto& pieces = Theme().drain;
  const bool isHere = Cell().ReferenceID == -1 && layer && layer->referenceID == -1 &&
                      layer->additiveLayerType == AdditiveLayerType::Decorate;
  // Piece 1 is for the vertical axis and piece 0 for any other, hence the need for two. The layer
  // is read here only once isHere has shown that it exists.
  return isHere && pieces.size() > 1 ? pieces[layer->cellAxis == DungeonCellAxis::Vertical ? 1 : 0] : "";
}

std::string DungeonCellTileAssetBorder::GetPrefabName() const {
  const auto& layer = Cell().AdditiveLayer;
  return layer && layer->additiveLayerType == AdditiveLayerType::Edge ? Theme().border.Get(layer->cellAxis)
                                                                      : "";
}

std::string DungeonCellTileAssetTreasure::GetPrefabName() const {
  // The room at the end of the grid gets the big box, all others the small one.
  return Cell().RoomIndex() == Grid().EndRoomIndex() ? Theme().bigBox : Theme().smallBox;
}

std::string DungeonCellTileAssetTreasureDoor::GetPrefabName() const {
  const DungeonDoor* door = Door();
  const auto& pieces = Theme().treasureDoorC;
  // Both lists must be there, since the door's axis decides below which of them is read.
  if (!door || pieces.size() < 2) {
    return "";
  }
  // -1 means that no look has been drawn yet. The first treasure door to get here draws it by its
  // cell's seed, which also reseeds the shared generator; later doors reuse the index. It is drawn
  // by the size of the first list but used on either, and NameAt gives an empty name if the
  // vertical one is shorter.
  if (_doorIndex == -1) {
    engine::SharedRandom().Seed(Cell().RandomSeed);
    _doorIndex = engine::SharedRandom().Range(0, static_cast<int32_t>(pieces[0].size()));
  }
  return NameAt(pieces[door->doorAxis == DoorAxis::Vertical ? 1 : 0], static_cast<size_t>(_doorIndex));
}

void DungeonCellTileAssetTreasureDoor::OnAssetCreated() {
  const DungeonDoor* door = Door();
  const bool isOpen = door && !door->enabled;
  // Speed 0 holds a pose instead of playing: the end of the clip for a door that is already open,
  // its start for a shut or missing one.
  PlayClip(*Asset(), Theme().treasureDoorAnimation, 0, isOpen ? 1 : 0);
}

void DungeonCellTileAssetTreasureDoor::Disable() {
  // If the object hasn't come yet nothing is played; OnAssetCreated takes the pose from the door's
  // state when it arrives.
  if (Asset()) {
    PlayClip(*Asset(), Theme().treasureDoorAnimation, 1, 0);
  }
}

std::string DungeonCellTileAssetJamb::NameFor(const std::vector<std::string>& pieces) const {
  const DungeonDoor* door = Door();
  return door ? NameAt(pieces, door->doorAxis == DoorAxis::Vertical ? 1 : 0) : "";
}

void DungeonRoomTileAssetPlatform::Show(DungeonTileView& view) {
  DungeonRoomTileAsset::Show(view);
  // Hide takes the listener off again, so the two belong in pairs. The inherited Refresh runs
  // through both overrides and thus keeps the pair whole.
  EventManager::Instance().AddListener(BeastDungeonNextAnimationEvent::NAME,
                                       To<&DungeonRoomTileAssetPlatform::OnNextAnimation>(this));
}

void DungeonRoomTileAssetPlatform::Hide() {
  DungeonRoomTileAsset::Hide();
  EventManager::Instance().RemoveListener(BeastDungeonNextAnimationEvent::NAME,
                                          To<&DungeonRoomTileAssetPlatform::OnNextAnimation>(this));
}

void DungeonRoomTileAssetPlatform::OnNextAnimation(const IEvent& event) {
  const auto* next = dynamic_cast<const BeastDungeonNextAnimationEvent*>(&event);
  // The event reaches every listening platform, and each answers only for its own room. One whose
  // object hasn't come ignores it.
  if (Asset() && next && next->roomIndex == Grid().RoomCoord2Index(TileView().Location())) {
    PlayMove();
  }
}

void DungeonRoomTileAssetPlatform::Play(float speed, float from) {
  // Needs the object in place: OnAssetCreated runs after it is set, and OnNextAnimation checks for
  // it before PlayMove.
  PlayClip(*Asset(), Theme().entranceAnimation, speed, from);
}

void DungeonRoomTileAssetEntrance::OnAssetCreated() {
  for (engine::Collider* collider : Asset()->GetAllInChildren<engine::Collider>(true))
    collider->SetEnabled(false);
  // The clip's start is the closed hatch and its end the open one. A room whose hatch was closed
  // before is thus shown closed without playing the move again.
  Play(0, Room() && Room()->hasClosedHatch ? 0 : 1);
}

void DungeonRoomTileAssetEntrance::PlayMove() {
  // Runs the clip backwards from its end, so the open hatch closes. The flag set below lets a
  // later OnAssetCreated pose it closed.
  Play(-1, 1);
  if (DungeonRoom* room = Room()) {
    room->hasClosedHatch = true;
  }
}

void DungeonRoomTileAssetNext::OnAssetCreated() {
  // Held at the start of the clip until PlayMove runs it forwards.
  Play(0, 0);
  const DungeonRoom* room = Room();
  auto* platform = Asset()->GetInChildren<DungeonPlatformMediator>(true);
  if (room && platform) {
    // The way counts as open once the room has neither a monster nor a treasure left.
    platform->DisplayOpenEffect(!room->GetElement(DungeonElementType::Monster) &&
                                !room->GetElement(DungeonElementType::Treasure));
  }
}

std::string DungeonRoomTileAssetGodLight::GetPrefabName() const {
  const DungeonRoom* room = Room();
  // A room may lack the light or its record, and either case gives an empty name.
  return room && room->hasGodLight && room->godLight ? room->godLight->name : "";
}
