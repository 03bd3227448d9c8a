// How a window follows its content: the panel grows with it up to the height of the screen, and from there on
// the content scrolls.
#pragma once

#include "engine/ui/layout.h"

namespace Brimwork {

class FittedPanel : public engine::Component {
 public:
  float leastHeight = 0;
  float listHeight = 0;  // while the content has a list, which takes whatever it gets

  /// Makes the panel higher by what its content lacks. While it is open it never gets lower again, so that it
  /// doesn't jump under the finger.
  void Fit(float lacking, bool hasList);

  void OnEnable() override { _reached = 0; }
  static void Describe(engine::ComponentDescription<FittedPanel>& type);

 private:
  float _reached = 0;
};

/// A surface that is as wide as the screen, also where its window keeps clear of a notch.
class ScreenWide : public engine::Component {
 public:
  void OnEnable() override { OnLateFrame(); }
  void OnLateFrame() override;
  static void Describe(engine::ComponentDescription<ScreenWide>&) {}
};

/// The content of a scroll view. While it only says why it is empty, it is as high as the view.
class FillingContent : public engine::Component, public engine::ILayoutSelfController {
 public:
  void SetLayoutHorizontal() override {}
  void SetLayoutVertical() override;
  void OnLateFrame() override;
  static void Describe(engine::ComponentDescription<FillingContent>& type);

 protected:
  float _viewHeight = 0;  // at the last layout

 private:
  bool IsEmpty() const { return _emptyHint && _emptyHint->Object().ActiveSelf(); }

  Ref<engine::RectTransform> _emptyHint;
  bool _wasEmpty = false;
};

/// The content of a window. The view moves and cuts it off only when it is too high.
class ScrolledContent : public FillingContent {
 public:
  void SetLayoutVertical() override;
  void OnLateFrame() override;
  static void Describe(engine::ComponentDescription<ScrolledContent>& type);

 private:
  bool HasButtons() const;
  void SetScrolling(bool isScrolling);

  Ref<engine::RectTransform> _foot;  // its room is the content's while it has nothing to show
  float _footRoom = 0;
  bool _hadButtons = true;
};

}  // namespace Brimwork
