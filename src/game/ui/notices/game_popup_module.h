// GamePopupModule: windows that should appear as soon as the player is free, one after another.
#pragma once

#include <deque>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "framework/core/module_manager.h"
#include "framework/ui/ui_mediator.h"

class GamePopupModule : public BaseModule {
 public:
  void OnRegister() override;

  /// Whether a window that opens by itself would disturb nothing: none is open, and the player is neither in
  /// the caves, nor in a replay or a lesson, nor on his way to another scene, nor watches his troops march to
  /// an area of his city, nor reads what he has just gained.
  static bool IsPlayerFree();
  /// Whether the player still waits in the window `place`: it is open, and not below another screen, to which
  /// he has gone on.
  static bool IsWaitingIn(std::string_view place);
  /// Whether no popup lies above it, either.
  static bool IsFreeIn(std::string_view place);

  /// Queues a window; it opens when the player is free.
  void ShowGamePopup(const std::string& uiName, std::shared_ptr<UIMediator::UIParameter> param = {});
  /// For news that a player awaits in the window `place`: there they open at once. Whoever has gone on to
  /// something else sees them when he is free.
  void ShowAwaited(std::string_view place, const std::string& uiName,
                   std::shared_ptr<UIMediator::UIParameter> param);
  /// For news that matter in the window `place` only, such as what was forged there: they open as soon as the
  /// player is free in it. Once it has closed, it is too late.
  void ShowOnlyIn(std::string_view place, const std::string& uiName,
                  std::shared_ptr<UIMediator::UIParameter> param);
  void ShowNextPopup();
  /// Before all windows are closed without the player's doing: what he hasn't answered waits again.
  void PutBackOpenPopups();
  /// Whether one will open as soon as all others have closed. In the caves none does.
  bool IsWaiting() const;

 private:
  struct Workload {
    std::string uiName;
    std::shared_ptr<UIMediator::UIParameter> uiParam;
    std::string place = {};  // the only window in which it matters, if there is one
  };

  /// Owns no parameter: whoever has given it may ask whether its window is still there.
  struct OpenPopup {
    int window;  // its runtime id
    std::string uiName;
    std::weak_ptr<UIMediator::UIParameter> uiParam;
  };

  void FollowClosedWindow();
  void Open(const Workload& popup);

  std::deque<Workload> _uiQueue;
  std::vector<OpenPopup> _open;  // some may have closed since
  bool _wasWindowOpen = false;
};
