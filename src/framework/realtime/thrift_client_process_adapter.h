// The serving end of the gate's pushes: each becomes one call of a handler that does nothing unless
// overridden. Handlers run on the receive thread and must return quickly.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "framework/realtime/lyrGatedPushService.h"

namespace Lyr::Rpc::Adapter {

class TThriftClientProcessAdapter : public Connection::lyrGatedPushServiceIf {
 public:
  using Text = const std::string&;
  using Ids = const std::vector<int64_t>&;

  /// The connection has ended; no push, but told to the same receiver.
  virtual void EventConnectionClosed() {}
  virtual void Bye() {}
  virtual void KickedOut() {}
  virtual void RecvNotify(uint8_t /*mtype*/, int64_t /*from*/, Text /*message*/, int32_t /*time*/) {}
  virtual void RecvNotifyMulti(Ids /*members*/, uint8_t /*mtype*/, int64_t /*from*/, Text /*message*/,
                               int32_t /*time*/) {}
  virtual void RecvNotifyGroup(uint8_t /*mtype*/, int64_t /*group_id*/, int64_t /*from*/, Text /*message*/,
                               int32_t /*time*/) {}
  virtual void RecvMessage(int64_t /*from*/, uint8_t /*mtype*/, Text /*message*/, int64_t /*mid*/,
                           int32_t /*time*/) {}
  virtual void RecvMessageMulti(Ids /*members*/, int64_t /*from*/, uint8_t /*mtype*/, Text /*message*/,
                                int64_t /*mid*/, int32_t /*time*/) {}
  virtual void RecvMessageGroup(int64_t /*group_id*/, int64_t /*from*/, uint8_t /*mtype*/, Text /*message*/,
                                int64_t /*mid*/, int32_t /*time*/) {}
  virtual void UserStatus(const std::map<int64_t, bool>& /*status*/) {}
  virtual void RecvReceipt(int64_t /*from*/, int64_t /*mid*/, uint8_t /*state*/) {}
  virtual void RecvMessageBroadcast(int64_t /*from*/, uint8_t /*mtype*/, Text /*message*/, int64_t /*mid*/,
                                    int32_t /*time*/) {}
  virtual void RecvNotifyBroadcast(int64_t /*from*/, uint8_t /*mtype*/, Text /*message*/, int32_t /*time*/) {}

 private:
  void bye() override { Bye(); }
  void kickout() override { KickedOut(); }
  void push_note(int8_t mtype, int64_t from, Text message, int32_t time) override {
    RecvNotify(static_cast<uint8_t>(mtype), from, message, time);
  }
  void push_notes(Ids members, int8_t mtype, int64_t from, Text message, int32_t time) override {
    RecvNotifyMulti(members, static_cast<uint8_t>(mtype), from, message, time);
  }
  void push_group_note(int8_t mtype, int64_t group_id, int64_t from, Text message, int32_t time) override {
    RecvNotifyGroup(static_cast<uint8_t>(mtype), group_id, from, message, time);
  }
  void push_msg(int64_t from, int8_t mtype, Text message, int64_t mid, int32_t time) override {
    RecvMessage(from, static_cast<uint8_t>(mtype), message, mid, time);
  }
  void push_msgs(Ids members, int64_t from, int8_t mtype, Text message, int64_t mid, int32_t time) override {
    RecvMessageMulti(members, from, static_cast<uint8_t>(mtype), message, mid, time);
  }
  void push_group_msg(int64_t group_id, int64_t from, int8_t mtype, Text message, int64_t mid,
                      int32_t time) override {
    RecvMessageGroup(group_id, from, static_cast<uint8_t>(mtype), message, mid, time);
  }
  void user_status(const std::map<int64_t, bool>& status) override { UserStatus(status); }
  void msg_receipt(int64_t from, int64_t mid, int8_t state) override {
    RecvReceipt(from, mid, static_cast<uint8_t>(state));
  }
  void push_broadcast_msg(int64_t from, int8_t mtype, Text message, int64_t mid, int32_t time) override {
    RecvMessageBroadcast(from, static_cast<uint8_t>(mtype), message, mid, time);
  }
  void push_broadcast_note(int64_t from, int8_t mtype, Text message, int32_t time) override {
    RecvNotifyBroadcast(from, static_cast<uint8_t>(mtype), message, time);
  }
};

/// What an application derives its own receiver of pushes from.
class LyrClientProcessor : public TThriftClientProcessAdapter {};

/// Reads pushes and calls an adapter's handlers.
class TThriftClientProcessImpl : public Connection::lyrGatedPushServiceProcessor {
 public:
  explicit TThriftClientProcessImpl(std::shared_ptr<TThriftClientProcessAdapter> iface)
      : lyrGatedPushServiceProcessor(iface), adapterIface(std::move(iface)) {
    setEventHandler(std::make_shared<PassOnErrors>());
  }
  void EventConnectionClosed() { adapterIface->EventConnectionClosed(); }

 private:
  /// The gate would take an answer that tells of a failed handler for a receipt. So there is none, and the
  /// connection ends.
  struct PassOnErrors : apache::thrift::TProcessorEventHandler {
    void handlerError(void*, const char*) override { throw; }
  };

  std::shared_ptr<TThriftClientProcessAdapter> adapterIface;
};

}  // namespace Lyr::Rpc::Adapter
