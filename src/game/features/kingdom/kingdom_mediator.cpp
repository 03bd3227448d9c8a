/*
 * Joins the kingdom map to the player's taps and to the events and databases that change it.
 * OnRegister binds the listeners and OnRemove undoes that; in between, _state decides who gets a
 * tap: actors and tiles in Normal, cities in KingdomSkill, while PlaceTile leaves the gestures to
 * _basePlacer. Row changes find their tile through the scene's grid map and refresh, fill or clear
 * it. One highlight object is shared by taps, skill aiming and searches, and windows that open
 * hide it again.
 */
#include "game/features/kingdom/kingdom_mediator.h"

#include <cmath>

#include "data/config/city_buff.h"
#include "data/db/alliance.h"
#include "data/db/alliance_hospital.h"
#include "data/db/alliance_portal.h"
#include "data/db/city.h"
#include "data/db/kingdom_map.h"
#include "data/db/march.h"
#include "data/db/user_info.h"
#include "data/db/wonder.h"
#include "engine/physics/pointer_listener.h"
#include "engine/physics/raycast.h"
#include "engine/render/sprite_renderer.h"
#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"
#include "engine/screen.h"
#include "framework/core/sound_manager.h"
#include "framework/ui/ui_events.h"
#include "framework/ui/ui_manager.h"
#include "game/base/event_constant.h"
#include "game/base/kingdom_events.h"
#include "game/base/march_events.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/push_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/kingdom/grid/block_data.h"
#include "game/features/kingdom/grid/fortress_border.h"
#include "game/features/kingdom/grid/grid_map_system.h"
#include "game/features/kingdom/kingdom_camera.h"
#include "game/features/kingdom/kingdom_map_module.h"
#include "game/features/kingdom/kingdom_map_utils.h"
#include "game/features/kingdom/kingdom_scene.h"
#include "game/features/kingdom/kingdom_touch_circle.h"
#include "game/features/kingdom/map_event_trigger.h"
#include "game/features/kingdom/parameters.h"
#include "game/features/kingdom/tiles/map_tile.h"
#include "game/features/map_actions/intelligence/intelligence_module.h"
#include "game/features/map_actions/processors/tile_processor.h"
#include "game/features/march/map/march_system.h"
#include "game/features/march/map/monster_anim_event.h"
#include "game/features/player/player_module.h"
#include "game/shell/goto_utils.h"
#include "sdk/distribution_manager.h"
#include "util/platform/deep_link_util.h"

REGISTER_COMPONENT(KingdomSelectionHighlight);

using engine::Vector3;

namespace {

/// The cities of his kingdom, but not his own.
bool IsTargetOfKing(const MapTile& tile) {
  // An owner id of 0 means that nobody owns the tile. The type isn't tested here;
  // OnKingdomSkillClick has already turned away what isn't a city.
  const PlayerModule& king = ModuleRefer::PlayerModule();
  return tile.OwnerID() > 0 && tile.OwnerID() != king.Uid() && tile.Location().K == king.Kid();
}

/// What has been slain is still seen until its fight is over. For the player it is gone.
bool IsSlain(const MapTile& tile) {
  const Coordinate place = tile.Location();
  // The database loses the row at once, while DelayClearMonsterTile may leave the tile standing,
  // so a monster tile without a row is a slain one.
  return tile.Type() == TileType::Monster &&
         !DBRefer::KingdomMapDatabase().FindCell(place.K, place.X, place.Y);
}

bool IsOwnCity(const MapTile* tile) {
  return tile && tile->Type() == TileType::City && tile->OwnerID() == ModuleRefer::PlayerModule().Uid();
}

void ClearTile(MapTile& tile) {
  tile.ClearSlaveTiles();
  tile.ResetToTerrain();
}

}  // namespace

KingdomMediator::~KingdomMediator() = default;

// The handler is a template argument, so update, delete and recover share this loop. The march
// system has to exist as long as these listeners run.
template <class Event, auto Handler>
void KingdomMediator::OnMarches(const Event& event) {
  for (const MarchRow& row : event.Data) {
    (_scene.MarchSystem()->*Handler)(row);
  }
}

void KingdomMediator::Listen() {
  using Self = KingdomMediator;
  _listeners.Event<KingdomUpdateEvent>(&Self::OnKingdomUpdate);
  _listeners.Event<KingdomDeleteEvent>(&Self::OnKingdomDelete);
  _listeners.Event<MarchUpdateEvent>(&Self::OnMarches<MarchUpdateEvent, &MarchSystem::UpdateMarch>);
  _listeners.Event<MarchDeleteEvent>(&Self::OnMarches<MarchDeleteEvent, &MarchSystem::DeleteMarch>);
  _listeners.Event<MarchRecoverEvent>(&Self::OnMarches<MarchRecoverEvent, &MarchSystem::DeleteMarchAtOnce>);
  _listeners.Event<NotifyAllianceTeleStart>(&Self::OnNotifyAllianceTeleport);
  _listeners.Event(EventConstant::STOP_KINGDOM_BUILDING_PLACE, &Self::StopPlaceTile);
  // Moving the view ends a placement, but not before the placer says that it has left the view.
  _listeners.Event<KingdomLocationChanged>([this] {
    if (_basePlacer && !_basePlacer->StaysInView()) StopPlaceTile();
  });
  _listeners.Event(EventConstant::KINGDOM_TOUCH_CIRCLE_CLOSE, &Self::HideTileHighlight);
  _listeners.Event<KingdomEnterBlockEndEvent>([] { ModuleRefer::IntelligenceModule().ShowBunkers(); });
  _listeners.Event<UIMediatorPreOpenEvent>([this](const UIMediatorPreOpenEvent& event) {
    // The guide's finger comes and goes on that layer while the player looks at a tile.
    if (event.UI_Type != UIMediatorType::TopMostHud) HideTileHighlight();
  });
  _listeners.Event<UIButtonClickEvent>(&Self::OnUIButtonClick);
  _listeners.Event(EventConstant::LYR_RECONNECTED, &Self::OnReload);
  _listeners.Event(EventConstant::JOIN_ALLIANCE, &Self::OnAllianceChanged);
  _listeners.Event(EventConstant::LEAVE_ALLIANCE, &Self::OnAllianceChanged);
  _listeners.Push(PushConstant::TELEPORT, &Self::OnTeleportNotification);
  _listeners.On(DistributionManager::Instance().OnDeeplinkUpdate, &Self::OnDeepLinkUpdate);
  _listeners.On(DBRefer::UserInfoDatabase().OnModify, &Self::OnUserInfoModified);
  _listeners.On(DBRefer::AllianceDatabase().OnModify, &Self::OnAllianceModified);
  _listeners.On(DBRefer::CityDatabase().OnModify, &Self::OnCityModified);
  _listeners.On(DBRefer::AllianceFortressDatabase().OnAdd, &Self::OnFortressAdd);
  // A changed fortress takes the same path as a new one, which adds its border again.
  _listeners.On(DBRefer::AllianceFortressDatabase().OnModify, &Self::OnFortressAdd);
  _listeners.On(DBRefer::AllianceFortressDatabase().OnDelete, &Self::OnFortressDelete);
  _listeners.On(DBRefer::AllianceHospitalDatabase().OnChanged,
                &Self::OnRowChanged<AllianceHospitalDatabaseCell>);
  _listeners.On(DBRefer::GveCampDatabase().OnChanged, &Self::OnRowChanged<GveCampDatabaseCell>);
  _listeners.On(DBRefer::MiniWonderDatabase().OnChanged, &Self::OnRowChanged<MiniWonderDatabaseCell>);
  _listeners.On(DBRefer::AlliancePortalDatabase().OnChanged, &Self::OnRowChanged<AlliancePortalDatabaseCell>);
  _listeners.On(DBRefer::WonderDatabase().OnChanged, &Self::OnRowChanged<WonderDatabaseCell>);
  _listeners.On(DBRefer::WonderTowerDatabase().OnChanged, &Self::OnRowChanged<WonderTowerDatabaseCell>);
}

void KingdomMediator::OnRegister() {
  ModuleRefer::KingdomMapModule();  // it tells of the map's changes
  Listen();
  GestureManager::Instance().AddListener(this);
  // Comes last: marches that are in the database already raise no update of their own, so they are
  // handed to the march system directly.
  InitMyMarches();
}

void KingdomMediator::InitMyMarches() {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  // Stuck marches go before the loop, or they would be drawn with the others.
  DBRefer::MarchDatabase().ClearStuckMarches();
  const auto isOurs = [&](const MarchDatabaseCell& row) {
    return row.IsOurRelatedMarch(player.Uid(), player.AllianceID());
  };
  for (const MarchRow& row : DBRefer::MarchDatabase().All(isOurs)) {
    _scene.MarchSystem()->UpdateMarch(row);
  }
}

void KingdomMediator::OnRemove() {
  // Releases the placer while the scene's listeners are still bound; the rest undoes OnRegister
  // step by step.
  StopPlaceTile();
  _state = State::Normal;
  _listeners.End();
  GestureManager::Instance().RemoveListener(this);
  _helper.CancelAllCreate();
  ModuleManager::Instance().RemoveModule(typeid(KingdomMapModule));
}

void KingdomMediator::OnUIButtonClick(const UIButtonClickEvent& click) {
  // While a skill is aimed, leaving a window doesn't close the circle.
  if (click.leavesWindow && _state != State::KingdomSkill) TouchCircleUtils::CloseKingdomTouchCircle();
}

/// The windows around the map open anew, without the list that belongs to the aiming of a skill.
void KingdomMediator::OnReload() {
  // Has to come before the reload, which closes the skill's windows but knows nothing of _state:
  // taps would go on being taken as aiming.
  if (_state == State::KingdomSkill) StopKingdomSkill();
  KingdomMapUtils::ReloadKingdom();
}

void KingdomMediator::GotoMyCity() {
  GotoUtils::ReturnToMyCity();
}

void KingdomMediator::OnDeepLinkUpdate() {
  DeepLinkUtil::Reset();
  DeepLinkUtil::ExecuteAll();
}

void KingdomMediator::OnClick(const TapGesture& gesture) {
  const Vector3& point = gesture.position;
  const engine::Camera* camera = _scene.EngineCamera();
  // Pixels run from 0 to width - 1, so on a screen 1080 wide x = 1080 is already outside.
  const bool isOnScreen =
      point.x >= 0 && point.y >= 0 && point.x < engine::Screen::Width() && point.y < engine::Screen::Height();
  if (!camera || !isOnScreen) return;
  const engine::Ray ray = camera->ScreenRay(engine::Vector2(point));
  // In Normal, tiles are asked only if no actor has taken the tap. In KingdomSkill actors are
  // passed over, and in PlaceTile the tile is null, so the tap does nothing here.
  if (_state == State::Normal) {
    if (!RaycastActors(ray)) RaycastMapTiles(ray);
  } else if (MapTile* tile = _state == State::KingdomSkill ? TileUnder(ray) : nullptr) {
    OnKingdomSkillClick(*tile);
  }
}

void KingdomMediator::OnDrag(const DragGesture& gesture) {
  if (_state == State::PlaceTile && _basePlacer) _basePlacer->Drag(gesture);
}

/// A banner's icon learns of its taps by itself: the tile behind it must not take them. An army that leaves the
/// player's city or comes home lies over most of it for a while, and leaves it the taps.
bool KingdomMediator::RaycastActors(const engine::Ray& ray) {
  const auto hit = engine::Raycast(ray);
  if (!hit) return false;
  const engine::SceneObject& object = hit->collider->Object();
  auto* trigger = object.Get<MapEventTrigger>();
  if (trigger && IsOwnCity(TileUnder(ray))) return false;
  if (trigger) trigger->OnTap();
  // A PointerListener also counts as a hit, though nothing is called on it here. A collider with
  // neither component lets the tap through to the tiles.
  return trigger || object.Get<engine::PointerListener>();
}

MapTile* KingdomMediator::TileUnder(const engine::Ray& ray) const {
  // A default plane is the ground, y = 0. A ray that doesn't meet it gives no tile.
  const auto distance = engine::Plane().Raycast(ray);
  if (!distance) return nullptr;
  GridMapSystem& map = *_scene.GridMap();
  return map.GetReferenceAt(
      MapUtils::ConvertTileWorldPositionToWorldCoordinate(ray.At(*distance), map.StaticTerrains()));
}

bool KingdomMediator::RaycastMapTiles(const engine::Ray& ray) {
  MapTile* tile = TileUnder(ray);
  // What looks like bare land may be somebody's city until the server has told what stands there.
  const bool isKnown = tile && (tile->Row() || (tile->Block().State() & BlockData::DynamicLoaded) != 0);
  if (isKnown) OnClick(tile);
  return isKnown;
}

void KingdomMediator::OnClick(MapTile* tile) {
  if (!TakesSelection()) return;
  // With a circle open, a tap only closes it, wherever it lands; the next tap selects.
  if (UIManager::Instance().IsOpened(UINameConstant::KingdomTouchCircleUIMediator)) {
    TouchCircleUtils::CloseKingdomTouchCircle();
    HideTileHighlight();
    return;
  }
  if (!tile || IsSlain(*tile)) return;
  auto* processor = TileProcessors::CreateTileEventProcessor(tile->Type());
  // Without a processor, or when it returns no buttons, no circle opens, but the tile is still
  // highlighted.
  if (const auto buttons = processor ? processor->OnClick(TappedTile(*tile)) : std::nullopt) {
    OpenKingdomTouchCircle(*buttons, *tile);
  }
  // Comes after the circle, because a window that opens can raise UIMediatorPreOpenEvent, on which
  // the highlight is hidden.
  ShowTileHighlight(*tile, KingdomConstant::TILE_HIGHLIGHT_NORMAL);
}

std::shared_ptr<KingdomMediator> KingdomMediator::Find() {
  // Null when no mediator is registered under that name or when it is of another type, so callers
  // have to check.
  return std::dynamic_pointer_cast<KingdomMediator>(MediatorManager::Instance().RetrieveMediator(NAME));
}

void KingdomMediator::StartPlaceTile(PlaceType type, const WorldCoordinate& tileCoords,
                                     int32_t i_alliance_building) {
  // An earlier placement ends first. If CreatePlacer then has nothing for this type, the state
  // isn't set to PlaceTile and taps aren't blocked.
  StopPlaceTile();
  _basePlacer = CreatePlacer(type, tileCoords, i_alliance_building);
  if (!_basePlacer) return;
  _state = State::PlaceTile;
  _basePlacer->CreateBaseResource();
}

/// The placer's own banner may be the caller.
void KingdomMediator::StopPlaceTile() {
  if (_state == State::PlaceTile) _state = State::Normal;
  // The member is emptied before Release, so a call that comes back in from there finds no placer
  // and releases nothing twice.
  if (const auto placer = std::exchange(_basePlacer, nullptr)) placer->Release();
}

void KingdomMediator::OnNotifyAllianceTeleport(const NotifyAllianceTeleStart& event) {
  if (_scene.GridMap()) BeginAllianceTeleport(_scene.GridMap()->GetWorldCoordinateAt(event.coord));
}

void KingdomMediator::OnTeleportNotification(const Json& move) {
  // The effect needs all three fields; the bunkers below are cleared for the player's own move
  // even without them.
  if (move.Has("target_kid") && move.Has("target_x") && move.Has("target_y")) {
    PlayMoveInAnimation({move["target_kid"].AsInt(), move["target_x"].AsInt(), move["target_y"].AsInt()});
  }
  if (move["uid"].AsLong() == ModuleRefer::PlayerModule().Uid()) {
    ModuleRefer::IntelligenceModule().ClearBunkers();
  }
}

void KingdomMediator::PlayMoveInAnimation(const Coordinate& place) {
  constexpr float SecondsUntilSeen = 1;
  if (!_scene.GridMap()) return;
  SoundManager::Instance().Create(PrefabPathConstant::SFX_TELEPORT, nullptr);
  // Held back until DelayShowCity runs a second later, so the city doesn't show before the first
  // effect has played for that time.
  if (MapTile* tile = _scene.GridMap()->GetReferenceAt(place)) tile->SetHeldBack(true);
  PlayEffect(PrefabPathConstant::VFX_SCENE_CITYMIGRATE_01, place);
  _listeners.After(SecondsUntilSeen, [this, place] { DelayShowCity(place); });
}

void KingdomMediator::DelayShowCity(const Coordinate& place) {
  // Looked up anew by its place, since the tile from a second ago may no longer be there.
  if (MapTile* tile = _scene.GridMap() ? _scene.GridMap()->GetReferenceAt(place) : nullptr) {
    tile->SetHeldBack(false);
  }
  PlayEffect(PrefabPathConstant::VFX_SCENE_CITYMIGRATE_02, place);
}

/// Such effects end by themselves.
void KingdomMediator::PlayEffect(const char* name, const Coordinate& place) {
  // Uses _effects and not _helper, because hiding the highlight cancels whatever _helper is still
  // creating. The map is checked again in the callback, as it may be gone once the effect arrives.
  _effects.CreateGameObject(
      name, Weakly<engine::SceneObject*>(this, [this, place](engine::SceneObject* effect) {
        if (!effect || !_scene.GridMap()) return;
        effect->Place().SetParent(_scene.GridMap()->Parent(), false);
        effect->Place().SetLocalPosition(
            MapUtils::ConvertTileCoordinateToWorldPosition(place, _scene.GridMap()->StaticTerrains()));
      }));
}

void KingdomMediator::StartKingdomSkill(int32_t skillId) {
  // Otherwise the placer would stay behind when _state changes, and no longer get any drags.
  StopPlaceTile();
  KingdomMapUtils::OpenKingdomSkillHud(skillId);
  _state = State::KingdomSkill;
  _kingdomSkillId = skillId;
}

void KingdomMediator::StopKingdomSkill() {
  HideTileHighlight();
  KingdomMapUtils::ResumeKingdomHud();
  _state = State::Normal;
}

void KingdomMediator::OnKingdomSkillClick(MapTile& tile) {
  // What the last tap opened goes first, so a tap on anything but a city just clears the choice.
  CloseWindow<KingdomSkillChooseCastleTouchUIMediator>();
  HideTileHighlight();
  if (tile.Type() != TileType::City) return;
  // The player's own city and cities of other kingdoms are highlighted below but get no window.
  if (IsTargetOfKing(tile)) {
    Open<KingdomSkillChooseCastleTouchUIMediator>(
        {tile.BoundingBox().Center(), _kingdomSkillId, tile.OwnerID()});
  }
  ShowTileHighlight(tile, KingdomConstant::TILE_HIGHLIGHT_NORMAL);
}

void KingdomMediator::ShowTileHighlight(MapTile& tile, engine::Color color) {
  const WorldCoordinate size = tile.GetSize();
  const Vector3 position = tile.Position();
  if (_tileHighlight) {
    PlaceHighlight(position, size.X, size.Y, color);
    return;
  }
  // Without this, two quick taps could each deliver an object, and the one of the first tap would
  // be left over.
  _helper.CancelAllCreate();  // an earlier one that is still on its way
  // The object may arrive later, so position and size were copied above; the callback doesn't
  // touch the tile, which may have changed by then.
  _helper.CreateGameObject(
      "kingdom_selection_highlight",
      Delegate<void(engine::SceneObject*)>::While(this, [=, this](engine::SceneObject* object) {
        if (!object || !_scene.GridMap()) return;
        object->Place().SetParent(_scene.GridMap()->Parent(), false);
        _tileHighlight = object;
        PlaceHighlight(position, size.X, size.Y, color);
      }));
}

void KingdomMediator::PlaceHighlight(Vector3 position, int32_t sizeX, int32_t sizeY, engine::Color color) {
  _tileHighlight->Place().SetLocalPosition(position);
  if (auto* highlight = _tileHighlight->GetInChildren<KingdomSelectionHighlight>(true))
    highlight->SetData(sizeX, sizeY, color);
  // Shown last, when place, size and colour are right, so it isn't seen where it stood before.
  // Callers make sure that _tileHighlight is set.
  _tileHighlight->SetActive(true);
}

void KingdomMediator::HideTileHighlight() {
  if (_tileHighlight) _tileHighlight->SetActive(false);
  // A highlight that is still being created would otherwise appear after it was meant to be
  // hidden.
  _helper.CancelAllCreate();
}

void KingdomMediator::OnKingdomUpdate(const KingdomUpdateEvent& event) {
  if (!_scene.GridMap()) return;
  for (const auto& row : event.Data)
    if (MapTile* tile = _scene.GridMap()->GetTileAt(row->Location())) {
      tile->SetRow(row);
      tile->FillSlaveTiles();
    }
}

void KingdomMediator::OnKingdomDelete(const KingdomDeleteEvent& event) {
  if (!_scene.GridMap()) return;
  for (const auto& row : event.Data)
    if (MapTile* tile = _scene.GridMap()->GetTileAt(row->Location())) {
      // Only monsters may linger, as their fight can still be running on the map when the row
      // goes.
      tile->Type() == TileType::Monster ? DelayClearMonsterTile(*tile) : ClearTile(*tile);
    }
}

void KingdomMediator::DelayClearMonsterTile(MapTile& tile) {
  constexpr float FightAndDeathSeconds = 15;
  // With no attacker in the monster's animation events and no march tied to the place, there is no
  // fight to wait for, and the tile is cleared at once.
  if (std::ranges::none_of(MapUtils::GetMonsterAnimEvents(&tile), &MonsterAnimEvent::HasAttacker) &&
      !_scene.MarchSystem()->HasMarchRelatedToLocation(tile.Location())) {
    return ClearTile(tile);
  }
  // Keeps the place and not the tile, and clears it only if the database still has no row there: a
  // new monster that came within the 15 seconds stays.
  _listeners.After(FightAndDeathSeconds, [this, place = tile.Location()] {
    // By now the tile may be out of view, or hold something new.
    MapTile* lair = _scene.GridMap()->GetTileAt(place);
    if (lair && !DBRefer::KingdomMapDatabase().FindCell(place.K, place.X, place.Y)) {
      ClearTile(*lair);
    }
  });
}

template <class Row>
void KingdomMediator::OnRowChanged(const std::shared_ptr<Row>& row) {
  // Works for any row type with kid, map_x and map_y; the casts bring their widths down to what
  // Coordinate takes.
  const Coordinate location(static_cast<int32_t>(row->kid), static_cast<int32_t>(row->map_x),
                            static_cast<int32_t>(row->map_y));
  if (MapTile* tile = _scene.GridMap() ? _scene.GridMap()->GetReferenceAt(location) : nullptr)
    tile->Refresh(false);
}

void KingdomMediator::OnCityModified(const std::shared_ptr<CityDatabaseCell>& city) {
  OnRowChanged(city);
}

void KingdomMediator::OnFortressAdd(const std::shared_ptr<AllianceFortressDatabaseCell>& fortress) {
  if (!_scene.GridMap()) return;
  // Also runs for fortresses that are already on the map, since OnModify and OnAllianceChanged
  // lead here too.
  _scene.GridMap()->AddBlockTile<BlockTileAllianceFortressBorder>(fortress);
  if (MapTile* tile = _scene.GridMap()->GetTileAt(fortress->Location())) tile->Refresh(true);
}

void KingdomMediator::OnFortressDelete(const std::shared_ptr<AllianceFortressDatabaseCell>& fortress) {
  if (_scene.GridMap()) _scene.GridMap()->RemoveBlockTile(fortress);
}

/// Colours tell which land, buildings and cities are the player's allies'.
void KingdomMediator::OnAllianceChanged() {
  if (!_scene.GridMap()) return;
  for (const auto& fortress : DBRefer::AllianceFortressDatabase().All()) OnFortressAdd(fortress);
  // Tiles of every alliance are meant, not just the player's: after a change from alliance 7 to 9,
  // the tiles of both need new colours. An id of 0 means no alliance.
  RefreshTilesOf([](int64_t alliance) { return alliance != 0; });
}

/// Names on the map begin with an alliance's tag.
void KingdomMediator::OnAllianceModified(const std::shared_ptr<AllianceDatabaseCell>& changed) {
  if (_scene.GridMap()) RefreshTilesOf([&](int64_t alliance) { return alliance == changed->alliance_id; });
}

void KingdomMediator::RefreshTilesOf(const std::function<bool(int64_t alliance)>& isMeant) {
  for (const auto& row : DBRefer::KingdomMapDatabase().All()) {
    // The tile is looked up only for rows that are meant, and rows without a tile in the grid are
    // passed over. Callers have checked that the grid map exists.
    MapTile* tile = isMeant(row->AllianceID()) ? _scene.GridMap()->GetTileAt(row->Location()) : nullptr;
    if (tile) tile->Refresh(false);
  }
}

void KingdomMediator::OnUserInfoModified(const std::shared_ptr<UserInfoDatabaseCell>& user) {
  // Goes from the user to his city by uid, since the user's row has no place to refresh; without a
  // city row nothing happens.
  if (const auto city = DBRefer::CityDatabase().FindCell(user->uid)) OnRowChanged(city);
}

void KingdomSelectionHighlight::SetData(int32_t sizeX, int32_t sizeY, engine::Color color) {
  // The tile's Y size becomes the z scale, because the map lies flat: a size of 2 by 3 gives the
  // scale (2, 1, 3).
  Place().SetLocalScale({sizeX, 1, sizeY});
  for (auto* sprite : Object().GetAllInChildren<engine::SpriteRenderer>(true)) sprite->SetColor(color);
}
