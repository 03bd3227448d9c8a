// MembersOnly: the base of windows that are of no use without an alliance, `Window<P, MembersOnly>`. They
// close when the player leaves his, or is thrown out.
#pragma once

#include "game/base/event_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/ui/kit.h"

/// With all dialogs, but for a letter or message that the player has begun above them.
inline void CloseWithoutAlliance(const UIMediator& window) {
  UIManager& windows = UIManager::Instance();
  const bool isWriting = windows.IsOpened(UINameConstant::MailComposeUIMediator) ||
                         windows.IsOpened(UINameConstant::ContactsChatUIMediator);
  windows.Close(window.RuntimeId, nullptr, !isWriting);
}

class MembersOnly : public UIMediator {
 public:
  void OnOpen(const std::shared_ptr<UIParameter>&) override {
    Listen().Event(EventConstant::LEAVE_ALLIANCE, [this] { CloseWithoutAlliance(*this); });
  }
  void OnClose(const std::shared_ptr<UIParameter>&) override {}
};
