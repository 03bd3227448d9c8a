// Every request of the catalogue writes exactly its arguments, in their order.
#include <gmock/gmock.h>

#include "framework/core/data_utils.h"
#include "net/requests/all.h"
#include "net/requests/answers.h"
#include "net/requests/upload_icon_parameter.h"

using namespace Brimwork;

namespace {

// Holds the requests against samples written by hand: one loop compares the written arguments,
// event name and service type of each sample with what is expected. The portrait upload is taken
// apart separately, as headers and a multipart body that have to agree on one boundary. The last
// test goes the other way and reads answers from JSON, where absent fields must come out as null
// or zero.
struct Sample {
  std::shared_ptr<ServiceParameter> request;
  const char* event;
  ServiceType type;
  const char* arguments;
};

/// Each kind of argument, written by hand, then one of each class, but for the portrait upload, which is no JSON.
std::vector<Sample> Samples() {
  // SAMPLE ends in a comma, so entries follow one another without separators. Lists such as {7, 8}
  // must stay within the constructor's parentheses, or the preprocessor would split them into
  // further macro arguments.
  return {
#define SAMPLE(request, event, type, arguments) \
  {std::make_shared<decltype(request)>(request), event, ServiceType::type, arguments},
      // clang-format off
      SAMPLE(CityUpgradeObjectParameter(true, 3000000005, -6), "City:UpgradeObject", REQUEST,
             R"({"instant":true,"i_slot":3000000005,"diamond":-6})")
      SAMPLE(AllianceSearchUserByAllianceParameter("Ann", 20, false), "Alliance:SearchUserByAlliance", LOADER,
             R"({"context":"Ann","offset":20,"lang":false})")
      SAMPLE(PlayerUpdateSignatureParameter(std::nullopt), "Player:UpdateSignature", REQUEST,
             R"({"signature":null})")
      SAMPLE(RewardCenterGainRewardParameter(Json::Array({7, 8})), "RewardCenter:GainReward", REQUEST,
             R"({"reward_ids":[7,8]})")
      // Variants are answered under the name of their operation, and write their own arguments first.
      SAMPLE(ItemUseChooseChestParameter(5, 1, std::vector{7, 8}), "Item:UseItem", REQUEST,
             R"({"rewards":[7,8],"i_item":5,"amount":1})")
      SAMPLE(ItemUseAdvancedTeleportParameter(5, 1, 10, 20), "Item:UseItem", REQUEST,
             R"({"map_x":10,"map_y":20,"i_item":5,"amount":1})")
  // clang-format on
#include "net/requests/samples.inc"
  };
}

TEST(Requests, WriteTheirArgumentsInOrder) {
  for (const Sample& sample : Samples()) {
    // Compares the JSON as text, so a changed order of arguments fails, as does a null that is
    // left out.
    EXPECT_EQ(sample.request->GetArguments().Write(), sample.arguments) << sample.event;
    EXPECT_EQ(sample.request->GetServiceEventName(), sample.event);
    EXPECT_EQ(sample.request->GetServiceType(), sample.type) << sample.event;
  }
}

TEST(Requests, UploadAPortraitAsAFormThatNamesItsKind) {
  const std::string signature = "\x89PNG\r\n\x1A\n";
  const std::string png = "filename=\"icon.png\"\r\nContent-Type: image/png";
  const std::string other = "filename=\"icon.dat\"\r\nContent-Type: application/octet-stream";
  // A PNG needs something after its eight signature bytes; the signature alone counts as other
  // data. The '\0' is appended as a char because a literal "\0dots" would end at once, and it
  // shows that the body carries null bytes. The space after \xFF matters too: a following 'a'
  // would be read as another hex digit.
  const std::pair<std::string, std::string> cases[] = {
      {signature + '\0' + "dots", png}, {signature, other}, {"\xFF\xD8\xFF a photograph", other}};
  for (const auto& [bytes, kind] : cases) {
    const UploadIconParameter upload(bytes);
    HttpHeaders headers;
    upload.GetHttpHeader(headers);
    const std::string start = "multipart/form-data; boundary=\"";
    const std::string& type = headers["Content-Type"];
    // Asserted, since the next line cuts the boundary out by the lengths of this start and the
    // closing quote.
    ASSERT_TRUE(type.starts_with(start) && type.ends_with('"'));
    const std::string boundary = type.substr(start.size(), type.size() - start.size() - 1);
    const std::string body = upload.Encode(1);
    EXPECT_THAT(body,
                testing::StartsWith("--" + boundary + "\r\nContent-Disposition: form-data; name=\"token\""));
    // The kind has to stand directly before the blank line, the bytes unchanged after it, and the
    // boundary with two more dashes closes the form.
    EXPECT_THAT(body, testing::EndsWith(kind + "\r\n\r\n" + bytes + "\r\n--" + boundary + "--\r\n"));
  }
}

TEST(Requests, HaveAnswersWhoseMissingFieldsAreEmpty) {
  // The answer has no field for "more", so this also shows that unknown keys do no harm.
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
