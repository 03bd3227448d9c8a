// Sending, listening and downloading. The real-time operations stand in service_manager_realtime.cpp.
#include "framework/service/service_manager.h"

#include "framework/core/n_logger.h"
#include "framework/core/time_utils.h"
#include "framework/realtime/lyr_connector.h"
#include "framework/service/asset_service_processor.h"
#include "framework/service/http_processors.h"
#include "framework/service/send_request.h"

namespace Brimwork {

// Turns parameter objects into queued requests for the HTTP and download processors, and passes
// answers on to the listeners kept by event name. The HTTP sends end in SendUI, which picks a
// processor by service type. MakeRequest locks the widgets and gives the request a callback that
// unlocks them, offers a failure to the exception handler and, unless that deals with it, calls
// the listeners. Initialize has to run before anything is sent or downloaded, since the processors
// are dereferenced without a test.
void ServiceManager::Initialize(const std::shared_ptr<BrimObject>& configParam) {
  TimeUtils::UpdateRecord("ServiceManager Initialize");
  const auto config = std::dynamic_pointer_cast<ServiceManagerConfig>(configParam);
  NLogger::Assert(config != nullptr, "ServiceManager needs a ServiceManagerConfig");
  const auto& agent = config->NetworkAgent;

  _defaultHttpRequestProcessor = std::make_shared<HttpRequestProcessor>(agent);
  _defaultHttpRequestProcessor->Initialize();
  _defaultHttpRequestProcessor->SetRequestStrategy(config->RequestStrategy);
  _defaultHttpLoaderProcessor = std::make_shared<HttpLoaderProcessor>(agent);
  _defaultHttpLoaderProcessor->Initialize();
  _defaultHttpLoaderProcessor->SetRequestStrategy(config->LoaderStrategy);
  ResetHttpProcesser();

  _lyrServiceProcessor = std::make_shared<LyrServiceProcessor>(agent);
  _lyrServiceProcessor->Initialize();
  _lyrServiceProcessor->SetRequestStrategy(config->LyrConnectStrategy);

  _assetServiceProcessor = std::make_shared<AssetServiceProcessor>(agent);
  _assetServiceProcessor->Initialize();
  _assetServiceProcessor->SetRequestStrategy(config->AssetStrategy);
  if (config->IsLowMemoryDevice) {
    _assetServiceProcessor->AdjustForLowMemory(2, 1);
  }
  _configServiceProcessor = std::make_shared<AssetServiceProcessor>(agent);
  _configServiceProcessor->Initialize();
  _configServiceProcessor->SetRequestStrategy(config->ConfigStrategy);

  _uiLocker = config->UILocker;
  _sceneLocker = config->SceneLocker;
  _onException = config->OnException;
}

// Goes back to the default HTTP processors first, so that the resets below reach those and not
// substitutes that belong to someone else. The listeners have to register again afterwards.
void ServiceManager::Reset() {
  TimeUtils::UpdateRecord("ServiceManager Reset");
  ResetHttpProcesser();
  _httpRequestProcessor->Reset();
  _httpLoaderProcessor->Reset();
  _lyrServiceProcessor->Reset();
  _assetServiceProcessor->Reset();
  _configServiceProcessor->Reset();
  _allCallback.clear();
}

void ServiceManager::Release() {
  TimeUtils::UpdateRecord("ServiceManager Release");
  // Initialize builds all five processors, so this one test stands for the lot. The default pair
  // is released rather than the active one, which may be a substitute.
  if (_defaultHttpRequestProcessor) {
    _defaultHttpRequestProcessor->Release();
    _defaultHttpLoaderProcessor->Release();
    _lyrServiceProcessor->Release();
    _assetServiceProcessor->Release();
    _configServiceProcessor->Release();
  }
  _lyrServiceProcessor = nullptr;
  _httpRequestProcessor = nullptr;
  _httpLoaderProcessor = nullptr;
  _allCallback.clear();
}

ServiceResult ServiceManager::Send(std::shared_ptr<BaseServiceParameter> parameter,
                                   Ref<engine::RectTransform> lockable, std::any userData) {
  // std::in_place makes a list that is present but empty. A plain Lockables would be std::nullopt
  // and lock the whole screen, even when no widget was given.
  Lockables allLockable(std::in_place);
  if (lockable) {
    allLockable->push_back(lockable);
  }
  return SendUI(std::move(parameter), std::move(allLockable), std::move(userData));
}

ServiceResult ServiceManager::SendWithFullScreenLock(std::shared_ptr<BaseServiceParameter> parameter,
                                                     std::any userData) {
  return SendUI(std::move(parameter), std::nullopt, std::move(userData));
}

ServiceResult ServiceManager::SendUI(std::shared_ptr<BaseServiceParameter> parameter, Lockables allLockable,
                                     std::any userData) {
  switch (const ServiceType type = parameter->GetServiceType()) {
    case ServiceType::LOADER:
      _httpLoaderProcessor->InsertRequest(
          MakeRequest<HttpLoaderRequest>(std::move(parameter), allLockable, std::move(userData)));
      return ServiceResult::Sent;
    case ServiceType::REQUEST: {
      const auto* inTurn = std::any_cast<RequestInTurn>(&userData);
      const auto same = inTurn ? _httpRequestProcessor->FindSame(*parameter) : nullptr;
      if (same && same->Unlock) {  // what was tapped in another window waits for the same answer
        // The earlier request takes over the second lock by wrapping its own unlock. A third equal
        // tap wraps that again, so one answer lifts all three locks.
        same->Unlock = [first = std::move(same->Unlock), second = Lock(allLockable)] {
          first();
          second();
        };
      }
      // An unmarked command goes out only when the processor is idle, a marked one whenever no
      // equal one is found, busy or not. An ignored command never reaches MakeRequest, so it gets
      // no callback.
      if (same || (!inTurn && !_httpRequestProcessor->IsIdle())) {
        NLogger::Log("HttpRequestProcessor is busy now, ignore the request");
        return ServiceResult::Ignored;
      }
      // Read now, because userData, which inTurn points into, is moved away on the next line.
      const bool isQuiet = inTurn && inTurn->isQuiet;
      auto request = MakeRequest<HttpRequestRequest>(std::move(parameter), allLockable, std::move(userData));
      request->IsOrder = !isQuiet;
      _httpRequestProcessor->InsertRequest(std::move(request));
      return ServiceResult::Sent;
    }
    default:
      NLogger::Error("unsupported service type: {0}", ServiceTypeName(type));
      return ServiceResult::NotSupported;
  }
}

// If the processor is idle, decide runs before this returns and nothing is locked. Otherwise a
// request without a parameter takes a place in the queue, holding decide and the unlock.
void ServiceManager::SendWhenFree(const Lockables& allLockable, Delegate<void()> decide) {
  if (_httpRequestProcessor->IsIdle()) {
    decide();
    return;
  }
  auto request = std::make_shared<HttpRequestRequest>(nullptr, RequestCompletion(), std::any());
  request->Decide = std::move(decide);
  request->Unlock = Lock(allLockable);
  _httpRequestProcessor->InsertRequest(std::move(request));
}

// The returned function holds the locker and the list itself, so it unlocks what was locked even
// if _uiLocker is replaced meanwhile. Without a locker it does nothing.
std::function<void()> ServiceManager::Lock(const Lockables& allLockable) const {
  if (_uiLocker) {
    _uiLocker->Lock(allLockable);
  }
  return [locker = _uiLocker, allLockable] {
    if (locker) {
      locker->Unlock(allLockable);
    }
  };
}

static ProtocolPtr Quiet(Protocol protocol) {
  protocol.isQuiet = true;
  return std::make_shared<const Protocol>(std::move(protocol));
}

/// Locks what the request locks, and unlocks it exactly once: when it completes or when it is dropped.
template <class TRequest>
std::shared_ptr<TRequest> ServiceManager::MakeRequest(std::shared_ptr<BaseServiceParameter> parameter,
                                                      const Lockables& allLockable, std::any userData) {
  std::function<void()> unlock = Lock(allLockable);
  const auto* inTurn = std::any_cast<RequestInTurn>(&userData);
  const bool isQuiet = inTurn && inTurn->isQuiet;
  if (inTurn) {
    // Strips the mark, so that the request carries the sender's own user data. The assignment
    // destroys what inTurn points to, which is why isQuiet is read before it and the inner value
    // is first copied into a temporary.
    userData = std::any(inTurn->userData);
  }
  auto request = std::make_shared<TRequest>(parameter, RequestCompletion(), std::move(userData));
  request->Unlock = std::move(unlock);
  // The request owns this callback, so a shared pointer to the request in here would keep it alive
  // for good; hence the weak one.
  request->Callback = [this, isQuiet, weak = std::weak_ptr<TRequest>(request),
                       eventName = parameter->GetServiceEventName()](
                          bool result, const BaseServiceResponse& response, const ProtocolPtr& protocol) {
    if (const auto ended = weak.lock()) {
      // Emptying Unlock before the call keeps a second completion from unlocking again. This comes
      // ahead of the dispatch, so a listener that sends the next request locks after this lock is
      // gone.
      if (const auto unlock = std::exchange(ended->Unlock, {})) {
        unlock();
      }
    }
    // A success goes straight to the listeners. On a failure the exception handler is asked first,
    // and true from it ends the matter; a failure without a protocol is passed to it as null,
    // quiet or not.
    if (result || !DispatchException(isQuiet && protocol ? Quiet(*protocol) : protocol)) {
      DispatchCallback(eventName, result, response);
    }
  };
  return request;
}

void ServiceManager::AddResponseCallback(const std::string& eventKey, ServiceResponseCallback callback) {
  callback.MarkAsListener(eventKey);
  _allCallback[eventKey].Add(std::move(callback));
}

void ServiceManager::RemoveResponseCallback(const std::string& eventKey,
                                            const ServiceResponseCallback& callback) {
  if (const auto it = _allCallback.find(eventKey); it != _allCallback.end()) {
    it->second.Remove(callback);
  }
}

void ServiceManager::DispatchCallback(const std::string& eventKey, bool result,
                                      const BaseServiceResponse& response) {
  if (const auto it = _allCallback.find(eventKey); it != _allCallback.end()) {
    const auto listeners = it->second;  // one of them may restart the game, which empties the table
    listeners(result, response);
  }
}

bool ServiceManager::DispatchException(const ProtocolPtr& protocol) {
  return _onException && _onException(protocol);
}

void ServiceManager::DownloadAsset(const std::string& url, const std::string& savePath,
                                   DownloadCallback callback, bool downloadAsSoonAsPosible) {
  Download(*_assetServiceProcessor, url, savePath, std::move(callback), downloadAsSoonAsPosible);
}

void ServiceManager::DownloadConfig(const std::string& url, const std::string& savePath,
                                    DownloadCallback callback, bool downloadAsSoonAsPosible) {
  Download(*_configServiceProcessor, url, savePath, std::move(callback), downloadAsSoonAsPosible);
}

// No widget is locked here, and the end is told through callback rather than the listener table.
void ServiceManager::Download(AssetServiceProcessor& processor, const std::string& url,
                              const std::string& savePath, DownloadCallback callback,
                              bool downloadAsSoonAsPosible) {
  NLogger::LogChannel("ServiceManager", "url {0} savePath {1} downloadAsSoonAsPosible {2}", url, savePath,
                      downloadAsSoonAsPosible);
  auto request = std::make_shared<AssetServiceRequest>(url, savePath, std::move(callback));
  if (downloadAsSoonAsPosible) {
    processor.InsertHighPriorityRequest(std::move(request));
  } else {
    processor.InsertRequest(std::move(request));
  }
}

void ServiceManager::SetAssetDownloadQueue(int total_queue, int high_queue) {
  _assetServiceProcessor->AdjustForLowMemory(total_queue, high_queue);
}

void ServiceManager::SetAssetStrategy(std::shared_ptr<IRequestStrategy> strategy) {
  _assetServiceProcessor->SetRequestStrategy(std::move(strategy));
}

void ServiceManager::SetConfigStrategy(std::shared_ptr<IRequestStrategy> strategy) {
  _configServiceProcessor->SetRequestStrategy(std::move(strategy));
}

// The defaults stay in place for ResetHttpProcesser to bring back. SendUI uses both active
// pointers without a test, so neither argument may be null.
void ServiceManager::SetFakeProcesser(std::shared_ptr<HttpRequestProcessor> requests,
                                      std::shared_ptr<HttpLoaderProcessor> loaders) {
  _httpRequestProcessor = std::move(requests);
  _httpLoaderProcessor = std::move(loaders);
}

void ServiceManager::ResetHttpProcesser() {
  _httpRequestProcessor = _defaultHttpRequestProcessor;
  _httpLoaderProcessor = _defaultHttpLoaderProcessor;
}

}  // namespace Brimwork
