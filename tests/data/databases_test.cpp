// Every client database takes rows, changes and deletions, and survives what it can't take.
#include "data/database_world.h"
#include "data/db/alliance_gift.h"
#include "data/db/city.h"
#include "data/db/hero_parliament.h"
#include "data/db/user_battle_benefit_database.h"

namespace {

using Databases = DatabaseWorld;

// clang-format off
constexpr const char* DatabaseNames[] = {
    "city", "city_tile", "city_ext", "user_info", "user_info_ext", "package", "user_job", "user_talent",
    "mail", "beast", "beast_altar", "research", "npc_store", "user_quest", "user_profile", "intelligence",
    "treasure_map", "user_trade_warehouse", "bookmark", "daily_reward", "user_equipment", "contact",
    "user_month_card", "chapter_quest_group", "user_vault", "timer_quest", "user_timer_buff",
    "beast_dungeon", "dungeon", "dungeon_package", "city_random_reward", "alliance_speedup", "wounded_task",
    "user_achievement", "moderator_contact", "hero", "hero_parliament", "saving_pot", "user_collect",
    "reward_center", "alliance_iap_gift_can_send", "alliance_iap_gift_received", "user_action_point",
    "kingdom_map", "march", "kingdom_mail", "rally", "trade", "trade_sell_slot", "gve_camp", "mini_wonder",
    "super_mine", "wonder", "wonder_tower", "alliance", "alliance_ext", "alliance_info_stats",
    "alliance_invite_apply", "alliance_job", "alliance_mail", "alliance_roster", "alliance_profile",
    "alliance_tech", "alliance_help", "alliance_store", "alliance_fortress", "alliance_portal",
    "alliance_trade", "alliance_reward_center", "alliance_iap_gift", "alliance_hospital", "kingdom_lookup",
    "user_benefit", "user_benefit_battle"};
// clang-format on

Json SampleValue(const Column& column, int32_t variant) {
  switch (column.type) {
    case ColumnType::Int:
      return 7 + variant;
    case ColumnType::Long:
      return 9007199254740993 + variant;  // no double holds it
    case ColumnType::Double:
      return 0.1 + variant;
    case ColumnType::String:
      return "text" + std::to_string(variant);
    case ColumnType::Enum:
      return variant == 0 ? column.enumeration->members.back() : column.enumeration->members.front();
    default:
      return Json::Object({{"1", 2 + variant}});
  }
}

/// One database, driven by its name alone.
struct AnyDatabase {
  explicit AnyDatabase(const char* name)
      : table(std::static_pointer_cast<DatabaseTable>(DatabaseManager::Instance().RetrieveDatabase(name))) {}

  void Apply(const char* part, const Json& row) {
    const Json block = Json::Object({{part, Json::Object({{table->Name(), Json::Array({row})}})}});
    DatabaseManager::Instance().ReceiveData(block, ++time);
  }
  DatabaseRow Newest() const { return table->Cells().Places().back(); }

  /// A row with a value in every column.
  Json FullRow() {
    Apply("set", Json::Object());
    Json row = Json::Object();
    for (const Column& column : Newest()->Layout().columns) {
      row.Set(column.name, SampleValue(column, 0));
    }
    table->Release();
    return row;
  }

  /// The columns of `full` that make the key: another value in one of them gives another row.
  Json KeyOf(const Json& full) {
    Json key = Json::Object();
    Apply("set", full);
    for (const Column& column : Newest()->Layout().columns) {
      const size_t rows = table->Count();
      Json other = full;
      other.Set(column.name, SampleValue(column, 1));
      Apply("set", other);
      if (table->Count() > rows) {
        key.Set(column.name, full[column.name]);
      }
    }
    table->Release();
    return key;
  }

  std::shared_ptr<DatabaseTable> table;
  int64_t time = 0;
};

TEST_F(Databases, TakeFullRowsPartialRowsAndDeletions) {
  std::map<size_t, int> databasesByKeySize;
  for (const char* name : DatabaseNames) {
    SCOPED_TRACE(name);
    AnyDatabase database(name);
    ASSERT_NE(database.table, nullptr);
    EXPECT_EQ(database.table->Name(), name);
    Json full = database.FullRow();
    const Json key = database.KeyOf(full);
    ++databasesByKeySize[key.Size()];

    database.Apply("set", full);
    ASSERT_EQ(database.table->Count(), 1u);
    const DatabaseRow row = database.Newest();
    EXPECT_EQ(row->ToJson().Write(), full.Write());

    const Column& last = row->Layout().columns.back();
    Json part = key;
    part.Set(last.name, SampleValue(last, 1));
    full.Set(last.name, SampleValue(last, 1));
    database.Apply("set", part);
    EXPECT_EQ(row->ToJson().Write(), full.Write());

    database.Apply("del", key);
    EXPECT_EQ(database.table->Count(), 0u);
  }
  EXPECT_THAT(databasesByKeySize, ElementsAre(Pair(1, 25), Pair(2, 38), Pair(3, 11)));
}

TEST_F(Databases, AreMadeAnewAfterARestart) {
  Set("city", "{'uid':5}");
  Set("user_benefit_battle", "{'uid':5}");
  EXPECT_EQ(DatabaseManager::Instance().RetrieveDatabase<UserBattleBenefitDatabase>()->Count(), 1u);
  EXPECT_EQ(DatabaseManager::Instance().RetrieveDatabase<UserBenefitDatabase>()->Count(), 0u);

  const std::weak_ptr<Managed> cities = DBRefer::CityDatabase().weak_from_this();
  DatabaseManager::Instance().Reset();
  ASSERT_FALSE(cities.expired()) << "windows that close later still ask for it";
  EXPECT_EQ(DBRefer::CityDatabase().Count(), 0u);
  DBRefer::Reset();
  Set("city", "{'uid':6}");
  EXPECT_THAT(Each(DBRefer::CityDatabase().All(), &CityDatabaseCell::uid), ElementsAre(6));
}

TEST_F(Databases, NameTheColumnThatCannotTakeAValueAndKeepTheRest) {
  Set("city", "{'uid':5,'level':3,'map_x':4}");
  Receive(
      "{'set':{'nobody':[{'a':1}],'city':[7,{'uid':5,'level':'many','map_x':99999999999,'map_y':8},{'uid':6}]"
      "},'del':7}");
  const auto city = DBRefer::CityDatabase().FindCell(5);
  EXPECT_EQ(city->level, 3);
  EXPECT_EQ(city->Location(), Coordinate(0, 4, 8));
  EXPECT_NE(DBRefer::CityDatabase().FindCell(6), nullptr);
  EXPECT_GT(log.Count("CityDatabaseCell.level can't take the value \"many\""), 0);
  EXPECT_GT(log.Count("CityDatabaseCell.map_x can't take the value 99999999999"), 0);
}

TEST_F(Databases, TakeValuesNestedAsDeeplyAsTheParserAllows) {
  const std::string deep = std::string(250, '[') + std::string(250, ']');
  Set("city", "{'uid':5,'levels':" + deep + ",'level':" + deep + ",'map_x':4}");
  const auto city = DBRefer::CityDatabase().FindCell(5);
  EXPECT_EQ(city->levels.Write(), deep);
  EXPECT_EQ(city->map_x, 4);
  EXPECT_EQ(log.Count("CityDatabaseCell.level can't take"), 1);
}

TEST_F(Databases, ReadEnumerationsByNameOrNumber) {
  const struct {
    const char* sent;
    int32_t value;
    int warnings;
  } cases[] = {{"'onfire'", 1, 0}, {"''", 0, 0}, {"'1'", 1, 0},
               {"null", 0, 0},     {"9", 9, 0},  {"'Onfire'", 0, 1}};
  int64_t uid = 0;
  for (const auto& [sent, value, warnings] : cases) {
    Set("city", "{'uid':" + std::to_string(++uid) + ",'state':" + sent + "}");
    EXPECT_EQ(static_cast<int32_t>(DBRefer::CityDatabase().FindCell(uid)->state), value) << sent;
    EXPECT_EQ(log.Count("Enum[CityDatabaseCell.EnumState] not contains:"), warnings) << sent;
  }
}

TEST_F(Databases, DecodeAViewOnlyWhenItsColumnChanged) {
  Set("hero_parliament", "{'uid':1,'titles_info':{'1':70,'2':80}}");
  const auto row = DBRefer::HeroParliamentDatabase().FindCell(1);
  const auto titles = row->Titles();
  EXPECT_EQ(row->Skills(), nullptr);
  Set("hero_parliament", "{'uid':1,'titles_info':{'2':80,'1':70}}");
  EXPECT_EQ(row->Titles(), titles);
  Set("hero_parliament", "{'uid':1,'titles_info':{'1':71}}");
  EXPECT_THAT(Entries(*row->Titles()), ElementsAre(Pair(1, 71)));
  EXPECT_THAT(Entries(*titles), ElementsAre(Pair(1, 70), Pair(2, 80))) << "what was handed out stays";
  Set("hero_parliament", "{'uid':1,'titles_info':{'king':1}}");
  EXPECT_EQ(row->Titles(), nullptr);
  EXPECT_EQ(row->Titles(), nullptr);
  EXPECT_EQ(log.Count("\"king\" is not"), 1);
}

TEST_F(Databases, StoreReceivedGiftsUnderThePlayer) {
  Receive(
      "{'set_custom':{'alliance_iap_gift_received':[{'alliance_iap_gift_id':3,'uid':1}],"
      "'alliance_iap_gift_can_send':[{'uid':1,'alliance_iap_gift_id':3}]}}");
  EXPECT_NE(DBRefer::AllianceIapGiftReceivedDatabase().FindCell(PlayerUid, 3), nullptr);
  EXPECT_EQ(DBRefer::AllianceIapGiftCanSendDatabase().Count(), 0u);
}

}  // namespace
