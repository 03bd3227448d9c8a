// Prices, currencies and needs.
#include "game/ui/cost_widgets.h"

#include "data/config/config_refer.h"
#include "data/config/resources.h"
#include "engine/ui/widgets.h"
#include "framework/core/n_logger.h"
#include "framework/ui/ui_manager.h"
#include "framework/ui/window_description.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/resource/resource_module.h"
#include "game/features/resource/resource_use_or_buy_ui_mediator.h"
#include "game/ui/currency.h"
#include "game/ui/sprite_helper.h"
#include "util/format/num_utils.h"
#include "util/localization/i18n.h"
#include "util/ui/brim_gui_utils.h"

// Shows what something costs or needs, and what the player owns. Each widget is fed from outside,
// keeps what a later click needs, and attaches its button handler on the first feed. A click on a
// price runs the action that came with the data; a click on a needed resource opens the window for
// getting more of it. CurrencyBar alone follows changes by itself: it listens to its currency's
// event between OnShow and OnHide. ResourceRequirementItem makes its rows by copying a hidden
// template.
REGISTER_PART(CostButtonComponent);
REGISTER_PART(CurrencyBar);
REGISTER_PART(ResourceRequirementSubItem);
REGISTER_PART(ResourceRequirementItem);
REGISTER_PART(ResourceSelectCell);

namespace {

constexpr const char* kRed = "#FF0000FF";
constexpr const char* kReservists = "resource_reservist";

std::string Whole(int64_t amount) {
  return NumUtils::Format(amount, NumRuleType::SHOW_ORIGINAL_NUMBERS, RoundOffType::TRUNC_MANTISSA);
}

/// "needed/owned", the needed amount in red when there is too little.
std::string NeedText(int64_t owned, int64_t needed, RoundOffType rounding) {
  // The caller chooses the rounding of the need, but the owned amount is cut off, so that it
  // doesn't look larger than it is.
  std::string need = NumUtils::Format(needed, NumRuleType::SHOW_ADVANCED_ABBR, rounding);
  // Compares the exact amounts, not the shortened texts, so a need can be red although both
  // numbers look alike. Owning 5 of 8 gives a red 8 before "/5".
  if (owned < needed) {
    need = BrimGUIUtils::GetColoredText(kRed, need);
  }
  return need + "/" + NumUtils::Format(owned, NumRuleType::SHOW_ADVANCED_ABBR, RoundOffType::TRUNC_MANTISSA);
}

void OpenGetMore(const ResourceMainConfigCell& resource) {
  const auto parameter = std::make_shared<ResourceUseOrBuyUIMediator::Parameter>();
  parameter->resType = resource.Id;
  UIManager::Instance().Open(UINameConstant::ResourceUseOrBuyUIMediator, parameter);
}

}  // namespace

void CostButtonComponent::Describe(WindowDescription<Self>& part) {
  part.Horizontal();
  part.Bind(FIELD(_textCost), "p_text_cost");
  part.Bind(FIELD(_iconCost), "p_icon_cost");
  part.Bind(FIELD(_valueCost), "p_value_cost");
}

void CostButtonComponent::OnFeedData(const DataObject& data) {
  // Shares ownership of the data, as the click comes long after the feed. Data of another type
  // leaves it null, and OnClicked then does nothing.
  _data = data.Shared<Data>();
  if (!_data) {
    return;
  }
  // Only the first feed attaches the handler; a second one would run the action twice for each
  // click.
  if (!_button) {
    _button = &Object().GetOrAdd<UIButton>();
    _button->onClick.Add(To<&Self::OnClicked>(this));
  }
  _textCost->SetText(_data->text);
  if (_data->isFree) {
    _valueCost->SetText(Utils::I18N("id_uppercase_free"));
    return;
  }
  _valueCost->SetText(Whole(_data->cost));
  _valueCost->SetColor(_data->lack ? engine::Color(1, 0, 0) : engine::Color(1, 1, 1));
  ShowSprite(_iconCost, _data->icon);
}

void CostButtonComponent::OnClicked() {
  if (_data && _data->onClick) {
    // This second owner keeps the data, and with it the running action, alive until the call
    // returns.
    const auto data = _data;  // the action may feed the button again
    data->onClick(*data, *engine::RectOf(Object()));
  }
}

void CostButtonComponent::Release() {
  if (_button) {
    // The delegate is built from the same method and object as the one added, which is how it is
    // found again. With _button null, a later feed attaches it anew.
    _button->onClick.Remove(To<&Self::OnClicked>(this));
    _button = nullptr;
  }
  BaseComponent::Release();
}

void CurrencyBar::Describe(WindowDescription<Self>& part) {
  part.Horizontal();
  part.Bind(FIELD(_icon), "p_icon_currency");
  part.Bind(FIELD(_value), "p_text_currency");
  part.Bind(FIELD(_addCurrencyBtn), "p_btn_add_currency").Click(&Self::OnAddCurrencyBtn).Text("id_sign_plus");
}

void CurrencyBar::OnFeedData(const DataObject& data) {
  _currencyHandler = data.Shared<ICurrency>();
  if (!_currencyHandler) {
    throw std::invalid_argument("a currency bar shows currencies only");
  }
  ShowSprite(_icon, _currencyHandler->GetIcon());
  _addCurrencyBtn->Object().SetActive(_currencyHandler->CanSupplements());
  RefreshData();
  // A name in _event means that the bar is listening. It then leaves the old currency's event and
  // joins that of the new one; a bar not yet shown waits for OnShow.
  if (!_event.empty()) {
    OnHide();
    OnShow();
  }
}

void CurrencyBar::RefreshData() {
  // The event may arrive when there is no currency or no text to write to.
  if (_currencyHandler && _value) {
    _value->SetText(Whole(_currencyHandler->GetValue()));
  }
}

void CurrencyBar::OnShow() {
  if (_currencyHandler) {
    // The name is kept because OnHide must leave this very event, even if the handler has been
    // replaced by then.
    _event = _currencyHandler->GetEventName();
    EventManager::Instance().AddListener(_event, To<&Self::OnCurrencyEvent>(this));
  }
}

void CurrencyBar::OnHide() {
  if (!_event.empty()) {
    EventManager::Instance().RemoveListener(_event, To<&Self::OnCurrencyEvent>(this));
    // Empty stands for not listening, so a second OnHide does nothing and OnFeedData doesn't
    // subscribe.
    _event.clear();
  }
}

void CurrencyBar::ShowAddButton(bool v) {
  // A caller can hide the button, but can't show it for a currency that has no way to be
  // supplemented.
  _addCurrencyBtn->Object().SetActive(v && _currencyHandler && _currencyHandler->CanSupplements());
}

void CurrencyBar::OnAddCurrencyBtn() {
  // Asked again on the click, since the answer may have changed after the button was shown.
  if (_currencyHandler && _currencyHandler->CanSupplements()) {
    _currencyHandler->OnSupplement();
  }
}

void ResourceRequirementSubItem::Describe(WindowDescription<Self>& part) {
  part.Horizontal();
  part.Bind(FIELD(_imageResourceIcon), "p_icon_resource");
  part.Bind(FIELD(_textResourceCount), "p_text_resource");
  part.Bind(FIELD(_addIcon), "p_icon_add").Sprite("sp_sign_plus");
}

void ResourceRequirementSubItem::SetData(int32_t resourceInteralId, int64_t currentCount, int64_t needCount) {
  // A row may get its data right after it was copied from the template, and the fields used below
  // must be bound by then.
  Bind();
  if (!_getMoreResBtn) {
    _getMoreResBtn = &Object().GetOrAdd<UIButton>();
    // Handlers that the button already has are dropped, so a click does only what this row wants.
    _getMoreResBtn->onClick.Clear();
    _getMoreResBtn->onClick.Add(To<&Self::GetMoreRes>(this));
  }
  ResourceInternalId = resourceInteralId;
  CurrentCount = currentCount;
  const auto* resource = ConfigRefer::ResourceMainConfig().Find(ResourceInternalId);
  // For an unknown id the icon isn't touched, but the amounts are still written.
  if (resource) {
    ShowSprite(_imageResourceIcon, resource->Icon);
  }
  // Rounding the need up keeps the shortened number from promising that less is enough.
  _textResourceCount->SetText(NeedText(currentCount, needCount, RoundOffType::ROUND_UP));
  if (resource && resource->Id == kReservists) {  // they only grow with time
    _getMoreResBtn->SetEnabled(false);
    BrimUtils::SetVisible(_addIcon, false);
  }
}

void ResourceRequirementSubItem::GetMoreRes() {
  // Only the id is kept, so the config is looked up again here; an unknown id opens nothing.
  const auto* resource = ConfigRefer::ResourceMainConfig().Find(ResourceInternalId);
  if (resource && resource->Id != kReservists) {
    OpenGetMore(*resource);
  }
}

void ResourceRequirementItem::Describe(WindowDescription<Self>& part) {
  part.Plain();
  part.Bind(FIELD(_resourceItemTemplate), "p_resource_item").Hidden();
}

void ResourceRequirementItem::OnAwake() {
  AttributeHelper::OnAwake();
  BrimUtils::SetVisible(_resourceItemTemplate, false);
}

void ResourceRequirementItem::AddRequirement(int32_t resourceInternalId, int64_t currentCount,
                                             int64_t needCount) {
  NLogger::Log("AddRequirement({0})", resourceInternalId);
  const engine::SceneObject& source = _resourceItemTemplate->Object();
  // The copy goes under the template's own parent, so it takes part in the same layout.
  engine::SceneObject& row = engine::Instantiate(source, source.Place().Parent());
  // The template is hidden, and its copy would be too.
  row.SetActive(true);
  // Each call appends a row, so a new set of needs has to start with ClearAllRequirement.
  _allResourceItem.emplace_back(row.Get<ResourceRequirementSubItem>());
  _allResourceItem.back()->SetData(resourceInternalId, currentCount, needCount);
}

void ResourceRequirementItem::ClearAllRequirement() {
  for (const auto& row : _allResourceItem) {
    // A row may already be gone with its object, so an empty reference is skipped.
    if (row) {
      engine::Destroy(Ref<engine::SceneObject>(&row->Object()));
    }
  }
  NLogger::Log("ClearAllRequirement");
  // Follows the loop, which needs the references to find the objects to destroy.
  _allResourceItem.clear();
}

void ResourceSelectCell::Describe(WindowDescription<Self>& cell) {
  cell.Horizontal();
  cell.Bind(FIELD(_icon), "p_icon_resource");
  cell.Bind(FIELD(_value), "p_text_resource");
}

void ResourceSelectCell::OnFeedData(const DataObject& data) {
  if (!_getMoreBtn) {
    _getMoreBtn = &Object().GetOrAdd<UIButton>();
    _getMoreBtn->onClick.Clear();
    _getMoreBtn->onClick.Add(To<&Self::OnGetMore>(this));
  }
  const auto* need = data.As<ResourceSelectData>();
  // Null for other data or an unknown id, so that a click can't open the window for the resource
  // of an earlier feed.
  resourceConfig = need ? ConfigRefer::ResourceMainConfig().Find(need->i_resource) : nullptr;
  if (resourceConfig) {
    ShowSprite(_icon, resourceConfig->Icon);
    // Read only at this moment: the number stays as it is until the cell is fed again.
    const int64_t owned = ModuleRefer::ResourceModule().GetResourceAmount(need->i_resource);
    _value->SetText(NeedText(owned, need->amount, RoundOffType::TRUNC_MANTISSA));
  }
}

void ResourceSelectCell::OnGetMore() {
  if (resourceConfig) {
    OpenGetMore(*resourceConfig);
  }
}

void ResourceSelectCell::Release() {
  TableViewCellBase::Release();
  // Gives back the icon's sprite, which ShowSprite set in OnFeedData.
  ReleaseSprite(_icon);
}
