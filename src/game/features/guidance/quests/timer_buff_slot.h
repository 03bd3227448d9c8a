// TimerQuestBuffSlot: a temporary buff with its value and the time that is left of it.
#pragma once

#include "data/db/benefit.h"
#include "game/ui/kit.h"

class TimerQuestBuffSlot : public ListCell<UserTimerBuffDatabaseCell> {
 public:
  using Self = TimerQuestBuffSlot;
  static void Describe(WindowDescription<Self>& cell);

  /// Shows the time that is left now; a buff that has just run out raises "buffEnd" with the next frame.
  void OnTick() override;

 private:
  void OnFeed(const UserTimerBuffDatabaseCell& buff) override;

  Ref<engine::Image> _icon;
  Ref<engine::Text> _name;
  Ref<engine::Text> _value;
  Ref<engine::Text> _textValue;
  Ref<engine::Text> _timer;
};
