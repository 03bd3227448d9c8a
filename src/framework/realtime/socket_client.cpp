// Connecting to the gate.
#include "framework/realtime/socket_client.h"

#include <thrift/transport/TTransportException.h>

#include <charconv>

#include "framework/realtime/common_service.h"
#include "framework/realtime/dispatch_client.h"

namespace Lyr::Rpc {
namespace {

using apache::thrift::transport::TTransportException;
using Outcome = TcpConnection::Outcome;

// Reads smaller than this go through the read-ahead buffer; those of this size or more go straight
// into the caller's memory once nothing is left ahead.
constexpr size_t BufferSize = 16384;

}  // namespace

TSocketClient::TSocketClient(std::string gate, int32_t gatePort, int32_t milliseconds)
    : host(std::move(gate)), port(gatePort), timeout(milliseconds) {}

TSocketClient::TSocketClient(std::string_view hostport) {
  std::tie(host, port) = SplitAddress(hostport);
}

TSocketClient::TSocketClient(int32_t milliseconds) : autoDispatch(true), timeout(milliseconds) {}

// Host and port stay unset, so once this connection is closed, Open has no address to go to and
// throws.
TSocketClient::TSocketClient(std::shared_ptr<TcpConnection> connection) : client(std::move(connection)) {}

// Attempt copies the time-out and publishes its connection under the same lock. So a new value
// either is there in time for the copy or finds the client here.
void TSocketClient::SetTimeout(int32_t milliseconds) {
  std::lock_guard lock(_lock);
  timeout = milliseconds;
  if (client) {
    client->SetTimeout(milliseconds);
  }
}

std::shared_ptr<TcpConnection> TSocketClient::TcpClient() const {
  std::lock_guard lock(_lock);
  return client;
}

bool TSocketClient::IsOpen() const {
  const auto connection = TcpClient();
  return connection && connection->IsConnected();
}

// Leads to a connected client or throws. IPv4 goes first; if the name has no such address, Attempt
// gets an empty list and fails at once, and the second way follows. Each way has its own time
// limit, so with the default of 20 seconds connecting may take 40, name lookups not counted.
void TSocketClient::Open(const std::string& unreachable) {
  if (IsOpen()) {
    throw TTransportException(TTransportException::BAD_ARGS, "Socket already connected");
  }
  int closes;
  {
    std::lock_guard lock(_lock);
    // Taken before the slow lookups, so that a Close during them shows as a difference in Attempt,
    // although there is no client yet to shut down.
    closes = _closes;
  }
  // Bytes left over from an earlier connection must not be read as the start of the new stream.
  _ahead = {};
  if (autoDispatch) {
    std::tie(host, port) = SplitAddress(TDispatchClient().Get(TDispatchClient::DISPATCH_TYPE));
  }
  if (host.empty()) {
    throw TTransportException(TTransportException::NOT_OPEN, "Cannot open null host");
  }
  if (port <= 0) {
    throw TTransportException(TTransportException::NOT_OPEN, "Cannot open without port");
  }
  if (Attempt(TcpConnection::Resolve(host, port, AF_INET), closes) == Outcome::Connected) {
    return;
  }

  // Some mobile networks carry IPv6 alone, and reach the rest of the world through translated addresses.
  auto addresses = TcpConnection::Resolve(host, port, AF_UNSPEC);
  addresses.resize(std::min<size_t>(addresses.size(), 1));
  // An IPv4 address is turned into an IPv6 one and resolved again; one that is IPv6 already is
  // used as it is.
  if (!addresses.empty() && addresses[0].Family() != AF_INET6) {
    addresses = TcpConnection::Resolve(CommonService::ConvertToIpv6(addresses[0].Text()), port, AF_INET6);
  }
  if (addresses.empty()) {
    throw TTransportException(TTransportException::NOT_OPEN, unreachable);
  }
  switch (Attempt(addresses, closes)) {
    case Outcome::Connected:
      return;
    case Outcome::TimedOut:
      throw TTransportException(TTransportException::TIMED_OUT, "Connection timeout");
    case Outcome::Failed:
      throw TTransportException(TTransportException::NOT_OPEN, "Connection error");
  }
}

// The addresses share one deadline: if the first takes 15 of 20 seconds, 5 remain for the rest.
// The result is that of the last address that got as far as connecting, or Failed if none did.
Outcome TSocketClient::Attempt(const std::vector<TcpConnection::Address>& addresses, int closes) {
  const auto deadline = std::chrono::steady_clock::now() + std::chrono::seconds(connectionTimeout);
  Outcome outcome = Outcome::Failed;
  for (const TcpConnection::Address& address : addresses) {
    std::shared_ptr<TcpConnection> connection;
    try {
      connection = std::make_shared<TcpConnection>(address.Family());
    } catch (const TTransportException&) {
      continue;  // the device has no such network
    }
    {
      std::lock_guard lock(_lock);
      // Checking the count and publishing the client under one lock leaves no gap: a Close either
      // came before and is seen here, or comes after and finds the connection to shut down.
      if (_closes != closes) {
        return Outcome::Failed;
      }
      connection->SetTimeout(timeout);
      client = connection;  // from here on Close reaches it
    }
    outcome = connection->Connect(address, deadline);
    if (outcome == Outcome::Connected) {
      return outcome;
    }
    std::lock_guard lock(_lock);
    client = nullptr;
  }
  return outcome;
}

// The returned copy keeps the descriptor open during the caller's read or write, even if Close
// drops the client meanwhile.
std::shared_ptr<TcpConnection> TSocketClient::Connected() const {
  auto connection = TcpClient();
  if (!connection) {
    throw TTransportException(TTransportException::NOT_OPEN, "Not connected");
  }
  return connection;
}

void TSocketClient::Read(std::span<uint8_t> buffer, const std::function<void()>& onArrival) {
  while (!buffer.empty()) {
    try {
      buffer = buffer.subspan(ReadSome(buffer));
      onArrival();
    } catch (const TTransportException& problem) {
      if (problem.getType() != TTransportException::TIMED_OUT) {
        throw;
      }
    }
  }
}

// The buffer must not be empty, since a count of 0 is taken as the end of the stream. If 100 bytes
// arrive for a read of 4, it gets 4 and 96 stay ahead; a following read of 20000 gets just those
// 96, which keeps the order, and the next one receives directly.
size_t TSocketClient::ReadSome(std::span<uint8_t> buffer) {
  if (_ahead.empty() && buffer.size() < BufferSize) {
    _buffer.resize(BufferSize);
    _ahead = std::span(_buffer).first(Connected()->Receive(_buffer));
  }
  size_t count = std::min(buffer.size(), _ahead.size());
  if (count > 0) {
    std::copy_n(_ahead.begin(), count, buffer.begin());
    _ahead = _ahead.subspan(count);
  } else if (buffer.size() >= BufferSize) {
    count = Connected()->Receive(buffer);
  }
  if (count == 0) {
    Close();
    throw TTransportException(TTransportException::END_OF_FILE, "Cannot read, Remote side has closed");
  }
  return count;
}

void TSocketClient::Write(std::span<const uint8_t> bytes) {
  Connected()->Send(bytes);
}

// The count rises even without a client, which stops an Open that is still looking up its address.
// A second Close does no more than that.
void TSocketClient::Close() {
  std::shared_ptr<TcpConnection> connection;
  {
    std::lock_guard lock(_lock);
    ++_closes;
    connection.swap(client);
  }
  if (connection) {
    connection->Shutdown();
  }
}

}  // namespace Lyr::Rpc
