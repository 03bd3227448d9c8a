// Reads the text of a configuration table straight into its rows, without values in between.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "base/json.h"
#include "framework/service/config_base.h"
#include "framework/service/row_layout.h"

namespace Brimwork {

/// Takes the parser's events. What doesn't fit its column is reported and skipped; the row keeps its other columns.
class TableReader : public JsonEvents {
 public:
  TableReader(const TableLayout& layout, std::vector<std::unique_ptr<ConfigRow>>& rows,
              std::function<void(const std::string&)> report)
      : _layout(layout), _rows(rows), _report(std::move(report)) {}

  bool OnObjectBegin() override;
  bool OnObjectEnd() override;
  bool OnArrayBegin() override;
  bool OnArrayEnd() override;
  bool OnKey(std::string_view key) override;
  bool OnText(std::string_view text) override;
  bool OnInteger(int64_t value) override;
  bool OnDouble(double value) override;
  bool OnBool(bool value) override;
  bool OnNull() override { return _place != Place::Start; }
  std::string Problem() const override { return "expected an array of rows"; }

 private:
  enum class Place { Start, Table, Row, List, Map, Records, Record };

  /// Where a scalar at the present place belongs, and as what; null when it belongs nowhere.
  void* Slot(ColumnType& type);
  void* MapSlot(void* map);
  void Misfit(std::string_view value);
  bool Skip();
  Place AfterRecord() const { return _column->type == ColumnType::RecordList ? Place::Records : Place::Row; }

  const TableLayout& _layout;
  std::vector<std::unique_ptr<ConfigRow>>& _rows;
  std::function<void(const std::string&)> _report;

  Place _place = Place::Start;
  int _skipped = 0;  // depth inside a value that nobody wants
  char* _row = nullptr;
  const Column* _column = nullptr;  // null: the row class has no such column
  size_t _next = 0;                 // where the next column is looked for first
  char* _record = nullptr;
  const Column* _field = nullptr;
  std::string _key;
};

}  // namespace Brimwork
