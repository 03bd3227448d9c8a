// Follows the event of a currency.
#include "game/ui/costs/currency_bar.h"

#include <stdexcept>

#include "engine/ui/widgets.h"
#include "framework/ui/window_description.h"
#include "game/ui/amount_format.h"
#include "game/ui/costs/currency.h"
#include "game/ui/sprite_helper.h"

// Shows the balance of one ICurrency and redraws it on the event that the currency itself names.
// OnFeedData stores the currency and draws at once, OnShow starts to listen and OnHide ends it.
// Feed and show may come in either order, since OnShow skips a missing currency and a feed while
// open subscribes anew.
REGISTER_PART(CurrencyBar);

void CurrencyBar::Describe(WindowDescription<Self>& part) {
  part.Size(240, 48);
  part.Bind(FIELD(_icon), "p_icon_currency");
  part.Bind(FIELD(_value), "p_text_currency");
  part.Bind(FIELD(_addCurrencyBtn), "p_btn_add_currency").Click(&Self::OnAddCurrencyBtn);
}

void CurrencyBar::OnFeedData(const DataObject& data) {
  _currencyHandler = data.Shared<ICurrency>();
  if (!_currencyHandler) {
    throw std::invalid_argument("a currency bar shows currencies only");
  }
  ShowSprite(_icon, _currencyHandler->GetIcon());
  ShowAddButton(true);
  RefreshData();
  if (opened()) {  // from now on it follows the new currency
    // Ends the listeners for the previous currency's event; OnShow alone would add a second set to
    // them.
    OnHide();
    OnShow();
  }
}

void CurrencyBar::RefreshData() {
  if (_currencyHandler && _value) {
    _value->SetText(AmountFormat::Whole(_currencyHandler->GetValue()));
  }
}

void CurrencyBar::OnShow() {
  if (_currencyHandler) {
    Listen().Event(_currencyHandler->GetEventName(), &Self::RefreshData);
    if (_currencyHandler->IsContiuneChange()) {
      Listen().EverySecond(&Self::RefreshData);
    }
  }
}

bool CurrencyBar::CanSupplement() const {
  return _currencyHandler && _currencyHandler->CanSupplements();
}

// True is only a permission: a currency that can't be supplemented keeps the button hidden.
void CurrencyBar::ShowAddButton(bool v) {
  _addCurrencyBtn->Object().SetActive(v && CanSupplement());
}

void CurrencyBar::OnAddCurrencyBtn() {
  if (CanSupplement()) {
    _currencyHandler->OnSupplement();
  }
}
