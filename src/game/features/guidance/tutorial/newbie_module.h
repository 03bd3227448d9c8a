// NewbieModule: runs the sequences of the scripted tutorial, and decides where a player who comes back goes
// on.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "framework/core/event_manager.h"
#include "framework/core/module_manager.h"
#include "framework/core/ticker.h"

class TutorialStep;

class NewbieModule : public BaseModule, public ITicker {
 public:
  /// The first tutorial of a new player.
  static constexpr const char* SequenceDefault = "default";

  /// The server knew the account before this login.
  bool UserExist = false;

  void OnRemove() override;

  /// Whether the first tutorial is to run. Switching it on puts the offline server in the real one's place.
  bool Enable() const { return _enable; }
  void SetEnable(bool enable);
  void UseFakeHttpServer(bool use);
  /// Features ask before they start a sequence; no build refuses.
  bool ShouldOpen() const { return true; }

  bool IsRunning() const { return _isRunning; }
  const std::string& CurrentSequence() const { return _currentSequence; }
  void LoadTutorialData(const std::string& sequenceName);
  /// Starts the loaded sequence. One that has no step left is complete at once.
  void StartTutorial();
  void Tick(float delta) override;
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
  /// By the progress on the device; none when that is another account's.
  std::optional<size_t> SavedStep() const;
  void QuickExecuteStep(size_t stopStep);
  void StartStep(size_t index);
  void OnTutorialComplete();
  void RestoreEncryption() const;
  void OnUidSet(const IEvent& event);

  bool _enable = false;
  bool _isRunning = false;
  std::string _currentSequence;
  std::vector<std::shared_ptr<TutorialStep>> _allSteps;
  size_t _currentIndex = 0;
  std::optional<bool> _encrypt;  // the requests' switch as it was before the offline server
};
