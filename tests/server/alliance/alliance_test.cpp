// Joining and leaving, the rights of each title, prices, help, speed-ups and the log.
#include "server/op/alliance.h"
#include "server/db/alliance_ext.h"
#include "server/db/alliance_help.h"
#include "server/db/alliance_invite_apply.h"
#include "server/db/mail.h"
#include "server/db/neighbour.h"
#include "server/db/shared_mail.h"
#include "server/db/user_info.h"
#include "server/db/user_info_ext.h"
#include "server/features/alliance/alliances.h"
#include "server/features/alliance/neighbourly.h"
#include "server/features/daily/tasks.h"
#include "server/features/hud/jobs.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/alliance_speedup.h"
#include "server/table/benefits.h"
#include "server/table/mail.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

/// The test's player leads an alliance of his own.
class Alliances : public ServerTest {
 protected:
  // The blanks and brackets in the name are there for NamesAreProcessedAndUnique, which checks
  // what becomes of them.
  Alliances() {
    Do(op::AllianceCreateAlliance{.name = " [Oak] Hall "});
    id = Ask(&AllianceOf);
  }

  // Admits the newcomer directly, past applications and requirements, with the title that a test
  // needs. `uid` stays as it was, so a test has to set it before it can act as the new member.
  int64_t AddMember(int64_t asTitle) {
    const int64_t member = AddPlayer();
    With([&](Call& call) {
      Call newcomer = call.As(member);
      Admit(newcomer, id, asTitle);
    });
    return member;
  }
  // Reads the row anew each time, because a copy from before an operation wouldn't show its
  // effect. The alliance must still exist; tests that disband it use Find instead.
  db::Alliance Hall() { return Find<db::Alliance>(id).value(); }
  int64_t TitleOfMember(int64_t member) { return Find<db::AllianceRoster>(id, member).value().title; }
  Json MemberLog(int64_t page) { return Do(op::AllianceGetLog{.category = 2, .page = page}); }

  // Tests reassign `uid` to act as others, and this keeps the founder so that they can return to
  // him. It is set before the constructor's body runs, while `uid` is still his.
  const int64_t leader = uid;
  int64_t id = 0;
};

TEST_F(Alliances, NamesAreProcessedAndUnique) {
  // Outer blanks are dropped and square brackets are replaced by other ones. The tag is made from
  // the letters alone, in capitals.
  EXPECT_EQ(Hall().name, "【Oak】 Hall");
  EXPECT_EQ(Hall().acronym, "OAK");
  uid = AddPlayer();
  // The name is compared after this processing and without regard to case, so it equals the first
  // one although it is typed differently.
  EXPECT_TRUE(IsRefused(op::AllianceCreateAlliance{.name = "[oak] hall"}, "Another alliance has this name."));
  EXPECT_TRUE(IsRefused(op::AllianceCreateAlliance{.name = "   "}, "A name has 1 to 20 letters."));
  EXPECT_TRUE(IsRefused(op::AllianceCreateAlliance{.name = "<b>Oak</b>"}, Refusal(1700241, "")));
  // Its first three letters would give OAK again. That tag is taken, so another has to be found,
  // as tags are unique too.
  Do(op::AllianceCreateAlliance{.name = "Oaks Ö"});
  EXPECT_NE(Find<db::Alliance>(Ask(&AllianceOf))->acronym, "OAK");
  uid = AddPlayer();
  // Case must also be ignored for letters outside ASCII, here Ö and ö.
  EXPECT_TRUE(IsRefused(op::AllianceCreateAlliance{.name = "OAKS ö"}, "Another alliance has this name."));
  Do(op::AllianceCreateAlliance{.name = "Дом"});
  const std::string tag = Find<db::Alliance>(Ask(&AllianceOf))->acronym;
  // size() counts bytes, and a Cyrillic letter takes two in UTF-8. Three bytes therefore mean that
  // the tag has been written in plain letters, not copied from the name.
  EXPECT_EQ(tag.size(), 3u);
  EXPECT_NE(tag, "XXX");
}

TEST_F(Alliances, EachOperationNeedsItsTitle) {
  const int64_t vassal = AddMember(title::Vassal);
  const int64_t stranger = AddPlayer();
  // One set of arguments serves every method in the table, and each finds its own keys in it. New
  // names and the like are absent, so the refusals below also show that rights are looked at
  // before those arguments.
  const Json given = Json::Object({{"alliance_id", id},
                                   {"member_uid", vassal},
                                   {"kick_uid", vassal},
                                   {"to_uid", vassal},
                                   {"invite_uid", stranger},
                                   {"apply_uid", stranger}});
  // Each title stands with the methods for which it is just too low. An operation that is added or
  // moved to another title belongs in this table.
  const std::pair<int64_t, std::vector<const char*>> beyondTitle[] = {
      {title::Knight, {"SetMemberRank"}},
      {title::Baron,
       {"KickUserFromAlliance", "SendAllianceInvite", "RevokeInviteByAlliance", "DenyOrAcceptApplyByAlliance",
        "SearchUserByAlliance", "EditAnnouncement", "EditAlliancePublicMsg", "EditAllianceIsPrivate",
        "EditAllianceLanguage", "SetAllianceJoinLimit", "ApplyForHighlord"}},
      {title::Duke,
       {"EditAllianceName", "EditAllianceAcronym", "EditAllianceSymbol", "SetRosterName", "TransferHighlord",
        "DisbandAlliance"}}};
  for (const auto& [rank, methods] : beyondTitle) {
    const int64_t member = AddMember(rank);
    // Makes a std::string from each literal, because two C strings can't be joined with a plus
    // sign.
    for (const std::string method : methods) {
      uid = member;
      EXPECT_TRUE(IsRefused("Alliance:" + method, given, refusal::RankTooLow)) << method;
      // The stranger sends the same arguments and must hear that he is in no alliance, not that
      // his title is too low.
      uid = stranger;
      EXPECT_TRUE(IsRefused("Alliance:" + method, given, refusal::NotInAlliance)) << method;
    }
  }
}

TEST_F(Alliances, NobodyIsRaisedToOrRuledByHisEquals) {
  const int64_t duke = AddMember(title::Duke), otherDuke = AddMember(title::Duke),
                baron = AddMember(title::Baron);
  const auto rank = [&](int64_t member, const char* wanted) {
    return op::AllianceSetMemberRank{.alliance_id = id, .member_uid = member, .title = wanted};
  };
  // Even the leader can't give the title 5 in this way. Leadership passes through TransferHighlord
  // or ApplyForHighlord.
  EXPECT_TRUE(IsRefused(rank(duke, "5"), refusal::BadArgument));
  uid = duke;
  // A duke can neither raise a baron to his own rank nor lower another duke. He may act on those
  // below him, and only with titles below his own, as the change to 2 shows.
  EXPECT_TRUE(IsRefused(rank(baron, "4"), refusal::RankTooLow));
  EXPECT_TRUE(IsRefused(rank(otherDuke, "3"), refusal::RankTooLow));
  EXPECT_TRUE(IsRefused(op::AllianceKickUserFromAlliance{.alliance_id = id, .kick_uid = leader},
                        refusal::RankTooLow));
  Do(rank(baron, "2"));
  EXPECT_EQ(TitleOfMember(baron), title::Knight);
  EXPECT_EQ(MemberLog(1)[0]["type"].Text(), "title_down");
}

TEST_F(Alliances, ARankIsOnlyChangedFromTheOneThatTheOfficerHasSeen) {
  const int64_t member = AddMember(title::Vassal);
  // `seen` is the rank that the officer's client showed when he decided, and the change depends on
  // it still being true.
  const op::AllianceSetMemberRank toKnight{
      .alliance_id = id, .member_uid = member, .title = "2", .seen = title::Vassal};
  Do(toKnight);
  // The member is a knight already, so the wish is fulfilled and nobody is refused. Nothing may be
  // logged for it either: the newest line is the one promotion, and right below it comes the
  // joining.
  Do(toKnight);  // another officer has wanted the same
  EXPECT_EQ(TitleOfMember(member), title::Knight);
  EXPECT_EQ(MemberLog(1)[0]["type"].Text(), "title_up");
  EXPECT_EQ(MemberLog(1)[1]["type"].Text(), "join");
  Do(op::AllianceSetMemberRank{.alliance_id = id, .member_uid = member, .title = "3", .seen = title::Knight});
  // He is a baron by now, which is neither the rank that was seen nor the one that is wanted.
  // Carrying the order out would undo another officer's decision.
  EXPECT_TRUE(IsRefused(toKnight, "This member has another rank by now."));
}

TEST_F(Alliances, AnApplicantIsApprovedOnceAndRewardedOnce) {
  Do(op::AllianceEditAllianceIsPrivate{.alliance_id = id, .is_private = 1});
  const int64_t applicant = uid = AddPlayer();
  const int64_t diamonds = Has("resource_diamond");
  const op::AllianceDenyOrAcceptApplyByAlliance approve{
      .alliance_id = id, .apply_uid = applicant, .type = "accept"};
  EXPECT_TRUE(
      IsRefused(op::AllianceJoinAlliance{.alliance_id = id}, "This alliance only takes applications."));
  // He applies, is accepted and leaves twice. The second round shows that an approval closes just
  // its own application, and that joining again brings no second reward.
  for (int time = 0; time < 2; ++time) {
    Do(op::AllianceApplyAlliance{.alliance_id = id});
    // His own application must not pass for an invitation, or he could let himself in.
    EXPECT_TRUE(IsRefused(op::AllianceDenyOrAcceptInviteByUser{.alliance_id = id, .type = "accept"},
                          "This invitation is no longer open."));
    uid = leader;
    Do(approve);
    EXPECT_TRUE(IsRefused(approve, "This application is no longer open."));
    uid = applicant;
    Do(op::AllianceLeaveAlliance{.alliance_id = id});
  }
  // The 200 diamonds have come once, although he has joined twice.
  EXPECT_EQ(Has("resource_diamond"), diamonds + 200);
  EXPECT_EQ(Hall().member_count, 1);
}

TEST_F(Alliances, WhoIsRefusedIsTold) {
  Do(op::AllianceEditAllianceIsPrivate{.alliance_id = id, .is_private = 1});
  const int64_t applicant = AddPlayer();
  // DoAs acts for the applicant without changing `uid`, so the leader's answer can follow
  // directly.
  DoAs(applicant, op::AllianceApplyAlliance{.alliance_id = id});
  Do(op::AllianceDenyOrAcceptApplyByAlliance{.alliance_id = id, .apply_uid = applicant, .type = "deny"});
  EXPECT_EQ(Ask([&](Call& call) { return call.All<db::Mail>(applicant).back()->i_mail; }),
            Ask([](Call&) { return IdOf<table::Mail>("alliance_refusal"); }));
}

TEST_F(Alliances, RequirementsKeepOutAllButTheInvited) {
  // True if the list of open alliances names this one for the current `uid`, so its answer changes
  // with the player who asks.
  const auto isOffered = [&] {
    const Json offers = Do(op::AllianceRecommendAllianceList{.only_public = true})["list"];
    return std::ranges::count(offers.Items(), id,
                              [](const Json& each) { return each["alliance_id"].AsLong(); }) > 0;
  };
  const int64_t guest = AddPlayer();
  uid = guest;
  EXPECT_TRUE(isOffered());
  uid = leader;
  Do(op::AllianceSetAllianceJoinLimit{.level_limit = 30});
  // The invitation goes out while the limit of 30 is already in force. It must still let the guest
  // in, although joining by himself is refused.
  Do(op::AllianceSendAllianceInvite{.alliance_id = id, .invite_uid = guest});
  const Json letter = Ask([&](Call& call) { return call.All<db::Mail>(guest).back()->data; });
  const db::AllianceExt power = Ask([&](Call& call) { return CountPower(call, id); });
  // The letter's battle_power is the sum of both powers, not the field of the same name alone.
  EXPECT_EQ(letter[0]["data"]["battle_power"].AsLong(), power.battle_power + power.economic_power);
  uid = guest;
  EXPECT_FALSE(isOffered());
  EXPECT_TRUE(IsRefused(op::AllianceJoinAlliance{.alliance_id = id}, refusal::Locked));
  Do(op::AllianceDenyOrAcceptInviteByUser{.alliance_id = id, .type = "accept"});
  EXPECT_EQ(TitleOfMember(guest), title::Vassal);
}

/// The client offers any of the list to the player.
TEST_F(Alliances, OffersSpeakThePlayersLanguageWhileSomeDo) {
  With([](Call& call) { KeepNeighboursStill(call, false); });
  uid = AddPlayer();
  const auto languages = [&](const char* language) {
    const Json offers = Do(op::AllianceRecommendAllianceList{.lang = language, .only_public = true})["list"];
    // A set drops repeats, so the result tells which languages occur and not how often.
    std::set<std::string> found;
    for (const Json& offer : offers.Items()) {
      found.insert(offer["language"].AsText());
    }
    return found;
  };
  // With German offers at hand nothing else may be listed. For Russian the list falls back on
  // other languages instead of staying empty.
  EXPECT_THAT(languages("de"), testing::ElementsAre("de"));
  EXPECT_THAT(languages("ru"), testing::Contains("en"));
}

TEST_F(Alliances, TheLastMemberDisbandsAndNothingIsLeft) {
  const int64_t heir = AddMember(title::Vassal);
  const int64_t guest = AddPlayer();
  Do(op::AllianceSendAllianceInvite{.alliance_id = id, .invite_uid = guest});
  EXPECT_TRUE(
      IsRefused(op::AllianceLeaveAlliance{.alliance_id = id}, "Make another member the leader first."));
  EXPECT_TRUE(IsRefused(op::AllianceDisbandAlliance{.alliance_id = id},
                        "An alliance that has other members can't be disbanded."));
  Do(op::AllianceTransferHighlord{.to_uid = heir});
  Do(op::AllianceLeaveAlliance{.alliance_id = id});
  uid = heir;
  // Leaves a shared mail of the alliance behind, so that there is something for the disbanding to
  // delete.
  With([this](Call& call) { call.Make<db::SharedMail>(id, uid, 1); });
  Do(op::AllianceDisbandAlliance{.alliance_id = id});
  EXPECT_EQ(Own<db::UserInfo>().alliance_id, 0);
  EXPECT_FALSE(Find<db::Alliance>(id));
  // The invitation is still open when the alliance ends. If its row stayed, the guest could answer
  // to an alliance that is gone.
  EXPECT_FALSE(Find<db::AllianceInviteApply>(1, id, guest));
  EXPECT_FALSE(Find<db::SharedMail>(id, uid, 1));
}

TEST_F(Alliances, AnOfficerReplacesOnlyAnAbsentLeader) {
  // Makes the leader count as present, so that the first request must be refused.
  With([](Call& call) { call.Own<db::UserInfo>().last_login = call.Now(); });
  uid = AddMember(title::Duke);
  EXPECT_TRUE(IsRefused(op::AllianceApplyForHighlord{}, "The leader has not been away for long enough."));
  // Hands the alliance to a neighbour who is offline and has last logged in eight days ago.
  // Changing the leader is quicker than letting the time pass, and leaves the world's clock alone.
  With([&](Call& call) {
    auto& alliance = call.Edit<db::Alliance>(id);
    Call sleeper = call.As(AddNeighbour(call, Account::New));
    Admit(sleeper, id);
    MakeLeader(call, alliance, sleeper.uid);
    sleeper.Own<db::UserInfo>().last_login = call.Now() - 8 * Day;
    sleeper.Own<db::Neighbour>().is_online = false;
  });
  const int64_t diamonds = Has("resource_diamond");
  Do(op::AllianceApplyForHighlord{});
  EXPECT_EQ(Hall().alliance_creator_id, uid);
  EXPECT_EQ(TitleOfMember(uid), title::Lord);
  // The takeover costs 200 diamonds, and the refused attempt before it has cost nothing, since the
  // amount was read after it.
  EXPECT_EQ(Has("resource_diamond"), diamonds - 200);
}

TEST_F(Alliances, APlayerCanFollowAnyLeaderWhoHasGone) {
  const int64_t heir = AddMember(title::Vassal), other = AddMember(title::Vassal);
  Skip(8 * Day);
  // Both log in after the leader's eight days of absence, one after the other. The first finds
  // nobody with the rank to replace him and becomes a duke; the second finds that duke and stays a
  // vassal.
  for (const int64_t back : {heir, other}) {
    With([&](Call& call) {
      Call member = call.As(back);
      member.Own<db::UserInfo>().last_login = call.Now();
      RunLoginHooks(member);
    });
  }
  EXPECT_EQ(TitleOfMember(heir), title::Duke);
  EXPECT_EQ(TitleOfMember(other), title::Vassal) << "one heir is enough";
  uid = heir;
  Do(op::AllianceApplyForHighlord{});
}

TEST_F(Alliances, NobodyIsAbsentWhileTheServerDoesNotRun) {
  const int64_t duke = AddMember(title::Duke);
  // The clock jumps without any login in between, which stands for a server that was switched off.
  // Those days must not count as the leader's absence.
  Skip(8 * Day);
  With([&](Call& call) {
    Call first = call.As(duke);
    RunLoginHooks(first);
  });
  uid = duke;
  const Refusal isThere = "The leader has not been away for long enough.";
  EXPECT_TRUE(IsRefused(op::AllianceApplyForHighlord{}, isThere)) << "he can't have come";
  // Each round is a day on which the server has run. The request is still refused at the start of
  // the eighth round, after seven such days, and granted when the loop has added the eighth.
  for (int day = 0; day < 8; ++day) {
    EXPECT_TRUE(IsRefused(op::AllianceApplyForHighlord{}, isThere));
    Skip(Day);
    With(&RunLoginHooks);
  }
  Do(op::AllianceApplyForHighlord{});
}

TEST_F(Alliances, NeighboursTakeNoForAnAnswer) {
  // Lets a neighbour apply if one is willing, and returns the uid of the first open application,
  // or 0 if there is none. Calling it is therefore not a mere question: it can create an
  // application.
  const auto applicant = [&] {
    return Ask([&](Call& call) {
      SendApplicant(call, call.Get<db::Alliance>(id));
      const auto requests = call.All<db::AllianceInviteApply>(HomeKingdom, id);
      return requests.empty() ? 0 : requests.front()->uid;
    });
  };
  Do(op::AllianceSetAllianceJoinLimit{.level_limit = 30});
  EXPECT_EQ(applicant(), 0) << "nobody has such a city";
  Do(op::AllianceSetAllianceJoinLimit{});
  const int64_t refused = applicant();
  Do(op::AllianceDenyOrAcceptApplyByAlliance{.alliance_id = id, .apply_uid = refused, .type = "deny"});
  // After a refusal nobody else comes on the same day. The same holds below after a member has
  // been dismissed.
  EXPECT_EQ(applicant(), 0);
  Skip(Day);
  const int64_t dismissed = applicant();
  Do(op::AllianceDenyOrAcceptApplyByAlliance{.alliance_id = id, .apply_uid = dismissed, .type = "accept"});
  Do(op::AllianceKickUserFromAlliance{.alliance_id = id, .kick_uid = dismissed});
  EXPECT_EQ(applicant(), 0);
  Skip(Day);
  // Zero is in the list so that somebody has to come, and the other two so that it is neither the
  // one refused nor the one dismissed.
  EXPECT_THAT((std::vector{int64_t{0}, refused, dismissed}), testing::Not(testing::Contains(applicant())));
}

TEST_F(Alliances, OnlyASearchOffersToInviteWhoHasApplied) {
  const int64_t guest = AddPlayer();
  const std::string name = Find<db::UserInfo>(guest)->name;
  // Goes through the pages until one is empty. The next offset is taken from the answer and not
  // counted here, because the server may pass over players whom it doesn't list.
  const auto isOffered = [&](const std::string& search) {
    for (int64_t offset = 0;;) {
      const Json answer = Do(op::AllianceSearchUserByAlliance{.context = search, .offset = offset});
      if (answer["res"].Size() == 0) return false;
      for (const Json& player : answer["res"].Items()) {
        if (player["uid"].AsLong() == guest) return true;
      }
      offset = answer["offset"].AsLong();
    }
  };
  EXPECT_TRUE(isOffered(""));
  DoAs(guest, op::AllianceApplyAlliance{.alliance_id = id});
  // An empty search browses players to invite and leaves out whoever has already applied. A search
  // for his name still finds him.
  EXPECT_FALSE(isOffered(""));
  EXPECT_TRUE(isOffered(name));
}

TEST_F(Alliances, ARefusalAlsoStopsInvitationsThatNeighboursHaveInMind) {
  const int64_t guest = AddPlayer();
  // Acts as the leader of the given alliance and tells whether the invitation was refused. If it
  // wasn't, it has really been sent, so the order of the calls below matters.
  const auto invite = [&](int64_t alliance) {
    const op::AllianceSendAllianceInvite invitation{.alliance_id = alliance, .invite_uid = guest};
    uid = Find<db::Alliance>(alliance)->alliance_creator_id;
    return IsRefused(invitation, refusal::NotAllowed);
  };
  constexpr int64_t RoundTable = 1, OpenRoad = 3;
  EXPECT_FALSE(invite(RoundTable));
  DoAs(guest, op::AllianceDenyOrAcceptInviteByUser{.alliance_id = RoundTable, .type = "deny"});
  // The guest's refusal to one alliance also keeps the others away for the day. After that the
  // others may ask, but the one he has refused may not.
  EXPECT_TRUE(invite(OpenRoad));
  Skip(Day);
  EXPECT_FALSE(invite(OpenRoad));
  EXPECT_TRUE(invite(RoundTable)) << "nobody asks twice";
}

TEST_F(Alliances, NamesAndTagsGetDearer) {
  Give("resource_diamond", 10000);
  // Carries the operation out and returns what it has cost, so each call also counts as one more
  // change for the next price.
  const auto priceOf = [&](const auto& operation) {
    const int64_t before = Has("resource_diamond");
    Do(operation);
    return before - Has("resource_diamond");
  };
  // The first new name costs 500 and the second 1000. Tags have a count of their own: the first
  // change is free and the second costs 300, whatever the names have cost.
  EXPECT_EQ(priceOf(op::AllianceEditAllianceName{.alliance_id = id, .name = "Elm"}), 500);
  EXPECT_EQ(priceOf(op::AllianceEditAllianceName{.alliance_id = id, .name = "Ash"}), 1000);
  EXPECT_EQ(priceOf(op::AllianceEditAllianceAcronym{.alliance_id = id, .acronym = "ELM"}), 0);
  EXPECT_EQ(priceOf(op::AllianceEditAllianceAcronym{.alliance_id = id, .acronym = "ASH"}), 300);
}

TEST_F(Alliances, EachMemberHelpsOnceAndTheCallEndsWithItsJob) {
  const int64_t helper = AddMember(title::Vassal);
  const int64_t job = Ask([](Call& call) { return StartJob(call, JobKind::Forging, 10 * Minute); });
  const int64_t end = Own<db::UserJob>(job).time_end;
  Do(op::AllianceAskHelp{.job_id = job});
  EXPECT_TRUE(IsRefused(op::AllianceAskHelp{.job_id = job}, refusal::AlreadyDone));
  const auto helpsLeft = [&] { return Find<db::AllianceHelp>(id, leader, job)->help_available; };
  const int64_t atFirst = helpsLeft();
  // Three attempts, but one help: the same member can't help twice, and the leader can't help
  // himself.
  for (const int64_t member : {helper, helper, leader}) {
    uid = member;
    Do(op::AllianceHelpMembers{});
  }
  // One help saves a minute. The start moves back as far as the end does, so the job keeps its
  // length of ten minutes: one is behind it and nine are left.
  EXPECT_EQ(Own<db::UserJob>(job).time_end, end - Minute);
  EXPECT_EQ(Own<db::UserJob>(job).time_start, Now() - Minute) << "what was saved counts as done";
  EXPECT_EQ(helpsLeft(), atFirst - 1);
  With([&](Call& call) { CancelJob(call, JobOf(call, job)); });
  EXPECT_FALSE(Find<db::AllianceHelp>(id, leader, job));
}

TEST_F(Alliances, WhatMakesHelpsSaveMoreIsAddedForLongWorkToo) {
  const int64_t helper = AddMember(title::Vassal);
  With([&](Call& call) {
    // Five seconds more for each help, entered under the same source name that the shrines use.
    call.Edit<db::AllianceExt>(id).benefits[IdOf<table::Benefits>("alliance_help_time")]["mini_wonder"] = 5;
  });
  // A help saves a hundredth of the work, but at least a minute. For one hour a hundredth would be
  // 36 seconds, so the minute counts; for 100 hours it is a whole hour. The five seconds are added
  // in both cases.
  for (const auto& [seconds, saved] : {std::pair{Hour, Minute + 5}, std::pair{100 * Hour, Hour + 5}}) {
    uid = leader;
    const int64_t job = Ask([&](Call& call) { return StartJob(call, JobKind::Forging, seconds); });
    Do(op::AllianceAskHelp{.job_id = job});
    DoAs(helper, op::AllianceHelpMembers{});
    EXPECT_EQ(Own<db::UserJob>(job).time_end, Now() + seconds - saved);
  }
}

TEST_F(Alliances, WorkThatIsCancelledAndBegunAgainBringsItsHelpersNothingNew) {
  const int64_t helper = AddMember(title::Vassal);
  // The slot tells which piece of work this is. Jobs with the same kind and slot count as the same
  // work begun again, although each has its own id.
  const Json workshop = Json::Object({{"i_slot", SlotOf("stronghold")}});
  const auto begin = [&](Call& call) { return StartJob(call, JobKind::Forging, 200 * Hour, workshop); };
  const auto callForHelp = [&] {
    const int64_t job = Ask(begin);
    Do(op::AllianceAskHelp{.job_id = job});
    DoAs(helper, op::AllianceHelpMembers{});
    return job;
  };
  const auto honour = [&] { return Find<db::UserInfoExt>(helper)->honor; };
  const int64_t first = callForHelp();
  EXPECT_EQ(Ask(&DailyPoints), 0) << "the time was saved by others";
  const int64_t earned = honour();
  EXPECT_GT(earned, 0);
  // Cancelling and starting anew would otherwise let helpers earn honour for the same work as
  // often as they like. The second call brings nothing on that day, while the third, a day later,
  // pays again.
  With([&](Call& call) { CancelJob(call, JobOf(call, first)); });
  const int64_t second = callForHelp();
  EXPECT_EQ(honour(), earned);
  With([&](Call& call) { CancelJob(call, JobOf(call, second)); });
  Skip(Day);
  const int64_t third = callForHelp();
  EXPECT_EQ(honour(), 2 * earned);
  // Finishing the work in that slot closes the matter. The job begun after it is new work, so its
  // helpers earn at once, on the same day.
  With([&](Call& call) {
    CancelJob(call, JobOf(call, third));
    FinishJob(call, JobOf(call, begin(call)));
  });
  callForHelp();
  EXPECT_EQ(honour(), 3 * earned) << "what was cancelled has been done since";
}

TEST_F(Alliances, EachAllianceHelpsOnceWithAPieceOfWorkHoweverOftenItsMemberLeaves) {
  const int64_t helper = AddMember(title::Vassal), wanderer = AddMember(title::Vassal),
                stranger = AddPlayer();
  DoAs(stranger, op::AllianceCreateAlliance{.name = "Elm Hall"});
  const int64_t elmHall = Find<db::UserInfo>(stranger)->alliance_id;
  uid = wanderer;
  const Json workshop = Json::Object({{"i_slot", SlotOf("stronghold")}});
  const auto begin = [&](Call& call) { return StartJob(call, JobKind::Forging, 200 * Hour, workshop); };
  int64_t job = Ask(begin);
  // Leaves and joins within one call and without an application, so no time passes between the two
  // alliances. The running job goes with him.
  const auto moveTo = [&](int64_t alliance) {
    With([&](Call& call) {
      Dismiss(call);
      Admit(call, alliance, title::Vassal);
    });
  };
  const auto honour = [&](int64_t member) { return Find<db::UserInfoExt>(member)->honor; };
  // One round of asking and helping, measured by the honour that the member gains. `job` is
  // captured by reference, so after a restart the round is about the new job.
  const auto earnedBy = [&](int64_t member) {
    const int64_t before = honour(member);
    Do(op::AllianceAskHelp{.job_id = job});
    DoAs(member, op::AllianceHelpMembers{});
    return honour(member) - before;
  };
  EXPECT_GT(earnedBy(helper), 0);
  // The number of helps that his first alliance still has to give for this work. It is compared
  // when he returns with a restarted job.
  const int64_t left = Find<db::AllianceHelp>(id, uid, job)->help_available;
  moveTo(elmHall);
  EXPECT_GT(earnedBy(stranger), 0) << "these allies haven't helped yet";
  With([&](Call& call) { CancelJob(call, JobOf(call, job)); });
  job = Ask(begin);
  moveTo(id);
  // Neither the restart nor the way through another alliance makes this helper's turn new. The
  // alliance's remaining helps also stand where they stood.
  EXPECT_EQ(earnedBy(helper), 0);
  EXPECT_EQ(Find<db::AllianceHelp>(id, uid, job)->help_available, left);
  moveTo(elmHall);
  EXPECT_EQ(earnedBy(stranger), 0);
  // Once the work has been finished, both alliances may help again with what is begun after it.
  With([&](Call& call) { FinishJob(call, JobOf(call, job)); });
  job = Ask(begin);
  EXPECT_GT(earnedBy(stranger), 0);
  moveTo(id);
  EXPECT_GT(earnedBy(helper), 0) << "that work is done";
}

TEST_F(Alliances, WhatIsPaidAtMidnightCountsForTheDayOnWhichItWasEarned) {
  const int64_t members[] = {leader, AddMember(title::Vassal), AddMember(title::Vassal)};
  for (const int64_t member : members) {
    uid = member;
    // Every member charges his own speed-up but nobody collects it, so that midnight finds
    // something to pay for each of them.
    With([](Call& call) { Report(call, deed::HelpedAllies, 0, 500); });
  }
  // Goes to the next midnight exactly, the first second of the new day.
  Skip(Day - Now() % Day);
  for (const int64_t member : members) {
    uid = member;
    EXPECT_GT(Has("item_alliance_building_speedup"), 0);
    // The payment belongs to the day before. If it were counted for the new day, it would use up
    // part of what the member may receive in it.
    EXPECT_EQ(Own<db::UserInfoExt>().alliance_speedup.receive_building, 0);
  }
}

TEST_F(Alliances, AFullChargeIsPaidOnceToAll) {
  const int64_t ally = AddMember(title::Vassal);
  With([](Call& call) { Report(call, deed::HelpedAllies, 0, 500); });  // the task ends at two charges
  // Each call collects one of the two full charges.
  Do(op::AllianceSpeedupReceive{});
  Do(op::AllianceSpeedupReceive{});
  EXPECT_EQ(Has("item_alliance_building_speedup"), 6);
  // The ally has neither helped nor collected anything, yet he has his share of two.
  uid = ally;
  EXPECT_EQ(Has("item_alliance_building_speedup"), 2);
}

TEST_F(Alliances, TheLogIsPagedFromItsNewestLine) {
  With([&](Call& call) {
    for (int line = 1; line <= 24; ++line) {
      WriteLog(call, id, LogCategory::Member, "leave", {line});
    }
  });
  EXPECT_EQ(MemberLog(1)[0]["data"][0].AsInt(), 24);
  EXPECT_EQ(MemberLog(2).Size(), 5u);
  EXPECT_TRUE(MemberLog(3).IsNull());
}

}  // namespace
}  // namespace server
