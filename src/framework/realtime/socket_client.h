// The connection to the gate: finds a way there, over IPv4 or IPv6, and reads and writes its byte stream.
#pragma once

#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <mutex>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "framework/realtime/tcp_connection.h"

namespace Lyr::Rpc {

/// One thread opens it, one reads, any may write (one at a time) and any may close it. Failures are
/// TTransportExceptions.
class TSocketClient {
 public:
  TSocketClient(std::string host, int32_t port, int32_t timeout = 0);
  /// `hostport` is the two joined by a colon.
  explicit TSocketClient(std::string_view hostport);
  /// Asks the default dispatch service for the gate when it is opened.
  explicit TSocketClient(int32_t timeout = 0);
  /// Wraps a connection that exists already.
  explicit TSocketClient(std::shared_ptr<TcpConnection> client);

  void SetConnectionTimeout(int32_t seconds) { connectionTimeout = seconds; }
  int32_t Timeout() const { return timeout; }
  /// Milliseconds that the peer may take to go on reading or writing; also for the open connection.
  void SetTimeout(int32_t milliseconds);
  const std::string& Host() const { return host; }
  int32_t Port() const { return port; }
  std::shared_ptr<TcpConnection> TcpClient() const;

  bool IsOpen() const;
  /// Tries the address as it is, then over IPv6, each for at most the connection time-out. `unreachable` is
  /// the message when the second way doesn't even begin.
  void Open(const std::string& unreachable = "Connection error");
  /// Reads exactly as many bytes as the buffer takes, and tells each time that some have arrived. A peer that
  /// says nothing for a while is no failure here: whoever watches the connection ends it.
  void Read(std::span<uint8_t> buffer, const std::function<void()>& onArrival);
  /// Reads what is there, at least one byte, within the time-out.
  size_t ReadSome(std::span<uint8_t> buffer);
  void Write(std::span<const uint8_t> bytes);
  /// Also ends a running Open, Read or Write.
  void Close();

 private:
  /// Connects to the first address that answers.
  TcpConnection::Outcome Attempt(const std::vector<TcpConnection::Address>& addresses, int closes);
  std::shared_ptr<TcpConnection> Connected() const;

  bool autoDispatch = false;
  std::shared_ptr<TcpConnection> client;
  std::string host;
  int32_t port = 0;
  std::atomic<int32_t> timeout = 0;
  int32_t connectionTimeout = 20;

  mutable std::mutex _lock;      // of client and _closes
  int _closes = 0;               // tells a running Open that it isn't wanted any more
  std::vector<uint8_t> _buffer;  // received ahead of the reads, which are many and small
  std::span<const uint8_t> _ahead;
};

}  // namespace Lyr::Rpc
