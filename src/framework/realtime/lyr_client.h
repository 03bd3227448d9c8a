// The client of one gate: connects, calls through `client`, and passes everything that arrives to its
// receiver.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "framework/realtime/async_manager.h"
#include "framework/realtime/thrift_client_impl.h"
#include "framework/realtime/thrift_client_process_adapter.h"

namespace Lyr::Rpc {

/// Told whether a connection was opened, with a message for the log.
using LyrConnectionCallback = std::function<void(bool status, const std::string& msg)>;

class TLyrClient {
 public:
  /// `iface` receives the gate's pushes. Times in milliseconds, as TAsyncManager takes them.
  TLyrClient(std::shared_ptr<TSocketClient> socketClient, std::shared_ptr<Adapter::LyrClientProcessor> iface,
             int32_t timeout = 30000, int32_t pingInterval = 5000, int32_t maxReceiveInterval = 7000);
  /// `host` is host and port joined by a colon.
  TLyrClient(const std::string& host, std::shared_ptr<Adapter::LyrClientProcessor> iface,
             int32_t timeout = 30000, int32_t pingInterval = 5000, int32_t maxReceiveInterval = 7000);
  /// A connection that nobody holds any more ends.
  ~TLyrClient() { asyncMan->Abandon(); }
  TLyrClient(const TLyrClient&) = delete;
  TLyrClient& operator=(const TLyrClient&) = delete;

  /// Connects on the calling thread and fails with the socket's error.
  void Connect() { asyncMan->Start(); }
  /// Connects on a thread of its own, where it also tells the outcome.
  void AsyncConnect(LyrConnectionCallback cb);
  void Close() { asyncMan->Stop(); }
  /// False, and the connection ends, when nothing has arrived for too long.
  bool CheckAlive() { return asyncMan->CheckAlive(); }
  bool Connected() const { return asyncMan->Connected(); }

  Adapter::TThriftClientImpl& Client() { return *client; }

 private:
  std::shared_ptr<TAsyncManager> asyncMan;
  std::unique_ptr<Adapter::TThriftClientImpl> client;
};

}  // namespace Lyr::Rpc
