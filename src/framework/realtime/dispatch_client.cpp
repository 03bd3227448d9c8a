// The dispatch call.
#include "framework/realtime/dispatch_client.h"

#include <thrift/transport/TTransportException.h>

#include <stdexcept>

#include "base/parse_number.h"
#include "framework/realtime/gate_protocol.h"

namespace Lyr::Rpc {

using apache::thrift::transport::TTransportException;

// Asks a dispatcher for the address of a server, in one call over a connection that is closed
// after the answer. TDispatchClient drives the generated client, whose writes gather in TSocket
// until flush sends them and starts the time limit that each read tests. Cancel may come from
// another thread; its flag stays set, so later calls of that client fail too. SplitAddress takes
// such an address apart and stands by itself.
std::pair<std::string, int32_t> SplitAddress(std::string_view hostport) {
  const size_t colon = hostport.find(':');
  if (colon == std::string_view::npos) {
    throw std::invalid_argument("address without a port");
  }
  std::string_view digits = hostport.substr(colon + 1);
  digits = digits.substr(0, digits.find(':'));
  const auto port = ReadNumber<int32_t>(digits);
  if (!port) {
    throw std::invalid_argument("address whose port is no number");
  }
  return {std::string(hostport.substr(0, colon)), *port};
}

TSocket::TSocket(std::string host, int32_t port, int32_t timeout, int32_t connTimeout)
    : _client(std::move(host), port, timeout), _connectionTimeout(connTimeout) {
  _client.SetConnectionTimeout(connTimeout);
}

uint32_t TSocket::read(uint8_t* buffer, uint32_t length) {
  // Without an earlier flush the deadline is the clock's epoch, and the read fails.
  if (std::chrono::steady_clock::now() > _deadline) {
    throw TTransportException(TTransportException::TIMED_OUT, "Answer not complete in time");
  }
  return static_cast<uint32_t>(_client.ReadSome({buffer, length}));
}

void TSocket::flush() {
  // A dispatcher that takes the call and then says nothing, or one byte a second, must not hold its caller
  // for ever.
  const auto limit = std::chrono::seconds(_connectionTimeout);
  _deadline = std::chrono::steady_clock::now() + limit;
  // The deadline is tested only between reads, so a single one that blocks needs a limit too: 20
  // seconds become 20000 ms.
  if (_client.Timeout() == 0) {
    _client.SetTimeout(static_cast<int32_t>(std::chrono::milliseconds(limit).count()));
  }
  _client.Write({reinterpret_cast<const uint8_t*>(_request.data()), _request.size()});
  _request.clear();
}

std::string& TDispatchClient::DefaultHost() {
  static std::string host;
  return host;
}

TDispatchClient::TDispatchClient(std::string host, int32_t port, int32_t connectionTimeout)
    : dispServer(std::move(host)),
      dispPort(port),
      socket(std::make_shared<TSocket>(dispServer, dispPort, 0, connectionTimeout)),
      cli(std::make_shared<GateProtocol>(socket)) {}

std::string TDispatchClient::Get(const std::string& type) {
  if (!socket->isOpen() && !_isCancelled) {
    socket->open();
  }
  // A Cancel during open may have closed the socket before it was open, so the flag is read again.
  if (_isCancelled) {
    socket->close();
    throw TTransportException(TTransportException::INTERRUPTED, "Dispatch cancelled");
  }
  std::string address;
  cli.which(address, type, DISPATCH_PROTO, DISPATCH_VERSION);
  socket->close();
  return address;
}

void TDispatchClient::Cancel() {
  // Set before the close, or Get could open the socket after it and miss the flag.
  _isCancelled = true;
  socket->close();
}

}  // namespace Lyr::Rpc
