// Every request of the catalogue writes exactly its arguments, in their order.
#include <gtest/gtest.h>

#include "framework/core/data_utils.h"
#include "net/requests/all.h"
#include "net/requests/answers.h"

using namespace Brimwork;

namespace {

struct Sample {
  std::shared_ptr<ServiceParameter> request;
  const char* event;
  ServiceType type;
  const char* arguments;
};

TEST(Requests, WriteTheirArgumentsInOrder) {
  const Sample samples[] = {
#define SAMPLE(request, event, type, arguments) {std::make_shared<decltype(request)>(request), event, ServiceType::type, arguments},
#include "net/requests/samples.inc"
  };
  EXPECT_EQ(std::size(samples), 537u);  // the portrait upload, which is no JSON, stands apart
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

TEST(Requests, HaveAnswersWhoseMissingFieldsAreEmpty) {
  const auto history = DataUtils::FromJson<ActivityGetKnightHistoryPayload>(R"({"user_history":[1],"more":{}})");
  EXPECT_EQ(history.user_history.Write(), "[1]");
  EXPECT_TRUE(history.alliance_history.IsNull());
  EXPECT_EQ(DataUtils::FromJson<StartMarchResponse>("{}").confirm, 0);
  EXPECT_EQ(DataUtils::FromJson<StartMarchResponse>(R"({"confirm":1})").confirm, 1);
  EXPECT_EQ(DataUtils::FromJson<ActivityGetKnightInfoPayload>(R"({"x":7,"y":8})").y, 8);
  EXPECT_EQ(DataUtils::FromJson<DailyIapSubmitOrderPayload>(R"({"order_id":"o"})").order_id, "o");
  EXPECT_EQ(DataUtils::FromJson<BeastNotifyLastLevelPayload>(R"({"beast_last_notify_level":9})").beast_last_notify_level, 9);
}

}  // namespace
