// One row of the temporary buffs.
#include "game/features/guidance/quests/timer_buff_slot.h"

#include "data/config/benefits.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"

// Fills a row from its buff when the list feeds it, then rewrites only the remaining time on later
// ticks. A tick that finds no time left raises BUFF_END, and the window that lists the buffs
// answers by building its lists again without the expired one.
REGISTER_PART(TimerQuestBuffSlot);

void TimerQuestBuffSlot::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 92).CardRow();
  card.Image(BIND(_icon, "p_icon_benefit")).Size(64, 64);
  Pane texts = card.Column().Spacing(0);
  texts.Text(BIND(_name, "p_text_benefit")).Bold();
  texts.Text(BIND(_textValue, "p_text_value")).Small();
  card.Text(BIND(_value, "p_value_benefit")).Bold().Size(110, 0).AlignRight();
  card.Text(BIND(_timer, "p_value_time")).Size(150, 0).AlignRight();
}

void TimerQuestBuffSlot::OnFeed(const UserTimerBuffDatabaseCell& buff) {
  const auto* row = ConfigRefer::BuffConfig().Find(buff.i_buff);
  // A buff without a config row leaves the icon and texts as they were.
  if (row == nullptr) {
    return;
  }
  ShowSprite(_icon, row->Image);
  _name->SetText(row->LocName());
  _value->SetText(row->ValueDisplay());
  const std::string restored = buff.GetValueText();
  // The buff's own value text wins; the config's benefit and value are the fallback.
  _textValue->SetText(restored.empty() ? Benefit{row->Benefit, row->Value}.LocName() : restored);
  _timer->SetText(Utils::FormatSimpleTime(buff.LeftTime()));
}

void TimerQuestBuffSlot::OnTick() {
  if (!HasItem()) {
    return;
  }
  const int32_t left = Item().LeftTime();
  _timer->SetText(Utils::FormatSimpleTime(left));
  if (left == 0) {
    // Put off until the tick is over: the window's handler feeds the lists anew, while this call
    // still runs inside its loop over the slots.
    Listen().After(0, [] { RaiseEvent(EventConstant::BUFF_END); });
  }
}
