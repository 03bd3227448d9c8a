// IconChoiceCell: an item icon that the player can choose. Of all such cells below one ToggleGroup, one is
// framed.
#pragma once

#include "framework/ui/base_component.h"
#include "game/ui/icons/icon_of.h"

class IconChoiceCell : public BaseComponent {
 public:
  using Self = IconChoiceCell;
  static constexpr float Side = 96;
  static void Describe(WindowDescription<Self>& cell);

  /// A cell that gets the focus reports it, also when it has had it before.
  void SetFocus(bool focus);
  /// Moves the frame and reports nothing.
  void ShowFocus(bool focus);
  void Release() override;

 protected:
  /// The icon has no tips: a tap on it chooses the cell.
  void ShowIcon(const IconOf::Data& data);
  /// Runs when the toggle has changed, and when the cell is given the focus.
  virtual void OnToggleValueChanged() = 0;
  void OnBound() override;

  Ref<BaseIcon> _baseIcon;
  Ref<engine::Toggle> toggle;

 private:
  Ref<engine::Image> _frame;
};
