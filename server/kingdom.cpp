// Rows, players and the game's tables.
#include "server/kingdom.h"

#include <chrono>
#include <fstream>
#include <iterator>
#include <utility>

namespace server {
namespace {

// Holds each client's rows by table and, beside them, what changed since the last take. A write
// alters the table, then lists the row as set and clears a deletion with the same keys; a removal
// does the reverse, so an answer doesn't say both. Accounts become players on first sight, and the
// game's tables are read from their files on first use. Nothing here takes the kingdom's lock: the
// caller holds it.
const Json kNull;

// Keys without members match every row, so Find and All with their default keys look at the whole
// table.
bool Matches(const Json& row, const Json& keys) {
  for (const Json::Member& key : keys.Members()) {
    if (row[key.Key()] != key.value) {
      return false;
    }
  }
  return true;
}

Json* FindIn(std::vector<Json>& rows, const Json& keys) {
  for (Json& row : rows) {
    if (Matches(row, keys)) {
      return &row;
    }
  }
  return nullptr;
}

Json& Member(Json& object, std::string_view name) {
  Json* member = object.Find(name);
  return member != nullptr ? *member : object.Set(name, Json());
}

/// Replaces the row with the same keys, or appends it.
void Put(Json& rows, const Json& keys, const Json& row) {
  for (Json& known : rows.Items()) {
    if (Matches(known, keys)) {
      known = row;
      return;
    }
  }
  rows.Add(row);
}

void Drop(Json& rows, const Json& keys) {
  for (size_t i = 0; i < rows.Size(); ++i) {
    if (Matches(rows[i], keys)) {
      rows.RemoveAt(i);
      return;
    }
  }
}

}  // namespace

int64_t Now() {
  using namespace std::chrono;
  return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

const Json& Records::Find(std::string_view table, const Json& keys) const {
  const auto rows = All(table, keys);
  return rows.empty() ? kNull : *rows.front();
}

std::vector<const Json*> Records::All(std::string_view table, const Json& keys) const {
  std::vector<const Json*> found;
  if (const auto it = _tables.find(table); it != _tables.end()) {
    for (const Json& row : it->second) {
      if (Matches(row, keys)) {
        found.push_back(&row);
      }
    }
  }
  return found;
}

void Records::Set(std::string_view table, const Json& keys, const Json& changes) {
  auto& rows = _tables.try_emplace(std::string(table)).first->second;
  Json* row = FindIn(rows, keys);
  if (row == nullptr) {
    // The new row begins as a copy of its keys, so the next search with them finds it.
    row = &rows.emplace_back(keys);
  }
  for (const Json::Member& change : changes.Members()) {
    row->Set(change.Key(), change.value);
  }
  // The whole row is listed, not only the changed columns. Two writes before an answer leave one
  // entry, with the later state.
  Put(Member(_set, table), keys, *row);
  if (Json* deleted = _deleted.Find(table)) {
    Drop(*deleted, keys);
  }
}

void Records::Remove(std::string_view table, const Json& keys) {
  const auto it = _tables.find(table);
  if (it == _tables.end()) {
    return;
  }
  if (Json* row = FindIn(it->second, keys)) {
    // Copies the row before the erase below, which invalidates this pointer into the vector.
    Put(Member(_deleted, table), keys, *row);
    it->second.erase(it->second.begin() + (row - it->second.data()));
    if (Json* written = _set.Find(table)) {
      Drop(*written, keys);
    }
  }
}

void Records::SendAll() {
  // Pending deletions go too: a client that starts with nothing has no rows to lose.
  _set = {};
  _deleted = {};
  for (const auto& [table, rows] : _tables) {
    Json& list = _set.Set(table, Json::Array());
    for (const Json& row : rows) {
      list.Add(row);
    }
  }
}

Json Records::Changes() const {
  Json data;
  if (!_set.IsEmpty()) {
    data.Set("set", _set);
  }
  if (!_deleted.IsEmpty()) {
    data.Set("del", _deleted);
  }
  return data;
}

Json Records::TakeChanges() {
  Json data = Changes();
  _set = _deleted = Json();
  return data;
}

Kingdom::Kingdom(std::filesystem::path content) : _content(std::move(content)) {}

Player& Kingdom::PlayerOfAccount(int64_t kvid) {
  auto& player = _players[kvid];
  // For a new account the lookup above has just added an empty pointer. The first player gets uid
  // 5001.
  if (!player) {
    player = std::make_unique<Player>();
    player->kvid = kvid;
    player->uid = ++_lastUid;
    Settle(*player);
  }
  return *player;
}

Player* Kingdom::PlayerOfToken(std::string_view token) {
  for (const auto& [kvid, player] : _players) {
    // A player who has no session yet has an empty token, which an empty argument would otherwise
    // match.
    if (!token.empty() && (player->token == token || player->expiredTokens.contains(std::string(token)))) {
      return player.get();
    }
  }
  return nullptr;
}

std::vector<Player*> Kingdom::Players() {
  std::vector<Player*> players;
  for (const auto& [kvid, player] : _players) {
    players.push_back(player.get());
  }
  return players;
}

void Kingdom::RenewToken(Player& player) {
  player.expiredTokens.insert(player.token);
  player.token = "session-" + std::to_string(player.uid) + "-" + std::to_string(++_lastToken);
}

void Kingdom::BeginSession(Player& player) {
  RenewToken(player);
  // Has to follow RenewToken, which puts the previous session's token among the expired ones;
  // cleared earlier, that token would still count.
  player.expiredTokens.clear();
  player.answers.clear();
}

const std::vector<Json>& Kingdom::Table(const std::string& table) {
  auto [it, isNew] = _configs.try_emplace(table);
  // Later calls find the entry and skip the file, so a change on disk goes unseen until a restart.
  if (isNew) {
    std::ifstream file(_content / "package/GameAssets/Config" / (table + ".json"));
    const std::string text{std::istreambuf_iterator<char>(file), {}};
    Json rows = Json::Parse(text);
    for (Json& row : rows.Items()) {
      it->second.push_back(std::move(row));
    }
  }
  return it->second;
}

const Json& Kingdom::Row(const std::string& table, std::string_view id) {
  for (const Json& row : Table(table)) {
    if (row["Id"].Text() == id) {
      return row;
    }
  }
  return kNull;
}

const Json& Kingdom::Row(const std::string& table, int64_t internalId) {
  for (const Json& row : Table(table)) {
    if (row["InternalId"].AsLong() == internalId) {
      return row;
    }
  }
  return kNull;
}

}  // namespace server
