// ExtraBuilderUIMediator: hires the second builder for some days. The first time it is free.
#pragma once

#include <cstdint>

#include "framework/core/ticker.h"
#include "framework/service/service_response.h"
#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"
#include "game/ui/kit.h"

class ExtraBuilderUIMediator : public UIMediator, public ISecondTicker {
 public:
  using Self = ExtraBuilderUIMediator;

  class Parameter : public UIParameter {
   public:
    int64_t requireTime = 0;   // seconds that the waiting work takes; 0 without any
    bool fromUpgrade = false;  // opened because no builder was free
  };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  void Tick(float) override { UpdateUI(); }
  static void Describe(WindowDescription<Self>& window);

 private:
  bool IsFree() const;
  void ReadOffer();
  void UpdateUI();
  void OnHireButtonClick();
  void OnHired(bool result, const BaseServiceResponse& response);

  Ref<engine::SceneObject> _caseNormal;
  Ref<engine::SceneObject> _caseLack;
  Ref<engine::Text> _timeRemainText;
  Ref<engine::Text> _timeRequireText;
  Ref<engine::Button> _hireButton;
  Ref<engine::Text> _hireDaysText;
  Ref<PriceTag> _price;
  Ref<engine::SceneObject> _normalPriceGo;
  Ref<engine::SceneObject> _guideFreeGo;

  std::shared_ptr<Parameter> _parameter;
  int32_t i_shop = 0;  // the offer of what hires the builder
  int64_t unitPrice = 0;
  float unitTime = 0;  // seconds
  int64_t unitDays = 0;
  int64_t itemCount = 1;
};
