// What the windows of quests are opened with.
#pragma once

#include <cstdint>
#include <optional>

#include "base/delegate.h"
#include "framework/ui/kit/window_parameter.h"

class ChapterQuestGroupConfigCell;

/// The dialog that opens a chapter, or the one that closes it.
struct ChapterQuestGuideParameter {
  const ChapterQuestGroupConfigCell* chapterQuestGroupCell = nullptr;
  int32_t currentStep = 0;  // the line to begin with, from 1
  bool isUnlockDialog = false;
};
DECLARE_WINDOW(ChapterQuestGuideUIMediator, ChapterQuestGuideParameter);
DECLARE_WINDOW(ChapterQuestUIMediator, void);

/// A completed task; without one the window shows the task that runs.
struct TimerQuestParameter {
  int32_t i_quest = 0;
  int32_t i_reward = 0;
  float reward_ratio = 1;
};
DECLARE_WINDOW(TimerQuestUIMediator, std::optional<TimerQuestParameter>);

struct TimerQuestSubmitParameter {
  int32_t submitId = 0;  // an item or a resource
  int64_t submitCount = 0;
  Delegate<void()> onConfirmCallback;
};
DECLARE_WINDOW(TimerQuestSubmitUIMediator, TimerQuestSubmitParameter);

DECLARE_WINDOW(TimerQuestBuffUIMediator, void);
