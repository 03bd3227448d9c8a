// Mails on the server: gifts, pages, and what members share with their alliance.
#include "server/features/mail/mail.h"

#include "server/db/shared_mail.h"
#include "server/db/user_info.h"
#include "server/features/alliance/alliances.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/call.h"
#include "server/op/contact.h"
#include "server/op/mail.h"
#include "server/table/mail.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

// Delivers mails through the server's functions or has players send them, then checks who gets
// them, what can be taken from them and when they disappear. A test changes players by assigning
// uid, to which Own(), Has() and Do() refer. Time passes with Skip(), but the login hooks are run
// by hand, because some rules take effect at login and not by the clock alone.
class MailTest : public ServerTest {
 protected:
  static constexpr Refusal NoGift = "This mail has no gift to take.";

  // Returns the id alone, with which later calls look the mail up again. The gift is 700 gold and
  // lasts a Day.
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
  // Not refused, yet without effect while the gift waits: the next order still finds the mail. The
  // same order deletes it further down, once the gift is taken.
  Do(op::MailBatchDeleteMail{.mails = {mail}});
  // The id is given twice but answered and credited once, so the gold rises by 700 and not by
  // 1400.
  EXPECT_EQ(Do(op::MailBatchGainAttachment{.mails = {mail, mail}}), Json::Array({mail}));
  EXPECT_TRUE(IsRefused(op::MailGainAttachment{.mail_id = mail}, NoGift));
  EXPECT_EQ(Has("resource_gold"), gold + 700);
  Do(op::MailBatchDeleteMail{.mails = {mail}});
  EXPECT_FALSE(Find<db::Mail>(uid, mail));
}

TEST_F(MailTest, AGiftIsOnlyItsOwnersAndExpires) {
  // A gift's time starts anew when an absent player returns. He has to be online here for
  // Skip(Day) to end it.
  ComeOnline(uid);
  const op::MailGainAttachment take{.mail_id = ReceiveGift()};
  // The new player is now the one who acts, and the owner's uid is kept for later.
  const int64_t owner = std::exchange(uid, AddPlayer());
  EXPECT_TRUE(IsRefused(take, refusal::NotFound));
  uid = owner;
  Skip(Day);
  EXPECT_TRUE(IsRefused(take, NoGift));
}

TEST_F(MailTest, AGiftThatComesInHisAbsenceLastsFromThePlayersReturnOn) {
  const int64_t id = ReceiveGift();
  // Gathers the row's own end and those within the mail's components. A component without an
  // end_time falls back to the row's and adds nothing, so a set of one value means that all of
  // them agree.
  const auto ends = [&] {  // as the letter's countdown and its button have it
    const auto mail = Own<db::Mail>(id);
    std::set<int64_t> times{mail.attachment_expiration_time};
    for (const Json& component : mail.data.Items()) {
      times.insert(component["data"]["end_time"].AsLong(mail.attachment_expiration_time));
    }
    return times;
  };
  Skip(40 * Day + Hour);
  // The end lies 41 days after delivery: 40 days and an hour have passed, so 23 hours are left.
  EXPECT_EQ(ends(), std::set{Now() + Day - Hour}) << "a client that has only slept doesn't log in";
  With(&RunLoginHooks);
  EXPECT_EQ(ends(), std::set{Now() + Day});
  Skip(Day - 1);
  With(&RunLoginHooks);
  // A second login doesn't start the time again: of the Day granted at the first, one second is
  // left.
  EXPECT_EQ(ends(), std::set{Now() + 1});
  Skip(1);
  // Now() equals the end here, so a gift can no longer be taken in the second in which it ends.
  EXPECT_TRUE(IsRefused(op::MailGainAttachment{.mail_id = id}, NoGift));
}

TEST_F(MailTest, ALetterReachesEachOfAFewOnce) {
  const int64_t other = AddPlayer();
  const auto count = [&] { return Ask([&](Call& call) { return call.All<db::Mail>(other).size(); }); };
  const size_t before = count();
  // The same uid 150 times counts as one recipient, while 21 different ones are refused below. The
  // limit therefore applies after repeats are dropped.
  Do(op::MailSendUserMail{.to_uids = std::vector<int64_t>(150, other), .text = "Hello"});
  EXPECT_EQ(count(), before + 1);
  std::vector<int64_t> crowd(21);
  std::ranges::generate(crowd, [&] { return AddPlayer(); });
  EXPECT_TRUE(IsRefused(op::MailSendUserMail{.to_uids = crowd, .text = "Hello"}, refusal::TooMany));
}

TEST_F(MailTest, OlderMailsComePageByPage) {
  std::vector<int64_t> sent;
  With([&](Call& call) {
    for (int i = 0; i < 45; ++i) {
      sent.push_back(DeliverMail(call, "alliance_message").mail_id);
    }
  });
  Do(op::CallInit{.kvid = Find<db::UserInfo>(uid)->kvid});
  // Throws away what the login sent, so that page() sees the answer to its own order.
  Received();
  const auto page = [&](int64_t last) {
    Do(op::MailGetList{.last_mail_id = last, .category = 2});
    std::vector<int64_t> ids;
    const Json received = Received();
    for (const Json& mail : received["data"]["set"]["mail"].Items()) {
      ids.push_back(mail["mail_id"].AsLong());
    }
    // The order within a page is not under test. Sorting lets it be compared with sent, whose ids
    // rise with each delivery.
    std::ranges::sort(ids);
    return ids;
  };
  // Of 45 mails, the first page holds the newest ten, 35 to 44. The next holds the thirty before
  // them, 5 to 34, and the last the remaining five. The mail named by last_mail_id is not sent
  // again.
  EXPECT_EQ(page(0), std::vector(sent.begin() + 35, sent.end()));
  EXPECT_EQ(page(sent[35]), std::vector(sent.begin() + 5, sent.begin() + 35));
  EXPECT_EQ(page(sent[5]), std::vector(sent.begin(), sent.begin() + 5));
  EXPECT_TRUE(page(sent[0]).empty());
}

TEST_F(MailTest, AReadMailGoesAfterAMonthUnlessItIsMarkedOrItsGiftWaits) {
  ComeOnline(uid);
  int64_t plain = 0, unread = 0, marked = 0, gift = 0;
  With([&](Call& call) {
    db::Mail& report = DeliverMail(call, "attack_won");
    report.status = 1;
    plain = report.mail_id;
    unread = DeliverMail(call, "player_message").mail_id;
    db::Mail& favourite = DeliverMail(call, "attack_won");
    favourite.favorite = 1;
    marked = favourite.mail_id;
    db::Mail& present = DeliverMail(call, "system_gift");
    // The gift outlasts the month, so that its mail, though read, is seen to be kept for the
    // gift's sake.
    AttachGift(call, present, {{GoodsId("resource_gold"), 1}}, 40 * Day);
    present.status = 1;
    gift = present.mail_id;
  });
  const auto returnAfter = [this](int64_t pause) {
    Skip(pause);
    With(&RunLoginHooks);
  };
  // Day 29 by the mails' age. The checks that follow are on days 31, 41 and 62.
  returnAfter(29 * Day);
  EXPECT_TRUE(Find<db::Mail>(uid, plain));
  Skip(2 * Day);
  EXPECT_TRUE(Find<db::Mail>(uid, plain)) << "he may be reading it";
  With(&RunLoginHooks);
  EXPECT_FALSE(Find<db::Mail>(uid, plain));
  EXPECT_TRUE(Find<db::Mail>(uid, marked));
  EXPECT_TRUE(Find<db::Mail>(uid, gift));
  // Day 41: the gift's 40 days are over, and its mail is long since read.
  returnAfter(10 * Day);
  EXPECT_FALSE(Find<db::Mail>(uid, gift)) << "the gift has expired";
  EXPECT_TRUE(Find<db::Mail>(uid, unread)) << "he may have been away";
  // Day 62, which is 31 days after the login on day 31.
  returnAfter(21 * Day);
  EXPECT_FALSE(Find<db::Mail>(uid, unread)) << "a month after he could have read it";
}

TEST_F(MailTest, OnlyTheFirstSeasonedPlayerReadsOfAnAllianceAndNoneOfAFriendWhoHasRaidedHim) {
  // Maps each kind of mail to its data as text. Of several mails of one kind, the last one read
  // stays.
  const auto reports = [this](int64_t player) {
    std::map<std::string, std::string> texts;
    With([&](Call& call) {
      for (const db::Mail* mail : call.All<db::Mail>(player)) {
        texts[Row<table::Mail>(mail->i_mail).Id] = mail->data.Write();
      }
    });
    return texts;
  };
  // The two are added in the order written, which matters since the first seasoned player gets
  // reports that the second doesn't.
  const auto first = reports(AddPlayer(Account::Seasoned)), second = reports(AddPlayer(Account::Seasoned));
  for (const char* kind : {"portal_report", "knights_report", "super_mine_taken"}) {
    EXPECT_TRUE(first.contains(kind)) << kind;
    EXPECT_FALSE(second.contains(kind)) << kind;
  }
  // Stops the test here, as at() below would throw without this mail.
  ASSERT_TRUE(second.contains("raid_repelled"));
  EXPECT_EQ(second.at("raid_repelled").find("Merlin"), std::string::npos);
}

TEST_F(MailTest, AReportIsSharedWithTheAllianceAloneAndNotTooOften) {
  const auto deliver = [this] {
    return Ask([](Call& call) { return DeliverMail(call, "attack_won").mail_id; });
  };
  // Two mails, so that the later refusal is owed to the waiting time and not to sharing the same
  // one again.
  const int64_t first = deliver(), second = deliver();
  EXPECT_TRUE(IsRefused(op::MailShareMail{.mail_id = first}, refusal::NotInAlliance));
  const int64_t ally = AddPlayer(), stranger = AddPlayer();
  const int64_t sharer = uid;
  With([&](Call& call) {
    const int64_t alliance = call.All<db::Alliance>().front()->alliance_id;
    for (const int64_t player : {sharer, ally}) {
      // Admit() takes in the player for whom the call runs, so each gets a call of his own.
      Call member = call.As(player);
      Admit(member, alliance);
    }
  });
  EXPECT_TRUE(Do(op::MailShareMail{.mail_id = first})["succ"].AsBool());
  // Too early a share is answered, not refused: succ is false, and cd is a point in time, not a
  // duration.
  const Json refused = Do(op::MailShareMail{.mail_id = second});
  EXPECT_FALSE(refused["succ"].AsBool());
  EXPECT_GT(refused["cd"].AsLong(), Now());

  const op::MailGetSharedMail look{.mail_uid = sharer, .mail_id = first};
  uid = stranger;
  EXPECT_TRUE(IsRefused(look, refusal::NotFound));
  uid = ally;
  // Being in the alliance doesn't open the sharer's other mails to him.
  EXPECT_TRUE(IsRefused(op::MailGetSharedMail{.mail_uid = sharer, .mail_id = second}, refusal::NotFound));
  Received();
  Do(look);
  EXPECT_EQ(Received()["data"]["set"]["mail"][0]["mail_id"].AsLong(), first);
  uid = sharer;
  Do(op::MailBatchDeleteMail{.mails = {first}});
  Skip(5 * Minute);
  Do(op::MailShareMail{.mail_id = second});
  // Two mails have been shared, but one row is left.
  EXPECT_EQ(Ask([](Call& call) { return call.All<db::SharedMail>().size(); }), 1U);
  uid = ally;
  // A shared mail that is gone is answered with a mark, where one never shared is refused.
  EXPECT_EQ(Do(look)["deleted"].AsInt(), 1);
}

TEST_F(MailTest, NeitherEmptyLettersNorSilencedOrBlockedPlayersAreHeard) {
  const int64_t friendly = AddPlayer();
  op::MailSendUserMail letter{.to_uids = {friendly}};
  EXPECT_TRUE(IsRefused(letter, refusal::BadArgument));
  letter.text = "Hello!";
  With([](Call& call) { call.Own<db::UserInfo>().mute_time = call.Now() + Hour; });
  EXPECT_TRUE(IsRefused(letter, "A moderator has muted you: you can't write now."));
  // mute_time is the first moment at which he may write again, so an hour is just enough.
  Skip(Hour);
  Do(letter);
  const int64_t writer = std::exchange(uid, friendly);
  Do(op::ContactBlock{.contact_uid = writer});
  uid = writer;
  EXPECT_TRUE(IsRefused(letter, "You can't write to players who have blocked you, or whom you have: "));
}

TEST_F(MailTest, ARecipientIsMeantHoweverHisNameIsTyped) {
  // The answer is keyed by each name exactly as typed, blanks included. Case and outer blanks
  // don't matter for the match, but part of a name finds nobody and gives 0.
  const Json found = Do(op::MailValidateRecipient{.user_names = {"Merlin", " merlin", "MERLIN ", "Merl"}});
  for (const char* typed : {"Merlin", " merlin", "MERLIN "}) {
    EXPECT_EQ(found[typed].AsLong(), 101) << typed;
  }
  EXPECT_EQ(found["Merl"].AsLong(), 0);
}

TEST_F(MailTest, EachMemberWritesToAllWhoHaveNotBlockedHim) {
  With([&](Call& call) { Admit(call, call.All<db::Alliance>().front()->alliance_id); });
  const int64_t member = uid;
  const int64_t leader =
      Ask([](Call& call) { return call.All<db::Alliance>().front()->alliance_creator_id; });
  // Returns by how many the recipient's mails grow when the writer sends one to the alliance. It
  // leaves uid set to the recipient, so the block that follows the first use is the leader's.
  const auto lettersFrom = [&](int64_t writer, int64_t recipient) {
    const auto count = [](Call& call) { return call.All<db::Mail>(call.uid).size(); };
    uid = recipient;
    const size_t before = Ask(count);
    uid = writer;
    Do(op::MailSendAllianceMail{.text = "Meet at the gate."});
    uid = recipient;
    return Ask(count) - before;
  };
  EXPECT_EQ(lettersFrom(member, leader), 1U);
  Do(op::ContactBlock{.contact_uid = member});
  // The letter itself is still accepted; it merely passes over the one who has blocked its writer.
  EXPECT_EQ(lettersFrom(member, leader), 0U);
  // The block works in one direction: the leader's own letter still reaches the member.
  EXPECT_EQ(lettersFrom(leader, member), 1U);
}

}  // namespace
}  // namespace server
