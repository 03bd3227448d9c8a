// ICityResident: what comes to the city with a feature of its own - the hero altar, the dungeon's gate,
// beasts that roam about. The city does without any of them; it only shows, hides and releases those that are
// there.
#pragma once

#include "framework/core/scene_contracts.h"

class ICityResident : public IDisplayable, public virtual IObject {
 public:
  /// Once, when its template has arrived.
  virtual void Initialize() {}
  /// What it shows has changed.
  virtual void Refresh() {}
  void Release() override {}
};
