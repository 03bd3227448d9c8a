// Explains one kind of room.
#include "game/features/dungeon_run/hud/minimap_icon_cell.h"

// Lays out a legend row as a small square icon beside left-aligned text and refills both on each
// feed, translating the text key on the way.
REGISTER_PART(MinimapIconCell);

void MinimapIconCell::Describe(WindowDescription<Self>& part) {
  Pane row = part.Size(180, 36).Row().Spacing(8);
  row.Image(BIND(_image)).Size(32, 32);
  row.Text(BIND(_iconText)).AlignLeft();
}

void MinimapIconCell::OnFeed(const MinimapIconCellData& data) {
  ShowSprite(_image, data.icon);
  _iconText->SetText(Utils::I18N(data.text));
}
