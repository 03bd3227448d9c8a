// ContestedSite: the throne or one of its towers, with the garrison that holds it.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/db/wonder.h"
#include "framework/core/listeners.h"
#include "game/features/map_actions/garrison/troop_slot_data.h"
#include "util/coordinate.h"

class ContestedSite : public BrimObject {
 public:
  using State = WonderDatabaseCell::EnumState;  // a tower's states are the same
  using Slots = std::vector<std::shared_ptr<TroopSlotData>>;

  virtual int64_t KId() const = 0;
  virtual int32_t X() const = 0;
  virtual int32_t Y() const = 0;
  virtual State state() const = 0;
  virtual int64_t OwnerUid() const = 0;
  virtual int64_t OwnerAllianceId() const = 0;
  virtual std::string GetDisplayName() const = 0;

  /// A slot for each march of the garrison, and an empty one at the end.
  const Slots& slots() const { return _slots; }
  /// Null when that player has no troops here.
  std::shared_ptr<TroopSlotData> GetSlot(int64_t uid) const;
  int64_t CurrentTroops() const;
  /// -1 until the server has told it.
  int64_t TroopsCapacity() const { return _capacity; }
  void SetCapacity(int64_t capacity) { _capacity = capacity; }
  /// For troops that set out now.
  int64_t LeftCapacity() const;

 protected:
  /// `troops` is the row's column. "kingdom_building_info_updated" tells the windows.
  void RefreshSlots(const Json& troops);
  /// The name of a row of block_tile; empty and an error when it is missing.
  static std::string NameOfTile(const char* id);

 private:
  Slots _slots;
  int64_t _capacity = -1;
};

/// What both kinds of rows have.
template <class Row>
class SiteOfRow : public ContestedSite {
 public:
  int64_t KId() const override { return cell ? cell->kid : 0; }
  int32_t X() const override { return cell ? cell->map_x : 0; }
  int32_t Y() const override { return cell ? cell->map_y : 0; }
  State state() const override { return cell ? static_cast<State>(cell->state) : State::unOpen; }
  int64_t OwnerUid() const override { return cell ? cell->owner_uid : 0; }
  int64_t OwnerAllianceId() const override { return cell ? cell->owner_alliance_id : 0; }
  bool Shows(const Row& row) const { return cell.get() == &row; }

 protected:
  std::shared_ptr<Row> cell;
};

class WonderData : public SiteOfRow<WonderDatabaseCell> {
 public:
  explicit WonderData(std::shared_ptr<WonderDatabaseCell> row);

  void RefreshCell(std::shared_ptr<WonderDatabaseCell> row);
  std::string GetDisplayName() const override { return NameOfTile("kingdom_war_throne"); }

  // As they were at the last refresh. "wonder_king_alliance_changed" tells when the king has left that
  // alliance.
  int64_t KingUid() const { return kingUid; }
  int64_t KingAllianceId() const { return kingAllianceId; }

  int64_t KingdomFlag() const { return cell ? cell->flag : 0; }
  int64_t LastChangeFlagTime() const { return cell ? cell->last_change_flag_time : 0; }
  Json Titles() const { return cell ? cell->titles : Json(); }
  // Seconds, negative once the time is over.
  int64_t ProtectedRemainTime() const;
  int64_t OccupyRemainTime() const;

 private:
  void OnUserModified(const std::shared_ptr<UserInfoDatabaseCell>& user) const;

  int64_t kingUid = 0;
  int64_t kingAllianceId = 0;
  Listeners _listeners{this};
};

class WonderTowerData : public SiteOfRow<WonderTowerDatabaseCell> {
 public:
  explicit WonderTowerData(std::shared_ptr<WonderTowerDatabaseCell> row) { RefreshCell(std::move(row)); }

  void RefreshCell(std::shared_ptr<WonderTowerDatabaseCell> row);
  int32_t Id() const { return cell ? cell->tower_id : 0; }
  /// Empty for a number that no tower has.
  std::string GetDisplayName() const override;
};
