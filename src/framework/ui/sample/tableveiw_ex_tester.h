// TableveiwExTester: a table of mixed cells, in a scene of its own. The game never opens it:
// `game --scene Scene/TableViewExSample`.
#pragma once

#include "framework/ui/table_view_ex.h"

namespace Brimwork {

/// The cell of the low items; it only keeps its data.
class TableviewExElement : public TableViewCellBase {};
/// That of the high ones.
class TableviewExElement1 : public TableViewCellBase {};

class TableveiwExTester : public engine::Component {
 public:
  Ref<TableViewEx> table;

  void OnBegin() override;
  static void Describe(engine::ComponentDescription<TableveiwExTester>& type);
};

}  // namespace Brimwork
