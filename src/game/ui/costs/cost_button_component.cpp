// Shows a price and hands clicks to whoever has set it.
#include "game/ui/costs/cost_button_component.h"

#include "game/ui/kit.h"

// Draws a shared Data once per feed and hands that same Data back to its onClick when the button
// is pressed. Nothing is watched in between, so the red of a lacking price is only as fresh as the
// last feed. After Release a click does nothing.
REGISTER_PART(CostButtonComponent);

void CostButtonComponent::Describe(WindowDescription<Self>& part) {
  Pane button = part.Size(220, 76).Button({}, "", &Self::OnClicked).Yellow().Grow();
  button.Caption(BIND(_textCost, "p_text_cost"));
  Pane price = button.Row().On("sp_price_plate").Size(170, 30).Light().Centered();
  price.Image(BIND(_iconCost, "p_icon_cost"), "sp_icon_diamond").Size(26, 26);
  price.Text(BIND(_valueCost, "p_value_cost")).Bold().Fit();
}

void CostButtonComponent::OnFeedData(const DataObject& data) {
  _data = data.Shared<Data>();
  if (!_data) {
    return;
  }
  _textCost->SetText(_data->text);
  SetVisible(_iconCost, !_data->isFree);
  // Free wins over lack: with both set the text stays white.
  _valueCost->SetColor(_data->lack && !_data->isFree ? engine::Color(1, 0, 0) : engine::Color(1, 1, 1));
  if (_data->isFree) {
    _valueCost->SetText(Utils::I18N("id_uppercase_free"));
    return;
  }
  _valueCost->SetText(AmountFormat::Whole(_data->cost));
  ShowSprite(_iconCost, _data->icon);
}

void CostButtonComponent::OnClicked() {
  // The local shared_ptr also keeps the running onClick alive, since it lives inside the Data that
  // a new feed would replace.
  if (const auto data = _data) {  // the action may feed the button again
    data->onClick(*data, *engine::RectOf(Object()));
  }
}

void CostButtonComponent::Release() {
  _data = nullptr;
  BaseComponent::Release();
}
