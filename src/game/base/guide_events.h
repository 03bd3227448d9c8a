// Events of the tutorial, the guide and scene transitions.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <utility>

#include "base/delegate.h"
#include "base/ref.h"
#include "engine/math/vector.h"
#include "game/base/generic_event.h"

namespace engine {
class Transform;
}
class StepData;

// StepData is only declared in this header, which is enough for a shared_ptr to it. The
// constructor takes just the step; the raiser fills the other public fields before triggering the
// event.
class NewbieEvent : public NamedEvent<NewbieEvent> {
 public:
  static constexpr const char* NAME = "NewbieEvent";
  // In the initializer the inner stepData is the parameter, which hides the member, so the
  // argument is moved into the event.
  explicit NewbieEvent(std::shared_ptr<StepData> stepData) : stepData(std::move(stepData)) {}

  std::shared_ptr<StepData> stepData;
  engine::Vector3 triggerWorldPos{};
  engine::Vector3 triggerLocalPos{};
  engine::Vector3 maskSzie{};
  engine::Vector3 triggerSize{};
  int32_t handDir = 0;
  // Off unless the raiser sets it: an event built from a step alone carries false.
  bool enable = false;
  Ref<engine::Transform> parent;  // under which the hint is placed
};

class TalkEvent : public NamedEvent<TalkEvent> {
 public:
  static constexpr const char* NAME = "TalkEvent";
  explicit TalkEvent(std::shared_ptr<StepData> stepData) : stepData(std::move(stepData)) {}

  // Shared with the raiser, not a copy of the step: a change made through this pointer is seen by
  // every holder.
  std::shared_ptr<StepData> stepData;
  std::string npcImagePath;
  std::string talkKey;
};

class TalkExEvent : public NamedEvent<TalkExEvent> {
 public:
  static constexpr const char* NAME = "TalkExEvent";
  explicit TalkExEvent(std::shared_ptr<StepData> stepData) : stepData(std::move(stepData)) {}

  std::shared_ptr<StepData> stepData;
};

class ChapterEndEvent : public NamedEvent<ChapterEndEvent> {
 public:
  static constexpr const char* NAME = "ChapterEndEvent";
  explicit ChapterEndEvent(int32_t ch) : chapter(ch) {}

  int32_t chapter;
};

class ChapterQuestOpen : public NamedEvent<ChapterQuestOpen> {
 public:
  static constexpr const char* NAME = "ChapterQuestOpen";
  // The argument called chapter is kept under the name chapterPriority.
  explicit ChapterQuestOpen(int32_t chapter) : chapterPriority(chapter) {}

  int32_t chapterPriority;
};

class EnableMask : public NamedEvent<EnableMask> {
 public:
  // The text ends in "Event" although the class name does not, so subscribe through NAME.
  static constexpr const char* NAME = "EnableMaskEvent";
  explicit EnableMask(bool enable) : enableMask(enable) {}

  bool enableMask;
};

class CloudUncoverEvent : public NamedEvent<CloudUncoverEvent> {
 public:
  static constexpr const char* NAME = "cloudUncoverEvent";
  explicit CloudUncoverEvent(Delegate<void()> onUncover) : onUncover(std::move(onUncover)) {}

  // The event only carries the callback; whoever opens the clouds has to call it.
  Delegate<void()> onUncover;  // called once the clouds have opened
};
