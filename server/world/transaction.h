// Transaction: one piece of work on the world. Either all of it happens and is told, or none of it.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "base/json.h"
#include "server/world/audience.h"
#include "server/world/changes.h"
#include "server/world/row_key.h"

namespace server {

class World;

class Transaction {
 public:
  explicit Transaction(World& world);
  /// Undoes everything unless it was committed.
  ~Transaction();
  Transaction(const Transaction&) = delete;
  Transaction& operator=(const Transaction&) = delete;

  /// Keeps the changes and queues them for everybody who may see them.
  void Commit();
  /// Takes back everything since the last commit.
  void Undo();

  /// Seconds since 1970. The time stands still during a transaction.
  int64_t Now() const;
  int64_t NowInMilliseconds() const;
  /// Later than Now while the world catches up with a clock that has jumped.
  int64_t ClockTime() const;

  /// Null when there is none. A pointer is good until that row is set or removed.
  const Json* Find(std::string_view table, const Key& key) const;
  /// The rows whose key begins with `prefix`, in the order of their keys.
  std::vector<const Json*> All(std::string_view table, const Key& prefix = {}) const;
  /// From the first key that begins like the one to the last that begins like the other.
  std::vector<const Json*> Between(std::string_view table, const Key& first, const Key& last) const;
  /// Adds a whole row or replaces the one with its key. Writing what stands there already does nothing.
  void Set(std::string_view table, Json row);
  void Remove(std::string_view table, const Key& key);

  /// 1, 2, 3 and so on, for each name of a counter.
  int64_t NextId(std::string_view counter);
  /// From 0 to `count` - 1; the same seed and the same deeds give the same numbers.
  int64_t Random(int64_t count);

  /// A command for those of an audience who are logged in. It arrives after the rows written before it and
  /// ahead of those written later. Only an answer can't keep that order: it has all its rows first.
  void Push(Audience to, std::string_view command, Json payload);
  /// Sends a row to a player, again if he has it, and its changes for the rest of his session.
  void Show(int64_t uid, std::string_view table, const Key& key);
  /// Sends a player all rows that he should have.
  void SendAgain(int64_t uid) { _changes.missers.push_back(uid); }
  /// Makes a player one of an audience until he unwatches it or his session ends, and sends him all its rows.
  void Watch(int64_t uid, Audience audience);
  void Unwatch(int64_t uid, Audience audience);
  /// Adds a line to a chat and to its history.
  void Say(Speech speech) { _changes.speeches.push_back(std::move(speech)); }
  /// Whether the player's client is connected. Nobody is there in hours in which the server slept or was off.
  bool IsOnline(int64_t uid) const;

 private:
  struct Original {
    StoredRowPtr row;
    Json value;
  };

  void Write(const StoredRowPtr& row, Json value);
  /// Notes the rows written since the last command, as they stand now.
  void CloseStep();

  World& _world;
  std::map<int64_t, Original> _originals;  // by the rows' serial numbers
  std::vector<StoredRowPtr> _written;      // since the last command
  Changes _changes;
};

}  // namespace server
