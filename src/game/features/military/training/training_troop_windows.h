// TrainingTroopInfoUIMediator: what a kind of troops is good for, and dismissing some of them.
// TrainingCancelUIMediator: asks before a training is broken off.
#pragma once

#include <cstdint>
#include <string>

#include "framework/service/service_response.h"
#include "framework/ui/reused_component_pool.h"
#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"

// Declares two popups that open with their own Parameter type and the row that the first of them
// repeats. The info window connects a slider, a pool of rows and the dismiss button, and redraws
// itself from UpdateUI both on opening and after a dismissal response. The cancel window holds
// only a question and its two answers. Each keeps its parameter in a shared pointer, since the
// button handlers need it long after OnOpen has returned.
class BaseSliderComponent;

class TroopInfoPropertyItem : public BaseComponent {
 public:
  using Self = TroopInfoPropertyItem;
  void SetData(const std::string& propertyNameKey, float propertyValue, float maxPropertyValue);
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<engine::Text> _textPropertyName;
  Ref<engine::Slider> _progressBar;
  Ref<engine::Text> _textPropertyValue;
};

class TrainingTroopInfoUIMediator : public UIMediator {
 public:
  using Self = TrainingTroopInfoUIMediator;

  class Parameter : public UIParameter {
   public:
    int32_t UnitInternalId = 0;
  };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  static void Describe(WindowDescription<Self>& window);

 private:
  void UpdateUI();
  void OnSliderValueChanged(int64_t value);
  void OnButtonDismissClicked();
  // Ignores its arguments and redraws after a failure too, so the slider's range again matches the
  // city's count.
  void OnDismissCallback(bool, const BaseServiceResponse&) { UpdateUI(); }

  Ref<engine::Text> _textTypeValue;
  Ref<engine::Text> _textPowerValue;
  Ref<engine::Text> _textLoadValue;
  Ref<engine::Text> _textSpeedValue;
  // Pattern for the rows in _properties; OnOpen hands it to the pool before the first row is
  // taken.
  Ref<TroopInfoPropertyItem> _troopInfoPropertyItemTemplate;
  Ref<BaseSliderComponent> _slider;
  Ref<engine::Button> _buttonDismiss;
  ReusedComponentPool<TroopInfoPropertyItem> _properties;
  std::shared_ptr<Parameter> _parameter;
};

class TrainingCancelUIMediator : public UIMediator {
 public:
  using Self = TrainingCancelUIMediator;

  class Parameter : public UIParameter {
   public:
    int64_t buildingSlotId = 0;
    int32_t unitInternalId = 0;
    int32_t unitCount = 0;
  };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  // Empty because OnOpen registers no listeners that would have to be removed.
  void OnClose(const std::shared_ptr<UIParameter>&) override {}
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnButtonCancelClicked() { CloseSelf(); }
  void OnButtonConfirmClicked();

  Ref<engine::Image> _imageIcon;
  Ref<engine::Text> _textContent;
  Ref<engine::Button> _buttonConfirm;
  std::shared_ptr<Parameter> _parameter;
};
