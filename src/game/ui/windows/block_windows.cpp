// Windows that lie over the screen while the game waits: for a slow answer, for a purchase, for a
// reconnection.
#include "framework/ui/spin.h"
#include "game/ui/kit.h"

/// It goes only when the game closes it.
class BlockWindow : public Window<> {
 public:
  using Self = BlockWindow;
  // Static methods don't override: a derived Describe hides this one and gets the shared look
  // through Base<BlockWindow>().
  static void Describe(WindowDescription<Self>& window);

  bool IsPreventESC() override { return true; }
  bool IsRespondZBlock() override { return false; }

 private:
  // One turn per second about the z axis. _wheel has to be bound by then, which the Image call in
  // Describe provides for.
  void OnOpen() override { _wheel->rotationsPerSecond = {0, 0, -1}; }

  Ref<Spin> _wheel;
};

class NetworkBlockUIMediator : public BlockWindow {
 public:
  using Self = NetworkBlockUIMediator;
  // The derived windows differ in name and priority only; this one shares 2000 with
  // ReconnectionUIMediator.
  static void Describe(WindowDescription<Self>& window) { window.Base<BlockWindow>().Priority(2000); }
};

class NormalBlockUIMediator : public BlockWindow {
 public:
  using Self = NormalBlockUIMediator;
  // Ten times the priority of the other two.
  static void Describe(WindowDescription<Self>& window) { window.Base<BlockWindow>().Priority(20000); }
};

class ReconnectionUIMediator : public BlockWindow {
 public:
  using Self = ReconnectionUIMediator;
  static void Describe(WindowDescription<Self>& window) { window.Base<BlockWindow>().Priority(2000); }
};

// Only the three derived windows are registered; BlockWindow is just their common base.
REGISTER_WINDOW(NetworkBlockUIMediator);
REGISTER_WINDOW(NormalBlockUIMediator);
REGISTER_WINDOW(ReconnectionUIMediator);

void BlockWindow::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::TopMostHud).Plain();
  Pane plate = window.Card().On("sp_panel_dark").Size(240, 0).At(Edge::Middle, {}).Centered().Light();
  plate.Image(BIND(_wheel), "sp_spinner").Size(64, 64);
  plate.Text("loading_base").Name("p_text_wait");
}
