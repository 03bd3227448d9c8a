// The calls that wait for a reply, by the sequence number of their frame.
#pragma once

#include <cstdint>
#include <memory>
#include <mutex>
#include <string>
#include <unordered_map>

#include "framework/realtime/lyr_client_callback.h"

namespace Lyr::Rpc::Container {

struct aCallback {
  std::string InvokeName;
  std::shared_ptr<_LyrClientCallBack> cb;
};

class CallbackDictionary {
 public:
  void Put(int32_t seqId, const std::string& name, std::shared_ptr<_LyrClientCallBack> cb);
  /// Takes the call out; one without a callback when nothing waits under this number.
  aCallback Get(int32_t seqId);
  /// Fails every waiting call: their connection has ended.
  void ExceptionFlush();

  /// Tells one call that its frame didn't go out. Does nothing without a callback.
  static void ProcPackageWithException(const std::string& name, _LyrClientCallBack* cb);

 private:
  static void Fail(const std::string& name, _LyrClientCallBack& cb, const char* reason);

  std::mutex accessLock;
  std::unordered_map<int32_t, aCallback> _waiting;
};

}  // namespace Lyr::Rpc::Container
