// Windows that only cover the screen while the game waits: for a slow answer, for a purchase, for a
// reconnection.
#pragma once

#include <memory>

#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"

class BlockWindow : public UIMediator {
 public:
  void OnOpen(const std::shared_ptr<UIParameter>&) override {}
  void OnClose(const std::shared_ptr<UIParameter>&) override {}
  bool IsPreventESC() override { return true; }
  bool IsRespondZBlock() override { return false; }
};

class NetworkBlockUIMediator : public BlockWindow {
 public:
  static void Describe(WindowDescription<NetworkBlockUIMediator>& window);
};

class NormalBlockUIMediator : public BlockWindow {
 public:
  static void Describe(WindowDescription<NormalBlockUIMediator>& window);
};

class ReconnectionUIMediator : public BlockWindow {
 public:
  static void Describe(WindowDescription<ReconnectionUIMediator>& window);
};
