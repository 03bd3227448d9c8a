// WonderModule: the throne of each kingdom, and the war for the player's own.
#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>

#include "engine/render/color.h"
#include "framework/service/send_request.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/throne/wonders/contested_site_module.h"
#include "game/features/throne/wonders/war_ranks.h"
#include "game/features/throne/wonders/wonder_attacks.h"
#include "util/format/number_pair.h"

class ActivityCenterConfigCell;
class KingdomWarPveScoreRankConfigCell;
class UserInfoDatabaseCell;

class WonderModule : public ContestedSiteModule {
 public:
  /// The phases of the war. Monsters hold a new throne until its locks are gone; then peace and fights
  /// alternate.
  enum class EventStatus { UnOpen = 0, Lock = 1, Monster = 2, Protect = 3, Fighting = 4 };

  void OnRegister() override;
  void OnRemove() override;

  /// The throne of a kingdom; null before its row has come.
  std::shared_ptr<WonderData> GetWonder(int64_t k) const;
  std::shared_ptr<ContestedSite> SiteOn(const KingdomMapDatabaseCell& tile) const override;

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

  // ---- What is said about a throne. Without one these log an error, and are empty or black ----
  std::string GetProtectedTimeDisplayText(const WonderData* wonder) const;
  std::string GetOccupyRemainTimeDisplayText(const WonderData* wonder) const;
  /// Red in the last half hour.
  engine::Color GetOccupyTimeDisplayColor(const WonderData* wonder) const;
  /// Empty without a king; none when his row has not come.
  std::optional<std::string> GetKingDisplayText(const WonderData* wonder, bool withAlliance) const;

  /// The rows of the three events in the activity centre.
  const ActivityCenterConfigCell* KingdomPVEEvent() const;
  const ActivityCenterConfigCell* KingdomPVEDailyEvent() const;
  const ActivityCenterConfigCell* KingdomPVPEvent() const;

  // ---- The king's gifts ----
  SentRequest SendAssignGift(int64_t to_uid, int64_t gift);
  void SendGetPackageLog(Delegate<void(bool ok, const BaseServiceResponse& response)> callback);
  /// Whether the player is the king, and may still give that subject a gift.
  bool IsHaveKingAssignButton(const UserInfoDatabaseCell& user) const;

  /// The attacks on the throne's monsters that the player has left, and how many he has in all.
  Number2I GetAttackTimesInfo() const;
  /// The same with what still recovers, brought up to date. "wonder_attack_data_changed" tells of changes.
  const AttackTimesData& GetAttackTimesData();
  /// From then on the player's attacks are watched, until they are released.
  void InitAttackTimesData();
  void ReleaseAttackTimesData();

  // The shield on the map, while the wonder is protected.
  std::string GetPath() const override { return PrefabPathConstant::VFX_SCENE_CITYBUFF_2; }
  float GetScale() const override { return 1.5f; }
  engine::Vector3 GetOffset() const override { return engine::Vector3(0); }

 private:
  std::shared_ptr<WonderData> Keep(const std::shared_ptr<WonderDatabaseCell>& row) const;
  void OnTowerAttack(const Json& shot);
  void OnPveRank(const BaseServiceResponse& response);
  void OnPvpRank(const BaseServiceResponse& response);

  mutable EventStatus _eventState = EventStatus::UnOpen;           // as last read
  mutable std::map<int64_t, std::shared_ptr<WonderData>> wonders;  // by kingdom
  std::shared_ptr<AttackTimesData> attackTimesData;
  std::shared_ptr<PveRankData> _rankDataPve;
  std::shared_ptr<PvpRankData> _rankDataPvp;
};
