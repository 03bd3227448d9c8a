// GuideNpcUIMediator: Merlow explains, line by line, why a way is still closed.
#include "game/features/guidance/guide/guide_windows.h"
#include "game/ui/kit.h"

// Shows the given lines one at a time in a popup and closes it after the last. The button moves
// _current on first, then shows that line or closes: with two lines, the first click shows index 1
// and the second reaches 2 and closes.
class GuideNpcUIMediator : public Window<GuideNpcParameter> {
 public:
  using Self = GuideNpcUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override { ShowLine(); }
  void ShowLine();
  void OnClick();

  Ref<engine::Text> _speak;
  size_t _current = 0;
};
REGISTER_WINDOW(GuideNpcUIMediator);

void GuideNpcUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_advice").Size(860, 0).Sample([] {
    return GuideNpcParameter{.words = {"Join an alliance first: together you are stronger."}};
  });
  Pane talk = window.CardRow();
  talk.Image("sp_portrait_merlow").Size(190, 190);
  talk.Paragraph(BIND(_speak, "p_text_speak")).AlignLeft();
  window.Foot().Button("id_uppercase_continue", &Self::OnClick).Name("p_btn_next");
}

void GuideNpcUIMediator::ShowLine() {
  // An empty list leaves the text as it is, and the first click then closes the window.
  if (_current < Given().words.size()) {
    _speak->SetText(Given().words[_current]);
  }
}

void GuideNpcUIMediator::OnClick() {
  if (++_current < Given().words.size()) {
    ShowLine();
  } else {
    CloseSelf();
  }
}
