// ChapterQuestGuideUIMediator: the dialogs that open and close a chapter.
#include "data/config/dialog.h"
#include "data/config/quest.h"
#include "game/base/guide_events.h"
#include "game/base/module_refer.h"
#include "game/features/guidance/dialogs/dialog_player.h"
#include "game/features/guidance/dialogs/speaker_panel.h"
#include "game/features/guidance/quests/chapter_quest_module.h"
#include "game/features/guidance/quests/parameters.h"
#include "game/ui/kit.h"

// Plays a chapter's dialog on two speaker panels and then leads on. OnOpen gives the player its
// callbacks, the panels and the dialog; each shown step is saved through ChapterQuestModule, and
// the end of the dialog closes the window. After an opening dialog the quest window follows, after
// a closing one an event with the chapter's number.
class ChapterQuestGuideUIMediator : public Window<ChapterQuestGuideParameter> {
 public:
  using Self = ChapterQuestGuideUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const ChapterQuestGuideParameter& given) override;
  void OnClose() override { _player->Release(); }
  void OnDialogEnd();

  Ref<ChapterQuestGuidePanel> _leftPanel;
  Ref<ChapterQuestGuideRightPanel> _rightPanel;
  std::shared_ptr<DialogPlayer> _player = std::make_shared<DialogPlayer>();
};
REGISTER_WINDOW(ChapterQuestGuideUIMediator);

void ChapterQuestGuideUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Popup).Plain();
  window.Bind(FIELD(_leftPanel), "p_npc_left");
  window.Bind(FIELD(_rightPanel), "p_npc_right");
  window.Sample([] {
    return ChapterQuestGuideParameter{
        .chapterQuestGroupCell = ConfigRefer::ChapterQuestGroupConfig().GetChapter(1),
        .isUnlockDialog = true};
  });
}

void ChapterQuestGuideUIMediator::OnOpen(const ChapterQuestGuideParameter& given) {
  const ChapterQuestGroupConfigCell* chapter = given.chapterQuestGroupCell;
  // OnDialogEnd reads the chapter without a check of its own and relies on this one.
  if (chapter == nullptr) {
    CloseSelf();
    return;
  }
  // Both callbacks are set before Begin, so that not even the first step is missed.
  _player->onEnd = Weakly(this, &Self::OnDialogEnd);
  // The number is copied, so the handler needs neither the window nor its parameter.
  _player->onShown = [number = chapter->Priority](int32_t step) {
    ModuleRefer::ChapterQuestModule().SaveChapterDialogStep(number, step);
  };
  _player->Begin(_leftPanel.Get(), _rightPanel.Get(),
                 given.isUnlockDialog ? chapter->UnlockDialog : chapter->FinishDialog, given.currentStep);
}

void ChapterQuestGuideUIMediator::OnDialogEnd() {
  // A copy, because it is still read after CloseSelf, when the window's own parameter may be gone.
  const ChapterQuestGuideParameter ended = Given();
  CloseSelf();
  if (ended.isUnlockDialog) {
    Open<ChapterQuestUIMediator>();
  } else {
    RaiseEvent(ChapterEndEvent(ended.chapterQuestGroupCell->Priority));
  }
}
