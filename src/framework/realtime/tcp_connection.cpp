// TCP sockets of the real-time client.
#include "framework/realtime/tcp_connection.h"

#include <fcntl.h>
#include <netdb.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <thrift/transport/TTransportException.h>
#include <unistd.h>

#include <cerrno>

namespace Lyr::Rpc {
namespace {

using apache::thrift::transport::TTransportException;
using Clock = std::chrono::steady_clock;

// Reads errno, so call it right after the system call that failed.
[[noreturn]] void Fail(const char* action) {
  throw TTransportException(TTransportException::UNKNOWN,
                            std::string(action) + " failed: " + std::strerror(errno));
}

}  // namespace

std::string TcpConnection::Address::Text() const {
  char host[NI_MAXHOST];
  const auto* address = reinterpret_cast<const sockaddr*>(&bytes);
  return getnameinfo(address, length, host, sizeof host, nullptr, 0, NI_NUMERICHOST) == 0 ? host : "";
}

std::vector<TcpConnection::Address> TcpConnection::Resolve(const std::string& host, int32_t port,
                                                           int family) {
  addrinfo hints = {};
  hints.ai_family = family;
  // Without a socket type the system would list the same address once for each type.
  hints.ai_socktype = SOCK_STREAM;
  addrinfo* found = nullptr;
  if (getaddrinfo(host.c_str(), std::to_string(port).c_str(), &hints, &found) != 0) {
    return {};
  }
  std::vector<Address> addresses;
  for (const addrinfo* entry = found; entry != nullptr; entry = entry->ai_next) {
    Address& address = addresses.emplace_back();
    address.length = entry->ai_addrlen;
    std::memcpy(&address.bytes, entry->ai_addr, entry->ai_addrlen);
  }
  freeaddrinfo(found);
  return addresses;
}

// The socket is non-blocking, so that all waiting happens in Wait, which knows the deadline and
// notices Shutdown.
TcpConnection::TcpConnection(int family)
    : _socket(::socket(family, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, IPPROTO_TCP)) {
  if (_socket < 0) {
    Fail("Opening a socket");
  }
  const int on = 1;  // calls are small and each is written whole
  setsockopt(_socket, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
}

TcpConnection::~TcpConnection() {
  ::close(_socket);
}

TcpConnection::Outcome TcpConnection::Connect(const Address& address, Clock::time_point deadline) {
  if (::connect(_socket, reinterpret_cast<const sockaddr*>(&address.bytes), address.length) != 0) {
    if (errno != EINPROGRESS && errno != EINTR) {
      return Outcome::Failed;
    }
    // The attempt goes on in the background, after an interruption too. The socket turns writable
    // when it has ended, well or badly, and SO_ERROR tells which.
    if (!Wait(POLLOUT, deadline)) {
      return Outcome::TimedOut;
    }
    int problem = 0;
    socklen_t length = sizeof problem;
    if (getsockopt(_socket, SOL_SOCKET, SO_ERROR, &problem, &length) != 0 || problem != 0) {
      return Outcome::Failed;
    }
  }
  _isConnected = true;
  // A Shutdown during the attempt can wake the wait without leaving a socket error, so the flag
  // has the last word.
  return _isShut ? Outcome::Failed : Outcome::Connected;
}

void TcpConnection::Shutdown() {
  // Set before the socket is shut, so that a thread woken by that already finds it.
  _isShut = true;
  ::shutdown(_socket, SHUT_RDWR);
}

size_t TcpConnection::Receive(std::span<uint8_t> buffer) {
  while (!_isShut) {
    const ssize_t count = ::recv(_socket, buffer.data(), buffer.size(), 0);
    if (count >= 0) {
      return static_cast<size_t>(count);
    }
    if (errno == EAGAIN) {
      // Each wait gets a fresh deadline, so the time-out limits the silence and not the whole
      // transfer.
      if (!Wait(POLLIN, Deadline())) {
        throw TTransportException(TTransportException::TIMED_OUT, "Nothing received in time");
      }
    } else if (errno != EINTR) {
      Fail("Reading");
    }
  }
  return 0;
}

// The system may take only a part: of 100000 bytes it may accept 60000, and the next round offers
// the other 40000. After a failure some bytes may already be on their way.
void TcpConnection::Send(std::span<const uint8_t> bytes) {
  while (!bytes.empty()) {
    // Without MSG_NOSIGNAL, writing to a closed connection would raise SIGPIPE, which by default
    // ends the process; this way it becomes an error.
    const ssize_t count = ::send(_socket, bytes.data(), bytes.size(), MSG_NOSIGNAL);
    if (count >= 0) {
      bytes = bytes.subspan(static_cast<size_t>(count));
    } else if (errno == EAGAIN) {
      if (!Wait(POLLOUT, Deadline())) {
        throw TTransportException(TTransportException::TIMED_OUT, "Nothing sent in time");
      }
    } else if (errno != EINTR) {
      Fail("Writing");
    }
  }
}

Clock::time_point TcpConnection::Deadline() const {
  // Read once, so that the check and the sum use the same value while another thread changes it.
  const int32_t timeout = _timeout;
  return timeout > 0 ? Clock::now() + std::chrono::milliseconds(timeout) : Clock::time_point::max();
}

bool TcpConnection::Wait(short events, Clock::time_point deadline) const {
  for (;;) {
    int left = -1;
    if (deadline != Clock::time_point::max()) {
      const auto milliseconds = std::chrono::ceil<std::chrono::milliseconds>(deadline - Clock::now()).count();
      // Rounding up keeps 0.4 ms from becoming 0 and ending the wait early. A deadline in the past
      // gives 0, one look without waiting, since a negative number would make poll wait for ever.
      left = static_cast<int>(std::clamp<int64_t>(milliseconds, 0, 1 << 30));
    }
    pollfd entry = {_socket, events, 0};
    const int ready = ::poll(&entry, 1, left);
    // A shut socket counts as ready: the caller tries again and meets the end there.
    if (ready > 0 || _isShut) {
      return true;
    }
    if (ready == 0) {
      return false;
    }
    // After a signal the loop works out the remaining time anew, so interruptions don't prolong
    // the wait.
    if (errno != EINTR) {
      Fail("Waiting");
    }
  }
}

}  // namespace Lyr::Rpc
