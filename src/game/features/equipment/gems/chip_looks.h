// What slots for chips look alike by.
#pragma once

#include <string>

#include "data/config/lord_gem.h"
#include "framework/ui/kit/pane.h"

namespace ChipLooks {

/// One picture for each type of slot, in the order of its EmptyIconCorners. The binding is a StateSwitch.
inline Pane DescribeEmptySlot(Pane parent, Binding binding, float size) {
  Pane looks = parent.States(std::move(binding)).Size(size, size);
  for (const char* type : {"assault", "armour", "supply", "craft"}) {
    looks.Image("sp_icon_chip_type_" + std::string(type)).Size(size, size).Tinted({1, 1, 1, 0.45f});
  }
  return looks;
}

/// "+3"; empty for a chip that was never raised.
inline std::string LevelText(const LordGemMainConfigCell& gem) {
  return gem.Level > 0 ? "+" + std::to_string(gem.Level) : "";
}

}  // namespace ChipLooks
