/*
 * Keeps the garrison of the throne or a tower as a list of slots and works out how many more
 * troops fit in. RefreshCell stores a new row and passes its troops to RefreshSlots, which
 * rebuilds the slots and tells listeners. The capacity isn't part of that path and is set
 * separately. The throne also remembers its king's alliance, to notice when the king's user row no
 * longer agrees with it.
 */
#include "game/features/throne/wonders/contested_site.h"

#include <algorithm>
#include <limits>

#include "data/config/map_block.h"
#include "data/db/garrison.h"
#include "data/db/json_columns.h"
#include "data/db/user_info.h"
#include "framework/core/n_logger.h"
#include "framework/core/server_time.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/features/march/march_utils.h"

namespace {

int64_t SecondsUntil(int64_t time) {
  return time - ServerTime::Now();
}

}  // namespace

// ---- Both ----

std::shared_ptr<TroopSlotData> ContestedSite::GetSlot(int64_t uid) const {
  // The march is tested first, because the empty slot at the end has none to take a uid from.
  const auto found = std::ranges::find_if(
      _slots, [uid](const auto& slot) { return slot->marchInfo() && slot->uid() == uid; });
  return found == _slots.end() ? nullptr : *found;
}

int64_t ContestedSite::CurrentTroops() const {
  int64_t sum = 0;
  for (const auto& slot : _slots) {
    sum += slot->GetTroopNumber();
  }
  return sum;
}

int64_t ContestedSite::LeftCapacity() const {
  const Coordinate place(static_cast<int32_t>(KId()), X(), Y());
  // A negative capacity means not yet known and sets no limit. Otherwise troops on their way count
  // as well: 1000 with 600 here and 150 under way leaves 250.
  return _capacity < 0 ? std::numeric_limits<int64_t>::max()
                       : _capacity - CurrentTroops() - MarchUtils::GetTroopsUnderWay(place);
}

void ContestedSite::RefreshSlots(const Json& troops) {
  // Slot objects are reused, so each is cleared first. If `troops` isn't an object, the list keeps
  // its length with cleared slots, and the event still goes out.
  for (const auto& slot : _slots) {
    slot->Clear();
  }
  if (troops.IsObject()) {
    size_t count = 0;
    const auto next = [&] {
      if (count == _slots.size()) {
        _slots.push_back(std::make_shared<TroopSlotData>());
      }
      return _slots[count++];
    };
    for (const auto& [uid, marchId] : JsonColumn::FromObject<MarchesByUid>(troops)) {
      // A march that isn't in the database is skipped and takes neither a slot nor a number.
      if (const auto march = DBRefer::MarchDatabase().GetMarch(marchId)) {
        const auto slot = next();
        slot->SetMarch(march);
        // next() has already raised count, so the first slot shows "1".
        slot->displayIndex = std::to_string(count);
      }
    }
    // Cuts off old slots before the empty one is added: going from 3 marches to 1 shrinks the list
    // from 4 slots to 2.
    _slots.resize(count);
    _slots.push_back(std::make_shared<TroopSlotData>(TroopSlotStatus::Empty));
  }
  RaiseEvent(EventConstant::KINGDOM_BUILDING_INFO_UPDATED);
}

std::string ContestedSite::NameOfTile(const char* id) {
  const auto* tile = ConfigRefer::BlockTileConfig().Find(id);
  if (tile == nullptr) {
    NLogger::Error(std::string("BlockTileConfig not found cell for id:") + id);
  }
  return tile ? tile->LocName() : "";
}

// ---- The throne ----

WonderData::WonderData(std::shared_ptr<WonderDatabaseCell> row) {
  _listeners.On(DBRefer::UserInfoDatabase().OnModify, &WonderData::OnUserModified);
  RefreshCell(std::move(row));
}

void WonderData::RefreshCell(std::shared_ptr<WonderDatabaseCell> row) {
  // The row and the king's fields are set before RefreshSlots, since its event may make listeners
  // read them at once.
  cell = std::move(row);
  if (cell) {
    kingUid = cell->king_uid;
    kingAllianceId = cell->king_alliance_id;
    RefreshSlots(cell->troops);
  }
}

void WonderData::OnUserModified(const std::shared_ptr<UserInfoDatabaseCell>& user) const {
  // The remembered alliance isn't changed here, so the event repeats with each change of the
  // king's row until the next refresh.
  if (user->uid == kingUid && user->alliance_id != kingAllianceId) {
    RaiseEvent(EventConstant::WONDER_KING_ALLIANCE_CHANGED);
  }
}

int64_t WonderData::ProtectedRemainTime() const {
  return cell ? SecondsUntil(cell->protected_end_time) : 0;
}

int64_t WonderData::OccupyRemainTime() const {
  return cell ? SecondsUntil(cell->state_change_time) : 0;
}

// ---- A tower ----

void WonderTowerData::RefreshCell(std::shared_ptr<WonderTowerDatabaseCell> row) {
  cell = std::move(row);
  if (cell) {
    RefreshSlots(cell->troops);
  }
}

std::string WonderTowerData::GetDisplayName() const {
  switch (Id()) {
    case 1:
      return NameOfTile("kingdom_war_tower_1");
    case 2:
      return NameOfTile("kingdom_war_tower_2");
    case 3:
      return NameOfTile("kingdom_war_tower_3");
    case 4:
      return NameOfTile("kingdom_war_tower_4");
    // Also reached without a row, as Id() is then 0; no error is logged.
    default:
      return "";
  }
}
