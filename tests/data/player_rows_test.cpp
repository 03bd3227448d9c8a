// What the rows about a player work out: names, settings, equipment, benefits, jobs, quests, contacts and
// mail.
#include "data/config/equipment.h"
#include "data/database_world.h"
#include "data/db/benefit.h"
#include "data/db/city_ext.h"
#include "data/db/contact.h"
#include "data/db/hero_parliament.h"
#include "data/db/lord.h"
#include "data/db/mail.h"
#include "data/db/quest.h"
#include "data/db/user_info.h"
#include "data/db/user_info_ext.h"
#include "data/db/user_job.h"
#include "game/base/economy_events.h"

namespace {

// Stores rows about the player and others and checks the answers of their cells and databases. Two
// themes return throughout: what an update does to columns it leaves out or sends in the wrong
// kind, and which rows count when several users, table entries or times compete. Rows refer to
// config tables, which a test loads through Table where the answer depends on them. `ME` in a
// row's text is the uid that User() and Extension() look up.
class PlayerRows : public DatabaseWorld {
 protected:
  static std::shared_ptr<UserInfoDatabaseCell> User(int64_t uid = PlayerUid) {
    return DBRefer::UserInfoDatabase().FindCell(uid);
  }
  static std::shared_ptr<UserInfoExtDatabaseCell> Extension() {
    return DBRefer::UserInfoExtDatabase().FindCell(PlayerUid);
  }

  /// The player has lost 150 of 400 since the king's skill.
  void LosePower() {
    // The user leads to kingdom 2, whose wonder gives the range: the losses after index 3 up to 5
    // count, 100 + 50 = 150. The 9 at index 3 and the 1 at index 6 lie outside it. The 400 belongs
    // to index 5, the current one.
    Set("user_info", "{'uid':ME,'kid':2}");
    Set("wonder", "{'kid':2,'king_skill_history':{'train_quickly':{'last':3,'current':5}}}");
    Set("city_ext",
        "{'uid':ME,'kingdom_war_lost_power':{'3':9,'4':100,'5':50,'6':1,'history':{'index':5,'power':400}}}");
  }
};

TEST_F(PlayerRows, NameAndPortrait) {
  Table("lord_profile", "{'InternalId':1,'Id':'p1','Image':'face','Portrait':'bust'}");
  Set("user_info",
      "{'uid':1,'name':'Ann','alliance_id':9,'portrait':'p1'},{'uid':2,'portrait':'p2','icon':'own'},{'uid':"
      "3}");
  // The alliance's row is not there yet, so the name stands without an acronym; the row that
  // follows adds it.
  EXPECT_EQ(User(1)->FullNameWithAllianceAcronym(), "Ann");
  Set("alliance", "{'alliance_id':9,'acronym':'ABC'}");
  EXPECT_EQ(User(1)->FullNameWithZone(), "[id_zone_num] [ABC] Ann");
  EXPECT_EQ(User(1)->ImagePath() + User(1)->PortraitPath(), "facebust");
  // User 2 has an icon of his own, so it doesn't matter that 'p2' is missing from the table.
  EXPECT_TRUE(User(2)->HasPortraitIcon());
  EXPECT_FALSE(User(3)->HasPortraitIcon());
}

TEST_F(PlayerRows, AChatChannelBelongsToItsFirstUser) {
  const UserInfoDatabase& users = DBRefer::UserInfoDatabase();
  Set("user_info", "{'uid':1,'chat_channel':70},{'uid':2,'chat_channel':70},{'uid':3}");
  EXPECT_EQ(users.GetUserInfoByChannel(70), User(1));
  // User 3 has no channel, and 0 must not find him.
  EXPECT_EQ(users.GetUserInfoByChannel(0), nullptr);
  EXPECT_EQ(log.Count("Duplicate User Channel, User Id 2 Channel Id 70"), 1);
  Delete("user_info", "{'uid':1}");
  // The second user was refused the channel while the first had it, but takes it over once the
  // first is deleted.
  EXPECT_EQ(users.GetUserInfoByChannel(70), User(2));
}

TEST_F(PlayerRows, WhatTheServerNeverSwitchedOffIsOn) {
  Set("user_info", "{'uid':ME,'notification_config':{'3':false},'setting':{'1':false}}");
  // One kind was sent, but the map lists 11, and those not mentioned are on.
  EXPECT_EQ(User()->Notifications().size(), 11u);
  EXPECT_EQ(std::ranges::count(User()->Notifications(), false, &std::pair<int32_t, bool>::second), 1);
  EXPECT_FALSE(User()->GetSettingValue(1));
  EXPECT_TRUE(User()->GetSettingValue(2));

  // A column that is no object is logged and the earlier notifications stay. The settings are
  // merged: 1 remains off although the update names just 2.
  Set("user_info", "{'uid':ME,'notification_config':'broken','setting':{'2':false}}");
  EXPECT_FALSE(User()->Notifications().Get(3, true));
  EXPECT_EQ(log.Count("\"broken\" is not"), 1);
  EXPECT_FALSE(User()->GetSettingValue(1));
  EXPECT_FALSE(User()->GetSettingValue(2));
}

TEST_F(PlayerRows, ChangedEquipmentTellsThePlayerOfTheSuit) {
  // Pieces 11, 12 and 13 belong to suit 7 and piece 21 to suit 8, so the expected texts tell a
  // change of piece from a change of suit.
  Table("equipment_group", "{'InternalId':1,'Id':'a','SuitGroup':7},{'InternalId':2,'Id':'b','SuitGroup':8}");
  Table("equipment_main",
        "{'InternalId':11,'Id':'a1','EquipmentGroup':1},{'InternalId':12,'Id':'a2','EquipmentGroup':1},"
        "{'InternalId':13,'Id':'a3','EquipmentGroup':1},"
        "{'InternalId':21,'Id':'b1','EquipmentGroup':2}");
  std::string told;
  Listen(SuitMarqueeEvent::CHANGE_SUIT, [&](const IEvent& event) {
    const auto& suit = static_cast<const SuitMarqueeEvent&>(event);
    told += Format("{0}{1}:{2} ", suit.isAdd ? "+" : "-", suit.equip_config->Id, suit.suit_count);
  });
  const auto wear = [&](int64_t uid, const std::string& equipment) {
    Set("user_info", "{'uid':" + std::to_string(uid) + ",'equipment':" + equipment + "}");
    // The map is read before `told` is taken, so that events raised while the column is decoded
    // are included. The exchange empties the text, and each call returns its own events alone.
    User(uid)->EquipmentMap();
    return std::exchange(told, "");
  };

  EXPECT_EQ(wear(PlayerUid, "{'1':11,'2':12}"), "") << "the first value is no change";
  EXPECT_EQ(wear(PlayerUid, "null"), "-a2:2 ");
  EXPECT_EQ(wear(PlayerUid, "{'1':11,'2':12}"), "+a2:2 ") << "he has worn nothing before";
  // A removed piece is told with the count before the change, 2 for suit 7, and an added one with
  // the count after it, 1 for suit 8.
  EXPECT_EQ(wear(PlayerUid, "{'1':11,'2':21}"), "-a2:2 +b1:1 ");
  EXPECT_EQ(wear(PlayerUid, "{'1':11,'2':21,'3':12}"), "+a2:2 ");
  // Piece 13 replaces 11 within suit 7, so the count stays at 2 and there is nothing to tell.
  EXPECT_EQ(wear(PlayerUid, "{'1':13,'2':21,'3':12}"), "") << "the suit is the same";
  EXPECT_EQ(User()->GetEquipmentIDbyPos(2), 21);
  EXPECT_EQ(User()->GetEquipmentIDbyPos(4), -1);
  EXPECT_TRUE(User()->IsDressed(12));
  // Three pieces of two suits come off, but a single event is raised, for piece 12 in slot 3.
  EXPECT_EQ(wear(PlayerUid, "[]"), "-a2:2 ");
  EXPECT_THAT(Entries(User()->SuitMap()), IsEmpty());

  wear(2, "{'1':11}");
  EXPECT_EQ(wear(2, "{'1':21}"), "") << "another player";
}

TEST_F(PlayerRows, ARecordWithAFieldOfTheWrongKindIsNone) {
  // The unknown field `more` is ignored, but a known field of the wrong kind discards its whole
  // record. Talent 7 is simply missing and leaves nothing in the log.
  Set("user_info",
      "{'uid':ME,'active_talent':{'5':{'job_id':8,'more':1},'6':{'job_id':[]}},'wounded_task':{'step':[1,2]}"
      "}");
  EXPECT_EQ(User()->GetTalentInfo(5)->job_id, 8);
  EXPECT_FALSE(User()->GetTalentInfo(6));
  EXPECT_FALSE(User()->GetTalentInfo(7));
  EXPECT_EQ(log.Count("job_id can't take the value []"), 1);
  EXPECT_THAT(User()->WoundedTaskContent()->step, ElementsAre(1, 2));
}

TEST_F(PlayerRows, DailyRecordsOutliveAColumnThatIsNoObject) {
  Set("user_info_ext",
      "{'uid':ME,'daily_point':{'date':'2021-03-04','point':40,'chest':[2]},"
      "'dig_monster':{'date':'2021-03-04T05:06:07Z','count':3}}");
  // Neither an empty array nor null replaces a daily record, so the points, the claimed chest and
  // the digging time stay as they were.
  Set("user_info_ext", "{'uid':ME,'daily_point':[],'dig_monster':null}");
  EXPECT_EQ(Extension()->UserDailyPoint(), 40);
  EXPECT_TRUE(Extension()->IsDailyRewardClaimed(2));
  EXPECT_FALSE(Extension()->IsDailyRewardClaimed(3));
  EXPECT_EQ(Extension()->digMonster.digTime(), 1614834367);

  // There is no 30 February, so the record is not accepted: the points become 0, neither the new
  // nor the earlier 40.
  Set("user_info_ext", "{'uid':ME,'daily_point':{'date':'2021-02-30','point':40}}");
  EXPECT_EQ(Extension()->UserDailyPoint(), 0);
}

TEST_F(PlayerRows, ADayOfDiggingEndsAtMidnightUtc) {
  const auto isYesterday = [](int64_t sinceMidnight) {
    return AtOneSecond([=](int64_t now) {
      // `now - now % 86400` is midnight UTC of today; one second before it is yesterday, and
      // midnight itself is today.
      return DigMonster{DateTime(std::chrono::seconds(now - now % 86400 + sinceMidnight)), 1}.IsYesterday();
    });
  };
  EXPECT_TRUE(isYesterday(-1));
  EXPECT_FALSE(isYesterday(0));
}

TEST_F(PlayerRows, MilitaryOrdersComeBackOneByOne) {
  Table("benefit_calc", "{'InternalId':2,'Id':'calc_military_orders_limit','ValueParam':[1],'Maximum':99}");
  Set("user_benefit", "{'uid':ME,'city':{'1':{'base':10}}}");
  UserInfoExtDatabaseCell row;
  ASSERT_EQ(row.MaxMilitaryOrders(), 10);
  // The maximum is 10, and the results fit 432 seconds per order, with a started one still
  // missing. 864 seconds are two orders, so 8 are there; 865 need a third, so 7 are. The stored 3
  // is the lower limit when the time is very long, and a stored 12 stays although it exceeds the
  // maximum.
  const struct {
    int32_t stored;
    int64_t fullIn, orders;
  } cases[] = {{3, 864, 8}, {3, 865, 7}, {3, 99999, 3}, {3, -5, 10}, {12, -5, 12}};
  for (const auto& c : cases) {
    row.military_orders = c.stored;
    const auto orders = AtOneSecond([&](int64_t now) {
      row.military_orders_recover_time = now + c.fullIn;
      return row.MilitaryOrders();
    });
    EXPECT_EQ(orders, c.orders) << c.fullIn;
  }
}

TEST_F(PlayerRows, BenefitsAreDecodedByOrigin) {
  auto& database = *DatabaseManager::Instance().RetrieveDatabase<UserBenefitDatabase>();
  // Numbers may come as text, for the uid as well as for a value: 1 + '2' = 3. Leaving out origin
  // 'a' leaves 2.
  Set("user_benefit", "{'uid':'1','ctime':5,'research':{'7':{'a':1,'b':'2'},'8':{'b':2},'x':{}}}");
  const auto row = database.FindCell(1);
  ASSERT_NE(row, nullptr);
  EXPECT_EQ(row->GetValueByExclude(7, {}), 3);
  EXPECT_EQ(row->GetValueByExclude(7, {"a"}), 2);
  // The whole `research` column replaces the earlier one, so benefit 8 is gone. The cell itself
  // stays the same object, and a `ctime` that is no number becomes 0 instead of keeping the 5.
  Set("user_benefit", "{'uid':1,'ctime':'soon','research':{'7':{'a':1}},'research.x.tech':5,'research.9':5}");
  EXPECT_EQ(database.FindCell(1), row);
  EXPECT_EQ(row->ctime, 0);
  EXPECT_EQ(row->GetValueByExclude(7, {}), 1);
  EXPECT_EQ(row->GetValueByExclude(8, {}), 0);
  // A dotted key adds to the column instead of replacing it: origin 'tech' brings 3 to the 1 of
  // 'a'.
  Set("user_benefit", "{'uid':1,'research.7.tech':3}");
  EXPECT_EQ(row->GetValueByExclude(7, {}), 4);
  Set("user_benefit", "{'uid':1,'research':{}}");
  EXPECT_EQ(row->GetValueByExclude(7, {}), 0);

  std::string events;
  database.OnAdd.Add([&](const auto&) { events += "+"; });
  database.OnDelete.Add([&](const auto&) { events += "-"; });
  // The row is deleted and set again within one message, which must be told as an add without a
  // delete.
  Receive("{'del_all':['user_benefit'],'set':{'user_benefit':[{'uid':1}]}}");
  EXPECT_EQ(events, "+");
}

TEST_F(PlayerRows, LostPowerCountsSinceTheKingsSkill) {
  CityExtDatabase& cities = DBRefer::CityExtDatabase();
  EXPECT_EQ(cities.GetLostPowerInfo(PlayerUid), (Number2L{0, 0}));
  LosePower();
  EXPECT_EQ(cities.GetLostPower(PlayerUid), 150);
  // The pair is what remains and the total: 400 - 150 = 250 of 400.
  EXPECT_EQ(cities.GetLostPowerInfo(PlayerUid), (Number2L{250, 400}));
  // The history now belongs to index 4 and not to the current 5, so its 400 is not used and the
  // total is the lost 150 itself.
  Set("city_ext", "{'uid':ME,'kingdom_war_lost_power':{'4':100,'5':50,'history':{'index':4,'power':400}}}");
  EXPECT_EQ(cities.GetLostPowerInfo(PlayerUid), (Number2L{0, 150}));
  cities.SetIgnorLostPower(true);
  EXPECT_FALSE(cities.HasLostPower(PlayerUid));
}

TEST_F(PlayerRows, TheKingsTrainingBuffCountsOnlyWithLostPower) {
  Table("benefits",
        "{'InternalId':1,'Id':'prop_kingdom_training_time_cost_percent'},{'InternalId':2,'Id':'speed'}");
  Table("buff",
        "{'InternalId':11,'Id':'train','Benefit':1,'Value':0.5},{'InternalId':12,'Id':'run','Benefit':2,'"
        "Value':0.25}");
  // The player has buff 12 from two sources and another user has it as well, yet the sum for
  // benefit 2 is 0.25, so it counts once.
  Set("user_timer_buff",
      "{'uid':ME,'i_buff':11,'buff_trace':'king_skill'},{'uid':ME,'i_buff':12,'buff_trace':'king_skill'},"
      "{'uid':ME,'i_buff':12,'buff_trace':'quest'},{'uid':2,'i_buff':12,'buff_trace':'king_skill'}");
  const auto valueOf = [](int32_t benefit) {
    double sum = 0;
    DBRefer::UserTimerBuffDatabase().FindBenefitProxy(
        PlayerUid, [&](UserTimerBuffDatabaseCell& buff) { sum += buff.GetValueByExclude(benefit, {}); });
    return sum;
  };
  EXPECT_EQ(valueOf(2), 0.25);
  // The buff is there, but without lost power it has nothing to restore and gives 0. LosePower
  // changes the answer without touching the buff's row.
  EXPECT_EQ(valueOf(1), 0);
  LosePower();
  EXPECT_EQ(valueOf(1), 0.5);
  EXPECT_EQ(DBRefer::UserTimerBuffDatabase().FindCell(PlayerUid, 11, "king_skill")->GetValueText(),
            "throne_skill_5_troop_power_restored 250/400");
}

TEST_F(PlayerRows, JobsTellHowFarTheyAre) {
  const auto shares = [](int64_t start, int64_t end) {
    return AtOneSecond([=](int64_t now) {
      UserJobDatabaseCell job;
      job.time_start = now + start;
      job.time_end = now + end;
      return std::tuple(job.LeftTime(), job.PastPercent(), job.LeftPercent(), job.IsFinished());
    });
  };
  EXPECT_EQ(shares(-50, 50), std::tuple(50, 0.5f, 0.5f, false));
  // The time left goes below zero, while the shares stay between 0 and 1.
  EXPECT_EQ(shares(-50, -10), std::tuple(-10, 1.0f, 0.0f, true));
  // Before the start the time left runs from now to the end, so it is 50 although the job itself
  // takes 40.
  EXPECT_EQ(shares(10, 50), std::tuple(50, 0.0f, 1.0f, false));
  // A job without duration gives 0 for both shares, so they don't add up to 1 here. It is finished
  // as soon as its end is reached.
  EXPECT_EQ(shares(0, 0), std::tuple(0, 0.0f, 0.0f, true));
}

TEST_F(PlayerRows, MainAndBranchQuestsGoByTheTableAndChaptersByTheRow) {
  Table("quest_main", "{'InternalId':1,'Id':'a','Chain':1},{'InternalId':2,'Id':'b','Chain':4}");
  // Quests 1 and 2 carry the opposite chain in their rows, and the table decides: 1 is the main
  // quest and 2 a branch. Quest 9 is not in the table and is neither, despite its chain 1. Quest 5
  // is a chapter by its own 0.
  Set("user_quest",
      "{'uid':2,'i_quest':1},{'uid':ME,'i_quest':9,'chain':1},{'uid':ME,'i_quest':2,'chain':1},"
      "{'uid':ME,'i_quest':1,'chain':4},{'uid':ME,'i_quest':5,'chain':0},"
      "{'uid':ME,'i_quest':6,'chain':-1,'property':{'reward_ratio':1.5,'param':'a|b'}}");
  const UserQuestDatabase& quests = DBRefer::UserQuestDatabase();
  EXPECT_EQ(quests.GetMainQuest(), quests.FindCell(PlayerUid, 1));
  EXPECT_THAT(Each(quests.GetBranchQuests(), &UserQuestDatabaseCell::i_quest), ElementsAre(2));
  EXPECT_THAT(Each(quests.GetChapterQuests(), &UserQuestDatabaseCell::i_quest), ElementsAre(5));
  // An update of the status alone must not lose the property sent before.
  Set("user_quest", "{'uid':ME,'i_quest':6,'status':2}");
  EXPECT_EQ(quests.FindCell(PlayerUid, 6)->TimerQuestProperty()->reward_ratio, 1.5f);
}

TEST_F(PlayerRows, TheNextTimedQuestStartsAfterItsSecond) {
  const auto canStart = [](int64_t nextIn) {
    return AtOneSecond([=](int64_t now) {
      TimerQuestDatabaseCell quest;
      quest.next_start_time = now + nextIn;
      return quest.CanStart();
    });
  };
  // An unlock level of 1 is already reached without any rows, so the time alone decides the two
  // checks.
  Table("game_configs", "{'InternalId':1,'Id':'limit_time_mission_unlock_level','Value':'1'}");
  EXPECT_FALSE(canStart(0));
  EXPECT_TRUE(canStart(-1));
}

TEST_F(PlayerRows, GemsSitInSlotsThatCountFromOne) {
  Table("itemlist", "{'InternalId':5001,'Id':'ruby'},{'InternalId':5002,'Id':'pebble'}");
  Table("lord_gem_main",
        "{'InternalId':1,'Id':'5001','Benefits':[{'benefit_id':4,'benefit_value':2}]},"
        "{'InternalId':3,'Id':'5003','Benefits':[{'benefit_id':5,'benefit_value':2}]}");
  // Gem 5003 has no item row and 5002 has no gem row, so of the three only 5001 brings a benefit.
  Set("user_equipment", "{'uid':ME,'i_equipment_group':1,'inlaid_gem':{'1':5001,'3':5003,'4':5002}}");
  const auto piece = DBRefer::UserEquipmentDatabase().FindCell(PlayerUid, 1);
  // The argument counts from zero while the stored keys count from one: 0 reads slot '1', and 1
  // reads the empty slot '2'.
  EXPECT_EQ(piece->GetGemIdBySlot(0), 5001);
  EXPECT_EQ(piece->GetGemIdBySlot(1), -1);
  // The argument is the InternalId of the gem's table row, not the item: row 3 stands for 5003,
  // found in slot 3. The answer counts from one, unlike the argument of GetGemIdBySlot.
  EXPECT_EQ(piece->GetSlotByGemId(3), 3);
  EXPECT_EQ(piece->GetSlotByGemId(2), -1);
  EXPECT_THAT(Each(piece->GetAllGemBenefits(), &Benefit::benefit_id), ElementsAre(4))
      << "a gem needs both rows";
}

TEST_F(PlayerRows, TalentPagesAndDonations) {
  // A list of pages may mix text and numbers, but an object in its place means that no page is
  // learned.
  Set("user_talent", "{'uid':ME,'i_talent':1,'group_id':['1',3]},{'uid':ME,'i_talent':2,'group_id':{'1':1}}");
  const UserTalentDatabase& talents = DBRefer::UserTalentDatabase();
  EXPECT_TRUE(talents.GetCellByConfigId(1)->IsLearn(1) && talents.GetCellByConfigId(1)->IsLearn(3));
  EXPECT_FALSE(talents.GetCellByConfigId(1)->IsLearn(2) || talents.GetCellByConfigId(2)->IsLearn(1));

  Set("user_collect", "{'uid':ME,'collect_donate':{'a':{'1':2},'b':{'1':3}}}");
  // The update replaces the entry 'a' as a whole, so its 1 is gone, and leaves 'b' alone.
  Set("user_collect", "{'uid':ME,'collect_donate':{'a':{'2':4}}}");
  const auto& donated = DBRefer::UserCollectDatabase().FindCell(PlayerUid)->CollectDonate;
  EXPECT_THAT(Entries(donated.Get("a")), ElementsAre(Pair(2, 4)));
  EXPECT_THAT(Entries(donated.Get("b")), ElementsAre(Pair(1, 3)));
}

TEST_F(PlayerRows, OnlySomeSummonsCount) {
  Table("hero_recruit", "{'InternalId':101,'Id':'a','IsCount':true},{'InternalId':102,'Id':'b'}");
  // Group 102 is not marked as counted and 103 is missing from the table, so just the 5 of 101
  // remains.
  Set("hero_parliament", "{'uid':ME,'group_summon_count':{'101':5,'102':7,'103':9}}");
  EXPECT_EQ(DBRefer::HeroParliamentDatabase().FindCell(PlayerUid)->GetTotalSummonNumber(), 5);
}

TEST_F(PlayerRows, TheLatestInvitationIsTheFirstOfItsTime) {
  // Contact 4 is later but has the status 20, and contact 5 belongs to another user. Contacts 2
  // and 3 share the time 200, so a later row must be strictly newer to win.
  Set("contact",
      "{'uid':ME,'contact_uid':1,'status':21,'mtime':100},{'uid':ME,'contact_uid':2,'status':21,'mtime':200},"
      "{'uid':ME,'contact_uid':3,'status':21,'mtime':200},{'uid':ME,'contact_uid':4,'status':20,'mtime':300},"
      "{'uid':9,'contact_uid':5,'status':21,'mtime':400},{'uid':ME,'contact_uid':6,'status':11}");
  const ContactDatabase& contacts = DBRefer::ContactDatabase();
  EXPECT_EQ(contacts.GetLatestApply()->contact_uid, 2);
  EXPECT_THAT(Each(contacts.GetContactList({ContactStatus::INVITE, ContactStatus::BE_INVITE}),
                   &ContactDatabaseCell::contact_uid),
              ElementsAre(1, 2, 3, 4));
  EXPECT_TRUE(contacts.GetContact(6)->IsBlocked());
}

TEST_F(PlayerRows, MailsOfAllKindsAnswerAlike) {
  const std::string mail =
      "'mail_id':8,'from_info':{'uid':3,'uname':'Bo'},'status':1,'attachment_status':1,"
      "'attachment_expiration_time':1414368000}";
  Set("mail", "{'uid':ME," + mail);
  Set("kingdom_mail", "{'kid':2," + mail);
  Set("alliance_mail", "{'alliance_id':2," + mail);
  const auto own = DBRefer::MailDatabase().FindCell(PlayerUid, 8);
  const std::shared_ptr<IMailData> mails[] = {own, DBRefer::KingdomMailDatabase().FindCell(2, 8),
                                              DBRefer::AllianceMailDatabase().FindCell(2, 8)};
  for (const auto& each : mails) {
    // The kingdom and alliance mails have no uid column, but still answer with the player's uid.
    EXPECT_EQ(std::tuple(each->GetUserId(), each->GetFromUid(), each->GetFromName()),
              std::tuple(PlayerUid, 3, "Bo"));
    EXPECT_TRUE(each->IsGiftAvailable() && !each->IsExpiration());
    // All three rows carry the status 1, but it marks only the player's own mail as read.
    EXPECT_EQ(each->IsRead(), each == own);
  }
  // With one second left the attachment is still valid; in the second of its end it is already
  // over.
  for (const int64_t left : {1, 0}) {
    const bool isOver = AtOneSecond([&](int64_t now) {
      own->attachment_expiration_time = now + left;
      return own->IsExpiration();
    });
    EXPECT_EQ(isOver, left == 0);
  }
}

}  // namespace
