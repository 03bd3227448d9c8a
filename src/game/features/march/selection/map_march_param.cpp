// A march to a tile of the kingdom map.
#include "data/config/map.h"
#include "data/config/map_block.h"
#include "data/config/resources.h"
#include "data/db/city.h"
#include "data/db/kingdom_map.h"
#include "framework/core/sound_manager.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/scene_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/kingdom/grid/grid_map_system.h"
#include "game/features/kingdom/kingdom_map_utils.h"
#include "game/features/kingdom/kingdom_scene.h"
#include "game/features/kingdom/tiles/map_tile.h"
#include "game/features/map_actions/gathering/gather_module.h"
#include "game/features/march/march_confirmation.h"
#include "game/features/march/march_module.h"
#include "game/features/march/march_utils.h"
#include "game/features/march/selection/march_ui_params.h"
#include "game/features/player/player_module.h"
#include "game/shell/goto_utils.h"
#include "game/ui/kit.h"
#include "game/ui/message_boxes.h"
#include "net/requests/answers.h"
#include "net/requests/march.h"

namespace {

constexpr int64_t TargetChangedError = 1500051;

std::shared_ptr<KingdomMapDatabaseCell> TargetRowOf(const MapMarchParam& march) {
  return DBRefer::KingdomMapDatabase().FindCell(march.kid, march.x, march.y);
}

bool IsForSuperMine(const MapMarchParam& march) {
  return march.subType == MarchDatabaseCell::EnumSubType::super_mine_gather;
}

template <class Mines>
int64_t WeightOfYield(Mines& mines, int32_t mineId) {
  // Both tables link a mine to its resource, so one template serves them. A missing row on the way
  // gives 0, which callers must not divide by.
  const auto* mine = mines.Find(mineId);
  const auto* resource = mine ? mine->ResourceType2Cell() : nullptr;
  return resource ? resource->Weight : 0;
}

/// What the troops would do at the target as it is now.
std::string_view QuestionAbout(const Json& march) {
  // The type decides first; for an attack the tile tells mine from camp, and anything else, such
  // as an attack on a city, gets the general question.
  const std::string type = march["type"].AsText();
  const auto target = static_cast<TileType>(march["tile_type"].AsInt());
  if (type == "gather") return "march_mine_free_confirm";
  if (type == "encamp") return "march_camp_left_confirm";
  if (type == "attack" && target == TileType::Mine) return "march_mine_taken_confirm";
  if (type == "attack" && target == TileType::Camp) return "march_camp_taken_confirm";
  return "march_target_changed_confirm";
}

/// The troops have set off, unless others are on their way to the target, or it has become something else.
void DepartOrAsk(bool ret, const BaseServiceResponse& response) {
  const auto request = response.ParamAs<MarchStartMarchParameter>();
  const Json& payload = response.payload;
  // Decoded only on success. A confirm of 1 means that the march is held back until the player
  // agrees, and the same request then goes to ConfirmMarch.
  const auto answer = ret ? response.Decode<StartMarchResponse>() : nullptr;
  if (answer && answer->confirm == 1 && request) {
    WarnBeforeMarch("march_target_incoming_description",
                    [request] { ModuleRefer::MarchModule().ConfirmMarch(*request); });
  } else if (ret) {
    SoundManager::Instance().PlayUI(PrefabPathConstant::SFX_MARCH_BEGIN);
  } else if (response.errorCode == TargetChangedError && payload.IsObject()) {
    // The payload is the march that suits the target as it is now.
    WarnBeforeMarch(QuestionAbout(payload), [march = payload] {
      // Sends the server's proposal, copied because the response may be gone when the player
      // answers. DepartOrAsk takes this answer as well, so a target that changes again leads to
      // another question.
      ModuleRefer::MarchModule().StartMarch(
          {march["x"].AsLong(), march["y"].AsLong(), march["troops"], march["type"].AsText(),
           march["tile_type"].AsLong(), march["i_beast"].AsLong(), march["opp_id"].AsLong(),
           march["confirm"].AsBool()},
          &DepartOrAsk);
    });
  }
}

void ShowMiniWonderWarning() {
  UIManager::Instance().BackToPrevious();
  Open<MessageBoxOneMediator>({.Title = Utils::I18N("event_facility_join_title"),
                               .Content = Utils::I18N("event_facility_join_description"),
                               .ButtonText = Utils::I18N("id_uppercase_okay")});
}

}  // namespace

void MapMarchParam::SetLocation(const Coordinate& location) {
  kid = location.K;
  x = location.X;
  y = location.Y;
}

// Fights against the map and against players have speeds of their own. The wonder check also takes
// the coordinates, not just the tile type.
float MapMarchParam::GetMarchSpeed(const UnitIds& unitStatsIds) {
  const auto target = static_cast<TileType>(tile_type);
  return MarchUtils::IsPvE(opType, target) || MarchUtils::IsWonderPvE(target, kid, x, y)
             ? MarchUtils::CalculateArmyPvESpeed(unitStatsIds, beastInternalId)
             : MarchUtils::CalculateArmyPvPSpeed(unitStatsIds, beastInternalId);
}

int64_t MapMarchParam::GetMarchTime(const UnitIds& unitStatsIds) {
  const auto& city = ModuleRefer::PlayerModule().City();
  // No units or no city gives 0, which the selection shows while nothing is picked.
  if (unitStatsIds.empty() || !city) {
    return 0;
  }
  const auto start = MarchUtils::CenterOfThing(city->Location(), TileType::City, 0);
  const auto end = MarchUtils::CenterOfThing(Location(), static_cast<TileType>(tile_type), oppId);
  // Stands in a statement of its own because C++ doesn't fix which side of speed * speedRate is
  // read first.
  const float speed = GetMarchSpeed(unitStatsIds);  // may change the rate
  return static_cast<int64_t>(MarchUtils::CalculateMarchTime(
      Location().K, start, end, ModuleRefer::StaticMapDataModule().PvPTerrains(), speed * speedRate));
}

int64_t MapMarchParam::GetMaxGatherResourceLoad() const {
  const auto row = TargetRowOf(*this);
  if (!row) {
    return 0;
  }
  // Turns what is left in the mine into load: 1000 units at a weight of 4 need 4000.
  // GetRealLoadValue goes the other way.
  const int64_t weight = WeightOfYield(ConfigRefer::BlockResourceTileConfig(), row->resource_id);
  return static_cast<int64_t>(ModuleRefer::GatherModule().GetRemainResource(*row) *
                              static_cast<double>(weight));
}

// Gives resource units for a gathering march and plain load for others.
int64_t MapMarchParam::GetRealLoadValue(double realTotalLoad) const {
  const int64_t load = DefualtMarchUIParam::GetRealLoadValue(realTotalLoad);
  const auto row = IsGatherMarch() ? TargetRowOf(*this) : nullptr;
  if (!row) {
    return load;
  }
  const int64_t weight = IsForSuperMine(*this)
                             ? WeightOfYield(ConfigRefer::SuperMineRefreshConfig(), row->resource_id)
                             : WeightOfYield(ConfigRefer::BlockResourceTileConfig(), row->resource_id);
  // Whole units only: a load of 4003 at weight 4 gives 1000. An unknown weight gives 0 instead of
  // a division by zero.
  return weight > 0 ? load / weight : 0;
}

std::string MapMarchParam::GetTroopLoadImage() const {
  const auto row = IsGatherMarch() ? TargetRowOf(*this) : nullptr;
  if (!row) {
    return DefualtMarchUIParam::GetTroopLoadImage();
  }
  const GatherModule& gathering = ModuleRefer::GatherModule();
  return IsForSuperMine(*this) ? gathering.GetSuperMineResourceIcon(*row) : gathering.GetResourceIcon(*row);
}

bool MapMarchParam::IsOtherMiniWonder(int32_t tileType, int64_t id) {
  const auto held = DBRefer::MarchDatabase().GetMiniWonderMarch(ModuleRefer::PlayerModule().Uid());
  // True only if the player already has a march for a mini wonder and this one aims at a different
  // one; the same one again doesn't count.
  return held && static_cast<TileType>(tileType) == TileType::MiniWonder && held->TargetOppId() != id;
}

void MapMarchParam::OnMarchStart(const Troops& troops, int64_t beastId, Lockable lockable) {
  // The base class gets the troops and the beast first, since ExecuteMarch takes neither and reads
  // soliderTroops and beastInternalId.
  DefualtMarchUIParam::OnMarchStart(troops, beastId, lockable);
  if (ShouldShowMiniWonderWarning()) {
    ShowMiniWonderWarning();
  } else {
    ExecuteMarch(lockable);
  }
}

void MapMarchParam::ExecuteMarch(Lockable lockable) {
  MarchModule& marches = ModuleRefer::MarchModule();
  // Runs on every answer, failed or not, and closes the selection before DepartOrAsk may put a
  // question on the screen. The closing is fetched before the request goes out.
  const auto onAnswer = [close = marches.ClosingOfSelection()](bool ret,
                                                               const BaseServiceResponse& response) {
    close();
    DepartOrAsk(ret, response);
  };
  if (ModuleRefer::NewbieModule().Enable()) {
    // Comes first as it may move x and y, which the next line sends.
    AimAtTutorialMonster();
    marches.StartTutorialMarch(x, y, soliderTroops, onAnswer);
  } else {
    marches.StartMarch(opType, Location(), tile_type, oppId, soliderTroops,
                       static_cast<int32_t>(beastInternalId), lockable, onAnswer);
  }
}

// The tutorial needs a monster to fight. One already on the target stays; otherwise a near blank
// tile becomes the target and gets monster_1. Without a map or a blank tile, the target is left as
// it is.
void MapMarchParam::AimAtTutorialMonster() {
  const KingdomScene* scene = SceneRefer::KingdomScene();
  const GridMapSystem* map = scene ? scene->GridMap() : nullptr;
  const MapTile* target = map ? map->GetTileAt(Location()) : nullptr;
  if (map == nullptr || (target && target->Type() == TileType::Monster)) {
    return;
  }
  if (const MapTile* blank = map->GetSingleNearBlank(Location(), 0)) {
    // Set before the rest, which places the monster and moves the view by Location().
    SetLocation(blank->Location());
    KingdomMapUtils::SetKingdomMapCell(Location(), 1, 1, static_cast<int32_t>(TileType::Monster),
                                       ConfigRefer::MonsterConfig().s2i("monster_1"), 0);
    GotoUtils::GotoMapLocation(Location());
  }
}
