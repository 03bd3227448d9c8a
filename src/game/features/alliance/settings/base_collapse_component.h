// BaseCollapseComponent: a section of the alliance's settings, which a tap on its header unfolds.
#pragma once

#include "game/ui/kit.h"

class BaseCollapseComponent : public BaseComponent {
 public:
  using Self = BaseCollapseComponent;

  /// Shows the section as it is, folded or not.
  void SetCollapseStatus();

 protected:
  /// Describes the card with its header, and gives the body. The header is named "p_header_<name>".
  static Pane Section(Pane part, const std::string& name, const char* title);

  void OnBound() override { SetCollapseStatus(); }
  virtual void OnCollapsed() {}
  virtual void OnExpanded() {}
  engine::SceneObject* Body() const { return _objExpandedView.Get(); }

 private:
  void OnCollapseClick();

  Ref<StateSwitch> _chevron;
  Ref<engine::SceneObject> _objExpandedView;
  bool _collapsed = true;
};
