#include "game/features/kingdom/kingdom_mediator.h"

#include <cmath>

#include "data/config/city_buff.h"
#include "data/db/alliance_hospital.h"
#include "data/db/alliance_portal.h"
#include "data/db/city.h"
#include "data/db/kingdom_map.h"
#include "data/db/march.h"
#include "data/db/user_info.h"
#include "data/db/wonder.h"
#include "engine/physics/raycast.h"
#include "engine/render/sprite_renderer.h"
#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"
#include "engine/screen.h"
#include "framework/ui/ui_events.h"
#include "framework/ui/ui_manager.h"
#include "game/base/event_constant.h"
#include "game/base/kingdom_events.h"
#include "game/base/march_events.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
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
#include "game/features/map_actions/processors/tile_event_processors.h"
#include "game/features/march/map/march_system.h"
#include "game/features/march/map/monster_anim_event.h"
#include "game/features/player/player_module.h"
#include "sdk/distribution_manager.h"
#include "util/platform/deep_link_util.h"

REGISTER_COMPONENT(KingdomSelectionHighlight);

using engine::Vector3;

namespace {

void ClearTile(MapTile& tile) {
  tile.ClearSlaveTiles();
  tile.ResetToTerrain();
}

}  // namespace

template <class Event, auto Handler>
void KingdomMediator::OnMarches(const IEvent& event) {
  for (const MarchRow& row : static_cast<const Event&>(event).Data) {
    (_scene.MarchSystem()->*Handler)(row);
  }
}

void KingdomMediator::Listen(const ListenerSwitch& turn) {
  turn.Event(MarchUpdateEvent::NAME,
             To<&KingdomMediator::OnMarches<MarchUpdateEvent, &MarchSystem::UpdateMarch>>(this));
  turn.Event(MarchDeleteEvent::NAME,
             To<&KingdomMediator::OnMarches<MarchDeleteEvent, &MarchSystem::DeleteMarch>>(this));
  turn.Event(MarchRecoverEvent::NAME,
             To<&KingdomMediator::OnMarches<MarchRecoverEvent, &MarchSystem::DeleteMarchAtOnce>>(this));
  turn.Event(KingdomUpdateEvent::NAME, To<&KingdomMediator::OnKingdomUpdate>(this));
  turn.Event(KingdomDeleteEvent::NAME, To<&KingdomMediator::OnKingdomDelete>(this));
  turn.Event(EventConstant::KINGDOM_TOUCH_CIRCLE_CLOSE, To<&KingdomMediator::OnTouchCircleClose>(this));
  turn.Event(UIMediatorPreOpenEvent::NAME, To<&KingdomMediator::OnTouchCircleClose>(this));
  turn.Change(DistributionManager::Instance().OnDeeplinkUpdate, To<&KingdomMediator::OnDeepLinkUpdate>(this));
  turn.Change(DBRefer::UserInfoDatabase().OnModify, To<&KingdomMediator::OnUserInfoModified>(this));
  turn.Change(DBRefer::CityDatabase().OnModify, To<&KingdomMediator::OnCityModified>(this));
  turn.Change(DBRefer::AllianceFortressDatabase().OnAdd, To<&KingdomMediator::OnFortressAdd>(this));
  turn.Change(DBRefer::AllianceFortressDatabase().OnModify, To<&KingdomMediator::OnFortressAdd>(this));
  turn.Change(DBRefer::AllianceFortressDatabase().OnDelete, To<&KingdomMediator::OnFortressDelete>(this));
  turn.Change(DBRefer::AllianceHospitalDatabase().OnChanged,
              To<&KingdomMediator::OnRowChanged<AllianceHospitalDatabaseCell>>(this));
  turn.Change(DBRefer::GveCampDatabase().OnChanged,
              To<&KingdomMediator::OnRowChanged<GveCampDatabaseCell>>(this));
  turn.Change(DBRefer::MiniWonderDatabase().OnChanged,
              To<&KingdomMediator::OnRowChanged<MiniWonderDatabaseCell>>(this));
  turn.Change(DBRefer::AlliancePortalDatabase().OnChanged,
              To<&KingdomMediator::OnRowChanged<AlliancePortalDatabaseCell>>(this));
  turn.Change(DBRefer::WonderDatabase().OnChanged,
              To<&KingdomMediator::OnRowChanged<WonderDatabaseCell>>(this));
  turn.Change(DBRefer::WonderTowerDatabase().OnChanged,
              To<&KingdomMediator::OnRowChanged<WonderTowerDatabaseCell>>(this));
}

void KingdomMediator::OnRegister() {
  ModuleRefer::KingdomMapModule();  // it tells of the map's changes
  Listen(ListenerSwitch::On);
  GestureManager::Instance().AddListener(this);
  InitMyMarches();
}

void KingdomMediator::InitMyMarches() {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  DBRefer::MarchDatabase().ClearStuckMarches();
  const auto isOurs = [&](const MarchDatabaseCell& row) {
    return row.IsOurRelatedMarch(player.Uid(), player.AllianceID());
  };
  for (const MarchRow& row : DBRefer::MarchDatabase().All(isOurs)) {
    _scene.MarchSystem()->UpdateMarch(row);
  }
}

void KingdomMediator::OnRemove() {
  Listen(ListenerSwitch::Off);
  _delayedClears.End();
  GestureManager::Instance().RemoveListener(this);
  _helper.CancelAllCreate();
  ModuleManager::Instance().RemoveModule(typeid(KingdomMapModule));
}

void KingdomMediator::OnDeepLinkUpdate() {
  DeepLinkUtil::Reset();
  DeepLinkUtil::ExecuteAll();
}

void KingdomMediator::OnClick(const TapGesture& gesture) {
  const Vector3& point = gesture.position;
  const engine::Camera* camera = _scene.EngineCamera();
  const bool isOnScreen =
      point.x >= 0 && point.y >= 0 && point.x < engine::Screen::Width() && point.y < engine::Screen::Height();
  if (!camera || !isOnScreen) return;
  const engine::Ray ray = camera->ScreenRay(engine::Vector2(point));
  if (_state == State::Normal) {
    if (!RaycastActors(ray)) RaycastMapTiles(ray);
  } else if (MapTile* tile = _state == State::KingdomSkill ? TileUnder(ray) : nullptr) {
    OnKingdomSkillClick(*tile);
  }
}

bool KingdomMediator::RaycastActors(const engine::Ray& ray) {
  const auto hit = engine::Raycast(ray);
  auto* trigger = hit ? hit->collider->Object().Get<MapEventTrigger>() : nullptr;
  if (trigger) trigger->OnTap();
  return trigger != nullptr;
}

MapTile* KingdomMediator::TileUnder(const engine::Ray& ray) const {
  const auto distance = engine::Plane().Raycast(ray);
  if (!distance) return nullptr;
  GridMapSystem& map = *_scene.GridMap();
  return map.GetReferenceAt(
      MapUtils::ConvertTileWorldPositionToWorldCoordinate(ray.At(*distance), map.StaticTerrains()));
}

bool KingdomMediator::RaycastMapTiles(const engine::Ray& ray) {
  MapTile* tile = TileUnder(ray);
  if (tile) OnClick(tile);
  return tile != nullptr;
}

void KingdomMediator::OnClick(MapTile* tile) {
  if (UIManager::Instance().IsOpened(UINameConstant::KingdomTouchCircleUIMediator)) {
    TouchCircleUtils::CloseKingdomTouchCircle();
    HideTileHighlight();
    return;
  }
  if (!tile) return;
  if (const auto buttons = TileEventProcessors::OnClick(*this, *tile))
    OpenKingdomTouchCircle(*buttons, *tile);
  ShowTileHighlight(*tile, KingdomConstant::TILE_HIGHLIGHT_NORMAL);
}

std::shared_ptr<KingdomMediator> KingdomMediator::Find() {
  return std::dynamic_pointer_cast<KingdomMediator>(MediatorManager::Instance().RetrieveMediator(NAME));
}

void KingdomMediator::StartKingdomSkill(int32_t skillId) {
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
  CloseWindow<KingdomSkillChooseCastleTouchUIMediator>();
  HideTileHighlight();
  if (tile.Type() != TileType::City) return;
  if (tile.OwnerID() > 0) {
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
  _helper.CancelAllCreate();  // an earlier one that is still on its way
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
  _tileHighlight->SetActive(true);
}

void KingdomMediator::HideTileHighlight() {
  if (_tileHighlight) _tileHighlight->SetActive(false);
  _helper.CancelAllCreate();
}

void KingdomMediator::OnKingdomUpdate(const IEvent& event) {
  if (!_scene.GridMap()) return;
  for (const auto& row : static_cast<const KingdomUpdateEvent&>(event).Data)
    if (MapTile* tile = _scene.GridMap()->GetTileAt(row->Location())) {
      tile->SetRow(row);
      tile->FillSlaveTiles();
    }
}

void KingdomMediator::OnKingdomDelete(const IEvent& event) {
  if (!_scene.GridMap()) return;
  for (const auto& row : static_cast<const KingdomDeleteEvent&>(event).Data)
    if (MapTile* tile = _scene.GridMap()->GetTileAt(row->Location())) {
      tile->Type() == TileType::Monster ? DelayClearMonsterTile(*tile) : ClearTile(*tile);
    }
}

void KingdomMediator::DelayClearMonsterTile(MapTile& tile) {
  constexpr float FightAndDeathSeconds = 15;
  if (std::ranges::none_of(MapUtils::GetMonsterAnimEvents(&tile), &MonsterAnimEvent::HasAttacker) &&
      !_scene.MarchSystem()->HasMarchRelatedToLocation(tile.Location())) {
    return ClearTile(tile);
  }
  _delayedClears.After(FightAndDeathSeconds, [this, place = tile.Location()] {
    // By now the tile may be out of view, or hold something new.
    MapTile* lair = _scene.GridMap()->GetTileAt(place);
    if (lair && !DBRefer::KingdomMapDatabase().FindCell(place.K, place.X, place.Y)) {
      ClearTile(*lair);
    }
  });
}

template <class Row>
void KingdomMediator::OnRowChanged(const std::shared_ptr<Row>& row) {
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
  _scene.GridMap()->AddBlockTile<BlockTileAllianceFortressBorder>(fortress);
  if (MapTile* tile = _scene.GridMap()->GetTileAt(fortress->Location())) tile->Refresh(true);
}

void KingdomMediator::OnFortressDelete(const std::shared_ptr<AllianceFortressDatabaseCell>& fortress) {
  if (_scene.GridMap()) _scene.GridMap()->RemoveBlockTile(fortress);
}

void KingdomMediator::OnUserInfoModified(const std::shared_ptr<UserInfoDatabaseCell>& user) {
  if (const auto city = DBRefer::CityDatabase().FindCell(user->uid)) OnRowChanged(city);
}

void KingdomSelectionHighlight::SetData(int32_t sizeX, int32_t sizeY, engine::Color color) {
  Place().SetLocalScale({sizeX, 1, sizeY});
  for (auto* sprite : Object().GetAllInChildren<engine::SpriteRenderer>(true)) sprite->SetColor(color);
}
