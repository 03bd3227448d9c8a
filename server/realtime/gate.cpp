// Sockets of the gate and of the dispatch service.
#include "server/realtime/gate.h"

#include <fcntl.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <thrift/transport/TBufferTransports.h>
#include <unistd.h>

#include <future>

#include "framework/realtime/DispatchService.h"
#include "framework/realtime/gate_protocol.h"
#include "server/realtime/frame.h"

namespace server {
namespace {

using apache::thrift::transport::TMemoryBuffer;
using apache::thrift::transport::TTransportException;
using Lyr::Rpc::GateProtocol;

// One thread polls the wake descriptor, both listeners and the accepted sockets, and once it runs,
// it alone touches the connections and the room. Other threads hand it work through Do, whose
// write to the eventfd makes poll return. Bytes read gather in received, are cut into frames and
// go through the Thrift processor with the room as handler. Answers and pushes are only appended
// to unsent; Flush sends them at the end of the round, or later when the socket takes more.
// Dispatch connections use no frames and stay outside the room.
constexpr size_t MostUnsent = 16 << 20;  // a client that doesn't read is dropped

// Listens on the loopback interface only. The port goes in and out: for 0 the system picks a free
// one, and getsockname tells which.
int Listen(int& port) {
  const int listener = ::socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
  const int on = 1;
  setsockopt(listener, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
  sockaddr_in address = {};
  address.sin_family = AF_INET;
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  address.sin_port = htons(static_cast<uint16_t>(port));
  socklen_t length = sizeof address;
  auto* generic = reinterpret_cast<sockaddr*>(&address);
  if (::bind(listener, generic, length) != 0 || ::listen(listener, 64) != 0 ||
      ::getsockname(listener, generic, &length) != 0) {
    ::close(listener);
    throw std::runtime_error("port " + std::to_string(port) + " is taken");
  }
  port = ntohs(address.sin_port);
  return listener;
}

/// Answers the dispatch call with the gate's address.
class Dispatcher : public Lyr::Connection::DispatchServiceNull {
 public:
  explicit Dispatcher(int gatePort) : _address("127.0.0.1:" + std::to_string(gatePort)) {}
  void which(std::string& result, const std::string&, const std::string&, const std::string&) override {
    result = _address;
  }

 private:
  std::string _address;
};

}  // namespace

// The room knows its clients by the base class, and the gate casts them back. Erasing a connection
// from the map closes its socket.
struct Gate::Connection : MessageRoom::Client {
  ~Connection() { ::close(socket); }
  int socket = -1;
  bool isDispatch = false;
  bool isLeaving = false;  // gets what is left to send, then its connection ends
  std::string received = {};
  std::string unsent = {};
};

// Listen writes the real port into settings, so the listeners must be declared before the ports,
// which copy it afterwards.
Gate::Gate(Settings settings)
    : _dispatchListener(Listen(settings.dispatchPort)),
      _gateListener(Listen(settings.gatePort)),
      _dispatchPort(settings.dispatchPort),
      _gatePort(settings.gatePort),
      _wake(::eventfd(0, EFD_NONBLOCK | EFD_CLOEXEC)),
      _room(std::make_shared<MessageRoom>()) {
  _room->accepts = [this, accepts = settings.accepts](int64_t uid, const std::string& token) {
    return !_isRefusing && accepts(uid, token);
  };
  _room->isResident = settings.isResident;
  _room->isSilenced = settings.isSilenced;
  _room->sign = settings.sign;
  _room->isMember = settings.isMember;
  _room->heard = settings.heard;
  _room->onPresence = settings.onPresence;
  _room->keep = settings.keep;
  // Done before the thread starts, so it needs no lock, and new lines get ids above the restored
  // ones.
  for (const MessageRoom::Line& line : settings.history) {
    _room->Restore(line);
  }
  _room->deliver = [this](MessageRoom::Client& receiver,
                          const std::function<void(MessageRoom::Pusher&)>& call) {
    const auto message = std::make_shared<TMemoryBuffer>();
    MessageRoom::Pusher pusher(std::make_shared<GateProtocol>(message));
    call(pusher);
    static_cast<Connection&>(receiver).unsent +=
        Frame{Frame::Push, ++_lastPush, message->getBufferAsString()}.Bytes();
  };
  // The kickout is queued before isLeaving is set, so Flush sends it before it shuts the
  // connection down. The old client is logged out at once, but stays connected until it closes its
  // side.
  _room->replace = [this](MessageRoom::Client& old) {
    _room->deliver(old, [](MessageRoom::Pusher& gate) { gate.send_kickout(); });
    static_cast<Connection&>(old).isLeaving = true;
    _room->LogOut(old);
  };
  _thread = std::thread([this] { Run(); });
}

Gate::~Gate() {
  // Ending is a task too, as it must wake poll. The thread is joined before the descriptors close,
  // because it still polls them.
  Do([this] { _isEnding = true; });
  _thread.join();
  ::close(_dispatchListener);
  ::close(_gateListener);
  ::close(_wake);
}

void Gate::Do(std::function<void()> task) {
  {
    std::lock_guard lock(_lock);
    _tasks.push_back(std::move(task));
  }
  // An eventfd takes eight bytes and adds them to its counter, so several tasks may share one
  // wake.
  const uint64_t one = 1;
  (void)!::write(_wake, &one, sizeof one);
}

void Gate::Push(int64_t channel, const std::string& message) {
  Do([this, channel, message] { _room->Tell(channel, message); });
}

void Gate::Say(int64_t resident, int64_t to, bool isGroup, const std::string& message) {
  Do([this, resident, to, isGroup, message] { _room->Say(resident, to, isGroup, message); });
}

void Gate::KickOut(int64_t uid) {
  Do([this, uid] {
    for (MessageRoom::Client* client : _room->Clients(uid)) {
      _room->replace(*client);
    }
  });
}

void Gate::Drop(int64_t uid) {
  Do([this, uid] {
    for (auto connection = _connections.begin(); connection != _connections.end();) {
      // Steps on before End erases the current entry, which would invalidate the iterator.
      const auto current = connection++;
      if (uid == 0 || current->second->uid == uid) {
        End(current);
      }
    }
  });
}

// Frames that come meanwhile are taken out of received and dropped, so their calls get no late
// answer. Acknowledgements still count.
void Gate::Stall(bool isOn) {
  Do([this, isOn] { _isStalled = isOn; });
}

void Gate::Refuse(bool isOn) {
  Do([this, isOn] { _isRefusing = isOn; });
}

void Gate::SendRaw(int64_t uid, const std::string& bytes) {
  Do([this, uid, bytes] {
    for (MessageRoom::Client* client : _room->Clients(uid)) {
      static_cast<Connection*>(client)->unsent += bytes;
    }
  });
}

// Blocks until the gate's thread has run the task, so the caller must be another thread. The wait
// also keeps count alive for the task that refers to it.
int Gate::Acknowledged() {
  std::promise<int> count;
  Do([&] { count.set_value(_acknowledged); });
  return count.get_future().get();
}

void Gate::Run() {
  while (!_isEnding) {
    std::vector<pollfd> sockets = {
        {_wake, POLLIN, 0}, {_dispatchListener, POLLIN, 0}, {_gateListener, POLLIN, 0}};
    for (const auto& [socket, connection] : _connections) {
      // POLLOUT is asked for only when there is something to do; otherwise each idle, writable
      // socket would make poll return at once, and the loop would spin.
      const bool hasMore = !connection->unsent.empty() || connection->isLeaving;
      sockets.push_back({socket, static_cast<short>(POLLIN | (hasMore ? POLLOUT : 0)), 0});
    }
    ::poll(sockets.data(), sockets.size(), -1);
    // Tasks run first, so that what they queue is flushed in this round. Accept comes last: a new
    // socket may get the number of one just closed, and must not be matched with that one's poll
    // result.
    RunTasks();
    ServeConnections(std::span(sockets).subspan(3));
    if ((sockets[1].revents & POLLIN) != 0) {
      Accept(_dispatchListener, true);
    }
    if ((sockets[2].revents & POLLIN) != 0) {
      Accept(_gateListener, false);
    }
  }
  while (!_connections.empty()) {
    End(_connections.begin());
  }
}

void Gate::RunTasks() {
  // The counter is reset before the tasks are taken. The other way round, a task added in between
  // would lose its wake and lie there until the next one.
  uint64_t count;
  (void)!::read(_wake, &count, sizeof count);
  std::vector<std::function<void()>> tasks;
  {
    // The tasks run outside the lock, so a callback may call Do without a deadlock.
    std::lock_guard lock(_lock);
    tasks.swap(_tasks);
  }
  for (const auto& task : tasks) {
    try {
      task();
    } catch (const std::exception& problem) {  // such as a line that the room refuses
      std::fprintf(stderr, "the gate: %s\n", problem.what());
    }
  }
}

void Gate::ServeConnections(std::span<const pollfd> sockets) {
  for (const pollfd& entry : sockets) {
    // Looked up anew, since a task such as Drop may have ended the connection after poll returned.
    const auto connection = _connections.find(entry.fd);
    if (connection != _connections.end() && (entry.revents & (POLLIN | POLLHUP | POLLERR)) != 0 &&
        !Receive(*connection->second)) {
      End(connection);
    }
  }
  // Goes through all connections, not just the writable ones, as a call from one client can queue
  // pushes for others.
  for (auto connection = _connections.begin(); connection != _connections.end();) {
    const auto current = connection++;
    if (!Flush(*current->second)) {
      End(current);
    }
  }
}

void Gate::Accept(int listener, bool isDispatch) {
  const int socket = ::accept4(listener, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC);
  if (socket < 0) {
    return;
  }
  const int on = 1;
  setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
  auto connection = std::make_unique<Connection>();
  connection->socket = socket;
  connection->isDispatch = isDispatch;
  if (!isDispatch) {
    // Moving the unique_ptr below leaves the object where it is, so the room's pointer stays good.
    _room->Enter(*connection);
  }
  _connections[socket] = std::move(connection);
}

void Gate::End(Connections::iterator connection) {
  // The room must forget its pointer before the erase destroys the client.
  _room->Leave(*connection->second);
  _connections.erase(connection);
}

bool Gate::Receive(Connection& connection) {
  char bytes[65536];
  const ssize_t count = ::recv(connection.socket, bytes, sizeof bytes, 0);
  if (count <= 0) {
    // Zero is the client's own end. EAGAIN only means that nothing is there now.
    return count < 0 && errno == EAGAIN;
  }
  connection.received.append(bytes, static_cast<size_t>(count));
  try {
    if (connection.isDispatch) {
      return _isStalled || AnswerDispatch(connection);
    }
    // One read may bring several frames or part of one; an unfinished rest waits in received.
    while (const auto frame = Frame::Take(connection.received)) {
      if (frame->flags == Frame::Push) {
        ++_acknowledged;
      } else if (!_isStalled) {
        Serve(connection, frame->payload, frame->sequence);
      }
    }
    return true;
  } catch (const std::exception&) {
    return false;
  }
}

void Gate::Serve(Connection& connection, const std::string& payload, int32_t sequence) {
  const auto call = std::make_shared<TMemoryBuffer>();
  call->write(reinterpret_cast<const uint8_t*>(payload.data()), static_cast<uint32_t>(payload.size()));
  const auto answer = std::make_shared<TMemoryBuffer>();
  // The handler methods aren't passed a connection, so the room is told beforehand whose call this
  // is.
  _room->Serve(connection);
  Lyr::Connection::lyrGatedServiceProcessor(_room).process(std::make_shared<GateProtocol>(call),
                                                           std::make_shared<GateProtocol>(answer), nullptr);
  // Stays empty for a oneway Thrift call, which gets no reply.
  if (answer->available_read() > 0) {
    connection.unsent += Frame{Frame::Reply, sequence, answer->getBufferAsString()}.Bytes();
  }
}

// Without frames the length of a call is unknown, so each read tries to parse everything received
// so far. Running out of bytes means waiting for more: 300 bytes are kept for the next try, while
// 4096 that still make no call end the connection.
bool Gate::AnswerDispatch(Connection& connection) {
  const auto call = std::make_shared<TMemoryBuffer>();
  call->write(reinterpret_cast<const uint8_t*>(connection.received.data()),
              static_cast<uint32_t>(connection.received.size()));
  const auto answer = std::make_shared<TMemoryBuffer>();
  try {
    Lyr::Connection::DispatchServiceProcessor(std::make_shared<Dispatcher>(_gatePort))
        .process(std::make_shared<GateProtocol>(call), std::make_shared<GateProtocol>(answer), nullptr);
  } catch (const TTransportException&) {
    return connection.received.size() < 4096;  // the rest of the call is still on its way
  }
  connection.received.clear();
  connection.unsent += answer->getBufferAsString();
  return true;
}

// Sends until all is out or the socket is full: of 10000 bytes it may take 4000, and the next turn
// offers 6000. On EAGAIN the rest waits for POLLOUT, unless 16777216 bytes or more have piled up.
// MSG_NOSIGNAL turns a write to a closed connection into an error instead of a signal that would
// kill the process.
bool Gate::Flush(Connection& connection) {
  while (!connection.unsent.empty()) {
    const ssize_t count =
        ::send(connection.socket, connection.unsent.data(), connection.unsent.size(), MSG_NOSIGNAL);
    if (count < 0) {
      return errno == EAGAIN && connection.unsent.size() < MostUnsent;
    }
    connection.unsent.erase(0, static_cast<size_t>(count));
  }
  // Reached only when nothing is left to send; the exchange makes the shutdown happen once.
  if (std::exchange(connection.isLeaving, false)) {
    ::shutdown(connection.socket, SHUT_WR);  // the client may still acknowledge what it got
  }
  return true;
}

}  // namespace server
