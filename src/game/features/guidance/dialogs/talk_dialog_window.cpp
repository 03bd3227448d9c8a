// TalkDialogUIMediator: a dialog in a window of its own.
#include "data/config/dialog.h"
#include "game/features/guidance/dialogs/dialog_player.h"
#include "game/features/guidance/dialogs/speaker_panel.h"
#include "game/features/guidance/tutorial/parameters.h"
#include "game/ui/kit.h"

// Plays a dialog in a popup by lending its two panels to a DialogPlayer. OnOpen gives the player a
// handler that closes the window, then begins at the given step. Closing releases the player and
// afterwards reports to whoever asked for the dialog, if a callback was given.
class TalkDialogUIMediator : public Window<TalkDialogParameter> {
 public:
  using Self = TalkDialogUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const TalkDialogParameter& given) override;
  void OnClose() override;

  Ref<ChapterQuestGuidePanel> _leftPanel;
  Ref<ChapterQuestGuideRightPanel> _rightPanel;
  std::shared_ptr<DialogPlayer> _player = std::make_shared<DialogPlayer>();
};

REGISTER_WINDOW(TalkDialogUIMediator);

void TalkDialogUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Popup).Plain();
  window.Bind(FIELD(_leftPanel), "p_npc_left");
  window.Bind(FIELD(_rightPanel), "p_npc_right");
  window.Sample([] {
    return TalkDialogParameter{.i_dialog = ConfigRefer::DialogGroupConfig().s2i("dialog_chapter_1")};
  });
}

void TalkDialogUIMediator::OnOpen(const TalkDialogParameter& given) {
  // Set before Begin, so that a dialog that ends while it begins closes the window too.
  _player->onEnd = Weakly(this, &Self::CloseSelf);
  _player->Begin(_leftPanel.Get(), _rightPanel.Get(), given.i_dialog, given.currentStep);
}

void TalkDialogUIMediator::OnClose() {
  // Released before the callback, which may start something new and should find this dialog
  // stopped.
  _player->Release();
  if (Given().completeCallBack) {
    Given().completeCallBack();
  }
}
