// The state of the local server: one kingdom in memory, with the data sets that each player's client holds.
#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <memory>
#include <mutex>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "base/json.h"

namespace server {

/// The rows of one player's client, by data set, and what changed since the last answer.
class Records {
 public:
  /// The first row whose members equal all those of `keys`; Null when there is none.
  const Json& Find(std::string_view table, const Json& keys = {}) const;
  std::vector<const Json*> All(std::string_view table, const Json& keys = {}) const;

  /// Writes columns into the row with these keys, which is added when missing.
  void Set(std::string_view table, const Json& keys, const Json& changes);
  void Remove(std::string_view table, const Json& keys);

  /// Makes every row a change, for a client that starts with nothing.
  void SendAll();
  /// The data block of everything that changed since it was last taken.
  Json Changes() const;
  Json TakeChanges();

 private:
  std::map<std::string, std::vector<Json>, std::less<>> _tables;
  Json _set;
  Json _deleted;
};

struct Player {
  int64_t uid = 0;
  int64_t kvid = 0;
  std::string token;
  Records records;
  std::set<std::string> expiredTokens;  // of the running session: their owner is told the new one
  std::map<int64_t, Json> answers;      // by sequence number: a repeated command gets its first answer again
  int64_t lastJob = 0;
  Json notices;  // commands for the client that no answer or push has carried yet

  void Notify(std::string_view name, Json content) {
    notices.Add(Json::Object({{"cmd", name}, {"payload", std::move(content)}}));
  }
};

class Kingdom {
 public:
  /// `content` holds the game's tables, from which prices, times and the first city come.
  explicit Kingdom(std::filesystem::path content);

  /// Hold it while working with anything below.
  std::mutex& Lock() { return _lock; }

  Player& PlayerOfAccount(int64_t kvid);
  Player* PlayerOfToken(std::string_view token);
  std::vector<Player*> Players();
  void RenewToken(Player& player);
  /// A client logs in: commands of the session before no longer count.
  void BeginSession(Player& player);

  /// A row of the game's tables by its text id or by its number; Null when there is none.
  const Json& Row(const std::string& table, std::string_view id);
  const Json& Row(const std::string& table, int64_t internalId);
  const std::vector<Json>& Table(const std::string& table);
  /// The number of the building of this type and level; 0 when there is none.
  int64_t BuildingOf(int64_t type, int level);

 private:
  void Settle(Player& player);

  std::mutex _lock;
  std::filesystem::path _content;
  std::map<int64_t, std::unique_ptr<Player>> _players;  // by account
  std::map<std::string, std::vector<Json>> _configs;
  int64_t _lastUid = 5000;
  int64_t _lastToken = 0;
};

/// Milliseconds since 1970.
int64_t Now();

}  // namespace server
