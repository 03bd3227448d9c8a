/*
 * Shows a march as a path line and a formation, both placed by two remembered ways: one out, one
 * home. SaveMarching and SaveReturning have to fill these before anything is made from them, since
 * the line, the formation, its position and the target tile are all read from there. The row's
 * state chooses between the two ways, and Update places the formation along the chosen one by the
 * server's clock. The bunker functions write to the map cell at the end of the way out.
 */
#include "game/features/march/map/march_view.h"

#include "data/db/kingdom_map.h"
#include "framework/core/n_logger.h"
#include "framework/core/server_time.h"
#include "game/base/battle_constant.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/activity/rebels/rebel_utils.h"
#include "game/features/kingdom/grid/grid_map_system.h"
#include "game/features/kingdom/kingdom_map_utils.h"
#include "game/features/march/map/march.h"
#include "game/features/march/map/march_path_line.h"
#include "game/features/march/map/march_system.h"
#include "game/features/march/units/march_formation_kinds.h"

using engine::Vector3;

void MarchView::SaveMarching() {
  // Calculated from the row as it is now, so this has to run while the row still describes the way
  // out.
  _marching = MarchLocalCache::Calculate(*_march.MarchCell());
}

void MarchView::SaveReturning() {
  _returning = MarchLocalCache::Calculate(*_march.MarchCell());
}

const MarchLocalCache& MarchView::GetCurrentLocalCache() const {
  // Every state but marching yields the way home, so MakeTroops picks the way out itself for a
  // fight.
  return _march.MarchCell()->state == MarchDatabaseCell::EnumState::marching ? _marching : _returning;
}

void MarchView::CreateMarchPath() {
  NLogger::TraceChannel("March", "[MarchView]CreateMarchPath");
  DeleteMarchPath();
  _path.Borrow(PrefabPathConstant::MARCH_LINE, _march.MarchSystem().Parent(),
               [this](engine::SceneObject& path) {
                 NLogger::TraceChannel("March", "[MarchView]OnMarchPathLoaded");
                 // The way is read when the line arrives, not when it was asked for, so a change
                 // of state in between is taken in.
                 const MarchLocalCache& way = GetCurrentLocalCache();
                 path.Get<MarchPathLine>()->SetPath(way.startPosition, way.endPosition,
                                                    MarchUtils::GetMarchPathColor(*_march.MarchCell()),
                                                    _march.MarchSystem().Parent());
                 ShowPathInSight();
               });
}

void MarchView::RenewMarchPath() {
  if (!_path.Objects().empty()) {
    CreateMarchPath();
  }
}

void MarchView::CreateFormation() {
  NLogger::TraceChannel("March", "[MarchView]CreateFormation");
  DeleteFormation();
  if ((_formation = MakeFormation())) {
    _formation->Initialize(_march);
  }
}

std::shared_ptr<MarchFormation> MarchView::MakeFormation() {
  using enum MarchDatabaseCell::EnumType;
  const Vector3 direction = GetCurrentLocalCache().Direction();
  switch (_march.MarchCell()->type) {
    case dig:
    case attack:
    case encamp:
    case rally:
    case rally_attack:
    case reinforce:
    case build:
    case wonder_monster_attack:
      return MakeTroops();
    case scout:
      return std::make_shared<SoloMarchFormation3D>("scout_pterosaur", direction, "Idle");
    case gather:
    case trade:
    case alliance_trade:
      return std::make_shared<SoloMarchFormation2D>("Vehicle", direction, SoldierActionConstant::Run, false);
  }
  return nullptr;
}

std::shared_ptr<MarchFormation> MarchView::MakeTroops() {
  const int64_t owner = _march.MarchCell()->uid;
  const bool isFighting = _march.IsFighting();
  // This must stay a reference: the test for the way home below compares its address with that of
  // _returning.
  const MarchLocalCache& way = isFighting ? _marching : GetCurrentLocalCache();
  // Once set this stays set, and from then on Update ends the way out at GetAttackPos. Troops
  // first made during a fight leave it false.
  _isAttackMoving |= !isFighting;
  if (RebelUtils::IsRebel(owner)) {
    return std::make_shared<SoloMarchFormation2D>(
        RebelUtils::GetRebelModel(owner), way.Direction(),
        isFighting ? SoldierActionConstant::Attack : SoldierActionConstant::Run, isFighting);
  }
  if (isFighting) {
    return std::make_shared<AttackMarchFormation>(way, SoldierActionConstant::Walk);
  }
  return std::make_shared<MoveMarchFormation>(way, &way == &_returning, SoldierActionConstant::Walk);
}

void MarchView::DeleteFormation() {
  if (const auto formation = std::exchange(_formation, nullptr)) {
    formation->Release();
  }
}

void MarchView::Release() {
  DeleteMarchPath();
  DeleteFormation();
}

void MarchView::ShowPathInSight() const {
  constexpr float Margin = 30;  // the view moves on before the next look
  const engine::Camera* camera = _march.MarchSystem().Camera();
  const MarchLocalCache& way = GetCurrentLocalCache();
  // The start may have the greater coordinates, so the corners are sorted axis by axis: a way from
  // (10, 0, 50) to (40, 0, 20) gives (10, 0, 20) and (40, 0, 50).
  auto bounds = engine::Bounds::FromCorners(glm::min(way.startPosition, way.endPosition),
                                            glm::max(way.startPosition, way.endPosition));
  bounds.extents += Vector3(Margin);
  for (const auto& path : _path.Objects()) {
    if (auto* line = path ? path->Get<engine::MeshRenderer>() : nullptr) {
      line->SetEnabled(camera == nullptr || camera->Sees(bounds));
    }
  }
}

void MarchView::Update() {
  if (!_formation) {
    return;
  }
  const MarchDatabaseCell& row = *_march.MarchCell();
  const MarchLocalCache& way = GetCurrentLocalCache();
  // Times since 1970 are too large for a float; their difference is not.
  const double elapsed =
      ServerTime::Instance().UpdateTimestampInSeconds() - static_cast<double>(row.start_time);
  // With a start at 1000, a duration of 60 and the clock at 1015 the share is 15 / 60 = 0.25. A
  // duration of zero leaves the formation at the start instead of dividing by it.
  const float share =
      row.Duration() > 0 ? static_cast<float>(elapsed) / static_cast<float>(row.Duration()) : 0;
  const bool stopsShort = _isAttackMoving && &way == &_marching;
  SetPosition(engine::Lerp(way.startPosition, stopsShort ? GetAttackPos() : way.endPosition, share));
  _formation->Update();
}

void MarchView::SetPosition(Vector3 position) {
  if (_formation) {
    _formation->SetPosition(position);
  }
}

Vector3 MarchView::GetAttackPos() const {
  // Measured back from the end: on a way 100 long this is 88 from the start, so a share of 0.25
  // puts attacking troops at 22.
  return engine::MoveTowards(_marching.endPosition, _marching.startPosition, AttackDistance);
}

bool MarchView::IsFightInSight() const {
  const engine::Camera* camera = _march.MarchSystem().Camera();
  return camera == nullptr || camera->Sees({GetAttackPos(), Vector3(AttackDistance)});
}

std::shared_ptr<KingdomMapDatabaseCell> MarchView::Target() const {
  const Coordinate& target = _marching.endLocation;
  return DBRefer::KingdomMapDatabase().FindCell(target.K, target.X, target.Y);
}

/// It stands for the treasure map whose mark it replaces, if there is one.
void MarchView::CreateBunker() const {
  const auto target = Target();
  const auto type = target ? static_cast<TileType>(target->resource_type) : TileType::None;
  // Only a tile of these types, or one without a row, is taken over, so that whatever else stands
  // there keeps its cell. The old amount passes to the bunker; without a row it is 0.
  if (type == TileType::None || type == TileType::Terrain || type == TileType::DigMonsterAim) {
    KingdomMapUtils::SetKingdomMapCell(
        _marching.endLocation, 1, 1, static_cast<int32_t>(TileType::DigMonster),
        static_cast<int32_t>(_march.MarchCell()->opp_id), target ? target->resource_amt : 0);
  }
}

void MarchView::DeleteBunker() const {
  const auto target = Target();
  // The type is checked again, because the cell may hold something else by now or may never have
  // become a bunker.
  if (target && static_cast<TileType>(target->resource_type) == TileType::DigMonster) {
    KingdomMapUtils::ClearKingdomMapCell(_marching.endLocation);
  }
}

std::vector<MonsterAnimEvent*> MarchView::GetMonsterAnimEvents() const {
  return MapUtils::GetMonsterAnimEvents(_march.MarchSystem().GridMap().GetReferenceAt(_marching.endLocation));
}
