// Tells a banned player why and until when, and offers the ways out.
#pragma once

#include <cstdint>
#include <string>

#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"

struct PLUser;

class AbnormalLoginMediator : public UIMediator {
 public:
  using Self = AbnormalLoginMediator;

  class Parameter : public UIParameter {
   public:
    int reason = 0;        // 1 to 6
    int64_t end_time = 0;  // server seconds; below 0 the ban has no end
    std::string msg;
  };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>&) override {}
  static void Describe(WindowDescription<Self>& window);

  /// The notice for a ban; empty for an unknown reason.
  static std::string NoticeText(const Parameter& ban);

 private:
  void OnStartNewGame();
  void OnSwitchAccount();
  void OnNewAccount(int code, const PLUser* user);

  Ref<engine::Text> tile;
  Ref<engine::Text> hint;
  Ref<engine::Button> _startNewGameButton;
  Ref<engine::Text> _startNewGameText;
  Ref<engine::Button> _switchAccountButton;
  Ref<engine::Text> _switchAccountText;
  Ref<engine::Button> close_button;
};
