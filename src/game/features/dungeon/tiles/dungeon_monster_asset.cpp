// Brings the monsters of a room into the scene.
#include "data/config/dungeon_monster.h"
#include "data/db/dungeon.h"
#include "engine/render/scene_renderer.h"
#include "framework/core/n_logger.h"
#include "game/features/dungeon/exploration/dungeon_avatar.h"
#include "game/features/dungeon/maze/dungeon_grid.h"
#include "game/features/dungeon/tiles/dungeon_grid_view.h"
#include "game/features/dungeon/tiles/dungeon_tile_assets.h"
#include "game/features/dungeon_run/squad/base_dungeon_actor.h"

// Places the living monsters of a room while its tile is shown. Show merges the run's saved hit
// points into the room's data and requests a model for each monster left; OnLoaded later places
// the model, adds an actor to the shared list and switches the drawing off if fog covers it.
// OnSightChanged switches it on once the fog has gone. Hide undoes all of this, including requests
// still under way.
void DungeonRoomTileAssetMonster::Show(DungeonTileView& view) {
  DungeonTileAsset::Show(view);
  const DungeonRoom* room = Room();
  const auto element = room ? room->GetElement<DungeonElementMonster>() : nullptr;
  if (!element) {
    return;
  }
  const auto run = DBRefer::DungeonDatabase().GetMyDungeon(DungeonData().isSecret);
  const auto given = run ? run->GetMonsterOverrideData(room->index) : nullptr;
  // A copy, because entries are taken out as they are used.
  std::vector<DungeonActorData> overrides = given ? *given : std::vector<DungeonActorData>();
  for (const auto& [cell, monster] : element->monsters) {
    const auto data = monster->actorData;
    const auto wounded = std::ranges::find(overrides, data->i_monster, &DungeonActorData::i_monster);
    if (wounded != overrides.end()) {
      data->hp = wounded->hp;
      // Each entry serves one monster. With two of the same i_monster and saved hp of 30 and 0,
      // the first gets 30 and the second 0, so only the first is placed.
      overrides.erase(wounded);
    }
    const auto* row = ConfigRefer::DungeonMonsterConfig().Find(data->i_monster);
    if (data->hp <= 0 || !row) {
      continue;
    }
    const std::string path = DungeonConstants::AVATAR_PATH + row->Model;
    const engine::Vector3 position = Grid().GetCellCenter(cell);
    // The model may arrive after this method has returned, so the callback holds its own copies of
    // the path, the data and the position.
    _helper.CreateGameObject(
        path, GameObjectCreateHelper::Callback::While(
                  this, [=, this](engine::SceneObject* model) { OnLoaded(path, data, position, model); }));
  }
}

void DungeonRoomTileAssetMonster::OnLoaded(const std::string& path,
                                           const std::shared_ptr<DungeonActorData>& data,
                                           engine::Vector3 position, engine::SceneObject* model) {
  if (!model) {
    NLogger::ErrorChannel("DungeonRoomTileAssetMonster",
                          "[DungeonRoomTileAssetMonster]OnLoaded: failed to load prefab at {0}.", path);
    return;
  }
  model->Place().SetParent(GridView().GetRoot(), false);
  model->Place().SetLocalPosition(position);
  auto& avatar = model->GetOrAdd<DungeonAvatar>();
  _monsters->push_back(std::make_shared<MonsterActor>(avatar, *data));
  _avatars.emplace_back(&avatar);
  // Must follow the placing, as the test goes by the avatar's position.
  if (IsInFog(avatar)) {
    SetDrawn(avatar, false);
    _unseen.emplace_back(&avatar);
  }
}

bool DungeonRoomTileAssetMonster::IsInFog(const DungeonAvatar& monster) const {
  constexpr int32_t Reach = 2;  // of a large one, in cells
  return GridView().IsInFog(Grid().GetCell(monster.Position()), Reach);
}

// Touches only the renderers; the object and its actor stay in place while unseen.
void DungeonRoomTileAssetMonster::SetDrawn(const DungeonAvatar& monster, bool isDrawn) {
  for (auto* renderer : monster.Object().GetAllInChildren<engine::SceneRenderer>(true)) {
    renderer->SetEnabled(isDrawn);
  }
}

// A monster leaves the list once it is drawn, so fog that returns does not hide it again. Avatars
// that no longer exist are dropped too.
void DungeonRoomTileAssetMonster::OnSightChanged() {
  std::erase_if(_unseen, [this](const Ref<DungeonAvatar>& monster) {
    if (monster && IsInFog(*monster)) {
      return false;
    }
    if (monster) SetDrawn(*monster, true);
    return true;
  });
}

void DungeonRoomTileAssetMonster::Hide() {
  // Comes first, or a late model would end up in the new list after the old one was cleared.
  _helper.CancelAllCreate();
  // A fight that runs keeps its list: with an empty one it would count as won.
  const auto monsters = std::exchange(_monsters, std::make_shared<DungeonActorList>());
  for (const auto& monster : *monsters) monster->Release();
  for (const auto& avatar : _avatars) {
    if (avatar) GameObjectCreateHelper::DestoryGameObject(&avatar->Object());
  }
  _avatars.clear();
  _unseen.clear();
}

void DungeonRoomTileAssetMonster::Refresh() {
  Hide();
  Show(TileView());
}
