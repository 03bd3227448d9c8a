// World: all that the server knows, as rows; its one clock; and the sessions of those who are logged in.
//
//   world.Work([&] {  // locks; at its end the file is written, and only then pushes leave
//     Transaction transaction(world);
//     transaction.Set("city", row);
//     transaction.Commit();
//   });
#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <set>
#include <string>
#include <vector>

#include "base/json.h"
#include "server/world/clock.h"
#include "server/world/session.h"
#include "server/world/transaction.h"

namespace server {

class WorldFile;

/// What the numbers in the world's rows stand for.
struct Content {
  std::map<std::string, std::string> names = {};  // "table/number" -> the Id of that row
  /// Worlds once kept a fingerprint of all tables instead. Those with this one have the same numbers.
  std::string formerFingerprint = {};
};

class World {
 public:
  struct Settings {
    uint64_t seed = 1;
    std::filesystem::path file = {};  // none for a world in memory
    Content content = {};             // a stored world whose rows mean something else by now is set aside
    int64_t time = 0;                 // in seconds; a world in memory begins then, with its clock held
  };

  explicit World(const Settings& settings);
  /// A world in memory with the rows and the clock of another, and no sessions: tests prepare one and copy
  /// it.
  explicit World(const World& prepared);
  ~World();

  /// Runs `work` alone, after all that is due. A program with one thread may use the other members without
  /// it.
  template <class Function>
  auto Work(Function work) {
    const Turn turn(*this);
    return work();
  }

  /// All that is stored lies in the one file then, if the disk has room. May be called at any moment, also beside
  /// Work; whoever has something to store from then on waits for the end of the process.
  void CloseFile();

  /// Whether nothing was stored from an earlier run.
  bool IsNew() const { return _isNew; }
  /// Whether a stored world was set aside for this one.
  bool HasReplacedAnother() const { return _hasReplacedAnother; }
  /// The file that keeps the world in which somebody has played until this one came back; empty if none did.
  const std::string& Displaced() const { return _displaced; }

  // Time.

  /// Seconds since 1970, as of the last RunDue: transactions never find a row that is overdue.
  int64_t Now() const { return _now / 1000; }
  int64_t NowInMilliseconds() const { return _now; }
  /// Brings the world up to the clock: each row that is due runs at its own time, the earliest first.
  void RunDue();
  /// Moves the clock on, runs what falls due, and tells the connected clients the new time.
  void Skip(int64_t seconds);
  /// As if the machine had slept for so long.
  void Sleep(int64_t seconds);
  /// Called when the server finds that it has slept. Now() is still the time at which that began.
  std::function<void()> hasSlept;
  void HoldClock(bool isOn) { _clock.Hold(isOn); }
  /// Where RunDue is heading, in seconds: later than Now() while the world catches up.
  int64_t ClockTime() const { return _clock.Time() / 1000; }

  // Sessions.

  /// Begins a player's session in place of any earlier one; all that he may see waits for him.
  void Open(int64_t uid);
  /// The player's session; one that the server has forgotten begins anew.
  Session& SessionOf(int64_t uid);
  /// All that waits for a player, as the "time", "data" and "cmds" of an answer.
  Json Receive(int64_t uid);
  /// Milliseconds, later with every call: a client tells by them which of two messages is the newer.
  int64_t Stamp();

  /// While a player is connected, what waits for him is pushed at the end of each Work.
  void SetConnected(int64_t uid, bool isConnected);
  std::function<void(int64_t uid, const Json& message)> push;
  /// Takes what is said in chats, at the same moment; it waits until this is set.
  std::function<void(const Speech&)> say;

  // Faults of the server itself: they are logged, and kept for tests to ask.

  void Report(const std::string& problem);
  std::vector<std::string> TakeProblems() { return std::exchange(_problems, {}); }

 private:
  friend class Transaction;

  class Turn {
   public:
    explicit Turn(World& world);
    ~Turn();

   private:
    World& _world;
    std::lock_guard<std::mutex> _guard;
  };

  void Load();
  /// A client may outlive the server. Its session goes on before anything falls due, so it hears what it
  /// missed.
  void ResumeSessions();
  /// `gone` is what the client may still have and the server has forgotten.
  void StoreSession(int64_t uid, const std::set<RowId>& gone = {});
  /// Brings the world up to a time that passed without anybody: the server slept, or was off. Sessions collect
  /// nothing meanwhile, and learn at the end what has changed.
  void CatchUp();
  void RunUntil(int64_t time);
  void Run(const RowStore::Due& due);
  /// Whether it went well.
  bool Try(const RowStore::Due& due, const std::function<void(Transaction&, const Json&)>& rule);
  /// A row's change is committed.
  void Keep(const StoredRowPtr& row);
  void Tell(const Changes& changes);
  void Save();
  void SendPushes();
  /// In parts that a client's connection takes.
  void Push(int64_t uid, const Message& message);
  Json Envelope(const Message& message);

  std::mutex _lock;
  RowStore _rows;
  bool _isInTransaction = false;
  bool _isCatchingUp = false;
  uint64_t _seed;

  std::unique_ptr<WorldFile> _file;
  RowSet _unsaved;
  bool _hasClockMoved = false;  // since the last save
  bool _isNew = true;
  bool _hasReplacedAnother = false;
  std::string _displaced;

  Clock _clock;
  int64_t _now;             // milliseconds
  int64_t _correction = 0;  // how far the machine's clock is behind; gone once it is right again
  int64_t _lastStamp = 0;

  std::map<int64_t, Session> _sessions;
  std::set<int64_t> _connected;
  std::set<int64_t> _interrupted;  // those who lost a connection during their session
  std::vector<Speech> _speeches;
  std::vector<std::string> _problems;
};

}  // namespace server
