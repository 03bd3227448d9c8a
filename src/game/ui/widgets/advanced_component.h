// AdvancedComponent: a part of a window that can be opened and closed.
#pragma once

#include "framework/ui/base_component.h"

class AdvancedComponent : public BaseComponent {
 public:
  bool opened() const { return _opened; }
  virtual void SetOpened(bool isOpened);

  /// Feeds the part and opens it.
  void FeedData(const DataObject& data) override;
  void Show();
  void Hide();
  virtual void OnShow() {}
  virtual void OnHide() {}

  void Release() override;
  void OnDestroy() override { Release(); }

 private:
  bool _opened = false;
};
