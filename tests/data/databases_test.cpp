// Every client database takes rows, changes and deletions, and survives what it can't take.
#include "base/split.h"
#include "data/database_world.h"
#include "data/db/alliance_gift.h"
#include "data/db/city.h"
#include "data/db/hero_parliament.h"
#include "data/db/user_battle_benefit_database.h"

namespace {

using Databases = DatabaseWorld;

/// The local server's list of all databases.
namespace catalogue {
// Runs through a list of databases by name and checks how rows are stored, changed, deleted and
// refused. The list is included below this struct because its entries need the type. For each name
// AnyDatabase builds a full row from the column layout and finds the key columns by experiment,
// which are then compared with the listed ones. The other tests use DBRefer and send blocks that
// are broken, nested or repeated. They also check that a reset gives up old databases and that
// decoded views are kept while their column stays the same.
struct CataloguedDatabase {
  const char* name;
  const char* keyColumns;  // with blanks between them
  bool isServerOnly;
};

#include "server/catalogue.inc"
}  // namespace catalogue

// Variants 0 and 1 must differ for each type, since KeyOf recognises a key by the effect of a
// changed value. An enumeration therefore needs at least two members.
Json SampleValue(const Column& column, int32_t variant) {
  switch (column.type) {
    case ColumnType::Int:
      return 7 + variant;
    case ColumnType::Long:
      // This is 2^53 + 1. A detour through a double would turn it into 9007199254740992, and the
      // comparison of the written rows would show it.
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
  // The lookup may find nothing, so a test has to check `table` before it calls the other methods.
  explicit AnyDatabase(const char* name)
      : table(std::static_pointer_cast<DatabaseTable>(DatabaseManager::Instance().RetrieveDatabase(name))) {}

  // `part` is "set" or "del". Each block gets a later time than the one before, as out-of-date
  // data might otherwise be passed over.
  void Apply(const char* part, const Json& row) {
    const Json block = Json::Object({{part, Json::Object({{table->Name(), Json::Array({row})}})}});
    DatabaseManager::Instance().ReceiveData(block, ++time);
  }
  // Needs at least one row, since it takes the last place without a check.
  DatabaseRow Newest() const { return table->Cells().Places().back(); }

  /// A row with a value in every column.
  Json FullRow() {
    // An empty object makes a row of defaults, which is needed just to get at the layout. Release
    // then removes it, so that later counts start from nothing.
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
      // Counted anew for each column, because a changed key column leaves an extra row behind.
      // With two key columns the table grows from 1 row to 3.
      const size_t rows = table->Count();
      // Starting from `full` again keeps the difference to one column. A change outside the key
      // overwrites the existing row and the count stays.
      Json other = full;
      other.Set(column.name, SampleValue(column, 1));
      Apply("set", other);
      if (table->Count() > rows) {
        key.Set(column.name, full[column.name]);
      }
    }
    // Removes the experimental rows, or the count of 1 in the test would fail.
    table->Release();
    return key;
  }

  std::shared_ptr<DatabaseTable> table;
  int64_t time = 0;
};

TEST_F(Databases, TakeFullRowsPartialRowsAndDeletions) {
  for (const auto& [name, keyColumns, isServerOnly] : catalogue::Databases) {
    // These databases have no counterpart in the client, so a lookup would find nothing.
    if (isServerOnly) {
      continue;
    }
    SCOPED_TRACE(name);
    AnyDatabase database(name);
    ASSERT_NE(database.table, nullptr);
    EXPECT_EQ(database.table->Name(), name);
    Json full = database.FullRow();
    const Json key = database.KeyOf(full);
    Json expectedKey;
    for (const std::string& column : Split(keyColumns, ' ')) {
      expectedKey.Set(column, full[column]);
    }
    EXPECT_EQ(key, expectedKey);

    database.Apply("set", full);
    ASSERT_EQ(database.table->Count(), 1u);
    // The handle is kept through the next block, which shows that a change reaches the same row
    // object and doesn't replace it.
    const DatabaseRow row = database.Newest();
    // Comparing the written text also checks the order of the columns.
    EXPECT_EQ(row->ToJson().Write(), full.Write());

    const Column& last = row->Layout().columns.back();
    // The partial row holds the key and one new value, and the remaining columns must stay. This
    // works as long as the last column isn't part of the key, because otherwise a second row would
    // appear.
    Json part = key;
    part.Set(last.name, SampleValue(last, 1));
    full.Set(last.name, SampleValue(last, 1));
    database.Apply("set", part);
    EXPECT_EQ(row->ToJson().Write(), full.Write());

    // The key alone is enough to delete a row.
    database.Apply("del", key);
    EXPECT_EQ(database.table->Count(), 0u);
  }
}

TEST_F(Databases, AreMadeAnewAfterARestart) {
  Set("city", "{'uid':5}");
  Set("user_benefit_battle", "{'uid':5}");
  // The two benefit databases have similar names, and the row must land in the one that was
  // addressed.
  EXPECT_EQ(DatabaseManager::Instance().RetrieveDatabase<UserBattleBenefitDatabase>()->Count(), 1u);
  EXPECT_EQ(DatabaseManager::Instance().RetrieveDatabase<UserBenefitDatabase>()->Count(), 0u);

  // A weak pointer lets the test see whether the database still lives without keeping it alive
  // itself.
  const std::weak_ptr<Managed> cities = DBRefer::CityDatabase().weak_from_this();
  DatabaseManager::Instance().Reset();
  ASSERT_FALSE(cities.expired()) << "windows that close later still ask for it";
  EXPECT_EQ(DBRefer::CityDatabase().Count(), 0u);
  // DBRefer holds on to the old database after the manager's reset. Once it lets go, the next call
  // gets the new one, which has row 6 and not row 5.
  DBRefer::Reset();
  Set("city", "{'uid':6}");
  EXPECT_THAT(Each(DBRefer::CityDatabase().All(), &CityDatabaseCell::uid), ElementsAre(6));
}

TEST_F(Databases, NameTheColumnThatCannotTakeAValueAndKeepTheRest) {
  Set("city", "{'uid':5,'level':3,'map_x':4}");
  // The block mixes an unknown database, a row that is a number, two unsuitable values and a 'del'
  // that is no object. Each is passed over on its own, so map_y and row 6 still arrive.
  Receive(
      "{'set':{'nobody':[{'a':1}],'city':[7,{'uid':5,'level':'many','map_x':99999999999,'map_y':8},{'uid':6}]"
      "},'del':7}");
  const auto city = DBRefer::CityDatabase().FindCell(5);
  EXPECT_EQ(city->level, 3);
  // 99999999999 doesn't fit into 32 bits, so map_x keeps its 4 while map_y takes the 8.
  EXPECT_EQ(city->Location(), Coordinate(0, 4, 8));
  EXPECT_NE(DBRefer::CityDatabase().FindCell(6), nullptr);
  EXPECT_GT(log.Count("CityDatabaseCell.level can't take the value \"many\""), 0);
  EXPECT_GT(log.Count("CityDatabaseCell.map_x can't take the value 99999999999"), 0);
}

TEST_F(Databases, TakeValuesNestedAsDeeplyAsTheParserAllows) {
  const std::string deep = std::string(250, '[') + std::string(250, ']');
  // 'levels' holds any JSON and takes the nesting. 'level' is a number and refuses it with one
  // message, and map_x behind it is still read.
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
    // Each case gets its own row, so a value from the case before can't show through.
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
  // The same object comes back: the entries were sent in another order, but their content is
  // equal.
  EXPECT_EQ(row->Titles(), titles);
  Set("hero_parliament", "{'uid':1,'titles_info':{'1':71}}");
  EXPECT_THAT(Entries(*row->Titles()), ElementsAre(Pair(1, 71)));
  EXPECT_THAT(Entries(*titles), ElementsAre(Pair(1, 70), Pair(2, 80))) << "what was handed out stays";
  Set("hero_parliament", "{'uid':1,'titles_info':{'king':1}}");
  EXPECT_EQ(row->Titles(), nullptr);
  // The failed attempt is remembered. Asking twice decodes once, so the log has one message and
  // not two.
  EXPECT_EQ(row->Titles(), nullptr);
  EXPECT_EQ(log.Count("\"king\" is not"), 1);
}

TEST_F(Databases, StoreReceivedGiftsUnderThePlayer) {
  Receive(
      "{'set_custom':{'alliance_iap_gift_received':[{'alliance_iap_gift_id':3,'uid':1}],"
      "'alliance_iap_gift_can_send':[{'uid':1,'alliance_iap_gift_id':3}]}}");
  // The row is filed under the local player although it was sent with uid 1. The second list in
  // the same block stores nothing.
  EXPECT_NE(DBRefer::AllianceIapGiftReceivedDatabase().FindCell(PlayerUid, 3), nullptr);
  EXPECT_EQ(DBRefer::AllianceIapGiftCanSendDatabase().Count(), 0u);
}

}  // namespace
