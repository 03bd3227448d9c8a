// Envelopes in, answers out.
#include "server/game_api.h"

#include <array>

#include "server/body_cipher.h"
#include "server/estate.h"

namespace server {
namespace {

// Turns an HTTP request into an operation on the kingdom, and its result into an answer. Answer
// decrypts the body where needed, Envelope reads it, Run checks the session and answers repeated
// commands from memory, and RunOnce carries out the operation and gathers what changed. Run holds
// the kingdom's lock from the lookup of the player to the finished answer, so operations come one
// after another. The rules in _faults can step in to replace, repeat or amend an answer, or to
// renew a token.
constexpr size_t RememberedAnswers = 32;

std::map<std::string, Operations::Run>& Table() {
  // Made at the first call, so that an Operations object can register from another source file
  // during static initialisation, whose order across files isn't fixed.
  static std::map<std::string, Operations::Run> table;
  return table;
}

/// Operations that need no session yet.
bool IsOpenToAll(const std::string& operation) {
  return operation == "Call:Manifest" || operation == "Call:CheckUser" || operation == "Call:Init";
}

Json StatusAnswer(Status status, std::string message = {}) {
  return Json::Object({{"ok", static_cast<int>(status)}, {"time", Now()}, {"msg", std::move(message)}});
}

}  // namespace

Operations::Operations(std::initializer_list<std::pair<const char*, Run>> operations) {
  for (const auto& [name, run] : operations) {
    Table()[name] = run;
  }
}

Operations::Run Operations::Find(const std::string& name) {
  const auto it = Table().find(name);
  return it == Table().end() ? nullptr : it->second;
}

/// What a request says, in either of its two forms.
struct GameApi::Envelope {
  std::string operation;
  Json arguments;
  std::string token;
  bool isCommand = false;  // changes state and carries a sequence number
  int64_t sequence = 0;

  explicit Envelope(const HttpCall& call, const std::string& text) {
    if (const auto service = call.form.find("service"); service != call.form.end()) {  // the portrait's form
      operation = service->second + ":" + call.form.at("method");
      token = call.form.at("token");
      return;
    }
    const Json root = Json::Parse(text);
    const Json& param = root["param"];
    token = param["token"].AsText();
    isCommand = root["service"].Text() == "Call" && root["method"].Text() == "Commit";
    // A commit names its operation and arguments inside param. Otherwise the name is put together
    // from service and method, and the whole of param serves as arguments.
    operation = isCommand ? param["op"].AsText() : root["service"].AsText() + ":" + root["method"].AsText();
    arguments = isCommand ? param["args"] : param;
    sequence = root["seq"].AsLong();
  }
};

HttpAnswer GameApi::Answer(const HttpCall& call) {
  const auto type = call.headers.find("content-type");
  const bool isEncrypted = type != call.headers.end() && type->second == "application/octet-stream";
  const auto text = isEncrypted ? Decrypt(call.body) : call.body;
  if (!text) {
    return {.status = 400, .body = "the body can't be decrypted"};
  }
  const Envelope envelope(call, *text);
  // An empty service and method still give ":", which is one character long, so a test for an
  // empty name wouldn't be enough.
  if (envelope.operation.size() < 2) {
    return {.status = 400, .body = "no operation"};
  }
  Json answer = Run(envelope);
  if (_faults.Strike("repeat", envelope.operation)) {
    // A command that has just been carried out meets its remembered answer here, while other
    // operations run again.
    answer = Run(envelope);
  }
  HttpAnswer result{.name = envelope.operation, .body = answer.Write()};
  if (isEncrypted) {
    result.body = Encrypt(Gzip(result.body));
    result.type = "application/octet-stream";
    result.headers["server-version"] = "1";
  }
  return result;
}

Json GameApi::Run(const Envelope& envelope) {
  if (const auto rule = _faults.Strike("answer", envelope.operation)) {
    Json answer = *rule;
    answer.Set("time", Now());
    return answer;
  }
  Kingdom& kingdom = *_host.kingdom;
  std::lock_guard lock(kingdom.Lock());
  Player* player = kingdom.PlayerOfToken(envelope.token);
  // The request's token is out of date after this, so unless the operation is open to all, the
  // check below answers NewToken with the new one and nothing is run.
  if (player != nullptr && _faults.Strike("expire", envelope.operation)) {
    kingdom.RenewToken(*player);
  }
  if (!IsOpenToAll(envelope.operation)) {
    if (player == nullptr) {
      return StatusAnswer(Status::RestartGame);
    }
    if (player->token != envelope.token) {
      return StatusAnswer(Status::NewToken, player->token);
    }
  }
  if (!envelope.isCommand) {
    return RunOnce(envelope, player);
  }
  // A client repeats a command whose answer it missed: it must not be carried out again.
  if (const auto known = player->answers.find(envelope.sequence); known != player->answers.end()) {
    return known->second;
  }
  // Only a command without a remembered answer gets here, so a repeat that is answered from memory
  // adds no entry. The entry is written before the command runs.
  _journal.Add(
      Json::Object({{"op", envelope.operation}, {"args", envelope.arguments}, {"seq", envelope.sequence}}));
  const Json answer = RunOnce(envelope, player);
  player->answers.emplace(envelope.sequence, answer);
  // Storing a 33rd answer drops the one at the front, so a player has at most 32.
  if (player->answers.size() > RememberedAnswers) {
    player->answers.erase(player->answers.begin());
  }
  return answer;
}

Json GameApi::RunOnce(const Envelope& envelope, Player* player) {
  Call call(_host, *_host.kingdom, player, envelope.operation, envelope.arguments);
  if (player != nullptr) {
    // Jobs that have come due finish first, so that the operation finds their results in place and
    // their changes can go out in the same answer.
    Estate(call.kingdom, *player).FinishDueJobs();
  }
  if (const auto run = Operations::Find(envelope.operation)) {
    run(call);
  }
  if (const auto rule = _faults.Strike("amend", envelope.operation)) {
    for (const Json::Member& member : (*rule)["payload"].Members()) {
      call.payload.Set(member.Key(), member.value);
    }
  }
  Json answer = Json::Object({{"ok", static_cast<int>(call.status)}, {"time", Now()}});
  if (call.player != nullptr) {
    answer.Set("uid", call.player->uid);
    // Takes the notices away from the player, so that each is sent once. They follow the
    // operation's own commands.
    const Json notices = std::exchange(call.player->notices, {});
    for (const Json& notice : notices.Items()) {
      call.commands.Add(notice);
    }
    if (Json data = call.player->records.TakeChanges(); !data.IsNull()) {
      answer.Set("data", std::move(data));
    }
  }
  answer.Set("payload", std::move(call.payload));
  if (!call.commands.IsNull()) {
    answer.Set("cmds", std::move(call.commands));
  }
  if (call.status != Status::Success) {
    answer.Set("code", call.code);
    answer.Set("msg", call.message);
  }
  return answer;
}

Json GameApi::Journal() {
  // Commands add to the journal under this same lock. The copy that is returned is made before the
  // lock is released.
  std::lock_guard lock(_host.kingdom->Lock());
  return _journal;
}

}  // namespace server
