// What a node of the red-point tree remembers and tells.
#include "game/ui/red_point_data.h"

#include <algorithm>

#include "framework/core/event_manager.h"
#include "framework/core/server_time.h"
#include "game/base/red_point_events.h"
#include "util/format/player_prefs_ex.h"

// Remembers when a node was looked at and when it last changed, and raises events with its current
// count. Clearing and updating both climb the parent links, so badges of the nodes above hear of
// it as well. AddChild skips a node that is already listed, and doesn't set its parent.
void RedPointData::AddChild(RedPointData* node) {
  if (std::ranges::find(children, node) == children.end()) {
    children.push_back(node);
  }
}

void RedPointData::ClearPoint() {
  PlayerPrefsEx::SetLongByUid(LastClearTimeKey(), ServerTime::Now());
  OnRedPointChanged();
}

void RedPointData::UpdatePoint(uint64_t changeHappenTime) {
  const auto time = static_cast<int64_t>(changeHappenTime);
  for (RedPointData* node = this; node != nullptr; node = node->parent) {
    // With 100 stored, a change at 90 or 100 leaves the clearing alone, and one at 101 undoes it.
    // Each node compares its own time, and the event is raised either way.
    if (PlayerPrefsEx::GetLongByUid(node->LastUpdateTimeKey()) < time) {
      PlayerPrefsEx::SetLongByUid(node->LastClearTimeKey(), 0);
      PlayerPrefsEx::SetLongByUid(node->LastUpdateTimeKey(), time);
    }
    RaiseEvent(RedPointEvent(node->GetId(), node->GetPointNum()));
  }
}

void RedPointData::OnRedPointChanged() const {
  for (const RedPointData* node = this; node != nullptr; node = node->parent) {
    RaiseEvent(RedPointEvent(node->GetId(), node->GetPointNum()));
  }
}
