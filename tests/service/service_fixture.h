// The whole service layer, ticked by hand, with requests and strategies as simple as they can be.
#pragma once

#include <gmock/gmock.h>

#include <chrono>
#include <functional>
#include <string>
#include <thread>
#include <vector>

#include "base/json.h"
#include "engine/frame.h"
#include "framework/core/game_facade.h"
#include "framework/core/task_manager.h"
#include "framework/realtime/lyr_api.h"
#include "framework/service/database_manager.h"
#include "framework/service/encryptor.h"
#include "framework/service/http_requestor.h"
#include "framework/service/io_manager.h"
#include "framework/service/response_processor.h"
#include "framework/service/service_manager.h"

/// A request that carries one number.
class NumberParameter : public ServiceParameter {
 public:
  NumberParameter(const std::string& url, ServiceType type, const std::string& method, int64_t value = 0)
      : ServiceParameter("Test", method, url), number(value), _type(type) {}

  // The service is fixed to "Test", so a method "Get" is heard under "Test:Get", the name that
  // Listen has to be given.
  std::string GetServiceEventName() const override { return GetService() + ":" + GetMethod(); }
  ServiceType GetServiceType() const override { return _type; }

  int64_t number;

 protected:
  void WriteArguments(Json& arguments) const override { arguments.Set("number", number); }

 private:
  ServiceType _type;
};

/// Six tries of five seconds, as the game has them, and a note of giving up.
class PatientStrategy : public IRequestStrategy {
 public:
  TimeOut GetRequestTimeOut(const HttpRequestor& requestor) override {
    // With mostTries at 6, a requestor that has tried five times gets another try; at six
    // needRetry turns false and givenUp rises by one.
    const bool isOver = requestor.AlreadyTryTimes() >= mostTries;
    givenUp += isOver;
    return {.needRetry = !isOver, .timeOut = 5, .reusePrevious = reusePrevious};
  }
  bool IsLockTimeout(const ProtocolPtr& protocol, int64_t responseCode) override {
    return ResponseProcessor::GetServiceResponseCode(protocol, responseCode) == 4;
  }
  bool FixServiceToken(const ProtocolPtr& protocol, int64_t responseCode) override {
    return ResponseProcessor::FixServiceToken(protocol, responseCode);
  }
  bool IsRetryImmediately() override { return false; }
  // The parsed answer comes back from the worker, so it reaches the handlers only in a later Tick.
  // Step waits for that.
  bool IsParseProtocolAsync() override { return true; }
  ProtocolPtr ParseProtocol(const std::shared_ptr<HttpResponseData>& response) override {
    return ResponseProcessor::ParseProtocol(response);
  }
  void FixRequestToken(HttpRequestData& request) override { ResponseProcessor::FixRequestToken(request); }
  void SendRumStatistics(const RumStatistics& attempt) override { attempts.push_back(attempt); }
  void ProcessResponse(const std::shared_ptr<BaseServiceParameter>& parameter, const ProtocolPtr& protocol,
                       int64_t responseCode, const RequestCompletion& callback,
                       const std::any& userData) override {
    ResponseProcessor::ProcessHttpResponse(parameter, protocol, responseCode, callback, userData);
  }

  void OnWaitChanged(bool isLong) override { isWaitLong = isLong; }

  int mostTries = 6;
  bool reusePrevious = true;
  bool isWaitLong = false;
  int givenUp = 0;
  std::vector<RumStatistics> attempts;
};

// A download is content, not an envelope: there is no code or token to read in it, so both checks
// say no. With nothing to parse, no worker is needed either.
class DownloadStrategy : public PatientStrategy {
 public:
  bool IsLockTimeout(const ProtocolPtr&, int64_t) override { return false; }
  bool FixServiceToken(const ProtocolPtr&, int64_t) override { return false; }
  bool IsParseProtocolAsync() override { return false; }
  ProtocolPtr ParseProtocol(const std::shared_ptr<HttpResponseData>& response) override {
    // The response itself is handed on beside an empty first member. A null response stays null,
    // so that a failure is not taken for an empty file.
    return response ? std::make_shared<const Protocol>(Protocol{{}, response}) : nullptr;
  }
};

/// A transport that answers when the test says so.
class ManualHttpApi : public IHttpApi {
 public:
  // Tests raise received by hand to play a download in progress. Cancel only leaves a mark: the
  // callback stays in place, and a cancelled operation can still be answered late.
  struct Operation : IHttpAsyncOperation {
    int64_t Received() const override { return received; }
    void Cancel() override { isCancelled = true; }
    int64_t received = 0;
    bool isCancelled = false;
  };
  struct Exchange {
    HttpRequestData request;
    Callback callback;
    std::shared_ptr<Operation> operation = std::make_shared<Operation>();
  };

  // Nothing is answered here. The position in sent is the order of sending, and a retry is
  // appended as an exchange of its own, so the second try of a lone request is sent[1].
  std::shared_ptr<IHttpAsyncOperation> Send(const HttpRequestData& request, Callback callback) override {
    sent.push_back({request, std::move(callback)});
    return sent.back().operation;
  }
  bool IsThreadSupported() const override { return false; }
  void SetEnableProxy(bool) override {}
  void SetProxyIP(const std::string&) override {}
  void SetProxyPort(int) override {}
  void Release() override {}

  // Runs the callback at once, inside this call. The index must belong to a request that has
  // already gone out, so tests let some frames run first. Any status but 200 is told as a failure,
  // with the body still attached.
  void Answer(size_t index, const std::string& body, int64_t status = 200) {
    const auto data = std::make_shared<HttpResponseData>();
    data->responseCode = status;
    data->responseContent = body;
    sent[index].callback(status == 200, data);
  }

  std::vector<Exchange> sent;
};

class ManualAgent : public INetworkAgent {
 public:
  std::shared_ptr<IHttpApi> Http() override { return api; }
  std::shared_ptr<Lyr::ILyrApi> Lyr() override { return lyr; }
  std::shared_ptr<Lyr::ILyrApi> lyr = std::make_shared<Lyr::LyrApi>();
  std::shared_ptr<ManualHttpApi> api = std::make_shared<ManualHttpApi>();
};

/// Counts locks: zero at the end of a test means that the player can go on.
class CountingLocker : public IServiceUILocker {
 public:
  // A missing list counts as one lock and an empty list as none; a list of three is one as well.
  // Unlock has to use the same rule, or the sum would not return to zero.
  void Lock(const Lockables& list) override { locks += !list || !list->empty(); }
  void Unlock(const Lockables& list) override { locks -= !list || !list->empty(); }
  int locks = 0;
};

// Members are built before SetUp and shared with the services, so a test can change a strategy or
// answer through the agent while requests are running. The services themselves are a singleton:
// what a test leaves in them would reach the next one.
class ServiceTest : public testing::Test {
 protected:
  void SetUp() override {
    AesCoder::Initialize();
    TaskManager::Instance().Initialize();
    DatabaseManager::Instance().Initialize(nullptr);
    const auto config = std::make_shared<ServiceManagerConfig>();
    config->NetworkAgent = agent;
    config->UILocker = locker;
    // Commands and loaders share one strategy, so its givenUp and attempts count both kinds
    // together.
    config->RequestStrategy = strategy;
    config->LoaderStrategy = strategy;
    config->AssetStrategy = downloads;
    config->ConfigStrategy = downloads;
    // Reads the flag at the time of the call, so a test may change it midway.
    config->OnException = [this](const ProtocolPtr&) { return isConsumed; };
    services.Initialize(config);
  }

  void TearDown() override {
    // The services are emptied before the task manager goes, and the locks are counted last, so
    // that those released by the reset are included.
    services.Reset();
    services.Release();
    services.Token.clear();
    TaskManager::Instance().Release();
    agent->api->sent.clear();  // callbacks hold their requestors, which hold the agent
    EXPECT_EQ(locker->locks, 0);
  }

  /// Frames of a sixtieth of a second. No time passes while the background worker has something to do.
  void Run(float seconds) {
    for (float time = 0; time < seconds; time += Frame) {
      Step();
    }
  }

  // The condition is checked before each frame and once more after the last, so one that already
  // holds costs no frame. The default limit is 20,000 / 60, about 333 seconds of game time; then
  // the result is false and the caller has to check it.
  bool RunUntil(const std::function<bool()>& isDone, int frames = 20'000, float frame = Frame) {
    for (int i = 0; i < frames && !isDone(); ++i) {
      Step(frame);
    }
    return isDone();
  }

  void Step(float seconds = Frame) {
    engine::Step(seconds);
    GameFacade::Instance().Tick(seconds);
    // Only the first Tick carries time. At least one more follows with zero, even when the worker
    // looks idle, so that what it has just finished is delivered within this step.
    do {
      std::this_thread::sleep_for(std::chrono::microseconds(300));
      GameFacade::Instance().Tick(0);
    } while (TaskManager::Instance().IsBusy());
  }

  /// Listens for an operation and notes what each answer carried.
  void Listen(const std::string& name) {
    // A note reads "Test:Set ok {}" or "Test:Get failed null": name, result and payload in one
    // string.
    services.AddResponseCallback(name, [this, name](bool result, const BaseServiceResponse& response) {
      heard.push_back(name + (result ? " ok " : " failed ") + response.payload.Write());
    });
  }

  static constexpr float Frame = 1.0f / 60;
  ServiceManager& services = ServiceManager::Instance();
  std::shared_ptr<ManualAgent> agent = std::make_shared<ManualAgent>();
  std::shared_ptr<CountingLocker> locker = std::make_shared<CountingLocker>();
  std::shared_ptr<PatientStrategy> strategy = std::make_shared<PatientStrategy>();
  std::shared_ptr<DownloadStrategy> downloads = std::make_shared<DownloadStrategy>();
  std::vector<std::string> heard;
  bool isConsumed = false;
};
