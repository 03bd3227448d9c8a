// Small windows of the training window.
#include "game/features/military/training/training_troop_windows.h"

#include "data/config/troops.h"
#include "engine/ui/widgets.h"
#include "framework/service/service_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/military/training/training_module.h"
#include "game/ui/base_slider_component.h"
#include "game/ui/message_boxes.h"
#include "net/requests/city.h"
#include "util/format/num_utils.h"
#include "util/localization/i18n.h"
#include "util/localization/time_texts.h"
#include "util/sprites/sprite_manager.h"
#include "util/ui/brim_gui_utils.h"

// Fills two popups from the unit tables and passes the player's decision on to TrainingModule. The
// info window draws pooled rows for the unit's properties and lets a slider choose how many units
// to dismiss; a message box asks before the request goes out, and the response leads back to
// UpdateUI, which reads the new count. The cancel window shows its question and sends the request
// on a yes. In both, OnOpen stores the parameter that the later handlers read, so it has to run
// first.
REGISTER_PART(TroopInfoPropertyItem);
REGISTER_WINDOW(TrainingTroopInfoUIMediator);
REGISTER_WINDOW(TrainingCancelUIMediator);

void TroopInfoPropertyItem::Describe(WindowDescription<Self>& part) {
  part.Horizontal().Plain();
  part.Bind(FIELD(_textPropertyName), "p_text_property_name");
  part.Bind(FIELD(_progressBar), "p_progress_bar_property");
  part.Bind(FIELD(_textPropertyValue), "p_value_property").Size(60, 36);
}

void TroopInfoPropertyItem::SetData(const std::string& propertyNameKey, float propertyValue,
                                    float maxPropertyValue) {
  // The text and bar references are used right below, so they must be bound even if the row has
  // just come from the pool.
  Bind();
  _textPropertyName->SetText(Utils::I18N(propertyNameKey));
  _textPropertyValue->SetText(Format("{0}", propertyValue));
  // The bar takes a share of the maximum, so level 12 of 20 fills 0.6 of it. The maximum must not
  // be 0.
  _progressBar->SetValue(propertyValue / maxPropertyValue);
}

void TrainingTroopInfoUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Popup).Size(760, 720).Title("id_uppercase_troop_info");
  // Lays out one row with its caption. The Bind that follows each call puts the value into the
  // same group, so the group name has to match in both.
  const auto value = [&window](const char* group, const char* key) {
    window.Child(group).Row();
    window.Child<engine::Text>(std::string(group) + "_title").In(group).Label(key);
  };
  value("p_group_type", "id_type");
  window.Bind(FIELD(_textTypeValue), "p_value_type").In("p_group_type");
  value("p_group_power", "id_power");
  window.Bind(FIELD(_textPowerValue), "p_value_power").In("p_group_power");
  value("p_group_load", "id_load");
  window.Bind(FIELD(_textLoadValue), "p_value_load").In("p_group_load");
  value("p_group_speed", "id_speed");
  window.Bind(FIELD(_textSpeedValue), "p_value_speed").In("p_group_speed");
  window.Child("p_group_properties");
  window.Bind(FIELD(_troopInfoPropertyItemTemplate), "p_property_template").In("p_group_properties");
  window.Bind(FIELD(_slider), "p_group_slider");
  window.Bind(FIELD(_buttonDismiss), "p_btn_dismiss").Click(&Self::OnButtonDismissClicked);
  window.Child<engine::Text>("p_text_dismiss").Label("id_uppercase_dismiss");
  window.Sample([] {
    const auto parameter = std::make_shared<Parameter>();
    parameter->UnitInternalId = ConfigRefer::UnitStatsConfig().s2i("infantry_t1");
    return parameter;
  });
}

void TrainingTroopInfoUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  _parameter = std::dynamic_pointer_cast<Parameter>(parameter);
  // A missing parameter or one of another type is replaced by a default one with unit id 0,
  // because UpdateUI and the dismiss button read _parameter without a check.
  if (!_parameter) {
    _parameter = std::make_shared<Parameter>();
  }
  // The window can be opened again with its rows still in the pool, so the template is handed over
  // only while the pool is empty.
  if (_properties.ReusedList().empty()) {
    _properties.Initialize(_troopInfoPropertyItemTemplate);
  }
  // Registered for the service and not for one request, so a response to a dismissal sent from
  // elsewhere refreshes the window as well. OnClose must take off both this callback and the
  // slider's listener.
  ServiceManager::Instance().AddResponseCallback(CityDismissTroopParameter::SERVICE_EVENT_NAME,
                                                 To<&Self::OnDismissCallback>(this));
  _slider->AddChangedListener(To<&Self::OnSliderValueChanged>(this));
  UpdateUI();
}

void TrainingTroopInfoUIMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  _slider->RemoveChangedListener(To<&Self::OnSliderValueChanged>(this));
  ServiceManager::Instance().RemoveResponseCallback(CityDismissTroopParameter::SERVICE_EVENT_NAME,
                                                    To<&Self::OnDismissCallback>(this));
}

void TrainingTroopInfoUIMediator::UpdateUI() {
  // Full length of the property bars; a unit's levels are measured against it.
  constexpr float kHighestLevel = 20;
  if (const auto* unit = ConfigRefer::UnitStatsConfig().Find(_parameter->UnitInternalId)) {
    // Gives back the rows of the previous call. UpdateUI runs again after each dismissal response,
    // and without this four more rows would be added each time.
    _properties.Reset();
    const std::pair<const char*, int32_t> levels[] = {{"id_health", unit->HealthLevel},
                                                      {"id_attack", unit->AttackLevel},
                                                      {"id_defense", unit->DefenseLevel},
                                                      {"id_lethality", unit->DamageLevel}};
    for (const auto& [name, level] : levels) {
      _properties.GetItem().SetData(name, static_cast<float>(level), kHighestLevel);
    }
    const auto* troopClass = unit->TroopClass2Cell();
    _textTypeValue->SetText(troopClass ? Utils::I18N(troopClass->Name) : "");
    _textPowerValue->SetText(
        NumUtils::Format(unit->BattlePower, NumRuleType::SHOW_ADVANCED_ABBR, RoundOffType::TRUNC_MANTISSA));
    _textLoadValue->SetText(Utils::FormatThousands(unit->Load));
    _textSpeedValue->SetText(std::to_string(unit->SpeedLevel));
  }
  // The upper end is the number of units in the city, not the total owned, so troops that are away
  // cannot be chosen. Each refresh also puts the slider back to 0.
  _slider->Setup(0, ModuleRefer::TrainingModule().GetUnitCountInCity(_parameter->UnitInternalId), 1);
  // Called by hand so that the button turns grey together with the slider's return to 0.
  OnSliderValueChanged(0);
}

void TrainingTroopInfoUIMediator::OnSliderValueChanged(int64_t value) {
  if (value <= 0) {
    BrimGUIUtils::SetGray(_buttonDismiss->Object());
  } else {
    BrimGUIUtils::ResetGray(_buttonDismiss->Object());
  }
}

void TrainingTroopInfoUIMediator::OnButtonDismissClicked() {
  // Tests the count itself and does not lean on the button's grey look, so no question appears for
  // 0 units.
  if (_slider->CurCount() <= 0) {
    return;
  }
  const auto box = std::make_shared<MessageBoxTwoMediator::Parameter>();
  box->title = Utils::I18N("id_uppercase_dismiss_troops");
  box->content = Utils::I18N("hospital_dismiss_troops_confirm");
  box->confirmText = Utils::I18N("id_uppercase_confirm");
  box->cancelText = Utils::I18N("id_uppercase_cancel");
  box->buttonState = MessageBoxButtonState::cancelGreen;
  // The count is read when the player confirms, not when the box opens. The lambda reaches the
  // slider and the parameter through this, which is why the delegate is made with While(this,
  // ...).
  box->confirmCallback = Delegate<void()>::While(this, [this] {
    ModuleRefer::TrainingModule().SendDismissRequest(_parameter->UnitInternalId, _slider->CurCount(),
                                                     _buttonDismiss->Get<engine::RectTransform>());
  });
  UIManager::Instance().Open(UINameConstant::MessageBoxTwoMediator, box);
}

void TrainingCancelUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Popup).Size(640, 0).Title("id_uppercase_cancel_training");
  window.Bind(FIELD(_imageIcon), "p_icon_troop").Size(110, 110);
  window.Bind(FIELD(_textContent), "p_text_content").Size(560, 72);
  window.Child<engine::Button>("p_btn_no").Click(&Self::OnButtonCancelClicked);
  window.Child<engine::Text>("p_text_no").Label("id_uppercase_no");
  window.Bind(FIELD(_buttonConfirm), "p_btn_yes").Click(&Self::OnButtonConfirmClicked);
  window.Child<engine::Text>("p_text_yes").Label("id_uppercase_yes");
  window.Sample([] {
    const auto parameter = std::make_shared<Parameter>();
    parameter->unitInternalId = ConfigRefer::UnitStatsConfig().s2i("infantry_t1");
    parameter->unitCount = 50;
    return parameter;
  });
}

void TrainingCancelUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  _parameter = std::dynamic_pointer_cast<Parameter>(parameter);
  // Without a fitting parameter or a known unit, the text and icon stay as they are; the window
  // still opens and can be closed.
  const auto* unit = _parameter ? ConfigRefer::UnitStatsConfig().Find(_parameter->unitInternalId) : nullptr;
  if (unit != nullptr) {
    _textContent->SetText(Utils::I18N("cancel_training_confirm", "0", unit->LocName()));
    SpriteManager::Instance().LoadSprite(unit->ImagePath(), _imageIcon, "sp_icon_missing");
  }
}

// Closes at once without waiting for the server's answer. If there is no parameter, a yes only
// closes the window.
void TrainingCancelUIMediator::OnButtonConfirmClicked() {
  if (_parameter) {
    ModuleRefer::TrainingModule().SendCancelTrainingRequest(_parameter->buildingSlotId,
                                                            _buttonConfirm->Get<engine::RectTransform>());
  }
  CloseSelf();
}
