// Keeps file, clock and sessions in step with the rows.
#include "server/world/world.h"

#include <sys/stat.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>

#include "server/world/world_file.h"

namespace server {
namespace {

constexpr std::string_view StoredClock = "clock";
const DataSet& ClockSet = DataSet::Declare(StoredClock, {"id"}, true);
const DataSet& SessionSet = DataSet::Declare(SessionRows, {"uid"}, true);

constexpr size_t MostWaitingMessages = 1000;  // for a client that is silent
constexpr size_t LargestPush = 1 << 20;       // bytes; a client's connection ends at twice as much
constexpr size_t FewRows = 10;                // are never too much
constexpr int MostRunsAtOneTime = 8;          // of one row, whose next steps may take no time
constexpr int64_t SecondsToNextTry = 3600;    // of a due row whose rule has failed

// What lies further back when the world looks at its clock has passed while the server was off or slept. Less goes as
// if it had been played: whoever closes his laptop for some minutes keeps his connection and his open windows.
constexpr int64_t LongestDelay = 3'600'000;           // milliseconds
constexpr int64_t TimeBetweenSaves = 7 * 86'400'000;  // of the world's milliseconds, while it catches up
constexpr std::chrono::seconds PatienceOfPlayers{2};

/// When this program was built: an earlier clock of the machine is wrong. A world that began decades ago would have
/// to catch up on them before its next start.
int64_t EarliestBeginning() {
  struct stat program {};
  return stat("/proc/self/exe", &program) == 0 ? int64_t{program.st_mtime} * 1000 : 0;
}

}  // namespace

World::World(const Settings& settings) : _seed(settings.seed), _now(_clock.Time()) {
  if (!settings.file.empty()) {
    _file = std::make_unique<WorldFile>(settings.file, settings.content);
    _hasReplacedAnother = _file->HasReplacedAnother();
    _displaced = _file->Displaced().filename();
    Load();
    ResumeSessions();
  }
  if (settings.time != 0) {
    _clock.Hold(true);
    _now = _isNew ? settings.time * 1000 : _now;
    _clock.Advance(_now - _clock.Time());
  }
}

World::World(const World& prepared)
    : _rows(prepared._rows),
      _seed(prepared._seed),
      _isNew(false),
      _clock(prepared._clock),
      _now(prepared._now) {}

World::~World() = default;

void World::CloseFile() {
  if (_file) {
    _file->Close();
  }
}

World::Turn::Turn(World& world) : _world(world), _guard(world._lock) {
  _world.Save();  // catching up can take long
  _world.RunDue();
  _world.Save();
  _world.SendPushes();
}

World::Turn::~Turn() {
  _world.Save();
  _world.SendPushes();
}

void World::Load() {
  _file->Load([this](std::string_view table, Json value) {
    const DataSet* set = DataSet::Find(table);
    if (set == nullptr) {
      return;  // nobody needs these rows any more
    }
    const StoredRowPtr row = _rows.Place(table, set->KeyOf(value));
    row->value = std::move(value);
    _rows.Index(row);
  });
  _isNew = _rows.IsEmpty();
  _now = std::max(_now, EarliestBeginning());
  int64_t formerCorrection = 0;
  if (const StoredRowPtr stored = _rows.Find(StoredClock, {0})) {
    _now = stored->value["now"].AsLong();
    _clock.Advance(stored->value["offset"].AsLong());
    formerCorrection = stored->value["correction"].AsLong();
    for (const Json& speech : stored->value["speeches"].Items()) {
      _speeches.push_back({speech["from"].AsLong(), speech["to"].AsLong(), speech["is_group"].AsBool(),
                           speech["message"].AsText()});
    }
  }
  if (_clock.Time() < _now) {  // the machine's clock was set back, or is wrong today
    _correction = std::max(formerCorrection, _now - _clock.Time());
    _clock.Advance(_correction);
    _hasClockMoved = !_isNew;  // the first save is that of the whole new world
  }
}

void World::ResumeSessions() {
  for (const Json* stored : _rows.All(SessionRows, {})) {
    std::set<Audience> watched;
    for (const Json& audience : (*stored)["watched"].Items()) {
      watched.insert({static_cast<Audience::Kind>(audience["kind"].AsInt()), audience["id"].AsLong(),
                      audience["block"].AsInt()});
    }
    std::set<RowId> gone;
    for (const Json& row : (*stored)["gone"].Items()) {
      RowId id{row["table"].AsText(), {}};
      std::ranges::transform(row["key"].Items(), std::back_inserter(id.key), &KeyPartOf);
      if (DataSet::Find(id.table) != nullptr) {  // an update may have taken it away
        gone.insert(std::move(id));
      }
    }
    const int64_t uid = (*stored)["uid"].AsLong();
    _sessions.try_emplace(uid, _rows, uid, std::move(watched), std::move(gone));
  }
}

void World::StoreSession(int64_t uid, const std::set<RowId>& gone) {
  Json watched = Json::Array();
  for (const auto& [kind, id, block] : SessionOf(uid).Watched()) {
    watched.Add(Json::Object({{"kind", static_cast<int>(kind)}, {"id", id}, {"block", block}}));
  }
  Json removed = Json::Array();
  for (const auto& [table, key] : gone) {
    Json parts = Json::Array();
    for (const Key::value_type& part : key) {
      parts.Add(std::visit([](const auto& value) { return Json(value); }, part));
    }
    removed.Add(Json::Object({{"table", table}, {"key", std::move(parts)}}));
  }
  const StoredRowPtr row = _rows.Place(SessionRows, {uid});
  row->value = Json::Object({{"uid", uid}, {"watched", std::move(watched)}, {"gone", std::move(removed)}});
  Keep(row);
}

void World::Save() {
  if (!_file || (_unsaved.empty() && !_hasClockMoved)) {
    return;
  }
  Json speeches = Json::Array();  // which the chats have yet to take
  for (const auto& [from, to, isGroup, message] : _speeches) {
    speeches.Add(Json::Object({{"from", from}, {"to", to}, {"is_group", isGroup}, {"message", message}}));
  }
  const StoredRowPtr clock = _rows.Place(StoredClock, {0});
  clock->value = Json::Object({{"id", 0},
                               {"now", _now},
                               {"offset", _clock.Offset() - _correction},
                               {"correction", _correction},
                               {"speeches", std::move(speeches)}});
  Keep(clock);
  try {
    _file->Save(std::exchange(_unsaved, {}));
    _hasClockMoved = false;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    std::_Exit(1);  // nothing may be answered that isn't stored
  }
}

void World::Keep(const StoredRowPtr& row) {
  try {
    _rows.Index(row);
  } catch (const std::exception& error) {  // a commit must go on to its end
    Report("a row of " + row->id.table + " breaks one of its rules: " + error.what());
  }
  if (_file) {
    _unsaved.emplace(row->serial, row);
  }
}

void World::Skip(int64_t seconds) {
  _clock.Advance(std::max<int64_t>(0, seconds) * 1000);
  _hasClockMoved = true;
  RunUntil(_clock.Time());
  for (const int64_t uid : _connected) {
    SessionOf(uid).QueueTime();
  }
}

void World::Sleep(int64_t seconds) {
  _clock.Advance(std::max<int64_t>(0, seconds) * 1000);
  _hasClockMoved = true;
  RunDue();
}

void World::RunDue() {
  if (_clock.Time() - _now > LongestDelay) {
    CatchUp();
  }
  RunUntil(_clock.Time());
}

void World::CatchUp() {
  if (hasSlept) {
    hasSlept();
  }
  const auto begin = std::chrono::steady_clock::now();
  bool isLong = false;
  _isCatchingUp = true;
  while (_clock.Time() - _now > LongestDelay) {
    RunUntil(std::min(_now + TimeBetweenSaves, _clock.Time()));
    for (const auto& [uid, session] : _sessions) {
      StoreSession(uid, session.Gone());  // the next start no longer finds it among the rows
    }
    Save();  // who ends the server now needn't wait for this part again
    if (!isLong && std::chrono::steady_clock::now() - begin > PatienceOfPlayers) {
      isLong = true;
      std::fprintf(stderr, "The world is catching up on the time that has passed. This can take a minute.\n");
    }
  }
  _isCatchingUp = false;
  for (auto& [uid, session] : _sessions) {
    session.CatchUp();
  }
}

void World::RunUntil(int64_t time) {
  const int64_t target = std::max(_now, time);
  std::map<std::pair<int64_t, int64_t>, int> runs;  // by row and time
  while (const auto due = _rows.TakeDue(target / 1000)) {
    _now = std::max(_now, due->time * 1000);
    if (++runs[{due->row->serial, Now()}] <= MostRunsAtOneTime) {
      Run(*due);
    } else {
      Report("a row of " + due->row->id.table + " stays due: " + due->row->value.Write());
      _rows.Postpone(*due, Now() + SecondsToNextTry);
    }
  }
  _now = target;
}

void World::Run(const RowStore::Due& due) {
  if (!Try(due, due.rule.run) && !(due.rule.rescue && Try(due, due.rule.rescue))) {
    _rows.Postpone(due, Now() + SecondsToNextTry);
  }
}

bool World::Try(const RowStore::Due& due, const std::function<void(Transaction&, const Json&)>& rule) {
  const Json value = due.row->value;
  try {
    Transaction transaction(*this);
    rule(transaction, value);
    transaction.Commit();
    _rows.Index(due.row);
    return true;
  } catch (const std::exception& error) {
    Report("a due row of " + due.row->id.table + " failed: " + error.what() + ": " + value.Write());
    return false;
  }
}

void World::Open(int64_t uid) {
  _sessions.erase(uid);
  _interrupted.erase(uid);
  SessionOf(uid);
  StoreSession(uid);
}

Session& World::SessionOf(int64_t uid) {
  return _sessions.try_emplace(uid, _rows, uid).first->second;
}

void World::SetConnected(int64_t uid, bool isConnected) {
  if (!isConnected) {
    _connected.erase(uid);
    _interrupted.insert(uid);
    return;
  }
  _connected.insert(uid);
  Session& session = SessionOf(uid);
  if (_interrupted.erase(uid) > 0) {
    session.SendAgain();
  }
}

void World::Tell(const Changes& changes) {
  _speeches.insert(_speeches.end(), changes.speeches.begin(), changes.speeches.end());
  if (!changes.ConcernsSessions()) {
    return;
  }
  for (auto& [uid, session] : _sessions) {
    _isCatchingUp ? session.Miss(changes) : session.Hear(changes);
    if (!_connected.contains(uid) && session.Waiting() > MostWaitingMessages) {
      session.Summarize();
    }
    if (std::ranges::count(changes.watches, uid, &Changes::Watch::uid) > 0) {
      StoreSession(uid);
    }
  }
}

Json World::Receive(int64_t uid) {
  return Envelope(SessionOf(uid).TakeAnswer());
}

void World::SendPushes() {
  for (const int64_t uid : _connected) {
    for (const Message& message : SessionOf(uid).TakePushes()) {
      Push(uid, message);
    }
  }
  if (say) {
    std::ranges::for_each(std::exchange(_speeches, {}), say);
  }
}

void World::Push(int64_t uid, const Message& message) {
  const Json envelope = Envelope(message);
  if (message.Rows().size() > FewRows && envelope.Write().size() > LargestPush) {
    const auto [first, second] = message.Halves();
    Push(uid, first);
    Push(uid, second);
  } else {
    push(uid, envelope);
  }
}

Json World::Envelope(const Message& message) {
  Json envelope = Json::Object({{"time", Stamp()}});
  message.WriteTo(envelope);
  return envelope;
}

int64_t World::Stamp() {
  return _lastStamp = std::max(_lastStamp + 1, _now);
}

void World::Report(const std::string& problem) {
  std::fprintf(stderr, "%s\n", problem.c_str());
  _problems.push_back(problem);
}

}  // namespace server
