// UISoundModule: buttons and toggles of all windows click.
#pragma once

#include "framework/assets/asset_manager.h"
#include "framework/core/module_manager.h"

namespace Brimwork {
class UIEvent;
}

class UISoundModule : public BaseModule {
 public:
  void OnRegister() override;
  void OnRemove() override;

 private:
  void OpenSounds();
  static void OnUIEvent(const UIEvent& event);

  std::shared_ptr<AssetHandle> _heldSound;
};
