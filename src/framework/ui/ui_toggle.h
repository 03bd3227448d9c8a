// UIToggle: calls back with an object of its user when the toggle below it is switched on.
// New windows use a pane's Toggle, or ToggleButtonList for one choice of several.
#pragma once

#include "base/delegate.h"
#include "engine/scene/component.h"
#include "engine/ui/widgets_fwd.h"
#include "framework/ui/data_object.h"

namespace Brimwork {

class UIToggle : public engine::Component {
 public:
  using Callback = Delegate<void(const DataObject&)>;

  void SetUserData(const DataObject& data) { _userData = data; }
  const DataObject& GetUserData() const { return _userData; }
  void SetCallback(Callback callback) { _callback = std::move(callback); }

  void OnAwake() override;

 private:
  void OnValueChanged(bool isOn);

  Ref<engine::Toggle> _toggle;
  DataObject _userData;
  Callback _callback;
};

}  // namespace Brimwork
