// ICityResident: what lives in the city beside its buildings - the parade ground, the intelligence building,
// beasts that roam about. Each comes with a template of its own; the city scene only shows, hides and
// releases it.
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
