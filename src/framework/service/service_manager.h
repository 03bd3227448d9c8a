// The one door to the game servers. A feature hands over a request object; the answer reaches everybody who
// listens for the operation's name, after the databases have taken what it brought:
//
//   services.AddResponseCallback(PlayerMuteParameter::SERVICE_EVENT_NAME, To<&ChatModule::OnMuted>(this));
//   services.Send(std::make_shared<PlayerMuteParameter>(uid, seconds), _buttonMute);
#pragma once

#include <any>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "base/delegate.h"
#include "framework/core/manager.h"
#include "framework/core/singleton.h"
#include "framework/service/service_lockers.h"
#include "framework/service/service_response.h"

namespace Brimwork {

class AssetServiceProcessor;
class HttpLoaderProcessor;
class HttpRequestProcessor;
class HttpResponseData;
class INetworkAgent;
class IRequestStrategy;
class LyrConnector;
class LyrServiceProcessor;
class ILyrConnectStrategy;
struct Protocol;

using ServiceResponseCallback = Delegate<void(bool result, const BaseServiceResponse& response)>;
/// Sees a failed answer first (none when nothing arrived). True: dealt with, the request's listeners aren't
/// called.
using ServiceExceptionCallback = Delegate<bool(const std::shared_ptr<const Protocol>& protocol)>;

enum class ServiceResult { Sent = 0, Ignored = 1, NotSupported = 2 };

class ServiceManagerConfig : public BrimObject {
 public:
  std::shared_ptr<INetworkAgent> NetworkAgent;
  std::shared_ptr<IServiceUILocker> UILocker;
  std::shared_ptr<IServiceSceneLocker> SceneLocker;
  std::shared_ptr<IRequestStrategy> RequestStrategy;
  std::shared_ptr<IRequestStrategy> LoaderStrategy;
  std::shared_ptr<IRequestStrategy> AssetStrategy;
  std::shared_ptr<ILyrConnectStrategy> LyrConnectStrategy;
  std::shared_ptr<IRequestStrategy> ConfigStrategy;
  ServiceExceptionCallback OnException;
  bool IsLowMemoryDevice = false;
};

class ServiceManager : public Singleton<ServiceManager>, public IManager {
 public:
  using DownloadCallback = Delegate<void(bool success, std::shared_ptr<HttpResponseData> data)>;

  void Initialize(const std::shared_ptr<BrimObject>& configParam) override;
  void Reset() override;
  void Release() override;

  /// Sends a request and locks `lockable` while it is under way. A command is ignored while another one runs:
  /// the game's own windows and modules send theirs by `SendRequest`, which wait for their turn.
  ServiceResult Send(std::shared_ptr<BaseServiceParameter> parameter,
                     Ref<engine::RectTransform> lockable = {}, std::any userData = {});
  ServiceResult SendUI(std::shared_ptr<BaseServiceParameter> parameter, Lockables allLockable,
                       std::any userData = {});
  ServiceResult SendWithFullScreenLock(std::shared_ptr<BaseServiceParameter> parameter,
                                       std::any userData = {});
  /// Calls `decide` at once, or as soon as all commands that are under way now have been answered. What it
  /// sends then goes out before all that was sent later.
  void SendWhenFree(const Lockables& allLockable, Delegate<void()> decide);

  /// Listens for the answers to an operation, or for the pushes of a name.
  void AddResponseCallback(const std::string& eventKey, ServiceResponseCallback callback);
  void RemoveResponseCallback(const std::string& eventKey, const ServiceResponseCallback& callback);
  void DispatchCallback(const std::string& eventKey, bool result, const BaseServiceResponse& response);
  bool DispatchException(const std::shared_ptr<const Protocol>& protocol);

  /// The session token that every request carries; empty before the login.
  std::string Token;

  /// Saves a file of the content server to `savePath` (nowhere when empty) and tells its end.
  void DownloadAsset(const std::string& url, const std::string& savePath, DownloadCallback callback,
                     bool downloadAsSoonAsPosible);
  void DownloadConfig(const std::string& url, const std::string& savePath, DownloadCallback callback,
                      bool downloadAsSoonAsPosible);
  void SetAssetDownloadQueue(int total_queue, int high_queue);
  void SetAssetStrategy(std::shared_ptr<IRequestStrategy> strategy);
  void SetConfigStrategy(std::shared_ptr<IRequestStrategy> strategy);

  /// Puts other processors in use, which stay their owner's: the tutorial answers its requests itself.
  void SetFakeProcesser(std::shared_ptr<HttpRequestProcessor> requests,
                        std::shared_ptr<HttpLoaderProcessor> loaders);
  void ResetHttpProcesser();

  // The real-time service.
  void ConnectLyr(const std::string& host, int port, int projectId, int64_t channelId,
                  const std::string& token, int timeout, bool direct);
  void DisconnectLyr();
  bool IsLyrReady() const;
  /// An attempt to connect is under way; false in the pauses between attempts.
  bool IsLyrConnecting() const;
  bool CheckLyrAlive();
  void Send(int64_t id, const std::string& data, Delegate<void(bool)> callback);
  void SendGroup(int64_t id, const std::string& data, Delegate<void(bool)> callback);
  void JoinGroup(int64_t id, Delegate<void(bool)> callback);
  void LeaveGroup(int64_t id, Delegate<void(bool)> callback);
  void GetP2pHistory(int64_t uid, int8_t mtype, int64_t offset, int count,
                     Delegate<void(bool, int64_t)> callback);
  void GetGroupHistory(int64_t id, int8_t mtype, int64_t offset, int count, Delegate<void(bool)> callback);
  void GetOnlineUsers(const std::vector<int64_t>& uids, Delegate<void(const std::vector<int64_t>&)> callback);
  void AddLyrConnectCallback(Delegate<void()> callback);
  void RemoveLyrConnectCallback(const Delegate<void()>& callback);
  void AddLyrKickOutCallback(Delegate<void()> callback);
  void RemoveLyrKickOutCallback(const Delegate<void()>& callback);
  void AddLyrConnectFailedCallback(Delegate<void()> callback);
  void RemoveLyrConnectFailedCallback(const Delegate<void()>& callback);
  void AddLyrDisconnectCallback(Delegate<void()> callback);
  void RemoveLyrDisconnectCallback(const Delegate<void()>& callback);

 private:
  template <class TRequest>
  std::shared_ptr<TRequest> MakeRequest(std::shared_ptr<BaseServiceParameter> parameter,
                                        const Lockables& allLockable, std::any userData);
  /// Gives what unlocks it.
  std::function<void()> Lock(const Lockables& allLockable) const;
  static void Download(AssetServiceProcessor& processor, const std::string& url, const std::string& savePath,
                       DownloadCallback callback, bool downloadAsSoonAsPosible);
  LyrConnector& Connector() const;

  std::shared_ptr<HttpRequestProcessor> _defaultHttpRequestProcessor;
  std::shared_ptr<HttpLoaderProcessor> _defaultHttpLoaderProcessor;
  std::shared_ptr<HttpRequestProcessor> _httpRequestProcessor;
  std::shared_ptr<HttpLoaderProcessor> _httpLoaderProcessor;
  std::shared_ptr<AssetServiceProcessor> _assetServiceProcessor;
  std::shared_ptr<LyrServiceProcessor> _lyrServiceProcessor;
  std::shared_ptr<AssetServiceProcessor> _configServiceProcessor;
  ServiceExceptionCallback _onException;
  std::shared_ptr<IServiceUILocker> _uiLocker;
  std::shared_ptr<IServiceSceneLocker> _sceneLocker;
  std::map<std::string, Signal<bool, const BaseServiceResponse&>, std::less<>> _allCallback;
};

}  // namespace Brimwork
