// ScrollingTable: what both table views share: items, the cells bound to them, and how the content moves.
//
// The template: the table's object, in it "TableViewBox" with a scroll view, in that "cellHome", whose place
// is the scroll offset. An object named "p_RelativeGameObj" turns the list into a carousel that stops with a
// cell there.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "framework/ui/table_view_cell_base.h"

namespace Brimwork {

/// Items that are looked for by a field's name.
struct IFieldTexts {
  virtual ~IFieldTexts() = default;
  /// The text form of a public field; false when there is no such field.
  virtual bool GetFieldText(std::string_view fieldName, std::string& text) const = 0;
};

class ScrollingTable : public BaseComponent {
 public:
  enum class TableType : int { Vertical = 0, Horizontal = 1 };
  /// How the cells of a vertical table use the width of its box.
  enum class CellFit : int { Own = 0, Stretch = 1, Spread = 2 };
  using FocusListener = Delegate<void(const DataObject&)>;

  // Settings of the template.
  TableType type = TableType::Vertical;
  float showGroup = 2;
  engine::Vector2 spacing{1, 1};
  bool DragEnable = true;
  Ref<engine::Scrollbar> scrollbar;
  bool automaticAlignment = true;
  CellFit cellFit = CellFit::Own;

  // Items. An item is one object: it is in the list once.
  void addChild(const DataObject& item);
  virtual void addChildAt(const DataObject& item, int index);
  void remChild(const DataObject& item) { remChildAt(IndexOf(item)); }
  void remChildAt(int index);
  void updateChild(int index, const DataObject& item);
  DataObject getChild(int index) const;
  int numChild() const { return static_cast<int>(dataList.size()); }
  /// Whether it has been given its items, if only none.
  bool IsFilled() const { return _isFilled; }
  int getChildIndexByKey(std::string_view fieldName, std::string_view value) const;

  // The item at the reference point.
  void AddFocusEvent(const FocusListener& listener) { focusEvent.AddOnce(listener); }
  void RemoveFocusEvent(const FocusListener& listener) { focusEvent.Remove(listener); }
  void UpdateFocusEvent();
  virtual void SetCurIndex(int index);
  int GetCurIndex();
  DataObject GetFocusData() { return getChild(GetCurIndex()); }
  void SetFocusData(const DataObject& item);

  float CorrectHomePosition(float position) const;
  /// Changes the pivot of a rectangle and leaves the rectangle where it is.
  static void changePivot(engine::SceneObject& object, const engine::Vector2& pivot);
  bool isInit() const { return m_isInit; }

  void FeedData(const DataObject&) override {}
  void OnEnable() override { updateCellHomeSize(); }
  void OnBegin() override;
  /// Glides on, and shows items that have changed. The first rows are made only after the layout, which gives
  /// the box its size.
  void OnFrame() override;
  static void Describe(engine::ComponentDescription<ScrollingTable>& type);

 protected:
  using Cells = std::vector<Ref<engine::SceneObject>>;

  virtual void updateCellHomeSize() = 0;
  /// Gives cells to the items that are seen, and takes them from the others.
  virtual void updateCellHome() = 0;
  /// Upper left corner of a cell in the content.
  virtual engine::Vector2 getChildRect(int index) const = 0;
  /// The nearest place of the content at which a cell begins at the edge of the box.
  virtual engine::Vector3 getCellHomeTargetPos() const = 0;
  virtual bool HasCellDisplay() const = 0;
  virtual float GetReferencePos() const;
  virtual int GetNearestIndex(float reference) const = 0;
  /// How far from the reference point a cell still counts as being there.
  virtual float FocusReach(int index) const = 0;
  virtual engine::Vector2 CellSizeAt(int index) const = 0;
  /// An unused cell that can show the item of that index.
  virtual engine::SceneObject& TakeCell(int index) = 0;
  /// Puts a cell away whose item is no longer seen.
  virtual void ReturnCell(engine::SceneObject& cell) = 0;
  /// Feeds a cell.
  virtual void createCell(const DataObject& item, engine::SceneObject& cell);
  virtual void OnItemsChanged() {}
  virtual void OnItemReplaced() {}
  virtual void OnScrolled() {}
  virtual bool SelectsFirstAtBegin() const { return curSelectIndex == -1; }

  int AxisOf() const { return type == TableType::Vertical ? 1 : 0; }
  /// How far the content has been moved along the axis.
  float Scrolled() const;
  int IndexOf(const DataObject& item) const;
  void ReplaceItems(std::vector<DataObject> list);
  TableViewCellBase* CellAt(int index) const;
  /// An unused cell of a pool, or a new copy of the template.
  engine::SceneObject& TakeFreeCell(Cells& pool, const engine::RectTransform& source);
  /// Leaves just the items from `first` to `last` with cells, each at its place.
  void BindRange(int first, int last);
  /// Sizes and places the content after all items have gone. False when there is none.
  bool ResetContent(bool resetPos);
  static void Deactivate(const Cells& cells);
  /// Finds the box and sets its scroll view up. False when there is none.
  bool BindBox();
  void BindReference();
  void GlideTo(const engine::Vector3& target);
  /// Keeps a glide from aiming beyond the end of a content that has become shorter.
  void CorrectGlideTarget();

  std::vector<DataObject> dataList;
  std::map<int, Ref<engine::SceneObject>> link;  // which cell shows which index
  Ref<engine::RectTransform> tableViewBox;
  engine::Vector2 tableViewBoxOrigin{0};  // anchored, so that it holds at any size of the table
  engine::Vector2 _boxSize{0};            // as it was when the content was last measured
  Ref<engine::RectTransform> cellHome;
  Ref<engine::ScrollView> _scrollView;
  Ref<engine::SceneObject> referenceObj;
  bool automaticAlignmentPos = false;
  bool isOnDrag = false;
  bool tracksDrags = true;
  int curSelectIndex = -1;
  bool dirty = false;
  bool isRunTime = false;
  engine::Vector2 _lastNormalizedPosition{0, 1};
  Signal<const DataObject&> focusEvent;

 private:
  enum class Settling { Idle, Gliding, Waiting };

  void Count(const DataObject& item, int change);
  void ShiftLinks(int from, int by);
  void UnbindOutside(int first, int last);
  void PlaceCell(engine::SceneObject& cell, int index) const;
  void onDrag();
  void onEndDrag();
  void OnScrollContentMove(engine::Vector2 position);
  void deceleration();
  void WaitForRest();
  void Glide();
  engine::Vector3 getCellHomeTargetPosRef(int index) const;
  void FocusEventInternal();

  std::unordered_map<const void*, int> _present;  // how often each object is in the list
  bool _isFilled = false;
  Settling decelerationFlag = Settling::Idle;
  engine::Vector3 decelerationVec3{0};
  bool needFocusEvent = false;
  float _pace = 0;  // how far the content may glide in the next frame, after a drag
  int curFocusIndex = -1;
  bool m_isInit = false;
};

}  // namespace Brimwork
