// MembersOnly: the base of windows that are of no use without an alliance, `Window<P, MembersOnly>`. They
// close when the player leaves his, or is thrown out.
#pragma once

#include "game/base/event_constant.h"
#include "game/ui/kit.h"

class MembersOnly : public UIMediator {
 public:
  void OnOpen(const std::shared_ptr<UIParameter>&) override {
    Listen().Event(EventConstant::LEAVE_ALLIANCE, &MembersOnly::CloseSelf);
  }
  void OnClose(const std::shared_ptr<UIParameter>&) override {}
};
