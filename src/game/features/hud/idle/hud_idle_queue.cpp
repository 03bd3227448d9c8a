// HudIdleQueueMediator: the main screen's way to the idle queues, with the most urgent reminder beside it.
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/hud/entries/entry_look.h"
#include "game/features/hud/idle/idle_queue_module.h"

// Puts a button on the main screen that opens the idle queue window, and beside it a bubble with a
// hint. UpdateUI fetches the text from the idle queue module, each second and on the mark event.
// _hint links the two: GetHintText receives it, and OnClick hands it to the window. ShowBubble
// decides on visibility alone, from the text and the open menus.
class HudIdleQueueMediator : public Window<> {
 public:
  using Self = HudIdleQueueMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void UpdateUI();
  void ShowBubble();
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
  // Menus open and close between two seconds, so visibility is checked more often than the text is
  // made anew.
  Listen().EveryOtherFrame(&Self::ShowBubble);
  UpdateUI();
}

void HudIdleQueueMediator::UpdateUI() {
  const IdleQueueModule& module = ModuleRefer::IdleQueueModule();
  // An empty text is how the bubble is switched off when the limit of tips is reached.
  _text->SetText(module.IsTipsLimitOK() ? module.GetHintText(_hint) : "");
  ShowBubble();
}

/// It gives way to the menu of a building or a tile, whose buttons may lie below it.
void HudIdleQueueMediator::ShowBubble() {
  const UIManager& windows = UIManager::Instance();
  const bool isMenuOpen = windows.IsOpened(UINameConstant::CityTouchCircleUIMediator) ||
                          windows.IsOpened(UINameConstant::KingdomTouchCircleUIMediator);
  // The text widget itself holds the state: no flag says whether there is a hint, only whether its
  // text is empty.
  SetVisible(_bubble, !isMenuOpen && !_text->GetText().empty());
}
