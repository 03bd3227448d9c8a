// A token is its owner's uid and a random text.
#include "server/host/tokens.h"

#include <algorithm>
#include <charconv>

#include "server/host/digests.h"

namespace server {
namespace {

// Keeps one row per player with the current token, a chat token and the tokens that expired within
// the session. A token begins with its owner's uid, which leads straight to the row; its whole
// text must then equal the current token or an expired one. A renewal keeps the old token known,
// while a login overwrites the row and forgets it.
constexpr std::string_view TokenRows = "session_token";
const DataSet& TokenSet = DataSet::Declare(TokenRows, {"uid"}, true);

std::string NewToken(int64_t uid) {
  return std::to_string(uid) + "-" + RandomToken();
}

}  // namespace

const Json& Tokens::RowOf(int64_t uid) const {
  static const Json none;
  const Json* row = _transaction.Find(TokenRows, {uid});
  return row ? *row : none;
}

void Tokens::BeginSession(int64_t uid) {
  _transaction.Set(TokenRows, Json::Object({{"uid", uid},
                                            {"token", NewToken(uid)},
                                            {"chat_token", RandomToken()},
                                            {"expired", Json::Array()}}));
}

void Tokens::Renew(int64_t uid) {
  Json row = RowOf(uid);
  row.Find("expired")->Add(row["token"]);
  row.Set("token", NewToken(uid));
  _transaction.Set(TokenRows, std::move(row));
}

int64_t Tokens::UidIn(std::string_view token) {
  int64_t uid = 0;
  // Stops at the first character after the digits: "5001-ab" gives 5001. Text without a leading
  // number leaves 0.
  std::from_chars(token.data(), token.data() + token.size(), uid);
  return uid;
}

int64_t Tokens::OwnerOf(std::string_view token) const {
  const int64_t uid = UidIn(token);
  const Json& row = RowOf(uid);
  const auto isToken = [token](const Json& known) { return known.IsText() && known.Text() == token; };
  return isToken(row["token"]) || std::ranges::any_of(row["expired"].Items(), isToken) ? uid : 0;
}

}  // namespace server
