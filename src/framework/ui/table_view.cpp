// Items, cells and the content of table views. How the content settles after a drag stands in
// table_view_motion.cpp.
#include "framework/ui/table_view.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/component_type.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/slider.h"
#include "framework/core/n_logger.h"
#include "framework/ui/toggle_table_view_cell_base.h"
#include "framework/ui/ui_event_listener.h"

namespace Brimwork {

REGISTER_COMPONENT(TableView);

void TableViewCellBase::FeedData(const DataObject& data) {
  __cellData = data;
  BaseComponent::FeedData(data);
}

void TableViewCellBase::UpdateData() {
  if (__cellData) {
    FeedData(DataObject(__cellData));
  }
}

void TableViewCellBase::BackToCache() {
  Release();
  Object().SetActive(false);
}

void TableView::Describe(engine::ComponentDescription<TableView>& type) {
  type.Field("cellSource", &TableView::cellSource);
  type.Field("type", &TableView::type);
  type.Field("inGroupNum", &TableView::inGroupNum);
  type.Field("showGroup", &TableView::showGroup);
  type.Field("spacing", &TableView::spacing);
  type.Field("DragEnable", &TableView::DragEnable);
  type.Field("scrollbar", &TableView::scrollbar);
  type.Field("AutoDisableDrag", &TableView::AutoDisableDrag);
  type.Field("automaticAlignment", &TableView::automaticAlignment);
  type.Field("useUIEventListener", &TableView::useUIEventListener);
}

void TableView::Bind() {
  if (initialized) {
    return;
  }
  BaseComponent::Bind();
  const engine::Transform* reference = GetTransformWithUniqueName("p_RelativeGameObj");
  referenceObj = reference ? &reference->Object() : nullptr;
  isRunTime = true;
  if (!cellSource) {
    NLogger::Error("NewTableView not find cellSource!");
    return;
  }
  inGroupNum = std::max(inGroupNum, 1u);
  showGroup = std::max(showGroup, 1.f);
  cellSize = cellSource->Size();
  tableViewBox = dynamic_cast<engine::RectTransform*>(Place().Find("TableViewBox"));
  if (!tableViewBox) {
    NLogger::Error("{0} has no TableViewBox", Object().Name());
    return;
  }
  tableViewBoxOrigin = tableViewBox->LocalPosition();
  cellHome = dynamic_cast<engine::RectTransform*>(tableViewBox->Find("cellHome"));
  if (cellHome) {
    for (const auto& child : std::vector(cellHome->Children())) {
      child->SetActive(false);
      const engine::Vector3 place = child->Place().LocalPosition();
      child->Place().SetLocalPosition({place.x, place.y, 0});
      cellList.emplace_back(child.get());
      if (child->Get<TableViewCellBase>() == nullptr) {
        NLogger::Log(LogColor{255, 0, 0}, "can't find component TableViewCellBase");
      }
    }
  }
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
    _scrollView->onValueChanged.AddOnce(To<&TableView::OnScrollContentMove>(this));
  }
  automaticAlignmentPos = referenceObj && referenceObj->ActiveInHierarchy();
  if (automaticAlignmentPos) {
    automaticAlignment = false;
  }
}

void TableView::OnBegin() {
  if (!tableViewBox) {
    return;
  }
  if (useUIEventListener) {
    const auto listen = [this](engine::SceneObject& object) {
      UIEventListener& listener = UIEventListener::Get(object);
      listener.onDrag = UIEventListener::VectorDelegate::While(this, [this](auto, auto, auto) { onDrag(); });
      listener.onEndDrag = UIEventListener::VoidDelegate::While(this, [this](auto) { onEndDrag(); });
    };
    listen(tableViewBox->Object());
    if (scrollbar) {
      listen(scrollbar->Object());
    }
  }
  m_isInit = true;
  if (curSelectIndex == -1) {
    SetCurIndex(0);
  }
}

void TableView::OnFrame() {
  deceleration();
  if (tableViewBox && tableViewBox->Size() != _boxSize) {
    updateCellHomeSize();  // the layout has given the box another size
  }
  if (dirty) {
    dirty = false;
    updateCellHome();
  }
}

void TableView::Release() {
  BaseComponent::Release();
  clear(true);
  isRunTime = false;
}

int TableView::IndexOf(const DataObject& item) const {
  const auto found = std::find_if(dataList.begin(), dataList.end(), [&item](const DataObject& other) {
    return other.Identity() == item.Identity();
  });
  return found == dataList.end() ? -1 : static_cast<int>(found - dataList.begin());
}

void TableView::Count(const DataObject& item, int change) {
  const auto entry = _present.try_emplace(item.Identity(), 0).first;
  entry->second += change;
  if (entry->second <= 0) {
    _present.erase(entry);
  }
}

/// Bindings from an index on belong to later or earlier items.
void TableView::ShiftLinks(int from, int by) {
  std::map<int, Ref<engine::SceneObject>> shifted;
  for (const auto& [index, cell] : link) {
    shifted[index >= from ? index + by : index] = cell;
  }
  link = std::move(shifted);
}

void TableView::addChild(const DataObject& item) {
  if (!_present.contains(item.Identity())) {
    dataList.push_back(item);
    Count(item, 1);
    updateCellHomeSize();
    childNumChangedEvt();
  }
}

void TableView::addChildAt(const DataObject& item, int index) {
  if (index < 0 || index > GetDataCount() || _present.contains(item.Identity())) {
    return;
  }
  dataList.insert(dataList.begin() + index, item);
  Count(item, 1);
  ShiftLinks(index, 1);
  updateCellHomeSize();
  childNumChangedEvt();
}

void TableView::remChild(const DataObject& item) {
  remChildAt(IndexOf(item));
}

void TableView::remChildAt(int index) {
  if (index < 0 || index >= GetDataCount()) {
    return;
  }
  Count(dataList[static_cast<size_t>(index)], -1);
  dataList.erase(dataList.begin() + index);
  const auto bound = link.find(index);
  if (bound != link.end()) {
    if (bound->second) {
      bound->second->SetActive(false);
    }
    link.erase(bound);
  }
  ShiftLinks(index, -1);
  updateCellHomeSize();
  childNumChangedEvt();
}

bool TableView::remChild(const Condition& condition, const DataObject& data) {
  for (int i = GetDataCount() - 1; i >= 0; --i) {
    if (condition(dataList[static_cast<size_t>(i)], data)) {
      remChildAt(i);
      return true;
    }
  }
  return false;
}

void TableView::updateChild(int index, const DataObject& item) {
  if (index < 0 || index >= GetDataCount()) {
    return;
  }
  DataObject& place = dataList[static_cast<size_t>(index)];
  Count(place, -1);
  place = item;
  Count(item, 1);
  const auto bound = link.find(index);
  if (bound != link.end() && bound->second) {
    createCell(item, *bound->second);
  }
}

void TableView::updateChild(const Condition& condition, const DataObject& data) {
  for (int i = 0; i < GetDataCount(); ++i) {
    if (condition(dataList[static_cast<size_t>(i)], data)) {
      updateChild(i, data);
    }
  }
}

void TableView::updateChild(const DataObject& item) {
  for (const Ref<engine::SceneObject>& cell : cellList) {
    const auto* component = cell ? cell->Get<TableViewCellBase>() : nullptr;
    if (component != nullptr && component->cellData() && component->IsUseData(item)) {
      createCell(item, *cell);
      return;
    }
  }
}

DataObject TableView::getChild(int index) const {
  return index >= 0 && index < GetDataCount() ? dataList[static_cast<size_t>(index)] : DataObject();
}

int TableView::getChildIndexByKey(std::string_view fieldName, std::string_view value) const {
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

void TableView::TakeDataList(std::vector<DataObject> list) {
  dataList = std::move(list);
  _present.clear();
  for (const DataObject& item : dataList) {
    Count(item, 1);
  }
  updateCellHomeSize();
  childNumChangedEvt();
}

TableViewCellBase* TableView::CellAt(int index) const {
  const auto bound = link.find(index);
  return bound != link.end() && bound->second ? bound->second->Get<TableViewCellBase>() : nullptr;
}

void TableView::clear(bool resetPos) {
  dataList.clear();
  _present.clear();
  for (const auto& [index, cell] : std::exchange(link, {})) {
    if (auto* component = cell ? cell->Get<TableViewCellBase>() : nullptr) {
      component->Release();
    }
  }
  for (const Ref<engine::SceneObject>& cell : cellList) {
    if (cell) {
      cell->SetActive(false);
    }
  }
  if (!cellHome) {
    return;
  }
  updateCellHomeSize();
  if (resetPos) {
    cellHome->SetLocalPosition(engine::Vector3(0));
  }
  decelerationFlag = Settling::Idle;
  childNumChangedEvt();
}

void TableView::UpdateAllData(bool totally) {
  for (const Ref<engine::SceneObject>& cell : std::vector(cellList)) {
    if (auto* component = cell ? cell->Get<TableViewCellBase>() : nullptr) {
      totally ? component->UpdateData() : component->UpdatePartial();
    }
  }
}

void TableView::TickAllData() {
  for (const auto& [index, cell] : std::map(link)) {
    if (auto* component = cell ? cell->Get<TableViewCellBase>() : nullptr) {
      component->OnTick();
    }
  }
}

engine::SceneObject& TableView::TakeFreeCell() {
  for (const Ref<engine::SceneObject>& cell : cellList) {
    if (cell && !cell->ActiveSelf()) {
      return *cell;
    }
  }
  engine::SceneObject& made = engine::Instantiate(cellSource->Object(), cellHome.Get());
  made.SetLayer(Object().Layer(), true);
  // Places count from the upper left corner of the content.
  engine::RectTransform& rect = *engine::RectOf(made);
  const engine::Vector2 size = cellSize;
  rect.SetAnchors({0, 1}, {0, 1});
  rect.SetPivot({0, 1});
  rect.SetSizeDelta(size);
  cellList.emplace_back(&made);
  return made;
}

void TableView::createCell(const DataObject& item, engine::SceneObject& cell) {
  if (auto* component = cell.Get<TableViewCellBase>()) {
    component->FeedData(item);
  }
  if (childCreateCallBack) {
    childCreateCallBack(cell.Place(), IndexOf(item));
  }
}

/// Upper left corner of a cell in the content.
engine::Vector2 TableView::getChildRect(int index) const {
  const int along = index / Group();
  const int across = index % Group();
  return type == TableType::Vertical ? Pitch() * engine::Vector2(across, -along)
                                     : Pitch() * engine::Vector2(along, -across);
}

void TableView::updateCellHomeSize() {
  if (!tableViewBox) {
    return;
  }
  const int axis = AxisOf();
  const int groups = (GetDataCount() + Group() - 1) / Group();
  engine::Vector2 size(0);
  size[axis] = Pitch()[axis] * static_cast<float>(groups) - spacing[axis];
  size[1 - axis] = Pitch()[1 - axis] * static_cast<float>(Group()) - spacing[1 - axis];
  _boxSize = tableViewBox->Size();
  if (_scrollView && _scrollView->movementType != engine::ScrollView::MovementType::Unrestricted &&
      AutoDisableDrag) {
    const bool fits = size[axis] <= _boxSize[axis];
    (axis == 0 ? _scrollView->horizontal : _scrollView->vertical) = !fits;
    const float margin = fits ? (_boxSize[axis] - size[axis]) / 2 : 0;
    const engine::Vector3 centering =
        axis == 0 ? engine::Vector3(margin, 0, 0) : engine::Vector3(0, -margin, 0);
    tableViewBox->SetLocalPosition(tableViewBoxOrigin + centering);
  }
  if (!cellHome) {
    cellHome = dynamic_cast<engine::RectTransform*>(tableViewBox->Find("cellHome"));
  }
  if (cellHome) {
    cellHome->SetSize(glm::max(size, engine::Vector2(0)));
  }
  dirty = true;
}

/// Gives cells to the groups that are seen, and takes them from the others.
void TableView::updateCellHome() {
  if (!cellHome || !cellSource) {
    return;
  }
  const int axis = AxisOf();
  const float pitch = Pitch()[axis];
  const float scrolled =
      std::max(0.f, axis == 1 ? cellHome->LocalPosition().y : -cellHome->LocalPosition().x);
  const int first = Group() * static_cast<int>(std::floor(scrolled / pitch));
  const int last =
      std::min(Group() * (static_cast<int>(std::floor((scrolled + tableViewBox->Size()[axis]) / pitch)) + 1),
               GetDataCount()) -
      1;
  for (auto bound = link.begin(); bound != link.end();) {
    if (bound->first >= first && bound->first <= last) {
      ++bound;
      continue;
    }
    const Ref<engine::SceneObject> cell = bound->second;
    bound = link.erase(bound);
    if (cell) {
      cell->SetActive(false);
      if (auto* component = cell->Get<TableViewCellBase>()) {
        component->Release();
      }
    }
  }
  for (int i = first; i <= last && i < GetDataCount(); ++i) {
    Ref<engine::SceneObject> cell = link[i];
    if (!cell) {
      cell = &TakeFreeCell();
      link[i] = cell;
      cell->SetActive(true);
      createCell(DataObject(dataList[static_cast<size_t>(i)]), *cell);
    }
    const engine::Vector2 corner = getChildRect(i);
    const engine::Vector3 place = cell ? cell->Place().LocalPosition() : engine::Vector3(0);
    if (cell && (place.x != corner.x || place.y != corner.y)) {
      cell->Place().SetLocalPosition({corner.x, corner.y, 0});
    }
  }
}

void TableView::SetActiveToggleCell(const std::shared_ptr<ToggleCellData>& data) {
  const auto before = std::exchange(_activeToggleCellData, data);
  if (before && before != data) {
    before->UnSelected();
  }
}

}  // namespace Brimwork
