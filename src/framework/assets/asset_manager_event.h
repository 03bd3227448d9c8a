// AssetManagerEvent: what the asset manager tells before and after it clears.
#pragma once

#include "base/delegate.h"

namespace Brimwork {

class AssetManagerEvent {
 public:
  using Listener = Delegate<void()>;

  static inline Signal<> OnBeforeClearEvent;
  static inline Signal<> OnAfterClearEvent;
  static inline Signal<> OnBeforeUnloadUnusedEvent;

  // A listener that is added twice this way is kept once.
  static void AddBeforeClearListener(const Listener& listener) { OnBeforeClearEvent.AddOnce(listener); }
  static void AddAfterClearListener(const Listener& listener) { OnAfterClearEvent.AddOnce(listener); }
  static void AddBeforeUnloadUnusedListener(const Listener& listener) {
    OnBeforeUnloadUnusedEvent.AddOnce(listener);
  }

  static void InvokeBeforeClear() { OnBeforeClearEvent(); }
  static void InvokeAfterClear() { OnAfterClearEvent(); }
  static void InovkeBeforeUnloadUnused() { OnBeforeUnloadUnusedEvent(); }
};

}  // namespace Brimwork
