/*
 * Plays a scripted dialog between a left and a right speaker panel: FeedData hands both panels,
 * the dialog's row and its first line to one DialogPlayer, which serves each dialog until Release.
 */
#include "game/features/guidance/tutorial/talk_ex.h"

#include "data/config/dialog.h"
#include "framework/core/n_logger.h"
#include "game/features/guidance/dialogs/dialog_player.h"
#include "game/features/guidance/dialogs/speaker_panel.h"

REGISTER_PART(TalkEx);

TalkEx::TalkEx() : _player(std::make_shared<DialogPlayer>()) {}

void TalkEx::Describe(WindowDescription<Self>& part) {
  part.Bind(FIELD(_leftPanel), "p_npc_left");
  part.Bind(FIELD(_rightPanel), "p_npc_right");
}

void TalkEx::FeedData(const DataObject& data) {
  const auto* talk = data.As<TalkExData>();
  if (talk == nullptr) {
    return;
  }
  if (ConfigRefer::DialogMainConfig().GetDialog(talk->i_dialog, 1) == nullptr) {
    // No row for this dialogue.
    NLogger::Error("没有配置对应的对话 config {0} step {1}", talk->i_dialog, talk->currentStep);
  }
  // The callback is set before Begin, so that it is in place even if the dialog ends at once.
  _player->onEnd = talk->completeCallBack;
  _player->Begin(_leftPanel.Get(), _rightPanel.Get(), talk->i_dialog, talk->currentStep);
}

void TalkEx::Release() {
  _player->Release();
}
