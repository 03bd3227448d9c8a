// TableView: the scrolling list of nearly every window. It has cells only for the items that are seen, and
// uses them again as the list moves.
//
//   _table->SetItems(members);             // or clear(), and addChild(member) for each
//   _table->UpdateAllData(true);           // after the items have changed
#pragma once

#include <functional>

#include "framework/ui/scrolling_table.h"

namespace Brimwork {

class ToggleCellData;

class TableView : public ScrollingTable {
 public:
  using Condition = std::function<bool(const DataObject& item, const DataObject& data)>;
  using CreateCallBack = Delegate<void(engine::Transform&, int index)>;

  // Settings of the template.
  Ref<engine::RectTransform> cellSource;
  uint32_t inGroupNum = 4;  // cells side by side
  bool AutoDisableDrag = false;
  bool useUIEventListener = true;

  using ScrollingTable::remChild;
  using ScrollingTable::updateChild;
  bool remChild(const Condition& condition, const DataObject& data);
  void updateChild(const Condition& condition, const DataObject& data);
  void updateChild(const DataObject& item);
  template <class T>
  T* GetChild(int index) const {
    return getChild(index).template As<T>();
  }
  template <class T>
  T* GetCell(int index) const {
    return dynamic_cast<T*>(CellAt(index));
  }
  template <class T>
  T* GetCell(const DataObject& item) const {
    return GetCell<T>(IndexOf(item));
  }
  int GetDataCount() const { return numChild(); }
  int numCell() const { return static_cast<int>(cellList.size()); }
  const Cells& getCellList() const { return cellList; }
  /// Replaces the items; call clear() before, which lets the cells go.
  template <class T>
  void SetDataList(const std::vector<T>& list) {
    ReplaceItems({list.begin(), list.end()});
    updateCellHomeSize();
    TriggerChildCountChangeEvent();
  }
  template <class T, class Predicate>
  void SetDataList(const std::vector<T>& list, Predicate&& predicate) {
    std::vector<DataObject> chosen;
    for (const T& item : list) {
      if (predicate(item)) {
        chosen.emplace_back(item);
      }
    }
    ReplaceItems(std::move(chosen));
    TriggerChildCountChangeEvent();
    updateCellHomeSize();
  }
  void clear(bool resetPos = true);
  /// Shows other items: structs, rows or shared pointers. The list keeps its place; MoveToTop starts anew.
  template <class Items>
  void SetItems(const Items& items) {
    std::vector<DataObject> list;
    for (const auto& item : items) {
      list.push_back(DataObject::Of(item));
    }
    clear(false);
    SetDataList(list);
  }
  /// Feeds all cells their items again, or only lets them update a part.
  void UpdateAllData(bool totally = true);
  void TickAllData();

  void SetCreateCallBack(CreateCallBack callback) { childCreateCallBack = std::move(callback); }
  void AddChildCountChangeEvent(const Delegate<void()>& listener) { childNumChangedEvt.AddOnce(listener); }
  void RemoveChildCountChangeEvent(const Delegate<void()>& listener) { childNumChangedEvt.Remove(listener); }
  void TriggerChildCountChangeEvent() { childNumChangedEvt(); }

  void FocusOnData(const DataObject& item);
  void SetDataVisible(const DataObject& item);
  void SetFocusDataConfirmVisible(const DataObject& item);
  float GetPosition(int index) const;
  float GetPositionVertical(int index) const;
  void MoveToTop();
  void MoveToBottom();
  void MoveToLastPosition();
  bool SetTableHeight(float height);

  void SetActiveToggleCell(const std::shared_ptr<ToggleCellData>& data);
  const std::shared_ptr<ToggleCellData>& GetActiveToggleCellData() const { return _activeToggleCellData; }

  void Bind() override;
  void Release() override;
  static void Describe(engine::ComponentDescription<TableView>& type);

 protected:
  void updateCellHomeSize() override;
  void updateCellHome() override;
  engine::Vector2 getChildRect(int index) const override;
  engine::Vector3 getCellHomeTargetPos() const override;
  bool HasCellDisplay() const override;
  float GetReferencePos() const override { return ScrollingTable::GetReferencePos() - cellSize.x * 0.5f; }
  int GetNearestIndex(float reference) const override;
  float FocusReach(int) const override { return cellSize.y * 0.5f; }
  engine::Vector2 CellSizeAt(int) const override { return cellSize; }
  engine::SceneObject& TakeCell(int) override { return TakeFreeCell(cellList, *cellSource); }
  void ReturnCell(engine::SceneObject& cell) override;
  void createCell(const DataObject& item, engine::SceneObject& cell) override;
  void OnItemsChanged() override { childNumChangedEvt(); }
  void OnScrolled() override { UpdateFocusEvent(); }

 private:
  engine::Vector2 Pitch() const { return cellSize + spacing + engine::Vector2(_spread, 0); }
  int Group() const { return static_cast<int>(inGroupNum); }
  void FitCellsToBox();
  /// Switches scrolling off and centres a content that fits into the box.
  void CenterShortContent(float length);

  Cells cellList;
  engine::Vector2 cellSize{0};
  float _spread = 0;  // width of a column that its cell leaves free
  CreateCallBack childCreateCallBack;
  Signal<> childNumChangedEvt;
  std::shared_ptr<ToggleCellData> _activeToggleCellData;
};

}  // namespace Brimwork
