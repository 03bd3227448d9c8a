// What a failed call of the real-time client reports. The thousands of the code tell where it failed: 7 on
// the client's own connection, 8 in the gate (its code is added), 9 in the call machinery (the type is
// added).
#pragma once

#include <thrift/TApplicationException.h>

#include <cstdint>
#include <stdexcept>
#include <string>

#include "framework/realtime/lyr_types.h"

namespace Lyr::Rpc {

class LyrClientException : public std::runtime_error {
 public:
  enum EType { EConnClosed = 0 };

  LyrClientException() : LyrClientException(0, "Unknown Exception") {}
  LyrClientException(int32_t code, const std::string& reason) : std::runtime_error(reason), _code(code) {}
  LyrClientException(EType type, const std::string& reason) : LyrClientException(7000 + type, reason) {}
  explicit LyrClientException(const apache::thrift::TApplicationException& error)
      : LyrClientException(9000 + static_cast<int32_t>(error.getType()), error.what()) {}
  explicit LyrClientException(const Connection::lyrGatedException& error)
      : LyrClientException(8000 + error.code, error.reason) {}

  int32_t Code() const { return _code; }
  std::string Reason() const { return what(); }

 private:
  int32_t _code;
};

}  // namespace Lyr::Rpc
