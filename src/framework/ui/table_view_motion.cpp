// How table views settle on whole cells, focus on one, and jump to items.
#include <cmath>

#include "engine/ui/scroll_view.h"
#include "framework/core/n_logger.h"
#include "framework/ui/table_view.h"

namespace Brimwork {
namespace {

// Moves the content of a table view after a drag, on request and in jumps, and tells which item is
// at the reference point. A drag halts any settling; its end sets the state to Waiting.
// deceleration, called again and again, waits until the content has nearly stopped, picks a target
// and then glides there in shrinking steps. decelerationVec3 serves both phases: it holds the last
// seen position while Waiting and the target while Gliding.
constexpr float kFarAway = 2147483648.f;
constexpr float kGlideShare = 0.125f;  // of the way that is left, each frame

/// A part of the way in whole units, never none while there is any left.
float StepTo(float from, float to) {
  const float part = (to - from) * kGlideShare;
  // Rounds away from zero, so the way never stalls: 20 left gives a step of 3, and 0.4 left gives
  // 1. The slight overshoot is caught by deceleration, which snaps to the target within a distance
  // of 1.
  return part > 0 ? std::ceil(part) : std::floor(part);
}

float RoundHalfToEven(float value) {
  // Uses the current rounding mode, by default halves to even: 0.5 becomes 0, while 1.5 and 2.5
  // both become 2.
  return std::nearbyint(value);
}

}  // namespace

void TableView::onDrag() {
  // Only the first call of a drag resets the state. Forgetting curFocusIndex lets the same item be
  // told again.
  if (!isOnDrag) {
    isOnDrag = true;
    decelerationFlag = Settling::Idle;
    curFocusIndex = -1;
  }
}

void TableView::onEndDrag() {
  isOnDrag = false;
  decelerationFlag = Settling::Waiting;
  // No real position is near this one, so the first waiting pass records where the content is
  // instead of taking it for still.
  decelerationVec3 = engine::Vector3(kFarAway);
  curFocusIndex = -1;
}

void TableView::OnScrollContentMove(engine::Vector2 position) {
  // Comes before the focus event, which looks for the nearest item among the cells bound here.
  updateCellHome();
  if (isOnDrag) {
    FocusEventInternal();
  }
  _lastNormalizedPosition = position;
}

void TableView::GlideTo(const engine::Vector3& target) {
  if (_scrollView) {
    _scrollView->StopMovement();  // or it would carry the content on
  }
  decelerationVec3 = target;
  decelerationFlag = Settling::Gliding;
}

bool TableView::HasCellDisplay() const {
  return !link.empty() && cellHome->LocalPosition().x <= Pitch().x * showGroup;
}

void TableView::deceleration() {
  // This also holds back glides that GlideTo has started: they advance only with one of the
  // alignments and DragEnable on.
  if (decelerationFlag == Settling::Idle || !(automaticAlignment || automaticAlignmentPos) || !DragEnable ||
      !cellHome) {
    return;
  }
  if (decelerationFlag == Settling::Waiting) {
    const engine::Vector3 position = cellHome->Position();
    // The content still moves if it went more than 0.1 since the last call. Once no cell is in
    // sight there is no point in waiting, and it is brought back at once.
    if (glm::distance(position, decelerationVec3) > 0.1f && HasCellDisplay()) {
      decelerationVec3 = position;
      return;
    }
    if (automaticAlignment) {
      GlideTo(getCellHomeTargetPos());
    } else {
      curSelectIndex = GetNearestIndex(GetReferencePos());
      // Lets each step of the glide tell the item that passes the reference point, until the
      // target is reached.
      needFocusEvent = true;
      GlideTo(getCellHomeTargetPosRef(curSelectIndex));
    }
    return;
  }
  engine::Vector3 position = cellHome->LocalPosition();
  position.x += StepTo(position.x, decelerationVec3.x);
  position.y += StepTo(position.y, decelerationVec3.y);
  if (needFocusEvent) {
    FocusEventInternal();
  }
  if (glm::distance(engine::Vector2(position), engine::Vector2(decelerationVec3)) <= 1) {
    position = engine::Vector3(decelerationVec3.x, decelerationVec3.y, position.z);
    decelerationFlag = Settling::Idle;
    needFocusEvent = false;
  }
  cellHome->SetLocalPosition(position);
}

/// The nearest place at which a cell begins at the edge of the box.
engine::Vector3 TableView::getCellHomeTargetPos() const {
  const int axis = AxisOf();
  const float direction = axis == 1 ? 1.f : -1.f;
  const float scrolled = cellHome->LocalPosition()[axis] * direction;
  const float hidden = cellHome->Size()[axis] - tableViewBox->Size()[axis];
  engine::Vector3 target(0);
  if (scrolled < 0 || hidden <= 0) {
    return target;
  }
  // Rounds to whole cells: with a pitch of 110 and far more hidden, 170 scrolled gives 2 cells, so
  // 220, or -220 when horizontal. At the end the hidden length itself is the target, though it may
  // be no multiple of the pitch.
  target[axis] =
      direction * (scrolled >= hidden ? hidden : RoundHalfToEven(scrolled / Pitch()[axis]) * Pitch()[axis]);
  return target;
}

float TableView::GetReferencePos() const {
  // Half a cell is taken off so that the result compares with where cells begin: for a reference
  // at 300 and cells 100 wide, the one that begins at 250 is centred on it.
  return tableViewBox->ToLocal(referenceObj->Place().Position()).x - cellSize.x * 0.5f;
}

int TableView::GetNearestIndex(float reference) const {
  const float home = cellHome->LocalPosition().x;
  if (link.empty()) {
    // With no cells bound, the side to which the content was moved decides: the last item for a
    // negative position, otherwise the first.
    return home < 0 ? GetDataCount() - 1 : 0;
  }
  int nearest = 0;
  float least = kFarAway;
  for (const auto& [index, cell] : link) {
    // Subtracting the content's position turns a place in the box into one in the content:
    // reference 250 and content at -200 give 450.
    const float distance = std::abs(getChildRect(index).x - (reference - home));
    if (distance < least) {
      least = distance;
      nearest = index;
    }
  }
  return nearest;
}

engine::Vector3 TableView::getCellHomeTargetPosRef(int index) const {
  const engine::Vector3 home = cellHome->LocalPosition();
  // The reverse of the search in GetNearestIndex: an item at 450 and a reference of 250 put the
  // content at -200.
  return {GetReferencePos() - getChildRect(index).x, home.y, home.z};
}

void TableView::SetCurIndex(int index) {
  if (automaticAlignmentPos && referenceObj && cellHome) {
    curSelectIndex = index;
    GlideTo(getCellHomeTargetPosRef(index));
  }
}

int TableView::GetCurIndex() {
  // -1 means that nothing is chosen yet; the nearest item is then looked up once and kept.
  if (curSelectIndex == -1 && automaticAlignmentPos && referenceObj && cellHome) {
    curSelectIndex = GetNearestIndex(GetReferencePos());
  }
  return curSelectIndex;
}

void TableView::UpdateFocusEvent() {
  if (isOnDrag) {
    FocusEventInternal();
  }
}

/// Tells which item is at the reference point; only when it is another one than before.
void TableView::FocusEventInternal() {
  if (!referenceObj || !cellHome) {
    return;
  }
  const float reference = GetReferencePos();
  const int nearest = link.empty() ? -1 : GetNearestIndex(reference);
  const float distance =
      nearest < 0 ? kFarAway : std::abs(getChildRect(nearest).x - (reference - cellHome->LocalPosition().x));
  if (distance > cellSize.y * 0.5f) {
    focusEvent(DataObject());
    return;
  }
  // curFocusIndex changes only when somebody listens, so a listener that comes later still hears
  // of the current item.
  if (!focusEvent.IsEmpty() && nearest != curFocusIndex) {
    curFocusIndex = nearest;
    focusEvent(getChild(nearest));
    NLogger::Log("current index is {0}", nearest);
  }
}

void TableView::SetFocusData(const DataObject& item) {
  const int index = IndexOf(item);
  if (!isOnDrag && index >= 0) {
    SetCurIndex(index);
  }
}

void TableView::FocusOnData(const DataObject& item) {
  const int index = IndexOf(item);
  if (!isOnDrag && index >= 0 && cellHome) {
    cellHome->SetLocalPosition({0, CorrectHomePosition(std::abs(GetPositionVertical(index))), 0});
  }
}

void TableView::SetDataVisible(const DataObject& item) {
  const int index = IndexOf(item);
  if (!isOnDrag && index >= 0 && type == TableType::Vertical && cellHome) {
    cellHome->SetLocalPosition({0, CorrectHomePosition(std::abs(GetPosition(index))), 0});
  }
}

void TableView::SetFocusDataConfirmVisible(const DataObject& item) {
  const int index = IndexOf(item);
  if (isOnDrag || index < 0 || !cellHome) {
    return;
  }
  const float position = std::abs(GetPosition(index));
  const float corrected = CorrectHomePosition(position);
  if (corrected != position) {
    GlideTo({0, corrected, 0});
  }
}

float TableView::GetPosition(int index) const {
  const float steps = static_cast<float>(index);
  return type == TableType::Horizontal ? steps * Pitch().x : -steps * Pitch().y;
}

float TableView::GetPositionVertical(int index) const {
  // The division drops the remainder, as all items of a row share its position: with groups of 3
  // and a pitch of 110, index 7 is in row 2, at 220.
  return type == TableType::Vertical ? static_cast<float>(index / Group()) * Pitch().y : 0;
}

float TableView::CorrectHomePosition(float position) const {
  const float hidden = cellHome && tableViewBox ? cellHome->Size().y - tableViewBox->Size().y : 0;
  // Stops at the end of the content: with 60 hidden, 110 becomes 60 and 40 stays. A position of 0
  // or less, or content that fits into the box, passes unchanged.
  return position > 0 && hidden > 0 && hidden < position ? hidden : position;
}

void TableView::MoveToTop() {
  if (_scrollView) {
    _scrollView->SetNormalizedPosition({0, 1});
  }
}

void TableView::MoveToBottom() {
  if (_scrollView) {
    _scrollView->StopMovement();
    _scrollView->SetNormalizedPosition({0, 0});
  }
}

void TableView::MoveToLastPosition() {
  if (_scrollView) {
    _scrollView->StopMovement();
    _scrollView->SetNormalizedPosition(_lastNormalizedPosition);
  }
}

bool TableView::SetTableHeight(float height) {
  // Looks the box up itself, so the height can be set before anything else has found it. The
  // result tells whether there is a box.
  if (!tableViewBox) {
    tableViewBox = dynamic_cast<engine::RectTransform*>(Place().Find("TableViewBox"));
    tableViewBoxOrigin = tableViewBox ? tableViewBox->LocalPosition() : engine::Vector3(0);
  }
  if (tableViewBox) {
    tableViewBox->SetSize({tableViewBox->Size().x, height});
  }
  return static_cast<bool>(tableViewBox);
}

void TableView::changePivot(engine::SceneObject& object, const engine::Vector2& pivot) {
  if (engine::RectTransform* rect = engine::RectOf(object)) {
    // Moves the object by as much as the pivot moves within it, so that it stays in place: for a
    // size of 200 by 100, going from pivot 0, 0 to 0.5, 0.5 shifts it by 100, 50. This holds for
    // objects that are neither scaled nor turned.
    const engine::Vector2 shift = (pivot - rect->Pivot()) * rect->Size();
    const engine::Vector3 position = rect->LocalPosition();
    rect->SetPivot(pivot);
    rect->SetLocalPosition(position + engine::Vector3(shift, 0));
  }
}

}  // namespace Brimwork
