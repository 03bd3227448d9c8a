// TableView: the scrolling list of nearly every window. It has cells only for the items that are seen, and
// uses them again as the list moves.
//
//   _table->clear();
//   _table->SetDataList(members);          // or addChild(member) for each
//   _table->UpdateAllData(true);           // after the items have changed
//
// The template: the table's object, in it "TableViewBox" with a scroll view, in that "cellHome". An object
// named "p_RelativeGameObj" turns the list into a carousel that always stops with one cell at that place.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "framework/ui/table_view_cell_base.h"

namespace engine {
class ScrollView;
class Scrollbar;
}  // namespace engine

namespace Brimwork {

class ToggleCellData;

/// Items that are looked for by a field's name.
struct IFieldTexts {
  virtual ~IFieldTexts() = default;
  /// The text form of a public field; false when there is no such field.
  virtual bool GetFieldText(std::string_view fieldName, std::string& text) const = 0;
};

class TableView : public BaseComponent {
 public:
  enum class TableType : int { Vertical = 0, Horizontal = 1 };
  using Condition = std::function<bool(const DataObject& item, const DataObject& data)>;
  using CreateCallBack = Delegate<void(engine::Transform&, int index)>;
  using FocusListener = Delegate<void(const DataObject&)>;

  // Settings of the template.
  Ref<engine::RectTransform> cellSource;
  TableType type = TableType::Vertical;
  uint32_t inGroupNum = 4;
  float showGroup = 2;
  engine::Vector2 spacing{1, 1};
  bool DragEnable = true;
  Ref<engine::Scrollbar> scrollbar;
  bool AutoDisableDrag = false;
  bool automaticAlignment = true;
  bool useUIEventListener = true;

  // Items. An item is one object: adding it twice does nothing.
  void addChild(const DataObject& item);
  void addChildAt(const DataObject& item, int index);
  void remChild(const DataObject& item);
  void remChildAt(int index);
  bool remChild(const Condition& condition, const DataObject& data);
  void updateChild(int index, const DataObject& item);
  void updateChild(const Condition& condition, const DataObject& data);
  void updateChild(const DataObject& item);
  DataObject getChild(int index) const;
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
  int GetDataCount() const { return static_cast<int>(dataList.size()); }
  int numChild() const { return GetDataCount(); }
  int numCell() const { return static_cast<int>(cellList.size()); }
  const std::vector<Ref<engine::SceneObject>>& getCellList() const { return cellList; }
  int getChildIndexByKey(std::string_view fieldName, std::string_view value) const;
  /// Replaces the items; call clear() before, which lets the cells go.
  template <class T>
  void SetDataList(const std::vector<T>& list) {
    TakeDataList({list.begin(), list.end()});
  }
  template <class T, class Predicate>
  void SetDataList(const std::vector<T>& list, Predicate&& predicate) {
    std::vector<DataObject> chosen;
    for (const T& item : list) {
      if (predicate(item)) {
        chosen.emplace_back(item);
      }
    }
    TakeDataList(std::move(chosen));
  }
  void clear(bool resetPos = true);
  /// Feeds all cells their items again, or only lets them update a part.
  void UpdateAllData(bool totally = true);
  void TickAllData();

  // Listeners.
  void SetCreateCallBack(CreateCallBack callback) { childCreateCallBack = std::move(callback); }
  void AddFocusEvent(const FocusListener& listener) { focusEvent.AddOnce(listener); }
  void RemoveFocusEvent(const FocusListener& listener) { focusEvent.Remove(listener); }
  void AddChildCountChangeEvent(const Delegate<void()>& listener) { childNumChangedEvt.AddOnce(listener); }
  void RemoveChildCountChangeEvent(const Delegate<void()>& listener) { childNumChangedEvt.Remove(listener); }
  void TriggerChildCountChangeEvent() { childNumChangedEvt(); }
  void UpdateFocusEvent();

  // Position.
  void SetCurIndex(int index);
  int GetCurIndex();
  DataObject GetFocusData() { return getChild(GetCurIndex()); }
  void SetFocusData(const DataObject& item);
  void FocusOnData(const DataObject& item);
  void SetDataVisible(const DataObject& item);
  void SetFocusDataConfirmVisible(const DataObject& item);
  float GetPosition(int index) const;
  float GetPositionVertical(int index) const;
  float CorrectHomePosition(float position) const;
  void MoveToTop();
  void MoveToBottom();
  void MoveToLastPosition();
  bool SetTableHeight(float height);
  static void changePivot(engine::SceneObject& object, const engine::Vector2& pivot);

  void SetActiveToggleCell(const std::shared_ptr<ToggleCellData>& data);
  const std::shared_ptr<ToggleCellData>& GetActiveToggleCellData() const { return _activeToggleCellData; }
  bool isInit() const { return m_isInit; }

  void Bind() override;
  void FeedData(const DataObject&) override {}
  void Release() override;
  void OnEnable() override { updateCellHomeSize(); }
  void OnBegin() override;
  /// The step of each frame; may be called to apply a pending change at once.
  void OnFrame() override;
  static void Describe(engine::ComponentDescription<TableView>& type);

 private:
  enum class Settling { Idle, Gliding, Waiting };

  int AxisOf() const { return type == TableType::Vertical ? 1 : 0; }
  engine::Vector2 Pitch() const { return cellSize + spacing; }
  int Group() const { return static_cast<int>(inGroupNum); }
  int IndexOf(const DataObject& item) const;
  void TakeDataList(std::vector<DataObject> list);
  void Count(const DataObject& item, int change);
  void ShiftLinks(int from, int by);
  TableViewCellBase* CellAt(int index) const;
  engine::SceneObject& TakeFreeCell();
  void createCell(const DataObject& item, engine::SceneObject& cell);
  engine::Vector2 getChildRect(int index) const;
  void updateCellHomeSize();
  void updateCellHome();

  void onDrag();
  void onEndDrag();
  void OnScrollContentMove(engine::Vector2 position);
  void deceleration();
  bool HasCellDisplay() const;
  engine::Vector3 getCellHomeTargetPos() const;
  engine::Vector3 getCellHomeTargetPosRef(int index) const;
  float GetReferencePos() const;
  int GetNearestIndex(float reference) const;
  void FocusEventInternal();
  void GlideTo(const engine::Vector3& target);

  std::vector<DataObject> dataList;
  std::unordered_map<const void*, int> _present;  // how often each object is in the list
  std::vector<Ref<engine::SceneObject>> cellList;
  std::map<int, Ref<engine::SceneObject>> link;
  engine::Vector2 cellSize{0};
  Ref<engine::RectTransform> tableViewBox;
  engine::Vector3 tableViewBoxOrigin{0};
  engine::Vector2 _boxSize{0};
  Ref<engine::RectTransform> cellHome;
  Ref<engine::ScrollView> _scrollView;
  Ref<engine::SceneObject> referenceObj;
  bool automaticAlignmentPos = false;
  bool isOnDrag = false;
  Settling decelerationFlag = Settling::Idle;
  engine::Vector3 decelerationVec3{0};
  bool needFocusEvent = false;
  int curSelectIndex = -1;
  int curFocusIndex = -1;
  bool dirty = false;
  bool m_isInit = false;
  bool isRunTime = false;
  CreateCallBack childCreateCallBack;
  Signal<const DataObject&> focusEvent;
  Signal<> childNumChangedEvt;
  std::shared_ptr<ToggleCellData> _activeToggleCellData;
  engine::Vector2 _lastNormalizedPosition{0, 1};
};

}  // namespace Brimwork
