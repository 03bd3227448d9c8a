// The tutorial's offline server: during a new player's first minutes, requests are answered on the device
// from recorded exchanges, in the next frame and by the road that real answers take.
#pragma once

#include <map>
#include <memory>
#include <string>

#include "base/json.h"
#include "framework/core/manager.h"
#include "framework/core/singleton.h"
#include "framework/service/http_processors.h"

/// One recorded exchange.
struct RequestSequence {
  std::string id;  // of the tutorial node that it belongs to
  Json request;
  Json response;
  std::string delayPush;  // a push that follows the answer; empty without one
  float delayTime = 0;    // seconds

  /// Applies the answer and its push without a request, as they were recorded.
  void Replay() const;
};

class FakeHttpData : public Singleton<FakeHttpData>, public IManager {
 public:
  /// Reads the recordings. Of two for one request the first counts.
  void Initialize(const std::shared_ptr<BrimObject>& config) override;
  void Reset() override;
  void Release() override;

  /// The exchange for an encoded request, its jobs beginning now and its push under way; null without one. A
  /// command is known by its arguments, else by its operation; a query by its method.
  const RequestSequence* GetResponse(const std::string& request);
  const RequestSequence* GetResponseById(const std::string& id) const;

 private:
  std::shared_ptr<RequestSequence> Find(const Json& request) const;

  std::map<std::string, std::shared_ptr<RequestSequence>> allRecords;
  std::map<std::string, std::shared_ptr<RequestSequence>> allRecordByIds;
};

class FakeHttpRequestProcessor : public HttpRequestProcessor {
 public:
  FakeHttpRequestProcessor() : HttpRequestProcessor(nullptr) {}
  void InsertRequest(std::shared_ptr<HttpRequestRequest> request) override;
};

class FakeHttpLoaderProcessor : public HttpLoaderProcessor {
 public:
  FakeHttpLoaderProcessor() : HttpLoaderProcessor(nullptr) {}
  void InsertRequest(std::shared_ptr<HttpLoaderRequest> request) override;
};
