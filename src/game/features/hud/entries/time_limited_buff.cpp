// HudTimeLimitedBuffMediator: the buffs that last for a while, each in its turn.
#include "data/config/benefits.h"
#include "data/db/benefit.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/features/guidance/quests/parameters.h"
#include "game/features/guidance/quests/timer_quest_module.h"
#include "game/ui/kit.h"

// Shows one running buff at a time on the HUD, its icon and the time left, and goes on to the next
// after a few seconds. OnBuffChanged fetches a fresh list from the timer quest module, on opening
// and at each buff event. Tick moves _index along, and UpdateUI draws the entry that _index picks.
// When that entry has run out, UpdateUI raises BUFF_END, which this window hears itself, so the
// list is renewed by the same path.
class HudTimeLimitedBuffMediator : public Window<> {
 public:
  using Self = HudTimeLimitedBuffMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  static constexpr float SecondsForEach = 3;

  void OnOpen() override;
  void OnBuffChanged();
  void Tick(float delta);
  void UpdateUI();
  void OnClick() { Open<TimerQuestBuffUIMediator>(); }

  Ref<engine::Button> _button;
  Ref<engine::Image> _icon;
  Ref<engine::Text> _timer;

  TimerQuestModule::Buffs _buffList;
  float ticker = 0;  // seconds for which the present one has been shown
  size_t _index = 0;
};

REGISTER_WINDOW(HudTimeLimitedBuffMediator);

void HudTimeLimitedBuffMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Hud);
  Pane button = window.Stack(BIND(_button, "p_btn_buff"))
                    .Size(122, 36)
                    .At(Edge::TopLeft, {340, 10})
                    .OnClick(&Self::OnClick)
                    .Hidden();
  button.Cover({}, "sp_hud_bar");
  button.Image(BIND(_icon, "p_icon_buff")).Size(28, 28).At(Edge::Left, {5, 0});
  button.Text(BIND(_timer, "p_value_time"))
      .Small()
      .Light()
      .Bold()
      .Centered()
      .Size(80, 26)
      .At(Edge::Left, {35, 0});
}

void HudTimeLimitedBuffMediator::OnOpen() {
  Listen().On(DBRefer::UserTimerBuffDatabase().OnBatchChanged, &Self::OnBuffChanged);
  Listen().Event(EventConstant::BUFF_END, &Self::OnBuffChanged);
  Listen().Event(EventConstant::BUFF_START, &Self::OnBuffChanged);
  Listen().EverySecond(&Self::Tick);
  OnBuffChanged();
}

void HudTimeLimitedBuffMediator::OnBuffChanged() {
  // The new list may be shorter or ordered otherwise, so the old position means nothing in it.
  _index = 0;
  _buffList = ModuleRefer::TimerQuestModule().GenerateBuffList();
  UpdateUI();
}

void HudTimeLimitedBuffMediator::Tick(float delta) {
  ticker += delta;
  if (ticker > SecondsForEach) {
    ticker = 0;
    // Grows without a limit here; UpdateUI brings it back into the range of the list.
    ++_index;
  }
  UpdateUI();
}

void HudTimeLimitedBuffMediator::UpdateUI() {
  SetVisible(_button, !_buffList.empty());
  // Besides leaving nothing to draw, an empty list would make the remainder below divide by zero.
  if (_buffList.empty()) {
    return;
  }
  // The remainder wraps the index: with 3 buffs, index 4 shows the second one.
  const auto buff = _buffList[_index % _buffList.size()];  // the event below makes a new list
  if (const BuffConfigCell* row = ConfigRefer::BuffConfig().Find(buff->i_buff)) {
    ShowSprite(_icon, row->Image);
  }
  _timer->SetText(Utils::FormatSimpleTime(buff->LeftTime()));
  if (buff->LeftTime() <= 0) {
    RaiseEvent(EventConstant::BUFF_END);
  }
}
