// Merging, starting and finishing of downloads.
#include "framework/service/asset_service_processor.h"

#include "engine/system/files.h"
#include "framework/core/event_manager.h"
#include "framework/core/n_logger.h"
#include "framework/service/http_api.h"
#include "framework/service/io_exception_event.h"

namespace Brimwork {
namespace {

// `more` must not be the same list as `callbacks`: a vector can't insert a range of its own
// elements.
void AddAll(std::vector<AssetServiceRequest::CallbackType>& callbacks,
            const std::vector<AssetServiceRequest::CallbackType>& more) {
  callbacks.insert(callbacks.end(), more.begin(), more.end());
}

}  // namespace

AssetServiceRequest::AssetServiceRequest(std::string downloadUrl, std::string savePath, CallbackType callback)
    : DownloadUrl(std::move(downloadUrl)), SavePath(std::move(savePath)) {
  // An empty callback is left out here, which lets FinishDownloads call each entry without a
  // check.
  if (callback) {
    Callback.push_back(std::move(callback));
  }
}

std::shared_ptr<HttpRequestData> AssetServiceRequest::HttpRequestData() {
  if (!_httpRequestData) {
    // The namespace is needed because inside this class the plain name means the method, not the
    // type.
    _httpRequestData = std::make_shared<Brimwork::HttpRequestData>();
    _httpRequestData->url = DownloadUrl;
    _httpRequestData->method = HttpMethod::Get;
    _httpRequestData->headersDict["Content-Type"] = "application/octet-stream";
  }
  return _httpRequestData;
}

// Running downloads go on even if they exceed the new total; the limits count when the next one is
// to start. With total 2 and high 1, an ordinary download starts only while none runs. If high
// reaches total, ordinary ones don't start at all.
void AssetServiceProcessor::AdjustForLowMemory(int total, int high) {
  MAX_REQUEST_COUNT = total;
  HIGH_PRIORITY_ONLY_COUNT = high;
}

void AssetServiceProcessor::InsertRequest(std::shared_ptr<AssetServiceRequest> request) {
  // A file that is running or queued as urgent needs no second download: the newcomer's callbacks
  // join it and the new request is dropped.
  for (const auto* list : {&_allProcessingRequest, &_allHighPriorityRequestQueue}) {
    for (const auto& known : *list) {
      if (known->IsSameFile(*request)) {
        AddAll(known->Callback, request->Callback);
        return;
      }
    }
  }
  for (const auto& known : _requestQueue) {
    // A marked request has already given its callbacks to an urgent one and will be dropped, so
    // callbacks added to it would never be called.
    if (known->IsSameFile(*request) && !known->CancelMark) {
      AddAll(known->Callback, request->Callback);
      return;
    }
  }
  _requestQueue.push_back(std::move(request));
}

void AssetServiceProcessor::InsertHighPriorityRequest(std::shared_ptr<AssetServiceRequest> request) {
  std::shared_ptr<AssetServiceRequest> target;
  for (const auto* list : {&_allProcessingRequest, &_allHighPriorityRequestQueue}) {
    for (const auto& known : *list) {
      // Only the first match takes the callbacks, so that nobody is told twice.
      if (!target && known->IsSameFile(*request)) {
        target = known;
        AddAll(target->Callback, request->Callback);
      }
    }
  }
  if (!target) {
    // Copied before the move below empties `request`, as the loop over the ordinary queue still
    // needs it.
    target = request;
    _allHighPriorityRequestQueue.push_back(std::move(request));
  }
  // Ordinary requests for the same file hand over their callbacks but stay in the queue;
  // BeginDownloads throws them away when it reaches them.
  for (const auto& waiting : _requestQueue) {
    if (waiting->IsSameFile(*target) && !waiting->CancelMark) {
      AddAll(target->Callback, waiting->Callback);
      waiting->CancelMark = true;
    }
  }
}

void AssetServiceProcessor::Tick(float delta) {
  // Walks a copy, so a change of the list during a requestor's Tick can't break the loop or
  // destroy a request in use.
  for (const auto& request : std::vector(_allProcessingRequest)) {
    request->HttpRequestor->Tick(delta);
  }
  // Starting comes before finishing, so a place that FinishDownloads frees is filled on the next
  // Tick.
  BeginDownloads();
  FinishDownloads();
}

void AssetServiceProcessor::BeginDownloads() {
  const auto running = [this] { return static_cast<int>(_allProcessingRequest.size()); };
  while (running() < MAX_REQUEST_COUNT) {
    std::shared_ptr<AssetServiceRequest> request;
    if (!_allHighPriorityRequestQueue.empty()) {
      request = std::move(_allHighPriorityRequestQueue.back());
      _allHighPriorityRequestQueue.pop_back();
      NLogger::Log("~~ pop asset " + request->DownloadUrl + " Get");
    } else if (!_requestQueue.empty() && running() < MAX_REQUEST_COUNT - HIGH_PRIORITY_ONLY_COUNT) {
      // With the defaults, 5 - 2 = 3: an ordinary download starts while at most two run, whatever
      // their kind. The other two places are left to urgent ones.
      request = TakeFirst(_requestQueue);
    } else {
      return;
    }
    // A dropped request takes no place, so the loop goes straight on to the next.
    if (!request->CancelMark) {
      Begin(request);
    }
  }
}

void AssetServiceProcessor::Begin(const std::shared_ptr<AssetServiceRequest>& request) {
  // This list keeps the request alive while it runs, since the reply's delegate holds it weakly.
  // FinishDownloads also ignores responses whose request isn't listed here.
  _allProcessingRequest.push_back(request);
  const std::string& url = request->DownloadUrl;
  // The part after the last slash names the requestor: "a/b/c.bin" gives "c.bin". Without a slash,
  // npos + 1 wraps to 0 and the whole URL is taken.
  request->HttpRequestor =
      std::make_shared<HttpRequestor>(_networkAgent, url.substr(url.find_last_of('/') + 1), std::string());
  NLogger::Log("~~ download asset " + url + " Get");
  // The request owns its requestor, so a strong pointer in the delegate could close a ring that is
  // never freed. The delegate just queues the response; callbacks run later, in FinishDownloads.
  request->HttpRequestor->DoRequest(
      request->HttpRequestData(), _requestStrategy,
      Delegate<void(ProtocolPtr, int64_t)>::While(
          this, [this, weak = std::weak_ptr(request)](const ProtocolPtr& protocol, int64_t) {
            if (const auto finished = weak.lock()) {
              InsertResponse({finished, protocol ? protocol->download : nullptr});
            }
          }));
}

void AssetServiceProcessor::FinishDownloads() {
  while (!_responseQueue.empty()) {
    const AssetServiceResponse response = TakeFirst(_responseQueue);
    const auto& request = response.AssetServiceRequest;
    // Zero means that Reset has removed the request or that it was answered before. Removing it
    // ahead of the callbacks also lets a callback ask for the same file again: that starts a new
    // request instead of growing the list being walked below.
    if (std::erase(_allProcessingRequest, request) == 0) {
      NLogger::LogChannel("Asset Processor", "ignore loader response");
      continue;
    }
    const auto& data = response.HttpResponseData;
    const bool success = data && data->responseCode == HttpStatusOk;
    NLogger::LogChannel("Asset Processor", "Asset Download Result : {0} {1} {2}", success,
                        request->DownloadUrl, request->SavePath);
    // The file is written before the callbacks run, so they find it in place. A failed download
    // leaves an existing file untouched.
    if (success && !request->SavePath.empty() &&
        !engine::ReplaceFile(request->SavePath, data->responseContent)) {
      RaiseEvent(IOExceptionEvent(IOExceptionEvent::Exception::Write));
      return;
    }
    for (const auto& callback : request->Callback) {
      callback(success, data);
    }
  }
}

/// Running downloads end, too: they would tell whoever asked for them before the restart.
void AssetServiceProcessor::Reset() {
  _allHighPriorityRequestQueue.clear();
  // The member is emptied before any requestor is reset, so a response that still arrives finds
  // its request gone.
  for (const auto& request : std::exchange(_allProcessingRequest, {})) {
    request->HttpRequestor->Reset();
  }
  BaseServiceProcessor::Reset();
}

}  // namespace Brimwork
