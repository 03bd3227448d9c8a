// TableViewEx: a table view whose items have sizes and cells of different kinds.
#pragma once

#include "framework/ui/scrolling_table.h"

namespace Brimwork {

/// An item of the table. Both answers stay the same while it is in the list.
class TableViewData : public BrimObject {
 public:
  virtual engine::Vector2 GetSize() const = 0;
  /// Which of the table's cell templates shows it.
  virtual int GetTemplateIndex() const = 0;
};

class TableViewEx : public ScrollingTable {
 public:
  /// Where another item lies, seen from one.
  enum class DataAdjacentState : int {
    notHaveData = 0,
    notAdjacentBefore = 1,
    notAdjacnetAfter = 2,
    before = 3,
    after = 4
  };

  std::vector<Ref<engine::RectTransform>> cellSources;

  using ScrollingTable::updateChild;
  void updateChild(const DataObject& item);
  /// An item that is there already is shown anew instead.
  void addChildAt(const DataObject& item, int index) override;
  template <class T>
  void SetDataList(const std::vector<std::shared_ptr<T>>& list) {
    clear(false);
    ReplaceItems({list.begin(), list.end()});
    updateCellHomeSize();
  }
  void clear(bool resetPos = true);
  const Cells& getCellList(int templateIndex) const {
    return allCellList[static_cast<size_t>(templateIndex)].cellList;
  }
  void UpdateAllData();

  void SetCurIndex(int index) override;
  /// Glides until the item's lower edge is seen.
  void SetFocusDataConfirmVisible(const DataObject& item);
  DataAdjacentState GetDataAdjacentState(const DataObject& item, const DataObject& other) const;
  float GetPosition(int index) const;
  /// The first item whose far edge lies at or behind a distance; 0 when none does.
  int GetMinIndex(float distance) const;
  int GetNearestData(float position) const;

  void Bind() override;
  void Release() override;
  static void Describe(engine::ComponentDescription<TableViewEx>& type);

 protected:
  void updateCellHomeSize() override;
  void updateCellHome() override;
  engine::Vector2 getChildRect(int index) const override;
  engine::Vector3 getCellHomeTargetPos() const override;
  bool HasCellDisplay() const override;
  int GetNearestIndex(float reference) const override;
  float FocusReach(int index) const override { return CellSizeAt(index).y * 0.5f; }
  engine::Vector2 CellSizeAt(int index) const override;
  engine::SceneObject& TakeCell(int index) override;
  void ReturnCell(engine::SceneObject& cell) override;
  void OnItemReplaced() override { updateCellHomeSize(); }
  bool SelectsFirstAtBegin() const override { return true; }

 private:
  struct CellList {
    Cells cellList;
  };

  void MeasurePositions();

  std::vector<CellList> allCellList;  // one pool for each template
  std::vector<float> _starts{0};      // where each item begins along the axis, and the end of the last one
};

}  // namespace Brimwork
