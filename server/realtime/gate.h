// The server of the real-time messages: the dispatch call on one port and the gate on another, all on one
// thread. Its connections can be ended, stalled, refused and kicked out, to see what a client does then.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <span>
#include <string>
#include <thread>
#include <vector>

#include "server/host/host.h"
#include "server/realtime/message_room.h"

struct pollfd;

namespace server {

class Gate : public Service {
 public:
  struct Settings {
    int dispatchPort = 0;  // any free ones for 0
    int gatePort = 0;
    std::function<bool(int64_t uid, const std::string& token)> accepts = [](int64_t, const std::string&) {
      return true;
    };
    std::vector<MessageRoom::Line> history = {};

    // These run on the gate's thread; MessageRoom says when.
    std::function<bool(int64_t uid)> isResident = [](int64_t) { return false; };
    std::function<bool(int64_t uid)> isSilenced = [](int64_t) { return false; };
    std::function<std::optional<std::string>(int64_t from, int64_t to, bool isGroup, const std::string& line)>
        sign = [](int64_t, int64_t, bool, const std::string& line) { return line; };
    std::function<bool(int64_t uid, int64_t group)> isMember = [](int64_t, int64_t) { return true; };
    std::function<void(int64_t from, int64_t resident, const std::string& message)> heard = {};
    std::function<void(int64_t uid, bool isPresent)> onPresence = {};
    std::function<void(MessageRoom::Line&)> keep = {};
  };

  explicit Gate(Settings settings);
  Gate() : Gate(Settings()) {}
  /// Ends all connections.
  ~Gate() override;

  int DispatchPort() const { return _dispatchPort; }
  int GatePort() const { return _gatePort; }

  // All of these may be called from any thread and take effect soon after.

  /// A message to a user or to everybody in a group.
  void Push(int64_t channel, const std::string& message);
  /// A resident's message to a user or to a group.
  void Say(int64_t resident, int64_t to, bool isGroup, const std::string& message);
  void KickOut(int64_t uid);
  /// Ends a user's connection without a word; everybody's for 0.
  void Drop(int64_t uid = 0);
  /// While on, calls are read and never answered.
  void Stall(bool isOn);
  /// While on, nobody may log in.
  void Refuse(bool isOn);
  /// Sends these bytes as they are.
  void SendRaw(int64_t uid, const std::string& bytes);
  /// Pushes that clients have acknowledged so far.
  int Acknowledged();

 private:
  struct Connection;
  using Connections = std::map<int, std::unique_ptr<Connection>>;

  void Run();
  /// What other threads have left to do.
  void RunTasks();
  /// Reads what has come, and writes what waits to be sent.
  void ServeConnections(std::span<const pollfd> sockets);
  void Do(std::function<void()> task);
  void Accept(int listener, bool isDispatch);
  /// False when the connection has ended.
  bool Receive(Connection& connection);
  void Serve(Connection& connection, const std::string& payload, int32_t sequence);
  bool AnswerDispatch(Connection& connection);
  bool Flush(Connection& connection);
  void End(Connections::iterator connection);

  int _dispatchListener;
  int _gateListener;
  int _dispatchPort = 0;
  int _gatePort = 0;
  int _wake;

  std::mutex _lock;  // of the tasks
  std::vector<std::function<void()>> _tasks;

  // Below, all belongs to the thread.
  Connections _connections;
  std::shared_ptr<MessageRoom> _room;
  int32_t _lastPush = 0;
  int _acknowledged = 0;
  bool _isStalled = false;
  bool _isRefusing = false;
  bool _isEnding = false;

  std::thread _thread;
};

}  // namespace server
