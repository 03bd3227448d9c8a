// Loading tables: every column of every table, files that are wrong, the manager and the registry.
#include <thread>

#include "data/config/building_type.h"
#include "data/config/buildings.h"
#include "data/config/game_configs.h"
#include "data/config/resources.h"
#include "data/table_world.h"
#include "framework/assets/io_utils.h"
#include "framework/service/row_layout.h"
#include "framework/service/tables_ahead.h"

namespace {

// Loads tables from files that the tests write themselves, and checks both the rows that come out
// and the lines that reach the log. A test first writes its file, with Rows or Table in the
// single-quoted shorthand or with WriteFile for exact text, and then asks ConfigRefer, which loads
// the table on demand. The order matters, because a loaded table keeps its rows when the file
// changes. A few tests go round ConfigRefer, to the manager or to a table of their own, where
// registration or a failed load is the subject.
class Tables : public TableWorld {
 protected:
  // Writes the text as it stands, so it can also be broken JSON. A failed assertion only leaves
  // this function, and the calling test goes on.
  static void WriteFile(const std::string& file, const std::string& text) {
    ASSERT_TRUE(IOUtils::WriteGameAsset("GameAssets/Config/" + file + ".json", text));
  }
};

// Declared ahead because the two overloads call each other: a record column holds columns of its
// own. The recursion ends at records that have none of these.
Json SampleOf(std::span<const Column> columns);

/// Numbers differ from column to column, so that two columns on one field show.
Json SampleOf(const Column& column) {
  const Json whole = column.offset;
  // The loader must not pass such a value through a double: 9007199254740993 would come back as
  // 9007199254740992.
  const Json large = int64_t{9007199254740993} + column.offset;  // more than a double holds
  // The added 0.1 shows when a fraction is cut down to a whole number on its way.
  const Json fraction = column.offset + 0.1;
  const Json text = column.name;
  switch (column.type) {
    // clang-format off
    case ColumnType::Int:             return whole;
    case ColumnType::Long:            return large;
    case ColumnType::Double:          return fraction;
    case ColumnType::Bool:            return true;
    case ColumnType::String:          return text;
    case ColumnType::IntList:         return Json::Array({whole, 1});
    case ColumnType::LongList:        return Json::Array({large, 1});
    case ColumnType::DoubleList:      return Json::Array({fraction, 0.5});
    case ColumnType::BoolList:        return Json::Array({true, false});
    case ColumnType::StringList:      return Json::Array({text, "a"});
    // The keys are out of order in this map and those below, 9 before 2 and k before a, so a map
    // that comes back sorted fails the comparison of the texts.
    case ColumnType::IntIntMap:       return Json::Object({{"9", whole}, {"2", 5}});
    case ColumnType::IntLongMap:      return Json::Object({{"9", large}, {"2", 5}});
    case ColumnType::IntDoubleMap:    return Json::Object({{"9", fraction}, {"2", 0.5}});
    case ColumnType::IntStringMap:    return Json::Object({{"9", text}, {"2", "a"}});
    case ColumnType::StringIntMap:    return Json::Object({{"k", whole}, {"a", 5}});
    case ColumnType::StringStringMap: return Json::Object({{"k", text}, {"a", "b"}});
    case ColumnType::Record:          return SampleOf(column.record->columns);
    // Whatever isn't named above is taken for a list of records, so a new column type without a
    // record needs a case of its own before this one.
    default:                          return Json::Array({SampleOf(column.record->columns), SampleOf(column.record->columns)});
      // clang-format on
  }
}

// Sets the columns in the order of the layout, which the comparison with the written row depends
// on.
Json SampleOf(std::span<const Column> columns) {
  Json row = Json::Object();
  for (const Column& column : columns) row.Set(column.name, SampleOf(column));
  return row;
}

TEST_F(Tables, EachLoadsARowWithEveryColumnSet) {
  for (const std::string_view name : ConfigRefer::Names()) {
    // The columns are known once the table exists, so it is loaded twice.
    auto* table = static_cast<ConfigTable*>(ConfigRefer::GetConfig(name));
    const std::string file = TablesFolder::FileOf(name);
    EXPECT_EQ(table->Name(), name);
    EXPECT_EQ(table->GetConfigPath(), "GameAssets/Config/" + file + ".json");

    const Json row = SampleOf(table->Layout().columns);
    WriteFile(file, Json::Array({row}).Write());
    // Reads the file just written into the same table object, in place of what the first load
    // found.
    table->OnRegister();
    const auto* loaded = static_cast<const ConfigRow*>(table->FindCell(row["InternalId"].AsInt()));
    ASSERT_NE(loaded, nullptr) << name;
    // The sample of a text column is the column's name, so the row's Id is the word "Id". Both
    // keys must lead to the same row object.
    EXPECT_EQ(loaded, table->FindCell("Id"));
    // Writing the loaded row back must give the same text, so a column that is lost, swapped or
    // rounded shows here.
    EXPECT_EQ(table->ToJson(*loaded).Write(), row.Write());
  }
  EXPECT_EQ(log.Count("can't take"), 0);
}

TEST_F(Tables, TakeColumnsInAnyOrderAndValuesOfANearKind) {
  // A number serves for a text, 3.0 for a whole number and '7' for 7. Unknown columns are skipped
  // with all they contain, in the row and in the record inside it, and null leaves the default.
  Table("buildings",
        R"({'LevelDisplay':2,'BuildTime':3.0,'Level':'7','BattleBenefitPrice':4,'Newer':{'a':[1]},
      'BenefitDisplay':[1,null,true],'BenefitId':[{'benefit_value':0.5,'newer':[],'benefit_id':8}],'ReqItem':null,
      'Id':'a\u00e9','InternalId':1})");
  const BuildingsConfigCell& row = *ConfigRefer::BuildingsConfig().Find("aé");
  EXPECT_EQ(row.LevelDisplay, "2");
  EXPECT_EQ(row.BuildTime, 3);
  EXPECT_EQ(row.Level, 7);
  EXPECT_EQ(row.BattleBenefitPrice, 4);
  EXPECT_THAT(row.BenefitDisplay, ElementsAre(true, false, true));
  EXPECT_EQ(row.GetBenefitValue(8), 0.5);
  EXPECT_EQ(row.HeroXp, 0);
  EXPECT_EQ(log.Count("can't take"), 0);
}

TEST_F(Tables, NameThePlaceOfWhatDoesNotFitAndKeepTheRest) {
  // 2147483648 and 9223372036854775808 are each one more than the largest 32-bit and 64-bit
  // number. What doesn't fit is logged and left out, and reading goes on behind it, as MaxStorage
  // at the end of the row shows.
  Table("buildings", R"(null, {'InternalId':1,'Id':'a','Level':2147483648,'BuildTime':1.5,'HeroXp':1e300,
      'ReqBuilding':[1,'x',[2],4],'ReqResearch':7,'ResourceCost':{'1':5,'x':6,'2':9223372036854775808,'3':{},'4':8},
      'BenefitId':[3,{'benefit_id':'y','benefit_value':2}],'Type':{'Level':1},'MaxStorage':9},
      5, [{'InternalId':9,'Id':'inner'}], {'InternalId':2,'Id':'b'})");
  const BuildingsConfig& table = ConfigRefer::BuildingsConfig();
  // Of the five elements only two are rows. The object inside the array doesn't count as one,
  // though it has both keys.
  ASSERT_EQ(table.Count(), 2u);
  const BuildingsConfigCell& row = *table.Find("a");
  EXPECT_EQ(row.Level + row.BuildTime + row.HeroXp, 0);
  // A list keeps the places of its elements: 'x' and [2] become 0, and the 4 stays fourth. A map
  // drops the entry instead, whether the key or the value is wrong, so just 1 and 4 are left.
  EXPECT_THAT(row.ReqBuilding, ElementsAre(1, 0, 0, 4));
  EXPECT_THAT(Entries(row.ResourceCost), ElementsAre(Pair(1, 5), Pair(4, 8)));
  // The id 'y' didn't fit and stayed 0, while the value 2 beside it was kept, so it is found under
  // 0.
  EXPECT_EQ(row.GetBenefitValue(0), 2);
  EXPECT_EQ(row.MaxStorage, 9);
  // A problem is placed by the InternalId and Id of its row, or by the last row before it if it is
  // no row itself. Some texts stop early, such as "1e", so that the rest of the number's notation
  // doesn't matter.
  for (const std::string problem : {
           "the first row: can't take null",
           "row 1 (a), Level: can't take 2147483648",
           "row 1 (a), BuildTime: can't take 1.5",
           "row 1 (a), HeroXp: can't take 1e",
           "row 1 (a), ReqBuilding: can't take \"x\"",
           "row 1 (a), ReqBuilding: can't take an array",
           "row 1 (a), ReqResearch: can't take 7",
           "row 1 (a), ResourceCost[x]: can't take 6",
           "row 1 (a), ResourceCost[2]: can't take 9",
           "row 1 (a), ResourceCost[3]: can't take an object",
           "row 1 (a), BenefitId: can't take 3",
           "row 1 (a), BenefitId.benefit_id: can't take \"y\"",
           "row 1 (a), Type: can't take an object",
           "after row 1: can't take 5",
           "after row 1: can't take an array",
       }) {
    EXPECT_EQ(log.Count("GameAssets/Config/buildings.json: " + problem), 1) << problem;
  }
}

TEST_F(Tables, DoNotFloodTheLog) {
  std::string values = "'x'";
  // Makes 501 wrong values in one list. Twenty are logged one by one, and a single line stands for
  // the rest.
  for (int more = 0; more < 500; ++more) values += ",'x'";
  Rows("buildings", {"'ReqBuilding':[" + values + "]"});
  ConfigRefer::BuildingsConfig();
  EXPECT_EQ(log.Count("can't take"), 20);
  EXPECT_EQ(log.Count("further values don't fit either"), 1);
}

TEST_F(Tables, AFileThatDoesNotParseTakesTheDownloadedFolderWithIt) {
  Rows("game_configs", {"'Value':'5'"});
  const GameConfigsConfig& loadedBefore = ConfigRefer::GameConfigsConfig();
  const std::pair<std::string, std::string> cases[] = {
      {"", "line 1, column 1: incomplete JSON"},
      {"[\n{\"InternalId\":1 2}]", "line 2, column 17: syntax error"},
      {"{}", "expected an array of rows"},
      {"7", "expected an array of rows"},
      {"[{\"Level\":" + std::string(1'000'000, '['), "too deep"},
  };
  for (const auto& [text, problem] : cases) {
    // Written anew for each case, as the failure before has removed the folder. The log is cleared
    // as well, so that the counts below belong to one case.
    WriteFile("vip", text);
    log.lines.clear();
    EXPECT_THAT([] { ConfigRefer::VipConfig(); }, testing::ThrowsMessage<std::runtime_error>(
                                                      "Parse Config Data Error: GameAssets/Config/vip.json"));
    EXPECT_EQ(log.Count("GameAssets/Config/vip.json: line "), 1) << problem;
    EXPECT_EQ(log.Count(problem), 1) << problem;
    EXPECT_EQ(log.Count("config json is empty, name[VipConfig]"), 1);
    // Asks for another file than the broken one, because the whole folder has to go.
    EXPECT_FALSE(IOUtils::HaveGameAssetInDocument("GameAssets/Config/itemlist.json"));
  }
  // A table that was loaded before the failure keeps its rows in memory.
  EXPECT_EQ(loadedBefore.GetIntValue("1", 0), 5);
  Rows("vip", {""});
  EXPECT_EQ(ConfigRefer::VipConfig().Count(), 1u);  // a later attempt reads the file again
}

TEST_F(Tables, AreLoadedBeforeSomebodyAsks) {
  Rows("game_configs", {"'Value':'5'"});
  Rows("buildings", {"'Level':'x'"});  // the log tells when it is read
  // BuildingsConfig comes last, so its complaint in the log is the sign that the tables named
  // before it have been read.
  TablesAhead::Begin({ConfigType::Of<GameConfigsConfig>(), ConfigType::Of<VipConfig>(),
                      ConfigType::Of<BuildingsConfig>()});
  while (log.Count("Level: can't take") == 0) std::this_thread::yield();
  // Changes the file after it was read ahead. The 5 below proves that the rows come from that
  // reading and not from the file as it is now.
  Rows("game_configs", {"'Value':'6'"});
  EXPECT_EQ(ConfigRefer::GameConfigsConfig().GetIntValue("1", 0), 5);
  EXPECT_EQ(ConfigRefer::BuildingsConfig().Count(), 1u);
  // Reading an empty table ahead is silent; the log line comes when VipConfig is first asked for.
  EXPECT_EQ(log.Count("name[VipConfig]"), 0) << "nobody has missed its rows";
  ConfigRefer::VipConfig();
  EXPECT_EQ(log.Count("name[VipConfig]"), 1);
}

TEST_F(Tables, ABrokenFileThatWasReadAheadIsToldToWhoeverAsks) {
  WriteFile("vip", "[{]");
  // Begin itself doesn't throw. The failure is kept for the caller that asks for the table.
  TablesAhead::Begin({ConfigType::Of<VipConfig>()});
  EXPECT_THROW(ConfigRefer::VipConfig(), std::runtime_error);
}

TEST_F(Tables, AnEmptyFileIsLoggedAndServes) {
  // The test writes no rows for vip, so the table loads as an empty array: it is logged but
  // doesn't throw.
  EXPECT_EQ(ConfigRefer::VipConfig().Count(), 0u);
  EXPECT_EQ(log.Count("config json is empty, name[VipConfig], content: []"), 1);
}

TEST_F(Tables, EveryRowNeedsKeysOfItsOwn) {
  const std::pair<std::string, std::string> cases[] = {
      {"{'InternalId':2,'Id':'a'}", "row 2 repeats the Id a"},
      {"{'InternalId':1,'Id':'b'}", "row 2 repeats the InternalId 1"},
      {"{'InternalId':5,'Id':'b'},{'InternalId':5,'Id':'c'}", "row 3 repeats the InternalId 5"},
      {"{'InternalId':2}", "row 2 has no Id"},
  };
  for (const auto& [second, problem] : cases) {
    Table("vip", "{'InternalId':1,'Id':'a'}," + second);
    // A table outside the registry, so that each case starts with a fresh one and the failed
    // object can still be asked afterwards.
    VipConfig table;
    EXPECT_THROW(table.OnRegister(), std::runtime_error);
    EXPECT_EQ(log.Count("GameAssets/Config/vip.json: " + problem), 1);
    // Loading is all or nothing: the first row was in order, but it isn't kept when a later one
    // fails.
    EXPECT_EQ(table.Find("a"), nullptr);
  }
}

TEST_F(Tables, FindRowsHoweverTheyAreNumbered) {
  // A run (7 to 9), a number below it that comes later, one behind a gap, and both ends of the
  // 32-bit range. The smallest is written as a subtraction because 2147483648 is no int, and the
  // vector's type is deduced from equal types.
  const std::vector numbers{7, 8, 9, 2147483647, -2147483647 - 1, 6, 11};
  std::string rows;
  // Doubled braces give single ones, so 7 becomes ,{'InternalId':7,'Id':'7'}. The comma before the
  // first row is cut off below.
  for (const int32_t number : numbers) rows += Format(",{{'InternalId':{0},'Id':'{0}'}}", number);
  Table("vip", rows.substr(1));
  for (const int32_t number : numbers)
    EXPECT_EQ(ConfigRefer::VipConfig().i2s(number), std::to_string(number));
  // Numbers next to existing ones and in the gap between 9 and 11 must not find a neighbour.
  for (const int32_t number : {0, 5, 10, 12}) EXPECT_EQ(ConfigRefer::VipConfig().Find(number), nullptr);
}

TEST_F(Tables, TranslateBetweenNamesAndNumbers) {
  Rows("vip", {"'Id':'a','Level':4"});
  const VipConfig& table = ConfigRefer::VipConfig();
  EXPECT_EQ(table.s2i("a"), 1);
  EXPECT_EQ(table.i2s(1), "a");
  // An unknown name gives 0 and an unknown number an empty text; both are logged.
  EXPECT_EQ(table.s2i("b"), 0);
  EXPECT_EQ(table.i2s(2), "");
  EXPECT_EQ(log.Count("cannot find iid from sid b") + log.Count("cannot find sid from iid 2"), 2);
  EXPECT_EQ(table.TextOf(*table.Find(1), "Level"), "4");
}

TEST_F(Tables, AskTheHooksForRowsThatTheyLack) {
  VipConfig& table = ConfigRefer::VipConfig();
  // The row belongs to this variable and not to the table. The hook merely lends it, so it has to
  // outlive the lookups below.
  const auto supplied = table.MakeRow(Json::Parse(R"({"Id":"x","Benefits":[{"benefit_id":3}]})"));
  table._WheNoIntConfigFindDelegate = [&](const std::string& name, int32_t id) -> IConfigCell* {
    return name == "VipConfig" && id == 5 ? supplied.get() : nullptr;
  };
  ASSERT_EQ(table.Find(5), supplied.get());
  EXPECT_TRUE(table.Find(5)->BenefitDict().contains(3));
  EXPECT_EQ(table.Find(6), nullptr);
  // FindCell looks at the table's own rows and doesn't ask the hook.
  EXPECT_EQ(table.FindCell(5), nullptr);

  // A row of another table's type. Find has to notice this and throw, since its callers would read
  // the wrong fields.
  VaultConfigCell foreign;
  table._whenNoStringConfigFind = [&](const std::string&, const std::string&) -> IConfigCell* {
    return &foreign;
  };
  EXPECT_THROW(table.Find("y"), std::logic_error);
}

TEST_F(Tables, AreRegisteredOnce) {
  ConfigManager& manager = ConfigManager::Instance();
  Rows("vip", {""});
  EXPECT_EQ(manager.RetrieveConfig("VipConfig"), nullptr);  // a name never makes one
  const VipConfig& table = manager.RegisterConfig<VipConfig>();
  EXPECT_THAT([&] { manager.RegisterConfig<VipConfig>(); },
              testing::ThrowsMessage<std::logic_error>("VipConfig has been registed"));
  EXPECT_EQ(&manager.RetrieveConfig<VipConfig>(), &table);
  // Registering by ConfigType hands out the existing table, where the template above throws.
  EXPECT_EQ(manager.RegisterConfig(ConfigType::Of<VipConfig>()).get(), &table);

  // The returned pointer keeps the table alive, which the reference used below relies on. Its rows
  // are gone all the same.
  const auto removed = manager.RemoveConfig("VipConfig");
  EXPECT_EQ(removed.get(), &table);
  EXPECT_EQ(table.Find(1), nullptr);
  EXPECT_EQ(manager.RemoveConfig("VipConfig"), nullptr);
}

TEST_F(Tables, AreReadAgainAfterAResetWhileOldRowsStayReadable) {
  Rows("vip", {"'Level':1"});
  const VipConfigCell* old = ConfigRefer::VipConfig().Find(1);
  Rows("vip", {"'Level':2"});
  EXPECT_EQ(ConfigRefer::VipConfig().Find(1), old);
  // Both are reset before the new file is read; rewriting it alone changed nothing above.
  ConfigManager::Instance().Reset();
  ConfigRefer::Reset();
  EXPECT_EQ(ConfigRefer::VipConfig().Find(1)->Level, 2);
  EXPECT_EQ(old->Level, 1);  // windows close after the tables have gone
}

// A block is 100000 numbers wide, so 100000 to 199999 lead to one table whether or not such rows
// exist.
TEST_F(Tables, OwnBlocksOfNumbers) {
  EXPECT_EQ(ConfigRefer::GetConfig(100000), &ConfigRefer::GameConfigsConfig());
  EXPECT_EQ(ConfigRefer::GetConfig(199999), &ConfigRefer::GameConfigsConfig());
  EXPECT_EQ(ConfigRefer::GetConfig(25299999)->Name(), "PlayMoreGroupConfig");
  for (const int32_t id : {0, 99999, -100000, 1900000, 5300000, 15000000, 20800000, 24900000, 2147483647}) {
    EXPECT_EQ(ConfigRefer::GetConfig(id), nullptr);
    EXPECT_GE(log.Count("Can't Find Config for id:" + std::to_string(id)), 1);
  }
  EXPECT_TRUE(ConfigRefer::IsResource(1250000));
  // The answer depends on the block alone, as this test writes no rows. A number without a table
  // is simply no resource.
  EXPECT_FALSE(ConfigRefer::IsResource(200001));
  EXPECT_FALSE(ConfigRefer::IsResource(1900000));
}

TEST_F(Tables, FollowLinksAndWarnOfMissingRows) {
  Rows("building_type", {"'Id':'house'"});
  // The second row has no Type, so its link is 0, which gives null and a warning.
  Rows("buildings", {"'Type':1", ""});
  EXPECT_EQ(ConfigRefer::BuildingsConfig().Find(1)->Type2Cell()->Id, "house");
  EXPECT_EQ(ConfigRefer::BuildingsConfig().Find(2)->Type2Cell(), nullptr);
  EXPECT_EQ(log.Count("BuildingTypeConfigCell is null, internal_id: 0"), 1);
}

TEST_F(Tables, ReadGameConstants) {
  Rows("game_configs", {"'Id':'half','Value':'2.5'", "'Id':'blank','Value':' 7 '",
                        "'Id':'word','Value':'abc'", "'Id':'power','Value':'1e3'"});
  const GameConfigsConfig& constants = ConfigRefer::GameConfigsConfig();
  // The default serves only for a missing row. One whose value can't be read as the wanted type
  // gives 0, as "abc" does for a double and "1e3" for a whole number.
  EXPECT_EQ(constants.GetIntValue("none", 140), 140);
  EXPECT_EQ(constants.GetIntValue("half", 9), 0);  // there, but no whole number
  EXPECT_EQ(constants.GetFloatValue("half", 9), 2.5f);
  EXPECT_EQ(constants.GetIntValue("blank", 9), 7);
  EXPECT_EQ(constants.GetDoubleValue("word", 9), 0);
  EXPECT_EQ(constants.GetDoubleValue("power", 9), 1000);
  EXPECT_EQ(constants.GetIntValue("power", 9), 0);
}

}  // namespace
