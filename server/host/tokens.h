// Tokens: by which a request or a real-time connection proves whose it is. They are rows, and outlive the
// process.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "server/world/transaction.h"

namespace server {

class Tokens {
 public:
  explicit Tokens(Transaction& transaction) : _transaction(transaction) {}

  /// A login: the tokens of earlier sessions no longer count.
  void BeginSession(int64_t uid);
  /// Replaces the token within a session. Who comes with an expired one is told the new one.
  void Renew(int64_t uid);

  /// Also for an expired token; 0 for one that is not of a running session.
  int64_t OwnerOf(std::string_view token) const;
  /// Whether it has ended because its player has logged in once more.
  bool IsReplaced(std::string_view token) const {
    return OwnerOf(token) == 0 && !Current(UidIn(token)).empty();
  }
  /// Empty for a player who has never logged in.
  std::string Current(int64_t uid) const { return RowOf(uid)["token"].AsText(); }
  std::string ChatToken(int64_t uid) const { return RowOf(uid)["chat_token"].AsText(); }
  bool IsChatToken(int64_t uid, std::string_view token) const {
    return !token.empty() && token == ChatToken(uid);
  }

 private:
  static int64_t UidIn(std::string_view token);
  const Json& RowOf(int64_t uid) const;

  Transaction& _transaction;
};

}  // namespace server
