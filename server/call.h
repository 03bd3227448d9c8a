// One game operation under way, and the table in which operations register themselves.
#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>

#include "base/json.h"
#include "server/host.h"
#include "server/kingdom.h"

namespace server {

/// What the client reads from "ok".
enum class Status {
  Error = 0,
  Success = 1,
  Maintenance = 2,
  RestartGame = 3,
  Locked = 4,
  Banned = 5,
  ConfigUpdate = 6,
  ClientTooOld = 7,
  NewToken = 8,
};

class Call {
 public:
  Call(Host& sharedHost, Kingdom& sharedKingdom, Player* asking, std::string name, const Json& given)
      : host(sharedHost),
        kingdom(sharedKingdom),
        player(asking),
        operation(std::move(name)),
        arguments(given) {}

  Host& host;
  Kingdom& kingdom;  // locked while the operation runs
  Player* player;    // null before "Call:Init"
  const std::string operation;
  const Json& arguments;

  Json payload = Json::Object();
  Json commands;  // pushes that ride in the answer

  int64_t Long(std::string_view argument) const { return arguments[argument].AsLong(); }
  std::string Text(std::string_view argument) const { return arguments[argument].AsText(); }

  /// Adds a push to the answer.
  void Command(std::string_view name, Json content) {
    commands.Add(Json::Object({{"cmd", name}, {"payload", std::move(content)}}));
  }

  /// Ends the operation with an error that the client shows.
  void Fail(int64_t errorCode, std::string text = {}) {
    status = Status::Error;
    code = errorCode;
    message = std::move(text);
  }

  Status status = Status::Success;
  int64_t code = 0;
  std::string message;
};

/// Operations of one area: `static const Operations kCity({{"City:UpgradeObject", &UpgradeObject}, ...});`
/// An operation that nobody registers succeeds and changes nothing.
struct Operations {
  using Run = void (*)(Call&);
  Operations(std::initializer_list<std::pair<const char*, Run>> operations);
  static Run Find(const std::string& name);
};

}  // namespace server
