// BeastDungeonModule: the player's runs through the beast dungeon. It keeps what the maze is built from and
// what the squad carries, sends the commands of a run, and works out scores and ranks.
//
// `secret` is 0 for the normal dungeon and 1 for the secret one, as in the rows.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"
#include "game/features/dungeon/run_records.h"

class BeastDungeonBackpack;
struct CommonRewardsParameter;
class DungeonEquipData;
class IDungeonDifficult;
struct DungeonData;
struct Reward;

class BeastDungeonModule : public BaseModule {
 public:
  BeastDungeonModule();
  void OnRegister() override;
  void OnRemove() override;

  DungeonState GetDungeonState(int32_t secret) const;
  /// Of the dungeon that the maze's data describe.
  int32_t IsSecret() const;
  /// What the maze is built from. It is refilled in place whenever the server changes the floor, and made anew
  /// for the next one.
  const std::shared_ptr<::DungeonData>& DungeonData() const { return _dungeonData; }
  // What the squad carries and wears; null before the dungeon's information has come.
  const std::shared_ptr<BeastDungeonBackpack>& Backpack() const { return _backpack; }
  const std::shared_ptr<DungeonEquipData>& EquipData() const { return _equipData; }

  // Difficulties of the normal dungeon.

  /// Of the current run; without one, the highest that is open.
  int32_t Difficulty() const;
  int32_t PlunderDifficulty() const;
  /// The highest difficulty that is open to the player; 1 before the first run.
  int32_t MaxDifficulty() const;
  /// The highest that can be swept; 0 when none can.
  int32_t PlunderableMaxDifficulty() const;
  /// A row of the normal or the secret dungeon by its InternalId; null for an unknown one.
  const IDungeonDifficult* GetDungeonDifficult(int64_t i_difficult) const;
  /// The difficulty that opens a place of the squad.
  int32_t GetUnlockDifficulty(int32_t slot) const;

  /// The squad's first beast: 0 without one, -1 without a row.
  int64_t GetFirstBeast(int32_t secret) const;
  int64_t GetCoins(int32_t secret) const;

  // The resets that begin a new run, and the time in seconds until all are back.
  int64_t ResetTimes() const;
  int64_t MaxResetTimes() const;
  int64_t ResetTimeRecoverRemaining() const;
  int64_t RealtimeResetTimes() const;

  // The sweep that is under way, in seconds.
  int64_t RemainingPlunderTime() const;
  int64_t PlunderDuration() const;

  int32_t SecretDifficulty() const;
  int32_t SecretEnergyCount() const;
  int32_t SecretEnergyCost() const;
  int32_t SecretEnergyMax() const;
  /// The difficulty that opens the secret dungeon.
  int32_t UnlockHiddenLevelDifficulty() const;
  /// The level of the stronghold that the dungeon needs; -1 when no constant says.
  int32_t RequiredShLvl() const;

  // Commands. The module has dealt with an answer by the time the sender's own handlers run.

  SentRequest GetDungeonInfo();
  SentRequest GetSecretDungeonInfo();
  SentRequest EnterDungeon(int64_t difficulty);
  SentRequest EnterSecretDungeon();
  SentRequest OpenChest(int64_t room);
  SentRequest UnlockGear(int64_t room);
  SentRequest GotoNext();
  SentRequest AssigenBeast(int64_t i_beast, int64_t slot, int32_t secret);
  void RemoveBeast(int64_t slot, int32_t secret);
  /// Reports a fight, which goes on to its end with the answer. `result` has "is_win", "hp" and "validator".
  void RequestBattleEnd(int64_t room, const Json& result);
  SentRequest TakeBattleRewards(int32_t secret, const std::vector<int32_t>& selectRewards);
  SentRequest ResetDungeon();
  void RequestPlunder(int64_t difficulty, const Lockable& lockable);

  /// Shows the summary of a run that is over; otherwise goes on with `action`. `payload` is that of the
  /// answer which may have ended it.
  void CheckState(int32_t secret, const Json& payload, const Delegate<void()>& action = {});
  void OnSecretSummary();
  /// Leaves the dungeon for the city.
  void EndDungeon();

  /// Keeps touches away while the result of a fight is on its way.
  static void ShowTransparentBlocker();
  static void HideTransparentBlocker();

  // Scores. A type's key is also its name's text.

  static const std::vector<std::string>& TypeList();
  /// Points for one unit, before the difficulty's factor.
  int64_t GetScoreByType(const std::string& type) const;
  int64_t GetScoreNumByType(const std::string& type, int64_t value) const;
  /// The points of a unit at a difficulty with this factor.
  int64_t PointsOf(const std::string& type, double ratio) const;
  int64_t GetEquipmentCount() const;
  int64_t GetRealTimeScore() const;
  double GetScoreRatio(int32_t difficulty) const;
  int64_t GetRecommendPower(int32_t difficulty) const;

  // The weekly ranking.

  DungeonEntryInfo entryInfo;
  DungeonRankRewardInfo rankRewardInfo;
  /// The list arrives with the event "beast_dungeon_rank_list_result".
  void GetRankList(const Lockable& lockable);
  /// Null for a rank without rewards.
  const std::vector<Reward>* GetWeeklyRankRewards(int64_t rank) const;
  bool HasRankReward() const;
  SentRequest TakeRankRewards();
  CommonRewardsParameter RankRewards() const;

  void InitBackpack(int32_t secret);
  void ClearBackpack();

 private:
  void PrepareDungeonData(int32_t secret);
  void OnDungeonChanged(const std::shared_ptr<class DungeonDatabaseCell>& row);
  void OnDungeonDeleted(const std::shared_ptr<class DungeonDatabaseCell>& row);
  void OnInfo(const BaseServiceResponse& response);
  /// A fight that was won before a new start needn't be won again.
  void ReportUntoldFight();
  void OnBattleAnswered(bool result, const BaseServiceResponse& response);
  void OnReset(const BaseServiceResponse& response);
  void OnSweepBegun();
  void OnRankList(const BaseServiceResponse& response);
  void OnSummary(const Json& payload, DungeonState state);

  static int32_t _transparentBlockerRuntimeId;

  std::shared_ptr<::DungeonData> _dungeonData;
  int64_t _floorTime = 0;  // of the floor that it describes
  std::shared_ptr<BeastDungeonBackpack> _backpack;
  std::shared_ptr<DungeonEquipData> _equipData;
  mutable int32_t _requiredShLvl = -1;
};
