// Places the pieces of an entry.
#include "game/features/hud/entries/entry_look.h"

#include "engine/ui/layout_group.h"
#include "framework/ui/shrink_text.h"

/// The plate below an entry. It has room for a second line, which long names take before their letters become
/// too small. A text that is drawn in one line lets that room go.
class EntryPlate : public engine::Component {
 public:
  static constexpr float SecondLine = 16;
  void OnLateFrame() override {
    auto* text = Object().GetInChildren<ShrinkText>();
    if (text->VisibleLines() == 0) {
      return;
    }
    if (text->VisibleLines() == 1) {
      for (engine::SceneObject* lower : {&Object(), &text->Object()}) {
        auto& wish = *lower->Get<engine::LayoutElement>();
        wish.preferredSize.y -= SecondLine;
        wish.minSize.y = wish.preferredSize.y;
        wish.Apply();
      }
    }
    SetEnabled(false);
  }
};
REGISTER_COMPONENT(EntryPlate);

/// Times stand side by side: the letters of all are as small as those of one with days has to be.
class EntryTime : public engine::Component {
 public:
  void OnBegin() override { Object().Get<ShrinkText>()->SetBestFitMaxSize(14); }
};
REGISTER_COMPONENT(EntryTime);

/// Names, too, look alike: nearly all fit into one line with letters of this size.
class EntryName : public engine::Component {
 public:
  void OnBegin() override { Object().Get<ShrinkText>()->SetBestFitMaxSize(18); }
};
REGISTER_COMPONENT(EntryName);

namespace EntryLook {

Pane Button(Pane parent, Binding button, OwnerMethod<> onClick) {
  Pane entry = parent.Fit().Stack(std::move(button)).Size(Size.x, Size.y).OnClick(onClick);
  entry.Image("sp_btn_round").Size(74, 74).At(Edge::Top, {0, 0});
  return entry;
}

Pane Glow(Pane button, Binding glow, engine::Color color) {
  return button.Image(std::move(glow), "sp_glow").Size(96, 96).At(Edge::Top, {0, -11}).Tinted(color);
}

Pane Picture(Pane picture) {
  return picture.Size(50, 50).At(Edge::Top, {0, 10});
}

Pane PictureSlot(Pane button, Binding slot) {
  return button.Slot(std::move(slot)).Size(2, 2).At(Edge::Top, {0, 34});
}

Pane Caption(Pane button, Binding text, std::string key) {
  const bool isTime = key.empty();
  const float more = isTime ? 0 : EntryPlate::SecondLine;
  Pane plate = button.Stack().Size(Size.x, 26 + more).At(Edge::Bottom, {0, 0});
  plate.Cover({}, "sp_hud_bar");
  Pane line = plate.Text(std::move(text), std::move(key))
                  .Size(Size.x - 4, 24 + more)
                  .At(Edge::Middle, {0, 0})
                  .Small()
                  .Light()
                  .Bold()
                  .Centered();
  if (isTime) {
    return line.With<EntryTime>();
  }
  plate.With<EntryPlate>();
  return Named(line);
}

Pane Named(Pane text) {
  return text.With<EntryName>();
}

Pane Point(Pane button, Binding point) {
  return button.Part(std::move(point)).Size(28, 28).At(Edge::TopRight, {6, -2});
}

}  // namespace EntryLook
