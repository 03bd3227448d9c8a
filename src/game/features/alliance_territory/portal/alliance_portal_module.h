// AlliancePortalModule: the portal that an alliance builds on the map, and the bosses that come through it.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <vector>

#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"

class AllianceBossMainConfigCell;
class AlliancePortalDatabaseCell;
class AlliancePortalDonateConfigCell;
class KingdomMapDatabaseCell;

enum class AllianceBossStatus { None = 0, CDWait = 1, CDReady = 2, Fighting = 3 };

class AlliancePortalModule : public BaseModule {
 public:
  using Self = AlliancePortalModule;
  using Bosses = std::vector<const AllianceBossMainConfigCell*>;

  // ---- The portal of the player's alliance ----
  std::shared_ptr<AlliancePortalDatabaseCell> GetMyAlliancePortal() const;
  bool IsAlliancePortalBuildComplete() const;
  /// Its energy, and how much a boss needs.
  int64_t CurrentDonation() const;
  int64_t MaxDonation() const;
  float DonationPercent() const;
  const AlliancePortalDonateConfigCell* DonateConfigCell() const;

  // ---- Bosses ----
  /// Of the portal now, whatever its energy.
  AllianceBossStatus BossStatus() const;
  AllianceBossStatus GetBossStatus(int64_t utcTime) const;
  bool IsBossLocked(const AllianceBossMainConfigCell& cell) const;
  const std::map<int32_t, Bosses>& BossListByLevel();
  /// Empty for a level without bosses.
  Bosses GetBossListByLevel(int32_t level);
  /// Whether the player has been in the alliance for long enough to fight its boss; tells him if he hasn't.
  bool JoinAllianceValid() const;

  // ---- Requests ----
  SentRequest SendGetBossInfo() const;
  SentRequest SendDonateMsg(const Lockable& lockable) const;
  SentRequest SendClearDonateCD() const;
  SentRequest SendGetRankData() const;
  SentRequest ReqeustSummonBoss(int64_t i_alliance_boss) const;
  /// Takes the portal at a place of the map back.
  SentRequest SendTakeBackAllianceBuild(int64_t map_x, int64_t map_y) const;

  // ---- Windows ----
  /// Of a portal that isn't finished yet; the row of its tile.
  void ShowDetailInfo(const std::shared_ptr<KingdomMapDatabaseCell>& mapTile);
  void OpenBossRally() const;
  /// For whoever uses a portal that isn't built; closes all windows.
  void ShowAlliancePortalException() const;

 private:
  std::map<int32_t, Bosses> _bossListByLevel;  // empty until it was asked for
};
