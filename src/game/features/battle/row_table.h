// RowTable: a table that the client ships as a JSON array of rows in a text asset, read when it is first
// needed.
//
//   class ActorSkillData : public RowTable<ActorSkillData, SkillData, &SkillData::dataId> {
//    public:
//     ActorSkillData() : RowTable("TextAsset/_Static/Battle/SkillData") {}
//   };
#pragma once

#include <deque>
#include <string>
#include <type_traits>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/math/vector.h"
#include "framework/assets/asset_manager.h"
#include "framework/core/data_utils.h"
#include "framework/core/n_logger.h"
#include "framework/core/singleton.h"

enum class TableLoading { Once, UntilItHasRows };

/// Rows keep their addresses for as long as the table lives.
template <class Table, class Row, auto KeyField>
class RowTable : public Singleton<Table> {
 public:
  using Key = std::remove_cvref_t<std::invoke_result_t<decltype(KeyField), Row>>;

  /// Null for an unknown key.
  const Row* GetData(const Key& key) {
    Load();
    const auto found = _rowsByKey.find(key);
    return found == _rowsByKey.end() ? nullptr : found->second;
  }
  /// In the file's order.
  const std::deque<Row>& GetAllData() {
    Load();
    return _rows;
  }
  /// Of two rows with one key the first stays.
  void AddData(Row row) {
    if (const Key& key = row.*KeyField; _rowsByKey.contains(key)) {
      ReportDuplicate(key);
      return;
    }
    const Row& added = _rows.emplace_back(std::move(row));
    _rowsByKey.emplace(added.*KeyField, &added);
  }
  void Init() {
    _isLoaded = true;
    if (const std::string text = AssetManager::Instance().LoadText(_asset); !text.empty()) {
      for (Row& row : DataUtils::FromJson<std::vector<Row>>(text)) {
        AddData(std::move(row));
      }
    }
  }

 protected:
  explicit RowTable(const char* asset, TableLoading loading = TableLoading::Once)
      : _asset(asset), _loading(loading) {}

  virtual void ReportDuplicate(const Key& key) const {
    NLogger::Error("{0} has the key {1} twice", _asset, key);
  }

 private:
  void Load() {
    if (_loading == TableLoading::Once ? !_isLoaded : _rows.empty()) {
      Init();
    }
  }

  const char* _asset;
  TableLoading _loading;
  bool _isLoaded = false;
  std::deque<Row> _rows;
  std::unordered_map<Key, const Row*> _rowsByKey;
};

/// Reads a row's member, which keeps its default when the key is absent.
template <class T>
void ReadMember(const Json& row, std::string_view key, T& member) {
  const Json& token = row[key];
  if (token.IsNull()) {
    return;
  }
  if constexpr (std::is_same_v<T, engine::Vector3>) {
    member = {token["x"].AsDouble(), token["y"].AsDouble(), token["z"].AsDouble()};
  } else {
    member = DataUtils::ToObject<T>(token);
  }
}

/// In a ReadJson whose argument is `token`: reads the member from the key of its own name.
#define READ_MEMBER(member) ReadMember(token, #member, member)
