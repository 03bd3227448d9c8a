// Every configuration table reads a row with all columns set, and the tables' own lookups.
#include <gtest/gtest.h>

#include "base/json.h"
#include "base/ordered_map.h"
#include "data/config/alliance_research.h"
#include "data/config/beast_rank.h"
#include "data/config/building_badge.h"
#include "data/config/building_type.h"
#include "data/config/buildings.h"
#include "data/config/city_pve.h"
#include "data/config/common.h"
#include "data/config/dialog.h"
#include "data/config/equipment_suit.h"
#include "data/config/fallen_knight.h"
#include "data/config/game_configs.h"
#include "data/config/lord.h"
#include "data/config/research.h"
#include "data/config/resources.h"
#include "data/config/shop.h"
#include "data/config/troops.h"
#include "engine/log.h"
#include "framework/service/config_manager.h"
#include "framework/service/row_layout.h"
#include "support/tables_folder.h"

using namespace Brimwork;

namespace {

/// Each test writes the tables that it needs.
class TablesTest : public testing::Test {
 protected:
  void SetUp() override {
    ConfigManager::Instance().Initialize(nullptr);
    engine::SetLogHook([this](engine::LogKind, std::string_view text, std::string_view) { _log += text; });
  }
  void TearDown() override {
    engine::SetLogHook({});
    ConfigRefer::Reset();
    ConfigManager::Instance().Release();
  }

  void Write(const std::string& file, const std::string& rows) const { _folder.Write(file, rows); }
  bool Logged(std::string_view text) const { return _log.find(text) != std::string::npos; }

  TablesFolder _folder;
  std::string _log;
};

/// A value for a column, and whether a row holds it.
struct ColumnSample {
  std::string json;
  std::function<bool(const void*)> isHeldBy;
};

template <class T>
ColumnSample Sample(const char* json, T value) {
  return {json, [value](const void* field) { return *static_cast<const T*>(field) == value; }};
}

ColumnSample SampleOf(const Column& column) {
  using Texts = std::vector<std::string>;
  switch (column.type) {
    case ColumnType::Int: return Sample<int32_t>("7", 7);
    case ColumnType::Long: return Sample<int64_t>("9007199254740993", 9007199254740993);
    case ColumnType::Double: return Sample<double>("0.1", 0.1);
    case ColumnType::Bool: return Sample<bool>("true", true);
    case ColumnType::String: return Sample<std::string>(R"("text")", "text");
    case ColumnType::IntList: return Sample<std::vector<int32_t>>("[3,1]", {3, 1});
    case ColumnType::LongList: return Sample<std::vector<int64_t>>("[3,1]", {3, 1});
    case ColumnType::DoubleList: return Sample<std::vector<double>>("[0.5,1]", {0.5, 1});
    case ColumnType::BoolList: return Sample<std::vector<bool>>("[true,false]", {true, false});
    case ColumnType::StringList: return Sample<Texts>(R"(["b","a"])", {"b", "a"});
    case ColumnType::IntIntMap: return Sample<OrderedMap<int32_t, int32_t>>(R"({"9":1,"2":5})", {{9, 1}, {2, 5}});
    case ColumnType::IntLongMap: return Sample<OrderedMap<int32_t, int64_t>>(R"({"9":1,"2":5})", {{9, 1}, {2, 5}});
    case ColumnType::IntDoubleMap: return Sample<OrderedMap<int32_t, double>>(R"({"9":0.5})", {{9, 0.5}});
    case ColumnType::IntStringMap: return Sample<OrderedMap<int32_t, std::string>>(R"({"9":"a"})", {{9, "a"}});
    case ColumnType::StringIntMap: return Sample<OrderedMap<std::string, int32_t>>(R"({"k":4})", {{"k", 4}});
    case ColumnType::StringStringMap: return Sample<OrderedMap<std::string, std::string>>(R"({"k":"v"})", {{"k", "v"}});
    case ColumnType::Record:
    case ColumnType::RecordList: {
      std::string json;
      for (const Column& field : column.record->columns)
        json += std::string(json.empty() ? "{" : ",") + "\"" + std::string(field.name) + "\":" + SampleOf(field).json;
      json += "}";
      const bool isList = column.type == ColumnType::RecordList;
      const auto isHeldBy = [&column, isList](const void* field) {
        if (isList) field = *static_cast<const void* const*>(field);  // the first record of the vector
        return field && std::ranges::all_of(column.record->columns, [field](const Column& part) {
                 return SampleOf(part).isHeldBy(static_cast<const char*>(field) + part.offset);
               });
      };
      return {isList ? "[" + json + "]" : json, isHeldBy};
    }
    default: return {};
  }
}

TEST_F(TablesTest, LoadEveryColumn) {
  const auto names = ConfigRefer::Names();
  EXPECT_EQ(names.size(), 252u);
  for (const std::string_view name : names) {
    // The columns are known once the table exists, so it is loaded twice.
    const std::string file = TablesFolder::FileOf(name);
    Write(file, "[]");
    auto* table = static_cast<ConfigTable*>(ConfigRefer::GetConfig(name));
    ASSERT_NE(table, nullptr) << name;
    EXPECT_EQ(table->Name(), name);
    EXPECT_EQ(table->GetConfigPath(), "GameAssets/Config/" + file + ".json");

    std::string row;
    for (const Column& column : table->Layout().columns)
      row += (row.empty() ? "[{\"" : ",\"") + std::string(column.name) + "\":" + SampleOf(column).json;
    Write(file, row + "}]");
    table->OnRegister();
    const auto* loaded = dynamic_cast<const ConfigRow*>(table->FindCell(7));
    ASSERT_NE(loaded, nullptr) << name;
    EXPECT_EQ(loaded, table->FindCell("text"));
    for (const Column& column : table->Layout().columns)
      EXPECT_TRUE(SampleOf(column).isHeldBy(reinterpret_cast<const char*>(loaded) + column.offset))
          << name << "." << column.name;
  }
}

TEST_F(TablesTest, KeepWhatFitsAndSayWhatDoesNot) {
  Write("buildings", R"([{"InternalId":500001,"Id":"a","Level":99999999999,"BuildTime":3.0,"ReqBuilding":[1,"x",3],
    "ResourceCost":{"1200001":5,"x":6},"Unknown":{"deep":[1]},"Type":{"no":1},"Priority":null}, 5])");
  const BuildingsConfigCell* row = ConfigRefer::BuildingsConfig().Find("a");
  ASSERT_NE(row, nullptr);
  EXPECT_EQ(row->Level, 0);
  EXPECT_EQ(row->BuildTime, 3);
  EXPECT_EQ(row->ResourceCost.size(), 1u);
  EXPECT_TRUE(Logged("GameAssets/Config/buildings.json: row 1 (a), Level: can't take 99999999999"));
}

TEST_F(TablesTest, DropDownloadedTablesThatDoNotParse) {
  Write("vip", R"([{"InternalId":1)");
  EXPECT_THROW(ConfigRefer::VipConfig(), std::runtime_error);
  EXPECT_FALSE(_folder.Has("vip"));
  Write("vip", R"([{"InternalId":9400001,"Id":"1","Level":)" + std::string(1'000'000, '['));
  EXPECT_THROW(ConfigRefer::VipConfig(), std::runtime_error);  // nested without end
  Write("vip", R"([{"InternalId":9400001,"Id":"1","Level":1},{"InternalId":9400002,"Id":"1","Level":2}])");
  EXPECT_THROW(ConfigRefer::VipConfig(), std::runtime_error);  // a name given twice
  Write("vip", R"([{"InternalId":9400001,"Id":"1","Level":1}])");
  EXPECT_EQ(ConfigRefer::VipConfig().Count(), 1u);
}

TEST_F(TablesTest, BelongToBlocksOfNumbers) {
  Write("game_configs", "[]");
  Write("play_more_group", "[]");
  Write("resource_main", "[]");
  Write("itemlist", "[]");
  EXPECT_EQ(ConfigRefer::GetConfig(199999), &ConfigRefer::GameConfigsConfig());
  EXPECT_EQ(ConfigRefer::GetConfig(25299999)->Name(), "PlayMoreGroupConfig");
  for (const int32_t id : {0, 99999, -100000, 1900000, 24900000, 25300000}) EXPECT_EQ(ConfigRefer::GetConfig(id), nullptr);
  EXPECT_TRUE(Logged("Can't Find Config for id:1900000"));
  EXPECT_TRUE(ConfigRefer::IsResource(1250000));
  EXPECT_FALSE(ConfigRefer::IsResource(200001));
}

TEST_F(TablesTest, FollowLinksAndWarnOfMissingRows) {
  Write("building_type", R"([{"InternalId":800001,"Id":"house"}])");
  Write("buildings", R"([{"InternalId":500001,"Id":"a","Type":800001},{"InternalId":500002,"Id":"b"}])");
  EXPECT_EQ(ConfigRefer::BuildingsConfig().Find("a")->Type2Cell()->Id, "house");
  EXPECT_EQ(ConfigRefer::BuildingsConfig().Find("a")->PrefabName(), "citybuilding_house");
  EXPECT_EQ(ConfigRefer::BuildingsConfig().Find("b")->Type2Cell(), nullptr);
  EXPECT_TRUE(Logged("BuildingTypeConfigCell is null, internal_id: 0"));
}

TEST_F(TablesTest, ReadGameConstants) {
  Write("game_configs", R"([{"InternalId":1,"Id":"half","Value":"2.5"},{"InternalId":2,"Id":"blank","Value":" 7 "},
    {"InternalId":3,"Id":"word","Value":"abc"},{"InternalId":4,"Id":"power","Value":"1e3"}])");
  const GameConfigsConfig& constants = ConfigRefer::GameConfigsConfig();
  EXPECT_EQ(constants.GetIntValue("none", 140), 140);
  EXPECT_EQ(constants.GetIntValue("half", 9), 0);  // there, but no whole number
  EXPECT_EQ(constants.GetFloatValue("half", 9), 2.5f);
  EXPECT_EQ(constants.GetIntValue("blank", 9), 7);
  EXPECT_EQ(constants.GetDoubleValue("word", 9), 0);
  EXPECT_EQ(constants.GetDoubleValue("power", 9), 1000);
}

TEST_F(TablesTest, FindTheRungOfAPurchase) {
  Write("shop_main", R"([{"InternalId":1,"Id":"c","Group":5,"MinBuyLevel":10,"Value":3},
    {"InternalId":2,"Id":"a","Group":5,"MinBuyLevel":1,"Value":1},{"InternalId":3,"Id":"b","Group":5,"MinBuyLevel":5}])");
  const ShopMainConfig& shop = ConfigRefer::ShopMainConfig();
  EXPECT_EQ(shop.GetAvaliableCellIndex(5, 0), -1);
  EXPECT_EQ(shop.GetAvaliableCell(5, 5)->Id, "b");
  EXPECT_EQ(shop.GetAvaliableCell(5, 99)->Id, "c");
  EXPECT_EQ(shop.GetMinBuyLevel(5), 1);
  EXPECT_EQ(shop.GetMinBuyLevelNumber(5), 1);
  EXPECT_EQ(shop.GetMinBuyLevel(6), std::numeric_limits<int32_t>::max());
  EXPECT_TRUE(Logged("ShopMainConfig找不到这项商品:6"));
}

TEST_F(TablesTest, CountWavesOfTheFallenKnights) {
  Write("event_fallen_knight_main", R"([{"InternalId":1,"Id":"1","Level":1,"InvadeTime":600},
    {"InternalId":2,"Id":"2","Level":2,"InvadeTime":300},{"InternalId":3,"Id":"3","Level":3,"InvadeTime":900}])");
  const EventFallenKnightMainConfig& waves = ConfigRefer::EventFallenKnightMainConfig();
  EXPECT_EQ(waves.GetTotalTime(), 1800);
  EXPECT_EQ(waves.GetTotalTimeByWave(1), 0);
  EXPECT_EQ(waves.GetTotalTimeByWave(3), 900);
  EXPECT_EQ(waves.GetTotalTimeByWave(4), 0);
  EXPECT_EQ(waves.GetTimeByWave(3), 900);
}

TEST_F(TablesTest, FillAllianceResearchInParts) {
  AllianceResearchMainConfigCell level;
  const auto set = [&](int64_t a, int64_t b, int64_t c, int64_t d, int64_t e) {
    level.Exp1 = a, level.Exp2 = b, level.Exp3 = c, level.Exp4 = d, level.Exp5 = e;
  };
  set(100, 250, 400, 400, 400);
  EXPECT_EQ(level.PartAmount(), 3);
  EXPECT_EQ(level.GetFilledPartAmount(250), 2);
  EXPECT_EQ(level.GetFilledPartAmount(9999), 2);  // the last part never shows as filled
  EXPECT_FLOAT_EQ(level.GetFilledPercent(800, 2), 2);
  set(100, 200, 300, 400, 500);
  EXPECT_EQ(level.GetFilledPartAmount(500), 5);
  set(-1, -1, -1, -1, -1);
  EXPECT_TRUE(level.IsUnlimit());
}

TEST_F(TablesTest, BuildTalentTrees) {
  Write("lord_talent_group", R"([{"InternalId":10,"Id":"a","Tree":1,"Tier":1,"Row":2},{"InternalId":11,"Id":"b","Tree":1,"Tier":2,"Row":1}])");
  Write("lord_talent_main", R"([{"InternalId":1,"Id":"a3","GroupId":10,"Level":3},{"InternalId":2,"Id":"a1","GroupId":10,"Level":1},
    {"InternalId":3,"Id":"b1","GroupId":11,"Level":1,"ReqTalent":[2,99]}])");
  LordTalentMainConfig& talents = ConfigRefer::LordTalentMainConfig();
  talents.GetNode(10);  // an early question must not stand in the way
  talents.CreateTreeData();
  talents.CreateTreeData();
  TopologyTreeData* tree = talents.GetTreeDataByPosition(1);
  EXPECT_EQ(tree->GetChildren(10), (std::vector<int32_t>{2, 1}));
  ASSERT_EQ(tree->Roots().size(), 1u);
  EXPECT_EQ(tree->Roots()[0]->GetChild(0), talents.GetNode(11));
}

TEST_F(TablesTest, SumWhatASuitGives) {
  EquipmentSuitGroupConfigCell suit;
  suit.Benefits_2 = {{7, 0.25}};
  suit.Benefits_4 = {{7, 0.5}, {9, 5}};
  for (int round = 0; round < 2; ++round) {  // the rows themselves stay as they are
    const auto active = suit.GetActiveBenefitsByCount(8);
    ASSERT_EQ(active.size(), 2u);
    EXPECT_EQ(active[0].benefit_value, 0.75);
    EXPECT_EQ(active[1].benefit_id, 9);
  }
  EXPECT_TRUE(suit.GetActiveBenefitsByCount(1).empty());
}

TEST_F(TablesTest, WalkTheLevelsOfABadge) {
  Write("itemlist", R"([{"InternalId":200001,"Id":"x"},{"InternalId":200002,"Id":"y"}])");
  Write("building_badge_main", R"([{"InternalId":1,"Id":"200001","Level":1,"Exp":10,"Next":200002},
    {"InternalId":2,"Id":"200002","Level":2,"Exp":50}])");
  const BuildingBadgeMainConfig& badges = ConfigRefer::BuildingBadgeMainConfig();
  EXPECT_EQ(badges.GetNextLevelBadgeMainConfigCell(1, 2)->InternalId, 2);
  EXPECT_EQ(badges.GetNextLevelBadgeMainConfigCell(1, 3), nullptr);
  EXPECT_EQ(badges.GetExpToLevel(1, 2), 40);
  EXPECT_EQ(badges.GetMaxLevelByInternalId(1), 2);
  EXPECT_EQ(badges.GetBadgeMaxLevelConfigCell(200001)->InternalId, 2);
}

TEST_F(TablesTest, TellVipLevelsFromPoints) {
  Write("vip", R"([{"InternalId":1,"Id":"1","Level":1,"TotalVipPoint":0},{"InternalId":2,"Id":"2","Level":2,"TotalVipPoint":100},
    {"InternalId":3,"Id":"3","Level":3,"TotalVipPoint":300}])");
  const VipConfig& vip = ConfigRefer::VipConfig();
  EXPECT_EQ(vip.GetVipLevel(99), 1);
  EXPECT_EQ(vip.GetVipLevel(1000), 3);
  EXPECT_EQ(vip.PointsToNextLv(150), 150);
  EXPECT_EQ(vip.PointsWithLv(400), 300);
  EXPECT_EQ(vip.PointsBetweenLevel(3), 200);
}

}  // namespace
