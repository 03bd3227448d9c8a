// From line to line.
#include "game/features/guidance/dialogs/dialog_player.h"

#include <algorithm>

#include "data/config/dialog.h"
#include "game/features/guidance/dialogs/speaker_panel.h"

// Plays one dialog group on two speaker panels. Begin stores the panels and shows the starting
// line; taps come back through OnResponse, which moves to the next step unless the active panel
// uses the tap itself. When the config has no line for a step, both panels are hidden and onEnd is
// called.
void DialogPlayer::Begin(Ref<ChapterQuestGuidePanel> left, Ref<ChapterQuestGuidePanel> right,
                         int32_t i_dialog, int32_t step) {
  _left = left;
  _right = right;
  _dialog = i_dialog;
  // A step of 0 or less starts at the first line.
  _currentStep = std::max(step, 1);
  ShowCurrentLine();
}

void DialogPlayer::Release() {
  for (const auto& panel : {_left, _right}) {
    // The panels are unset if Begin has not run.
    if (panel) {
      panel->Release();
    }
  }
}

void DialogPlayer::ShowCurrentLine() {
  constexpr int32_t GUIDE_LEFT = 1, GUIDE_RIGHT = 2;
  const auto* line = ConfigRefer::DialogMainConfig().GetDialog(_dialog, _currentStep);
  _left->Object().SetActive(line != nullptr && line->Type == GUIDE_LEFT);
  _right->Object().SetActive(line != nullptr && line->Type == GUIDE_RIGHT);
  if (line == nullptr) {
    if (onEnd) {
      onEnd();
    }
    return;
  }
  ChapterQuestGuidePanel& panel = line->Type == GUIDE_LEFT ? *_left : *_right;
  panel.FeedData(std::make_shared<ChapterQuestGuidePanel::Data>(
      ChapterQuestGuidePanel::Data{line, To<&DialogPlayer::OnResponse>(this)}));
  if (onShown) {
    onShown(_currentStep);
  }
}

ChapterQuestGuidePanel* DialogPlayer::Active() const {
  return _left->Object().ActiveSelf() ? _left.Get() : _right->Object().ActiveSelf() ? _right.Get() : nullptr;
}

void DialogPlayer::OnResponse() {
  if (ChapterQuestGuidePanel* panel = Active(); panel != nullptr && panel->TakesTap()) {
    return;
  }
  ++_currentStep;
  ShowCurrentLine();
}
