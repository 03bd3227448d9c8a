// Downloads of content files: ordinary ones in turn, urgent ones first, each file once however many ask for
// it.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "framework/service/http_requestor.h"
#include "framework/service/service_processor.h"

namespace Brimwork {

class AssetServiceRequest : public Managed {
 public:
  using CallbackType = Delegate<void(bool success, std::shared_ptr<HttpResponseData> data)>;

  AssetServiceRequest(std::string downloadUrl, std::string savePath, CallbackType callback);

  bool IsSameFile(const AssetServiceRequest& other) const {
    return DownloadUrl == other.DownloadUrl && SavePath == other.SavePath;
  }
  /// The request record, made on the first call.
  std::shared_ptr<Brimwork::HttpRequestData> HttpRequestData();

  bool CancelMark = false;  // merged into an urgent one: dropped when its turn comes
  std::string DownloadUrl;
  std::string SavePath;  // empty: the file isn't written
  std::shared_ptr<Brimwork::HttpRequestor> HttpRequestor;
  std::vector<CallbackType> Callback;  // everybody who asked for the file

 private:
  std::shared_ptr<Brimwork::HttpRequestData> _httpRequestData;
};

struct AssetServiceResponse {
  std::shared_ptr<Brimwork::AssetServiceRequest> AssetServiceRequest;
  std::shared_ptr<Brimwork::HttpResponseData> HttpResponseData;  // none when the exchange was given up
};

class AssetServiceProcessor : public BaseServiceProcessor<AssetServiceRequest, AssetServiceResponse> {
 public:
  int HIGH_PRIORITY_ONLY_COUNT = 2;  // places held back for urgent downloads
  int MAX_REQUEST_COUNT = 5;

  explicit AssetServiceProcessor(std::shared_ptr<INetworkAgent> agent) : _networkAgent(std::move(agent)) {}

  void AdjustForLowMemory(int total, int high);
  void InsertRequest(std::shared_ptr<AssetServiceRequest> request) override;
  void InsertHighPriorityRequest(std::shared_ptr<AssetServiceRequest> request);
  void Tick(float delta) override;
  void Reset() override;

 private:
  void BeginDownloads();
  void Begin(const std::shared_ptr<AssetServiceRequest>& request);
  void FinishDownloads();

  /// The last one starts first.
  std::vector<std::shared_ptr<AssetServiceRequest>> _allHighPriorityRequestQueue;
  std::vector<std::shared_ptr<AssetServiceRequest>> _allProcessingRequest;
  std::shared_ptr<INetworkAgent> _networkAgent;
};

}  // namespace Brimwork
