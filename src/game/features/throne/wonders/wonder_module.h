// WonderModule: the throne of each kingdom, and the war for the player's own.
#pragma once

#include <memory>
#include <string>

#include "framework/core/module_manager.h"
#include "framework/service/service_response.h"
#include "game/features/kingdom/tiles/peace_shield_handler.h"
#include "game/features/throne/wonders/war_ranks.h"
#include "util/format/number_pair.h"

class KingdomWarPveScoreRankConfigCell;
class UserInfoDatabaseCell;
class WonderDatabaseCell;

class WonderModule : public BaseModule, public IMapTileAssetPeaceShieldHandler {
 public:
  /// The phases of the war. Monsters hold a new throne until its locks are gone; then peace and fights alternate.
  enum class EventStatus { UnOpen = 0, Lock = 1, Monster = 2, Protect = 3, Fighting = 4 };

  void OnRegister() override;

  /// The row of the player's kingdom; null before it has come.
  std::shared_ptr<WonderDatabaseCell> OwnnerDBConfig() const;
  /// The phase now. The first reading after a change raises "wonder_event_state_change".
  EventStatus EventState() const;
  /// Whether monsters hold the throne.
  bool IsKingdomEvent() const;
  /// Whether players have won it. From then on both events exist, and the phase tells which of them runs.
  bool IsKingdomPVEEvent() const;
  bool IsKingdomPVPEvent() const { return IsKingdomPVEEvent(); }
  /// A line about who fights or rests, and for how long.
  std::string GetPvpStateString() const;

  /// The last answers; null before. "wonder_event_rank_pve_update" and "..._pvp_update" tell of new ones.
  void SendPveRank(bool is_boss_rank);
  void SendPvpRank();
  const std::shared_ptr<PveRankData>& RankDataPve() const { return _rankDataPve; }
  const std::shared_ptr<PvpRankData>& RankDataPvp() const { return _rankDataPvp; }
  /// What a rank against the monsters wins; null beyond the last one.
  const KingdomWarPveScoreRankConfigCell* GetRankRewards(int32_t rank) const;
  /// The points for killing the monster that holds the throne now.
  int32_t GetKillPoints() const;

  /// Whether the player is the king, and may still give that subject a gift.
  bool IsHaveKingAssignButton(const UserInfoDatabaseCell& user) const;

  /// The attacks on the throne's monsters that the player has left, and how many he has in all.
  Number2I GetAttackTimesInfo() const;

  // The shield on the map, while the wonder is protected.
  bool CanShow(const MapTile& tile) const override;
  std::string GetPath() const override { return "vfx_scene_citybuff_2"; }
  float GetScale() const override { return 1.5f; }
  engine::Vector3 GetOffset() const override { return engine::Vector3(0); }

 private:
  void OnPveRank(const BaseServiceResponse& response);
  void OnPvpRank(const BaseServiceResponse& response);

  mutable EventStatus _eventState = EventStatus::UnOpen;  // as last read
  std::shared_ptr<PveRankData> _rankDataPve;
  std::shared_ptr<PvpRankData> _rankDataPvp;
};
