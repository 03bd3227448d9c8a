/*
 * Shows a thing with its name switched on, setting that flag before the icon is drawn.
 */
#include "game/ui/icons/named_icon.h"

REGISTER_PART(NamedIcon);

void NamedIcon::Describe(WindowDescription<Self>& part) {
  part.Size(124, 126).Part(BIND(_icon)).Size(80, 80).At(Edge::Top, {0, 0});
}

void NamedIcon::OnFeed(const BaseIcon::BaseIconData& /*thing*/) {
  Item().IsShowName = true;
  Item().SetIcon(*_icon);
}
