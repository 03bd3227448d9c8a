// UIMediator: root of all windows.
//
// Its life: OnCreate, OnOpen(parameter), OnShow, then OnHide and OnShow as other windows cover it,
// OnClose(parameter), OnFinalize. A cached window skips OnCreate and OnFinalize when it is used again.
#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "framework/core/mediator_manager.h"
#include "framework/ui/attribute_helper.h"
#include "framework/ui/ui_mediator_property.h"

namespace engine {
class Canvas;
}

namespace Brimwork {

class UIMediator : public AttributeHelper, public IMediator {
 public:
  /// What the opener hands to a window. Each window derives its own, by custom a nested class named
  /// Parameter.
  class UIParameter : public BrimObject {};
  using Parameter = UIParameter;

  int RuntimeId = 0;
  UIMediatorProperty Property;

  void Release() override {}
  /// The class's full name and the runtime id.
  std::string Name() const override;
  void OnRegister() override {}
  void OnRemove() override {}

  virtual void OnCreate() {}
  virtual void OnFinalize() {}
  virtual void OnOpen(const std::shared_ptr<UIParameter>& parameter) = 0;
  virtual void OnClose(const std::shared_ptr<UIParameter>& parameter) = 0;
  virtual void OnShow() {}
  virtual void OnHide() {}
  /// The window above has gone, and this one had stayed visible below it.
  virtual void OnUnCover() {}
  /// Whether the back key does nothing while the window is open.
  virtual bool IsPreventESC() { return false; }
  virtual bool IsFastRecoverCamera() { return false; }
  /// Whether a touch beside the window closes it.
  virtual bool IsRespondZBlock() { return true; }

  void OnFrame() override;

  /// Sets the text of the object with that unique name.
  void ParseLocalization(std::string_view widget, std::string_view text);
  /// Releases all window parts below the window, inactive ones too.
  void CallBaseComponentsRelease();
  engine::Canvas* CachedCanvas();
  /// Closes this window.
  void CloseSelf();
  /// What the window listens to from OnShow until it is hidden.
  Listeners& ListenWhileShown() { return _listenersWhileShown; }

 private:
  Ref<engine::Canvas> _cachedCanvas;
  Listeners _listenersWhileShown{this};
};

}  // namespace Brimwork
