// Places the pieces of an entry.
#include "game/features/hud/entries/entry_look.h"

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
  Pane plate = button.Stack().Size(Size.x, 26).At(Edge::Bottom, {0, 0});
  plate.Cover({}, "sp_hud_bar");
  return plate.Text(std::move(text), std::move(key))
      .Size(Size.x - 14, 24)
      .At(Edge::Middle, {0, 0})
      .Small()
      .Light()
      .Bold()
      .Centered();
}

Pane Point(Pane button, Binding point) {
  return button.Part(std::move(point)).Size(28, 28).At(Edge::TopRight, {6, -2});
}

}  // namespace EntryLook
