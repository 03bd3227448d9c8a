// Every call of the gate that is answered: how its reply is read and which handlers get the outcome.
#pragma once

#include <thrift/protocol/TProtocol.h>

#include <span>
#include <string_view>

#include "framework/realtime/lyr_client_callback.h"

namespace Lyr::Rpc {

using FailureHandler = void (_LyrClientCallBack::*)(const LyrClientException&);

struct ReplyEntry {
  std::string_view method;  // as it travels
  std::string_view label;   // names the handlers: "Auth" for AuthCallback and AuthException
  FailureHandler failure;
  /// Reads the result behind a message header and calls the handler that it deserves.
  void (*read)(const ReplyEntry& entry, apache::thrift::protocol::TProtocol& input,
               _LyrClientCallBack& callback);
};

std::span<const ReplyEntry> ReplyTable();

}  // namespace Lyr::Rpc
