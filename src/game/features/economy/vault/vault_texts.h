// Texts that both windows of the vault show.
#pragma once

#include <string>

#include "data/config/resources.h"

namespace VaultTexts {

std::string Title(const VaultConfigCell& scheme);
/// "5.0%"
std::string Interest(const VaultConfigCell& scheme);
/// The sprite of a scheme; empty for one without a picture of its own.
std::string Picture(const VaultConfigCell& scheme);

}  // namespace VaultTexts
