// LoginPopupModule: the windows that greet the player, one after another, and what happens when the player
// has been away or the real-time connection was lost.
#pragma once

#include <cstdint>
#include <deque>

#include "framework/core/module_manager.h"
#include "game/startup/login_popups.h"

class LoginPopupModule : public BaseModule {
 public:
  /// Seconds in the background after which the game starts anew; the manifest may change it.
  static inline int64_t RestartTimeout = 1800;

  void OnRegister() override;
  void OnRemove() override;

  /// On every entry into the city; the popups are shown on the first, unless a deep link leads elsewhere.
  void StartLoginPopup();
  void ShowAgain();
  void ShowNextPopup();
  /// Logged in, connected, and no tutorial running.
  bool IsReady() const;

 private:
  using Workload = LoginPopups::Workload;

  void InternalShowPopups();

  void OnLyrReconnected();
  void OnLyrDisconnect();
  void OnApplicationFocus(bool focus);
  void BlockUntilReconnected();

  std::deque<Workload> _uiQueue;
  bool _loggedIn = false;
  bool _wasConnected = false;
  bool _loginPopup = false;
  bool _needShowLoginPopupAgain = false;
  bool _focus = true;
  int64_t _lostFocusTimestamp = 0;
};
