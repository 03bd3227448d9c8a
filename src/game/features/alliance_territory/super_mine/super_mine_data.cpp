/*
 * Turns the database row of one super mine into what the screens show: its name and owner, its
 * clocks, and the queues of guards and gatherers. RefreshTroops copies the troop maps from the
 * row, and RefreshTroopsQueue matches them with march rows to fill the slots and find the player's
 * own part. GetInfo and GetInfoForWindow ask the server for capacity and speeds, then run that
 * same refresh before calling back. The clocks read the row directly, but slots and status are
 * only as fresh as the last refresh. Where the mine's config row is missing, names are empty and
 * numbers fall back to defaults.
 */
#include "game/features/alliance_territory/super_mine/super_mine_data.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "data/config/game_configs.h"
#include "data/config/map_block.h"
#include "data/config/npc.h"
#include "data/config/resources.h"
#include "data/db/alliance.h"
#include "data/db/kingdom_map.h"
#include "data/db/super_mine.h"
#include "framework/core/event_manager.h"
#include "framework/core/game_facade.h"
#include "framework/core/n_logger.h"
#include "framework/core/server_time.h"
#include "framework/service/quiet_request.h"
#include "framework/ui/ui_manager.h"
#include "game/base/event_constant.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/features/march/march_utils.h"
#include "game/features/military/wars/war_targets.h"
#include "game/features/player/player_module.h"
#include "game/shell/scene_states.h"
#include "net/requests/super_mine.h"
#include "util/localization/i18n.h"

namespace {

int64_t Own() {
  return ModuleRefer::PlayerModule().Uid();
}

// A constant that isn't configured counts as 0.
int32_t Most(const char* constant) {
  return ConfigRefer::GameConfigsConfig().GetIntValue(constant, 0);
}

// Free means a status of None. A slot that has been switched to an offer is no longer free, and
// null tells that none is left.
std::shared_ptr<SuperMineSlotData> FirstFree(const SuperMineData::Slots& slots) {
  const auto found = std::ranges::find(slots, SuperMineTroopSlotStatus::None, &SuperMineSlotData::status);
  return found == slots.end() ? nullptr : *found;
}

void OfferFirstFree(const SuperMineData::Slots& slots, SuperMineTroopSlotStatus status) {
  if (const auto slot = FirstFree(slots)) slot->SwitchStatus(status);
}

/// A way out over time.
float ShareOf(int64_t part, int64_t whole) {
  // A whole of 0 or less gives 0 instead of a division by zero.
  return whole > 0 ? static_cast<float>(part) / static_cast<float>(whole) : 0;
}

}  // namespace

// RefreshCell must run first, since it finds the config that the number of guards and ResourceId
// depend on. The guard slots are created once, here; the gather queue starts with one slot and
// grows in FillGatherQueue. The cell must not be null, as it is read at once.
SuperMineData::SuperMineData(std::shared_ptr<SuperMineDatabaseCell> cell) {
  RefreshCell(std::move(cell));
  const int32_t guards = _config ? Most(GameConfigNameConstant::SUPER_MINE_DEFEND_MAX_PEOPLE_NUM) : 0;
  for (int32_t i = 0; i < guards; ++i)
    _guardQueue.push_back(std::make_shared<SuperMineSlotData>(ResourceId()));
  _gatherQueue.push_back(std::make_shared<SuperMineSlotData>(ResourceId()));
}

// Another instance of the row is accepted, with a warning. The config is found before the troops
// are read, because the gathered amounts are looked up by the resource id in it.
void SuperMineData::RefreshCell(std::shared_ptr<SuperMineDatabaseCell> cell) {
  if (_cell && _cell != cell) NLogger::WarnChannel("SuperMine", "cell instance changed.");
  _cell = std::move(cell);
  RefreshConfig();
  RefreshTroops();
}

void SuperMineData::RefreshConfig() {
  _config = ConfigRefer::SuperMineRefreshConfig().Find(_cell->building_id);
  if (!_config) {
    NLogger::Error("cell[{0},{1},{2}]SuperMineRefreshConfig is null, building_id:{3}", _cell->kid,
                   _cell->map_x, _cell->map_y, _cell->building_id);
  }
}

// Gathered amounts are rebuilt and the event raised only when the number of gatherers differs, for
// example from 2 to 3. The old number must be read before the maps are replaced.
void SuperMineData::RefreshTroops() {
  const size_t gatherers = _gatherTroops.size();
  _guardTroops = _cell->GetGuardTroops();
  _gatherTroops = _cell->GetGatherTroops();
  if (_gatherTroops.size() != gatherers) {
    RefreshGatherTroopsData();
    RaiseEvent(EventConstant::SUPER_MINE_GATHER_TROOPS_CHANGED);
  }
}

// ---- The mine ----

int64_t SuperMineData::k() const {
  return _cell->kid;
}

int32_t SuperMineData::x() const {
  return _cell->map_x;
}

int32_t SuperMineData::y() const {
  return _cell->map_y;
}

std::shared_ptr<KingdomMapDatabaseCell> SuperMineData::mapTile() const {
  return WarTargets::TileAt({static_cast<int32_t>(k()), x(), y()});
}

// Without a config this gives 1, while GetMineLevel shows no level at all.
int32_t SuperMineData::Level() const {
  return _config ? _config->Level : 1;
}

std::string SuperMineData::GetMineLevel() const {
  return _config ? Utils::I18N("id_lv_num", "1", _config->Level) : "";
}

std::string SuperMineData::GetDisplayFullName() const {
  return _config ? _config->LocName() : "";
}

int64_t SuperMineData::recommendedTroopsPower() const {
  const auto* guard = _config ? _config->NpcDefender2Cell() : nullptr;
  return guard ? guard->RecommendedPower : 0;
}

std::string SuperMineData::monsterImage() const {
  const auto* guard = _config ? _config->NpcDefender2Cell() : nullptr;
  return guard ? guard->Image : "";
}

int64_t SuperMineData::basicGatherSpeed() const {
  // Multiplied before the fraction is cut off: a rate of 0.5 gives 1800, where casting first would
  // give 0.
  return _config ? static_cast<int64_t>(_config->GatherRate * 3600) : 0;
}

int32_t SuperMineData::ResourceId() const {
  return _config ? _config->ResourceType : 0;
}

SuperMineStatus SuperMineData::status() const {
  // Must come before the comparison of alliances: an owner of 0 would otherwise equal the id of a
  // player who has no alliance, if that is 0 as well.
  if (_cell->owner_alliance_id <= 0) return SuperMineStatus::MonsterOccupy;
  return _cell->owner_alliance_id == ModuleRefer::PlayerModule().AllianceID()
             ? SuperMineStatus::AllianceOccupy
             : SuperMineStatus::OthersOccupy;
}

int32_t SuperMineData::GetOwnerAllianceSymbolCode() const {
  const auto owner = DBRefer::AllianceDatabase().FindCell(_cell->owner_alliance_id);
  return owner ? static_cast<int32_t>(owner->symbol_code) : 0;
}

// Meant for a mine that has an owner, so callers should check IsGathering first; otherwise it logs
// a warning and returns an empty name. The same comes back when the owner's row isn't in the
// database.
std::string SuperMineData::GetOwnerDisplayName() const {
  if (!IsGathering()) {
    NLogger::WarnChannel("SuperMine", "ERROR:super mine owner id is invalid !!!");
    return "";
  }
  const auto owner = DBRefer::AllianceDatabase().FindCell(_cell->owner_alliance_id);
  if (!owner) {
    NLogger::WarnChannel("SuperMine",
                         "ERROR:super mine owner alliance not found in db. owner_alliance_id:{0}",
                         _cell->owner_alliance_id);
  }
  return owner ? owner->NameWithAcronym() : "";
}

// ---- Its clocks ----

bool SuperMineData::IsGathering() const {
  // This goes by the owner, not by the troops: a mine held by an alliance counts even while nobody
  // is gathering in it.
  return _cell->owner_alliance_id > 0;
}

bool SuperMineData::IsExpired() const {
  return _cell->IsExpired();
}

int64_t SuperMineData::gatherRemainTime() const {
  return _cell->GetRemainGatherTime();
}

int64_t SuperMineData::abandonRemainTime() const {
  return _cell->GetRemainIdleTime();
}

float SuperMineData::gatherRemainTimeProgress() const {
  return _cell->GetGatherTimeProgress();
}

float SuperMineData::abandonRemainTimeProgress() const {
  return _cell->GetIdleTimeProgress();
}

// ---- The player's part ----

bool SuperMineData::IsGuardByMe() const {
  return _guardTroops.contains(Own());
}

bool SuperMineData::IsGatheringByMe() const {
  return _gatherTroops.contains(Own());
}

int64_t SuperMineData::GetMarchId(int64_t uid) const {
  return IsGuardByMe() ? _guardTroops.Get(uid) : IsGatheringByMe() ? _gatherTroops.Get(uid) : 0;
}

// 0 when the player neither guards nor gathers here, as GetMarchId then looks in neither map.
int64_t SuperMineData::myMarchId() const {
  return GetMarchId(Own());
}

bool SuperMineData::HasMarching(MarchDatabaseCell::EnumType marchType) const {
  const Coordinate place(static_cast<int32_t>(k()), x(), y());
  return DBRefer::MarchDatabase().HasMarchTowardTargetLocation(place, Own(), marchType);
}

// Gathering ends with the march or with the mine, whichever is first: 400 left for the march and
// 600 for the mine give 400. Without troops of their own, the player gets the mine's clock.
int64_t SuperMineData::GetGatherMarchRemainTime() const {
  return _myGatherSlotData ? std::min(gatherRemainTime(), _myGatherSlotData->GetMarchRemainTime())
                           : gatherRemainTime();
}

// The share of the player's gathering that is over: 300 elapsed and 600 remaining give 300 / 900,
// a third. The remaining time is already capped by the mine's, so the bar fills up when the mine
// closes early. Without an own slot it is the reverse of the mine's remaining share.
float SuperMineData::GetGatherMarchTimeElapsedProgress() const {
  if (!_myGatherSlotData) return std::clamp(1 - gatherRemainTimeProgress(), 0.f, 1.f);
  const int64_t elapsed = _myGatherSlotData->GetMarchElapsedTime();
  return ShareOf(elapsed, elapsed + GetGatherMarchRemainTime());
}

// ---- Guards and gatherers ----

int64_t SuperMineData::guardQueueCount() const {
  return std::ssize(_guardTroops);
}

int64_t SuperMineData::guardQueueMax() const {
  // The player's rally limit can lower this below the number of guard slots, which the constructor
  // takes from the game constant alone.
  return std::min(Most(GameConfigNameConstant::SUPER_MINE_DEFEND_MAX_PEOPLE_NUM),
                  RallyDataUtils::GetPvpRallySlotMax());
}

int64_t SuperMineData::gatherQueueCount() const {
  return std::ssize(_gatherTroops);
}

int64_t SuperMineData::gatherQueueMax() const {
  return Most(GameConfigNameConstant::SUPER_MINE_GATHER_MAX_PEOPLE_NUM);
}

int64_t SuperMineData::guardTroopsCount() const {
  return MarchUtils::GetTroopsTotal(_guardTroops);
}

int64_t SuperMineData::leftCapacity() const {
  const Coordinate place(static_cast<int32_t>(k()), x(), y());
  // A capacity of 0, as before the first answer, counts as no limit. Otherwise guards, gatherers
  // and troops still under way all take up room: 1000 less 600, 300 and 200 would be -100 and is
  // reported as 0.
  return _payloadData.capacity == 0 ? std::numeric_limits<int64_t>::max()
                                    : std::max<int64_t>(0, _payloadData.capacity - guardTroopsCount() -
                                                               MarchUtils::GetTroopsTotal(_gatherTroops) -
                                                               MarchUtils::GetTroopsUnderWay(place));
}

// Estimates the load now from the amount at the start and the speed, so no request is needed while
// it grows. With 50 at the start, a speed of 0.5 and 101 elapsed it is 100.5, cut to 100.
int64_t SuperMineData::GatherTroopData::resourceNumber() const {
  // Before the start nothing is added, and after the end the amount stops growing. The inner max
  // keeps the upper bound from falling below 0, which std::clamp doesn't allow.
  const int64_t past = std::clamp<int64_t>(ServerTime::Now() - startAt, 0, std::max<int64_t>(0, duration));
  return static_cast<int64_t>(std::floor(static_cast<double>(number) + speed * static_cast<double>(past)));
}

int64_t SuperMineData::totalGatherResources() const {
  int64_t total = 0;
  for (const auto& [march, gathered] : _gatherTroopsData) total += gathered.resourceNumber();
  return total;
}

// ---- Keeping it fresh ----

std::shared_ptr<MarchDatabaseCell> SuperMineData::FindMarch(int64_t uid, int64_t marchId) const {
  return DBRefer::MarchDatabase().FindCell(k(), uid, marchId);
}

// Builds a new map, so marches that have left drop out. One that is still listed but whose row
// can't be found keeps its earlier figures, or starts with empty ones if it is new.
void SuperMineData::RefreshGatherTroopsData() {
  std::map<int64_t, GatherTroopData> known;
  for (const auto& [uid, marchId] : _gatherTroops) {
    GatherTroopData& gathered = known[marchId] = _gatherTroopsData[marchId];
    if (const auto march = FindMarch(uid, marchId)) {
      gathered = {.startAt = march->start_time,
                  .duration = march->end_time - march->start_time,
                  .number = march->resources[std::to_string(ResourceId())].AsLong(),
                  .speed = march->GetGatherRate()};
    }
  }
  _gatherTroopsData = std::move(known);
}

// Updates amounts only. Slots, their order and the player's status stay as RefreshTroopsQueue left
// them.
void SuperMineData::RefreshResources() {
  if (_myGatherSlotData) _myGatherSlotData->RefreshResources();
  RefreshGatherTroopsData();
}

// Rebuilds both queues from the current troops. The order matters: the troop maps first, then the
// guards, whose status takes precedence over gathering, then the gatherers, and the offers last,
// since they depend on the status found.
void SuperMineData::RefreshTroopsQueue() {
  // The status starts from None so that a player who has left doesn't keep the old one. The former
  // value is compared at the end, so the event reports only a real change and not this reset.
  const SlotStatus lastStatus = std::exchange(_myStatus, SlotStatus::None);
  _myGuardSlotData = _myGatherSlotData = nullptr;
  RefreshTroops();
  FillGuardQueue();
  FillGatherQueue();
  OfferFreeSlots();
  std::ranges::stable_sort(_guardQueue, [](const auto& a, const auto& b) { return a->CompareTo(*b) < 0; });
  // Numbered from 1 after sorting, so that the numbers follow the order shown.
  for (size_t i = 0; i < _guardQueue.size(); ++i) _guardQueue[i]->displayIndex = std::to_string(i + 1);

  const auto* resource = _config ? _config->ResourceType2Cell() : nullptr;
  const bool hasReward = _myGuardSlotData && resource && resource->Weight > 0;
  // The load of the player's guarding troops divided by the weight of one unit: a load of 10000 at
  // a weight of 4 gives 2500. It is 0 for a player who doesn't guard, and the check on Weight
  // above prevents a division by zero.
  _guardRewardMax = hasReward ? MarchUtils::GetTroopsTotalLoad(_myGuardSlotData->GetMarchDetail(),
                                                               _myGuardSlotData->march()->i_beast) /
                                    resource->Weight
                              : 0;
  // RefreshTroops does this only when the number of gatherers changes, but a march's times and
  // load can change without that.
  RefreshGatherTroopsData();
  if (_myStatus != lastStatus) RaiseEvent(EventConstant::SUPER_MINE_MYSTATUS_CHANGED);
}

void SuperMineData::FillGuardQueue() {
  // The slots are reused from one refresh to the next, so guards from the last time must be
  // cleared out first.
  for (const auto& slot : _guardQueue) slot->Clear(true);
  size_t index = 0;
  for (const auto& [uid, marchId] : _guardTroops) {
    // The guard queue has a fixed length. With five slots a sixth guard is logged and left out, as
    // the slot after the last doesn't exist.
    if (index == _guardQueue.size()) {
      NLogger::WarnChannel("SuperMine", "guard queue overflow : count = {0} ,idx={1}", _guardQueue.size(),
                           index);
      break;
    }
    // The slot is taken before the march is looked up, so a guard whose march row isn't found
    // leaves a cleared slot in between.
    const auto& slot = _guardQueue[index++];
    // A true result from SetGuard is taken to mean the player's own march; that slot then sets the
    // status and later the guard reward.
    if (auto march = FindMarch(uid, marchId); march && slot->SetGuard(std::move(march))) {
      _myGuardSlotData = slot;
      _myStatus = SlotStatus::MineGuard;
    }
  }
}

// Unlike the guards, gatherers get new slots as needed, and one without a march row takes none.
// The queue doesn't shrink again: spare slots stay cleared.
void SuperMineData::FillGatherQueue() {
  for (const auto& slot : _gatherQueue) slot->Clear(false);
  size_t index = 0;
  for (const auto& [uid, marchId] : _gatherTroops) {
    auto march = FindMarch(uid, marchId);
    if (!march) continue;
    if (index == _gatherQueue.size())
      _gatherQueue.push_back(std::make_shared<SuperMineSlotData>(ResourceId()));
    const auto& slot = _gatherQueue[index++];
    if (slot->SetGather(std::move(march))) {
      _myGatherSlotData = slot;
      // Guarding was found first and isn't overwritten here.
      if (_myStatus == SlotStatus::None) _myStatus = SlotStatus::MineGather;
    }
  }
  // A player who isn't gathering needs a free slot for OfferFreeSlots to offer. With one slot
  // taken by someone else, a second is added.
  if (!_myGatherSlotData && !FirstFree(_gatherQueue)) {
    _gatherQueue.push_back(std::make_shared<SuperMineSlotData>(ResourceId()));
  }
  // Brings the player's own slot to the front and keeps the others in order. Without one nothing
  // matches and the order stays.
  std::ranges::stable_partition(_gatherQueue, [this](const auto& slot) { return slot == _myGatherSlotData; });
}

/// A player either guards a mine or gathers there.
void SuperMineData::OfferFreeSlots() {
  if (_myStatus == SlotStatus::MineGuard) {
    // A guard is offered a gather slot with a status other than EmptyGather, so that the slot can
    // be told from one offered to a player with no troops here. The branch below does the same for
    // gatherers.
    OfferFirstFree(_gatherQueue, SlotStatus::UniqueGather);
  } else if (_myStatus == SlotStatus::MineGather) {
    OfferFirstFree(_guardQueue, SlotStatus::UniqueGuard);
  } else {
    OfferFirstFree(_guardQueue, SlotStatus::EmptyGuard);
    OfferFirstFree(_gatherQueue, SlotStatus::EmptyGather);
  }
}

// For the map view. The data is refreshed whenever the answer is handled, but the callback runs
// only if the player is still on the kingdom map with no dialog or popup open. That is checked on
// the answer, because the player may have moved on meanwhile. The callback may be empty.
void SuperMineData::GetInfo(Delegate<void()> callback) {
  FollowInfo(SendRequest(SuperMineGetInfoParameter(k(), x(), y())), [callback = std::move(callback)] {
    const bool isWatchingMap =
        GameFacade::Instance().GameStateMachine().IsIn<KingdomState>() &&
        !UIManager::Instance().HasOpenUIMediator(UIMediatorType::Dialog | UIMediatorType::Popup);
    if (callback && isWatchingMap) callback();
  });
}

// For callers that are windows themselves, so it leaves out the check for open dialogs that would
// stop their callback. The callback must be set, since FollowInfo calls it unchecked.
void SuperMineData::GetInfoForWindow(Delegate<void()> callback) {
  FollowInfo(SendQuietly(SuperMineGetInfoParameter(k(), x(), y())), std::move(callback));
}

void SuperMineData::FollowInfo(const SentRequest& request, Delegate<void()> callback) {
  request.Then(this, [this, callback = std::move(callback)](const BaseServiceResponse& response) {
    // Before the callback, so that it finds the new capacity and queues.
    OnInfo(response);
    callback();
  });
}

void SuperMineData::OnInfo(const BaseServiceResponse& response) {
  // An answer without an object keeps the earlier capacity and speeds. The queues are refreshed
  // all the same, as they come from the database and not from this payload.
  if (const Json& info = response.payload; info.IsObject()) {
    _payloadData = {.capacity = info["capacity"].AsLong(),
                    .gathering_resources = info["gathering_resources"].AsLong(),
                    .holding_tax = info["holding_tax"].AsLong(),
                    .gathering_speed = info["gathering_speed"].AsLong(),
                    .holding_tax_speed = info["holding_tax_speed"].AsDouble()};
  }
  RefreshTroopsQueue();
}
