// How table views settle on whole cells after a drag, and focus on the one at the reference point.
#include <algorithm>
#include <cmath>

#include "engine/input/input.h"
#include "engine/time.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/ui/scroll_view.h"
#include "framework/core/n_logger.h"
#include "framework/ui/scrolling_table.h"

namespace Brimwork {
namespace {

constexpr float FarAway = 2147483648.f;
constexpr float RestDistance = 0.1f;  // a content that moves less in a frame is at rest
constexpr float RestSpeed = 300;      // a second; a carousel would creep on from there for two more
constexpr float GlideShare = 0.125f;  // of the way that is left, each frame

/// A part of the way in whole units, never none while there is any left.
float StepTo(float from, float to) {
  const float part = (to - from) * GlideShare;
  return part > 0 ? std::ceil(part) : std::floor(part);
}

bool IsWheelTurnedOver(const engine::RectTransform& box) {
  return engine::Input::Scroll() != 0 &&
         box.GetRect().Contains(engine::Canvas::ScreenToLocal(box, engine::Input::PointerPosition()));
}

}  // namespace

void ScrollingTable::OnFrame() {
  deceleration();
  if (dirty && !link.empty()) {  // the first rows wait for the layout: only then is there room for them
    dirty = false;
    updateCellHome();
  }
}

void ScrollingTable::onDrag() {
  if (!isOnDrag) {
    isOnDrag = true;
    decelerationFlag = Settling::Idle;
    curFocusIndex = -1;
  }
}

void ScrollingTable::onEndDrag() {
  isOnDrag = false;
  decelerationFlag = Settling::Waiting;
  decelerationVec3 = engine::Vector3(FarAway);
  curFocusIndex = -1;
}

void ScrollingTable::OnScrollContentMove(engine::Vector2 position) {
  updateCellHome();
  OnScrolled();
  _lastNormalizedPosition = position;
}

void ScrollingTable::GlideTo(const engine::Vector3& target) {
  decelerationVec3 = target;
  decelerationFlag = Settling::Gliding;
  CorrectGlideTarget();
}

/// Beyond an end the scroll view pulls back as hard as the glide pushes on, and the list would never rest.
void ScrollingTable::CorrectGlideTarget() {
  if (_scrollView && _lastNormalizedPosition.y < 0 && _scrollView->NormalizedPosition().y >= 0) {
    _scrollView->StopMovement();  // on its way back to an end that has gone, it would run on and on
  }
  if (decelerationFlag != Settling::Gliding || automaticAlignmentPos || !cellHome) {
    return;
  }
  const engine::Vector2 hidden = glm::max(cellHome->Size() - tableViewBox->Size(), engine::Vector2(0));
  decelerationVec3.x = std::max(decelerationVec3.x, -hidden.x);
  decelerationVec3.y = std::min(decelerationVec3.y, hidden.y);
}

void ScrollingTable::deceleration() {
  if (!automaticAlignmentPos && tableViewBox && IsWheelTurnedOver(*tableViewBox)) {
    decelerationFlag = Settling::Idle;  // whoever turns it moves the list himself, as with a drag
  }
  if (decelerationFlag == Settling::Idle || !(automaticAlignment || automaticAlignmentPos) || !DragEnable ||
      !cellHome || (_scrollView && engine::EventSystem::IsCaught(*_scrollView))) {
    return;
  }
  decelerationFlag == Settling::Waiting ? WaitForRest() : Glide();
}

/// Lets the scroll view's inertia run out, then chooses where to glide.
void ScrollingTable::WaitForRest() {
  const engine::Vector3 position = cellHome->Position();
  const float rest = automaticAlignmentPos ? RestSpeed * engine::Time::UnscaledDelta() : RestDistance;
  const float moved = glm::distance(position, decelerationVec3);
  if (moved > rest && HasCellDisplay()) {
    decelerationVec3 = position;
  } else if (automaticAlignment) {
    GlideTo(getCellHomeTargetPos());
  } else {
    // It ends where it would have crept to.
    const float way = _scrollView ? -_scrollView->Velocity().x / std::log(_scrollView->decelerationRate) : 0;
    curSelectIndex = GetNearestIndex(GetReferencePos() - way);
    needFocusEvent = true;
    _pace = moved;
    GlideTo(getCellHomeTargetPosRef(curSelectIndex));
  }
}

void ScrollingTable::Glide() {
  if (_scrollView) {
    _scrollView->StopMovement();  // or its inertia, or its pull at an end, would carry the content on
  }
  engine::Vector3 position = cellHome->LocalPosition();
  const float step = StepTo(position.x, decelerationVec3.x);
  position.x += needFocusEvent ? std::clamp(step, -_pace, _pace) : step;
  ++_pace;  // or a row that has nearly run out would leap on
  position.y += StepTo(position.y, decelerationVec3.y);
  if (needFocusEvent && GetNearestIndex(GetReferencePos()) == curSelectIndex) {  // not what it passes
    FocusEventInternal();
  }
  if (glm::distance(engine::Vector2(position), engine::Vector2(decelerationVec3)) <= 1) {
    position = engine::Vector3(decelerationVec3.x, decelerationVec3.y, position.z);
    decelerationFlag = Settling::Idle;
    needFocusEvent = false;
  }
  cellHome->SetLocalPosition(position);
}

float ScrollingTable::Scrolled() const {
  const engine::Vector3& place = cellHome->LocalPosition();
  return type == TableType::Vertical ? place.y : -place.x;
}

float ScrollingTable::GetReferencePos() const {
  return tableViewBox->ToLocal(referenceObj->Place().Position()).x;
}

engine::Vector3 ScrollingTable::getCellHomeTargetPosRef(int index) const {
  const engine::Vector3 home = cellHome->LocalPosition();
  return {GetReferencePos() - getChildRect(index).x, home.y, home.z};
}

void ScrollingTable::SetCurIndex(int index) {
  if (automaticAlignmentPos && referenceObj && cellHome) {
    curSelectIndex = index;
    GlideTo(getCellHomeTargetPosRef(index));
    if (!m_isInit) {
      cellHome->SetLocalPosition(decelerationVec3);  // it stands there from the first picture on
    }
  }
}

int ScrollingTable::GetCurIndex() {
  const bool isUndecided =
      curSelectIndex == -1 || isOnDrag || needFocusEvent || decelerationFlag == Settling::Waiting;
  return isUndecided && automaticAlignmentPos && referenceObj && cellHome ? GetNearestIndex(GetReferencePos())
                                                                          : curSelectIndex;
}

void ScrollingTable::SetFocusData(const DataObject& item) {
  const int index = IndexOf(item);
  if (!isOnDrag && index >= 0) {
    needFocusEvent = false;  // or what it passes would be chosen in turn, and it might never rest
    SetCurIndex(index);
  }
}

void ScrollingTable::UpdateFocusEvent() {
  if (isOnDrag) {
    FocusEventInternal();
  }
}

/// Tells which item is at the reference point; only when it is another one than before.
void ScrollingTable::FocusEventInternal() {
  if (!referenceObj || !cellHome) {
    return;
  }
  const float reference = GetReferencePos();
  const int nearest = link.empty() ? -1 : GetNearestIndex(reference);
  const float home = cellHome->LocalPosition().x;
  if (nearest < 0 || std::abs(getChildRect(nearest).x - (reference - home)) > FocusReach(nearest)) {
    focusEvent(DataObject());
    return;
  }
  if (!focusEvent.IsEmpty() && nearest != curFocusIndex) {
    curFocusIndex = nearest;
    focusEvent(getChild(nearest));
    NLogger::Log("current index is {0}", nearest);
  }
}

float ScrollingTable::CorrectHomePosition(float position) const {
  const float hidden = cellHome && tableViewBox ? cellHome->Size().y - tableViewBox->Size().y : 0;
  return position > 0 && hidden > 0 && hidden < position ? hidden : position;
}

}  // namespace Brimwork
