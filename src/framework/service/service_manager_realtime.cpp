// The manager's real-time operations: each is the connector's own.
#include "framework/realtime/lyr_connector.h"
#include "framework/service/service_manager.h"

namespace Brimwork {

// Forwards the manager's real-time calls to the connector that the Lyr processor holds, and keeps
// no state of its own. The calls go through Connector, which dereferences _lyrServiceProcessor
// without a test. That pointer is set by Initialize and dropped by Release, so calls belong
// between the two. Only IsLyrReady, IsLyrConnecting and the pair for connect callbacks test it
// first and can be used outside that span.
LyrConnector& ServiceManager::Connector() const {
  return _lyrServiceProcessor->Connector();
}

void ServiceManager::ConnectLyr(const std::string& host, int port, int projectId, int64_t channelId,
                                const std::string& token, int /*timeout*/, bool direct) {
  Connector().Connect(host, port, projectId, channelId, token, direct);
}

void ServiceManager::DisconnectLyr() {
  Connector().Disconnect();
}
bool ServiceManager::IsLyrReady() const {
  // The test comes first so that, without a processor, the result is false and Connector is not
  // reached.
  return _lyrServiceProcessor && Connector().IsLyrReady();
}
bool ServiceManager::IsLyrConnecting() const {
  // No processor counts as Unconnected, so the result is false then. Ready gives false as well,
  // and a state other than these two gives true.
  const auto state = _lyrServiceProcessor ? Connector().LyrApi()->State() : Lyr::LyrState::Unconnected;
  return state != Lyr::LyrState::Unconnected && state != Lyr::LyrState::Ready;
}
bool ServiceManager::CheckLyrAlive() {
  return Connector().CheckLyrAlive();
}

// Shares its name with the sending of a service parameter; the integer id and the string select
// this one, which takes no UI lock.
void ServiceManager::Send(int64_t id, const std::string& data, Delegate<void(bool)> callback) {
  Connector().Send(id, data, std::move(callback));
}

void ServiceManager::SendGroup(int64_t id, const std::string& data, Delegate<void(bool)> callback) {
  Connector().SendGroup(id, data, std::move(callback));
}

void ServiceManager::JoinGroup(int64_t id, Delegate<void(bool)> callback) {
  Connector().JoinGroup(id, std::move(callback));
}

void ServiceManager::LeaveGroup(int64_t id, Delegate<void(bool)> callback) {
  Connector().LeaveGroup(id, std::move(callback));
}

void ServiceManager::GetP2pHistory(int64_t uid, int8_t mtype, int64_t offset, int count,
                                   Delegate<void(bool, int64_t)> callback) {
  Connector().GetP2pHistory(uid, mtype, offset, count, std::move(callback));
}

void ServiceManager::GetGroupHistory(int64_t id, int8_t mtype, int64_t offset, int count,
                                     Delegate<void(bool)> callback) {
  Connector().GetGroupHistory(id, mtype, offset, count, std::move(callback));
}

void ServiceManager::GetOnlineUsers(const std::vector<int64_t>& uids,
                                    Delegate<void(const std::vector<int64_t>&)> callback) {
  Connector().GetOnlineUsers(uids, std::move(callback));
}

// Modules may come and go while there is no connector, as before the service has started.
void ServiceManager::AddLyrConnectCallback(Delegate<void()> callback) {
  // Without a processor the callback is dropped, not kept for later, so a module that registers
  // before Initialize has to add it again.
  if (_lyrServiceProcessor) {
    Connector().AddLyrConnectCallback(std::move(callback));
  }
}
void ServiceManager::RemoveLyrConnectCallback(const Delegate<void()>& callback) {
  // After Release there is nothing to remove from, and a module that is taken down later can still
  // call this.
  if (_lyrServiceProcessor) {
    Connector().RemoveLyrConnectCallback(callback);
  }
}
void ServiceManager::AddLyrKickOutCallback(Delegate<void()> callback) {
  Connector().AddLyrKickOutCallback(std::move(callback));
}
void ServiceManager::RemoveLyrKickOutCallback(const Delegate<void()>& callback) {
  Connector().RemoveLyrKickOutCallback(callback);
}
void ServiceManager::AddLyrConnectFailedCallback(Delegate<void()> callback) {
  Connector().AddLyrConnectFailedCallback(std::move(callback));
}
void ServiceManager::RemoveLyrConnectFailedCallback(const Delegate<void()>& callback) {
  Connector().RemoveLyrConnectFailedCallback(callback);
}
void ServiceManager::AddLyrDisconnectCallback(Delegate<void()> callback) {
  Connector().AddLyrDisconnectCallback(std::move(callback));
}
void ServiceManager::RemoveLyrDisconnectCallback(const Delegate<void()>& callback) {
  Connector().RemoveLyrDisconnectCallback(callback);
}

}  // namespace Brimwork
