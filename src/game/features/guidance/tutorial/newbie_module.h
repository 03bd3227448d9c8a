// NewbieModule: runs the sequences of the scripted tutorial, and decides where a player who comes back goes
// on.
//
//   ModuleRefer::NewbieModule().Begin(NewbieModule::SequenceMail);  // unless the player has completed it
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/delegate.h"
#include "framework/core/event_manager.h"
#include "framework/core/module_manager.h"
#include "framework/core/ticker.h"

class TutorialStep;

class NewbieModule : public BaseModule, public ITicker {
 public:
  /// The first tutorial of a new player. All others teach one feature, and the server keeps who has completed
  /// them.
  static constexpr const char* SequenceDefault = "default";
  static constexpr const char* SequenceTransaction = "transaction";
  static constexpr const char* SequenceTreasury = "treasury";
  static constexpr const char* SequenceArsenal = "arsenal";
  static constexpr const char* SequenceBuildSpeedup = "build_speed_up";
  static constexpr const char* SequenceTrainSpeedup = "train_speed_up";
  static constexpr const char* SequenceResearchSpeedup = "research_speed_up";
  static constexpr const char* SequenceGetmore = "get_more";
  static constexpr const char* SequenceCliamRewardsGve = "claim_rewards_gve";
  static constexpr const char* SequenceBeast = "collect_beast";
  static constexpr const char* SequenceAlliance = "alliance";
  static constexpr const char* SequenceCityPVEOut = "city_pve_out";
  static constexpr const char* SequenceJoinAlliance = "join_alliance";
  static constexpr const char* SequenceBackCity = "back_city";
  static constexpr const char* SequenceChapter = "unlock_punisher";
  static constexpr const char* SequenceDungeonEnter = "dungeon_enter";
  static constexpr const char* SequenceDungeonBattleStart = "dungeon_battle_start";
  static constexpr const char* SequenceDungeonPickupBlood = "dungeon_pickup_blood";
  static constexpr const char* SequenceDungeonStore = "goto_dungeon_store";
  static constexpr const char* SequenceDungeonSkill = "dungeon_skill";
  static constexpr const char* SequenceResistanceDonation = "resistance_donation";
  static constexpr const char* SequenceDarkKinght = "dark_knight";
  static constexpr const char* SequenceSecondQueue = "second_queue";
  static constexpr const char* SequenceMail = "mail";
  static constexpr const char* SequenceFirstChapter = "first_chapter";
  static constexpr const char* SequenceTalent = "talent";
  static constexpr const char* SequenceDugout = "dugout";

  /// The server knew the account before this login.
  bool UserExist = false;

  void OnRegister() override;
  void OnRemove() override;

  /// Whether the first tutorial is to run. Switching it on puts the offline server in the real one's place.
  bool Enable() const { return _enable; }
  void SetEnable(bool enable);
  void UseFakeHttpServer(bool use);
  /// Gives the requests back to the real server, and logs in there if the player hasn't yet.
  void LeaveFakeHttpServer();
  /// Features ask before they start a sequence; no build refuses.
  bool ShouldOpen() const { return true; }

  /// Whether the player's troops march to a fight, or are in the middle of one: he shall see it.
  static bool IsFightAhead();

  bool IsRunning() const { return _isRunning; }
  const std::string& CurrentSequence() const { return _currentSequence; }
  /// Opens the tutorial's window and starts a sequence in place of one that runs. False, and nothing happens,
  /// when the player has completed it or the content has no steps for it.
  bool Begin(const std::string& sequenceName);
  /// For lessons that follow an answer: by then the player may be doing something else. It begins as soon as
  /// he is in its place without an open window or a finger that leads him, unless it is no longer due. Several
  /// wait in a row.
  void BeginWhenFree(const char* sequence, Delegate<bool()> isInPlace, Delegate<bool()> isDue);
  /// For those that are due whenever he comes to the city. If another one waits, it is for the next time.
  void BeginInCity(const char* sequence, Delegate<bool()> isDue);
  void LoadTutorialData(const std::string& sequenceName);
  /// Starts the loaded sequence. One that has no step left is complete at once.
  void StartTutorial();
  void Tick(float delta) override;
  /// Goes on behind the step that has a node of that name: its target can't be found.
  void SkipTutorialStep(const std::string& nodeName);
  void CancelTutorial();
  /// The step at which this account goes on with the first tutorial, -1 when none is left; and whether that
  /// step needs the offline server.
  int GetBeginStep(bool& useFakeData);

  /// Whether the player has completed a sequence, by the server's list.
  bool CheckFinished(const std::string& sequenceName) const;
  /// Puts the current sequence on that list.
  void SetSequenceRecord();
  /// Puts a sequence on it that runs without steps, or that the player has gone through on his own.
  void SetFinished(const std::string& sequenceName);

  static void TraceBiEvent(int index, const std::string& name, int state);
  static void TraceExLog(const std::string& message);

 private:
  /// A sequence that waits for the player.
  struct AwaitedLesson {
    std::string sequence;
    Delegate<bool()> isInPlace;
    Delegate<bool()> isDue;
  };

  /// By the progress on the device; none when that is another account's.
  std::optional<size_t> SavedStep() const;
  void QuickExecuteStep(size_t stopStep);
  void StartStep(size_t index);
  void CancelCurrentStep();
  void Stop();
  void OnTutorialComplete();
  void RestoreEncryption() const;
  void OnUidSet(const IEvent& event);
  void OnConnected();

  // What starts the sequences that teach a feature (tutorial_starters.cpp).
  void ListenForStarts();
  void BeginAwaited();
  void BeginSpeedUp(const char* sequence, int32_t jobKind, int64_t leastTime);
  void BeginAtMissingResource();
  void BeginAfterExpedition();
  void BeginWithFirstChapter();
  void OfferWayHome();

  bool _enable = false;
  bool _isOffline = false;  // the offline server answers
  bool _isRunning = false;
  std::string _currentSequence;
  std::vector<std::shared_ptr<TutorialStep>> _allSteps;
  size_t _currentIndex = 0;
  std::vector<AwaitedLesson> _awaited;
  bool _isWayHomeDue = false;
  std::optional<bool> _encrypt;  // the requests' switch as it was before the offline server
};
