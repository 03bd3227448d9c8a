// Pieces and chips of the sample content, which windows show in tests and in the gallery.
#pragma once

#include <string_view>

class EquipmentMainConfigCell;
class LordGemMainConfigCell;

namespace EquipmentSamples {

// By the text id of their item.
const EquipmentMainConfigCell& Piece(std::string_view item);
const LordGemMainConfigCell& Chip(std::string_view item);

}  // namespace EquipmentSamples
