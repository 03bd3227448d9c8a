// Call: one player at work on the world, inside one transaction. docs/server.md shows its use.
#pragma once

#include <cstdint>
#include <functional>
#include <string_view>
#include <vector>

#include "server/rules/codec.h"
#include "server/rules/open_rows.h"
#include "server/world/audience.h"

namespace server {

constexpr int64_t Minute = 60, Hour = 60 * Minute, Day = 24 * Hour;

class Call {
 public:
  Call(OpenRows& rows, int64_t player) : uid(player), _rows(rows) {}

  const int64_t uid;
  /// What the answer carries besides the changed rows.
  Json payload = Json::Object();

  /// Another player in the same transaction.
  Call As(int64_t player) const { return {_rows, player}; }

  /// Seconds since 1970. The time stands still during a call.
  int64_t Now() const;
  /// When this day began, in UTC.
  int64_t Today() const { return Now() - Now() % Day; }
  /// 1, 2, 3 and so on, for each name of a counter.
  int64_t NextId(std::string_view counter);
  /// From 0 to `count` - 1.
  int64_t Random(int64_t count);

  // Rows by the columns of their key: Get<db::CityTile>(call.uid, slot). A row keeps its address until the
  // call ends, and everybody who asks for it gets the same one.

  /// Null when there is none.
  template <class T, class... Parts>
  const T* Find(const Parts&... key) {
    return static_cast<const T*>(_rows.Find(RowTypeOf<T>, Key{key...}));
  }
  /// Refuses when there is none.
  template <class T, class... Parts>
  const T& Get(const Parts&... key) {
    return *static_cast<const T*>(_rows.Get(RowTypeOf<T>, Key{key...}));
  }
  /// The rows whose key begins like this, in the order of their keys.
  template <class T, class... Parts>
  std::vector<const T*> All(const Parts&... prefix) {
    return Between<T>(Key{prefix...}, Key{prefix...});
  }
  /// From the first key that begins like the one to the last that begins like the other.
  template <class T>
  std::vector<const T*> Between(const Key& first, const Key& last) {
    std::vector<const T*> rows;
    for (const void* row : _rows.Between(RowTypeOf<T>, first, last)) {
      rows.push_back(static_cast<const T*>(row));
    }
    return rows;
  }

  /// A row to change. It is stored and sent by itself, in the order in which rows were last asked for like
  /// this.
  template <class T, class... Parts>
  T& Edit(const Parts&... key)
    requires(!Generated<Parts> && ...)
  {
    return *static_cast<T*>(_rows.Edit(RowTypeOf<T>, Key{key...}));
  }
  template <Generated T>
  T& Edit(const T& row) {
    return *static_cast<T*>(_rows.Edit(RowTypeOf<T>, KeyOf(row)));
  }
  /// As Edit, but a row that is missing is added.
  template <class T, class... Parts>
  T& Make(const Parts&... key) {
    return *static_cast<T*>(_rows.Make(RowTypeOf<T>, Key{key...}));
  }
  /// Make for a row whose key begins with this player's uid: Own<db::CityExt>(), Own<db::Package>(item).
  template <class T, class... Parts>
  T& Own(const Parts&... restOfKey) {
    return Make<T>(uid, restOfKey...);
  }
  /// Adds a whole row, or replaces the one with its key.
  template <class T>
  T& Add(T row) {
    T& added = *static_cast<T*>(_rows.Make(RowTypeOf<T>, KeyOf(row)));
    added = std::move(row);
    _rows.Stamp(RowTypeOf<T>, &added);
    return added;
  }
  template <class T>
  void Remove(const T& row) {
    _rows.Remove(RowTypeOf<T>, KeyOf(row));
  }

  /// Sends a command to this player or to an audience, behind the rows changed so far.
  void Push(std::string_view command, Json content) {
    Push(Audience::Player(uid), command, std::move(content));
  }
  void Push(Audience to, std::string_view command, Json content);
  /// Sends this player a row that is not his, and its changes for the rest of his session.
  template <class T>
  void Show(const T& row) {
    Show(T::Table, KeyOf(row));
  }
  /// Sends this player all rows that he should have: pushes may have been lost.
  void SendAgain();
  /// Makes this player one of an audience, until he unwatches it or his session ends.
  void Watch(Audience audience);
  void Unwatch(Audience audience);

  /// Carries out another operation as this player, and gives its payload: Run(op::CityCollectTroop{.i_slot =
  /// 3}).
  template <Generated Arguments>
  Json Run(const Arguments& arguments) {
    return Run(Arguments::StructLayout().name, ToJson(arguments));
  }
  Json Run(std::string_view operation, const Json& arguments);

  /// The untyped transaction, with the changes so far written to it. Rows that this call has read don't
  /// follow what is written there.
  Transaction& Store();

 private:
  template <class T>
  static Key KeyOf(const T& row) {
    return OpenRows::KeyOf(RowTypeOf<T>, &row);
  }
  void Show(std::string_view table, const Key& key);

  OpenRows& _rows;
};

/// Does some work as a player and writes its rows to the transaction. A refusal leaves as the exception
/// Refused.
void WorkAs(Transaction& transaction, int64_t uid, const std::function<void(Call&)>& work);

}  // namespace server
