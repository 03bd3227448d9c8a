#include "base/json.h"
#include "framework/service/config_base.h"

#include <stdexcept>
#include <typeinfo>

#include "framework/assets/io_utils.h"
#include "framework/core/n_logger.h"
#include "framework/service/row_layout.h"
#include "framework/service/table_reader.h"

namespace Brimwork {

namespace {

constexpr const char* kLocalConfigDir = "GameAssets/Config";  // downloaded tables

}  // namespace

ConfigTable::ConfigTable(const TableLayout& layout) : _layout(layout), _name(layout.name) {}

std::string ConfigTable::GetConfigPath() const { return "GameAssets/Config/" + std::string(_layout.file); }

void ConfigTable::OnRegister() {
  const std::string path = GetConfigPath();
  const std::string text = IOUtils::ReadGameAssetAsText(path);
  Release();
  std::vector<std::unique_ptr<ConfigRow>> rows;
  TableReader reader(_layout, rows,
                     [&path](const std::string& problem) { NLogger::Error("{0}: {1}", path, problem); });
  std::string problem;
  const bool isRead = ParseJson(text, reader, &problem);
  if (!isRead) NLogger::Warn("{0}: {1}", path, problem);
  if (!isRead || rows.empty())
    NLogger::Error("config json is empty, name[{0}], content: {1}", _name, text.substr(0, 1000));
  if (!isRead) {
    IOUtils::DeleteGameAssetDir(kLocalConfigDir);  // the packaged tables serve until the next sync
    throw std::runtime_error("Parse Config Data Error: " + path);
  }
  Index(std::move(rows), path);
}

void ConfigTable::Index(std::vector<std::unique_ptr<ConfigRow>> rows, const std::string& path) {
  dataArray.reserve(rows.size());
  datasById.reserve(rows.size());
  datasByInternalId.reserve(rows.size());
  for (auto& row : rows) {
    if (row->Id.empty()) throw std::runtime_error(path + ": row " + std::to_string(dataArray.size()) + " has no Id");
    if (!datasById.emplace(row->Id, row.get()).second) throw std::runtime_error(path + ": Id repeated: " + row->Id);
    if (!datasByInternalId.emplace(row->InternalId, row.get()).second)
      throw std::runtime_error(path + ": InternalId repeated: " + std::to_string(row->InternalId));
    dataArray.push_back(row.get());
    _rows.push_back(std::move(row));
  }
}

void ConfigTable::Release() {
  dataArray.clear();
  datasById.clear();
  datasByInternalId.clear();
}

IConfigCell* ConfigTable::FindCell(int32_t internalId) const {
  const auto found = datasByInternalId.find(internalId);
  return found == datasByInternalId.end() ? nullptr : found->second;
}

IConfigCell* ConfigTable::FindCell(const std::string& id) const {
  const auto found = datasById.find(id);
  return found == datasById.end() ? nullptr : found->second;
}

std::unique_ptr<ConfigRow> ConfigTable::MakeRow(const Json& columns) const {
  std::unique_ptr<ConfigRow> row = _layout.make();
  ReadRow(*_layout.row, row.get(), columns);
  return row;
}

Json ConfigTable::ToJson(const ConfigRow& row) const { return WriteRow(*_layout.row, &row); }

ConfigRow* ConfigTable::Accept(IConfigCell* supplied) const {
  if (!supplied) return nullptr;
  if (typeid(*supplied) != typeid(*_layout.make())) throw std::logic_error("A row of another table for " + _name);
  return static_cast<ConfigRow*>(supplied);
}

ConfigRow* ConfigTable::FindOrAsk(int32_t internalId) const {
  const auto found = datasByInternalId.find(internalId);
  if (found != datasByInternalId.end()) return found->second;
  return _WheNoIntConfigFindDelegate ? Accept(_WheNoIntConfigFindDelegate(_name, internalId)) : nullptr;
}

ConfigRow* ConfigTable::FindOrAsk(const std::string& id) const {
  const auto found = datasById.find(id);
  if (found != datasById.end()) return found->second;
  return _whenNoStringConfigFind ? Accept(_whenNoStringConfigFind(_name, id)) : nullptr;
}

ConfigRow* ConfigTable::FollowLink(int32_t internalId) const {
  ConfigRow* row = FindOrAsk(internalId);
  if (!row) NLogger::Warn(std::string(_layout.row->name) + " is null, internal_id: {0}", internalId);
  return row;
}

int32_t ConfigTable::s2i(const std::string& sid) const {
  if (const IConfigCell* row = FindCell(sid)) return row->GetInteralId();
  NLogger::Warn("cannot find iid from sid {0}", sid);
  return 0;
}

std::string ConfigTable::i2s(int32_t iid) const {
  if (const IConfigCell* row = FindCell(iid)) return row->GetId();
  NLogger::Warn("cannot find sid from iid {0}", iid);
  return "";
}

std::string ConfigTable::TextOf(const ConfigRow& row, std::string_view column) const {
  return ColumnText(*_layout.row, &row, column);
}

}  // namespace Brimwork
