// MVCManager: wakes the feature modules that must listen before anybody asks for them, in three waves.
#pragma once

#include "framework/core/event_manager.h"
#include "framework/core/manager.h"
#include "framework/core/singleton.h"

class MVCManager : public Singleton<MVCManager>, public IManager {
 public:
  void Initialize(const std::shared_ptr<BrimObject>& config) override;
  /// Listens for the waves again, which a restart of the game has silenced, and forgets tables and databases.
  void Reset() override;
  void Release() override;

 private:
  void OnGameBoot(const IEvent& event);
  void OnLoggedIn(const IEvent& event);
  void OnSceneLoaded(const IEvent& event);
};
