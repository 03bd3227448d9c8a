// Every client database takes rows, changes and deletions; what rows and databases work out from them.
#include <gtest/gtest.h>

#include "base/json.h"
#include "data/db/alliance_fortress.h"
#include "data/db/alliance_gift.h"
#include "data/db/alliance_job.h"
#include "data/db/beast.h"
#include "data/db/benefit.h"
#include "data/db/city.h"
#include "data/db/city_ext.h"
#include "data/db/city_tile.h"
#include "data/db/march.h"
#include "data/db/package.h"
#include "data/db/rally.h"
#include "data/db/rewards.h"
#include "data/db/user_info.h"
#include "data/db/wonder.h"
#include "framework/core/server_time.h"
#include "framework/service/config_manager.h"
#include "framework/service/database_manager.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"
#include "support/tables_folder.h"

using namespace Brimwork;

namespace {

constexpr int64_t kPlayer = 4294967303;  // more than 32 bits

class DatabasesTest : public testing::Test {
 protected:
  void SetUp() override {
    _tables.WriteAllEmpty();
    ConfigManager::Instance().Initialize(nullptr);
    DatabaseManager::Instance().Initialize(nullptr);
    DatabaseRegister::RegisterAllDatabase();
    ModuleManager::Instance().Initialize(nullptr);
    ModuleRefer::PlayerModule().SetUid(kPlayer);
  }
  void TearDown() override {
    ModuleManager::Instance().Release();
    DBRefer::Reset();
    DatabaseManager::Instance().Release();
    ConfigRefer::Reset();
    ConfigManager::Instance().Release();
  }

  /// Applies a block; quotes may be single.
  void Receive(std::string block, int64_t time = 1000) {
    std::ranges::replace(block, '\'', '"');
    std::string problem;
    const Json data = Json::Parse(block, &problem);
    ASSERT_EQ(problem, "");
    DatabaseManager::Instance().ReceiveData(data, time);
  }

  TablesFolder _tables;
};

const char* const kNames[] = {
    "city", "city_tile", "city_ext", "user_info", "user_info_ext", "package", "user_job", "user_talent", "mail", "beast",
    "beast_altar", "research", "npc_store", "user_quest", "user_profile", "intelligence", "treasure_map",
    "user_trade_warehouse", "bookmark", "daily_reward", "user_equipment", "contact", "user_month_card",
    "chapter_quest_group", "user_vault", "timer_quest", "user_timer_buff", "beast_dungeon", "dungeon", "dungeon_package",
    "city_random_reward", "alliance_speedup", "wounded_task", "user_achievement", "moderator_contact", "hero",
    "hero_parliament", "saving_pot", "user_collect", "reward_center", "alliance_iap_gift_can_send",
    "alliance_iap_gift_received", "user_action_point", "kingdom_map", "march", "kingdom_mail", "rally", "trade",
    "trade_sell_slot", "gve_camp", "mini_wonder", "super_mine", "wonder", "wonder_tower", "alliance", "alliance_ext",
    "alliance_info_stats", "alliance_invite_apply", "alliance_job", "alliance_mail", "alliance_roster",
    "alliance_profile", "alliance_tech", "alliance_help", "alliance_store", "alliance_fortress", "alliance_portal",
    "alliance_trade", "alliance_reward_center", "alliance_iap_gift", "alliance_hospital", "kingdom_lookup",
    "user_benefit", "user_benefit_battle"};

Json SampleOf(const Column& column) {
  switch (column.type) {
    case ColumnType::Int: return 7;
    case ColumnType::Long: return 9007199254740993;
    case ColumnType::Double: return 0.1;
    case ColumnType::String: return "text";
    case ColumnType::Enum: return column.enumeration->members.back();
    default: return Json::Object({{"1", 2}});
  }
}

DatabaseRow OnlyRow(const DatabaseTable& table) {
  for (const DatabaseRow& row : table.Cells().Places())
    if (row) return row;
  return nullptr;
}

TEST_F(DatabasesTest, TakeFullRowsPartialRowsAndDeletions) {
  EXPECT_EQ(std::size(kNames), 74u);
  for (const char* name : kNames) {
    const auto table = std::static_pointer_cast<DatabaseTable>(DatabaseManager::Instance().RetrieveDatabase(name));
    ASSERT_NE(table, nullptr) << name;
    EXPECT_EQ(table->Name(), name);
    table->ReceiveData(Json::Array({Json::Object()}), 1);
    const RowLayout& layout = OnlyRow(*table)->Layout();
    table->Release();

    Json full = Json::Object();
    for (const Column& column : layout.columns) full.Set(column.name, SampleOf(column));
    const auto block = [name](const char* part, const Json& row) {
      return Json::Object({{part, Json::Object({{name, Json::Array({row})}})}});
    };
    DatabaseManager::Instance().ReceiveData(block("set", full), 10);
    ASSERT_EQ(table->Count(), 1u) << name;
    const DatabaseRow row = OnlyRow(*table);
    EXPECT_EQ(row->ToJson(), full) << name;

    Json part = full;  // all but the last column, which keeps its value
    part.Remove(layout.columns.back().name);
    DatabaseManager::Instance().ReceiveData(block("set", part), 11);
    EXPECT_EQ(OnlyRow(*table), row) << name;
    EXPECT_EQ(row->ToJson(), full) << name;

    DatabaseManager::Instance().ReceiveData(block("del", full), 12);
    EXPECT_EQ(table->Count(), 0u) << name;
  }
}

TEST_F(DatabasesTest, IgnoreUnknownTablesAndBrokenValues) {
  Receive("{'set':{'nobody':[{'a':1}],'city':[{'uid':5,'level':'many','state':'flying','map_x':99999999999}]},'del':7}");
  const auto city = DBRefer::CityDatabase().FindCell(5);
  ASSERT_NE(city, nullptr);
  EXPECT_EQ(city->ToJson()["level"].AsInt(), 0);
  EXPECT_EQ(city->ToJson()["state"].AsText(), "normal");
}

TEST_F(DatabasesTest, StoreReceivedGiftsUnderThePlayer) {
  Receive("{'set_custom':{'alliance_iap_gift_received':[{'alliance_iap_gift_id':3,'uid':1}],"
          "'alliance_iap_gift_can_send':[{'uid':1,'alliance_iap_gift_id':3}]}}");
  EXPECT_NE(DBRefer::AllianceIapGiftReceivedDatabase().FindCell(kPlayer, 3), nullptr);
  EXPECT_EQ(DBRefer::AllianceIapGiftCanSendDatabase().Count(), 0u);
}

TEST_F(DatabasesTest, DecodeBenefitsByOrigin) {
  auto& database = *DatabaseManager::Instance().RetrieveDatabase<UserBenefitDatabase>();
  Receive("{'set':{'user_benefit':[{'uid':1,'research':{'7':{'a':1,'b':2},'8':{'b':2}}}]}}", 1);
  const auto row = database.FindCell(1);
  ASSERT_NE(row, nullptr);
  EXPECT_EQ(row->GetValueByExclude(7, {}), 3);
  EXPECT_EQ(row->GetValueByExclude(7, {"a"}), 2);
  Receive("{'set':{'user_benefit':[{'uid':1,'research':{'7':{'a':1}},'research.x.tech':5,'research.9':5}]}}", 2);
  EXPECT_EQ(database.FindCell(1), row);
  EXPECT_EQ(row->GetValueByExclude(7, {}), 1);
  EXPECT_EQ(row->GetValueByExclude(8, {}), 0);
  Receive("{'set':{'user_benefit':[{'uid':1,'research.7.tech':3}]}}", 3);
  EXPECT_EQ(row->GetValueByExclude(7, {}), 4);
  Receive("{'set':{'user_benefit':[{'uid':1,'research':{}}]}}", 4);
  EXPECT_EQ(row->GetValueByExclude(7, {}), 0);

  int added = 0, deleted = 0;
  database.OnAdd.Add([&](const auto&) { ++added; });
  database.OnDelete.Add([&](const auto&) { ++deleted; });
  Receive("{'del_all':['user_benefit'],'set':{'user_benefit':[{'uid':1}]}}", 5);
  EXPECT_EQ(added, 1);
  EXPECT_EQ(deleted, 0);
}

TEST_F(DatabasesTest, ReadMarchesByTheServersClock) {
  ServerTime::Instance().SetServerTime(2000000000000);
  const auto now = std::to_string(ServerTime::Instance().ServerTimestampInSeconds());
  const auto later = std::to_string(ServerTime::Instance().ServerTimestampInSeconds() + 100);
  Receive("{'set':{'march':[{'kid':1,'uid':4294967303,'march_id':1,'state':'marching','sub_type':'city_attack','start_time':" +
          now + ",'end_time':" + later + ",'troops':{'101':5,'abc':3,'102':7}},"
          "{'kid':1,'uid':1000000000001,'march_id':2,'state':'marching','start_time':5,'end_time':9}]}}");
  const auto march = DBRefer::MarchDatabase().GetMarch(1);
  ASSERT_NE(march, nullptr);
  EXPECT_EQ(march->TroopsCount(), 12);
  EXPECT_TRUE(march->CanShowInWarList());
  EXPECT_TRUE(march->CanSpeedUp());
  EXPECT_FALSE(march->CanRepatriate());
  EXPECT_EQ(march->GetTimerDescription("?"), "id_to_coordinates_num");
  march->rally_id = 9;
  EXPECT_FALSE(march->CanShowInWarList());  // its rally stands for it
  EXPECT_EQ(DBRefer::MarchDatabase().ClearStuckMarches(), 1);
  EXPECT_EQ(DBRefer::MarchDatabase().GetMarch(2), nullptr);
}

TEST_F(DatabasesTest, KeepJoinersOfRalliesWithAMarch) {
  Receive("{'set':{'rally':[{'kid':1,'alliance_id':2,'rally_id':3,'slots_info':{'5001':77,'5002':0,'x':12}}]}}");
  const auto rally = DBRefer::RallyDatabase().FindCell(3);
  ASSERT_NE(rally, nullptr);
  EXPECT_EQ(rally->GetJoiners(), (OrderedMap<int64_t, int64_t>{{5001, 77}}));
  EXPECT_EQ(rally->Marches().size(), 2u);
  EXPECT_TRUE(rally->CanJoin());
}

TEST_F(DatabasesTest, CountThePowerLostSinceTheKingsSkill) {
  Receive("{'set':{'user_info':[{'uid':5,'kid':2}],"
          "'wonder':[{'kid':2,'king_skill_history':{'train_quickly':{'last':3,'current':5}}}],"
          "'city_ext':[{'uid':5,'kingdom_war_lost_power':{'3':9,'4':100,'5':50,'history':{'index':5,'power':400}}}]}}");
  CityExtDatabase& cities = DBRefer::CityExtDatabase();
  EXPECT_EQ(cities.GetLostPower(5), 150);
  EXPECT_EQ(cities.GetLostPowerInfo(5), (Number2L{250, 400}));
  cities.SetIgnorLostPower(true);
  EXPECT_FALSE(cities.HasLostPower(5));
}

TEST_F(DatabasesTest, MergeWhatACityRecycles) {
  Receive("{'set':{'city_ext':[{'uid':5,'total_troop':{'1001':5,'1002':7},'level_gift':[10,5,7],"
          "'recycle_resource':{'3':{'total':10,'repairing':4},'x':{}}}]}}");
  const auto city = DBRefer::CityExtDatabase().FindCell(5);
  EXPECT_EQ(city->GetTotalTroopCount(), 12);
  EXPECT_EQ(city->GetRecycleResources().Get(3).healing, 4);
  EXPECT_EQ(city->GetRecycleResources().size(), 1u);
  EXPECT_EQ(DBRefer::CityExtDatabase().GetLevelGiftRecord(5), (std::vector<int32_t>{5, 7, 10}));
  Receive("{'set':{'city_ext':[{'uid':5,'total_troop':null}]}}", 2000);
  EXPECT_EQ(city->GetTotalTroopCount(), 0);
}

TEST_F(DatabasesTest, SortBeastsByWhatTheyDo) {
  BeastDatabaseCell beast;
  beast.is_defend = 1;
  EXPECT_EQ(beast.GetAllStateRet(), 5);  // on the wall, and without stamina
  beast.is_defend = 0;
  beast.stamina = 3;
  const std::vector order{BeastStateEnum::Beast_In_Ready, BeastStateEnum::Beast_In_March};
  EXPECT_EQ(beast.GetStateOrderValue(order), 2);
  beast.march_id = 4;
  EXPECT_EQ(beast.GetStateOrderValue(order), 3);
}

TEST_F(DatabasesTest, KnowWhenAMonthCardEnds) {
  ServerTime::Instance().SetServerTime(2000000000000);
  const int64_t now = ServerTime::Instance().ServerTimestampInSeconds();
  UserMonthCardDatabase& cards = DBRefer::UserMonthCardDatabase();
  EXPECT_FALSE(cards.TodayHaveReward());
  Receive("{'set':{'user_month_card':[{'uid':1,'i_iap_month_card':1,'expiration_date':" + std::to_string(now + 86405) + "}]}}");
  EXPECT_TRUE(cards.TodayHaveReward());
  EXPECT_EQ(cards.GetLeftDay(), 2);
  cards.GetDefaultCell()->last_award_time = now;
  EXPECT_FALSE(cards.TodayHaveReward());
}

}  // namespace
