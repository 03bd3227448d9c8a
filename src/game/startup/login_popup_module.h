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
  /// Goes on with the row of popups, as soon as the player is free in his city.
  void ShowNextPopup();
  /// Logged in, connected, and no tutorial running.
  bool IsReady() const;

 private:
  using Workload = LoginPopups::Workload;

  void InternalShowPopups();
  bool IsTurn() const;
  void OpenNextPopup();

  void OnLyrReconnected();
  void OnLyrDisconnect();
  void OnApplicationFocus(bool focus);
  void BlockUntilReconnected();

  std::deque<Workload> _uiQueue;
  bool _isRowUnderWay = false;
  bool _isFirstDue = false;  // the row's first window, before any news
  bool _loggedIn = false;
  bool _wasConnected = false;
  bool _loginPopup = false;
  bool _needShowLoginPopupAgain = false;  // once the connection is back
  bool _isGreetingDue = false;            // once the player is free
  bool _focus = true;
  int64_t _lostFocusTimestamp = 0;
};
