// Envelopes in, answers out.
#include "server/host/game_api.h"

#include <algorithm>
#include <fstream>
#include <iterator>

#include "server/features/player/portraits.h"
#include "server/host/body_cipher.h"
#include "server/host/tokens.h"
#include "server/rules/world_setup.h"
#include "server/world/world.h"
#include "server/world/world_file.h"

namespace server {
namespace {

/// What the client reads from "ok".
enum class Status { Error = 0, Success = 1, RestartGame = 3, NewToken = 8 };
/// Why the game has to start again.
constexpr int64_t LoggedInElsewhere = 1150;

const DataSet& AnswerSet = DataSet::Declare(AnswerRows, {"uid", "sequence"}, true);
constexpr size_t RememberedAnswers = 32;
constexpr std::string_view Login = "Call:Init";
constexpr int64_t Anyone = 0;  // whose question a login is: it begins the session that names its player
constexpr int64_t LongestRepetition =
    60;  // seconds; a client that is awake gives a query up after half of them
/// Says which blocks have entered and left the view since the last time.
constexpr std::string_view ViewOfMap = "Map:EnterKingdomBlock";

/// Keeps only the latest `count` of a player's remembered answers.
void ForgetAnswers(Transaction& transaction, int64_t uid, size_t count) {
  const std::vector<const Json*> answers = transaction.All(AnswerRows, {uid});
  for (size_t i = 0; i + count < answers.size(); ++i) {
    transaction.Remove(AnswerRows, AnswerSet.KeyOf(*answers[i]));
  }
}

Json StatusAnswer(World& world, Status status, std::string message = {}) {
  return Json::Object(
      {{"ok", static_cast<int>(status)}, {"time", world.Stamp()}, {"msg", std::move(message)}});
}

std::string FieldOf(const HttpCall& call, const std::string& name) {
  const auto found = call.form.find(name);
  return found == call.form.end() ? std::string() : found->second;
}

}  // namespace

/// What a request says, in either of its two forms.
struct GameApi::Envelope {
  std::string operation;
  Json arguments;
  std::string token;
  bool isCommand = false;  // changes state and carries a sequence number
  int64_t sequence = 0;
  bool isRepeated = false;          // the client has missed an answer, or the request was lost
  int64_t index = 0;                // the same at each attempt, and greater for what was asked later
  std::string question;             // of a query: the same at each attempt
  std::optional<std::string> file;  // of a form

  explicit Envelope(const HttpCall& call, const std::string& text)
      : isRepeated(call.headers.contains("client-retry")) {
    if (const auto header = call.headers.find("request-index"); header != call.headers.end()) {
      index = Json(header->second).AsLong();
    }
    if (const auto service = call.form.find("service"); service != call.form.end()) {  // the portrait's form
      operation = service->second + ":" + FieldOf(call, "method");
      token = FieldOf(call, "token");
      file = FieldOf(call, "icon");
      return;
    }
    const Json root = Json::Parse(text);
    const Json& param = root["param"];
    token = param["token"].AsText();
    isCommand = root["service"].Text() == "Call" && root["method"].Text() == "Commit";
    operation = isCommand ? param["op"].AsText() : root["service"].AsText() + ":" + root["method"].AsText();
    arguments = isCommand ? param["args"] : param;
    sequence = root["seq"].AsLong();
    if (!isCommand) {
      arguments.Remove("token");  // it may be renewed between two attempts
      question = operation + std::to_string(index) + arguments.Write();
    }
  }
};

GameApi::GameApi(Host& host, Faults& faults) : _host(host), _world(host.world), _faults(faults) {
  std::ifstream file(_host.content / "server/versions.json");  // written by the content packer
  _versions = Json::Parse(std::string{std::istreambuf_iterator<char>(file), {}});
}

HttpAnswer GameApi::Answer(const HttpCall& call) {
  const auto type = call.headers.find("content-type");
  const bool isEncrypted = type != call.headers.end() && type->second == "application/octet-stream";
  const auto text = isEncrypted ? Decrypt(call.body) : call.body;
  if (!text) {
    return {.status = 400, .body = "the body can't be decrypted"};
  }
  Envelope envelope(call, *text);
  if (envelope.operation.size() < 2) {
    return {.status = 400, .body = "no operation"};
  }
  Json answer = Run(envelope);
  if (_faults.Strike("repeat", envelope.operation)) {
    envelope.isRepeated = true;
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
  return _world.Work([&] {
    if (auto given = AnswerGivenTo(envelope)) {
      return *std::move(given);
    }
    if (auto rule = _faults.Strike("answer", envelope.operation)) {
      rule->Set("time", _world.Stamp());
      return *rule;
    }
    if (envelope.operation == "Call:Manifest") {
      return AnswerOf(envelope, Manifest(), 0);
    }
    if (envelope.operation == "Call:CheckUser") {
      return AnswerOf(envelope, Perform(_world, 0, envelope.operation, envelope.arguments), 0);
    }
    return envelope.operation == Login ? LogIn(envelope) : RunInSession(envelope);
  });
}

Json GameApi::RunInSession(const Envelope& envelope) {
  int64_t uid = 0;
  {
    Transaction transaction(_world);
    Tokens tokens(transaction);
    uid = tokens.OwnerOf(envelope.token);
    if (uid == 0) {
      Json answer = StatusAnswer(_world, Status::RestartGame);
      if (tokens.IsReplaced(envelope.token)) {
        answer.Set("code", LoggedInElsewhere);
      }
      return answer;
    }
    if (_faults.Strike("expire", envelope.operation)) {
      tokens.Renew(uid);
      transaction.Commit();
    }
    if (tokens.Current(uid) != envelope.token) {
      return StatusAnswer(_world, Status::NewToken, tokens.Current(uid));
    }
    if (envelope.file) {
      WorkAs(transaction, uid, [&](Call& call) { KeepUploadedFile(call, *envelope.file); });
      transaction.Commit();
    }
  }
  if (envelope.isCommand) {
    _journal.Add(
        Json::Object({{"op", envelope.operation}, {"args", envelope.arguments}, {"seq", envelope.sequence}}));
  }
  Json answer =
      AnswerOf(envelope, Perform(_world, uid, envelope.operation, ValidArguments(envelope, uid)), uid);
  Remember(envelope, uid, answer);
  return answer;
}

std::optional<Json> GameApi::AnswerGivenTo(const Envelope& envelope) {
  int64_t uid = Anyone;
  if (envelope.operation != Login) {
    Transaction transaction(_world);
    uid = Tokens(transaction).OwnerOf(envelope.token);
    if (envelope.isCommand) {
      const Json* known = transaction.Find(AnswerRows, {uid, envelope.sequence});
      return known ? std::optional(BroughtUpToDate((*known)["answer"], uid)) : std::nullopt;
    }
  }
  std::vector<AnsweredQuery>& queries = _answeredQueries[uid];
  // The latest ones stay for as long as it takes. A device may have slept for a day before it asks again, and
  // a lost answer may be the only one to have told of rows that left the player's view.
  while (queries.size() > RememberedAnswers && queries.front().time + LongestRepetition < _world.Now()) {
    queries.erase(queries.begin());
  }
  // Whoever names his launch, or since the login his session, asks each question once: a first attempt that
  // comes after its repetition was held up on the way. Others may have started again, and ask the same as
  // before.
  const bool isNew = !envelope.isRepeated && envelope.arguments["lanuch_id"].AsText().empty() &&
                     envelope.arguments["session_id"].AsText().empty();
  std::erase_if(queries,
                [&](const AnsweredQuery& query) { return isNew && query.question == envelope.question; });
  const auto known = std::ranges::find(queries, envelope.question, &AnsweredQuery::question);
  if (known == queries.end()) {
    return std::nullopt;
  }
  return BroughtUpToDate(known->answer, known->answer["uid"].AsLong());
}

Json GameApi::ValidArguments(const Envelope& envelope, int64_t uid) {
  Json arguments = envelope.arguments;
  if (envelope.operation != ViewOfMap) {
    return arguments;
  }
  std::map<std::string, int64_t>& latest = _latestWordOnBlock[uid];
  for (const char* deed : {"leave", "enter"}) {
    Json blocks = Json::Array();
    for (const Json& block : arguments[deed].Items()) {
      int64_t& index = latest[block.Write()];
      if (envelope.index >= index) {
        index = envelope.index;
        blocks.Add(block);
      }
    }
    arguments.Set(deed, std::move(blocks));
  }
  return arguments;
}

Json GameApi::BroughtUpToDate(Json answer, int64_t uid) {
  Json* data = answer.Find("data");
  if (!data) {
    return answer;
  }
  const auto isRunning = [&](const std::string& token) {
    Transaction transaction(_world);
    return Tokens(transaction).OwnerOf(token) == uid;
  };
  if (data->Has("del_all") && isRunning(answer["payload"]["token"].AsText())) {
    // A login deletes what it doesn't set: that would be all that has come since. This answer may be lost,
    // too, so what waits for the player stays there.
    Session session = _world.SessionOf(uid);
    session.Summarize();
    Json now = Json::Object({});
    session.TakeAnswer().WriteTo(now);
    for (const char* kind : {"set", "del"}) {
      data->Set(kind, now["data"][kind]);
    }
    answer.Set("time", _world.Stamp());
    return answer;
  }
  const Session& session = _world.SessionOf(uid);
  for (const auto& [kind, isThere] : {std::pair("set", true), std::pair("del", false)}) {
    Json tables = Json::Object();
    for (const Json::Member& table : (*data)[kind].Members()) {
      const std::string name(table.Key());
      Json rows = Json::Array();
      for (const Json& row : table.value.Items()) {
        if (session.Has({name, DataSet::Get(name).KeyOf(row)}) == isThere) {
          rows.Add(row);
        }
      }
      if (!rows.IsEmpty()) {
        tables.Set(name, std::move(rows));
      }
    }
    data->Set(kind, std::move(tables));
  }
  return answer;
}

/// A command's answer reaches the file together with its changes, at the end of the world's Work. A query's
/// needn't: a session that goes on after a restart of the server gets all its rows again.
void GameApi::Remember(const Envelope& envelope, int64_t uid, const Json& answer) {
  if (!envelope.isCommand) {
    _answeredQueries[uid].push_back({envelope.question, _world.Now(), answer});
    return;
  }
  Transaction transaction(_world);
  ForgetAnswers(transaction, uid, RememberedAnswers - 1);
  transaction.Set(AnswerRows,
                  Json::Object({{"uid", uid}, {"sequence", envelope.sequence}, {"answer", answer}}));
  transaction.Commit();
}

Outcome GameApi::Manifest() const {
  Outcome outcome;
  Json& manifest = outcome.payload = _host.manifest;
  manifest.Set("cdn", _host.address);
  manifest.Set("app_ver", Json::Object({{"config_version", _versions["config_version"].AsText("1")},
                                        {"bundle_version_r", _versions["bundle_version_r"].AsText("1")},
                                        {"bundle_version_g", _versions["bundle_version_g"].AsText("1")}}));
  manifest.Set("translate", Json::Object({{"base_url", _host.address + "/lang"},
                                          {"loading_version", _versions["loading_version"].AsText("1")},
                                          {"game_version", _versions["game_version"].AsText("1")}}));
  manifest.Set("en", false);
  return outcome;
}

Json GameApi::LogIn(const Envelope& envelope) {
  Transaction transaction(_world);
  Outcome outcome = RunOperation(transaction, 0, envelope.operation, envelope.arguments);
  if (!outcome.problem.empty()) {
    _world.Report(outcome.problem);
  }
  if (outcome.isRefused) {
    return AnswerOf(envelope, std::move(outcome), 0);
  }
  const int64_t uid = outcome.payload["uid"].AsLong();
  Tokens tokens(transaction);
  const bool isGoingOn = envelope.arguments["is_sync_data"].AsBool() && !tokens.Current(uid).empty();
  if (!isGoingOn) {
    tokens.BeginSession(uid);
    ForgetAnswers(transaction, uid, 0);
    _answeredQueries.erase(uid);
    _latestWordOnBlock.erase(uid);
    _world.Open(uid);  // before the commit, so that the session hears the commands of the login
  }
  transaction.Commit();
  if (isGoingOn) {
    _world.SessionOf(uid).SendAgain();
  }
  outcome.payload.Set("token", tokens.Current(uid));
  outcome.payload.Set("chat_token", tokens.ChatToken(uid));
  Json answer = AnswerOf(envelope, std::move(outcome), uid);
  if (Json* data = answer.Find("data")) {
    // What the client has from elsewhere, such as the tutorial.
    data->Set("del_all", ToJson(DataSet::Public()));
  }
  Remember(envelope, Anyone, answer);
  return answer;
}

Json GameApi::AnswerOf(const Envelope& envelope, Outcome outcome, int64_t uid) {
  if (const auto rule = _faults.Strike("amend", envelope.operation)) {
    for (const Json::Member& member : (*rule)["payload"].Members()) {
      outcome.payload.Set(member.Key(), member.value);
    }
  }
  Json answer = uid == 0 ? Json::Object({{"time", _world.Stamp()}}) : _world.Receive(uid);
  answer.Set("ok", static_cast<int>(outcome.isRefused ? Status::Error : Status::Success));
  if (uid != 0) {
    answer.Set("uid", uid);
  }
  if (outcome.isRefused) {
    // A refusal may carry a payload of its own, such as the march that suits a changed target.
    if (!outcome.payload.IsObject()) {
      outcome.payload = Json::Object({});
    }
    outcome.payload.Set("errmsg", outcome.text);
    answer.Set("code", outcome.code);
    answer.Set("msg", outcome.text);
  }
  answer.Set("payload", std::move(outcome.payload));
  return answer;
}

Json GameApi::Journal() {
  return _world.Work([this] { return _journal; });
}

}  // namespace server
