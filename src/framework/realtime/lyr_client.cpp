// Puts the parts of a gate connection together.
#include "framework/realtime/lyr_client.h"

#include <thrift/transport/TTransportException.h>

#include "framework/realtime/common_service.h"
#include "framework/realtime/gate_protocol.h"
#include "framework/realtime/threads.h"
#include "framework/realtime/thrift_client_callback_adapter.h"

namespace Lyr::Rpc {
namespace {

using apache::thrift::transport::TTransportException;
using Container::PacketBase;

/// What arrives goes to the reader of pushes or of replies. Belongs to the connection's manager, not to the
/// client, which may be dropped while a packet is being served.
struct Router {
  std::shared_ptr<Adapter::TThriftClientProcessImpl> thriftProcessor;
  Adapter::TThriftClientCallbackAdapter::Processor callbackProcessor;

  void operator()(PacketBase& pkg) const {
    const auto protocol =
        std::make_shared<GateProtocol>(std::shared_ptr<PacketBase>(std::shared_ptr<void>(), &pkg));
    if (pkg.flags == CommonService::TRANSPORT_EVENT_CLOSED) {
      thriftProcessor->EventConnectionClosed();
    } else if (pkg.flags == CommonService::TRANSPORT_PUSH) {
      try {
        thriftProcessor->process(protocol, protocol, nullptr);
      } catch (const TTransportException&) {
        // A push that ends too early: it isn't acknowledged, and the connection goes on.
      }
    } else if (pkg.cb) {
      callbackProcessor.Process(*protocol, pkg);
    }
  }
};

}  // namespace

TLyrClient::TLyrClient(std::shared_ptr<TSocketClient> socketClient,
                       std::shared_ptr<Adapter::LyrClientProcessor> iface, int32_t timeout,
                       int32_t pingInterval, int32_t maxReceiveInterval)
    : asyncMan(std::make_shared<TAsyncManager>(
          std::move(socketClient),
          Router{std::make_shared<Adapter::TThriftClientProcessImpl>(std::move(iface)), {}}, timeout,
          pingInterval, maxReceiveInterval)),
      client(std::make_unique<Adapter::TThriftClientImpl>(std::make_shared<PacketBase>(asyncMan))) {}

TLyrClient::TLyrClient(const std::string& host, std::shared_ptr<Adapter::LyrClientProcessor> iface,
                       int32_t timeout, int32_t pingInterval, int32_t maxReceiveInterval)
    : TLyrClient(std::make_shared<TSocketClient>(std::string_view(host)), std::move(iface), timeout,
                 pingInterval, maxReceiveInterval) {}

void TLyrClient::AsyncConnect(LyrConnectionCallback cb) {
  RunThread("lyr connect", [manager = asyncMan, ticket = asyncMan->StartTicket(), cb = std::move(cb)] {
    std::string problem;
    try {
      manager->Start(ticket);
    } catch (const std::exception& failure) {
      problem = failure.what();
    }
    cb(problem.empty(), problem.empty() ? "LYR Connected" : problem);
  });
}

}  // namespace Lyr::Rpc
