// TabPages: tabs and the pages behind them, as Pane::Tabs describes them.
#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/component_type.h"
#include "framework/ui/attribute_helper.h"

namespace Brimwork {

/// A place in the order of a description: a number, or a value of an enumeration that follows that order.
struct PaneIndex {
  template <class T>
    requires(std::is_enum_v<T> || std::is_integral_v<T>)
  PaneIndex(T index) : value(static_cast<int>(index)) {}
  int value;
};

class TabPages : public AttributeHelper {
 public:
  Signal<int> onChosen;

  /// Shows a page and tells the listeners, as a tap on its tab does. Before that the first page is shown.
  void Select(PaneIndex index);
  template <class T = int>
  T Selected() const {
    return static_cast<T>(_selected);
  }

  /// For a list whose filters are only known now: one tab for each caption, made after the first one.
  void SetTabs(const std::vector<std::string>& captions);
  void SetCaption(PaneIndex index, std::string_view text);
  void SetTabVisible(PaneIndex index, bool isVisible);
  /// The red point on a tab.
  void SetBadge(PaneIndex index, bool isShown);
  /// The red point with a number on it, for any above 0.
  void SetBadgeCount(PaneIndex index, int count);
  /// A tap on that tab runs the action instead of selecting it; an empty action unlocks the tab.
  void Lock(PaneIndex index, Delegate<void()> action) { _locks[index.value] = std::move(action); }

 protected:
  void OnBound() override;

 private:
  engine::Transform& TabAt(PaneIndex index) const;
  void ListenTo(engine::SceneObject& tab, int index);
  void OnTabClicked(int index);

  int _selected = 0;
  std::map<int, Delegate<void()>> _locks;
};

/// Shows one of its children at a time, as Pane::States describes them.
class StateSwitch : public engine::Component {
 public:
  /// An index that no child has shows nothing.
  void Show(PaneIndex index);
  template <class T = int>
  T Shown() const {
    return static_cast<T>(_shown);
  }

 private:
  int _shown = 0;
};

}  // namespace Brimwork
