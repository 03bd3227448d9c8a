// All table classes by name and by block, as the generator lists them for ConfigRefer.
#pragma once

#include <cstdint>
#include <span>

#include "framework/service/config_manager.h"

struct CataloguedTable {
  static constexpr int32_t NoBlock = 0;

  int32_t block;
  ConfigType type;
};

/// In the order of their blocks.
std::span<const CataloguedTable> TableCatalogue();

/// The table that owns a block, loaded on first use and remembered until ConfigRefer::Reset; null when no
/// table owns it.
IConfig* TableOfBlock(int32_t block);
