// Finds recorded answers, and moves their jobs to the present.
#include "game/features/guidance/tutorial/fake_http_data.h"

#include <algorithm>

#include "framework/assets/asset_manager.h"
#include "framework/core/coroutine_manager.h"
#include "framework/core/n_logger.h"
#include "framework/core/server_time.h"
#include "framework/core/time_utils.h"
#include "framework/service/http_api.h"
#include "framework/service/response_processor.h"

namespace {

/// Stands for the request when a recorded answer is applied without one.
class TutorialServiceParameter : public ServiceParameter {
 public:
  explicit TutorialServiceParameter(std::string serviceName)
      : ServiceParameter({}, {}, {}), _serviceName(std::move(serviceName)) {}
  std::string GetServiceEventName() const override { return _serviceName; }
  ServiceType GetServiceType() const override { return ServiceType::REQUEST; }

 private:
  std::string _serviceName;
};

std::string RequestTrim(const Json& request) {
  // This text is the key of allRecords. A command with the arguments {"id":5} is known by just
  // that text, so the arguments must be written alike to match; any other request is known by its
  // method alone.
  const std::string method = request["method"].AsText();
  return method == "Commit" ? request["param"]["args"].Write() : method;
}

/// A job's end is the member that follows its start.
void ResponseTrim(Json& response, int64_t now) {
  const auto members = response.Members();
  for (size_t i = 0; i < members.size(); ++i) {
    Json& start = members[i].value;
    // Relies on the order of members in the recording. A start that is the last member, or that
    // isn't an integer, stays as it is.
    if (members[i].Key() == "time_start" && i + 1 < members.size() && start.IsInteger()) {
      Json& end = members[i + 1].value;
      // Keeps the length of the job: with start 1000, end 1600 and now 5000, the end becomes 5600
      // and the start 5000. The end goes first because it needs the old start. The length
      // survives, so the same answer can be moved again later.
      end = now + end.AsInt() - start.AsInt();
      start = now;
    }
    ResponseTrim(start, now);
  }
  // Jobs may also stand in lists, at any depth.
  for (Json& item : response.Items()) {
    ResponseTrim(item, now);
  }
}

void ProcessRecorded(const RequestSequence& record, const std::shared_ptr<BaseServiceParameter>& parameter,
                     const RequestCompletion& callback, const std::any& userData) {
  const auto answer = std::make_shared<HttpResponseData>();
  // 200 is HTTP's code for success, so the recording passes for an answer that arrived well.
  answer->responseCode = 200;
  answer->responseContent = record.response.Write();
  answer->url = parameter->GetUrl();
  ResponseProcessor::ProcessHttpResponse(parameter, ResponseProcessor::ParseProtocol(answer),
                                         answer->responseCode, callback, userData);
}

/// In the next frame: whoever sends a request only says afterwards what follows its answer.
engine::Routine AnswerOffline(std::shared_ptr<HttpServiceRequest> request) {
  // The request is held by value, so it stays alive while the coroutine waits, even if its sender
  // lets go of it.
  co_await engine::NextFrame();
  if (const auto* record =
          FakeHttpData::Instance().GetResponse(request->GetHttpRequestData()->requestContent)) {
    ProcessRecorded(*record, request->Parameter, request->Callback, request->UserData);
    co_return;
  }
  NLogger::Warn("can not match {0}", request->Parameter->GetServiceEventName());
  request->Drop();  // frees what it has locked
}

engine::Routine PushLater(std::string push, float seconds) {
  // The push is a copy of its own, so it outlasts the record if the recordings are read anew
  // during the wait.
  co_await engine::Seconds(seconds);
  ResponseProcessor::ProcessLyrResponse(push);
}

}  // namespace

void RequestSequence::Replay() const {
  const std::string operation = request["param"]["op"].AsText();
  // A query has no operation and so no event name to be applied under; it is passed over, along
  // with its push.
  if (operation.empty()) {
    return;
  }
  // The operation takes the place of the request's event name, and the callback does nothing
  // because nobody waits for the answer. The push follows at once, without delayTime.
  ProcessRecorded(*this, std::make_shared<TutorialServiceParameter>(operation), [](auto&&...) {}, {});
  if (!delayPush.empty()) {
    ResponseProcessor::ProcessLyrResponse(delayPush);
  }
}

void FakeHttpData::Initialize(const std::shared_ptr<BrimObject>&) {
  TimeUtils::UpdateRecord("FakeHttpData Initialize");
  // Both maps are emptied first, so that a second call doesn't keep old records: emplace would not
  // replace them.
  allRecords.clear();
  allRecordByIds.clear();
  const Json file = Json::Parse(AssetManager::Instance().LoadText("LocalServerConfig"));
  for (const Json& entry : file["Records"].Items()) {
    if (!entry.Has("request") || !entry.Has("response")) {
      continue;
    }
    // A push may be recorded as an object or as text; either way it is kept as text, the form in
    // which it is later processed.
    const Json& push = entry["delayPush"];
    // Both maps share one record. When GetResponse moves the job times, the exchange found by id
    // shows the new times too.
    const auto record = std::make_shared<RequestSequence>(
        RequestSequence{.id = entry["id"].AsText(),
                        .request = entry["request"],
                        .response = entry["response"],
                        .delayPush = push.IsObject() ? push.Write() : push.AsText(),
                        .delayTime = static_cast<float>(entry["delayTime"].AsDouble())});
    allRecords.emplace(RequestTrim(record->request), record);
    allRecordByIds.emplace(record->id, record);
  }
}

void FakeHttpData::Reset() {
  TimeUtils::UpdateRecord("FakeHttpData Reset");
}

void FakeHttpData::Release() {
  TimeUtils::UpdateRecord("FakeHttpData Release");
}

std::shared_ptr<RequestSequence> FakeHttpData::Find(const Json& request) const {
  if (const auto found = allRecords.find(RequestTrim(request)); found != allRecords.end()) {
    return found->second;
  }
  // A window may preset other numbers than it did for the recording: the tutorial must go on all the same.
  const std::string operation = request["param"]["op"].AsText();
  // Takes the first record with the same operation in the order of the map's keys, not of the
  // file. The check for an empty operation matters: without it, a query with an unknown method
  // would match any recorded query, as neither has one.
  const auto alike = std::ranges::find_if(allRecords, [&operation](const auto& entry) {
    return !operation.empty() && entry.second->request["param"]["op"].AsText() == operation;
  });
  return alike == allRecords.end() ? nullptr : alike->second;
}

const RequestSequence* FakeHttpData::GetResponse(const std::string& request) {
  const auto found = Find(Json::Parse(request));
  if (!found) {
    return nullptr;
  }
  RequestSequence& record = *found;
  // Moved at the moment of the request, not at loading, so that a job starts with its full length.
  // This changes the stored record.
  ResponseTrim(record.response, ServerTime::Now());
  if (!record.delayPush.empty()) {
    NLogger::Log("push message {0}", record.delayPush);
    CoroutineManager::Start(PushLater(record.delayPush, record.delayTime));
  }
  // The record still belongs to the maps; the pointer holds until Initialize clears them.
  return &record;
}

const RequestSequence* FakeHttpData::GetResponseById(const std::string& id) const {
  // Unlike GetResponse, this leaves the job times alone and starts no push.
  const auto found = allRecordByIds.find(id);
  return found == allRecordByIds.end() ? nullptr : found->second.get();
}

void FakeHttpRequestProcessor::InsertRequest(std::shared_ptr<HttpRequestRequest> request) {
  // Runs in a coroutine of its own, so one request doesn't wait for the answer to another.
  CoroutineManager::Start(AnswerOffline(std::move(request)));
}

void FakeHttpLoaderProcessor::InsertRequest(std::shared_ptr<HttpLoaderRequest> request) {
  CoroutineManager::Start(AnswerOffline(std::move(request)));
}
