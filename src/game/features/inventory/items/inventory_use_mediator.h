// InventoryUseMediator: lets the player choose how many of a thing to use.
#pragma once

#include <cstdint>

#include "base/delegate.h"
#include "framework/service/service_response.h"
#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"

class BaseIcon;
// Only named here, as a Ref member needs no more; the .cpp includes the full type.
class BaseSliderComponent;

class InventoryUseMediator : public UIMediator {
 public:
  using Self = InventoryUseMediator;

  class Parameter : public UIParameter {
   public:
    int32_t itemId = 0;
    // Also the number on the icon. The slider may end lower, at the MaxUseNumber of the item.
    int64_t maxCount = 0;
    /// Called instead of using the thing.
    Delegate<void(int32_t itemId, int64_t count, Ref<engine::RectTransform> lockable)> callback;
  };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnUseItemBtn();
  void OnItemUseCallback(bool result, const BaseServiceResponse& response);

  Ref<engine::Text> title;
  // The place for the icon: OnOpen replaces its children with a new one.
  Ref<engine::RectTransform> itemAvatar;
  Ref<engine::Text> itemName;
  Ref<BaseSliderComponent> slider;
  Ref<engine::Button> useItemBtn;
  // Set anew by each OnOpen, and null if what was given is not a Parameter.
  std::shared_ptr<Parameter> _param;
};
