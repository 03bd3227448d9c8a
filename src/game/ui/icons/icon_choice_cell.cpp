// The toggle round an item icon.
#include "game/ui/icons/icon_choice_cell.h"

#include "game/ui/kit.h"

void IconChoiceCell::Describe(WindowDescription<Self>& cell) {
  cell.Size(Side, Side);
  Pane face = cell.Stack(BIND(toggle, "p_response")).Grow();
  face.Cover(BIND(_frame), "sp_frame_chosen");
  // 96 - 14 = 82, which in the middle leaves 7 on each side for the frame.
  face.Part(BIND(_baseIcon, "p_item_avatar")).Size(Side - 14, Side - 14).At(Edge::Middle);
}

void IconChoiceCell::OnBound() {
  toggle->graphic = _frame;
  Listen().On(toggle->onValueChanged, &Self::OnToggleValueChanged);
}

void IconChoiceCell::ShowIcon(const IconOf::Data& data) {
  // Written into the shared data itself, so whoever else holds the same data gets it without tips
  // too.
  data->UiTipsType = BaseIcon::BaseIconData::UITipsType::None;
  _baseIcon->FeedData(data);
}

void IconChoiceCell::SetFocus(bool focus) {
  ShowFocus(focus);
  // ShowFocus changes the toggle silently, so the report is made by hand.
  if (focus) {
    OnToggleValueChanged();
  }
}

void IconChoiceCell::ShowFocus(bool focus) {
  toggle->SetGroup({});  // a group would keep its last toggle on
  toggle->SetIsOnWithoutNotify(focus);
  toggle->SetGroup(Object().GetInParents<engine::ToggleGroup>(true));
  _frame->SetTint(engine::Color::White().WithAlpha(focus ? 1 : 0));
}

void IconChoiceCell::Release() {
  BaseComponent::Release();
  // The cell may be released before its toggle is bound. ShowFocus, not SetFocus, so that
  // releasing reports nothing.
  if (toggle) {
    ShowFocus(false);
  }
}
