// Shows a price and hands clicks to whoever has set it.
#include "game/ui/costs/cost_button_component.h"

#include "engine/ui/widgets.h"
#include "framework/ui/window_description.h"
#include "game/ui/amount_format.h"
#include "game/ui/sprite_helper.h"
#include "game/ui/widget_state.h"
#include "util/localization/i18n.h"

REGISTER_PART(CostButtonComponent);

void CostButtonComponent::Describe(WindowDescription<Self>& part) {
  part.Horizontal().Size(220, 76);
  part.Bind(FIELD(_textCost), "p_text_cost");
  part.Bind(FIELD(_iconCost), "p_icon_cost").Sprite("sp_icon_diamond");
  part.Bind(FIELD(_valueCost), "p_value_cost");
}

void CostButtonComponent::OnFeedData(const DataObject& data) {
  _data = data.Shared<Data>();
  if (!_data) {
    return;
  }
  if (!_button) {
    _button = &Object().GetOrAdd<UIButton>();
    _button->onClick.Add(To<&Self::OnClicked>(this));
  }
  _textCost->SetText(_data->text);
  SetVisible(_iconCost, !_data->isFree);
  if (_data->isFree) {
    _valueCost->SetText(Utils::I18N("id_uppercase_free"));
    return;
  }
  _valueCost->SetText(AmountFormat::Whole(_data->cost));
  _valueCost->SetColor(_data->lack ? engine::Color(1, 0, 0) : engine::Color(1, 1, 1));
  ShowSprite(_iconCost, _data->icon);
}

void CostButtonComponent::OnClicked() {
  if (const auto data = _data) {  // the action may feed the button again
    data->onClick(*data, *engine::RectOf(Object()));
  }
}

void CostButtonComponent::Release() {
  if (_button) {
    _button->onClick.Remove(To<&Self::OnClicked>(this));
    _button = nullptr;
  }
  BaseComponent::Release();
}
