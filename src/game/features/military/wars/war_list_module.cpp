// Picks the war list's entries from the rallies and marches, and loads their figures.
#include "game/features/military/wars/war_list_module.h"

#include <algorithm>

#include "base/parse_number.h"
#include "data/db/alliance_fortress.h"
#include "data/db/march.h"
#include "data/db/rally.h"
#include "framework/core/n_logger.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/march_events.h"
#include "game/base/module_catalogue.h"
#include "game/base/red_point_events.h"
#include "game/base/ui_name_constant.h"
#include "game/features/activity/rebels/rebel_utils.h"
#include "game/features/alliance/alliance_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/hud_red_point_id.h"
#include "net/requests/alliance.h"

REGISTER_MODULE(WarListModule, Wake::BeforeFirstData);

namespace {

using WarFigures = std::map<int64_t, WarListModule::RallyWarData>;

// Adds to the map without clearing it: an id already there is overwritten, the others stay. Keys
// that aren't numbers and values that aren't objects are skipped, and a missing name gets its
// usual value. With usualMembers 1, {"12": {"AttackNumer": 4}} gives entry 12 four attackers, one
// defender and both capacities 1.
void ReadWarFigures(const Json& byId, int32_t usualMembers, WarFigures& figures) {
  for (const auto& [id, given] : byId.Members()) {
    const auto figure = [&given = given](const char* name, int64_t usual) {
      return given.Has(name) ? given[name].AsLong() : usual;
    };
    if (const auto number = ToLong(id.Text()); number && given.IsObject()) {
      figures[*number] = {.AttackNumer = static_cast<int32_t>(figure("AttackNumer", usualMembers)),
                          .DefendNumer = static_cast<int32_t>(figure("DefendNumer", usualMembers)),
                          .AttackCapacity = figure("AttackCapacity", 1),
                          .DefendCapacity = figure("DefendCapacity", 1)};
    }
  }
}

// The pointer leads into the map itself. Later insertions leave it valid, but the clearing in
// OnGetWarList doesn't, so it must not be kept across an answer.
const WarListModule::RallyWarData* FindWarFigures(const WarFigures& figures, int64_t id) {
  const auto found = figures.find(id);
  return found == figures.end() ? nullptr : &found->second;
}

// Sorts its own copy of the list. Rows with the same ctime keep the order in which the database
// gave them.
template <class Rows>
Rows OldestFirst(Rows rows) {
  std::ranges::stable_sort(rows, {}, [](const auto& row) { return row->ctime; });
  return rows;
}

// The building is found by the tile where the march ends. Both callers must reckon with null.
std::shared_ptr<AllianceFortressDatabaseCell> BuildingAtEndOf(const MarchDatabaseCell& march) {
  return DBRefer::AllianceFortressDatabase().GetFortressDatabaseCell(march.kid, march.end_x, march.end_y);
}

// The member pointer chooses which row of the event is filled, so one template serves rallies and
// marches alike.
template <class Row>
void TellWarList(const char* name, std::shared_ptr<Row> WarListEvent::*field,
                 const std::shared_ptr<Row>& row) {
  WarListEvent event(name);
  event.*field = row;
  RaiseEvent(event);
}

}  // namespace

// Turns the tables' signals into WarListEvents. Only the adding of a march is filtered by
// CanShowInWarList; changes and removals are passed on for every march, so a receiver must cope
// with marches whose adding it was never told.
void WarListModule::OnRegister() {
  const auto forward = [this](auto& signal, const char* name, auto field) {
    // Name and field are copied, because the listener runs long after this call of forward has
    // returned.
    Listen().On(signal, [=](const auto& row) { TellWarList(name, field, row); });
  };
  auto& rallies = DBRefer::RallyDatabase();
  forward(rallies.OnAdd, WarListEvent::RALLY_ADD, &WarListEvent::Rally);
  forward(rallies.OnModify, WarListEvent::RALLY_UPDATE, &WarListEvent::Rally);
  forward(rallies.OnDelete, WarListEvent::RALLY_REMOVE, &WarListEvent::Rally);
  auto& marches = DBRefer::MarchDatabase();
  Listen().On(marches.OnAdd, [](const std::shared_ptr<MarchDatabaseCell>& march) {
    if (march->CanShowInWarList()) {
      TellWarList(WarListEvent::MARCH_ADD, &WarListEvent::March, march);
    }
  });
  forward(marches.OnModify, WarListEvent::MARCH_UPDATE, &WarListEvent::March);
  forward(marches.OnDelete, WarListEvent::MARCH_REMOVE, &WarListEvent::March);
  Listen().On(marches.OnBatchChanged, &Self::SendRedPoint);
  Listen().Success<AllianceGetWarListParameter>(&Self::OnGetWarList);
}

WarListModule::Marches WarListModule::GetMarchList() const {
  return OldestFirst(
      DBRefer::MarchDatabase().All([](const MarchDatabaseCell& march) { return march.CanShowInWarList(); }));
}

// Leaves out exactly the marches that the window's list of rebels keeps, so a march stands in one
// of the two lists and not in both.
WarListModule::Marches WarListModule::GetSoloMarchList() const {
  Marches marches = GetMarchList();
  std::erase_if(marches, [](const auto& march) { return RebelUtils::IsRebel(march->uid); });
  return marches;
}

// Takes rallies of the own side and those aimed at the own alliance. Rows in the state done may
// still be in the table, but no longer count.
WarListModule::Rallies WarListModule::GetRallyList() const {
  const int64_t own = ModuleRefer::PlayerModule().AllianceID();
  return OldestFirst(DBRefer::RallyDatabase().All([own](const RallyDatabaseCell& rally) {
    return (rally.IsOwnAttack() || rally.opp_alliance_id == own) &&
           rally.state != RallyDatabaseCell::EnumState::done;
  }));
}

// The first demolishing march found for a building stands for it, and the result isn't sorted; a
// caller that shows it has to do that.
WarListModule::Rallies WarListModule::GetFakeRallyListForFortress() const {
  Rallies rallies;
  for (const auto& march : DBRefer::MarchDatabase().All()) {
    if (march->state == decltype(march->state)::demolishing) {
      AddMarchIntoRallyList(rallies, *march);
    }
  }
  return rallies;
}

// Adds at most one entry for each building: three marches that tear down the same fortress give
// one rally. The march is ignored if no building is found at its end or if neither the building
// nor the march belongs to the own alliance.
void WarListModule::AddMarchIntoRallyList(Rallies& rallies, const MarchDatabaseCell& march) const {
  const auto building = BuildingAtEndOf(march);
  const int64_t own = ModuleRefer::PlayerModule().AllianceID();
  // Without the test for 0, a player with no alliance would match buildings and marches that have
  // none either. The test for the building also guards isForIt, which dereferences it and runs
  // only if isOurs holds.
  const bool isOurs =
      building && own != 0 && (building->alliance_id == own || march.OwnerAllianceID() == own);
  const auto isForIt = [&](const auto& rally) { return rally->Location() == building->Location(); };
  if (isOurs && std::ranges::none_of(rallies, isForIt)) {
    rallies.push_back(CreateFakeFortressRally(march));
  }
}

// Builds a row that is handed to the caller and not put into the rally table. Its rally_id is not
// set, so it can't be used to look up loaded figures.
std::shared_ptr<RallyDatabaseCell> WarListModule::CreateFakeFortressRally(
    const MarchDatabaseCell& march) const {
  const auto building = BuildingAtEndOf(march);
  if (!building) {
    NLogger::Error(
        "this case happen in warlist page, and dynamic add the march, but allianceFortress Db doesnt "
        "updated!!!");
    return nullptr;
  }
  auto rally = std::make_shared<RallyDatabaseCell>();
  rally->type = RallyDatabaseCell::TYPE_RALLY_FAKE_FORTRESS;
  rally->state = RallyDatabaseCell::EnumState::rallying;
  // A demolishing march gives no time at which gathering ends, so the end is set beyond any real
  // time.
  rally->time_end = INT64_MAX;
  rally->kid = march.kid;
  // The place comes from the building and not from the march, as AddMarchIntoRallyList compares it
  // with the building's location to find duplicates.
  rally->map_x = static_cast<int32_t>(building->map_x);
  rally->map_y = static_cast<int32_t>(building->map_y);
  rally->fortress_id = building->i_alliance_building;
  rally->ctime = march.ctime;
  return rally;
}

// Marches of rebels count too. Two marches, one rally and two marches that demolish the same
// fortress give 2 + 1 + 1 = 4.
int32_t WarListModule::RedPoint() const {
  return static_cast<int32_t>(GetMarchList().size() + GetRallyList().size() +
                              GetFakeRallyListForFortress().size());
}

void WarListModule::SendRedPoint() const {
  RaiseEvent(RedPointEvent(HudRedPointId::ID_WAR_LIST, RedPoint()));
  ModuleRefer::AllianceModule().TriggerRedPointEvent();
}

// The answer isn't handled here but by OnGetWarList, which OnRegister has bound to this kind of
// request.
void WarListModule::LoadWarList(const Lockable& lockable) const {
  if (ModuleRefer::PlayerModule().AllianceID() != 0) {
    SendRequest(AllianceGetWarListParameter(), lockable);
  }
}

// The full answer replaces both maps, so figures of wars that it no longer names disappear. If the
// payload isn't an object, the former figures stay, yet the finishing event is raised all the
// same. A missing number of members means 1 for a rally and 0 for rebels.
void WarListModule::OnGetWarList(const BaseServiceResponse& response) {
  if (response.payload.IsObject()) {
    _rallyWarDict.clear();
    _rebelWarDict.clear();
    ReadWarFigures(response.payload["rally_limit"], 1, _rallyWarDict);
    ReadWarFigures(response.payload["knight_limit"], 0, _rebelWarDict);
  }
  RaiseEvent(EventConstant::LOAD_WAR_LIST_FINISH);
  SendRedPoint();
}

// Merges the answer into the loaded figures, so those of other rallies stay. The callback runs
// only after a payload that is an object has been read, and so not for an unknown rally.
void WarListModule::FethRallyData(int64_t rallyId, const Lockable& lockable, Delegate<void()> callback) {
  const auto rally = DBRefer::RallyDatabase().FindCell(rallyId);
  if (!rally) {
    return;
  }
  SendRequest(AllianceGetWarDetailParameter(rally->alliance_id, rallyId), lockable)
      .Then(this, [this, callback](const BaseServiceResponse& response) {
        if (response.payload.IsObject()) {
          ReadWarFigures(response.payload["rally_limit"], 1, _rallyWarDict);
          callback();
        }
      });
}

const WarListModule::RallyWarData* WarListModule::GetRallyWarData(int64_t rallyId) const {
  return FindWarFigures(_rallyWarDict, rallyId);
}

const WarListModule::KnightWarData* WarListModule::GetKnightWarData(int64_t marchId) const {
  return FindWarFigures(_rebelWarDict, marchId);
}

// Changes only figures that are already loaded, so it has to come after them. The next answer that
// names this rally overwrites the 1 again.
void WarListModule::SetLoneDefender(int64_t rallyId) {
  if (const auto found = _rallyWarDict.find(rallyId); found != _rallyWarDict.end()) {
    found->second.DefendNumer = 1;
  }
}

void WarListModule::OpenWarList() const {
  UIManager::Instance().Open(IsEnableRefactorWarListUI ? UINameConstant::WarListUIMediator
                                                       : UINameConstant::WarListMediator);
}
