// ActivityTipsUIMediator: the note over the delivery hall that counts down to the gold event's start or end.
#pragma once

#include <memory>

#include "game/ui/scene/scene_ui_mediator.h"

struct ActivityData;

class ActivityTipsUIMediator : public CityHeadUIMediator {
 public:
  using Self = ActivityTipsUIMediator;
  class Parameter : public CityHeadUIParameter {
   public:
    std::shared_ptr<ActivityData> activityData;
  };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void Tick(float) override { UpdateUI(); }
  static void Describe(WindowDescription<Self>& window);

 private:
  void UpdateUI();

  Ref<engine::Text> _description;
  std::shared_ptr<ActivityData> _activity;
};
