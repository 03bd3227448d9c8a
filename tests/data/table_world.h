// What tests of table rows stand on: the world of the database tests, and short ways to write rows, texts and
// a player.
#pragma once

#include <initializer_list>
#include <string>
#include <vector>

#include "data/database_world.h"
#include "util/localization/localization.h"

class TableWorld : public DatabaseWorld {
 protected:
  ~TableWorld() override { Localization::Instance().ClearAll(); }

  /// Gives a table one row for each text of columns. Row n has the InternalId n and the Id "n", unless its
  /// columns say otherwise.
  void Rows(const std::string& file, std::initializer_list<std::string> rows) {
    std::string text;
    int number = 0;
    for (const std::string& columns : rows) {
      const std::string n = std::to_string(++number);
      text += (text.empty() ? "{'InternalId':" : ",{'InternalId':") + n + ",'Id':'" + n + "'";
      text += columns.empty() ? "}" : "," + columns + "}";
    }
    Table(file, text);
  }

  static void Text(const std::string& key, const std::string& text) {
    Localization::Instance().MergeWithJsonText(Json::Object({{key, text}}).Write());
  }

  void ReachLevel(int32_t level) {
    Rows("building_type", {"'Id':'stronghold'"});
    Set("city_tile", "{'uid':ME,'i_slot':1,'i_building_type':1,'i_building':" + std::to_string(level) +
                         ",'level':" + std::to_string(level) + "}");
  }

  void Own(int32_t item, int64_t count) {
    Set("package",
        "{'uid':ME,'i_item':" + std::to_string(item) + ",'quantity':" + std::to_string(count) + "}");
  }

  /// The player's benefits change what these calculations give by `share` of their base.
  void Boost(std::initializer_list<std::string> calculations, double share) {
    std::string rows;
    for (const std::string& name : calculations) {
      rows += (rows.empty() ? "{'InternalId':" : ",{'InternalId':") + std::to_string(rows.size() + 1) +
              ",'Id':'" + name + "','Formula':1,'PercentParam':[7],'Maximum':1e9}";
    }
    Table("benefit_calc", rows);
    Set("user_benefit", "{'uid':ME,'city':{'7':{'base':" + Json(share).Write() + "}}}");
  }

  /// 0 for no row.
  static int32_t Number(const IConfigCell* row) { return row ? row->GetInteralId() : 0; }

  template <class Row>
  static std::vector<int32_t> Numbers(const std::vector<Row*>& rows) {
    std::vector<int32_t> numbers;
    for (const Row* row : rows) numbers.push_back(row->InternalId);
    return numbers;
  }
  /// Of a list that must be there.
  template <class Row>
  static std::vector<int32_t> Numbers(const std::vector<Row*>* rows) {
    EXPECT_NE(rows, nullptr);
    return rows ? Numbers(*rows) : std::vector<int32_t>();
  }
};
