// Calls that add something of their own: the client's version, fresh message ids.
#include "framework/realtime/thrift_client_impl.h"

#include "framework/realtime/common_service.h"

namespace Lyr::Rpc::Adapter {

// Built at program start, so a static initialiser in another source file must not call Auth: this
// text may not exist yet.
const std::string TThriftClientImpl::version = "cpp,1.0 beta,20141223";

int32_t TThriftClientImpl::Auth(int32_t project_id, int64_t uid, Text auth_token, Callback cb) {
  // Nothing fills `settings`, so the login carries an empty map; variables go to the gate through
  // SetConfig.
  return adp.auth(project_id, uid, auth_token, version, settings, cb);
}

int32_t TThriftClientImpl::Send(int64_t to, uint8_t mtype, Text message, Callback cb) {
  // The id is made anew on each call, so sending the same text twice makes two messages. The
  // caller gets the frame's number, not this id.
  return adp.send_msg(to, CommonService::GenID(), mtype, message, cb);
}

int32_t TThriftClientImpl::SendMulti(Ids tos, uint8_t mtype, Text message, Callback cb) {
  // One id covers the whole list of receivers.
  return adp.send_msgs(tos, CommonService::GenID(), mtype, message, cb);
}

int32_t TThriftClientImpl::SendGroup(int64_t to, uint8_t mtype, Text message, Callback cb) {
  return adp.send_group_msg(to, CommonService::GenID(), mtype, message, cb);
}

int32_t TThriftClientImpl::SendBroadcastGroup(int64_t to, uint8_t mtype, Text message, Callback cb) {
  return adp.send_broadcast_group_msg(to, CommonService::GenID(), mtype, message, cb);
}

}  // namespace Lyr::Rpc::Adapter
