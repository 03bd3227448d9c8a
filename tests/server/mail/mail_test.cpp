// Gifts in mails.
#include "server/features/mail/mail.h"

#include "server/op/mail.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

class MailTest : public ServerTest {
 protected:
  static constexpr Refusal NoGift = "This mail has no gift to take.";

  int64_t ReceiveGift() {
    return Ask([](Call& call) {
      db::Mail& mail = DeliverMail(call, "system_gift");
      AttachGift(call, mail, {{GoodsId("resource_gold"), 700}}, Day);
      return mail.mail_id;
    });
  }
};

TEST_F(MailTest, AGiftIsCreditedOnceAndKeepsItsMailUntilThen) {
  const int64_t mail = ReceiveGift();
  const int64_t gold = Has("resource_gold");
  Do(op::MailBatchDeleteMail{.mails = {mail}});
  EXPECT_EQ(Do(op::MailBatchGainAttachment{.mails = {mail, mail}}), Json::Array({mail}));
  EXPECT_TRUE(IsRefused(op::MailGainAttachment{.mail_id = mail}, NoGift));
  EXPECT_EQ(Has("resource_gold"), gold + 700);
  Do(op::MailBatchDeleteMail{.mails = {mail}});
  EXPECT_FALSE(Find<db::Mail>(uid, mail));
}

TEST_F(MailTest, AGiftIsOnlyItsOwnersAndExpires) {
  const op::MailGainAttachment take{.mail_id = ReceiveGift()};
  const int64_t owner = std::exchange(uid, AddPlayer());
  EXPECT_TRUE(IsRefused(take, refusal::NotFound));
  uid = owner;
  Skip(Day);
  EXPECT_TRUE(IsRefused(take, NoGift));
}

}  // namespace
}  // namespace server
