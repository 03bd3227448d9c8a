// The two queues of requests: commands that change state go one at a time, queries up to five at once.
#pragma once

#include <any>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "framework/service/http_requestor.h"
#include "framework/service/service_parameter.h"
#include "framework/service/service_processor.h"

namespace Brimwork {

/// A request on its way through a processor.
class HttpServiceRequest : public Managed {
 public:
  HttpServiceRequest(std::shared_ptr<BaseServiceParameter> parameter, RequestCompletion callback,
                     std::any userData)
      : Parameter(std::move(parameter)), Callback(std::move(callback)), UserData(std::move(userData)) {
    ++_underWay;
  }
  ~HttpServiceRequest() { --_underWay; }

  /// Commands and queries without a result, be they on their way or waiting to be sent again.
  static int CountUnderWay() { return _underWay; }

  std::shared_ptr<BaseServiceParameter> Parameter;
  RequestCompletion Callback;
  std::any UserData;
  /// Frees what was locked for this request, when it is dropped without an answer.
  std::function<void()> Unlock;
  std::shared_ptr<Brimwork::HttpRequestor> HttpRequestor;

  /// The encoded request, built once: every attempt sends the same body.
  std::shared_ptr<HttpRequestData> GetHttpRequestData();

  /// Ends the request without an answer and without telling its listeners.
  void Drop();

  int64_t SequenceNumber = 0;  // commands only

 private:
  static inline int _underWay = 0;

  std::shared_ptr<HttpRequestData> _httpRequestData;
};

class HttpRequestRequest : public HttpServiceRequest {
 public:
  using HttpServiceRequest::HttpServiceRequest;

  /// False for what the game asks by itself.
  bool IsOrder = true;
  /// In place of a parameter: what to send is decided only when its turn comes.
  Delegate<void()> Decide;
  float SecondsUnderWay = 0;  // since the player's tap
};

class HttpLoaderRequest : public HttpServiceRequest {
 public:
  using HttpServiceRequest::HttpServiceRequest;
};

struct HttpRequestResponse {
  std::shared_ptr<HttpRequestRequest> HttpRequestServiceRequest;
  int64_t SequenceNumber = 0;
  ProtocolPtr Protocol;
  int64_t ResponseCode = 0;
};

struct HttpLoaderResponse {
  std::shared_ptr<HttpLoaderRequest> HttpLoaderServiceRequest;
  ProtocolPtr Protocol;
  int64_t ResponseCode = 0;
  bool HasBegun = false;
};

class HttpRequestProcessor : public BaseServiceProcessor<HttpRequestRequest, HttpRequestResponse> {
 public:
  explicit HttpRequestProcessor(std::shared_ptr<INetworkAgent> agent) : _networkAgent(std::move(agent)) {}

  /// False from the moment an order of the player's is queued until its answer is being applied.
  bool IsIdle() const;
  /// The request under way for the same operation with the same arguments; null without one.
  std::shared_ptr<HttpRequestRequest> FindSame(const BaseServiceParameter& parameter) const;
  void InsertRequest(std::shared_ptr<HttpRequestRequest> request) override;
  void Tick(float delta) override;
  void Reset() override;

 protected:
  int64_t GenerateSequenceNumber() { return ++_sequenceNumber; }
  void TickRequestQueue();
  void TickResponseQueue();
  void OnHttpResponse(int64_t sequenceNumber, ProtocolPtr protocol, int64_t responseCode);

 private:
  static constexpr float LongWait = 5;  // seconds

  /// A command for which `test` holds, be it queued, on its way, or answered and not yet applied.
  template <class Test>
  std::shared_ptr<HttpRequestRequest> Find(Test test) const;
  void Decide(const std::shared_ptr<HttpRequestRequest>& request);
  void CountWait(float delta);
  void SetWaitLong(bool isLong);

  /// Where a request that is decided just now puts what it sends: before all that was tapped later.
  std::optional<size_t> _decidedPlace;
  bool _isGivenUp = false;
  bool _isWaitLong = false;
  std::shared_ptr<HttpRequestRequest> _currentRequest;
  std::shared_ptr<INetworkAgent> _networkAgent;
  int64_t _sequenceNumber = 0;
};

class HttpLoaderProcessor : public BaseServiceProcessor<HttpLoaderRequest, HttpLoaderResponse> {
 public:
  static constexpr size_t MaxRequests = 5;

  explicit HttpLoaderProcessor(std::shared_ptr<INetworkAgent> agent) : _networkAgent(std::move(agent)) {}

  void Tick(float delta) override;
  void Reset() override;

 protected:
  void TickRequestQueue();
  void TickResponseQueue();
  void OnResponse(const std::shared_ptr<HttpLoaderRequest>& request, ProtocolPtr protocol,
                  int64_t responseCode);

 private:
  std::vector<std::shared_ptr<HttpLoaderRequest>> _allRequest;  // under way, their listeners' calls included
  std::shared_ptr<INetworkAgent> _networkAgent;
};

}  // namespace Brimwork
