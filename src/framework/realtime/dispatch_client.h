// Asks the dispatch service which gate to use: one plain call over a short connection of its own.
#pragma once

#include <thrift/transport/TVirtualTransport.h>

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "framework/realtime/DispatchService.h"
#include "framework/realtime/socket_client.h"

namespace Lyr::Rpc {

/// Host and port of a text that joins them by a colon; what follows a second colon is ignored.
/// Fails with std::invalid_argument when there is no colon or no number behind it.
std::pair<std::string, int32_t> SplitAddress(std::string_view hostport);

/// The dispatch call's stream, without frames.
class TSocket : public apache::thrift::transport::TVirtualTransport<TSocket> {
 public:
  TSocket(std::string host, int32_t port, int32_t timeout = 0, int32_t connTimeout = 20);

  bool isOpen() const override { return _client.IsOpen(); }
  void open() override { _client.Open("Connection error147"); }
  /// Also wakes a thread that waits for the answer.
  void close() override { _client.Close(); }
  uint32_t read(uint8_t* buffer, uint32_t length);
  void write(const uint8_t* buffer, uint32_t length) {
    _request.append(reinterpret_cast<const char*>(buffer), length);
  }
  void flush() override;

 private:
  TSocketClient _client;
  std::string _request;
  std::chrono::steady_clock::time_point _deadline;
  int32_t _connectionTimeout;
};

class TDispatchClient {
 public:
  static constexpr const char* DISPATCH_TYPE = "lyrGated";
  static constexpr const char* DISPATCH_PROTO = "tcp";
  static constexpr const char* DISPATCH_VERSION = "1.2";
  static constexpr int32_t DefaultPort = 13011;

  /// The default dispatch endpoint, whose host is a setting of the deployment.
  static std::string& DefaultHost();

  TDispatchClient() : TDispatchClient(DefaultHost()) {}
  explicit TDispatchClient(std::string host, int32_t port = DefaultPort, int32_t connectionTimeout = 20);

  /// The address of a server of this type: host and port joined by a colon. Takes as long as the exchange
  /// does and passes every failure on.
  std::string Get(const std::string& type);
  /// Makes a running or later Get fail. From any thread.
  void Cancel();

 private:
  std::string dispServer;
  int32_t dispPort;
  std::shared_ptr<TSocket> socket;
  std::atomic<bool> _isCancelled = false;
  Connection::DispatchServiceClient cli;
};

}  // namespace Lyr::Rpc
