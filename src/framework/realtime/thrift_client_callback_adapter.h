// The receiving end of the gate's calls: turns a reply into one call of the handler that it deserves.
#pragma once

#include <string_view>
#include <unordered_map>

#include "framework/realtime/packet_base.h"
#include "framework/realtime/reply_table.h"

namespace Lyr::Rpc::Adapter {

class TThriftClientCallbackAdapter {
 public:
  class Processor {
   public:
    Processor();
    /// Reads one reply from `iprot` for the callback that `pkg` carries. False when the reply ends too early.
    bool Process(apache::thrift::protocol::TProtocol& iprot, const Container::PacketBase& pkg) const;

   private:
    std::unordered_map<std::string_view, const ReplyEntry*> processMap_;
  };
};

}  // namespace Lyr::Rpc::Adapter
