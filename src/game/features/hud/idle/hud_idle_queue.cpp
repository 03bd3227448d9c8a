// HudIdleQueueMediator: the main screen's way to the idle queues, with the most urgent reminder beside it.
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/features/hud/entries/entry_look.h"
#include "game/features/hud/idle/idle_queue_module.h"

class HudIdleQueueMediator : public Window<> {
 public:
  using Self = HudIdleQueueMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void UpdateUI();
  void OnClick() { Open<IdleQueueUIMediator>(_hint); }

  Ref<engine::Button> _button;
  Ref<engine::SceneObject> _bubble;
  Ref<engine::Text> _text;

  IdleQueueHint _hint;
};

REGISTER_WINDOW(HudIdleQueueMediator);

void HudIdleQueueMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Hud);
  Pane corner = window.Row().At(Edge::BottomLeft, {8, 74});
  Pane button = EntryLook::Button(corner, BIND(_button, "p_btn_idle_queue"), &Self::OnClick);
  EntryLook::Picture(button.Image("sp_icon_idle_queue"));
  EntryLook::Caption(button, {}, "id_overview");
  Pane bubble = window.Row(BIND(_bubble, "p_btn_bubble"))
                    .Name("p_btn_bubble")
                    .On("sp_panel_dark")
                    .Light()
                    .Size(250, 58)
                    .At(Edge::BottomLeft, {108, 98})
                    .OnClick(&Self::OnClick)
                    .Hidden();
  bubble.Paragraph(BIND(_text, "p_text_bubble")).Small().Lines(2);
}

void HudIdleQueueMediator::OnOpen() {
  Listen().Event(EventConstant::IDLE_QUEUE_MARK_TIP, &Self::UpdateUI);
  Listen().EverySecond(&Self::UpdateUI);  // much comes and goes with time alone
  UpdateUI();
}

void HudIdleQueueMediator::UpdateUI() {
  const IdleQueueModule& module = ModuleRefer::IdleQueueModule();
  const std::string text = module.IsTipsLimitOK() ? module.GetHintText(_hint) : "";
  _text->SetText(text);
  SetVisible(_bubble, !text.empty());
}
