// Items and cells of table views. How the content moves stands in scrolling_table_motion.cpp.
#include "framework/ui/scrolling_table.h"

#include <algorithm>

#include "engine/scene/component_type.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/slider.h"
#include "framework/core/n_logger.h"
#include "framework/ui/after_layout.h"
#include "framework/ui/ui_event_listener.h"
#include "framework/ui/wheel_steps.h"

namespace Brimwork {

// Keeps the items of a table and lends cells to just the index range that a derived table asks
// for. Adding and removing change dataList, the counts in _present and the bindings in link
// together, then have the content measured and the derived class told. BindRange releases the
// cells outside the range, then takes, feeds and places those within it. BindBox has to find the
// box before OnBegin, which does nothing without it.
void ScrollingTable::Describe(engine::ComponentDescription<ScrollingTable>& type) {
  type.Field("type", &ScrollingTable::type);
  type.Field("showGroup", &ScrollingTable::showGroup);
  type.Field("spacing", &ScrollingTable::spacing);
  type.Field("DragEnable", &ScrollingTable::DragEnable);
  type.Field("scrollbar", &ScrollingTable::scrollbar);
  type.Field("automaticAlignment", &ScrollingTable::automaticAlignment);
  type.Field("cellFit", &ScrollingTable::cellFit);
}

bool ScrollingTable::BindBox() {
  tableViewBox = dynamic_cast<engine::RectTransform*>(Place().Find("TableViewBox"));
  if (!tableViewBox) {
    NLogger::Error("{0} has no TableViewBox", Object().Name());
    return false;
  }
  tableViewBoxOrigin = tableViewBox->AnchoredPosition();
  cellHome = dynamic_cast<engine::RectTransform*>(tableViewBox->Find("cellHome"));
  _scrollView = tableViewBox->Get<engine::ScrollView>();
  if (_scrollView) {
    const bool isVertical = type == TableType::Vertical;
    _scrollView->vertical = isVertical && DragEnable;
    _scrollView->horizontal = !isVertical && DragEnable;
    if (DragEnable && isVertical) {
      _scrollView->SetVerticalScrollbar(scrollbar);
    } else if (DragEnable) {
      _scrollView->SetHorizontalScrollbar(scrollbar);
    }
    _scrollView->onValueChanged.AddOnce(To<&ScrollingTable::OnScrollContentMove>(this));
  }
  // After a layout the box has its real size, so a change measures the content anew. The first
  // rows are bound here as well, since OnFrame leaves dirty alone while link is empty.
  tableViewBox->Object().GetOrAdd<AfterLayout>().onLaidOut = Delegate<bool()>::While(this, [this] {
    if (tableViewBox->Size() != _boxSize) {
      updateCellHomeSize();
      if (curSelectIndex >= 0 && !isOnDrag) {
        SetCurIndex(curSelectIndex);  // the reference point has moved with it
      }
    }
    // Cleared before updateCellHome, so that a dirty set during the update is kept for the next
    // pass.
    const bool wasDirty = std::exchange(dirty, false);
    if (wasDirty) {
      updateCellHome();
    }
    return wasDirty;
  });
  return true;
}

void ScrollingTable::BindReference() {
  const engine::Transform* reference = GetTransformWithUniqueName("p_RelativeGameObj");
  referenceObj = reference ? &reference->Object() : nullptr;
  automaticAlignmentPos = referenceObj && referenceObj->ActiveSelf();
  if (automaticAlignmentPos) {
    // WaitForRest looks at automaticAlignment first; left on, a drag would settle on a cell's edge
    // at the box and not at the reference point.
    automaticAlignment = false;
    if (_scrollView) {
      _scrollView->movementType = engine::ScrollView::MovementType::Unrestricted;  // the ends reach it, too
      _scrollView->Object().GetOrAdd<WheelSteps>().onTurned =
          Delegate<void(int)>::While(this, [this](int cells) {
            if (DragEnable && !isOnDrag && numChild() > 0) {
              // With ten items, 3 cells on from index 8 stops at 9. The check for items above
              // keeps the clamp's upper bound from being -1, below its lower one.
              SetCurIndex(std::clamp(GetCurIndex() + cells, 0, numChild() - 1));
              // Cleared before GetFocusData, or GetCurIndex would answer with the item nearest to
              // the reference point now and not with the one just chosen.
              needFocusEvent = false;
              focusEvent(GetFocusData());
            }
          });
    }
  }
}

void ScrollingTable::OnBegin() {
  if (!tableViewBox) {
    return;
  }
  if (tracksDrags) {
    const auto listen = [this](engine::SceneObject& object) {
      UIEventListener& listener = UIEventListener::Get(object);
      listener.onDrag = UIEventListener::VectorDelegate::While(this, [this](auto, auto, auto) { onDrag(); });
      listener.onEndDrag = UIEventListener::VoidDelegate::While(this, [this](auto) { onEndDrag(); });
    };
    listen(tableViewBox->Object());
    if (scrollbar) {
      listen(scrollbar->Object());
      UIEventListener::Get(scrollbar->Object()).onDown = UIEventListener::VoidDelegate::While(
          this, [this](auto) { decelerationFlag = Settling::Idle; });  // or it would undo the click
    }
  }
  m_isInit = true;
  if (SelectsFirstAtBegin()) {
    SetCurIndex(0);
  }
}

// Compares the objects themselves, not their contents. An absent item gives -1, which remChildAt
// ignores, so remChild needs no check of its own.
int ScrollingTable::IndexOf(const DataObject& item) const {
  const auto found = std::find_if(dataList.begin(), dataList.end(), [&item](const DataObject& other) {
    return other.Identity() == item.Identity();
  });
  return found == dataList.end() ? -1 : static_cast<int>(found - dataList.begin());
}

// Entries that reach zero are erased, so contains() alone tells whether an object is in the list.
// updateChild and ReplaceItems can bring an object in twice: its count is then 2, and removing one
// leaves it present.
void ScrollingTable::Count(const DataObject& item, int change) {
  const auto entry = _present.try_emplace(item.Identity(), 0).first;
  entry->second += change;
  if (entry->second <= 0) {
    _present.erase(entry);
  }
}

/// Bindings from an index on belong to later or earlier items.
void ScrollingTable::ShiftLinks(int from, int by) {
  // With cells at 2, 3 and 4, an insertion at 3 moves them to 2, 4 and 5. A removal at 3 has to
  // erase that binding first, or it would land on 2 and replace another cell.
  std::map<int, Ref<engine::SceneObject>> shifted;
  for (const auto& [index, cell] : link) {
    shifted[index >= from ? index + by : index] = cell;
  }
  link = std::move(shifted);
}

void ScrollingTable::addChild(const DataObject& item) {
  if (!_present.contains(item.Identity())) {
    dataList.push_back(item);
    Count(item, 1);
    updateCellHomeSize();
    OnItemsChanged();
  }
}

void ScrollingTable::addChildAt(const DataObject& item, int index) {
  if (index < 0 || index > numChild() || _present.contains(item.Identity())) {
    return;
  }
  dataList.insert(dataList.begin() + index, item);
  Count(item, 1);
  // Done before the two calls below, so that whatever they reach finds each cell under its item's
  // new index.
  ShiftLinks(index, 1);
  updateCellHomeSize();
  OnItemsChanged();
}

void ScrollingTable::remChildAt(int index) {
  if (index < 0 || index >= numChild()) {
    return;
  }
  Count(dataList[static_cast<size_t>(index)], -1);
  dataList.erase(dataList.begin() + index);
  const auto bound = link.find(index);
  if (bound != link.end()) {
    if (bound->second) {
      // Hiding is enough to free it, since TakeFreeCell looks for inactive cells in the pool.
      bound->second->SetActive(false);
    }
    link.erase(bound);
  }
  ShiftLinks(index, -1);
  updateCellHomeSize();
  OnItemsChanged();
}

void ScrollingTable::updateChild(int index, const DataObject& item) {
  if (index < 0 || index >= numChild()) {
    return;
  }
  DataObject& place = dataList[static_cast<size_t>(index)];
  Count(place, -1);
  place = item;
  Count(item, 1);
  OnItemReplaced();
  const auto bound = link.find(index);
  if (bound != link.end() && bound->second) {
    // A copy, since item may refer into the list, which the cell can change while it is fed.
    createCell(DataObject(item), *bound->second);
  }
}

DataObject ScrollingTable::getChild(int index) const {
  return index >= 0 && index < numChild() ? dataList[static_cast<size_t>(index)] : DataObject();
}

int ScrollingTable::getChildIndexByKey(std::string_view fieldName, std::string_view value) const {
  for (size_t i = 0; i < dataList.size(); ++i) {
    const auto* item = dataList[i].As<IFieldTexts>();
    std::string text;
    if (item == nullptr || !item->GetFieldText(fieldName, text)) {
      return -1;
    }
    if (text == value) {
      return static_cast<int>(i);
    }
  }
  return -1;
}

// Leaves link and the content's size as they were: rebinding the cells is up to the caller, and
// measuring is done by ResetContent.
void ScrollingTable::ReplaceItems(std::vector<DataObject> list) {
  dataList = std::move(list);
  _isFilled = true;
  _present.clear();
  for (const DataObject& item : dataList) {
    Count(item, 1);
  }
  if (cellHome) {
    cellHome->Object().Send("OnItemsReplaced");
  }
}

TableViewCellBase* ScrollingTable::CellAt(int index) const {
  const auto bound = link.find(index);
  return bound != link.end() && bound->second ? bound->second->Get<TableViewCellBase>() : nullptr;
}

// Inactive means free, so a cell has to be activated before the next one is taken, or the same one
// may be handed out twice.
engine::SceneObject& ScrollingTable::TakeFreeCell(Cells& pool, const engine::RectTransform& source) {
  for (const Ref<engine::SceneObject>& cell : pool) {
    if (cell && !cell->ActiveSelf()) {
      return *cell;
    }
  }
  engine::SceneObject& made = engine::Instantiate(source.Object(), cellHome.Get());
  made.SetLayer(Object().Layer(), true);
  // Places count from the upper left corner of the content.
  engine::RectTransform& rect = *engine::RectOf(made);
  rect.SetAnchors({0, 1}, {0, 1});
  rect.SetPivot({0, 1});
  pool.emplace_back(&made);
  return made;
}

void ScrollingTable::createCell(const DataObject& item, engine::SceneObject& cell) {
  if (auto* component = cell.Get<TableViewCellBase>()) {
    component->FeedData(item);
  }
}

// link is ordered, so only its ends need a look: with 3 to 8 bound and 5 to 9 wanted, 3 and 4 go
// and the rest stays. A range whose last is below its first releases all.
void ScrollingTable::UnbindOutside(int first, int last) {
  // Looked up anew each time: a cell may change the list while it is released.
  while (!link.empty() && (link.begin()->first < first || link.rbegin()->first > last)) {
    const auto bound = link.extract(link.begin()->first < first ? link.begin() : std::prev(link.end()));
    if (bound.mapped()) {
      ReturnCell(*bound.mapped());
    }
  }
}

void ScrollingTable::BindRange(int first, int last) {
  UnbindOutside(first, last);
  for (int i = first; i <= last && i < numChild(); ++i) {  // a cell may change the list while it is fed
    const auto bound = link.find(i);
    Ref<engine::SceneObject> cell = bound == link.end() ? nullptr : bound->second;
    if (!cell) {
      cell = link[i] = &TakeCell(i);
      engine::RectOf(*cell)->SetSize(CellSizeAt(i));
      cell->SetActive(true);
      createCell(getChild(i), *cell);
    }
    // Feeding may have shortened the list, and then index i has no size or place any more.
    if (cell && i < numChild()) {
      PlaceCell(*cell, i);
    }
  }
}

void ScrollingTable::PlaceCell(engine::SceneObject& cell, int index) const {
  engine::RectTransform& rect = *engine::RectOf(cell);
  if (cellFit == CellFit::Stretch && rect.Size().x != CellSizeAt(index).x) {
    rect.SetSize({CellSizeAt(index).x, rect.Size().y});
  }
  const engine::Vector2 corner = getChildRect(index);
  if (engine::Vector2(rect.LocalPosition()) != corner) {
    rect.SetLocalPosition({corner, 0});
  }
}

void ScrollingTable::Deactivate(const Cells& cells) {
  for (const Ref<engine::SceneObject>& cell : cells) {
    if (cell) {
      cell->SetActive(false);
    }
  }
}

bool ScrollingTable::ResetContent(bool resetPos) {
  if (!cellHome) {
    return false;
  }
  updateCellHomeSize();
  if (resetPos) {
    cellHome->SetLocalPosition(engine::Vector3(0));
    if (_scrollView) {
      _scrollView->StopMovement();  // or a flung list would carry the new items away
    }
  }
  // A glide still under way was aimed at a place among the old items.
  decelerationFlag = Settling::Idle;
  return true;
}

void ScrollingTable::changePivot(engine::SceneObject& object, const engine::Vector2& pivot) {
  if (engine::RectTransform* rect = engine::RectOf(object)) {
    // Moving the pivot from (0.5, 0.5) to (0, 1) in a rectangle of 200 by 100 shifts it by (-100,
    // 50), and the position takes the same shift. This holds without rotation or scale.
    const engine::Vector2 shift = (pivot - rect->Pivot()) * rect->Size();
    const engine::Vector3 position = rect->LocalPosition();
    rect->SetPivot(pivot);
    rect->SetLocalPosition(position + engine::Vector3(shift, 0));
  }
}

}  // namespace Brimwork
