// ListPull: tells when the player pulls a list past its lower end, or turns the wheel on there. That asks for
// its next page.
#pragma once

#include "framework/core/listeners.h"
#include "framework/ui/table_view.h"

class ListPull {
 public:
  /// `onPulled` is called once for each pull, as long as those listeners last; see also ListEnd.
  void Watch(Listeners& listeners, TableView& list, Delegate<void()> onPulled);
  bool IsPulled() const { return _isPulled; }

 private:
  bool _isPulled = false;
};
