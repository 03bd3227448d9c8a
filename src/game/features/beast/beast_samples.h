// What tests and the gallery open the beasts' windows with.
#pragma once

#include "data/config/items.h"
#include "game/features/beast/beast_lookups.h"

namespace BeastSamples {

/// The seasoned player owns both. The first one has empty slots, the second one a potential.
inline int32_t Growing() {
  return ConfigRefer::BeastConfig().Find("beast_tyrannosaurus")->InternalId;
}
inline int32_t Studied() {
  return ConfigRefer::BeastConfig().Find("beast_triceratops")->InternalId;
}

inline int32_t Item(const std::string& id) {
  return ConfigRefer::ItemlistConfig().Find(id)->InternalId;
}
inline const BeastStudyMainConfigCell& Potential(const std::string& item) {
  return *ConfigRefer::BeastStudyMainConfig().GetCellForItemId(Item(item));
}

}  // namespace BeastSamples
