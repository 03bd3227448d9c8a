// Every request of the catalogue writes exactly its arguments, in their order.
#include <gmock/gmock.h>

#include "framework/core/data_utils.h"
#include "net/requests/all.h"
#include "net/requests/answers.h"
#include "net/requests/upload_icon_parameter.h"

using namespace Brimwork;

namespace {

struct Sample {
  std::shared_ptr<ServiceParameter> request;
  const char* event;
  ServiceType type;
  const char* arguments;
};

/// One of each class, but for the portrait upload, which is no JSON.
std::vector<Sample> Samples() {
  return {
#define SAMPLE(request, event, type, arguments) \
  {std::make_shared<decltype(request)>(request), event, ServiceType::type, arguments},
#include "net/requests/samples.inc"
  };
}

TEST(Requests, WriteTheirArgumentsInOrder) {
  const std::vector<Sample> samples = Samples();
  EXPECT_EQ(samples.size(), 537u);
  for (const Sample& sample : samples) {
    EXPECT_EQ(sample.request->GetArguments().Write(), sample.arguments) << sample.event;
    EXPECT_EQ(sample.request->GetServiceEventName(), sample.event);
    EXPECT_EQ(sample.request->GetServiceType(), sample.type) << sample.event;
  }
}

TEST(Requests, SendNullForTextsThatAreLeftOut) {
  EXPECT_EQ(PlayerUpdateSignatureParameter(std::nullopt).GetArguments().Write(), R"({"signature":null})");
}

TEST(Requests, OfOneFamilyAreAnsweredUnderOneName) {
  const ItemUseAdvancedTeleportParameter teleport(5, 1, 10, 20);
  EXPECT_EQ(teleport.GetServiceEventName(), ItemUseItemParameter::SERVICE_EVENT_NAME);
  EXPECT_EQ(teleport.GetArguments().Write(), R"({"map_x":10,"map_y":20,"i_item":5,"amount":1})");
}

TEST(Requests, ChangeStateOrOnlyRead) {
  std::map<std::string, ServiceType> operations;
  for (const Sample& sample : Samples()) {
    operations.emplace(sample.event, sample.request->GetServiceType());
  }
  EXPECT_EQ(operations.size(), 519u);
  EXPECT_EQ(
      std::ranges::count(operations, ServiceType::REQUEST, [](const auto& entry) { return entry.second; }),
      333);
}

TEST(Requests, UploadAPortraitAsAFormThatNamesItsKind) {
  const std::string signature = "\x89PNG\r\n\x1A\n";
  const std::string png = "filename=\"icon.png\"\r\nContent-Type: image/png";
  const std::string other = "filename=\"icon.dat\"\r\nContent-Type: application/octet-stream";
  const std::pair<std::string, std::string> cases[] = {
      {signature + '\0' + "dots", png}, {signature, other}, {"\xFF\xD8\xFF a photograph", other}};
  for (const auto& [bytes, kind] : cases) {
    const UploadIconParameter upload(bytes);
    HttpHeaders headers;
    upload.GetHttpHeader(headers);
    const std::string start = "multipart/form-data; boundary=\"";
    const std::string& type = headers["Content-Type"];
    ASSERT_TRUE(type.starts_with(start) && type.ends_with('"'));
    const std::string boundary = type.substr(start.size(), type.size() - start.size() - 1);
    const std::string body = upload.Encode(1);
    EXPECT_THAT(body,
                testing::StartsWith("--" + boundary + "\r\nContent-Disposition: form-data; name=\"token\""));
    EXPECT_THAT(body, testing::EndsWith(kind + "\r\n\r\n" + bytes + "\r\n--" + boundary + "--\r\n"));
  }
}

TEST(Requests, HaveAnswersWhoseMissingFieldsAreEmpty) {
  const auto history =
      DataUtils::FromJson<ActivityGetKnightHistoryPayload>(R"({"user_history":[1],"more":{}})");
  EXPECT_EQ(history.user_history.Write(), "[1]");
  EXPECT_TRUE(history.alliance_history.IsNull());
  EXPECT_EQ(DataUtils::FromJson<StartMarchResponse>("{}").confirm, 0);
  EXPECT_EQ(DataUtils::FromJson<StartMarchResponse>(R"({"confirm":1})").confirm, 1);
  EXPECT_EQ(DataUtils::FromJson<ActivityGetKnightInfoPayload>(R"({"x":7,"y":8})").y, 8);
  EXPECT_EQ(DataUtils::FromJson<DailyIapSubmitOrderPayload>(R"({"order_id":"o"})").order_id, "o");
  EXPECT_EQ(DataUtils::FromJson<BeastNotifyLastLevelPayload>(R"({"beast_last_notify_level":9})")
                .beast_last_notify_level,
            9);
}

}  // namespace
