// ConfigRefer: from a row's number or a class's name to the table. The accessors by class are generated.
#include "data/config/config_refer.h"

#include <algorithm>

#include "data/config/resources.h"
#include "data/config/table_catalogue.h"
#include "framework/core/n_logger.h"

namespace {

// Finds the table that owns a row from the row's number alone: divided by BlockSize, 1234567 gives
// block 12. TableOfBlock remembers each table it finds in tablesByBlock, while a search by name
// goes through the catalogue anew.
constexpr int32_t BlockSize = 100000;

std::vector<IConfig*> tablesByBlock;

IConfig* Retrieve(const CataloguedTable& table) {
  return ConfigManager::Instance().RetrieveConfig(table.type).get();
}

}  // namespace

IConfig* TableOfBlock(int32_t block) {
  if (block <= CataloguedTable::NoBlock) return nullptr;
  const auto place = static_cast<size_t>(block);
  if (place < tablesByBlock.size() && tablesByBlock[place]) return tablesByBlock[place];

  // This is a binary search, so the catalogue must be sorted by block.
  const auto owner = std::ranges::equal_range(TableCatalogue(), block, {}, &CataloguedTable::block);
  if (owner.empty()) return nullptr;
  IConfig* table = Retrieve(owner.front());
  // The max keeps the list from shrinking when a lower block comes after a higher one. Gaps hold
  // null, which reads as not looked up yet.
  tablesByBlock.resize(std::max(tablesByBlock.size(), place + 1));
  return tablesByBlock[place] = table;
}

IConfig* ConfigRefer::GetConfig(int32_t internalId) {
  IConfig* table = TableOfBlock(internalId / BlockSize);
  if (!table) NLogger::Error("Can't Find Config for id:{0}", internalId);
  return table;
}

IConfig* ConfigRefer::GetConfig(std::string_view name) {
  for (const CataloguedTable& table : TableCatalogue())
    if (table.type.name == name) return Retrieve(table);
  return nullptr;
}

std::vector<std::string_view> ConfigRefer::Names() {
  std::vector<std::string_view> names;
  for (const CataloguedTable& table : TableCatalogue()) names.push_back(table.type.name);
  return names;
}

bool ConfigRefer::IsResource(int32_t internalId) {
  const IConfig* config = GetConfig(internalId);
  return config != nullptr && config->Name() == ResourceMainConfig::NAME;
}

void ConfigRefer::Reset() {
  // The remembered pointers do not own their tables, so they must be dropped whenever the tables
  // are replaced.
  tablesByBlock.clear();
}
