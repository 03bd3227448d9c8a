// What the world knows about each data set: its key, who sees its rows, and when they fall due.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "base/json.h"
#include "server/world/audience.h"
#include "server/world/row_key.h"

namespace server {

class Transaction;

/// Who sees a row. It starts with the owners that the key names: "uid" the player, "alliance_id" the
/// alliance, "map_x" and "map_y" the block, and "kid" without any of these the kingdom.
struct Sharing {
  std::vector<Audience> audiences;
  std::vector<RowId> brought;

  void With(Audience audience) { audiences.push_back(audience); }
  /// Whoever sees this row also sees that one, if it exists: `sharing.Bring<db::UserInfo>(march.uid)`.
  template <class Row, class... Parts>
  void Bring(const Parts&... key) {
    brought.push_back({std::string(Row::Table), Key{key...}});
  }
};

/// The time of a row that is not due.
constexpr int64_t Never = 0;

struct DueRule {
  std::function<int64_t(const Json& row)> time;  // seconds since 1970, or Never
  /// Runs in a transaction of its own, whose time is the row's. It must remove the row or change its time.
  std::function<void(Transaction&, const Json& row)> run;
  /// Does the least that must happen, in a transaction of its own, if `run` fails. Without it, or if it fails
  /// too, `run` is tried again later.
  std::function<void(Transaction&, const Json& row)> rescue = nullptr;
};

struct DataSet {
  std::vector<std::string> keyColumns;
  bool isServerOnly = false;
  std::vector<std::function<void(const Json& row, Sharing&)>> sharingRules;
  /// Change what one viewer gets of a row.
  std::vector<std::function<void(Json& row, int64_t viewer)>> viewRules;
  std::vector<DueRule> dueRules;

  /// Declarations and rules may come in any order, all before a world is made.
  static DataSet& Named(std::string_view name);
  static const DataSet& Declare(std::string_view name, std::vector<std::string> keyColumns,
                                bool isServerOnly);
  /// Null for a name that nobody has declared.
  static const DataSet* Find(std::string_view name);
  /// Throws for such a name.
  static const DataSet& Get(std::string_view name);
  /// The names of those that clients get.
  static std::vector<std::string> Public();

  Key KeyOf(const Json& row) const;
  /// A row that has only its key columns.
  Json RowOf(const Key& key) const;
  Sharing SharingOf(const Json& row) const;
};

}  // namespace server
