// NamedIcon: the icon of a thing, its count and below them its name, for the few rewards of a window.
//
//   window.Repeat<NamedIcon>(BIND(_rewards)).Sideways();   // in the middle; or in columns
//   _rewards->SetItems(icons);                             // RewardIcons::Icons
#pragma once

#include "game/ui/base_icon.h"
#include "game/ui/kit.h"

class NamedIcon : public Part<BaseIcon::BaseIconData> {
 public:
  using Self = NamedIcon;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const BaseIcon::BaseIconData& thing) override;

  Ref<BaseIcon> _icon;
};
