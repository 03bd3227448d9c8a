// Replies of the gate.
#include "framework/realtime/thrift_client_callback_adapter.h"

#include <thrift/transport/TTransportException.h>

#include "framework/realtime/callback_dictionary.h"

namespace Lyr::Rpc::Adapter {

using apache::thrift::TApplicationException;
using apache::thrift::transport::TTransportException;
using namespace apache::thrift::protocol;

TThriftClientCallbackAdapter::Processor::Processor() {
  for (const ReplyEntry& entry : ReplyTable()) {
    processMap_[entry.method] = &entry;
  }
}

bool TThriftClientCallbackAdapter::Processor::Process(TProtocol& iprot,
                                                      const Container::PacketBase& pkg) const {
  std::string method;
  TMessageType type;
  int32_t sequence;
  try {
    iprot.readMessageBegin(method, type, sequence);
  } catch (const apache::thrift::TException&) {
    // The connection ends, but this call has left the list of those that wait.
    Container::CallbackDictionary::ProcPackageWithException(pkg.CallName, pkg.cb.get());
    throw;
  }
  const auto found = processMap_.find(method);
  if (found == processMap_.end()) {
    return true;
  }
  const ReplyEntry& entry = *found->second;
  const auto fail = [&](const TApplicationException& problem) {
    (pkg.cb.get()->*entry.failure)(LyrClientException(problem));
  };
  try {
    if (type == T_EXCEPTION) {
      TApplicationException problem;
      problem.read(&iprot);
      iprot.readMessageEnd();
      fail(problem);
    } else {
      entry.read(entry, iprot, *pkg.cb);
    }
    return true;
  } catch (const apache::thrift::TException& problem) {
    // The call isn't waiting any more, so nobody else would tell it that its reply was unreadable.
    fail(TApplicationException(TApplicationException::PROTOCOL_ERROR, problem.what()));
    if (dynamic_cast<const TTransportException*>(&problem) == nullptr) {
      throw;
    }
    return false;
  }
}

}  // namespace Lyr::Rpc::Adapter
