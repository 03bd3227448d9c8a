// The binary protocol as the real-time servers speak it, with limits on what a peer can make us allocate.
#pragma once

#include <thrift/protocol/TBinaryProtocol.h>

#include <memory>
#include <string>

namespace Lyr::Rpc {

class GateProtocol : public apache::thrift::protocol::TBinaryProtocol {
 public:
  /// The largest frame after its length field, and so the largest text.
  static constexpr int32_t MaxText = 2097152;
  /// A header of a few bytes announces a list of any length, and memory for it is taken before the items
  /// arrive.
  static constexpr int32_t MaxItems = 65536;

  explicit GateProtocol(std::shared_ptr<apache::thrift::transport::TTransport> transport)
      : TBinaryProtocolT(std::move(transport), MaxText, MaxItems, false, true) {}

  /// The service knows no one-way message type: such a call travels as an ordinary one that nobody answers.
  uint32_t writeMessageBegin_virt(const std::string& name, apache::thrift::protocol::TMessageType type,
                                  int32_t sequence) override {
    using namespace apache::thrift::protocol;
    return TBinaryProtocolT::writeMessageBegin(name, type == T_ONEWAY ? T_CALL : type, sequence);
  }
};

}  // namespace Lyr::Rpc
