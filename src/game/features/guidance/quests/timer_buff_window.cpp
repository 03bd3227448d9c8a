// TimerQuestBuffUIMediator: the buffs that last for a while, by where they come from.
#include "data/db/quest.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/features/guidance/quests/parameters.h"
#include "game/features/guidance/quests/temporary_buff_constant.h"
#include "game/features/guidance/quests/timer_buff_slot.h"
#include "game/features/guidance/quests/timer_quest_module.h"

// Shows the running temporary buffs as one panel per source, each with a title, an optional tip
// and a row per buff. UpdateUI takes the grouped map from TimerQuestModule, drops unsupported
// sources and feeds the rest down to panels and slots. The window drives the slots' countdown once
// a second, and a slot that reaches zero comes back as BUFF_END, which runs UpdateUI again.
struct TimerQuestBuffPanelData {
  std::string trace;
  TimerQuestModule::Buffs buffs;
};

class TimerQuestBuffPanel : public Part<TimerQuestBuffPanelData> {
 public:
  using Self = TimerQuestBuffPanel;
  static void Describe(WindowDescription<Self>& part) {
    part.Heading(BIND(_title, "p_text_buff_type"));
    part.Paragraph(BIND(_tip, "p_text_buff_tips")).Small();
    part.Repeat<TimerQuestBuffSlot>(BIND(_slots, "p_buff_slot"));
  }

 private:
  void OnFeed(const TimerQuestBuffPanelData& data) override {
    _title->SetText(TemporaryBuffConstant::GetTitleByTrace(data.trace));
    _tip->SetText(TemporaryBuffConstant::GetTipByTrace(data.trace));
    // A source without a tip hides the paragraph, so that no blank line is left under the title.
    SetVisible(_tip, !_tip->GetText().empty());
    _slots->SetItems(data.buffs);
  }

  Ref<engine::Text> _title;
  Ref<engine::Text> _tip;
  Ref<PartList> _slots;
};
REGISTER_PART(TimerQuestBuffPanel);

class TimerQuestBuffUIMediator : public Window<> {
 public:
  using Self = TimerQuestBuffUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void UpdateUI();

  Ref<PartList> _panels;
};
REGISTER_WINDOW(TimerQuestBuffUIMediator);

void TimerQuestBuffUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_temporary_benefit").Size(820, 0);
  window.Scroll().Repeat<TimerQuestBuffPanel>(BIND(_panels, "p_buff_type_temp")).Empty("benefits_temp_none");
}

void TimerQuestBuffUIMediator::OnOpen() {
  UpdateUI();
  Listen().On(DBRefer::TimerQuestDatabase().OnBatchChanged, &Self::UpdateUI);
  Listen().Event(EventConstant::BUFF_END, &Self::UpdateUI);
  Listen().EverySecond([this] {
    // The slots are looked up anew each second, because UpdateUI may have replaced the rows since
    // the last tick.
    for (TimerQuestBuffSlot* slot : Object().GetAllInChildren<TimerQuestBuffSlot>()) {
      slot->OnTick();
    }
  });
}

void TimerQuestBuffUIMediator::UpdateUI() {
  std::vector<TimerQuestBuffPanelData> panels;
  for (const auto& [trace, buffs] : ModuleRefer::TimerQuestModule().GenerateBuffsMap()) {
    // Buffs of other sources still count in the module's lists; they are left out here because
    // they have no title to stand under.
    if (TemporaryBuffConstant::IsSupportedTrace(trace)) {
      panels.push_back({trace, buffs});
    }
  }
  // Also runs with an empty vector, which clears panels whose buffs have all expired.
  _panels->SetItems(panels);
}
