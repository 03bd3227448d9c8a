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

 protected:
  Ref<engine::Text> _textWait;
};

class NetworkBlockUIMediator : public BlockWindow {
 public:
  using Self = NetworkBlockUIMediator;
  static void Describe(WindowDescription<Self>& window);
};

class NormalBlockUIMediator : public BlockWindow {
 public:
  using Self = NormalBlockUIMediator;
  static void Describe(WindowDescription<Self>& window);
};

class ReconnectionUIMediator : public BlockWindow {
 public:
  using Self = ReconnectionUIMediator;
  static void Describe(WindowDescription<Self>& window);
};
