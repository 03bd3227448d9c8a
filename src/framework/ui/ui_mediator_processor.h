// Window processors: behaviour that all windows share, run before and after each step of a window's life.
#pragma once

#include <memory>

#include "framework/ui/ui_mediator.h"

namespace Brimwork {

class IUIMediatorProcessor {
 public:
  using Param = std::shared_ptr<UIMediator::UIParameter>;

  virtual ~IUIMediatorProcessor() = default;
  virtual void PreProcessOnCreate(UIMediator& /*window*/) {}
  virtual void PreProcessOnOpen(UIMediator& /*window*/, const Param& /*param*/) {}
  virtual void PreProcessOnShow(UIMediator& /*window*/) {}
  virtual void PreProcessOnHide(UIMediator& /*window*/) {}
  virtual void PreProcessOnClose(UIMediator& /*window*/, const Param& /*param*/) {}
  virtual void PreProcessOnFinalize(UIMediator& /*window*/) {}
  virtual void PostProcessOnCreate(UIMediator& /*window*/) {}
  virtual void PostProcessOnOpen(UIMediator& /*window*/, const Param& /*param*/) {}
  virtual void PostProcessOnShow(UIMediator& /*window*/) {}
  virtual void PostProcessOnHide(UIMediator& /*window*/) {}
  virtual void PostProcessOnClose(UIMediator& /*window*/, const Param& /*param*/) {}
  /// The window has just been destroyed; only its memory is left.
  virtual void PostProcessOnFinalize(UIMediator& /*window*/) {}
  virtual void OnProcessorRemove() {}
};

/// Close and back buttons, the opening animation, gestures off below full-screen dialogs, and hidden layers
/// and scenes.
class DefaultUIMediatorProcessor : public IUIMediatorProcessor {
 public:
  static constexpr const char* CLOSE_BUTTON_NAME = "p_comp_btn_close";
  static constexpr const char* CLOSE_BUTTON_FULL_SCREEN_NAME = "p_comp_btn_close_full_screen";
  static constexpr const char* BACK_BUTTON_NAME = "p_comp_btn_back_full_screen";

  void PreProcessOnOpen(UIMediator& window, const Param& param) override;
  void PreProcessOnShow(UIMediator& window) override;
  void PreProcessOnHide(UIMediator& window) override;
  void PreProcessOnClose(UIMediator& window, const Param& param) override;
  void PostProcessOnOpen(UIMediator& window, const Param& param) override;
  void PostProcessOnClose(UIMediator& window, const Param& param) override;
};

}  // namespace Brimwork
