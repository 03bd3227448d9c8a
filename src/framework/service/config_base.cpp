// Loading a configuration table and finding its rows.
#include "framework/service/config_base.h"

#include <stdexcept>
#include <typeinfo>

#include "base/json.h"
#include "engine/system/files.h"
#include "framework/assets/io_utils.h"
#include "framework/core/n_logger.h"
#include "framework/service/config_manager.h"
#include "framework/service/row_store.h"
#include "framework/service/table_reader.h"
#include "framework/service/table_writer.h"

namespace Brimwork {

namespace {

constexpr const char* localConfigDir = "GameAssets/Config";  // downloaded tables
constexpr size_t LoggedContent = 1000;                       // bytes of a file that is of no use

/// Valid until the thread reads the next one, which gets the same memory: fresh memory costs half as much as
/// the parsing.
const std::string& ReadText(const std::string& path) {
  // Each thread has its own buffer, which keeps its capacity between files.
  thread_local std::string text;
  // A file outside the package wins; the packaged one serves when that can't be read.
  if (!engine::ReadWholeFile(IOUtils::GetExternalFullGameAssetPath(path), text)) {
    text = IOUtils::ReadGameAssetAsText(path);  // out of the package
  }
  return text;
}

/// A row outside every table.
std::unique_ptr<ConfigRow> NewRow(const TableLayout& layout) {
  // The layout supplies size and constructor because the row's class isn't known here. The
  // pointer's plain delete fits: the memory comes from operator new and the destructor is virtual.
  return std::unique_ptr<ConfigRow>(layout.construct(::operator new(layout.rowSize)));
}

}  // namespace

// The layout is kept by reference and must outlive the table.
ConfigTable::ConfigTable(const TableLayout& layout)
    : _layout(layout), _name(layout.name), _store(std::make_unique<RowStore>(layout)) {}

// Defined here, where RowStore is a complete type; the header just declares it, and unique_ptr
// couldn't delete it there.
ConfigTable::~ConfigTable() = default;

std::string ConfigTable::GetConfigPath() const {
  return std::string(ConfigManager::Path).append(_layout.file);
}

void ConfigTable::OnRegister() {
  // Emptying first, and filling `dataArray` only after indexing has succeeded, keeps a failed load
  // from showing old or half-checked rows there.
  Release();
  const std::string path = GetConfigPath();
  std::vector<ConfigRow*> rows = Read(path);
  if (const std::string problem = _store->Index(rows); !problem.empty()) {
    NLogger::Error("{0}: {1}", path, problem);
    throw std::runtime_error(path + ": " + problem);
  }
  dataArray = std::move(rows);
}

std::vector<ConfigRow*> ConfigTable::Read(const std::string& path) {
  const std::string& text = ReadText(path);
  // The store still holds the rows of earlier loads, as Release clears just the indexes. After a
  // first load of 40 rows and a second of 42 it has 82, and subspan(40) gives the new 42.
  const size_t earlier = _store->Rows().size();
  const bool isRead = ReadTable(text, path, *_layout.row, [this] { return _store->Add(); });
  const auto rows = _store->Rows().subspan(earlier);
  // A file that parses but has no rows is logged and accepted; one that doesn't parse goes on to
  // the throw below.
  if (!isRead || rows.empty()) {
    NLogger::Error("config json is empty, name[{0}], content: {1}", _name, text.substr(0, LoggedContent));
  }
  if (!isRead) {
    // All downloaded tables go, not just the one that failed.
    IOUtils::DeleteGameAssetDir(localConfigDir);  // the packaged tables serve until the next sync
    throw std::runtime_error("Parse Config Data Error: " + path);
  }
  // Copies the pointers; the rows themselves stay with the store.
  return {rows.begin(), rows.end()};
}

void ConfigTable::Release() {
  dataArray.clear();
  _store->ClearIndexes();
}

IConfigCell* ConfigTable::FindCell(int32_t internalId) const {
  return _store->Find(internalId);
}

IConfigCell* ConfigTable::FindCell(const std::string& id) const {
  return _store->Find(id);
}

std::unique_ptr<ConfigRow> ConfigTable::MakeRow(const Json& columns) const {
  std::unique_ptr<ConfigRow> row = NewRow(_layout);
  // ReadTable takes the text of a whole table, so the columns are wrapped in an array of one. Its
  // callback therefore hands out this single row instead of adding one to the store.
  ReadTable(Json::Array({columns}).Write(), _name, *_layout.row, [&] { return row.get(); });
  return row;
}

Json ConfigTable::ToJson(const ConfigRow& row) const {
  return WriteColumns(_layout.row->columns, &row);
}

ConfigRow* ConfigTable::Accept(IConfigCell* supplied) const {
  if (!supplied) return nullptr;
  // A throwaway row, made to learn the table's row class at run time. The typed casts in
  // BaseConfig rely on this check; it wants the exact class, so a derived one is refused too.
  const std::unique_ptr<ConfigRow> own = NewRow(_layout);
  if (const ConfigRow& sample = *own; typeid(*supplied) != typeid(sample)) {
    throw std::logic_error("A row of another table for " + _name);
  }
  return static_cast<ConfigRow*>(supplied);
}

// The table's own rows come first. A supplied row is neither stored nor owned here, so the
// delegate is asked again at each lookup and its supplier must keep the row alive.
ConfigRow* ConfigTable::FindOrAsk(int32_t internalId) const {
  if (ConfigRow* row = _store->Find(internalId)) return row;
  return _WheNoIntConfigFindDelegate ? Accept(_WheNoIntConfigFindDelegate(_name, internalId)) : nullptr;
}

ConfigRow* ConfigTable::FindOrAsk(const std::string& id) const {
  if (ConfigRow* row = _store->Find(id)) return row;
  return _whenNoStringConfigFind ? Accept(_whenNoStringConfigFind(_name, id)) : nullptr;
}

ConfigRow* ConfigTable::FollowLink(int32_t internalId) const {
  // The warning comes only when the scripts have no row either.
  ConfigRow* row = FindOrAsk(internalId);
  if (!row) NLogger::Warn(std::string(_layout.row->name) + " is null, internal_id: {0}", internalId);
  return row;
}

int32_t ConfigTable::s2i(const std::string& sid) const {
  // FindCell doesn't ask the scripts, so a row that only they supply counts as missing here and in
  // i2s.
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
