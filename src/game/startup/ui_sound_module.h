// UISoundModule: buttons and toggles of all windows click.
#pragma once

#include "framework/assets/asset_manager.h"
#include "framework/core/event_manager.h"
#include "framework/core/module_manager.h"

class UISoundModule : public BaseModule {
 public:
  void OnRegister() override;
  void OnRemove() override;

 private:
  void OpenSounds();
  void OnUIEvent(const IEvent& event);

  std::shared_ptr<AssetHandle> _heldSound;
};
