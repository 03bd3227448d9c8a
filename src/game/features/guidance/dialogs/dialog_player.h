// DialogPlayer: plays the lines of a dialog group on a left and a right speaker. A tap first completes the
// line, the next one goes on.
#pragma once

#include <cstdint>

#include "base/delegate.h"
#include "base/managed.h"
#include "base/ref.h"

class ChapterQuestGuidePanel;

class DialogPlayer : public Managed {
 public:
  Delegate<void()> onEnd;                // after the last line, or at once when the dialog has none
  Delegate<void(int32_t step)> onShown;  // a line has begun

  /// From a line on; they count from 1.
  void Begin(Ref<ChapterQuestGuidePanel> left, Ref<ChapterQuestGuidePanel> right, int32_t i_dialog,
             int32_t step);
  /// Takes the speakers away.
  void Release();

 private:
  void ShowCurrentLine();
  void OnResponse();
  ChapterQuestGuidePanel* Active() const;

  Ref<ChapterQuestGuidePanel> _left;
  Ref<ChapterQuestGuidePanel> _right;
  int32_t _dialog = 0;
  int32_t _currentStep = 0;
};
