// Queued, under way, answered, applied.
#include "framework/service/http_processors.h"

#include <algorithm>

#include "framework/service/response_processor.h"

namespace Brimwork {

// Moves requests from a queue through sending to a queue of responses, one step per Tick call or
// several. HttpRequestProcessor sends one command at a time and matches its answer by sequence
// number, while HttpLoaderProcessor runs several queries side by side and matches by request
// object. The requestor's callback just queues the response; TickResponseQueue later hands it to
// the strategy with the listener's callback. Reset drops what is left without calling listeners. A
// command's sequence number must be set before its request data is first built, because the
// encoded body is kept.
std::shared_ptr<HttpRequestData> HttpServiceRequest::GetHttpRequestData() {
  if (!_httpRequestData) {
    _httpRequestData = std::make_shared<HttpRequestData>();
    _httpRequestData->url = Parameter->GetUrl();
    _httpRequestData->requestContent = Parameter->Encode(SequenceNumber);
    Parameter->GetHttpHeader(_httpRequestData->headersDict);
  }
  return _httpRequestData;
}

void HttpServiceRequest::Drop() {
  if (HttpRequestor) {
    HttpRequestor->Reset();
  }
  // Emptied before the call, so the lock is freed once even if Drop runs again.
  if (const auto unlock = std::exchange(Unlock, {})) {
    unlock();
  }
}

template <class Test>
std::shared_ptr<HttpRequestRequest> HttpRequestProcessor::Find(Test test) const {
  if (_currentRequest && test(*_currentRequest)) {
    return _currentRequest;
  }
  for (const auto& request : _requestQueue) {
    if (test(*request)) return request;
  }
  // A response that TickResponseQueue has taken out is no longer found, so IsIdle can already be
  // true inside that command's own callback.
  for (const HttpRequestResponse& response : _responseQueue) {
    if (test(*response.HttpRequestServiceRequest)) return response.HttpRequestServiceRequest;
  }
  return nullptr;
}

bool HttpRequestProcessor::IsIdle() const {
  return !Find([](const HttpRequestRequest& request) { return request.IsOrder; });
}

std::shared_ptr<HttpRequestRequest> HttpRequestProcessor::FindSame(
    const BaseServiceParameter& parameter) const {
  return Find([&parameter](const HttpRequestRequest& request) {
    // An entry with Decide may have no parameter yet. Encoding both with number 0 keeps differing
    // sequence numbers out of the comparison.
    return request.Parameter && request.Parameter->GetServiceEventName() == parameter.GetServiceEventName() &&
           request.Parameter->Encode(0) == parameter.Encode(0);
  });
}

void HttpRequestProcessor::InsertRequest(std::shared_ptr<HttpRequestRequest> request) {
  // While a request is being decided, its additions go to the front in their own order: with B and
  // C waiting, adding X and then Y gives X, Y, B, C. Otherwise the request goes to the end.
  const size_t place = _decidedPlace ? (*_decidedPlace)++ : _requestQueue.size();
  _requestQueue.insert(_requestQueue.begin() + static_cast<std::ptrdiff_t>(place), std::move(request));
}

void HttpRequestProcessor::Tick(float delta) {
  // The local copy keeps the request alive while its requestor ticks, as an answer clears
  // _currentRequest.
  if (const auto request = _currentRequest) {
    request->HttpRequestor->Tick(delta);
  }
  CountWait(delta);
  // Runs before the responses, so the next command can go out before the previous answer is
  // applied. Entries with Decide wait for that answer instead.
  TickRequestQueue();
  TickResponseQueue();
}

/// Each order may be answered soon, and yet the last of several waits for long.
void HttpRequestProcessor::CountWait(float delta) {
  if (_isGivenUp) {
    return;
  }
  bool isWaitLong = false;
  const auto count = [&isWaitLong, delta](HttpRequestRequest& request) {
    // Time in the queue counts as well: if three orders queued together take 2 seconds each, the
    // third passes 5 seconds while it is under way.
    request.SecondsUnderWay += delta;
    isWaitLong |= request.IsOrder && request.SecondsUnderWay >= LongWait;
  };
  if (_currentRequest) {
    count(*_currentRequest);
  }
  for (const auto& request : _requestQueue) {
    count(*request);
  }
  SetWaitLong(isWaitLong);
}

void HttpRequestProcessor::SetWaitLong(bool isLong) {
  if (isLong != std::exchange(_isWaitLong, isLong)) {
    _requestStrategy->OnWaitChanged(isLong);
  }
}

void HttpRequestProcessor::Decide(const std::shared_ptr<HttpRequestRequest>& request) {
  if (const auto unlock = std::exchange(request->Unlock, {})) {
    unlock();
  }
  // As long as this is set, InsertRequest puts requests at the front. The guard below resets it on
  // leaving, since its deleter runs even for a null pointer.
  _decidedPlace = 0;
  // After an exception, too.
  const std::shared_ptr<void> end(nullptr, [this](void*) { _decidedPlace.reset(); });
  request->Decide();
}

void HttpRequestProcessor::TickRequestQueue() {
  // Nothing goes out behind the box that says that the connection is lost.
  if (_currentRequest || _requestQueue.empty() || _isGivenUp) {
    return;
  }
  if (_requestQueue.front()->Decide) {
    if (_responseQueue.empty()) {  // the answer before may change what is decided
      Decide(TakeFirst(_requestQueue));
    }
    return;
  }
  _currentRequest = TakeFirst(_requestQueue);
  const auto request = _currentRequest;
  request->SequenceNumber = GenerateSequenceNumber();
  request->HttpRequestor = std::make_shared<HttpRequestor>(
      _networkAgent, request->Parameter->GetService() + ":" + request->Parameter->GetMethod(),
      std::to_string(request->SequenceNumber));
  request->HttpRequestor->DoRequest(
      request->GetHttpRequestData(), _requestStrategy,
      Delegate<void(ProtocolPtr, int64_t)>::While(
          this, [this, number = request->SequenceNumber](ProtocolPtr protocol, int64_t responseCode) {
            OnHttpResponse(number, std::move(protocol), responseCode);
          }));
}

void HttpRequestProcessor::OnHttpResponse(int64_t sequenceNumber, ProtocolPtr protocol,
                                          int64_t responseCode) {
  if (_currentRequest && _currentRequest->SequenceNumber == sequenceNumber) {
    // No protocol and code 0 is how an exchange ends that ran out of attempts. From then on
    // nothing is sent and waits aren't counted until Reset.
    _isGivenUp = !protocol && responseCode == 0;
    // Moving the command out of _currentRequest frees the line for the next one.
    InsertResponse(
        {std::exchange(_currentRequest, nullptr), sequenceNumber, std::move(protocol), responseCode});
  }
}

void HttpRequestProcessor::TickResponseQueue() {
  while (!_responseQueue.empty()) {
    const HttpRequestResponse response = TakeFirst(_responseQueue);
    const HttpRequestRequest& request = *response.HttpRequestServiceRequest;
    _requestStrategy->ProcessResponse(request.Parameter, response.Protocol, response.ResponseCode,
                                      request.Callback, request.UserData);
  }
}

void HttpRequestProcessor::Reset() {
  // Collected before the queues are reset, or nothing would be left to drop.
  std::vector<std::shared_ptr<HttpRequestRequest>> dropped(_requestQueue.begin(), _requestQueue.end());
  if (_currentRequest) {
    dropped.push_back(std::exchange(_currentRequest, nullptr));
  }
  for (const HttpRequestResponse& response : _responseQueue) {
    dropped.push_back(response.HttpRequestServiceRequest);
  }
  BaseServiceProcessor::Reset();
  _sequenceNumber = 0;
  _isGivenUp = false;
  SetWaitLong(false);
  // Comes last, so that Unlock functions meet a processor that is already reset, and what they
  // queue isn't wiped.
  for (const auto& request : dropped) {
    request->Drop();
  }
}

void HttpLoaderProcessor::Tick(float delta) {
  // Iterates over a copy, so that a change to _allRequest during a tick can't break the loop.
  for (const auto& request : std::vector(_allRequest)) {
    request->HttpRequestor->Tick(delta);
  }
  TickRequestQueue();
  TickResponseQueue();
}

void HttpLoaderProcessor::TickRequestQueue() {
  // A query keeps its place until its answer is applied. Of seven queued, five go out, and the
  // sixth follows on the tick after one of them is done.
  while (!_requestQueue.empty() && _allRequest.size() < MaxRequests) {
    const auto request = TakeFirst(_requestQueue);
    _allRequest.push_back(request);
    request->HttpRequestor = std::make_shared<HttpRequestor>(
        _networkAgent, request->Parameter->GetService() + ":" + request->Parameter->GetMethod(),
        std::string());
    request->HttpRequestor->DoRequest(
        request->GetHttpRequestData(), _requestStrategy,
        Delegate<void(ProtocolPtr, int64_t)>::While(
            this, [this, weak = std::weak_ptr(request)](ProtocolPtr protocol, int64_t responseCode) {
              // The request owns the requestor, which holds this callback; a strong pointer here
              // would close a cycle.
              if (const auto answered = weak.lock()) {
                OnResponse(answered, std::move(protocol), responseCode);
              }
            }));
  }
}

void HttpLoaderProcessor::OnResponse(const std::shared_ptr<HttpLoaderRequest>& request, ProtocolPtr protocol,
                                     int64_t responseCode) {
  InsertResponse({request, std::move(protocol), responseCode});
}

void HttpLoaderProcessor::TickResponseQueue() {
  while (!_responseQueue.empty()) {
    HttpLoaderResponse response = TakeFirst(_responseQueue);
    const auto& request = response.HttpLoaderServiceRequest;
    if (std::find(_allRequest.begin(), _allRequest.end(), request) == _allRequest.end()) {
      continue;  // sent before a reset
    }
    // An answer with a beginning takes two ticks: the first applies the beginning, the second the
    // rest. It goes back to the front, marked, before the beginning is processed, so it keeps its
    // turn, and the answers behind it wait too.
    if (response.Protocol && !response.Protocol->beginning.IsNull() &&
        !std::exchange(response.HasBegun, true)) {
      _responseQueue.push_front(response);
      ResponseProcessor::ProcessBeginning(*response.Protocol);
      return;
    }
    _requestStrategy->ProcessResponse(request->Parameter, response.Protocol, response.ResponseCode,
                                      request->Callback, request->UserData);
    // Erasing by value does no harm if a listener has reset the processor meanwhile.
    std::erase(_allRequest, request);
  }
}

void HttpLoaderProcessor::Reset() {
  std::vector<std::shared_ptr<HttpLoaderRequest>> dropped(_requestQueue.begin(), _requestQueue.end());
  // Answered queries are still in _allRequest, so the response queue needn't be searched here.
  dropped.insert(dropped.end(), _allRequest.begin(), _allRequest.end());
  BaseServiceProcessor::Reset();
  _allRequest.clear();
  for (const auto& request : dropped) {
    request->Drop();
  }
}

}  // namespace Brimwork
