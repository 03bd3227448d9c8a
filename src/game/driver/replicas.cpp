// Fills a second set of databases with the server's rows and compares them with the client's.
#include "game/driver/replicas.h"

#include <algorithm>
#include <optional>

#include "base/format.h"
#include "framework/service/database_manager.h"
#include "game/driver/server_control.h"

namespace {

using Brimwork::DatabaseManager;
using Brimwork::DatabaseRow;
using Brimwork::DatabaseTable;

/// The columns that aren't the same; all of them when the other has no such row.
std::string ColumnsThatDiffer(const Json& here, const Json& there) {
  std::string columns;
  for (const Json::Member& column : here.Members()) {
    const Json& other = there[column.Key()];
    if (column.value != other) {
      columns += Format(" {0}: {1}, server {2};", column.Key(), column.value.Write(), other.Write());
    }
  }
  return columns;
}

/// The client itself puts some goals of its player on the map.
bool IsMadeHere(const std::string& table, const DatabaseRow& row) {
  return table == "kingdom_map" && row->ToJson()["mtime"].AsLong() == 0;
}

/// The client has the latest mails of each category, and asks for older ones when the player scrolls there.
bool IsOnLaterPage(const std::string& table, const DatabaseRow& row, const DatabaseTable& client) {
  if (table != "mail") {
    return false;
  }
  const Json mail = row->ToJson();
  std::optional<int64_t> oldest;
  for (const DatabaseRow& other : client.Cells().Places()) {
    const Json known = other ? other->ToJson() : Json();
    if (other && known["category"] == mail["category"]) {
      const int64_t id = known["mail_id"].AsLong();
      oldest = std::min(oldest.value_or(id), id);
    }
  }
  return oldest && mail["mail_id"].AsLong() < *oldest;
}

std::string Compare(const std::string& name, const DatabaseTable& client, const DatabaseTable& server,
                    int64_t uid) {
  std::string differences;
  for (const DatabaseRow& row : client.Cells().Places()) {
    const DatabaseRow same = row ? server.Cells().Find(row->PrimaryKey()) : nullptr;
    if (row && !same && !IsMadeHere(name, row)) {
      differences += Format("{0}: the server has no {1}\n", name, row->ToJson().Write().substr(0, 200));
    } else if (const std::string columns = same ? ColumnsThatDiffer(row->ToJson(), same->ToJson()) : "";
               !columns.empty()) {
      // A row's text begins with its key.
      differences += Format("{0} {1}...:{2}\n", name, row->ToJson().Write().substr(0, 60), columns);
    }
  }
  for (const DatabaseRow& row : server.Cells().Places()) {
    if (row && row->ToJson()["uid"].AsLong() == uid && !client.Cells().Find(row->PrimaryKey()) &&
        !IsOnLaterPage(name, row, client)) {
      differences += Format("{0}: the client lacks {1}\n", name, row->ToJson().Write().substr(0, 200));
    }
  }
  return differences;
}

}  // namespace

std::string DifferencesToServer(int64_t uid) {
  std::string differences;
  const DatabaseManager& databases = DatabaseManager::Instance();
  for (const auto& [name, database] : databases.Databases()) {
    const auto* client = dynamic_cast<const DatabaseTable*>(database.get());
    const auto copy = std::dynamic_pointer_cast<DatabaseTable>(databases.TypeOf(name)->make());
    if (client && copy) {
      const Json answer =
          ServerControl::Ask("rows", Json::Object({{"table", name}, {"uid", uid}})).value_or(Json());
      copy->ReceiveData(answer["rows"], 1);
      differences += Compare(name, *client, *copy, uid);
    }
  }
  return differences;
}
