// What the rows of an alliance work out: titles, benefits, members, and its buildings on the map.
#include "data/database_world.h"
#include "data/db/alliance.h"
#include "data/db/alliance_fortress.h"
#include "data/db/alliance_hospital.h"
#include "data/db/alliance_job.h"
#include "data/db/alliance_portal.h"
#include "data/db/alliance_roster.h"

namespace {

// Writes rows as loosely quoted JSON, reads them back as typed cells and checks what the cells
// derive from them. Setting a row with a known key changes the cell in place: columns that are not
// named keep their value, and pointers fetched earlier see the change. The tests rely on this to
// lead one building through several states. Some answers need other tables too, such as the
// roster, the marches or the static tables.
class AllianceRows : public DatabaseWorld {
 protected:
  AllianceRows() {
    // Building type 1 leads to tile 5 through KingdomBuildingInfo, which is where the name Gate
    // comes from.
    Table("block_tile", "{'InternalId':5,'Id':'tile','TileName':'Gate'}");
    Table("alliance_buildings", "{'InternalId':1,'Id':'building','EffectiveArea':1,'KingdomBuildingInfo':5}");
  }

  // The key columns are always the same, so repeated calls for one table keep updating a single
  // row. The position 11, 21 is the middle of a zone three tiles wide.
  void SetBuilding(const std::string& database, const std::string& columns) {
    Set(database, "{'alliance_id':9,'i_alliance_building':1,'kid':2,'map_x':11,'map_y':21," + columns + "}");
  }
  std::shared_ptr<AllianceFortressDatabaseCell> Fortress(const std::string& columns) {
    SetBuilding("alliance_fortress", columns);
    return DBRefer::AllianceFortressDatabase().FindCell(9, 1);
  }
  std::shared_ptr<AllianceHospitalDatabaseCell> Hospital(const std::string& columns) {
    SetBuilding("alliance_hospital", columns);
    return DBRefer::AllianceHospitalDatabase().FindCell(9);
  }
  std::shared_ptr<AlliancePortalDatabaseCell> Portal(const std::string& columns) {
    SetBuilding("alliance_portal", columns);
    return DBRefer::AlliancePortalDatabase().FindCell(9);
  }

  /// Each tile of the outline from the origin on, with its sides in capitals and its inner corners as on a
  /// keypad.
  static std::string Outline(const AllianceFortressDatabaseCell& fortress) {
    std::string text;
    for (const ZoneBorderTileData& tile : fortress.Borders()) {
      text += Format("{0}{1}:", tile.location.X - fortress.Origin().X, tile.location.Y - fortress.Origin().Y);
      const std::pair<bool, char> flags[] = {
          {tile.up, 'U'},        {tile.down, 'D'},       {tile.left, 'L'},      {tile.right, 'R'},
          {tile.upperLeft, '7'}, {tile.upperRight, '9'}, {tile.lowerLeft, '1'}, {tile.lowerRight, '3'}};
      for (const auto& [isSet, sign] : flags) {
        text.append(isSet ? 1 : 0, sign);
      }
      text += ' ';
    }
    return text;
  }
};

TEST_F(AllianceRows, NamesAndTitles) {
  int told = 0;
  Listen("alliance_prop_changed", [&](const IEvent&) { ++told; });
  Set("alliance",
      "{'alliance_id':9,'name':'Old','acronym':'ABC','roster_names':{'0':'a','1':'b','2':'','5':'c','6':'d'}"
      "}");
  // The acronym is not repeated and stays from the first write. The event comes once per written
  // row: one before, two here, three in all.
  Set("alliance", "{'alliance_id':9,'name':'New','glory_gift':{'job_id':4}},{'alliance_id':10}");
  const auto alliance = DBRefer::AllianceDatabase().FindCell(9);
  EXPECT_EQ(told, 3);
  EXPECT_EQ(alliance->NameWithAcronym(), "[ABC] New");
  EXPECT_EQ(DBRefer::AllianceDatabase().FindCell(10)->NameWithAcronym(), "");
  EXPECT_EQ(alliance->GloryGiftData()->job_id, 4);

  const std::string usual = "alliance_rank_level_placeholder";
  // Own names count for titles 1 to 4 and 6 only. Title 2 has an empty name and 3 and 4 have none,
  // so they fall back to the usual one. The names given for 0 and 5 are passed over, and title 5
  // has no fallback either.
  const std::string titles[] = {usual, "b", usual, usual, usual, "", "d", ""};
  for (int32_t title = 0; title < 8; ++title) {
    EXPECT_EQ(alliance->GetTitleName(title), titles[title]) << title;
  }
}

TEST_F(AllianceRows, BenefitsKeepTheirOrderAndAreReplacedWhole) {
  Set("alliance_ext", "{'alliance_id':9,'benefits':{'30':{'tech':1,'gift':2},'4':{'tech':5},'200':{}}}");
  const auto alliance = DBRefer::AllianceExtDatabase().FindCell(9);
  // The ids keep the order of the row instead of being sorted, and 200 is listed although it has
  // no values.
  EXPECT_THAT(alliance->GetBenefitIds(), ElementsAre(30, 4, 200));
  // Without a source the values are added up, 1 + 2 = 3; naming or excluding "gift" splits that
  // sum.
  EXPECT_EQ(alliance->GetBenefitValue(30), 3);
  EXPECT_EQ(alliance->GetBenefitValue(30, "gift"), 2);
  EXPECT_EQ(alliance->GetValueByExclude(30, {"gift"}), 1);
  // The new column replaces the old one instead of being merged into it, and "speed" is no numeric
  // id, so no benefit is left.
  Set("alliance_ext", "{'alliance_id':9,'benefits':{'speed':{'tech':1}}}");
  EXPECT_THAT(alliance->GetBenefitIds(), IsEmpty());
}

TEST_F(AllianceRows, MembersApplicantsAndHelpers) {
  const AllianceRosterDatabase& roster = DBRefer::AllianceRosterDatabase();
  Set("alliance_roster",
      "{'alliance_id':8,'uid':1},{'alliance_id':9,'uid':1,'title':4},{'alliance_id':9,'uid':2}");
  // User 1 has a row in alliances 8 and 9, and the later one answers. Once it is deleted the
  // answer falls back to 8, while user 2 has no row left and gets 0.
  EXPECT_EQ(roster.GetAllianceId(1), 9);
  EXPECT_THAT(Each(roster.GetAllAllianceMembersWithTitle(9, 4), &AllianceRosterDatabaseCell::uid),
              ElementsAre(1));
  Delete("alliance_roster", "{'alliance_id':9,'uid':1},{'alliance_id':9,'uid':2}");
  EXPECT_EQ(roster.GetAllianceId(1), 8);
  EXPECT_EQ(roster.GetAllianceId(2), 0);

  // Only status 1 counts as an application that was made.
  Set("alliance_invite_apply", "{'alliance_id':8,'status':1},{'alliance_id':9,'status':2}");
  EXPECT_TRUE(DBRefer::AllianceInviteApplyDatabase().IsApplied(8));
  EXPECT_FALSE(DBRefer::AllianceInviteApplyDatabase().IsApplied(9));

  // A helper is a key of the log, so a null value still counts as help. A log that comes as an
  // array is read as empty.
  Set("alliance_help", "{'job_id':1,'help_log':{'ME':null}},{'job_id':2,'help_log':[ME]}");
  EXPECT_TRUE(DBRefer::AllianceHelpDatabase().FindCell(0, 0, 1)->IsUserHelped(PlayerUid));
  EXPECT_EQ(DBRefer::AllianceHelpDatabase().FindCell(0, 0, 2)->HelpLogCount(), 0);
}

TEST_F(AllianceRows, TheOutlineOfAZone) {
  EXPECT_EQ(Outline(*Fortress("'zone_border':{'area':[1]}")), "00:UDLR ");
  // Each number is one row of tiles from y = 0 upwards, and each bit is one column from x = 0.
  // Three times 7 makes a full square, whose middle tile 11 has no border and is left out.
  EXPECT_EQ(Outline(*Fortress("'zone_border':{'area':[7,7,7]}")),
            "00:DL 10:D 20:DR 01:L 21:R 02:UL 12:U 22:UR ");
  // 3 has bits 0 and 1 only, so tile 22 is missing. Tiles 12 and 21 gain a side there, and the
  // middle tile gains the inner corner 9, because both its neighbours exist but not the tile
  // between them.
  const auto notched = Fortress("'zone_border':{'area':[7,7,3]}");
  EXPECT_EQ(Outline(*notched), "00:DL 10:D 20:DR 01:L 11:9 21:UR 02:UL 12:UR ");
  EXPECT_EQ(notched->Origin(), Coordinate(2, 10, 20));
  EXPECT_TRUE(notched->ContainsTile(Coordinate(2, 12, 21)));
  // The three misses are the notch, the right place in another kingdom, and an x offset of 42 - 10
  // = 32, one past the bits of a 32-bit number.
  for (const Coordinate outside : {Coordinate(2, 12, 22), Coordinate(3, 11, 21), Coordinate(2, 42, 20)}) {
    EXPECT_FALSE(notched->ContainsTile(outside));
  }
}

TEST_F(AllianceRows, AZoneWithAnEvenSideIsAFortress) {
  EXPECT_EQ(Fortress("'state':'broken'")->Name(), "id_alliance_tower");
  // Two rows of two tiles: the even side turns the tower into a fortress. The state "broken" stays
  // from the call before.
  const auto fortress = Fortress("'zone_border':{'area':[3,3]}");
  // The full name needs the alliance's row and is empty until that arrives.
  EXPECT_EQ(fortress->FullName(), "");
  Set("alliance", "{'alliance_id':9,'acronym':'ABC'}");
  EXPECT_EQ(fortress->FullName(), "[ABC]id_alliance_fortress(building_status_damaged)");
  Fortress("'zone_border':null");
  EXPECT_THAT(fortress->Borders(), IsEmpty());
  EXPECT_FALSE(fortress->ContainsTile(Coordinate(2, 10, 20)));
  EXPECT_TRUE(fortress->IsFortress()) << "it stays what it was";
}

TEST_F(AllianceRows, AllBuildingsAnswerAlike) {
  // A building's troops map a user to a march: user 7 has march 1 with 5 troops. March 2 of user 8
  // does not exist and adds nothing, so the total is 5.
  Set("march", "{'kid':2,'uid':7,'march_id':1,'troops':{'101':5}}");
  const std::string columns = "'troops':{'7':1,'8':2},'timer_end':40,'state':'complete'";
  const std::shared_ptr<IAllianceBuildingData> buildings[] = {Fortress(columns), Hospital(columns),
                                                              Portal(columns)};
  for (const auto& building : buildings) {
    EXPECT_EQ(building->GetLocName(), "Gate");
    EXPECT_EQ(building->GetLocation(), Coordinate(2, 11, 21));
    EXPECT_EQ(building->GetTroopTotalCount(), 5);
    EXPECT_EQ(building->GetEndTime(), 40);
    EXPECT_EQ(building->GetState(), AllianceBuildingState::complete);
    EXPECT_EQ(building->CanDemolish(), building != buildings[2]);
  }

  // 12 is no state name. It reads as un_complete but has no description, and it does not make the
  // portal demolishable as the written state "un_complete" does. The same three cells are updated,
  // so the array needs no refill.
  Fortress("'state':12");
  Hospital("'state':12");
  Portal("'state':12");
  for (const auto& building : buildings) {
    EXPECT_EQ(building->GetState(), AllianceBuildingState::un_complete);
    EXPECT_EQ(building->GetStateDes(), "");
    EXPECT_EQ(building->CanDemolish(), building != buildings[2]);
  }
}

TEST_F(AllianceRows, TheWoundedAreListedByRankThenNumber) {
  Table("unit_stats", "{'InternalId':101,'Id':'a','Priority':2},{'InternalId':102,'Id':'b','Priority':1}");
  Set("alliance_roster",
      "{'alliance_id':9,'uid':1,'title':1},{'alliance_id':9,'uid':2,'title':4},{'alliance_id':9,'uid':3,'"
      "title':1}");
  // Without a troops column there is no list at all, rather than an empty one.
  EXPECT_FALSE(Hospital("'name':''")->GetAllianceHospitalTroopsData());
  const auto hospital = Hospital(
      "'hospital_troops':{'1':{'101':{'total':5,'troopId':9},'102':{'total':5}},'4':{'101':{'total':99}},"
      "'2':{'101':{'total':1}},'3':{'101':{'total':20}},'5':{'101':{'total':0}}},'hospital_job_infos':{'2':{'"
      "jobId':6}}");
  const auto members = *hospital->GetAllianceHospitalTroopsData();
  // User 2 leads with title 4. Users 3 and 1 share title 1, so 20 wounded go before 5 + 5 = 10.
  // User 4 is not in the roster and comes last in spite of 99, and user 5 has no wounded and is
  // dropped.
  ASSERT_THAT(Each(members, &AllianceHospitalTroopData::uid), ElementsAre(2, 3, 1, 4));
  // Troops go by Priority, which puts 102 before 101. The id comes from the key, not from the
  // troopId column, which says 9.
  EXPECT_THAT(Each(members[2].troopDetails, &AllianceHospitalTroopSub::troopId), ElementsAre(102, 101));
  EXPECT_EQ(members[0].jobInfo->jobId, 6);
  EXPECT_FALSE(members[1].jobInfo);
  EXPECT_FALSE(hospital->GetAllianceMemberTroopSubs(6));
}

TEST_F(AllianceRows, HealingLastsThroughItsLastSecond) {
  // Start and end are offsets from the same second that the data is asked about, so the results
  // can be compared exactly.
  const auto healing = [](int64_t start, int64_t end) {
    return AtOneSecond([=](int64_t now) {
      const AllianceHospitalTroopData data{1, {}, AllianceHospitalJobInfo{1, now + start, now + end}};
      return std::tuple(data.IsHealing(), data.LeftSeconds(), data.HealingProgress());
    });
  };
  // 10 of 40 seconds have passed, which gives 0.25.
  EXPECT_EQ(healing(-10, 30), std::tuple(true, 30, 0.25f));
  EXPECT_EQ(healing(-10, 0), std::tuple(true, 0, 1.0f));
  // Start and end coincide, so there is no length to divide by, and the progress is 0.
  EXPECT_EQ(healing(0, 0), std::tuple(true, 0, 0.0f));
  EXPECT_EQ(healing(-10, -1), std::tuple(false, 0, 0.0f));
  EXPECT_EQ(healing(1, 30), std::tuple(false, 0, 0.0f));
}

TEST_F(AllianceRows, APortalGoesFromEnergyToBossToCoolDown) {
  Table("alliance_portal_donate", "{'InternalId':1,'Id':'alliance_portal_donate_1','PowerMax':100}");
  Set("alliance", "{'alliance_id':9,'acronym':'ABC'}");
  // All later calls write to this one cell, so each step adds to the columns set before it.
  const auto portal = Portal("'state':'un_complete'");
  EXPECT_EQ(portal->FullName(), "[ABC]Gate(building_status_unfinished)");
  EXPECT_TRUE(portal->CanDemolish());
  // The threshold is PowerMax, 100: 99 is not ready, and 100 can be opened. Once the state is
  // complete, the full name loses its suffix.
  EXPECT_EQ(Portal("'state':'complete','energy':99")->State(), "alliance_portal_not_ready_status");
  EXPECT_EQ(portal->FullName(), "[ABC]Gate");
  EXPECT_EQ(Portal("'energy':100")->State(), "id_can_be_opened");
  EXPECT_EQ(Portal("'i_alliance_boss':3")->State(), "id_in_progress");
  // Getting a boss does not set the flag; going from boss 3 to 0 does, and it holds when boss 4
  // appears.
  EXPECT_FALSE(portal->BossWasKilled);
  EXPECT_THAT(Portal(Format("'i_alliance_boss':0,'cd_time':{0}", ServerTime::Now() + 50000))->State(),
              testing::StartsWith("id_cooldown "));
  EXPECT_TRUE(Portal("'i_alliance_boss':4")->BossWasKilled) << "until its reader clears it";
}

}  // namespace
