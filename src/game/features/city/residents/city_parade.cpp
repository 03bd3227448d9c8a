// Shares the spots of the parade ground among the types of troops.
#include "game/features/city/residents/city_parade.h"

#include <algorithm>
#include <numeric>
#include <optional>
#include <utility>

#include "data/config/troops.h"
#include "engine/scene/transform.h"
#include "framework/core/animation/sprite_actor.h"
#include "game/base/battle_constant.h"
#include "game/base/module_refer.h"
#include "game/features/city/city_module.h"
#include "game/features/city/city_tile.h"
#include "game/features/city/city_utils.h"
#include "game/features/city/residents/city_formation.h"
#include "game/features/military/parade/parade_ground_module.h"
#include "util/pathfinding/graph_manager.h"

REGISTER_COMPONENT(CityParade);

namespace {

// The order of the table matters: its index is also the index into Blocks and the argument of
// StyleOf, so all three must keep infantry, cavalry, ranged.
struct ParadeTroopType {
  const char* key;
  const char* soldier;  // its template
};
constexpr std::array<ParadeTroopType, 3> ParadeTypes{
    {{"infantry", "MaleSniper"}, {"cavalry", "BeastRider"}, {"ranged", "WomanSniper"}}};
constexpr size_t ParadeCavalry = 1;

/// The type of the first unit; none when it has no soldier of its own.
std::optional<size_t> ParadeTypeOf(const CityParade::Troops& troops) {
  // Only the first entry of the map decides; a mixed group marches as the type of that unit.
  const UnitStatsConfigCell* unit =
      troops.empty() ? nullptr : ConfigRefer::UnitStatsConfig().Find(troops.begin()->first);
  const std::string key = unit ? ConfigRefer::UnitTypeConfig().i2s(unit->UnitParentType()) : "";
  const auto found = std::ranges::find(ParadeTypes, key, &ParadeTroopType::key);
  return found == ParadeTypes.end() ? std::nullopt
                                    : std::optional(static_cast<size_t>(found - ParadeTypes.begin()));
}

// For amounts from 0 up and a positive divisor: 250 by 100 gives (250 + 99) / 100 = 3, and 0 stays
// 0.
int64_t DivideRoundingUp(int64_t amount, int64_t by) {
  return (amount + by - 1) / by;
}

}  // namespace

void CityParade::Describe(engine::ComponentDescription<CityParade>& type) {
  type.Field("origionTag", &CityParade::_origionTag);
  type.Field("rowDirectionTag", &CityParade::_rowDirectionTag);
  type.Field("columnDirectionTag", &CityParade::_columnDirectionTag);
  type.Field("gatePosition", &CityParade::_gatePosition);
  type.Field("FORMATION_WIDTH_INFANTRY", &CityParade::FORMATION_WIDTH_INFANTRY);
  type.Field("FORMATION_WIDTH_CAVALRY", &CityParade::FORMATION_WIDTH_CAVALRY);
  type.Field("FORMATION_WIDTH_RANGED", &CityParade::FORMATION_WIDTH_RANGED);
  type.Field("FORMATION_HEIGHT_INFANTRY", &CityParade::FORMATION_HEIGHT_INFANTRY);
  type.Field("FORMATION_HEIGHT_CAVALRY", &CityParade::FORMATION_HEIGHT_CAVALRY);
  type.Field("FORMATION_HEIGHT_RANGED", &CityParade::FORMATION_HEIGHT_RANGED);
  type.Field("FACTOR_INFANTRY", &CityParade::FACTOR_INFANTRY);
  type.Field("FACTOR_CAVALRY", &CityParade::FACTOR_CAVALRY);
  type.Field("FACTOR_RANGED", &CityParade::FACTOR_RANGED);
  type.Field("SCALE_INFANTRY", &CityParade::SCALE_INFANTRY);
  type.Field("SCALE_CAVALRY", &CityParade::SCALE_CAVALRY);
  type.Field("SCALE_RANGED", &CityParade::SCALE_RANGED);
  type.Field("MAX_ROW_INFANTRY", &CityParade::MAX_ROW_INFANTRY);
  type.Field("MAX_ROW_CAVALRY", &CityParade::MAX_ROW_CAVALRY);
  type.Field("MAX_ROW_RANGED", &CityParade::MAX_ROW_RANGED);
  type.Field("MAX_COLUMN_INFANTRY", &CityParade::MAX_COLUMN_INFANTRY);
  type.Field("MAX_COLUMN_CAVALRY", &CityParade::MAX_COLUMN_CAVALRY);
  type.Field("MAX_COLUMN_RANGED", &CityParade::MAX_COLUMN_RANGED);
}

void CityParade::OnAwake() {
  // The spots are numbered from 1 without gaps. The search stops at the first missing number, so
  // with 1, 2 and 4 only two spots are used.
  while (engine::Transform* spot =
             Place().Find("formation (" + std::to_string(_allFormationRoot.size() + 1) + ")")) {
    _allFormationRoot.emplace_back(spot);
  }
  // Both directions are read here once; moving the tags later doesn't turn the blocks.
  ColumnDirection = GroundDirection(*_origionTag, *_columnDirectionTag);
  RowDirection = GroundDirection(*_origionTag, *_rowDirectionTag);
}

void CityParade::OnFrame() {
  // Several UpdateParade calls before a frame cost one rebuild. The flag is cleared first, so a
  // call made during the rebuild counts for the next frame.
  if (std::exchange(_dirty, false)) {
    Rebuild();
  }
}

CityParade::Style CityParade::StyleOf(size_t type) const {
  // Picks one of three values by the type's index; at() throws for an index beyond 2.
  const auto of = [type](auto infantry, auto cavalry, auto ranged) {
    return std::array{infantry, cavalry, ranged}.at(type);
  };
  return {.width = of(FORMATION_WIDTH_INFANTRY, FORMATION_WIDTH_CAVALRY, FORMATION_WIDTH_RANGED),
          .height = of(FORMATION_HEIGHT_INFANTRY, FORMATION_HEIGHT_CAVALRY, FORMATION_HEIGHT_RANGED),
          .factor = of(FACTOR_INFANTRY, FACTOR_CAVALRY, FACTOR_RANGED),
          .scale = of(SCALE_INFANTRY, SCALE_CAVALRY, SCALE_RANGED),
          .maxRow = of(MAX_ROW_INFANTRY, MAX_ROW_CAVALRY, MAX_ROW_RANGED),
          .maxColumn = of(MAX_COLUMN_INFANTRY, MAX_COLUMN_CAVALRY, MAX_COLUMN_RANGED)};
}

// Scales in proportion and rounds up, so a type that has troops isn't rounded away, then takes the
// surplus off the largest number, one at a time. {10, 5, 1} with a limit of 8 becomes {5, 3, 1},
// which is 9, and then {4, 3, 1}.
CityParade::Blocks CityParade::Rerange(Blocks blocks, int64_t totalMax) {
  const auto sum = [&blocks] { return std::accumulate(blocks.begin(), blocks.end(), int64_t{0}); };
  // The old sum is kept in `wanted` because the loop changes the numbers that it is made of.
  if (const int64_t wanted = sum(); wanted > totalMax) {
    for (int64_t& count : blocks) {
      count = DivideRoundingUp(count * totalMax, wanted);
    }
  }
  while (sum() > totalMax) {
    // Among equals the first one gives way: {1, 1, 1} with a limit of 2 ends as {0, 1, 1}.
    --*std::ranges::max_element(blocks);
  }
  return blocks;
}

// Concerns only the requests. Soldiers who already stand on the ground stay there when Hide calls
// this, until the next Rebuild.
void CityParade::CancelRequests() {
  for (const auto& request : std::exchange(_requests, {})) {
    request->cancel = true;
  }
}

// Gives back the old soldiers, works out how many blocks each type needs, fits them to the spots
// and fills these in order, infantry first. Spots left over stay empty.
void CityParade::Rebuild() {
  CancelRequests();
  // The list is emptied before new soldiers are requested, so that it holds only those of the new
  // layout.
  for (const auto& soldier : std::exchange(_allCreatedFromPool, {})) {
    CityUtils::CityPool().Destroy(soldier.Get());
  }
  Blocks troops{};
  Blocks blocks{};
  for (size_t type = 0; type < ParadeTypes.size(); ++type) {
    CityUtils::CityPool().AddRouteMapping(ParadeTypes[type].soldier, ParadeTypes[type].soldier);
    troops[type] = ModuleRefer::ParadeGroundModule().GetTroopsInParadeGround(ParadeTypes[type].key);
    blocks[type] = DivideRoundingUp(troops[type], StyleOf(type).factor);
  }
  // This limit is what keeps `spot` below from running past the end of the list.
  blocks = Rerange(blocks, std::ssize(_allFormationRoot));
  auto spot = _allFormationRoot.begin();
  for (size_t type = 0; type < ParadeTypes.size(); ++type) {
    for (int64_t block = 0; block < blocks[type]; ++block) {
      // Passes on the troops not yet covered by earlier blocks. 250 troops at a factor of 100 give
      // 250, 150 and 50, so two blocks are full and the third is partly filled.
      GenerateFormation(type, **spot++, troops[type] - block * StyleOf(type).factor);
    }
  }
}

void CityParade::GenerateFormation(size_t type, engine::Transform& spot, int64_t troopCount) {
  const Style style = StyleOf(type);
  const FormationGrid grid{style.maxColumn, style.maxRow, static_cast<float>(style.width),
                           static_cast<float>(style.height)};
  std::vector<engine::Vector3> places = grid.Places(ColumnDirection, RowDirection);
  // A block that isn't full keeps a share of its places, rounded up: of 16 places, 50 troops out
  // of 100 fill 8, and a single troop still shows one soldier. The places at the end of the grid
  // are dropped.
  if (troopCount < style.factor) {
    places.resize(static_cast<size_t>(DivideRoundingUp(std::ssize(places) * troopCount, style.factor)));
  }
  for (const engine::Vector3 place : places) {
    // Place and scale are captured by value, since the soldier may arrive after this loop is over.
    const auto onArrived = [this, place, scale = style.scale](engine::SceneObject* soldier, const std::any&) {
      if (soldier != nullptr) {
        OnSoldierArrived(*soldier, scale, place);
      }
    };
    if (auto request =
            CityUtils::CityPool().Create(ParadeTypes[type].soldier, &spot,
                                         GameObjectRequestCallback::While(this, onArrived), {}, 0, true)) {
      _requests.push_back(std::move(request));
    }
  }
}

void CityParade::OnSoldierArrived(engine::SceneObject& soldier, float scale, engine::Vector3 place) {
  // Recorded so that the next Rebuild can return the soldier to the pool.
  _allCreatedFromPool.emplace_back(&soldier);
  // A pooled figure may have been used elsewhere, so layer, scale, place and pose are all set
  // anew. The place is relative to the spot, which is the soldier's parent.
  soldier.SetLayer(Object().Layer(), true);
  soldier.Place().SetLocalScale(engine::Vector3(scale));
  soldier.Place().SetLocalPosition(place);
  if (auto* actor = soldier.Get<SpriteActor>()) {
    actor->space = SpriteActorSpace::Space2D;
    actor->SetSortingOrder(1);
    actor->SetDirection({-1, -1, 0});
    actor->SetAction(SoldierActionConstant::Idle1);
  }
  CityUtils::UpdateZOrder(soldier.Place());
}

void CityParade::PlayGotoParadeGroundAnimation(int32_t slotId, const Troops& troops,
                                               Delegate<void(const Troops&)> callback) {
  // Comes before the early return, so the blocks are renewed even when no march is shown.
  UpdateParade();
  const auto tile = Object().ActiveInHierarchy() ? ModuleRefer::CityModule().GeCityTile(slotId) : nullptr;
  engine::SceneObject* marchers =
      tile ? GameObjectCreateHelper::CreateTemplateGameObject(CityFormation::TEMPLATE, &Place()) : nullptr;
  if (marchers == nullptr) {
    callback(troops);
    return;
  }
  const std::optional<size_t> type = ParadeTypeOf(troops);  // riders stand in for unknown troops
  CityFormation& formation = *marchers->Get<CityFormation>();
  formation.GenerateFormation(
      ParadeTypes[type.value_or(ParadeCavalry)].soldier, type ? StyleOf(*type).scale : 1,
      FormationGrid{2, 2, 30, 30}.Places(ColumnDirection, RowDirection), SoldierActionConstant::Walk);
  formation.StartMoving(GraphManager::SearchWithTag("CityWayPoint", tile->GetAttachRoot()->Place().Position(),
                                                    _gatePosition->Position()),
                        [marchers = Ref(marchers), troops, callback] {
                          // The troops were copied into this callback, as the caller's map may be
                          // gone by now. The marchers are removed before the caller hears of the
                          // arrival.
                          GameObjectCreateHelper::DestoryGameObject(marchers.Get());
                          callback(troops);
                        });
}
