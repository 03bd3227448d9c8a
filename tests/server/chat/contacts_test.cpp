// Both sides of a contact.
#include "server/db/contact.h"
#include "server/op/contact.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

using ContactsTest = ServerTest;

// Contact operations are played from both ends, and after each one the rows of both players are
// compared. A contact is stored twice, once for each owner, so a step by one player has to update
// the other's row as well. The tests switch the acting player by assigning uid, which later
// operations and Own calls then use.
TEST_F(ContactsTest, EachStepChangesBothSides) {
  const int64_t anna = uid;
  const int64_t bert = AddPlayer();
  const struct {
    int64_t actor;
    const char* operation;
    bool isRefused;
    int64_t annasStatus;
    // The steps build on each other, so their order matters. 20 stands for having asked and 21 for
    // having been asked, 30 for an accepted contact, 10 for blocking and 11 for being blocked.
    // When both block, each side holds 10, and lifting one block leaves 11 facing 10.
    int64_t bertsStatus;
  } steps[] = {
      {anna, "Contact:Add", false, 20, 21},    {anna, "Contact:Accept", true, 20, 21},
      {bert, "Contact:Deny", false, 0, 0},     {anna, "Contact:Add", false, 20, 21},
      {bert, "Contact:Accept", false, 30, 30}, {anna, "Contact:Block", false, 10, 11},
      {bert, "Contact:Remove", true, 10, 11},  {bert, "Contact:UnBlock", true, 10, 11},
      {bert, "Contact:Block", false, 10, 10},  {anna, "Contact:UnBlock", false, 11, 10},
      {anna, "Contact:Add", true, 11, 10},     {bert, "Contact:UnBlock", false, 0, 0},
  };
  for (const auto& step : steps) {
    SCOPED_TRACE(&step - steps);
    uid = step.actor;
    const Json other = Json::Object({{"contact_uid", uid == anna ? bert : anna}});
    EXPECT_EQ(Try(step.operation, other).isRefused, step.isRefused);
    // A missing row counts as a default contact, so it makes no difference whether a denied
    // contact is deleted or reset.
    EXPECT_EQ(Find<db::Contact>(anna, bert).value_or(db::Contact()).status, step.annasStatus);
    EXPECT_EQ(Find<db::Contact>(bert, anna).value_or(db::Contact()).status, step.bertsStatus);
  }
}

TEST_F(ContactsTest, AFullListTakesNobodyMore) {
  const int64_t stranger = AddPlayer();
  const auto fill = [this](int64_t status) {
    With([status](Call& call) {
      for (int64_t other = 1; other <= 100; ++other) {
        call.Own<db::Contact>(other).status = status;
      }
    });
  };
  const int64_t self = std::exchange(uid, stranger);
  // The stranger's request must exist before the list is filled, so that accepting it fails for
  // lack of room and not for lack of a request.
  Do(op::ContactAdd{.contact_uid = self});
  uid = self;
  fill(30);
  EXPECT_TRUE(IsRefused(op::ContactAdd{.contact_uid = stranger}, refusal::TooMany));
  EXPECT_TRUE(IsRefused(op::ContactAccept{.contact_uid = stranger}, refusal::TooMany));
  // A hundred accepted contacts don't stand in the way of a block: the two kinds are counted
  // apart. Filling the same rows with 10 later exhausts the other limit.
  Do(op::ContactBlock{.contact_uid = stranger});
  EXPECT_TRUE(IsRefused(op::ContactAccept{.contact_uid = stranger}, "One of you has blocked the other."));
  Do(op::ContactUnBlock{.contact_uid = stranger});
  fill(10);
  EXPECT_TRUE(IsRefused(op::ContactBlock{.contact_uid = stranger}, refusal::TooMany));
}

}  // namespace
}  // namespace server
