// Rallies by their targets. What sets them apart is whom they attack, and who defends.
#pragma once

#include "game/features/military/wars/war_data.h"

// Base of the rallies that have a row of their own. It answers for the attackers and passes on the
// actions; GetDefendLeader and GetDefendMembers stay abstract, so a new kind of target has to
// supply at least these two.
class AbstractTrueRallyData : public ITrueRallyData {
 public:
  // The row must not be null: the methods use it without a check.
  explicit AbstractTrueRallyData(std::shared_ptr<RallyDatabaseCell> rally) : _rallyCell(std::move(rally)) {}

  const std::shared_ptr<RallyDatabaseCell>& RallyCell() const override { return _rallyCell; }
  bool IsDefense() const override;
  int64_t Uid() const override { return _rallyCell->uid; }
  bool CanShow() const override { return _rallyCell->CanShow(); }
  float Progress() const override { return _rallyCell->Progress(); }
  std::string StatusDescription() const override;
  // Compares with rally ids. The rebel classes compare with march ids, so the caller must know
  // which kind of id it holds.
  bool Is(int64_t rallyId) const override { return _rallyCell->rally_id == rallyId; }
  int64_t CTime() const override { return _rallyCell->ctime; }

  /// So is a rally whose capacity hasn't been loaded.
  bool IsFull() const override;
  // Both must agree: the row allows it and there is room for troops. Until the capacity has
  // arrived, IsFull keeps joining closed.
  bool CanJoin() const override { return !IsFull() && _rallyCell->CanJoin(); }
  bool CanReinforce() const override { return _rallyCell->CanReinforce(); }
  bool CanDisband() const override { return _rallyCell->CanDisband(); }
  bool CanRecall() const override { return _rallyCell->CanRecall(); }
  bool IsJoin(int64_t uid) const override { return _rallyCell->IsJoin(uid); }
  void Join() const override;
  void Repatriate(int64_t uid) const override;
  void Recall() const override;
  void Reinforce() const override;
  void Disband() const override;

  WarMember GetAttackLeader() const override;
  WarMembers GetAttackMembers() const override;
  int64_t GetAttackMaxSlots() const override { return _rallyCell->slots_num; }
  WarTroopStats GetAttackTroopStats() const override;
  WarTroopStats GetDefendTroopStats() const override;

 protected:
  // The target's place, which the subclasses use to look up its tile and to build its defender.
  Coordinate Location() const { return _rallyCell->Location(); }

  // Shared ownership keeps the row alive for as long as this object exists.
  std::shared_ptr<RallyDatabaseCell> _rallyCell;
};

// An attack on a player's city. The factory also falls back to it for rally types and targets that
// it has no class for.
class RallyDataCity : public AbstractTrueRallyData {
 public:
  using AbstractTrueRallyData::AbstractTrueRallyData;
  WarMember GetDefendLeader() const override;
  /// The city's lord and his reinforcements.
  WarMembers GetDefendMembers() const override;
};

/// Players who hold the throne or one of its towers.
class RallyDataKingdomWarPvP : public RallyDataCity {
 public:
  using RallyDataCity::RallyDataCity;
  WarMember GetDefendLeader() const override;
  /// Its garrison. The holder's city is elsewhere.
  WarMembers GetDefendMembers() const override;
};

// Here fortress_id in the row picks the fortress's config, while the garrison is found by
// coordinates.
class RallyDataFortress : public AbstractTrueRallyData {
 public:
  using AbstractTrueRallyData::AbstractTrueRallyData;
  WarMember GetDefendLeader() const override;
  WarMembers GetDefendMembers() const override;
};

/// Marches that tear a fortress down. They are no rally; the client shows them as one.
class FakeRallyDataMarchFortress : public RallyDataFortress {
 public:
  using RallyDataFortress::RallyDataFortress;
  // Goes by the alliance of a demolishing player instead of asking the row.
  bool IsDefense() const override;
  WarMember GetAttackLeader() const override;
  // Gathered from the marches on the map, since the joiners of the row aren't used here.
  WarMembers GetAttackMembers() const override;
  WarMember GetDefendLeader() const override;
};

// The holder comes from the row's opp_uid, the garrison from the mini wonder's own database row.
class RallyDataMiniWonder : public AbstractTrueRallyData {
 public:
  using AbstractTrueRallyData::AbstractTrueRallyData;
  WarMember GetDefendLeader() const override;
  WarMembers GetDefendMembers() const override;
};

// The defenders depend on who holds the mine: guard troops if it is held, one configured guard if
// it is free.
class RallyDataSuperMine : public AbstractTrueRallyData {
 public:
  using AbstractTrueRallyData::AbstractTrueRallyData;
  bool IsSlotLimited() const override;
  WarMember GetDefendLeader() const override;
  WarMembers GetDefendMembers() const override;
};

/// Targets that defend themselves.
class RallyDataMonster : public AbstractTrueRallyData {
 public:
  using AbstractTrueRallyData::AbstractTrueRallyData;
  // The call is virtual, so a subclass need only describe its leader to get a matching list of
  // exactly one.
  WarMembers GetDefendMembers() const override { return {GetDefendLeader()}; }
};

// Needs i_boss in the rally's row; the factory picks this class only when it is above 0.
class RallyDataGveCamp : public RallyDataMonster {
 public:
  using RallyDataMonster::RallyDataMonster;
  WarMember GetDefendLeader() const override;
};

class RallyDataTradePost : public RallyDataMonster {
 public:
  using RallyDataMonster::RallyDataMonster;
  WarMember GetDefendLeader() const override;
};

// The boss is not in the rally's row but is found through the alliance that owns the tile.
class RallyDataPortal : public RallyDataMonster {
 public:
  using RallyDataMonster::RallyDataMonster;
  WarMember GetDefendLeader() const override;
};

// Throne and tower targets held by monsters; those held by players go to RallyDataKingdomWarPvP.
class RallyDataKingdomWar : public RallyDataMonster {
 public:
  using RallyDataMonster::RallyDataMonster;
  // Replaces the default of true with the count that WonderModule keeps.
  bool HasTimes() const override;
  WarMember GetDefendLeader() const override;
};

/// Rebels come as one march with several leaders.
class AbstractRebelRallyData : public IRebelRallyData {
 public:
  explicit AbstractRebelRallyData(std::shared_ptr<MarchDatabaseCell> march) : _marchCell(std::move(march)) {}

  const std::shared_ptr<MarchDatabaseCell>& MarchCell() const override { return _marchCell; }
  // Rebels belong to no player's side, so whatever they attack is being defended.
  bool IsDefense() const override { return true; }
  int64_t Uid() const override { return _marchCell->uid; }
  bool CanShow() const override { return _marchCell->CanShowInWarList(); }
  float Progress() const override { return _marchCell->Progress(); }
  std::string StatusDescription() const override;
  bool Is(int64_t marchId) const override { return _marchCell->march_id == marchId; }
  int64_t CTime() const override { return _marchCell->ctime; }

  // Closed to joiners. This answer and the refusals below go together with the empty actions:
  // whoever opens one of them must fill in its action too. Reinforcing the target is the one thing
  // left to do.
  bool IsFull() const override { return true; }
  bool CanJoin() const override { return false; }
  bool CanReinforce() const override;
  bool CanDisband() const override { return false; }
  bool CanRecall() const override { return false; }
  bool IsJoin(int64_t) const override { return false; }
  void Join() const override {}
  void Repatriate(int64_t) const override {}
  void Recall() const override {}
  void Reinforce() const override;
  void Disband() const override {}

  WarMember GetAttackLeader() const override;
  WarMembers GetAttackMembers() const override;
  // A fixed number of places, since a march has no slots_num. It doesn't follow the wave's
  // CommanderCount.
  int64_t GetAttackMaxSlots() const override { return 5; }
  WarTroopStats GetAttackTroopStats() const override;
  WarTroopStats GetDefendTroopStats() const override;

 protected:
  std::shared_ptr<MarchDatabaseCell> _marchCell;
};

// The rebels' counterpart of RallyDataCity: the lord and his reinforcements, found through the
// march's opp_uid.
class RallyDataRebelCity : public AbstractRebelRallyData {
 public:
  using AbstractRebelRallyData::AbstractRebelRallyData;
  WarMember GetDefendLeader() const override;
  WarMembers GetDefendMembers() const override;
};

// The march has no fortress_id to read, so the map tile at its end tells which fortress it is.
class RallyDataRebelFortress : public AbstractRebelRallyData {
 public:
  using AbstractRebelRallyData::AbstractRebelRallyData;
  WarMember GetDefendLeader() const override;
  WarMembers GetDefendMembers() const override;
};
