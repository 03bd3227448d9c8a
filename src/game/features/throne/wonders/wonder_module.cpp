// The throne of each kingdom, and what the king may give.
#include "game/features/throne/wonders/wonder_module.h"

#include <algorithm>

#include "data/config/activity.h"
#include "data/db/kingdom_map.h"
#include "data/db/user_info.h"
#include "data/db/user_info_ext.h"
#include "engine/render/line_renderer.h"
#include "framework/assets/visual_effect.h"
#include "framework/core/n_logger.h"
#include "game/base/activity_constant.h"
#include "game/base/common_constant.h"
#include "game/base/module_catalogue.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/push_constant.h"
#include "game/features/economy/benefits/benefit_module.h"
#include "game/features/kingdom/grid/static_map_data.h"
#include "game/features/kingdom/map_utils.h"
#include "game/features/player/player_module.h"
#include "game/features/throne/skills/kingdom_skill_module.h"
#include "game/features/throne/wonders/wonder_tower_module.h"
#include "game/ui/kit.h"
#include "net/requests/kingdom_war.h"
#include "util/ui/ui_utils.h"

REGISTER_MODULE(WonderModule, Wake::AtFirstScene);

namespace {

using WonderRows = std::vector<std::shared_ptr<WonderDatabaseCell>>;

bool Exists(const WonderData* wonder) {
  if (wonder == nullptr) {
    NLogger::Error("wonder is null.");
  }
  return wonder != nullptr;
}

/// Plays an effect at a place of the map; its lines run from there to `end`.
void PlayOnMap(const char* effect, engine::Vector3 place, engine::Vector3 end) {
  // The effect is handed to a callback, which may run after this function has returned, so both
  // places are captured by value.
  VisualEffectManager::Instance().Create(
      effect, PoolUsage::MAP, nullptr,
      [place, end](bool ok, IVisualEffect* made) {
        auto* component = dynamic_cast<engine::Component*>(made);
        if (!ok || component == nullptr) {
          return;
        }
        component->Place().SetPosition(place);
        // Every line below the effect gets exactly these two points, replacing those of its
        // template. When both places are the same, the lines have no length.
        for (auto* line : component->Object().GetAllInChildren<engine::LineRenderer>(true)) {
          line->points = {place, end};
        }
      },
      false);
}

const ActivityCenterConfigCell* EventRow(const char* id) {
  return ConfigRefer::ActivityCenterConfig().Find(id);
}

}  // namespace

void WonderModule::OnRegister() {
  // Their answers and pushes count from now on.
  ModuleRefer::WonderTowerModule();
  ModuleRefer::KingdomSkillModule();
  Listen().Success<KingdomWarGetPveRankParameter>(&WonderModule::OnPveRank);
  Listen().Success<KingdomWarGetPvpRankParameter>(&WonderModule::OnPvpRank);
  // The toast hangs on the answer and not on SendAssignGift, so a caller needn't show one of its
  // own.
  Listen().Success<KingdomWarAssignGiftParameter>([] { Toast("toast_throne_chief_pack_send_success"); });
  Listen().Push(PushConstant::WONDER_TOWER_ATTACK, &WonderModule::OnTowerAttack);
  Listen().On(DBRefer::WonderDatabase().OnBatchAdd, [this](const WonderRows& rows) {
    for (const auto& row : rows) Keep(row);
  });
  // Before the windows hear of it.
  Listen().On(DBRefer::WonderDatabase().OnModify, [this](const std::shared_ptr<WonderDatabaseCell>& row) {
    // Only thrones that already have an object are refreshed. For the others nothing is lost, as
    // GetWonder builds the object from the database's row when it is first asked for.
    if (const auto known = wonders.find(row->kid); known != wonders.end()) known->second->RefreshCell(row);
  });
  InitAttackTimesData();
}

void WonderModule::OnRemove() {
  // The attack data goes first, while the base module is still in place. Clearing the map drops
  // only the module's own hold on the thrones; whoever still has a shared pointer keeps his
  // object.
  ReleaseAttackTimesData();
  wonders.clear();
  BaseModule::OnRemove();
}

// Gives one lasting object for each kingdom and changes it in place, so pointers handed out
// earlier show the new row too. It is const because the map is a mutable cache that getters may
// fill.
std::shared_ptr<WonderData> WonderModule::Keep(const std::shared_ptr<WonderDatabaseCell>& row) const {
  // The lookup inserts an empty pointer for a new kingdom, which the next lines fill at once. The
  // reference matters: a copy would leave the map's entry null.
  auto& wonder = wonders[row->kid];
  if (!wonder) {
    wonder = std::make_shared<WonderData>(row);
  } else if (!wonder->Shows(*row)) {  // at the second visit to a kingdom, its rows come anew
    wonder->RefreshCell(row);
  }
  return wonder;
}

// The database decides, not the cache: without a row the answer is null, even if an object for
// that kingdom is still in the map. With a row, Keep creates or updates the object before it is
// returned.
std::shared_ptr<WonderData> WonderModule::GetWonder(int64_t k) const {
  const auto row = DBRefer::WonderDatabase().FindCell(k);
  if (!row) {
    NLogger::WarnChannel("Wonder", "WonderDatabase cell not found: [k]=[{0}]", k);
  } else if (!wonders.contains(k)) {
    NLogger::LogChannel("Wonder", "Wonder data cache not found, create new data by cell:{0}", k);
  }
  return row ? Keep(row) : nullptr;
}

std::shared_ptr<ContestedSite> WonderModule::SiteOn(const KingdomMapDatabaseCell& tile) const {
  // The kingdom alone finds the throne, so the tile's own coordinates play no part.
  return GetWonder(tile.kid);
}

const ActivityCenterConfigCell* WonderModule::KingdomPVEEvent() const {
  return EventRow(ActivityConstant::ACTIVITY_WONDER_MONSTER);
}
const ActivityCenterConfigCell* WonderModule::KingdomPVEDailyEvent() const {
  return EventRow(ActivityConstant::ACTIVITY_WONDER_PVE);
}
const ActivityCenterConfigCell* WonderModule::KingdomPVPEvent() const {
  return EventRow(ActivityConstant::ACTIVITY_WONDER_PVP);
}

// ---- Texts ----

std::string WonderModule::GetProtectedTimeDisplayText(const WonderData* wonder) const {
  return Exists(wonder) ? Utils::FormatSimpleTime(wonder->ProtectedRemainTime()) : "";
}

std::string WonderModule::GetOccupyRemainTimeDisplayText(const WonderData* wonder) const {
  return Exists(wonder) ? Utils::FormatSimpleTime(wonder->OccupyRemainTime()) : "";
}

engine::Color WonderModule::GetOccupyTimeDisplayColor(const WonderData* wonder) const {
  return Exists(wonder) ? UIUtils::GetCountdownColor(wonder->OccupyRemainTime()) : engine::Color(0, 0, 0);
}

std::optional<std::string> WonderModule::GetKingDisplayText(const WonderData* wonder,
                                                            bool withAlliance) const {
  if (!Exists(wonder)) {
    return std::nullopt;
  }
  // No king is a normal state and gives an empty text, while a missing throne or a king whose row
  // is unknown gives nullopt. Callers can thus tell "nobody" from "not known yet".
  if (wonder->KingUid() == 0) {
    return "";
  }
  const auto king = DBRefer::UserInfoDatabase().FindCell(wonder->KingUid());
  if (!king) {
    NLogger::Warn("UserInfoDatabase cell NOT FOUND ERROR: uid=" + std::to_string(wonder->KingUid()));
    return std::nullopt;
  }
  return withAlliance ? king->FullNameWithAllianceAcronym() : king->name;
}

// ---- The king's gifts ----

SentRequest WonderModule::SendAssignGift(int64_t to_uid, int64_t gift) {
  return SendRequest(KingdomWarAssignGiftParameter(to_uid, gift), Lockable::Screen());
}

// The callback runs for success and failure alike, and its first argument tells which of the two
// it was.
void WonderModule::SendGetPackageLog(Delegate<void(bool, const BaseServiceResponse&)> callback) {
  SendRequest(KingdomWarGetGiftLogParameter(), Lockable::Screen())
      .Then(this, [callback](const BaseServiceResponse& response) { callback(true, response); })
      .Else(this, [callback](const BaseServiceResponse& response) { callback(false, response); });
}

bool WonderModule::IsHaveKingAssignButton(const UserInfoDatabaseCell& user) const {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  // Reads the row directly instead of through GetWonder, so a kingdom whose row is missing simply
  // gives false, without a warning in the log.
  const auto wonder = DBRefer::WonderDatabase().FindCell(player.Kid());
  // The user must live in the king's own kingdom, must not be the king himself and must not be
  // among SentUsers yet. A king with uid 7 may give to user 8 of his kingdom once, but not to 7.
  return wonder && wonder->king_uid == player.Uid() && user.kid == wonder->kid && user.uid != player.Uid() &&
         std::ranges::count(wonder->SentUsers, user.uid) == 0;
}

// ---- Attacks ----

Number2I WonderModule::GetAttackTimesInfo() const {
  const auto total =
      static_cast<int32_t>(ModuleRefer::BenefitModule().GetValue("calc_kingdom_boss_attack_times", 0));
  const auto& user = ModuleRefer::PlayerModule().UserInfoExt();
  // With 5 attacks in all and 2 still recovering, the pair is {3, 5}. The floor of 0 matters when
  // the total has dropped below the number that recovers, as when a benefit ends. Without the
  // player's row nothing is known to recover, and all count as left.
  return {user ? std::max(0, total - AttackTimesData::Recovering(user->wonder_monster_recover_time)) : total,
          total};
}

void WonderModule::InitAttackTimesData() {
  // Further calls do nothing, so the timer and its listener exist once.
  if (!attackTimesData) {
    attackTimesData = std::make_shared<AttackTimesData>();
    // Runs after the member is set, because it may raise the event at once. A listener that then
    // calls GetAttackTimesData finds this object instead of creating a second one.
    attackTimesData->CheckInit();
  }
}

void WonderModule::ReleaseAttackTimesData() {
  // The member is emptied before Release runs, so a repeated call finds nothing to release. The
  // local pointer keeps the object alive until Release is done.
  if (const auto released = std::exchange(attackTimesData, nullptr)) {
    released->Release();
  }
}

const AttackTimesData& WonderModule::GetAttackTimesData() {
  // After a release this starts the watching again, so the reference below always has an object
  // behind it.
  InitAttackTimesData();
  const auto wonder = GetWonder(ModuleRefer::PlayerModule().Kid());
  using enum ContestedSite::State;
  // A missing throne is treated as unlock, which falls through to Default below, and Calc then
  // sets all the numbers to 0.
  const auto state = wonder ? wonder->state() : unlock;
  attackTimesData->Calc(state == unOpen || state == monster_occupied ? AttackTimesData::State::Step1
                        : state == protecte                          ? AttackTimesData::State::Step3
                                                                     : AttackTimesData::State::Default);
  // The caller gets the module's own object, not a snapshot: the next call recalculates it, and a
  // release may end its life.
  return *attackTimesData;
}

void WonderModule::OnTowerAttack(const Json& shot) {
  // Without both ids the shot can't be placed, and a default of 0 would look up the wrong sites.
  if (!shot.Has("tower_id") || !shot.Has("kid")) {
    return;
  }
  const int64_t kid = shot["kid"].AsLong();
  const auto tower = ModuleRefer::WonderTowerModule().GetTower(kid, shot["tower_id"].AsInt());
  const auto wonder = GetWonder(kid);
  // Both ends need their rows; if either is missing, neither the beam nor the hit is shown.
  if (!tower || !wonder) {
    return;
  }
  const MapDimensions& map = ModuleRefer::StaticMapDataModule().PvPTerrains();
  // Each type of building is passed along with its tile, so that the beam runs between the centers
  // of the buildings.
  const auto centerOf = [&](const ContestedSite& site, TileType type) {
    return MapUtils::CalculateBuildingCenterPosition(
        map, {static_cast<int32_t>(site.KId()), site.X(), site.Y()}, type);
  };
  const engine::Vector3 from = centerOf(*tower, TileType::WonderTower);
  const engine::Vector3 to = centerOf(*wonder, TileType::Wonder);
  PlayOnMap(PrefabPathConstant::VFX_KINGDOM_WAR_LASER_1, from, to);
  // The hit has the throne as both its place and its end, so it stays there while the beam spans
  // the way from the tower.
  PlayOnMap(PrefabPathConstant::VFX_KINGDOM_WAR_LASER_1_HIT, to, to);
}
