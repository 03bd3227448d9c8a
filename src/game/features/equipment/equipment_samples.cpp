/*
 * Finds sample pieces and chips in the config tables: the item's text id is first turned into its
 * number, written as text, and that is the key for both lookups.
 */
#include "game/features/equipment/equipment_samples.h"

#include "data/config/equipment.h"
#include "data/config/items.h"
#include "data/config/lord_gem.h"

namespace EquipmentSamples {

namespace {

std::string NumberOf(std::string_view item) {
  return std::to_string(ConfigRefer::ItemlistConfig().s2i(std::string(item)));
}

}  // namespace

const EquipmentMainConfigCell& Piece(std::string_view item) {
  return *ConfigRefer::EquipmentMainConfig().Find(NumberOf(item));
}

const LordGemMainConfigCell& Chip(std::string_view item) {
  return *ConfigRefer::LordGemMainConfig().Find(NumberOf(item));
}

}  // namespace EquipmentSamples
