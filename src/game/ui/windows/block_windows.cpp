// What the blocking windows say meanwhile.
#include "game/ui/windows/block_windows.h"

#include "engine/ui/widgets.h"

REGISTER_WINDOW(NetworkBlockUIMediator);
REGISTER_WINDOW(NormalBlockUIMediator);
REGISTER_WINDOW(ReconnectionUIMediator);

void NetworkBlockUIMediator::Describe(WindowDescription<NetworkBlockUIMediator>& window) {
  window.Layer(UIMediatorType::TopMostHud).Priority(2000);
  window.Bind(FIELD(_textWait), "p_text_wait").Label("loading_base");
}

void NormalBlockUIMediator::Describe(WindowDescription<NormalBlockUIMediator>& window) {
  window.Layer(UIMediatorType::TopMostHud).Priority(20000);
  window.Bind(FIELD(_textWait), "p_text_wait").Label("loading_base");
}

void ReconnectionUIMediator::Describe(WindowDescription<ReconnectionUIMediator>& window) {
  window.Layer(UIMediatorType::TopMostHud).Priority(2000);
  window.Bind(FIELD(_textWait), "p_text_wait").Label("loading_base");
}
