// AfterLayout: beside a scroll view, for rows that are made or placed by the room that there is for them.
//
//   _scrollView->Object().GetOrAdd<AfterLayout>().onLaidOut = To<&ChatView::FollowNewest>(this);
//
// The layout comes after all other calls of a frame. Whoever waits for the next OnFrame shows a picture in which
// rows are missing or stand elsewhere.
#pragma once

#include "base/delegate.h"
#include "engine/scene/component.h"

namespace Brimwork {

class AfterLayout : public engine::Component {
 public:
  /// Called before each picture while the object is active. Returns whether it has changed anything: that is
  /// laid out as well, and whoever stands in it is called in turn.
  Delegate<bool()> onLaidOut;

  void OnEnable() override;
  void OnDisable() override;
};

}  // namespace Brimwork
