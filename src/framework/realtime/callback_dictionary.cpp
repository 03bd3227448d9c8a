// Waiting calls of the real-time connection.
#include "framework/realtime/callback_dictionary.h"

#include "framework/realtime/reply_table.h"

namespace Lyr::Rpc::Container {

// Keeps each waiting call under its frame's number until a reply, a failed write or the end of the
// connection takes it out. Removal happens under accessLock and hands the entry to one taker, so a
// call isn't failed twice. Callbacks run after the lock is released and may therefore put new
// calls in.
void CallbackDictionary::Put(int32_t seqId, const std::string& name, std::shared_ptr<_LyrClientCallBack> cb) {
  std::lock_guard lock(accessLock);
  _waiting.insert_or_assign(seqId, aCallback{name, std::move(cb)});
}

aCallback CallbackDictionary::Get(int32_t seqId) {
  std::lock_guard lock(accessLock);
  auto node = _waiting.extract(seqId);
  return node ? std::move(node.mapped()) : aCallback();
}

void CallbackDictionary::ExceptionFlush() {
  std::unordered_map<int32_t, aCallback> failed;
  {
    std::lock_guard lock(accessLock);
    failed.swap(_waiting);
  }
  for (const auto& [seqId, call] : failed) {
    // Needs a callback in every entry; Send stores only calls that have one.
    Fail(call.InvokeName, *call.cb,
         "Since the LYR connection has broken, we have to flush all on-the-fly requests with exception.");
  }
}

void CallbackDictionary::ProcPackageWithException(const std::string& name, _LyrClientCallBack* cb) {
  if (cb != nullptr) {
    Fail(name, *cb, "The LYR connection was broken, you can not send any command before reconnect again.");
  }
}

void CallbackDictionary::Fail(const std::string& name, _LyrClientCallBack& cb, const char* reason) {
  // A name that the table lacks calls nothing.
  for (const ReplyEntry& entry : ReplyTable()) {
    if (entry.label == name) {
      (cb.*entry.failure)(LyrClientException(LyrClientException::EConnClosed, reason));
    }
  }
}

}  // namespace Lyr::Rpc::Container
