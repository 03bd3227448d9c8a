// The server's HTTP side: sockets, routes, files and the faults of the connection.
#pragma once

#include <memory>

#include "server/host/faults.h"
#include "server/host/host.h"

namespace server {

class HttpFront {
 public:
  HttpFront(Host& host, Faults& faults);
  ~HttpFront();

  /// Takes a port (any free one for 0) and returns it; 0 when that fails. Another try needs a new front: newer
  /// versions of the library bind nothing after a failure.
  int Bind(int port);
  /// Serves for the rest of the process.
  void Run();

 private:
  struct Socket;  // keeps the large HTTP header out of this one

  Host& _host;
  Faults& _faults;
  std::unique_ptr<Socket> _socket;
};

}  // namespace server
