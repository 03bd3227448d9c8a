// Places the pieces of an entry.
#include "game/features/hud/entries/entry_look.h"

namespace EntryLook {

Pane Button(Pane part, Binding button, OwnerMethod<> onClick) {
  return part.Size(Size.x, Size.y).Stack(std::move(button)).Grow().OnClick(onClick);
}

Pane Glow(Pane button, Binding glow, engine::Color color) {
  return button.Image(std::move(glow), "sp_glow").Size(104, 104).At(Edge::Top, {0, -18}).Tinted(color);
}

Pane Picture(Pane picture) {
  return picture.Size(62, 62).At(Edge::Top, {0, 2});
}

Pane Caption(Pane button, Binding text, std::string key) {
  Pane plate = button.Stack().Size(110, 26).At(Edge::Bottom, {0, 0});
  plate.Cover({}, "sp_hud_bar");
  return plate.Text(std::move(text), std::move(key)).Small().Light().Bold().Centered();
}

}  // namespace EntryLook
