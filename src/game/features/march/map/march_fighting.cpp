/*
 * Picks and plays the target's side of a fight: a bunker that exists from Start to Finish, or
 * monsters that register the march as an attacker and turn towards it. March calls Start on
 * entering the fight and Finish on leaving it, so the result must be set before Finish reads it.
 * Each fight keeps a reference to the march that owns it.
 */
#include "game/features/march/map/march_fighting.h"

#include "data/db/alliance_portal.h"
#include "game/features/march/map/march.h"

namespace {

/// A monster comes out of the ground where the march digs.
class MarchFightingBunker : public IMarchFighting {
 public:
  explicit MarchFightingBunker(March& march) : _march(march) {}
  void Start() override { _march.View().CreateBunker(); }
  void Finish() override { _march.View().DeleteBunker(); }

 private:
  March& _march;
};

class MarchFightingMonster : public IMarchFighting {
 public:
  explicit MarchFightingMonster(March& march) : _march(march) {}

  void Start() override {
    _march.AddAttacker();
    _march.LookAt();
  }
  void Finish() override {
    // A win that does not slay falls through to the second branch and, like a defeat, only takes
    // this attacker off the monsters.
    if (_march.Result() == MarchResult::Win && IsSlainByWin()) {
      _march.Kill();
    } else if (_march.Result() == MarchResult::Win || _march.Result() == MarchResult::Defeat) {
      _march.RemoveAttacker();
    }
  }

 protected:
  virtual bool IsSlainByWin() const { return true; }

  March& _march;
};

/// A portal's boss takes many wins.
class MarchFightingPortal : public MarchFightingMonster {
 public:
  using MarchFightingMonster::MarchFightingMonster;

 private:
  bool IsSlainByWin() const override {
    // Asked at Finish, so the boss's health counts as the database holds it then.
    return DBRefer::AlliancePortalDatabase().Any(
        [alliance = _march.MarchCell()->OwnerAllianceID()](const AlliancePortalDatabaseCell& portal) {
          return portal.alliance_id == alliance && portal.boss_hp == 0;
        });
  }
};

}  // namespace

std::unique_ptr<IMarchFighting> ChooseFight(March& march) {
  const MarchDatabaseCell& row = *march.MarchCell();
  // Tested before the tile type, so a dig attack gets the bunker whatever its target is.
  if (row.sub_type == MarchDatabaseCell::EnumSubType::dig_monster_attack) {
    return std::make_unique<MarchFightingBunker>(march);
  }
  switch (static_cast<TileType>(row.opp_resource_type)) {
    case TileType::AlliancePortal:
      return std::make_unique<MarchFightingPortal>(march);
    case TileType::Monster:
      return std::make_unique<MarchFightingMonster>(march);
    default:
      return nullptr;
  }
}
