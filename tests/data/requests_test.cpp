// Every request of the catalogue writes exactly its arguments, in their order.
#include <gtest/gtest.h>

#include "net/requests/all.h"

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

}  // namespace
