// One TCP socket. Any thread may shut it down, which wakes whoever connects, reads or writes; its descriptor
// is closed when the last user has let go, so that its number never passes to somebody else under a running
// call.
#pragma once

#include <sys/socket.h>

#include <atomic>
#include <chrono>
#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace Lyr::Rpc {

class TcpConnection {
 public:
  /// An address as the system resolved it.
  struct Address {
    sockaddr_storage bytes;
    socklen_t length;
    int Family() const { return bytes.ss_family; }
    /// The address in figures.
    std::string Text() const;
  };
  /// `family` is AF_INET, AF_INET6 or AF_UNSPEC. Empty when the name leads nowhere.
  static std::vector<Address> Resolve(const std::string& host, int32_t port, int family);

  /// An open socket that isn't connected yet.
  explicit TcpConnection(int family);
  ~TcpConnection();
  TcpConnection(const TcpConnection&) = delete;
  TcpConnection& operator=(const TcpConnection&) = delete;

  enum class Outcome { Connected, Failed, TimedOut };
  Outcome Connect(const Address& address, std::chrono::steady_clock::time_point deadline);
  bool IsConnected() const { return _isConnected && !_isShut; }
  void Shutdown();

  /// How long a read or write may wait for the peer to move; 0 for ever.
  void SetTimeout(int32_t milliseconds) { _timeout = milliseconds; }
  /// Reads what is there, at least one byte; 0 when the peer or Shutdown has closed the connection.
  /// Fails with a TTransportException: TIMED_OUT when nothing came in time.
  size_t Receive(std::span<uint8_t> buffer);
  /// Writes everything or fails with a TTransportException.
  void Send(std::span<const uint8_t> bytes);

 private:
  /// Waits until the socket is ready for `events`; false when the time is up.
  bool Wait(short events, std::chrono::steady_clock::time_point deadline) const;
  std::chrono::steady_clock::time_point Deadline() const;

  int _socket;
  std::atomic<int32_t> _timeout = 0;
  std::atomic<bool> _isConnected = false;
  std::atomic<bool> _isShut = false;
};

}  // namespace Lyr::Rpc
