// SendRequest: the handlers of one request hear only its own answer.
#include "framework/service/send_request.h"

#include "tests/service/service_fixture.h"

namespace {

// Both handlers of a request note its name in heard, so that one list shows who was answered, how
// and in which order.
class SendRequestTest : public ServiceTest {
 protected:
  void SendNoted(ServiceType type, const std::string& name) {
    SendRequest(NumberParameter("http://server/", type, "Count"), Lockable::Screen())
        .Then(owner.get(), [this, name] { heard.push_back(name + " agreed"); })
        .Else(owner.get(), [this, name] { heard.push_back(name + " refused"); });
    Run(0.1f);
  }
  void Answer(size_t index, const char* body) {
    // Taken before the answer goes in, since the body is parsed in the background and the lock may
    // fall only some frames later.
    const int locks = locker->locks;
    agent->api->Answer(index, body);
    ASSERT_TRUE(RunUntil([&] { return locker->locks < locks; }));
  }

  std::shared_ptr<BrimObject> owner = std::make_shared<BrimObject>();
};

TEST_F(SendRequestTest, EachRequestOfOneOperationHearsItsOwnAnswer) {
  for (const char* name : {"first", "second", "third"}) {
    SendNoted(ServiceType::LOADER, name);
  }
  Answer(1, R"({"ok": 1})");
  Answer(0, R"({"ok": 0})");
  // Handlers are bound to owner, so the third answer leaves no note, though its lock must still be
  // released.
  owner.reset();
  Answer(2, R"({"ok": 1})");
  EXPECT_THAT(heard, testing::ElementsAre("second agreed", "first refused"));
}

TEST_F(SendRequestTest, AnIgnoredCommandHearsNothing) {
  SendNoted(ServiceType::REQUEST, "sent");
  // Dropped while the first is unanswered; it may not leave a lock behind either, as TearDown
  // checks.
  SendNoted(ServiceType::REQUEST, "ignored");
  Answer(0, R"({"ok": 1})");
  EXPECT_THAT(heard, testing::ElementsAre("sent agreed"));
}

}  // namespace
